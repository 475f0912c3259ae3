// What the hosts of the wheel say. 0 means that they are silent.
#pragma once

#include "game/util/Maths.h"
#include "game/util/Table.h"

namespace game {

struct MBingoMiniCharaVoiceOne {
  int chara_id = 0;
  int top = 0;             // on the event's first screen
  int roulette = 0;        // when the wheel turns
  std::vector<int> items;  // at a prize, any one of these
  int complete = 0;        // at a full sheet

  static void Columns(ColumnList<MBingoMiniCharaVoiceOne>& columns) {
    using One = MBingoMiniCharaVoiceOne;
    columns("id", &One::chara_id)("top", &One::top)("roulette", &One::roulette);
    columns.Numbered("item_{0}", &One::items, 3)("complete", &One::complete);
  }
};

class MBingoMiniCharaVoice
    : public KeyedTable<MBingoMiniCharaVoice, MBingoMiniCharaVoiceOne, &MBingoMiniCharaVoiceOne::chara_id> {
 public:
  using One = MBingoMiniCharaVoiceOne;

  int GetTop(int chara_id) const { return Of(chara_id, &One::top); }
  int GetRoulette(int chara_id) const { return Of(chara_id, &One::roulette); }
  int GetComplete(int chara_id) const { return Of(chara_id, &One::complete); }
  int GetItem(int chara_id) const {
    const Row<One> one = Get(chara_id);
    if (!one || one->items.empty()) return 0;
    return one->items[Util::RandInt(0, static_cast<int>(one->items.size()) - 1)];
  }

 private:
  int Of(int chara_id, int One::* voice) const {
    const Row<One> one = Get(chara_id);
    return one ? (*one).*voice : 0;
  }
};

}  // namespace game
