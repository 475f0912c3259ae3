// What is fixed for the whole application: versions, the server's address, colours, layers, units and limits.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/device/Files.h"
#include "engine/render/Layers.h"
#include "game/util/Date.h"
#include "game/util/Maths.h"
#include "game/util/Util.h"

namespace game::ConstData {

// --- Versions: 1.26.00 is 12600 ---

inline constexpr int Version_1_04_00 = 10400, Version_1_04_11 = 10411, Version_1_05_00 = 10500,
                     Version_1_06_00 = 10600, Version_1_06_10 = 10610, Version_1_06_20 = 10620,
                     Version_1_07_00 = 10700, Version_1_07_20 = 10720, Version_1_07_30 = 10730,
                     Version_1_07_40 = 10740, Version_1_08_00 = 10800, Version_1_08_20 = 10820,
                     Version_1_09_00 = 10900, Version_1_09_10 = 10910, Version_1_10_00 = 11000,
                     Version_1_11_00 = 11100, Version_1_12_00 = 11200, Version_1_13_00 = 11300,
                     Version_1_13_10 = 11310, Version_1_14_00 = 11400, Version_1_14_10 = 11410,
                     Version_1_15_00 = 11500, Version_1_15_10 = 11510, Version_1_16_00 = 11600,
                     Version_1_17_00 = 11700, Version_1_18_00 = 11800, Version_1_19_00 = 11900,
                     Version_1_20_00 = 12000, Version_1_21_00 = 12100, Version_1_22_00 = 12200,
                     Version_1_23_00 = 12300, Version_1_24_00 = 12400, Version_1_25_00 = 12500,
                     Version_1_26_00 = 12600;
// The number is major * 10000 + minor * 100 + patch, so 1.06.20 becomes 10620 and versions compare
// as plain integers. DevVersion spells the same version as text and has to be changed by hand
// together with this one.
inline constexpr int ClientVersion = Version_1_26_00;
// Starts below every version listed above, so a test for at least one of them fails until a value
// has been stored.
inline int ServerVersion = 0;  // of the server's data, told at each sign-in; features open by it

inline constexpr std::int64_t AppVersion = 2023031400;
inline constexpr char DevVersion[] = "1.26.00";
inline constexpr char DateVersion[] = "0314";
// A view of DevVersion, so it follows that text without an edit of its own.
inline constexpr std::string_view Revision = DevVersion;
// As UTF-8 this is three bytes, EF BB BF, and the array adds a closing null. Take its length as
// text, not with sizeof, which gives 4.
inline constexpr char BOM[] = "\uFEFF";

// --- The game server, from the web configuration ---

inline std::string webServer;
// Derived from webServer by SetServer with an address. Assigning webServer directly would leave
// this one pointing to the old place.
inline std::string apiServer;     // all calls go to addresses below it
// SetServer without an argument writes this name alone and leaves both addresses as they are.
inline std::string m_ServerHost;  // the name of a chosen test server, for the debug menu
void SetServer(std::string_view address);
void SetServer();

// --- Modes ---

inline constexpr bool AppMode_Release = true;
// Follows the same switch as AppMode_AccountReset, so the two modes are on or off together.
inline bool AppMode_DebugOn() {
  return Util::UseReporter;
}
inline bool AppMode_AccountReset() {
  return Util::UseReporter;
}
// Fixed when the code is built, so a change takes effect after a rebuild of whatever includes this
// header.
inline constexpr bool isStoryLocalData = false;

// --- Colours ---

inline constexpr Color COLOR_BLACK = Util::GetColor(50, 50, 50, 255);
inline constexpr Color COLOR_WHITE = Util::GetColor(255, 255, 255, 255);
inline constexpr Color COLOR_RED = Util::GetColor(255, 50, 50, 255);
// Pure black at an alpha of 128 of 255, about half opaque, while COLOR_BLACK is an opaque dark
// grey of 50. The two cannot stand in for each other.
inline constexpr Color COLOR_DARK = Util::GetColor(0, 0, 0, 128);
inline constexpr Color COLOR_GRAY = Util::GetColor(128, 128, 128, 255);
// An alpha of 102 of 255 is 0.4, the same as for NIGHT_COLOR, so both tint what lies below without
// hiding it.
inline constexpr Color EVENING_COLOR = Util::GetColor(195, 70, 8, 102);
inline constexpr Color NIGHT_COLOR = Util::GetColor(25, 50, 118, 102);
inline constexpr Color COLOR_DAMEGE = Util::GetColor(255, 255, 32, 255);
inline constexpr Color COLOR_CRITICAL = Util::GetColor(255, 96, 0, 255);
inline constexpr Color COLOR_MELODY = Util::GetColor(116, 200, 240, 255);
inline constexpr Color COLOR_RHYTHM = Util::GetColor(235, 119, 150, 255);
inline constexpr Color COLOR_HARMONY = Util::GetColor(175, 233, 55, 255);
inline constexpr float CHARA_COLOR_RATE = 0.33f;

// --- Layers and tags ---

inline constexpr char defaultLayerName[] = "Default";
// WorldEffect, the two colliders, After2DEffect, AvatarEdit, Story and Swipe have no Layer_
// function below; their numbers have to be looked up from these names.
inline constexpr char WorldEffectLayerName[] = "WorldEffect";
inline constexpr char WallColliderLayerName[] = "WallCollider";
inline constexpr char FloorColliderLayerName[] = "FloorCollider";
inline constexpr char After2DEffectLayerName[] = "After2DEffect";
inline constexpr char AvatarEditLayerName[] = "AvatarEdit";
inline constexpr char clientLayerName[] = "Client";
inline constexpr char storyLayerName[] = "Story";
inline constexpr char emoteLayerName[] = "Emote";
inline constexpr char orderLayerName[] = "Order";
inline constexpr char swipeLayerName[] = "Swipe";
inline constexpr char staffLayerName[] = "Staff";
inline constexpr char effectLayerName[] = "Effect";
inline constexpr char effect3DLayerName[] = "Effect3D";
inline constexpr char uiLayerName[] = "UI";
inline constexpr char jewelLayerName[] = "Jewel";
inline constexpr char profileLayerName[] = "Profile";
// The value differs from the constant's name, so a search for the layer has to use "Water".
inline constexpr char LiveResultEffectName[] = "Water";
inline constexpr char TAG_NONE[] = "Untagged", TAG_CHARA[] = "Chara", TAG_OBJECT[] = "Object";

// clang-format off
inline int Layer_Default() { return engine::layers::Number(defaultLayerName); }
// These functions look the number up by name when called. They are no constant expressions and
// cannot serve as case labels.
inline int Layer_Client() { return engine::layers::Number(clientLayerName); }
inline int Layer_Emote() { return engine::layers::Number(emoteLayerName); }
inline int Layer_Order() { return engine::layers::Number(orderLayerName); }
inline int Layer_Staff() { return engine::layers::Number(staffLayerName); }
inline int Layer_Effect() { return engine::layers::Number(effectLayerName); }
inline int Layer_Effect3D() { return engine::layers::Number(effect3DLayerName); }
inline int Layer_UI() { return engine::layers::Number(uiLayerName); }
inline int Layer_Jewel() { return engine::layers::Number(jewelLayerName); }
inline int Layer_Profile() { return engine::layers::Number(profileLayerName); }
// clang-format on

// --- Units and limits ---

inline constexpr int MINUTE_S = Date::MINUTE, HOUR_S = Date::HOUR, DAY_S = Date::DAY;
// Both are shifts in seconds, the unit in which the clocks add them to a date.
inline constexpr int JAPANESE_TIMEZONE = Date::JAPANESE_TIMEZONE, PASS_TIMEZONE = Date::PASS_TIMEZONE;
inline constexpr int LINE_TEXT_COUNT = 5;
// The shifts are done in int and widened afterwards. 1 << 30 still fits, but a larger unit would
// need a 64-bit operand on the left.
inline constexpr std::int64_t K_BYTE = 1 << 10, M_BYTE = 1 << 20, G_BYTE = 1 << 30;
// Nine tenths of G_BYTE, rounded down: 1073741824 * 0.9 is 966367641.6. A size of 950 * M_BYTE is
// past it, one of 900 * M_BYTE is not.
inline constexpr std::int64_t G_BYTE_LOAD = 966367641;  // sizes from here on are shown in gigabytes
inline constexpr int HEROINE_FIRST_NAME_LIMIT = 3, HEROINE_FAMILY_NAME_LIMIT = 3, USER_NAME_LIMIT = 10;
inline constexpr int DECK_ID_LIVE_MIN = 1, DECK_ID_LIVE_MAX = 10;
// This range does not meet the live one, 1 to 10, so a deck id alone tells which of the two it
// belongs to. Raising DECK_ID_LIVE_MAX above 50 would end that.
inline constexpr int DECK_ID_CONCERT_MIN = 51, DECK_ID_CONCERT_MAX = 60;

// --- Folders; both end in a separator ---

inline std::string CACHE_PATH() {
  return files::CacheFolder();
}
// The string is a temporary of its own at each call; keep it in a variable before taking a pointer
// or view into it.
inline std::string PERSISTENT_PATH() {
  return files::PersistentFolder();
}

}  // namespace game::ConstData
