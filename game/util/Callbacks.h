// The callbacks that screens and dialogs take.
#pragma once

#include "engine/base/Callable.h"

namespace game {

using SimpleFunc = engine::Handler;
using BoolFunc = engine::Callable<bool()>;
using IntFunc = engine::Callable<int()>;

}  // namespace game
