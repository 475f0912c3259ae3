// The scenery behind small figures, in layers: a sky that moves, the place, and the ground before it.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderable.h"
#include "game/util/ReserveFuncGroup.h"

namespace game {

class SvrAssetManager;

class SeparateBg {
 public:
  template <class T>
  using Ref = engine::Ref<T>;
  using Loader = std::shared_ptr<SvrAssetManager>;
  using Id = std::string_view;

  explicit SeparateBg(engine::Node* parentObj);
  SeparateBg(engine::Node* parentObj, float depth);  // of its camera

  Ref<engine::Camera> m_Camera;

  void SetActive(bool isActive);
  void Clear();
  void SetSkyAnimSpeed(float speed);
  void SetTop(engine::PicturePtr sprite);

  // Each shows in the frame in which it has arrived; an empty address leaves what is there.
  void LoadSky(const Loader& mgr, ReserveFuncGroup& reserve, Id address);
  void LoadLiveTop(const Loader& mgr, ReserveFuncGroup& reserve, Id address);
  void LoadLiveBot(const Loader& mgr, ReserveFuncGroup& reserve, Id address);
  void LoadSky(const Loader& mgr, ReserveFuncGroup& reserve, int sky_id, int season, int time);
  void LoadLiveTop(const Loader& mgr, ReserveFuncGroup& reserve, int asset_id, int top_id, int season,
                   int time);
  void LoadLiveBot(const Loader& mgr, ReserveFuncGroup& reserve, int bot_id, int time);
  void LoadHomeTop(const Loader& mgr, ReserveFuncGroup& reserve, int asset_id, int top_id, int season,
                   int time);
  void LoadHomeBot(const Loader& mgr, ReserveFuncGroup& reserve, int asset_id, int bot_id, int season,
                   int time);

 private:
  Ref<engine::Node> m_ParentObj;
  Ref<engine::Sprite> m_Sky1, m_Sky2, m_Top, m_Bot1, m_Bot2;
  Ref<engine::Animator> m_SkyAnim;
};

}  // namespace game
