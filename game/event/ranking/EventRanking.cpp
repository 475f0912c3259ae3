/*
 * Runs the standings screen and fetches its lists. SetEvent has to come before Drive, which builds
 * the screen and then carries out one request at a time from m_MainExec, where the buttons put
 * them. ExecStep turns a request into a change of tab, season or border and hands over to
 * ListStep. That step fetches what the chosen Season lacks, copies it to m_RankingList and has the
 * view redrawn, so going back to a season shows its kept list until an update or another border
 * calls for a new one.
 */
#include "game/event/ranking/EventRanking.h"

#include "game/event/EventPointRewardDialog.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/player/UserData.h"
#include "game/ui/UIHelper.h"

namespace game {

ENGINE_COMPONENT(EventRanking);

namespace {

// A larger plc is a worse place: for place 1000, rows from 980 to 1005 reach it, rows from 400 to
// 620 do not. A missing or empty list reaches nothing.
bool Reaches(const std::optional<DBConnect::GetEventRankingListOne>& list, int place) {
  return list && std::ranges::any_of(list->rankingList, [=](const auto& row) { return row.plc >= place; });
}

}  // namespace

void EventRanking::SetEvent(int schedule_id) {
  m_EventSchedule = MasterData::Find(&MasterData::mEventSchedule, schedule_id);
  if (m_EventSchedule) m_EventList = MasterData::Find(&MasterData::mEventList, m_EventSchedule->event_id);
}

Step EventRanking::Drive() {
  if (!m_EventList) co_return;
  InitMain();
  const Ref<CanvasGroup> input = m_Layout->Get<CanvasGroup>();
  input->SetCatchesTouches(false);
  m_Common->SetSceneNameAndAnimIn("排行榜");
  // The first list loads while the screen fades in. Touches stay off until m_RankingUpdate is set,
  // so no request can start a second ListStep beside it.
  StartRoutine(ListStep());
  co_await Root::Get()->FadeIn();
  co_await UIHelper::WaitAnimation(m_Layout->Get<Animator>());
  while (!m_RankingUpdate) co_await NextFrame();
  input->SetCatchesTouches(true);
  m_Common->InitSelect();

  for (TakeCommonRequest(m_MainExec); m_MainExec != MainExec::CLOSE; TakeCommonRequest(m_MainExec)) {
    if (m_MainExec != MainExec::NONE) co_await ExecStep(m_MainExec);
    // Cleared after the step, so a request made while it ran is dropped.
    m_MainExec = MainExec::NONE;
    if (m_CommonStatus > 0) {
      co_await Root::Get()->FadeOut();
      co_return;
    }
    co_await NextFrame();
  }
  m_Common->HeaderLeftAnimOUT();
  // The index is saved, not the place; InitMain fits it to the borders of the next event.
  UserData::Get()->SetBorderPage(m_Borders.Current());
  input->SetCatchesTouches(false);
  co_await UIHelper::WaitAnimation(m_Layout->Get<Animator>(), "Out");
}

Step EventRanking::ExecStep(MainExec exec) {
  Season& season = m_Seasons[m_SsnTab];
  switch (exec) {
    case MainExec::ADD_DIA:
      return BuyDialog();
    case MainExec::HEAL_STAMINA:
      return HealStaminaStep();
    case MainExec::REWARD:
      return RewardStep();
    case MainExec::UPDATE:
      (m_Tab == Pivot::RANKER ? season.aroundBorder : season.aroundMe).reset();
      // The border list may not contain the player, so clearing the points makes ListStep ask
      // FetchMySeasons again for a season.
      if (m_Tab == Pivot::RANKER) {
        for (Season& each : m_Seasons) each.myPoint.reset();
      }
      break;
    case MainExec::PREVIOUS_BORDER:
    case MainExec::NEXT_BORDER:
      m_Borders.Move(exec == MainExec::NEXT_BORDER ? 1 : -1);
      season.aroundBorder.reset();
      m_Layout->Need<Animator>("BoderRanking/Border_2/Bus")->Play("Hop", 0);
      break;
    case MainExec::TAB_RANKER:
      m_Tab = Pivot::RANKER;
      break;
    case MainExec::TAB_MYRANK:
      m_Tab = Pivot::MYSELF;
      break;
    case MainExec::SSN_RANKER_ONOFF:
      m_Tab = m_Tab == Pivot::RANKER ? Pivot::MYSELF : Pivot::RANKER;
      break;
    default:
      // The four season requests must stay consecutive: SSN_TAB_SSN2 is 10, and 10 - 8 selects
      // season 2.
      m_SsnTab = static_cast<int>(exec) - static_cast<int>(MainExec::SSN_TAB_ALL);
  }
  PlaySe(exec == MainExec::UPDATE ? Se::CATEGORY_OK : Se::TAB);
  UpdateTab();
  return ListStep();
}

Step EventRanking::RewardStep() {
  PlaySe(Se::CATEGORY_OK);
  const Ref<EventPointRewardDialog> dialog = CreateSubScene<EventPointRewardDialog>();
  dialog->SetEvent(m_EventSchedule, EventPointRewardDialog::Tab::RANKING);
  co_await DriveSubScene(dialog);
}

// --- Lists ---

Step EventRanking::ListStep() {
  Season& season = m_Seasons[m_SsnTab];
  if (m_Tab == Pivot::MYSELF) {
    if (!season.aroundMe) season.aroundMe = co_await Fetch(m_Borders.Place());
  } else if (!season.aroundBorder || season.border != m_Borders.Place()) {
    co_await FetchAroundBorder();
  }
  const Standings& shown = *(m_Tab == Pivot::MYSELF ? season.aroundMe : season.aroundBorder);
  m_RankingList = shown.rankingList;
  m_LastUpdate = shown.dt;
  // At the last border Place(1) repeats the current place, but there HasNext keeps the button
  // hidden.
  m_ActivateNextBorder = Reaches(season.aroundNextBorder, m_Borders.Place(1));
  UpdateActiveBorder();

  for (const Standings::One& row : m_RankingList) {
    if (!row.self) continue;
    season.myRank = row.plc;
    season.myPoint = row.pt;
  }
  if (m_SsnTab > 0 && !(season.myRank && season.myPoint)) co_await FetchMySeasons();
  UpdateSeasonPeriod();
  UpdateOwnBlock();
  co_await ShowList();
  m_RankingUpdate = true;
}

StepOf<std::optional<EventRanking::Standings>> EventRanking::Fetch(int place) {
  co_return Standings(co_await Checked(Connecting(DBConnect::Get()->GetEventRankingList(
      m_EventSchedule->schedule_id, static_cast<int>(m_Tab), place, m_SsnTab))));
}

// A border that nobody has come down to gives way to the one before it.
Step EventRanking::FetchAroundBorder() {
  Season& season = m_Seasons[m_SsnTab];
  season.aroundNextBorder.reset();
  season.aroundBorder = co_await Fetch(m_Borders.Place());
  // With borders 1, 100 and 1000 and only 300 players, border 1000 gives way to 100. The list
  // fetched for 1000 is kept as the next one, which saves a call and shows that nobody is there.
  while (!Reaches(season.aroundBorder, m_Borders.Place()) && m_Borders.HasPrevious()) {
    m_Borders.Move(-1);
    season.aroundNextBorder = season.aroundBorder;
    season.aroundBorder = co_await Fetch(m_Borders.Place());
  }
  // m_Borders is shared by all seasons, so each season notes the place its list belongs to;
  // ListStep fetches again when they differ.
  season.border = m_Borders.Place();
  if (!season.aroundNextBorder && m_Borders.HasNext())
    season.aroundNextBorder = co_await Fetch(m_Borders.Place(1));
}

Step EventRanking::FetchMySeasons() {
  const int run = m_EventSchedule->schedule_id;
  const JSON2Object places = co_await Checked(Connecting(DBConnect::Get()->GetEventMyRanking(run)));
  const JSON2Object points = co_await Checked(Connecting(DBConnect::Get()->GetEventMySeasonPoint(run)));
  const auto placeIn = [](const JSON2Object& one) {
    return one.getInt("exist") == 1 ? one.getInt("plc") : 0;
  };
  const auto forSeasons = [this](const JSON2Array& list, auto take) {
    for (int i = 0; i < list.size(); ++i) {
      const JSON2Object one = list.getJSON2Object(i);
      if (const int id = one.getInt("ssn"); id > 0 && id <= SEASONS) take(m_Seasons[id], one);
    }
  };
  // Zero means known but absent. Seasons that the answers leave out would otherwise stay unset and
  // be asked for on every ListStep.
  for (Season& season : m_Seasons) season.myRank = season.myPoint = 0;
  m_Seasons[0].myRank = placeIn(places);
  forSeasons(places.getJSON2Array("ssnRanks"),
             [&](Season& season, const JSON2Object& one) { season.myRank = placeIn(one); });
  forSeasons(points.getJSON2Array("ssnPts"),
             [](Season& season, const JSON2Object& one) { season.myPoint = one.getInt("pt"); });
}

}  // namespace game
