// Sets the parts of the mark that the connection is at work in motion whenever it is shown.
#pragma once

#include "engine/scene/Component.h"

namespace game {

class ShortLoad : public engine::Component {
 public:
  void OnActivated() override;
};

}  // namespace game
