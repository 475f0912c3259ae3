/*
 * Fetches clips into the stores for music, effects and voices, and starts playing once a sound and
 * the loop it leads into are both there. Loads from the server run as polls in m_Reserve, which
 * the component checks after the frame; an arriving clip goes into its store first and then calls
 * what waits to play it. Clips built into the application load within the call. Releasing an
 * address also withdraws its poll, so that a late arrival does not bring the clip back.
 */
#include "game/assets/FileName.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/frame/Root.h"

namespace game {

// --- From the server ---

void Sound::Reserve(AudioControl& clips, const Loader& loader, Id address, Play play) {
  // Without a loader nothing is asked for and `play` is dropped, so a missing sound stays silent.
  if (!loader) return;
  struct Arrival {
    // Refers to bgm_, se_ or voice_. They are declared before m_Reserve, so they outlive the polls
    // it holds.
    AudioControl& clips;
    std::string name;
    Play play;
  };
  const std::shared_ptr<const Arrival> arrival(new Arrival{clips, std::string(address), std::move(play)});
  const auto arrive = [arrival](const SoundClipPtr& clip) {
    // Stored before playing, because ReserveAndPlay's callback looks for the name among the loaded
    // clips.
    arrival->clips.Add(arrival->name, clip);
    if (arrival->play) arrival->play();
  };
  // The key is the address, by which ReleaseAddress finds the poll again.
  m_Reserve.Add(ReserveKey(arrival->name), loader->ReserveLoadAudio(address, arrive));
}

void Sound::LoadBgm(const Loader& svrAssetMgr, Id address) {
  const std::string loop = LoopOfBgm(address);
  if (!bgm_.IsLoaded(address)) Reserve(bgm_, svrAssetMgr, address);
  if (!loop.empty() && !bgm_.IsLoaded(loop)) Reserve(bgm_, svrAssetMgr, loop);
}

void Sound::LoadSe(const Loader& svrAssetMgr, Id address) {
  if (se_.IsLoaded(address)) return;
  const std::string loop = LoopOfSe(address);
  Reserve(se_, svrAssetMgr, address);
  if (!loop.empty() && !se_.IsLoaded(loop)) Reserve(se_, svrAssetMgr, loop);
}

void Sound::LoadVoice(const Loader& svrAssetMgr, Id address) {
  if (!voice_.IsLoaded(address)) Reserve(voice_, svrAssetMgr, address);
}

// A coroutine runs on after its caller's arguments may have gone, hence the parameters by value.
// It waits for every load under way, not just this one, and a load that failed ends the wait as
// well.
Step Sound::LoadBgmWait(Loader svrAssetMgr, std::string address) {
  LoadBgm(svrAssetMgr, address);
  co_await LoadWait();
}

Step Sound::LoadSeWait(Loader svrAssetMgr, std::string address) {
  LoadSe(svrAssetMgr, address);
  co_await LoadWait();
}

Step Sound::LoadVoiceWait(Loader svrAssetMgr, std::string address) {
  LoadVoice(svrAssetMgr, address);
  co_await LoadWait();
}

Step Sound::LoadWait() {
  co_await Until([this] { return !IsLoadWait(); });
}

// --- From the application ---

static bool LoadBuiltIn(AudioControl& clips, Sound::Id name, const std::string& path) {
  // Loaded once more, the clip only gains a use, which a later release has to give back.
  if (clips.IsLoaded(name)) {
    clips.Use(name);
    return true;
  }
  SoundClipPtr clip = LoadSound(path);
  if (!clip) return false;
  clips.Add(name, std::move(clip));
  return true;
}

void Sound::LoadBgmRes(Id bgm_id) {
  LoadBuiltIn(bgm_, bgm_id, FileName::ResourceBgm(bgm_id));
  if (const std::string loop = LoopOfBgm(bgm_id); !loop.empty())
    LoadBuiltIn(bgm_, loop, FileName::ResourceBgm(loop));
}

void Sound::LoadSeRes(Id se_id) {
  LoadBuiltIn(se_, se_id, FileName::ResourceSe(se_id));
}

bool Sound::LoadVoiceRes(Id voice_id) {
  return LoadBuiltIn(voice_, voice_id, FileName::ResourceSystemVoice(voice_id));
}

// --- And played as soon as it is there ---

void Sound::ReserveAndPlay(AudioControl& clips, const Loader& loader, Id address, const std::string& loop,
                           Play play) {
  const auto isThere = [&clips, loop] { return loop.empty() || clips.IsLoaded(loop); };
  // Runs after either arrival and plays only when both parts are loaded. With both missing, the
  // first to arrive finds the other absent and does nothing; the second starts the sound,
  // whichever it is. The name is a copy, as the view may not last until then.
  const Play playWhole = [&clips, name = std::string(address), isThere, play = std::move(play)] {
    if (clips.IsLoaded(name) && isThere()) play();
  };
  if (!clips.IsLoaded(address)) Reserve(clips, loader, address, playWhole);
  // True also for a sound without a loop. If the sound itself is still on its way, this call does
  // nothing and its arrival plays it.
  if (isThere()) {
    playWhole();
  } else {
    Reserve(clips, loader, loop, playWhole);
  }
}

void Sound::PlayBgm(Id bgm_id, bool isLoop) {
  if (bgm_id.empty()) return;  // what GetPlayBgm tells while none plays
  const Root* root = Root::Get();
  LoadAndPlayBgm(root ? root->m_RootSvrAssetMgr : nullptr, bgm_id, isLoop);
}

void Sound::LoadAndPlayBgm(const Loader& svrAssetMgr, Id address, bool isLoop) {
  LoadAndPlayBgmChannel(svrAssetMgr, address, 0, bgmVolume, isLoop);
}

void Sound::LoadAndPlayBgmChannel(const Loader& svrAssetMgr, Id address, int channel, float volume,
                                  bool isLoop) {
  ReserveAndPlay(bgm_, svrAssetMgr, address, LoopOfBgm(address),
                 [=, this, name = std::string(address)] { PlayBgmChannel(name, channel, volume, isLoop); });
}

void Sound::LoadAndPlaySe(const Loader& svrAssetMgr, Id address, bool isLoop) {
  ReserveAndPlay(se_, svrAssetMgr, address, LoopOfSe(address),
                 [=, this, name = std::string(address)] { PlaySe(name, isLoop); });
}

void Sound::LoadAndPlaySeChannel(const Loader& svrAssetMgr, Id address, int channel, float volume,
                                 bool isLoop, bool isEcho, std::function<void()> onBegin) {
  // When everything is loaded, the effect and onBegin run within this call. If a part never
  // arrives, onBegin is never called.
  ReserveAndPlay(se_, svrAssetMgr, address, LoopOfSe(address), [=, this, name = std::string(address)] {
    PlaySeChannel(name, channel, volume, isLoop, isEcho);
    if (onBegin) onBegin();
  });
}

void Sound::LoadAndPlaySeChannelOverRide(const Loader& svrAssetMgr, Id address, int channel, float volume,
                                         bool isLoop, bool isEcho) {
  ReserveAndPlay(se_, svrAssetMgr, address, LoopOfSe(address), [=, this, name = std::string(address)] {
    PlaySeChannelOverRide(name, channel, volume, isLoop, isEcho);
  });
}

void Sound::LoadAndPlayVoice(const Loader& svrAssetMgr, Id address, bool isEcho) {
  // A voice has no loop to wait for. Its volume is read when it begins, so a change made while it
  // loads still counts.
  ReserveAndPlay(voice_, svrAssetMgr, address, "", [=, this, name = std::string(address)] {
    PlayVoice(name, voiceVolume, false, false, isEcho);
  });
}

// --- Letting go ---

void Sound::ReleaseAddress(Id address) {
  // The poll goes first: left in place, it could add the clip again after the removal. An address
  // does not tell its kind, so all three stores are asked to drop it.
  m_Reserve.RemoveKey(ReserveKey(std::string(address)));
  bgm_.Remove(address);
  se_.Remove(address);
  voice_.Remove(address);
}

void Sound::ReleaseBgm(Id bgm_id) {
  if (IsPlayingBgm(bgm_id)) StopBgm(bgm_id);
  bgm_.Release(bgm_id);
}

void Sound::ReleaseStoryVoice(int chara_id, int voice_id) {
  voice_.Release(FileName::StoryVoiceAssetContent(chara_id, voice_id));
}

// Loads under way are left alone and still arrive afterwards; StopLoad withdraws those.
void Sound::ReleaseAll() {
  ReleaseAllBgm();
  ReleaseAllSe();
  ReleaseAllVoice();
}

}  // namespace game
