/*
 * Holds the level of each card before and after editing, with its maximum. Set keeps the maximum
 * at or above the level before, which Add and RaiseToMax rely on. The edits change just the level
 * after, and ChangedCards finds them by comparing the two.
 */
#include "game/debug/editors/data/TrustSheet.h"

namespace game {

template <class Visit>
void TrustSheet::ForCardsOf(int chara_id, Visit visit) {
  m_Cards.ForEach([&](int, Card& card) {
    if (chara_id == EVERYBODY || card.chara_id == chara_id) visit(card);
  });
}

void TrustSheet::Set(int card_id, int chara_id, bool isOwned, int level, int max) {
  Card& card = m_Cards[card_id];
  // An edit to 5 that meets a new level 3 and maximum 4 becomes 4; an unedited card follows the
  // new level.
  const int wanted = card.IsChanged() ? std::min(card.after, max) : level;
  card = {chara_id, isOwned, level, std::max(level, wanted), std::max(level, max)};
}

std::vector<int> TrustSheet::ChangedCards() const {
  std::vector<int> ids;
  for (const auto& [id, card] : m_Cards) {
    if (card.IsChanged()) ids.push_back(id);
  }
  return ids;
}

// Matches the id exactly; EVERYBODY does not stand for all characters here.
int TrustSheet::Sum(int chara_id, int Card::* level) const {
  int sum = 0;
  for (const auto& [id, card] : m_Cards) {
    if (card.chara_id == chara_id) sum += card.*level;
  }
  return sum;
}

void TrustSheet::Add(int card_id, int step) {
  Card* card = m_Cards.Find(card_id);
  if (!card) return;
  const int range = card->max - card->before + 1;
  // From level 3 with maximum 5 the range is 3: one up from 5 gives (2 + 1 + 3) % 3 = 0, back to
  // 3, and one down from 3 gives 5.
  card->after = card->before + (card->after - card->before + step + range) % range;
}

void TrustSheet::RaiseToMax(int chara_id) {
  ForCardsOf(chara_id, [](Card& card) { card.after = card.max; });
}

void TrustSheet::ToggleReset(int card_id) {
  if (Card* card = m_Cards.Find(card_id)) card->after = card->IsChanged() ? card->before : 0;
}

void TrustSheet::ToggleAllResets(int chara_id) {
  // Needs a pass of its own, because a single card above 0 decides that all are reset instead of
  // restored.
  bool isAllReset = true;
  ForCardsOf(chara_id, [&](const Card& card) { isAllReset = isAllReset && card.after == 0; });
  ForCardsOf(chara_id, [&](Card& card) { card.after = isAllReset ? card.before : 0; });
}

}  // namespace game
