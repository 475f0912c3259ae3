/*
 * Checks what the root lays over the screens: the loading and title covers, the sign for a slow
 * connection, the notes about new titles and the web page view, together with the filter for names
 * typed in. The fixture inherits a running stage from ScreensTest. Most tests start something on
 * the root and let the journey move time on, because covers, sign and notes come and go over
 * several steps. The tests that hold back replies or take over addresses end that themselves.
 */
#include "engine/animation/Animator.h"
#include "engine/assets/Resources.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/net/Http.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Label.h"
#include "game/frame/WebPages.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/mission/data/MAchievement.h"
#include "game/server/DBConnect.h"
#include "game/ui/UIHelper.h"
#include "tests/game/frame/Screens.h"

namespace game {
namespace {

class RootTest : public ScreensTest {
 protected:
  // 'L' for the loading cover, 'T' for that of the title; a small letter while it is still coming or going.
  static std::string Covers() {
    std::string covers;
    if (root->IsLoadingFade()) {
      covers += scenes::FindAnywhere("UICanvas/Loading")->Get<CanvasGroup>()->Alpha() < 1 ? "l" : "L";
    }
    if (root->IsTitleFade()) {
      covers += scenes::FindAnywhere("UICanvas/Fade")->Get<Graphic>()->Alpha() < 1 ? "t" : "T";
    }
    return covers;
  }
  // Gives the covers a few steps into the fade and again half a second later: "l>L" is a loading
  // cover that comes and then stands. An empty side means that there is no cover.
  std::string During(Step fade) {
    root->StartRoutine(std::move(fade));
    journey.Run(3);
    std::string covers = Covers() + ">";
    journey.Wait(0.5);
    return covers + Covers();
  }

  static inline Ref<Root> root;
  // The constructor of ScreensTest has loaded the Root scene by now, so there is a root to fetch.
  void SetUp() override { root = Root::Get(); }
};

TEST_F(RootTest, OneCoverAtATime) {
  EXPECT_EQ(Covers(), "");
  EXPECT_EQ(During(root->FadeOut()), "l>L");
  EXPECT_EQ(During(root->FadeOut()), "L>L") << "what is covered stays so";
  // The title cover takes the place of the loading cover within the first steps, so the two are
  // not seen together.
  EXPECT_EQ(During(root->TitleFadeOut()), "t>T");
  EXPECT_EQ(During(root->FadeIn()), "t>") << "whichever is there goes";
  EXPECT_EQ(During(root->FadeIn()), ">");
  EXPECT_EQ(During(root->FadeOut(0)), ">");
}

TEST_F(RootTest, ALateReplyIsWaitedForInPlainSight) {
  const Ref<Node> sign = Root::Get()->Need("UICanvas/LoadEffectConnect");
  http::HoldBack("start.php", 1000);
  Routine call = root->StartRoutine(DBConnect::Get()->GetMenuStatus());
  journey.Wait(0.4);
  EXPECT_FALSE(sign->Active()) << "most come sooner";
  journey.Wait(0.2);
  EXPECT_TRUE(sign->Active());
  root->SetConnectingEffect(false);
  journey.Run();
  EXPECT_TRUE(sign->Active()) << "somebody else waits no more";
  // Stopping the routine midway must also give up its claim on the sign, although no reply has
  // come.
  call.Stop();
  journey.Run();
  EXPECT_FALSE(sign->Active()) << "nobody does";
  http::StopHoldingBack();
}

TEST_F(RootTest, NewTitlesAreToldOneAfterTheOther) {
  MasterData::Get()->mUtility = MUtility::Create("kind,key,value\ntext,get_achievement,得到{0}\n");
  MasterData::Get()->mAchievement = MAchievement::Create("id,name\n1,晨光\n2,夜露\n3,星塵\n");
  const Ref<Animator> note = scenes::FindAnywhere("UICanvas/Toaster")->Get<Animator>();
  const Ref<Label> text = scenes::FindAnywhere("parts_var9_banabase/Text")->Get<Label>();

  root->SendAchievement(1, true);
  journey.Run(2);
  EXPECT_TRUE(note->HasEnded()) << "a screen holds it back";
  root->ResetAchievemetHold();
  root->SendAchievement(7, false);  // unknown
  root->SendAchievement(2, false);
  root->SendAchievement(2, false);
  std::vector<std::string> told;
  for (int i = 0; i < 900; ++i) {
    journey.Run();
    // Equal neighbours are merged here, so a title told twice in a row would show only in the
    // count below.
    if (!note->HasEnded() && (told.empty() || told.back() != text->Text())) told.push_back(text->Text());
  }
  EXPECT_EQ(told, (std::vector<std::string>{"得到晨光", "得到夜露"}));
  EXPECT_EQ(UserData::Get()->newAchievementCount, 2) << "each once, on the badge";
  EXPECT_TRUE(note->HasEnded());
}

TEST_F(RootTest, ShippedPagesAreUnpackedAndNothingElse) {
  const std::string account = files::PersistentFolder() + "account.html";
  files::Write(account, "mine");
  // The names lead to the player's own file, to other places outside the shipped pages, or
  // nowhere. Each must fail with -1 and leave that file as it was.
  for (const char* page : {"../account.html", "account.html", "/etc/hosts.html", ""}) {
    root->StartRoutine(Util::CreateWebView3(page, 0, 0, 0, 0));
    journey.Run();
    EXPECT_EQ(Util::WebViewErr, -1) << page;
    EXPECT_EQ(files::Read(account), "mine");
  }

  resources::AddRoot(files::CacheFolder());
  files::Write(files::CacheFolder() + "web/news.html",
               "<h1>夜車改道公告</h1><p>港灣線今晚提早兩站收班。車長說，海風太大，樂譜會飛走。</"
               "p><hr><ul><li>最後一班："
               "23:40<li>請帶好自己的和弦</ul><a href='https://example.com/map'>看路線圖</a>"
               "<a href='file:///etc/hosts'>看別的</a>");
  root->StartRoutine(Util::CreateWebView3("web/news.html", 200, 120, 200, 120));
  journey.Run(2);
  EXPECT_EQ(Util::WebViewErr, 0);
  std::vector<std::string> opened;
  device::TakeAddresses([&](const std::string& address) {
    opened.push_back(address);
    return true;
  });
  const std::vector<Ref<Node>> rows = scenes::FindAnywhere("WebView/Canvas/Panel/Area/Rows")->Children();
  ASSERT_EQ(rows.size(), 7U);
  // Heading, text, rule and two items fill rows 0 to 4, which leaves 5 and 6 for the links. The
  // click on the file address must not reach the device.
  for (const std::size_t link : {5, 6}) rows[link]->Get<Button>()->Click();
  EXPECT_EQ(opened, std::vector<std::string>{"https://example.com/map"});
  device::TakeAddresses({});
  Util::ReleaseWebView();
}

TEST_F(RootTest, NamesHoldOnlySignsThatTheGameKnows) {
  UIHelper::LoadEnebleCharArray();
  EXPECT_EQ(UIHelper::InputField_OnEndEdit("小琳\n🎵한 a!ア「Ｚ", 0, false), "小琳 a!ア「Ｚ");
  EXPECT_EQ(UIHelper::InputField_OnEndEdit("陶喆 José♡", 0, false), "陶喆 José♡");
  // Unknown signs are taken out before the name is cut, so the first one does not use up any of
  // the 3 places. The 0 above sets no limit.
  EXPECT_EQ(UIHelper::InputField_OnEndEdit("🎵小琳和阿岳", 3, false), "小琳和");
}

}  // namespace
}  // namespace game
