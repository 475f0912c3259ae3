// A film with its sound, to be stopped, slowed down and searched.
#include "engine/base/Format.h"
#include "engine/scene/Description.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/video/VideoPlayer.h"
#include "game/showroom/Jukebox.h"
#include "game/ui/Caption.h"

namespace game {

class FilmPage : public Component {
 public:
  static void Describe(Description& description) {
    description.Field("film", &FilmPage::m_Film);
    description.Field("place", &FilmPage::m_Place);
    description.Method("OnPlay", &FilmPage::OnPlay);
    description.Method("OnSpeed", &FilmPage::OnSpeed);
  }

  void OnCreated() override {
    if (const Ref<Jukebox> jukebox = Jukebox::Current()) jukebox->Stop();
    // The film draws into the very texture that its RawImage shows, a single transparent pixel to
    // begin with.
    const TexturePtr picture = Texture::Create({1, 1, {0, 0, 0, 0}});
    m_Film->SetTarget(picture);
    m_Film->GetNode()->Get<RawImage>()->SetTexture(picture);
    const Ref<VideoPlayer> film = m_Film;
    // Frames run from 0 to count - 1: of 301 frames, a share of 0.5 seeks number 150.
    m_Place->SetOnChange([film](float share) {
      film->SetFrameNumber(static_cast<std::int64_t>(share * static_cast<float>(film->FrameCount() - 1)));
    });
    m_Film->Play();
  }

  void OnUpdate() override {
    const std::int64_t count = m_Film->FrameCount(),
                       number = std::max<std::int64_t>(m_Film->FrameNumber(), 0);
    // With fewer than 2 frames there is no range to divide by; count - 1 would be 0 or less.
    if (count < 2) return;
    // Set silently, or the slider's own handler would seek the film on each update.
    m_Place->SetValueSilently(static_cast<float>(number) / static_cast<float>(count - 1));
    // Reckons with 30 frames a second, so frame 45 reads as 1.5.
    Need<Label>("Canvas/Content/Time")
        ->SetText(Format("{0:0.0} / {1:0.0} 秒", static_cast<float>(number) / 30, m_Film->Seconds()));
  }

  void OnPlay() {
    // Read before the state changes; the icon then shows what the next tap will do.
    const bool plays = m_Film->IsPlaying() && !m_Film->IsPaused();
    plays ? m_Film->Pause() : m_Film->Play();
    Need<Caption>("Canvas/Content/Play")->SetIcon(LoadPicture(plays ? "art/icon/auto" : "art/icon/pause"));
  }
  void OnSpeed(int percent) { m_Film->SetSpeed(static_cast<float>(percent) / 100); }

 private:
  Ref<VideoPlayer> m_Film;
  Ref<Slider> m_Place;
};
ENGINE_COMPONENT(FilmPage);

}  // namespace game
