// What a tester can do before the game has begun.
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/WebPages.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/player/LocalSave.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/title/FirstRunCards.h"
#include "game/title/Title.h"
#include "game/util/Clocks.h"
#include "game/util/DebugFlag.h"
#include "game/util/GameFiles.h"

namespace game {

// Runs in each SignInStep, after the configuration has been loaded. The buttons in the table are
// tied to values of m_TitleExec, and DebugStep turns such a value into an action.
void Title::DebugSetUp() {
  using enum TitleExec;
  constexpr std::pair<const char*, TitleExec> BUTTONS[] = {
      {"AccountResetButton", DEBUG_ACCOUNT_RESET}, {"TutorialEndButton", DEBUG_TUTORIAL_END},
      {"SoundTestButton", DEBUG_SOUND_TEST},       {"SpineDebugButton", DEBUG_SPINE},
      {"LoginResetButton", DEBUG_LOGIN_BONUS},     {"DebugMenuButton", DEBUG_DEBUG_MENU},
      {"DebugWebViewButton", DEBUG_WEB_VIEW},      {"OldAssetClearButton", DEBUG_OLD_ASSET_CLERA}};
  for (const auto& [name, exec] : BUTTONS) BindButton(m_DebugObj, name, m_TitleExec, exec);
  // This button has a switch of its own. Since it lies inside the panel, it is seen only when the
  // panel is shown as well.
  m_DebugObj->Need("AccountResetButton")->SetActive(ConstData::AppMode_AccountReset());
  m_DebugObj->Need<UIOCommonButton>("DebugHideButton")->SetOnClick([this] {
    DebugFlag::On(DebugFlag::Type::HIDE_DEBUG);
    m_DebugObj->SetActive(false);
  });
  m_DebugOnButton->SetOnClick([this] {
    DebugFlag::Off(DebugFlag::Type::HIDE_DEBUG);
    m_DebugObj->SetActive(true);
  });
  // Set from the mode alone, so the panel is back after a new sign-in even if the tester had
  // hidden it.
  m_DebugObj->SetActive(ConstData::AppMode_DebugOn());
  m_DebugOnButton->GetNode()->SetActive(ConstData::AppMode_DebugOn());
}

Step Title::DebugStep(TitleExec exec) {
  switch (exec) {
    case TitleExec::DEBUG_ACCOUNT_RESET:
      return AccountReset();
    case TitleExec::DEBUG_TUTORIAL_END:
      return DebugTutorialEnd();
    case TitleExec::DEBUG_SOUND_TEST:
      return DriveSubScene("DebugSound");
    case TitleExec::DEBUG_SPINE:
      return DriveSubScene("DebugSpine");
    case TitleExec::DEBUG_LOGIN_BONUS:
      return LoginBonusReset();
    case TitleExec::DEBUG_DEBUG_MENU:
      return DebugMenu();
    case TitleExec::DEBUG_WEB_VIEW:
      return WebViewTestStep();
    case TitleExec::DEBUG_OLD_ASSET_CLERA:
      return OldAssetClear();
    // These three are no debug actions and yield an empty Step. The switch has no default, so a
    // compiler can warn when a new value is left out.
    case TitleExec::NONE:
    case TitleExec::START:
    case TitleExec::MENU:
      break;
  }
  return {};
}

Step Title::Tell(std::string text) {
  return DialogStep(ConstText::DialogText(STR_TABLE::SYS_HEADING_CHECK(), std::string_view(text)));
}

// What the old player has seen and chosen on this device.
static void ForgetChoices() {
  LocalSave::ResetShopCheckFlag();
  LocalSave::ResetScoutCheckFlag();
  LocalSave::ResetTempAvatarCheckFlag();
  LocalSave::ResetTempAvatarDeckInfo();
  LocalSave::ResetAvatarForceCancelFlags();
  LocalSave::ResetAvatarForceCancelFlagsInFreePractice();
  LocalSave::ResetTempAvatarFreePracticeDeckInfo();
  UserData* user = UserData::Get();
  // The information is reset in memory and then saved. Without the save, the old choices would
  // still be in the file.
  user->campaignlink_info.InitSkip();
  LocalSave::SaveCampaignLinkSkipInfo();
  user->tradegoodsopen_info.InitOpen();
  LocalSave::SaveLimitedTradeGoodsOpenInfo();
}

Step Title::AccountReset() {
  // The callback sets this flag through a reference. That holds because the coroutine waits for
  // Ask to end, so the flag outlives the dialog. The other questions here work the same way.
  bool isSure = false;
  co_await Ask(
      "刪除帳號資料。|請注意，|如未設定好資料轉移的情況下|可能會無法再次以相同帳號進行遊戲。||"
      "確定要刪除帳號資料嗎？",
      [&isSure] { isSure = true; });
  if (!isSure) co_return;
  Util::RemovePersistentFile();
  ForgetChoices();
  Util::ResetLocalTime();
  // The account in memory has to go before LoginStep, which creates a new one only when it finds
  // no id.
  UserData::Get()->InitAccount();
  UpdateShowID();
  co_await LoginStep();
  Root::Get()->SetConnectingEffect(false);
  co_await Tell("已刪除帳號資料。");
}

Step Title::OldAssetClear() {
  bool isSure = false;
  co_await Ask("是否要刪除已刪除的快取檔案的旗標？", [&isSure] { isSure = true; });
  if (!isSure) co_return;
  // TitleMenuWindow::CheckOldAssetVersion passes over the cleaning while this mark exists. With
  // the mark gone, its next run looks for old files again.
  Util::RemoveGameFile(Util::CURRENT_BUILD_MARK);
  co_await Tell("下次登入時|將刪除所有快取檔案。");
}

Step Title::DebugTutorialEnd() {
  constexpr int MONTH = 1, DAY = 1;
  UserData* user = UserData::Get();
  DBConnect* connect = DBConnect::Get();
  if (user->m_TutorialStep >= Tutorial::Step::END) {
    co_await Tell("新手教學已結束");
    co_return;
  }
  bool isSure = false;
  co_await Ask("將結束新手教學", [&isSure] { isSure = true; });
  if (!isSure) co_return;

  // Logging in first brings the tutorial step up to date with the server, and the work below
  // depends on that step.
  co_await LoginStep();
  // Kept as a copy, so the calls below go by where the player stood before anything was skipped.
  const int step = user->m_TutorialStep;
  Root::Get()->SetConnectingEffect(true);
  // A player who has not passed the name entry gets the default names and birthday. They are set
  // here and sent to the server with the same values.
  if (step <= Tutorial::Step::NAME_ENTRY) {
    user->user_name = STR_TABLE::NAMEENT_DEF_USER();
    user->heroine_surname = STR_TABLE::NAMEENT_DEF_HRN_LAST();
    user->heroine_name = STR_TABLE::NAMEENT_DEF_HRN_FIRST();
    // Month and day share one number: January 1 gives 1 * 100 + 1 = 101, and December 31 would
    // give 1231.
    user->birthday = MONTH * 100 + DAY;
    co_await Checked(connect->TutorialSetUserHeroineName(user->user_name, user->heroine_surname,
                                                         user->heroine_name, MONTH, DAY,
                                                         Tutorial::CHANNEL_MAIN, Tutorial::Step::STORY_1));
  }
  co_await PushFirstRunCards(step);
  co_await Checked(connect->SetTutorialStep(Tutorial::CHANNEL_MAIN, Tutorial::Step::END));
  // The second login reads the account back, so UserData shows what the server now holds.
  co_await LoginStep();
  co_await Tell("新手教學結束");
}

Step Title::LoginBonusReset() {
  // Login needs an id. LoginStep is not used here because it would create an account instead of
  // reporting that there is none.
  if (UserData::Get()->m_UUID.empty()) {
    co_await Tell("無法設定使用者。");
    co_return;
  }
  co_await Login();
  DBConnect* connect = DBConnect::Get();
  // The call does not go through Checked, so a refusal reaches the test below and is told to the
  // tester.
  co_await Connecting(connect->DebugResetLoginBonus());
  co_await Tell(connect->IsCompleted() ? "已重置登入獎勵。" : "無法重置登入獎勵。");
}

Step Title::DebugMenu() {
  co_await Root::Get()->TitleFadeOut();
  co_await DriveSubScene("DebugMenuTitle");
  UpdateShowID();  // it may have read another account
  co_await Root::Get()->FadeIn();
}

// The logos' canvas is the page's ground; a tap on its margin ends the test.
Step Title::WebViewTestStep() {
  // The page keeps 100 clear on all four sides, which leaves room for the tap that closes it.
  constexpr int MARGIN = 100;
  for (const Ref<Node>& logo : {m_LogoCationBaseObj, m_LogoTitleBaseObj, m_LogoBrenmarkBaseObj})
    logo->SetActive(false);
  m_LogoCanvasObj->SetActive(true);
  // Cleared before the wait. A skip left over from the real logos would otherwise close the page
  // at once.
  m_IsLogoSkipped = false;
  m_LogoSkipButton->SetOnClick([this] { m_IsLogoSkipped = true; });
  co_await Util::CreateWebView3(ConstData::webServer + "web/official", MARGIN, MARGIN, MARGIN, MARGIN);
  co_await Until([this] { return m_IsLogoSkipped; });
  Util::ReleaseWebView();
  // An error of the test page must not be taken for one of the next page.
  Util::WebViewErr = 0;
  m_LogoCanvasObj->SetActive(false);
}

}  // namespace game
