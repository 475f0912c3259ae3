// Tells what is lacking: coins, items or both. An item may lead to the quests that drop it.
#pragma once

#include <vector>

#include "engine/ui/Image.h"
#include "game/ui/DialogScene.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class CardScene;
class UIOCommonButton;

class CardSceneCheckDialog : public DialogScene {
 public:
  // The numbers are what is needed, not what is missing.
  void SetParam(std::vector<int> ItemIDs, std::vector<int> SubItemNum, int money, bool isOpenQuestList);
  void SetCardScene(CardScene* scene);
  void SetUpdateFunc(SimpleFunc func) { m_funcUpdate = std::move(func); }  // after each quest

  Step Drive() override;
  bool IsCommonTitleActive() const override { return false; }

 protected:
  void SetUp() override;

 private:
  struct Items {
    explicit Items(engine::Node& node);
    Ref<engine::Label> ItemName, ItemNum;
    Ref<engine::RawImage> ItemIcon;
    Ref<UIOCommonButton> ItemBtn;
    Ref<engine::Node> Arrow;
  };

  void Init();
  void ShowItem(const Items& row, int index);
  bool LacksItems() const;
  Step ItemQuestListStep(int index);

  Ref<engine::Animator> dialog;
  UIOScrollViewWrapper ScrollV;
  std::vector<Items> LackList;
  std::vector<int> ItemList, ItemNumList;
  int SubMoney = 0;
  bool IsOpenQuestList = false;
  Ref<SubScene> m_CardScene;
  SimpleFunc m_funcUpdate;
  int m_Selected = -1;
  bool m_IsClosed = false;
};

}  // namespace game
