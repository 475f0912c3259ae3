// What is remembered about characters and their lists. All but trust_dlgstat.dat begin with "version".
//
//   story_scroll.dat         "scroll_val": [{"id", "val"} ...]
//   open_chara               "open_chara": [{"id", "open_flag"} ...]
//   12trust_lv.dat           of character 12: "trust_item": [{"id"} ...]
//   chara_voice_reward.dat   "chara_id": [{"chara", "voice": [{"id", "voice_id", "type", "isNew"} ...]} ...]
//   memberlist_number.dat    "memberlist": [{"index", "school_id"} ...]
//   trust_dlgstat.dat        a number for each character id
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MSchoolTable.h"
#include "game/player/CharaStatus.h"
#include "game/player/LocalFiles.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"

namespace game::LocalSave {
namespace {

// Stores what is remembered about characters as lists of records in small JSON files, and puts
// them back into UserData. The files with a version are ignored when it is missing or 0, and then
// it depends on the loader whether the old state stays: scroll positions and trust items are
// cleared before reading, while open flags and voices are just updated. Trust items have a file
// for each character and are saved as soon as one is added. The dialog levels differ: they have no
// version and pass through a map that belongs to the caller.
constexpr char SCROLL[] = "story_scroll.dat", OPEN_CHARA[] = "open_chara", TRUST_ITEMS[] = "trust_lv.dat",
               VOICES[] = "chara_voice_reward.dat", MEMBER_LIST[] = "memberlist_number.dat",
               TRUST_DIALOGS[] = "trust_dlgstat.dat";

std::string TrustItemFile(int chara_id) {
  return std::to_string(chara_id) + TRUST_ITEMS;
}

// The records of a list, none when the file is older than its versions.
std::vector<JSON2Object> LoadVersioned(std::string_view name, std::string_view list) {
  // A refused file looks to the callers like an empty list: their loops do nothing, and no error
  // is reported.
  const JSON2Object json = LoadObject(Folder::USER, name);
  return json.getInt("version") > 0 ? Records(json, list) : std::vector<JSON2Object>();
}

}  // namespace

void SaveScroll() {
  JSON2Object json = Versioned(1);
  PutRecords(json, "scroll_val", UserData::Get()->ScrollSave_.scr, [](const auto& list) {
    JSON2Object one = Record({{"id", list.first}});
    // The position is a float, so it gets a call of its own beside the whole numbers given to
    // Record.
    one.putFloat("val", list.second);
    return one;
  });
  SaveObject(Folder::USER, SCROLL, json);
}
void LoadScroll() {
  if (!UserData::Get()) return;
  // Cleared before the file is read, so without a usable file there are no positions at all, not
  // those from before.
  InitScrollSave();
  for (const JSON2Object& one : LoadVersioned(SCROLL, "scroll_val")) {
    UserData::Get()->ScrollSave_.setVal(one.getInt("id"), one.getFloat("val"));
  }
}
void InitScrollSave() {
  UserData::Get()->ScrollSave_.scr.Clear();
}

void SaveOpenChara() {
  JSON2Object json = Versioned(1);
  PutRecords(json, "open_chara", UserData::Get()->charaStatus, [](const auto& character) {
    // Characters that are not open are written too, with 0, so that loading can also set the flag
    // back to false.
    return Record({{"id", character.first}, {"open_flag", character.second->m_OpenChara}});
  });
  SaveObject(Folder::USER, OPEN_CHARA, json);
}
void LoadOpenChara() {
  if (!UserData::Get()) return;
  for (const JSON2Object& one : LoadVersioned(OPEN_CHARA, "open_chara")) {
    // Only characters that already have a status are changed, so charaStatus must be filled before
    // this is called. Ids it does not know are passed over, and characters missing from the file
    // keep their flag.
    if (const auto status = UserData::Get()->charaStatus.Get(one.getInt("id")))
      status->SetOpenChara(one.getInt("open_flag") == 1);
  }
}

// --- Rewards for trust ---

void SaveTrustItem(int chara_id) {
  // A character without a list writes nothing, so a file from an earlier save stays as it was.
  const std::vector<records::TrustItem>* items = UserData::Get()->TrustItems.Find(chara_id);
  if (!items) return;
  JSON2Object json = Versioned(1);
  PutRecords(json, "trust_item", *items,
             [](const records::TrustItem& item) { return Record({{"id", item.id}}); });
  SaveObject(Folder::USER, TrustItemFile(chara_id), json);
}
void LoadTrustItem(int chara_id) {
  UserData* user = UserData::Get();
  // The old list goes first, because the loop below appends; a second load would otherwise double
  // the items.
  user->TrustItems.Remove(chara_id);
  for (const JSON2Object& one : LoadVersioned(TrustItemFile(chara_id), "trust_item")) {
    user->TrustItems[chara_id].push_back({one.getInt("id")});
  }
}
int AddTrustItem(int chara_id, int item_id) {
  UserData* user = UserData::Get();
  // The result is -1 without user data, 0 when the character already has the item and 1 when it
  // was added and saved.
  if (!user) return -1;
  if (user->GetTrustItem(chara_id, item_id)) return 0;
  user->TrustItems[chara_id].push_back({item_id});
  // This writes the whole list of the character, so LoadTrustItem has to come before the first
  // addition. If the file holds 4 and 5 and the list was not loaded, adding 6 leaves a file with 6
  // alone.
  SaveTrustItem(chara_id);
  return 1;
}
void InitTrustItem() {
  // Empties the memory only; the files remain and can be loaded again.
  UserData::Get()->TrustItems.Clear();
}

void SaveCharaVoiceReward() {
  JSON2Object json = Versioned(1);
  PutRecords(json, "chara_id", UserData::Get()->CharaVoiceRewardList, [](const auto& character) {
    JSON2Object one = Record({{"chara", character.first}});
    PutRecords(one, "voice", character.second, [](const records::VoiceRewardList& voice) {
      return Record({{"id", voice.Id},
                     {"voice_id", voice.Voice_id},
                     {"type", static_cast<int>(voice.Category)},
                     {"isNew", voice.isNew}});
    });
    return one;
  });
  SaveObject(Folder::USER, VOICES, json);
}
// The rewards come from the tables; the file only knows which of them are new.
void LoadCharaVoiceReward() {
  for (const JSON2Object& character : LoadVersioned(VOICES, "chara_id")) {
    for (const JSON2Object& one : Records(character, "voice")) {
      // The category is stored as its number, so renumbering RewardType would give the voices in
      // existing files another category.
      UserData::Get()->SetVoiceNew(character.getInt("chara"), one.getInt("id"), one.getInt("voice_id"),
                                   static_cast<records::VoiceRewardList::RewardType>(one.getInt("type")),
                                   one.getInt("isNew") == 1);
    }
  }
}

void SaveMemberListNumber() {
  const UserData& user = *UserData::Get();
  JSON2Array places;
  // The two vectors run in parallel, one entry of each making a place. Stopping at the shorter one
  // keeps half a place out of the file: five indexes and four schools give four records.
  for (std::size_t i = 0; i < std::min(user.member_index.size(), user.member_school_id.size()); ++i) {
    places.putJSON2Object(Record({{"index", user.member_index[i]}, {"school_id", user.member_school_id[i]}}));
  }
  JSON2Object json = Versioned(1);
  json.putJSON2Array("memberlist", places);
  SaveObject(Folder::USER, MEMBER_LIST, json);
}
void LoadMemberListNumber() {
  UserData* user = UserData::Get();
  if (!user) return;
  const JSON2Object json = LoadObject(Folder::USER, MEMBER_LIST);
  // Appending to both vectors in one step keeps them equally long.
  const auto add = [user](int index, int school_id) {
    user->member_index.push_back(index);
    user->member_school_id.push_back(school_id);
  };
  // A usable file replaces the places in memory, even when its list is empty; then the default
  // below fills them. Without a usable file the places in memory stay.
  if (json.getInt("version") > 0) {
    user->member_index.clear();
    user->member_school_id.clear();
    for (const JSON2Object& one : Records(json, "memberlist"))
      add(one.getInt("index"), one.getInt("school_id"));
  }
  if (!user->member_index.empty()) return;
  // The indexes are empty here, but school ids may be left over, and they would shift the pairs
  // that are added next.
  user->member_school_id.clear();
  if (const std::shared_ptr<MSchoolTable> schools = MasterData::Get()->mSchoolTable) {
    // The default is the schools in the order of the table, each with index 1.
    for (const auto& school : schools->GetSortIDList()) add(1, school->id);
  }
}

void SaveTrustDialogStatus(const engine::OrderedMap<int, int>& status) {
  JSON2Object json;
  for (const auto& [chara_id, level] : status) {
    // Level 0 need not be written, since a missing key reads as 0. From {3: 2, 5: 0} only
    // character 3 is stored, and loading still gives 5 the level 0 if the table has it.
    if (level > 0) json.putInt(std::to_string(chara_id), level);
  }
  SaveObject(Folder::GAME, TRUST_DIALOGS, json);
}
engine::OrderedMap<int, int> LoadTrustDialogStatus() {
  const JSON2Object json = LoadObject(Folder::GAME, TRUST_DIALOGS);
  engine::OrderedMap<int, int> status;
  if (const std::shared_ptr<MChara> characters = MasterData::Get()->mChara) {
    // The table decides which characters appear in the result, not the file. Levels of characters
    // it lacks are dropped, and without the table the map is empty.
    for (const auto& character : characters->GetSortIDList()) {
      status.Set(character->chara_id, json.getInt(std::to_string(character->chara_id)));
    }
  }
  return status;
}

}  // namespace game::LocalSave
