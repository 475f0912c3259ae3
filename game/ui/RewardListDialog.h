// Lists what the player gets, by name and number. Without rewards it does not open at all.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/ui/DialogScene.h"
#include "game/ui/RewardRow.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class RewardListDialog : public DialogScene {
 public:
  struct Reward {
    int Type = 0;  // of ItemType
    int Id = 0;
    int Num = 0;
    bool operator==(const Reward&) const = default;
  };
  using Rewards = std::vector<Reward>;

  void SetTitle(std::string_view title);  // "|" breaks the line
  void SetInfo(std::string_view info);
  void SetRewardList(const Rewards& rewards) { m_Rewards = SummarizeList(rewards); }
  const Rewards& RewardList() const { return m_Rewards; }
  static Rewards SummarizeList(const Rewards& rewards);  // each thing once, by type and id

  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  Ref<engine::Animator> m_Animator;
  UIOScrollViewWrapper m_ScrollV;
  std::vector<RewardRow> m_Rows;
  Rewards m_Rewards;
  bool m_IsClosed = false;
};

}  // namespace game
