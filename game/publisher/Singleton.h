// Components that are there once. Those of the process live on an object that outlives all scenes, those of a
// scene end with it; each is made when it is first asked for. For the main thread.
//
//   class Watcher : public SingletonOf<Watcher> { ... };
//   Watcher::Instance()->Look();      // none while the application quits
#pragma once

#include "engine/scene/Component.h"
#include "game/publisher/Event.h"

namespace game::publisher {

// The object of the process, and what happens to it.
struct Singleton {
  class EventHelper : public engine::Component {
   public:
    void OnUpdate() override;
    void OnAfterFrame() override;
    void OnDestroyed() override;
    void OnQuit() override;
    void OnPaused(bool paused) override;
  };

  static engine::Ref<engine::Node> Instance();
  // Owns the framework's routines and transfers, which no change of the scene ends.
  static engine::Ref<EventHelper> Helper();
  static bool ApplicationIsQuitting();

  static Event<>& OnUpdate();
  static Event<>& OnLateUpdate();
  static Event<>& OnDestroyed();
  static Event<>& OnQuit();
  static Event<bool>& OnPause();
};

// The object of the scene.
struct SceneSingleton {
  static engine::Ref<engine::Node> Instance();
};

namespace detail {
void WarnOfQuitting(std::string_view kind, std::string_view type);

template <class T, class Host>
class OnlyOne : public engine::Component {
 public:
  static engine::Ref<T> Instance() {
    if (!m_Instance && Singleton::ApplicationIsQuitting()) {
      WarnOfQuitting(Host::KIND, engine::detail::ReadableName(typeid(T)));
    } else if (!m_Instance) {
      m_Instance = Host::Instance()->template Add<T>();
    }
    return m_Instance;
  }
  // One that a scene brings becomes the only one, or goes when there is one already.
  void OnCreated() override {
    if (!m_Instance) {
      m_Instance = static_cast<T*>(this);
    } else if (m_Instance != static_cast<T*>(this)) {
      engine::Destroy(this);
    }
  }

 private:
  static inline engine::Ref<T> m_Instance;
};

struct OfProcess : Singleton {
  static constexpr char KIND[] = "Singleton";
};
struct OfScene : SceneSingleton {
  static constexpr char KIND[] = "SceneSingleton";
};
}  // namespace detail

template <class T>
using SingletonOf = detail::OnlyOne<T, detail::OfProcess>;
template <class T>
using SceneSingletonOf = detail::OnlyOne<T, detail::OfScene>;

// Objects that outlive their scene and are found by their name. A second one of the same name is refused.
class Keeper : public engine::Component {
 public:
  static engine::Ref<engine::Node> GetInstance(const std::string& name);
  void OnCreated() override;
};

// The frames, for those who are no component.
class Updater : public engine::Component {
 public:
  Event<> UpdateEvent, LateUpdateEvent;
  void OnUpdate() override { UpdateEvent.Raise(); }
  void OnAfterFrame() override { LateUpdateEvent.Raise(); }
};

// All components of a kind below an object, hidden ones included, looked for once: later ones are not seen.
template <class T>
class Cache : public engine::Component {
 public:
  static const std::vector<engine::Ref<T>>& GetComponentsInChildren(engine::Node& object) {
    const engine::Ref<Cache> cache = object.GetOrAdd<Cache>();
    if (!cache->m_IsFilled) cache->Fill();
    return cache->m_Components;
  }
  void OnCreated() override {
    if (!m_IsFilled) Fill();
  }

 private:
  void Fill() {
    m_Components = GetNode()->template GetAllBelow<T>();
    m_IsFilled = true;
    SetEnabled(false);
  }

  std::vector<engine::Ref<T>> m_Components;
  bool m_IsFilled = false;
};

}  // namespace game::publisher
