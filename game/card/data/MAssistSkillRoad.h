// The skill roads of assist cards: one for each rarity, without sheets.
#pragma once

#include "game/card/data/MSkillRoadOneBase.h"

namespace game {

class MAssistCard;

struct MAssistSkillRoadOne : MSkillRoadOneBase {
  int type = 0;  // the rarity
  int add_assist_skill = 0;
  int lvup_assist_skill1 = 0, lvup_assist_skill2 = 0, lvup_assist_skill3 = 0, lvup_assist_skill4 = 0;

  // The key of the text that says what the panel gives. Those of assist skills are shown as they stand.
  std::string_view InfoKey() const;
  std::string info(const auto& texts) const {
    const std::string_view key = InfoKey();
    return texts.GetString(key, key.starts_with("SKILL_TXT_") ? "" : key);
  }

  static void Columns(ColumnList<MAssistSkillRoadOne>& columns);
};

class MAssistSkillRoad : public NestedTable<MAssistSkillRoad, MAssistSkillRoadOne, &MAssistSkillRoadOne::type,
                                            &MAssistSkillRoadOne::panel_id> {
 public:
  using One = MAssistSkillRoadOne;

  void Finish();
  const OrderedMap<int, Row<One>>& GetTypeDict(int type) const { return GetRows(type); }
  const OrderedMap<int, Row<One>>& GetCardDict(int assist_card_id, const MAssistCard& cards) const;
  Row<One> GetFromCardId(int assist_card_id, int panel_id, const MAssistCard& cards) const;
};

// All that the opened panels of an assist card add to it.
struct AssistSkillRoadStatus {
  int LimitLv = 0;
  int Melody = 0, Rhythm = 0, Harmony = 0;
  int AssistSkillNum = 1;
  int AssistSkill1Lv = 1, AssistSkill2Lv = 0, AssistSkill3Lv = 0, AssistSkill4Lv = 0;  // 0: not gained yet

  void Reset() { *this = {}; }
  void Update(const OrderedMap<int, Row<MAssistSkillRoadOne>>& road, const std::vector<int>& unLockSkillRoad);
};

}  // namespace game
