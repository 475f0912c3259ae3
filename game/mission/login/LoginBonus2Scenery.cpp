/*
 * Sets the scene around a layout: background, music, and the character with its line and voice.
 * LoadSpeaker ties these together: it picks the line for the prize and the hour, loads the
 * character with the face of that line, waits for LoadBackGround, and only then fills in the text.
 * LoadBackGround chooses between a card's picture, a still and a story place, and decides on the
 * blur along with it. The daily character in m_DailyCharaID serves both as speaker and as key to
 * the place behind it.
 */
#include "game/assets/Sound.h"
#include "game/assets/data/Address.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/card/data/CardRarity.h"
#include "game/card/data/MCard.h"
#include "game/frame/Root.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MSchoolTable.h"
#include "game/mission/data/MLoginBonusCharaTable.h"
#include "game/mission/login/LoginBonus2.h"
#include "game/player/UserData.h"
#include "game/story/cast/StoryCharacter.h"
#include "game/story/data/MStoryMemorialBgmConstData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/stage/StoryBg.h"
#include "game/util/Clocks.h"
#include "game/util/Util.h"

namespace game {
namespace {

using Kind = MLoginBonusPrize;

int PlaceInRound(int chara_id) {
  const MasterData& tables = *MasterData::Get();
  // The table chooses the place and calls back to learn which stories the player has read, so the
  // result can change with the player's progress.
  return tables.mLoginBonusCharaTable->GetBG(chara_id, *tables.mChara, [](int kind, int story_id) {
    return UserData::Get()->IsReadStory(kind, story_id);
  });
}

int PlaceOfSchool(int chara_id) {
  const Row<MChara::One> chara = MasterData::Find(&MasterData::mChara, chara_id);
  const auto school = chara ? MasterData::Find(&MasterData::mSchoolTable, chara->school_id) : nullptr;
  // A character or school that is not in the tables gives 0, which LoadStoryBg then looks up like
  // any other number.
  return school ? school->bg_id : 0;
}

Row<MSystemVoice::One> PickLine(int chara_id, const MLoginBonusPrize::One& prize) {
  // A prize with voice_type 0 takes the line for the present hour, any other value asks for
  // exactly that type. The result can be null, so callers check it.
  const int type = LoginClock{Util::JapaneseDate()}.GetVoiceTimeType(prize.voice_type);
  return MasterData::Get()->mSystemVoice->Get(chara_id, type);
}

}  // namespace

// --- Background ---

Step LoginBonus2::LoadBackGround(Row<Prize> prize, bool isPreLoad) {
  // All four pictures are emptied first, since each kind of background fills only some of them and
  // the rest would keep what an earlier bonus showed.
  for (const Ref<RawImage>& image : {m_BackGroundImage, m_CharaImage, m_FrontImage, m_EffectImage})
    ClearPicture(image);
  m_CharaBGBlur->SetEnabled(false);
  // A birthday goes to the character's school whatever bg_type says.
  const int kind = prize->type == Kind::TYPE_BIRTHDAY ? Kind::BGTYPE_SCHOOL : prize->bg_type;
  // Stills stay sharp and places are blurred. A card is left out because LoadCardBackGround sets
  // the blur itself.
  if (!isPreLoad && kind != Kind::BGTYPE_CARD) SetBGBlur(kind != Kind::BGTYPE_STILL);
  switch (kind) {
    case Kind::BGTYPE_CARD:
      LoadCardBackGround(prize->bg_id);
      return {};
    case Kind::BGTYPE_STILL:
      LoadAddressableTexture(OwnLoader(), m_BackGroundImage, Address::StoryStill(prize->bg_id2));
      return {};
    case Kind::BGTYPE_STORYBG:
      return LoadStoryBg(prize->bg_id3, isPreLoad);
    case Kind::BGTYPE_SCHOOL:
      return LoadStoryBg(PlaceOfSchool(prize->chara_id1), isPreLoad);
    default:
      Util::Err("Invalid BG type specified in MLoginBonusPrize.");
      [[fallthrough]];
    case Kind::BGTYPE_CHARATABLE:
      return LoadStoryBg(PlaceInRound(m_DailyCharaID), isPreLoad);
  }
}

// Only the card of stamps has nobody in front, and so shows the people of a card's picture.
void LoginBonus2::LoadCardBackGround(int card_id) {
  constexpr int PICTURE = 1;
  const Row<MCard::One> card = MasterData::Find(&MasterData::mCard, card_id);
  if (!card) return;
  // From SSR upwards, or with a one-layer picture, a card has a background of its own; the others
  // share one through bg_image. An SSR card behind a speaker thus shows its own background,
  // blurred and without its people, while on Layout::BG it is sharp and the layers for people,
  // front and effect are added.
  const bool hasOwnGround = card->one_layer_flag || card->rarity >= CardRarity::SSR;
  const bool isSharp = card->one_layer_flag || m_Layout == Layout::BG;
  const auto load = [&](RawImage* image, const std::string& address) {
    LoadAddressableTexture(OwnLoader(), image, address);
  };
  load(m_BackGroundImage,
       hasOwnGround ? Address::CardStillBg(card_id, PICTURE) : Address::CardBg(card->bg_image));
  SetBGBlur(!isSharp);
  SetActiveCardChara(isSharp);
  // A one-layer card is complete with the background alone, so no further layers are loaded for
  // it.
  if (!isSharp || card->one_layer_flag) return;
  load(m_CharaImage, Address::CardStillChara(card_id, PICTURE));
  if (card->still_flag) load(m_FrontImage, Address::CardStillFront(card_id, PICTURE));
  if (card->effect_flag) load(m_EffectImage, Address::CardStillEffect(card_id, PICTURE));
}

Step LoginBonus2::LoadStoryBg(int id, bool isPreLoad) {
  const MStoryTalkBackGroundConstData& places = *MasterData::Get()->mStoryTalkBackGroundConstData;
  // At night the number 1000 gives 1020 first and 1000 as the substitute; by day it is the
  // reverse. If neither has a key, nothing new is loaded.
  const auto [wanted, other] = LoginClock{Util::JapaneseDate()}.StoryBgImages(id);
  std::optional<int> key = places.GetKeyFromImageId(wanted);
  if (!key) key = places.GetKeyFromImageId(other);
  if (key) co_await m_StoryBg->Load(OwnLoader(), *key, StoryBg::SEASON_SPAU);
  // A preload stops short of this, so the place is ready but not yet seen.
  if (!isPreLoad) m_StoryBg->GetNode()->SetActive(true);
}

void LoginBonus2::SetBGBlur(bool isActive) {
  m_BGBlur->SetEnabled(isActive);
}

void LoginBonus2::SetActiveCardChara(bool isActive) {
  for (const Ref<RawImage>& layer : {m_CharaImage, m_FrontImage, m_EffectImage})
    layer->GetNode()->SetActive(isActive);
}

// --- Music ---

Step LoginBonus2::PlayBgm(int bgm_id) {
  // Stays true through the fade below, so that other code can tell a change of music is under way.
  m_IsChangeBgm = true;
  const auto piece =
      bgm_id != 0 ? MasterData::Find(&MasterData::mStoryMemorialBgmConstData, bgm_id) : nullptr;
  // Id 0, an unknown id and a piece without a file name all lead back to the music of m_mypageBgm.
  const std::string file = piece && !piece->filename_.empty() ? piece->filename_ : m_mypageBgm;
  Sound* sound = Sound::Get();
  // A piece that is already playing runs on without a fade or a restart.
  if (sound->GetPlayBgm() != file) {
    co_await sound->FadeOutBgm(Sound::FADEOUT_BGM);
    sound->LoadAndPlayBgm(Root::Get()->m_HomeSvrAssetMgr, file, true);
  }
  m_IsChangeBgm = false;
}

// --- Who greets ---

int LoginBonus2::GetCharaID(const LoginData& data) const {
  return data.campaign->type == Kind::TYPE_DAILY ? m_DailyCharaID : data.prize->chara_id1;
}

// With the face of a line, which the layout writes down, and before the day's background.
Step LoginBonus2::LoadSpeaker(int chara_id, LoginData data, Ref<Node> layout) {
  // With chara_id 0 there is no line: the previous character is released, none is loaded, and the
  // speech bubble is hidden at the end.
  const Row<MSystemVoice::One> line = chara_id > 0 ? PickLine(chara_id, *data.prize) : nullptr;
  m_Character->Release();
  if (chara_id > 0)
    co_await m_Character->LoadWU(
        StoryCharacter::GetWuID(StoryCharacter::FACE_TYPE_WU, chara_id, 0, line ? line->face_id : 0, 0));
  co_await LoadBackGround(data.prize, false);
  layout->Need<Label>("charaLine/txt_charaLine")->SetText(line ? line->ReplaceText() : "");
  layout->Need("charaLine")->SetActive(line != nullptr);
}

void LoginBonus2::ShowCharacter() {
  m_CharaTr->Parent()->SetActive(true);
  // Only x is taken from the placeholder; the height stays as it is.
  m_CharaTr->SetAnchoredX(PlaceOf(*Need("UICanvas/SafeArea/CharaArea/Chara")).x);
}

void LoginBonus2::PlayLoginVoice(int chara_id, const Prize& prize) {
  // Uses the same choice as LoadSpeaker, so the voice goes with the written line. Without a line
  // it stays silent.
  if (const auto line = PickLine(chara_id, prize))
    Sound::Get()->LoadAndPlayVoice(OwnLoader(), line->address(), false);
}

}  // namespace game
