// From the start of the program to the home screen, and what can come between.
#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "engine/assets/Resources.h"
#include "engine/base/Format.h"
#include "engine/device/Files.h"
#include "engine/net/Http.h"
#include "game/assets/Sound.h"
#include "game/frame/SceneBase.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/util/GameFiles.h"
#include "sample/server/Protocols.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

// Drives the program from its launch over the logo screen and the title into the next scene, with
// a sample server in m_World behind it. A test first prepares the server or the device with lost
// calls, refusals or spoilt files, then taps and waits as a player does. At the end it compares
// the account in UserData with the one it knew before, or counts what reached the server. Faults
// and switches stay in force until they are lifted, so their order between the taps matters.
class TitleTest : public GameVisit {};

TEST_F(TitleTest, ReturningPlayersGoStraightOn) {
  pilot::Journey journey("title-return", Start("done"));
  GoToTitle(journey);
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), Sound::Address::TITLE);
  journey.Back();
  journey.WaitForPart(DIALOG);
  journey.Wait(0.5);
  journey.Shot("leave");
  journey.Tap("basewin/Btn_Cancel");
  journey.Wait(0.5);
  journey.Tap(TITLE, {0.5f, 0.075f});  // on the words that ask for it
  journey.WaitFor("the next scene", [] { return scenes::Current() == "MainLoad"; });
  // Still one player on the server: the sign-in used the account that was there and did not make a
  // second.
  EXPECT_EQ(m_World.WithWorld([](sample::World& world) { return world.AllPlayers().All().size(); }), 1);
}

// Each call of the start in turn gets no answer; the game says so and begins anew, with the same account.
TEST_F(TitleTest, EveryLostCallLeadsBackToTheTitle) {
  pilot::Journey journey("title-lost", Start());
  // Breaks one call, lets act provoke it and follows the dialog back to the logo button. Ending
  // there is what lets the next lose begin with start or tap.
  const auto lose = [&](const char* name, int protocol, const std::function<void()>& act,
                        sample::Fault fault = sample::Fault::DROP) {
    m_World.Fail(fault, Format("prot={0}", protocol), 3);
    act();
    journey.WaitForPart(DIALOG, 60);
    journey.Wait(0.5);
    journey.Shot(name);
    // Mended before the OK, or the new beginning could run into the same fault.
    m_World.Mend();
    journey.Tap(DIALOG_OK);
    journey.WaitForPart("LogoCanvas/Button", 30);
  };
  const auto start = [&] { journey.Tap("LogoCanvas/Button"); };
  const auto tap = [&] {
    GoToTitle(journey);
    journey.Tap(TITLE);
  };
  // Goes one stage further than tap, through the consent and the name window, because the calls
  // for name and step are sent only after those.
  const auto accept = [&] {
    tap();
    journey.Tap("Btn_Skip/check_002_on", {0.1f, 0.5f});
    journey.Tap("ConventionCheck_Dialog/Btn_OK");
    journey.WaitForPart("NameChange/window_011");
    journey.Wait(0.5);
    journey.Tap("NameChange/window_011/btn_OK");
  };
  using namespace sample;
  lose("service", Prot::Login_GetServiceInfo, start);
  lose("account", Prot::Login_CreateUser, start);
  lose("account-without-key", Prot::Login_CreateUser, start, Fault::EMPTY);
  // Writing a file below this path makes a folder where the account file belongs, so the account
  // cannot be saved.
  const std::string inTheWay = files::PersistentFolder() + Util::USER_REGIST_FILE;
  files::Write(inTheWay + "/folder", "x");  // an account that cannot be kept is none
  // The protocol is 0 because the device fails here and not a call.
  lose("account-without-room", 0, start);
  files::Remove(inTheWay);
  EXPECT_TRUE(UserData::Get()->m_UUID.empty());
  GoToTitle(journey);
  // From here on the account must survive each failure; the end of the test compares with it.
  const std::string account = UserData::Get()->m_UUID;
  EXPECT_FALSE(account.empty());
  // The title is already showing, so a single tap sends the call; tap would look for the way there
  // again.
  lose("suspicion", Prot::Suspicious_GetSuspicionLevel, [&] { journey.Tap(TITLE); });
  lose("login", Prot::Login_Login, start);
  // A server that has fallen silent is not waited for without end.
  http::HoldBack(Format("prot={0}", Prot::Login_Login), 1000);
  start();
  journey.Wait(10);
  journey.Shot("waiting");
  journey.WaitForPart(DIALOG, 120);
  // Lifted before the OK, since the next way to the title signs in again and would be held back
  // too.
  http::StopHoldingBack();
  journey.Tap(DIALOG_OK);
  journey.WaitForPart("LogoCanvas/Button", 30);
  lose("token", Prot::Notify_SetNotifyToken, tap);
  lose("names", Prot::Tutorial_SetUserHeroineName, accept);
  lose("step", Prot::Tutorial_SetTutorialStep, accept);
  // No consent and no name this time: in the run before, both got through and only the step was
  // lost.
  tap();
  journey.WaitFor("the next scene", [] { return scenes::Current() != "Title"; });
  EXPECT_EQ(UserData::Get()->m_UUID, account);
  EXPECT_EQ(UserData::Get()->m_TutorialStep, 100);
}

// The process ends while the server is making the account, and again right after.
TEST_F(TitleTest, AccountsOutliveTheGame) {
  const auto home = [] { files::SetHome(std::filesystem::absolute("build/journeys/title-killed").string()); };
  // Start() is called at once, but home() and start() run only when the journey calls the result.
  // The home folder is set just before the start, so that each run finds the files of the last.
  const auto restart = [&] {
    return [&, start = Start()] {
      home();
      start();
    };
  };
  {
    std::filesystem::remove_all("build/journeys/title-killed");
    pilot::Journey journey("title-killed-1", restart());
    // With the answer held back there is a time when the server has the account and the device
    // does not know it; the journey ends in that gap.
    http::HoldBack(Format("prot={0}", sample::Prot::Login_CreateUser), 25);
    journey.Tap("LogoCanvas/Button");
    journey.WaitFor("the account", [&] {
      std::this_thread::sleep_for(std::chrono::milliseconds(2));  // frames pass faster than the server works
      return m_World.WithWorld([](sample::World& world) { return !world.AllPlayers().All().empty(); });
    });
  }
  // Only after the first journey is gone, so that the late answer cannot reach it.
  http::StopHoldingBack();
  std::string account;
  {
    pilot::Journey journey("title-killed-2", restart());
    journey.Tap("LogoCanvas/Button");
    journey.WaitFor("the account", [] { return !UserData::Get()->m_UUID.empty(); }, 60);
    account = UserData::Get()->m_UUID;
  }
  pilot::Journey journey("title-killed-3", restart());
  GoToTitle(journey);
  EXPECT_EQ(UserData::Get()->m_UUID, account);
  // One request from the first run, whose answer never came, and one from the second; the third
  // finds its account on the device and adds none, which makes 2.
  EXPECT_EQ(m_World.RequestCount(Format("prot={0}", sample::Prot::Login_CreateUser)), 2);
}

// What a refused sign-in does to the account on the device.
TEST_F(TitleTest, RefusedSignIns) {
  using Code = DBConnect::ResultCode;
  // The code stays set until the next refuse, also across several sign-ins.
  const auto refuse = [&](int code) {
    m_World.WithWorld([=](sample::World& world) { world.switches.sign_in = code; });
  };
  const auto leaves_traces = [] { return Util::IsExistFile(Util::GameFilePath("login.dat")); };
  // Both files are laid down after the start has prepared the device; one of them must be gone at
  // the end and the other must not.
  pilot::Journey journey("title-refused", [&] {
    Start("done")();
    ASSERT_TRUE(Util::SaveGameFile("login.dat", "{}"));
    ASSERT_TRUE(Util::SaveGameFile(Util::CURRENT_BUILD_MARK, "mark"));
  });
  std::string account = UserData::Get()->m_UUID;
  for (const auto& [code, shot] :
       {std::pair{Code::UserIsOldData, "moved"}, {Code::NotEnoughMoney, "other"}}) {
    refuse(code);
    journey.Tap("LogoCanvas/Button");
    journey.WaitForPart(DIALOG, 30);
    journey.Wait(0.5);
    journey.Shot(shot);
    journey.Tap(DIALOG_OK);
    journey.WaitForPart("LogoCautionBack", 30);
    EXPECT_EQ(UserData::Get()->m_UUID, account) << "the account stays";
  }
  for (const int code : {Code::UserIsNotFound, Code::NotFoundAccount}) {
    refuse(code);
    // Holds in both rounds, so UserIsNotFound brings a new account but leaves login.dat alone.
    // Only NotFoundAccount, in the second round, clears it, as the check below the loop shows.
    EXPECT_TRUE(leaves_traces());
    GoToTitle(journey);
    EXPECT_NE(UserData::Get()->m_UUID, account) << "there is a new one";
    // The second round must differ from the account made in the first, not from the oldest one.
    account = UserData::Get()->m_UUID;
    SceneBase::m_CurrentScene->RequestScene(Scene::TITLE);
    journey.WaitForPart("LogoCautionBack", 30);
  }
  EXPECT_FALSE(leaves_traces());
  EXPECT_TRUE(Util::IsExistFile(Util::GameFilePath(Util::CURRENT_BUILD_MARK)));
}

TEST_F(TitleTest, OlderServersKnowNoLock) {
  m_World.WithWorld([](sample::World& world) { world.switches.data_version = 12299; });
  pilot::Journey journey("title-older", Start("done"));
  GoToTitle(journey);
  journey.Tap(TITLE);
  journey.WaitFor("the next scene", [] { return scenes::Current() == "MainLoad"; });
  // With the newer data the same tap sends this call, and losing it stops the player; here it must
  // not be sent at all.
  EXPECT_EQ(m_World.RequestCount(Format("prot={0}", sample::Prot::Suspicious_GetSuspicionLevel)), 0);
}

TEST_F(TitleTest, ADamagedFilmLeavesAPicture) {
  const auto spoil = [&, start = Start("done")] {
    ASSERT_TRUE(files::Write("build/journeys/spoilt/Movie/harbour.mp4", "no film"));
    // The spoilt folder goes in ahead of the real ones so that its harbour.mp4 is the one found.
    // This has to be done before start(), which brings up the title.
    resources::ClearRoots();
    for (const char* folder : {"build/journeys/spoilt", "content", "build/media/content"})
      resources::AddRoot(folder);
    start();
  };
  pilot::Journey journey("title-no-film", spoil);
  GoToTitle(journey);
  journey.Shot("title");
  EXPECT_TRUE(Sound::Get()->IsPlayingVoice()) << "somebody calls out the title";
  journey.Tap(TITLE);
  journey.WaitFor("the next scene", [] { return scenes::Current() == "MainLoad"; });
}

}  // namespace
}  // namespace game
