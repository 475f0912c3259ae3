// The report on a battle: what each card has done, and what filled the finale's gauge.
#include "game/card/data/MSkillFactor.h"
#include "game/concert/result/BattleResult.h"
#include "game/player/HaveCard.h"
#include "game/player/TemporaryData.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/ui/UIHelper.h"
#include "game/ui/WaitForOk.h"
#include "game/util/Kinds.h"
#include "game/util/Maths.h"

namespace game {
namespace {

// Fills the report window once and shows it on request. InitReport writes the totals against their
// targets, a row for each card of the party and a list of what made up the finale's percentage;
// ReportStep then only opens the window, waits for its button and closes it. The gauges go through
// Fill, each with its own idea of full: a fixed percentage, or the best card's total.
constexpr char REPORT[] = "FrontCanvas/success_report", WINDOW[] = "window_029";
// A finale of 100 per cent therefore fills only half of its gauge.
constexpr int ALL_FANS = 100, FULL_FINALE = 200;  // per cent

// Null marks a factor without a name of its own, which InitReportBonuses leaves out of the list.
const char* BonusName(int factor) {
  switch (factor) {
    case StyleFactor::MELODY_BONUS:
      return "旋律Bonus";
    case StyleFactor::RHYTHM_BONUS:
      return "節奏Bonus";
    case StyleFactor::HARMONY_BONUS:
      return "和聲Bonus";
    case StyleFactor::SOLO_BONUS:
      return "獨奏Bonus";
    default:
      return nullptr;
  }
}

void Fill(Node& gauge, int value, int full) {
  gauge.Get<Gauge>()->SetValue(Util::NormalizeValue(static_cast<float>(value), static_cast<float>(full)));
  // The second look is for a value that reaches or passes full. A gauge without such a picture
  // below it is allowed.
  if (const Ref<ImageControl> look = gauge.GetBelow<ImageControl>()) look->Change(value >= full);
}

}  // namespace

void BattleResult::InitReport() {
  const Ref<Node> window = Need(REPORT)->Need(WINDOW);
  const auto write = [&window](std::string_view path, const std::string& text) {
    window->Need<Label>(path)->SetText(text);
  };
  // The raw total goes through ShownFever, as on the first page, so both show the same number.
  write("txt_performance_num",
        Format("{0}/{1}", ShownFever(m_Score->m_Fever.m_Total), m_MainQuestArea->ConvertLiveTarget()));
  InitReportCards(*window);
  window->Need("Guest")->SetActive(TemporaryData::Get()->m_SelectSupportUser != nullptr);

  Fill(*window->Need("Fan_gauge/gauge_013_bar_01"), m_Score->m_FanRate.m_Total, ALL_FANS);
  write("txt_fan_percent", Format("{0}％", m_Score->m_FanRate.m_Total));
  write("txt_fan_Num1", std::to_string(m_Score->m_FanCount));
  write("txt_fan_Num2", Format("/{0}人", m_MainQuestArea->get_fan_max));

  Fill(*window->Need("Finale_gauge/gauge_013_bar_01"), m_Score->m_FinaleGauge.m_Total, FULL_FINALE);
  write("txt_finale_percent", Format("{0}％", m_Score->m_FinaleGauge.m_Total));
  InitReportBonuses(*window->Need("scroll/ScrollV/ScrollV/Scroll/Content"));
}

void BattleResult::InitReportCards(Node& window) {
  int best = 0;
  // The longest bar belongs to the best card: with a best of 1000, a card with 400 fills 0.4 of
  // its bar.
  for (const auto& [slot, history] : m_Score->m_DamageHistory) best = std::max(best, history->Total());

  for (std::size_t row = 0; row < m_CardExp.size(); ++row) {
    const Ref<Node> icon = window.Need(Format("card_icon{0}", row + 1));
    const Ref<Node> gauge = window.Need(Format("PersonalPerformance_gauge{0}", row + 1));
    const Ref<Node> number = window.Need(Format("txt_personalperformance_num{0}", row + 1));
    // The window has a fixed set of rows, named from 1. Those beyond the party are hidden, and the
    // loop goes on before any card is read for them.
    for (const Ref<Node>& part : {icon, gauge, number}) part->SetActive(row < m_PartyStatus.size());
    if (row >= m_PartyStatus.size()) continue;

    const HaveCard& card = *m_PartyStatus[row].m_Card;
    // The history is looked up by the card's slot, not by the row. A card without an entry has
    // done nothing and shows 0.
    const auto* history = m_Score->m_DamageHistory.Find(card.slot_);
    const int total = history ? (*history)->Total() : 0;
    LoadAddressableCardIcon(OwnLoader(), icon->Need<RawImage>("card_icon"), card.card_id, card.imageNo);
    icon->Need<ImageControl>("rarity")->Change(card.master->rarity - 1);
    Fill(*gauge->Need("gauge_013_bar_02"), total, best);
    // The number is converted for display, while the bar compares raw totals.
    number->Get<Label>()->SetText(std::to_string(ShownFever(total)));
  }
}

void BattleResult::InitReportBonuses(Node& list) {
  // Rows already in the list are removed first, so filling it again does not double them.
  for (const Ref<Node>& row : list.Children()) Destroy(row);
  const auto add = [&](const char* name, int percent) {
    const Ref<Node> row = Instantiate(r_NodeReportFinaleObj, &list);
    row->Need<Label>("txt_FinaleBonusName")->SetText(name);
    row->Need<Label>("txt_PercentNum")->SetText(Format("{0}％", percent));
  };
  // Starts as the whole finale and loses each bonus that gets a row: 120 with bonuses of 30 and 20
  // leaves 70 for the last row.
  int rest = m_Score->m_FinaleGauge.m_Total;
  for (const int id : m_Score->m_StyleFactor) {
    const auto factor = MasterData::Find(&MasterData::mSkillFactor, id);
    // A factor that is skipped is not subtracted either, so its part stays in the rest.
    if (!factor || !BonusName(id)) continue;
    // Rounded down, so a bonus of 12.5 shows 12 and the remaining half also falls to the rest.
    const int percent = Util::Floor(factor->FinaleRate(1));
    add(BonusName(id), percent);
    rest -= percent;
  }
  // No last row when the named bonuses already account for everything.
  if (rest > 0) add("表演技能", rest);
}

Step BattleResult::ReportStep() {
  const Ref<Node> report = Need(REPORT);
  // The blur, the backdrop and the window are switched together: on before the opening animation,
  // and off only after the closing one has finished, or it would not be seen.
  const auto show = [&](bool isShown) {
    m_EffectCamera2->GetNode()->Get<Blur>()->SetEnabled(isShown);
    Need("FrontCanvas/Back")->SetActive(isShown);
    report->SetActive(isShown);
  };
  PlaySe(Se::OPEN);
  show(true);
  co_await UIHelper::WaitAnimation(report->Get<Animator>(), "In");
  co_await WaitForOk(report->Need(WINDOW)->Need<UIOCommonButton>("Btn_OK/button_036_normal"));
  PlaySe(Se::CHOICE);
  co_await UIHelper::WaitAnimation(report->Get<Animator>(), "Out");
  show(false);
}

}  // namespace game
