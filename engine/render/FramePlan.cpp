/*
 * Decides which camera draws into which texture, then carries that out. Make goes from the topmost
 * camera down, so that cameras below a covering one get no work and all that lies under a strong
 * blur goes to a texture of half the size. Draw takes the shots in reverse, from the bottom up:
 * first cameras with their own target, then the small texture if its look has changed, then the
 * screen on top of it. The plan keeps pointers to the scene, cameras and screen, which must live
 * until Draw is done.
 */
#include "engine/render/FramePlan.h"

#include "engine/host/Screen.h"
#include "engine/render/TextureContent.h"

namespace engine {
namespace {

using Share = Batcher::Share;

constexpr float STRONG_BLUR = 5;  // pixels of deviation that hide half the size
constexpr Color OPAQUE_BLACK{0, 0, 0, 1};

PixelRect ToPixels(const Rect& area) {
  // Edges are rounded, not sizes, so views that share an edge meet without a gap: one ending at
  // 100.5 and one starting there both use 101.
  const int left = static_cast<int>(std::lround(area.x)), bottom = static_cast<int>(std::lround(area.y));
  return {left, bottom, static_cast<int>(std::lround(area.x + area.width)) - left,
          static_cast<int>(std::lround(area.y + area.height)) - bottom};
}

PixelRect WholeOf(const Texture& target) {
  return {0, 0, target.Width(), target.Height()};
}

float DeviationOf(float blurSize, const Texture& target) {
  return 6 * blurSize * screen::DesignScale({target.Width(), target.Height()});
}

template <class OnBlur, class OnFilter>
void ForEffectsOf(const Camera& camera, OnBlur onBlur, OnFilter onFilter) {
  for (const auto& component : camera.GetNode()->Components()) {
    if (component->IsGone() || !component->Enabled()) continue;
    if (const auto* blur = dynamic_cast<const Blur*>(component.get())) onBlur(blur->Size());
    if (const auto* filter = dynamic_cast<const ColorFilter*>(component.get())) onFilter(*filter);
  }
}

float BlurSizeOf(const Camera& camera) {
  float largest = 0;
  ForEffectsOf(camera, [&](float size) { largest = std::max(largest, size); }, [](const ColorFilter&) {});
  return largest;
}

}  // namespace

// A texture that fits keeps its picture; otherwise a new one takes its place, which NeedBlurred
// notices by the pointer.
void KeepSized(RenderTexturePtr& texture, int width, int height) {
  if (!texture || texture->Width() != width || texture->Height() != height)
    texture = RenderTexture::Create(width, height);
}

// --- A shot ---

bool FramePlan::Shot::CoversTarget() const {
  return view == WholeOf(*target) && (batcher.CoversView() || ClearColor());
}

template <class OnBlur, class OnFilter>
void FramePlan::Shot::ForEffects(OnBlur onBlur, OnFilter onFilter) const {
  // The camera's own effects run once, with the shot before the veil; this one has the veil's blur
  // alone.
  if (share == Share::BEHIND_VEIL) return onBlur(batcher.VeilSize());
  ForEffectsOf(*camera, onBlur, onFilter);
}

void FramePlan::Shot::Draw(GraphicsDevice& device) const {
  if (!view.CutBy(WholeOf(*target)).IsEmpty() && (ClearColor() || !batcher.IsEmpty())) {
    device.SetTarget(*target, view);
    if (ClearColor()) device.Clear(*ClearColor());
    batcher.Draw(device);
  }
  // Effects work on all that the target holds so far, so they run even when the camera itself
  // draws nothing.
  ForEffects(
      [&](float blurSize) {
        device.SetTarget(*target, WholeOf(*target));
        device.Blur(DeviationOf(blurSize, *target));
      },
      [&](const ColorFilter& filter) {
        device.SetTarget(*target, WholeOf(*target));
        device.ApplyFilter(static_cast<GraphicsDevice::Filter>(filter.GetKind()), filter.Strength());
      });
}

// --- Planning ---

void FramePlan::Make(const SceneParts& scene, const std::vector<Ref<Camera>>& cameras, Texture& screen) {
  ++TextureAccess::Content::drawnFrame;
  m_Scene = &scene;
  m_Screen = &screen;
  m_ShotCount = 0;
  Texture* target = &screen;
  bool isCovered = false;
  for (std::size_t i = cameras.size(); i-- > 0;) {
    const Camera& camera = *cameras[i];
    if (camera.Target()) {
      Add(camera, *camera.Target(), Share::ALL);
    } else if (isCovered) {
      Add(camera, screen, Share::NOTHING);
    } else {
      // Once the target is the small texture, it stays so for the screen cameras further down.
      if (target == &screen && BlurSizeOf(camera) >= StrongBlurSize()) target = &NeedBlurred();
      const bool mayDivide = target == &screen && ToPixels(camera.PixelArea()) == WholeOf(screen);
      const Shot* shot = &Add(camera, *target, mayDivide ? Share::BEFORE_VEIL : Share::ALL);
      if (shot->IsBeforeVeil()) {
        target = &NeedBlurred();
        shot = &Add(camera, *target, Share::BEHIND_VEIL);
      }
      isCovered = shot->CoversTarget();
    }
  }
  if (target == &screen) DropBlurred();
}

const FramePlan::Shot& FramePlan::Add(const Camera& camera, Texture& target, Share share) {
  // Shots are used again in the next plan; only the first m_ShotCount belong to this one.
  if (m_ShotCount == m_Shots.size()) m_Shots.emplace_back();
  Shot& shot = m_Shots[m_ShotCount++];
  // This is 1 on the camera's own target and about a half on the small texture.
  const Vec2 scale = Vec2(target.Width(), target.Height()) / camera.TargetSize();
  const Rect area = camera.PixelArea();
  shot.camera = &camera;
  shot.target = &target;
  shot.view = ToPixels({area.x * scale.x, area.y * scale.y, area.width * scale.x, area.height * scale.y});
  shot.share = share;
  shot.batcher.Begin(*m_Scene, camera, shot.view, WholeOf(target));
  if (!shot.view.CutBy(WholeOf(target)).IsEmpty()) {
    for (std::size_t i = 0; i < m_Scene->parts.size(); ++i) shot.batcher.AddPart(i);
  }
  shot.batcher.Finish(share, StrongBlurSize());
  return shot;
}

float FramePlan::StrongBlurSize() const {
  // Deviation is proportional to size, so this turns pixels into a size: at a design scale of 1 it
  // is 5 / 6, about 0.83.
  return STRONG_BLUR / DeviationOf(1, *m_Screen);
}

Texture& FramePlan::NeedBlurred() {
  const Texture* before = m_Blurred.get();
  KeepSized(m_Blurred, (m_Screen->Width() + 1) / 2, (m_Screen->Height() + 1) / 2);
  // A new texture has no picture yet, so the look of the old one must not match and spare the
  // drawing.
  if (m_Blurred.get() != before) m_BlurredLook.reset();
  return *m_Blurred;
}

void FramePlan::DropBlurred() {
  m_Blurred = nullptr;
}

// --- Drawing ---

template <class Use>
void FramePlan::ForShots(Use use) const {
  for (std::size_t i = m_ShotCount; i-- > 0;) {
    if (m_Shots[i].share != Share::NOTHING) use(m_Shots[i]);
  }
}

// Hashes what the shots for the small texture would draw, in drawing order. One batcher that
// cannot tell its look makes the whole unknown.
std::optional<std::size_t> FramePlan::LookBehindBlur() const {
  std::size_t hash = 0;
  bool isKnown = true;
  const auto add = [&hash](auto value) { hash = hash * 31 + std::hash<decltype(value)>()(value); };
  ForShots([&](const Shot& shot) {
    if (shot.target != m_Blurred.get()) return;
    isKnown = isKnown && shot.batcher.AddLook(hash);
    if (shot.ClearColor()) add(shot.ClearColor()->Packed());
    shot.ForEffects(add, [&](const ColorFilter& filter) { add(filter.GetKind()), add(filter.Strength()); });
  });
  return isKnown ? std::optional(hash) : std::nullopt;
}

void FramePlan::DrawInto(GraphicsDevice& device, Texture& target) const {
  device.SetTarget(target, WholeOf(target));
  // The small picture, stretched over the screen, takes the place of clearing, so it must be drawn
  // before.
  if (m_Blurred && &target == m_Screen)
    device.DrawRect({0, 0, 1, 1}, *m_Blurred, {0, 0, 1, 1}, Blend::OPAQUE);
  else
    device.Clear(OPAQUE_BLACK);
  ForShots([&](const Shot& shot) {
    if (shot.target == &target) shot.Draw(device);
  });
}

void FramePlan::Draw(GraphicsDevice& device) {
  ForShots([&](const Shot& shot) {
    if (shot.camera->Target()) shot.Draw(device);
  });
  if (m_Blurred) {
    const std::optional<std::size_t> look = LookBehindBlur();
    // An unknown look always draws; without the first test, two unknown ones would count as equal.
    if (!look || look != m_BlurredLook) DrawInto(device, *m_Blurred);
    m_BlurredLook = look;
  }
  DrawInto(device, *m_Screen);
  // Goes through all shots, also those left over from a longer plan.
  for (Shot& shot : m_Shots) shot.batcher.Forget();
}

}  // namespace engine
