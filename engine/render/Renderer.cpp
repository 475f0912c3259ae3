#include "engine/render/Renderer.h"

#include <chrono>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/host/Screen.h"
#include "engine/render/Batcher.h"
#include "engine/render/ColorPages.h"
#include "engine/scene/Frame.h"

namespace engine::renderer {
namespace {

struct Renderer {
  SceneParts scene;
  Batcher batcher;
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

std::vector<void (*)()>& BeforeDrawing() {
  static std::vector<void (*)()> functions;
  return functions;
}

PixelRect ToPixels(const Rect& area) {
  const int left = static_cast<int>(std::lround(area.x)), bottom = static_cast<int>(std::lround(area.y));
  return {left, bottom, static_cast<int>(std::lround(area.x + area.width)) - left,
          static_cast<int>(std::lround(area.y + area.height)) - bottom};
}

void ApplyEffects(const Node& node, Texture& target) {
  GraphicsDevice& device = GraphicsDevice::Get();
  const PixelRect whole{0, 0, target.Width(), target.Height()};
  const float designScale = std::min(static_cast<float>(whole.width) / screen::DESIGN_WIDTH,
                                     static_cast<float>(whole.height) / screen::DESIGN_HEIGHT);
  for (const auto& component : node.Components()) {
    if (component->IsGone() || !component->Enabled()) continue;
    if (const auto* blur = dynamic_cast<const Blur*>(component.get())) {
      device.SetTarget(target, whole);
      device.Blur(6 * blur->Size() * designScale);
    } else if (const auto* filter = dynamic_cast<const ColorFilter*>(component.get())) {
      device.SetTarget(target, whole);
      device.ApplyFilter(static_cast<GraphicsDevice::Filter>(filter->GetKind()), filter->Strength());
    }
  }
}

void DrawCamera(const Camera& camera) {
  Renderer& renderer = The();
  GraphicsDevice& device = GraphicsDevice::Get();
  Texture& target = camera.Target() ? static_cast<Texture&>(*camera.Target()) : *renderer.screen;
  const PixelRect whole{0, 0, target.Width(), target.Height()};
  const PixelRect view = ToPixels(camera.PixelArea());
  if (!view.CutBy(whole).IsEmpty()) {
    const auto start = std::chrono::steady_clock::now();
    renderer.batcher.Begin(renderer.scene, camera, view, whole);
    for (std::size_t i = 0; i < renderer.scene.parts.size(); ++i) renderer.batcher.AddPart(i);
    renderer.batcher.Finish();
    renderer.figures.sortSeconds +=
        std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    if (camera.ClearColor() || !renderer.batcher.IsEmpty()) {
      device.UploadPages();
      device.SetTarget(target, view);
      if (camera.ClearColor()) device.Clear(*camera.ClearColor());
      renderer.batcher.Draw(device);
    }
    renderer.batcher.Forget();
  }
  ApplyEffects(*camera.GetNode(), target);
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
    cameras.insert(std::upper_bound(cameras.begin(), cameras.end(), camera, liesBelow), camera);
  }
  return cameras;
}

void DrawIfWanted() {
  if (frame::IsDrawing() && IsStarted()) DrawFrame();
}

ENGINE_IN_FRAME(LAYOUT, 100, PrepareFrame);
ENGINE_IN_FRAME(DRAW, 0, DrawIfWanted);

}  // namespace

bool Start() {
  return GraphicsDevice::Get().Start();
}

void Stop() {
  The().screen = nullptr;
  GraphicsDevice::Get().Stop();
}

bool IsStarted() {
  return GraphicsDevice::Get().IsStarted();
}

void PrepareFrame() {
  Renderer& renderer = The();
  pages::BeginFrame();
  renderer.isDrawn = false;
  renderer.scene.Update();
  for (const ScenePart& part : renderer.scene.parts) {
    const CanvasPart* canvas = part.canvas < 0 ? nullptr : &renderer.scene.canvases[part.canvas];
    if (part.graphic && canvas && !canvas->camera) continue;
    renderer.scale = canvas ? UnitScale{canvas->worldUnit, canvas->unit} : UnitScale{};
    part.renderable->Prepare();
  }
}

const UnitScale& PreparedScale() {
  return The().scale;
}

void CallBeforeDrawing(void (*function)()) {
  BeforeDrawing().push_back(function);
}

void DrawFrame() {
  Renderer& renderer = The();
  if (!IsStarted()) return;
  for (void (*function)() : BeforeDrawing()) function();
  const Vec2 size = screen::Size();
  const int width = static_cast<int>(size.x), height = static_cast<int>(size.y);
  if (!renderer.screen || renderer.screen->Width() != width || renderer.screen->Height() != height) {
    renderer.screen = RenderTexture::Create(width, height);
  }
  renderer.isDrawing = true;
  renderer.figures = {};
  GraphicsDevice& device = GraphicsDevice::Get();
  device.BeginFrame(static_cast<float>(clock::GameSeconds()));
  device.SetTarget(*renderer.screen, {0, 0, width, height});
  device.Clear({0, 0, 0, 1});
  const std::vector<Ref<Camera>> cameras = CamerasInOrder();
  for (const Ref<Camera>& camera : cameras) {
    if (camera->Target()) camera->Target()->Clear();
  }
  for (const Ref<Camera>& camera : cameras) DrawCamera(*camera);
  renderer.figures.drawCalls = device.drawCalls;
  renderer.figures.passes = device.passes;
  renderer.figures.screensFilled = device.pixelsFilled / (size.x * size.y);
  renderer.isDrawn = true;
  renderer.isDrawing = false;
}

void FinishFrame() {
  Renderer& renderer = The();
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
  for (std::size_t i = 3; i < pixels.bytes.size(); i += 4) pixels.bytes[i] = 255;
  return pixels;
}

void ShowIn(int windowWidth, int windowHeight) {
  Renderer& renderer = The();
  if (!renderer.screen) return;
  GraphicsDevice& device = GraphicsDevice::Get();
  device.ShowIn(*renderer.screen, windowWidth, windowHeight);
  renderer.figures.screensFilled = device.pixelsFilled / (screen::Size().x * screen::Size().y);
}

void CountPixels(bool counts) {
  GraphicsDevice::Get().countsPixels = counts;
}

const Figures& LastFigures() {
  return The().figures;
}

}  // namespace engine::renderer
