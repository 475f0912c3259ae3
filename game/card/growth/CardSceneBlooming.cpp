/*
 * Lets the player choose blooming steps, prices them and carries them out. The plus and minus
 * buttons go through ChangeBlooming to updateResult, which holds add_blooming within the card's
 * limit and derives send_Bp from it. BloomingUseStep checks the choice and either explains a
 * refusal or runs BloomStep, which calls the server, plays the show and updates the player's data
 * from the reply. The place of an item in changeNeedItemID is also its price type, its row on the
 * panel and its spark effect, so that order must hold throughout.
 */
#include "game/card/data/MCardBloomingTables.h"
#include "game/card/growth/BloomingResult.h"
#include "game/card/growth/CardBasePrefab.h"
#include "game/card/growth/CardScene.h"
#include "game/frame/Common.h"
#include "game/gacha/effect/GachaEffect.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MItem.h"
#include "game/publisher/ThirdPartyEventHandler.h"
#include "game/server/calls/CardCalls.h"
#include "game/ui/TextExtensions.h"

namespace game {

using growth::MiniChara;
using growth::Pupil;
namespace Motion = growth::Motion;

namespace {

constexpr int VOICE_BLOOMING = 117;

// Over the steps from a card's present count on.
template <class Price>
std::int64_t SumOfSteps(const std::vector<Row<MCardBloomingTablesOne>>& steps, int add, Price price) {
  // Step n of the table leads from n stars to n + 1, so a card with limitOver 2 and add 3 sums
  // entries 2, 3 and 4. It stops at the end of the table, and without a card the sum is 0.
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  const int first = card ? std::max(0, card->limitOver) : 0;
  std::int64_t sum = 0;
  for (int step = first; card && step < first + add && step < std::ssize(steps); ++step)
    sum += price(*steps[step]);
  return sum;
}

BloomingResult::ResultStatus StatusOf(const HaveCard& card) {
  return {card.limitOver, card.MaxLevel(), card.Harmony(),
          card.Rhythm(),  card.Melody(),   CardScene::GetSpecialAttackBonus(card)};
}

}  // namespace

// --- Choosing ---

void CardScene::BindBlooming() {
  growth::BloomingUi& panel = cardBasePrefab->blooming;
  // The result reaches the panel as plus_flag: true when the choice has really risen.
  panel.SetBtnPlus([this] { return ChangeBlooming(1); });
  panel.SetBtnMinus([this] { ChangeBlooming(-1); });
  // Both buttons answer alike, so that a press on the grey one leads to the message telling what
  // is missing.
  for (UIOCommonButton* button : {panel.AwakeBt, panel.AwakeGrayBt})
    button->SetOnClick(Request(MainExec::BLOOMING_USE)).SetOnHold(Request(MainExec::BLOOMING_USE), false, 1);
}

void CardScene::InitList() {
  changeNeedItemID.clear();
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  if (!card) return;
  BloomingItemTables = MasterData::Get()->mCardBloomingTables->Get(card->master->rarity);
  const Row<MChara::One> chara = MasterData::Get()->mChara->Get(card->chara_id());
  // The list stays empty for a legend character, which ChangeBlooming and BloomingUseStep take to
  // mean that the card cannot bloom.
  if (!chara || chara->legend) return;
  changeNeedItemID.push_back(MasterData::Texts().CommonBloomingItemId());
  // The character's own item is listed if at least one step of this rarity asks for it, and always
  // second.
  if (std::ranges::any_of(BloomingItemTables, [](const auto& step) { return step->unique > 0; }))
    changeNeedItemID.push_back(chara->blooming_item);
}

void CardScene::InitBlooming() {
  InitList();
  add_blooming = send_Bp = 0;
  SetBloomingParam(0, true);
  // Adding 0 changes nothing and makes no sound; it redraws stars, price and buttons for the
  // cleared choice.
  updateResult(0);
}

int CardScene::GetBlooming(int add, int type) const {
  // Summed in 64 bits and clamped, so a large total does not wrap around.
  return ClampToInt(
      SumOfSteps(BloomingItemTables, add, [type](const auto& step) { return step.getItemNum(type); }));
}

CardScene::Items CardScene::LackingBloomingItems() const {
  Items lacking;
  for (int type = 0; type < std::ssize(changeNeedItemID); ++type) {
    const int id = changeNeedItemID[type], needed = GetBlooming(add_blooming, type);
    // The full need is listed, not the shortfall: with 3 held and 5 needed the entry says 5.
    if (UserData::Get()->HaveItemNum(id) < needed) lacking.emplace_back(id, needed);
  }
  return lacking;
}

void CardScene::SetBloomingParam(int addNum, bool AllSet) {
  int type = 0;
  for (const growth::BloomingUi::AwakeItem& row : cardBasePrefab->blooming.awakeItems) {
    const Row<MItem::One> item =
        type < std::ssize(changeNeedItemID) ? MasterData::Get()->mItem->Get(changeNeedItemID[type]) : nullptr;
    // A row without an item is hidden, as the second is when no step needs the character's own.
    row.obj->SetActive(item != nullptr);
    // Names and icons depend on the card alone, so they are loaded on opening and not at each
    // press of plus or minus.
    if (item && AllSet) {
      TextExtensions::SetScaledText(*row.txt_AwakeItem, item->name);
      LoadAddressableItemIcon(m_CardSvrAssetMgr, row.ItemTex, item->item_id);
    }
    if (item) row.SetItemNum(GetBlooming(addNum, type), UserData::Get()->HaveItemNum(item->item_id));
    ++type;
  }
}

// Too little money does not grey the button: the player is told when she presses it.
bool CardScene::updateResult(int add) {
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  if (!card) return true;
  growth::BloomingUi& panel = cardBasePrefab->blooming;
  const int before = add_blooming;
  // With a limit of 7, limitOver 5 and 2 steps chosen, one more is clamped back to 2 and the
  // method returns false. The inner max keeps the range valid for a card at or past its limit.
  add_blooming =
      std::clamp(add_blooming + add, 0, std::max(0, card->master->limit_over_count - card->limitOver));
  const std::int64_t coins =
      SumOfSteps(BloomingItemTables, add_blooming, [](const auto& step) { return step.coin; });
  // Multiplied before dividing, so the fraction is dropped once, from the total: 1005 coins at 50
  // per cent cost 502.
  send_Bp = ClampToInt(coins * Pupil::CoinRate(CardMode::BLOOMING) / 100);
  panel.SetStar(card->limitOver, add_blooming);
  panel.NeedBpNum.Show(send_Bp);
  // Must follow the new add_blooming, from which LackingBloomingItems works out the need.
  panel.SetReady(add_blooming > 0 && LackingBloomingItems().empty());
  panel.ButtonUpdate();
  if (add_blooming == before) return false;
  Sound::Get()->LoadAndPlaySe(OwnLoader(), Se::ADD_ITEM_BUTTON, false);
  return true;
}

bool CardScene::ChangeBlooming(int add) {
  using enum MainExec;
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  if (changeNeedItemID.empty() || !card) return false;
  // Has to come first: the rows and the preview below are drawn from the add_blooming it sets.
  const bool hasChanged = updateResult(add);
  if (add > 0) {
    mainExec_ = hasChanged ? BLOOMING_UP : BLOOMING_UP_ERROR;
  } else {
    mainExec_ = hasChanged ? BLOOMING_DOWN : BLOOMING_DOWN_ERROR;
  }
  SetBloomingParam(add_blooming, false);
  cardBasePrefab->leftUi.SetAfterStatus(card->limitOver + add_blooming, 0);
  return hasChanged;
}

void CardScene::UpdateBlooming() {
  cardBasePrefab->leftUi.SetAfterLimitOverStatus(add_blooming);
  cardBasePrefab->leftUi.CardThumbnail.NextLvDraw(add_blooming >= 1);
  // Reads the panel's isItemUse, so the figures calm down when the choice is back at 0.
  ItemSelectEffect(false);
}

// --- Blooming ---

Step CardScene::BloomingUseStep() {
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  const bool lacksMoney = UserData::Get()->money < send_Bp;
  // The refusals go from the general to the particular: a card that cannot bloom, one with all its
  // stars, no step chosen, then too little money or too few items.
  if (changeNeedItemID.empty() || !card) {
    co_await NormalDialogStep(STR_TABLE::BLOOMING_HEADING_ERROR1(), STR_TABLE::BLOOMING_CONTENT_ERROR1());
  } else if (add_blooming < 1 && card->limitOver == LIMIT_STAR_NUM) {
    co_await NormalDialogStep("覺醒回數上限", "已達覺醒回數的上限。");
  } else if (add_blooming < 1) {
    co_await NormalDialogStep(STR_TABLE::BLOOMING_HEADING_ERROR0(), STR_TABLE::BLOOMING_CONTENT_ERROR0());
  } else if (lacksMoney || !LackingBloomingItems().empty()) {
    // The price is passed on when the money falls short; 0 stands for enough money.
    co_await CardSceneCheckDialog(LackingBloomingItems(), lacksMoney ? send_Bp : 0, false);
  } else {
    PlaySe(Se::CATEGORY_OK);
    SetCommonFilter(true);
    co_await BloomStep(card);
    // Reached as well when BloomStep gives up early after the server call, so the filter does not
    // stay on.
    SetCommonFilter(false);
  }
  ItemSelectEffect(false);
}

Step CardScene::BloomStep(std::shared_ptr<HaveCard> card) {
  UserData& user = *UserData::Get();
  growth::CardBasePrefab& base = *cardBasePrefab;
  setStatus(true);
  base.blooming.plus_flag = false;
  DBConnect::LimitOverCardSend send{
      .baseSlotID = selectPracticeCardSlot_, .limitOver = add_blooming, .spendMoney = send_Bp};
  for (int type = 0; type < std::ssize(changeNeedItemID); ++type) {
    // Items of which the chosen steps need none are left out of the call.
    if (const int needed = GetBlooming(add_blooming, type); needed > 0)
      send.spendItems.push_back({changeNeedItemID[type], needed});
  }
  // Copied as numbers now, because the card changes below and the result dialog needs both states.
  const BloomingResult::ResultStatus before = StatusOf(*card);
  DBConnect* connect = DBConnect::Get();
  // On false the scene is leaving, and nothing of the player's has been changed here.
  if (!co_await GrowthCall(connect->LimitOverCard(send))) co_return;

  SendAchievement(connect->m_ResponseJson, false);
  ItemSelectEffect(true);
  const DBConnect::LimitOverCardReceive reply(connect->m_ResponseJson);
  ThirdPartyEventHandler::KakuseiSSRLevelCheck(card->master->rarity, reply.bflmov, reply.aflmov);
  // The quantities are what the server says is left, not a subtraction made here.
  for (const DBConnect::ConnectItem& item : reply.spendItems) user.SetItem(item.id, item.qty);
  co_await BloomingShowStep(card->card_id, reply.bflmov, reply.aflmov);

  // One step at a time, from the server's count before to its count after: 2 to 4 blooms twice.
  // IsMaestroRoad is asked before each step and can end the loop sooner.
  for (std::int64_t step = reply.bflmov; step < reply.aflmov && !card->IsMaestroRoad(); ++step)
    user.BloomCard(card->slot_, 1);
  SetBloomingEffect();
  base.miniCharaZone.SetMotion(Motion::CHEER, MiniChara::FACE_SMILE, false);
  setStatus(false);
  PlayVoice(VOICE_BLOOMING);
  // Comes after the card has bloomed, since it draws the new star count, and clears add_blooming
  // and send_Bp, which the call above still needed.
  InitBlooming();
  // Runs beside the figures' bows and is not waited for.
  StartRoutine(base.blooming.OpenPetals(before.LimitOverCnt, card->limitOver));
  co_await Seconds(1);
  base.miniCharaZone.rightChara_.SetMotion(Motion::BOW);
  base.miniCharaZone.leftChara_.SetMotion(Motion::BOW_GIRL);

  const Ref<BloomingResult> result = CreateSubScene<BloomingResult>();
  result->SetResultStatus(before, StatusOf(*card));
  co_await DriveSubScene(result);
  const auto risen = user.UpdateLinkSkillLv();
  for (const auto& [skill_id, level] : risen) co_await LinkSkillLvupDialog(skill_id, level);
  // The purse takes the server's amount before the setStatus below redraws the scene.
  user.SetMoney(reply.Bp);
  EndBloomingEffect();
  base.miniCharaZone.rightChara_.SetFace(MiniChara::FACE_DEFAULT);
  setStatus(true);
}

// The items fly to the mascot, who waters the flower; then the card shows itself.
Step CardScene::BloomingShowStep(int card_id, int before, int after) {
  constexpr float FLIGHT_SECONDS = 0.6f;
  cardBasePrefab->leftUi.CardThumbnail.ShowAfterStatus(false);
  for (int item = 0; item < std::ssize(changeNeedItemID); ++item) LoadParticleSystemEffect(item);
  // A fixed wait for the flight; the sparks themselves are not asked whether they have arrived.
  co_await Seconds(FLIGHT_SECONDS);
  co_await cardBasePrefab->voskObject.PlayBloomingEff();
  // In blooming mode this also plays PlayBloomingEffEnd, which hides what PlayBloomingEff has left
  // visible.
  co_await EffectAnimPlay(STR_TABLE::BLOOMING_TXT_NAME(), EffectSEType::BLOOMING);
  for (growth::EffParticle& sparks : effParticles) sparks.ReleaseParticleSystemEffects();

  const Ref<GachaEffect> reveal = CreateSubScene<GachaEffect>();
  reveal->isFromBlooming = reveal->isChangeImageFlag = reveal->isNormalWipe = true;
  reveal->InitList();
  reveal->gachaEffecLists.push_back({card_id, false, false, before, after});
  m_Common->SetCommonFilter(false);  // the show takes taps
  co_await reveal->Drive();
  // Put back because BloomStep goes on under the filter and its caller takes it off.
  m_Common->SetCommonFilter(true);
  ReleaseSubScene(reveal);
  co_await Root::Get()->WipeOut();
}

void CardScene::LoadParticleSystemEffect(int item) {
  constexpr int SPARKS = 3;
  // Without the mascot's place in the scenery there is no target, so no sparks fly.
  if (!vosk || !vosk_camera) return;
  const Ref<Node> base = eff_parent->Parent();
  // The points are meant for eff_parent's space. The mascot is seen by another camera, so its
  // position goes through the screen: out by vosk_camera, back in by uiCamera.
  const growth::EffParticle::Flight flight{
      .start = eff_parent->ToLocal(cardBasePrefab->blooming.awakeItems[item].ItemTex->GetNode()->Position()),
      .c1 = base->Need("c1")->AnchoredPosition(),
      .c2 = base->Need("c2")->AnchoredPosition(),
      .target = uiCamera->ScreenToLocal(vosk_camera->WorldToScreen(vosk->Position()), *eff_parent)};
  // effParticles has two places, which is enough because InitList lists at most two items.
  effParticles[item].LoadParticleSystemEffect(LoadTemplate("System/ef_sy_016"), *eff_parent, SPARKS, flight);
}

void CardScene::SetBloomingEffect() {
  cardBasePrefab->miniCharaZone.rightChara_.AtachEffect("System/ef_sy_009");
  cardBasePrefab->miniCharaZone.rightChara_.PlayEffect();
}

void CardScene::EndBloomingEffect() {
  // Undoes SetBloomingEffect; BloomStep calls it after the dialogs, so the effect lasts while they
  // are open.
  cardBasePrefab->miniCharaZone.rightChara_.DetachEffect();
}

}  // namespace game
