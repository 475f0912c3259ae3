// What the standings show.
#include "engine/ui/Image.h"
#include "game/assets/data/Address.h"
#include "game/card/CardIcon.h"
#include "game/event/EventParts.h"
#include "game/event/data/MEventRankingSp.h"
#include "game/event/ranking/EventRanking.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/HaveCard.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/ui/Caption.h"
#include "game/ui/ImageControl.h"
#include "game/ui/TextExtensions.h"
#include "game/util/Clocks.h"
#include "game/util/Texts.h"

namespace game {
namespace {

// Takes 0 for the whole run or 1 to 3 for a season; the index is not checked.
std::string SeasonName(int season) {
  const MUtility& texts = MasterData::Texts();
  return std::array{texts.ranking_sp_period0(), texts.ranking_sp_period1(), texts.ranking_sp_period2(),
                    texts.ranking_sp_period3()}[season];
}

std::string PointsText(int points) {
  return Util::CommaString(points) + MasterData::Texts().ranking_point_unit();
}

std::string DateText(const std::optional<Date>& date) {
  return date ? date->ToMDhmString() : "";
}

}  // namespace

// Has to run before the other view methods, since it sets m_Layout and m_Borders, on which they
// depend.
void EventRanking::InitMain() {
  const MUtility& texts = MasterData::Texts();
  const UserData& user = *UserData::Get();
  m_isSeasonRanking = m_EventSchedule->IsExistSeasonRanking();
  // The two layouts differ in their tabs, but the paths used below outside BindTabs have to exist
  // in both.
  m_Layout = Need(m_isSeasonRanking ? "UICanvas/Event_Ranking_season" : "UICanvas/Event_Ranking");
  m_Layout->SetActive(true);
  m_Layout->Get<Animator>()->Play("In", 0);

  std::vector<int> borders;
  // Each border is the best place of a reward tier: tiers 1 to 10 and 11 to 100 give borders 1 and
  // 11. The tiers of the whole run (0) serve the seasons too. Their order comes from reward_id,
  // and stepping to the next border means going down the ranking only if the ids rise along with
  // the places.
  for (const auto& tier : OrEmpty(MasterData::Get()->mEventRankingReward).GetGroup(m_EventList->event_id, 0))
    borders.push_back(tier.ranking_upper);
  m_Borders = {std::move(borders), user.border};

  LoadAddressableTexture(OwnLoader(), m_Layout->Need<RawImage>("Banner"),
                         Address::BannerSc(m_EventList->banner_id));
  LoadAddressableItemIcon(OwnLoader(), m_Layout->Need<RawImage>("User/PointIcon"), m_EventList->happiness_id);
  m_Layout->Need<Label>("User/Name")->SetText(user.user_name);
  if (const auto card = user.GetHaveCard_Slot(user.m_FavoriteCardSlot))
    m_Layout->Need<CardIcon>("User/Card")->Show(OwnLoader(), card->card_id, card->imageNo);
  m_Layout->Need<Label>("List/Title")->SetText(texts.common_ranking());

  BindButton(m_Layout, "User/Btn_Reward", m_MainExec, MainExec::REWARD)
      ->Get<Caption>()
      ->SetText(texts.ranking_sp_reward_list());
  BindButton(m_Layout, "List/Btn_Reload", m_MainExec, MainExec::UPDATE);
  BindButton(m_Layout, "BoderRanking/Border_1", m_MainExec, MainExec::PREVIOUS_BORDER);
  BindButton(m_Layout, "BoderRanking/Border_3", m_MainExec, MainExec::NEXT_BORDER);
  BindTabs();
  // These calls fill the screen before the first list arrives, so places and season points count
  // as 0 until ListStep repeats them.
  UpdateSeasonPeriod();
  UpdateOwnBlock();
  UpdateTab();
  UpdateActiveBorder();
}

// The order of the bind calls matters, because UpdateTab knows the buttons by their index in
// m_TabButtons.
void EventRanking::BindTabs() {
  const auto bind = [this](const char* path, MainExec exec, const std::string& caption) {
    const Ref<UIOCommonButton> tab = m_TabButtons.emplace_back(BindButton(m_Layout, path, m_MainExec, exec));
    // A button may hold several labels, and all of them get the same caption.
    for (const Ref<Label>& label : tab->GetNode()->GetAllBelow<Label>()) label->SetText(caption);
  };
  const MUtility& texts = MasterData::Texts();
  if (!m_isSeasonRanking) {
    bind("tab_1/Btn_GenaralRanking", MainExec::TAB_RANKER, texts.ranking_sp_all());
    bind("tab_1/Btn_MyRanking", MainExec::TAB_MYRANK, "我的名次");
    return;
  }
  bind("tab_1/Btn_GenaralRanking", MainExec::SSN_TAB_ALL, SeasonName(0));
  bind("tab_1/Btn_GenaralRanking_Early", MainExec::SSN_TAB_SSN1, SeasonName(1));
  bind("tab_1/Btn_GenaralRanking_Middle", MainExec::SSN_TAB_SSN2, SeasonName(2));
  bind("tab_1/Btn_GenaralRanking_End", MainExec::SSN_TAB_SSN3, SeasonName(3));
  bind("Btn_RankingAll", MainExec::SSN_RANKER_ONOFF, texts.ranking_sp_all());
  // UpdateTab disables this button while the border list is shown. Without a handler for clicks in
  // that state, the player could not switch back to the own place.
  m_TabButtons.back()->SetOnDisableClick([this] { m_MainExec = MainExec::SSN_RANKER_ONOFF; });
}

void EventRanking::UpdateTab() {
  const bool isAtBorder = m_Tab == Pivot::RANKER;
  // With seasons the index is the season itself; without them, button 0 is the border list and
  // button 1 the player's surroundings.
  const int lit = m_isSeasonRanking ? m_SsnTab : isAtBorder ? 0 : 1;
  // Index 4, the only one above SEASONS, is the switch between the two lists and follows m_Tab
  // alone. The others are disabled when chosen, so with m_SsnTab at 2 the third button is.
  for (int tab = 0; tab < std::ssize(m_TabButtons); ++tab)
    m_TabButtons[tab]->SetDisable(tab > SEASONS ? isAtBorder : tab == lit);
}

void EventRanking::UpdateActiveBorder() {
  const MUtility& texts = MasterData::Texts();
  const Ref<Node> borders = m_Layout->Need("BoderRanking");
  borders->SetActive(m_Tab == Pivot::RANKER && !m_Borders.IsEmpty());
  borders->Need("Border_1")->SetActive(m_Borders.HasPrevious());
  // A further border is offered only if somebody has come down to it, otherwise FetchAroundBorder
  // would step straight back.
  borders->Need("Border_3")->SetActive(m_Borders.HasNext() && m_ActivateNextBorder);
  const auto text = [&](int step) {
    return Format("{0}{1}{2}", m_Borders.Place(step), texts.ranking_unit(), texts.common_wave());
  };
  // At the first border Place(-1) repeats the first place, on a button that is hidden then.
  borders->Need<Caption>("Border_1")->SetText(text(-1));
  borders->Need<Label>("Border_2/Text")->SetText(text(0));
  borders->Need<Caption>("Border_3")->SetText(text(1));
}

// Without a table of seasons, or for the whole run (0), there is no date.
std::optional<Date> EventRanking::SeasonStart() const {
  const MasterData& master = *MasterData::Get();
  return OrEmpty(master.mEventRankingSp)
      .GetStartDate(m_EventList->event_id, m_SsnTab, *master.mEventSchedule);
}

std::optional<Date> EventRanking::SeasonEnd() const {
  const MasterData& master = *MasterData::Get();
  return OrEmpty(master.mEventRankingSp).GetEndDate(m_EventList->event_id, m_SsnTab, *master.mEventSchedule);
}

void EventRanking::UpdateSeasonPeriod() {
  // The whole run shows only its end, taken from this very run, while a season shows both dates; a
  // missing one leaves its part blank.
  m_Layout->Need<Label>("Period")->SetText(
      m_SsnTab == 0 ? Format("到{0}", DateText(m_EventSchedule->event_end))
                    : Format("{0} {1} {2}", DateText(SeasonStart()), MasterData::Texts().common_wave(),
                             DateText(SeasonEnd())));
}

void EventRanking::UpdateOwnBlock() {
  const MUtility& texts = MasterData::Texts();
  m_Layout->Need<Label>("List/Time")
      ->SetText(texts.ranking_sp_update_time() + texts.common_colon_doublebyte() +
                CountTimeText(m_LastUpdate, texts.ranking_sp_blank_date()));

  const Ref<Node> block = m_Layout->Need("User");
  const auto write = [&](const char* path, const std::string& text) {
    TextExtensions::SetScaledText(*block->Need<Label>(path), text);
  };
  const Season& season = m_Seasons[m_SsnTab];
  // Points of the whole run are the player's own count of the event's item, so they need no answer
  // from the server. Season points come from the standings or from FetchMySeasons.
  const int total = UserData::Get()->TotalItemNum(m_EventList->happiness_id);
  write("RankLabel", SeasonName(m_SsnTab) + texts.ranking_sp_rank());
  write("Rank", PlaceText(season.myRank.value_or(0)) + texts.ranking_unit());
  write("PointLabel", SeasonName(m_SsnTab));
  write("Point", PointsText(m_SsnTab == 0 ? total : season.myPoint.value_or(0)));

  const std::optional<Date> end = m_SsnTab > 0 ? SeasonEnd() : std::nullopt;
  // Beside a season, the figures of the whole run are shown until the season's end has passed. A
  // season without a known end keeps them.
  block->Need("WholeRun")->SetActive(m_SsnTab > 0 && !(end && *end < Util::JapaneseDate()));
  write("WholeRun/Rank", Format("({0} {1}{2})", SeasonName(0), PlaceText(m_MyRank()), texts.ranking_unit()));
  write("WholeRun/Point", Format("({0} {1})", SeasonName(0), PointsText(total)));
}

// --- The list ---

std::string EventRanking::EmptyListText() const {
  const MUtility& texts = MasterData::Texts();
  if (m_SsnTab == 0) return texts.ranking_never_aggregated();
  const MasterData& master = *MasterData::Get();
  // Three cases share two texts: a running season and one without a start date get step1, while
  // one that has a start but is not running gets step0.
  const bool isOn =
      OrEmpty(master.mEventRankingSp)
          .IsInSeason(m_EventList->event_id, m_SsnTab, Util::JapaneseDate(), *master.mEventSchedule);
  const std::string text =
      isOn || !SeasonStart() ? texts.ranking_sp_explain_step1() : texts.ranking_sp_explain_step0();
  // The season number and its start fill the placeholders first; then each bar in the text becomes
  // a line break.
  return ReplaceAll(Format(text, m_SsnTab, DateText(SeasonStart())), "|", "\n");
}

Step EventRanking::ShowList() {
  constexpr int FEWEST_TO_SCROLL = 6;
  constexpr float ROWS_IN_VIEW = 4.5f;
  const Ref<Node> list = m_Layout->Need("List/ScrollV/ScrollV");
  list->SetActive(!m_RankingList.empty());
  m_Layout->Need<Label>("List/Empty")->SetText(m_RankingList.empty() ? EmptyListText() : "");
  if (m_RankingList.empty()) co_return;
  // The same index may now stand for another player. Without this reset, rows whose index is
  // unchanged would keep showing the old list.
  for (RankingNode& row : m_Nodes) row.m_Shown = -1;
  m_ScrollV.Show(list, m_Nodes, m_RankingList.size(), [this](RankingNode& row, int item) {
    // A node is written again only when it receives another item. The bounds test comes first, so
    // an index beyond the list neither reads a row nor marks the node as shown.
    if (item < std::ssize(m_RankingList) && std::exchange(row.m_Shown, item) != item)
      SetRankingNode(*row.m_Obj, item);
  });
  co_await NextFrame();
  FitMovement(m_ScrollV);

  const auto distance = [this](const Standings::One& row) {
    // Widened to 64 bits before subtracting, so the difference cannot overflow an int.
    return std::abs(std::int64_t{row.plc} - m_Borders.Place());
  };
  // Scrolls to the player's own row or to the row nearest the border. On a tie the earlier row
  // wins: for border 100, place 95 listed before 105 is taken.
  const auto wanted = m_Tab == Pivot::MYSELF ? std::ranges::find(m_RankingList, true, &Standings::One::self)
                                             : std::ranges::min_element(m_RankingList, {}, distance);
  // A player who is not in the list leaves the view where it is. The minimum of 6 rows also keeps
  // the divisor below at 1.5 or more.
  if (std::ssize(m_RankingList) < FEWEST_TO_SCROLL || wanted == m_RankingList.end()) co_return;
  // One row less than the index, so that the row before the wanted one stays visible above it.
  const float above = std::max(0.f, static_cast<float>(wanted - m_RankingList.begin() - 1));
  // Position 1 is the top and 0 the bottom. Of 20 rows, index 10 has 9 above the view, and 1 - 9 /
  // 15.5 gives about 0.42; index 19 would fall below 0 and is held at 0.
  m_ScrollV.SetNormalizedPosition(
      std::clamp(1 - above / (static_cast<float>(m_RankingList.size()) - ROWS_IN_VIEW), 0.f, 1.f));
}

void EventRanking::SetRankingNode(Node& node, int index) {
  constexpr int MEDALS = 3, OWN_LABEL = 2;
  const Standings::One& row = m_RankingList[index];
  const bool hasMedal = row.plc >= 1 && row.plc <= MEDALS;
  // Images 0 and 1 alternate from row to row, and image 2 marks the player's own.
  node.Get<ImageControl>()->Change(row.self ? OWN_LABEL : index % 2);
  node.Need("Medal")->SetActive(hasMedal);
  // Places 1 to 3 take images 0 to 2.
  node.Need<ImageControl>("Medal")->Change(row.plc - 1);
  node.Need<Label>("Place")->SetText(
      hasMedal ? "" : Util::CommaString(row.plc) + MasterData::Texts().ranking_unit());
  node.Need<Label>("Name")->SetText(row.name);
  node.Need<Label>("Level")->SetText(Format("{0}", row.rnk));
  TextExtensions::SetScaledText(*node.Need<Label>("Point"), PointsText(row.pt));
  // With image_bloom off, every card appears with picture 1, whichever its owner has set.
  node.Need<CardIcon>("Card")->Show(OwnLoader(), row.cdid,
                                    UserData::Get()->config.image_bloom ? row.cdthmnum : 1);
  LoadAddressableItemIcon(OwnLoader(), node.Need<RawImage>("PointIcon"), m_EventList->happiness_id);
}

}  // namespace game
