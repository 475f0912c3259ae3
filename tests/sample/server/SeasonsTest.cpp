// Weeks of starts: the season goes on while the game is closed, and the events come back.
#include <gmock/gmock.h>

#include <filesystem>

#include "game/util/Kinds.h"
#include "sample/server/Protocols.h"
#include "tests/sample/server/RulesTest.h"

namespace sample {
namespace {

// Keeps its world in a folder on disk instead of the one the base class has just made, so closing
// and reopening the world shows what was really saved. The process id in the folder's name keeps
// test processes that run side by side out of each other's files.
class SeasonsTest : public RulesTest {
 protected:
  static constexpr int FESTIVAL = 1, LOST_PROPERTY = 3, TILE = 11012, RANK_S = 4;

  SeasonsTest() : m_Folder(std::filesystem::temp_directory_path() / ("seasons-" + std::to_string(getpid()))) {
    std::filesystem::remove_all(m_Folder);
    OpenWorld(0);
    Begin("done");
  }
  ~SeasonsTest() override { std::filesystem::remove_all(m_Folder); }

  // Moves the clock first, so that the world is already built on the new day. Every Player
  // reference taken before this call dangles afterwards; fetch it again through Me().
  void OpenWorld(int day) {
    clock::UseVirtual(FIRST_DAY + day * DAY);
    // Closes the old world before the next is built. Assigning the new one directly would leave
    // two worlds open on the same folder for a moment.
    m_World = nullptr;
    m_World = std::make_unique<World>(m_Folder.string());
  }
  // The game is started on this day of the world, for the first time since the last start.
  void StartOn(int day) {
    OpenWorld(day);
    m_World->KeepSeason();
  }
  // Sets the rank and refills item 5001 each time, so a long run of days does not depend on what
  // earlier plays used up. The reply is dropped, so a refused skip only shows in what the test
  // checks later.
  void Play(int quest) {
    Me().quests[quest].rank = RANK_S;
    Me().items[5001].count = 9;
    Ask(Prot::Quest_SkipQuest, {{"quid", quest}, {"cnt", 1}});
  }

  static constexpr std::int64_t FIRST_DAY = 1'710'126'000, DAY = 86'400;  // 2024/03/11 11:00
  const std::filesystem::path m_Folder;
};

// Spells out rounds of a bonus that count up from 1: Days({3, 2}) gives 1, 2, 3, 1, 2.
std::vector<int> Days(std::initializer_list<int> rounds) {
  std::vector<int> days;
  for (const int last : rounds) {
    for (int day = 1; day <= last; ++day) days.push_back(day);
  }
  return days;
}

TEST_F(SeasonsTest, EveryBonusAndRankingComesAgainAndIsPaidOnce) {
  std::map<int, std::vector<int>> bonuses;     // their days, as they came
  std::vector<std::pair<int, int>> standings;  // day of the world and event
  for (int day = 0; day < 60; ++day) {
    StartOn(day);
    // The second visit of the day must bring nothing. Whatever it paid again would be appended
    // below and show up as a doubled day or standing.
    for (int visit = 0; visit < 2; ++visit) {
      const Json login = Ask(Prot::LoginBonus_CheckLoginBonus),
                 places = Ask(Prot::Event_CheckEventRankingReward);
      for (const Json& one : login["loginBonusList"]) bonuses[one["id"]].push_back(one["day"]);
      for (const Json& one : places["rwds"]) standings.emplace_back(day, one["openid"]);
      Ask(Prot::FriendIncentive_CheckFriendIncentive);  // behind the last window of a sign-in
    }
    // Played after the visits, so a ranking paid on some day can only rest on plays of the days
    // before.
    Play(200101);
    Play(200301);
  }
  // Eight rounds of seven and four days more make 60, one for each day of the run.
  EXPECT_EQ(bonuses[101], Days({7, 7, 7, 7, 7, 7, 7, 7, 4}));
  EXPECT_EQ(bonuses[201], Days({7}));
  EXPECT_EQ(bonuses[301], Days({3, 3, 3}));
  EXPECT_EQ(bonuses[302], Days({14, 14}));
  EXPECT_EQ(bonuses[701], Days({3, 3}));
  // The last five entries are the first five moved on by a season of 28 days: 5 becomes 33, 7
  // becomes 35 and 17 becomes 45. Day 17 stands there twice because two rankings of the same event
  // are paid then.
  EXPECT_THAT(standings, testing::ElementsAreArray(std::vector<std::pair<int, int>>{{5, FESTIVAL},
                                                                                    {7, LOST_PROPERTY},
                                                                                    {11, FESTIVAL},
                                                                                    {17, FESTIVAL},
                                                                                    {17, FESTIVAL},
                                                                                    {33, FESTIVAL},
                                                                                    {35, LOST_PROPERTY},
                                                                                    {39, FESTIVAL},
                                                                                    {45, FESTIVAL},
                                                                                    {45, FESTIVAL}}));
}

// Leaves traces of every kind in the first season, then stays away over two changes of season, on
// days 28 and 56.
TEST_F(SeasonsTest, WhoeverComesBackLateIsPaidAndBeginsTheEventsAnew) {
  constexpr int BINGO_NIGHT = 2, LIMITED_MISSION = 60000001, CARD_AT_THE_COUNTER = 101, CAT_TILE = 11052;
  StartOn(16);
  Me().bingo[BINGO_NIGHT].number = Me().boxes[LOST_PROPERTY].number = 2;
  Me().missions[LIMITED_MISSION].paid = true;
  // Looking the entry up is enough to create it, and its mere presence is what must be gone later.
  Me().purchases.trades[CARD_AT_THE_COUNTER];
  Me().items[CAT_TILE].ever = 2500;
  Play(200101);
  const int tiles = Me().items[TILE].count;
  // Goes through Me() at each call, so it still counts correctly once StartOn has replaced the
  // world and its players.
  const auto presents = [this](const char* comment) {
    return std::ranges::count_if(Me().presents, [=](const auto& one) {
      return one.second.comment.find(comment) != std::string::npos;
    });
  };
  StartOn(60);
  EXPECT_GT(presents("千瓦祭第"), 0);
  EXPECT_GT(presents("全島達成"), 0);
  EXPECT_EQ(presents("點數2500點"), 1) << "a card that she has never chosen";
  EXPECT_TRUE(Me().events.empty() && Me().bingo.empty() && Me().boxes.empty());
  EXPECT_FALSE(Me().missions.contains(LIMITED_MISSION));
  EXPECT_TRUE(Me().purchases.trades.empty()) << "nothing is sold out";
  // The total ever earned starts over with the season, while the tiles in hand stay.
  EXPECT_EQ(Me().items[TILE].ever, 0);
  EXPECT_EQ(Me().items[TILE].count, tiles);
  EXPECT_TRUE(Me().quests[200101].cleared);
  const auto before = Me().presents.size();
  // Another start in the same season must not pay the leftovers a second time.
  StartOn(61);
  EXPECT_EQ(Me().presents.size(), before);
  EXPECT_EQ(m_World->Season(), GameDay(FIRST_DAY) + 56);
}

TEST_F(SeasonsTest, PointsThatWouldBuyOutTheNextCounterBecomeCoins) {
  Me().items[TILE].count = 12'000;
  clock::UseVirtual(FIRST_DAY + 28 * DAY);
  m_World->KeepSeason();
  EXPECT_EQ(Me().items[TILE].count, 9'999);
  std::vector<int> coins;
  for (const auto& [slot, present] : Me().presents) {
    if (present.kind == game::ItemType::MONEY) coins.push_back(present.count);
  }
  // One present holds everything above 9'999: 12'000 - 9'999 = 2'001 points, at five coins each
  // 10'005.
  EXPECT_EQ(coins, std::vector{2'001 * 5});
}

TEST_F(SeasonsTest, APerformanceThatOutlastsItsSeasonIsPaid) {
  constexpr std::int64_t END = FIRST_DAY + 28 * DAY - 6 * 3600;  // at five
  constexpr int BATTLE = 1;
  clock::UseVirtual(END - 60);
  const Json key = Ask(Prot::Quest_StartQuest, {{"quid", BATTLE}})["key"];
  clock::UseVirtual(END + 60);
  // Goes round Ask, which would call KeepSeason first and open a new session. Here the request has
  // to arrive with the session of the season that has just ended.
  const auto answer = [this](int protocol, Json request) {
    request["sid"] = m_Session;
    return Json::parse(m_World->Answer(protocol, request.dump()));
  };
  const int money = Me().money;
  const Json paid = answer(Prot::Quest_FinishQuest, {{"quid", BATTLE}, {"key", key}, {"cl", 1}});
  EXPECT_EQ(paid["code"], OK);
  EXPECT_GT(Me().money, money);
  EXPECT_EQ(answer(Prot::Get_HomeInfo, Json::object())["code"], INVALID_SESSION) << "the next one has begun";
}

TEST_F(SeasonsTest, AWrongClockCostsNothingThatStays) {
  // LATE is 964 whole seasons of 28 days, so adding 12 lands on the same day of a season as day 12
  // does.
  constexpr int EARLY = -3000, LATE = 28 * 964;
  StartOn(5);
  Play(200101);
  const std::int64_t season = m_World->Season();
  // A copy, since the player it comes from goes away with the next start.
  const std::map<int, int> points = Me().events[FESTIVAL].season_points;
  StartOn(EARLY);
  StartOn(6);
  EXPECT_EQ(m_World->Season(), season);
  EXPECT_EQ(Me().events[FESTIVAL].season_points, points);

  constexpr int WITH_DRAW_POINTS = 12, GACHA = 2000;  // a day of each season
  StartOn(LATE + WITH_DRAW_POINTS);
  // Two visits, yet only one grant of 10: the points come once a season.
  for (int visits = 0; visits < 2; ++visits) Ask(Prot::Get_HomeInfo);
  EXPECT_EQ(Me().draw_points[GACHA], 10);
  StartOn(7);
  Ask(Prot::Get_HomeInfo);  // from here on a new season counts
  StartOn(7 + WITH_DRAW_POINTS);
  Ask(Prot::Get_HomeInfo);
  EXPECT_EQ(Me().draw_points[GACHA], 20);
  StartOn(EARLY);
  Ask(Prot::Get_GachaGoodsList, {{"conv", 1}});
  EXPECT_EQ(Me().draw_points[GACHA], 20) << "their case has not ended";

  // A second case from an empty folder: the player is made while the clock stands 3000 days early,
  // and her season must count from the start on day 5.
  std::filesystem::remove_all(m_Folder);
  OpenWorld(EARLY);
  m_World->AllPlayers().Save(m_World->CreatePlayer(FIRST_DAY));
  StartOn(5);
  EXPECT_EQ(m_World->Season(), GameDay(FIRST_DAY) + 5) << "nobody's month begins before the game";
}

TEST_F(SeasonsTest, AnAccountThatBeginsAnewStaysInItsSeason) {
  StartOn(5);
  Me().links[6] = "somebody";
  // The reset happens on day 5, but the season must still be the one that began on day 0.
  Ask(Prot::Account_ResetUserData);
  EXPECT_EQ(Me().links.size(), 1u) << "she still signs in the same way";
  StartOn(6);
  EXPECT_EQ(m_World->Season(), GameDay(FIRST_DAY));
}

TEST_F(SeasonsTest, AStoryThatOutlastsItsSeasonIsRead) {
  constexpr int STORY = 9000;
  Me().stories[1'000'000'000 + STORY].read = false;
  const int jewels = Me().jewels;
  // Six hours past the season's end at five. The world stays open and KeepSeason is not called, so
  // the old session is still the one that asks.
  clock::UseVirtual(FIRST_DAY + 28 * DAY);
  const Json request = {{"sid", m_Session}, {"type", 10}, {"id", STORY}};
  EXPECT_EQ(Json::parse(m_World->Answer(Prot::ReadStory, request.dump()))["code"], OK);
  EXPECT_EQ(Me().jewels, jewels + 30);
}

}  // namespace
}  // namespace sample
