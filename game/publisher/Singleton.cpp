/*
 * Holds the objects on which single components live, and passes the engine's callbacks on as
 * events. The process object is made on first demand, kept across scenes and given an EventHelper,
 * whose overrides raise the matching static events. The scene object is made the same way but is
 * not registered to be kept. Neither is made anew once the application quits, so callers must be
 * ready for null. Keeper adds a register of kept objects by name.
 */
#include "game/publisher/Singleton.h"

#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/publisher/Loggers.h"

namespace game::publisher {
namespace {

Ref<Node> processObject, sceneObject;
std::map<std::string, Ref<Node>> keptObjects;

// Each is a place of its own for one kind of event.
template <class... Arguments, class Tag>
Event<Arguments...>& TheEvent(Tag) {
  // Every lambda expression has a type of its own, so each caller's Tag gives a separate
  // instantiation with its own static event. One shared tag type would merge OnUpdate and
  // OnLateUpdate. The event is not freed, so it can still be used while other statics are
  // destroyed.
  static auto& event = *new Event<Arguments...>;
  return event;
}

}  // namespace

Ref<Node> Singleton::Instance() {
  if (!processObject && !ApplicationIsQuitting()) {
    processObject = Node::Create("Singleton");
    scenes::KeepAcrossScenes(processObject);
    processObject->Add<EventHelper>();
  }
  return processObject;
}

Ref<Singleton::EventHelper> Singleton::Helper() {
  const Ref<Node> object = Instance();
  return object ? object->Get<EventHelper>() : nullptr;
}

bool Singleton::ApplicationIsQuitting() {
  return frame::IsQuitting();
}

Event<>& Singleton::OnUpdate() {
  return TheEvent<>([] {});
}
Event<>& Singleton::OnLateUpdate() {
  return TheEvent<>([] {});
}
Event<>& Singleton::OnDestroyed() {
  return TheEvent<>([] {});
}
Event<>& Singleton::OnQuit() {
  return TheEvent<>([] {});
}
Event<bool>& Singleton::OnPause() {
  return TheEvent<bool>([] {});
}

void Singleton::EventHelper::OnUpdate() {
  Singleton::OnUpdate().Raise();
}
void Singleton::EventHelper::OnAfterFrame() {
  Singleton::OnLateUpdate().Raise();
}
void Singleton::EventHelper::OnDestroyed() {
  Singleton::OnDestroyed().Raise();
}
void Singleton::EventHelper::OnQuit() {
  Singleton::OnQuit().Raise();
}
void Singleton::EventHelper::OnPaused(bool paused) {
  Singleton::OnPause().Raise(paused);
}

Ref<Node> SceneSingleton::Instance() {
  if (!sceneObject && Singleton::ApplicationIsQuitting()) {
    detail::WarnOfQuitting(detail::OfScene::KIND, "");
  } else if (!sceneObject) {
    sceneObject = Node::Create("SceneSingleton");
  }
  return sceneObject;
}

void detail::WarnOfQuitting(std::string_view kind, std::string_view type) {
  ShareLogger::Instance()->Warn(
      "[{0}] Instance '{1}' already destroyed on application quit. Won't create again - returning null.",
      kind, type);
}

Ref<Node> Keeper::GetInstance(const std::string& name) {
  const auto place = keptObjects.find(name);
  return place == keptObjects.end() ? nullptr : place->second;
}

void Keeper::OnCreated() {
  const Ref<Node> object = GetNode();
  Ref<Node>& place = keptObjects[object->Name()];
  // A new name has just got an empty place, which may be taken, and the same object may come
  // twice.
  if (place && place != object) {
    throw std::invalid_argument("an object named " + object->Name() + " is kept already");
  }
  place = object;
  scenes::KeepAcrossScenes(object);
}

ENGINE_COMPONENT(Keeper);
ENGINE_COMPONENT(Updater);

}  // namespace game::publisher
