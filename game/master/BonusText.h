#pragma once

#include <string>

namespace game::Util {

std::string ToPerformanceBonusString(int bonus);  // in thousandths: 125 reads +12.5%

}  // namespace game::Util
