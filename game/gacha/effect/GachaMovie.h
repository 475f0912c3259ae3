// Plays the preview films of a draw, each once and to its end; taps do nothing.
#pragma once

#include <vector>

#include "engine/video/VideoPlayer.h"
#include "game/assets/Films.h"
#include "game/frame/SubScene.h"

namespace game {

class GachaMovie : public SubScene {
 public:
  std::vector<int> movie_ids;

  Step Drive() override;

 private:
  enum class MovieState { NONE = 0, PLAY = 1, STOP = 2, END = 3 };

  void SetUp() override;
  Step SetBgMovie(int movie_id);  // one that is missing or damaged has ended at once
  void GiveUp(std::string_view why);

  Ref<engine::VideoPlayer> bgVideoPlayer_;
  MovieState movieState = MovieState::NONE;
  FilmFile m_Film;
  bool m_HasLostFilm = false;
};

}  // namespace game
