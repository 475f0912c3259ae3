/*
 * Checks what a login reply does to the guide steps and when fetched pass data count as current.
 * The first test starts from steps already in memory, applies the reply and then advances single
 * guides; the second moves the calendar around the start of a day.
 */
#include "game/player/Tutorial.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

class LoginTest : public PlayerTest {};

TEST_F(LoginTest, TellsHowFarTheGuidesHaveCome) {
  user->SetRegist("uuid", "key", "OLD");
  user->m_OneTimeQuestLoseStep = 10000;
  user->m_OneTimeMenuStepStep = 10000;
  user->SetLoginDB(
      Json(R"({"svrver":12400,"showID":"ABC","username":"阿海","tutsteps":[{"chn":1,"step":1025},)"
           R"({"chn":3,"step":10000},{"chn":43,"step":10000}]})"));
  EXPECT_EQ(ConstData::ServerVersion, 12400);
  EXPECT_EQ(user->m_ShowID + user->m_UUID + user->user_name, "ABCuuid阿海");
  EXPECT_EQ(user->m_OneTimeDuetEventStep, 10000);
  EXPECT_EQ(user->GetOtherOneTimeSteps(Tutorial::GIFT), 10000);
  // Missing from the reply, so it falls back to 0, whereas m_OneTimeQuestLoseStep keeps its 10000.
  EXPECT_EQ(user->m_OneTimeMenuStepStep, 0);
  EXPECT_EQ(user->m_OneTimeQuestLoseStep, 10000);

  EXPECT_EQ(user->CheckTutorialNext(), Tutorial::Step::MISSION);
  user->LoadTutorialMainStepDB(Json(R"({"tutchn":2,"tutstep":5})"));
  // The reply names chapter 2, so the main step, which came from chapter 1, stays.
  EXPECT_EQ(user->m_TutorialStep, 1025);
  EXPECT_EQ(user->StepOtherOneTimeTutorialNext(100001), 10000);
  // Takes the step by reference and changes it, as the next line shows.
  EXPECT_EQ(UserData::CheckOneTimeTutorialNext(user->m_OneTimeMenuStepStep), 10000);
  EXPECT_EQ(user->m_OneTimeMenuStepStep, 10000);
}

TEST_F(LoginTest, ThePassesBelongToADayOfTheGame) {
  struct Case {
    const char *fetched, *now;
    bool is_current;
  };
  // A day starts at 05:00: one second across that hour makes the data old, while almost 24 hours
  // within the same day do not.
  const Case cases[] = {{"2024/03/05 04:59:59", "2024/03/05 05:00:00", false},
                        {"2024/03/05 05:00:00", "2024/03/06 04:59:59", true},
                        {"2024/03/03 06:00:00", "2024/04/03 06:00:00", true}};
  EXPECT_FALSE(user->m_IsLoadSubscInfo());
  for (const Case& one : cases) {
    user->m_SubscrLastUpdateDate = Date(one.fetched);
    SetCalendar(one.now);
    EXPECT_EQ(user->m_IsLoadSubscInfo(), one.is_current) << one.now;
  }
}

}  // namespace
}  // namespace game
