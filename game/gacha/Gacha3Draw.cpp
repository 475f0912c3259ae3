/*
 * Carries a draw from the tap on a goods button through the server call to the updated player
 * data. PlayCommandStep refreshes the list, asks for consent and hands over to PlayStep, which
 * repeats call, show and result while gachaReplay_ is set. GachaReady makes the call and copies
 * balances, items and cards out of the reply. The lists it fills are members that the show and the
 * result dialog read afterwards, so BeginDraw has to empty them before each call. gachaResult_
 * tells PlayStep whether the screen must be opened anew.
 */
#include "game/assets/SvrAssetManager.h"
#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/gacha/Gacha3.h"
#include "game/gacha/data/MGachaOmake.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/GachaList.h"
#include "game/player/HaveCard.h"
#include "game/player/NowSubscriptionList.h"
#include "game/player/UserData.h"
#include "game/publisher/ThirdPartyEventHandler.h"
#include "game/server/ReplyLists.h"

namespace game {

using namespace recruit;

namespace {

// Buying the goods puts others on offer.
bool LeadsOn(const MGachaGoods::One& goods) {
  const MasterData& tables = *MasterData::Get();
  return tables.mGachaGoods->KeyCheck(goods.goods_id) || tables.mGachaCase->StepCacha(goods.gacha_id);
}

bool HasBonusAhead(const MGachaGoods::One& goods) {
  const MasterData& tables = *MasterData::Get();
  // With a last step of 5, a player at step 2 still has a bonus ahead and one at step 5 has none.
  // Without the bonus table the answer is false.
  return tables.mGachaOmake && UserData::Get()->GetGachaOmakeStep(goods.goods_id) <
                                   tables.mGachaOmake->GetLastStep(goods.goods_id, *tables.mGachaGoods);
}

}  // namespace

// --- From the tap to the result ---

Step Gacha3::PlayCommandStep() {
  if (!co_await TakeTodaysSelection()) co_return;
  // Looked up only after the refresh, which can change both the selection and the list. If the
  // goods are gone, the tap does nothing.
  const Row<Goods> goods = FindGoods(selectGachaGoodsID_);
  if (!goods) co_return;
  co_await CheckSubscriptionVersion(goods);
  TutorialBeforePlayGacha();
  backGroundObj->SetActive(true);
  m_Common->SetCommonActive(false);
  const bool isOk = co_await ConfirmDialogStep();
  m_Common->SetCommonActive(true);
  // Checked a second time because the confirmation dialog can stay open for long.
  co_await CheckSubscriptionVersion(goods);
  if (isOk) {
    m_Common->SetCommonActive(false);
    co_await PlayStep();
  }
  backGroundObj->SetActive(false);
  UpdateGachaGoodsButtonGachaGoodsIDs();  // the player may have been to the shop
  CheckTutorialQuitGacha();
}

// False when the case has left the list since yesterday.
StepOf<bool> Gacha3::TakeTodaysSelection() {
  const int tapped = CaseOnShow();
  co_await FollowTheDay();
  // If the refresh brings another case to the front, the tap was meant for the old one. The player
  // has to tap again rather than buy what has taken its place.
  if (CaseOnShow() != tapped) co_return false;
  TakeSelection();
  co_return true;
}

// At five the free draws come back, however long the list has been open.
Step Gacha3::FollowTheDay() {
  // Pass data that is still loaded stands for a current list, so both calls are skipped.
  if (isTutorialGachaMode_ || UserData::Get()->m_IsLoadSubscInfo()) co_return;
  co_await Connecting(GetGachaList({}));
  // The day is known by the passes, and the list may come without them.
  if (!UserData::Get()->m_IsLoadSubscInfo())
    co_await Connecting(UserData::Get()->nowSubscriptionList->Connect());
  UpdateGachaIDAndGoods();
}

Step Gacha3::PlayStep() {
  do {
    // Read before the call, since the reply overwrites the points; CheckCeilScoutPt needs the old
    // value after the show.
    const int beforeScoutPt = HeldPoints(selectGachaID_);
    // Cleared in each round: ResultStep sets it again only when the player asks for more and
    // confirms, and otherwise the loop ends.
    gachaReplay_ = false;
    // The goods are looked up by id in every round, because ResultStep may have moved the
    // selection to other goods.
    co_await CheckSubscriptionVersion(FindGoods(selectGachaGoodsID_));
    co_await ChooseBenefit(FindGoods(selectGachaGoodsID_));
    co_await GachaReady();
    // OutOfDateStep sets FAILED. The list is stale then, so the screen is opened anew and there is
    // no show.
    if (gachaResult_ == GachaResult::FAILED) co_return OpenAnew();
    UpdateDiaDisp();
    co_await GachaOutEffect(false);
    if (selectGachaGoodsID_ == DailyScout::NORMALSCOUT) {
      // The list is rebuilt and returns to the same case, so the sound for a change of index is
      // muted until the round is over.
      isIndexChangeSoundFlag = false;
      jumpGachaId = selectGachaID_;
      UpdateGachaIDAndGoods(selectGachaID_);
    } else if (!isTutorialGachaMode_) {
      UpdateGachaGoodsButtonGachaGoodsIDs();
    }
    co_await CheckCeilScoutPt(selectGachaID_, beforeScoutPt);
    co_await ResultStep();
    isIndexChangeSoundFlag = true;
  } while (gachaReplay_);
  UpdateGachaIDAndGoods();
}

Step Gacha3::ChooseBenefit(Row<Goods> goods) {
  constexpr int DRAW_BENEFIT = 2;
  // Both ids start at 0, so a draw the pass does not cover is sent without a benefit and
  // GachaReady books none.
  selectSubscId = benefit = 0;
  if (!PassPaysFor(*goods)) co_return;
  benefit = UserData::Get()->nowSubscriptionList->GetBenefitId(DRAW_BENEFIT, selectSubscId);
  // selectSubscId was handed over as 0, so both ids must come back as at least 1 to name a usable
  // benefit.
  if (benefit < 1 || selectSubscId < 1) co_await PassErrorStep();
}

// --- The call ---

void Gacha3::BeginDraw() {
  m_GachaSvrAssetMgr->ErrorAddressClear();
  // Success is assumed until OutOfDateStep says otherwise. start_blooming must be emptied as well,
  // because TakeCards keeps the first value it finds there.
  gachaResult_ = GachaResult::SUCCESSED;
  resultCards_.clear();
  GetGachaLists.clear();
  bloomingDialog.Clear();
  start_blooming.Clear();
}

Step Gacha3::GachaReady() {
  BeginDraw();
  if (isTutorialGachaMode_) co_return co_await TutorialDrawStep();
  const Row<Goods> goods = FindGoods(selectGachaGoodsID_);
  DBConnect* connect = DBConnect::Get();
  co_await Connecting(connect->RunGacha(goods->goods_id, SvrUnixTime, selectSubscId, benefit, 1));
  if (!connect->IsCompleted()) co_return co_await DrawFailedStep(goods);

  UserData* user = UserData::Get();
  const JSON2Object reply = connect->m_ResponseJson;
  ThirdPartyEventHandler::GachaResult(goods->gacha_id, goods->lot_count, goods->price_rm, goods->price_mc,
                                      goods->price_fp);
  TakeReply(reply);
  TakePurse(reply);
  SetGachaResult(reply, true);
  ReportBlooms(reply, false);
  for (const JSON2Object& one : ReadObjects(reply, "cmus"))
    user->SetCharaComuPt(one.getInt("crid"), one.getInt("cmu"));
  for (const JSON2Object& one : ReadObjects(reply, "itemaddups"))
    user->SetTotalItem(one.getInt("id"), one.getInt("addup"));
  // The benefit is booked only after a successful reply, so a failed draw does not use it up.
  if (benefit > 0) user->nowSubscriptionList->AddItem(selectSubscId, benefit, 1);
  co_await CountDraw(goods);
}

Step Gacha3::DrawFailedStep(Row<Goods> goods) {
  using Code = DBConnect::ResultCode;
  // This may be null; the unmet condition then gets the general error dialog at the end.
  const Row<Goods> required = FindGoods(goods->require_gacha_goods_id);
  switch (DBConnect::Get()->m_ResultCode) {
    case Code::SubscErrGacha:
      return ConnectErrorDialogStep(
          DialogText(STR_TABLE::LP_ERR_DIALOG_TITLE(),
                     Lines{STR_TABLE::LP_ERR_DIALOG_TXT_1(), STR_TABLE::LP_ERR_DIALOG_TXT_2()}));
    case Code::InvalidSubscriptionVersionBenefit:
      return PassErrorStep();
    case Code::NotMatchRequireGachaGoodsCondition:
      if (required && required->is_daily_reset) return OutOfDateStep();  // a new day has begun
      break;
    case Code::UpdateRequired:
    case Code::NotMatchSellTimeCondition:
      return OutOfDateStep();
  }
  return ConnectErrorDialogStep(DBConnect::Get());
}

Step Gacha3::OutOfDateStep() {
  // This is a plain function that returns a Step, so the mark is set at the call itself, before
  // the notice is awaited.
  gachaResult_ = GachaResult::FAILED;
  return NoticeStep(MasterData::Texts().impossible_time_scout());
}

// A fresh list has counted the draw already. The player has paid, so the show goes on without one, too.
Step Gacha3::CountDraw(Row<Goods> goods) {
  DBConnect* connect = DBConnect::Get();
  // A new list is fetched only when the draw can change the bonus step or what is on offer.
  // Otherwise, or if the fetch fails, the draw is counted locally; doing both would count it
  // twice.
  const bool needsList = HasBonusAhead(*goods) || LeadsOn(*goods);
  if (needsList) co_await Connecting(connect->GetGachaGoodsList(0));
  if (needsList && connect->IsCompleted()) {
    LoadGachaListDB(connect->m_ResponseJson);
  } else {
    UserData::Get()->UpdateEnableGachaGoods(goods->goods_id);
    UserData::Get()->AddGachaInfo(goods->goods_id);
  }
}

// --- The reply ---

void Gacha3::TakeReply(const JSON2Object& reply) {
  SendAchievement(reply, true);  // its notices wait for the result
  isHistoryLock = false;
  UserData::Get()->SetMoney(reply.getInt("mny"));
}

// Kept apart from TakeReply because a point exchange calls only that one and leaves these three
// balances as they are.
void Gacha3::TakePurse(const JSON2Object& reply) {
  UserData* user = UserData::Get();
  user->SetPayment(reply.getInt("pgem"));
  user->SetMc(reply.getInt("fgem"));
  user->SetFriendPoint(reply.getInt("frpt"));
}

void Gacha3::TakeItems(const JSON2Object& reply) {
  for (const JSON2Object& item : ReadObjects(reply, "items"))
    UserData::Get()->SetItem(item.getInt("id"), item.getInt("qty"));
}

void Gacha3::SetGachaResult(const JSON2Object& obj, bool takesMoney) {
  TakeItems(obj);
  // The list must be filled before TakeCards and MarkBeyondBloom, which both add their marks to
  // it. resultCards_ is derived last so that it includes them.
  GetGachaLists = ReadDropList(obj, takesMoney);
  // Items continue the numbering of the bloomed cards: after two cards with 0 and 1, the first
  // item gets 2.
  int index = TakeCards(obj);
  for (const JSON2Object& item : ReadObjects(obj, "limitOverItems"))
    bloomingDialog.addItem(item.getInt("id"), item.getInt("qty"), index++);
  for (const JSON2Object& card : ReadObjects(obj, "limitOverItemInfos"))
    MarkBeyondBloom(GetGachaLists, card.getInt("cdid"));
  for (const JSON2Object& points : ReadObjects(obj, "ceilpts"))
    UserData::Get()->SetInfoCeilpts(points.getInt("pt"), points.getInt("gchid"));
  resultCards_ = ResultCardsOf(GetGachaLists);
}

int Gacha3::TakeCards(const JSON2Object& reply) {
  int bloomed = 0;
  for (const JSON2Object& one : ReadObjects(reply, "limitOverList")) {
    const int slot = one.getInt("slid"), card_id = one.getInt("cdid");
    const int before = one.getInt("bflmov"), after = one.getInt("aflmov");
    // A card drawn twice keeps its first value: with 1 to 2 and then 2 to 3 in one reply, 1 stays
    // as the level before the draw.
    start_blooming.PutIfAbsent(card_id, before);
    CountBlooms(GetGachaLists, card_id, before, after, one.getInt("new") == 1);
    // The card is given before GetHave asks for the slot, as a new card would not be found there
    // yet.
    GiveCard(slot, card_id, after);
    const std::shared_ptr<HaveCard> card = UserData::Get()->GetHave(slot);
    // Only cards that gained a bloom are listed, and the counter rises only for them, so the
    // numbering has no gaps.
    if (card && after > before) bloomingDialog.addCard(card, before, bloomed++);
  }
  return bloomed;
}

void Gacha3::GiveCard(int slot, int card_id, int blooms) {
  UserData::Get()->GetCard(slot, card_id);
  if (const std::shared_ptr<HaveCard> card = UserData::Get()->GetHave(slot)) card->SetLimitOver(blooms);
}

void Gacha3::ReportBlooms(const JSON2Object& reply, bool onlyFirst) {
  for (const JSON2Object& one : ReadObjects(reply, "limitOverList")) {
    ThirdPartyEventHandler::KakuseiSSRLevelCheck(RarityOf(one.getInt("cdid")), one.getInt("bflmov"),
                                                 one.getInt("aflmov"));
    if (onlyFirst) return;
  }
}

}  // namespace game
