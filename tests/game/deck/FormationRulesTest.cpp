/*
 * Checks the values shown while a deck is put together, and the backup that knows which decks
 * still have to be sent. The fixture owns cards 1 and 2 under slot ids equal to their card ids,
 * and the loaded deck holds the first of them.
 */
#include "game/deck/DeckBackup.h"
#include "game/deck/DeckValues.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

class FormationRulesTest : public CardTest {
 protected:
  FormationRulesTest() {
    Texts({{"card_deck_max", 3}});
    tables->mCard =
        MCard::Create("card_id,chara_id,attr,melody,rhythm,harmony\n1,1,1,1000,995,19\n2,2,2,1000,995,19\n");
    for (int id = 1; id <= 2; ++id) Own(Format(R"({"slid":{0},"cdid":{0},"lv":1})", id));
    user->LoadDeckListDB(Json(R"({"decks":[{"dkid":1,"cdslids":[1,-1]}]})"));
  }
};

TEST_F(FormationRulesTest, EveryGainIsCutOnItsOwn) {
  const struct {
    const char* name;
    int card;
    float campaign, boost;
    CardValues plus;
  } CASES[] = {
      {"nothing", 1, 0, 0, {0, 0, 0}},
      {"a campaign", 1, 10, 0, {100, 99, 1}},
      {"the music", 1, 0, 5, {50, 49, 0}},
      {"the music after the campaign", 1, 10, 5, {155, 153, 2}},  // 1100, 1094 and 20 times 1.05
      {"another attribute", 2, 10, 5, {100, 99, 1}},
  };
  for (const auto& one : CASES) {
    DeckConditions conditions{.attr = 1, .boost = one.boost};
    conditions.powerups.Set(one.card, {one.campaign, one.campaign, one.campaign});
    const SlotValues values = conditions.ValuesOf(*user->GetHave(one.card), {}, nullptr);
    EXPECT_EQ(values.base, (CardValues{1000, 995, 19})) << one.name;
    EXPECT_EQ(values.plus, one.plus) << one.name;
  }
}

TEST_F(FormationRulesTest, WhatWasNotSentGoesWithTheNextRequest) {
  BattleDeckList& decks = *user->m_BattleDecks;
  DeckBackup<BattleDeckList> first, second;
  first.Take(decks);
  EXPECT_TRUE(first.Changed(decks).empty());
  EXPECT_EQ(first.ActiveDeck(decks), 0);
  decks.m_Deck[1]->SetCardSlot(0, 2);
  decks.m_ActiveIndex = 2;
  // The mark outlives this backup: `second` is taken after the change and still reports deck 1 as
  // unsent.
  first.MarkUnsent(decks);

  // Going back to a later backup forgets later changes only, and the server may have heard of them.
  second.Take(decks);
  decks.m_Deck[0]->SetCardSlot(0, 2);
  second.RollBack(decks);
  EXPECT_EQ(decks.m_Deck[0]->m_CardSlot[0].m_SlotID, 1);
  EXPECT_EQ(second.Changed(decks), (std::vector{decks.m_Deck[0], decks.m_Deck[1]}));
  // Counted from 1, so index 2 is deck 3, and 0 means that there is no change of deck to send.
  EXPECT_EQ(second.ActiveDeck(decks), 3);

  second.Sent(decks);
  EXPECT_TRUE(second.Changed(decks).empty());
  EXPECT_EQ(second.ActiveDeck(decks), 0);
}

}  // namespace
}  // namespace game
