#include "game/assets/Sound.h"

#include "engine/base/Text.h"
#include "game/assets/data/MSoundLoop.h"
#include "game/master/MasterData.h"

namespace game {
namespace {

constexpr double LEAD_SECONDS = 0.1;  // from the call to the first sample of a pair
constexpr float TOGETHER = 0.015f;    // seconds between copies that are heard as one

Ref<SoundSource> AddSource(Node* player, const std::string& name) {
  return Node::Create(name, player)->Add<SoundSource>();
}

template <class Channel>
Channel* At(std::vector<Channel>& channels, int index) {
  return index >= 0 && index < static_cast<int>(channels.size()) ? &channels[index] : nullptr;
}
template <class Channel>
const Channel* At(const std::vector<Channel>& channels, int index) {
  return At(const_cast<std::vector<Channel>&>(channels), index);
}

template <class Channels>
bool IsAnyPlaying(const Channels& channels) {
  return std::ranges::any_of(channels, [](const auto& channel) { return channel.IsPlaying(); });
}

void SetEcho(const Sound::Sources& sources, const Echo& echo) {
  for (const Ref<SoundSource>& source : sources) {
    source->SetEcho(echo);
    source->SetHasEcho(true);
  }
}

void SwitchEcho(const Sound::Sources& sources, bool isOn) {
  for (const Ref<SoundSource>& source : sources) source->SetHasEcho(isOn);
}

std::string LoopOf(std::shared_ptr<MSoundLoop> MasterData::* table, Sound::Id intro) {
  const MasterData* tables = MasterData::Get();
  return tables && tables->*table ? (tables->*table)->GetLoop(intro) : "";
}

}  // namespace

ENGINE_COMPONENT(Sound);

void Sound::OnCreated() {
  instance_ = this;
  const Ref<Node> node = GetNode();
  for (int i = 1; i <= MAX_BGM_CHANNEL; ++i) {
    const Ref<SoundSource> main = AddSource(node, Format("Bgm{0}", i));
    bgmCtrl_.emplace_back(AudioSourceLoopCtrl::Sources{main, main->GetNode()->Add<SoundSource>()});
  }
  for (int i = 1; i <= MAX_SE_CHANNEL; ++i) {
    const AudioSourceLoopCtrl::Sources pair = {AddSource(node, Format("Se{0}_1", i)),
                                               AddSource(node, Format("Se{0}_2", i))};
    seEchoFilter_.insert(seEchoFilter_.end(), pair.begin(), pair.end());
    seCtrl_.emplace_back(pair);
  }
  for (int i = 1; i <= MAX_VOICE_CHANNEL; ++i) {
    voiceEchoFilter_.push_back(AddSource(node, Format("Voice{0}", i)));
    voiceCtrl_.emplace_back(voiceEchoFilter_.back());
  }
}

// --- Music ---

std::string Sound::LoopOfBgm(Id bgm_id) {
  return LoopOf(&MasterData::mBgmLoop, bgm_id);
}

void Sound::PlayBgm(Id bgm_id, float volume, bool isLoop) {
  for (int i = 0; i < MAX_BGM_CHANNEL; ++i) {
    if (!bgmCtrl_[i].IsPlaying() && PlayBgmChannel(bgm_id, i, volume, isLoop)) return;
  }
}

bool Sound::PlayBgmChannel(Id bgm_id, int channel, float volume, bool isLoop) {
  return PlayBgmChannelScheduled(bgm_id, channel, volume, AudioSourceLoopCtrl::NOW, isLoop);
}

bool Sound::PlayBgmChannel(Id bgm_id, int channel, bool isLoop) {
  return PlayBgmChannel(bgm_id, channel, PresentVolumeBgm(), isLoop);
}

void Sound::PlayBgmScheduled(Id bgm_id, double time, bool isLoop) {
  PlayBgmChannelScheduled(bgm_id, 0, time, isLoop);
}

void Sound::PlayBgmScheduled(Id bgm_id, float volume, double time, bool isLoop) {
  for (int i = 0; i < MAX_BGM_CHANNEL; ++i) {
    if (!bgmCtrl_[i].IsPlaying() && PlayBgmChannelScheduled(bgm_id, i, volume, time, isLoop)) return;
  }
}

bool Sound::PlayBgmChannelScheduled(Id bgm_id, int channel, float volume, double time, bool isLoop) {
  AudioSourceLoopCtrl* target = At(bgmCtrl_, channel);
  const SoundClipPtr clip = bgm_.Audio(bgm_id);
  if (!target || !clip) return false;
  const std::string loop = LoopOfBgm(bgm_id);
  if (loop.empty()) return target->Play(bgm_id, clip, volume, isLoop, false, time);
  if (time == AudioSourceLoopCtrl::NOW) time = sound::Now() + LEAD_SECONDS;
  return target->PlayLoop(bgm_id, clip, bgm_.Audio(loop), volume, time, false);
}

bool Sound::PlayBgmChannelScheduled(Id bgm_id, int channel, double time, bool isLoop) {
  return PlayBgmChannelScheduled(bgm_id, channel, PresentVolumeBgm(), time, isLoop);
}

void Sound::StopBgm() {
  for (AudioSourceLoopCtrl& channel : bgmCtrl_) channel.Stop();
}

void Sound::StopBgm(Id bgm_id) {
  for (AudioSourceLoopCtrl& channel : bgmCtrl_) {
    if (channel.sound_id() == bgm_id) channel.Stop();
  }
}

void Sound::StopBgmChannel(int channel) {
  if (AudioSourceLoopCtrl* target = At(bgmCtrl_, channel)) target->Stop();
}

void Sound::PauseBgm() {
  for (AudioSourceLoopCtrl& channel : bgmCtrl_) channel.Pause();
}

void Sound::PauseBgmChannel(int channel) {
  if (AudioSourceLoopCtrl* target = At(bgmCtrl_, channel)) target->Pause();
}

void Sound::UnPauseBgm(float time) {
  for (AudioSourceLoopCtrl& channel : bgmCtrl_) channel.UnPause(time);
}

void Sound::UnPauseBgmChannel(int channel, float time) {
  if (AudioSourceLoopCtrl* target = At(bgmCtrl_, channel)) target->UnPause(time);
}

void Sound::ApplyVolumeBgm() {
  for (AudioSourceLoopCtrl& channel : bgmCtrl_) channel.SetVolume(PresentVolumeBgm());
}

void Sound::SetVolumeBgm(float volume) {
  bgmVolume = volume;
  ApplyVolumeBgm();
}

void Sound::SetVolumeBgm(Id bgm_id, float volume) {
  for (AudioSourceLoopCtrl& channel : bgmCtrl_) {
    if (channel.sound_id() == bgm_id) channel.SetVolume(volume);
  }
}

std::string Sound::GetPlayBgm() const {
  for (const AudioSourceLoopCtrl& channel : bgmCtrl_) {
    if (!channel.sound_id().empty()) return channel.sound_id();
  }
  return "";
}

bool Sound::IsPlayingBgm() const {
  return IsAnyPlaying(bgmCtrl_);
}

bool Sound::IsPlayingBgm(Id bgm_id) const {
  return std::ranges::any_of(bgmCtrl_, [&](const AudioSourceLoopCtrl& channel) {
    return channel.IsPlaying() && channel.sound_id() == bgm_id;
  });
}

float Sound::GetPlayTimeBgm() const {
  for (const AudioSourceLoopCtrl& channel : bgmCtrl_) {
    if (channel.IsPlaying()) return channel.GetPlayTime();
  }
  return 0;
}

float Sound::GetPlayTimeBgm(Id bgm_id) const {
  for (const AudioSourceLoopCtrl& channel : bgmCtrl_) {
    if (channel.IsPlaying() && channel.sound_id() == bgm_id) return channel.GetPlayTime();
  }
  return 0;
}

float Sound::GetTimedLengthBgm(Id bgm_id) const {
  const std::string loop = LoopOfBgm(bgm_id);
  return loop.empty() ? GetLengthBgm(bgm_id) : GetLengthBgm(loop);
}

float Sound::GetLengthBgm(Id bgm_id) const {
  const SoundClipPtr clip = bgm_.Audio(bgm_id);
  return clip ? static_cast<float>(clip->Seconds()) : 0;
}

// --- Effects ---

std::string Sound::LoopOfSe(Id se_id) {
  return LoopOf(&MasterData::mSeLoop, se_id);
}

void Sound::PlaySe(Id se_id, bool isLoop) {
  PlaySe(se_id, seVolume, isLoop);
}

void Sound::PlaySe(Id se_id, float volume, bool isLoop) {
  if (PlaysAlready(se_id, isLoop)) return;
  PlaySeChannel(se_id, seChannel_, volume, isLoop, false);
  seChannel_ = (seChannel_ + 1) % MAX_SE_CHANNEL;
}

// Copies that begin together sound as one, far too loud. Those that repeat are all played: each ends alone.
bool Sound::PlaysAlready(Id se_id, bool isLoop) const {
  return !isLoop && LoopOfSe(se_id).empty() &&
         std::ranges::any_of(seCtrl_, [&](const AudioSourceLoopCtrl& channel) {
           return channel.sound_id() == se_id && channel.IsPlaying() && channel.GetPlayTime() < TOGETHER;
         });
}

bool Sound::PlaySe_(Id se_id, int channel, float volume, bool isLoop, bool isEcho, bool restartsLoop) {
  AudioSourceLoopCtrl* target = At(seCtrl_, channel);
  const SoundClipPtr clip = se_.Audio(se_id);
  if (!target || !clip) return false;
  if (PlaysAlready(se_id, isLoop)) {
    const bool isThatCopy = target->sound_id() == se_id && target->GetPlayTime() < TOGETHER;
    if (!isThatCopy) target->Stop();  // what it played before ends all the same
    return false;
  }
  SwitchEcho(seEchoFilter_, isEcho);  // one switch for all effects
  const std::string loop = LoopOfSe(se_id);
  if (loop.empty()) return target->Play(se_id, clip, volume, isLoop, restartsLoop);
  return target->PlayLoop(se_id, clip, se_.Audio(loop), volume, sound::Now() + LEAD_SECONDS, restartsLoop);
}

bool Sound::PlaySeChannel(Id se_id, int channel, float volume, bool isLoop, bool isEcho) {
  return PlaySe_(se_id, channel, volume, isLoop, isEcho, true);
}

bool Sound::PlaySeChannel(Id se_id, int channel, bool isLoop) {
  return PlaySeChannel(se_id, channel, seVolume, isLoop, false);
}

bool Sound::PlaySeChannelOverRide(Id se_id, int channel, float volume, bool isLoop, bool isEcho) {
  return PlaySe_(se_id, channel, volume, isLoop, isEcho, false);
}

void Sound::StopSe() {
  for (AudioSourceLoopCtrl& channel : seCtrl_) channel.Stop();
}

void Sound::StopSe(Id se_id) {
  for (AudioSourceLoopCtrl& channel : seCtrl_) {
    if (channel.sound_id() == se_id) channel.Stop();
  }
}

void Sound::StopSeChannel(int channel) {
  if (AudioSourceLoopCtrl* target = At(seCtrl_, channel)) target->Stop();
}

void Sound::SetVolumeSe(float volume) {
  seVolume = volume;
  for (AudioSourceLoopCtrl& channel : seCtrl_) channel.SetVolume(volume);
}

void Sound::SetVolumeSe(Id se_id, float volume) {
  for (AudioSourceLoopCtrl& channel : seCtrl_) {
    if (channel.sound_id() == se_id) channel.SetVolume(volume);
  }
}

bool Sound::IsPlayingSe() const {
  return IsAnyPlaying(seCtrl_);
}

bool Sound::IsPlayingSeChannel(int channel) const {
  const AudioSourceLoopCtrl* target = At(seCtrl_, channel);
  return target && target->IsPlaying();
}

// --- Voices ---

void Sound::PlayVoice(Id voice_id) {
  PlayVoice(voice_id, voiceVolume, false, false, false);
}

void Sound::PlayVoice(Id voice_id, float volume, bool isLoop, bool isMulti, bool isEcho) {
  if (!voice_.IsLoaded(voice_id)) return;
  PlayStoryVoiceChannel(voice_id, isMulti ? voiceChannel_ : 0, volume, isLoop, isEcho);
  if (isMulti) voiceChannel_ = (voiceChannel_ + 1) % MAX_VOICE_CHANNEL;
}

bool Sound::PlayStoryVoiceChannel(Id voice_id, int channel, float volume, bool isLoop, bool isEcho) {
  AudioSourceCtrl* target = At(voiceCtrl_, channel);
  const SoundClipPtr clip = voice_.Audio(voice_id);
  if (!target || !clip) return false;
  SwitchEcho(voiceEchoFilter_, isEcho);
  return target->Play(voice_id, clip, volume, isLoop, true);
}

void Sound::StopVoice() {
  for (AudioSourceCtrl& channel : voiceCtrl_) channel.Stop();
}

void Sound::SetVolumeVoice(float volume) {
  voiceVolume = volume;
  for (AudioSourceCtrl& channel : voiceCtrl_) channel.SetVolume(volume);
}

bool Sound::IsPlayingVoice() const {
  return IsAnyPlaying(voiceCtrl_);
}

bool Sound::IsPlayingVoice(int channel) const {
  const AudioSourceCtrl* target = At(voiceCtrl_, channel);
  return target && target->IsPlaying();
}

Ref<SoundSource> Sound::GetVoiceAudioSource(int channel) const {
  const AudioSourceCtrl* target = At(voiceCtrl_, channel);
  return target ? target->GetAudioSource() : nullptr;
}

// --- All of a kind, and everything ---

void Sound::SetSeEcho(int delay, float decay_ratio, float wet_mix, float dry_mix) {
  SetEcho(seEchoFilter_, {delay, decay_ratio, wet_mix, dry_mix});
}

void Sound::SetVoiceEcho(int delay, float decay_ratio, float wet_mix, float dry_mix) {
  SetEcho(voiceEchoFilter_, {delay, decay_ratio, wet_mix, dry_mix});
}

void Sound::OffSeEcho() {
  SwitchEcho(seEchoFilter_, false);
}

void Sound::OffVoiceEcho() {
  SwitchEcho(voiceEchoFilter_, false);
}

void Sound::Stop() {
  StopBgm();
  StopSe();
  StopVoice();
}

std::string Sound::PlayingSoundList() const {
  std::string list;
  const auto add = [&list](const auto& channels) {
    for (const auto& channel : channels) {
      if (!channel.IsPlaying()) continue;
      if (!list.empty()) list += '\n';
      list += ReplaceAll(channel.sound_id(), "sys_voice/", "");
    }
  };
  add(bgmCtrl_);
  add(seCtrl_);
  add(voiceCtrl_);
  return list;
}

}  // namespace game
