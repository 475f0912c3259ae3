// The three stars of a node.
#pragma once

#include "game/util/Table.h"

namespace game {

// What earns a star: `value` or more of it.
namespace QuestMissionType {
inline constexpr int TOTAL_RANK = 1, FAN = 2, FAN_RATE = 3, ALL_BONUSES = 4;  // the last reads no value
inline constexpr int CONCERT_MUSIC = 100, CONCERT_FAN_RATE = 101;
}  // namespace QuestMissionType

struct MMainQuestMissionOne {
  int id = 0;
  int mission_type = 0;
  std::string value;
  std::string info;  // with the value in its place

  int IntValue() const { return Util::ParseInt(value); }
  float FloatValue() const { return Util::ParseFloat(value); }

  static void Columns(ColumnList<MMainQuestMissionOne>& columns) {
    using One = MMainQuestMissionOne;
    columns("id", &One::id)("mission_type", &One::mission_type)("value", &One::value)("info", &One::info);
  }
  void Finish();
};

class MMainQuestMission
    : public KeyedTable<MMainQuestMission, MMainQuestMissionOne, &MMainQuestMissionOne::id> {
 public:
  using One = MMainQuestMissionOne;
};

}  // namespace game
