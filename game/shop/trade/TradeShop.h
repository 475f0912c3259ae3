// Gives goods for items: the counters, the goods of one, and the window in which a trade is made. Whoever
// opens it sees to it that the counts of trades are fresh (CheckTradeShop), and reads m_CommonStatus
// afterwards.
//
// One class over several topics, with a source file for each, as the headings say.
#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "game/frame/SubScene.h"
#include "game/shop/data/TradeRules.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class CountStepper;
class UIOCommonButton;
struct TradeReward;

class TradeShop : public SubScene {
 public:
  // --- TradeShop.cpp: the counters ---

  // Begins at this counter, if it is open; backing out of it then leaves the shop.
  void Shortcut(int group_id);
  void ShortcutEvent(int schedule_id);

  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  enum class MainExec { NONE, CLOSE, ADD_DIA, HEAL_STAMINA, SELECT };
  enum class TradeItemExec {
    NONE,
    BACK,
    ADD_DIA,
    HEAL_STAMINA,
    SELECT,  // from here on about goods
    TRADE_END,
    TRADE_REPLACED,
    HAVE_AVATAR,
    HAVE_POSTER
  };
  enum class TradeCheckExec { NONE, BACK, SELECT, PLUS, MINUS, MAX, ERROR_PLUS, ERROR_MINUS, ERROR_LACK };

  struct TradeGroupNode {
    explicit TradeGroupNode(engine::Node& row) : m_Node(row.Children()) {}
    std::vector<Ref<engine::Node>> m_Node;
  };
  struct TradeItemNode {
    explicit TradeItemNode(engine::Node& row);
    Ref<engine::Node> m_Row;
    float m_SrcItemDefaultPosX;
  };

  void SetTitle(std::string title);
  Step MainStep();
  Step ShowGroupsStep();
  Step SelectStep();
  Step RefreshCountsStep();
  void ShowGroup(const engine::Node& cell, const Row<MTradeGroupOne>& group);

  // --- TradeShopGoods.cpp: the goods of a counter ---

  Step TradeItemListStep();
  Step FollowTheDay();
  Step InitTradeItemList();
  void MarkLimitedGoods(const Date& now) const;
  void CreateItemScroll();
  void ShowGoods(const TradeItemNode& node, const Row<MTradeGoodsOne>& goods, const Date& today);
  void ShowReward(const engine::Node& part, const TradeReward& reward);  // on Prefab/Trade/Reward
  Step GoodsExecStep(TradeItemExec exec);
  Step TradeEndDialogStep();
  Step UpdatePresentBox();
  int Held() const;
  int Traded(int goods_id) const;

  // --- TradeShopCheck.cpp: a trade ---

  Step TradeCheckStep();
  void InitTradeCheck();
  void ShowDestination(const engine::Node& window, const TradeReward& reward);
  int Most() const;
  void UpdateTradeCount();
  Step CountStep(TradeCheckExec exec);
  Step LackStep();
  engine::StepOf<bool> CheckCardRoomStep();
  engine::StepOf<bool> TradeConnect();
  Step CompleteStep();
  void OpenDialogLayer();
  Step CloseDialogLayer(Ref<engine::Animator> window);

  Row<MTradeGroupOne> m_TradeGroup, m_TempSelectGroup;
  Row<MTradeGoodsOne> m_TradeGoods, m_TempSelectGoods;
  std::vector<Row<MTradeGroupOne>> m_GroupList;
  std::vector<Row<MTradeGoodsOne>> m_ItemList;
  int m_TradeCount = 1;
  bool m_IsUpdatePresentBox = false;
  MainExec m_MainExec = MainExec::NONE;
  TradeItemExec m_TradeItemExec = TradeItemExec::NONE;
  TradeCheckExec m_TradeCheckExec = TradeCheckExec::NONE;

  Ref<engine::Animator> m_GroupPanel, m_GoodsPanel, m_Veil, m_Check, m_Complete;
  Ref<engine::Node> m_DialogLayer;
  Ref<CountStepper> m_Stepper;
  Ref<UIOCommonButton> m_TradeButton;
  UIOScrollViewWrapper m_GroupScroll, m_ItemScroll;
  std::vector<TradeGroupNode> m_GroupListNode;
  std::vector<TradeItemNode> m_ItemListNode;
};

}  // namespace game
