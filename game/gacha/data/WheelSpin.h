// The turn of a lucky bag's wheel: it gathers speed, runs for a second and slows down onto its prize. Speeds
// are degrees a frame, while the ramps take seconds.
#pragma once

namespace game {

class WheelSpin {
 public:
  static constexpr int PIECES = 8;

  WheelSpin(float angle, int position);  // from where it stands to a place from 1 to 8

  bool Turn(float seconds);  // one frame; false once it has arrived
  float Angle() const { return m_Angle; }
  float PrizeAngle() const { return m_Prize; }
  bool IsFast() const;  // from then on it may be cut short

 private:
  bool SlowDown();

  float m_Angle, m_Prize;
  float m_Speed = 0;
  float m_FullSpeedLeft = 1;
  float m_Way = 0, m_Finish = 0;  // of the slowing down, over whole turns
};

}  // namespace game
