// Who talks, and what faces, lips and signs show of it.

#include <algorithm>

#include "engine/base/Number.h"
#include "game/master/MasterData.h"
#include "game/story/cast/StoryCharacterManager.h"
#include "game/story/cast/StoryEmocon.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"

namespace game {

using Manager = SubEvent::StoryCharacterManager;

// Replaces the present talkers, while talkCharaIDList_ also keeps the earlier ones, the latest at
// the end. Each id is erased from that list before it is appended, so it stands there once: {3, 5,
// 7} and the texts "5" and "9" give {3, 7, 5, 9}. Text that ReadInt can't turn into a number is
// skipped.
void Manager::SetTalkChara(const std::vector<std::string>& ids) {
  talkCharaID_.clear();
  for (const std::string& text : ids) {
    const std::optional<int> id = ReadInt(text);
    if (!id) continue;
    talkCharaID_.push_back(*id);
    std::erase(talkCharaIDList_, *id);
    talkCharaIDList_.push_back(*id);
  }
  SortCharaPriority();
}

// --- Eyes, mouths, accessories ---

void Manager::SetCloseEye(int charaId) {
  // Only a pending add request that names this character puts the closing off; in any other case
  // it goes to ForChara at once.
  const bool isChanging =
      stackRequestType_ == TYPE_ADD &&
      std::any_of(stackRequestData_.begin(), stackRequestData_.end(),
                  [=](const CharaRequestData& request) { return request.charaID_ == charaId; });
  if (isChanging) return stackRequestCloseEyeCharaID.push_back(charaId);  // the face that comes closes them
  ForChara(charaId, [](StoryCharacter& chara) { chara.SetEyeType(StoryCharacter::EYE_TYPE_CLOSE); });
}

void Manager::SetCloseEye() {
  for (const int charaId : talkCharaID_) SetCloseEye(charaId);
}

void Manager::SetOpenEye(int charaId) {
  // A closing that was put off has to be taken back too, or CloseEyesOfNewFaces would shut the
  // eyes again. All entries of the id go, since repeated calls of SetCloseEye can add it more than
  // once.
  std::erase(stackRequestCloseEyeCharaID, charaId);
  if (StoryCharacter* chara = GetChara(charaId)) chara->SetOpenEye(false, 0);
}

void Manager::SetOpenEye() {
  for (const int charaId : talkCharaID_) SetOpenEye(charaId);
}

// Carries out what SetCloseEye put off, so the new faces must be there before it is called. An id
// for which GetChara finds nobody is passed over.
void Manager::CloseEyesOfNewFaces() {
  for (const int charaId : stackRequestCloseEyeCharaID) {
    if (StoryCharacter* chara = GetChara(charaId)) chara->SetEyeType(StoryCharacter::EYE_TYPE_CLOSE);
  }
}

void Manager::SetMouthNormal(int charaId) {
  if (StoryCharacter* chara = GetChara(charaId)) chara->SetMouthType(StoryCharacter::MOUTH_TYPE_NONE);
}

void Manager::SetMouthDef(int charaId) {
  if (StoryCharacter* chara = GetChara(charaId)) chara->SetMouthType(StoryCharacter::MOUTH_TYPE_CLOSE);
}

void Manager::SetAccessory(int charaId, int no, bool on) {
  StoryCharacter* chara = GetChara(charaId);
  if (!chara) return;
  on ? chara->SetAccessoryOn(no) : chara->SetAccessoryOff(no);
}

// --- Voices ---

void Manager::SetVoice(Ref<SoundSource> audio) {
  // Stops everyone ForOnStage reaches, not just the new talkers, so that somebody who spoke before
  // and is no longer in talkCharaID_ falls silent too. It must come before the loop, or it would
  // stop the new voice.
  StopVoice();
  for (const int charaId : talkCharaID_) {
    ForChara(charaId, [&](StoryCharacter& chara) { chara.SetVoice(audio); });
  }
}

void Manager::SetVoice(float seconds) {
  StopVoice();
  for (const int charaId : talkCharaID_) {
    ForChara(charaId, [=](StoryCharacter& chara) { chara.SetVoice(seconds); });
  }
}

void Manager::StopVoice() {
  ForOnStage([](StoryCharacter& chara) { chara.StopVoice(); });
}

// --- Signs of feeling ---

bool Manager::SetCharaEmocon(int charaId, int pattern) {
  ForChara(charaId, [=](StoryCharacter& chara) { chara.SetEmocon(pattern); });
  // Tells whether SearchCharaID finds the character, not whether there is a sign for the pattern.
  return SearchCharaID(charaId) >= 0;
}

bool Manager::SetCharaBalloonEmocon(int charaId, int balloonFace) {
  ForChara(charaId, [=](StoryCharacter& chara) {
    chara.SetEmocon(StoryEmocon::EMOCON_CHARA_BALOON);
    chara.SetBalloonFace(balloonFace);
  });
  return SearchCharaID(charaId) >= 0;
}

void Manager::EndCharaEmocon(std::optional<int> charaId, int pattern) {
  ForOnStage([=](StoryCharacter& chara) {
    // Without an id the sign ends for everyone ForOnStage reaches.
    if (!charaId || chara.charaID_ == *charaId) chara.EndEmocon(pattern);
  });
}

// --- Light ---

Manager::Color Manager::ConvBackGroundDependWuEffect(int talkBackGroundId) const {
  // The light hangs on the exact text in wuEffect_: 夕方 is evening, 夜 is night. A missing row or
  // any other text gives the normal light.
  const auto row = MasterData::Find(&MasterData::mStoryTalkBackGroundConstData, talkBackGroundId);
  if (row && row->wuEffect_ == "夕方") return StoryCharacter::WU_EFFECT_EVENING;
  if (row && row->wuEffect_ == "夜") return StoryCharacter::WU_EFFECT_NIGHT;
  return StoryCharacter::WU_EFFECT_NORMAL;
}

void Manager::SetBackGroundColor(int backGroundId, bool isMc) {
  // Both values are compared, because the same background can change its light with isMc: an
  // evening one gives WU_EFFECT_EVENING without it and WU_EFFECT_NORMAL with it.
  if (backGroundId == backGroundID_ && isMc == isBackGroundMC_) return;
  backGroundID_ = backGroundId;
  isBackGroundMC_ = isMc;
  const Color light = isMc ? StoryCharacter::WU_EFFECT_NORMAL : ConvBackGroundDependWuEffect(backGroundId);
  for (const auto& chara : storyCharaDict_) chara->SetWuEffectColor(light, false);
}

}  // namespace game
