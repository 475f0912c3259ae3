/*
 * Runs a card list from opening to closing as one coroutine. Buttons and cards never act by
 * themselves: they leave a request in m_CardExec, and the main loop carries out at most one per
 * frame. Drive needs the window that SetUp creates, and derived lists supply the entries, the
 * sorting and the steps that follow a choice.
 */
#include "game/card/list/CardListScene.h"

#include "engine/ui/Controls.h"
#include "game/frame/ScreenParts.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

constexpr float OPENING_PAUSE = 0.1f;  // seconds, for the first pictures

}  // namespace

void CardListBase::SetUp() {
  RaiseCameras();
  m_Window.emplace(*Need("NewUICanvas/Safe/CardList1"));
  const auto ask = [this](CardExec exec) { return [this, exec] { m_CardExec = exec; }; };
  m_Window->SetButton(ask(CardExec::SORT_ORDER), ask(CardExec::SORT));
  m_Window->SetCloseButtonFunc(ask(CardExec::BACK));
  Need<Button>("CommonCanvas/Base/BackButton")->SetOnClick(ask(CardExec::BACK));
}

void CardListBase::SetTitle(std::string_view title) {
  m_Window->SetTitle(title);
}

void CardListBase::SetCardIdList(const std::vector<int>& cardIds) {
  m_CardListSlots.clear();
  for (const int card_id : cardIds) m_CardListSlots.push_back({0, CardTypeCard, card_id});
}

void CardListBase::AddToDeckRange(int slot) {
  if (std::ranges::count(m_DeckRange, slot) == 0) m_DeckRange.push_back(slot);
}

// Only the latest touch counts: a second one before the loop looks replaces both the entry and the
// request.
void CardListBase::Touch(const CardTypeSlot& entry, CardExec exec) {
  m_Selected = entry;
  m_CardExec = exec;
}

void CardListBase::Refresh() {
  ShowRows();
  m_Window->SetCardNum(m_CardListSlots.CardCount());
}

Step CardListBase::Drive() {
  Need("Camera/BlurCamera")->SetActive(m_isBlurActive);
  m_Window->txt_own->SetText(IsIdList() ? "卡片張數" : "持有數");
  // The order of these three matters: the settings are read, the entries are built from them, and
  // only then are rows and count shown.
  InitCardStep();
  UpdateCardList();
  Refresh();
  co_await Seconds(OPENING_PAUSE);
  co_await ComeIn();
  OnOpened();
  if (m_IsGuided) m_CardExec = CardExec::NONE;  // what was touched before the guide covered the rest
  co_await MainStep();
}

Step CardListBase::ComeIn() {
  PlaySe(Se::MENU);
  return m_Window->SetWindowInAnim();
}

Step CardListBase::Leave() {
  Get<Animator>()->Play("Out");
  return m_Window->SetWindowOutAnim();
}

Step CardListBase::MainStep() {
  // A step that sets status_val_ above 0 ends the loop without the callback and without Leave.
  for (; status_val_ < 1; co_await NextFrame()) {
    if (Util::IsPressEscape()) {
      if (m_IsGuided) {
        co_await AppExitDialogStep();
      } else {
        // Replaces whatever was touched in this frame and is handled by the switch below in the
        // same pass.
        m_CardExec = CardExec::BACK;
      }
    }
    switch (m_CardExec) {
      case CardExec::BACK:
        PlaySe(Se::CANCEL);
        co_await Leave();
        co_return;
      case CardExec::DECIDE_CARD:
        // Set before the callback, so that the callback can already read it.
        setEmptyFlag = m_Selected.RemoveFlag;
        if (m_OnCardSelect) m_OnCardSelect(IsIdList() ? m_Selected.card_id : m_Selected.slot);
        PlaySe(Se::CHOICE);
        co_await DecidedStep();
        co_return;
      case CardExec::SORT:
        PlaySe(SortSound());
        co_await m_Window->SetWindowOutAnim();
        co_await SortStep();
        co_await ComeIn();
        break;
      case CardExec::SORT_ORDER:
        PlaySe(SortSound());
        FlipOrder();
        // Turns the existing entries round without rebuilding them; the card of FirstSlot keeps
        // its place in front.
        m_CardListSlots.Reverse(FirstSlot());
        Refresh();
        break;
      case CardExec::DETAIL_CARD:
        if (!m_IsHoldDetail) break;
        PlaySe(Se::CHOICE);
        co_await CardDetailStep();
        break;
      case CardExec::SELECT_ERR:
        co_await RefusalStep();
        break;
      case CardExec::NONE:
        break;
    }
    // Cleared after the step, so touches that arrived while it was running are dropped too.
    m_CardExec = CardExec::NONE;
  }
}

Step CardListBase::RefusalStep() {
  co_return;
}

}  // namespace game
