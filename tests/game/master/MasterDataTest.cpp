/*
 * Follows master data from the files to a finished set of tables: what is requested, which
 * failures end the load, what a second load keeps, and what the joined tables then answer.
 * TestTables plays the source and records the requests, and Load runs the whole coroutine before
 * it returns. MasterData is a shared instance that the fixture creates anew for each test, at noon
 * on 10 May 2024. Later tests skip the load and put small tables straight into it.
 */
#include "game/master/MasterData.h"

#include <set>

#include "engine/base/Clock.h"
#include "game/card/data/MCard.h"
#include "game/card/data/MCardPowerup.h"
#include "game/master/ConstText.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/player/Tutorial.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "sample/check/FolderTables.h"
#include "tests/game/Calendar.h"

namespace game {
namespace {

// The sample world's tables, but for those that a test replaces or takes away.
class TestTables : public sample::FolderTables {
 public:
  TestTables() : FolderTables("sample/tables") {}

  Answer Request(const std::string& address) override {
    // Noted before the outcome is known, so failed requests are recorded as well.
    requested.insert(address);
    if (failing.contains(address)) {
      return [](std::string&) { return assets::AssetStatus::FAILED; };
    }
    const auto own = tables.find(address);
    if (own == tables.end()) return FolderTables::Request(address);
    // The text is copied into the answer, which therefore does not depend on the map of tables.
    return [text = own->second](std::string& bytes) {
      bytes = text;
      return assets::AssetStatus::COMPLETE;
    };
  }
  StepOf<bool> CheckDownload(std::vector<std::string>) override { co_return missing_downloads > 0; }
  // Each download brings one step nearer to complete; CheckDownload reports something missing
  // until the count is down to 0.
  Step Download(std::vector<std::string>) override {
    --missing_downloads;
    co_return;
  }
  Step ConnectErrorDialogStep() override {
    ++dialogs;
    // Control does not go back to the load from here, as if the player never answered the dialog.
    co_await Forever();
  }

  std::map<std::string, std::string> tables;
  std::set<std::string> failing;
  std::set<std::string> requested;
  int missing_downloads = 0;
  int dialogs = 0;
};

class MasterDataTest : public ::testing::Test {
 protected:
  MasterDataTest() {
    clock::UseVirtual(CalendarTime("2024/05/10 12:00:00"));
    MasterData::CreateInstance();
    ConstData::ServerVersion = ConstData::ClientVersion;
  }
  // The server version is shared by all tests, so it must not stay set after this one.
  ~MasterDataTest() override { ConstData::ServerVersion = 0; }

  MasterData& Load() {
    Run(MasterData::Get()->LoadAssetCsv(m_Source));
    return *MasterData::Get();
  }
  static void Run(Step step) {
    HandRoutine routine(std::move(step));
    while (routine.Next()) continue;
  }

  std::shared_ptr<TestTables> m_Source = std::make_shared<TestTables>();
};

TEST_F(MasterDataTest, LoadsTheSampleWorld) {
  EXPECT_TRUE(Load().LoadComplete);
  EXPECT_EQ(m_Source->dialogs, 0);
  EXPECT_FALSE(m_Source->requested.contains("csv/assist_card"));
}

TEST_F(MasterDataTest, ARequiredTableThatFailsEndsTheLoad) {
  m_Source->failing = {"csv/implementation"};
  EXPECT_FALSE(Load().LoadComplete);
  EXPECT_EQ(m_Source->dialogs, 1);
  // The failing table is not the first one: init was asked for before the load stopped, while
  // main_quest was still to come.
  EXPECT_TRUE(m_Source->requested.contains("csv/init"));
  EXPECT_FALSE(m_Source->requested.contains("csv/main_quest"));
}

TEST_F(MasterDataTest, OthersMayFail) {
  m_Source->failing = {"csv/campaign", "csv/event_list", "csv/skill_road_10000", "csv/extra_story"};
  const MasterData& tables = Load();
  EXPECT_TRUE(tables.LoadComplete);
  // An optional table that failed stays null, so whoever uses it has to reckon with that.
  EXPECT_EQ(tables.mCampaign, nullptr);
}

TEST_F(MasterDataTest, SealedTablesAreNotAskedFor) {
  // The closed version must come first: requested is never cleared between the loads, so names
  // from an open one would remain.
  for (const auto& [version, is_open] : {std::pair{10909, false}, {10910, true}}) {
    ConstData::ServerVersion = version;
    EXPECT_TRUE(Load().LoadComplete);
    EXPECT_EQ(m_Source->requested.contains("csv/spine_pair"), is_open);
    EXPECT_EQ(m_Source->requested.contains("csv/bingo_drop"), is_open);
  }
}

TEST_F(MasterDataTest, DownloadedTablesOutliveTheTitle) {
  MasterData& tables = *MasterData::Get();
  tables.LoadResourceCsv();
  ASSERT_NE(tables.mBgmLoop, nullptr);
  // Holding the pointers shows whether a table was replaced or kept, whatever its contents.
  const auto built_in = tables.mBgmLoop;
  const auto texts = tables.mUtility;
  const auto downloaded = Load().mBgmLoop;
  EXPECT_NE(downloaded, built_in);
  // Reading the built-in tables again must neither push out the downloaded mBgmLoop nor build
  // mUtility anew.
  tables.LoadResourceCsv();
  EXPECT_EQ(tables.mBgmLoop, downloaded);
  EXPECT_EQ(tables.mUtility, texts);
}

TEST_F(MasterDataTest, DownloadsAreTriedTwiceInSilence) {
  // The first attempt and two more pass without a word, and each one needed after that calls the
  // handler first: 4 attempts call it once, 5 twice.
  for (const auto& [attempts, failures] : {std::pair{1, 0}, {3, 0}, {4, 1}, {5, 2}}) {
    m_Source->missing_downloads = attempts;
    int count = 0;
    // Clears the previous case, whose finished load would otherwise satisfy the check of
    // LoadComplete below.
    MasterData::Get()->Reset();
    Run(MasterData::Get()->DownloadMasterData(m_Source, [&count]() -> Step {
      ++count;
      return {};
    }));
    EXPECT_EQ(count, failures) << attempts;
    EXPECT_TRUE(MasterData::Get()->LoadComplete);
  }
}

TEST_F(MasterDataTest, NothingIsReleasedBeforeWhatItBelongsTo) {
  m_Source->tables = {
      {"csv/implementation", "id,date\n1,2024/01/01\n2,2024/02/01\n3,2024/03/01\n"},
      {"csv/chara", "id,implementation_id\n1,2\n2,\n"},
      {"csv/card", "card_id,chara_id,implementation_id\n10,1,1\n11,1,3\n12,1,\n20,2,\n21,2,1\n"},
  };
  // The later date of a card and its chara counts. Card 10 is dated January but waits for chara 1
  // in February, and 11 keeps its own March. If only one has a date, that one holds, and card 20
  // has none at all.
  const std::pair<int, std::optional<Date>> cases[] = {{10, Date("2024/02/01")},
                                                       {11, Date("2024/03/01")},
                                                       {12, Date("2024/02/01")},
                                                       {20, std::nullopt},
                                                       {21, Date("2024/01/01")}};
  const MasterData& tables = Load();
  for (const auto& [card, date] : cases) EXPECT_EQ(tables.mCard->Get(card)->implementation, date) << card;
}

TEST_F(MasterDataTest, TheLargestPowerupCounts) {
  MasterData& tables = *MasterData::Get();
  const Date now("2024/05/10");
  // Without a table the answer is an empty powerup, not a failure.
  EXPECT_EQ(tables.GetCardPowerupCampaign(now, 0, 7).melody_rate, 0);
  tables.mCardPowerup = MCardPowerup::Create(
      "card_id,melody_rate,main_quest,start_date,end_date\n"
      "7,10,1,2024/05/10,\n7,20,1,,2024/05/11\n7,90,1,,2024/05/10\n8,30,0,,\n");
  // The rows with 10 and 20 are open and the larger one is taken, not their sum. The 90 ended at
  // this very moment, while a start at this moment already counts.
  EXPECT_EQ(tables.GetCardPowerupCampaign(now, 1, 7).melody_rate, 20);
  // Card 0 asks for no particular card, so the row of card 8 can answer.
  EXPECT_EQ(tables.GetCardPowerupCampaign(now, 0, 0).melody_rate, 30);
  // Two open rows of card 7 make a single entry.
  EXPECT_EQ(tables.GetCardPowerupCampaign(now, 1).Count(), 1u);
}

TEST_F(MasterDataTest, NamesOfOutfits) {
  MasterData& tables = *MasterData::Get();
  tables.mPlayerAvatar = MPlayerAvatar::Create("id,name\n999,a\n");
  EXPECT_EQ(MasterData::GetAvatarName(999), "a");
  // A player outfit without a row still gets a name made from its id. Id 1000 belongs to the other
  // table and stays nameless until that one has it.
  EXPECT_EQ(MasterData::GetAvatarName(998), "アバター998");
  EXPECT_EQ(MasterData::GetAvatarName(1000), "");
  EXPECT_FALSE(MasterData::IsValidAvatarID(1000));
  tables.mNonplayerAvatar = MNonplayerAvatar::Create("id,name\n1000,b\n");
  EXPECT_EQ(MasterData::GetAvatarName(1000), "b");
}

TEST_F(MasterDataTest, CountsTheNodesBeforeTheFirstUnreleasedOne) {
  MasterData& tables = *MasterData::Get();
  tables.mImplementation = nullptr;
  // Every row with an implementation_id is now dated 2099 and so unreleased; rows without one have
  // no date and count as open.
  SetReleaseDates([](int id) { return id > 0 ? std::optional(Date("2099/01/01")) : std::nullopt; });
  tables.mMainQuest = MMainQuest::Create("stage_id,type,hard_base_stage\n1,1,0\n2,1,0\n3,1,1\n4,3,0\n");
  // Normal stages give 11, 12 and 21, then 22 is unreleased and ends the count at 3, although 23
  // would be open. Stage 3 is hard and its first node 31 is unreleased, so 32 does not count
  // either. The rows are shuffled because stage and area decide the order.
  tables.mMainQuestArea = MMainQuestArea::Create(
      "quest_id,stage_id,area_id,implementation_id\n"
      "21,2,1,\n22,2,2,1\n23,2,3,\n40,4,1,1\n12,1,2,\n11,1,1,\n31,3,1,1\n32,3,2,\n99,9,1,1\n");
  EXPECT_EQ(tables.OpenedNormalQuestCount(), 3);
  EXPECT_EQ(tables.OpenedHardQuestCount(), 0);
}

TEST_F(MasterDataTest, BarsPartTheLinesOfDialogs) {
  // Only a double bar parts lines; a single one stays in the text. An empty text still gives one
  // empty line.
  const std::pair<const char*, std::vector<std::string>> cases[] = {
      {"a||b", {"a", "b"}}, {"a|", {"a|"}}, {"", {""}}};
  for (const auto& [text, lines] : cases) EXPECT_EQ(ConstText::DialogText("", text).texts, lines) << text;
  EXPECT_EQ(ConstText::PaymentError2(333).texts.back(), "(333)");
}

}  // namespace
}  // namespace game
