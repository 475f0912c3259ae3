// Somebody from the waist up, put together from the parts of one face, who blinks now and then.
#pragma once

#include <string>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/base/Step.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace game {

class WaistUp : public engine::Component {
 public:
  static void Describe(engine::Description& description);
  const std::string& Figure() const { return m_Figure; }
  void SetFigure(
      const std::string& figure);  // "000000010": character 3, costume 2, face 2 digits and a variant

  void OnCreated() override;
  void OnUpdate() override;

 private:
  struct Part {
    std::string name;
    engine::Rect place;  // around its middle, from that of the canvas
    engine::assets::Asset<engine::Texture> texture;
  };
  void ReadLayout(const std::string& json);
  void Build();
  void ShowEyes(int opening);  // 0 open, 1 half, 2 shut
  engine::Step Blink();

  std::string m_Figure;
  engine::assets::Asset<engine::Bytes> m_Layout;
  std::vector<Part> m_Parts;
  bool m_Waiting = false;
};

}  // namespace game
