// Which face a small figure makes while it moves. Motions of the body are drawn with one; the figure takes it
// out of them and shows it itself, so that eyes and mouth can go on with something else meanwhile.
#pragma once

#include <string>
#include <string_view>

#include "engine/skeleton/SkeletonData.h"

namespace game::bodyFaces {

// The face that the motion asks for, by hiding the near eyes of all faces before it. The first call takes all
// eyes and mouths out of the motion, for every figure of this skeleton.
std::string_view Take(const engine::SkeletonDataPtr& skeleton, const std::string& motion);

// Drops what belongs to skeletons that nobody holds any more.
void Forget();

bool IsFace(std::string_view name);

}  // namespace game::bodyFaces
