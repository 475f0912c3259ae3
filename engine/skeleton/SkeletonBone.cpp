// Nodes that stand for bones.
#include "engine/base/Log.h"
#include "engine/scene/Description.h"
#include "engine/skeleton/SkeletonFigure.h"

namespace engine {

ENGINE_COMPONENT(SkeletonBone);

void SkeletonBone::Describe(Description& description) {
  description.Choice("mode", &SkeletonBone::m_Mode, {{"follow", Mode::FOLLOW}, {"drive", Mode::DRIVE}});
  description.Field("bone", &SkeletonBone::m_Bone);
}

// The search begins at the node itself and stops at the nearest skeleton, so nested skeletons keep
// their bones apart. On a node that has both kinds, the figure is taken.
void SkeletonBone::OnCreated() {
  PlacedSkeleton* skeleton = nullptr;
  for (Ref<Node> node = GetNode(); node && !skeleton; node = node->Parent()) {
    if (Ref<SkeletonFigure> figure = node->Get<SkeletonFigure>()) {
      skeleton = figure.Get();
    } else if (Ref<SkeletonGraphic> graphic = node->Get<SkeletonGraphic>()) {
      skeleton = graphic.Get();
    }
  }
  if (skeleton) return skeleton->AddBoneNode(this);
  LogWarning("{0} stands for a bone, but there is no skeleton above it", GetNode()->Path());
}

// Clearing the data pointer makes Resolve look the number up again when the bones are next placed.
void SkeletonBone::SetBone(std::string bone) {
  m_Bone = std::move(bone);
  m_Of = nullptr;
}

// A bone may arrive twice, from its own OnCreated and from MakeBoneNodes, but must be placed once.
void PlacedSkeleton::AddBoneNode(SkeletonBone* bone) {
  if (std::find(m_BoneNodes.begin(), m_BoneNodes.end(), bone) == m_BoneNodes.end())
    m_BoneNodes.push_back(bone);
}

void PlacedSkeleton::MakeBoneNodes(Node& node) {
  if (!GetData()) return;
  auto below = [](Node& parent, const std::string& name) {
    Ref<Node> found = parent.Find(name);
    return found ? found : Node::Create(name, &parent);
  };
  Ref<Node> top = below(node, "SkeletonUtility-SkeletonRoot");
  std::vector<Ref<Node>> nodes;
  // Parents come before their children in the list, so the parent's node already exists here.
  // Nodes found by name are reused, which keeps whatever hangs on them.
  for (const SkeletonBoneData& bone : GetData()->bones) {
    nodes.push_back(below(bone.parent < 0 ? *top : *nodes[bone.parent], bone.name));
    nodes.back()->SetLayer(node.Layer());
    AddBoneNode(nodes.back()->GetOrAdd<SkeletonBone>());
  }
}

// The number is looked up only when the data has changed. A name that is not found stays at -1
// without a new search until the data or the name changes.
bool PlacedSkeleton::Resolve(SkeletonBone& bone) {
  if (bone.m_Of != GetData().get()) {
    bone.m_Of = GetData().get();
    bone.m_Number = FindBone(bone.m_Bone.empty() ? bone.GetNode()->Name() : bone.m_Bone);
  }
  return bone.m_Number >= 0;
}

void PlacedSkeleton::OnPlacing() {
  // Empty refs must go first, because the loops here and in OnPlaced dereference each entry.
  std::erase_if(m_BoneNodes, [](const Ref<SkeletonBone>& bone) { return !bone; });
  for (const Ref<SkeletonBone>& bone : m_BoneNodes) {
    if (!Resolve(*bone)) continue;
    if (bone->m_Mode == SkeletonBone::Mode::DRIVE) {
      Ref<Node> node = bone->GetNode();
      // Node units are turned back into pixels: at 0.01 units a pixel, a node at x 0.5 puts the
      // bone at 50.
      DriveBone(bone->m_Number, {Vec2(node->LocalPosition()) / m_UnitsPerPixel, node->LocalAngles().z,
                                 Vec2(node->LocalScale())});
      bone->m_Drives = true;
    } else if (bone->m_Drives) {
      ReleaseBone(bone->m_Number);
      bone->m_Drives = false;
    }
  }
}

void PlacedSkeleton::OnPlaced() {
  if (!m_Following) return;
  for (const Ref<SkeletonBone>& bone : m_BoneNodes) {
    if (bone->m_Number < 0 || bone->m_Mode != SkeletonBone::Mode::FOLLOW) continue;
    Ref<Node> node = bone->GetNode();
    BonePose pose = PoseFor(*bone);
    // Bones are flat, so the node keeps the depth that it has.
    Vec3 place(pose.position * m_UnitsPerPixel, node->LocalPosition().z);
    Vec3 angles(0, 0, pose.turn), scale(pose.scale, 1);
    // Unchanged ones stay untouched: what hangs on them compares places exactly.
    if (node->LocalPosition() != place) node->SetLocalPosition(place);
    if (node->LocalAngles() != angles) node->SetLocalAngles(angles);
    if (node->LocalScale() != scale) node->SetLocalScale(scale);
  }
}

// In its parent node, which stands for the bone's parent or for the skeleton itself.
BonePose PlacedSkeleton::PoseFor(const SkeletonBone& bone) const {
  Ref<Node> parent = bone.GetNode()->Parent();
  Ref<SkeletonBone> above = parent ? parent->Get<SkeletonBone>() : nullptr;
  int parentBone = GetData()->bones[bone.m_Number].parent;
  // The bone's own pose fits only if the node tree matches the bone tree at this step. Otherwise
  // the pose is worked out from the bone's place in the skeleton.
  if (above ? above->m_Number == parentBone : parentBone < 0) return GetBone(bone.m_Number);
  const BonePlace& place = PlaceOf(bone.m_Number);
  float length = glm::length(place.x);
  // The signed area over the length keeps mirroring: x (0, 2) and y (-3, 0) give a turn of 90,
  // length 2 and height 6 / 2 = 3, while y (3, 0) gives -3. A length of 0 must not be divided by.
  float height = length > 0 ? (place.x.x * place.y.y - place.x.y * place.y.x) / length : glm::length(place.y);
  return {place.position, glm::degrees(std::atan2(place.x.y, place.x.x)), {length, height}};
}

}  // namespace engine
