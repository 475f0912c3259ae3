// A card's picture in the moving frame that fills the screen during a concert.
#pragma once

#include <string>
#include <vector>

#include "engine/skeleton/SkeletonFigure.h"
#include "game/card/data/MCard.h"
#include "game/util/ReserveFuncGroup.h"

namespace game {

class SvrAssetManager;

struct CardCutin {
  enum Kind { R, SR, SSR, SSR_ONE, KINDS };
  // What becomes of a slot whose picture has not arrived.
  enum class Missing { SHOWS_NOTHING, KEEPS_ITS_LOOK };
  // The one that holds the picture, and the one in front of it. All cards of a kind can share them.
  using Frames = std::vector<engine::Ref<engine::SkeletonFigure>>;

  static constexpr float SECONDS = 10.5f;

  static Kind KindOf(const MCardOne& card, bool isOneLayer);
  static void Play(const Frames& frames, const char* motion);

  Frames CreateFrames(engine::Node* parent) const;  // invisible until they play
  void LoadPictures(SvrAssetManager& loader, ReserveFuncGroup& reserve) const;
  void Dress(engine::SkeletonFigure& frame, const SvrAssetManager& loader, Missing missing) const;
  const char* Motion(bool isRight) const;  // only R and SR have a side

  Row<MCardOne> card;
  int imageNo = 1;
  Kind kind = R;
};

}  // namespace game
