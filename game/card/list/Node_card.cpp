/*
 * Binds the parts of a card node according to its kind and then changes them on request. Parts
 * that a kind lacks stay empty references, which is why the setters test them first. Two marks can
 * share one place: ShowPair sets both and returns them to full size when at most one is shown, and
 * its callers start the animation only when both are. Visibility has to be settled before the
 * stars are lit, because hidden stars are skipped.
 */
#include "game/card/list/Node_card.h"

#include "game/card/CardIcon.h"
#include "game/card/data/CardRarity.h"
#include "game/card/list/UiCardList.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/HaveCard.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/ui/IconBonusValue.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Texts.h"

namespace game {
namespace {

using records::TRAINING_TYPE;

constexpr char TAKE_TURNS[] = "CP_Start";
// Heights used by ShowTrustOf: the level moves up by 22 to make room for the trust gauge.
constexpr float LEVEL_Y = -12, LEVEL_ABOVE_TRUST_Y = 10;

bool IsCheaper(TRAINING_TYPE kind, const HaveCardBase& card) {
  return TemporaryData::Get()->IsTrainingCoinDownRate(kind, card.chara_id(), card.card_id);
}

}  // namespace

Node_card::Node_card(Node& row) : Node_card_(&row) {
  // The children are numbered from 1, so nodes[0] is Node_card_1. Every node of a row is of the
  // list kind.
  for (int n = 1; n <= UiCardList::NODE_NUM; ++n)
    nodes.emplace_back(*row.Need(Format("Node_card_{0}", n)), NodeCardOne::NodeType::_3_1);
}

// --- Parts

NodeCardOne::NodeCardOne(Node& node, NodeType type)
    : CardCell(node, "card_000_dummy", "imgctl_004"), nodeType(type) {
  using enum NodeType;
  // Returns before the common parts are looked up; for this kind they stay empty unless a derived
  // node binds them.
  if (type == _3_6) {
    BindLayers();
    return;
  }
  // In the list kind the marks sit below TopStatus, the node whose animator makes them take turns.
  // In the other kinds they are direct children.
  BindCommon(type == _3_1 ? *node.Need("TopStatus") : node);
  if (type == _3_1) BindListParts();
  if (type == _3_1 || type == _3_2 || type == _3_4) BindStatus();
  if (type == _3_3 || type == _3_5) BindHeartGauge();
  if (type == _3_3 || type == _3_4) BindLevelGauge();
}

void NodeCardOne::BindCommon(const Node& marks) {
  AttributeIcon = tf->Need<ImageControl>("imgctl_002");
  Hensei = marks.Need("hensei");
  Hangen = marks.Need("hangen");
  Settei = marks.Need("settei");
  Haichi = marks.Need("haichi");
  isNew = marks.Need("new");
  LvObject = tf->Need("level");
  CardSceneLv = tf->Need<Label>("level/txt_level_1");
  UnRead = tf->Need("UnRead");
  GetStamp = tf->Need("icon_GetStamp");
  Change = tf->Need("parts_Change");
  LimitObject = tf->Need("AwakeningStar");
  // These start hidden whatever the prefab shows; the other marks are left as they are.
  for (const Ref<Node>& mark : {UnRead, Settei, Haichi, Change}) Show(mark, false);
}

void NodeCardOne::BindStatus() {
  Status = tf->Need("status");
  Melody = tf->Need<Label>("status/tech/txt_Num_1");
  Rhythm = tf->Need<Label>("status/express/txt_Num_1");
  Harmony = tf->Need<Label>("status/concerto/txt_Num_1");
}

void NodeCardOne::BindListParts() {
  CampaignAnim = tf->Need<Animator>("TopStatus");
  Bonus = tf->Need<IconBonusValue>("IconBonusValue");
  melodyPowerupText = tf->Need<Label>("status/tech/txt_Num_2");
  rhythmPowerupText = tf->Need<Label>("status/express/txt_Num_2");
  harmonyPowerupText = tf->Need<Label>("status/concerto/txt_Num_2");
  TrustGauge = tf->Need("TrustGauge");
  TrustGaugeBar = tf->Need<Image>("TrustGauge/Bar");
  TrustLevelText = tf->Need<Label>("TrustGauge/HeartLevel");
}

void NodeCardOne::BindHeartGauge() {
  Bond_heart_gauge_ = tf->Need("Bond_heart_gauge");
  Trusttext = tf->Need<Label>("Bond_heart_gauge/Heart/BondNum/txt_BondNumber_1");
  LvUpImage_ = tf->Need("Bond_heart_gauge/gauge_Bond/icon_000_txt_levelup");
  TrustFillGaugeEffect = tf->Need("Bond_heart_gauge/gauge_Bond/gauge_007_bar_05");
  TrustFillGauge = tf->Need<Image>("Bond_heart_gauge/gauge_Bond/gauge_004_bar");
}

void NodeCardOne::BindLevelGauge() {
  Lv_gauge = tf->Need("Lv_gauge");
  Lv_GaugeEffect = tf->Need("Lv_gauge/gauge_Lv/gauge_007_bar_03");
  Lv_Gauge = tf->Need<Image>("Lv_gauge/gauge_Lv/gauge_007_bar_01");
  Lv_LvUpImage = tf->Need("Lv_gauge/gauge_Lv/icon_000_txt_levelup");
  ExpText = tf->Need<Label>("Lv_gauge/exp/txt_expNum_1");
}

void NodeCardOne::BindLayers() {
  TopCardBgImg = tf->Need<RawImage>("icon_000_parts_me_waku_img/Bg");
  TopCardImg = tf->Need<RawImage>("icon_000_parts_me_waku_img/Top1");
  TopCardFrontImg = tf->Need<RawImage>("icon_000_parts_me_waku_img/Top2");
  TopCarEffectImg = tf->Need<RawImage>("icon_000_parts_me_waku_img/Effect");
}

// --- The card

void NodeCardOne::SetActive(bool isActive) {
  CardCell::SetActive(isActive);
  Show(SafeTf, isActive);
}

// Works in both directions, but not evenly: going back to a card restores only the icon, level,
// values and stars. The marks stay hidden until their own setters run.
void NodeCardOne::SetRemoveDraw(bool isRemove) {
  ShowRemove(isRemove);
  Show(AttributeIcon, !isRemove);
  for (const Ref<Node>& part : {LvObject, Status, LimitObject}) Show(part, !isRemove);
  if (!isRemove) return;
  for (const Ref<Node>& mark : {Hensei, Hangen, Settei, Haichi, isNew, UnRead, GetStamp, Change, TrustGauge})
    Show(mark, false);
  // Only the list kind binds the bonus icons.
  if (Bonus) Bonus->ResetBonus();
}

void NodeCardOne::SetLvPos(float x, float y) {
  if (LvObject) LvObject->SetLocalPosition({x, y, 0});
}

void NodeCardOne::SetStatusPos(float x, float y) {
  if (Status) Status->SetLocalPosition({x, y, 0});
}

void NodeCardOne::SetAttributeIcon(int index) {
  if (AttributeIcon) AttributeIcon->Change(index);
}

void NodeCardOne::SetCardName(int card_id) {
  const Row<MCardOne> card = MasterData::Get()->mCard->Get(card_id);
  // An unknown card leaves the previous name in place.
  if (!card || !Name) return;
  Name->SetText(card->Name());
  if (Rare) Rare->SetText(CardRarity::ToString(card->rarity));
}

void NodeCardOne::SetLimit(const TrainingElemBase& card) {
  LightStars(card.GetLimitOver());
}

void NodeCardOne::LightStars(int count) {
  // Inactive stars are not touched, so SetRemoveDraw or SetLimitDraw must show them before a count
  // is set.
  if (LimitObject && LimitObject->Active()) ShowCardStars(*LimitObject, count);
}

void NodeCardOne::SetButtonFunc(SimpleFunc func) {
  if (Btn_Info) Btn_Info->SetOnClick(std::move(func));
}

// --- Level and trust

void NodeCardOne::SetLvNum(int now, int max) {
  const char* format = nodeType == NodeType::_3_6 ? "<size=24>{0}</size>/{1}" : "Lv<size=7></size>{0}/{1}";
  if (CardSceneLv) CardSceneLv->SetText(Format(format, now, max));
}

void NodeCardOne::SetExpText(int next) {
  if (ExpText && nodeType != NodeType::_3_6)
    ExpText->SetText(STR_TABLE::SYS_TXT_ATO() + Util::CommaString(next));
}

void NodeCardOne::SetFillLvGauge(float fill) {
  if (Lv_Gauge) Lv_Gauge->SetFillAmount(fill);
}

void NodeCardOne::SetTrusttext(int now, int max) {
  if (Trusttext) Trusttext->SetText(Format("{0}/{1}", now, max));
}

void NodeCardOne::SetTrustFillGauge(float fill) {
  if (TrustFillGauge) TrustFillGauge->SetFillAmount(fill);
}

void NodeCardOne::SetTrustGauge(int now, int max, int card_id) {
  if (!TrustGauge) return;
  const UserData& user = *UserData::Get();
  // At the highest level there is nothing left to gather, so the lookup is skipped and 0 stands
  // for no next step.
  const int next = now < max ? user.GetCardStatusNextTrust(card_id, -1) : 0;
  // The share of the next level: 30 gathered of 120 fills a quarter of the bar. The test for next
  // avoids a division by zero, and the highest level shows a full bar instead.
  const float gathered =
      next > 0 ? static_cast<float>(user.GetCardStatusTrust(card_id)) / static_cast<float>(next) : 0;
  TrustGaugeBar->SetFillAmount(now == max ? 1 : gathered);
  TrustLevelText->SetText(Format("{0}/{1}", now, max));
}

void NodeCardOne::ShowTrustOf(int card_id, bool isShown) {
  const UserData& user = *UserData::Get();
  SetTrustGaugeDraw(isShown);
  // The level is placed in both cases, because the node may have shown a card with the gauge
  // before.
  SetLvPos(0, isShown ? LEVEL_ABOVE_TRUST_Y : LEVEL_Y);
  if (isShown)
    SetTrustGauge(user.GetCardStatusTrustLv(card_id), user.GetCardStatusMaxTrustLv(card_id), card_id);
}

// --- Marks that take turns

// The animation shrinks the one whose turn it is not.
void NodeCardOne::ShowPair(const Ref<Node>& first, bool isFirstShown, const Ref<Node>& second,
                           bool isSecondShown) {
  Show(first, isFirstShown);
  Show(second, isSecondShown);
  // With both marks shown, the animator and the scales are left alone, so turns already under way
  // go on undisturbed.
  if (isFirstShown && isSecondShown) return;
  // Stopped before the scales are reset; otherwise the animation could shrink the remaining mark
  // again.
  if (CampaignAnim) CampaignAnim->SetEnabled(false);
  for (const Ref<Node>& mark : {first, second}) {
    if (mark) mark->SetLocalScale(1);
  }
}

void NodeCardOne::SetOrganize(const std::vector<int>* slots, const HaveCardBase* card, bool bCoinDownMode,
                              TRAINING_TYPE kind) {
  // Guards both pointers for the two tests below, which read the card only when this holds.
  const bool isKnown = slots && card;
  const bool inDeck = isKnown && std::ranges::count(*slots, card->slot_) > 0;
  const bool isCheaper = isKnown && bCoinDownMode && IsCheaper(kind, *card);
  ShowPair(Hensei, inDeck, Hangen, isCheaper);
  // An animator that is already enabled is not started again. Lists call this in every frame, and
  // Play from 0 would hold the animation at its beginning.
  if (!inDeck || !isCheaper || !CampaignAnim || CampaignAnim->Enabled()) return;
  CampaignAnim->SetEnabled(true);
  CampaignAnim->Play(TAKE_TURNS, 0);
}

void NodeCardOne::SetCampaign(CardMode mode, const HaveCardBase& card) {
  // Leaves the marks as they were; it does not hide them.
  if (mode == CardMode::NONE) return;
  const TRAINING_TYPE kind = mode == CardMode::PRACTICE    ? TRAINING_TYPE::PRACTICE
                             : mode == CardMode::SKILLRODE ? TRAINING_TYPE::SKILLROAD
                                                           : TRAINING_TYPE::BLOOMING;
  // Only practice has this mark, so on the other growth screens the pair never takes turns.
  const bool givesMore = mode == CardMode::PRACTICE && TemporaryData::Get()->IsCardPracticeCampaign();
  const bool isCheaper = IsCheaper(kind, card);
  ShowPair(CampaignUp, givesMore, CPTarget, isCheaper);
  if (!givesMore || !isCheaper || !CampaignAnim) return;
  CampaignAnim->SetEnabled(true);
  // Halts the animation at its start, so that the owner can set several nodes going together.
  CampaignAnim->SetSpeed(0);  // until Play_CampaignAnim
  CampaignAnim->Play(TAKE_TURNS, 0);
}

void NodeCardOne::SetCampaignSpeed(float speed) {
  // A node with a single mark has its animator disabled by ShowPair and is passed over here.
  if (CampaignAnim && CampaignAnim->Enabled()) CampaignAnim->SetSpeed(speed);
}

}  // namespace game
