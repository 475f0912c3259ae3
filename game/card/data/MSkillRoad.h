// The skill road of one card. Its panels lie on sheets; a card opens sheet after sheet as it blooms.
#pragma once

#include "game/card/data/MSkillRoadOneBase.h"

namespace game {

struct MCardOne;

struct MSkillRoadOne : MSkillRoadOneBase {
  int sheet_id = 0;
  int limit_break = 0;  // how often the card must have bloomed
  int skill_id = 0;     // a passive skill that the card learns
  int skill_category = 0;
  int lvup_passive_skill = 0, lvup_active_skill = 0, lvup_concert_skill = 0;
  int item_skill_id = 0;    // a passive skill that the player gets as an item
  int skill_slot_plus = 0;  // above 0: one more place for such an item
  int param4_plus = 0, param5_plus = 0, param6_plus = 0;
  int nexus_limit_plus = 0;  // trust levels
  int open_chara_story = 0;
  int change_image = 0;  // above 0: the picture in full bloom
  int open_movie = 0;    // 1: the card's film as well
  int partner_chara_id = 0;
  int partner_chara_story = 0;
  int partner_chara_trust = 0;
  int pos_y = 0, pos_x = 0;
  int icon_type = 0;
  bool sheet_gatekeeper = false;  // leads to the next sheet

  static void Columns(ColumnList<MSkillRoadOne>& columns);
  void SetGateKeeper(bool f) { sheet_gatekeeper = f; }

  // What the panel gives, named by its first effect. Empty when it only teaches a skill or concerns a
  // partner.
  std::string_view InfoKey() const;
  std::string info(const auto& texts) const { return texts.GetString(InfoKey()); }
};

class MSkillRoad : public KeyedTable<MSkillRoad, MSkillRoadOne, &MSkillRoadOne::panel_id> {
 public:
  using One = MSkillRoadOne;
  using KeyedTable::Get;

  void Finish();
  void Link(const MCardOne& card);  // the card whose road it is

  Row<One> Get(int sheet_id, int pos_id) const;
  Row<One> Get_ToPos(int pos_id) const;
  Row<One> GetOneStoryId(int story_id) const;  // the panel that opens a character's story
  // How often the card must bloom until it can have its second picture.
  int LimitNumberOfImageChangePanel() const;
  // Stands for a skill item in the list of what was opened.
  static Row<One> MakeSkillItem(int SkillItemID);
};

}  // namespace game
