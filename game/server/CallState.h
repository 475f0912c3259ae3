// What the calls of the server leave behind beside their replies, for those who need no call.
#pragma once

#include <cstdint>

namespace game {

struct CallState {
  enum class SUBSC_STATE { NONE = 0, START = 1, ERR = 2 };
  static inline SUBSC_STATE SUBSC_STATE_ = SUBSC_STATE::NONE;  // whether passes are on sale
  static inline std::int64_t CONNECT_TIME = 0;                 // seconds that writing the last request took
  static inline bool m_AllConnectErrorFlag = false;            // a switch of the test menu: every call fails
};

}  // namespace game
