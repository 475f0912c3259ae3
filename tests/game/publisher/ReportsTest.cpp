// What the outside services are told, and push messages.
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Clock.h"
#include "engine/base/Worker.h"
#include "engine/device/Files.h"
#include "engine/device/Services.h"
#include "engine/device/Store.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/publisher/FirebaseIF.h"
#include "game/publisher/ThirdPartyEventHandler.h"

namespace game {
namespace {

using Events = ThirdPartyEventHandler;

// An empty component; routines need one to run on.
class Stage : public Component {};

class ReportsTest : public testing::Test {
 protected:
  // The process id in the path keeps test runs side by side from sharing files. The home is set
  // before Restore, so that the store is read from there.
  void SetUp() override {
    home = (std::filesystem::temp_directory_path() / ("events-" + std::to_string(getpid()))).string();
    files::SetHome(home);
    store::Restore();
    clock::UseVirtual(1'700'000'000);  // 2023/11/14 22:13:20, the 15th eight hours east
  }
  // The prepared answers and the token are static and would reach the next test. The worker is
  // stopped before the folder it might still use is removed.
  void TearDown() override {
    services::Answers() = {};
    FirebaseIF::OnDestroy();
    FirebaseIF::registrationToken.reset();
    scenes::End();
    worker::Stop();
    std::filesystem::remove_all(home);
  }

  // What was sent since the last look.
  std::string Sent() {
    // The notes file grows, so the length read so far marks where the new part begins. Asking uses
    // the news up: a second call with nothing sent in between gives an empty string, as does a
    // file that does not exist yet.
    const std::string all = files::Read(services::NotesFile()).value_or("");
    const std::string fresh = all.substr(seen);
    seen = all.size();
    return fresh;
  }

  std::string home;
  std::size_t seen = 0;
};

// The install is counted once even across a restart, and a login once a day.
TEST_F(ReportsTest, SomeMomentsCountOnce) {
  Events::FirstLaunchAfterInstall();
  EXPECT_EQ(Sent(),
            "attribution qv_install_boot\nattribution af_install_boot\n"
            "analytics frb_install_boot count=1\nsocial fb_install_boot\n");
  store::Restore();  // a new start
  Events::FirstLaunchAfterInstall();
  EXPECT_EQ(Sent(), "");

  Events::Login();
  EXPECT_NE(Sent(), "");
  // The day turns at midnight eight hours east. The clock starts there at 06:13 on the 15th; 17
  // hours later it is 23:13 of the same day, and the next hour brings 00:13 on the 16th, when a
  // login counts again.
  clock::AdvanceVirtual(17 * 3600);  // 15:13 of the next day in universal time
  Events::Login();
  EXPECT_EQ(Sent(), "");
  clock::AdvanceVirtual(3600);
  Events::Login();
  EXPECT_NE(Sent(), "");
}

TEST_F(ReportsTest, OnlyCertainStagesLevelsAndDrawsCount) {
  // What is played, the name in the first line sent and the number of lines; 0 means silence.
  // Stages above 100 are the hard ones, so 103 is reported as hard 3. The two draws of 3000 differ
  // only in their fourth number: 0 sends nothing, 60 sends a free ten. The escape at the end of
  // the daily quest's name is an invisible character that belongs to it.
  const std::tuple<std::function<void()>, std::string, int> cases[] = {
      {[] { Events::PlayQuestInStage(3); }, "qv_quest_complete_3", 4},
      {[] { Events::PlayQuestInStage(4); }, "qv_quest_complete_4", 1},
      {[] { Events::PlayQuestInStage(10); }, "", 0},
      {[] { Events::PlayQuestInStage(100); }, "", 0},
      {[] { Events::PlayQuestInStage(103); }, "qv_hard_quest_complete_3", 4},
      {[] { Events::KakuseiSSRLevelCheck(4, 6, 9); }, "qv_KakuseiSSRLevel_7", 1},
      {[] { Events::KakuseiSSRLevelCheck(3, 0, 7); }, "", 0},
      {[] { Events::KakuseiSSRLevelCheck(4, 0, 3); }, "qv_KakuseiSSRLevel_1", 3},
      {[] { Events::PlayerRankUp(55); }, "", 0},
      {[] { Events::PlayerRankUp(60); }, "qv_player_rank_60", 1},
      {[] { Events::MissionClear(20'000'007); }, "qv_daily_quest_finish\uFEFF", 1},
      {[] { Events::LocalQuest(100'099); }, "qv_gather_level_100099", 1},
      {[] { Events::GachaTicket(20'001); }, "qv_birthday_gacha_ticket", 1},
      {[] { Events::GachaResult(1000, 10, 0, 0, 500); }, "", 0},
      {[] { Events::GachaResult(1000, 10, 0, 0, 0); }, "qv_friend_gacha_free_10", 1},
      {[] { Events::GachaResult(2000, 1, 60, 0, 0); }, "qv_gacha_paid_1", 4},
      {[] { Events::GachaResult(3000, 10, 60, 0, 0); }, "", 0},
      {[] { Events::GachaResult(3000, 10, 60, 60, 0); }, "qv_event_gacha_free_10", 1},
  };
  for (const auto& [play, first, count] : cases) {
    play();
    // Sent is called once in each round, so a case sees its own lines and not those of the case
    // before.
    const std::string sent = Sent();
    EXPECT_EQ(std::count(sent.begin(), sent.end(), '\n'), count) << sent;
    if (count > 0) EXPECT_TRUE(sent.starts_with("attribution " + first + "\n")) << sent;
  }
}

TEST_F(ReportsTest, APushTokenComesOrTheWaitEnds) {
  // Runs whole frames for about this many seconds of game time.
  const auto run = [](float seconds) {
    for (int i = 0; i < seconds * clock::FRAMES_PER_SECOND; ++i) frame::Run(1.0f / clock::FRAMES_PER_SECOND);
  };
  const Ref<Stage> stage = Node::Create("Stage")->Add<Stage>();
  FirebaseIF::OnBootInit();
  run(0.2f);
  services::AnnouncePushToken("announced");
  run(0.2f);
  EXPECT_EQ(FirebaseIF::registrationToken, "announced");
  EXPECT_EQ(Sent(), "push topic VeldTopic\n");

  // A token that the service gives when asked replaces the one announced before.
  services::Answers().pushToken = "asked";
  Routine request = stage->StartRoutine(FirebaseIF::GetTokenAsync());
  run(0.2f);
  EXPECT_FALSE(request.IsRunning());
  EXPECT_EQ(FirebaseIF::registrationToken, "asked");

  // With neither a token nor an answer the request must end by itself: it still waits after 9.9
  // seconds, is over by 10.4 and leaves the token empty.
  FirebaseIF::registrationToken.reset();
  services::Answers().pushToken.reset();
  request = stage->StartRoutine(FirebaseIF::GetTokenAsync());
  run(9.9f);
  EXPECT_TRUE(request.IsRunning());
  run(0.5f);
  EXPECT_FALSE(request.IsRunning());
  EXPECT_FALSE(FirebaseIF::registrationToken);
}

}  // namespace
}  // namespace game
