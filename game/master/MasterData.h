// The registry of all master tables. The loader fills it; everybody else reads it on the main thread.
//
//   Row<MItem::One> item = MasterData::Get()->mItem->Get(1001);
//
// A table is replaced as a whole by the next load. Rows outlive it as long as somebody holds them.
#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/master/TableSource.h"
#include "game/util/Date.h"

namespace game {

#include "game/master/MasterDataClasses.inc"
class MMainStory;
class MCharaStory;
class MCardStory;
class TableQueue;
struct PowerupOne;

class MasterData {
 public:
  static void CreateInstance();
  static MasterData* Get();
  static bool IsCreate() { return Get() != nullptr; }
  static const MUtility& Texts();  // empty ones before they are read

#include "game/master/MasterDataMembers.inc"

  // A row, none when it or the whole table is missing: Find(&MasterData::mItem, 1001).
  template <class Table>
  static auto Find(std::shared_ptr<Table> MasterData::* table, int id)
      -> decltype(std::declval<const Table&>().Get(id)) {
    const MasterData* tables = Get();
    return tables && tables->*table ? (tables->*table)->Get(id) : nullptr;
  }

  // Filled from the index of stories.
  std::shared_ptr<MMainStory> mMainStory;
  std::shared_ptr<MCharaStory> mCharaStory;
  std::shared_ptr<MCardStory> mCardStory;

  bool LoadComplete = false;

  // --- Loading ---

  void Reset() { LoadComplete = false; }  // no table is dropped
  void LoadResourceCsv();                 // those that ship inside the application, unless they are there
  // Fetches what is missing, then reads all tables. From the third failed attempt on `on_failure` runs before
  // each further one.
  engine::Step DownloadMasterData(std::shared_ptr<TableSource> source,
                                  engine::Callable<engine::Step()> on_failure);
  engine::Step LoadAssetCsv(std::shared_ptr<TableSource> source);
  engine::Step DebugLoadSpineCsv(std::shared_ptr<TableSource> source);  // only what small figures need
  engine::Step DebugLoadSoundCsv(std::shared_ptr<TableSource> source);  // what the sound test still lacks
  void CopyProfiles();  // from the people of the stories to the characters

  // --- Looking into several tables ---

  // What cards gain from the campaigns in force, by card; of several the largest rate counts. A quest type or
  // a card of 0 stands for any.
  engine::OrderedMap<int, PowerupOne> GetCardPowerupCampaign(const Date& date, int questType) const;
  PowerupOne GetCardPowerupCampaign(const Date& date, int questType, int card_id) const;

  // Names with a numbered one of last resort.
  static std::string GetGalleryMusicName(int id);
  static std::string GetPosterName(int id);
  static std::string GetAvatarName(int avatar_id);

  static bool IsPlayerAvatarID(int avatar_id) { return avatar_id < 1000; }
  static bool IsValidAvatarID(int avatar_id);
  static int GetAvataID(int card_id);  // what the card's character wears in it, 0 for nothing of its own

  // How many nodes of the main quest stand before the first that is not released yet.
  int OpenedNormalQuestCount() const;
  int OpenedHardQuestCount() const;

 private:
  template <class Test>
  int OpenedQuestCount(Test counts) const;
  void AddSkillRoads(TableQueue& queue);
  engine::Step LinkTables();
};

}  // namespace game
