// The things a scene is made of: a tree of nodes with components.
//
// A node has a place in space and, when it belongs to an interface, a rectangle. It owns its children and
// components; everyone else holds a Ref. From the destroy call on, a node with all below it is missing from
// references, look-ups, layout, hit tests and drawing, so a list can be destroyed and rebuilt with the same
// names in one call.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Living.h"

namespace engine {

class Component;
class ComponentClass;
class Scene;

// What a node keeps when it changes its parent.
enum class Keep {
  LOCAL,  // its local values
  PLACE,  // its place, turn and size on the screen, also below another canvas
};

class Node final : public Living {
 public:
  // Below `parent`, or at the top of the running scene. `WithRect` gives it a rectangle of 100 by 100.
  static Ref<Node> Create(std::string name, Node* parent = nullptr);
  static Ref<Node> CreateWithRect(std::string name, Node* parent = nullptr);
  ~Node() override;

  const std::string& Name() const { return m_Name; }
  void SetName(std::string name) { m_Name = std::move(name); }
  const std::string& Tag() const { return m_Tag; }
  void SetTag(std::string tag) { m_Tag = std::move(tag); }
  int Layer() const { return m_Layer; }  // see engine/render/Layers.h; not inherited
  void SetLayer(int layer);

  // --- Shown or not. Hidden nodes are not drawn, hit, updated or animated, and the routines started on them
  // end.
  bool Active() const { return m_Active; }              // its own flag
  bool ActiveInTree() const { return m_ActiveInTree; }  // its own and that of all above it
  void SetActive(bool active);

  // --- The tree. The later sibling is drawn in front.
  Ref<Node> Parent() const { return m_Parent; }
  void SetParent(Node* parent, Keep keep = Keep::LOCAL);  // goes last there; null for the top of the scene
  int Index() const;
  void SetIndex(int index);  // clamped to the number of siblings
  int ChildCount() const { return static_cast<int>(m_Children.size()); }
  Ref<Node> Child(int index) const;
  std::vector<Ref<Node>> Children() const;  // a copy: the walk may destroy and move them
  const std::vector<std::unique_ptr<Node>>& OwnedChildren() const {
    return m_Children;
  }  // for walks that change nothing
  bool IsBelow(const Node* other) const;  // or the same

  // --- Look-ups. Inactive nodes are found too.
  // By path ("A/B/C") from this node over direct children: exact names, first match; empty parts are skipped.
  Ref<Node> Find(std::string_view path) const;
  template <class T>
  Ref<T> Find(std::string_view path) const;
  // The same for parts that a screen cannot do without: what is missing is reported with its path.
  Ref<Node> Need(std::string_view path) const;
  template <class T>
  Ref<T> Need(std::string_view path) const;
  Ref<Node> FindByName(std::string_view name) const;  // depth first, this node included
  std::string Path() const;                           // from the top of the scene, for messages

  // --- Components. T may also be an interface that some components implement; the first in order counts.
  template <class T>
  Ref<T> Add();
  Ref<Component> Add(const ComponentClass& kind);
  template <class T>
  Ref<T> Get() const;
  template <class T>
  Ref<T> GetOrAdd();
  template <class T>
  std::vector<Ref<T>> GetAll() const;
  // Of this node and all below it, depth first.
  template <class T>
  Ref<T> GetBelow(bool withInactive = true) const;
  template <class T>
  std::vector<Ref<T>> GetAllBelow(bool withInactive = true) const;
  template <class T>
  Ref<T> GetAbove() const;  // the nearest, beginning with the parent
  const std::vector<std::unique_ptr<Component>>& Components() const { return m_Components; }

  // --- Place in space: x right, y up, z away from the viewer; angles in degrees about z, then x, then y.
  Vec3 LocalPosition() const;
  void SetLocalPosition(Vec3 position);
  Vec3 Position() const;  // in the world
  void SetPosition(Vec3 position);
  Vec3 LocalAngles() const { return m_LocalAngles; }  // as they were set
  void SetLocalAngles(Vec3 degrees);
  Vec3 Angles()
      const;  // in the world, each from 0 up to 360, from rotations alone, so that a scale of 0 does no harm
  void SetAngles(Vec3 degrees);
  Rotation LocalRotation() const { return m_LocalRotation; }
  void SetLocalRotation(Rotation rotation);  // four zeros count as none
  Rotation WorldRotation() const;
  void SetWorldRotation(Rotation rotation);
  void Turn(Vec3 degrees, bool aboutWorldAxes = false);
  Vec3 LocalScale() const { return m_LocalScale; }
  void SetLocalScale(Vec3 scale);
  void SetLocalScale(float scale) { SetLocalScale(Vec3(scale)); }
  Vec3 WorldScale() const;
  void SetLocalX(float x);
  void SetLocalY(float y);
  void SetLocalZ(float z);
  void SetX(float x);
  void SetY(float y);
  void SetZ(float z);
  const Matrix& WorldMatrix() const;
  Vec3 ToWorld(Vec3 local) const;
  Vec3 ToLocal(Vec3 world) const;  // a scale of 0 gives 0 on that axis

  // --- Rectangle. Readers settle pending layout first, so sizes are right in the call that changed them,
  // inside a creation callback and on a loose node too.
  bool HasRect() const { return m_Rect != nullptr; }
  void AddRect();
  Vec2 AnchorMin() const;
  void SetAnchorMin(Vec2 anchor);
  Vec2 AnchorMax() const;
  void SetAnchorMax(Vec2 anchor);
  Vec2 Pivot() const;
  void SetPivot(Vec2 pivot);      // leaves the anchored position alone, so the rectangle moves
  Vec2 AnchoredPosition() const;  // of the pivot, from the anchors
  void SetAnchoredPosition(Vec2 position);
  void SetAnchoredX(float x);
  void SetAnchoredY(float y);
  Vec2 SizeDelta() const;  // size = size delta + anchor span × parent size
  void SetSizeDelta(Vec2 delta);
  Vec2 OffsetMin() const;  // from the lower left anchor to the lower left corner
  void SetOffsetMin(Vec2 offset);
  Vec2 OffsetMax() const;
  void SetOffsetMax(Vec2 offset);
  float Width() const;
  float Height() const;
  void SetWidth(float width);  // by the size delta, whatever the anchors are
  void SetHeight(float height);
  Rect Area() const;    // in its own space: begins at −pivot × size
  void SettleLayout();  // of this subtree, now

 private:
  friend class Component;
  friend class Scene;
  friend class SceneAccess;  // the engine's own services; engine/scene/SceneAccess.h
  struct RectData;

  Node();
  template <class T>
  void CollectBelow(bool withInactive, bool first, std::vector<Ref<T>>& found) const;
  void MarkMoved();
  void MarkResized();
  void Settle() const;
  Vec2 Size() const;  // as things stand, without settling; so are the next two
  Vec2 ParentSize() const;
  Vec3 PlaceInParent() const;
  Vec2 AnchorPoint() const;  // what the anchored position counts from, in the parent's space
  void ChangeRect(Vec2 RectData::* member, Vec2 value, bool resizes);

  std::string m_Name;
  std::string m_Tag;
  int m_Layer = 0;
  bool m_Active = true;
  bool m_ActiveInTree = false;
  Node* m_Parent = nullptr;
  Scene* m_Scene = nullptr;
  std::vector<std::unique_ptr<Node>> m_Children;
  std::vector<std::unique_ptr<Component>> m_Components;

  Vec3 m_LocalPosition{0};
  Vec3 m_LocalAngles{0};
  Rotation m_LocalRotation{1, 0, 0, 0};
  Vec3 m_LocalScale{1};
  std::unique_ptr<RectData> m_Rect;
  mutable Matrix m_WorldMatrix{1};
  mutable bool m_Moved = true;
  bool m_Watched = false;  // the layout wants to hear when it moves
  int m_LayoutParts = 0;   // components that place or size nodes
};

// Ends a node with all below it, or one component. None, or one that has gone, is harmless. What is shown
// gets its deactivated callback first, and then no other but the destroyed callback, at the end of the frame,
// when its memory is freed.
void Destroy(Node* node);
void Destroy(Component* component);

}  // namespace engine

#include "engine/scene/Component.h"

namespace engine {

template <class T>
Ref<T> Node::Get() const {
  for (const auto& component : m_Components) {
    if (T* match = dynamic_cast<T*>(component.get()); match && !component->IsGone())
      return {match, *component};
  }
  return nullptr;
}

template <class T>
Ref<T> Node::Add() {
  static_assert(std::is_default_constructible_v<T>, "a component is made without arguments");
  return static_cast<T*>(Add(ComponentClass::Of<T>()).Get());
}

template <class T>
Ref<T> Node::GetOrAdd() {
  Ref<T> found = Get<T>();
  return found ? found : Add<T>();
}

template <class T>
std::vector<Ref<T>> Node::GetAll() const {
  std::vector<Ref<T>> found;
  for (const auto& component : m_Components) {
    if (T* match = dynamic_cast<T*>(component.get()); match && !component->IsGone())
      found.emplace_back(match, *component);
  }
  return found;
}

template <class T>
void Node::CollectBelow(bool withInactive, bool first, std::vector<Ref<T>>& found) const {
  if (!withInactive && !m_ActiveInTree) return;
  for (const auto& component : m_Components) {
    if (T* match = dynamic_cast<T*>(component.get()); match && !component->IsGone()) {
      found.emplace_back(match, *component);
      if (first) return;
    }
  }
  for (const auto& child : m_Children) {
    child->CollectBelow(withInactive, first, found);
    if (first && !found.empty()) return;
  }
}

template <class T>
Ref<T> Node::GetBelow(bool withInactive) const {
  std::vector<Ref<T>> found;
  CollectBelow(withInactive, true, found);
  return found.empty() ? nullptr : found.front();
}

template <class T>
std::vector<Ref<T>> Node::GetAllBelow(bool withInactive) const {
  std::vector<Ref<T>> found;
  CollectBelow(withInactive, false, found);
  return found;
}

template <class T>
Ref<T> Node::GetAbove() const {
  for (Node* node = m_Parent; node; node = node->m_Parent) {
    if (Ref<T> found = node->Get<T>()) return found;
  }
  return nullptr;
}

template <class T>
Ref<T> Node::Find(std::string_view path) const {
  Ref<Node> node = Find(path);
  return node ? node->Get<T>() : nullptr;
}

template <class T>
Ref<T> Node::Need(std::string_view path) const {
  Ref<Node> node = Need(path);
  if (!node) return nullptr;
  Ref<T> found = node->Get<T>();
  if (!found) Component::ReportMissing(*this, path, typeid(T));
  return found;
}

}  // namespace engine
