/*
 * Puts parts of the tester's state back so that a feature can be tried again, and tries out the
 * sign-in and review services of phones. Resets on the server go through ResetStep, which waits
 * for the call and reports how it went; marks that are kept on the device involve both LocalSave
 * and UserData. The two link steps preset a static result, run the link and leave the wording to
 * TellLinkResult. Most steps end in a Tell dialog.
 */
#include "engine/assets/Assets.h"
#include "game/debug/data/EditorLists.h"
#include "game/debug/menu/DebugMenu.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/LocalSave.h"
#include "game/player/StoreReview.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/publisher/GameServices.h"
#include "game/server/DBConnect.h"
#include "game/util/Clocks.h"

namespace game {

// --- To try a feature again ---

Step DebugMenu::ResetStep(Step call, std::string what) {
  // The outcome goes into the dialog and nowhere else, so a caller cannot tell a refused reset
  // from a completed one. Either sentence takes the name in place of {0}, as in "已重置交換所的商品數。".
  const bool isDone = co_await Completes(std::move(call));
  co_await Tell("確認", {Format(isDone ? "已重置{0}。" : "無法重置{0}。", what)});
}

Step DebugMenu::DebugResetTradedGoodsCount() {
  co_await ResetStep(DBConnect::Get()->DebugResetTradedGoodsCount(), "交換所的商品數");
  // Runs after a failed reset too, since ResetStep does not report failure to its caller.
  co_await CheckTradeShop();
}

Step DebugMenu::DebugResetShopCheckFlag() {
  LocalSave::ResetShopCheckFlag();
  UserData::Get()->LoadShopCheckFlag();  // or the next save would bring the marks back
  co_await Tell("確認", {"ショップの既読をリセットしました。"});
}

Step DebugMenu::BigbannerResetStep() {
  // Declining ends the step before either the skip info or isEndBigBanner has been touched.
  if (!co_await Ask({"即將把設定為非顯示的BigBanner", "更改為顯示。", "是否同意？"}, "BigBanner再次顯示",
                    "ＯＫ", "取消"))
    co_return;
  UserData::Get()->bigbanner_info.InitSkip();
  LocalSave::SaveBigBannerSkipInfo();
  UserData::Get()->isEndBigBanner = false;
  co_await Tell("確認", {"BigBanner的非顯示設定", "已重置。"});
}

// As if others had played the tester's card yesterday.
Step DebugMenu::DebugReceiveFriendIncentive() {
  OpenPanel("FriendIncentiveTest");
  const Ref<DigitPicker> friends = m_Panel->Need<DigitPicker>("Window/Friend");
  const Ref<DigitPicker> others = m_Panel->Need<DigitPicker>("Window/NonFriend");
  // The rank depends on the friends alone, which is why the picker for the others gets no
  // callback.
  const auto showRank = [this](std::int64_t count) {
    SetText("Window/BonusRank/Text",
            Format("ボーナスランク : {0}", EditorLists::BonusRankLabel(ClampToInt(count))));
  };
  friends->SetWheels(0, showRank);
  others->SetWheels(0);
  // Fills the rank line for 0 friends at once, without relying on a first turn of the wheels.
  showRank(0);
  BindRequest("Window/CancelButton", Request::BACK);
  BindRequest("Window/OKButton", Request::OK);
  if (co_await NextRequest() == Request::BACK) co_return;

  ClosePanel();
  // One day before the present Japanese time, as Unix time narrowed to int. The same moment fills
  // both of the date arguments below.
  const int yesterday = ClampToInt(Util::GetUnixTime(Util::JapaneseDate().datetime) - Date::DAY);
  const bool isDone = co_await Completes(DBConnect::Get()->DebugChangePrevSupportInfo(
      ClampToInt(friends->Value()), ClampToInt(others->Value()), yesterday, yesterday));
  co_await Tell("確認", isDone ? Lines{"申請成功。", "回到主頁即可領取友情Bonus。"} : Lines{"申請失敗。"});
}

// Empties the asset cache.
Step DebugMenu::SetAssetBundle() {
  // No coroutine but an ordinary function: the deleting happens during the call itself, and what
  // the caller awaits is just the dialog.
  LogInfo("cachePath : {0}", assets::CacheFolder());
  const Lines bundles = assets::CachedBundles();
  if (bundles.empty()) return Tell("結束", {"找不到指定檔案。"});
  for (const std::string& name : bundles) {
    LogInfo("sub : {0}", name);
    // The first bundle that cannot be cleared ends the loop. If the second of three fails, the
    // first is already gone and the third stays in the cache.
    if (!assets::ClearBundle(name)) return Tell("失敗", {"未成功刪除指定檔案。"});
  }
  return Tell("成功", {"已成功刪除指定檔案。"});
}

// --- The services of phones. With nobody signed in, a link leaves the result as it was ---

Step DebugMenu::GooglePlayGameLinkStep() {
  // The result is static and outlives the step, so without this preset a success from an earlier
  // attempt could be reported again.
  GooglePlayGameIF::m_Result = GameServiceResult::AUTHENTICATE_FAILED;
  co_await GooglePlayGameIF::GooglePlayGameLink(false);
  co_await TellLinkResult(GooglePlayGameIF::m_Result, "GooglePlayGame", "");
}

Step DebugMenu::GooglePlayGameSignoutStep() {
  co_await GooglePlayGameIF::SignOut();
  co_await Tell("登出", {"已登出GooglePlayGame。"});
}

Step DebugMenu::GameCenterLinkStep() {
  GameCenterIF::m_Result = GameServiceResult::AUTHENTICATE_FAILED;
  co_await GameCenterIF::GameCenterLink(false);
  co_await TellLinkResult(GameCenterIF::m_Result, "GameCenter", GameCenterIF::m_userName);
}

// The user name appears in the message of success alone; an empty one simply leaves the end of
// that sentence blank.
Step DebugMenu::TellLinkResult(GameServiceResult result, std::string service, std::string user) {
  switch (result) {
    case GameServiceResult::SUCCEEDED:
      return Tell("成功", {Format("已綁定{0}登錄。{1}", service, user)});
    case GameServiceResult::TRANSACTION_ERROR:
      return Tell("網路發生錯誤", {"請稍後再嘗試。"});
    case GameServiceResult::AUTHENTICATE_FAILED:
      return Tell("錯誤", {service + "登錄取消或錯誤"});
    case GameServiceResult::CONNECTION_ERROR:
      return Tell("網路發生錯誤", {"無法連線。"});
    default:
      return Tell("網路發生錯誤", {Format("綁定{0}登錄失敗。", service)});
  }
}

Step DebugMenu::StoreReviewStep() {
  UserData& user = *UserData::Get();
  if (!Tutorial::SealSaveReviewDate()) {
    if (!co_await Completes(Connecting(DBConnect::Get()->GetReviewInfo()))) co_await ConnectErrorDialogStep();
    user.LoadStoreReviewInfoDB(DBConnect::Get()->m_ResponseJson);
    // A missing date is no error: the dialog is skipped and the request below still follows.
    if (const std::optional<Date> last = user.GetStoreReviewLastCalledDate())
      co_await Tell(MasterData::Texts().common_confirmation(),
                    {"レビュー誘導の最終呼び出し日時：", last->ToString()});
  }
  bool hasFailed = false;
  // The callback writes to a local of this coroutine by reference, so it must not be called after
  // the step has ended. The flag is read once the request has been awaited.
  co_await Util::RequestStoreReview(Util::StoreReviewType::NONE, [&hasFailed] { hasFailed = true; });
  if (hasFailed) co_await ConnectErrorDialogStep();
}

}  // namespace game
