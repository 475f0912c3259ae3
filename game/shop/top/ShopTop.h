// The kiosk: tabs, shelves and the clerk. JumpData's banner_jump_param says which tab opens first.
//
// One class over several topics, with a source file for each in top/, as the headings say.
#pragma once

#include <map>
#include <memory>
#include <set>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/ScrollArea.h"
#include "game/frame/ParallelScene.h"
#include "game/shop/Shelf.h"

namespace game {

class ShopClerk;

class ShopTop : public ParallelScene {
 public:
  // Banners name a tab by its place, counted from 1.
  enum class ShopType { NONE = -1, RECOMMEND, DIA, SP, ITEM, SUBSCRIPTION, SUBSCRIPTION_2 };
  enum class ShopScene {
    NONE = 0,
    ADD_DIA = 10,
    HEAL_STAMINA = 11,
    TAB_CHANGE = 19,
    PAYMENT_BUY = 20,
    PAYMENT_INFO = 21,
    SP_BUY = 22,
    ITEM_BUY = 23,
    MONTHlY_PASS = 25,
    MONTHlY_PASS_ONLY_DIALOG = 26,
    CARD_INFO = 28,
    TOKUTEI = 30,
  };

  ShopTop();
  ~ShopTop() override;

  // --- ShopTop.cpp: coming, waiting for commands, going ---

  Step StartDrive() override;
  Step Drive() override;
  bool IsCommonNotesActive() const override { return true; }
  Step EndDrive() override;
  void Release() override;
  void OnAfterFrame() override;
  void SlideInScreen() override {}
  void SlideOutScreen() override {}
  Step SlideIn_() override;
  Step SlideOut_() override;
  Step Wait_() override;

 protected:
  void SetUp() override;

 private:
  struct ItemInfo {
    int type = -1, id = 0;  // as on the goods' tag
  };
  struct ShopTab {
    explicit ShopTab(engine::Node& bar);
    void SetTab(ShopType type) const;

    std::vector<Ref<UIOCommonButton>> TabButton;  // by ShopType; four without passes
    std::vector<Ref<engine::Node>> NewIcon;

   private:
    void ModifyTabsSizePos() const;
  };

  void CreateCommon();
  void InitTop();
  void InitButton();
  Step MoveParts(std::string state);
  Step TutoDialog();
  Step MainStep();

  // --- ShopTopLists.cpp: tabs, shelves and their marks ---

  Step GetItemPaymentList();
  Step FollowTheDay();
  Step RefreshStep();
  void OnTab(ShopType type);
  Step TabChangeStep();
  void InitShop(bool isUpdate);
  std::vector<PriceTag> TagsOf(ShopType type) const;
  std::vector<PriceTag> RecommendedTags() const;
  void FillShelves(engine::ScrollArea& list, const std::vector<PriceTag>& tags);
  void BindPlace(const ShelfPlace& place, const PriceTag& tag);
  void DisposeList();
  void UpdateNewIcon();

  // --- ShopTopCommands.cpp: buying, details, the pass ---

  Step ExecStep();
  Step AddDiaStep();
  Step PaymentBuyStep();
  Step GoodsBuyStep();
  Step CheckItemBuy(int goods_id, bool isSpecial);
  engine::StepOf<bool> CheckHaveStep(int goods_id);  // false when the player owns all that it would bring
  Step InfoDialog(bool isCard);
  Step MonthlyPassStep();
  Step MembersOnlyStep();

  ShopType shopType = ShopType::RECOMMEND, prevShopType = ShopType::NONE;
  ShopType DialogType = ShopType::RECOMMEND;  // the tab tapped last, of which the clerk speaks
  ShopScene shopScene = ShopScene::NONE, m_NextScene = ShopScene::NONE;
  ItemInfo itemInfo;
  std::map<ShopType, float> Sclollval;
  std::set<records::ShopCheckFlag> m_ShopCheckFlagSet;  // what bears no mark in this visit
  std::vector<int> ResRecommendList;
  Date m_ListDate;  // by the calendar clock

  std::optional<ShopTab> shopTab;
  std::unique_ptr<ShopClerk> m_Clerk;
  AssetLoader ShopIconAsset;
  Ref<engine::CanvasGroup> SceneCanvasGroup;
  Ref<engine::Animator> m_TabAnim, m_ListAnim, m_TokushoAnim;
  Ref<engine::ScrollArea> m_List, m_PassList;
  std::vector<Ref<engine::Node>> m_Rows;
};

}  // namespace game
