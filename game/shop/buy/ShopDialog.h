// The shop's small windows, one job at a time: buying goods for jewels or coins, telling what a pack or a
// pass holds, and pointing to the monthly pass. Set `type` and `dialogParam` before Drive; m_CommonStatus
// says whether the player wants to go elsewhere.
#pragma once

#include <string>
#include <vector>

#include "game/shop/ShopDialogBase.h"
#include "game/shop/buy/ContentLines.h"
#include "game/shop/data/BuyCount.h"
#include "game/shop/data/MPaymentItem.h"
#include "game/ui/DialogScene.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class CountStepper;

class ShopDialog : public DialogScene {
 public:
  enum class Type { NONE = 0, ITEMBUY = 2, SPBUY = 3, DIAINFO = 5, CONFIRMMONTHLYPASS = 8, CARDINFO = 9 };
  struct DialogParam {
    int Param1 = 0;  // the goods, the pack or the pass
  };

  Type type = Type::NONE;
  DialogParam dialogParam;
  AssetLoader m_DialogSvrAssetMgr;  // for buying
  bool isBuy = false;
  bool confirmResult = false;  // the player wants to see the pass

  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  enum class STEP { NONE = 0, END = 2, ITEM_BUY = 3, ITEM_BUY_ERR = 8, PLUS_ERR = 10, MINUS_ERR = 11 };

  struct Window : ShopDialogBase {
    void Bind(engine::Node& node);
    void SetText(std::string_view path, std::string_view text) const;
    void ShowLines(std::vector<ContentLine> lines);
    Step Leave();

   private:
    struct BuyScrollList {
      explicit BuyScrollList(engine::Node& node);
      void Show(const ContentLine& line) const;
      Ref<engine::Node> Ground;
      Ref<engine::Label> ItemName, ItemNum, Info;
    };
    UIOScrollViewWrapper Scroll;
    std::vector<BuyScrollList> buyScrollLists;
  };

  // --- ShopDialog.cpp ---

  Step JobStep();
  Step ContentsStep(Window* window, std::string name, std::vector<ContentLine> lines);
  Step DiaInfoDialogStep();
  Step CardInfoDialogStep();
  Step ConfirmMonthlyPassStep();

  // --- ShopDialogBuying.cpp ---

  Step ItemCheckDialogStep();
  BuyCount Terms() const;
  void ShowCurrency(const engine::Node& window, std::string_view part) const;
  void InitItemBuyDialog();
  void SetCount(int count, STEP whenSame);
  void UpdateText();
  engine::StepOf<bool> ChooseCountStep();
  Step RefuseCountStep(std::string why);
  Step LackStep();
  engine::StepOf<bool> FinalCheckStep();
  Step BuyStep();
  engine::StepOf<bool> BuyItemConnect();
  Step TakeGoods(JSON2Object json);

  Window buyConfirm, itemPacBuyCheckDialog, compPackDialog, passPackDialog, m_ConfirmMonthlyPassDialog;
  Ref<CountStepper> m_Stepper;
  Row<MPaymentItemOne> m_Goods;
  int ItemCnt = 1;
  STEP m_Step = STEP::NONE;
};

}  // namespace game
