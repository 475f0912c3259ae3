// From the tap in the title to the home screen: tables, downloads, the first lists, and what can fail there.
#include <gmock/gmock.h>

#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/device/Files.h"
#include "engine/net/Http.h"
#include "game/frame/SceneBase.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "sample/server/Protocols.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

using namespace sample;

constexpr char DOWNLOAD[] = "NormalDialog/UICanvas/dialog/Two_Btn/Btn_OK";
constexpr char REFUSE[] = "NormalDialog/UICanvas/dialog/Two_Btn/Btn_Cancel";
constexpr char GAUGE[] = "LoadingScene/UICanvas/loading";
constexpr int FOR_EVER = 1'000'000;

class LoadingTest : public GameVisit {
 protected:
  ~LoadingTest() override { http::StopHoldingBack(); }

  static void ArriveAt(pilot::Journey& journey, const std::string& scene) {
    journey.WaitFor(scene, [&] { return scenes::Current() == scene; }, 60);
  }

  // The dialog after which the title begins anew.
  static void ReadAndReturn(pilot::Journey& journey, const std::string& shot) {
    journey.WaitForPart(DIALOG, 400);
    journey.Wait(0.5);
    journey.Shot(shot);
    journey.Tap(DIALOG_OK);
    journey.WaitForPart("LogoCanvas/Button", 30);
  }
};

TEST_F(LoadingTest, TheWaitForDataIsPassedWithPlaces) {
  pilot::Journey journey("loading", Start("done"));
  GoToTitle(journey);
  journey.Tap(TITLE);
  journey.WaitForPart(DOWNLOAD, 60);
  journey.Wait(0.5);
  journey.Shot("question");
  journey.Tap(REFUSE);
  ArriveAt(journey, "Title");

  GoToTitle(journey);
  journey.Tap(TITLE);
  journey.WaitForPart(DOWNLOAD, 60);
  // A bad connection, so that there is something to see: late, but not yet silent.
  http::HoldBack(".bundle", 14);
  m_World.Fail(Fault::DROP, ".bundle", FOR_EVER);
  journey.Tap(DOWNLOAD);
  journey.WaitForPart(GAUGE);
  journey.Wait(12);
  journey.Shot("place");
  journey.Back();
  journey.Wait(0.6);
  journey.Shot("no-way-back");
  journey.Wait(100);  // past the edge of the first place
  journey.Shot("next-place");
  m_World.Mend();
  http::StopHoldingBack();
  ArriveAt(journey, "Main");
  AgreeUntilHome(journey);
}

// Three passes in which nothing arrives end in the title. The next visit brings it all.
TEST_F(LoadingTest, ADownloadThatKeepsFailingCanBeTriedAgain) {
  pilot::Journey journey("loading-broken", Start("done"));
  GoToTitle(journey);
  journey.Tap(TITLE);
  journey.WaitForPart(DOWNLOAD, 60);
  m_World.Fail(Fault::CUT, ".bundle", FOR_EVER);
  journey.Tap(DOWNLOAD);
  ReadAndReturn(journey, "given-up");
  m_World.Mend();
  GoHome(journey);
}

// An answer without its contents neither ends the game nor costs the account; the next visit is as always.
TEST_F(LoadingTest, EmptyAnswersDoNoLastingHarm) {
  pilot::Journey journey("loading-empty", Start("done"));
  const std::string account = UserData::Get()->m_UUID;
  const auto visit = [&] {
    GoToTitle(journey);
    journey.Tap(TITLE);
    for (int seconds = 0; seconds < 200 && !IsShown(DIALOG) && !IsShown("Mypage/UICanvas"); ++seconds) {
      journey.Wait(1);
      if (IsShown(DOWNLOAD)) journey.Tap(DOWNLOAD);
    }
  };
  for (const int protocol :
       {Prot::Login_Login, Prot::Suspicious_GetSuspicionLevel, Prot::Notify_SetNotifyToken,
        Prot::Get_HomeInfo, Prot::Avatar_GetAvatarList, Prot::Music_GetMusicList, Prot::Bg_GetBgList,
        Prot::SkillItem_GetSkillItemList, Prot::GetStoryList, Prot::Quest_GetQuestList}) {
    m_World.Fail(Fault::EMPTY, Format("prot={0}", protocol));
    if (protocol == Prot::Login_Login) {
      journey.Tap("LogoCanvas/Button");
      ReadAndReturn(journey, "login");
      continue;
    }
    visit();
    SceneBase::m_CurrentScene->RequestScene(Scene::TITLE);
    journey.WaitForPart("LogoCanvas/Button", 30);
  }
  visit();
  EXPECT_TRUE(IsShown("Mypage/UICanvas"));
  EXPECT_EQ(UserData::Get()->m_UUID, account);
  EXPECT_EQ(m_World.WithWorld([](World& world) { return world.AllPlayers().All().size(); }), 1);
}

// Each request between the tap and the home screen gets no answer; the game says so and begins anew, with the
// same account.
TEST_F(LoadingTest, EveryLostAnswerLeadsBackToTheTitle) {
  pilot::Journey journey("loading-lost", Start("done"));
  const std::string account = UserData::Get()->m_UUID;
  const auto call = [](int protocol) { return Format("prot={0}", protocol); };
  const std::pair<const char*, std::string> requests[] = {{"catalog", "catalog.json"},
                                                          {"tables", ".bundle"},
                                                          {"home", call(Prot::Get_HomeInfo)},
                                                          {"avatars", call(Prot::Avatar_GetAvatarList)},
                                                          {"music", call(Prot::Music_GetMusicList)},
                                                          {"backgrounds", call(Prot::Bg_GetBgList)},
                                                          {"skills", call(Prot::SkillItem_GetSkillItemList)},
                                                          {"stories", call(Prot::GetStoryList)},
                                                          {"quests", call(Prot::Quest_GetQuestList)}};
  for (const auto& [name, request] : requests) {
    GoToTitle(journey);
    m_World.Fail(Fault::DROP, request, FOR_EVER);
    journey.Tap(TITLE);
    for (int seconds = 0; seconds < 400 && !IsShown(DIALOG); ++seconds) {
      if (IsShown(DOWNLOAD)) journey.Tap(DOWNLOAD);
      journey.Wait(1);
    }
    ReadAndReturn(journey, name);
    m_World.Mend();
  }
  GoHome(journey);
  EXPECT_EQ(UserData::Get()->m_UUID, account);
}

// What an earlier build has stored goes first; with the option for it, voices and films of stories go each
// time.
TEST_F(LoadingTest, OldFilesAreCleared) {
  pilot::Journey journey("loading-old", Start("done"));
  const auto enter = [&] {
    GoToTitle(journey);
    journey.Tap(TITLE);
  };
  enter();
  journey.WaitForPart(DOWNLOAD, 60);
  journey.Tap(DOWNLOAD);
  journey.WaitForPart("Mypage/UICanvas", 60);
  EXPECT_TRUE(Util::IsExistFile(Util::GameFilePath(Util::CURRENT_BUILD_MARK)));

  const auto bundle = [](const char* name) { return assets::CacheFolder() + name; };
  for (const char* name : {"story_voice_1", "story_movie_2", "my_story_voice_3"})
    ASSERT_TRUE(files::Write(bundle(name) + "/1/data", "old"));
  UserData::Get()->config.cache_clear = true;
  LocalSave::SaveConfig();
  SceneBase::m_CurrentScene->RequestScene(Scene::TITLE);
  enter();
  journey.WaitForPart("LocalCleanloading_short", 60);
  journey.Wait(0.5);
  journey.Shot("clears");
  journey.WaitForPart("Mypage/UICanvas", 60);
  EXPECT_THAT(assets::CachedBundles(), testing::AllOf(testing::Contains("my_story_voice_3"),
                                                      testing::Not(testing::Contains("story_voice_1")),
                                                      testing::Not(testing::Contains("story_movie_2"))));

  Util::RemoveGameFile(Util::CURRENT_BUILD_MARK);
  SceneBase::m_CurrentScene->RequestScene(Scene::TITLE);
  enter();
  journey.WaitForPart(DIALOG, 60);
  journey.Wait(0.5);
  journey.Shot("old-build");
  journey.Tap(DIALOG_OK);
  journey.WaitForPart(DOWNLOAD, 60);  // all of it once more
  EXPECT_THAT(assets::CachedBundles(), testing::Not(testing::Contains("my_story_voice_3")));
}

// Without room the opening film is left out. The offer to fetch everything at once can be declined: then only
// what comes next is fetched.
TEST_F(LoadingTest, NobodyHasToDownloadEverything) {
  pilot::Journey journey("loading-offer", Start("step-310"));
  GoToTitle(journey);
  Root::Get()->m_AllDLMovieErrorFlag = true;
  journey.Tap(TITLE);
  journey.WaitForPart(DIALOG, 60);
  journey.Wait(0.5);
  journey.Shot("no-film");
  journey.Tap(DIALOG_OK);
  journey.WaitForPart("dialog_base/basewin/Btn_Cancel", 90);
  journey.Wait(0.5);
  journey.Shot("offer");
  journey.Tap("dialog_base/basewin/Btn_Cancel");
  ArriveAt(journey, "MainLoad");
  journey.WaitForPart(DOWNLOAD, 60);
  EXPECT_EQ(UserData::Get()->m_TutorialStep, 320);
}

// Where players go on who left the first run, by the step at which they did.
struct Return {
  const char* start;
  int step;        // on arrival
  bool downloads;  // before it
};
class ReturnTest : public LoadingTest, public testing::WithParamInterface<Return> {};

TEST_P(ReturnTest, GoesOnWhereItStopped) {
  const Return& player = GetParam();
  pilot::Journey journey(std::string("loading-") + player.start, Start(player.start));
  WithPlayer([](sample::Player& me) { me.given_name = "千千"; });
  GoToTitle(journey);
  journey.Tap(TITLE);
  bool hasDownloaded = false;
  while (scenes::Current() != "Main") {
    journey.Wait(0.5);
    if (IsShown(DOWNLOAD)) {
      journey.Tap(DOWNLOAD);
      hasDownloaded = true;
    } else if (IsShown("basewin/Btn_Cancel")) {  // whether to skip the guide
      journey.Shot("skip");
      journey.Tap(DIALOG_OK);
    }
  }
  EXPECT_EQ(hasDownloaded, player.downloads);
  EXPECT_EQ(UserData::Get()->m_TutorialStep, player.step);
  EXPECT_EQ(UserData::Get()->heroine_name, "千千") << "the stories call her so";
}

INSTANTIATE_TEST_SUITE_P(, ReturnTest,
                         testing::Values(Return{"step-10", 100, false}, Return{"step-310", 310, false},
                                         Return{"step-320", 400, true}, Return{"done", 10000, true}),
                         [](const auto& info) { return ReplaceAll(std::string(info.param.start), "-", ""); });

}  // namespace
}  // namespace game
