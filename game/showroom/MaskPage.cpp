// Masks by a rectangle and by a picture.
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/scene/Description.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"

namespace game {

// What lies behind a window moves gently to and fro.
class Sway : public Component {
 public:
  static void Describe(Description& description) {
    description.Field("way", &Sway::m_Way);
    description.Field("seconds", &Sway::m_Seconds);
  }
  void OnUpdate() override {
    // One full swing takes m_Seconds, which must not be zero. With 6, the node is at m_Way after
    // 1.5 s and at its opposite after 4.5 s. The position is computed from the clock each time and
    // not added up, so it doesn't drift; it replaces whatever position the node had.
    const double turn = clock::GameSeconds() / m_Seconds * 2 * 3.14159265;
    GetNode()->SetAnchoredPosition(m_Way * static_cast<float>(std::sin(turn)));
  }

 private:
  Vec2 m_Way{0};
  float m_Seconds = 6;
};
ENGINE_COMPONENT(Sway);

class MaskPage : public Component {
 public:
  static void Describe(Description& description) {
    description.Field("window", &MaskPage::m_Window);
    description.Field("blinds", &MaskPage::m_Blinds);
    description.Field("shape", &MaskPage::m_Shape);
    description.Field("switch", &MaskPage::m_Switch);
    description.Method("OnShape", &MaskPage::OnShape);
  }

  void OnCreated() override {
    const Ref<RectMask> window = m_Window;
    m_Blinds->SetOnChange([window](float share) {
      // The inset is taken from both sides, hence half the width: at 400 wide and a share of 0.25
      // it is 150 left and right, which leaves 100 open. A share of 1 opens the window fully, 0
      // closes it.
      const float inset = window->GetNode()->Width() / 2 * (1 - share);
      window->SetInsets({inset, 0, inset, 0});
    });
    const Ref<Image> shape = m_Shape;
    m_Switch->SetOnChange([shape](bool on) { shape->SetEnabled(on); });
  }

  void OnShape(int shape) {
    // The number given to OnShape is an index into this table, so it must be 0 to 2.
    static constexpr const char* SHAPES[] = {"art/logo", "art/scene/draw-1-bus", "art/scene/title-orchestra"};
    m_Shape->SetPicture(LoadPicture(SHAPES[shape]));
  }

 private:
  Ref<RectMask> m_Window;
  Ref<Slider> m_Blinds;
  Ref<Image> m_Shape;
  Ref<Toggle> m_Switch;
};
ENGINE_COMPONENT(MaskPage);

}  // namespace game
