// The window around a grid of cards (Prefab/Card/ListWindow): title, count, the buttons for order and filter.
#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "engine/base/Step.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class UiCardList : public engine::Living {
 public:
  template <class T>
  using Ref = engine::Ref<T>;
  static constexpr int NODE_NUM = 8;  // cards in a row

  explicit UiCardList(engine::Node& root);  // invisible until it comes in

  Ref<engine::Label> txt_noCard, txt_own, txt_GachaScoutInfo, txt_SpecialAttack;
  UIOScrollViewWrapper Scroll;

  Ref<engine::Node> GetGameObject() const { return m_Root; }
  void SetActive(bool isActive) { m_Root->SetActive(isActive); }
  void SetAlpha(float alpha) { canvasGroup->SetAlpha(alpha); }
  engine::Step SetWindowInAnim() { return Play("In"); }
  engine::Step SetWindowOutAnim() { return Play("Out"); }

  void SetTitle(std::string_view title) { DialogTitle->SetText(title); }
  void SetCardNum(int count);  // and says so when there is none
  void SetSortButton(bool isAscending);
  void SetFilterName(std::string_view sortName);
  void SetScoutInfo(bool isShown);  // a notice in place of count, order and filter
  void SetButton(const SimpleFunc& order, SimpleFunc filter);
  void SetCloseButtonFunc(SimpleFunc func) { CancelButton->SetOnClick(std::move(func)); }

  // Shows `count` entries from the top. `rows` gets records whose `nodes` are the cells of a row, `inRow` of
  // them; `fill` is called with a cell and the index of its entry.
  template <class Row, class Fill>
  void ShowCards(std::vector<Row>& rows, std::size_t count, int inRow, Fill fill);
  void Repaint() { Scroll.Repaint(); }

 private:
  engine::Step Play(std::string state);

  Ref<engine::Node> m_Root, m_Window;
  Ref<engine::Animator> WindowAnim, ButtonMoveAnim;
  Ref<engine::CanvasGroup> canvasGroup;
  Ref<engine::Label> DialogTitle, txt_CardNum;
  Ref<UIOCommonButton> ElavatingBtnUp, ElavatingBtnDown, Filtter_button_005, CancelButton;
};

struct UiAssistCardList : UiCardList {
  static constexpr int NODE_NUM = 5;
  using UiCardList::UiCardList;
};

template <class Row, class Fill>
void UiCardList::ShowCards(std::vector<Row>& rows, std::size_t count, int inRow, Fill fill) {
  const int entries = static_cast<int>(count);
  Scroll.Show(m_Window->Need("ScrollV/ScrollV"), rows, (entries + inRow - 1) / inRow,
              [=](Row& row, int number) {
                int index = number * inRow;
                for (auto& cell : row.nodes) {
                  cell.SetActive(index < entries);
                  if (index < entries) fill(cell, index);
                  ++index;
                }
              });
}

}  // namespace game
