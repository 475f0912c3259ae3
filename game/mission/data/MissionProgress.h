// How far one mission has come.
#pragma once

namespace game {

struct MissionProgress {
  static constexpr int NONE = 0, CLEAR = 1, GET = 2, OVER = 3, OVER_D = 4, OVER_W = 5;

  int m_Count = 0;
  int m_Get = NONE;
  bool m_Update = false;

  bool Get() const { return m_Get == GET; }  // its reward has been taken
};

}  // namespace game
