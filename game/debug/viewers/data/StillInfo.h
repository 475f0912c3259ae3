// The stills as their viewer lists them: each knows its variants.
#pragma once

#include <string>
#include <vector>

#include "game/story/data/MStoryStillConstData.h"

namespace game {

struct StillInfo {
  struct Diff {
    int still_id = 0;
    int order = 0;
    int index_ = 0;  // in the list of all stills
  };

  static std::vector<StillInfo> CraeteStillList(const MStoryStillConstData& table);
  // The place of the next or the previous one in the round of a still and its variants.
  static int StepDiff(const std::vector<StillInfo>& stills, int index, int step);

  bool IsExistDiff() const { return original != 0 || !diffList.empty(); }
  void AddDiffID(const Diff& diff);  // before those of the same order

  int still_id = 0;
  int image_id = -1;
  std::string name;
  int original = 0;  // the picture of which this is a variant
  int order = 0;
  bool is_gallery = false;
  std::vector<Diff> diffList;
};

}  // namespace game
