/*
 * Collects the voices of the characters, opens those that the trust level has reached, and lists
 * the voices given as rewards for trust. AddCharaVoiceCollect is the only way into
 * mCharaVoiceCollect here, used both when loading the local file and when checking trust. It never
 * touches a voice that is already there, which makes the checks repeatable and lets saved flags
 * win over fresh ones. The reward lists are built separately from the master tables and are not
 * part of what is saved here.
 */
#include "game/assets/data/MCharaVoice.h"
#include "game/assets/data/MCharaVoiceListCSV.h"
#include "game/master/data/MChara.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"

namespace game {

// True only if the voice was added. One already collected keeps its read and new flags, whatever
// is passed in.
bool UserData::AddCharaVoiceCollect(int chara_id, int voice_id, bool read, bool new_) {
  // Makes an entry for the character even if the voice is then refused, so SaveVoiceCollect may
  // write a character with no voices.
  Map<int, CharaVoiceCollect>& voices = mCharaVoiceCollect[chara_id];
  if (voices.Contains(voice_id)) return false;
  const auto row = OrEmpty(MasterData::Get()->mCharaVoice).Get(chara_id, voice_id);
  if (!row) return false;
  voices.Set(voice_id, {read, new_, row->id});
  return true;
}

// The id is that of the master row, not the voice_id by which the inner map is keyed, so all
// voices have to be searched.
std::optional<CharaVoiceCollect> UserData::getCharaVoiceCollect(int id) const {
  for (const auto& [chara_id, voices] : mCharaVoiceCollect) {
    for (const auto& [voice_id, voice] : voices) {
      if (voice.master_id == id) return voice;
    }
  }
  return std::nullopt;
}

// Here voice_id means the id of the master row, while the version with chara_id takes the number
// within that character.
bool UserData::IsOpenVoice(int voice_id) const {
  const auto row = MasterData::Find(&MasterData::mCharaVoice, voice_id);
  // Being collected is not enough if the row asks for a level: lv 5 with trust 4 is closed, while
  // lv 0 needs no trust.
  return row && getCharaVoiceCollect(voice_id) &&
         (row->lv == 0 || GetCharaStartusTrustLv(row->chara_id) >= row->lv);
}
bool UserData::IsOpenVoice(int chara_id, int voice_id) const {
  const Map<int, CharaVoiceCollect>* voices = mCharaVoiceCollect.Find(chara_id);
  return voices && voices->Contains(voice_id);
}

void UserData::CheckOpenVoice(int chara_id) {
  if (!GetCharaStartus(chara_id)) return;
  const int trust = GetCharaStartusTrustLv(chara_id);
  const auto reached = OrEmpty(MasterData::Get()->mCharaVoice).Where([=](const MCharaVoice::One& row) {
    // Rows of level 0 are not opened by trust and must be collected in another way. With trust 3,
    // of the levels 0, 2, 3 and 5 only 2 and 3 are added.
    return row.chara_id == chara_id && row.lv != 0 && row.lv <= trust;
  });
  for (const auto& row : SortedBy(reached, &MCharaVoice::One::id)) {
    AddCharaVoiceCollect(chara_id, row->voice_id);
  }
}
void UserData::CheckOpendVoice() {
  for (const auto& row : SortedBy(OrEmpty(MasterData::Get()->mChara).Rows(), &MChara::One::chara_id)) {
    CheckOpenVoice(row->chara_id);
  }
}
void UserData::InitReadVoice() {
  CheckOpendVoice();
}

// --- In the file local_userdata ---

void UserData::SaveVoiceCollect(JSON2Object& json) const {
  JSON2Array characters;
  for (const auto& [chara_id, collected] : mCharaVoiceCollect) {
    JSON2Array voices;
    for (const auto& [voice_id, voice] : collected) {
      JSON2Object one;
      one.putInt("voice_id", voice_id);
      one.putInt("master_id", voice.master_id);
      one.putInt("new_", voice.new_);
      one.putInt("read_", voice.read_);
      voices.putJSON2Object(one);
    }
    JSON2Object character;
    character.putInt("chara_id", chara_id);
    character.putJSON2Array("chara", voices);
    characters.putJSON2Object(character);
  }
  json.putJSON2Array("voice_collect", characters);
}

// Adds to what is already collected instead of replacing it. The saved master_id is not read; the
// id comes from the current table, and a voice missing there is dropped.
void UserData::LoadVoiceCollect(const JSON2Object& json) {
  for (const JSON2Object& character : ReadObjects(json, "voice_collect")) {
    for (const JSON2Object& one : ReadObjects(character, "chara")) {
      AddCharaVoiceCollect(character.getInt("chara_id"), one.getInt("voice_id"), one.getInt("read_") > 0,
                           one.getInt("new_") > 0);
    }
  }
  // Must come after the saved voices. Run before them, it would add reached voices with default
  // flags, and the saved ones would then be refused as duplicates.
  CheckOpendVoice();
}

// --- Voices as rewards for trust ---

bool UserData::CreateCharaVoiceRewardList() {
  const MasterData* tables = MasterData::Get();
  // Without tables the old lists stay as they are and the caller learns that nothing was built.
  if (!tables || !tables->mChara) return false;
  // AddVoiceRewards appends, so building a second time without this would double every reward.
  CharaVoiceRewardList.Clear();
  for (const auto& [chara_id, character] : tables->mChara->GetAll()) {
    std::vector<VoiceRewardList> rewards;
    const auto rows = OrEmpty(tables->mCharaVoiceListCSV).GetList(chara_id);
    for (const auto& row : SortedBy(rows, &MCharaVoiceListCSV::One::param_a)) {
      rewards.push_back({VoiceRewardList::RewardType::TRUST, row->voice_id, row->id, row->param_a,
                         row->chara_id, row->title, row->words});
    }
    AddVoiceRewards(rewards, chara_id);
  }
  return true;
}

void UserData::AddVoiceRewards(const std::vector<VoiceRewardList>& list, int CharaId) {
  // An empty list leaves no entry, so a character without rewards stays out of the map.
  for (const VoiceRewardList& reward : list) CharaVoiceRewardList[CharaId].push_back(reward);
}

void UserData::SetVoiceNew(int chara_id, int id, int voice_id, VoiceRewardList::RewardType type, bool isNew) {
  std::vector<VoiceRewardList>* rewards = CharaVoiceRewardList.Find(chara_id);
  if (!rewards) return;
  const auto found = std::ranges::find_if(*rewards, [=](const VoiceRewardList& one) {
    // All three must match; otherwise nothing happens and nothing is reported. A mark set here is
    // lost when CreateCharaVoiceRewardList builds the lists anew.
    return one.Id == id && one.Voice_id == voice_id && one.Category == type;
  });
  if (found != rewards->end()) found->isNew = isNew;
}

// Hands out a copy, so a mark has to be changed through SetVoiceNew.
std::vector<UserData::VoiceRewardList> UserData::GetCharaVoiceReward(int CharaId) const {
  return CharaVoiceRewardList.Get(CharaId);
}

std::optional<UserData::TrustItem> UserData::GetTrustItem(int chara_id, int id) const {
  const std::vector<TrustItem>* items = TrustItems.Find(chara_id);
  if (!items) return std::nullopt;
  const auto found = std::ranges::find(*items, id, &TrustItem::id);
  // A copy of the item, or nothing when either the character or the id is unknown.
  return found == items->end() ? std::nullopt : std::optional(*found);
}

}  // namespace game
