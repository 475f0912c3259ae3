// Plays a film over everything else on the screen.
//
//   co_await MoviePlay::OpeningMovie(true, {}, false);
//
// It ends in black. A tap or the back key pauses the film and asks whether to skip it. One that cannot be
// fetched is left out, and one that turns out to be damaged ends there.
#pragma once

#include <string>

#include "engine/base/Step.h"
#include "engine/render/Camera.h"
#include "engine/video/VideoPlayer.h"
#include "game/util/Callbacks.h"

namespace game {

class MoviePlay : public engine::Component {
 public:
  using Step = engine::Step;

  // `OkFunc` runs once the film is on the device, before it starts. `playBackBgm` brings back the music that
  // played before. In the gallery a tap ends the film without a question.
  static Step OpeningMovie(bool playBackBgm, SimpleFunc OkFunc, bool fromGallery);
  static Step PlaySingleMovie(std::string label, std::string address, bool playBackBgm, SimpleFunc OkFunc,
                              bool fromGallery);
  // The one that ships inside the application. It cannot be skipped; the back key offers to quit.
  static Step FirstMovie();

  // A film for its caller to start and to take away.
  static engine::Ref<MoviePlay> CreateCacheFile(std::string_view name);
  static engine::Ref<MoviePlay> CreateVideoClip(engine::VideoClipPtr clip);
  Step PlayWait();  // until it shows, or has failed
  bool IsPlay() const { return m_Player && m_Player->IsPlaying(); }
  void SetText(std::string text);  // a caption

  static void Describe(engine::Description& description);
  void OnCreated() override;

 private:
  static engine::Ref<MoviePlay> Create();
  void OnTouch() { m_IsTouched = true; }  // of the template

  bool HasEnded() const { return m_HasEnded || m_HasFailed; }
  bool TakeTouch() { return std::exchange(m_IsTouched, false); }
  engine::StepOf<bool> Ask(std::string title, std::string text);  // pauses meanwhile

  engine::Ref<engine::VideoPlayer> m_Player;
  engine::Ref<engine::Camera> m_Camera;
  engine::Ref<engine::Node> m_Cover;
  bool m_IsPrepared = false, m_IsTouched = false, m_HasEnded = false, m_HasFailed = false;
};

}  // namespace game
