// The planter: seven stars over a flower with a petal for each, and beside it what the chosen steps cost.
#pragma once

#include <array>

#include "game/card/CardIcon.h"
#include "game/card/growth/ObjBase.h"

namespace game::growth {

class BloomingUi : public ObjBase {
 public:
  struct AwakeItem {
    explicit AwakeItem(Node& row);
    void SetItemNum(int NeedNum, int Num) const;

    Ref<Node> obj;
    Ref<RawImage> ItemTex;
    Ref<Label> txt_AwakeItem, txt_NeedNum, txt_ItemNum1, txt_ItemAfterNum_1;
  };

  explicit BloomingUi(Node& tf_);

  std::array<AwakeItem, 2> awakeItems;  // what suits every card, and the character's own
  Ref<UIOCommonButton> AwakeBt, AwakeGrayBt;
  CoinCost NeedBpNum;
  bool plus_flag = false;  // the last press has raised the choice

  void SetBtnPlus(BoolFunc func);
  void SetBtnMinus(SimpleFunc func);
  void SetStar(int LimitNum, int AddNum);
  void SetReady(bool isReady);  // gold or grey; both answer
  void ButtonUpdate();
  bool isItemUse() const override { return StarAddNum > 0; }
  Step OpenPetals(int from, int to);  // one after the other

 private:
  Ref<Node> m_Setting;
  Ref<UIOCommonButton> btn_plus, btn_minus;
  BoolFunc m_OnPlus;
  int StarBeforeNum = 0, StarAddNum = 0;
};

// 瓦瓦, who waters the flower.
class VoskObject {
 public:
  explicit VoskObject(Node& node);
  void SetActive(bool isActive) { obj->SetActive(isActive); }
  Step PlayBloomingEff();
  Step PlayBloomingEffEnd();

 private:
  Ref<Node> obj;
  Ref<Animator> BloomingAnim;
};

}  // namespace game::growth
