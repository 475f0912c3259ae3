// Blur and colour filters of a camera, and a pane of glass to be moved about.
#include "engine/host/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/Description.h"
#include "engine/ui/Controls.h"

namespace game {

class FilterPage : public Component {
 public:
  static void Describe(Description& description) {
    description.Field("scene", &FilterPage::m_Scene);
    description.Field("blur", &FilterPage::m_Blur);
    description.Field("pane", &FilterPage::m_Pane);
    description.Method("OnFilter", &FilterPage::OnFilter);
  }

  void OnCreated() override {
    // The node of m_Scene must carry both Blur and ColorFilter, as the handlers here fetch them
    // from it.
    const Ref<Blur> blur = m_Scene->GetNode()->Get<Blur>();
    m_Blur->SetOnChange([blur](float size) {
      blur->SetSize(size);
      // At size 0 the blur is switched off rather than left running.
      blur->SetEnabled(size > 0);
    });
    const Ref<Node> pane = m_Pane->GetNode();
    m_Pane->Add(PointerKind::DRAG, [pane](PointerEvent& event) {
      // The drag comes in screen units and the pane is placed in design units: 30 at a scale of
      // 1.5 moves it by 20.
      pane->SetAnchoredPosition(pane->AnchoredPosition() + event.delta / screen::DesignScale());
    });
  }

  void OnFilter(int kind) {
    const Ref<ColorFilter> filter = m_Scene->GetNode()->Get<ColorFilter>();
    filter->SetEnabled(kind > 0);
    // Kind 0 means off, so the rest are shifted by one: 1 picks the filter's value 0.
    if (kind > 0) filter->SetKind(static_cast<ColorFilter::Kind>(kind - 1));
  }

 private:
  Ref<Camera> m_Scene;
  Ref<Slider> m_Blur;
  Ref<EventTrigger> m_Pane;
};
ENGINE_COMPONENT(FilterPage);

}  // namespace game
