// Small movements without end, set up in templates.
#pragma once

#include "engine/scene/Component.h"

namespace game {

// Degrees a second about the three axes of the world.
class NX_rot : public engine::Component {
 public:
  static void Describe(engine::Description& description);
  float rot_x = 0, rot_y = 0, rot_z = 0;
  void OnUpdate() override;
};

// About the vertical axis.
class Rotate : public engine::Component {
 public:
  void OnUpdate() override;
};

// Lets the texture of its node's RawImage run upright through it.
class NX_UVscroll : public engine::Component {
 public:
  static void Describe(engine::Description& description);
  float SPEED = 2;  // rounds a second
  void OnUpdate() override;
};

// Lets the part "Scroll" run down. Its picture repeats every 520 units.
class CommonBgScroll : public engine::Component {
 public:
  static void Describe(engine::Description& description);
  float m_ScrollSpeed = 100;  // units a second
  void OnCreated() override { m_ScrollRect = Need("Scroll"); }
  void OnUpdate() override;

 private:
  engine::Ref<engine::Node> m_ScrollRect;
};

// Beside the animator or the particles of what only lives a little: a window that blurs it holds it, and it
// goes on from there. What lies behind such a blur is kept as a picture until something moves.
class RestsBehindBlur : public engine::Component {
 public:
  void OnAfterFrame() override;
};

}  // namespace game
