/*
 * Picks what the character in the centre of the home screen says, shows the words in a balloon,
 * and starts that screen's music. One table lists the lines for a character and card, a second
 * holds the sound and words that belong to a line. PlayedGroupAudio and PlayedVoiceCharaID last
 * from call to call, so that a conversation can go on where it stopped. The music runs as a
 * routine of its own.
 */
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/home/Mypage.h"
#include "game/master/MasterData.h"
#include "game/menu/data/MGalleryMusic.h"
#include "game/player/HaveCard.h"
#include "game/player/UserData.h"
#include "game/ui/UIHelper.h"
#include "game/util/Maths.h"
#include "game/util/ScreenPoints.h"

namespace game {

// --- What the character in the centre says ---

void Mypage::setHukidashiMessage(bool playVoice) {
  // Without playVoice the words are still chosen and a conversation still moves on by a line. No
  // words leave the balloon as it was. Words mean that there is a card, so CenterCard() can be
  // dereferenced below.
  const std::string words = PlayRandomVoice(playVoice);
  if (words.empty()) return;
  m_base_hukidashi->SetActive(true);
  m_txt_hukidashi->SetText(words);
  PlaceBalloon(IsSmall(*CenterCard()));
}

// Beside the face, wherever the shape of the screen puts it, or below the picture of a card that needs all of
// the screen.
void Mypage::PlaceBalloon(bool isBeside) {
  const Ref<Node> block = BottomLeftHukidashiAnim->GetNode();
  m_base_hukidashi->SetPosition(isBeside ? Util::WorldToCanvas3D(Need("Background/BesideFace")->Position(),
                                                                 *Need<Camera>("Camera/BgCamera"),
                                                                 *Need<Camera>("Camera/UICamera"), *block)
                                         : block->Need("Below")->Position());
  m_base_hukidashi->Need("Tail")->SetActive(isBeside);
  m_base_hukidashi->Need("TailUp")->SetActive(!isBeside);
}

std::string Mypage::PlayRandomVoice(bool bPlayVoice) {
  const CardPtr card = CenterCard();
  const auto lines = MasterData::Get()->mMypageVoice;
  const auto voices = MasterData::Get()->mSystemVoice;
  if (!card || !lines || !voices) return {};
  const int chara_id = card->chara_id();
  std::vector<Row<MMypageVoice::One>> candidates = lines->GetList(chara_id, card->card_id);
  if (candidates.empty()) return {};

  const auto voiceOf = [&](const MMypageVoice::One& line) {
    return voices->Get(chara_id, line.type, line.pattern);
  };
  const auto say = [&](const Row<MSystemVoice::One>& voice) -> std::string {
    if (!voice) return {};
    if (bPlayVoice) Sound::Get()->LoadAndPlayVoice(Root::Get()->m_RootSvrAssetMgr, voice->address(), false);
    return voice->ReplaceText();
  };

  // A conversation goes on as long as the same character stands there.
  if (PlayedGroupAudio && PlayedVoiceCharaID == chara_id && PlayedGroupAudio->group_id > 0) {
    // The position moves on before the voice is looked up, so a line without one gives no words
    // this time and the next call goes past it. If there is no successor, a new draw follows in
    // the same call.
    PlayedGroupAudio = lines->GetNextVoice(PlayedGroupAudio);
    if (PlayedGroupAudio) return say(voiceOf(*PlayedGroupAudio));
  }
  PlayedGroupAudio = nullptr;
  PlayedVoiceCharaID = -1;

  random::Shuffle(candidates);
  // A line without a voice is passed over, so of three lines with one voice between them that one
  // is said, whatever the order. A line with group_id 0 leaves the conversation cleared; one with
  // 5 is kept, and the next call asks for its successor.
  for (const Row<MMypageVoice::One>& line : candidates) {
    const Row<MSystemVoice::One> voice = voiceOf(*line);
    if (!voice) continue;
    if (line->group_id > 0) {
      PlayedGroupAudio = line;
      PlayedVoiceCharaID = chara_id;
    }
    return say(voice);
  }
  return {};
}

Step Mypage::openHukidashiMessage() {
  if (!m_base_hukidashi->Active()) co_return;
  co_await UIHelper::WaitAnimation(BottomLeftHukidashiAnim, "In");
  BottomLeftHukidashiAnim->Play("default");
}

Step Mypage::closeHukidashiMessage() {
  if (m_base_hukidashi->Active()) co_await UIHelper::WaitAnimation(BottomLeftHukidashiAnim, "Out");
}

void Mypage::PlayFooterVoice() {
  using Type = MSystemVoice::Type;
  using Status = Common::Status;
  switch (m_CommonStatus) {
    case Status::JUMP_STORY:
      return PlaySceneMoveVoice(Type::MoveStory);
    case Status::JUMP_CARD:
      return PlaySceneMoveVoice(Type::MoveMember);
    case Status::JUMP_GACHA:
      return PlaySceneMoveVoice(Type::MoveGacha);
    case Status::JUMP_MENU:
      return PlaySceneMoveVoice(Type::MoveMenu);
    case Status::JUMP_QUEST:
      return PlaySceneMoveVoice(Type::MoveQuest);
    case Status::JUMP_SHOPTOP:
      return PlaySceneMoveVoice(Type::MoveShop);
    default:
      break;
  }
}

void Mypage::PlaySceneMoveVoice(int type) {
  const CardPtr card = CenterCard();
  const auto voices = MasterData::Get()->mSystemVoice;
  // Without a card, a table or a row the change of screen is silent.
  const Row<MSystemVoice::One> voice = card && voices ? voices->Get(card->chara_id(), type) : nullptr;
  if (voice) Sound::Get()->LoadAndPlayVoice(Root::Get()->m_RootSvrAssetMgr, voice->address(), false);
}

// --- Music ---

void Mypage::playMypageBgm() {
  m_IsChangeBgm = true;
  StartRoutine(PlayMypageBgm_());
}

Step Mypage::PlayMypageBgm_() {
  Sound* sound = Sound::Get();
  const int chosen = UserData::Get()->mypageBgmIdx;
  const auto pieces = MasterData::Get()->mGalleryMusic;
  // 0 means that no piece was chosen. A number that the table does not hold ends the same way,
  // with MYPAGE.
  const Row<MGalleryMusic::One> piece = chosen != 0 && pieces ? pieces->Get(chosen) : nullptr;
  const std::string music = piece ? piece->file_name : Sound::Address::MYPAGE;
  const std::string playing = sound->GetPlayBgm();
  // The right music is not faded out if it is already playing. m_IsChangeBgm stays true through
  // the fade, until the new piece has been asked for.
  if (!playing.empty() && playing != music) co_await sound->FadeOutBgm(Sound::FADEOUT_BGM);
  if (piece) {
    sound->LoadAndPlayBgm(Root::Get()->m_HomeSvrAssetMgr, music, true);
  } else {
    sound->PlayBgm(music);
  }
  m_IsChangeBgm = false;
}

}  // namespace game
