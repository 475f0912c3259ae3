// The bus of the lesson: an item in each window, with its count below.
#pragma once

#include <vector>

#include "game/card/data/LessonChoice.h"
#include "game/card/growth/ObjBase.h"

namespace game::growth {

class PracticeUi : public ObjBase {
 public:
  struct ItemDev {
    ItemDev(Node& row, int id);
    void setStatus(const LessonChoice::Item& item, bool isMaxSelected);

    int item_id;
    Ref<Node> tf;
    Ref<Animator> window;
    Ref<RawImage> icon;
    Ref<Label> txt_AfterItemNum, txt_HoldItemNum, txt_ItemNum;
    Ref<UIOCommonButton> plusButton, minusButton, maxButton;
    int shown = 0;
  };

  PracticeUi(Node& tf_, Loader svrAsset);

  std::vector<ItemDev> itemDev;
  Ref<UIOCommonButton> StartBt, Reset;
  // What was pressed, until the scene has answered it.
  bool IsPlusButton = false, IsDisableMinusButton = false, IsDisablePlusButton = false;

  void Init(ReserveFuncGroup& reserve, SvrAssetManager& mgr);
  // `func` follows each press. While the guide leads, only the first plus works.
  void SetItemButton(SimpleFunc func, bool TutoMode);
  bool ItemButtonProc(int index, int add);  // true when the count has changed
  void setStatus();
  void ResetStatus();
  void SetUseNumOnlyClear();
  void SetDisableStartBt(bool isDisable);

  int GetItemExp() const { return m_Choice.GetItemExp(); }
  int GetItemCost() const { return m_Choice.GetItemCost(); }
  int GetUseNum(int index) const { return m_Choice.items[index].UseItemNum; }
  bool isItemUse() const override { return m_Choice.GetUseNum() > 0; }

 private:
  void ReadPlayer();

  LessonChoice m_Choice;
  CoinCost NeedBp;
  SimpleFunc m_OnPress;
};

}  // namespace game::growth
