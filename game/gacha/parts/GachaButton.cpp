/*
 * Dresses one draw button for an offer. SetGachaBtnIcon clears the button, then runs steps that
 * pick a plate, collect labels in LabelAnimNames and show a price; later steps read or overrule
 * what earlier ones set, so their order matters. What pays for the offer depends on the player's
 * purse, which is asked of UserData anew each time. If more than one real label came together the
 * animator is enabled, and RestartLabels, called afterwards, starts the routine that plays them in
 * turn.
 */
#include "game/gacha/parts/GachaButton.h"

#include "game/gacha/rules/GachaOffer.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/UserData.h"

namespace game::recruit {

using enum LabelAnim;

namespace {

constexpr Color WHITE{1, 1, 1, 1}, GREY{0.5f, 0.5f, 0.5f, 1};

// In the order of LabelAnim.
constexpr struct {
  // state is the animation that PlayLabelAnimation plays, part the node below m_Parts that
  // AddLabel shows. The default label has no node, so both Reset and AddLabel test for null.
  const char *state, *part;
} LABELS[] = {{"LABEL_ANIM_TICKET", "ExpirableTicket"}, {"LABEL_ANIM_ONE_LIMIT", "onetimeLimit"},
              {"LABEL_ANIM_RESET_5", "Reset_5"},        {"LABEL_ANIM_SR", "SRkakutei"},
              {"LABEL_ANIM_SSR", "SSRkakutei"},         {"LABEL_ANIM_GET_POINT", "BirthdayPoint"},
              {"LABEL_ANIM_DEFAULT", nullptr}};

GachaPurse Purse() {
  return UserData::Get()->Purse();
}

bool IsUsedUp(int goods_id) {
  return !UserData::Get()->checkGachaInfo(goods_id);
}

void SetOutline(Label& label, bool isGrey) {
  label.SetOutline(label.OutlineWidth(), isGrey ? GREY : WHITE);
}

LabelAnim PromiseOf(const MGachaGoods::One& goods) {
  constexpr int SR = 4, SSR = 5;
  return goods.relot_rank == SSR  ? LABEL_ANIM_SSR
         : goods.relot_rank == SR ? LABEL_ANIM_SR
                                  : LABEL_ANIM_DEFAULT;
}

}  // namespace

// The fields are found through one another: root gives button, button gives m_Parts, and that
// gives nearly all the rest. m_FriendPtX keeps the template's position of the points text, because
// ShowFree moves that text and ShowFriendPrice has to put it back.
GachaButton::GachaButton(Node& root, ShowPicture show)
    : tf(&root),
      m_Show(std::move(show)),
      button(root.Need<UIOCommonButton>("Btn_Gacha/button_050_normal")),
      m_Parts(button->Need("Button")),
      CampaignAnim(button->Need<Animator>("Button")),
      m_Plate(m_Parts->Need<ImageControl>("Normal")),
      m_Face(m_Parts->Need<Image>("Face")),
      reset_5_label(m_Parts->Need<Image>("Reset_5/label_066_normal")),
      PayDia(m_Parts->Need("PayDia")),
      Dia(m_Parts->Need("Dia")),
      Friend(m_Parts->Need("FP")),
      FriendIcon(Friend->Need("txt_FPNum/icon_000_FP")),
      onetime_day_free(m_Parts->Need("onetime_day_free")),
      Multiple(m_Parts->Need("Multiple")),
      m_Count(m_Parts->Need<Label>("txt_Count")),
      m_FriendPt(Friend->Need<Label>("txt_FPNum")),
      m_FriendPtX(m_FriendPt->GetNode()->AnchoredPosition().x),
      m_BirthdayIcon(m_Parts->Need<RawImage>("BirthdayPoint/icon_Birthdayitem")) {
  m_Parts->Need<Label>("ExpirableTicket/txt_ExpirableTicket")
      ->SetText(MasterData::Texts().limited_ticket_scout());
}

// The first test that holds wins: a limit of one purchase hides a promised rank, and a rank hides
// an expiring ticket. A daily offer that promises an SSR is therefore RESET_05.
GachaButton::BTN_STATE GachaButton::GetButtonState(const Goods& goods) {
  using enum BTN_STATE;
  if (goods.buy_limit == 1) return goods.is_daily_reset ? RESET_05 : ONLY_ONCE;
  if (const LabelAnim promise = PromiseOf(goods); promise != LABEL_ANIM_DEFAULT)
    return promise == LABEL_ANIM_SR ? RANK_SR : RANK_SSR;
  if (goods.IsTicket(Purse()) && HoldsExpiringTicket(goods.gacha_id)) return EXPIRABLE_TICKET;
  return IsBirthdayType(goods.gacha_type) ? BIRTHDAY : NONE;
}

// Each step may overrule the plate of the one before.
void GachaButton::SetGachaBtnIcon(const Goods& goods, bool isTutorial) {
  Reset();
  ShowCount(goods);
  ShowLimit(goods);
  AddLabel(PromiseOf(goods));
  // Has to follow ShowLimit, which may show onetime_day_free; ShowPrice takes that node's state as
  // the sign that the pass pays.
  ShowPrice(goods, isTutorial);
  SetGachaMax(goods);
  ShowBirthdayItem(goods);
  // Default entries only hold a place and do not count. A one-time offer with an SSR promise and
  // no birthday type has ONE_LIMIT, SSR and DEFAULT, which makes two, so the animator runs. With a
  // single real label it stays off and that label stands still.
  const auto labels =
      std::ranges::count_if(LabelAnimNames, [](LabelAnim one) { return one != LABEL_ANIM_DEFAULT; });
  CampaignAnim->SetEnabled(labels > 1);
}

void GachaButton::Reset() {
  LabelAnimNames.clear();
  // Switched off before the parts are touched; setting scale and alpha then undoes what a label
  // animation may have left half done.
  CampaignAnim->SetEnabled(false);
  for (const auto& label : LABELS) {
    if (!label.part) continue;
    const Ref<Node> part = m_Parts->Need(label.part);
    part->SetActive(false);
    part->SetLocalScale(1);
    part->Get<CanvasGroup>()->SetAlpha(1);
  }
  for (const Ref<Node>& price : {PayDia, Dia, Friend, onetime_day_free, Multiple}) price->SetActive(false);
  m_Face->SetColor(WHITE);
}

// Hides the count text each time, so ShowCount has to show it again after its own call to Change,
// and a later plate such as TICKET removes it.
void GachaButton::Change(Plate plate) {
  m_Plate->Change(static_cast<int>(plate));
  m_Count->GetNode()->SetActive(false);
}

// Other numbers have no plate that names them.
void GachaButton::ShowCount(const Goods& goods) {
  const int draws = goods.LotCount(Purse());
  if (draws == LOT_COUNT_01) return Change(Plate::ONCE);
  if (draws == LOT_COUNT_10) return Change(Plate::TEN_TIMES);
  if (draws == LOT_COUNT_30) return Change(Plate::FREE_THIRTY_TIMES);
  Change(Plate::MULTIPLE_TIMES);
  m_Count->GetNode()->SetActive(true);
  m_Count->SetText(Format("招募{0}次", draws));
}

// --- Labels ---

void GachaButton::AddLabel(LabelAnim label) {
  LabelAnimNames.push_back(label);
  if (const char* part = LABELS[static_cast<int>(label)].part) m_Parts->Need(part)->SetActive(true);
}

void GachaButton::ShowLimit(const Goods& goods) {
  if (goods.IsTicket(Purse()))
    return AddLabel(HoldsExpiringTicket(goods.gacha_id) ? LABEL_ANIM_TICKET : LABEL_ANIM_DEFAULT);
  if (goods.buy_limit != 1) return AddLabel(LABEL_ANIM_DEFAULT);
  if (goods.is_daily_reset) return ShowDaily(goods);
  AddLabel(LABEL_ANIM_ONE_LIMIT);
}

void GachaButton::ShowDaily(const Goods& goods) {
  const bool isNormal = goods.goods_id == DailyScout::NORMALSCOUT,
             isJewel = goods.goods_id == DailyScout::JEWELSCOUT;
  AddLabel(LABEL_ANIM_RESET_5);
  // These plates last only if ShowPrice goes straight to ShowFree, which leaves the plate alone.
  // Jewel prices, point prices and the pass call ShowCount, which puts the plain count plate back.
  if (goods.LotCount(Purse()) == LOT_COUNT_10) Change(Plate::TEN_TIMES_A_DAY);
  if (isNormal) Change(Plate::FREE_TEN_TIMES_A_DAY);
  const Color tint = (isNormal || isJewel) && IsUsedUp(goods.goods_id) ? GREY : WHITE;
  // Set in both cases, since Reset whitens the face but not this label.
  reset_5_label->SetColor(tint);
  m_Face->SetColor(tint);
  if (!PassPaysFor(goods)) return;
  onetime_day_free->SetActive(true);
  SetOutline(*onetime_day_free->Need<Label>("txt_onetime_day_free_pass"), IsUsedUp(DailyScout::JEWELSCOUT));
}

void GachaButton::ShowBirthdayItem(const Goods& goods) {
  if (!IsBirthdayType(goods.gacha_type)) return AddLabel(LABEL_ANIM_DEFAULT);
  if (goods.bd_item_id <= 0) return;
  const Row<MGachaCase::One> row = FindCase(goods.gacha_id);
  m_BirthdayIcon.Show(m_Show, goods.bd_item_id, row ? row->bd_item_small_size : 0,
                      row ? row->bd_item_small_offset_x : 0);
  AddLabel(LABEL_ANIM_GET_POINT);
  // 99 keeps the narrow layout (x 39, width 130); 100 has a third digit and moves to x 48 on a
  // label 148 wide.
  const bool isWide = goods.bd_item_qty > 99;
  const Ref<Label> number = m_Parts->Need<Label>("BirthdayPoint/txt_BirthdayPoint_Num");
  number->SetText(std::to_string(goods.bd_item_qty));
  number->GetNode()->SetAnchoredX(isWide ? 48 : 39);
  m_Parts->Need("BirthdayPoint/label_066_normal")->SetWidth(isWide ? 148 : 130);
}

void GachaButton::RestartLabels() {
  m_Cycle.Stop();
  if (IsActive() && CampaignAnim->Enabled()) m_Cycle = button->StartRoutine(PlayLabelAnimation());
}

Step GachaButton::PlayLabelAnimation() {
  // The size is read anew each turn, so a refilled list is picked up. With three entries the turns
  // 0, 1, 2, 3 play entries 0, 1, 2, 0. Apart from a Stop, only an empty list ends the loop.
  for (std::size_t turn = 0; !LabelAnimNames.empty(); ++turn) {
    CampaignAnim->Play(LABELS[static_cast<int>(LabelAnimNames[turn % LabelAnimNames.size()])].state, 0);
    // Gives the animator time to enter the new state; the time read below could otherwise still be
    // that of the state before, already past 1.
    co_await Seconds(0.1);
    co_await Until([this] { return CampaignAnim->Time() > 1; });
  }
}

// --- Prices ---

void GachaButton::ShowPrice(const Goods& goods, bool isTutorial) {
  const GachaPurse purse = Purse();
  if (goods.IsTicket(purse)) return Change(Plate::TICKET);
  if (onetime_day_free->Active()) return ShowCount(goods);  // the pass pays
  if (goods.IsFP(purse)) return ShowFriendPrice(goods);
  if (goods.IsRMorMC(purse)) return ShowJewelPrice(goods, isTutorial);
  ShowFree(IsUsedUp(goods.goods_id));
}

void GachaButton::ShowFriendPrice(const Goods& goods) {
  if (goods.buy_limit == 1 && goods.PriceFP(Purse()) == 0) return ShowFree(IsUsedUp(goods.goods_id));
  Friend->SetActive(true);
  FriendIcon->SetActive(true);
  m_FriendPt->SetText(std::to_string(goods.PriceFP(Purse())) + "Pt");
  m_FriendPt->GetNode()->SetAnchoredX(m_FriendPtX);
  SetOutline(*m_FriendPt, false);
  ShowCount(goods);
}

void GachaButton::ShowFree(bool isUsedUp) {
  constexpr float WITHOUT_ICON = -2;
  Friend->SetActive(true);
  FriendIcon->SetActive(false);
  m_FriendPt->SetText(STR_TABLE::GACHA_TXT_FREE());
  m_FriendPt->GetNode()->SetLocalX(WITHOUT_ICON);
  SetOutline(*m_FriendPt, isUsedUp);
}

void GachaButton::ShowJewelPrice(const Goods& goods, bool isTutorial) {
  ShowCount(goods);
  if (goods.IsRM(Purse())) return ShowPaidPrice(goods);
  // In the tutorial the ten draws read as free although the offer has a jewel price; the plate
  // still says ten.
  if (isTutorial && goods.LotCount(Purse()) == LOT_COUNT_10) return ShowFree(false);
  Dia->SetActive(true);
  Dia->Need<Label>("txt_DiaNum")->SetText(std::to_string(goods.PriceMC(Purse())));
}

void GachaButton::ShowPaidPrice(const Goods& goods) {
  constexpr float SHORT_NUMBER = 28;
  const bool isGrey = goods.goods_id == DailyScout::JEWELSCOUT && IsUsedUp(goods.goods_id);
  const Ref<Label> number = PayDia->Need<Label>("txt_PayDiaNum");
  PayDia->SetActive(true);
  number->SetText(std::to_string(goods.PriceRM(Purse())));
  // Comes after SetText, since the width depends on the number. A width of 44 gives (28 - 44) / 2
  // = -8, half of the extra 16.
  PayDia->SetAnchoredX((SHORT_NUMBER - number->PreferredWidth()) / 2);  // a longer one grows to both sides
  SetOutline(*number, isGrey);
  SetOutline(*number->Need<Label>("txt_PayDiaTitle"), isGrey);
  number->Need<Image>("icon_000_kakinseki_gacha")->SetColor(isGrey ? GREY : WHITE);
}

// As many draws as the player can pay for.
void GachaButton::SetGachaMax(const Goods& goods) {
  // Runs after ShowPrice because it hides whatever price that chose and shows Multiple instead,
  // with its own icon, count and price.
  if (!goods.IsGachaMaxLotCountType()) return;
  const GachaPurse purse = Purse();
  for (const Ref<Node>& price : {PayDia, Dia, Friend, onetime_day_free}) price->SetActive(false);
  Change(Plate::MULTIPLE_TIMES);
  Multiple->SetActive(true);
  m_Show(Multiple->Need<RawImage>("txt_Num/Icon"), goods.IconAddress(purse));

  const Ref<Label> count = Multiple->Need<Label>("txt_Count_Num");
  count->SetText(std::to_string(goods.LotCount(purse)));
  const bool isLong = count->Text().size() >= 3;
  count->GetNode()->SetLocalScale({isLong ? 1.15f : 1.45f, 1, 1});
  count->SetLetterSpacing(isLong ? -3 : 5);
  Multiple->Need<Label>("txt_Count_Unit")->SetText("<size=\"30\"> 次 </size>招募");
  Multiple->Need<Label>("txt_Num")->SetText(std::to_string(goods.Price(purse)) +
                                            (goods.IsFP(purse) && !goods.IsTicket(purse) ? "Pt" : ""));
}

}  // namespace game::recruit
