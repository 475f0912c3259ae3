// Petals, sparks and fireflies; a touch sets off a burst of its own.
#include "engine/particles/ParticleSystem.h"
#include "engine/render/Camera.h"
#include "engine/scene/Description.h"
#include "engine/scene/Template.h"
#include "engine/ui/Controls.h"

namespace game {

class ParticlePage : public Component {
 public:
  static void Describe(Description& description) {
    description.Field("touch", &ParticlePage::m_Touch);
    description.Field("burst", &ParticlePage::m_Burst);
    description.Field("camera", &ParticlePage::m_Camera);
    description.Field("effects", &ParticlePage::m_Effects);
    description.Method("OnEffect", &ParticlePage::OnEffect);
  }

  void OnCreated() override {
    const Ref<ParticlePage> page(this);
    m_Touch->Add(PointerKind::DOWN, [page](PointerEvent& event) {
      // The handler belongs to the touch area, so it checks that the page is still there before
      // using it.
      if (page) page->Burst(event.position);
    });
  }

  void OnUpdate() override {
    // Bursts that have run out are destroyed with their node and leave the list. The reference is
    // tested again after Destroy, before anything is asked of it; one whose node went another way
    // is dropped too.
    std::erase_if(m_Bursts, [](const Ref<ParticleSystem>& burst) {
      if (burst && burst->HasStopped()) Destroy(burst->GetNode());
      return !burst || burst->HasStopped();
    });
  }

  // A playing one lets its last particles finish.
  void OnEffect(int effect) {
    const Ref<ParticleSystem>& system = m_Effects[static_cast<std::size_t>(effect)];
    // One bit for each effect, set while it is stopped. For effect 2 the mask is 4: the first call
    // makes the bit 1 and stops it, the second makes it 0 and plays it.
    m_Stopped ^= 1 << effect;
    (m_Stopped >> effect & 1) != 0 ? system->Stop() : system->Play();
  }

 private:
  void Burst(Vec2 screen) {
    const Ref<Node> ground = m_Touch->GetNode(), burst = Instantiate(m_Burst, ground);
    // The burst hangs below the touch area, so the screen point is converted into that node's
    // space.
    burst->SetAnchoredPosition(m_Camera->ScreenToLocal(screen, *ground));
    m_Bursts.push_back(burst->Get<ParticleSystem>());
  }

  Ref<EventTrigger> m_Touch;
  TemplatePtr m_Burst;
  Ref<Camera> m_Camera;
  std::vector<Ref<ParticleSystem>> m_Effects, m_Bursts;
  int m_Stopped = 0;
};
ENGINE_COMPONENT(ParticlePage);

}  // namespace game
