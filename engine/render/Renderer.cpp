/*
 * Takes the scene through a frame in two steps that share one Renderer. PrepareFrame updates the
 * list of scene parts and lets each visible one rebuild its content; DrawFrame then plans the
 * batches and draws them into the screen texture. ReadScreen and ShowIn take the picture from that
 * texture afterwards. The flags isDrawn and isDrawing let FinishFrame make up for a frame that was
 * not drawn, without drawing it twice.
 */
#include "engine/render/Renderer.h"

#include <chrono>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/host/Screen.h"
#include "engine/render/Collage.h"
#include "engine/render/ColorPages.h"
#include "engine/render/FramePlan.h"
#include "engine/scene/Frame.h"

namespace engine::renderer {
namespace {

struct Renderer {
  SceneParts scene;
  FramePlan plan;
  RenderTexturePtr screen;
  Figures figures;
  UnitScale scale;
  bool isDrawn = false;  // this frame
  bool isDrawing = false;
};

Renderer& The() {
  static Renderer& renderer = *new Renderer;  // holds textures, which need the device at their end
  return renderer;
}

std::vector<bool (*)()>& BeforeDrawing() {
  // Built on first use, so functions can be added even while other globals are still being
  // initialized.
  static std::vector<bool (*)()> functions;
  return functions;
}

void Plan(const std::vector<Ref<Camera>>& cameras) {
  Renderer& renderer = The();
  const auto start = std::chrono::steady_clock::now();
  renderer.plan.Make(renderer.scene, cameras, *renderer.screen);
  // Added up rather than set, because DrawFrame may plan twice in one frame.
  renderer.figures.sortSeconds +=
      std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// True when that has overtaken the plan.
bool RenewTextures() {
  bool isNew = false;
  // The call stands before the `||` so that every function runs, even after one has returned true.
  for (bool (*function)() : BeforeDrawing()) isNew = function() || isNew;
  return isNew;
}

// Those that draw into a texture first, then by depth; the older one below.
std::vector<Ref<Camera>> CamerasInOrder() {
  const auto liesBelow = [](const Ref<Camera>& a, const Ref<Camera>& b) {
    const bool aFirst = a->Target() != nullptr, bFirst = b->Target() != nullptr;
    return aFirst != bFirst ? aFirst : a->Depth() < b->Depth();
  };
  std::vector<Ref<Camera>> cameras;
  for (const Ref<Camera>& camera : Camera::All()) {
    if (!camera->IsOn()) continue;
    // upper_bound inserts behind cameras of equal rank, so those keep the order of Camera::All().
    cameras.insert(std::upper_bound(cameras.begin(), cameras.end(), camera, liesBelow), camera);
  }
  return cameras;
}

void DrawIfWanted() {
  if (!IsStarted()) return;
  frame::IsDrawing() ? DrawFrame() : GraphicsDevice::Get().FreeDropped();
}

ENGINE_IN_FRAME(LAYOUT, 100, PrepareFrame);
ENGINE_IN_FRAME(DRAW, 0, DrawIfWanted);

}  // namespace

bool Start() {
  return GraphicsDevice::Get().Start();
}

void Stop() {
  // Textures need the device at their end, so they are let go before it stops.
  The().screen = nullptr;
  The().plan.DropBlurred();
  GraphicsDevice::Get().Stop();
}

bool IsStarted() {
  return GraphicsDevice::Get().IsStarted();
}

bool HasCard() {
  return GraphicsDevice::Get().HasCard();
}

void PrepareFrame() {
  Renderer& renderer = The();
  pages::BeginFrame();
  renderer.isDrawn = false;
  renderer.scene.Update();
  for (const ScenePart& part : renderer.scene.parts) {
    const CanvasPart* canvas = part.canvas < 0 ? nullptr : &renderer.scene.canvases[part.canvas];
    // Without a camera for its canvas a graphic cannot show, so its preparation is saved. Other
    // renderables below such a canvas are still prepared.
    if (part.graphic && canvas && !canvas->camera) continue;
    // Must be set before Prepare, which can ask for it through PreparedScale.
    renderer.scale = canvas ? UnitScale{canvas->worldUnit, canvas->unit} : UnitScale{};
    part.renderable->Prepare();
  }
}

const UnitScale& PreparedScale() {
  return The().scale;
}

void CallBeforeDrawing(bool (*function)()) {
  BeforeDrawing().push_back(function);
}

void DrawFrame() {
  Renderer& renderer = The();
  if (!IsStarted()) return;
  const Vec2 size = screen::Size();
  KeepSized(renderer.screen, static_cast<int>(size.x), static_cast<int>(size.y));
  renderer.isDrawing = true;
  renderer.figures = {};
  const std::vector<Ref<Camera>> cameras = CamerasInOrder();
  // All targets are cleared before anything is drawn, so cameras that share one add to the same
  // picture instead of wiping each other's.
  for (const Ref<Camera>& camera : cameras) {
    if (camera->Target()) camera->Target()->Clear();
  }
  Plan(cameras);
  // The functions need a finished plan to tell which textures are covered. If one changes what is
  // opaque or painted, that plan no longer holds and is made again.
  if (RenewTextures()) Plan(cameras);

  GraphicsDevice& device = GraphicsDevice::Get();
  device.BeginFrame(static_cast<float>(clock::GameSeconds()));
  Collage::PaintThoseSeen(device);
  renderer.plan.Draw(device);
  renderer.figures.drawCalls = device.drawCalls;
  renderer.figures.passes = device.passes;
  // In whole screens: 1,843,200 pixels on a screen of 1280 by 720 make 2.
  renderer.figures.screensFilled = device.pixelsFilled / (size.x * size.y);
  renderer.isDrawn = true;
  renderer.isDrawing = false;
}

void FinishFrame() {
  Renderer& renderer = The();
  // isDrawing stops a function that reads the screen in the middle of DrawFrame from starting
  // another one.
  if (renderer.isDrawn || renderer.isDrawing || !IsStarted()) return;
  PrepareFrame();  // what was made ready may have gone since
  DrawFrame();
}

Pixels ReadScreen() {
  FinishFrame();
  Renderer& renderer = The();
  if (!renderer.screen) {
    LogError("There is no picture to read: nothing has been drawn");
    return {};
  }
  Pixels pixels = renderer.screen->Read();
  // Alpha is every fourth byte, from 3 on. What blending left there would make the saved picture
  // see-through.
  for (std::size_t i = 3; i < pixels.bytes.size(); i += 4) pixels.bytes[i] = 255;
  return pixels;
}

void ShowIn(int windowWidth, int windowHeight) {
  Renderer& renderer = The();
  if (!renderer.screen) return;
  GraphicsDevice& device = GraphicsDevice::Get();
  device.ShowIn(*renderer.screen, windowWidth, windowHeight);
  // Worked out again, now that the way into the window has been counted too.
  renderer.figures.screensFilled = device.pixelsFilled / (screen::Size().x * screen::Size().y);
}

void CountPixels(bool counts) {
  GraphicsDevice::Get().countsPixels = counts;
}

const Figures& LastFigures() {
  return The().figures;
}

}  // namespace engine::renderer
