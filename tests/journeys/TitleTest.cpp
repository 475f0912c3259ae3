// From the start of the program to the home screen, and what can come between.
#include <gtest/gtest.h>

#include "engine/base/Format.h"
#include "engine/ui/Label.h"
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

TEST_F(TitleTest, SuspectedPlayersTypeANumber) {
  m_World.WithWorld([](sample::World& world) { world.switches.suspicion = 2; });
  pilot::Journey journey("title-lock", Start("done"));
  GoToTitle(journey);
  const auto answer = [&](const std::function<std::string(std::string)>& read) {
    journey.Tap(TITLE);
    journey.WaitForPart("EntryFormDialog/window");
    journey.Wait(0.5);
    journey.Tap("EntryForm/label_033_normal");
    journey.Type(read(scenes::FindAnywhere("EntryFormDialog/window/txt_Num")->Get<Label>()->Text()));
    journey.Return();
    journey.Wait(0.2);
    journey.Shot("code");
    journey.Tap("EntryForm/Btn_Send");
    journey.WaitForPart(DIALOG);
    journey.Wait(0.5);
    journey.Shot("answer");
    journey.Tap(DIALOG_OK);
  };
  answer([](std::string code) { return code == "1234" ? "4321" : "1234"; });
  journey.WaitForPart("Safe/Start");
  journey.Wait(0.5);
  EXPECT_EQ(UserData::Get()->m_SuspicionLevel, 2);
  answer([](std::string code) { return code; });
  journey.WaitFor("the next scene", [] { return scenes::Current() != "Title"; });
}

TEST_F(TitleTest, SuspendedPlayersOnlyReachSupport) {
  m_World.WithWorld([](sample::World& world) { world.switches.suspicion = 4; });
  pilot::Journey journey("title-suspended", Start("done"));
  GoToTitle(journey);
  journey.Tap(TITLE);
  journey.WaitForPart("SimpleVariableDialog/window");
  journey.Wait(0.5);
  journey.Shot("suspended");
  journey.Tap("Btn_Center/button_103_normal");
  journey.WaitFor("the support form", [this] { return !m_Addresses.empty(); });
  journey.Back();
  journey.Wait(1);
  EXPECT_TRUE(IsShown("SimpleVariableDialog/window"));
}

}  // namespace
}  // namespace game
