// Letters that rise one by one, and what the visitor types.
#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/scene/Description.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"

namespace game {

// On a text: its signs come one after the other.
class TypedText : public Component, public MeshEffect {
 public:
  static void Describe(Description& description) { description.Field("perSecond", &TypedText::m_PerSecond); }
  void Restart() { m_Shown = 0; }

  // Adds signs until the last one has settled. The limit is the unit count plus RISE because sign
  // N-1 only reaches its place at N-1+RISE. After that the label is no longer redrawn.
  void OnUpdate() override {
    const Ref<Label> label = Get<Label>();
    if (!label || m_Shown > static_cast<float>(UnitCount(label->Text())) + RISE) return;
    m_Shown += m_PerSecond * clock::FrameSeconds();
    label->Redraw();
  }

  void ChangeMesh(std::vector<Vertex>& vertices) override {
    for (std::size_t corner = 0; corner < vertices.size(); ++corner) {
      // Six corners make one sign, so the whole-number division gives its index. With m_Shown at
      // 10, sign 8 is (10-8)/4 = 0.5 on its way: 2.5 units off its place and half as opaque. The
      // clamp also keeps the cast to an unsigned alpha in range.
      const float way = std::clamp((m_Shown - static_cast<float>(corner / 6)) / RISE, 0.0f, 1.0f);
      vertices[corner].position.y -= 10 * (1 - way) * (1 - way);
      const auto alpha = static_cast<std::uint32_t>(way * static_cast<float>(vertices[corner].color >> 24));
      vertices[corner].color = (vertices[corner].color & 0x00FFFFFF) | alpha << 24;
    }
  }

 private:
  static constexpr float RISE = 4;  // signs that are on their way at a time
  float m_PerSecond = 24;
  float m_Shown = 0;
};
ENGINE_COMPONENT(TypedText);

class TextPage : public Component {
 public:
  static void Describe(Description& description) { description.Method("OnSay", &TextPage::OnSay); }

  void OnSay() {
    const Ref<InputField> field = Need<InputField>("Canvas/Content/Field");
    if (field->Text().empty()) return;
    const Ref<Label> speech = Need<Label>("Canvas/Content/Talk/Text");
    speech->SetText(field->Text());
    // Without this the new text would go on from the old count and could appear already risen.
    speech->GetNode()->Get<TypedText>()->Restart();
    field->SetText("");
  }
};
ENGINE_COMPONENT(TextPage);

}  // namespace game
