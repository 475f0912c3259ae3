/*
 * Small tables are parsed from inline CSV and checked for what their getters make of release
 * dates, ties, empty cells and repeated lines. The fixture pins the clock and installs a global
 * date lookup that reads its own release table, so its destructor has to take that lookup out
 * again.
 */
#include "game/master/data/MChara.h"
#include "game/master/data/MHowToPlayData.h"
#include "game/master/data/MImplementation.h"
#include "game/master/data/MInit.h"
#include "game/master/data/MItem.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/master/data/MPlayerAvatar.h"
#include "tests/game/Calendar.h"

namespace game {
namespace {

// Releases that a test has at hand; the calendar clock stands at noon of 2024/05/10.
class MasterTablesTest : public ::testing::Test {
 protected:
  MasterTablesTest() {
    SetCalendar("2024/05/10 12:00:00");
    m_Releases = MImplementation::Create(
        "id,date\n1,2024/05/10 12:00:00\n2,2024/05/10 12:10:00\n3,2099/01/01\n4,\n3,2024/05/11\n");
    // The lambda holds a bare this and must not outlive the fixture.
    SetReleaseDates([this](int id) { return m_Releases->GetDate(id); });
  }
  ~MasterTablesTest() override { SetReleaseDates(nullptr); }

  std::shared_ptr<MImplementation> m_Releases;
};

template <class One, class Value>
std::vector<Value> ValuesOf(const std::vector<Row<One>>& rows, Value One::* field) {
  std::vector<Value> values;
  for (const Row<One>& row : rows) values.push_back((*row).*field);
  return values;
}

TEST_F(MasterTablesTest, ReleasesOpenAtTheirSecond) {
  EXPECT_EQ(m_Releases->GetDate(3), Date("2024/05/11"));  // the later line
  EXPECT_FALSE(m_Releases->GetDate(5));

  const auto table = MChara::Create(
      "id,implementation_id,detail_implementation_id\n"
      "1,1,\n2,2,1\n3,1,2\n4,,\n5,5,4\n");
  std::vector<int> open, whole;
  // Character 2 waits for release 2 at 12:10, while 3 opens with release 1 at exactly noon.
  // Character 5 names a release without a row and 4 names none; both are open. Details need the
  // main release too, so 2 fails although its detail release 1 is open.
  for (const auto& [id, chara] : table->GetAll()) {
    if (chara->IsImplementation()) open.push_back(id);
    if (chara->IsDetailImplementation()) whole.push_back(id);
  }
  EXPECT_EQ(open, (std::vector{1, 3, 4, 5}));
  EXPECT_EQ(whole, (std::vector{1, 4, 5}));
}

TEST_F(MasterTablesTest, ListsKeepTheOrderOfEqualRows) {
  const auto table = MChara::Create("id,sort_id\n10,3\n11,1\n12,3\n");
  EXPECT_EQ(ValuesOf(table->GetSortIDList(), &MChara::One::chara_id), (std::vector{11, 10, 12}));

  const auto pages = MHowToPlayData::Create("id,pattern_id\n4,1\n3,1\n5,2\n2,2\n");
  EXPECT_EQ(ValuesOf(pages->Get_Pattern(1), &MHowToPlayData::One::id_), (std::vector{3, 4}));
  // With two arguments the numbers are ids, both ends included: page 5 is listed although its
  // pattern is 2.
  EXPECT_EQ(ValuesOf(pages->Get_Pattern(3, 5), &MHowToPlayData::One::id_), (std::vector{3, 4, 5}));
  EXPECT_TRUE(pages->Get_Pattern(5, 3).empty());
}

TEST_F(MasterTablesTest, ItemsExpireAfterTheirLastSecond) {
  const auto table =
      MItem::Create("id,icon,expire\n1,7,2024/05/10 11:59:59\n2,0,2024/05/10 12:00:00\n3,,0\n4,-1,\n");
  std::vector<int> expired, icons;
  // An expiry of 12:00:00 still holds at noon, and 0 or an empty cell does not expire the item.
  // Icons of 0, empty or -1 become the item's id.
  for (const auto& [id, item] : table->GetAll()) {
    if (item->IsExpire()) expired.push_back(id);
    icons.push_back(item->icon);
  }
  EXPECT_EQ(expired, std::vector{1});
  EXPECT_EQ(icons, (std::vector{7, 2, 3, 4}));
}

TEST_F(MasterTablesTest, OutfitsHaveIconsAndWearers) {
  const auto own = MPlayerAvatar::Create("id,icon\n12,\n13,x\n14,3\n");
  // An empty icon becomes the id 12, but the unreadable x becomes 0.
  EXPECT_EQ(ValuesOf(own->Rows(), &MPlayerAvatar::One::icon), (std::vector{12, 0, 3}));

  const auto others = MNonplayerAvatar::Create("id,chara_id,sd_id\n1004,2,30\n1003,1,30\n1001,1,30\n");
  // Of two fitting rows the first in the file wins, not the lower id.
  EXPECT_EQ(others->GetAvataID(1, 30), 1003);
  EXPECT_EQ(others->GetAvataID(3, 30), 0);
}

TEST_F(MasterTablesTest, NewAccountsTakeTheLastNumberAndAllLines) {
  const auto init = MInit::Create(
      "key,value1,value2,value3\nlv,1\nlv,3\nLV,9\ncard,1001\ncard,1002,5\ndeck,1,2,3\nitem,7,-1\n");
  // Keys are case-sensitive, so LV does not touch the 3. A card without a level gets 1, and the
  // item's -1 is raised to 1.
  EXPECT_EQ(init->lv, 3);
  ASSERT_EQ(init->card.size(), 2u);
  EXPECT_EQ(init->card[0].lv, 1);
  EXPECT_EQ(init->card[1].lv, 5);
  EXPECT_EQ(init->deck[0].card_slot, 3);
  EXPECT_EQ(init->items[0].num, 1);
  EXPECT_TRUE(init->avatar.empty());
}

}  // namespace
}  // namespace game
