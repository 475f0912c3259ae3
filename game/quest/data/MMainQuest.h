// The stages: chapters of the main road, places of the island, events. A hard stage is the twin of a normal
// one.
#pragma once

#include <cstdint>

#include "game/quest/data/QuestRelease.h"
#include "game/util/Table.h"

namespace game {

class MCampaign;

struct MMainQuestOne {
  int type = 0;  // a QuestType
  int stage_id = 0;
  std::string name;
  std::string clear_name;
  std::string asset_id;     // names the stage's pictures
  int local_top_image = 0;  // of a local stage; the asset id unless the table says otherwise
  std::string bgm;
  std::string tab_name;
  int hard_base_stage = 0;  // above 0: the hard twin of that stage
  int birthplace_id = 0;
  int start_story = 0;
  std::int64_t start_event_story = 0;  // kind × 100,000,000 + id
  float map_angle = 0;
  int event_id = 0;
  int revival_event_id = 0;
  int walk_trust = 0;
  int campaign_id = 0;
  bool hard_release_flag = false;  // an event's hard stage is open from the start
  std::optional<Date> implementation;

  static void Columns(ColumnList<MMainQuestOne>& columns);
  void Finish();

  bool IsImplementation() const { return IsQuestReleased(implementation); }
  bool IsWithinCampaignPeriod(const MCampaign& campaigns) const;  // the end does not count
};

class MMainQuest : public KeyedTable<MMainQuest, MMainQuestOne, &MMainQuestOne::stage_id> {
 public:
  using One = MMainQuestOne;

  Row<One> GetFromEvent(int event_id) const;  // a hard stage before a normal one
  bool IsMainNormalQuest(int stage_id) const;
  bool IsMainHardQuest(int stage_id) const;
  bool IsEventNormalQuest(int stage_id) const;
  bool IsEventHardQuest(int stage_id) const;
  int ChangeHardStage(int normal_stage_id) const;  // its released twin, or 0
  int ChangeNormalStage(int hard_stage_id) const;  // 0 for a normal stage
  int ConvertNormalStage(int stage_id) const;      // a normal stage stays what it is

 private:
  bool Is(int stage_id, int type, bool hard) const;
};

}  // namespace game
