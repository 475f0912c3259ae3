// The whole first run by taps alone: read to the last line, with the guide skipped, taken up from every
// start, and broken off again and again. It works in every week of a season and on screens of all sizes.
#include <gmock/gmock.h>

#include <filesystem>

#include "game/util/Kinds.h"
#include "sample/server/Protocols.h"
#include "sample/server/Starts.h"
#include "sample/server/rules/Stories.h"
#include "tests/journeys/Newcomer.h"

namespace game {
namespace {

using Steps = std::pair<int, int>;

class FirstHourTest : public Newcomer {
 protected:
  sample::Player ThePlayer() {
    sample::Player copy;
    WithPlayer([&](const sample::Player& me) { copy = me; });
    return copy;
  }
  int Calls(int protocol) { return m_World.RequestCount(Format("prot={0}", protocol)); }

  static std::string FrontScreen() {
    std::string shown = scenes::Current();
    for (const Ref<Node>& top : scenes::Tops()) {
      for (const Ref<SubScene>& one : top->GetAllBelow<SubScene>()) {
        if (one->GetNode()->ActiveInTree()) shown = one->GetNode()->Name();
      }
    }
    return shown;
  }

  // Each screen is pictured the first few times that it offers her something new, once it has settled.
  void PlayToChapterTwo(pilot::Journey& journey) {
    constexpr std::size_t MOST_PICTURES = 2;
    constexpr double SETTLING = 0.7;
    std::map<std::string, std::set<std::string>> offers;
    PlayUntil(journey, [&] {
      if (IsShown("LPRecoveryWindow")) journey.Fail("she has run out of LP");
      const std::string shown = FrontScreen();
      if (offers[shown].size() < MOST_PICTURES) {
        const std::vector<Control> controls = ReachableControls();
        if (!controls.empty() && offers[shown].insert(controls.front().path).second) {
          journey.Wait(SETTLING);
          journey.Shot(shown);
        }
      }
      return GuideStep() == Tutorial::Step::END;
    });
  }

  // Each of them once, and none lost. From here on she may go anywhere.
  void ExpectPlayed(int firstQuest) {
    ASSERT_TRUE(IsShown("BottomMiddle/MenuButton"));
    EXPECT_FALSE(IsShown("BottomMiddle/MenuButton/Button/Normal/OffButton/Filter"));
    const sample::Player me = ThePlayer();
    for (int quest = 1; quest <= Tutorial::QUEST_11; ++quest)
      EXPECT_TRUE(me.quests.at(quest).cleared) << quest;
    EXPECT_TRUE(me.quests.at(Tutorial::QUEST_101).cleared);
    const int played = Tutorial::QUEST_11 - firstQuest + 2;
    EXPECT_EQ(Calls(sample::Prot::Quest_FinishQuest) + Calls(sample::Prot::Tutorial_FinishQuest), played);
  }
};

TEST_F(FirstHourTest, LeadsFromTheLogosToChapterTwo) {
  m_ReadsStories = true;
  pilot::Journey journey("first-hour", Start(), FIRST_DAY);
  PlayToChapterTwo(journey);

  ExpectPlayed(Tutorial::QUEST_1);
  const sample::Player me = ThePlayer();
  for (const int story : {0, 1000, 2000, 3000, 3001, 3002, 4001, 4000, 5000, 6000, 7000, 8000, 9000, 10000,
                          11000, 12000, 13000, 100000})
    EXPECT_TRUE(me.stories.at(StoryType::MAIN * sample::STORY_KIND + story).read) << story;
  const auto read = std::ranges::count_if(me.stories, [](const auto& one) { return one.second.read; });
  EXPECT_EQ(Calls(sample::Prot::ReadStory) + Calls(sample::Prot::TutorialReadStory), read) << "none twice";
  const sample::Card& cello = me.cards.at(Tutorial::GACHA_1_CARD_SLOT);
  EXPECT_EQ(cello.id, Tutorial::GACHA_1_CARD);
  EXPECT_THAT(cello.panels, testing::ElementsAre(11));
  EXPECT_EQ(Calls(sample::Prot::Tutorial_AddFreeGem), 1);  // the lesson
  EXPECT_EQ(Calls(sample::Prot::Tutorial_RunGacha), 1);
  EXPECT_TRUE(std::ranges::any_of(
      me.cards, [](const auto& one) { return one.second.id == Tutorial::TUTORIAL_GIFT_CARD; }));
  EXPECT_EQ(UserData::Get()->money, me.money);
}

TEST_F(FirstHourTest, TheGuideCanBeSkippedOnATablet) {
  m_SkipsGuide = true;
  screen::SetSize(1334, 1000);
  pilot::Journey journey("first-hour-tablet", Start(), FIRST_DAY + 9 * Date::DAY);
  PlayToChapterTwo(journey);
  EXPECT_EQ(Calls(sample::Prot::Tutorial_SkipTutorial), 1);
  ExpectPlayed(Tutorial::QUEST_4);
  EXPECT_TRUE(UserData::Get()->IsHaveAvatar(8)) << "the coat that a campaign lends to everybody";
}

TEST_F(FirstHourTest, AllIsWithinReachOnAWidePhoneWithANotch) {
  screen::SetSize(1624, 750);
  device::Facts().safeArea = {88, 42, 1448, 708};
  pilot::Journey journey("first-hour-phone", Start(), FIRST_DAY + 18 * Date::DAY);
  PlayToChapterTwo(journey);
  ExpectPlayed(Tutorial::QUEST_1);
}

// --- No step is a trap ---

class TakenUpTest : public Newcomer, public testing::WithParamInterface<Steps> {};

TEST_P(TakenUpTest, AStartLeadsToTheNext) {
  const auto [from, to] = GetParam();
  screen::SetSize(1920, 1080);  // as many monitors have
  // The last day of a season late in 2038, when seconds need more than 32 bits.
  pilot::Journey journey(Format("step-{0}", from), Start(Format("step-{0}", from)),
                         FIRST_DAY + (169 * 28 - 1) * Date::DAY);
  PlayUntil(journey, [&] { return GuideStep() >= to; });
}

std::vector<Steps> FromStartToStart() {
  std::vector<Steps> stretches;
  for (const int step : sample::START_STEPS) {
    if (!stretches.empty()) stretches.back().second = step;
    stretches.emplace_back(step, Tutorial::Step::END);
  }
  return stretches;
}
std::string FirstStep(const testing::TestParamInfo<Steps>& info) {
  return std::to_string(info.param.first);
}
INSTANTIATE_TEST_SUITE_P(FirstRun, TakenUpTest, testing::ValuesIn(FromStartToStart()), FirstStep);

class BrokenOffTest : public TakenUpTest {
 protected:
  // How far the server has her: its step first, then all that can come between two steps.
  std::array<std::ptrdiff_t, 5> Progress() {
    std::array<std::ptrdiff_t, 5> progress;
    WithPlayer([&](sample::Player& me) {
      progress = {me.guides[Tutorial::CHANNEL_MAIN], std::ssize(me.cards), std::ssize(me.presents),
                  std::ranges::count_if(me.quests, [](const auto& one) { return one.second.cleared; }),
                  std::ranges::count_if(me.stories, [](const auto& one) { return one.second.read; })};
    });
    return progress;
  }
};

// The game is ended each time that the server has learnt something new, wherever she is then.
TEST_P(BrokenOffTest, ANewStartLeadsOn) {
  const auto [from, to] = GetParam();
  const std::string name = Format("broken-off-{0}", from);
  const std::filesystem::path device = std::filesystem::absolute("build/journeys/" + name + "-device");
  std::filesystem::remove_all(device);
  std::string start = Format("step-{0}", from);
  std::set<decltype(Progress())> known;
  do {
    pilot::Journey journey(name, [&] {
      files::SetHome(device.string());
      Start(std::exchange(start, ""))();
    });
    known.insert(Progress());
    PlayUntil(journey, [&] { return !known.contains(Progress()); });
  } while (Progress().front() < to);
  std::filesystem::remove_all(device);
}

INSTANTIATE_TEST_SUITE_P(FirstRun, BrokenOffTest,
                         testing::Values(Steps{0, 501}, Steps{501, 710}, Steps{710, 1020}, Steps{1020, 1300},
                                         Steps{1300, 1720}, Steps{1720, 1900},
                                         Steps{1900, Tutorial::Step::END}),
                         FirstStep);

}  // namespace
}  // namespace game
