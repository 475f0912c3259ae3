// What nearly every source file of the game needs, compiled once.
#pragma once

#include "engine/Precompiled.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"

namespace game {
// A name of the game hides one of the engine that is spelled alike.
using namespace engine;
}  // namespace game
