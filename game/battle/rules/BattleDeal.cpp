/*
 * Builds the pile of style cards and deals from it. InitStyleOrder collects the base set from the
 * stage cards and fills the pile, shuffled or, in a lesson, with a fixed beginning. DrawCard takes
 * from the front and refills from the same base set, so InitStyleOrder has to run first.
 */
#include "game/battle/rules/BattleState.h"
#include "game/player/SupportUser.h"
#include "game/player/Tutorial.h"

namespace game {

namespace {

// The cards that a lesson needs come first, by their place among all cards.
struct FixedDeck {
  int step, quest;
  std::vector<int> positions;
  bool remove;  // they do not come again among the rest
};

// Positions count from 0 in m_StyleCardBase and may repeat: {20, 20, 0} deals card 20 twice, then
// card 0.
const FixedDeck FIXED_DECKS[] = {
    {Tutorial::Step::BATTLE_1_1, Tutorial::QUEST_1, {4, 1, 8, 0, 6, 4, 5, 6, 5, 2, 3}, false},
    {Tutorial::Step::BATTLE_2_1, Tutorial::QUEST_2, {4, 0, 3, 1, 5, 6, 2, 7, 1, 8, 5}, false},
    {Tutorial::Step::BATTLE_3_1, Tutorial::QUEST_3, {4, 0, 3}, false},
    {Tutorial::Step::BATTLE_4, Tutorial::QUEST_4, {2, 6, 10, 14, 18}, true},
    {Tutorial::Step::BATTLE_6_1, Tutorial::QUEST_6, {1, 5, 9, 13, 17}, true},
    {Tutorial::Step::BATTLE_101_1, Tutorial::QUEST_101, {20, 20, 0}, true},
};

}  // namespace

bool BattleState::InitStyleOrder(int tutorialStep) {
  m_StyleCardBase.clear();
  m_StyleCardDeck.clear();
  for (const std::shared_ptr<StageCard>& card : m_Cards) {
    // The order of members and of their styles fixes the positions that the lessons refer to.
    const std::vector<int> styles =
        card->m_SupportUser ? card->m_SupportUser->StyleCards() : card->StyleCard();
    for (const int style : styles) {
      m_StyleCardBase.push_back(
          {card->m_Index, style, card->m_Rarity, card->m_Attr, card->m_Instruments, card->IsSupportUser()});
    }
  }
  for (const FixedDeck& deck : FIXED_DECKS) {
    if (deck.step != tutorialStep || deck.quest != m_SelectQuest) continue;
    Tutorial_InputDeck(deck.positions, deck.remove);
    return true;
  }
  AddToPile(m_StyleCardBase);
  return false;
}

void BattleState::Tutorial_InputDeck(std::span<const int> positions, bool remove) {
  const int count = static_cast<int>(m_StyleCardBase.size());
  for (const int position : positions) {
    // A position beyond the base set is skipped, which shortens the fixed beginning.
    if (position < count) m_StyleCardDeck.push_back(m_StyleCardBase[position]);
  }
  std::vector<CommandSkillSet> rest;
  for (int position = 0; position < count; ++position) {
    if (!remove || std::ranges::count(positions, position) == 0) rest.push_back(m_StyleCardBase[position]);
  }
  AddToPile(std::move(rest));
}

// Takes a copy, since shuffling m_StyleCardBase itself would change its positions. Cards already
// in the pile keep their order.
void BattleState::AddToPile(std::vector<CommandSkillSet> cards) {
  std::ranges::shuffle(cards, m_Chance);
  m_StyleCardDeck.insert(m_StyleCardDeck.end(), cards.begin(), cards.end());
}

CommandSkillSet BattleState::DrawCard() {
  const CommandSkillSet card = m_StyleCardDeck.at(0);
  m_StyleCardDeck.erase(m_StyleCardDeck.begin());
  // Refilling before the pile is empty adds a whole base set behind the cards that are left.
  if (std::ssize(m_StyleCardDeck) < HAND) AddToPile(m_StyleCardBase);
  return card;
}

}  // namespace game
