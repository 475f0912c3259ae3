// Events: their kind, their items, and the pictures and pages of their screens.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

class MMainQuest;
struct MMainQuestOne;

struct MEventListOne {
  int event_id = 0;
  int type = 0;  // an EventType
  int banner_id = 0;
  int movie_id = 0;
  int ticket_id = 0;
  std::int64_t start_story = 0;  // kind × 100,000,000 + id; 0: none
  int happiness_id = 0;          // the item that counts as a point
  int reward_card = 0;
  bool exist_walk = false;
  int howto_id = 0, howto_id2 = 0;
  int lpitem_id = 0;
  std::string sphere_id;
  // The screen of the points that all players gather together.
  int sumpoint_bg = 0;
  std::string sumpoint_bgeffect, sumpoint_title, sumpoint_shorttitle, sumpoint_button_image_name;
  int howto_sumpointid = 0;
  int duet_icon = 0;

  static void Columns(ColumnList<MEventListOne>& columns);

  int HowToID_BingoEventTop() const { return howto_id + 10; }
  int HowToID_BingoRoulette() const { return howto_id + 20; }
  int HowToID_RouletteAuto() const { return howto_id + 30; }
  int HowToID_BingoNextSheet() const { return howto_id + 40; }

  std::vector<Row<MMainQuestOne>> GetEventQuestStages(const MMainQuest& stages) const;  // hard ones last
};

class MEventList : public KeyedTable<MEventList, MEventListOne, &MEventListOne::event_id> {
 public:
  using One = MEventListOne;
};

}  // namespace game
