// A band with a caption that runs once across the screen: 燈塔街通關.
//
//   BandText::CreatePlay(m_BandRect, "燈塔街通關");              // takes itself away
//
//   Ref<BandText> band = BandText::Create(m_BandRect);          // or step by step
//   band->SetText("練習完成");
//   band->Play(0.75f);
//   co_await Until([band] { return !band || band->m_IsFinished; });
#pragma once

#include <array>
#include <string_view>

#include "engine/animation/Animator.h"
#include "engine/ui/Label.h"

namespace engine {
class SkeletonGraphic;
}

namespace game {

class BandText : public engine::Component {
 public:
  static engine::Ref<BandText> Create(engine::Node* parent);  // smaller on narrow screens
  static engine::Ref<BandText> CreatePlay(engine::Node* parent, std::string_view text);

  bool m_IsFinished = false;

  void SetText(std::string_view text);
  void SetFontSize(float size);
  void SetFontSpacing(float spacing);
  void Play(float speed);
  void AutoDestroy(bool isAuto) { m_AutoDestroy = isAuto; }

  void OnCreated() override;
  void OnUpdate() override;

 private:
  void SetSpeed(float speed);

  engine::Ref<engine::Animator> m_Anim;
  std::array<engine::Ref<engine::SkeletonGraphic>, 2> m_Spine;
  engine::Ref<engine::Label> m_Shadow, m_Text;
  bool m_AutoDestroy = false;
  float m_Speed = 1;
  float m_Time = 0;
  bool m_IsPlay = false;
};

}  // namespace game
