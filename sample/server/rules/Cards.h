// Cards: what they are worth, how they grow, and what trust in them and their characters opens.
#pragma once

#include <functional>

#include "sample/server/Json.h"
#include "sample/server/Turn.h"

namespace sample {

Card& CardIn(const Turn& turn, int slot);  // refused when the slot is empty
Card& AssistCardIn(const Turn& turn, int slot);

Json CardList(const Turn& turn);             // "cardList"
Json AssistCardList(const Player& player);   // "assistCardList"
Json CardAfter(const Turn& turn, int slot);  // level and trust, as the end of a quest tells them

// The player's record counts every copy of a skill item; the game is told of those that no card wears.
int WornSkillItems(const Player& player, int skill);
int FreeSkillItems(const Player& player, int skill);

int MaxLevel(const Turn& turn, const Card& card);
int MaxBlooms(const Turn& turn, const Card& card);
void AddCardExp(const Turn& turn, Card& card, int exp);
// The same for any kind of card. `need` tells the experience from a level to the next.
void AddExp(Card& card, int exp, int max_level, const std::function<int(int level)>& need);

// Trust belongs to a card whatever its slot. That in a character is the sum of the levels of all cards.
struct TrustLevel {
  int level = 0;
  int exp = 0;  // gathered towards the next one
};
TrustLevel TrustIn(const Turn& turn, int card_id);
int MaxTrustLevel(const Turn& turn, const Card& card);
void AddTrust(const Turn& turn, int card_id, int trust);
int TrustInCharacter(const Turn& turn, int chara_id);

}  // namespace sample
