// Pieces with intro and loop, the fourteen voices of a battle piece, effects.
#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/audio/SoundOutput.h"
#include "engine/audio/SoundSource.h"
#include "engine/base/Format.h"
#include "engine/base/Step.h"
#include "engine/scene/Description.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Label.h"
#include "game/showroom/Jukebox.h"
#include "game/ui/Gauge.h"

namespace game {

namespace {
// The name is what the jukebox loads and what OnUpdate compares with its current piece; the title
// is for the label.
struct Piece {
  const char* name;
  const char* title;
};
constexpr Piece PIECES[] = {{"BGM002", "車廠的下午"}, {"BGM003", "下一站"},   {"BGM004", "海風"},
                            {"BGM005", "市場進行曲"}, {"BGM007", "失物招領"}, {"BGM008", "慢慢走"}};
// The order counts: a voice's index here is also the index of its toggle below the Voices node, so
// there must be a toggle for each.
constexpr const char* VOICES[] = {"00_Vn1", "01_Vn2", "02_Vla", "03_Vc", "04_Cb", "05_Fl", "06_Ob",
                                  "07_Cl",  "08_Bsn", "09_Tp",  "10_Hr", "11_Tb", "12_Tu", "13_Pf"};
constexpr const char* EFFECTS[] = {"SESY0056", "SESY0057", "SESY0058", "SESY0060", "SESY0007", "SESY0004"};
}  // namespace

// Either the jukebox plays or the orchestra does: OnPiece silences the voices before it starts a
// piece, and OnOrchestra stops the jukebox before it loads them. m_Voices is empty whenever the
// orchestra is off, and the other methods take that as the sign.
class SoundPage : public Component {
 public:
  static void Describe(Description& description) {
    description.Method("OnPiece", &SoundPage::OnPiece);
    description.Method("OnEffect", &SoundPage::OnEffect);
    description.Method("OnOrchestra", &SoundPage::OnOrchestra);
  }

  void OnCreated() override {
    const Ref<Slider> volume = Need<Slider>("Canvas/Content/Player/Volume");
    if (const Ref<Jukebox> jukebox = Jukebox::Current()) {
      // Set silently, since the value comes from the jukebox and needn't be sent back to it.
      volume->SetValueSilently(jukebox->Volume());
      volume->SetOnChange([jukebox](float value) { jukebox->SetVolume(value); });
    }
    m_Effect = GetNode()->Add<SoundSource>();
    const Ref<SoundPage> page(this);
    const std::vector<Ref<Toggle>> toggles = Need("Canvas/Content/Orchestra/Voices")->GetAllBelow<Toggle>();
    for (std::size_t voice = 0; voice < toggles.size(); ++voice) {
      toggles[voice]->SetOnChange([page, voice](bool on) {
        // With the orchestra off there are no voices and the toggle just keeps its state, which
        // StartTogether reads later.
        if (page && voice < page->m_Voices.size()) page->m_Voices[voice].source->SetVolume(on ? 1 : 0);
      });
    }
  }

  void OnUpdate() override {
    const Ref<Jukebox> jukebox = Jukebox::Current();
    if (!jukebox) return;
    const Ref<Node> player = Need("Canvas/Content/Player");
    player->Need<Gauge>("Position")->SetValue(jukebox->Position());
    // This stands when none of the pieces is the jukebox's current one; the loop below replaces it
    // otherwise.
    std::string text = m_Voices.empty() ? "按一首來聽" : "雨傘圓舞曲";
    for (const Piece& piece : PIECES) {
      if (jukebox->Piece() == piece.name)
        text = Format("{0}・{1}", piece.title, jukebox->IsInLoop() ? "循環" : "前奏");
    }
    player->Need<Label>("Now")->SetText(text);
  }

  void OnPiece(int piece) {
    SilenceOrchestra();
    if (const Ref<Jukebox> jukebox = Jukebox::Current()) jukebox->Play(PIECES[piece].name);
  }

  void OnEffect(int effect) {
    // All effects share one source, so a new one takes the place of the last.
    m_Effect->SetClip(LoadSound(std::string("Sound/Se/") + EFFECTS[effect]));
    m_Effect->Play();
  }

  // Starts all voices at one moment, or ends them.
  void OnOrchestra() {
    if (!m_Voices.empty()) return SilenceOrchestra();
    if (const Ref<Jukebox> jukebox = Jukebox::Current()) jukebox->Stop();
    for (const char* voice : VOICES) {
      m_Voices.push_back(
          {GetNode()->Add<SoundSource>(), assets::Load<SoundClip>(std::string("HMS002_") + voice)});
    }
    // The routine is kept so that SilenceOrchestra can end it while clips are still loading.
    m_Start = StartRoutine(StartTogether());
  }

 private:
  struct Voice {
    Ref<SoundSource> source;
    assets::Asset<SoundClip> clip;
  };

  Step StartTogether() {
    // Goes through a copy, because other methods run during co_await and may change m_Voices.
    // Waiting for one clip after the other takes no longer than the slowest, as all were requested
    // beforehand.
    for (const Voice& voice : std::vector(m_Voices)) {
      while (voice.clip.Status() == assets::AssetStatus::REQUESTED) co_await NextFrame();
    }
    // One moment for all, a little ahead on the audio clock: the calls to PlayAt come one after
    // another, yet the voices begin together.
    const double start = sound::Now() + 0.1;
    const std::vector<Ref<Toggle>> toggles = Need("Canvas/Content/Orchestra/Voices")->GetAllBelow<Toggle>();
    for (std::size_t index = 0; index < m_Voices.size(); ++index) {
      const Voice& voice = m_Voices[index];
      voice.source->SetClip(voice.clip.Get());
      voice.source->SetLoops(true);
      // A voice that is switched off plays on at volume 0, so it is in time with the rest when it
      // is switched on again.
      voice.source->SetVolume(toggles[index]->On() ? 1 : 0);
      voice.source->PlayAt(start);
    }
  }

  void SilenceOrchestra() {
    // Ended first, so that a start still waiting for clips can't go on after its sources are
    // destroyed.
    m_Start.Stop();
    for (const Voice& voice : m_Voices) Destroy(voice.source);
    m_Voices.clear();
  }

  Ref<SoundSource> m_Effect;
  std::vector<Voice> m_Voices;
  Routine m_Start;
};
ENGINE_COMPONENT(SoundPage);

}  // namespace game
