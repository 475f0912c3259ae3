// The names of what small figures can do. Motions and faces are plain texts, so tables and scripts may name
// others that a skeleton has.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "engine/base/Format.h"

namespace game::SpineMotion {

#define NAME(prefix, name) inline constexpr std::string_view name = prefix #name;
// clang-format off

namespace Body {

#define MOTION(name) NAME("012_common_", name)
MOTION(idle) MOTION(start) MOTION(walk) MOTION(walk_girl) MOTION(run) MOTION(sit) MOTION(nod) MOTION(clap)
MOTION(bow) MOTION(bow_girl) MOTION(win) MOTION(win_girl) MOTION(happy_01) MOTION(happy_02) MOTION(happy_girl)
MOTION(sad) MOTION(shy) MOTION(surpris_01) MOTION(surpris_02) MOTION(dis_01) MOTION(dis_02)
MOTION(talk_01) MOTION(talk_02) MOTION(talk_girl) MOTION(drink) MOTION(eat)
#undef MOTION
inline constexpr std::string_view talk = talk_02;
inline constexpr std::string_view cat_tail = "012_common_tail";

#define MOTION(name) NAME("013_", name)
MOTION(closet_idle_01) MOTION(closet_idle_02) MOTION(closet_idle_03)
#undef MOTION

#define MOTION(name) NAME("022_", name)
MOTION(unique_001) MOTION(unique_002) MOTION(unique_003) MOTION(unique_004) MOTION(unique_005)
MOTION(unique_006) MOTION(unique_007) MOTION(unique_008) MOTION(unique_009) MOTION(unique_010)
MOTION(unique_011) MOTION(unique_012) MOTION(unique_013) MOTION(unique_014) MOTION(unique_015)
MOTION(unique_016) MOTION(unique_017) MOTION(unique_018) MOTION(unique_019) MOTION(unique_020)
MOTION(unique_201) MOTION(unique_202) MOTION(unique_203) MOTION(unique_204) MOTION(unique_205)
MOTION(unique_206) MOTION(unique_207)
MOTION(unique_301) MOTION(unique_302) MOTION(unique_303) MOTION(unique_304) MOTION(unique_305)
MOTION(unique_306) MOTION(unique_307) MOTION(unique_308) MOTION(unique_309) MOTION(unique_310)
MOTION(unique_311) MOTION(unique_312)
#undef MOTION
inline constexpr std::string_view stretch = unique_307;

#define PLAY(instrument) NAME("032_common_", instrument##_R) NAME("032_common_", instrument##_L)
PLAY(violin) PLAY(viola) PLAY(cello) PLAY(doublebass) PLAY(trumpet) PLAY(trombone) PLAY(horn) PLAY(tuba)
PLAY(flute) PLAY(clarinet) PLAY(oboe) PLAY(bassoon) PLAY(piano)
PLAY(trumpet_gold) PLAY(cello_gold) PLAY(silentviolin_red) PLAY(silentviolin_blue)
#undef PLAY

// By the number of the instrument; right-hand and left-hand.
inline constexpr std::array<std::array<std::string_view, 2>, 13> InstrumentsList = {{
    {violin_R, violin_L}, {viola_R, viola_L}, {cello_R, cello_L}, {doublebass_R, doublebass_L},
    {trumpet_R, trumpet_L}, {trombone_R, trombone_L}, {horn_R, horn_L}, {tuba_R, tuba_L},
    {flute_R, flute_L}, {clarinet_R, clarinet_L}, {oboe_R, oboe_L}, {bassoon_R, bassoon_L}, {piano_R, piano_L}}};

}  // namespace Body

namespace Face {
#define FACE(name) NAME("011_common_", name)
inline constexpr std::string_view f_default = "011_common_default";
FACE(egao) FACE(fuman) FACE(odoroki) FACE(tere) FACE(tojime) FACE(wink) FACE(hanme) FACE(hissatu) FACE(down)
}  // namespace Face

namespace Eye {
FACE(mepachi)  // one blink
}  // namespace Eye

namespace Mouth {
FACE(mouth_a) FACE(mouth_i) FACE(mouth_u) FACE(mouth_n)
#undef FACE
inline constexpr std::string_view cat_mouth = "011_common_mouth";
}  // namespace Mouth

// clang-format on
#undef NAME

namespace Body {

// Holding the instrument without playing it.
inline std::string InstrumentsIdle(std::string_view motion) {
  return engine::Format("{0}_idle", motion);
}
// Violin for an unknown instrument.
inline std::string InstrumentsIdle(int instrument, int side) {
  const bool known = instrument >= 0 && instrument < static_cast<int>(InstrumentsList.size());
  return InstrumentsIdle(InstrumentsList[known ? instrument : 0][side != 0]);
}

}  // namespace Body

}  // namespace game::SpineMotion

namespace game {

// What a figure does once its present motion has ended.
struct MotionSet {
  std::string m_Body;
  std::string m_Face;
  bool m_IsLoop = false;
  bool m_IsEyeAnim = false;
  bool m_IsMouthAnim = false;
  float m_MixDuration = 0.2f;  // seconds in which one motion passes into the next
};

}  // namespace game
