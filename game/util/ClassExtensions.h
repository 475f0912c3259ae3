// One number of a vector, a colour or a rectangle, with the others as they are.
#pragma once

#include "engine/scene/Node.h"

namespace game::ClassExtensions {

using engine::Color;
using engine::Node;
using engine::Vec2;
using engine::Vec3;

// --- New values ---

constexpr Vec2 SetX(Vec2 vector, float x) {
  return {x, vector.y};
}
constexpr Vec2 SetY(Vec2 vector, float y) {
  return {vector.x, y};
}
constexpr Vec2 AddX(Vec2 vector, float x) {
  return {vector.x + x, vector.y};
}
constexpr Vec2 AddY(Vec2 vector, float y) {
  return {vector.x, vector.y + y};
}
constexpr Vec3 SetX(Vec3 vector, float x) {
  return {x, vector.y, vector.z};
}
constexpr Vec3 SetY(Vec3 vector, float y) {
  return {vector.x, y, vector.z};
}
constexpr Vec3 SetZ(Vec3 vector, float z) {
  return {vector.x, vector.y, z};
}
constexpr Vec3 SetXYZ(Vec3, float value) {
  return Vec3(value);
}
constexpr Color SetR(Color color, float r) {
  return {r, color.g, color.b, color.a};
}
constexpr Color SetG(Color color, float g) {
  return {color.r, g, color.b, color.a};
}
constexpr Color SetB(Color color, float b) {
  return {color.r, color.g, b, color.a};
}
constexpr Color SetA(Color color, float a) {
  return color.WithAlpha(a);
}

// --- Nodes; a position is that from the anchors ---

Node& SetLocalPosX(Node& node, float x);
Node& SetLocalPosY(Node& node, float y);
Node& SetLocalPosZ(Node& node, float z);
Node& SetPosX(Node& rect, float x);
Node& SetPosY(Node& rect, float y);
Node& AddPosX(Node& rect, float x);
Node& AddPosY(Node& rect, float y);
Node& SetWidth(Node& rect, float width);
Node& SetHeight(Node& rect, float height);
Node& AddWidth(Node& rect, float width);
Node& AddHeight(Node& rect, float height);
void SetPivotWithKeepingPosition(Node& rect, float x, float y);  // for a rectangle whose anchors meet
void SetLayer(Node* node, int layer, bool withChildren);

}  // namespace game::ClassExtensions
