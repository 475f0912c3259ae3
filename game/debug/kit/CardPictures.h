// The pictures of one card in a tool: the whole one in its layers, the middle one and the icon.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/Node.h"
#include "game/util/ReserveFuncGroup.h"

namespace game {

class SvrAssetManager;
struct MCardOne;

// The layers lie on the canvas, "Icon" and "Middle" with their "Rarity" in its "UI". The loads have keys of
// their own in the screen's group: showing a card drops those of the one before, and no others.
class CardPictures {
 public:
  struct Style {
    const char* figure = "Chara";  // the name of the layer
    // Cards below SSR are always shown in layers, and inside their own frame if they have one.
    bool hasOwnFrames = false;
  };

  CardPictures(engine::Node& canvas, ReserveFuncGroup& reserve, std::shared_ptr<SvrAssetManager> loader,
               Style style);

  void Show(const MCardOne& card, int imageNo);
  void ShowAssistCard(int id, int rarity);  // in the one layer "Image"

 private:
  void Clear();
  void Load(std::string_view layer, const std::string& address);
  void LoadSmall(std::string_view part, const std::string& address, int rarity);

  engine::Ref<engine::Node> m_Canvas;
  ReserveFuncGroup& m_Reserve;
  std::shared_ptr<SvrAssetManager> m_Loader;
  Style m_Style;
};

}  // namespace game
