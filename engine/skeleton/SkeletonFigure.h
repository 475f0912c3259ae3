// Skeletons on the screen: a figure in the world, a graphic among the pictures of a canvas, and nodes that
// stand for bones. All that they can do stands in engine/skeleton/Skeleton.h.
#pragma once

#include <string>
#include <vector>

#include "engine/render/Renderable.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Canvas.h"

namespace engine {

class SkeletonBone;

// What both kinds have in common: a node, its fields in a template, nodes for bones, meshes.
class PlacedSkeleton : public Skeleton {
 public:
  void AddBoneNode(SkeletonBone* bone);

 protected:
  explicit PlacedSkeleton(float unitsPerPixel) : m_UnitsPerPixel(unitsPerPixel) {}

  template <class Class>
  static void DescribeStart(Description& description);
  void Start(Node& node);  // with what the template says
  void BuildShown(float alpha);
  // With one material for all parts, if the template or code has set it.
  void DrawShown(DrawList& list, const Matrix& toWorld, const Color& tint, const MaterialPtr& material) const;
  void OnPlacing() override;
  void OnPlaced() override;

  std::vector<Part> m_Parts;
  std::size_t m_PartCount = 0;  // of them are shown

  SkeletonDataPtr m_FirstData;
  std::string m_FirstMotion;  // on track 0 from the start
  bool m_FirstLoops = true;
  bool m_WantsBones = false;  // a node for each bone: "SkeletonUtility-SkeletonRoot/root/..."

 private:
  void MakeBoneNodes(Node& node);
  bool Resolve(SkeletonBone& bone);
  BonePose PoseFor(const SkeletonBone& bone) const;

  float m_UnitsPerPixel;
  std::vector<Ref<SkeletonBone>> m_BoneNodes;
  bool m_Following = true;  // nodes go along with the bones
};

// In the world, 100 pixels a unit, also below a canvas. It ignores canvas groups and rectangular masks. The
// numbers
// "_ClippingLeft" and "_ClippingRight" of its materials cut it so far left and right of the world's middle;
// -1 for not at all.
class SkeletonFigure : public Renderable, public PlacedSkeleton {
 public:
  static void Describe(Description& description);
  SkeletonFigure() : PlacedSkeleton(0.01f) {}
  ~SkeletonFigure() override;

  void OnCreated() override;
  void OnActivated() override;
  void OnDeactivated() override;
  void Prepare() override;
  void Draw(DrawList& list) override;

 protected:
  bool IsOver() const override { return IsGone(); }
};

// Ranks as a picture of its canvas, in canvas units, and follows masks and groups.
class SkeletonGraphic : public Graphic, public PlacedSkeleton {
 public:
  static void Describe(Description& description);
  SkeletonGraphic() : PlacedSkeleton(1) { SetCatchesTouches(false); }
  ~SkeletonGraphic() override;

  // Colour and alpha are those of the picture.
  using Graphic::Alpha;
  using Graphic::SetAlpha;

  void OnCreated() override;
  void OnActivated() override;
  void OnDeactivated() override;
  void Prepare() override;
  void Draw(DrawList& list) override;

 protected:
  bool IsOver() const override { return IsGone(); }
};

// On a node below a skeleton: stands for the bone of the node's name, or another one. What hangs below the
// node goes with the bone.
class SkeletonBone : public Component {
 public:
  enum class Mode {
    FOLLOW,  // the node goes where the motion puts the bone
    DRIVE,   // the bone goes where code puts the node
  };
  static void Describe(Description& description);

  Mode GetMode() const { return m_Mode; }
  void SetMode(Mode mode) { m_Mode = mode; }
  const std::string& Bone() const { return m_Bone; }
  void SetBone(std::string bone);

  void OnCreated() override;

 private:
  friend class PlacedSkeleton;
  Mode m_Mode = Mode::FOLLOW;
  std::string m_Bone;
  int m_Number = -1;
  const SkeletonData* m_Of = nullptr;  // the data in which the number holds
  bool m_Drives = false;
};

}  // namespace engine
