/*
 * Puts skeletons into a scene, either as figures in the world or as graphics on a canvas. Start
 * takes over the described data, bone nodes and first motion; from then on StepSkeletons advances
 * those in the shared list of active ones. Prepare builds the meshes into m_Parts, and Draw hands
 * the first m_PartCount of them to the draw list, so Prepare has to come before Draw.
 */
#include "engine/skeleton/SkeletonFigure.h"

#include "engine/base/Clock.h"
#include "engine/scene/ActiveList.h"
#include "engine/scene/Description.h"
#include "engine/scene/Frame.h"
#include "engine/skeleton/MeshClip.h"

namespace engine {
namespace {

const bool REGISTERED = RegisterFieldReader<SkeletonDataPtr>("a skeleton", LoadSkeleton);

ActiveList<PlacedSkeleton>& Shown() {
  static auto& list = *new ActiveList<PlacedSkeleton>;  // outlives the scenes at the end of the process
  return list;
}

void StepSkeletons() {
  // Each skeleton runs at its own speed: at a time scale of 0.5, a frame of 0.02 s moves it on by
  // 0.01 s.
  Shown().ForEach(
      [](PlacedSkeleton& skeleton) { skeleton.Advance(clock::FrameSeconds() * skeleton.TimeScale()); });
}
ENGINE_IN_FRAME(ADVANCE, 10, StepSkeletons);

// No material, no such number and a negative number all become infinity, which the caller takes as
// no limit.
float LimitOf(const MaterialPtr& material, const char* name) {
  float limit = material && material->Has(name) ? material->GetFloat(name) : -1;
  return limit >= 0 ? limit : std::numeric_limits<float>::infinity();
}

}  // namespace

ENGINE_COMPONENT(SkeletonFigure);
ENGINE_COMPONENT(SkeletonGraphic);

template <class Class>
void PlacedSkeleton::DescribeStart(Description& description) {
  // The members are declared in base classes, so their addresses have the base's type. The typed
  // variables turn them into members of Class and pick the right overload.
  SkeletonDataPtr Class::* data = &Class::m_FirstData;
  std::string Class::* motion = &Class::m_FirstMotion;
  bool Class::* loops = &Class::m_FirstLoops;
  bool Class::* bones = &Class::m_WantsBones;
  float (Class::*speed)() const = &Class::TimeScale;
  void (Class::*setSpeed)(float) = &Class::SetTimeScale;
  float (Class::*mix)() const = &Class::MixSeconds;
  void (Class::*setMix)(float) = &Class::SetMixSeconds;
  const std::string& (Class::*skin)() const = &Class::Skin;
  void (Class::*setSkin)(std::string_view) = &Class::SetSkin;
  description.Field("skeleton", data);
  description.Field("motion", motion);
  description.Field("loops", loops);
  description.Field("speed", speed, setSpeed);
  description.Field("mix", mix, setMix);
  description.Field("skin", skin, setSkin);
  description.Field("bones", bones);
}

void PlacedSkeleton::Start(Node& node) {
  // Code may have given it other data, or a motion, while it was still hidden.
  if (!GetData()) SetData(m_FirstData);
  // Bone nodes are made from the data, so the data must be set before this.
  if (m_WantsBones) MakeBoneNodes(node);
  if (!m_FirstMotion.empty() && !Current(0)) Set(0, m_FirstMotion, m_FirstLoops);
  Advance(0);
}

// --- Figures

void SkeletonFigure::Describe(Description& description) {
  description.Extends<Renderable>();
  DescribeStart<SkeletonFigure>(description);
  const Color& (SkeletonFigure::*color)() const = &SkeletonFigure::Tint;
  void (SkeletonFigure::*setColor)(const Color&) = &SkeletonFigure::SetTint;
  description.Field("color", color, setColor);
}

SkeletonFigure::~SkeletonFigure() {
  // The list was given a bare pointer, which must not outlive the object.
  Shown().Remove(this);
}

void SkeletonFigure::OnCreated() {
  Start(*GetNode());
}
void SkeletonFigure::OnActivated() {
  Shown().Add(this);
}
void SkeletonFigure::OnDeactivated() {
  Shown().Remove(this);
}

void SkeletonFigure::Prepare() {
  BuildShown(Alpha());
  for (std::size_t i = 0; i < m_PartCount; ++i) {
    float left = LimitOf(m_Parts[i].material, "_ClippingLeft");
    float right = LimitOf(m_Parts[i].material, "_ClippingRight");
    if (std::isfinite(left) || std::isfinite(right)) {
      // The limits are distances from the middle, hence the minus: left 3 and right 5 keep x from
      // -3 to 5. An infinite one leaves its side open.
      ClipAcross(m_Parts[i].mesh, GetNode()->WorldMatrix(), -left, right);
    }
  }
}

void SkeletonFigure::Draw(DrawList& list) {
  DrawShown(list, GetNode()->WorldMatrix(), Tint(), GetMaterial());
}

// --- Graphics

void SkeletonGraphic::Describe(Description& description) {
  description.Extends<Graphic>();
  DescribeStart<SkeletonGraphic>(description);
}

SkeletonGraphic::~SkeletonGraphic() {
  Shown().Remove(this);
}

void SkeletonGraphic::OnCreated() {
  Start(*GetNode());
}
void SkeletonGraphic::OnActivated() {
  Shown().Add(this);
}
void SkeletonGraphic::OnDeactivated() {
  Shown().Remove(this);
}

void SkeletonGraphic::Prepare() {
  // This alpha only decides whether anything is built; the colour itself goes in with Draw.
  BuildShown(Graphic::Alpha() * Tint().a);
}

void SkeletonGraphic::Draw(DrawList& list) {
  DrawShown(list, GetNode()->WorldMatrix(), GetColor() * Tint(), GetMaterial());
}

// --- Meshes

// Bones that code has moved since the last pose are drawn where they are now; nodes that follow have had
// their turn.
void PlacedSkeleton::BuildShown(float alpha) {
  // The count is cleared first, so an invisible skeleton draws nothing, even with old meshes in
  // m_Parts. The negated test also catches an alpha that is not a number.
  m_PartCount = 0;
  if (!(alpha > 0)) return;
  // While this is off, OnPlaced returns at once and moves no nodes. It must be on again before the
  // next step, or nodes would stop following.
  m_Following = false;
  PlaceBones();
  m_Following = true;
  m_PartCount = BuildParts(m_Parts, m_UnitsPerPixel);
}

void PlacedSkeleton::DrawShown(DrawList& list, const Matrix& toWorld, const Color& tint,
                               const MaterialPtr& material) const {
  for (std::size_t i = 0; i < m_PartCount; ++i) {
    const Part& part = m_Parts[i];
    // One material for all replaces only the material; each part keeps its texture and blend.
    list.Add(part.mesh, toWorld, part.texture, material ? material : part.material, tint, part.blend);
  }
}

}  // namespace engine
