// The effects and the music that many screens share, by what they are for.
#pragma once

namespace game {

struct SharedEffects {
  using Name = const char[9];

  // --- Buttons, windows and lists ---
  static constexpr Name TAB = "SESY0001", BALLOON = "SESY0002", CATEGORY_OK = "SESY0056", CHOICE = "SESY0057",
                        CANCEL = "SESY0058", DICTIONARY = "SESY0059", MENU = "SESY0060", COUNT = "SESY0061",
                        CURSOR = "SESY0062";
  static constexpr Name OPEN = "SESY0060", CLOSE = "SESY0058", DECISION = "SESY0057", START = "SESY0056",
                        SLIDE = "SESY0062", BUY = "SESY0056", CHECK = "SESY0061", DISABLE = "SESY0058";

  // --- Growth and gifts ---
  static constexpr Name ADD_EXP = "SESY0003", LVUP = "SESY0004", SKILL_EQUIP = "SESY0005",
                        SKILL_UNEQUIP = "SESY0006", GET_ITEM = "SESY0007", GET = "SESY0007",
                        LOGIN_STAMP = "SESY0008", PRACTICE_1 = "SESY0021", PLAYER_RANKUP = "SESY0021",
                        PRACTICE_2 = "SESY0022", BLOOMING = "SESY0023", SKILL_PANEL = "SESY0024",
                        UNLOCK = "SESY0025", ADD_ITEM_BUTTON = "SESY0069", DESIGN_CHANGE = "SESY0070",
                        LOGIN_BIRTHDAY = "SESY0071";

  // --- Battles and concerts ---
  static constexpr Name SELECT_STYLE = "SESY0009", RELEASE_STYLE = "SESY0010", SKILL = "SESY0011",
                        STYLE_BONUS = "SESY0012", FINALE_START = "SESY0013", DAMAGE = "SESY0014",
                        DAMAGE_CRT = "SESY0015", FAN_GAUGE = "SESY0016", FINALE_GAUGE = "SESY0017",
                        RANK_B = "SESY0018", RANK_S = "SESY0019", RANK_SSS = "SESY0020",
                        LINK_SKILL = "SESY0044", CONCERT_SKILL = "SESY0046", CONCERT_REST = "SESY0080",
                        CLAP_L = "SESY0047", CLAP_M = "SESY0048", CLAP_S = "SESY0049", ATTACK = "SESY0055",
                        FINALE_ATTACK = "SESY0063", BRAVO_M = "SESY0064", BRAVO_L = "SESY0065",
                        CLAP_1 = "SESY0066", CLAP_2 = "SESY0067", CLAP_3 = "SESY0068";

  // --- The draw and its bus ---
  static constexpr Name GACHA_RESULT_1 = "SESY0026", GACHA_RESULT_2 = "SESY0027", GACHA_RESULT_3 = "SESY0030",
                        GACHA_RESULT_4 = "SESY0028", GACHA_RESULT_5 = "SESY0029", BUS_CHARGE = "SESY0031",
                        BUS_PULLBACK_WEAK = "SESY0032", BUS_PULLBACK_NORMAL = "SESY0033",
                        BUS_PULLBACK_STRONG = "SESY0034", BUS_RUNNING_SLOW = "SESY0035",
                        BUS_RUNNING_NORMAL = "SESY0036", BUS_RUNNING_FAST = "SESY0037",
                        BUS_STOP_WEAK = "SESY0038", BUS_STOP_NORMAL = "SESY0039",
                        BUS_STOP_STRONG = "SESY0040", BUS_JUMP_STRONG = "SESY0041",
                        BUS_JUMP_WEAK = "SESY0042", BUS_DOOR_OPEN = "SESY0043", BUS_CHARA_JUMP = "SESY0045",
                        BUS_START = "SESY0050", BUS_CHANCE_UP = "SESY0051", BUS_DOOR_OPEN_MULTI = "SESY0073";

  // --- Bingo ---
  static constexpr Name BINGO_ITEM_GET = "SESY0074", BINGO_1LINE = "SESY0075", BINGO_2LINE = "SESY0076",
                        BINGO_3LINE = "SESY0077", BINGO_COMPLETE = "SESY0078",
                        BINGO_ROULETTE_PLAY = "SESY0079";
};

struct SharedMusic {
  static constexpr char TITLE[] = "BGM001";  // ships inside the application
  static constexpr char MYPAGE[] = "BGM002", MENU[] = "BGM007", WALK[] = "BGM008";
  static constexpr char QUEST_1[] = "BGM003", QUEST_2[] = "BGM004", QUEST_3[] = "BGM005",
                        QUEST_4[] = "BGM006";
  static constexpr char BUS_N[] = "SESY0052", BUS_SR[] = "SESY0053", BUS_SSR[] = "SESY0054";
};

}  // namespace game
