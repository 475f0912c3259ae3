/*
 * Runs the screen's main loop. GachaSelectStep looks in each frame for a command in
 * gachaSelectExec_, left there by a button, a swipe, the timer or the header, has ExecStep carry
 * it out to its end and then clears it. Between commands it follows the banners to the case on
 * show. The loop ends on BACK or once m_CommonStatus is above 0; OpenAnew uses that status to ask
 * for the screen to be opened again.
 */
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/gacha/Gacha3.h"
#include "game/gacha/GachaBonusListDialog.h"
#include "game/gacha/data/MGachaOmake.h"
#include "game/home/NoticeDialog.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/UserData.h"
#include "game/shop/MonthlyPassUtils.h"
#include "game/ui/NumberScroll.h"
#include "game/ui/SimpleWebDialog.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"
#include "game/util/ScreenPoints.h"

namespace game {

using namespace recruit;

// A command that comes while another one runs is lost.
Step Gacha3::GachaSelectStep() {
  co_await EnterStep();
  isIndexChangeSoundFlag = true;
  for (int visited = CaseOnShow();; co_await NextFrame()) {
    // In the first run the header is not asked, so it can't send the player back or to the shop;
    // only the escape key is answered.
    if (!isTutorialGachaMode_) {
      AskHeader();
    } else if (Util::IsPressEscape()) {
      co_await AppExitDialogStep();
    }
    if (gachaSelectExec_ == GachaSelectExec::BACK) break;
    if (gachaSelectExec_ != GachaSelectExec::NONE) {
      co_await ExecStep(gachaSelectExec_);
      gachaSelectExec_ = GachaSelectExec::NONE;
    }
    UpdateIndex();
    // Checked after the command, which may itself have set the status.
    if (m_CommonStatus > 0) break;
    // Waits until the banners have come to rest, so gliding past several cases calls FollowTheDay
    // once, for the last of them.
    if (CaseOnShow() == visited || !BannerScrollRectEx->HasArrived()) continue;
    co_await FollowTheDay();
    // Read again, as the case on show may have changed during the step.
    visited = CaseOnShow();
  }
  isIndexChangeSoundFlag = false;
}

Step Gacha3::EnterStep() {
  // Brings the texts in line with the banner list before the fade makes them visible.
  UpdateIndex();
  co_await Root::Get()->FadeIn();
  co_await FadesAnimWait("In");
  co_await GachaConvDialog();
  if (isTutorialGachaMode_) {
    co_await NextFrame();
    SetTutorialMode();
  }
  // Taken last, so that the time spent on fades and dialogs is not counted as part of the loop.
  SvrUnixTime = Util::SvrDate().GetUnixTime();
  m_SubscVersion = MonthlyPassUtils::GetValidVerisonID();
}

void Gacha3::AskHeader() {
  if (!ProcCommon() || m_CommonStatus >= 1) return;
  if (m_CommonLocalState == Common::LocalState::DIA_SHOP) gachaSelectExec_ = GachaSelectExec::ADD_DIA;
  if (m_CommonLocalState != Common::LocalState::BACK) return;
  m_Common->InitPushState();
  gachaSelectExec_ = GachaSelectExec::BACK;
}

// Hands the step back for the loop to await. Commands without a step of their own give an empty
// one.
Step Gacha3::ExecStep(GachaSelectExec exec) {
  using enum GachaSelectExec;
  switch (exec) {
    case ADD_DIA:
      return JewelShopStep();
    case HISTORY:
      return GachaHistoryStep();
    case DETAIL:
      return DetailStep();
    case BONUS_LIST:
      return BonusListStep();
    case RATIO:
      return RatioStep();
    case TOKUTEISHOUTORIHIKI:
      PlaySe(Se::CHOICE);
      return SelectLawStep();
    case PLAY_TICKET:
      return TicketStep();
    case PLAY:
      return PlayCommandStep();
    case MOVIE:
      return GachaMovieStep();
    case POINT:
      return PointStep();
    case BIRTHDAY_POINT:
      return BirthdayPointStep();
    case RIGHT_BG_IMAGE:
    case LEFT_BG_IMAGE:
      // Only notes the direction. The fade runs as a routine of its own, so the loop stays free
      // for other commands meanwhile.
      SetBackScroll(exec == LEFT_BG_IMAGE ? BuckScroll::LEFT_START : BuckScroll::RIGHT_START);
      break;
    case NONE:
    case BACK:
      break;
  }
  return {};
}

Step Gacha3::JewelShopStep() {
  SetDailyFreeAnim(false);
  co_await BuyDialog();
  // Renews the amounts after the purchase, keeps the player on the same case and sets the daily
  // marks going again.
  UpdateGachaIDAndGoods();
}

Step Gacha3::GachaHistoryStep() {
  PlaySe(Se::CHOICE);
  blurCamera_->SetActive(true);
  PlaySe(Se::MENU);
  // The rows are fetched once and shown again on later visits, until isHistoryLock is cleared.
  if (!isHistoryLock) {
    DBConnect* connect = DBConnect::Get();
    connect->ReceiveGachaHistory(co_await Checked(Connecting(connect->GetGachaHistorys())));
    gachaHistory->SetHistoryDrop(*connect->gachaHistorys);
    isHistoryLock = true;
  }
  co_await gachaHistory->SetWindowInAnim();
  co_await gachaHistory->WaitForClose();
  PlaySe(Se::CHOICE);
  blurCamera_->SetActive(false);
  co_await gachaHistory->SetWindowOutAnim();
}

// The page of the case's first goods speaks for all of them.
Step Gacha3::DetailStep() {
  TakeSelection();
  const Row<Goods> first = MasterData::Get()->mGachaGoods->GetOne(selectGachaID_);
  if (!first) co_return;
  const Ref<NoticeDialog> page = CreateSubScene<NoticeDialog>();
  page->SetWebUrl(first->InfoURL(MasterData::Texts().gacha_info_url_release()));
  co_await DriveSubScene(page);
}

Step Gacha3::BonusListStep() {
  PlaySe(Se::CHOICE);
  const MasterData& tables = *MasterData::Get();
  if (!tables.mGachaOmake || tables.mGachaOmake->GetByGachaCase(CaseOnShow(), *tables.mGachaGoods).empty())
    co_return;
  const Ref<GachaBonusListDialog> list = CreateSubScene<GachaBonusListDialog>();
  // A count of 0, although the table had entries just before, is treated as an offer out of date:
  // the unused dialog is released, the player is told, and the screen opens anew.
  if (list->SetGachaCase(CaseOnShow()) > 0) co_return co_await DriveSubScene(list);
  ReleaseSubScene(list);
  co_await NoticeStep(STR_TABLE::CONNECT_ERROR_DATE_UPDATE());
  OpenAnew();
}

Step Gacha3::RatioStep() {
  PlaySe(Se::CHOICE);
  const Row<MGachaCase::One> row = FindCase(CaseOnShow());
  if (!row) co_return;
  blurCamera_->SetActive(true);
  PlaySe(Se::OPEN);
  const Ref<SimpleWebDialog> page = CreateSubScene<SimpleWebDialog>();
  page->SetTitle(STR_TABLE::GACHA_OFFER_RATIO());
  page->url = ConstData::webServer + "php/" + row->rate_webpage;
  // Some pages serve several cases and need to be told which: for case 12, "?gacha_id=12" is
  // added.
  if (row->webpage_send_gacha_id > 0) page->url += Format("?gacha_id={0}", row->id);
  co_await DriveSubScene(page);
  blurCamera_->SetActive(false);
}

Step Gacha3::NoticeStep(std::string text) {
  return SimpleDialogStep(DialogText(MasterData::Texts().common_confirmation(), text));
}

// Only sets the status. The running command must still return before the loop sees it and ends, so
// callers should do nothing more after this.
void Gacha3::OpenAnew() {
  m_CommonStatus = Common::Status::JUMP_GACHA;
  m_Common->SetCommonActive(true);
}

}  // namespace game
