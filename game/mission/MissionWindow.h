// Missions in five tabs: how far each has come, its reward, and the way to where it can be done.
//
// It ends with a pending jump in JumpData when the player wants to go there.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/mission/MissionJumps.h"
#include "game/mission/MissionRewards.h"
#include "game/mission/MissionTabs.h"
#include "game/ui/DialogScene.h"
#include "game/ui/RewardRow.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

// These three appear here only inside Ref, so a declaration is enough.
class Gauge;
class ImageControl;
class Marquee;

// One window whose methods are spread over three source files but share the state at the end of
// the class. Drive runs MainStep, which owns the loop; the other steps are awaited from there, one
// at a time, so they can use that state without getting in each other's way.
class MissionWindow : public DialogScene {
 public:
  using TabID = MissionTabs::TabID;
  using MissionData = MissionTabs::MissionData;

  static void Describe(engine::Description& description);

  int MissionCount = 0;             // rewards that wait, before and after
  bool m_UpdatePresentBox = false;  // some went into the present box

  Step Drive() override { return MainStep(); }

 private:
  using Node = engine::Node;
  using Missions = std::vector<DBConnect::Mission>;
  using MissionReceive = DBConnect::MissionReceive;

  // What the loop should do next. The tab commands must keep the order of TabID, because ExecStep
  // subtracts TAB_TOP to get the tab: DAILY_TAB 2 becomes 0 and BEGINNER_TAB 6 becomes 4.
  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    DAILY_TAB = 2,
    TAB_TOP = DAILY_TAB,
    MAIN_TAB = 3,
    CHARA_TAB = 4,
    LIMITED_TAB = 5,
    BEGINNER_TAB = 6,
    ALL_RECIEVE = 7,
    SINGLE_RECIEVE = 8,
    JUMP_ORDER = 9,
    RECEIVED_ERROR = 10,
    EXPIRED_ERROR = 11,
    ALL_RECIEVE_ERROR = 12,
    LIMITED_ERROR = 13,
    DEBUG_CONDITION = 14,
  };

  // The parts of one line in the list. Its methods are const because they change the parts
  // referred to, not the references.
  struct NodeMission {
    explicit NodeMission(Node& node);
    void ChangeWindow(int index) const;
    void ShowState(DBConnect::MISSION_STATE state, bool hasJump) const;

    Ref<ImageControl> WindowBG, Label, LineL, LineR, LineU;
    Ref<engine::RawImage> PresentIcon;
    Ref<Node> ClearIcon, Recive, NotRecive;
    Ref<Marquee> PresentName;
    Ref<engine::Label> PresentNum, AchieveNum, Deadline;
    Ref<Gauge> ProgressGauge;
    Ref<UIOCommonButton> MoveButton, ReciveButton;
    Ref<UIOCommonButton> DebugButton;  // for testers only
  };

  struct MissionListTab {
    // Lets ListTab exist as a member before SetUp finds the panel and replaces it.
    MissionListTab() = default;
    explicit MissionListTab(Node& panel);
    void InitTab(bool hasBeginner);
    void Select(int tab) const;

    Ref<engine::Animator> FadeAnimator;
    Ref<Node> Tab04, Tab05, ScrollObj, NoMissionTxt;
    Ref<engine::Label> MissionNum, MissionMax;
    UIOScrollViewWrapper ScrollView;
    std::vector<NodeMission> Nodes;
    std::vector<Ref<Node>> NewIcon;
    // Indexed by TabID; the guide checks the size before it takes the button for beginners.
    std::vector<Ref<UIOCommonButton>> TabButtons;
  };

  using NodeAllReward = RewardRow;
  struct AllRewardWindow {
    UIOScrollViewWrapper ScrollView;
    std::vector<NodeAllReward> Nodes;
    std::vector<AllRewardItem> Items;
  };

  // --- MissionWindow.cpp: its life, its commands, its jumps ---

  void SetUp() override;
  void InitMain();
  Step MainStep();
  Step ExecStep();
  Step RefusalStep(std::string heading, std::string content);
  Step NothingToReceiveStep();
  Step OwnDialogStep(Ref<Node> dialog, Ref<UIOCommonButton> ok);
  Step NotReceivableStep();
  Step JumpOrder();
  Step Tutorial_Navigation();
  Step ConditionDebug();
  std::shared_ptr<MissionData> TakeSelected();

  // --- MissionWindowList.cpp ---

  Step PickMissionList();
  // Takes a list that is already at hand, while the overload without arguments is a step to be
  // awaited.
  void PickMissionList(const Missions& missions);
  void OnTab(int tab);
  void UpdataListContents(int tab);
  void FillNode(const NodeMission& node, int index);
  void OnReceive(int index);
  void Choose(int index, MainExec exec);
  void LoadTexture(engine::RawImage* image, const MMissionReward::One& reward);

  // --- MissionWindowRewards.cpp ---

  Step SingleReceive();
  Step AllRecive();
  Step ApplyStep(MissionReceive reply);
  Step SingleRewardDlg(int mission_id, std::string presents);
  Step AllRewardDlg(std::vector<AllRewardItem> items, std::string info);
  Step NoRoomStep();
  Step EventPointRewardStep(std::vector<int> rewardIDs);
  Step RewardStoryStep(std::vector<std::pair<int, int>> stories);
  void PlayReciveVoice();

  // Holds one command, not a queue: a later one overwrites an earlier one that was not yet served.
  MainExec m_MainExec = MainExec::NONE;
  int FocusTabID = TabID::DAILY;
  // Goes with the commands about a single mission. TakeSelected reads it once and clears it.
  std::optional<int> SendItemIndex;  // in MissionItems
  bool bHoldTab = false;             // a command is being served
  // Set by a command that found the list out of date; MainStep clears it as it fetches the new
  // list.
  bool bUpdateList = false;          // after it
  bool m_IsLimitedLocked = false;

  MissionTabs m_Tabs;
  // SendItemIndex counts in this list, so the two must belong together when a command is served.
  // Entries are shared pointers, and a step that holds one keeps it alive even if the list is
  // replaced.
  MissionTabs::List MissionItems;  // of the tab on show
  MissionListTab ListTab;
  AllRewardWindow AllRewardWin;
  Ref<UIOCommonButton> m_AllButton;
  // Filled in from the scene's data through the field that Describe names.
  engine::TexturePtr StoryIcon;
};

}  // namespace game
