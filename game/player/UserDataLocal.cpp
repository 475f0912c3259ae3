// What the device remembers of the player. The file local_userdata holds the collected voices and
// "MypageSetting": {"version", "back_image_idx", "bgm_idx"}, the choices for the home screen.
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/AssistCardSortFilter.h"
#include "game/player/CardSortFilter.h"
#include "game/player/LocalFiles.h"
#include "game/player/LocalSave.h"
#include "game/player/ProfSortFilter.h"
#include "game/player/UserData.h"

namespace game {

void UserData::SaveLocalUserData() {
  JSON2Object json;
  SaveVoiceCollect(json);
  SaveMypageSetting(json);
  // Works on the gacha records in memory; the JSON has already been filled and is not changed by
  // it.
  GachaResetCnt();
  LocalSave::SaveLocalUserData(json);
}

void UserData::LoadLocalUserData() {
  const JSON2Object json = LocalSave::LoadLocalUserData();
  // With nothing to load, the player starts from defaults. ResetUserData also saves them, so the
  // next start has a file to read.
  if (!json) return ResetUserData();
  LoadVoiceCollect(json);
  LoadMypageSetting(json);
  GachaResetCnt();
  if (const std::shared_ptr<MChara> characters = MasterData::Get()->mChara) {
    // Trust items are loaded one character at a time, outside the JSON read above, so the
    // character table has to be loaded by now.
    for (const auto& [id, character] : characters->GetAll()) LocalSave::LoadTrustItem(id);
  }
  ClearAllReleaseElement();
}

void UserData::ResetUserData() {
  InitUser();
  ResetReadStory();
  CheckOpendVoice();
  ClearAllReleaseElement();
  InitMypageSetting();
  InitDailyQuestArea();
  ResetGacha();
  // Follows the resets above, so that the file receives the cleared values and not the old ones.
  SaveLocalUserData();
  LocalSave::InitTrustItem();
  LocalSave::InitScrollSave();
}

// --- The home screen ---

void UserData::SaveMypageSetting(JSON2Object& json) const {
  json.putJSON2Object(
      "MypageSetting",
      LocalSave::Record({{"version", 1}, {"back_image_idx", mypageBackImageIdx}, {"bgm_idx", mypageBgmIdx}}));
}
void UserData::LoadMypageSetting(const JSON2Object& json) {
  // Defaults go in first, so the early return below leaves both choices at 0 instead of at earlier
  // values.
  InitMypageSetting();
  const JSON2Object setting = json.getJSON2Object("MypageSetting");
  // SaveMypageSetting writes version 1; a version of 0 or less counts as no saved setting.
  if (setting.getInt("version") <= 0) return;
  mypageBackImageIdx = setting.getInt("back_image_idx");
  mypageBgmIdx = setting.getInt("bgm_idx");
}
void UserData::InitMypageSetting() {
  mypageBackImageIdx = mypageBgmIdx = 0;
}

void UserData::SaveBtnState() const {
  LocalSave::SaveLocalBtnState(LocalSave::Record({{"version", 1}, {"mypage_btn_open", mypageBtnOpen_}}));
}
void UserData::LoadBtnState() {
  const JSON2Object json = LocalSave::LoadLocalBtnState();
  // Both conditions must hold, so a record without a positive version reads as closed.
  mypageBtnOpen_ = json.getInt("version") > 0 && json.getInt("mypage_btn_open") > 0;
}
void UserData::InitBtnState() {
  mypageBtnOpen_ = false;
}

// --- Areas that open for a day ---

void UserData::InitDailyQuestArea() {
  // The indices belong to the stored day, so the two are cleared together.
  dailyQuestAreaOpenedIndices.clear();
  dailyQuestAreaLastOpenedDay = 0;
}
void UserData::SaveDailyQuestArea(JSON2Object& json) const {
  JSON2Array opened;
  for (const int index : dailyQuestAreaOpenedIndices) opened.putInt(index);
  // The version written here is what LoadDailyQuestArea tests before it trusts the other two
  // fields.
  JSON2Object area = LocalSave::Versioned(1);
  area.putJSON2Array("openedIndices", opened);
  area.putInt("openedDay", dailyQuestAreaLastOpenedDay);
  json.putJSON2Object("DailyQuestArea", area);
}
void UserData::LoadDailyQuestArea(const JSON2Object& json) {
  // Clears first, so a record without a valid version leaves no areas open from before.
  InitDailyQuestArea();
  const JSON2Object area = json.getJSON2Object("DailyQuestArea");
  if (area.getInt("version") <= 0) return;
  dailyQuestAreaOpenedIndices = ReadNumbers(area, "openedIndices");
  dailyQuestAreaLastOpenedDay = area.getInt("openedDay");
}

// --- Lists of cards ---

void UserData::LoadCardSort() {
  // A fresh filter is made before loading, so no earlier choices linger in it. Code that kept the
  // old pointer goes on seeing the old filter.
  cardSortFilter = std::make_shared<CardSortFilter>();
  LocalSave::LoadCardSort(*cardSortFilter, cardSortOrder);
}
void UserData::SaveCardSort() const {
  // Dereferences the filter, so one must exist by now; LoadCardSort makes it. The assist and
  // profile pairs below follow the same order.
  LocalSave::SaveCardSort(*cardSortFilter, cardSortOrder);
}
void UserData::LoadAssistCardSort() {
  assistCardSortFilter = std::make_shared<AssistCardSortFilter>();
  LocalSave::LoadAssistCardSort(*assistCardSortFilter, assistCardSortOrder);
}
void UserData::SaveAssistCardSort() const {
  LocalSave::SaveAssistCardSort(*assistCardSortFilter, assistCardSortOrder);
}
void UserData::LoadProfCardSort() {
  profSortFilter = std::make_shared<ProfSortFilter>();
  LocalSave::LoadProfCardSort(*profSortFilter, profSortOrder);
}
void UserData::SaveProfCardSort() const {
  LocalSave::SaveProfCardSort(*profSortFilter, profSortOrder);
}

}  // namespace game
