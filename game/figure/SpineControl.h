// Makes small figures, dresses them, and takes them away again.
//
//   m_Heroine = SpineControl::CreateCostume(m_Place, 0, 3000);
//   m_Heroine->m_Spine->Play(SpineMotion::Body::walk, true, 0.2f);
//
// Their skeletons come with the warm-up before the home screen; a figure made earlier shows nothing and takes
// every call.
#pragma once

#include <memory>

#include "engine/base/Step.h"
#include "game/figure/VeldSpine.h"

namespace game {

class SpineControl {
 public:
  using Step = engine::Step;
  using Pointer = std::shared_ptr<SpineControl>;

  // `sd_id` 0 is the heroine. Unknown ones look like any passenger. Without a parent it stands in the scene.
  static Pointer CreateCostume(engine::Node* parent, int sd_id, int costume, float clippingLeft = -1,
                               float clippingRight = -1);
  static Pointer Create(engine::Node* parent, int sd_id) { return CreateCostume(parent, sd_id, 0); }
  static Pointer Create(engine::Node* parent, int sd_id, int costume) {
    return CreateCostume(parent, sd_id, costume * 10);
  }
  ~SpineControl() { Release(); }
  void Release();

  static Step InitLoad();
  static Step TutorialInitLoad();  // the ordinary body alone, for the first stories
  static void Reset() { m_InitLoad = false; }

  static inline bool m_InitLoad = false;
  engine::Ref<engine::Node> m_Transform;
  engine::Ref<VeldSpine> m_Spine;

 private:
  SpineControl(const engine::TemplatePtr& base, engine::Node* parent);
  SpineControl(const SpineControl&) = delete;
  SpineControl& operator=(const SpineControl&) = delete;

  static Step WarmUp(std::vector<std::string> bases, std::vector<int> figures);
};

}  // namespace game
