/*
 * Counts the users of loaded clips and steers the sources that play them. AudioControl silences a
 * clip in the main mixer before dropping its entry. Both channel classes remember the name of
 * their sound, which lets a repeated Play leave it running and marks the channel as free when
 * empty. AudioSourceLoopCtrl schedules two sources back to back, and whether the second has a clip
 * decides which of them answers for the channel.
 */
#include "game/assets/AudioControl.h"

namespace game {

// --- Clips ---

static void Silence(const SoundClipPtr& clip) {
  if (clip) sound::MainMixer().TakeAway(*clip);
}

SoundClipPtr AudioControl::Audio(std::string_view data_id) const {
  const AudioCount* entry = dict.Find(data_id);
  return entry ? entry->audio : nullptr;
}

// A name that is there already keeps its old clip and its count; a further user has to be counted
// with Use.
void AudioControl::Add(std::string_view data_id, SoundClipPtr audio) {
  dict.PutIfAbsent(std::string(data_id), {std::move(audio), 1});
}

void AudioControl::Use(std::string_view data_id) {
  if (AudioCount* entry = dict.Find(data_id)) ++entry->count;
}

// Add followed by one Use gives a count of 2: the first Release leaves 1, the second reaches 0 and
// removes the clip. An unknown name is ignored.
void AudioControl::Release(std::string_view data_id) {
  AudioCount* entry = dict.Find(data_id);
  if (entry && --entry->count < 1) Remove(data_id);
}

// Silencing comes first, because the clip is found through the entry that is removed next.
void AudioControl::Remove(std::string_view data_id) {
  Silence(Audio(data_id));
  dict.Remove(data_id);
}

void AudioControl::ReleaseAll() {
  for (const auto& [name, entry] : dict) Silence(entry.audio);
  dict.Clear();
}

// --- One source ---

bool AudioSourceCtrl::Play(std::string_view sound_id, SoundClipPtr audioClip, float volume, bool isLoop,
                           bool alwaysPlay) {
  // Set ahead of the early return, so that a sound which goes on takes the new volume too.
  SetVolume(volume);
  if (!alwaysPlay && m_SoundId == sound_id && m_Source->Clip() && m_Source->Loops() == isLoop) return false;
  m_SoundId = sound_id;
  m_Source->SetClip(std::move(audioClip));
  m_Source->SetLoops(isLoop);
  m_Source->Play();
  return true;
}

void AudioSourceCtrl::SetVolume(float volume) {
  // The source takes a fraction: 50 becomes 0.5.
  m_Source->SetVolume(volume / 100);
}

void AudioSourceCtrl::Stop() {
  m_SoundId.clear();
  m_Source->SetClip(nullptr);
}

void AudioSourceCtrl::Pause() {
  m_Source->Pause();
}

void AudioSourceCtrl::UnPause() {
  m_Source->Resume();
}

bool AudioSourceCtrl::IsPlaying() const {
  return !m_SoundId.empty() && m_Source->IsPlaying();
}

// --- An intro and its loop ---

bool AudioSourceLoopCtrl::Play(std::string_view sound_id, SoundClipPtr audioClip, float volume, bool isLoop,
                               bool alwaysPlay, double time) {
  SetVolume(volume);
  SoundSource& main = *m_Sources[0];
  if (!alwaysPlay && m_SoundId == sound_id && main.Clip() && main.Loops() == isLoop) return false;
  m_SoundId = sound_id;
  main.SetClip(std::move(audioClip));
  main.SetLoops(isLoop);
  // Rewinds the source, which may still stand where an earlier sound left it.
  main.SetPosition(0);
  if (time == NOW) {
    main.Play();
  } else {
    main.PlayAt(time);
  }
  // Without a clip in the second source, Leading() points to the first again. A loop left over
  // from an earlier pair would otherwise answer for this sound and could still start.
  m_Sources[1]->SetClip(nullptr);
  return true;
}

bool AudioSourceLoopCtrl::PlayLoop(std::string_view sound_id, SoundClipPtr audioClip,
                                   SoundClipPtr audioClipLoop, float volume, double time, bool alwaysPlay) {
  SetVolume(volume);
  // Looks at the source that leads, which is the loop once a pair is set.
  if (!alwaysPlay && m_SoundId == sound_id && Leading()->Clip()) return false;
  m_SoundId = sound_id;
  // On a whole sample, so that both starts are rounded alike.
  const double start = std::round(time * SOUND_RATE) / SOUND_RATE;
  // Has to be read before the intro is moved away below. An intro of 3.5 seconds that starts at 2
  // puts the loop at 5.5.
  const double end = start + audioClip->Seconds();
  const auto play = [](SoundSource& source, SoundClipPtr clip, bool isLoop, double at) {
    source.SetClip(std::move(clip));
    source.SetLoops(isLoop);
    source.SetPosition(0);
    source.PlayAt(at);
  };
  play(*m_Sources[0], std::move(audioClip), false, start);
  play(*m_Sources[1], std::move(audioClipLoop), true, end);
  return true;
}

void AudioSourceLoopCtrl::SetVolume(float volume) {
  for (const Ref<SoundSource>& source : m_Sources) source->SetVolume(volume / 100);
}

void AudioSourceLoopCtrl::Stop() {
  m_SoundId.clear();
  for (const Ref<SoundSource>& source : m_Sources) source->SetClip(nullptr);
}

// Stops the sources but keeps their clips and the name, so UnPause can start again and the channel
// does not count as free.
void AudioSourceLoopCtrl::Pause() {
  for (const Ref<SoundSource>& source : m_Sources) source->Stop();
}

// Starts only the leading source: an intro that was cut off is not taken up again. A negative time
// counts as 0.
void AudioSourceLoopCtrl::UnPause(float time) {
  SoundSource& source = *Leading();
  source.Play();
  source.SetPosition(std::max(time, 0.0f));
}

bool AudioSourceLoopCtrl::IsPlaying() const {
  return !m_SoundId.empty() && (m_Sources[0]->IsPlaying() || m_Sources[1]->IsPlaying());
}

float AudioSourceLoopCtrl::GetPlayTime() const {
  return Leading()->Position();
}

}  // namespace game
