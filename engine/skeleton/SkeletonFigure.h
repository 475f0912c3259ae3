// Skeletons on the screen: a figure in the world, a graphic among the pictures of a canvas, and nodes that
// stand for bones. All that they can do stands in engine/skeleton/Skeleton.h.
#pragma once

#include <string>
#include <vector>

#include "engine/render/Renderable.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Canvas.h"

namespace engine {

// What a template says of either kind.
struct SkeletonStart {
  SkeletonDataPtr data;
  std::string motion;  // on track 0 from the start
  std::string skin;
  bool loops = true;
  float speed = 1;     // the first time scale
  bool bones = false;  // makes a node for each bone: "SkeletonUtility-SkeletonRoot/root/..."
};

// In the world, 100 pixels a unit, also below a canvas. It ignores canvas groups and rectangular masks; the
// numbers
// "_ClippingLeft" and "_ClippingRight" of its materials cut it that far left and right of the world's middle
// (-1 for not at all).
class SkeletonFigure : public Renderable, public Skeleton {
 public:
  static void Describe(Description& description);

  void OnCreated() override;
  void Prepare() override;
  void Draw(DrawList& list) override;

 protected:
  bool IsOver() const override { return IsGone(); }
  void OnPosed() override;

 private:
  SkeletonStart m_Start;
  std::vector<Part> m_Parts;
};

// Ranks as a picture of its canvas, in canvas units, and follows masks and groups.
class SkeletonGraphic : public Graphic, public Skeleton {
 public:
  static void Describe(Description& description);

  // Colour and alpha are those of the picture.
  using Graphic::Alpha;
  using Graphic::SetAlpha;

  void OnCreated() override;
  void Prepare() override;
  void Draw(DrawList& list) override;

 protected:
  bool IsOver() const override { return IsGone(); }
  void OnPosed() override;

 private:
  SkeletonStart m_Start;
  std::vector<Part> m_Parts;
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
  void SetMode(Mode mode);
  const std::string& Bone() const { return m_Bone; }
  void SetBone(std::string bone);

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  friend class BoneNodes;
  Mode m_Mode = Mode::FOLLOW;
  std::string m_Bone;
  int m_Number = -1;
  BonePose m_Followed;  // what was last written to the node
};

}  // namespace engine
