// A scene with header and footer, and screens to open on it that only show a name.
//
//   Ref<Page> page = scene->Open<Page>();
//   Ref<Window> question = page->Open<Window>();
//   EXPECT_TRUE(page->isShown);
#pragma once

#include <gtest/gtest.h>

#include "engine/pilot/Journey.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"
#include "game/player/UserData.h"
#include "game/util/Objects.h"

namespace game {

// Hands the calls that a screen makes on itself to the tests, and notes in isShown what
// SetActiveThisScene was last told.
class Page : public SubScene {
 public:
  template <class T>
  Ref<T> Open() {
    return CreateSubScene<T>();
  }
  void Close(SubScene* screen) { ReleaseSubScene(screen); }
  bool Asks() { return ProcCommon(); }

  // Ends at once: a screen here does nothing by itself, and the test drives it from outside.
  Step Drive() override { co_return; }
  void SetActiveThisScene(bool isActive) override { isShown = isActive; }

  bool isShown = true;

 protected:
  void SetUp() override {
    const Ref<Camera> camera = Need<Camera>("Camera");
    // A new screen goes in front of the cameras already there, which the tests of the header's
    // depth build on.
    camera->SetDepth(Util::LargestCameraDepth() + 1);
  }
};

// Differs from a page only in not filling the screen, so what lies behind it stays visible.
class Window : public Page {
 public:
  bool IsFullScreen() const override { return false; }
};

class Stage : public SceneBase {
 public:
  template <class T>
  Ref<T> Open() {
    return CreateSubScene<T>();
  }
  Common& Parts() { return *m_Common; }

 protected:
  void SetUp() override {
    m_CommonCamera = Need<Camera>("CommonCamera");
    m_Common = std::make_unique<Common>(Need("Canvas"));
  }
};

class ScreensTest : public testing::Test {
 protected:
  ScreensTest();
  pilot::Journey journey;
  // The scene found running by the constructor; a scene of another type would leave it null.
  Ref<Stage> stage;
};

}  // namespace game
