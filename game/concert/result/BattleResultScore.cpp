// The first page of a battle's result: scores, ranks, and what it waits for.
#include "game/concert/result/BattleResult.h"
#include "game/event/EventRewardDialog.h"
#include "game/master/MUtility.h"
#include "game/player/Tutorial.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/util/Maths.h"
#include "game/util/ScreenPoints.h"

namespace game {

// Converts raw fever to the number shown, rounded down, and runs the first page around it.
// InitPage1 fills the gauges and the reward pages; Page1Step starts the reveal of rank and rewards
// beside the animations, then shows the dialogs for tickets and event points. After that a guide
// leads on, or ServePage1 answers m_Page1Exec, which buttons and swipes set, until the page is
// left.
int BattleResult::ShownFever(int fever) {
  return Util::Floor(MMainQuestAreaOne::ConvertLiveRate * static_cast<float>(fever));
}

void BattleResult::InitPage1() {
  const auto show = [this](std::string_view style, int total, int full, const std::string& text) {
    const Ref<Node> block = m_ScoreObj->Need(style);
    block->Need<Gauge>("GaugeFrame/Gauge")
        ->SetValue(Util::NormalizeValue(static_cast<float>(total), static_cast<float>(full)));
    block->Need<Label>("Text/StatusText")->SetText(text);
  };
  const MUtility& constants = MasterData::Texts();
  const int fever = m_Score->m_Fever.m_Total, fans = m_Score->m_FanRate.m_Total,
            finale = m_Score->m_FinaleGauge.m_Total;
  // Each gauge is full at the value for rank S. Fever is measured raw and only its text is
  // converted.
  show("Melody", fever, m_MainQuestArea->clear_rank_S, std::to_string(ShownFever(fever)));
  show("Rhythm", fans, constants.fan_rate_rank_S(), Format("{0}％", fans));
  show("Harmony", finale, constants.finale_gauge_rank_S(), Format("{0}％", finale));
  m_ScoreObj->Need("Harmony")->SetActive(m_ResultRank > ScoreRank::C);

  // The pages come first, because ResetRewards already fills the slots from them.
  m_RewardPages = RewardPagesOf(*m_Reward);
  ResetRewards();
}

Step BattleResult::Page1Step() {
  ResetRewards();
  m_Page1Exec = Page1Exec::NONE;
  StartPage1();
  // Runs beside what follows and is kept, so that it can be stopped when the page is left.
  m_Reveal = StartRoutine(RevealStep());
  co_await PlayThrough({m_Page1Anim, m_Page1Anim2});

  for (const QuestRewardItem& ticket : m_Reward->m_EventTicket) co_await EventTicketGetStep(ticket, false);
  for (const QuestRewardItem& ticket : m_Reward->m_CampaignTicket) co_await EventTicketGetStep(ticket, true);
  co_await EventPointRewardStep();
  // In a guided battle the guide's own button leads on, so neither the lesson on losing nor the
  // usual buttons are served.
  if (IsGuided()) {
    co_await Page1Guide();
  } else {
    co_await LoseGuideStep();
    co_await ServePage1();
  }

  if (m_DebugRank > 0) {
    co_await DebugRankStep();
  } else {
    PlaySe(Se::DECISION);
  }
  m_Reveal.Stop();  // after a tap it may still be turning pages
  m_Page1RewardEffect.Stop();
  co_await ExitPage1();
  m_Page1RewardEffect.Release();
}

Step BattleResult::RevealStep() {
  co_await UpdateRank();
  co_await UpdateItem();
}

Step BattleResult::EventTicketGetStep(QuestRewardItem ticket, bool isCampaign) {
  // Whole numbers, multiplied before dividing: 5 tickets at 60 + 30 per cent give 450 / 100 = 4.
  const int base = m_MainQuestArea->get_event_ticket * (m_Reward->m_Fan + m_Reward->m_AddFan) / 100;
  // This is no coroutine itself, so the lambda copies what it needs; the locals are gone when the
  // dialog opens.
  return EventDialogStep([=](EventRewardDialog& dialog) {
    dialog.SetConcertTicket(ticket.m_ItemID, ticket.m_ItemNum, base);
    if (isCampaign) dialog.SetTicketDialogTitle(MasterData::Texts().special_gotouchi_rewards());
  });
}

// After the first battle that is lost.
Step BattleResult::LoseGuideStep() {
  constexpr float PAUSE = 0.5f;
  int& step = UserData::Get()->m_OneTimeQuestLoseStep;
  // Reaching the value for rank B is not a loss, and a step other than 0 means the lesson was
  // already given.
  if (m_Score->m_Fever.m_Total >= m_MainQuestArea->clear_rank_B || step != 0) co_return;
  co_await Seconds(PAUSE);
  co_await HowToPlayStep(Tutorial::HowTo::BATTLE_LOSE);
  // Recorded after the explanation, so one that was broken off can come again.
  co_await SetTutorialStep(Tutorial::QUEST_LOSE, UserData::CheckOneTimeTutorialNext(step));
}

Step BattleResult::ServePage1() {
  BindButton(m_ScoreObj, "ReportButton", m_Page1Exec, Page1Exec::REPORT);
  m_Page1NextButton->SetOnClick([this] { m_Page1Exec = Page1Exec::NEXT; });
  ShowDebugPanel(IsResultCheck());
  // The debug panel and the escape key end the page just as the next button does.
  while (m_Page1Exec != Page1Exec::NEXT && m_DebugRank == 0 && !Util::IsPressEscape()) {
    switch (m_Page1Exec) {
      case Page1Exec::REPORT:
        PlaySe(Se::CATEGORY_OK);
        co_await ReportStep();
        break;
      case Page1Exec::REWARD_PAGE_L_BUTTON:
        co_await TurnRewardPage(-1, Se::TAB);
        break;
      case Page1Exec::REWARD_PAGE_L_SWIPE:
        co_await TurnRewardPage(-1, Se::COUNT);
        break;
      case Page1Exec::REWARD_PAGE_R_BUTTON:
        co_await TurnRewardPage(1, Se::TAB);
        break;
      case Page1Exec::REWARD_PAGE_R_SWIPE:
        co_await TurnRewardPage(1, Se::COUNT);
        break;
      default:
        break;
    }
    // Cleared after the request is done, so taps made during a turn or while the report was open
    // are dropped.
    m_Page1Exec = Page1Exec::NONE;
    // Gives the frame back; without it the loop would never let an input arrive.
    co_await NextFrame();
  }
}

Step BattleResult::DebugRankStep() {
  // Both ranks are changed before SetMVP and the voice, which are done anew for the chosen rank.
  m_ResultRank = m_Score->m_TotalRank = m_DebugRank;
  SetMVP(m_MVPCard);
  // Without a voice there is nothing to load, and the talk is left as it is.
  if (!m_Page1Voice) co_return;
  LoadVoice(m_Page1Voice);
  co_await LoadWUAsync(m_Page1Voice);
  ShowTalk(m_Page1Voice);
}

}  // namespace game
