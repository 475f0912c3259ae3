// Plays all music, effects and voices, on a fixed number of channels.
//
//   Sound::Get()->PlaySe(Sound::Se::MENU);
//   Sound::Get()->PlayBgm(Sound::Address::MYPAGE);          // fetches it when need be
//   co_await Sound::Get()->FadeOutBgm(Sound::FADEOUT_BGM);
//
// Most operations play only what has been loaded before, so a click never waits; a sound that is not there
// stays silent. The names of sounds are their addresses. Volumes go from 0 to 100.
//
// One such component lives below the root object and makes its channels itself.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Step.h"
#include "engine/scene/Component.h"
#include "game/assets/AudioControl.h"
#include "game/assets/SharedSounds.h"
#include "game/util/ReserveFuncGroup.h"

namespace game {

class SvrAssetManager;

class Sound : public engine::Component {
 public:
  using Step = engine::Step;
  using Id = std::string_view;
  using Loader = std::shared_ptr<SvrAssetManager>;
  using Se = SharedEffects;
  using Address = SharedMusic;
  using Sources = std::vector<engine::Ref<engine::SoundSource>>;

  static constexpr float MAX_VOLUME = 100;
  static constexpr int MAX_BGM_CHANNEL = 2, MAX_SE_CHANNEL = 8, MAX_VOICE_CHANNEL = 6;
  static constexpr float FADEOUT_BGM = 0.5f;  // seconds

  static inline engine::Ref<Sound> instance_;
  static Sound* Get() { return instance_; }

  // As the player has set them. Written here they hold for what is played from now on.
  float bgmVolume = MAX_VOLUME, seVolume = MAX_VOLUME, voiceVolume = MAX_VOLUME;

  void OnCreated() override;
  void OnAfterFrame() override { m_Reserve.Check(); }

  // --- Sound.cpp: music ---
  // It goes on untouched when it is on the channel already. One with a loop of its own repeats that for ever.

  void PlayBgm(Id bgm_id, bool isLoop = true);         // on the first channel; fetches it when need be
  void PlayBgm(Id bgm_id, float volume, bool isLoop);  // on a channel that is free
  bool PlayBgmChannel(Id bgm_id, int channel, float volume, bool isLoop);
  bool PlayBgmChannel(Id bgm_id, int channel, bool isLoop);
  // At a time of the audio clock, exact to the sample.
  void PlayBgmScheduled(Id bgm_id, double time, bool isLoop = true);
  void PlayBgmScheduled(Id bgm_id, float volume, double time, bool isLoop);
  bool PlayBgmChannelScheduled(Id bgm_id, int channel, float volume, double time, bool isLoop);
  bool PlayBgmChannelScheduled(Id bgm_id, int channel, double time, bool isLoop);

  void StopBgm();
  void StopBgm(Id bgm_id);
  void StopBgmChannel(int channel);
  void PauseBgm();
  void PauseBgmChannel(int channel);
  void UnPauseBgm(float time);
  void UnPauseBgmChannel(int channel, float time);
  void SetVolumeBgm(float volume);
  void SetVolumeBgm(Id bgm_id, float volume);  // only where it plays
  std::string GetPlayBgm() const;              // also while it pauses; empty when there is none
  bool IsPlayingBgm() const;
  bool IsPlayingBgm(Id bgm_id) const;
  float GetPlayTimeBgm() const;
  float GetPlayTimeBgm(Id bgm_id) const;
  float GetLengthBgm(Id bgm_id) const;
  float GetTimedLengthBgm(Id bgm_id) const;  // of what its play time counts: its loop, when it leads into one

  // --- Sound.cpp: effects, on the next channel in turn ---

  void PlaySe(Id se_id, bool isLoop = false);
  void PlaySe(Id se_id, float volume, bool isLoop);
  bool PlaySeChannel(Id se_id, int channel, float volume, bool isLoop, bool isEcho);
  bool PlaySeChannel(Id se_id, int channel, bool isLoop);
  bool PlaySeChannelOverRide(Id se_id, int channel, float volume, bool isLoop, bool isEcho);  // goes on, too
  void StopSe();
  void StopSe(Id se_id);
  void StopSeChannel(int channel);
  void SetVolumeSe(float volume);
  void SetVolumeSe(Id se_id, float volume);
  bool IsPlayingSe() const;
  bool IsPlayingSeChannel(int channel) const;

  // --- Sound.cpp: voices; each cuts off the one before, unless several may speak ---

  void PlayVoice(Id voice_id);
  void PlayVoice(Id voice_id, float volume, bool isLoop, bool isMulti, bool isEcho);
  bool PlayStoryVoiceChannel(Id voice_id, int channel, float volume, bool isLoop, bool isEcho);
  void StopVoice();
  void SetVolumeVoice(float volume);
  bool IsPlayingVoice() const;
  bool IsPlayingVoice(int channel) const;
  engine::Ref<engine::SoundSource> GetVoiceAudioSource(int channel) const;  // lips follow it

  // --- Sound.cpp: all of a kind, and everything ---

  void SetSeEcho(int delay, float decay_ratio, float wet_mix, float dry_mix);  // delay in milliseconds
  void SetVoiceEcho(int delay, float decay_ratio, float wet_mix, float dry_mix);
  void OffSeEcho();
  void OffVoiceEcho();
  const Sources& GetVoiceEchoFilter() const { return voiceEchoFilter_; }
  void Stop();
  std::string PlayingSoundList() const;  // a line each

  // --- SoundLoading.cpp: what is ready to be played ---
  // A clip stays as long as the loader holds it. Those that ship inside the application ("Res") are there at
  // once and stay until they are released as often as they were loaded.

  void LoadBgm(const Loader& svrAssetMgr, Id address);
  void LoadSe(const Loader& svrAssetMgr, Id address);
  void LoadVoice(const Loader& svrAssetMgr, Id address);
  void LoadBgmRes(Id bgm_id);
  void LoadSeRes(Id se_id);
  bool LoadVoiceRes(Id voice_id);  // false when there is none
  Step LoadBgmWait(Loader svrAssetMgr, std::string address);
  Step LoadSeWait(Loader svrAssetMgr, std::string address);
  Step LoadVoiceWait(Loader svrAssetMgr, std::string address);
  Step LoadWait();  // for everything that is under way
  bool IsLoadWait() const { return m_Reserve.Any(); }
  void StopLoad() { m_Reserve.RemoveAll(); }

  // Plays as soon as all of it has arrived.
  void LoadAndPlayBgm(const Loader& svrAssetMgr, Id address, bool isLoop);
  void LoadAndPlayBgmChannel(const Loader& svrAssetMgr, Id address, int channel, float volume, bool isLoop);
  void LoadAndPlaySe(const Loader& svrAssetMgr, Id address, bool isLoop);
  void LoadAndPlaySeChannel(const Loader& svrAssetMgr, Id address, int channel, float volume, bool isLoop,
                            bool isEcho, std::function<void()> onBegin = {});
  void LoadAndPlaySeChannelOverRide(const Loader& svrAssetMgr, Id address, int channel, float volume,
                                    bool isLoop, bool isEcho);
  void LoadAndPlayVoice(const Loader& svrAssetMgr, Id address, bool isEcho);

  void ReleaseAddress(Id address);  // the asset goes: whoever uses it
  void ReleaseBgm(Id bgm_id);
  void ReleaseSe(Id se_id) { se_.Release(se_id); }
  void ReleaseVoice(Id voice_id) { voice_.Release(voice_id); }
  void ReleaseStoryVoice(int chara_id, int voice_id);
  void ReleaseAll();
  void ReleaseAllBgm() { bgm_.ReleaseAll(); }
  void ReleaseAllSe() { se_.ReleaseAll(); }
  void ReleaseAllVoice() { voice_.ReleaseAll(); }

  // --- SoundFades.cpp ---
  // A fade that ends early, or meets another one, leaves the volume as the player has set it.

  Step FadeOutBgm(float sec);  // then stops it
  Step FadeOutBgm(std::string bgm_id, float sec);
  Step FadeOutSe(std::string se_id, float sec);
  Step FadeInBgm(std::string bgm_id, float sec);
  Step ChangeFadeOutBgm(std::string bgm_id);  // nothing happens to music that plays already

 private:
  std::function<void(float part)> AllMusic();  // sets the volume of a fade

  static std::string LoopOfBgm(Id bgm_id);  // what it leads into, if anything
  static std::string LoopOfSe(Id se_id);
  bool PlaysAlready(Id se_id, bool isLoop) const;
  bool PlaySe_(Id se_id, int channel, float volume, bool isLoop, bool isEcho, bool restartsLoop);
  void ApplyVolumeBgm();
  float PresentVolumeBgm() const { return bgmVolume * m_BgmFade; }

  using Play = std::function<void()>;
  void Reserve(AudioControl& clips, const Loader& loader, Id address, Play play = {});
  void ReserveAndPlay(AudioControl& clips, const Loader& loader, Id address, const std::string& loop,
                      Play play);

  std::vector<AudioSourceLoopCtrl> bgmCtrl_, seCtrl_;
  std::vector<AudioSourceCtrl> voiceCtrl_;
  Sources seEchoFilter_, voiceEchoFilter_;
  int seChannel_ = 0, voiceChannel_ = 0;  // the next in turn
  AudioControl bgm_, se_, voice_;
  ReserveFuncGroup m_Reserve;

  float m_BgmFade = 1;  // what a fade leaves of the music's volume
  int m_LastFade = 0;   // only the latest one has a say
  engine::Routine m_ChangeFadeOutBgm;
};

}  // namespace game
