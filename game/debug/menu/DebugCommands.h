// What the debug menu offers, row by row.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/util/DebugFlag.h"

namespace game {

// clang-format off
enum class DebugCommand {
  NONE = 0, BACK = 1, MONEY_EDIT = 2, FM_EDIT = 3, RM_EDIT = 4, FP_EDIT = 5, LP_EDIT = 6, PLAYER_EXP_EDIT = 7,
  USE_ITEM_EDIT = 8, SKILL_ITEM_EDIT = 9, AVATAR_GET = 10, ALL_CARD_GET = 11, CEILINGPT_GET = 12,
  EVENT_ADDUP_EDIT = 13, STORY_TEST = 14, SPINE_TEST = 15, STORY_CHARA_TEST = 16, SOUND_TEST = 17,
  MINI_CHARA_BG_TEST = 18, STORY_SELECTABLE_TEST = 19, DEBUG_SHOW_FPS = 20, DEBUG_SHOW_SOUNDLIST = 21,
  DEBUG_ENCOUNT_REVIEWER = 22, DEBUG_HIDE_DEBUG = 23, DEBUG_QUEST_IMPLEMENTATION = 24, DEBUG_STAGE9_TEST = 25,
  DEBUG_LOGIN_RESET = 26, DEBUG_EVERYTIME_LOGINBONUS = 27, FACEBOOK_LINK = 28, TWITTER_LINK = 29,
  GOOGLEPLAYGAME_LINK = 30, GOOGLEPLAYGAME_SIGNOUT = 31, GAMECENTER_LINK = 32, QUEST_EDIT = 35,
  EVEQUE_EDIT = 36, READ_MAIN_STORY = 37, DEBUG_EDIT_BGMLV = 38, RESULT_TEST = 39, CONCERT_RESULT_TEST = 40,
  CONCERT_CUTIN_TEST = 41, CONCERT_TEST = 42, CUTIN_TEST = 43, MINIWU_TEST = 44, All_ITEM_GET = 45,
  All_ITEM_DISCARD = 46, WALK_TEST = 47, CACHE_TEST = 48, QUEST_TEST = 49, STILL_TEST = 50,
  BIGBANNER_RESET = 51, MOVIE_TEST = 52, STORE_REVIEW = 53, DEBUG_CARD_ALL = 55,
  DEBUG_ALL_HAVECARD_GROW_MAX = 56, DEBUG_ALL_HAVECARD_GROW_RESET = 57, DEBUG_ASSIST_CARD = 58,
  DEBUG_TRUST_RESET = 59, DEBUG_TRUST_UP = 60, DEBUG_DAILY_GACHA_RESET = 61,
  DEBUG_RECEIVE_FRIEND_INCENTIVE = 62, DEBUG_RESET_TRADED_GOODS_COUNT = 63, DEBUG_RESET_SHOP_GOODS_COUNT = 64,
  DEBUG_RESET_SHOP_CHECK_FLAG = 65, DEBUG_BINGO_EVENT_TEST = 66, DEBUG_BINGO_RESET = 67,
  DEBUG_LOCAL_TIME_CHANGE = 68, TUTORIAL_JUMP = 69, PROTOCOL_TEST = 70, DEBUG_EDIT_FREE_PRACTICE_LEVEL = 72,
  DEBUG_RESET_FREE_PRACTICE_LEVEL = 73, DEBUG_ADD_FREE_PRACTICE_COUNT = 74,
};
// clang-format on

// One button. With neither a tool nor a flag the menu serves it itself.
struct DebugExecPair {
  DebugCommand exec = DebugCommand::NONE;
  std::string buttonName;
  int size = 0;                // of the label, where the usual one is too large
  const char* tool = nullptr;  // the class of the screen that it opens
  std::optional<DebugFlag::Type> flag;
  const char* beforeState = "\n";  // between a switch's name and its ON or OFF

  std::string Caption() const;
};

using DebugCommandRows = std::vector<std::vector<DebugExecPair>>;
inline constexpr std::size_t DEBUG_ROW = 5;  // buttons of the template Prefab/DebugMenu/TopMenuScrollOne

// Without what belongs to features that are still sealed. What does not fit into a row begins a new one.
DebugCommandRows ListDebugCommands();

}  // namespace game
