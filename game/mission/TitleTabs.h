// The player's titles as their window shows them: ordered, sorted into tabs, and counted.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "game/mission/data/MAchievement.h"
#include "game/server/calls/MissionCalls.h"

namespace game {

struct ItemAchievement {
  DBConnect::AchievementData DBData;
  Row<MAchievement::One> MData;
  bool bNew = false;  // until the player opens it

  int NowAchvID() const { return MData->id; }
  std::string NowAchvText() const;
  int NowCountMax() const { return MData->count; }
  bool IsHide() const { return !DBData.isGet; }
  Row<MAchievement::One> GetAchvNow() const { return MData; }

  // What comes next in its series; none when the table lacks it.
  Row<MAchievement::One> GetAchvNew() const;
  int NewAchvID() const;
  int NewRankID() const;
  std::string NewAchvText() const;
  int NewCountMax() const;
};

class TitleTabs {
 public:
  struct TabID {
    static constexpr int MAIN = 0, CHARA = 1, EVENT = 2, NUM = 3, INIT = 0;
  };
  using List = std::vector<std::shared_ptr<ItemAchievement>>;

  std::array<List, TabID::NUM> Lists;
  std::array<int, TabID::NUM> TabNewsCount{};
  std::vector<int> NewIconHide;  // new ones that the player has opened

  // Titles that the tables do not know, or not yet, are left out.
  void Fill(const std::vector<DBConnect::AchievementData>& titles, const std::vector<int>& worn);
  void MarkOpened(ItemAchievement& title);
  int NewTotal() const;

  // About titles that have moved to the characters' tab; empty when there is nothing to tell.
  std::string MovedNotice() const;
};

// Puts a title, or 0, into a slot. The slot that had it gets what this one had.
void WearTitle(std::vector<int>& slots, int slot, int id);

}  // namespace game
