// Who stands where on a walk. The quest map draws the list, to know whether anybody has a gift, and hands it
// on.
#pragma once

#include <vector>

namespace game {

class WalkCharaList {
 public:
  struct SetCharaOne {
    int id = 0;           // of MWalkCharaSet
    int chara_id = 0;     // the small figure
    int draw_index = -1;  // its place in the stage's list of spots; -1 when none was left
    int costume = 0;
  };
  using Side = std::vector<SetCharaOne>;
  using Sides = std::vector<Side>;  // the left half, and the right one

  static constexpr int LAST_REGULAR = 1010;  // figures above are extras

  Sides setCharaOnes;
  int StageFanCompleteRate = 0;  // per cent
  bool DBG_Flag = false;         // the walk's own stage counts, not the selected one
  bool DBG_Fan_Flag = false;     // DBG_Fan stands in for the real rate
  int DBG_Fan = 0;

  void SetCharaList2(int chapter, bool fanFlag, int fan, bool debugFlag);
  // `chosen` are places in the list of candidates, up to the first -1; half of them go to each side.
  void SetCharaListDBG(int chapter, const std::vector<int>& chosen, bool fanFlag, bool debugFlag);
  void SetStageFanCompleteRate(int percent) { StageFanCompleteRate = percent; }

  bool HasItem(int walk_id) const;  // to hand over now
  bool ItemGetCheck() const;        // anybody

  static int SelectedStageFanRate();
  // Whether trust has opened a story with this character on the stage's walk, and it is still unread.
  static bool HasDate(int walk_id, int stage_id);

 private:
  void AddSide(int chapter, Side side);
};

}  // namespace game
