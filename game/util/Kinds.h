// Kinds of things that tables, replies and screens name by number.
#pragma once

namespace game {

// What a reward, a gift or a drop is. Names and icons: game/assets/ItemLooks.h.
namespace ItemType {
inline constexpr int MONEY = 1, DIA = 2, CARD = 3, ASSIST_CARD = 4, ITEM = 8, ACHIEVEMENT = 10, VOICE = 11,
                     STORY = 12, FRIEND_POINT = 14, AVATAR = 15, STAMINA = 17, MUSIC = 18, BACKGROUND = 19,
                     POSTER = 20, PAIDDIA = 99;
}

// What an item is used for.
namespace UseItemType {
inline constexpr int STAMINA_HEAL = 1, GROW_CARD = 2, GROW_SKILL = 3, GACHA_TICKET = 4, SKIP_TICKET = 5,
                     LEVEL_PIECE = 6, NEXUS_UP = 7, TRADE = 8, LIMIT_OVER = 9, BIRTHDAY_CAKE = 10,
                     STORY_UNLOCK = 11, LUCKY_BAG = 12;
}

namespace QuestType {
inline constexpr int Main = 1, Local = 2, Event = 3;
}

namespace AreaType {
inline constexpr int SMALL = 0, LARGE = 1, CONCERT = 2;
}

namespace StyleFactor {
inline constexpr int MELODY = 1, RHYTHM = 2, HARMONY = 3, MELODY_BONUS = 10, RHYTHM_BONUS = 11,
                     HARMONY_BONUS = 12, SOLO_BONUS = 13;
}

namespace CommandType {
inline constexpr int MELODY = 1, RHYTHM = 2, HARMONY = 3;
}

namespace VoiceType {
inline constexpr int CHARA = 1;
}

// The long number of a story is kind × 100,000,000 + id.
namespace StoryType {
inline constexpr int MAIN = 10, CAFE = 10, CHARA = 20, CARD = 30, EVENT = 40, CANPAIGN = 41, STILL = 50,
                     CONCERT = 51, WALK = 60, TUTORIAL = 65, GACHA = 70, SYSTEM = 90, DEBUG = 99;
}

// When a limit on trades begins anew.
namespace TradeResetType {
inline constexpr int EVER = 0, WEEK = 1, MONTH = 2;
}

namespace EventType {
inline constexpr int RANKING = 1, BINGO = 2, BOXGACHA = 3, SECONDO = 4, REVIVAL = 101;

constexpr bool HasRanking(int kind) {
  return kind == RANKING || kind == BOXGACHA || kind == SECONDO;
}
constexpr bool IsRankingType(int kind) {
  return HasRanking(kind) || kind == REVIVAL;
}
constexpr bool IsBingoType(int kind) {
  return kind == BINGO;
}
}  // namespace EventType

}  // namespace game
