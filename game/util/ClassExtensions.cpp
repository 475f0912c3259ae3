/*
 * Changes one coordinate or size of a node and writes the rest back as it was. Most setters return
 * the same node so that calls can be chained, and the Add functions read the present value and go
 * through the matching setter.
 */
#include "game/util/ClassExtensions.h"

namespace game::ClassExtensions {

Node& SetLocalPosX(Node& node, float x) {
  node.SetLocalX(x);
  return node;
}

Node& SetLocalPosY(Node& node, float y) {
  node.SetLocalY(y);
  return node;
}

Node& SetLocalPosZ(Node& node, float z) {
  node.SetLocalZ(z);
  return node;
}

Node& SetPosX(Node& rect, float x) {
  rect.SetAnchoredX(x);
  return rect;
}

Node& SetPosY(Node& rect, float y) {
  rect.SetAnchoredY(y);
  return rect;
}

Node& AddPosX(Node& rect, float x) {
  return SetPosX(rect, rect.AnchoredPosition().x + x);
}

Node& AddPosY(Node& rect, float y) {
  return SetPosY(rect, rect.AnchoredPosition().y + y);
}

Node& SetWidth(Node& rect, float width) {
  rect.SetSizeDelta(SetX(rect.SizeDelta(), width));
  return rect;
}

Node& SetHeight(Node& rect, float height) {
  rect.SetSizeDelta(SetY(rect.SizeDelta(), height));
  return rect;
}

Node& AddWidth(Node& rect, float width) {
  return SetWidth(rect, rect.SizeDelta().x + width);
}

Node& AddHeight(Node& rect, float height) {
  return SetHeight(rect, rect.SizeDelta().y + height);
}

void SetPivotWithKeepingPosition(Node& rect, float x, float y) {
  // Has to be reckoned while the old pivot is still set. Going from 0 to 0.5 at a width of 100
  // moves the anchored position by 50.
  const Vec2 moved = (Vec2(x, y) - rect.Pivot()) * rect.SizeDelta();
  rect.SetPivot({x, y});
  rect.SetAnchoredPosition(rect.AnchoredPosition() + moved);
}

void SetLayer(Node* node, int layer, bool withChildren) {
  if (!node) return;
  node->SetLayer(layer);
  if (!withChildren) return;
  // Reaches the whole tree below the node, since each child passes the order on.
  for (const auto& child : node->OwnedChildren()) SetLayer(child.get(), layer, true);
}

}  // namespace game::ClassExtensions
