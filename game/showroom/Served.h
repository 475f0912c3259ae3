// Pictures and figures that come from the server, for pages that only name them.
#pragma once

#include <string>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/base/Step.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace game {

// Fetches the catalog, unless it is there.
engine::Step FetchCatalog();

// On an image: shows the picture of an address as soon as it has come. Until then nothing is drawn.
class ServedPicture : public engine::Component {
 public:
  static void Describe(engine::Description& description);
  const std::string& Address() const { return m_Address; }
  void SetAddress(const std::string& address);  // the old picture stays until the new one is there
  bool IsShown() const { return !m_Waiting; }
  void OnUpdate() override;

 private:
  std::string m_Address;
  engine::assets::Asset<engine::Texture> m_Picture;
  bool m_Waiting = false;
};

// On a skeleton: dresses a small figure in the texture sheets of a costume. It blinks, too.
class SmallFigure : public engine::Component {
 public:
  static void Describe(engine::Description& description);
  void OnCreated() override;
  void OnUpdate() override;

 private:
  engine::Step Blink();
  struct Sheet {
    engine::assets::Asset<engine::Texture> texture;
    std::size_t index;  // in the skeleton's data
  };
  std::string m_Wearer;  // "0000000", "M2080"
  std::vector<Sheet> m_Sheets;
  bool m_IsDressed = false;
};

}  // namespace game
