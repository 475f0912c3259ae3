/*
 * Runs through movie_ids and plays the films one after another into a single texture. SetBgMovie
 * fetches and prepares a film and returns once it plays or has failed; Drive then waits for END.
 * The player's callbacks move movieState on, and the loops only watch it.
 */
#include "game/gacha/effect/GachaMovie.h"

#include "engine/base/Clock.h"
#include "game/assets/data/Address.h"
#include "game/gacha/effect/ShowParts.h"
#include "game/util/GameFiles.h"
#include "game/util/Maths.h"

namespace game {

ENGINE_COMPONENT(GachaMovie);

void GachaMovie::SetUp() {
  const RenderTexturePtr picture = RenderTexture::Create(Util::SCREEN_WIDTH, Util::SCREEN_HEIGHT);
  Need<RawImage>("BGCanvas/TopBack/DrawImageBack")->SetTexture(picture);
  bgVideoPlayer_ = Need<VideoPlayer>("BGCanvas/TopBack/Movie");
  bgVideoPlayer_->SetTarget(picture);
  bgVideoPlayer_->SetVolume(FilmVolume());
  // Looping does not repeat the film, as the end callback stops the player after the first round.
  bgVideoPlayer_->SetLoops(true);
  bgVideoPlayer_->SetOnPrepared([this] {
    movieState = MovieState::PLAY;
    bgVideoPlayer_->Play();
  });
  bgVideoPlayer_->SetOnEnd([this] {
    movieState = MovieState::END;
    bgVideoPlayer_->Stop();
  });
  bgVideoPlayer_->SetOnError([this](const std::string& why) { GiveUp(why); });
}

Step GachaMovie::Drive() {
  RaiseCameras();
  for (const int movie_id : movie_ids) {
    co_await SetBgMovie(movie_id);
    while (movieState != MovieState::END) co_await NextFrame();
  }
}

Step GachaMovie::SetBgMovie(int movie_id) {
  m_Film = {Address::Label::GachaLotMovie(movie_id), Address::GachaLotMovie(movie_id)};
  const bool isThere = co_await FetchFilm(Root::Get()->m_GachaSvrAssetMgr, m_Film, !m_HasLostFilm);
  m_HasLostFilm |= !isThere;
  // Set back to NONE before Prepare, because the wait below lasts only while it is NONE; the END
  // of the film before would finish it at once.
  movieState = isThere ? MovieState::NONE : MovieState::END;
  if (!isThere) co_return;
  bgVideoPlayer_->SetFile(Util::TempFilePath(m_Film.name));
  bgVideoPlayer_->Prepare();
  for (float waited = 0; movieState == MovieState::NONE; waited += clock::FrameSeconds()) {
    // GiveUp sets END, so the loop is over after one more frame and the message comes only once.
    if (waited > ShowParts::MOVIE_PATIENCE) GiveUp("it does not get ready");
    co_await NextFrame();
  }
}

// A failure ends in the same state as a film played through, so Drive goes on to the next one
// without a case for it.
void GachaMovie::GiveUp(std::string_view why) {
  movieState = MovieState::END;
  bgVideoPlayer_->Stop();
  Util::Err(Format("{0} cannot be played: {1}", m_Film.name, why));
  DiscardFilm(*Root::Get()->m_GachaSvrAssetMgr, m_Film);
}

}  // namespace game
