// What the bus and the reveal of a card have in common.
#pragma once

#include "engine/skeleton/SkeletonFigure.h"

namespace game::ShowParts {

// The motions of the wipe (Prefab/Gacha/WipeSpine).
namespace WipeMtnName {
inline constexpr char MOVIE_START[] = "00_00_movie_start", MOVIE_LOOP[] = "00_01_movie_loop",
                      MOVIE[] = "00_02_movie", MOVIE_END[] = "00_03_movie_end",
                      NORMAL_START[] = "01_00_nomal_start";
}

void TakeWipe(engine::SkeletonFigure& wipe, engine::Node& parent, engine::Vec3 position, engine::Vec3 scale);
// Shows it and plays a motion from the set-up pose, without a mix.
engine::SkeletonEntryPtr Restart(engine::SkeletonFigure& figure, std::string_view motion, bool loops = false);
bool HasEnded(const engine::Skeleton& figure);  // also when it plays nothing
void JumpToEnd(engine::Skeleton& figure);

// Particles are laid out for a wide screen, and shrink on a narrower one.
void FitParticles(const engine::Node& effect);

// A copy of a material of the skeletons that shows this texture.
engine::MaterialPtr MaterialWith(std::string_view name, engine::TexturePtr texture);

// Seconds after which a film that has not become ready counts as damaged.
inline constexpr float MOVIE_PATIENCE = 5;

}  // namespace game::ShowParts
