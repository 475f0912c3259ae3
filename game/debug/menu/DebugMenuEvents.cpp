/*
 * Edits the points of event runs, either the total of a run or the points of one season.
 * EventAddUpEditStep is a loop whose state is m_EventPtEditType: it says which list is on screen,
 * and so what a chosen row or the back key means. The lists fill m_EventRuns and m_SeasonPtList,
 * which are then indexed by m_Chosen. A new number goes through EvePtEditDialog and a question to
 * SaveEventPt, which sends it and takes over the server's figures.
 */
#include "game/assets/data/Address.h"
#include "game/debug/data/EditorLists.h"
#include "game/debug/menu/DebugMenu.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventRankingSp.h"
#include "game/frame/ScreenParts.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"
#include "game/util/Clocks.h"

namespace game {

using namespace EditorLists;

namespace {

using Run = MEventSchedule::One;

// By EventPtEditType.
constexpr const char* TABS[] = {"RankingEventTab", "SeasonEventTab", "OtherTab"};

// Gives 0 for an event that is not in the table.
int PointItemOf(int event_id) {
  const auto event = MasterData::Find(&MasterData::mEventList, event_id);
  return event ? event->happiness_id : 0;
}

// The server is told the run's own id, so an event with that id counts before the run's event.
int EditedItemOf(const Run& run) {
  // For a run with schedule_id 1203 and event_id 1100, the item is that of event 1203 if such an
  // event exists, and otherwise that of event 1100.
  return PointItemOf(MasterData::Find(&MasterData::mEventList, run.schedule_id) ? run.schedule_id
                                                                                : run.event_id);
}

std::string Period(const Date& start, const Date& end) {
  return start.ToString() + "～" + end.ToString();
}

std::string PeriodOfSeason(const Run& run, int season) {
  const auto row = MasterData::Find(&MasterData::mEventRankingSp, run.schedule_id);
  if (!row) return "";
  // Entry n is the end of season n, and entry 0 is set just before the start of the run. So each
  // season goes from the entry before it plus 1 to its own entry: season 1 starts at event_start,
  // and season 2 right after ranking1_end.
  const std::optional<Date> ends[] = {run.event_start - 1, row->ranking1_end, row->ranking2_end,
                                      row->ranking3_end};
  // The table has ends for three seasons. A later season, or one with a missing date on either
  // side, gets an empty text. The season must be at least 1, as the entry before it is read.
  const bool isKnown = season < std::ssize(ends) && ends[season - 1] && ends[season];
  return isKnown ? Period(*ends[season - 1] + 1, *ends[season]) : "";
}

}  // namespace

Step DebugMenu::EventAddUpEditStep() {
  // The rows show totals from UserData, so the items are fetched before the first list.
  co_await GetItemList();
  OpenPanel("ItemEdit", "イベ累計/シーズンポイント操作");
  m_Panel->Need("Bars/EventTabContainer")->SetActive(true);
  ShowEventRuns(EventPtEditType::RANKING);
  for (;;) {
    const bool isBack = co_await NextRequest() == Request::BACK;
    if (m_EventPtEditType == EventPtEditType::SEASON_SELECT) {
      // Back goes up one level from the seasons to the runs; from the other lists it ends the
      // step.
      if (isBack) ShowEventRuns(EventPtEditType::SEASON);
      // Rows count from 0 and seasons from 1. Season 0 is kept for the total of the run, as in the
      // last branch.
      if (!isBack) co_await EvePtEditDialog(m_SeasonRun, m_Chosen + 1);
    } else if (isBack) {
      co_return;
    } else if (m_EventPtEditType == EventPtEditType::SEASON) {
      co_await SeasonSelectStep(m_EventRuns[m_Chosen]);
    } else {
      co_await EvePtEditDialog(m_EventRuns[m_Chosen], 0);
    }
  }
}

// --- The lists ---

void DebugMenu::ShowEventRuns(EventPtEditType type) {
  // The loop in EventAddUpEditStep reads this type to interpret the next request, so it has to
  // change together with the list.
  m_EventPtEditType = type;
  for (int i = 0; i < std::ssize(TABS); ++i) {
    const std::string path = Format("Bars/EventTabContainer/{0}", TABS[i]);
    MarkTab(path, EventPtEditType(i) == type);
    m_Panel->Need<UIOCommonButton>(path)->SetOnClick([this, i] { ShowEventRuns(EventPtEditType(i)); });
  }
  const auto isOnTab = [=](const Run& run) {
    // The season tab takes runs with at least two seasons. The other two tabs split the runs by
    // exist_ranking, so a run with seasons also appears on one of them.
    if (type == EventPtEditType::SEASON) return run.season_ranking > 1;
    return run.exist_ranking == (type == EventPtEditType::RANKING);
  };
  m_EventRuns = FromToday(OrEmpty(MasterData::Get()->mEventSchedule).Where(isOnTab), Util::JapaneseDate());

  const auto take = [this](EditRow& row, int index) {
    const Run& run = *m_EventRuns[index];
    ShowEventRun(row, run);
    row.name->SetText(run.name);
    row.expire->SetText(Period(run.event_start, run.event_end));
    // Runs going on today stand out by their colour.
    if (IsRunning(run, Util::JapaneseDate())) row.ground->SetColor(EditRow::CURRENT);
  };
  ShowList(EditRow::BANNER_TEMPLATE, m_EventRuns.size(), take, [this](int index) {
    return std::to_string(UserData::Get()->TotalItemNum(PointItemOf(m_EventRuns[index]->event_id)));
  });
}

void DebugMenu::ShowEventRun(EditRow& row, const Run& run) {
  row.id->SetText(std::to_string(run.schedule_id));
  if (const auto event = MasterData::Find(&MasterData::mEventList, run.event_id))
    LoadAddressableTexture(OwnLoader(), row.picture, Address::BannerSc(event->banner_id));
}

Step DebugMenu::SeasonSelectStep(Row<Run> run) {
  const JSON2Object reply =
      co_await Checked(Connecting(DBConnect::Get()->GetEventMySeasonPoint(run->schedule_id)));
  const OrderedMap<int, int> points = ReadMap(reply, "ssnPts", "ssn", "pt");
  m_EventPtEditType = EventPtEditType::SEASON_SELECT;
  m_SeasonRun = run;
  m_SeasonPtList.clear();
  // The points of season n are stored at n - 1, the same index as its row in the list.
  for (int season = 1; season <= run->season_ranking; ++season) m_SeasonPtList.push_back(points.Get(season));

  // The run is copied into the function, because the list stays on screen after this step has
  // ended.
  const auto take = [this, run](EditRow& row, int index) {
    ShowEventRun(row, *run);
    row.name->SetText(Format("{0} シーズン{1}", run->name, index + 1));
    row.expire->SetText(PeriodOfSeason(*run, index + 1));
  };
  ShowList(EditRow::BANNER_TEMPLATE, m_SeasonPtList.size(), take,
           [this](int index) { return std::to_string(m_SeasonPtList[index]); });
}

// --- The points ---

Step DebugMenu::EvePtEditDialog(Row<Run> run, int season) {
  const int item_id = EditedItemOf(*run);
  const auto item = MasterData::Find(&MasterData::mItem, item_id);
  // The starting value comes from the seasons fetched earlier, or from the player's total of the
  // item if season is 0.
  int points = season > 0 ? m_SeasonPtList[season - 1] : UserData::Get()->TotalItemNum(item_id);
  const auto add = [&](int by) { points = Stepped(points, by, 0, std::numeric_limits<int>::max()); };
  // A false result ends the edit here, without a question and without a call.
  if (!co_await NumberDialogStep(item ? item->name : "", [&] { return points; }, add)) co_return;
  const std::string part = season > 0 ? Format("シーズン{0}", season) : "";
  if (co_await Ask({"", run->name, part, "のイベントポイント操作をサーバーに保存しますか？"}))
    co_await SaveEventPt(run, season, points);
}

Step DebugMenu::SaveEventPt(Row<Run> run, int season, int points) {
  UserData& user = *UserData::Get();
  DBConnect& connect = *DBConnect::Get();
  if (!co_await Completes(connect.DebugSetEventPt(run->schedule_id, season, points))) {
    co_await Tell("エラー", {"操作できませんでした"});
    co_return;
  }
  const JSON2Object after = connect.m_ResponseJson.getJSON2Object("afterptInfo");
  const int item_id = EditedItemOf(*run);
  const int total = after.getInt("addup"), held = after.getInt("qty"), ofSeason = after.getInt("ssnpt");
  // Picks the text by direction: a total going from 800 to 500 reads 500 (-300), and one from 500
  // to 800 reads 800 (+300). The lowered texts have no sign of their own, as the negative
  // difference brings it. The old value is 64 bits wide, so the subtraction cannot overflow.
  const auto line = [season](int now, std::int64_t before, const char* lowered, const char* raised) {
    return Format(now < before ? lowered : raised, now, now - before, season);
  };
  co_await Tell("成功", {run->name, "のポイント操作を保存しました", "",
                         line(total, user.TotalItemNum(item_id), "累計Pt : {0} ({1})", "通期 : {0} (+{1})"),
                         line(held, user.HaveItemNum(item_id), "所持Pt : {0} ({1})", "所持Pt : {0}"), "",
                         season > 0 ? line(ofSeason, m_SeasonPtList[season - 1], "シーズン{2} : {0} ({1})",
                                           "シーズン{2} : {0} (+{1})")
                                    : ""});
  // Has to come after the message, which compares the reply with the old counts that are still in
  // UserData and m_SeasonPtList.
  user.SetTotalItem(item_id, total);
  user.SetItem(item_id, held);
  // The season list reads its numbers from here, so the new value shows up there too.
  if (season > 0) m_SeasonPtList[season - 1] = ofSeason;
}

}  // namespace game
