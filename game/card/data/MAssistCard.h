// Cards that stand beside others in a deck and lend them their values and skills.
#pragma once

#include <cstdint>

#include "game/util/Table.h"

namespace game {

struct MAssistCardOne {
  int assist_card_id = 0;
  std::string name;
  std::string text;  // "|" breaks the line
  int rarity = 0;    // also chooses the rows of blooming, experience and road
  int sort_id = 0;
  int instruments_type = 0;
  int melody = 0, melody_grow = 0;
  int rhythm = 0, rhythm_grow = 0;
  int harmony = 0, harmony_grow = 0;
  int blooming_item_type = 0;
  std::int64_t bg_image = 0;
  int card_bg_pos = 0;
  std::optional<Date> implementation;
  std::optional<Date> gacha_implementation;

  const std::string& Name() const { return name; }
  std::string LineText() const { return ReplaceAll(text, "|", "\n"); }
  int limit_over_type() const { return rarity; }
  int Melody(int lv) const { return melody + melody_grow * (lv - 1); }
  int Rhythm(int lv) const { return rhythm + rhythm_grow * (lv - 1); }
  int Harmony(int lv) const { return harmony + harmony_grow * (lv - 1); }
  bool IsImplementation() const { return IsReleased(implementation); }
  bool IsImplementationDate(const Date& date) const { return !implementation || *implementation <= date; }

  static void Columns(ColumnList<MAssistCardOne>& columns);
  void Finish() {
    if (!gacha_implementation) gacha_implementation = implementation;
  }
};

class MAssistCard : public KeyedTable<MAssistCard, MAssistCardOne, &MAssistCardOne::assist_card_id> {
 public:
  using One = MAssistCardOne;
};

}  // namespace game
