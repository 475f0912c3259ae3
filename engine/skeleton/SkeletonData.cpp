/*
 * Turns skeleton XML into shared data and finds things in it by name. The text goes through a
 * SkeletonReader, and a single fault is enough to withhold the data and log the first message.
 * Textures and materials are attached afterwards by TakeSheets, which runs in the finish step of
 * the registered loader or straight from ReadSkeleton. CheckSkeleton reads in the same way but
 * hands back the faults and attaches nothing.
 */
#include "engine/skeleton/SkeletonData.h"

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/skeleton/SkeletonReader.h"

namespace engine {
namespace {

// The first match wins, and -1 stands for none.
template <class List>
int IndexOf(const List& list, std::string_view name) {
  for (std::size_t i = 0; i < list.size(); ++i) {
    if (list[i].name == name) return static_cast<int>(i);
  }
  return -1;
}

SkeletonDataPtr ReadOrReport(std::string_view xml, const std::string& name) {
  SkeletonReader reader(xml, name);
  SkeletonDataPtr data = reader.Read();
  // The reader hands back data even after faults, so the list of faults decides, not the pointer.
  if (reader.Faults().empty()) return data;
  LogError("{0}", reader.Faults().front());
  return nullptr;
}

// Textures and materials are for the main thread.
void TakeSheets(SkeletonData& data) {
  for (SkeletonSheet& sheet : data.sheets) {
    // A sheet without a path keeps its texture as it is, but still gets a material.
    if (!sheet.path.empty()) sheet.texture = LoadTexture(sheet.path);
    sheet.material = Material::Create("Figure");
    sheet.material->SetName(sheet.name);
  }
}

SkeletonDataPtr Finish(SkeletonData& read, const std::string&) {
  TakeSheets(read);
  // The data is moved out, so what was read must not be used afterwards.
  return std::make_shared<SkeletonData>(std::move(read));
}

// The read step touches only bytes and plain data; whatever needs the main thread waits for the
// finish step.
const bool REGISTERED =
    RegisterReader<SkeletonData>({.endings = {"skeleton.xml"},
                                  .read = [](AssetFile& file) { return ReadOrReport(file.bytes, file.name); },
                                  .finish = Finish});

}  // namespace

bool SkeletonMotion::ColorsSlot(int slot) const {
  return std::any_of(timelines.begin(), timelines.end(), [&](const SkeletonTimeline& timeline) {
    return timeline.kind == SkeletonTimeline::Kind::COLOR && timeline.target == slot;
  });
}

void SkeletonMotion::RemoveSlotColors(int slot) {
  std::erase_if(timelines, [&](const SkeletonTimeline& timeline) {
    return timeline.kind == SkeletonTimeline::Kind::COLOR && timeline.target == slot;
  });
}

int SkeletonSlotData::FindRegion(std::string_view name) const {
  // An empty name means that nothing is shown, so it must not match a region.
  return name.empty() ? -1 : IndexOf(regions, name);
}

int SkeletonData::FindBone(std::string_view name) const {
  return IndexOf(bones, name);
}

int SkeletonData::FindSlot(std::string_view name) const {
  return IndexOf(slots, name);
}

// The pointer leads into the vector and holds only until motions are added or removed.
SkeletonMotion* SkeletonData::FindMotion(std::string_view name) {
  int index = IndexOf(motions, name);
  return index < 0 ? nullptr : &motions[index];
}

const SkeletonMotion* SkeletonData::FindMotion(std::string_view name) const {
  int index = IndexOf(motions, name);
  return index < 0 ? nullptr : &motions[index];
}

const SkeletonRegion* SkeletonData::FindInSkin(std::string_view skin, int slot,
                                               std::string_view region) const {
  int index = IndexOf(skins, skin);
  if (index < 0) return nullptr;
  // Slot and name must both match, as two slots may have regions of the same name. Null also tells
  // that the skin leaves this region alone.
  for (const auto& [dressed, one] : skins[index].regions) {
    if (dressed == slot && one.name == region) return &one;
  }
  return nullptr;
}

std::vector<MaterialPtr> SkeletonData::Materials() const {
  std::vector<MaterialPtr> materials;
  for (const SkeletonSheet& sheet : sheets) materials.push_back(sheet.material);
  return materials;
}

SkeletonDataPtr LoadSkeleton(std::string_view path) {
  return resources::Load<SkeletonData>(path);
}

SkeletonDataPtr ReadSkeleton(std::string_view xml, const std::string& name) {
  SkeletonDataPtr data = ReadOrReport(xml, name);
  if (data) TakeSheets(*data);
  return data;
}

std::vector<std::string> CheckSkeleton(std::string_view xml, const std::string& name) {
  SkeletonReader reader(xml, name);
  reader.Read();
  return reader.Faults();
}

}  // namespace engine
