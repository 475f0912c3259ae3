// States of animators: a race of all ways to arrive, and a bus that stops where it should.
#include "engine/animation/Animator.h"
#include "engine/base/Step.h"
#include "engine/scene/Description.h"
#include "engine/ui/Controls.h"
#include "game/ui/Gauge.h"

namespace game {

class MotionPage : public Component {
 public:
  static void Describe(Description& description) {
    description.Field("race", &MotionPage::m_Race);
    description.Field("bus", &MotionPage::m_Bus);
    description.Field("speed", &MotionPage::m_Speed);
    description.Method("OnRace", &MotionPage::OnRace);
    description.Method("OnStop", &MotionPage::OnStop);
    description.Method("OnLeave", &MotionPage::OnLeave);
  }

  void OnCreated() override {
    const Ref<Animator> race = m_Race, bus = m_Bus;
    m_Speed->SetOnChange([race, bus](float speed) {
      race->SetSpeed(speed);
      bus->SetSpeed(speed);
    });
    StartRoutine(Drive());
  }

  void OnRace() { m_Race->Play("Run", 0); }
  void OnStop() { m_Wanted = "Arrive"; }
  void OnLeave() { m_Wanted = "Leave"; }

 private:
  // The bus finishes what it does before it listens again.
  Step Drive() {
    m_Wanted = "Arrive";
    while (true) {
      if (!m_Wanted.empty() && m_Wanted != m_Last) {
        m_Last = m_Wanted;
        m_Bus->Play(m_Last, 0);
        while (!m_Bus->HasEnded()) co_await NextFrame();
        if (m_Last == "Arrive") m_Bus->Play("Wait");
      }
      m_Wanted.clear();
      co_await NextFrame();
    }
  }

  Ref<Animator> m_Race, m_Bus;
  Ref<Slider> m_Speed;
  std::string m_Wanted, m_Last;
};
ENGINE_COMPONENT(MotionPage);

}  // namespace game
