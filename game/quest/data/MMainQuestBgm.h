// The pieces that are played in battles. Each strengthens the cards of one attribute, more and more as the
// player gets to know it.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MMainQuestBgmOne {
  int bgm_id = 0;
  int hms_id = 0;  // its set of stems
  std::string name;
  std::string composer;
  int max_exp = 0;
  int attr = 0;
  float buff_rate = 0, buff_rate_max = 0;
  float tempo = 0;  // beats a minute; 0 when nobody knows

  static void Columns(ColumnList<MMainQuestBgmOne>& columns);
  void Finish();

  float BuffRate(int exp) const;
  float Pace() const;          // how fast figures move to it
  std::string Name14() const;  // cut, if it is longer
  std::string Name19() const;
};

class MMainQuestBgm : public KeyedTable<MMainQuestBgm, MMainQuestBgmOne, &MMainQuestBgmOne::bgm_id> {
 public:
  using One = MMainQuestBgmOne;
};

}  // namespace game
