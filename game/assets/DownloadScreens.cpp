#include "game/assets/DownloadScreens.h"

#include "game/assets/ServerAssetManager.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"

namespace game {
namespace {

class RunningScreens : public DownloadScreens {
 public:
  Step ConnectTimeOutDialogStep() override { return SceneBase::m_CurrentScene->ConnectTimeOutDialogStep(); }
  Step ConnectErrorDialogStep() override { return SceneBase::m_CurrentScene->ConnectErrorDialogStep(); }
  Step NotEnoughCapacityDialogStep() override {
    return SceneBase::m_CurrentScene->NotEnoughCapacityDialogStep();
  }
  void UpdateDownloadWindow(const IF_Downloader& dlMgr) override { Root::Get()->UpdateDownloadWindow(dlMgr); }
  void HideDownloadWindow() override { Root::Get()->HideDownloadWindow(); }
  Component& LastingObject() override { return *Root::Get(); }
};

DownloadScreens* chosen = nullptr;

}  // namespace

DownloadScreens& DownloadScreens::Get() {
  static RunningScreens running;
  return chosen ? *chosen : running;
}

void DownloadScreens::Set(DownloadScreens* screens) {
  chosen = screens;
}

}  // namespace game
