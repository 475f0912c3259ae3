/*
 * Keeps what has to outlast a single command: how the story is read, the colour effect, and each
 * character's accessories and costume. Commands write it, and later ones read it back, for
 * instance to name a face in the right costume. Accessories start from the master data when a
 * character is first asked for; costumes fall back on a value common to everyone.
 */
#include "game/story/script/ConditionData.h"

#include "engine/base/Number.h"
#include "game/master/MasterData.h"
#include "game/player/UserData.h"
#include "game/story/data/MStoryCharaData.h"

namespace game {

using ConditionData = StorySubEvent::ConditionData;

ConditionData::ConditionData() : isAutoFlag_(UserData::Get()->config.is_story_auto) {}

// --- How the reader reads ---

void ConditionData::SetAuto(bool f, bool update_config) {
  auto& config = UserData::Get()->config;
  isAutoFlag_ = f;
  if (update_config) config.is_story_auto = f;
  // Read from the settings on each call, even when they are not updated: 1 gives 5 seconds, 3
  // gives 0.5, anything else 1.
  autoSpeed_ = config.auto_speed == 1 ? 5.0f : config.auto_speed == 3 ? 0.5f : 1.0f;
}

void ConditionData::SetSkip(bool f, bool df) {
  isSkipFlag_ = f;
  isDialogSkipFlag_ = df;
}

// --- Colours that last ---

void ConditionData::SetSepiaEffect(bool is_wu) {
  ScreenEffect = SCR_EFFECT::SEPIA;
  bWaistUp = is_wu;
}

void ConditionData::SetMonotoneEffect(bool is_wu) {
  ScreenEffect = SCR_EFFECT::MONOTONE;
  bWaistUp = is_wu;
}

void ConditionData::ResetScreenEffect() {
  ScreenEffect = SCR_EFFECT::NONE;
  bWaistUp = false;
}

void ConditionData::UpdateScreenEffect() {
  // Without an effect the skip data keeps what it held before.
  if (ScreenEffect == SCR_EFFECT::NONE) return;
  const bool sepia = ScreenEffect == SCR_EFFECT::SEPIA;
  skipStackData_.isSepiaFlag_ = sepia;
  skipStackData_.isMonotoneFlag_ = !sepia;
  (sepia ? skipStackData_.isSepiaWUFlag_ : skipStackData_.isMonotoneWUFlag_) = bWaistUp;
}

// --- Accessories and costumes ---

ConditionData::FacePartsStatus::FacePartsStatus(int chara_id) {
  const auto table = MasterData::Get()->mStoryCharaData;
  const auto chara = table ? table->Get(chara_id) : nullptr;
  // With no table or no such character, the defaults of the declaration stay: 1, 4 and 5 shown, 2
  // and 3 hidden.
  if (!chara) return;
  acce1Flag_ = chara->acce1InstDef_;
  acce2Flag_ = chara->acce2TearsDef_;
  acce3Flag_ = chara->acce3CheakDef_;
  acce4Flag_ = chara->acce4GlassDef_;
  acce5Flag_ = chara->acce5HeadGiarDef_;
}

void ConditionData::FacePartsStatus::SetAcceFlag(int no, bool on) {
  bool* const flags[] = {&acce1Flag_, &acce2Flag_, &acce3Flag_, &acce4Flag_, &acce5Flag_};
  // Accessory 1 is at index 0; a number outside 1 to 5 is ignored.
  if (no >= 1 && no <= 5) *flags[no - 1] = on;
}

void ConditionData::SetFaceParts(std::string_view chara_id, std::string_view acce_id, bool is_on) {
  const std::optional<int> chara = engine::ReadInt(chara_id), accessory = engine::ReadInt(acce_id);
  if (chara && accessory) SetFaceParts(*chara, *accessory, is_on);
}

void ConditionData::SetFaceParts(int chara_id, int acce_id, bool is_on) {
  // The entry must exist before one flag is switched, so that the other four keep the character's
  // own defaults. A known character keeps earlier switches.
  faceDict_.PutIfAbsent(chara_id, FacePartsStatus(chara_id));
  faceDict_.Find(chara_id)->SetAcceFlag(acce_id, is_on);
}

const ConditionData::FacePartsStatus& ConditionData::GetFacePartsStatus(int chara_id) {
  // Asking for an unknown character stores an entry, which is why this method is not const.
  if (!faceDict_.Contains(chara_id)) faceDict_.Set(chara_id, FacePartsStatus(chara_id));
  return *faceDict_.Find(chara_id);
}

void ConditionData::SetCoord(int chara_id, int coord) {
  if (chara_id >= 0) return coordDict_.Set(chara_id, coord);
  allCoord_ = coord;
  // Single entries would hide the new common value. After SetCoord(5, 2) and SetCoord(-1, 3),
  // CheckCoord(5) gives 3.
  coordDict_.Clear();
}

int ConditionData::CheckCoord(int chara_id) const {
  return coordDict_.Get(chara_id, allCoord_);
}

}  // namespace game
