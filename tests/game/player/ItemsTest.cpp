/*
 * Covers what a player can do with the bag: take items out, list them, use them on cards or
 * stamina, spend skip tickets and move skill items to and from cards. The fixture's small item
 * table supplies the effects and the sort order, and the tests mostly compare the whole bag as
 * text, so that an unwanted change to another item shows up too.
 */
#include "game/master/data/MItem.h"
#include "game/player/HaveSkillItem.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

class ItemsTest : public CardTest {
 protected:
  ItemsTest() {
    Texts({{"stamina_heal_term", 300}, {"stamina_max", 999}});
    tables->mItem = MItem::Create(
        "id,item_type,limit,sort_id,compose_exp,stamina_heal,stamina_heal_rate\n"
        "1,1,99,30,0,20,50\n2,1,99,10,0,0,50\n3,2,99,20,30,0,0\n4,5,99,0,0,0,0\n5,5,99,0,0,0,0\n");
  }
  std::string Held() const {
    std::string text;
    for (const auto& [id, item] : user->haveItem) text += Format("{0}:{1} ", id, item->num);
    return text;
  }
};

TEST_F(ItemsTest, AreTakenAllOrNone) {
  user->SetItem(1, 3);
  user->SetItem(2, 4);
  user->SetItem(3, 9, Date("2024/03/05 11:59:59"));
  const std::vector<ItemPair> most{{1, 2}, {2, 4}};
  // Four drops that must fail as a whole: 5 of an item held 4 times, the same item twice for 2 + 2
  // out of 3, an expired item, and one that is not held. They are real drops, so the unchanged bag
  // below also proves that nothing was taken before the failure was noticed.
  for (const std::vector<ItemPair>& drop :
       {std::vector<ItemPair>{{1, 2}, {2, 5}}, {{1, 2}, {1, 2}}, {{1, 1}, {3, 1}}, {{1, 1}, {7, 1}}}) {
    EXPECT_FALSE(user->DropItem(drop, false));
  }
  // With true as the last argument the drop is merely tried out: the bag stays as it is.
  EXPECT_TRUE(user->DropItem(most, true));
  EXPECT_EQ(Held(), "1:3 2:4 3:9 ");
  EXPECT_TRUE(user->DropItem(most, false));
  // 3 - 2 leaves 1, and item 2 disappears from the bag at 4 - 4 = 0.
  EXPECT_EQ(Held(), "1:1 3:9 ");
  EXPECT_EQ(user->HaveItemNum(3), 0);
  EXPECT_EQ(user->HaveItemNum_NoExpireCheck(3), 9);
  // Dropping zero succeeds even for an item that is not held.
  EXPECT_TRUE(user->DropItem(7, 0, false));
}

TEST_F(ItemsTest, AreListedByTheirTable) {
  for (const int id : {1, 99, 2, 3}) user->GetItem(id, 1);
  std::vector<int> ids;
  for (const auto& item : user->GetHaveItemsSort()) ids.push_back(item->item_id);
  // Ordered by sort_id 10, 20, 30; item 99 has no row and comes last.
  EXPECT_EQ(ids, (std::vector{2, 3, 1, 99}));
}

TEST_F(ItemsTest, HelpCardsAndFillLp) {
  tables->mCard = MCard::Create("card_id,chara_id,rarity,limit_over_type\n100,1,1,7\n");
  tables->mCardLimitOverParam = MCardLimitOverParam::Create("type,limitover,max_lv\n7,0,10\n");
  tables->mCardInfo = CardInfo::Create("rarity,level,next\n1,1,50\n1,2,500\n");
  const HaveCard* card = Own(R"({"slid":7,"cdid":100,"lv":1})");
  user->staminaMax = 50;
  for (const int id : {1, 2, 3}) user->SetItem(id, 3);

  EXPECT_FALSE(user->UseItem(3, 4, 7));
  EXPECT_TRUE(user->UseItem(3, 2, 7));
  EXPECT_EQ(card->Level, 2);
  // Two items give 2 * 30 = 60 points; 50 of them pay for level 2 and 10 remain.
  EXPECT_EQ(card->Exp, 10);
  user->stamina = 60;
  EXPECT_TRUE(user->UseItem(1, 1, 0));
  // The fixed heal of 20 is added to 60, going past staminaMax, and the rate in the same row adds
  // nothing.
  EXPECT_EQ(user->stamina, 80);
  EXPECT_TRUE(user->UseItem(2, 1, 0));
  EXPECT_EQ(user->stamina, 180);
  EXPECT_EQ(Held(), "1:2 2:2 3:1 ");
}

TEST_F(ItemsTest, TicketsOfAllKindsSkip) {
  user->SetItem(5, 5);
  user->SetItem(4, 1);
  EXPECT_EQ(user->GetSkipTicketNum(), 6);
  EXPECT_TRUE(user->UseSkipTicket(3));
  // Item 4 goes first although it was added last: its single ticket and two of item 5 make up the
  // 3.
  EXPECT_EQ(Held(), "5:3 ");
  EXPECT_FALSE(user->UseSkipTicket(4));
  EXPECT_EQ(Held(), "");
}

TEST_F(ItemsTest, SkillsMoveBetweenTheBagAndTheCards) {
  Skills("id,skill_factor\n5,1\n6,2\n", "id,melody_fix\n1,30\n2,40\n");
  tables->mCard = MCard::Create("card_id,chara_id\n100,1\n");
  const HaveCard* card = Own(R"({"slid":1,"cdid":100,"eskid1":5})");
  user->LoadSkillItemListDB(
      Json(R"({"skillItemList":[{"id":5,"qty":2},{"id":6,"qty":1},{"id":99,"qty":1}]})"));
  const auto counts = [&](int id) {
    return std::pair(user->HaveSkillItemNum(id), user->HaveSkillItemAllNum(id));
  };
  using Counts = std::pair<int, int>;  // free ones, all
  // Two lie in the bag and the card wears a third.
  EXPECT_EQ(counts(5), Counts(2, 3));
  EXPECT_EQ(counts(99), Counts(0, 0));

  user->EquipSkillItem(1, 6);
  EXPECT_EQ(card->m_EquipSkill, 6);
  EXPECT_EQ(card->m_EquipSkillParam.MelodyFix, 40);
  // Equipping 6 puts the 5 that the card wore back into the bag.
  EXPECT_EQ(counts(5), Counts(3, 3));
  EXPECT_EQ(counts(6), Counts(0, 1));
  user->EquipSkillItem(1, 0);
  EXPECT_EQ(counts(6), Counts(1, 1));

  EXPECT_FALSE(user->DropSkillItem(5, 4, false));
  EXPECT_TRUE(user->DropSkillItem(5, 2, true));
  // Succeeds because the call before it took nothing: 3 - 2 = 1.
  EXPECT_TRUE(user->DropSkillItem(5, 2, false));
  EXPECT_EQ(counts(5), Counts(1, 1));
}

}  // namespace
}  // namespace game
