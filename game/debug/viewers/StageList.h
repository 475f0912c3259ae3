// The stages of the small figures, by rising id, for a viewer to page through.
#pragma once

#include <string>
#include <vector>

#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/ui/SeparateBg.h"

namespace game {

class StageList {
 public:
  using One = MStoryMCTalkBackGroundConstData::One;

  static StageList OfMasterData();

  bool IsEmpty() const { return m_Pairs.empty(); }
  void Move(int step);  // round and round

  // These need a row.
  const One& Current() const { return *m_Pairs[m_Index]; }
  std::string Caption() const;
  // Drops what is under way in `reserve`, so that no layer of the stage before arrives late.
  void Show(SeparateBg& bg, const SeparateBg::Loader& loader, ReserveFuncGroup& reserve) const;

 private:
  std::vector<Row<One>> m_Pairs;
  int m_Index = 0;
};

}  // namespace game
