// Offers to drop all downloaded files when there is no room for new ones. It always ends in the title.
#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "game/frame/Scene.h"
#include "game/frame/SubScene.h"
#include "game/util/Util.h"

namespace game {

class CacheClearDialog : public SubScene {
 public:
  // Whether there are downloaded files. Without a folder for them the caller's name goes into the log.
  static bool SetChacheList(const Util::Origin& caller = Util::Origin::current());
  static std::string Outcome();  // ends a clearing: what the player is told

  bool bReturnToTitle = false;

  Step Drive() override { return MainStep(); }
  Step FadeIn();
  Step FadeOut();
  void RequestScene(const Scene& scene) { m_RequestScene = &scene; }
  void CheckNextScene();

  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

 protected:
  void SetUp() override;

 private:
  Step MainStep();
  void InitDialog();
  Step StepChacheClear();
  Step SetNormalDialog(NormalDialogKinds::TYPE type, std::string heading, std::string text);
  Step TitleBackDialogStep();

  const Scene* m_RequestScene = &Scene::NONE;  // to load at its end
  Ref<engine::Image> BackgroundImg;
  Ref<engine::Camera> BlurCamera, DLGCamera;
  Ref<engine::CanvasGroup> m_Dialog;
};

}  // namespace game
