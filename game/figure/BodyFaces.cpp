/*
 * Finds the face a body motion was drawn with by looking at which eye slots it colours, and strips
 * those colours from the motion data that all figures of the skeleton share. Since a second look
 * would find nothing left to read, Take remembers each answer by skeleton and motion.
 */
#include "game/figure/BodyFaces.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <memory>

#include "game/assets/data/SpineMotion.h"

namespace game::bodyFaces {
namespace {

using engine::SkeletonData;
using engine::SkeletonMotion;

struct Face {
  std::string_view name;
  const char* nearEye;
};
// The order matters: the first face whose near eye a motion leaves uncoloured is the one it asks
// for. A motion that colours only the first two asks for egao; one that colours all nine, or none,
// gives f_default.
constexpr Face FACES[] = {
    {SpineMotion::Face::f_default, "01_eye_default_r"}, {SpineMotion::Face::down, "01_eye_down_r"},
    {SpineMotion::Face::egao, "01_eye_egao_r"},         {SpineMotion::Face::fuman, "01_eye_fuman_r"},
    {SpineMotion::Face::hanme, "01_eye_hanme_r"},       {SpineMotion::Face::hissatu, "01_eye_hissatu_r"},
    {SpineMotion::Face::odoroki, "01_eye_odoroki_r"},   {SpineMotion::Face::tere, "01_eye_tere_r"},
    {SpineMotion::Face::tojime, "01_eye_tojime_r"},
};
constexpr const char* OTHER_PARTS[] = {
    "01_eye_default_l",   "01_eye_down_l",      "01_eye_egao_l",      "01_eye_fuman_l",  "01_eye_hanme_l",
    "01_eye_hissatu_l",   "01_eye_odoroki_l",   "01_eye_tere_l",      "01_eye_tojime_l", "01_mouth_default",
    "01_mouth_default_a", "01_mouth_default_i", "01_mouth_default_u", "01_mouth_down",   "01_mouth_egao",
    "01_mouth_fuman",     "01_mouth_hissatu",   "01_mouth_odoroki",   "01_mouth_tere",
};

// True when the motion showed or hid the part.
bool TakeOut(const SkeletonData& skeleton, SkeletonMotion& motion, std::string_view part) {
  const int slot = skeleton.FindSlot(part);
  if (slot < 0 || !motion.ColorsSlot(slot)) return false;
  motion.RemoveSlotColors(slot);
  return true;
}

std::string_view TakeFace(SkeletonData& skeleton, SkeletonMotion& motion) {
  std::string_view wished;
  for (const Face& face : FACES) {
    // TakeOut has to stand first in the condition, so that it still strips the remaining eyes
    // after a face has been found.
    if (!TakeOut(skeleton, motion, face.nearEye) && wished.empty()) wished = face.name;
  }
  for (const char* part : OTHER_PARTS) TakeOut(skeleton, motion, part);
  return wished.empty() ? SpineMotion::Face::f_default : wished;
}

// What was taken out of a skeleton is known exactly as long as the skeleton lives.
using Taken = std::map<std::string, std::string_view>;  // by motion
// The weak keys keep no skeleton alive. They are ordered by owner, which stays valid after a
// skeleton has gone, so Forget can still erase its entry.
auto& Known() {
  static std::map<std::weak_ptr<SkeletonData>, Taken, std::owner_less<>> known;
  return known;
}

}  // namespace

std::string_view Take(const engine::SkeletonDataPtr& skeleton, const std::string& motion) {
  // A missing skeleton or motion gives the default face and is not remembered, so a later call
  // looks again.
  SkeletonMotion* found = skeleton ? skeleton->FindMotion(motion) : nullptr;
  if (!found) return SpineMotion::Face::f_default;
  if (!Known().contains(skeleton)) Forget();  // a new one often follows those that have gone
  Taken& taken = Known()[skeleton];
  const auto place = taken.find(motion);
  return place != taken.end() ? place->second : taken[motion] = TakeFace(*skeleton, *found);
}

void Forget() {
  std::erase_if(Known(), [](const auto& entry) { return entry.first.expired(); });
}

bool IsFace(std::string_view name) {
  // No motion can ask for wink, as it is not in FACES, but a figure may still be given it.
  return name == SpineMotion::Face::wink ||
         std::ranges::any_of(FACES, [name](const Face& face) { return face.name == name; });
}

}  // namespace game::bodyFaces
