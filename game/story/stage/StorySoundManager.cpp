/*
 * Turns the script's sound commands into fades and lets Update carry them out against the sound
 * player. A command for music or a lasting sound mostly sets a target and an end time on a
 * channel's element. Once a frame Update moves the clock, steps the volumes, and loads, plays,
 * adjusts or ends what the elements stand for. currentBgmElemIdx_ marks the piece that commands
 * can still reach, while the one before fades out by itself. Passing sounds skip the elements and
 * go straight to the player.
 */
#include "game/story/stage/StorySoundManager.h"

#include <algorithm>

#include "engine/base/Number.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/master/MasterData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/story/data/MStoryMemorialBgmConstData.h"
#include "game/story/data/MStorySeConstData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/script/ConditionData.h"
#include "game/story/stage/StoryBackGroundManager.h"

namespace game {
namespace {

using Manager = SubEvent::StorySoundManager;

// Brings 0 to 100 up to 0 to 10000: 80 gives 8000, 150 is capped to 10000, and a volume left out
// is the full one. The cap comes before the multiplication, so a huge number cannot overflow.
int VolumeOf(int onScript) {
  return onScript < 0 ? Manager::MAX_VOLUME : std::min(onScript, Manager::MAX_VOLUME / 100) * 100;
}

// 15 gives 1.5 seconds. A negative number gives the absent value, which callers set to 0 where a
// missing time means at once.
float SecondsOf(int onScript, float absent = Manager::DEFAULT_FADE_TIME) {
  return onScript < 0 ? absent : static_cast<float>(onScript) * 0.1f;
}

// What the sound player takes, which also counts what the player of the game has set.
float ForPlayer(float setting, int volume) {
  // With a setting of 0.5, a volume of 8000 gives 0.4.
  return setting * static_cast<float>(volume) / Manager::MAX_VOLUME;
}

// Anything outside the slots, -1 included, means slot 0.
int SlotOf(int onScript) {
  return onScript >= 0 && onScript < Manager::MAX_LOOP_SE_CHANNEL ? onScript : 0;
}

}  // namespace

Manager::StorySoundManager(SubEvent& scene) : scene_(&scene), m_SvrAssetMgr(scene.m_SoundSvrAssetMgr) {}
// A manager made this way must not run Update, which reads scene_ unchecked. HasEcho copes and
// answers false.
Manager::StorySoundManager(std::shared_ptr<SvrAssetManager> loader) : m_SvrAssetMgr(std::move(loader)) {}

std::string Manager::FileOfBgm(int bgmId) {
  const auto row = MasterData::Find(&MasterData::mStoryMemorialBgmConstData, bgmId);
  return row ? row->filename_ : "";
}

std::string Manager::FileOfSe(int seId) {
  const auto row = MasterData::Find(&MasterData::mStorySeConstData, seId);
  return row ? row->filename_ : "";
}

bool Manager::HasEcho() const {
  return scene_ && scene_->parent_ && scene_->parent_->conditionData_->isEchoFlag_;
}

// --- The frame ---

void Manager::Fade::Step(float frame, float now) {
  // The clock already includes this frame, so this is the time left after it. From 0 to 10000 with
  // an end at 1 second, a first frame of 0.1 leaves 0.9 and adds 1111.
  const float remaining = endTime - now;
  if (remaining <= 0) {
    current = target;
    return;
  }
  const int way = target - current;
  // The share is taken anew from what is left, so the fractions cut off here are made up later,
  // and a new target or end time takes over from the present volume.
  const int step = static_cast<int>(frame * static_cast<float>(way) / remaining);
  // When less than a frame remains the step is larger than the way, and without the limit the
  // volume would pass its target.
  current += way > 0 ? std::min(step, way) : std::max(step, way);
}

void Manager::Update() {
  lastDeltaTime_ = scene_->GetTime(1, true);
  passedTime_ += lastDeltaTime_;
  for (int channel = 0; channel < MAX_BGM_CHANNEL; ++channel) {
    if (bgmElems_[channel].isUsed_) UpdateBgm(channel);
  }
  for (int channel = 0; channel < MAX_LOOP_SE_CHANNEL; ++channel) {
    if (loopSeElems_[channel].isUsed_) UpdateLoopSe(channel);
  }
}

// Sounds that last are asked for in every frame. One that keeps failing is given up.
bool Manager::IsWorthAsking(const std::string& file, int& failures) const {
  constexpr int MOST_FAILURES = 3;
  // The third failure already answers false, so the file is not asked for again. The count belongs
  // to the element and starts at 0 with the next play.
  if (file.empty() || failures >= MOST_FAILURES) return false;
  if (m_SvrAssetMgr->GetAudioStatus(file) == SeverAsset::Status::FAILED) ++failures;
  return failures < MOST_FAILURES;
}

void Manager::UpdateBgm(int channel) {
  BgmElem& elem = bgmElems_[channel];
  Sound& sound = *Sound::Get();
  // The flag is cleared as it is read, so the channel is resumed once, at the place where it
  // stopped.
  if (std::exchange(elem.isUnPause_, false)) sound.UnPauseBgmChannel(channel, elem.pauseTime_);
  elem.volume_.Step(lastDeltaTime_, passedTime_);

  const std::string file = FileOfBgm(elem.bgmId_);
  if (elem.volume_.IsSilent()) return EndBgm(channel, file);  // asked for now, it might arrive after its end
  const float volume = ForPlayer(sound.bgmVolume, elem.volume_.current);
  // The piece may have begun anew while it was still leaving: then each channel has its own volume.
  const bool isAlone = std::ranges::count(bgmElems_, elem.bgmId_, &BgmElem::bgmId_) == 1;
  if (isAlone && sound.IsPlayingBgm(file)) {
    sound.SetVolumeBgm(file, volume);
  } else if (IsWorthAsking(file, elem.failures_)) {
    // This also carries the volume of a piece that sits on both channels, since SetVolumeBgm goes
    // by file and cannot tell them apart.
    sound.LoadAndPlayBgmChannel(m_SvrAssetMgr, file, channel, volume, elem.isLoop_);
  }
}

// Has two outcomes. A paused piece leaves the frame loop but keeps its number, volume and
// position, so that CommandUnPauseBgm can take it up again. Any other piece is stopped for good
// and gives its element back.
void Manager::EndBgm(int channel, const std::string& file) {
  BgmElem& elem = bgmElems_[channel];
  Sound& sound = *Sound::Get();
  elem.isUsed_ = false;
  if (elem.isPause_) {
    elem.pauseTime_ = sound.GetPlayTimeBgm(file);
    if (!sound.IsPlayingBgm(file)) m_SvrAssetMgr->Unload(file);  // on its way, it would play during the pause
    sound.PauseBgmChannel(channel);
    return;
  }
  sound.StopBgmChannel(channel);
  // Also when it is still on its way, or it would begin to play now.
  const bool isNeeded = std::ranges::any_of(
      bgmElems_, [&](const BgmElem& other) { return &other != &elem && other.bgmId_ == elem.bgmId_; });
  if (!isNeeded) m_SvrAssetMgr->Unload(file);
  // From here on the searches by bgmId_ no longer count this element.
  elem.bgmId_ = -1;
}

void Manager::UpdateLoopSe(int channel) {
  LoopSeElem& elem = loopSeElems_[channel];
  Sound& sound = *Sound::Get();
  elem.volume_.Step(lastDeltaTime_, passedTime_);
  const std::string file = FileOfSe(OnThisFloor(elem.seId_));
  if (elem.volume_.IsSilent()) {
    // Cleared before the search below, or the element would count itself as a user of the file.
    // The name was worked out above, while seId_ was still known.
    elem = {};
    sound.StopSeChannel(channel);
    const bool isNeeded = std::ranges::any_of(loopSeElems_, [&](const LoopSeElem& other) {
      return other.isUsed_ && FileOfSe(OnThisFloor(other.seId_)) == file;
    });
    if (!isNeeded) m_SvrAssetMgr->Unload(file);
  } else if (IsWorthAsking(file, elem.failures_)) {
    // No separate call sets the volume of a lasting sound: the call of each frame hands on the new
    // one.
    sound.LoadAndPlaySeChannelOverRide(m_SvrAssetMgr, file, channel,
                                       ForPlayer(sound.seVolume, elem.volume_.current), true, HasEcho());
  }
}

// --- Music ---

void Manager::CommandPlayBgm(int bgmId, int volume, int fadeTime, bool isLoop) {
  if (bgmId < 0) return;
  // The current piece gets no fade, but it stays in use until the next Update, so the new one has
  // to find another element.
  CommandStopBgm(0);
  auto free = std::ranges::find(bgmElems_, false, &BgmElem::isUsed_);
  if (free == bgmElems_.end()) {  // all of them fade: the first to fall silent does so now
    // If the clock is at 20 and an older piece fades until 21.5, the piece stopped just above ends
    // at 20 and is the one cut off.
    free = std::ranges::min_element(bgmElems_, {}, [](const BgmElem& elem) { return elem.volume_.endTime; });
    EndBgm(static_cast<int>(free - bgmElems_.begin()), FileOfBgm(free->bgmId_));
  }
  // A volume of 80 with the fade left out rises from 0 to 8000 in one second. The target above 0
  // is what keeps the element from counting as silent at the start.
  const int target = VolumeOf(volume);
  *free = {.isUsed_ = true,
           .bgmId_ = bgmId,
           .volume_ = {0, target, passedTime_ + SecondsOf(fadeTime)},
           .suspendVolume_ = target,
           .isLoop_ = isLoop};
  currentBgmElemIdx_ = static_cast<int>(free - bgmElems_.begin());
}

void Manager::CommandStopBgm(int fadeTime) {
  BgmElem* current = CurrentBgm();
  if (!current) return;
  // Must come before EndBgm, which would otherwise pause the piece once more and keep its element.
  // It also turns a fade towards a pause into one towards the end.
  current->isPause_ = false;
  if (!current->isUsed_) EndBgm(currentBgmElemIdx_, FileOfBgm(current->bgmId_));  // nothing is left to fade
  current->volume_.target = 0;
  current->volume_.endTime = passedTime_ + SecondsOf(fadeTime);
  currentBgmElemIdx_ = -1;
}

// Applies to the current piece alone and does nothing if bgmId is another. The time is in seconds
// here, not in tenths.
void Manager::CommandFadeBgm(int bgmId, int volume, float seconds, bool isWait) {
  BgmElem* current = CurrentBgm();  // never one that leaves: nobody could stop it any more
  if (!current || bgmId < 0 || current->bgmId_ != bgmId) return;
  if (current->isPause_) {  // it holds when the music goes on
    current->suspendVolume_ = VolumeOf(volume);
    return;
  }
  current->volume_.target = VolumeOf(volume);
  current->volume_.endTime = passedTime_ + seconds;
  isBgmVolumeFadeWait_ = isWait;
}

// Asking also clears the wait: once the volume has arrived or the piece is gone, the answer stays
// false until the next CommandFadeBgm that waits.
bool Manager::ShouldWaitFadeBgm() {
  const BgmElem* current = CurrentBgm();
  isBgmVolumeFadeWait_ =
      isBgmVolumeFadeWait_ && current && current->volume_.current != current->volume_.target;
  return isBgmVolumeFadeWait_;
}

void Manager::CommandPauseBgm(int fadeTime) {
  BgmElem* current = CurrentBgm();
  if (!current || current->isPause_) return;
  // The target is kept, not the present volume: a piece on its way to 8000 that is paused at 3000
  // comes back to 8000.
  current->suspendVolume_ = current->volume_.target;
  current->isPause_ = true;
  current->volume_.target = 0;
  current->volume_.endTime = passedTime_ + SecondsOf(fadeTime, 0);
}

void Manager::CommandUnPauseBgm(int fadeTime) {
  BgmElem* current = CurrentBgm();
  if (!current || !std::exchange(current->isPause_, false)) return;
  // isUsed_ is false once EndBgm has paused the channel, and setting it brings the element back
  // into the frame loop.
  current->isUnPause_ = !std::exchange(current->isUsed_, true);  // else it still fades, and only turns back
  current->volume_.target = current->suspendVolume_;
  current->volume_.endTime = passedTime_ + SecondsOf(fadeTime, 0);
}

int Manager::GetPlayBGM() const {
  const BgmElem* current = CurrentBgm();
  return current ? current->bgmId_ : -1;
}

bool Manager::IsLoadingBgm() const {
  // Without a current piece the number is -1. As long as the table does not list it, the name is
  // empty, and that test has to come before CurrentBgm() is read.
  const std::string file = FileOfBgm(GetPlayBGM());
  // The first failure may be that of the attempt before the story began.
  if (file.empty() || CurrentBgm()->failures_ > 1) return false;
  const SeverAsset::Status status = m_SvrAssetMgr->GetAudioStatus(file);
  // The loop that it leads into may still be missing.
  return status == SeverAsset::Status::REQUESTED ||
         (status == SeverAsset::Status::COMPLETE && Sound::Get()->GetTimedLengthBgm(file) <= 0);
}

float Manager::GetPlayTimeBGM() const {
  const BgmElem* current = CurrentBgm();
  return current ? Sound::Get()->GetPlayTimeBgm(FileOfBgm(current->bgmId_)) : Sound::Get()->GetPlayTimeBgm();
}

// --- Sounds that last ---

void Manager::CommandPlayLoopSe(int seId, int volume, int slot) {
  // Replaces the whole element, so a sound that is asked for again also fades in from 0 and its
  // failures are forgotten.
  loopSeElems_[SlotOf(slot)] = {true, seId, {0, VolumeOf(volume), passedTime_ + DEFAULT_FADE_TIME}};
}

// Has no effect on an unused slot: Update passes it by, and the next play replaces its fade.
void Manager::CommandStopLoopSe(int fadeTime, int slot) {
  Fade& volume = loopSeElems_[SlotOf(slot)].volume_;
  volume.target = 0;
  volume.endTime = passedTime_ + SecondsOf(fadeTime);
}

void Manager::CommandStopAllLoopSe() {
  for (int slot = 0; slot < MAX_LOOP_SE_CHANNEL; ++slot) CommandStopLoopSe(-1, slot);
}

// --- Sounds that pass ---

void Manager::CommandPlayShotSe(int seId, int volume, bool isWait, int channel) {
  isWaitShotSe_ = isWait;
  // Each sound gets a flag of its own, which its callback shares. A late callback of an earlier
  // sound therefore cannot mark this one as begun, and the flag outlives the manager if it must.
  hasShotSeBegun_ = std::make_shared<bool>(false);
  const std::string file = FileOfSe(OnThisFloor(seId));
  if (file.empty()) return;
  // The channels of lasting sounds stay untouched: -1 becomes 2 and 9 becomes 5.
  channel = std::clamp(channel, ST_SE_CHANNEL_FOR_SHOT_SE, MAX_SE_CHANNEL_FOR_SHOT_SE - 1);
  Sound::Get()->LoadAndPlaySeChannel(m_SvrAssetMgr, file, channel,
                                     ForPlayer(Sound::Get()->seVolume, VolumeOf(volume)), false, HasEcho(),
                                     [hasBegun = hasShotSeBegun_] { *hasBegun = true; });
}

// The flag remembers a start even after the sound is over. The channel is not clamped here, so it
// has to be the one that really plays.
bool Manager::HasShotSeBegun(int channel) const {
  return *hasShotSeBegun_ || Sound::Get()->IsPlayingSeChannel(channel);
}

bool Manager::ShouldWaitShotSePlaying(int channel) const {
  return isWaitShotSe_ && Sound::Get()->IsPlayingSeChannel(channel);
}

}  // namespace game
