// Small parts of the pictures that break into a battle.
#pragma once

#include <memory>
#include <string_view>

#include "engine/render/Camera.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"
#include "game/util/ReserveFuncGroup.h"

namespace game {

class SvrAssetManager;

// On the figure of a finale's cut-in.
class FinaleCutinParam : public engine::Component {
 public:
  static void Describe(engine::Description& description);
  bool GetTransparentShader() const { return m_TransparentShader; }  // it fades out towards its foot

 private:
  bool m_TransparentShader = false;
};

// Keeps a bone so many pixels beside where its motion puts it.
struct SkeletonBoneSet {
  engine::Ref<engine::Skeleton> m_Skeleton;
  int m_Bone = -1;
  float m_MoveX = 0;

  void Update() const;
};

// A film over the stage.
class SkillMovie {
 public:
  SkillMovie() = default;
  explicit SkillMovie(const engine::Node& obj);

  void playbackSpeed(float speed) { m_Video->SetSpeed(speed); }
  void Hide() { m_Texture->SetEnabled(false); }

 private:
  engine::Ref<engine::VideoPlayer> m_Video;
  engine::Ref<engine::RawImage> m_Texture;
};

// A place behind a cut-in.
class CutinBg {
 public:
  using Loader = std::shared_ptr<SvrAssetManager>;

  explicit CutinBg(const engine::Node& parent);
  CutinBg(const engine::Node& parent, float depth);

  engine::Ref<engine::Camera> m_Camera;

  void Clear() { m_Cutin->SetPicture(nullptr); }
  void LoadCutin(const Loader& mgr, ReserveFuncGroup& reserve, std::string_view address);
  void LoadCutin(const Loader& mgr, ReserveFuncGroup& reserve, int asset_id, int top_id, int season,
                 int time);
  void LoadHomeTop(const Loader& mgr, ReserveFuncGroup& reserve, int asset_id, int top_id, int season,
                   int time);

 private:
  engine::Ref<engine::Sprite> m_Cutin;
};

}  // namespace game
