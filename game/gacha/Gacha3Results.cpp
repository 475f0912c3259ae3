/*
 * Plays the animation for a finished draw and then shows its result. GachaOutEffect chooses
 * between the bus followed by the reveal and the reveal alone, both fed from resultCards_.
 * ResultStep and ResultPointStep then take the dialog through OpenResult, RunResult and
 * CloseResult, while cardImg holds its icons, index for index with resultCards_. A wish for
 * another draw is only confirmed here and passed on in gachaReplay_; PlayStep makes the draw.
 */
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/card/data/CardRarity.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/gacha/Gacha3.h"
#include "game/gacha/data/MGachaOmake.h"
#include "game/gacha/effect/DrawGachaEffect.h"
#include "game/gacha/effect/GachaEffect.h"
#include "game/gacha/effect/GachaResultDialog.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"

namespace game {

using namespace recruit;

namespace {

// The results also hold items and money, which are told apart by a card_id that has no rarity.
bool IsCard(const GachaCard& card) {
  return RarityOf(card.card_id) > 0;
}

bool IsNewSsr(const GachaCard& card) {
  return card.is_new && RarityOf(card.card_id) >= CardRarity::SSR;
}

std::string IconOf(const GachaCard& prize) {
  // Money is tested first, then the item, and the card is what remains. An entry with mny at 500
  // gets the money icon whatever its other ids are.
  if (prize.mny >= 1) return Address::CommonIcon(MasterData::Texts().common_icon_money());
  return prize.item_id >= 1 ? Address::ItemIcon(prize.item_id) : Address::CardIcon(prize.card_id, 1);
}

}  // namespace

// --- The show ---

// Friends come on foot, and so does whom the player has sent for.
Step Gacha3::GachaOutEffect(bool isEffectOnly) {
  m_Common->SetCommonActive(false);
  const Row<MGachaCase::One> row = FindCase(selectGachaID_);
  if (!isEffectOnly && !(row && row->type == MGachaGoods::Type::FRIEND)) {
    co_await RevealStep(co_await BusStep());
  } else if (std::ranges::any_of(resultCards_, IsCard)) {
    co_await RevealStep(nullptr);
  }
  m_Common->SetCommonActive(true);
}

StepOf<Ref<DrawGachaEffect>> Gacha3::BusStep() {
  using Seats = DrawGachaEffect::GACHAS;
  co_await Root::Get()->FadeOut();
  Root::Get()->SetConnectingEffect(true);
  backGroundObj->SetActive(false);
  const Ref<DrawGachaEffect> bus = CreateSubScene<DrawGachaEffect>();
  bus->InitGachaCards();
  // The first result alone decides this flag, and the test for an empty list guards front().
  bus->isMoiveFlag = !resultCards_.empty() && IsNewSsr(resultCards_.front());
  bus->SetWipeSpine(WipeSpine);
  // The count includes items and money, though only cards are given to the bus. Exactly
  // LOT_COUNT_10 results still take GACHA10; one more takes GACHA30.
  bus->SetGachaType(resultCards_.size() <= LOT_COUNT_10 ? Seats::GACHA10 : Seats::GACHA30);
  for (const GachaCard& card : resultCards_) {
    if (IsCard(card)) bus->AddGachaCards(card.card_id, RarityOf(card.card_id));
  }
  co_await bus->Drive();
  co_return bus;
}

// The bus leaves only after the reveal has taken over the wipe that covers both.
Step Gacha3::RevealStep(Ref<DrawGachaEffect> bus) {
  if (bus) Root::Get()->SetConnectingEffect(true);
  const Ref<GachaEffect> reveal = CreateSubScene<GachaEffect>();
  if (bus) reveal->BackMode = bus->isMoiveFlag;
  reveal->InitList();
  reveal->SetWipeSpine(WipeSpine);
  ReleaseSubScene(bus);
  for (const GachaCard& card : resultCards_) {
    if (IsCard(card))
      reveal->gachaEffecLists.emplace_back(card.card_id, IsNewSsr(card), card.is_new, card.BloomingVal - 1,
                                           card.BloomingVal);
  }
  co_await reveal->Drive();
  // The shared WipeSpine was lent to the reveal, so it is taken back before that scene is
  // released.
  ResetWipeSpineParent();
  ReleaseSubScene(reveal);
}

// --- The result ---

Step Gacha3::ResultStep() {
  const bool isDailyFree = selectGachaGoodsID_ == DailyScout::NORMALSCOUT;
  const Ref<GachaResultDialog> dialog =
      co_await OpenResult(isDailyFree || IsBelowLimit(*FindGoods(selectGachaGoodsID_)));
  do {
    // False means the player is leaving for another screen, so the rest is skipped. Outside the
    // tutorial the loop runs once; in the tutorial the same dialog returns until the choice is
    // settled.
    if (!co_await RunResult(dialog)) co_return;
  } while (isTutorialGachaMode_ && !co_await TutorialChoiceStep(dialog));

  // Read before CloseResult, which releases the dialog.
  const bool wantsMore = !isTutorialGachaMode_ && dialog->result == GachaResultDialog::Result::OK;
  CloseResult(dialog);
  if (wantsMore) {
    if (isDailyFree) SelectUnlimitedTwin();
    backGroundObj->SetActive(true);
    // A refusal or a cancelled dialog gives false here, and that ends the loop in PlayStep.
    gachaReplay_ = co_await ConfirmDialogStep();
  }
  const OrderedMap<int, int> risen = UserData::Get()->UpdateLinkSkillLv();
  for (const auto& [skill_id, levels] : risen) co_await LinkSkillLvupDialog(skill_id, levels);
}

Step Gacha3::ResultPointStep() {
  const Ref<GachaResultDialog> dialog = co_await OpenResult(false);
  if (co_await RunResult(dialog)) CloseResult(dialog);
}

StepOf<Ref<GachaResultDialog>> Gacha3::OpenResult(bool RunOk) {
  const Ref<GachaResultDialog> dialog = CreateSubScene<GachaResultDialog>();
  dialog->start_blooming = start_blooming;
  dialog->RunOk = RunOk;
  dialog->isIgnoreOkSoundEffect_ = dialog->IsTutorialMode = isTutorialGachaMode_;
  // The icons must be in place first, because InitResult reads cardImg at the same index as each
  // result.
  co_await LoadCardImage();
  InitResult(*dialog);
  co_return dialog;
}

StepOf<bool> Gacha3::RunResult(Ref<GachaResultDialog> dialog) {
  ResetAchievemetHold();
  dialog->BloomingResultOn = !bloomingDialog.cards.empty() || !bloomingDialog.item_ids.empty();
  dialog->bloomingDialogList.copy(bloomingDialog);
  co_await dialog->Drive();
  if (dialog->m_CommonStatus <= 0) co_return true;
  // A positive status is passed on as this screen's own, which tells where to go next. The dialog
  // is then not closed by the caller.
  m_CommonStatus = dialog->m_CommonStatus;
  co_return false;
}

void Gacha3::CloseResult(GachaResultDialog* dialog) {
  ReleaseSubScene(dialog);
  UnLoadCardImg();
}

void Gacha3::InitResult(GachaResultDialog& dialog) {
  const int count = static_cast<int>(resultCards_.size());
  dialog.InitResult(count, !Tutorial::SealGachaOmake() && CheckOmake());
  for (int i = 0; i < count; ++i) {
    const GachaCard& one = resultCards_[i];
    // Cards and money take this branch. An item has neither a card id nor blooms, so the other one
    // passes 0 for both.
    if (one.item_id < 1) {
      dialog.SetThumbnailInfo(i, one.card_id, false, one.new_open, one.card_id, one.to_giftbox, one.item_id,
                              one.item_num, cardImg[i].Img, one.mny, one.BloomingVal);
    } else {
      dialog.SetThumbnailInfo(i, one.item_id, true, one.is_new, 0, false, one.item_id, one.item_num,
                              cardImg[i].Img, one.mny, 0);
    }
  }
}

// Whether a bonus has gone to the present box.
bool Gacha3::CheckOmake() const {
  const MasterData& tables = *MasterData::Get();
  const auto bonuses = tables.mGachaOmake->Get(selectGachaGoodsID_, *tables.mGachaGoods);
  const bool hasSteps = tables.mGachaOmake->GetLastStep(selectGachaGoodsID_, *tables.mGachaGoods) >= 1;
  const int step = UserData::Get()->GetGachaOmakeStep(selectGachaGoodsID_);
  // With steps, only a bonus at the step now reached counts: at step 3 a bonus of order 3 does and
  // one of order 2 does not. Without steps any bonus will do, and an empty list gives false.
  return std::ranges::any_of(bonuses,
                             [=](const auto& bonus) { return !hasSteps || bonus->step_order == step; });
}

// After the day's free draw, "once again" means as many draws for a price.
void Gacha3::SelectUnlimitedTwin() {
  const GachaPurse purse = UserData::Get()->Purse();
  const int draws = FindGoods(selectGachaGoodsID_)->LotCount(purse);
  for (int i = 0; i < NUM_OF_GACHA_GOODS_BUTTONS; ++i) {
    const Row<Goods> goods = FindGoods(gachaGoodsButtonGachaGoodsIDs_[i]);
    // The twin must cost no ticket, have no limit and give the same number of draws. The first
    // button that fits wins; if none does, the selection stays as it was.
    if (!goods || goods->IsTicket(purse) || goods->buy_limit != 0 || goods->LotCount(purse) != draws)
      continue;
    selectGachaGoodsID_ = goods->goods_id;
    selectedGahcaGoodsIDIndex_ = i;
    return;
  }
}

// An icon that fails leaves its frame empty: it must not keep the player from the result.
Step Gacha3::LoadCardImage() {
  UnLoadCardImg();
  for (const GachaCard& prize : resultCards_) cardImg.push_back({IconOf(prize)});
  // All entries exist before the first load starts, so each callback finds its place by index. The
  // wait below lasts until no load is pending, after which cardImg is no longer written to.
  for (int i = 0; i < std::ssize(cardImg); ++i) {
    m_GachaSvrAssetMgr->LoadTexture(
        m_Reserve, cardImg[i].address, [this, i](const TexturePtr& icon) { cardImg[i].Img = icon; }, i + 1);
  }
  co_await Until([this] { return !m_Reserve.Any(); });
}

void Gacha3::UnLoadCardImg() {
  // The list is emptied before the loop, so each picture is unloaded once and a second call finds
  // nothing to do.
  for (const GachaResultImg& picture : std::exchange(cardImg, {}))
    m_GachaSvrAssetMgr->Unload(picture.address);
}

}  // namespace game
