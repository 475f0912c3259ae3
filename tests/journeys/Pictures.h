// What no text tells: that there is something to see.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "engine/scene/Scenes.h"
#include "engine/ui/Image.h"

namespace game {

// Every place for a picture that this part shows has one. A card may do without some of its layers, and a
// player without titles.
inline void ExpectPictures(const std::string& path) {
  using namespace engine;
  static const std::vector<std::string> OPTIONAL{"Effect", "Front", "Pattern", "Top2", "Achievement"};
  const TexturePtr clear = LoadTexture("Default/clear");
  const Ref<Node> part = scenes::FindAnywhere(path);
  ASSERT_TRUE(part) << path;
  int shown = 0;
  for (const Ref<RawImage>& picture : part->GetAllBelow<RawImage>(false)) {
    const Node& place = *picture->GetNode();
    const auto isNamed = [&](const std::string& name) { return place.Name().starts_with(name); };
    if (!place.ActiveInTree() || std::ranges::any_of(OPTIONAL, isNamed)) continue;
    EXPECT_TRUE(picture->GetTexture() && picture->GetTexture() != clear) << place.Path();
    ++shown;
  }
  EXPECT_GT(shown, 0) << path;
}

}  // namespace game
