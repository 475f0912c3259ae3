// Which presents the box lists: by their kind, and by whether they expire.
#pragma once

#include "game/present/GiftInfo.h"

namespace game {

// A set of choices, one bit each, and the copy of it that the filter window changes.
struct PBFilterStatus {
  explicit PBFilterStatus(int choices) : AllFilterTypeNum(choices) {}

  int AllFilterTypeNum;
  int tempFilterStatus = All(), FilterStatus = All();

  int All() const { return (1 << AllFilterTypeNum) - 1; }
  bool MaxCheck() const { return FilterStatus == All(); }
  bool Passes(int choice) const { return MaxCheck() || (FilterStatus >> choice & 1); }

  // The control behind the last choice stands for all. It is on as long as it has something to do.
  bool IsOn(int control) const {
    return control == AllFilterTypeNum ? tempFilterStatus != All() : (tempFilterStatus >> control & 1);
  }
  void Press(int control) {
    tempFilterStatus = control == AllFilterTypeNum ? All() : tempFilterStatus ^ (1 << control);
    if (tempFilterStatus == 0) tempFilterStatus = All();
  }
  void Decision() { FilterStatus = tempFilterStatus; }
  void Cancel() { tempFilterStatus = FilterStatus; }
};

struct GiftFilter {
  static constexpr int NO_LIMIT = 0, WITH_LIMIT = 1;
  PBFilterStatus limits{2}, kinds{6};

  // The choices are numbered as the kinds are. Those beyond the last choice go with the cards.
  bool CheckType(const GiftInfo& gift) const {
    return kinds.Passes(gift.Type < kinds.AllFilterTypeNum ? gift.Type : GiftInfo::GiftTypeOther);
  }
  bool CheckLimit(const GiftInfo& gift) const {
    return limits.Passes(gift.HasLimit() ? WITH_LIMIT : NO_LIMIT);
  }
  bool LeavesOut() const { return !kinds.MaxCheck() || !limits.MaxCheck(); }
  bool Passes(const GiftInfo& gift) const { return CheckType(gift) && CheckLimit(gift); }
};

}  // namespace game
