// What nearly every journey needs, compiled once.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/ScreensPrecompiled.h"
#include "sample/server/Server.h"
