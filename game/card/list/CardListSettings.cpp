// What callers tell the lists and the details before they run.
#include "game/card/list/AssistCardDetail.h"
#include "game/card/list/AssistCardList.h"
#include "game/card/list/CardDetail.h"
#include "game/card/list/CardList.h"
#include "game/card/sort/CardSortWindow.h"
#include "game/player/BattleDeck.h"
#include "game/player/UserData.h"

namespace game {

ENGINE_COMPONENT(CardList);
ENGINE_COMPONENT(AssistCardList);
ENGINE_COMPONENT(CardDetail);
ENGINE_COMPONENT(AssistCardDetail);
ENGINE_COMPONENT(CardSortWindow);

void CardListBase::SetTitle(std::string_view) {}

void CardListBase::SetCardIdList(const std::vector<int>& cardIds) {
  m_CardListSlots.clear();
  for (const int card_id : cardIds) m_CardListSlots.push_back({0, CardTypeCard, card_id});
}

void CardListBase::AddToDeckRange(int slot) {
  if (std::ranges::count(m_DeckRange, slot) == 0) m_DeckRange.push_back(slot);
}

CardList& CardList::AddDeckRangeAllDecks() {
  return *this;
}

// Replaces the earlier pairs instead of adding to them. Slots and types are matched by position
// and the surplus of the longer list is ignored: three slots with two types give two pairs.
void CardList::SetUntouchableSlot(const std::vector<int>& slots, const std::vector<int>& types) {
  m_UntouchableSlot.clear();
  for (std::size_t i = 0; i < std::min(slots.size(), types.size()); ++i)
    m_UntouchableSlot.push_back({slots[i], types[i]});
}

AssistCardList& AssistCardList::AddDeckRangeAllDecks() {
  return *this;
}

// The mode tells which of the stored fields count. Each of these setters overwrites it, so the
// last call decides, while fields set by earlier calls keep their values.
void CardDetail::SetCardSlot(int slot, DrawStatusType type) {
  m_DetailMode = DetailMode::CARD_SLOT;
  m_SelectCardSlot = slot;
  m_StatusType = type;
}

void CardDetail::SetCardID(int card_id) {
  m_DetailMode = DetailMode::CARD_ID;
  m_SelectCardID = card_id;
}

// Shares m_SelectCardID with SetCardID; only the mode tells the two apart.
void CardDetail::SetGachaCardId(int card_id) {
  m_DetailMode = DetailMode::GACHA;
  m_SelectCardID = card_id;
}

// The one setter here that also stores a blooming count.
void CardDetail::SetTutoGachaCardId(int card_id, int bloomingNum) {
  m_DetailMode = DetailMode::TUTORIAL;
  m_SelectCardID = card_id;
  m_BloomingNum = bloomingNum;
}

// The detail becomes a co-owner of the user, who therefore stays alive even if the caller lets go.
void CardDetail::SetSupport(std::shared_ptr<const SupportUser> user) {
  m_DetailMode = DetailMode::SUPPORT;
  m_SupportUser = std::move(user);
}

void AssistCardDetail::SetAssistCardSlot(int slot, DrawStatusType type) {
  m_DetailMode = DetailMode::CARD_SLOT;
  m_SelectCardSlot = slot;
  m_StatusType = type;
}

// The id is that of an assist card, although the field has the same name as in CardDetail.
void AssistCardDetail::SetAssistCardID(int assist_card_id) {
  m_DetailMode = DetailMode::CARD_ID;
  m_SelectCardID = assist_card_id;
}

void AssistCardDetail::SetSupport(std::shared_ptr<const SupportUser> user) {
  m_DetailMode = DetailMode::SUPPORT;
  m_SupportUser = std::move(user);
}

}  // namespace game
