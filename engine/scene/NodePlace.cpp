// Places in space and rectangles.
#include "engine/scene/Node.h"
#include "engine/scene/SceneAccess.h"

namespace engine {
namespace {

constexpr Rotation NO_TURN{1, 0, 0, 0};

// Gives length 1, which the conjugates below need to count as inverses. Four zeros cannot be
// scaled to that and become no turn.
Rotation Clean(const Rotation& rotation) {
  const float length = glm::length(rotation);
  return length > 0 ? rotation / length : NO_TURN;
}

}  // namespace

void Node::Settle() const {
  if (LayoutHook::pending > 0) LayoutHook::settle(*this);
}

// A node that has moved has nothing below it that has not: matrices are made from the top down.
void Node::MarkMoved() {
  // Also limits the hook: a watched node is reported once, and again only after WorldMatrix has
  // cleared the flag.
  if (m_Moved) return;
  m_Moved = true;
  if (m_Watched) LayoutHook::moved(*this);
  for (const auto& child : m_Children) child->MarkMoved();
}

void Node::MarkResized() {
  SceneAccess::NoteLayout(*this);
  for (const auto& child : m_Children) {
    // Only children whose anchors lie apart take their size from this one. The others keep theirs,
    // and so does all below them.
    if (child->m_Rect && child->m_Rect->anchorMin != child->m_Rect->anchorMax) child->MarkResized();
  }
}

Vec2 Node::Size() const {
  if (!m_Rect) return Vec2(0);
  const Vec2 span = m_Rect->anchorMax - m_Rect->anchorMin;
  // With anchors from 0 to 1, a size delta of −20 and a parent 200 wide, the width is −20 + 1 ×
  // 200 = 180. Without a span the parents need not be asked.
  return span == Vec2(0) ? m_Rect->sizeDelta : m_Rect->sizeDelta + span * ParentSize();
}

Vec2 Node::ParentSize() const {
  return m_Parent ? m_Parent->Size() : Vec2(0);
}

// The point lies between the two anchors at the fraction given by the pivot. In a parent 200 wide
// with its pivot at 0.5, anchors at 0 give (0 − 0.5) × 200 = −100, its left edge. The node itself
// must have a rectangle if its parent has one.
Vec2 Node::AnchorPoint() const {
  if (!m_Parent || !m_Parent->m_Rect) return Vec2(0);
  const Vec2 anchor = m_Rect->anchorMin + (m_Rect->anchorMax - m_Rect->anchorMin) * m_Rect->pivot;
  const Vec2 fromPivot = anchor - m_Parent->m_Rect->pivot;
  return fromPivot == Vec2(0) ? Vec2(0) : fromPivot * m_Parent->Size();
}

Vec3 Node::PlaceInParent() const {
  if (!m_Rect) return m_LocalPosition;
  // With a rectangle, x and y come from the anchors and only z from m_LocalPosition.
  return Vec3(AnchorPoint() + m_Rect->anchoredPosition, m_LocalPosition.z);
}

Vec3 Node::LocalPosition() const {
  Settle();
  return PlaceInParent();
}

void Node::SetLocalPosition(Vec3 position) {
  if (m_Rect) {
    // AnchorPoint reads the parent's size as it stands, so layout must be settled before the place
    // is turned into an anchored position.
    Settle();
    SetAnchoredPosition(Vec2(position) - AnchorPoint());
    // x and y are done, with the node marked as moved if they changed. Only a new z needs the
    // rest.
    if (m_LocalPosition.z == position.z) return;
  } else if (m_LocalPosition == position) {
    return;
  }
  m_LocalPosition = position;
  MarkMoved();
}

Vec3 Node::Position() const {
  return Vec3(WorldMatrix()[3]);
}

void Node::SetPosition(Vec3 position) {
  SetLocalPosition(m_Parent ? m_Parent->ToLocal(position) : position);
}

void Node::SetLocalAngles(Vec3 degrees) {
  if (m_LocalAngles == degrees) return;
  // Kept as given, so 370 reads back as 370. SetLocalRotation, in contrast, works the angles out
  // from the rotation.
  m_LocalAngles = degrees;
  m_LocalRotation = RotationOf(degrees);
  MarkMoved();
}

Vec3 Node::Angles() const {
  return DegreesOf(WorldRotation());
}
void Node::SetAngles(Vec3 degrees) {
  SetWorldRotation(RotationOf(degrees));
}

void Node::SetLocalRotation(Rotation rotation) {
  rotation = Clean(rotation);
  if (m_LocalRotation == rotation) return;
  m_LocalRotation = rotation;
  m_LocalAngles = DegreesOf(rotation);
  MarkMoved();
}

Rotation Node::WorldRotation() const {
  Settle();
  Rotation rotation = m_LocalRotation;
  // Each parent's turn goes on the left, so it acts after those below it. Scales play no part.
  for (const Node* node = m_Parent; node; node = node->m_Parent) rotation = node->m_LocalRotation * rotation;
  return rotation;
}

void Node::SetWorldRotation(Rotation rotation) {
  // Takes the parent's turn off again: local = inverse of the parent's × world.
  SetLocalRotation(m_Parent ? glm::conjugate(m_Parent->WorldRotation()) * Clean(rotation) : rotation);
}

void Node::Turn(Vec3 degrees, bool aboutWorldAxes) {
  // A factor on the left turns about the world's axes, one on the right about the node's own.
  if (aboutWorldAxes)
    SetWorldRotation(RotationOf(degrees) * WorldRotation());
  else
    SetLocalRotation(m_LocalRotation * RotationOf(degrees));
}

void Node::SetLocalScale(Vec3 scale) {
  if (m_LocalScale == scale) return;
  m_LocalScale = scale;
  MarkMoved();
}

// Measures each matrix column along its turned axis, which keeps the sign: a local scale of −2
// below a parent of 1.5 gives −3, where the length of the column would give 3.
Vec3 Node::WorldScale() const {
  const Matrix& world = WorldMatrix();
  const glm::mat3 axes = glm::mat3_cast(WorldRotation());
  return {glm::dot(axes[0], Vec3(world[0])), glm::dot(axes[1], Vec3(world[1])),
          glm::dot(axes[2], Vec3(world[2]))};
}

void Node::SetLocalX(float x) {
  const Vec3 old = LocalPosition();
  SetLocalPosition({x, old.y, old.z});
}
void Node::SetLocalY(float y) {
  const Vec3 old = LocalPosition();
  SetLocalPosition({old.x, y, old.z});
}
void Node::SetLocalZ(float z) {
  // z is stored in the same field with or without a rectangle, so no layout has to settle first.
  if (m_LocalPosition.z == z) return;
  m_LocalPosition.z = z;
  MarkMoved();
}
void Node::SetX(float x) {
  const Vec3 old = Position();
  SetPosition({x, old.y, old.z});
}
void Node::SetY(float y) {
  const Vec3 old = Position();
  SetPosition({old.x, y, old.z});
}
void Node::SetZ(float z) {
  const Vec3 old = Position();
  SetPosition({old.x, old.y, z});
}

const Matrix& Node::WorldMatrix() const {
  // Comes before the flag is read, since layout may move this node or a parent.
  Settle();
  if (!m_Moved) return m_WorldMatrix;
  Matrix local = m_LocalRotation == NO_TURN ? Matrix(1) : glm::mat4_cast(m_LocalRotation);
  local[0] *= m_LocalScale.x;
  local[1] *= m_LocalScale.y;
  local[2] *= m_LocalScale.z;
  local[3] = Vec4(PlaceInParent(), 1);
  // The parents' matrices are brought up to date first. That keeps the rule MarkMoved builds on: a
  // node with a valid matrix has no parent without one.
  m_WorldMatrix = m_Parent ? m_Parent->WorldMatrix() * local : local;
  m_Moved = false;
  return m_WorldMatrix;
}

Vec3 Node::ToWorld(Vec3 local) const {
  return Vec3(WorldMatrix() * Vec4(local, 1));
}

// Down the tree and not by the inverse matrix, which a scale of 0 does not have.
Vec3 Node::ToLocal(Vec3 world) const {
  Settle();
  const Vec3 outside = m_Parent ? m_Parent->ToLocal(world) : world;
  // Undoes the steps of WorldMatrix in reverse: place, turn, scale. Without a turn, 10 outside
  // with a place of 4 and a scale of 2 gives (10 − 4) / 2 = 3.
  Vec3 local = glm::conjugate(m_LocalRotation) * (outside - PlaceInParent());
  for (int axis = 0; axis < 3; ++axis)
    local[axis] = m_LocalScale[axis] == 0 ? 0 : local[axis] / m_LocalScale[axis];
  return local;
}

// --- Rectangle

void Node::AddRect() {
  if (m_Rect) return;
  m_Rect = std::make_unique<RectData>();
  // Chosen so that PlaceInParent gives the same x and y as before.
  m_Rect->anchoredPosition = Vec2(m_LocalPosition) - AnchorPoint();
  MarkMoved();
  MarkResized();
}

// The rectangle setters end up here, so setting any of these values on a plain node gives it a
// rectangle. `resizes` is true for anchors and size delta, on which the size depends and with it
// that of stretched children.
void Node::ChangeRect(Vec2 RectData::* member, Vec2 value, bool resizes) {
  if (!m_Rect) AddRect();
  Vec2& stored = (*m_Rect).*member;
  if (stored == value) return;
  stored = value;
  MarkMoved();
  if (resizes)
    MarkResized();
  else
    SceneAccess::NoteLayout(*this);
}

Vec2 Node::AnchorMin() const {
  Settle();
  return m_Rect ? m_Rect->anchorMin : Vec2(0.5f);
}
void Node::SetAnchorMin(Vec2 anchor) {
  ChangeRect(&RectData::anchorMin, anchor, true);
}
Vec2 Node::AnchorMax() const {
  Settle();
  return m_Rect ? m_Rect->anchorMax : Vec2(0.5f);
}
void Node::SetAnchorMax(Vec2 anchor) {
  ChangeRect(&RectData::anchorMax, anchor, true);
}
Vec2 Node::Pivot() const {
  return m_Rect ? m_Rect->pivot : Vec2(0.5f);
}
void Node::SetPivot(Vec2 pivot) {
  ChangeRect(&RectData::pivot, pivot, false);
}

Vec2 Node::AnchoredPosition() const {
  Settle();
  return m_Rect ? m_Rect->anchoredPosition : Vec2(m_LocalPosition);
}
void Node::SetAnchoredPosition(Vec2 position) {
  ChangeRect(&RectData::anchoredPosition, position, false);
}
void Node::SetAnchoredX(float x) {
  SetAnchoredPosition({x, AnchoredPosition().y});
}
void Node::SetAnchoredY(float y) {
  SetAnchoredPosition({AnchoredPosition().x, y});
}

Vec2 Node::SizeDelta() const {
  Settle();
  return m_Rect ? m_Rect->sizeDelta : Vec2(0);
}
void Node::SetSizeDelta(Vec2 delta) {
  ChangeRect(&RectData::sizeDelta, delta, true);
}

Vec2 Node::OffsetMin() const {
  return AnchoredPosition() - SizeDelta() * Pivot();
}
void Node::SetOffsetMin(Vec2 offset) {
  // Moves the lower left corner and leaves the upper right one. With position 0, size delta 100
  // and pivot 0.5 the offset is −50. Setting −30 makes the change 20, the size delta 80 and the
  // position 10, so the other corner stays at 10 + 40 = 50.
  const Vec2 change = offset - OffsetMin();
  const Vec2 position = AnchoredPosition() + change * (Vec2(1) - Pivot());
  SetSizeDelta(SizeDelta() - change);
  SetAnchoredPosition(position);
}

Vec2 Node::OffsetMax() const {
  return AnchoredPosition() + SizeDelta() * (Vec2(1) - Pivot());
}
void Node::SetOffsetMax(Vec2 offset) {
  const Vec2 change = offset - OffsetMax();
  // Worked out before the size delta changes, because later reads would settle the layout and see
  // the new values.
  const Vec2 position = AnchoredPosition() + change * Pivot();
  SetSizeDelta(SizeDelta() + change);
  SetAnchoredPosition(position);
}

float Node::Width() const {
  Settle();
  return Size().x;
}
float Node::Height() const {
  Settle();
  return Size().y;
}
void Node::SetWidth(float width) {
  // This read also settles the layout, which Size does not do by itself.
  const Vec2 delta = SizeDelta();
  // Adds only the difference. At a size delta of −20 and a width of 180, asking for 150 gives −50.
  SetSizeDelta({delta.x + width - Size().x, delta.y});
}
void Node::SetHeight(float height) {
  const Vec2 delta = SizeDelta();
  SetSizeDelta({delta.x, delta.y + height - Size().y});
}

Rect Node::Area() const {
  Settle();
  if (!m_Rect) return {};
  // A size of 100 by 50 with the pivot at 0.5 begins at −50, −25.
  const Vec2 size = Size(), origin = -m_Rect->pivot * size;
  return {origin.x, origin.y, size.x, size.y};
}

void Node::SettleLayout() {
  // Looked at again for each node, so the walk stops going down as soon as nothing is pending.
  if (LayoutHook::pending == 0) return;
  Settle();
  for (const auto& child : m_Children) child->SettleLayout();
}

}  // namespace engine
