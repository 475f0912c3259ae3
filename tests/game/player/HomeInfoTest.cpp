/*
 * Checks how LoadHomeInfoDB turns one reply into the state of a player. The fixture loads the
 * sample tables first, because cards, items and characters are looked up there while the reply is
 * read. One test loads a full reply twice and then compares single fields; the other lets a nearly
 * empty reply follow it, to show which parts are replaced and which stay.
 */
#include "game/player/BattleDeck.h"
#include "game/player/CharaStatus.h"
#include "game/player/ConcertDeck.h"
#include "game/player/HaveCard.h"
#include "game/player/HomeDecks.h"
#include "game/player/NowSubscriptionList.h"
#include "sample/check/FolderTables.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

// With the sample world's tables.
class HomeInfoTest : public PlayerTest {
 protected:
  HomeInfoTest() {
    // card_deck_max fixes the number of battle decks: deck 10 of the reply lies beyond 3 and does
    // not lengthen the list.
    Texts({{"card_deck_max", 3}, {"stamina_heal_term", 180}, {"stamina_max", 999}, {"lp_base", 50}});
    Run(MasterData::Get()->LoadAssetCsv(std::make_shared<sample::FolderTables>("sample/tables")));
  }
};

// The deck number selects the kind of deck: 1 belongs to the battle decks, 51 to the concert
// decks, 101 to m_HomeDeck and 102 to m_SDDeck.
constexpr char HOME[] = R"({"code":0,"rnk":2,"exp":5,"mny":600,"frpt":100000000,"pgem":10,"fgem":20,
"accrtdt":4102444800,"username":"阿海","hrofamname":"溫","hrogvnname":"小路","hrobirmon":12,"hrobirday":24,"avid":1,
"acvid1":1001,"acvid2":0,"missionCount":4,"newfr":1,"newfrorder":2,"newacvnum":3,"newsNotReadCount":5,
"stsc":1800,"stscu":0,
"cardList":[{"slid":1,"cdid":10000,"lv":1},{"slid":2,"cdid":40000,"lv":3},{"slid":9,"cdid":99999999,"lv":1}],
"livacdkid":2,"cctacdkid":999,
"decks":[{"dkid":1,"name":"甲","cdslids":[1,2,-1],"ascdslids":[],"avids":[]},{"dkid":10,"cdslids":[1]},
{"dkid":51,"cdslids":[2,1]},{"dkid":101,"cdslids":[2]},{"dkid":102,"cdslids":[1,0,2]},{"dkid":777}],
"itemList":[{"id":1001,"qty":3},{"id":99999999,"qty":1}],"itemaddups":[{"id":1001,"addup":30}],
"giftList":[{"slid":7,"type":2,"itqty":50,"cmt":"","lmdt":2145906000}],
"commuList":[{"crid":2,"cmu":15},{"crid":9999,"cmu":1}],
"addedCeilingPointList":[{"gachaID":2000,"point":5}],
"subscriptionList":[{"gdsid":1,"opndt":1,"lmdt":2}],
"prfcdslid":1,"supcdslid":2,"supascdslid":3,"setposterid":4,"campaignList":[{"cmpid":3,"dt":4102444800}],"generalCampaignList":[]})";

TEST_F(HomeInfoTest, FillsTheWholePlayer) {
  for (int i = 0; i < 2; ++i) {  // a second visit doubles nothing but what is collected for the player
    user->LoadHomeInfoDB(Json(HOME));
    EXPECT_EQ(user->nowSubscriptionList->subscriptionList.size(), 1u);
    EXPECT_EQ(user->campaignLists.size(), 1u);
  }
  // One entry from each of the two loads, since this list is appended to.
  EXPECT_EQ(user->m_DistributedGachaPointList.size(), 2u);
  EXPECT_EQ(user->game_start_time, 4'102'444'800);
  EXPECT_EQ(user->CheckCampaign(3), 4'102'444'800);
  EXPECT_FALSE(user->isHomeConnect);
  // The sum of pgem and fgem, 10 + 20.
  EXPECT_EQ(user->coin(), 30);
  // The reply sends 100000000, one more than the cap.
  EXPECT_EQ(user->friendPoint, 99'999'999);
  // Month times 100 plus day: 12 * 100 + 24.
  EXPECT_EQ(user->birthday, 1224);
  EXPECT_EQ(user->stamina, user->staminaMax);  // full: the reply is years old
  EXPECT_EQ(user->newFriendOrder, 2);
  EXPECT_EQ(user->m_RentalCardSlot, 2);
  EXPECT_EQ(user->m_RentalAssistSlot, 3);
  EXPECT_EQ(user->PosterId, 4);

  // What the tables do not know is passed over.
  EXPECT_EQ(user->haveCard.Count(), 2u);
  EXPECT_EQ(user->GetHave(2)->Level, 3);
  EXPECT_EQ(user->haveItem.Count(), 1u);
  // Taken from addup; the 3 under qty is what is held now.
  EXPECT_EQ(user->TotalItemNum(1001), 30);
  EXPECT_EQ(user->GetCharaStartus(2)->ComuPt, 15);
  EXPECT_FALSE(user->GetCharaStartus(9999));

  ASSERT_EQ(user->m_BattleDecks->m_Deck.size(), 3u);
  // Deck numbers count from 1 and indexes from 0, so 2 becomes 1. The 999 for the concert fits no
  // deck and falls back to 0.
  EXPECT_EQ(user->m_BattleDecks->m_ActiveIndex, 1);
  EXPECT_EQ(user->m_ConcertDecks->m_ActiveIndex, 0);
  EXPECT_EQ(user->GetBattleDeck(0)->ToCardList(), (std::vector{10000, 40000}));
  EXPECT_EQ(user->GetConcertDeck()->m_Slots[1].m_SlotID, 1);
  EXPECT_EQ(user->m_HomeDeck->m_CardSlot, std::vector{2});
  EXPECT_EQ(user->m_SDDeck->m_CardSlot[2].m_SlotID, 2);
}

TEST_F(HomeInfoTest, AnEmptyReplyEmptiesWhatItReplaces) {
  user->LoadHomeInfoDB(Json(HOME));
  user->LoadHomeInfoDB(Json(R"({"code":0})"));
  EXPECT_TRUE(user->haveCard.IsEmpty());
  // A reply without cards still counts as a loaded list.
  EXPECT_TRUE(user->m_IsLoadCardList);
  EXPECT_TRUE(user->haveItem.IsEmpty());
  // Gifts and subscriptions outlast a reply that does not mention them, unlike cards and items.
  EXPECT_EQ(user->giftItem.Count(), 1u);
  EXPECT_EQ(user->nowSubscriptionList->subscriptionList.size(), 1u);
  EXPECT_EQ(user->m_BattleDecks->m_ActiveIndex, 0);
  EXPECT_EQ(user->coin(), 0);
}

}  // namespace
}  // namespace game
