/*
 * Links stills to their variants by their places in one vector, which StepDiff pages through as a
 * ring, so the vector must keep its order after CraeteStillList.
 */
#include "game/debug/viewers/data/StillInfo.h"

namespace game {

void StillInfo::AddDiffID(const Diff& diff) {
  diffList.insert(std::ranges::lower_bound(diffList, diff.order, {}, &Diff::order), diff);
}

std::vector<StillInfo> StillInfo::CraeteStillList(const MStoryStillConstData& table) {
  std::vector<StillInfo> stills;
  for (const auto& [id, row] : table.GetAll())
    stills.push_back({id, row->imageId_, row->name_, row->org_id_, row->order_, row->gallery_, {}});
  // A second pass, as a variant may come before its original in the table.
  for (int index = 0; index < std::ssize(stills); ++index) {
    const StillInfo& variant = stills[index];
    if (variant.original == 0) continue;
    for (StillInfo& base : stills) {
      if (base.image_id == variant.original) base.AddDiffID({variant.still_id, variant.order, index});
    }
  }
  return stills;
}

int StillInfo::StepDiff(const std::vector<StillInfo>& stills, int index, int step) {
  int base = index;
  if (const int original = stills[index].original; original != 0) {
    const auto found = std::ranges::find(stills, original, &StillInfo::image_id);
    // A variant whose original is not listed stays where it is.
    if (found == stills.end()) return index;
    base = static_cast<int>(found - stills.begin());
  }
  std::vector<int> round = {base};
  for (const Diff& diff : stills[base].diffList) round.push_back(diff.index_);
  const auto place = std::ranges::find(round, index) - round.begin();
  // With the base at 4 and variants at 7 and 9, a step of 1 from 9 gives (2 + 1 + 3) % 3 = 0, so
  // 4. Adding the length keeps a step of -1 from going negative.
  return round[(place + step + std::ssize(round)) % std::ssize(round)];
}

}  // namespace game
