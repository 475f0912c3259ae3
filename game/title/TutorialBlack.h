// The dark with a pointing mark that card screens lay over themselves during the first run. One part can be
// lifted above it, and is then all that can be touched.
#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"

namespace game {

class TutorialBlack {
 public:
  using Node = engine::Node;

  void SetCardDeckMenuObj(const Node& rect);  // the part around it
  void SetActive(bool isFlag);
  void SetPushButtonPos(engine::Vec3 rotation, engine::Vec2 position);  // in front of its siblings
  void setPushButtonPos(engine::Vec3 rotation, engine::Vec2 position, int index);
  void setParentObject(Node* part);
  void resetParentObject(Node* part);  // its place among its siblings is the last one

  engine::Ref<Node> back, push;
  engine::Ref<engine::Image> backImg;
  engine::Ref<engine::Animator> backAnimator;
  engine::Ref<Node> parent_transform;  // of the lifted part
};

}  // namespace game
