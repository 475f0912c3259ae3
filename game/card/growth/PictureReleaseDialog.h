// A card's second picture, or its film, has been opened: the old one flashes white and the new one is there.
// It begins behind a cover and changes nothing.
#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "engine/video/VideoPlayer.h"
#include "game/assets/Films.h"
#include "game/frame/SubScene.h"
#include "game/util/Table.h"

namespace game {

class PictureReleaseDialog : public SubScene {
 public:
  int PictureCardID = -1;
  Ref<engine::Node> SkillRoadObj;  // of the opener; shown again when the picture goes

  Step Drive() override;
  bool IsFullScreen() const override { return false; }

 protected:
  void SetUp() override;

 private:
  FilmFile Film(bool loops) const;
  engine::StepOf<bool> PlayMovie(bool loops);  // false for a damaged one
  void TakeDown();
  Step IllustPanelStep(Row<MCardOne> card);

  Ref<engine::Node> BeforeCard, AfterCard, Movie;
  Ref<engine::VideoPlayer> MoviePlayer;
  bool m_IsClosed = false, m_HasFailed = false;
};

}  // namespace game
