// What the engine's own services may do with nodes and components beyond their public side. Screens never
// include it.
#pragma once

#include <cstdint>
#include <exception>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/LayoutHook.h"
#include "engine/scene/Node.h"

namespace engine {

struct Node::RectData {
  Vec2 anchorMin{0.5f};
  Vec2 anchorMax{0.5f};
  Vec2 pivot{0.5f};
  Vec2 anchoredPosition{0};
  Vec2 sizeDelta{100};
};

class Scene {
 public:
  std::string name;
  std::vector<std::unique_ptr<Node>> tops;
  bool silent = false;  // it was given up while it was made: nothing in it is ever called
};

class SceneAccess {
 public:
  using RectData = Node::RectData;
  // Rises when nodes or components come, go, are shown, hidden, switched, re-ordered or change their layer.
  static std::uint32_t treeVersion;

  static int LayoutPartsOf(const Node& node) { return node.m_LayoutParts; }
  // LayoutHook::moved is called when the node has moved: once, until its world matrix has been read again.
  static void Watch(Node& node, bool on = true) { node.m_Watched = on; }
  static void MarkMoved(Node& node) { node.MarkMoved(); }
  static Node* NodeOf(const Component& component) { return component.m_Node; }
  static Node* ParentOf(const Node& node) { return node.m_Parent; }
  static const ComponentClass* ClassOf(const Component& component) { return component.m_Class; }

  // --- Making things without a callback: all of a tree first, then Refresh on its top, which calls.
  static Node& MakeNode(std::string name, Node* parent, bool withRect);
  static Component& MakeComponent(Node& node, const ComponentClass& kind);
  static void SetTurn(Node& node, Vec3 angles, const Rotation& rotation) {
    node.m_LocalAngles = angles;
    node.m_LocalRotation = rotation;
  }
  static RectData* RectOf(Node& node) { return node.m_Rect.get(); }
  static void SetActiveFlag(Node& node, bool active) { node.m_Active = active; }
  static void SetEnabledFlag(Component& component, bool enabled) { component.m_Enabled = enabled; }
  // Brings the effective flags below a node in line with its own and its parent's, with all callbacks that
  // follow from it.
  static void Refresh(Node& node);
  static void Create(Component& component);  // its creation callback, if it is due
  static bool InCreation();                  // inside a creation callback

  // --- Changes of the tree.
  static void Unlink(Node& node, std::unique_ptr<Node>& owned);
  static void Link(std::unique_ptr<Node> owned, Node* parent, Scene& scene);
  static void NoteChange(Node* node) {
    ++treeVersion;
    if (node) NoteLayout(*node);
  }
  static void NoteLayout(Node& node) {
    if (node.m_LayoutParts > 0 || (node.m_Parent && node.m_Parent->m_LayoutParts > 0))
      LayoutHook::changed(node);
  }
  static void Switch(Component& component);  // after its own switch has changed

  // --- The end of things.
  static void Destroy(Node& node);
  static void Destroy(Component& component);
  static void FreeDestroyed();
  static void Silence(Scene& scene);

  // --- Scenes. There is always a running one.
  static Scene& Running();
  static void LoadOrdered();

  // --- For the frame: callbacks in the order in which the objects were made.
  static void RunStarts();
  static void RunFixedSteps();
  static void RunUpdates();
  static void RunAfterFrames();
  // To every created object that is on.
  template <class Call>
  static void TellAll(const char* what, Call call) {
    for (Component* component : AllOn()) {
      if (component->m_Activated && !component->IsGone()) Guard(*component, what, [&] { call(*component); });
    }
  }

  // False when the call has thrown.
  template <class Call>
  static bool Guard(const Component& component, const char* what, Call call) {
    try {
      call();
      return true;
    } catch (const std::exception& exception) {
      Report(component, what, exception.what());
    } catch (...) {
      Report(component, what, "an unknown error");
    }
    return false;
  }

 private:
  static void Report(const Component& component, const char* what, const char* error);
  static std::vector<Component*> AllOn();
  static void Show(Node& top);
  static void Hide(Node& top);
  static void TurnOn(Component& component);
  static void TurnOff(Component& component);
  static void MarkAllGone(Node& node);
  static void MoveToScene(Node& node, Scene& scene);
  template <class Call>
  static void Visit(const std::vector<Component*>& list, const char* what, Call call);
};

}  // namespace engine
