/*
 * Checks how decks take the server's lists and the player's own changes. The fixture fills the
 * card and assist card tables and gives the player the cards that go with them; the cases then
 * load JSON into a single deck or into the whole player, or call the setters, and compare the
 * places written out as card/assist pairs. Battle decks end in a sixth place that reads -1, while
 * concert decks have fifteen places. Replies must not overwrite what is marked unsent, and setting
 * a card that already stands in a deck moves it.
 */
#include "game/player/BattleDeck.h"
#include "game/player/ConcertDeck.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/HomeDecks.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

using Slots = std::vector<int>;

// Cards 11 to 15 are different ones, 16 is a second copy of the first; so are the assist cards 1, 2 and 3.
class DecksTest : public CardTest {
 protected:
  DecksTest() {
    Texts({{"card_deck_max", 3}});
    tables->mCard = MCard::Create("card_id,chara_id\n100,1\n101,1\n102,2\n103,2\n104,2\n");
    // Slot 16 works out as 100 + 5 % 5 = 100, the card of slot 11. Slots 11 and 12 belong to
    // character 1, slots 13 to 15 to character 2.
    for (const int slot : {11, 12, 13, 14, 15, 16})
      Own(Format(R"({"slid":{0},"cdid":{1}})", slot, 100 + (slot - 11) % 5));
    tables->mAssistCard = MAssistCard::Create("assist_card_id\n1\n2\n");
    for (const int slot : {1, 2, 3})
      user->haveAssistCard.Set(slot, std::make_shared<HaveAssistCard>(slot == 3 ? 1 : slot, slot, 1, 0));
  }
  static std::string Members(const BattleDeck& deck) {
    std::string text;
    for (const BattleDeck::One& slot : deck.m_CardSlot)
      text += Format("{0}/{1} ", slot.m_SlotID, slot.m_AssistSlotID);
    return text;
  }
  static std::string Members(const ConcertDeck& deck, int count) {
    std::string text;
    for (int i = 0; i < count; ++i)
      text += Format("{0}/{1} ", deck.m_Slots[i].m_SlotID, deck.m_Slots[i].m_AssistSlotID);
    return text;
  }
};

TEST_F(DecksTest, AFriendStandsLastWhateverTheServerSays) {
  // A -1 sent for one of the first five places becomes 0, and whatever is sent for the sixth, card
  // or assist card, gives way to -1/0. Slot 999 stays although the player has no such card, and an
  // assist list without a card list fills nothing.
  const std::pair<const char*, const char*> cases[] = {
      {R"("cdslids":[11,12,-1],"ascdslids":[2])", "11/2 12/0 0/0 0/0 0/0 -1/0 "},
      {R"("cdslids":[11,12,13,14,15,16,17],"ascdslids":[0,0,0,0,0,3])", "11/0 12/0 13/0 14/0 15/0 -1/0 "},
      {R"("cdslids":[-1,999])", "0/0 999/0 0/0 0/0 0/0 -1/0 "},
      {R"("cdslids":[])", "0/0 0/0 0/0 0/0 0/0 -1/0 "},
      {R"("ascdslids":[1])", "0/0 0/0 0/0 0/0 0/0 -1/0 "}};
  for (const auto& [reply, members] : cases) {
    BattleDeck deck(2);
    deck.LoadDB(Json("{" + std::string(reply) + "}"));
    EXPECT_EQ(Members(deck), members) << reply;
  }
}

TEST_F(DecksTest, AListReplacesAllDecks) {
  const auto before = std::make_shared<BattleDeck>(0);
  user->m_BattleDecks->m_Deck = {before};
  // The id decides the kind of deck: 2 is the second battle deck, 52 the second concert deck, 101
  // the home deck and 102 the SD deck. Deck 4 lies beyond card_deck_max, which is 3, and is
  // dropped.
  user->LoadDeckListDB(Json(
      R"({"livacdkid":3,"cctacdkid":9,"decks":[{"dkid":2,"name":"甲","cdslids":[11]},{"dkid":4,"cdslids":[11]},
          {"dkid":52,"cdslids":[12,-1,0,13],"ascdslids":[0,0,0,1]},{"dkid":101,"cdslids":[14,999]},
          {"dkid":102,"cdslids":[12,0,13,1,2,3,4]}]})"));
  ASSERT_EQ(user->m_BattleDecks->m_Deck.size(), 3u);
  EXPECT_NE(user->GetBattleDeck(0), before);
  EXPECT_EQ(user->GetBattleDeck(0)->m_Name + user->GetBattleDeck(1)->m_Name, "牌組1甲");
  EXPECT_EQ(user->GetConcertDeck(0)->m_Name, "牌組1");
  EXPECT_EQ(Members(*user->GetConcertDeck(1), 5), "12/0 -1/0 0/0 13/1 0/0 ");
  // Slots 12 and 13 give characters 1 and 2; the places with -1 and 0 are passed over.
  EXPECT_EQ(user->GetConcertDeck(1)->ToCharaList(), (Slots{1, 2}));
  EXPECT_EQ(user->m_HomeDeck->m_CardSlot, (Slots{14, 999}));
  // Loading kept the unknown 999, but setting the slots by hand leaves it out and closes the gap.
  user->m_HomeDeck->SetCardSlot({999, 15, 14});
  EXPECT_EQ(user->m_HomeDeck->m_CardSlot, (Slots{15, 14}));
  ASSERT_EQ(user->m_SDDeck->m_CardSlot.size(), 5u);
  EXPECT_EQ(user->m_SDDeck->m_CardSlot[4].m_SlotID, 2);

  // Both lists turn round.
  user->NextBattleDeck();
  user->PrevConcertDeck();
  // Deck id 3 made index 2 active, so the next one is 0. The concert id 9 fits no deck and fell
  // back to index 0, so the one before it is 2.
  EXPECT_EQ(user->m_BattleDecks->m_ActiveIndex, 0);
  EXPECT_EQ(user->m_ConcertDecks->m_ActiveIndex, 2);
  EXPECT_FALSE(user->GetBattleDeck(3));

  std::string used;
  // Slot 16 holds the same card as slot 11 but stands in no deck itself, so the answer goes by
  // slot and not by card.
  for (const auto& [slot, card] : user->haveCard) used += user->CheckJoinDeck(*card) ? "x" : "-";
  EXPECT_EQ(used, "xxxxx-");
}

TEST_F(DecksTest, AListLeavesUnsentChangesAlone) {
  const auto load = [&](int slot) {
    user->LoadDeckListDB(Json(
        Format(R"({"livacdkid":1,"decks":[{"dkid":1,"cdslids":[{0}]},{"dkid":2,"cdslids":[{0}]}]})", slot)));
  };
  load(11);
  user->SetBattleDeckIndex(1);
  // The active index and the contents of each deck carry separate marks, so either can be held
  // back without the other.
  user->m_BattleDecks->m_IsActiveUnsent = true;
  user->GetBattleDeck(1)->m_CardSlot[0].m_SlotID = 13;
  user->GetBattleDeck(1)->m_IsUnsent = true;
  user->SetConcertDeckIndex(2);
  user->m_ConcertDecks->m_IsActiveUnsent = true;
  load(12);
  EXPECT_EQ(Members(*user->GetBattleDeck(0)), "12/0 0/0 0/0 0/0 0/0 -1/0 ");
  // Without an index the active deck is returned. It is still the second, although the reply names
  // deck 1, and it keeps 13 while the unmarked first deck took 12.
  EXPECT_EQ(Members(*user->GetBattleDeck()), "13/0 0/0 0/0 0/0 0/0 -1/0 ");
  EXPECT_TRUE(user->GetBattleDeck()->m_IsUnsent && user->m_BattleDecks->m_IsActiveUnsent);
  EXPECT_EQ(user->m_ConcertDecks->m_ActiveIndex, 2);
}

TEST_F(DecksTest, WhoIsInTheDeckAlreadyChangesPlaces) {
  BattleDeck battle(0);
  ConcertDeck concert(0);
  const auto put = [&](int position, int slot) {
    battle.SetCardSlot(position, slot);
    concert.SetCardSlot(position, slot);
  };
  for (int position = 0; position < 3; ++position) put(position, 11 + position);
  for (const auto& [position, assist] : {std::pair{0, 1}, {1, 2}}) {
    battle.SetAssistCardSlot(position, assist);
    concert.SetAssistCardSlot(position, assist);
  }
  EXPECT_EQ(Members(battle), "11/1 12/2 13/0 0/0 0/0 -1/0 ");

  put(4, 16);  // another copy of the first
  EXPECT_EQ(Members(battle), "0/0 12/2 13/0 0/0 11/1 -1/0 ");
  EXPECT_EQ(Members(concert, 5), "0/0 12/2 13/0 0/0 11/1 ");
  // Assist slot 3 is a second copy of assist card 1, which card 11 carries. The two places
  // therefore trade: 12 gets the new copy and 11 gets the 2 that 12 had.
  battle.SetAssistCardSlot(1, 3);
  EXPECT_EQ(Members(battle), "0/0 12/3 13/0 0/0 11/2 -1/0 ");
  battle.SetAssistCardSlot(1, 0);
  put(4, 15);
  EXPECT_EQ(Members(battle), "0/0 12/0 13/0 0/0 15/0 -1/0 ") << "a new member brings no assist card";
  put(4, 0);
  // Cards 12 and 13 are still in, so this tells of a free place and not of a deck without cards.
  EXPECT_TRUE(battle.EmptySlot());

  // Behind the fifth place nobody has one.
  concert.SetCardSlot(7, 12);
  EXPECT_EQ(Members(concert, 8), "0/0 0/0 13/0 0/0 0/0 0/0 0/0 12/0 ");
  concert.SetAssistCardSlot(2, 1);
  concert.TruncationSlot(2);
  // Cutting from index 2 on takes card 13 away but leaves the assist card just set there.
  EXPECT_EQ(Members(concert, 8), "0/0 0/0 0/1 0/0 0/0 0/0 0/0 0/0 ");
  EXPECT_EQ(concert.ToCardList(), Slots(15));
}

}  // namespace
}  // namespace game
