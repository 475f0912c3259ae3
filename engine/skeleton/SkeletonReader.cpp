#include "engine/skeleton/SkeletonReader.h"

#include "engine/animation/Keys.h"
#include "engine/base/Format.h"
#include "engine/base/Number.h"

namespace engine {
namespace {

// Also bounds the recursion of ReadBone. Outermost bones have depth 0, so depths up to 99 pass and
// a bone at depth 100 is a fault.
constexpr int DEEPEST = 100;        // bones in bones
constexpr float SHORTEST = 0.001f;  // seconds; shorter motions are typing errors
constexpr std::size_t MOST_SLOTS = 1000;

using Kind = SkeletonTimeline::Kind;

// Ties an attribute of a motion's <bone> or <slot> to the timeline it makes, with how its values
// are written and how many a key may have. A new kind of timeline needs a row here.
struct TimelineForm {
  const char* attribute;
  bool ofBone;
  Kind kind;
  KeyValue value;
  std::size_t least, most;
};
constexpr TimelineForm TIMELINES[] = {
    {"at", true, Kind::POSITION, KeyValue::NUMBERS, 2, 2},
    {"turn", true, Kind::TURN, KeyValue::NUMBERS, 1, 1},
    {"scale", true, Kind::SCALE, KeyValue::NUMBERS, 1, 2},
    {"color", false, Kind::COLOR, KeyValue::COLOR, 1, 1},
    {"region", false, Kind::REGION, KeyValue::TEXT, 1, 1},
};

// The string_view makes this compare the text; two plain C strings would compare their addresses.
bool Is(const pugi::xml_node& element, std::string_view name) {
  return element.name() == name;
}

}  // namespace

// The data exists from the start, so Read returns an object even when the root is missing.
SkeletonReader::SkeletonReader(std::string_view xml, const std::string& name)
    : m_File(xml, name), m_Data(std::make_shared<SkeletonData>()) {
  m_Data->name = name;
}

SkeletonDataPtr SkeletonReader::Read() {
  pugi::xml_node root = m_File.Root("skeleton");
  if (!root) return m_Data;
  m_File.Allow(root, {});
  // Motions name slots and bones, slots name sheets and bones, so kinds are read in turn wherever they stand.
  for (const pugi::xml_node& element : root.children()) {
    if (Is(element, "sheet")) {
      ReadSheet(element);
    } else if (Is(element, "bone")) {
      // The outermost bones have no parent, hence -1; there may be several of them.
      ReadBone(element, -1, 0);
    } else if (!Is(element, "slot") && !Is(element, "skin") && !Is(element, "motion")) {
      m_File.Unknown(element, "<sheet>, <bone>, <slot>, <skin> or <motion>");
    }
  }
  if (m_Data->bones.empty()) m_File.Fault(root, "a skeleton needs a bone");
  for (const pugi::xml_node& element : root.children("slot")) ReadSlot(element);
  for (const pugi::xml_node& element : root.children("skin")) ReadSkin(element);
  for (const pugi::xml_node& element : root.children("motion")) ReadMotion(element);
  return m_Data;
}

void SkeletonReader::ReadSheet(const pugi::xml_node& element) {
  m_File.Allow(element, {"name", "picture", "size"});
  SkeletonSheet sheet;
  sheet.name = m_File.Needed(element, "name");
  sheet.path = m_File.Text(element, "picture");
  sheet.size = m_File.Pair(element, "size");
  // The negated test also refuses a size that is not a number. The sheet is added all the same, so
  // regions that name it do not raise further faults.
  if (!(sheet.size.x >= 1 && sheet.size.y >= 1)) m_File.Fault(element, "a sheet needs a size in pixels");
  m_Data->sheets.push_back(std::move(sheet));
}

BonePose SkeletonReader::ReadPose(const pugi::xml_node& element) {
  BonePose pose;
  pose.position = m_File.Pair(element, "at");
  pose.turn = m_File.Number(element, "turn");
  if (element.attribute("scale")) {
    std::vector<float> scale = m_File.Numbers(element, "scale", 1, 2);
    // A single number is both front and back: "2" gives (2, 2), and "2 -1" gives (2, -1).
    if (!scale.empty()) pose.scale = {scale.front(), scale.back()};
  }
  return pose;
}

// Adds the bone before its children, which keeps parents earlier in the list. A root with arm and
// leg, and a hand in the arm, becomes root 0, arm 1, hand 2, leg 3, with the parents -1, 0, 1, 0.
void SkeletonReader::ReadBone(const pugi::xml_node& element, int parent, int depth) {
  m_File.Allow(element, {"name", "at", "turn", "scale"});
  SkeletonBoneData bone;
  bone.name = m_File.Needed(element, "name");
  bone.parent = parent;
  bone.pose = ReadPose(element);
  // The check must precede the push, or the bone would find itself.
  if (m_Data->FindBone(bone.name) >= 0) m_File.Fault(element, Format("a second bone {0}", bone.name));
  int number = static_cast<int>(m_Data->bones.size());
  m_Data->bones.push_back(std::move(bone));
  if (depth == DEEPEST) return m_File.Fault(element, "too many bones in one another");
  for (const pugi::xml_node& child : element.children()) {
    if (Is(child, "bone")) {
      ReadBone(child, number, depth + 1);
    } else {
      m_File.Unknown(child, "<bone>");
    }
  }
}

// Gives the number of a bone or slot, or -1. Callers must test for -1 before they use it as an
// index. An empty name ends early, without the message that there is no such thing.
int SkeletonReader::Lookup(const pugi::xml_node& element, const char* attribute, bool bone) {
  std::string name = m_File.Needed(element, attribute);
  if (name.empty()) return -1;
  int found = bone ? m_Data->FindBone(name) : m_Data->FindSlot(name);
  if (found < 0) m_File.Fault(element, Format("there is no {0} {1}", bone ? "bone" : "slot", name));
  return found;
}

void SkeletonReader::ReadSlot(const pugi::xml_node& element) {
  m_File.Allow(element, {"name", "bone", "color", "blend", "shows"});
  SkeletonSlotData slot;
  slot.name = m_File.Needed(element, "name");
  // After a fault this may be -1. ReadOrReport then withholds the data, so no figure gets to see
  // it.
  slot.bone = Lookup(element, "bone", true);
  slot.color = m_File.Colour(element, "color");
  slot.region = m_File.Text(element, "shows");
  std::string blend = m_File.Text(element, "blend", "normal");
  if (blend == "add") slot.blend = Blend::ADD;
  if (blend != "add" && blend != "normal") m_File.Fault(element, "a slot's blend is normal or add");
  for (const pugi::xml_node& child : element.children()) {
    if (!Is(child, "region")) {
      m_File.Unknown(child, "<region>");
      continue;
    }
    m_File.Allow(child, {"name", "sheet", "area", "at", "turn", "scale", "size"});
    SkeletonRegion region = ReadRegion(child);
    if (slot.FindRegion(region.name) >= 0) m_File.Fault(child, Format("a second region {0}", region.name));
    slot.regions.push_back(std::move(region));
  }
  // A missing "shows" picks the first region, while an empty one shows nothing. That is why the
  // attribute is tested and not the text.
  if (!element.attribute("shows") && !slot.regions.empty()) slot.region = slot.regions.front().name;
  if (!slot.region.empty() && slot.FindRegion(slot.region) < 0) {
    m_File.Fault(element, Format("the slot shows {0}, which it does not have", slot.region));
  }
  // Names are compared before the slot is added, for otherwise it would match itself.
  if (m_Data->FindSlot(slot.name) >= 0) m_File.Fault(element, Format("a second slot {0}", slot.name));
  if (m_Data->slots.size() == MOST_SLOTS) return m_File.Fault(element, "too many slots");
  m_Data->slots.push_back(std::move(slot));
}

SkeletonRegion SkeletonReader::ReadRegion(const pugi::xml_node& element) {
  SkeletonRegion region;
  region.name = m_File.Needed(element, "name");
  std::string sheet = m_File.Needed(element, "sheet");
  for (std::size_t i = 0; i < m_Data->sheets.size(); ++i) {
    if (m_Data->sheets[i].name == sheet) region.sheet = static_cast<int>(i);
  }
  if (region.sheet < 0) {
    m_File.Fault(element, Format("there is no sheet {0}", sheet));
    // Without a sheet there is no size to hold the area against, so the rest is left out.
    return region;
  }
  if (std::vector<float> area = m_File.Numbers(element, "area", 4, 4); !area.empty()) {
    region.area = {area[0], area[1], area[2], area[3]};
    Vec2 size = m_Data->sheets[region.sheet].size;
    // The area is x, y, width and height. On a sheet of 512 by 512, "448 0 64 64" just fits, as
    // 448 + 64 = 512; with x 449 it leaves the sheet.
    bool inside = area[0] >= 0 && area[1] >= 0 && area[2] > 0 && area[3] > 0 && area[0] + area[2] <= size.x &&
                  area[1] + area[3] <= size.y;
    if (!inside) m_File.Fault(element, Format("the area leaves its sheet of {0} by {1}", size.x, size.y));
  }
  region.pose = ReadPose(element);
  // Without a size, the region is drawn as large as its area.
  region.size = m_File.Pair(element, "size", region.area.Size());
  return region;
}

void SkeletonReader::ReadSkin(const pugi::xml_node& element) {
  m_File.Allow(element, {"name"});
  SkeletonSkin skin;
  skin.name = m_File.Needed(element, "name");
  for (const pugi::xml_node& child : element.children()) {
    if (!Is(child, "region")) {
      m_File.Unknown(child, "<region>");
      continue;
    }
    m_File.Allow(child, {"slot", "name", "sheet", "area", "at", "turn", "scale", "size"});
    int slot = Lookup(child, "slot", false);
    // The region is read even if its slot is unknown, so that its own faults are reported too.
    // Only then is it dropped, as -1 cannot index the slots.
    SkeletonRegion region = ReadRegion(child);
    if (slot < 0) continue;
    // FindInSkin looks for the slot's own region names, so a region under another name could not
    // take the place of one.
    if (m_Data->slots[slot].FindRegion(region.name) < 0) {
      m_File.Fault(child, Format("the slot has no region {0} to dress", region.name));
    }
    skin.regions.emplace_back(slot, std::move(region));
  }
  m_Data->skins.push_back(std::move(skin));
}

// --- Motions

Ease SkeletonReader::ReadEase(const pugi::xml_node& element, Ease missing) {
  // An ease is handed down: a key without one takes that of its <bone> or <slot>, which takes that
  // of the motion, which falls back to LINEAR. An unknown name is a fault and leaves the inherited
  // one in force.
  pugi::xml_attribute written = element.attribute("ease");
  if (!written) return missing;
  std::optional<Ease> found = FindEase(written.value());
  if (!found) m_File.Fault(element, Format("there is no way to ease named {0}", written.value()));
  return found.value_or(missing);
}

float SkeletonReader::ReadTime(const pugi::xml_node& element) {
  float time = m_File.Number(element, "time");
  if (time < 0) m_File.Fault(element, "a time cannot be negative");
  // A negative time has been reported by now; 0 lets the reading go on.
  return std::max(time, 0.0f);
}

void SkeletonReader::ReadMotion(const pugi::xml_node& element) {
  m_File.Allow(element, {"name", "ease", "seconds"});
  SkeletonMotion motion;
  motion.name = m_File.Needed(element, "name");
  if (m_Data->FindMotion(motion.name)) m_File.Fault(element, Format("a second motion {0}", motion.name));
  Ease ease = ReadEase(element, Ease::LINEAR);
  for (const pugi::xml_node& child : element.children()) {
    if (Is(child, "bone") || Is(child, "slot")) {
      bool ofBone = Is(child, "bone");
      int target = Lookup(child, "name", ofBone);
      // ReadTimelines uses the target as an index, so an unknown one is skipped with all its keys.
      if (target >= 0) ReadTimelines(child, ofBone, target, ReadEase(child, ease), motion);
    } else if (Is(child, "order")) {
      ReadOrder(child, motion);
    } else if (Is(child, "event")) {
      ReadEvent(child, motion);
    } else {
      m_File.Unknown(child, "<bone>, <slot>, <order> or <event>");
    }
  }
  if (element.attribute("seconds")) {
    float seconds = m_File.Number(element, "seconds");
    // The written length may only add time at the end. With the last key at 1.2, "2" makes the
    // motion last 2 s, while "1" is a fault and leaves it at 1.2.
    if (seconds < motion.seconds) m_File.Fault(element, "a motion cannot end before its last key");
    motion.seconds = std::max(motion.seconds, seconds);
  }
  // A length of 0 is allowed: it comes about when everything stands at time 0.
  if (motion.seconds != 0 && motion.seconds < SHORTEST)
    m_File.Fault(element, "a motion lasts 0 or at least 0.001 s");
  m_Data->motions.push_back(std::move(motion));
}

void SkeletonReader::ReadTimelines(const pugi::xml_node& element, bool ofBone, int target, Ease ease,
                                   SkeletonMotion& motion) {
  for (const pugi::xml_attribute& attribute : element.attributes()) {
    std::string_view name = attribute.name();
    // The caller has used these two; any other attribute must be a timeline.
    if (name == "name" || name == "ease") continue;
    auto form = std::find_if(std::begin(TIMELINES), std::end(TIMELINES), [&](const TimelineForm& one) {
      // The side must match as well, so "turn" on a slot is refused although the table has it.
      return one.ofBone == ofBone && name == one.attribute;
    });
    if (form == std::end(TIMELINES)) {
      m_File.Fault(element, Format("{0} cannot be keyed; expected {1}", name,
                                   ofBone ? "at, turn or scale" : "color or region"));
      continue;
    }
    std::vector<WrittenKey> written;
    std::string fault = ReadKeys(attribute.value(), form->value, form->least, form->most, written);
    SkeletonTimeline timeline{form->kind, target, {}};
    for (WrittenKey& one : written) {
      // One factor counts for both axes: 1.5 becomes (1.5, 1.5).
      if (form->kind == Kind::SCALE && one.count == 1) one.value.y = one.value.x;
      // An empty text hides the slot and needs no region. The target is a slot here, because the
      // table lets REGION through for slots only. The text is tested before it is moved into the
      // key below.
      if (form->kind == Kind::REGION && !one.text.empty() && m_Data->slots[target].FindRegion(one.text) < 0) {
        fault = Format("the slot has no region {0}", one.text);
      }
      timeline.keys.push_back({one.time, one.value, std::move(one.text), one.ease.value_or(ease)});
    }
    if (!fault.empty()) {
      m_File.Fault(element, Format("{0}: {1}", name, fault));
      // A faulty timeline is dropped whole. The line with keys.back() relies on this, as it needs
      // at least one key.
      continue;
    }
    // Several elements may name the same bone or slot, so the whole motion is searched and not
    // just this element.
    bool isSecond = std::any_of(
        motion.timelines.begin(), motion.timelines.end(),
        [&](const SkeletonTimeline& one) { return one.kind == timeline.kind && one.target == target; });
    if (isSecond) m_File.Fault(element, Format("{0} is keyed twice", name));
    motion.seconds = std::max(motion.seconds, timeline.keys.back().seconds);
    motion.timelines.push_back(std::move(timeline));
  }
}

// Moves slots, as they are listed back to front, right in front of another one or right behind it.
void SkeletonReader::ReadOrder(const pugi::xml_node& element, SkeletonMotion& motion) {
  m_File.Allow(element, {"time", "slots", "above", "below"});
  float time = ReadTime(element);
  // A later time starts afresh from the set-up order, not from the order before it. Further
  // elements with the same time change the key that is already there, one after another.
  if (motion.orders.empty() || motion.orders.back().seconds < time) {
    SkeletonOrderKey key{time, std::vector<int>(m_Data->slots.size())};
    for (std::size_t i = 0; i < key.slots.size(); ++i) key.slots[i] = static_cast<int>(i);
    motion.orders.push_back(std::move(key));
  } else if (motion.orders.back().seconds > time) {
    return m_File.Fault(element, "orders must stand by their time");
  }
  motion.seconds = std::max(motion.seconds, time);
  if (!element.attribute("slots")) return;  // back to the set-up order

  // If both are written, "above" wins and "below" is not looked at.
  bool above = element.attribute("above");
  int goal = Lookup(element, above ? "above" : "below", false);
  std::string names = m_File.Needed(element, "slots");
  std::vector<int>& order = motion.orders.back().slots;
  std::vector<int> moved;
  for (std::string_view name : SplitBlanks(names)) {
    int slot = m_Data->FindSlot(name);
    if (slot < 0 || slot == goal)
      m_File.Fault(element, Format("{0} is no slot that can be moved there", name));
    // Only a slot that was really taken out is put back. A name written twice finds nothing to
    // erase the second time, so the order still holds each slot once.
    if (slot >= 0 && slot != goal && std::erase(order, slot) > 0) moved.push_back(slot);
  }
  // The goal is looked for after the erasing, which shifts places. In 0 1 2 3, moving 0 leaves 1 2
  // 3; above 2 gives 1 2 0 3, and below 2 gives 1 0 2 3. The moved slots keep the sequence in
  // which they were named. If the goal is unknown, the search ends at the end, which must not be
  // stepped over.
  auto place = std::find(order.begin(), order.end(), goal);
  if (place != order.end() && above) ++place;
  order.insert(place, moved.begin(), moved.end());
}

void SkeletonReader::ReadEvent(const pugi::xml_node& element, SkeletonMotion& motion) {
  m_File.Allow(element, {"time", "name", "text", "number"});
  SkeletonEvent event;
  event.name = m_File.Needed(element, "name");
  event.text = m_File.Text(element, "text");
  event.number = ToInt(m_File.Number(element, "number"));
  event.seconds = ReadTime(element);
  // Equal times are fine and keep the sequence of the file.
  if (!motion.events.empty() && motion.events.back().seconds > event.seconds) {
    m_File.Fault(element, "events must stand by their time");
  }
  // An event after the last key makes the motion longer: with keys up to 1 and an event at 1.5, it
  // lasts 1.5 s.
  motion.seconds = std::max(motion.seconds, event.seconds);
  motion.events.push_back(std::move(event));
}

}  // namespace engine
