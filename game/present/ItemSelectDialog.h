// Lets the player pick one of some items. An id that no item has stands for none of them.
#pragma once

#include "engine/ui/Image.h"
#include "game/ui/DialogScene.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class ItemSelectDialog : public DialogScene {
 public:
  enum class Result { CANCEL = 0, OK = 1 };
  enum class MainExec { NONE = 0, CLOSE = 1 };

  std::vector<int> m_ItemIDList;
  int m_SelectedItemID = -1;
  Result m_Result = Result::CANCEL;

  Step Drive() override;

 private:
  struct ItemNode {
    explicit ItemNode(engine::Node& node);
    Ref<UIOCommonButton> m_Button;
    Ref<engine::RawImage> m_Icon;
    Ref<engine::Label> m_TitleText, m_InfoText, m_NumText;
  };

  void SetUp() override;
  void FillRow(ItemNode& row, int item_id);

  MainExec m_MainExec = MainExec::NONE;
  Ref<engine::Animator> m_Animator;
  UIOScrollViewWrapper m_List;
  std::vector<ItemNode> m_Rows;
};

}  // namespace game
