// What nearly every source file of the sample world's server needs, compiled once.
#pragma once

#include <httplib.h>

#include <nlohmann/json.hpp>

#include "game/Precompiled.h"
#include "sample/server/Calls.h"
