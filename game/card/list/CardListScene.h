// What the lists of cards and of assist cards have in common: a window over the caller, in which a tap
// chooses and a long press shows the detail.
#pragma once

#include <optional>
#include <vector>

#include "game/card/list/CardEntries.h"
#include "game/card/list/UiCardList.h"
#include "game/frame/SubScene.h"
#include "game/player/SortFilterBase.h"

namespace game {

class CardListBase : public SubScene {
 public:
  using CardTypeSlot = game::CardTypeSlot;
  using OnCardSelect = engine::Callable<void(int slotOrCardId)>;
  static constexpr int CardTypeCard = CardTypeSlot::CARD, CardTypePlayer = CardTypeSlot::PLAYER;

  OnCardSelect m_OnCardSelect;   // called once, unless the player leaves
  std::vector<int> m_DeckRange;  // slots that are marked as in a deck
  int m_ExchangeSlot = 0;        // the card to be replaced; it stands first
  bool m_IsHoldDetail = true;
  bool m_isBlurActive = false;
  bool m_isSetRemoveFlag = false;  // offers to leave the place empty
  int draw_card_id = 0;            // only copies of this card

  bool setEmptyFlag = false;  // the player chose to leave the place empty; the callback got 0
  int status_val_ = 0;        // above 0: the Common::Status with which a detail ended, to be passed on

  void SetBlurActive(bool isActive) { m_isBlurActive = isActive; }
  void SetRemoveFlag(bool isOffered) { m_isSetRemoveFlag = isOffered; }
  void SetDrawCard(int card_id) { draw_card_id = card_id; }
  void SetCardIdList(const std::vector<int>& cardIds);  // instead of the owned cards
  void SetTitle(std::string_view title);

  Step Drive() override;
  bool IsFullScreen() const override { return false; }

 protected:
  enum class CardExec {
    NONE = 0,
    BACK = 1,
    SORT = 3,
    SORT_ORDER = 4,
    DETAIL_CARD = 7,
    DECIDE_CARD = 8,
    SELECT_ERR = 9
  };

  void SetUp() override;
  void AddToDeckRange(int slot);
  void Touch(const CardTypeSlot& entry, CardExec exec);
  void Refresh();  // after the entries have changed
  Step ComeIn();
  Step Leave();

  virtual bool IsIdList() const = 0;
  virtual int FirstSlot() const = 0;  // the card that stays in front; 0 for none
  virtual void InitCardStep() = 0;    // reads the saved order, writes the window's texts
  virtual void UpdateCardList() = 0;
  virtual void ShowRows() = 0;
  virtual void OnOpened() {}
  virtual const char* SortSound() const = 0;
  virtual void FlipOrder() = 0;
  virtual Step SortStep() = 0;  // while the window is away
  virtual Step CardDetailStep() = 0;
  virtual Step DecidedStep() = 0;  // after the caller has been told
  virtual Step RefusalStep();

  std::optional<UiCardList> m_Window;
  CardEntries m_CardListSlots;
  CardTypeSlot m_Selected;  // touched last
  bool m_IsGuided = false;  // the player cannot leave

 private:
  Step MainStep();

  CardExec m_CardExec = CardExec::NONE;
};

// The settings that callers chain.
template <class List>
class CardListScene : public CardListBase {
 public:
  List& SetSelectFunc(OnCardSelect func) { return m_OnCardSelect = std::move(func), Self(); }
  List& ResetDeckRange() { return m_DeckRange.clear(), Self(); }
  List& AddDeckRange(const std::vector<int>& slots) {
    for (const int slot : slots) AddToDeckRange(slot);
    return Self();
  }
  List& ExchangeSlot(int slot) { return m_ExchangeSlot = slot, Self(); }
  List& SetActiveHoldDetail(bool isActive) { return m_IsHoldDetail = isActive, Self(); }

 private:
  List& Self() { return static_cast<List&>(*this); }
};

}  // namespace game
