/*
 * Checks what happens to the player's collection when card lists are loaded and single cards are
 * gained: panels, skill items, link skills and occupied slots. Tests load JSON lists through the
 * user and read the result back from the same user. Several of them load more than once, because
 * what survives a new list, and what must not be counted twice, is the point.
 */
#include "game/card/data/MLinkSkill.h"
#include "game/card/list/SkillItems.h"
#include "game/player/HaveSkillItem.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

class CollectionTest : public CardTest {
 protected:
  CollectionTest() {
    tables->mCard =
        MCard::Create("card_id,chara_id,rarity,limit_over_count\n100,1,1,4\n101,1,1,4\n200,2,1,4\n");
    tables->mPassiveSkill = MPassiveSkill::Create("id\n5\n6\n");
  }
};

TEST_F(CollectionTest, KeepsPanelsThatAListLeavesOut) {
  // Panel 1 raises the active skill by 2 and panel 2 by 3, from a level of 1. Slot 1 ends at 3
  // because its panel from the first list is kept when the second one omits it.
  Road(100, "panel_id,sheet_id,lvup_active_skill\n1,1,2\n2,1,3\n");
  user->LoadCardPanelListDB(
      Json(R"({"cardList":[{"slid":1,"cdid":100,"pnids":[1]},{"slid":2,"cdid":100}]})"));
  user->LoadCardListDB(Json(R"({"cardList":[{"slid":2,"cdid":100,"pnids":[2]},{"slid":1,"cdid":100}]})"));
  EXPECT_EQ(user->GetHave(1)->m_ActiveSkillLv, 3);
  EXPECT_EQ(user->GetHave(2)->m_ActiveSkillLv, 4);
  EXPECT_EQ(user->GetHaveCardId(100)->slot_, 2) << "the first of the last list";
  EXPECT_EQ(user->GetCardSlot(101), 0);
  EXPECT_EQ(user->GetHaveSlotId(101), -1);
  user->LoadCardListDB(Json("{}"));
  EXPECT_TRUE(user->haveCard.IsEmpty());
  // An empty answer removes the cards, but the player still counts as having once had card 100.
  EXPECT_TRUE(user->getCardCheck(100));
}

TEST_F(CollectionTest, CountsTheSkillItemsOnCards) {
  user->m_HaveSkillItem.Set(5, std::make_shared<HaveSkillItem>(5, 3));
  const char* list = R"({"cardList":[{"slid":1,"cdid":100,"eskid1":5},{"slid":2,"cdid":101,"eskid1":6},
                                     {"slid":3,"cdid":200,"eskid2":5}]})";
  // Loading the same list twice must not add up: item 5 has 3 spare and 2 on cards, which makes 5
  // both times. Item 6 exists only on a card and still gets an entry.
  for (int time = 0; time < 2; ++time) user->LoadCardListDB(Json(list));
  EXPECT_EQ(user->m_HaveSkillItem.Get(5)->all_num(), 5);
  EXPECT_EQ(user->m_HaveSkillItem.Get(6)->all_num(), 1);
}

TEST_F(CollectionTest, SortsSkillItemsWithoutTheKindsThatOlderDataLacks) {
  tables->mCard = MCard::Create("card_id,chara_id,passive_skill\n100,1,5\n200,2,6\n");
  Skills("id,skill_factor\n5,1\n6,2\n", "id,melody_rate\n1,10\n2,20\n");
  for (const int id : {5, 6}) user->m_HaveSkillItem.Set(id, std::make_shared<HaveSkillItem>(id, 1));
  EXPECT_EQ(SkillItems::Sorted(), (std::vector{6, 5})) << "the strongest first";
}

TEST_F(CollectionTest, RaisesLinkSkillsByTheBestBloomingOfEachMember) {
  // Skill 3 cannot be raised and skill 4 is already over, so neither gets a level.
  tables->mLinkSkill = MLinkSkill::Create(
      "id,lvup,chara_id_1,chara_id_2,end_date\n1,1,1,2,\n2,1,1,,\n3,0,1,,\n4,1,2,,2024/03/05 12:00:00\n");
  using Levels = std::vector<std::pair<int, int>>;
  const auto own = [&](std::string cards) {
    user->LoadCardPanelListDB(Json("{\"cardList\":[" + cards + "]}"));
    return Levels{{1, user->GetLinkSkillLv(1)}, {2, user->GetLinkSkillLv(2)}};
  };
  EXPECT_EQ(own(R"({"slid":1,"cdid":100,"lmov":0})"), (Levels{{1, 1}, {2, 1}}));
  // The level is 1 plus the best blooming of each member: 2 from card 101 and 0 from card 200 give
  // 3.
  EXPECT_EQ(own(R"({"slid":1,"cdid":100,"lmov":1},{"slid":2,"cdid":101,"lmov":2},{"slid":3,"cdid":200})"),
            (Levels{{1, 3}, {2, 3}}));
  EXPECT_EQ(own(R"({"slid":1,"cdid":100})"), (Levels{{1, 3}, {2, 1}})) << "without a member it stays";
  EXPECT_EQ(user->m_LinkSkillLv.Count(), 2u);

  user->GetHave(1)->SetLimitOver(4);
  EXPECT_EQ(user->GetCard(9, 200), 0);
  // Returns the gains and not the levels. With blooming 4 both skills reach 5, skill 1 from 3 and
  // skill 2 from 1.
  const auto gains = user->UpdateLinkSkillLv();
  EXPECT_EQ(Levels(gains.begin(), gains.end()), (Levels{{1, 2}, {2, 4}}));
}

TEST_F(CollectionTest, GainsCardsInFreePlaces) {
  EXPECT_EQ(user->GetCard(7, 200), 0);
  // The slot is taken, so the result is 1 and card 200 stays there. An unknown card gives 0 but
  // adds nothing either.
  EXPECT_EQ(user->GetCard(7, 100), 1);
  EXPECT_EQ(user->GetCard(8, 999), 0);
  EXPECT_EQ(user->haveCard.Count(), 1u);
  EXPECT_EQ(user->GetHave(7)->card_id, 200);
  EXPECT_TRUE(user->getCardCheck(200) && user->GetCharaStartus(2)->m_Get);
  EXPECT_TRUE(user->IsHaveCard_LevelMax(7)) << "without a row the highest level is 0";
  EXPECT_FALSE(user->IsHaveCard_LevelMax(8));
}

}  // namespace
}  // namespace game
