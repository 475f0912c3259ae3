/*
 * Checks how decks are written into the calls that save them or start a quest or concert. Battle
 * and concert decks move their cards to the front, while the figures of the home screen keep their
 * places. The same deck can be written differently from one call to another, so each call is
 * compared in full.
 */
#include "game/player/BattleDeck.h"
#include "game/player/ConcertDeck.h"
#include "game/player/HomeDecks.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

using DeckCallsTest = PlayerTest;

TEST_F(DeckCallsTest, DecksCloseUp) {
  const auto battle = std::make_shared<BattleDeck>(1);
  battle->m_CardSlot[0].m_SlotID = 11;
  battle->m_CardSlot[0].m_avatar_id = 1001;
  // The gap after slot 0 is closed, and the assist card and avatar move along with their card. The
  // rest is filled up to three places, with -1 for cards and 0 for the others.
  battle->m_CardSlot[3].m_SlotID = 12;
  battle->m_CardSlot[3].m_AssistSlotID = 4;
  battle->m_CardSlot[3].m_avatar_id = 1002;
  const std::string battle_deck = R"("decks":[{"deckID":2,"cardSlotIDs":[11,12,-1],"ascardSlotIDs":[0,4,0],)"
                                  R"("avatarIDs":[1001,1002,0]}])";
  // Without decks, one entry with deckID 0 is sent and not an empty list.
  const std::string no_deck = R"("decks":[{"deckID":0,"cardSlotIDs":[]}])";
  EXPECT_EQ(Send(connect->UpdateDecks_Battle({battle}, 2)), "20005 {" + battle_deck + R"(,"acdkid":2})");
  EXPECT_EQ(Send(connect->UpdateDecks_Battle({}, 0)), "20005 {" + no_deck + R"(,"acdkid":0})");
  EXPECT_EQ(Send(connect->StartQuest(30, {battle}, 0, false, true)),
            R"(20801 {"quid":30,)" + battle_deck + R"(,"acdkid":0,"forceBoss":0,"aloneMode":1,"cctcnt":1})");

  // Concert deck 0 goes out as 51, and battle deck 1 above as 2. Here the empty slots are dropped
  // without filling up.
  const auto concert = std::make_shared<ConcertDeck>(0);
  concert->m_Slots[1] = {21, 5};
  concert->m_Slots[4] = {22, 0};
  const std::string members = R"("decks":[{"deckID":51,"cardSlotIDs":[21,22],"ascardSlotIDs":[5,0],)";
  EXPECT_EQ(Send(connect->UpdateDecks_Concert({concert}, 0)),
            "20005 {" + members + R"("avatarIDs":[0,0]}],"acdkid":0})");
  // Starting a concert sends an empty list of avatars, where saving the same deck sends zeros.
  EXPECT_EQ(Send(connect->StartConcert(40, {concert}, 51, 3, false)),
            R"(20801 {"quid":40,)" + members +
                R"("avatarIDs":[]}],"acdkid":51,"forceBoss":0,"aloneMode":0,"cctcnt":3})");
}

TEST_F(DeckCallsTest, FiguresKeepTheirPlaces) {
  const auto figures = std::make_shared<SDDeck>();
  for (const int slot : {11, 0, -1}) {
    figures->m_CardSlot.emplace_back(0, 0, 0);
    figures->m_CardSlot.back().m_SlotID = slot;
  }
  figures->m_CardSlot[0].m_avatar_id = 1001;
  const auto home = std::make_shared<HomeDeck>();
  home->m_CardSlot = {12, 11};
  // The figures come before the home deck, and both 0 and -1 stay where they are.
  EXPECT_EQ(Send(connect->UpdateDecks_Home(home, figures, 2, -1)),
            R"(20005 {"decks":[{"deckID":102,"cardSlotIDs":[11,0,-1],"ascardSlotIDs":[0,0,0],)"
            R"("avatarIDs":[1001,0,0]},{"deckID":101,"cardSlotIDs":[12,11]}],)"
            R"("acdkid":0,"hmbgid":2,"hmmscid":-1})");
  SetReleaseDates([](int) { return std::optional(Date("2024/01/01")); });
  // The last place, with -1, is left out here, but the 0 before it stays.
  const std::string seen = R"(20005 {"decks":[{"deckID":102,"cardSlotIDs":[11,0],"ascardSlotIDs":[0,0],)"
                           R"("avatarIDs":[1001,0]}],"acdkid":0)";
  EXPECT_EQ(Send(connect->UpdateDecksMemberTop(figures, 7)), seen + R"(,"posterid":7})");
  // At this server version the posterid is not sent.
  ConstData::ServerVersion = 12400;
  EXPECT_EQ(Send(connect->UpdateDecksMemberTop(figures, 7)), seen + "}");
  SetReleaseDates(nullptr);
}

}  // namespace
}  // namespace game
