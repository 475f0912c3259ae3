// Whatever sends the player to another screen: missions, banners, the footer's tabs and the header's buttons.
// The sample has no mission or banner of many kinds, so one of each is rewritten for every way.
#include "game/home/data/MypageBanner.h"
#include "game/master/MasterData.h"
#include "game/player/JumpData.h"
#include "tests/journeys/quest/QuestRoad.h"

namespace game {
namespace {

using To = MMission::Transition;
using Jump = MypageBanner::Jump;

// Decides how a way is set out on and where it has to end. A mission is followed from its window
// and must return to it, while a banner or a tab starts from the home screen and returns there.
// Each value also gets a run of the test of its own.
enum Origin { MISSION, BANNER, TAB };

// One row of the table below: how to set out, what must show on arrival, and how many presses lead
// back. Members with a default may be left out at the end of a row, but not skipped in the middle.
struct Way {
  Origin origin;
  int kind;           // a mission's transition or a banner's jump
  std::string value;  // the mission's target, the banner's value, the tab's name
  std::string there;  // what shows on arrival
  int backs = 1;      // presses of the back key until the player is where she set out
  int stage = 0;      // that is selected there
  bool hasLp = true;  // in its header
};

// An event is reached only by a tile of its own. FollowMission also compares with this text to
// choose the mission's task.
constexpr char TILE[] = "11012";  // of the festival, which is not the latest event
// If this list shows, the missions are open. Both setting out and coming back are judged by it.
constexpr char MISSIONS[] = "MissionTop3/ScrollV/ScrollV/Scroll";

// The rows are walked in this order within one journey, so each has to leave the game where the
// next can start. For example, QUEST_MAIN with the value 2 must arrive at MainQuestTop with stage
// 2 selected and take two presses back. 0 presses means that the player never leaves the home
// screen. The mission rows come first, which the search in the last test relies on.
const Way WAYS[] = {
    {MISSION, To::LOCAL_QUEST, "", "LocalQuestTop"},
    {MISSION, To::MEMBER, "", "CardDeckMenu/UINewCanvas"},
    {MISSION, To::STORY, "", "Btn_Main/door"},
    {MISSION, To::SCOUT, "", "Gacha3/UICanvas", 1, 0, false},
    {MISSION, To::MENU, "", "menutop/Btn_Title"},
    {MISSION, To::FRIEND, "", "friendList"},
    {MISSION, To::EXCHANGE, "", "TradeShop/UICanvas/Groups"},
    {MISSION, To::EVENT, TILE, "RankingEventTop"},
    {MISSION, To::MAIN_QUEST_NORMAL, "", "MainQuestTop"},
    {MISSION, To::PRACTICE, "", "CardSelectScene"},
    {MISSION, To::SKIL_ROAD, "", "CardSelectScene"},
    {MISSION, To::CHARA_STORY, "", "MemberList"},
    {MISSION, To::EVENT_NORMAL, "", "BingoEventTop"},  // no event is meant: the latest one
    {MISSION, To::EVENT_HARD, TILE, "MainQuestTop"},
    {MISSION, To::GIFT_CARD, "", "CharaGiftDialog", 2},
    {MISSION, To::BLOOMING_CARD, "20000", "underUi/Base/Blooming"},
    {MISSION, To::LOCAL_QUEST_YOKOHAMA, "", "AreaWindow/Title"},
    {MISSION, To::LOCAL_QUEST_LEGEND, "", "AreaWindow/Title"},  // no such stop: the first one
    {MISSION, To::BINGO_TOP, "", "BingoEventTop"},
    {MISSION, To::HOME, "", "Mypage", 0},
    {BANNER, Jump::GACHA, "1000", "Gacha3/UICanvas"},
    {BANNER, Jump::EVENT, "1", "RankingEventTop"},
    {BANNER, Jump::NOTICE, "web/news_festival.html", "Notice_Detail/Btn_Cancel", 2},
    {BANNER, Jump::MISSION, "2", "tab_1/Main_btn_2/tab_003_inactive/Button/Disable"},
    {BANNER, Jump::QUEST_GOTOCHI_TOP, "", "LocalQuestTop", 2},
    {BANNER, Jump::QUEST_GOTOCHI, "2", "AreaWindow/Title", 3},
    {BANNER, Jump::SHOP_TOP, "", "ShopTop/MainCanvas"},
    {BANNER, Jump::DIA_TOP, "", "ShopDiaBuyDialog"},
    {BANNER, Jump::SHOP, "4", "ShopTop/MainCanvas"},
    {BANNER, Jump::DIA, "", "ShopDiaBuyDialog"},
    {BANNER, Jump::QUEST_TOP, "", QuestRoad::TAB},
    {BANNER, Jump::MEMBERTOP, "", "CardDeckMenu/UINewCanvas"},
    {BANNER, Jump::QUEST_MAIN, "2", "MainQuestTop", 2, 2},
    {BANNER, Jump::CHANGE_CHAPTER, "", "MainQuestMap", 3},
    {BANNER, Jump::PRACTICE_MEMBER, "", "CardSelectScene", 2},
    {BANNER, Jump::BROWSER, "https://example.org/", "Mypage", 0},
    {BANNER, Jump::SKILLROAD, "20000", "underUi/Base/SkillRoad", 3},
    {BANNER, Jump::MEMBER_GIFT, "", "CharaGiftDialog", 2},
    {BANNER, Jump::OPEN_LUCKY_BAG, "", "ItemListWindow/UICanvas", 2},
    {TAB, 0, "Story", "Btn_Main/door"},
    {TAB, 0, "Card", "CardDeckMenu/UINewCanvas"},
    {TAB, 0, "Gacha", "Gacha3/UICanvas", 1, 0, false},
    {TAB, 0, "Quest", QuestRoad::TAB},
    {TAB, 0, "Shop", "ShopTop/MainCanvas", 1, 0, false},
    {TAB, 0, "Menu", "menutop/Btn_Title"},
};

// From the place that a mission leads to, a tap opens another screen.
struct Sight {
  int kind;
  std::string tap, screen;
};

// Not every mission has a row here, and LookAround passes over those without one. Each kind must
// also be among the missions in WAYS, because the last test looks it up there unchecked.
const Sight SIGHTS[] = {
    {To::LOCAL_QUEST, "StageWindow/Scroll", "AreaWindow/List/ScrollV/Scroll/Content/Area"},
    {To::MEMBER, "CenterRight/Button4", "FreePractice"},
    {To::STORY, "Btn_Main/door", "MainStory_Chapter"},
    {To::MENU, "Btn_Item/button_069_normal", "ItemListWindow"},
    {To::FRIEND, "friendList/ScrollV/ScrollV/Scroll/Content/FriendRow/New/Btn_Detail", "PlayerDetail"},
    {To::EXCHANGE, "Content/CounterRow/Node_PtBana_1/Button", "TradeShop/UICanvas/Goods"},
    {To::EVENT, "EventTop/Right/PointTicket/Buttons/TradeButton", "TradeShop"},
    {To::MAIN_QUEST_NORMAL, "Beside/WorldMapButton", "MainQuestMap"},
    {To::CHARA_STORY, "Content/Group/Node/Line/Node_MemberTop0_1", "MainStoryEp/MainStory_Episode"},
    {To::EVENT_HARD, "EventUI/PointTicket/Buttons/RankingButton", "EventRanking"},
    {To::BINGO_TOP, "SystemEventTop/Btn_Bingo", "BingoPlayScene"},
};

class Jumps : public GameVisit {
 protected:
  // The player is changed before the game loads her. Without the tie to a friend there would be no
  // row in the friend list to tap.
  void Begin(pilot::Journey& journey) {
    WithPlayer([](sample::Player& me) {
      me.missions.clear();
      me.friends.ties[4] = {sample::Friendship::FRIENDS, pilot::Journey::START - 600, false};
    });
    GoHome(journey);
  }

  static void FollowMission(pilot::Journey& journey, const Way& way) {
    // One mission stands for all of them and is rewritten in place for each way. The table hands
    // its rows out as const, hence the cast.
    auto& mission = const_cast<MMission::One&>(*MasterData::Get()->mMission->Get(20000001));
    mission.transition = way.kind;
    // Static, so that it is set by the first call alone, before the task is changed for the first
    // time. Read at each call, it would pick up Item_get once an event's way had been followed.
    static const int own_task = mission.task;
    mission.task = way.value == TILE ? MMission::Task::Item_get : own_task;
    // No value gives the target 0, and "11012" gives 11012. stoi throws on anything that is not a
    // number.
    mission.target_list.at(0) = way.value.empty() ? 0 : std::stoi(way.value);
    // After the way back from the last mission the window is still open, and only the first one
    // needs the button.
    if (!IsShown(MISSIONS)) journey.Tap("btn_mission");
    journey.WaitForPart(MISSIONS);
    journey.Wait(1);
    journey.Tap(RowWith(std::string(MISSIONS) + "/Content", mission.name) + "/window_005/Btn_Move");
  }

  void FollowBanner(pilot::Journey& journey, const Way& way) const {
    // All banners get the same jump, so it does not matter which of them the strip shows at the
    // moment of the tap.
    for (const auto& row : MasterData::Get()->mMypageBanner->Rows()) {
      auto& banner = const_cast<MypageBanner::One&>(*row);
      banner.jump = way.kind;
      // A notice needs a full address, so the sample server's own is put before the page's path.
      // The other values are used as they stand.
      banner.val = (way.kind == Jump::NOTICE ? m_World.Address() : "") + way.value;
    }
    journey.Tap("banner_mask");
  }

  static void TryHeader(pilot::Journey& journey, const Way& way) {
    const char* const LP = "AddStaminaButton";
    for (const auto& [button, window] :
         {std::pair{LP, "LPRecoveryWindow"}, std::pair{"AddDiaButton", "ShopDiaBuyDialog"}}) {
      // Compares pointers, not letters, which works because the pair was made from LP itself.
      if (!way.hasLp && button == LP) continue;
      journey.Tap(button);
      journey.Wait(2);
      EXPECT_TRUE(IsShown(window)) << window;
      journey.Back();
      journey.Wait(2);
      // The window has to be gone and the screen below it still the one that the player had
      // reached.
      EXPECT_TRUE(IsShown(way.there) && !IsShown(window)) << window;
    }
  }

  // What she opens there leads back there, not to the missions.
  static void LookAround(pilot::Journey& journey, const Way& way) {
    // Searches by the kind alone, and the caller sees to it that only missions come here.
    const auto sight = std::ranges::find(SIGHTS, way.kind, &Sight::kind);
    if (sight == std::end(SIGHTS)) return;
    journey.Tap(sight->tap);
    QuestRoad::Settle(journey, 3);
    journey.Shot(Format("{0}-beyond", way.kind));
    EXPECT_TRUE(IsShown(sight->screen));
    journey.Back();
    QuestRoad::Settle(journey, 3);
    EXPECT_TRUE(IsShown(way.there) && !IsShown(sight->screen)) << sight->screen;
  }

  // How many presses it took.
  static int GoBack(pilot::Journey& journey, const Way& way) {
    // Where the way ends on the home screen itself there is nothing to go back from. A mission is
    // back when its list shows. Banners and tabs are back only when the home screen is free, so a
    // notice needs two presses: one for its page, one for the window behind it.
    const auto isBack = [&] {
      if (way.there == "Mypage") return true;
      if (way.origin == MISSION) return IsShown(MISSIONS);
      return IsShown(HOME) && !IsShown(way.there) && !IsShown("NoticeWindow") && !IsShown(MISSIONS);
    };
    int backs = 0;
    for (; !isBack(); ++backs) {
      // Allows five presses. If the player is still not back after the fifth, the journey fails
      // here and does not go on for ever.
      if (backs > 4) journey.Fail("the back key does not lead back");
      journey.Back();
      QuestRoad::Settle(journey, 5);
    }
    return backs;
  }
};

class JumpsTest : public Jumps, public testing::WithParamInterface<Origin> {};

// For each way of one origin: set out, check the arrival, try what can be opened from there, then
// count the presses back. At the end no jump may be left over, or the next way would start with
// it.
TEST_P(JumpsTest, ArriveAndTheBackKeyLeadsBack) {
  pilot::Journey journey(Format("jumps-{0}", static_cast<int>(GetParam())), Start("rich"));
  Begin(journey);
  for (const Way& way : WAYS) {
    if (way.origin != GetParam()) continue;
    const std::string name = way.origin == TAB ? way.value : std::to_string(way.kind);
    SCOPED_TRACE(name);
    if (way.origin == MISSION) FollowMission(journey, way);
    if (way.origin == BANNER) FollowBanner(journey, way);
    if (way.origin == TAB) journey.Tap("BottomMiddle/" + way.value + "Button");
    QuestRoad::Settle(journey, 6);  // a stop's title card comes before its story
    journey.Shot(name);
    EXPECT_TRUE(IsShown(way.there));
    if (way.stage > 0) EXPECT_EQ(UserData::Get()->m_SelectStage, way.stage);
    // Only where a single press leads back, since otherwise other screens lie in between. Banners
    // are left out.
    if (way.origin != BANNER && way.backs == 1) TryHeader(journey, way);
    if (way.origin == MISSION) LookAround(journey, way);
    EXPECT_EQ(GoBack(journey, way), way.backs);
    EXPECT_FALSE(JumpData::IsValidMission());
    EXPECT_LT(JumpData::Get()->banner_jump_param, 1) << "it would lead the next tap astray";
  }
  // The banner for the browser must have opened its page exactly once, and the runs for missions
  // and tabs not at all.
  EXPECT_EQ(std::ranges::count(m_Addresses, "https://example.org/"), GetParam() == BANNER ? 1 : 0);
}

INSTANTIATE_TEST_SUITE_P(From, JumpsTest, testing::Values(MISSION, BANNER, TAB));

// From the place that a mission leads to, and from beyond.
TEST_F(Jumps, ATabLeadsAwayForGood) {
  pilot::Journey journey("jumps-away", Start("rich"));
  Begin(journey);
  // Follows a mission, goes one screen further if a tap is given, and leaves by the shop's tab.
  // The mission must then be forgotten, and the screen that was left must not show through. It
  // ends on the home screen, where the next mission begins.
  const auto leave = [&](const Way& way, const std::string& tap, const std::string& screen) {
    SCOPED_TRACE(screen);
    FollowMission(journey, way);
    QuestRoad::Settle(journey, 4);
    if (!tap.empty()) journey.Tap(tap);
    QuestRoad::Settle(journey, 3);
    journey.Tap("BottomMiddle/ShopButton");
    QuestRoad::Settle(journey, 4);
    EXPECT_TRUE(IsShown("ShopTop/MainCanvas") && !IsShown(screen));
    EXPECT_FALSE(JumpData::IsValidMission());
    journey.Tap("BottomMiddle/HomeButton");
    QuestRoad::Settle(journey, 4);
  };
  // Banners and tabs have numbers of their own that may equal a mission's. The first match is the
  // mission, because those rows stand first. There is no check for a kind that is missing.
  const auto find = [](int kind) { return *std::ranges::find(WAYS, kind, &Way::kind); };
  // Without a tap, the screen to be gone is the one that the mission itself led to.
  for (const int kind : {To::LOCAL_QUEST, To::MEMBER, To::STORY, To::SCOUT, To::MENU})
    leave(find(kind), "", find(kind).there);
  // Here the player leaves from the screen beyond, so two screens have to go at once.
  for (const Sight& sight : SIGHTS) leave(find(sight.kind), sight.tap, sight.screen);
}

}  // namespace
}  // namespace game
