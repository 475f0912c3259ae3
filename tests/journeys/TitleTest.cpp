// From the start of the program to the home screen, and what can come between.
#include <gtest/gtest.h>

#include "engine/base/Format.h"
#include "game/player/UserData.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

class TitleTest : public GameVisit {};

TEST_F(TitleTest, ReturningPlayersGoStraightOn) {
  pilot::Journey journey("title-return", Start("done"));
  GoToTitle(journey);
  journey.Back();
  journey.WaitForPart(DIALOG);
  journey.Wait(0.5);
  journey.Shot("leave");
  journey.Tap("basewin/Btn_Cancel");
  journey.Wait(0.5);
  journey.Tap(TITLE);
  journey.WaitFor("the next scene", [] { return scenes::Current() == "MainLoad"; });
  EXPECT_EQ(m_World.WithWorld([](sample::World& world) { return world.AllPlayers().All().size(); }), 1);
}

// Each call of the start in turn gets no answer; the game says so and begins anew, with the same account.
TEST_F(TitleTest, EveryLostCallLeadsBackToTheTitle) {
  pilot::Journey journey("title-lost", Start("step-10"));
  const auto lose = [&](int protocol) { m_World.Fail(sample::Fault::DROP, Format("prot={0}", protocol), 3); };
  const auto recover = [&](const char* call) {
    journey.WaitForPart(DIALOG, 60);
    journey.Wait(0.5);
    journey.Shot(call);
    journey.Tap(DIALOG_OK);
    journey.WaitForPart("LogoCanvas/Button", 30);
  };
  const std::string account = UserData::Get()->m_UUID;
  using namespace sample;
  for (const auto& [name, protocol] :
       {std::pair{"service", Prot::Login_GetServiceInfo}, {"login", Prot::Login_Login}}) {
    lose(protocol);
    journey.Tap("LogoCanvas/Button");
    recover(name);
  }
  for (const auto& [name, protocol] : {std::pair{"suspicion", Prot::Suspicious_GetSuspicionLevel},
                                       {"token", Prot::Notify_SetNotifyToken},
                                       {"step", Prot::Tutorial_SetTutorialStep}}) {
    GoToTitle(journey);
    lose(protocol);
    journey.Tap(TITLE);
    recover(name);
  }
  GoToTitle(journey);
  journey.Tap(TITLE);
  journey.WaitFor("the next scene", [] { return scenes::Current() != "Title"; });
  EXPECT_EQ(UserData::Get()->m_UUID, account);
}

}  // namespace
}  // namespace game
