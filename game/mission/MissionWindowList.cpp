/*
 * Shows the missions in tabs and rows and turns taps into orders for the rest of the window. A
 * mission list, fetched here or taken from a reply, is sorted into m_Tabs; the tab buttons are
 * rebuilt to match, and the missions of the focused tab become MissionItems, from which the scroll
 * view fills its rows by index. Taps do none of the work themselves: they leave a command in
 * m_MainExec and, where one mission is meant, its index in SendItemIndex. That index counts into
 * the current MissionItems, so UpdataListContents clears it when it replaces them.
 */
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/mission/MissionWindow.h"
#include "game/mission/data/MAchievement.h"
#include "game/ui/Gauge.h"
#include "game/ui/ImageControl.h"
#include "game/ui/Marquee.h"
#include "game/util/ConstData.h"

namespace game {
namespace {

using State = DBConnect::MISSION_STATE;

// The values double as picture numbers for ImageControl::Change, so they must follow the order of
// the pictures.
enum Look { OPEN = 0, ACHIEVED = 1, OVER = 2 };

constexpr const char* FIVE_TABS[] = {"Main_btn/tab_002_active", "Main_btn_2/tab_003_inactive",
                                     "Chara_btn/tab_003_inactive", "Card_btn/tab_003_inactive",
                                     "Extra_btn/tab_004_inactive"};
// Leaves out the fourth path, so tab 3 is Extra_btn here but Card_btn in the row of five.
// Positions in these arrays are the tab numbers that OnTab receives.
constexpr const char* FOUR_TABS[] = {FIVE_TABS[0], FIVE_TABS[1], FIVE_TABS[2], FIVE_TABS[4]};

}  // namespace

// --- A row ---

MissionWindow::NodeMission::NodeMission(Node& node) {
  const Ref<Node> window = node.Need("window_005");
  WindowBG = window->Get<ImageControl>();
  Label = window->Need<ImageControl>("missionTitle_label");
  LineL = window->Need<ImageControl>("line_005_l");
  LineR = window->Need<ImageControl>("line_005_r");
  LineU = window->Need<ImageControl>("line_002");
  PresentIcon = window->Need<RawImage>("Icon/icon_000_present");
  ClearIcon = window->Need("icon_002_present");
  Recive = window->Need("txt_Recieve_2");
  NotRecive = window->Need("txt_NotRecieve");
  PresentName = window->Need<Marquee>("txt_ItemTitle");
  PresentNum = window->Need<engine::Label>("Icon/Item_Num/txt_ItemNum");
  AchieveNum = window->Need<engine::Label>("txt_AchieveNum");
  Deadline = window->Need<engine::Label>("txt_Time");
  ProgressGauge = window->Need<Gauge>("gauge_achieve/gauge_002_bar");
  MoveButton = window->Need<UIOCommonButton>("Btn_Move/button_001_normal");
  ReciveButton = window->Need<UIOCommonButton>("Win_Recieve/button_008_normal");
  MoveButton->SetDragDistance(true);
  ReciveButton->SetDragDistance(true);
  // Outside debug mode DebugButton stays unset, which FillNode tests before touching it. Parts
  // needed in both modes must be looked up above this return.
  if (!ConstData::AppMode_DebugOn()) return;
  DebugButton = window->Need<UIOCommonButton>("DebugButton");
  window->Need<engine::Label>("DebugButton/Text")->SetText(MasterData::Texts().debug_condition());
}

void MissionWindow::NodeMission::ChangeWindow(int index) const {
  for (const Ref<ImageControl>& picture : {WindowBG, Label, LineL, LineR}) picture->Change(index);
  // LineU takes picture 1 for OVER alone and picture 0 for both other looks, so the index cannot
  // simply be passed on as it is above.
  LineU->Change(index == OVER ? 1 : 0);
}

void MissionWindow::NodeMission::ShowState(State state, bool hasJump) const {
  // Any state besides UNACHIEVED and ACHIEVED takes the OVER look, whether the reward was received
  // or missed; Recive and NotRecive below tell those two apart.
  ChangeWindow(state == State::UNACHIEVED ? OPEN : state == State::ACHIEVED ? ACHIEVED : OVER);
  ClearIcon->SetActive(state == State::ACHIEVED || state == State::RECEIVED_REWARD);
  Recive->SetActive(state == State::RECEIVED_REWARD);
  NotRecive->SetActive(state == State::UNRECEIVED_REWARD);
  MoveButton->GetNode()->SetActive(state == State::UNACHIEVED && hasJump);
  // Disabled does not mean dead: FillNode also sets a handler for taps on the disabled button, so
  // that OnReceive can answer them.
  ReciveButton->SetDisable(state != State::ACHIEVED);
}

// Writes empty texts and inactive flags too, so a row that showed another mission before keeps
// nothing of it.
void MissionWindow::FillNode(const NodeMission& node, int index) {
  const MissionData& entry = *MissionItems[index];
  const Row<MMission::One> mission = MasterData::Find(&MasterData::mMission, entry.MissionID);
  const auto& rewards = MasterData::Get()->mMissionReward->Get(entry.MissionID);
  if (rewards.empty()) {
    ClearPicture(node.PresentIcon);
  } else {
    LoadTexture(node.PresentIcon, *rewards.front());
  }
  node.PresentName->SetTexts(rewards.empty() ? "" : mission->name);
  node.PresentNum->SetText(rewards.empty() ? "" : RewardNumber(*rewards.front()));

  // Time is shown on the daily and limited tabs, and there just while the mission is open or its
  // reward still waits. Otherwise the text is empty, which also hides the label.
  const bool isTimed = (FocusTabID == TabID::DAILY || FocusTabID == TabID::LIMITED) &&
                       (entry.State == State::UNACHIEVED || entry.State == State::ACHIEVED);
  const std::string time = isTimed ? MissionTabs::RemainingText(entry.RemainingTime) : "";
  node.Deadline->SetText(time);
  node.Deadline->GetNode()->SetActive(!time.empty());
  node.AchieveNum->SetText(Format(STR_TABLE::SYS_FMT_RATE(), entry.Progress, mission->count));
  node.ProgressGauge->SetValue(static_cast<float>(entry.Progress) / static_cast<float>(mission->count));
  node.ShowState(entry.State, mission->transition != MMission::Transition::NONE);

  // The handlers keep the index, not the entry, and look into MissionItems when tapped. They are
  // therefore tied to the list from which the row was filled.
  const auto receive = [this, index] { OnReceive(index); };
  node.ReciveButton->SetOnClick(receive).SetOnDisableClick(receive);
  node.MoveButton->SetOnClick([this, index] { Choose(index, MainExec::JUMP_ORDER); });
  if (!node.DebugButton) return;
  node.DebugButton->GetNode()->SetActive(mission->task == MMission::Task::Quest_clear_event_deck ||
                                         mission->task == MMission::Task::Quest_clear_deck);
  node.DebugButton->SetOnClick([this, index] { Choose(index, MainExec::DEBUG_CONDITION); });
}

// The first positive field decides the picture, in the order of the tests: a reward with money 100
// and item_id 5 shows the money icon. Clearing first leaves the image empty when no field is set
// or the title's row is not found.
void MissionWindow::LoadTexture(RawImage* image, const MMissionReward::One& reward) {
  ClearPicture(image);
  const AssetLoader loader = OwnLoader();
  if (reward.story_id > 0) return image->SetTexture(StoryIcon);
  if (reward.money > 0) return LoadAddressableMoneyIcon(loader, image);
  if (reward.dia > 0) return LoadAddressableDiaIcon(loader, image);
  if (reward.fp > 0) return LoadAddressableFpIcon(loader, image);
  if (reward.item_id > 0) return LoadAddressableItemIcon(loader, image, reward.item_id);
  if (reward.card_id > 0) return LoadAddressableCardIcon(loader, image, reward.card_id, 1);
  if (reward.avatar_id > 0) return LoadAddressableAvatar(loader, image, reward.avatar_id);
  if (reward.achievement > 0) {
    const Row<MAchievement::One> title = MasterData::Find(&MasterData::mAchievement, reward.achievement);
    if (title) LoadAddressableAchievementRankIcon(loader, image, title->rank_id);
  } else if (reward.gallerybgm_id > 0) {
    LoadAddressableMusicIcon(loader, image);
  }
}

void MissionWindow::Choose(int index, MainExec exec) {
  SendItemIndex = index;
  m_MainExec = exec;
}

void MissionWindow::OnReceive(int index) {
  const MissionData& entry = *MissionItems[index];
  if (entry.State == State::ACHIEVED) {
    Choose(index, MainExec::SINGLE_RECIEVE);
  } else if (entry.State == State::RECEIVED_REWARD) {
    m_MainExec = MainExec::RECEIVED_ERROR;
  } else if (entry.State != State::UNACHIEVED || m_Tabs.IsRecieveLimitTime(&entry)) {
    // Two cases meet here: a state that is neither open, achieved nor received, and an open
    // mission whose time for receiving has run out. An open mission still in time leaves
    // m_MainExec as it was.
    m_MainExec = MainExec::EXPIRED_ERROR;
  }
}

// --- Tabs ---

MissionWindow::MissionListTab::MissionListTab(Node& panel)
    : FadeAnimator(panel.Get<Animator>()),
      Tab04(panel.Need("window_001/moveButton/tab_2")),
      Tab05(panel.Need("window_001/moveButton/tab_1")),
      ScrollObj(panel.Need("ScrollV/ScrollV")),
      NoMissionTxt(panel.Need("window_001/txt_noMission")),
      MissionNum(panel.Need<Label>("window_001/txt_MissionNum")),
      MissionMax(panel.Need<Label>("window_001/txt_MissionMaxNum")) {}

void MissionWindow::MissionListTab::InitTab(bool hasBeginner) {
  using Paths = std::span<const char* const>;
  Tab05->SetActive(hasBeginner);
  Tab04->SetActive(!hasBeginner);
  // Runs again with each new mission list, so the old buttons must go first. Both vectors then
  // grow in step: TabButtons[i] and NewIcon[i] belong to the same tab.
  TabButtons.clear();
  NewIcon.clear();
  for (const char* path : hasBeginner ? Paths(FIVE_TABS) : Paths(FOUR_TABS)) {
    TabButtons.push_back((hasBeginner ? Tab05 : Tab04)->Need<UIOCommonButton>(path));
    NewIcon.push_back(TabButtons.back()->GetNode()->Need("icon_001_new"));
  }
}

void MissionWindow::MissionListTab::Select(int tab) const {
  for (int i = 0; i < std::ssize(TabButtons); ++i) TabButtons[i]->SetDisable(i == tab);
}

void MissionWindow::OnTab(int tab) {
  if (bHoldTab) return;
  const bool isLocked = tab == TabID::LIMITED && m_IsLimitedLocked;
  // Relies on the MainExec values after TAB_TOP following the tab numbers: tab 2 becomes TAB_TOP +
  // 2.
  m_MainExec =
      isLocked ? MainExec::LIMITED_ERROR : static_cast<MainExec>(static_cast<int>(MainExec::TAB_TOP) + tab);
}

// --- The list ---

Step MissionWindow::PickMissionList() {
  constexpr int ALL = static_cast<int>(DBConnect::MISSION_TYPE::ALL);
  Missions missions;
  // The overload below does the rest without waiting, and also serves ApplyStep, whose reply
  // brings a list of its own.
  DBConnect::GetMissionListReceive(co_await Checked(DBConnect::Get()->PickMissionList(ALL)), missions);
  PickMissionList(missions);
}

void MissionWindow::PickMissionList(const Missions& missions) {
  // Must come first: the tab layout, the new icons and the rows are all read from m_Tabs
  // afterwards.
  m_Tabs.Fill(missions);
  m_IsLimitedLocked = MissionJumps::LockedLimited().has_value();
  ListTab.InitTab(!m_Tabs.MissionLists[TabID::BEGINNER].empty());
  const int tabs = static_cast<int>(ListTab.TabButtons.size());
  for (int tab = 0; tab < tabs; ++tab) {
    ListTab.TabButtons[tab]->SetOnClick([this, tab] { OnTab(tab); });
    ListTab.NewIcon[tab]->SetActive(m_Tabs.NewCount[tab] > 0);
  }
  m_AllButton->SetDisable(m_Tabs.NewTotal() == 0);
  // Read before the contents are shown anew and restored afterwards, so that the player stays at
  // the same spot in the list.
  const float place = ListTab.ScrollView.Place();
  // Without beginner missions there are four tabs. A focus on tab 4 then fails 4 < 4 and falls
  // back to DAILY.
  UpdataListContents(FocusTabID < tabs ? FocusTabID : TabID::DAILY);
  ListTab.ScrollView.GoOnAt(place);
}

void MissionWindow::UpdataListContents(int tab) {
  FocusTabID = tab;
  // The index counted into the old MissionItems and could name a different mission in the new
  // ones.
  SendItemIndex.reset();
  MissionItems = m_Tabs.Ordered(tab);
  ListTab.Select(tab);
  ListTab.ScrollView.Show(ListTab.ScrollObj, ListTab.Nodes, MissionItems.size(),
                          [this](const NodeMission& node, int index) { FillNode(node, index); });
  ListTab.MissionNum->SetText(std::to_string(m_Tabs.Achieved[tab]));
  ListTab.MissionMax->SetText(std::to_string(MissionItems.size()));
  ListTab.NoMissionTxt->SetActive(MissionItems.empty());
  constexpr int STOPS = 4;  // on the road to the cup
  // Stop n lights up once n fifths of the tab's missions are achieved, compared in whole numbers
  // to avoid rounding. With 4 of 10 achieved, 4 × 5 = 20 reaches 1 × 10 and 2 × 10 but not 3 × 10,
  // so two stops show. Counting an empty list as one mission keeps 0 >= 0 from lighting the whole
  // road.
  for (int stop = 1; stop <= STOPS; ++stop)
    Need(Format("UICanvas/MissionTop3/window_001/Road/Done{0}", stop))
        ->SetActive(m_Tabs.Achieved[tab] * (STOPS + 1) >= stop * std::max<int>(std::ssize(MissionItems), 1));
}

}  // namespace game
