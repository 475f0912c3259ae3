// Everything that the player holds, on three tabs. Lucky bags are opened from here.
#pragma once

#include <array>
#include <optional>

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/frame/SubScene.h"
#include "game/player/HaveItem.h"
#include "game/ui/Marquee.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

struct MItemOne;

// A sub-scene driven by one coroutine. Its button handlers just set m_MainExec and
// m_OpenBagItemId, so the work itself runs inside Drive.
class ItemListWindow : public SubScene {
 public:
  // The tab commands must stay consecutive and in the order of TabID, because the tab index is
  // found by subtracting TAB_TOP.
  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    OPEN_BAG = 2,
    TAB_TOP = 3,
    RAISE_TAB = 3,
    GIFT_TAB = 4,
    OTHER_TAB = 5
  };
  // Indexes m_Lists and TabButtons alike; NUM is their size.
  struct TabID {
    static constexpr int RAISE = 0, GIFT = 1, OTHER = 2, NUM = 3, INIT = RAISE;
  };

  static std::optional<int> TabOf(const MItemOne& item);  // none for what is not listed

  Step Drive() override;

 private:
  // Handles to the parts of one row; the item shown is not kept here.
  struct NodeHaveItem {
    explicit NodeHaveItem(engine::Node& node);
    Ref<engine::RawImage> Icon;
    Ref<engine::Label> Name, HaveNum;
    Ref<Marquee> ExplanationMrq, ExplanationMrqBtn;
    Ref<UIOCommonButton> OpenButton;
  };

  void SetUp() override;
  void InitMain();
  Step OpenStep();
  Step ExecStep();
  Step BuyStep();
  Step OpenBagStep();
  bool TakeBagJump();
  void StepChangeList(int tab);
  void UpdateBadge();

  Step PickHaveItemList();
  Step UpdateHaveItemList();
  void UpdateListContents(int tab);
  void OnNodeUpdate(NodeHaveItem& row, const HaveItem& held);

  MainExec m_MainExec = MainExec::NONE;
  // Has a meaning while OPEN_BAG is pending or running; set by a tap or a jump.
  int m_OpenBagItemId = 0;
  bool m_IsBagJump = false;  // the bag opens without a tap
  int FocusTabID = TabID::INIT;
  // Copies of the held items, one list for each tab, rebuilt as a whole at each refresh.
  std::array<std::vector<HaveItem>, TabID::NUM> m_Lists;

  Ref<engine::Animator> FadeAnimator;
  std::array<Ref<UIOCommonButton>, TabID::NUM> TabButtons;
  Ref<engine::Node> OtherTabBadgeObj, ScrollObj;
  Ref<engine::Label> NoItemText;
  UIOScrollViewWrapper ScrollView;
  std::vector<NodeHaveItem> Nodes;
};

}  // namespace game
