/*
 * Fills battle and concert decks by recommendation and compares the slot numbers that land in
 * them. The fixture's six cards grow weaker as their numbers rise, so plain strength gives 1, 2, 3
 * and another order shows which rule moved a card. Event and campaign bonuses rank first, then the
 * wanted attributes, then strength. The longer test adds tables as it goes, so its later
 * expectations rest on the earlier steps.
 */
#include "game/event/data/MEventBonusCard.h"
#include "game/event/data/MEventConcertBlooming.h"
#include "game/player/BattleDeck.h"
#include "game/player/ConcertDeck.h"
#include "game/quest/data/MCampaign.h"
#include "game/quest/data/MCampaignBonusCard.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

using Type = UserData::RecommendType;
using Slots = std::vector<int>;

class RecommendedDecksTest : public CardTest {
 protected:
  RecommendedDecksTest() {
    Texts({{"card_deck_max", 2}});
    tables->mCard = MCard::Create(
        "card_id,chara_id,attr,rarity,limit_over_count,melody,rhythm,harmony\n1,1,1,3,4,101,0,0\n"
        "2,1,2,3,4,90,0,9\n3,2,3,3,4,80,0,0\n4,2,1,3,4,70,0,0\n5,2,1,3,4,60,0,0\n6,2,2,3,4,50,0,0\n");
    user->LoadDeckListDB(Json("{}"));
  }
  // Each card in the slot of its own number; slot 21 is a second copy of card 1.
  void OwnAll() {
    // Cards go in from 6 down to 1, so the order of the collection differs from that of the ids
    // and a tie can be told apart. Card 5 alone has a limit over of 2, for the bonuses that grow
    // with it.
    for (int id = 6; id > 0; --id)
      Own(Format(R"({"slid":{0},"cdid":{0},"lv":1,"lmov":{1}})", id, id == 5 ? 2 : 0));
    Own(R"({"slid":21,"cdid":1,"lv":1})");
  }
  Slots Battle() const {
    Slots slots;
    for (const auto& slot : user->GetBattleDeck(0)->m_CardSlot) slots.push_back(slot.m_SlotID);
    return slots;
  }
};

TEST_F(RecommendedDecksTest, NobodyIsRecommendedWithoutCards) {
  user->GetBattleDeck()->m_CardSlot[2].m_SlotID = 9;
  user->GetConcertDeck()->m_Slots[9] = {9, 9};
  user->SetRecommendBattleDeck(Type::All, 0, 0);
  user->SetRecommendConcertDeck(15, Type::All, 0, 0, 0, 0);
  user->SetRecommendBattleDeck(7, Type::All, 0, 0);
  // The 9 set above is wiped too. The sixth slot is -1 here just as in the filled decks below.
  EXPECT_EQ(Battle(), (Slots{0, 0, 0, 0, 0, -1}));
  EXPECT_EQ(user->GetConcertDeck()->m_CardSlot(), Slots(15));
}

TEST_F(RecommendedDecksTest, BonusesComeFirstThenAttributesThenStrength) {
  OwnAll();
  const auto battle = [&](int type, int event, int campaign) {
    user->SetRecommendBattleDeck(type, event, campaign);
    return Battle();
  };
  const auto buffed = [&](int attr, float buff, int event) {
    user->SetRecommendBattleDeckAttrBuff(Type::All, attr, buff, event, 0);
    return Battle();
  };
  const auto concert = [&](int count, int event, int campaign) {
    user->SetRecommendConcertDeck(0, Type::All, count, 0, 0, event, campaign);
    Slots slots = user->GetConcertDeck(0)->m_CardSlot();
    slots.resize(7);
    return slots;
  };
  EXPECT_EQ(battle(Type::All, 0, 0), (Slots{1, 2, 3, 4, 5, -1}));
  EXPECT_EQ(battle(Type::Attr2, 0, 0), (Slots{2, 6, 1, 3, 4, -1}));
  EXPECT_EQ(battle(Type::Attr2 | Type::Attr3, 0, 0), (Slots{2, 3, 6, 1, 4, -1}));
  // 90 × 1.02 is cut to 91 and 9 × 1.02 to 9, which makes 100 against the 101 of card 1. With 3
  // per cent it is 92 + 9 = 101, a tie, and card 2 entered the collection before card 1.
  EXPECT_EQ(buffed(2, 2, 0), (Slots{1, 2, 3, 4, 5, -1})) << "91 and 9";
  EXPECT_EQ(buffed(2, 3, 0), (Slots{2, 1, 3, 4, 5, -1}))
      << "92 and 9: of equal ones the first in the collection";
  EXPECT_EQ(concert(3, 0, 0), (Slots{1, 2, 3, 0, 0, 0, 0}));
  for (const int place : {3, 4, 5}) user->GetConcertDeck(0)->m_Slots[place] = {place, place};
  // The 3 in the third seat is left from the call before, and the fourth seat has just been given
  // the same card.
  EXPECT_EQ(concert(2, 0, 0), (Slots{1, 2, 3, 3, 4, 5, 0})) << "only the seats of the hall are filled anew";
  EXPECT_EQ(concert(3, 0, 0), (Slots{1, 2, 3, 0, 4, 5, 0})) << "nobody sits twice";

  // Card 4 is named twice: 10 and 15, of which the one with a buff sees the first. Card 5 has 8 + 2 × 5.
  tables->mEventBonusCard = MEventBonusCard::Create(
      "event_id,card_id,chara_id,bonus_rate,bonus_limitover_rate,end_date\n7,4,0,10,0,\n7,4,0,15,0,\n"
      "7,5,0,8,5,\n8,6,0,99,0,\n7,0,1,20,50,\n7,0,2,10,50,\n");
  // Cards 4 and 5 pass even the wanted attribute of 2 and 6. The row of event 8 and the rows by
  // character do not count here.
  EXPECT_EQ(battle(Type::Attr2, 7, 0), (Slots{4, 5, 2, 6, 1, -1}));
  EXPECT_EQ(buffed(0, 0, 7), (Slots{5, 4, 1, 2, 3, -1}));

  // In concerts the characters count, and the blooming of their cards: 10 + 2 × 6 for card 5.
  tables->mEventConcertBlooming =
      MEventConcertBlooming::Create("id,chara_id,event_id,bonus_sr,bonus_ssr\n1,2,0,6,6\n");
  // Card 5 with 22 passes the 20 of character 1, and the other cards of character 2 follow with
  // 10. The rows by card do not count.
  EXPECT_EQ(concert(6, 7, 0), (Slots{5, 1, 2, 3, 4, 6, 0}));
  ConstData::ServerVersion = 11100;
  // Without the blooming card 5 falls back to 10 and to its place by strength.
  EXPECT_EQ(concert(6, 7, 0), (Slots{1, 2, 3, 4, 5, 6, 0}));

  tables->mCampaign = MCampaign::Create("id,login_max_date\n3,\n4,2024/03/01 00:00:00\n");
  tables->mCampaignBonusCard =
      MCampaignBonusCard::Create("campaign_id,card_id,chara_id,bonus_rate\n3,6,0,1\n4,5,0,1\n3,0,2,1\n");
  EXPECT_EQ(battle(Type::All, 0, 3), (Slots{6, 1, 2, 3, 4, -1}));
  EXPECT_EQ(battle(Type::All, 0, 4), (Slots{1, 2, 3, 4, 5, -1})) << "it is over";
  // Now the row for character 2 counts and the one for card 6 does not.
  EXPECT_EQ(concert(20, 0, 3), (Slots{3, 4, 5, 6, 1, 2, 0}));
}

}  // namespace
}  // namespace game
