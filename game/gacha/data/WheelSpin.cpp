/*
 * Moves the wheel frame by frame: Turn climbs the ramps, holds full speed, then hands over to
 * SlowDown, which lands exactly on the prize.
 */
#include "game/gacha/data/WheelSpin.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

constexpr float TURN = 360, PIECE = TURN / WheelSpin::PIECES;

struct Ramp {
  float speed, seconds;
};
constexpr Ramp RAMPS[] = {{5, 0.5f}, {15, 0.2f}, {30, 0.2f}};
constexpr float FULL_SPEED = RAMPS[2].speed;

}  // namespace

// Aims at the middle of a piece: position 3 gives 2 * 45 + 22.5 = 112.5 degrees.
WheelSpin::WheelSpin(float angle, int position)
    : m_Angle(angle), m_Prize(static_cast<float>(std::clamp(position, 1, PIECES) - 1) * PIECE + PIECE / 2) {}

bool WheelSpin::IsFast() const {
  return m_Speed >= RAMPS[1].speed;
}

bool WheelSpin::Turn(float seconds) {
  const auto ramp = std::ranges::find_if(RAMPS, [this](const Ramp& one) { return m_Speed < one.speed; });
  if (ramp != std::end(RAMPS)) {
    m_Speed = std::min(m_Speed + ramp->speed * seconds / ramp->seconds, ramp->speed);
  } else if (m_FullSpeedLeft > 0) {
    m_FullSpeedLeft -= seconds;
  } else {
    return SlowDown();
  }
  m_Angle = std::fmod(m_Angle + m_Speed, TURN);
  return true;
}

bool WheelSpin::SlowDown() {
  constexpr float SHORT_WAY = 540, CRAWL = 0.1f, DAMPING = 1.15f;
  if (m_Finish == 0) {
    m_Way = m_Angle;
    m_Finish = m_Prize + TURN;
    // From 350 to 22.5 degrees, 382.5 is too near, so the finish becomes 742.5.
    if (m_Finish - m_Way < SHORT_WAY) m_Finish += TURN;
  }
  // Steps shrink with the way left; CRAWL keeps them from fading to nothing before the finish.
  m_Way += ((m_Finish - m_Way) / m_Finish + CRAWL) / DAMPING * FULL_SPEED;
  m_Angle = m_Way < m_Finish ? std::fmod(m_Way, TURN) : m_Prize;
  return m_Way < m_Finish;
}

}  // namespace game
