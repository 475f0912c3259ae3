// The scene behind the title: brings assets and master tables up to date, then goes on to the home screen.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "game/frame/SceneBase.h"
#include "game/util/JSON2.h"

namespace game {

class SvrAssetManager;

class MainLoad : public SceneBase {
 public:
  void OnStart() override;

 protected:
  void SetUp() override;
  void Release() override;

 private:
  engine::Step MainStep();
  engine::Step CheckOldAssetVersion();
  engine::StepOf<bool> DownloadResource();  // false when the player will not have it
  engine::Step OfferTutorialSkip();
  engine::StepOf<bool> WantsToSkip(ConstText::DialogText question);
  engine::Step GetTutorialUserInfo();
  engine::Step DownloadDialogStep(std::int64_t size, SimpleFunc OkFunc);

  // Everything, or only voices and films of stories.
  static bool IsStoryCache(const std::string& folder);
  static bool SetCacheList();
  engine::Step LocalClean(bool removeAllFiles);

  std::shared_ptr<SvrAssetManager> m_SvrAssetMgr;
};

}  // namespace game
