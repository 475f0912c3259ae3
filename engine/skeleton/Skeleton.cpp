/*
 * Holds the pose of a skeleton and turns it into meshes. SetData sizes the bones and slots after
 * the data and resets them; later changes write only poses, colours, regions or pictures.
 * PlaceBones then works out where each bone stands, and BuildParts draws from those places, so a
 * changed pose shows only after PlaceBones has run. Slots are drawn in m_Order, and neighbours
 * that share texture, material and blend go into one part.
 */
#include "engine/skeleton/Skeleton.h"

namespace engine {

Skeleton::Skeleton() = default;

Skeleton::~Skeleton() {
  ClearAll();
}

void Skeleton::SetData(SkeletonDataPtr data) {
  if (data == m_Data) return;
  // Entries hold plain pointers to their motion, so the tracks are cleared while the old data is
  // still held.
  ClearAll();
  m_Data = std::move(data);
  // Emptied before resizing, so that no driven pose or slot material passes over to the new data.
  m_Bones.clear();
  m_Slots.clear();
  m_Replaced.clear();
  if (m_Data) {
    m_Bones.resize(m_Data->bones.size());
    m_Slots.resize(m_Data->slots.size());
  }
  // Without data the lists are empty and the loops do not touch m_Data.
  Reset();
  PlaceBones();
}

void Skeleton::Reset() {
  for (std::size_t i = 0; i < m_Bones.size(); ++i) m_Bones[i].pose = m_Data->bones[i].pose;
  for (std::size_t i = 0; i < m_Slots.size(); ++i) ResetSlot(static_cast<int>(i));
  ResetOrder();
}

void Skeleton::ResetWhatKeys(std::string_view motion) {
  const SkeletonMotion* found = m_Data ? m_Data->FindMotion(motion) : nullptr;
  if (!found) return;
  for (const SkeletonTimeline& timeline : found->timelines) {
    if (timeline.kind == SkeletonTimeline::Kind::REGION) {
      // Also takes away a picture that code has put into the slot.
      ResetSlotRegion(timeline.target);
    } else {
      Write(timeline.kind, timeline.target, SetUp(timeline.kind, timeline.target));
    }
  }
  if (!found->orders.empty()) ResetOrder();
}

void Skeleton::ResetSlot(int slot) {
  m_Slots[slot].color = m_Data->slots[slot].color;
  ResetSlotRegion(slot);
}

void Skeleton::ResetSlotRegion(int slot) {
  // A slot shows either a region or a picture, so setting one clears the other.
  m_Slots[slot].region = m_Data->slots[slot].SetUpRegion();
  m_Slots[slot].picture = nullptr;
}

void Skeleton::ResetOrder() {
  m_Order.resize(m_Slots.size());
  for (std::size_t i = 0; i < m_Order.size(); ++i) m_Order[i] = static_cast<int>(i);
}

// --- Bones

BonePose Skeleton::GetBone(int bone) const {
  return Has(bone) ? m_Bones[bone].pose : BonePose();
}

void Skeleton::SetBone(int bone, const BonePose& pose) {
  if (Has(bone)) m_Bones[bone].pose = pose;
}

void Skeleton::DriveBone(int bone, const BonePose& pose) {
  if (!Has(bone)) return;
  // Kept beside the bone's own pose, which comes back at the first PlaceBones after the release.
  m_Bones[bone].driven = pose;
  m_Bones[bone].isDriven = true;
}

void Skeleton::ReleaseBone(int bone) {
  if (Has(bone)) m_Bones[bone].isDriven = false;
}

Vec2 Skeleton::BonePosition(int bone) const {
  return PlaceOf(bone).position;
}

const Skeleton::BonePlace& Skeleton::PlaceOf(int bone) const {
  // A bone without a parent hangs on this, which changes nothing. It is static because a reference
  // to it is returned.
  static const BonePlace TOP;
  return Has(bone) ? m_Bones[bone].place : TOP;
}

Skeleton::BonePlace Skeleton::BonePlace::Of(const BonePose& pose) const {
  // Whole quarter turns and none at all stay exact.
  float radians = glm::radians(pose.turn);
  float cosine = pose.turn == 0 ? 1 : std::cos(radians);
  float sine = pose.turn == 0 ? 0 : std::sin(radians);
  BonePlace place;
  place.position = Apply(pose.position);
  // The axes carry turn and scale down to the children. On an unturned, unscaled parent, a turn of
  // 90 and a scale of {2, 1} give about x = {0, 2} and y = {-1, 0}.
  place.x = (x * cosine + y * sine) * pose.scale.x;
  place.y = (y * cosine - x * sine) * pose.scale.y;
  return place;
}

void Skeleton::PlaceBones() {
  // Comes first, since it may still drive bones.
  OnPlacing();
  for (std::size_t i = 0; i < m_Bones.size(); ++i) {
    Bone& bone = m_Bones[i];
    // Goes through the bones once, so a parent has to come before its children in the data;
    // otherwise its place from the last time would be used.
    bone.place = PlaceOf(m_Data->bones[i].parent).Of(bone.isDriven ? bone.driven : bone.pose);
  }
  OnPlaced();
}

// --- Slots

Color Skeleton::SlotColor(int slot) const {
  return slot >= 0 && slot < static_cast<int>(m_Slots.size()) ? m_Slots[slot].color : CLEAR;
}

void Skeleton::SetSlotColor(int slot, const Color& color) {
  if (slot >= 0 && slot < static_cast<int>(m_Slots.size())) m_Slots[slot].color = color;
}

std::string Skeleton::SlotRegion(int slot) const {
  const SkeletonRegion* region = ShownRegion(slot);
  return region ? region->name : std::string();
}

void Skeleton::SetSlotPicture(int slot, PicturePtr picture) {
  if (slot < 0 || slot >= static_cast<int>(m_Slots.size())) return;
  // Without a region ShownRegion gives null, and BuildParts turns to the picture. A null picture
  // leaves the slot empty.
  m_Slots[slot].region = -1;
  m_Slots[slot].picture = std::move(picture);
}

void Skeleton::SetSlotMaterial(int slot, MaterialPtr material) {
  if (slot >= 0 && slot < static_cast<int>(m_Slots.size())) m_Slots[slot].material = std::move(material);
}

void Skeleton::SetSkin(std::string_view name) {
  m_Skin = name;
}

// --- Materials

void Skeleton::ReplaceMaterial(const MaterialPtr& original, MaterialPtr own) {
  // The old pair goes first, so an original has one replacement at most.
  std::erase_if(m_Replaced, [&](const auto& one) { return one.first == original; });
  if (original && own) m_Replaced.emplace_back(original, std::move(own));
}

MaterialPtr Skeleton::DrawnMaterial(const MaterialPtr& original) const {
  for (const auto& [replaced, own] : m_Replaced) {
    if (replaced == original) return own;
  }
  return original;
}

// --- Drawing

const SkeletonRegion* Skeleton::ShownRegion(int slot) const {
  if (slot < 0 || slot >= static_cast<int>(m_Slots.size()) || m_Slots[slot].region < 0) return nullptr;
  const SkeletonRegion& region = m_Data->slots[slot].regions[m_Slots[slot].region];
  if (m_Skin.empty()) return &region;
  // The skin is looked up by the region's name at each call, so a new skin needs no change to the
  // slots. What it lacks is shown undressed.
  const SkeletonRegion* dressed = m_Data->FindInSkin(m_Skin, slot, region.name);
  return dressed ? dressed : &region;
}

// `parts` only grows, and entries from the returned count on are left over from earlier calls.
std::size_t Skeleton::BuildParts(std::vector<Part>& parts, float unitsPerPixel) const {
  std::size_t count = 0;
  for (int index : m_Order) {
    const Slot& slot = m_Slots[index];
    const BonePlace& place = m_Bones[m_Data->slots[index].bone].place;
    // One without a size shows nothing, but its picture would still go to the graphics card.
    if (slot.color.a <= 0 || place.x == Vec2(0) || place.y == Vec2(0)) continue;
    const SkeletonRegion* region = ShownRegion(index);
    if (!region && !(slot.picture && slot.picture->texture)) continue;

    // The slot's own material goes before the one for the sheet, and the material's texture before
    // the sheet's.
    MaterialPtr material = slot.material;
    TexturePtr texture = slot.picture ? slot.picture->texture : nullptr;
    if (region) {
      const SkeletonSheet& sheet = m_Data->sheets[region->sheet];
      if (!material) material = DrawnMaterial(sheet.material);
      texture = material ? material->GetTexture(SkeletonSheet::TEXTURE) : nullptr;
      if (!texture) texture = sheet.texture;
    }
    if (!texture) continue;

    Blend blend = m_Data->slots[index].blend;
    // Only the last part can take the slot, or the order would change: textures A, B, A make three
    // parts.
    if (count == 0 || parts[count - 1].texture != texture || parts[count - 1].material != material ||
        parts[count - 1].blend != blend) {
      if (count == parts.size()) parts.emplace_back();
      Part& part = parts[count++];
      part.mesh.Clear();
      part.texture = texture;
      part.material = material;
      part.blend = blend;
    }

    Mesh& mesh = parts[count - 1].mesh;
    if (region) {
      Vec2 half = region->size * 0.5f, sheet = m_Data->sheets[region->sheet].size;
      // The region's area counts from the top and texture places from the bottom: y 10 and height
      // 20 on a sheet 100 high begin at 1 - 30 / 100 = 0.7.
      Rect area{region->area.x / sheet.x, 1 - (region->area.y + region->area.height) / sheet.y,
                region->area.width / sheet.x, region->area.height / sheet.y};
      AddQuad(mesh, place.Of(region->pose), -half, half, area, slot.color.Packed(), unitsPerPixel);
    } else {
      const Picture& picture = *slot.picture;
      // The pivot is a fraction of the size: 0.5 of a width of 40 runs from -20 to 20.
      Vec2 least = -picture.pivot * picture.area.Size();
      Vec2 whole(texture->Width(), texture->Height());
      Rect area{picture.area.x / whole.x, picture.area.y / whole.y, picture.area.width / whole.x,
                picture.area.height / whole.y};
      AddQuad(mesh, place, least, least + picture.area.Size(), area, slot.color.Packed(), unitsPerPixel);
    }
  }
  return count;
}

void Skeleton::AddQuad(Mesh& mesh, const BonePlace& place, Vec2 least, Vec2 most, const Rect& texture,
                       std::uint32_t color, float unitsPerPixel) {
  auto corner = [&](float x, float y, float u, float v) {
    Vec2 point = place.Apply({x, y}) * unitsPerPixel;
    return Vertex{{point.x, point.y, 0}, {u, v}, color};
  };
  mesh.AddQuad(corner(least.x, least.y, texture.x, texture.y),
               corner(least.x, most.y, texture.x, texture.Max().y),
               corner(most.x, most.y, texture.Max().x, texture.Max().y),
               corner(most.x, least.y, texture.Max().x, texture.y));
}

}  // namespace engine
