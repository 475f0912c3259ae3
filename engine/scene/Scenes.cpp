/*
 * Keeps the loaded scenes and the kept objects, and carries out scene changes. Load and LoadBeside
 * only queue an order; SceneAccess::LoadOrdered later takes orders from the front, and Make turns
 * each into a scene filled from its template. An order that is not beside ends all loaded scenes
 * first, so its scene becomes the front of the list. Outside such a change the list holds at least
 * one scene, which Running and Current rely on.
 */
#include "engine/scene/Scenes.h"

#include "engine/base/Log.h"
#include "engine/base/Step.h"
#include "engine/scene/SceneAccess.h"
#include "engine/scene/Template.h"

namespace engine {
namespace {

struct Order {
  std::string name;
  bool beside;
};

struct Stage {
  Scene kept{"kept"};
  std::vector<std::unique_ptr<Scene>> loaded;  // the running one first, then those beside it
  std::vector<Order> orders;
  // Set only while Make instantiates, so that Running gives the new scene although an older one
  // may stand at the front.
  Scene* making = nullptr;

  Stage() { loaded.push_back(std::make_unique<Scene>()); }
};

Stage& GetStage() {
  static Stage& stage = *new Stage;  // outlives every service, as the nodes in it do
  return stage;
}

// Takes the last top anew each round, so nodes added by callbacks are ended too. The loop needs
// Destroy to take the node out of the list.
void DestroyTops(Scene& scene) {
  while (!scene.tops.empty()) SceneAccess::Destroy(*scene.tops.back());
}

// Destroyed callbacks may make nodes, which go with the rest.
void EndScenes() {
  auto& loaded = GetStage().loaded;
  const auto isEmpty = [](const auto& scene) { return scene->tops.empty(); };
  while (!std::ranges::all_of(loaded, isEmpty)) {
    // Scenes loaded beside go first and the running one last. Another round follows if a callback
    // has filled a scene again.
    for (auto scene = loaded.rbegin(); scene != loaded.rend(); ++scene) DestroyTops(**scene);
    routines::FreeEnded();
    SceneAccess::FreeDestroyed();
  }
  loaded.clear();
}

void Make(const Order& order) {
  Stage& stage = GetStage();
  if (!order.beside) EndScenes();
  // The list holds pointers, so this reference stays good when the list grows.
  Scene& scene = *stage.loaded.emplace_back(std::make_unique<Scene>());
  scene.name = order.name;
  TemplatePtr original = LoadTemplate("Scene/" + order.name);
  // The old scenes have ended by now, so a missing template leaves an empty scene that still bears
  // the ordered name.
  if (!original) {
    LogError("the scene \"{0}\" has no template", order.name);
    return;
  }
  stage.making = &scene;
  Instantiate(original);
  stage.making = nullptr;
}

// The first part at NAME/REST that is shown, or the first that is hidden.
Ref<Node> FindFirst(const Node& node, std::string_view name, std::string_view rest, bool shown,
                    const Node* without = nullptr) {
  // Leaves out the whole subtree of this node, not just the node itself.
  if (&node == without) return nullptr;
  if (node.Name() == name) {
    const Ref<Node> found = node.Find(rest);
    if (found && found->ActiveInTree() == shown) return found;
  }
  for (const auto& child : node.OwnedChildren()) {
    if (const Ref<Node> found = FindFirst(*child, name, rest, shown, without)) return found;
  }
  return nullptr;
}

}  // namespace

Scene& SceneAccess::Running() {
  Stage& stage = GetStage();
  return stage.making ? *stage.making : *stage.loaded.front();
}

void SceneAccess::LoadOrdered() {
  Stage& stage = GetStage();
  // Scenes that order one another while they are made would never end.
  constexpr int MOST = 16;
  for (int count = 0; !stage.orders.empty() && count < MOST; ++count) {
    // Taken out of the queue before Make, whose callbacks may call Load and clear the queue.
    const Order order = std::move(stage.orders.front());
    stage.orders.erase(stage.orders.begin());
    Make(order);
  }
}

namespace scenes {

void Load(std::string name) {
  Stage& stage = GetStage();
  // Drops orders for scenes beside as well: LoadBeside has to come after the Load it belongs to.
  stage.orders.clear();
  stage.orders.push_back({std::move(name), false});
  if (stage.making) {
    SceneAccess::Silence(*stage.making);
  } else if (SceneAccess::InCreation() && stage.kept.tops.empty()) {
    SceneAccess::Silence(*stage.loaded.front());
  }
}

void LoadBeside(std::string name) {
  GetStage().orders.push_back({std::move(name), true});
}

void Unload(std::string_view name) {
  auto& loaded = GetStage().loaded;
  // Starts at 1, so the running scene cannot be unloaded by name. An emptied scene stays in the
  // list until the next change.
  for (std::size_t i = 1; i < loaded.size(); ++i) {
    if (loaded[i]->name == name) DestroyTops(*loaded[i]);
  }
}

const std::string& Current() {
  return GetStage().loaded.front()->name;
}
bool IsOrdered() {
  return !GetStage().orders.empty();
}

void End() {
  Stage& stage = GetStage();
  stage.orders.clear();
  EndScenes();
  while (!stage.kept.tops.empty()) {
    DestroyTops(stage.kept);
    routines::FreeEnded();
    SceneAccess::FreeDestroyed();
  }
  // Running and Current read the front, so an empty scene without a name takes the place of those
  // that ended.
  stage.loaded.push_back(std::make_unique<Scene>());
}

void KeepAcrossScenes(Node* node) {
  Scene& kept = GetStage().kept;
  if (!node || node->IsGone()) return;
  // Made a top first, with its place kept; only then does its ownership pass from its scene to the
  // kept one.
  node->SetParent(nullptr, Keep::PLACE);
  std::unique_ptr<Node> owned;
  SceneAccess::Unlink(*node, owned);
  SceneAccess::Link(std::move(owned), nullptr, kept);
}

std::vector<Ref<Node>> Tops() {
  Stage& stage = GetStage();
  std::vector<Ref<Node>> tops;
  const auto add = [&](const Scene& scene) {
    for (const auto& top : scene.tops) tops.emplace_back(top.get());
  };
  add(stage.kept);
  for (const auto& scene : stage.loaded) add(*scene);
  return tops;
}

// For "/A/B" the name is "A" and the rest "/B". A match needs both, and the search goes on below a
// node that has only the name.
Ref<Node> FindAnywhere(std::string_view path, const Node* asking) {
  while (path.starts_with('/')) path.remove_prefix(1);
  const std::string_view name = path.substr(0, path.find('/'));
  const std::string_view rest = path.substr(name.size());
  Ref<Node> found;
  if (asking) found = FindFirst(*asking, name, rest, true);
  if (asking && !found) found = FindFirst(*asking, name, rest, false);
  for (const Ref<Node>& top : Tops()) {
    if (found) break;
    // The asking subtree has been searched twice by now and is left out here. Hidden parts of
    // other trees are not found.
    found = FindFirst(*top, name, rest, true, asking);
  }
  return found;
}

}  // namespace scenes
}  // namespace engine
