// Components for measuring what heavy work costs the frame in which it begins. Each logs the real time before
// its work and, unless said otherwise, its result and the time after it.
#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace game {

// On the main thread, which stands still for a second.
class UtillThread3 : public engine::Component {
 public:
  void OnStart() override;
};

// In the background for a second; a routine waits for it.
class UtillThread4 : public engine::Component {
 public:
  void OnStart() override;
};
class UtillThread6 : public engine::Component {
 public:
  void OnStart() override;
};
class UtillThread8 : public engine::Component {
 public:
  void OnStart() override;
};

// In the background for ten seconds, and nobody waits.
class UtillThread7 : public engine::Component {
 public:
  void OnStart() override;
  void OnDestroyed() override;
};

// Hands an empty call to the main thread, then sleeps for a second. Logs nothing.
class UtillThread9 : public engine::Component {
 public:
  void OnStart() override;
};

}  // namespace game
