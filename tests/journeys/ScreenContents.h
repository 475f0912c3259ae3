// What is easily lost without anybody noticing: that a screen has something to look at and to read.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "engine/scene/Scenes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace game {

template <class Graphic>
void ExpectFilled(const std::string& path, const std::vector<std::string>& optional, auto isFilled) {
  using namespace engine;
  const Ref<Node> part = scenes::FindAnywhere(path);
  ASSERT_TRUE(part) << path;
  int shown = 0;
  for (const Ref<Graphic>& graphic : part->GetAllBelow<Graphic>(false)) {
    const Node& place = *graphic->GetNode();
    const auto isNamed = [&](const std::string& name) { return place.Name().starts_with(name); };
    if (!place.ActiveInTree() || std::ranges::any_of(optional, isNamed)) continue;
    EXPECT_TRUE(isFilled(*graphic)) << place.Path();
    ++shown;
  }
  EXPECT_GT(shown, 0) << path;
}

// Every place for a picture that this part shows has one. A card may do without some of its layers, and a
// player without titles.
inline void ExpectPictures(const std::string& path) {
  const engine::TexturePtr clear = engine::LoadTexture("Default/clear");
  ExpectFilled<engine::RawImage>(
      path, {"Effect", "Front", "Pattern", "Top2", "Achievement"},
      [&](const engine::RawImage& picture) { return picture.GetTexture() && picture.GetTexture() != clear; });
}

// The same for its lines of text. The label of a button may be empty, and what else is named here.
inline void ExpectWords(const std::string& path, const std::string& optional = "Label") {
  ExpectFilled<engine::Label>(path, {"Label", optional},
                              [](const engine::Label& line) { return !line.Text().empty(); });
}

}  // namespace game
