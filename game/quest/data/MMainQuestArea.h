// The nodes of a stage, played one by one. A pickup node is the daily copy of a local one, its twin with the
// same stage and area.
#pragma once

#include "game/quest/data/QuestRelease.h"
#include "game/util/Table.h"

namespace game {

struct MMainQuestOne;
class MStoryMCTalkBackGroundConstData;

struct MMainQuestAreaEnemy {
  int enemy_id = 0;
  int lv = 0;
  int cnt = 0;
};

struct MMainQuestAreaOne {
  static constexpr float ConvertLiveRate = 2;

  int index = 0;  // the line among those of the table
  int quest_id = 0;
  int stage_id = 0;
  int area_id = 0;  // from 1, in the order of playing
  bool is_one_time = false;
  bool is_pickup = false;
  int day_limit = 0;  // plays a day; 0 or less: as often as one likes
  std::string map_name;
  std::string name;
  std::string info;
  int target_style = 0;
  int bgm = 0;

  int max_fan = 0;
  int get_fan_max = 0;
  int skip_get_fan = 0;
  int rank_S_add_fan = 0, rank_SS_add_fan = 0, rank_SSS_add_fan = 0;
  int clear_rank_B = 0, clear_rank_S = 0;  // fever
  int fan_area = 0;

  // The stage behind the performance. `live_bg` borrows top picture and light from a place of the stories.
  int live_bg_sky = 0, live_bg_top = 0, live_bg_bot = 0;
  int season = 0;
  int time_zone = 0;
  int live_bg = -1;
  int map_point_img_no = 0;

  int concert_id = 0;
  int area_type = 0;  // an AreaType
  int attract_rate = 0;
  int target_lv = 0;
  int concert_deck_rank_B = 0, concert_deck_rank_A = 0, concert_deck_rank_S = 0;
  int concert_member = 0;
  int get_event_ticket = 0;  // for 100 fans
  int use_event_ticket = 0;
  int get_happiness = 0, get_happiness_A = 0, get_happiness_S = 0, get_happiness_SS = 0,
      get_happiness_SSS = 0;

  int stamina = 0;
  int money = 0;
  int player_exp = 0;
  int card_exp = 0;
  int card_trust_exp = 0;
  int bgm_exp = 0;
  std::array<int, 3> mission{};
  std::vector<MMainQuestAreaEnemy> enemy;  // at most two groups
  int enemy_count = 0;
  int start_story = 0, end_story = 0;
  std::optional<Date> implementation;

  static void Columns(ColumnList<MMainQuestAreaOne>& columns);
  void Finish(const CsvLeader& file, int row);

  bool IsImplementation() const { return IsQuestReleased(implementation); }
  void UpdateImplementation(const std::optional<Date>& mapImplementation);  // never before its stage
  int ConvertLiveTarget() const;  // the power that a battle asks for
  // How many members of a concert deck count. Events ask no more of a player than there are cards.
  int ConcertLimitMember(const Row<MMainQuestOne>& stage, int owned_cards) const;
  void BorrowStage(std::string_view top_picture);
};

class MMainQuestArea : public KeyedTable<MMainQuestArea, MMainQuestAreaOne, &MMainQuestAreaOne::quest_id> {
 public:
  using One = MMainQuestAreaOne;
  using Enemy = MMainQuestAreaEnemy;

  void Link(const MStoryMCTalkBackGroundConstData& places);

  Row<One> GetNoPickup(int quest_id) const;  // the twin of a pickup node
  Row<One> GetStageArea(int stage_id, int area_id, bool is_pickup) const;
  std::vector<Row<One>> GetStageAreaList(int stage_id, bool is_pickup) const;  // in the order of playing
};

}  // namespace game
