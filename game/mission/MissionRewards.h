// The rewards of missions in words and numbers: of one row, and of many missions together.
#pragma once

#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "game/mission/data/MMissionReward.h"

namespace game {

struct AllRewardItem {
  std::string name;
  int value = 0;         // 0 shows no number
  int kind = 0, id = 0;  // whose picture it has
  bool operator==(const AllRewardItem&) const = default;
};

std::string RewardName(const MMissionReward::One& reward);
std::string RewardNumber(const MMissionReward::One& reward);  // empty for what is owned without a number

class RewardTally {
 public:
  void RewardAllSum(const MMissionReward::One& reward);
  std::vector<AllRewardItem> MakeAllReciveItems() const;

 private:
  int m_Money = 0, m_Dia = 0, m_FriendPoints = 0;
  std::map<int, int> m_Items, m_Cards;
  std::multiset<std::pair<int, int>> m_Stories;  // kind and id
  std::set<int> m_Avatars, m_Music, m_Titles;
};

}  // namespace game
