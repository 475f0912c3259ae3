#include "engine/base/Clock.h"
#include "game/assets/Sound.h"

namespace game {
namespace {

// Counts the frames' time up to a length, and hands on the part that has passed. However the fade ends, the
// volume is whole again afterwards.
class Fade {
 public:
  using SetVolume = std::function<void(float part)>;
  Fade(float seconds, SetVolume setVolume) : m_Length(seconds), m_SetVolume(std::move(setVolume)) {}
  ~Fade() { m_SetVolume(1); }
  Fade(const Fade&) = delete;
  Fade& operator=(const Fade&) = delete;

  bool IsOver() const { return m_Time >= m_Length; }
  void Out() { m_SetVolume(1 - Advance()); }
  void In() { m_SetVolume(Advance()); }

 private:
  float Advance() {
    m_Time = std::min(m_Length, m_Time + clock::FrameSeconds());
    return m_Time / m_Length;
  }

  float m_Length, m_Time = 0;
  SetVolume m_SetVolume;
};

}  // namespace

// Of several fades only the latest has a say.
std::function<void(float part)> Sound::AllMusic() {
  return [sound = Ref<Sound>(this), number = ++m_LastFade](float part) {
    if (!sound || sound->m_LastFade != number) return;
    sound->m_BgmFade = part;
    sound->ApplyVolumeBgm();
  };
}

Step Sound::FadeOutBgm(float sec) {
  Fade fade(sec, AllMusic());
  while (!fade.IsOver()) {
    fade.Out();
    co_await NextFrame();
  }
  StopBgm();
}

Step Sound::FadeOutBgm(std::string bgm_id, float sec) {
  Fade fade(sec, [sound = Ref<Sound>(this), bgm_id](float part) {
    if (sound) sound->SetVolumeBgm(bgm_id, sound->bgmVolume * part);
  });
  while (!fade.IsOver()) {
    fade.Out();
    co_await NextFrame();
  }
  StopBgm(bgm_id);
}

Step Sound::FadeOutSe(std::string se_id, float sec) {
  Fade fade(sec, [sound = Ref<Sound>(this), se_id](float part) {
    if (sound) sound->SetVolumeSe(se_id, sound->seVolume * part);
  });
  while (!fade.IsOver()) {
    fade.Out();
    co_await NextFrame();
  }
  StopSe(se_id);
}

Step Sound::FadeInBgm(std::string bgm_id, float sec) {
  Fade fade(sec, AllMusic());
  PlayBgm(bgm_id, 0, true);
  while (!fade.IsOver()) {
    fade.In();
    co_await NextFrame();
  }
}

Step Sound::ChangeFadeOutBgm(std::string bgm_id) {
  // One that somebody else began may end first, but not for long.
  for (float rest = 1; m_ChangeFadeOutBgm.IsRunning() && rest > 0; rest -= clock::FrameSeconds())
    co_await NextFrame();
  if (bgm_id != GetPlayBgm()) {
    m_ChangeFadeOutBgm = StartRoutine(FadeOutBgm(FADEOUT_BGM));
    co_await Routine(m_ChangeFadeOutBgm);
  }
  PlayBgm(bgm_id);
}

}  // namespace game
