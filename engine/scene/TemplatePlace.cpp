/*
 * Reads the attributes that name and place a node into its plan. ReadPlace settles the plain
 * values first, then whether the node has a rectangle, and hands that to ReadInset or to the steps
 * for anchor, size and at. Pivot, anchors and size have to be known before PlaceByGrip, which
 * derives the anchored position from them. Faults go to the reader and reading goes on.
 */
#include "engine/scene/TemplatePlace.h"

#include <pugixml.hpp>

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/render/Layers.h"

namespace engine {
namespace {

template <class V>
void ReadValue(std::string_view text, FieldReader& reader, V& value) {
  detail::FieldKind<V>::Read(text, reader, value);
}

void ReadAnchor(std::string_view text, FieldReader& reader, NodePlan& plan) {
  SceneAccess::RectData& rect = plan.rect;
  // A single digit anywhere means the form with four numbers: the low x and y, then the high x and
  // y.
  if (text.find_first_of("0123456789") != std::string_view::npos) {
    Vec4 numbers{0};
    ReadValue(text, reader, numbers);
    rect.anchorMin = {numbers.x, numbers.y};
    rect.anchorMax = {numbers.z, numbers.w};
    return;
  }
  const std::vector<std::string> words = Split(std::string(TrimBlanks(text)), " ");
  // Both axes begin in the middle, so "left" alone gives x 0 to 0 and y 0.5 to 0.5.
  Vec2 low{0.5f}, high{0.5f};
  bool taken[2] = {false, false}, known = words.size() <= 2;
  const auto take = [&](int axis, float from, float to) {
    // A second word for the same axis, as in "left right", makes the whole text a fault.
    known = known && !taken[axis];
    taken[axis] = true;
    low[axis] = from, high[axis] = to;
  };
  for (const std::string& word : words) {
    if (word == "left")
      take(0, 0, 0);
    else if (word == "right")
      take(0, 1, 1);
    else if (word == "bottom")
      take(1, 0, 0);
    else if (word == "top")
      take(1, 1, 1);
    else if (word != "stretch" && word != "center")
      known = false;
  }
  // "stretch" takes the axis that the other word leaves, or its own place in the pair.
  for (std::size_t i = 0; known && i < words.size(); ++i) {
    // Runs after the other words have taken their axes. "stretch bottom" gives x 0 to 1 and y 0 to
    // 0; in "center stretch" no axis is taken, so the second place stretches y.
    if (words[i] != "stretch") continue;
    if (words.size() == 1)
      take(0, 0, 1), take(1, 0, 1);
    else if (taken[0])
      take(1, 0, 1);
    else if (taken[1])
      take(0, 0, 1);
    else
      take(static_cast<int>(i), 0, 1);
  }
  // The rectangle has not been touched yet, so a faulty text leaves the anchors as they were.
  if (!known) {
    reader.Expected("an anchor like \"left top\", \"center\", \"stretch bottom\" or four numbers", text);
    return;
  }
  rect.anchorMin = low;
  rect.anchorMax = high;
}

void ReadInset(const pugi::xml_node& element, std::string_view text, FieldReader& reader, NodePlan& plan) {
  for (const char* other : {"at", "size", "anchor"}) {
    // Only reports the clash; the inset is applied all the same.
    if (element.attribute(other)) reader.Fail(Format("expected either \"inset\" or \"{0}\"", other));
  }
  Vec4 inset{0};  // left, bottom, right, top
  if (const std::optional<float> all = ReadFloat(text))
    inset = Vec4(*all);
  else
    ReadValue(text, reader, inset);
  SceneAccess::RectData& rect = plan.rect;
  rect.anchorMin = Vec2(0);
  rect.anchorMax = Vec2(1);
  // An inset of 10 20 30 40 gives a size delta of -40 and -60 and a shift of -10 on both axes. A
  // single 10 gives -20 and no shift.
  rect.sizeDelta = {-inset.x - inset.z, -inset.y - inset.w};
  plan.at = {(inset.x - inset.z) / 2, (inset.y - inset.w) / 2};
  plan.PlaceByGrip();
}

}  // namespace

bool IsPlaceName(std::string_view name) {
  // These are the names ReadPlace reads; the two have to change together.
  static constexpr std::string_view NAMES[] = {"name",     "tag",    "layer", "active", "at",
                                               "size",     "anchor", "inset", "pivot",  "z",
                                               "position", "angles", "scale"};
  return std::ranges::find(NAMES, name) != std::end(NAMES);
}

// An attribute that is absent leaves the plan's value alone, so what the caller has put there
// counts as the default. Returns true when the size is still to come from the picture.
bool ReadPlace(const pugi::xml_node& element, FieldReader& reader, NodePlan& plan) {
  const auto text = [&](const char* name) -> std::optional<std::string_view> {
    const pugi::xml_attribute attribute = element.attribute(name);
    return attribute ? std::optional<std::string_view>(attribute.value()) : std::nullopt;
  };
  // With "90" the angles become 0, 0, 90; with "2" the scale becomes 2, 2, 2.
  const auto numbers = [&](std::string_view value, Vec3 one) {
    // One number stands for a turn about z, or for the same scale on all axes.
    if (const std::optional<float> single = ReadFloat(value)) return one * *single;
    Vec3 three{0};
    ReadValue(value, reader, three);
    return three;
  };
  if (const auto value = text("name")) plan.name = *value;
  if (const auto value = text("tag")) plan.tag = *value;
  if (const auto value = text("active")) ReadValue(*value, reader, plan.active);
  if (const auto value = text("layer")) plan.layer = layers::Number(*value);
  if (const auto value = text("scale")) plan.scale = numbers(*value, Vec3(1));
  if (const auto value = text("angles")) {
    plan.angles = numbers(*value, Vec3(0, 0, 1));
    // Kept in step with the angles, as Shape hands both to the node.
    plan.rotation = RotationOf(plan.angles);
  }
  if (const auto value = text("z")) ReadValue(*value, reader, plan.position.z);

  const auto at = text("at"), size = text("size"), anchor = text("anchor"), inset = text("inset");
  // One such attribute is enough to give the node a rectangle. This has to be settled before
  // "position" is looked at, which only nodes without one may use.
  if (at || size || anchor || inset || text("pivot")) plan.hasRect = true;
  if (const auto value = text("position")) {
    if (plan.hasRect)
      reader.Fail("expected \"at\" and \"z\" in place of \"position\": this node has a rectangle");
    else
      ReadValue(*value, reader, plan.position);
  }
  if (!plan.hasRect) return false;
  SceneAccess::RectData& rect = plan.rect;
  if (const auto value = text("pivot")) ReadValue(*value, reader, rect.pivot);
  if (inset) {
    ReadInset(element, *inset, reader, plan);
    return false;
  }
  // Must be noted before ReadAnchor changes the anchors. It tells whether the rectangle still
  // fills its parent, as a new plan does.
  const bool filled = rect.anchorMin == Vec2(0) && rect.anchorMax == Vec2(1) && rect.sizeDelta == Vec2(0);
  if (anchor)
    ReadAnchor(*anchor, reader, plan);
  else if (size && filled)
    rect.anchorMin = rect.anchorMax = Vec2(0.5f);
  const bool takesPictureSize = size && *size == "picture";
  if (takesPictureSize) {
    rect.sizeDelta = Vec2(0);
  } else if (size) {
    ReadValue(*size, reader, rect.sizeDelta);
  } else if (anchor && filled) {
    // An anchor without a size: fixed axes get 100, stretched ones stay at 0. "stretch bottom"
    // thus fills the width and is 100 high.
    for (int axis = 0; axis < 2; ++axis) {
      if (rect.anchorMin[axis] == rect.anchorMax[axis]) rect.sizeDelta[axis] = 100;
    }
  }
  if (at) ReadValue(*at, reader, plan.at);
  // For a right anchor, pivot 0.5, width 200 and at -10, x becomes -10 + (0.5 - 1) * 200 = -110,
  // so the right edge lies 10 inside the anchor.
  plan.PlaceByGrip();
  return takesPictureSize;
}

}  // namespace engine
