// The testers' editors and viewers in a world whose tables have no rows.
#include "game/assets/data/MMiniCharaList.h"
#include "game/assets/data/MMiniCharaListMain.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/battle/data/MLiveMobSD.h"
#include "game/card/data/MCard.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/practice/data/MFreePracticeMenu.h"
#include "game/story/data/MChapterTitle.h"
#include "game/story/data/MStoryEffectData.h"
#include "game/story/data/MStoryExchangeData.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/story/data/MStoryStillConstData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/data/MStoryVoicesnData.h"
#include "tests/journeys/debug/TesterVisit.h"

namespace game {
namespace {

using ToolsWithoutRows = TesterVisit;

// Puts a fresh, default-made table in place of each pointer it is given. The pointers come in by
// reference, so the assignment reaches the members of MasterData themselves, and the table type is
// deduced from each pointer. Anything that copied a pointer earlier still holds the full table.
template <class... Tables>
void Empty(std::shared_ptr<Tables>&... tables) {
  ((tables = std::make_shared<Tables>()), ...);
}

// One visit to a tool: the menu row that opens it, the name its parts are found under, and the
// taps made there in order.
struct Tour {
  const char *command, *tool;
  // Put between the canvas path and a button's name without a separator, so it must end in a slash
  // or be empty, as for DebugStoryPlay.
  const char* controls;              // below the tool's canvas
  std::vector<const char*> buttons;  // the last one leaves
  // Compared before every tap, the first included, so the sum has to hold on each page the tour
  // passes through.
  int rows = 0;                      // of all its lists, that come from no table
};

// A button may appear more than once, since the list is a sequence of taps. DebugStoryPlay enters
// three categories and closes each one, and its fourth CloseButton leaves the tool.
const Tour TOURS[] = {
    {"親密度上昇",
     "DebugTrust",
     "SafeArea/",
     {"BottomCenter/Chara/Minus", "BottomLeft/AllMaxButton", "BottomRight/OKButton"}},
    {"親密度リセット",
     "DebugTrustReset",
     "SafeArea/",
     {"BottomCenter/Chara/Plus", "BottomLeft/CharaResetButton", "BottomRight/OKButton"}},
    {"主人公衣装", "DebugGetAvatar", "RectMask/", {"BackButton"}, 1},
    {"自主練Lv変更",
     "DebugEditPracticeLvDialog",
     "DebugEditPracticeLvDialog/Safe/select/",
     {"Btn_All", "Btn_OK"}},
    {"自主練Lvリセット",
     "DebugResetPracticeLvDialog",
     "DebugResetPracticeLvDialog/Safe/window_001/",
     {"Btn_All", "Btn_OK"}},
    {"自主練回数実行",
     "DebugAddCountFreePracticeDialog",
     "DebugAddCountFreePracticeDialog/Safe/window_001/",
     {"Btn_Reset", "Btn_OK"}},
    {"確認關卡結算", "DebugBattleResult", "UI/", {"CharaMinusButton", "LoadButton", "CloseButton"}},
    {"ストーリー再生",
     "DebugStoryPlay",
     "",
     {"CategoryLayer/MainStoryButton", "UI/CloseButton", "CategoryLayer/EventStoryButton", "UI/CloseButton",
      "CategoryLayer/CardStoryButton", "UI/CloseButton", "UI/CloseButton"}},
    {"故事角色測試",
     "DebugStoryChara",
     "RectMask/",
     {"Default/WUButton", "WU/Eye/OnOffBtn", "WU/Alpha/MinusButton10", "WU/LoadBtn", "Default/BackButton"},
     16},
    {"聲音測試",
     "DebugSound",
     "SafeArea/",
     {"Window/PlusButton10", "Window/PlayButton", "SystemVoiceButton", "Window/MinusButton1",
      "Window/PlayButton", "BackButton"}},
    {"Spine Test",
     "DebugSpine",
     "RectMask/",
     {"AutoLoadButton", "Spine/PrevButton", "Animation/NextButton", "PlayButton", "MouthButton",
      "BackNumber/Plus", "BackButton"}},
    {"still test", "DebugStill", "UI/", {"AutoLoadButton", "Number/Minus", "ExpandButton", "CloseButton"}},
    {"cut in test", "DebugCutinTest", "All/", {"Number/Plus50", "MsWuButton", "BackButton"}},
    {"迷你角色BG", "DebugMiniCharaBg", "All/", {"Number/Minus10", "BackButton"}},
    {"ミニWU", "DebugMiniWU", "All/", {"Number/Plus", "BackButton"}},
};

// Tours the tools over empty tables and expects two things: no rows beyond those a tour declares,
// and no request to the server from the first tool to the last.
TEST_F(ToolsWithoutRows, ListNothingAndSendNothing) {
  pilot::Journey journey("debug-empty-tables", StartAsTester("done"));
  GoToMenu(journey);
  MasterData& tables = *MasterData::Get();
  // Done after the menu is reached, so the way there still runs on full tables and the tools alone
  // meet the empty ones.
  Empty(tables.mChara, tables.mCard, tables.mPlayerAvatar, tables.mNonplayerAvatar, tables.mFreePracticeMenu,
        tables.mMiniCharaListMain, tables.mMiniCharaList, tables.mLiveMobSD, tables.mSystemVoice,
        tables.mStoryVoicesnData, tables.mStoryExchangeData, tables.mStoryStillConstData,
        tables.mStoryMCTalkBackGroundConstData, tables.mStoryTalkBackGroundConstData, tables.mStoryEffectData,
        tables.mStorySubEventData, tables.mChapterTitle);
  // Noted once the menu is open, so that requests made on the way in do not count.
  std::string lastCall;
  WithPlayer([&](sample::Player& me) { lastCall = me.answered.request; });

  for (const Tour& tour : TOURS) {
    const std::string controls = Format("{0}/UICanvas/{1}", tour.tool, tour.controls);
    OpenCommand(journey, tour.command);
    for (const char* button : tour.buttons) {
      journey.Wait(1.2);
      int rows = 0;
      // Adds up all the lists below the tool, so a stray row in a side list fails as well as one
      // in the main list.
      for (const Ref<EditList>& list : journey.WaitForPart(tour.tool)->GetAllBelow<EditList>())
        rows += list->Count();
      // An expectation, not an assertion: a wrong count is reported with the tool's name and the
      // tour goes on to the next one.
      EXPECT_EQ(rows, tour.rows) << tour.tool;
      journey.Tap(controls + button);
    }
    // The last button must have led back to the menu, or the next command would have no row to
    // tap.
    WaitForMenu(journey);
  }

  // The cut-ins' menu has buttons that no table gives. Those of the cards have nothing to show.
  const std::string menu = "DebugCutin/UICanvas/Window/Scroll/Content";
  OpenCommand(journey, "音樂會技能");
  journey.WaitForPart(menu);
  journey.Wait(0.5);
  // With no cards to show, this tap has to leave the menu as it is. The half second gives a wrong
  // change of screen time to appear.
  journey.Tap(RowWith(menu, "動態圖：SSR"));
  journey.Wait(0.5);
  EXPECT_TRUE(IsShown(menu));
  // This row does lead away from the menu, and a tap on the whole screen brings the menu back.
  journey.Tap(RowWith(menu, "演奏會技能：全員隨機"));
  journey.Wait(0.5);
  journey.Tap("DebugCutin/UICanvas/ScreenButton");
  journey.WaitForPart(menu);
  journey.Wait(0.5);
  journey.Tap(RowWith(menu, "結束"));
  WaitForMenu(journey);
  // Covers the cut-ins as well as the tours, since the request was noted before either began.
  WithPlayer([&](sample::Player& me) { EXPECT_EQ(me.answered.request, lastCall); });
}

}  // namespace
}  // namespace game
