// Opens a dialog of every kind over another window, and answers each by a touch and by the back key. The
// pictures below build/shots are there to be looked at.
#include "engine/assets/Assets.h"
#include "engine/device/Files.h"
#include "game/home/NoticeDialog.h"
#include "game/home/NoticeWebViewDialog.h"
#include "game/ui/FacialMessage.h"
#include "game/ui/RewardListDialog.h"
#include "game/ui/SimpleDialog.h"
#include "game/ui/SimpleScrollDialog.h"
#include "game/ui/SimpleWebDialog.h"
#include "game/util/Kinds.h"
#include "tests/journeys/WorldStage.h"

namespace game {
namespace {

using Type = SimpleDialogKinds::DialogType;

// Opens dialogs over the window called below and answers them. A dialog is a Step that ends once
// it is answered; Ask takes that step together with a function that gives the answer. Drive makes
// such a step for dialogs that have no ready one, and Rewards and Notices fill theirs before
// handing them to it. The tests after the large table deal with the guide, the errors that end a
// session, the clearing of the cache and web pages.
class DialogTest : public WorldStage {
 protected:
  DialogTest() : WorldStage("dialogs") {}

  // Whether these words can be read, and all that stands around them.
  static bool IsWhole(const std::string& words) {
    // A label counts only if it is showing and its text fits its box, with 1 unit to spare for
    // rounding: a box 40 high takes text up to 41. The words must stand in one label, line breaks
    // included.
    return std::ranges::any_of(scenes::All<Label>(), [&](const Ref<Label>& label) {
      return label->GetNode()->ActiveInTree() && label->Text().find(words) != std::string::npos &&
             label->PreferredHeight() <= label->GetNode()->Height() + 1;
    });
  }
  // Takes both Refs by value, because the coroutine goes on after its caller has returned. The
  // dialog is given back to the window that created it, and only once it has finished.
  static Step Drive(Ref<Timetable> below, Ref<SubScene> dialog) {
    co_await dialog->Drive();
    below->ReleaseSubScene(dialog);
  }
  // Not a coroutine itself: the dialog is created and filled at the call, before the step runs.
  static Step Rewards(Ref<Timetable> below) {
    const Ref<RewardListDialog> dialog = below->CreateSubScene<RewardListDialog>();
    dialog->SetTitle("退回道具");
    dialog->SetInfo("多的練習道具還給您。");
    // Item 2002 comes twice, with 3 and 2 pieces and others in between; money and gems carry the
    // id 0.
    dialog->SetRewardList({{ItemType::ITEM, 2002, 3},
                           {ItemType::MONEY, 0, 1200},
                           {ItemType::ITEM, 2001, 1},
                           {ItemType::ITEM, 2002, 2},
                           {ItemType::CARD, 10000, 1},
                           {ItemType::DIA, 0, 50}});
    return Drive(below, dialog);
  }
  static Step Notices(Ref<Timetable> below) {
    using Text = SimpleScrollDialog::TitleDetailType;
    const Ref<SimpleScrollDialog> dialog = below->CreateSubScene<SimpleScrollDialog>();
    dialog->SetTitle("購買須知");
    dialog->AddText(Text::TITLE, "關於寶石", "");
    dialog->AddText(Text::DETAIL, "販售者", "銀鈴夜曲樂團後援會");
    dialog->AddText(Text::DETAIL, "使用期限",
                    "付費寶石沒有期限。免費寶石也沒有期限，但請在最後一班車以前用完，司機會很感謝您。");
    dialog->AddText(Text::DETAIL, "退費", "已經開始演出的票不能退。|還沒開始的，請在發車前告訴司機。");
    dialog->AddText(Text::TITLE, "關於車票", "");
    dialog->AddText(Text::DETAIL, "使用方式", "上車時交給鈴鐺旁邊的人。|下車時不用再拿出來。");
    return Drive(below, dialog);
  }
};

TEST_F(DialogTest, EveryKindIsAnsweredByTouchAndByBackKey) {
  const auto says = [](std::string_view title, std::string_view text) {
    return ConstText::DialogText(title, text);
  };
  // Counts the calls of ok. It is set to 0 before each answer, so a count never carries over.
  int yes = 0;
  const SimpleFunc ok = [&yes] { ++yes; };
  const auto loader = std::make_shared<SvrAssetManager>();
  // One dialog and what it should do. The ask function builds a new step at each call, since every
  // case is opened twice and a finished step cannot run again. The name serves for the picture and
  // for failures. Where says is given, those words must be readable in full.
  struct Case {
    const char* name;
    std::function<Step()> ask;
    const char* button;
    int yesByTouch, yesByBack;
    const char* says = nullptr;
  };
  const Case cases[] = {
      {"message",
       [&] { return below->SimpleDialogStep(says("公告", "末班車改在九點四十分發車。|請記得帶傘。")); },
       "dialog_base/basewin/Btn_OK", 0, 0},
      {"question",
       [&] {
         // The back key means no here, so ok runs for the touch alone.
         return below->YesNoDialogStep(says("補充 LP", "要使用 50 寶石補充 50 LP 嗎？"), ok, "喝一瓶",
                                       "取消");
       },
       "dialog_base/basewin/Btn_OK", 1, 0, "喝一瓶"},
      {"choice",
       [&] {
         return below->SimpleDialogStep("練習", {"今晚要練哪一段？"}, Type::COMMON, -1, false,
                                        {"副歌", "取消", "前奏"});
       },
       "dialog_base/basewin/CommonButton", 0, 0},
      {"long-message",
       [&] {
         // The last line is the one looked for, as it would be the first to fall out of the box.
         return below->SimpleDialogStep(
             says("連線中斷",
                  "公車開進了隧道。|請確認網路後再試一次。|如果一直連不上，|請告訴我們您在哪一站，|"
                  "以及當時看見了什麼燈。"));
       },
       "dialog_base/basewin/Btn_OK", 0, 0, "以及當時看見了什麼燈。"},
      {"endless-message",
       [&] {
         // Fifty lines, from 第 1 站 to 第 50 站; however long the text, the button must stay within
         // reach.
         std::vector<std::string> stops;
         for (int stop = 1; stop <= 50; ++stop) stops.push_back(Format("第 {0} 站", stop));
         return below->SimpleDialogStep({"停靠站", stops});
       },
       "dialog_base/basewin/Btn_OK", 0, 0},
      {"induction",
       [&] { return below->YesNoDialogStep2(says("第一次演出", "樂團準備好了。|現在就去燈塔廣場嗎？"), ok); },
       "PlayInductionDialog/window_011/Btn_OK", 1, 0},
      {"story", [&] { return below->OpenDialogStep(says("第二話　換燈泡", "看完第一話就能開放。"), ok); },
       "ReqOpenStory/window_011/Btn_OK", 1, 1},
      {"release",
       [&] {
         return below->ReleaseDialogStep(says("第三話　關燈前", "使用 1 張車票開放這一話嗎？"), false, ok);
       },
       "ReqOpenStory/window_011/Btn_Release", 1, 0},
      {"event-end",
       [&] { return below->SimpleDialogStep(says("活動結束", "千瓦祭已經結束了。"), Type::NORMAL3); },
       "EventEndDialog/window_011/Btn_OK", 0, 0},
      {"card", [&] { return below->SimpleCardDialogStep(loader, 10000, 1, ok); },
       "CharaChange_Check/window_001/Btn_OK", 1, 0},
      {"poster", [&] { return below->SimplePosterDialogStep(loader, 1, ok); },
       "CharaChange_Check/window_001/Btn_OK", 1, 0},
      {"notice", [&] { return below->NormalDialogStep("確認", "已經送出了。"); }, "One_Btn/Btn_OK", 0, 0},
      {"delete",
       [&] {
         // With CHECK the dialog shows the pair of buttons under Two_Btn; the notice above,
         // without it, has One_Btn.
         return below->NormalDialogStep("刪除好友", "要把阮大海從名單上刪除嗎？",
                                        NormalDialogKinds::TYPE::CHECK);
       },
       "Two_Btn/Btn_Cancel", 0, 0},
      {"tick",
       [&] {
         // The bar in the text becomes a line break on the screen, so the words looked for have a
         // newline in its place.
         return below->CheckDialogStep("刪除帳號", "所有的進度都會消失，|而且無法復原。", "我了解，沒有關係",
                                       ok, "刪除", "取消", says("確認", "請先勾選方框。"));
       },
       "window_001/Btn_Cancel", 0, 0, "所有的進度都會消失，\n而且無法復原。"},
      {"rewards", [&] { return Rewards(below); }, "RewardList/Btn_OK", 0, 0},
      {"notices", [&] { return Notices(below); }, "window_037/Btn_OK", 0, 0},
  };
  for (const Case& one : cases) {
    yes = 0;
    Ask(one.ask(), [&] {
      journey.Shot(one.name);
      if (one.says) EXPECT_TRUE(IsWhole(one.says)) << one.name;
      journey.Tap(one.button);
    });
    EXPECT_EQ(yes, one.yesByTouch) << one.name;
    yes = 0;
    // The step from the first answer is used up, so ask is called again.
    Ask(one.ask(), [&] {
      journey.Back();
      // This tap must not count. For the question the back key gives 0 and the button may not make
      // it 1; the story, where the back key itself says yes, stays at 1 and does not reach 2.
      journey.Tap(one.button);  // the window is going: too late
    });
    EXPECT_EQ(yes, one.yesByBack) << one.name;
  }
}

TEST_F(DialogTest, TheBackKeyAsksBeforeTheGuideIsLeftAlone) {
  const Ref<FacialMessage> guide = FacialMessage::Create(201);
  // The window below is handed over here, and the back key opens its question on top of the talk.
  const Routine talk = guide->StartRoutine(guide->WaitPushAll(below));
  journey.Wait(0.5);
  journey.Back();
  journey.Wait(0.5);
  journey.Shot("quit");
  journey.Tap("dialog_base/basewin/Btn_Cancel");
  journey.Wait(0.5);
  EXPECT_TRUE(talk.IsRunning()) << "it goes on where it was";
  // Both pages are still to be tapped through, since the question did not end the talk.
  for (int page = 0; page < 2; ++page) {
    journey.Tap("UICanvas/BgButton", {0.1f, 0.9f});
    journey.Run(2);
  }
  EXPECT_FALSE(talk.IsRunning());
}

// What ends the session is told before any cover, and leads to the title.
TEST_F(DialogTest, ErrorsEndInTheTitle) {
  // Covers the screen first, so the dialog has to show above the cover.
  Ask(Root::Get()->TitleFadeOut(), [] {});
  for (int calls = 0; calls < 2; ++calls)  // that fail in one moment
    SceneBase::m_CurrentScene->StartRoutine(SceneBase::m_CurrentScene->ConnectErrorDialogStep());
  journey.Wait(0.5);
  journey.Shot("covered");
  // The second failure must not open another dialog over the first; a single OK has to be enough.
  EXPECT_EQ(scenes::All<SimpleDialog>().size(), 1u);
  journey.Tap("basewin/Btn_OK");
  WaitForPlatform();
}

TEST_F(DialogTest, MakesRoomForDownloads) {
  const auto begin = [this] {
    SceneBase::m_CurrentScene->StartRoutine(SceneBase::m_CurrentScene->NotEnoughCapacityDialogStep());
    journey.Wait(1);
  };
  Ask(Root::Get()->TitleFadeOut(), [] {});
  begin();
  journey.Shot("full");
  journey.Back();
  WaitForPlatform();
  // Leaving by the back key clears nothing.
  EXPECT_FALSE(assets::CachedBundles().empty());

  // The first round can clear everything it found. The second meets the folder written at the end
  // of the first, which cannot be deleted, and has to say so.
  for (const char* outcome : {"整理好了", "整理不掉"}) {
    begin();
    journey.Tap("CacheClear/Btn_OK");
    // Fewer than two and not none, because in the second round one folder stays for good.
    journey.WaitFor("the clearing", [] { return assets::CachedBundles().size() < 2; });
    // Written while the clearing is under way: a bundle that arrives in the meantime must not turn
    // the first outcome into a failure.
    files::Write(assets::CacheFolder() + "banner/data", "x");  // a screen behind goes on fetching
    journey.WaitForPart("One_Btn/Btn_OK");
    journey.Wait(0.5);
    journey.Shot("cleared");
    EXPECT_TRUE(IsWhole(outcome));
    journey.Tap("One_Btn/Btn_OK");
    WaitForPlatform();
    files::Write(assets::CacheFolder() + "a\\b/data", "x");  // a name that is never deleted
  }
}

TEST_F(DialogTest, PagesOfThePublisher) {
  const std::string folder = files::CacheFolder() + "pages/";
  files::Write(folder + "rates.html",
               "<html><body><h1>招募機率</h1><p>每一位團員都在等車。</p><ul><li>SSR 3%</li><li>SR 12%</li>"
               "<li>R 85%</li></ul></body></html>");
  // A second server, only for pages, with the folder above as its web root. It lives to the end of
  // the test, as the pages are fetched while their dialogs are open.
  const sample::Server publisher({.web = folder});
  // An ordinary function that returns the step of Drive, so page and the captures are used only
  // during the call and need not outlive it.
  const auto show = [&](const char* page) -> Step {
    const Ref<SimpleWebDialog> dialog = below->CreateSubScene<SimpleWebDialog>();
    dialog->SetTitle("機率");
    dialog->url = publisher.Address() + page;
    return Drive(below, dialog);
  };
  Ask(show("rates.html"), [&] {
    journey.Wait(0.5);
    journey.Shot("page");
    journey.Tap("Btn_OK");
  });
  // Created here and driven without the helper, so the test has to release it itself; the same
  // goes for the survey below.
  const Ref<NoticeDialog> details = below->CreateSubScene<NoticeDialog>();
  details->select_DummyType = Notice_Detail::DummyType::scout_detail_dummy;
  Ask(details->Drive(), [&] {
    journey.Shot("placeholder");
    journey.Back();
  });
  below->ReleaseSubScene(details);
  const Ref<NoticeWebViewDialog> survey = below->CreateSubScene<NoticeWebViewDialog>();
  survey->SetURL(publisher.Address() + "rates.html").SetTitle("問卷");
  Ask(survey->Drive(), [&] {
    journey.Wait(0.5);
    journey.Shot("survey");
    // The window leaves 30 free on either side of the 1334 wide screen, which makes 1274.
    EXPECT_EQ(survey->Need("UICanvas/Notice_Detail/window_011")->Width(), 1334 - 2 * 30);
    journey.Tap("Notice_Detail/Btn_Close");
  });
  below->ReleaseSubScene(survey);
  // No such page was written. The step is started directly, because the first thing to answer is
  // the message about the failure and not the page's own button.
  below->StartRoutine(show("none.html"));
  journey.WaitForPart("dialog_base/basewin/thissentence");
  journey.Wait(0.5);
  journey.Shot("missing");
  journey.Tap("UIO_Dialog/dialog_base/basewin/Btn_OK");
  WaitForPlatform();
}

}  // namespace
}  // namespace game
