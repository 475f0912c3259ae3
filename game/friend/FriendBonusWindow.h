// Thanks for the help that the player's card has given to others. The bus takes the heroine to the step that
// she has reached.
#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/figure/SpineControl.h"
#include "game/server/calls/FriendCalls.h"
#include "game/ui/DialogScene.h"
#include "game/ui/ImageControl.h"

namespace game {

class FriendBonusWindow : public DialogScene {
 public:
  enum class MainExec { NONE = 0, CLOSE = 1, REWARD_DETAIL = 2 };
  static constexpr int REWARD_RANK_NUM = 5, REWARD_ROW_NUM = 2, REWARD_COL_NUM = 6;

  int PlayedCount = 0;
  int BonusRank = 0;
  int FriendPoint = 0;
  std::vector<DBConnect::FriendRewardData::GiftData> Gifts;

  static bool IsValidRewardType(int type);

  Step Drive() override;
  void Release() override;
  void OnAfterFrame() override;

 private:
  // A step of the way, with its rate and its present.
  struct RewardRank {
    RewardRank(const engine::Node& window, int step, int rate);
    void SetVisible(bool isShown, bool isRewarded) const;
    void SetRankStep(bool isAhead) const;

    Ref<engine::Node> RewardRankObj, AcquiredBoxObj, PresentObj;
    Ref<ImageControl> RankStepCtrl;
    Ref<engine::Label> RankText;
  };

  void SetUp() override;
  void ShowRanks();
  void ShowMessage();
  void ShowReward(int slot, int type, int item_id, int count);
  Step HeroineAction();
  void FillDetails(const engine::Node& dialog);
  Step RewardDetailDlg();

  MainExec m_MainExec = MainExec::NONE;
  bool bHeroineAction = false;  // she is still on her way
  Ref<engine::Node> m_Window;
  Ref<engine::Animator> FadeAnimator;
  Ref<engine::CanvasGroup> FadeCanvasGroup;
  SpineControl::Pointer HeroineSpine;
};

}  // namespace game
