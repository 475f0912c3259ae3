// What the game asks about the device that it runs on, and what it hands to the rest of the system. Tests
// write into Facts() to be another device.
#pragma once

#include <string>
#include <string_view>

#include "engine/base/Callable.h"
#include "engine/base/Geometry.h"

namespace engine::device {

struct DeviceFacts {
  std::string model;
  std::string uniqueId;  // "n/a" on a device that has none
  std::string system;    // holds a word such as "API-33": the level by which the server tells systems apart
  std::string version;   // of the application; the host sets it
  // In pixels, for the whole run. The safe area has its origin in the lower left, and some devices report it
  // as not-a-number for the first frames.
  Vec2 screen{1334, 750};
  Rect safeArea{0, 0, 1334, 750};
  bool splashShown = true;  // the system's opening picture has gone
};

DeviceFacts& Facts();

void SetClipboard(const std::string& text);
std::string Clipboard();  // empty when it holds no text

// Gives an address to the player's browser or mailer, as data and never through a shell. False for anything
// but http, https and mailto, and when the system has no program for it.
bool OpenAddress(const std::string& address);
// For tests: takes the addresses instead of the system. Null gives them back.
void TakeAddresses(Callable<bool(const std::string&)> taker);

}  // namespace engine::device
