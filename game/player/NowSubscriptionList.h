// The passes that the player holds, and what they still give.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Living.h"
#include "engine/base/Step.h"
#include "game/server/DBConnect.h"
#include "game/util/Date.h"

namespace game {

class NowSubscriptionList : public engine::Living {
 public:
  enum class CheckSubscriptionType { OPEN = 0, BEN = 1 };  // membership, time for its benefits

  std::vector<std::shared_ptr<DBConnect::SubscriptionList>> subscriptionList;

  void Init() { subscriptionList.clear(); }
  void SetSubscript(const JSON2Object& json);  // replaces all, if the reply has a list
  engine::Step Connect();                      // asks the server
  bool CheckSubscription(CheckSubscriptionType type) const;
  bool CheckBenefits(int type) const;
  bool CheckStamina() const { return CheckBenefits(1); }
  bool Checkgacha() const { return CheckBenefits(2); }
  int GetBenefitId(int type, int& gdsid) const;  // -1 for none
  void AddItem(int gdsid, int benefit_id, int count);

  // The later one; an open end counts as missing.
  static Date CompDate(const std::optional<Date>& time1, const std::optional<Date>& time2);
  static bool InvalidTimeCheck(const std::optional<Date>& date);
};

}  // namespace game
