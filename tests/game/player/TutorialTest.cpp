/*
 * Checks which tutorial step comes next and which features stay sealed, depending on the step, the
 * data version, a release date or the stages cleared. The fixture feeds Tutorial through two
 * callbacks that read its own fields, so a test changes the player by assigning m_Step or
 * m_Cleared. Callbacks, release dates and ConstData::ServerVersion are global, and the destructor
 * clears them for the next test.
 */
#include "game/player/Tutorial.h"

#include "game/util/Clocks.h"
#include "game/util/Release.h"

namespace game {
namespace {

class TutorialTest : public ::testing::Test {
 protected:
  TutorialTest() {
    // Both lambdas capture this, so they must be withdrawn before the fixture is gone.
    Tutorial::SetPlayer([this] { return m_Step; }, [this](int stage) { return stage <= m_Cleared; });
  }
  ~TutorialTest() override {
    Tutorial::SetPlayer(nullptr, nullptr);
    SetReleaseDates(nullptr);
    ConstData::ServerVersion = 0;
  }

  int m_Step = 0;
  int m_Cleared = 0;
};

TEST_F(TutorialTest, TheNextStepIsTheFirstOneAbove) {
  // A step that is no stop itself, such as 1042, still finds the next one. 10000 has nothing above
  // it and answers itself.
  const std::pair<int, int> cases[] = {{10, 100}, {1042, 1050}, {1043, 1050}, {2010, 10000}, {10000, 10000}};
  for (const auto& [step, next] : cases) EXPECT_EQ(Tutorial::NextStep(step), next) << step;
}

TEST_F(TutorialTest, SealsOpenWithTheStep) {
  m_Step = 1020;
  EXPECT_TRUE(Tutorial::SealTransition());
  EXPECT_FALSE(Tutorial::SealBattleSkill());
  // The pairs stand on both sides of each change: shut at 1020, open from 1021 to 1609, shut again
  // from 1610 to 1640, open from 1641.
  const std::pair<int, bool> cases[] = {{1020, true}, {1021, false}, {1609, false},
                                        {1610, true}, {1640, true},  {1641, false}};
  for (const auto& [step, sealed] : cases) {
    m_Step = step;
    EXPECT_EQ(Tutorial::SealCardDetail(), sealed) << step;
  }
}

TEST_F(TutorialTest, SealsOpenWithDataDateAndStages) {
  ConstData::ServerVersion = 12299;
  EXPECT_TRUE(Tutorial::SealCheckSuspicion());
  ConstData::ServerVersion = 12300;
  EXPECT_FALSE(Tutorial::SealCheckSuspicion());

  std::optional<Date> release;
  // The lambda reads release by reference, so the assignments below take effect without
  // registering it again.
  SetReleaseDates([&](int) { return release; });
  ConstData::ServerVersion = 12500;
  EXPECT_TRUE(Tutorial::SealPoster());  // an unknown release is no release
  release = Util::JapaneseDate() + 60;
  EXPECT_TRUE(Tutorial::SealFreePractice());
  release = Util::JapaneseDate() - 60;
  EXPECT_FALSE(Tutorial::SealFreePractice());
  // The release has passed by now, so it is the version, one below the 12500 used above, that
  // seals the poster.
  ConstData::ServerVersion = 12499;
  EXPECT_TRUE(Tutorial::SealPoster());

  m_Cleared = 2;
  EXPECT_FALSE(Tutorial::SealEvent());
  EXPECT_TRUE(Tutorial::SealHard());
}

}  // namespace
}  // namespace game
