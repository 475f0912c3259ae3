// What all figures of one skeleton share: bones, slots, pictures and motions, read from XML.
// docs/skeletons.md describes the format.
//
// The data may be edited: a timeline that is taken out is gone for all figures that share it. Once nobody
// holds the data any more, the next load reads it afresh.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/Ease.h"
#include "engine/base/Geometry.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"

namespace engine {

// Where a bone stands in its parent: in pixels, degrees counter-clockwise, y up.
struct BonePose {
  Vec2 position{0};
  float turn = 0;
  Vec2 scale{1};
  bool operator==(const BonePose&) const = default;
};

struct SkeletonBoneData {
  std::string name;
  int parent = -1;  // always an earlier one
  BonePose pose;    // the set-up pose
};

// A texture that regions are cut from. Its material stands for it: a figure may put a copy in its place, with
// another texture of the same layout.
struct SkeletonSheet {
  static constexpr const char* TEXTURE = "_MainTex";  // the property of the material for that other texture

  std::string name;  // of the material, "item_item3"
  std::string path;  // of the texture; empty when it comes from code
  Vec2 size{0};      // in the pixels that regions are written in; the texture may be larger or smaller
  TexturePtr texture;
  MaterialPtr material;
};

// A picture that hangs on a slot's bone.
struct SkeletonRegion {
  std::string name;
  int sheet = -1;
  Rect area;  // on the sheet, in its pixels, from the upper left
  BonePose pose;
  Vec2 size{0};  // as drawn
};

struct SkeletonSlotData {
  std::string name;
  int bone = 0;
  Color color;
  Blend blend = Blend::NORMAL;
  std::string region;                   // shown in the set-up pose; empty for none
  std::vector<SkeletonRegion> regions;  // all that it can show

  int FindRegion(std::string_view region) const;  // -1 when missing
  int SetUpRegion() const { return FindRegion(region); }
};

// Regions that take the place of those with the same names, slot by slot.
struct SkeletonSkin {
  std::string name;
  std::vector<std::pair<int, SkeletonRegion>> regions;  // slot, region
};

struct SkeletonTimeline {
  enum class Kind { POSITION, TURN, SCALE, COLOR, REGION };
  struct Key {
    float seconds = 0;
    Vec4 value{0};             // offsets to the set-up pose; factors for SCALE; red, green, blue, alpha
    std::string region;        // of REGION; empty for none
    Ease ease = Ease::LINEAR;  // on the way to this key
  };
  Kind kind = Kind::TURN;
  int target = 0;         // the bone's number, or the slot's for COLOR and REGION
  std::vector<Key> keys;  // by time; never empty
};

struct SkeletonOrderKey {
  float seconds = 0;
  std::vector<int> slots;  // all of them, back to front
};

struct SkeletonEvent {
  std::string name;
  std::string text;
  int number = 0;
  float seconds = 0;
};

struct SkeletonMotion {
  std::string name;
  float seconds = 0;
  std::vector<SkeletonTimeline> timelines;
  std::vector<SkeletonOrderKey> orders;
  std::vector<SkeletonEvent> events;  // by time

  bool ColorsSlot(int slot) const;
  void RemoveSlotColors(int slot);
};

struct SkeletonData {
  std::string name;  // for messages
  std::vector<SkeletonBoneData> bones;
  std::vector<SkeletonSheet> sheets;
  std::vector<SkeletonSlotData> slots;  // back to front
  std::vector<SkeletonSkin> skins;
  std::vector<SkeletonMotion> motions;  // in the order of the file

  int FindBone(std::string_view name) const;  // -1 when missing
  int FindSlot(std::string_view name) const;
  SkeletonMotion* FindMotion(std::string_view name);
  const SkeletonMotion* FindMotion(std::string_view name) const;
  const SkeletonRegion* FindInSkin(std::string_view skin, int slot, std::string_view region) const;
  std::vector<MaterialPtr> Materials() const;  // of the sheets, in order
};
using SkeletonDataPtr = std::shared_ptr<SkeletonData>;

// By path without ending, "mini/Base" for mini/Base.skeleton.xml. None when missing or damaged, with one log
// line. Whoever loads it while somebody holds it gets the same object.
SkeletonDataPtr LoadSkeleton(std::string_view path);
SkeletonDataPtr ReadSkeleton(std::string_view xml, const std::string& name);

// Every fault, as "file:line: what was expected", for the checker.
std::vector<std::string> CheckSkeleton(std::string_view xml, const std::string& name);

}  // namespace engine
