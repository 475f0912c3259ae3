// The life of nodes and components: made, shown, started, called in each frame, destroyed, freed.
#include <algorithm>

#include "engine/base/Failures.h"
#include "engine/base/Step.h"
#include "engine/scene/SceneAccess.h"
#include "engine/scene/Scenes.h"

namespace engine {

// Link raises it, and so do Refresh when a node flips between shown and hidden and Node::SetLayer,
// so a value kept from earlier tells whether one of these has happened since.
std::uint32_t SceneAccess::treeVersion = 1;

namespace {

// Owns what has left the tree until FreeDestroyed lets it go. The pointers in `toTell` lead into
// the two lists above them, so all three must be handed on as one batch.
struct Destroyed {
  std::vector<std::unique_ptr<Node>> nodes;
  std::vector<std::unique_ptr<Component>> components;  // of nodes that live on
  std::vector<Component*> toTell;
};

// Never freed as a whole: what is left when the process ends may lean on services that have ended before.
struct World {
  // TurnOn adds a component each time it is turned on before its start. On, off and on again gives
  // two entries, and RunStarts skips the second by m_Started.
  std::vector<Component*> dueStarts;
  std::vector<Component*> withFixedStep, withUpdate, withAfterFrame;  // in the order in which they were made
  Destroyed destroyed;
  // How many creation callbacks are running inside one another. A counter and not a flag, because
  // a creation callback may add components whose own creation then runs within it.
  int creations = 0;
};
World& world = *new World;

// Children before parents, or the reverse.
void CollectUp(const Node& node, std::vector<Component*>& list) {
  for (const auto& child : node.OwnedChildren()) {
    if (child->ActiveInTree()) CollectUp(*child, list);
  }
  for (const auto& component : node.Components()) list.push_back(component.get());
}
void CollectDown(const Node& node, std::vector<Component*>& list) {
  for (const auto& component : node.Components()) list.push_back(component.get());
  for (const auto& child : node.OwnedChildren()) {
    if (child->ActiveInTree()) CollectDown(*child, list);
  }
}

}  // namespace

// Makes and links the node but leaves it hidden, and no activation runs here. The caller follows
// with Refresh, which shows it if its surroundings are shown.
Node& SceneAccess::MakeNode(std::string name, Node* parent, bool withRect) {
  std::unique_ptr<Node> owned(new Node);
  Node& node = *owned;
  node.m_Name = std::move(name);
  if (withRect) node.m_Rect = std::make_unique<Node::RectData>();
  Link(std::move(owned), parent, parent ? *parent->m_Scene : Running());
  // The new node belongs to a parent that waits to be freed and goes with it, so it must count as
  // gone from the start.
  if (parent && parent->IsGone()) node.MarkGone();
  return node;
}

Component& SceneAccess::MakeComponent(Node& node, const ComponentClass& kind) {
  Component& component = *node.m_Components.emplace_back(kind.Make());
  component.m_Node = &node;
  component.m_Class = &kind;
  // Stays out of the frame lists and the layout count. Create refuses it too, so it gets no
  // callback and is freed with its node.
  if (node.IsGone()) {
    component.MarkGone();
    return component;
  }
  const CallbackSet& callbacks = kind.Callbacks();
  // Counted before Node::Add reports the change, so the report already finds a node with layout
  // parts. Destroy takes the same amount off again.
  node.m_LayoutParts += callbacks.layout;
  if (callbacks.fixedStep) world.withFixedStep.push_back(&component);
  if (callbacks.update) world.withUpdate.push_back(&component);
  if (callbacks.afterFrame) world.withAfterFrame.push_back(&component);
  return component;
}

bool SceneAccess::InCreation() {
  return world.creations > 0;
}

// Hands the ownership to the caller, who must keep it, or the node dies here. The index has to be
// found while m_Parent is still set. m_Scene is left as it was; SetParent relies on that when the
// new parent is null.
void SceneAccess::Unlink(Node& node, std::unique_ptr<Node>& owned) {
  auto& siblings = node.m_Parent ? node.m_Parent->m_Children : node.m_Scene->tops;
  const auto place = siblings.begin() + node.Index();
  owned = std::move(*place);
  siblings.erase(place);
  NoteChange(node.m_Parent);
  node.m_Parent = nullptr;
}

void SceneAccess::Link(std::unique_ptr<Node> owned, Node* parent, Scene& scene) {
  Node& node = *owned;
  node.m_Parent = parent;
  // A new node has no scene yet, so this also gives it its first one.
  if (node.m_Scene != &scene) MoveToScene(node, scene);
  (parent ? parent->m_Children : scene.tops).push_back(std::move(owned));
  node.MarkMoved();
  node.MarkResized();
  ++treeVersion;
}

void SceneAccess::MoveToScene(Node& node, Scene& scene) {
  node.m_Scene = &scene;
  for (const auto& child : node.m_Children) MoveToScene(*child, scene);
}

// --- Shown and hidden

void SceneAccess::Refresh(Node& node) {
  // For a top node the scene's silent flag stands in for the parent.
  const bool above = node.m_Parent ? node.m_Parent->m_ActiveInTree : !node.m_Scene->silent;
  const bool on = node.m_Active && above && !node.IsGone();
  // Without a flip there is nothing to walk. A node switched on below a hidden parent ends here,
  // and the parent's own Show reaches it later.
  if (on == node.m_ActiveInTree) return;
  ++treeVersion;
  if (on)
    Show(node);
  else
    Hide(node);
}

// Works in three passes: all flags, then creation from the bottom up, then activation from the top
// down. For a parent P with a child C this means C created, P created, P activated, C activated. A
// creation callback thus finds the flags of the whole subtree raised.
void SceneAccess::Show(Node& top) {
  const auto raise = [](Node& node, const auto& self) -> void {
    node.m_ActiveInTree = true;
    for (const auto& child : node.m_Children) {
      if (child->m_Active) self(*child, self);
    }
  };
  raise(top, raise);

  // Callbacks may change the tree at will; what is destroyed meanwhile stays in memory.
  std::vector<Component*> list;
  CollectUp(top, list);
  for (Component* component : list) Create(*component);
  // Collected anew, since creation callbacks may have added, hidden or destroyed nodes. What they
  // have activated already is skipped by TurnOn.
  list.clear();
  CollectDown(top, list);
  for (Component* component : list) TurnOn(*component);
}

void SceneAccess::Create(Component& component) {
  if (component.m_Created || component.m_Failed || component.IsGone() || !component.m_Node->m_ActiveInTree)
    return;
  // Set before the callback, so that a nested Show or Add that comes by here does not create it a
  // second time.
  component.m_Created = true;
  ++world.creations;
  component.m_Failed = !Guard(component, "creation", [&] { component.OnCreated(); });
  // After a failure TurnOn refuses the component because it is not created, and m_Failed keeps
  // Create from trying again.
  component.m_Created &= !component.m_Failed;
  --world.creations;
}

void SceneAccess::Hide(Node& top) {
  std::vector<Component*> list;
  // Must come before the flags are lowered, as CollectDown passes over children that are not
  // active in the tree.
  CollectDown(top, list);
  const auto lower = [](Node& node, const auto& self) -> void {
    node.m_ActiveInTree = false;
    for (const auto& child : node.m_Children) {
      if (child->m_ActiveInTree) self(*child, self);
    }
  };
  lower(top, lower);
  // The flags are down by now, which TurnOff needs: it leaves alone what is still on. If a
  // callback shows the nodes again, the components not yet reached therefore stay activated.
  for (Component* component : list) {
    if (component->m_Routines) routines::StopAllOf(*component);
    TurnOff(*component);
  }
}

void SceneAccess::Switch(Component& component) {
  if (component.m_Enabled)
    TurnOn(component);
  else
    TurnOff(component);
}

void SceneAccess::TurnOn(Component& component) {
  if (component.m_Activated || !component.m_Created || !component.IsOn()) return;
  component.m_Activated = true;
  // Queued even if the activation callback fails; whether it is still activated is looked at when
  // its start is due.
  if (!component.m_Started) world.dueStarts.push_back(&component);
  Guard(component, "activation", [&] { component.OnActivated(); });
}

void SceneAccess::TurnOff(Component& component) {
  // Only undoes an activation that took place. Gone components are refused, so both Destroy
  // functions must call this before they mark anything as gone.
  if (!component.m_Activated || component.IsOn() || component.IsGone()) return;
  component.m_Activated = false;
  Guard(component, "deactivation", [&] { component.OnDeactivated(); });
}

// --- In each frame

template <class Call>
void SceneAccess::Visit(const std::vector<Component*>& list, const char* what, Call call) {
  // Those made meanwhile have their first turn in the next frame.
  for (std::size_t i = 0, count = list.size(); i < count; ++i) {
    // Taken by index each time, because a callback that adds a component may make the list move in
    // memory. Only FreeDestroyed shortens these lists, so `count` stays within them.
    Component& component = *list[i];
    if (!component.m_Activated || !component.m_Started || component.IsGone()) continue;
    Guard(component, what, [&] { call(component); });
  }
}

void SceneAccess::RunStarts() {
  // The size is read afresh on each round, so starts that become due during a start callback still
  // run in this pass.
  for (std::size_t i = 0; i < world.dueStarts.size(); ++i) {
    Component& component = *world.dueStarts[i];
    // One that was turned off before its turn is dropped here; TurnOn queues it again.
    if (component.m_Started || !component.m_Activated || component.IsGone()) continue;
    component.m_Started = true;
    Guard(component, "start", [&] { component.OnStart(); });
  }
  world.dueStarts.clear();
}

void SceneAccess::RunFixedSteps() {
  Visit(world.withFixedStep, "fixed step", [](Component& component) { component.OnFixedStep(); });
}
void SceneAccess::RunUpdates() {
  Visit(world.withUpdate, "update", [](Component& component) { component.OnUpdate(); });
}
void SceneAccess::RunAfterFrames() {
  Visit(world.withAfterFrame, "after-frame callback", [](Component& component) { component.OnAfterFrame(); });
}

// Goes by nodes alone: components that are switched off, or whose creation failed, are in the list
// too if their node is shown.
std::vector<Component*> SceneAccess::AllOn() {
  std::vector<Component*> list;
  for (const Ref<Node>& top : scenes::Tops()) {
    if (top->ActiveInTree()) CollectDown(*top, list);
  }
  return list;
}

void SceneAccess::Report(const Component& component, const char* what, const char* error) {
  ReportFailure(Format("{0} of {1} on {2}", what, ComponentClass::NameOf(component),
                       component.m_Node ? component.m_Node->Path() : "no node"),
                error);
}

// --- The end

void SceneAccess::MarkAllGone(Node& node) {
  node.m_ActiveInTree = false;
  node.MarkGone();
  for (const auto& component : node.m_Components) {
    if (component->m_Routines) routines::StopAllOf(*component);
    component->MarkGone();
    if (component->m_Created) world.destroyed.toTell.push_back(component.get());
  }
  for (const auto& child : node.m_Children) MarkAllGone(*child);
}

void SceneAccess::Destroy(Node& node) {
  // Services let go of what is shown by the same callback as when it is hidden.
  node.m_Active = false;
  // Runs while the node is still linked and not gone, as TurnOff would otherwise skip the
  // deactivated callbacks.
  Refresh(node);
  if (node.IsGone()) return;  // by one of these callbacks
  std::unique_ptr<Node> owned;
  Unlink(node, owned);
  world.destroyed.nodes.push_back(std::move(owned));
  MarkAllGone(node);
}

void SceneAccess::Destroy(Component& component) {
  if (!component.m_Node) return;  // a plain object is its owner's
  component.m_Enabled = false;
  TurnOff(component);
  if (component.IsGone()) return;
  auto& siblings = component.m_Node->m_Components;
  // Looked up only after the callback, which may have added or destroyed other components of this
  // node.
  const auto place = std::ranges::find_if(siblings, [&](const auto& one) { return one.get() == &component; });
  world.destroyed.components.push_back(std::move(*place));
  siblings.erase(place);
  NoteChange(component.m_Node);  // while its part in the layout still counts
  component.m_Node->m_LayoutParts -= component.m_Class->Callbacks().layout;
  if (component.m_Routines) routines::StopAllOf(component);
  component.MarkGone();
  if (component.m_Created) world.destroyed.toTell.push_back(&component);
}

void SceneAccess::FreeDestroyed() {
  const auto isGone = [](const Component* component) { return component->IsGone(); };
  // Destroyed callbacks may destroy more.
  while (!world.destroyed.nodes.empty() || !world.destroyed.components.empty()) {
    // Taken out as a whole, so that whatever the callbacks destroy collects in a fresh list for
    // the next round. The memory goes at the end of this round, after the lists below have dropped
    // their pointers to it.
    const Destroyed batch = std::exchange(world.destroyed, {});
    for (Component* component : batch.toTell) {
      // The flag may have been cleared since: a component that destroys itself in its creation
      // callback and then fails is noted, but does not count as created.
      if (component->m_Created) Guard(*component, "end", [&] { component->OnDestroyed(); });
    }
    std::erase_if(world.dueStarts, isGone);
    std::erase_if(world.withFixedStep, isGone);
    std::erase_if(world.withUpdate, isGone);
    std::erase_if(world.withAfterFrame, isGone);
    // Locals of routines may still look at their object.
    routines::FreeEnded();
  }
}

// Ends a scene without deactivated or destroyed callbacks. With m_Created cleared, a later
// MarkAllGone tells nobody, and the silent flag keeps Refresh from showing the nodes again. Hidden
// nodes are walked too, since their components may have been created earlier.
void SceneAccess::Silence(Scene& scene) {
  scene.silent = true;
  const auto silence = [](Node& node, const auto& self) -> void {
    node.m_ActiveInTree = false;
    for (const auto& component : node.m_Components) {
      if (component->m_Routines) routines::StopAllOf(*component);
      component->m_Created = component->m_Activated = false;
    }
    for (const auto& child : node.m_Children) self(*child, self);
  };
  for (const auto& top : scene.tops) silence(*top, silence);
}

}  // namespace engine
