/*
 * Holds the table of the debug menu's buttons and works out their captions. ListDebugCommands
 * takes the groups of AllCommands, drops the buttons that IsSealed names and cuts what is left
 * into rows for the menu. Seals are therefore read once, when the list is built, while Caption
 * reads a switch's flag anew at each call.
 */
#include "game/debug/menu/DebugCommands.h"

#include "game/player/Tutorial.h"

namespace game {
namespace {

using enum DebugCommand;
using Flag = DebugFlag::Type;

// The flag stays empty, so Caption adds no state to such a button.
DebugExecPair Tool(DebugCommand exec, const char* label, const char* tool, int size = 0) {
  return {.exec = exec, .buttonName = label, .size = size, .tool = tool};
}

// The gap sets where the state stands: the default puts it on a line of its own, while " " keeps
// it beside the name, as in "FPS顯示與否 ON".
DebugExecPair Switch(DebugCommand exec, const char* label, Flag flag, const char* gap = "\n", int size = 0) {
  return {.exec = exec, .buttonName = label, .size = size, .flag = flag, .beforeState = gap};
}

// Each inner list is a group that starts a new row, in the order of the menu. An entry written
// with braces alone has neither tool nor flag, so it acts only through a case in
// DebugMenu::RunOwnCommand.
DebugCommandRows AllCommands() {
  return {
      {Tool(DEBUG_LOCAL_TIME_CHANGE, "local\n時間變更", "DebugLocalTime")},
      {{MONEY_EDIT, "金幣更改"},
       {FM_EDIT, "無償石\n數量更改"},
       {RM_EDIT, "有償石\n數量更改"},
       {FP_EDIT, "友情點\n更改"},
       {EVENT_ADDUP_EDIT, "イベ累計/シーズン\nポイント操作", 20}},
      {{PLAYER_EXP_EDIT, "帳號\n經驗值更改"},
       {LP_EDIT, "體力更改"},
       {All_ITEM_GET, "全物品數量\n最大化"},
       {All_ITEM_DISCARD, "全物品數量\n初期化"},
       {CEILINGPT_GET, "ガチャ天井\nPt入手"}},
      {{USE_ITEM_EDIT, "道具數量\n更改"},
       {SKILL_ITEM_EDIT, "装備技能\n更改"},
       Tool(AVATAR_GET, "主人公衣装\n獲得", "DebugGetAvatar")},
      {Tool(DEBUG_CARD_ALL, "カード入手・確認\n育成状態変更", "DebugCardAll", 23),
       {DEBUG_ALL_HAVECARD_GROW_MAX, "全所持カード\nステータスMAX", 24},
       {DEBUG_ALL_HAVECARD_GROW_RESET, "全所持カード\nステータスリセット", 22},
       {ALL_CARD_GET, "全カード\n入手"},
       Tool(DEBUG_ASSIST_CARD, "アシストカード\n入手・育成等", "DebugAssistCard", 24)},
      {{STORY_TEST, "Story Test"},
       Tool(SPINE_TEST, "Spine Test", "DebugSpine"),
       Tool(STORY_CHARA_TEST, "故事角色測試", "DebugStoryChara"),
       Tool(SOUND_TEST, "聲音測試", "DebugSound"),
       Tool(MINI_CHARA_BG_TEST, "迷你角色BG\n測試", "DebugMiniCharaBg")},
      {Tool(STILL_TEST, "still test", "DebugStill"), Tool(CUTIN_TEST, "cut in test", "DebugCutinTest"),
       Tool(MINIWU_TEST, "ミニWU\nテスト", "DebugMiniWU"), Tool(MOVIE_TEST, "ムービー\nテスト", "DebugMovie"),
       Tool(STORY_SELECTABLE_TEST, "ストーリー再生\n(章・カテゴリ選択)", "DebugStoryPlay", 20)},
      {{QUEST_EDIT, "推進到\n指定關卡"},
       {EVEQUE_EDIT, "指定イベントクエスト\nまで進行", 20},
       {READ_MAIN_STORY, "已讀已開放的\n全部主線劇情"},
       {QUEST_TEST, "連續進行關卡"},
       {DEBUG_EDIT_BGMLV, "曲完成度\n変更"}},
      {Tool(RESULT_TEST, "確認關卡結算\n畫面", "DebugBattleResult"),
       Tool(CONCERT_RESULT_TEST, "音樂會結算畫面\n確認", "DebugConcertResult"),
       Tool(CONCERT_CUTIN_TEST, "音樂會技能\ncut in 畫面確認", "DebugCutin"),
       {CONCERT_TEST, "章節內的\n音樂會確認"}},
      {Tool(DEBUG_EDIT_FREE_PRACTICE_LEVEL, "自主練Lv\n変更", "DebugEditPracticeLvDialog"),
       Tool(DEBUG_RESET_FREE_PRACTICE_LEVEL, "自主練Lv\nリセット", "DebugResetPracticeLvDialog"),
       Tool(DEBUG_ADD_FREE_PRACTICE_COUNT, "自主練\n回数実行", "DebugAddCountFreePracticeDialog")},
      {{DEBUG_LOGIN_RESET, "重置登入獎勵"},
       Switch(DEBUG_EVERYTIME_LOGINBONUS, "毎日登入獎勵\n關閉", Flag::EVERYTIME_LOGINBONUS)},
      {{DEBUG_DAILY_GACHA_RESET, "1日1回抽卡\n限制重置"},
       {DEBUG_RESET_TRADED_GOODS_COUNT, "交換所商品\n重置"},
       {DEBUG_RESET_SHOP_GOODS_COUNT, "商店商品数\n重置"},
       {DEBUG_RESET_SHOP_CHECK_FLAG, "ショップ既読\nリセット", 24}},
      {{DEBUG_RECEIVE_FRIEND_INCENTIVE, "獲取友情點數"},
       Tool(DEBUG_TRUST_RESET, "親密度\nリセット", "DebugTrustReset"),
       Tool(DEBUG_TRUST_UP, "親密度上昇", "DebugTrust")},
      {Switch(DEBUG_SHOW_FPS, "FPS顯示與否", Flag::FPS, " "),
       Switch(DEBUG_SHOW_SOUNDLIST, "播放中的BGM顯示", Flag::SOUND_LIST, "\n", 24),
       Switch(DEBUG_ENCOUNT_REVIEWER, "評論家是否出現", Flag::ENCOUNT_REVIEWER),
       Switch(DEBUG_HIDE_DEBUG, "Debug功能顯示", Flag::HIDE_DEBUG)},
      {Switch(DEBUG_QUEST_IMPLEMENTATION, "全關卡\n解放", Flag::QUEST_IMPLEMENTAION, ""),
       Switch(DEBUG_STAGE9_TEST, "第九章 test", Flag::STAGE9_TEST)},
      {{FACEBOOK_LINK, "FB綁定"}, {TWITTER_LINK, "Twitter綁定"}},
      {{GOOGLEPLAYGAME_LINK, "GooglePlayGame\n綁定", 24},
       {GOOGLEPLAYGAME_SIGNOUT, "GooglePlayGame\n登出", 24},
       {GAMECENTER_LINK, "GameCenter\n綁定"}},
      {{WALK_TEST, "Walk 測試"}, {CACHE_TEST, "付款測試"}, {BIGBANNER_RESET, "big banner\n再顯示"}},
      {{STORE_REVIEW, "review 評論"},
       Tool(TUTORIAL_JUMP, "新手教學測試", "DebugTutorial"),
       Tool(PROTOCOL_TEST, "プロトコル\nテスト", "DebugProtocolTest")},
      {{DEBUG_BINGO_EVENT_TEST, "賓果活動"}, {DEBUG_BINGO_RESET, "賓果畫面"}},
  };
}

// A command is hidden only if it is listed here; a new one that depends on a sealed feature needs
// its own case.
bool IsSealed(const DebugExecPair& button) {
  switch (button.exec) {
    case DEBUG_ASSIST_CARD:
      return Tutorial::SealAssistCard();
    case DEBUG_EDIT_FREE_PRACTICE_LEVEL:
    case DEBUG_RESET_FREE_PRACTICE_LEVEL:
    case DEBUG_ADD_FREE_PRACTICE_COUNT:
      return Tutorial::SealFreePractice();
    default:
      return false;
  }
}

}  // namespace

std::string DebugExecPair::Caption() const {
  // The size tag closes before the state is added, so ON and OFF keep the label's usual size.
  const std::string name = size > 0 ? Format("<size=\"{0}\">{1}</size>", size, buttonName) : buttonName;
  if (!flag) return name;
  // That button asks whether the debug displays are shown.
  const bool isOn = DebugFlag::Value(*flag) != (flag == Flag::HIDE_DEBUG);
  // With HIDE_DEBUG set, the comparison is true != true, so the caption ends in OFF; with FPS set,
  // it is true != false, which gives ON.
  return name + beforeState + (isOn ? "ON" : "OFF");
}

DebugCommandRows ListDebugCommands() {
  DebugCommandRows rows;
  // The table is a temporary that lives until the loop ends, and nothing else refers to it, so its
  // groups can be trimmed and their buttons moved out.
  for (auto& commands : AllCommands()) {
    // Comes before the cutting, so the remaining buttons close up and leave no hole. If the three
    // free practice buttons are sealed, their group is empty and adds no row.
    std::erase_if(commands, IsSealed);
    for (std::size_t i = 0; i < commands.size(); ++i) {
      // Index 0 opens a row for each group that is not empty, so rows.back() exists and no two
      // groups share a row. A group of 7 would give rows of 5 and 2.
      if (i % DEBUG_ROW == 0) rows.emplace_back();
      rows.back().push_back(std::move(commands[i]));
    }
  }
  return rows;
}

}  // namespace game
