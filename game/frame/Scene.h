// The five scenes of the game. Each but "Root" has a controller, see SceneBase.
#pragma once

namespace game {

// A scene is asked for by one of the objects below; "none" is told by its identity.
class Scene {
 public:
  static const Scene NONE, ROOT, TITLE, INIT, MAIN_LOAD, MAIN;

  Scene(const Scene&) = delete;
  Scene& operator=(const Scene&) = delete;

  const char* const name;

 private:
  constexpr explicit Scene(const char* scene_name) : name(scene_name) {}
};

inline constexpr Scene Scene::NONE{""};
inline constexpr Scene Scene::ROOT{"Root"};
inline constexpr Scene Scene::TITLE{"Title"};
inline constexpr Scene Scene::INIT{"Init"};
inline constexpr Scene Scene::MAIN_LOAD{"MainLoad"};
inline constexpr Scene Scene::MAIN{"Main"};

namespace Util {
void LoadLevel(const Scene& scene);          // replaces the running one at the end of the frame
void LoadLevelAdditive(const Scene& scene);  // beside it
void UnloadLevel(const Scene& scene);
void DestroyScene(const Scene& scene);  // the node that bears its name
}  // namespace Util

}  // namespace game
