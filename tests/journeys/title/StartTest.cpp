// What the title learns from outside before anybody can play: the publisher's configuration, maintenance,
// the oldest version that may play. And what the outside services learn of a start.
#include <gmock/gmock.h>

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/device/Files.h"
#include "engine/device/Services.h"
#include "engine/net/Http.h"
#include "engine/scene/Frame.h"
#include "game/frame/SceneBase.h"
#include "game/player/UserData.h"
#include "game/publisher/FirebaseIF.h"
#include "game/title/ATTDialog.h"
#include "sample/server/Protocols.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

using publisher::WebConfigHelper;
using publisher::WebConfigSetting;

// Drives the title through the answers it can get from outside: a missing, late or damaged
// configuration, maintenance, a version that is too old, no push messages. Most tests set the
// server's switches or the service's answers first, start a journey, pass the logos and look at
// which dialog or scene follows. Held back requests outlast a journey, so the destructor releases
// them. Events() reads the notes of the outside services back as plain event names.
class StartTest : public GameVisit {
 protected:
  ~StartTest() override { http::StopHoldingBack(); }

  static void SkipLogos(pilot::Journey& journey) {
    journey.WaitForPart("LogoCanvas/Button", 30);
    journey.Tap("LogoCanvas/Button");
  }

  // What the analytics service was told so far.
  static std::vector<std::string> Events() {
    std::vector<std::string> events;
    // Without a notes file the text is empty and the result is an empty list, not a failure.
    for (const std::string& line : Split(files::Read(services::NotesFile()).value_or(""), "\n")) {
      constexpr std::string_view START = "analytics frb_", END = " count=1";
      // A count other than 1 keeps the line out of the list, so the exact comparisons in the tests
      // notice it as a missing event.
      if (line.starts_with(START) && line.ends_with(END)) {
        // From "analytics frb_login count=1", 27 characters long, the 14 of START and the 8 of END
        // are taken off, which leaves the 5 of "login". START and END cannot overlap in a line, so
        // the length does not go below zero.
        events.push_back(line.substr(START.size(), line.size() - START.size() - END.size()));
      }
    }
    return events;
  }
};

// Then the defaults are in force. They name a server that nobody reaches, so the game says that it has no
// connection and begins anew.
TEST_F(StartTest, WithoutItsConfigurationTheTitleBeginsAnew) {
  const std::string defaultServer = publisher::WebConfig().OstrelWebServer;
  http::HoldBack(defaultServer, 60);  // whoever listens there on this machine
  http::HoldBack("silent", 60);
  pilot::Journey journey("start-configuration", Start("done"));
  const std::string account = UserData::Get()->m_UUID;
  // A reference, so that each assignment below changes the setting which the title reads at its
  // next beginning. The sound address is therefore copied before the first fault.
  std::string& index = WebConfigSetting::Instance()->WebConfigIndexFileUrl;
  const std::string sound = index;
  const std::pair<const char*, std::string> faults[] = {{"unreachable", "http://127.0.0.1:1/index.json"},
                                                        {"damaged", m_World.Address() + "web/terms"},
                                                        {"silent", sound + "?silent"},
                                                        {"no-address", ""}};
  for (const auto& [name, address] : faults) {
    SCOPED_TRACE(name);
    index = address;
    SkipLogos(journey);
    journey.WaitForPart(DIALOG, 200);
    journey.Wait(0.5);
    journey.Shot(name);
    EXPECT_TRUE(WebConfigHelper::HasError);
    EXPECT_EQ(WebConfigSetting::Current().OstrelWebServer, defaultServer);
    // This leads back to the logos, where the next round, or the sound configuration after the
    // last one, begins.
    journey.Tap(DIALOG_OK);
  }

  index = sound;
  http::HoldBack("config/", 8);  // late, but it comes
  SkipLogos(journey);
  journey.Wait(8);
  journey.Shot("late");
  journey.WaitForPart("Safe/Start", 30);
  // The flag was true after each fault above, so this also shows that a good configuration takes
  // it back.
  EXPECT_FALSE(WebConfigHelper::HasError);
  EXPECT_EQ(UserData::Get()->m_UUID, account);
}

// Who has read the notice may try. The sign-in turns away whoever is no tester, until the service is open.
TEST_F(StartTest, MaintenanceIsAnnouncedUntilItIsOver) {
  const auto close = [this](bool isClosed) {
    m_World.WithWorld([isClosed](sample::World& world) { world.switches.maintenance = isClosed; });
  };
  close(true);
  pilot::Journey journey("start-maintenance", Start("done"));
  SkipLogos(journey);
  journey.WaitForPart("MaintenanceDialog", 30);
  journey.Wait(1);
  journey.Shot("notice");
  journey.Tap("MaintenanceDialog/OfficialSite");
  journey.Tap("MaintenanceDialog/OfficialTwitter");
  // Compares the complete list in order: each button has opened its own page once, and nothing
  // else was opened.
  EXPECT_THAT(m_Addresses,
              testing::ElementsAre(m_World.Address() + "web/official", m_World.Address() + "web/news"));
  journey.Tap("MaintenanceDialog/Btn_OK");
  journey.WaitForPart(DIALOG);
  journey.Wait(0.5);
  journey.Shot("turned-away");
  journey.Tap(DIALOG_OK);

  m_World.WithWorld([](sample::World& world) {
    world.switches.notice =
        "各位乘客晚安。|今晚的公車進廠保養，司機順便把所有的鈴鐺都擦了一遍，擦到第三十七個的時候，"
        "發現有一個從來沒有響過。||保養期間停駛：|・燈塔街線|・晚安環線|・雨天加開的那一班||"
        "造成不便，請多包涵。";
    // Thirty more entries make the notice too long for the plain layout, so that the scrolling
    // LongText view is used.
    for (int bell = 1; bell <= 30; ++bell) world.switches.notice += Format("|・第{0}個鈴鐺", bell);
  });
  SkipLogos(journey);
  journey.WaitForPart("MaintenanceDialog", 30);
  journey.Wait(1);
  journey.Shot("long-notice");
  // Position 0 is the lower end of the scroll area.
  journey.WaitForPart("MaintenanceDialog/LongText/View")->Get<ScrollArea>()->SetVerticalPosition(0);
  journey.Run(2);
  journey.Shot("its-end");
  // These words are not part of the notice set above, so the text on the screen must have them
  // from elsewhere, and they must not get lost behind a long notice.
  EXPECT_THAT(scenes::FindAnywhere("LongText/View/Content/txt_Info")->Get<Label>()->Text(),
              testing::HasSubstr("保養到好為止"));
  // The notice is still open while the service opens again. The same button that led to the
  // refusal before now leads on to the title.
  close(false);
  journey.Tap("MaintenanceDialog/Btn_OK");
  journey.WaitForPart("Safe/Start");
  journey.Wait(0.5);
  journey.Tap(TITLE);
  journey.WaitFor("the next scene", [] { return scenes::Current() == "MainLoad"; });
}

TEST_F(StartTest, OldVersionsOnlyLeadToTheStore) {
  m_World.WithWorld([](sample::World& world) { world.switches.oldest_version = "1.0.1"; });
  pilot::Journey journey("start-update", Start("done"));
  SkipLogos(journey);
  journey.WaitForPart("VersionConfiemationDialog", 30);
  journey.Wait(1);
  journey.Shot("update");
  // The way back must not close the dialog; the taps that follow need it to be there still.
  journey.Back();
  // The second tap shows that the dialog stays usable after the store was opened, and that each
  // tap opens the store again.
  for (int i = 0; i < 2; ++i) {
    journey.Tap("VersionConfiemationDialog/Btn_OK");
    journey.Wait(1);
  }
  const std::string store = m_World.Address() + "web/store";
  EXPECT_THAT(m_Addresses, testing::ElementsAre(store, store));
  EXPECT_TRUE(IsShown("VersionConfiemationDialog"));
}

// This system never asks about tracking, so the title has no reason to show the notice by itself.
TEST_F(StartTest, TheTrackingNoticeExplains) {
  pilot::Journey journey("start-tracking", Start("done"));
  GoToTitle(journey);
  const Ref<ATTDialog> dialog = SubScene::Create<ATTDialog>();
  dialog->SetDetailURL("");
  // The test runs the dialog's routine itself and keeps the handle, because the end of that
  // routine is the sign that the notice was answered.
  const Routine routine = dialog->StartRoutine(dialog->Drive());
  journey.WaitForPart("TrackingDialog/Btn_OK");
  journey.Wait(0.5);
  journey.Shot("notice");
  journey.Tap("TrackingDialog/Btn_Info");
  journey.Tap("TrackingDialog/Btn_Info");
  EXPECT_THAT(m_Addresses,
              testing::ElementsAre(testing::HasSubstr("privacy"), testing::HasSubstr("privacy")));
  // Reading the details, even twice, does not count as an answer; the routine ends with Btn_OK.
  EXPECT_TRUE(routine.IsRunning());
  journey.Tap("TrackingDialog/Btn_OK");
  journey.WaitFor("the end of the notice", [&] { return !routine.IsRunning(); });
  SubScene::RemoveSubScene(dialog);
}

TEST_F(StartTest, ADeviceWithoutPushMessagesPlaysToo) {
  services::Answers().pushStatus = 1;
  // The token is static and can be left from an earlier journey in the same process, which would
  // hide that this device gets none.
  FirebaseIF::registrationToken.reset();
  pilot::Journey journey("start-push", Start("done"));
  GoToTitle(journey);
  journey.Tap(TITLE);
  journey.WaitFor("the next scene", [] { return scenes::Current() == "MainLoad"; });
  services::Answers() = {};
  // Counted after the title is left, so a token sent during the sign-in would have been seen.
  EXPECT_EQ(m_World.RequestCount(Format("prot={0}", sample::Prot::Notify_SetNotifyToken)), 0);
}

TEST_F(StartTest, EachStepOfTheRoadIsCountedOnce) {
  {
    pilot::Journey journey("start-events-new", Start());
    GoToTitle(journey);
    EXPECT_THAT(Events(), testing::ElementsAre("install_boot", "complete_registration", "login"));
    frame::SetPaused(true);
    frame::SetPaused(false);
    const std::string notes = files::Read(services::NotesFile()).value_or("");
    // Split gives one piece more than there are separators: two activations make 3 pieces.
    EXPECT_EQ(Split(notes, "social activate_app").size(), 3u) << "at the start and after the pause";
  }
  pilot::Journey journey("start-events", Start("step-320"));
  GoToTitle(journey);
  // No "complete_registration" this time, since the account exists already. The list also shows
  // that the notes of the journey above are not carried over.
  EXPECT_THAT(Events(), testing::ElementsAre("install_boot", "login"));
  journey.Tap(TITLE);
  AgreeUntil(journey, "Main/CommonCanvas/Rect/Common");
  EXPECT_THAT(Events(), testing::ElementsAre("install_boot", "login", "skip_tutorial", "enter_main_scene"));
}

}  // namespace
}  // namespace game
