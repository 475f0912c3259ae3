#include "game/assets/DownloadScreens.h"

#include "game/assets/ServerAssetManager.h"
#include "game/frame/Root.h"

namespace game {
namespace {

// Without a running scene nobody can tell the player anything: whoever asks waits.
class NoScreens : public DownloadScreens {
 public:
  Step ConnectTimeOutDialogStep() override { return Wait("a download timed out"); }
  Step ConnectErrorDialogStep() override { return Wait("a connection failed"); }
  Step NotEnoughCapacityDialogStep() override { return Wait("the device is full"); }
  void UpdateDownloadWindow(const IF_Downloader&) override {}
  void HideDownloadWindow() override {}
  Component& LastingObject() override { return *Root::Get(); }

 private:
  static Step Wait(const char* reason) {
    LogError("No scene can tell the player that {0}", reason);
    co_await Forever();
  }
};

DownloadScreens* chosen = nullptr;
// Holds plain addresses, which is sound only because a DownloadWindow cannot be copied and takes
// itself out when destroyed.
std::vector<const DownloadWindow*> windowUsers;

}  // namespace

DownloadScreens& DownloadScreens::Get() {
  // Made at the first call, and in use again whenever Set has been given null.
  static NoScreens none;
  return chosen ? *chosen : none;
}

void DownloadScreens::Set(DownloadScreens* screens) {
  chosen = screens;
}

DownloadWindow::DownloadWindow() {
  windowUsers.push_back(this);
}

DownloadWindow::~DownloadWindow() {
  // Has to leave the list before the test, or the last window would still find itself there and
  // hide nothing.
  std::erase(windowUsers, this);
  if (windowUsers.empty()) DownloadScreens::Get().HideDownloadWindow();
}

// Calls from any but the oldest window do nothing; when that one goes, the next moves to the
// front. The list cannot be empty here, as this object is in it.
void DownloadWindow::Show(const IF_Downloader& dlMgr) const {
  if (windowUsers.front() == this) DownloadScreens::Get().UpdateDownloadWindow(dlMgr);
}

}  // namespace game
