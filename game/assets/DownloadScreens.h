// What downloads need of the screens above them. The running scene and the root object answer; a test sets an
// object of its own.
#pragma once

#include "engine/base/Step.h"

namespace game {

class IF_Downloader;

class DownloadScreens {
 public:
  static DownloadScreens& Get();
  static void Set(DownloadScreens* screens);  // not owned; null takes it back

  virtual ~DownloadScreens() = default;

  // Each tells the player and ends in the title: nothing behind their call runs.
  virtual engine::Step ConnectTimeOutDialogStep() = 0;
  virtual engine::Step ConnectErrorDialogStep() = 0;
  virtual engine::Step NotEnoughCapacityDialogStep() = 0;

  virtual void UpdateDownloadWindow(const IF_Downloader& dlMgr) = 0;
  virtual void HideDownloadWindow() = 0;

  // Downloads go on when the screen that wanted them has closed: they run on this object.
  virtual engine::Component& LastingObject() = 0;
};

// Held by whoever shows a download in the small window, the first of them in turn. It goes with the last one,
// also when that one's screen closes half way.
class DownloadWindow {
 public:
  DownloadWindow();
  ~DownloadWindow();
  DownloadWindow(const DownloadWindow&) = delete;
  DownloadWindow& operator=(const DownloadWindow&) = delete;

  void Show(const IF_Downloader& dlMgr) const;
};

}  // namespace game
