// What the lists of cards and of assist cards have in common: a window over the caller, in which a tap
// chooses and a long press shows the detail.
#pragma once

#include <vector>

#include "game/frame/NamePage.h"
#include "game/player/SortFilterBase.h"

namespace game {

// One place of a list.
struct CardTypeSlot {
  int slot = 0;     // of an owned card
  int type = 0;     // CardTypeCard
  int card_id = 0;  // in a list of ids
  bool RemoveFlag = false;
};

class CardListBase : public NamePage {
 public:
  using CardTypeSlot = game::CardTypeSlot;
  using OnCardSelect = engine::Callable<void(int slotOrCardId)>;
  static constexpr int CardTypeCard = 1, CardTypePlayer = 2;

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

 protected:
  void AddToDeckRange(int slot);

  std::vector<CardTypeSlot> m_CardListSlots;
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
