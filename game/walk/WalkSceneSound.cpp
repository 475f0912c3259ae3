// What is heard on a walk, and what its figures do when left alone. Whoever takes up an instrument first
// starts all stems, silent and in step, in place of the music; after that, parts only get louder or softer.
#include "engine/base/Clock.h"
#include "game/player/Tables.h"
#include "game/story/stage/StorySoundManager.h"
#include "game/util/Maths.h"
#include "game/walk/WalkScene.h"
#include "game/walk/data/MWalkCharaSet.h"
#include "game/walk/data/MWalkMapInit.h"
#include "game/walk/script/TrggerDrive.h"

namespace game {
namespace {

constexpr float SHORT_FADE = 0.6f, LONG_FADE = 1;  // seconds
constexpr int BASE_PART = 0;

Row<MWalkCharaSet::One> RowOf(int walk_id) {
  return MasterData::Find(&MasterData::mWalkCharaSet, walk_id);
}

HarmonyMake::Parts StemOf(int walk_id) {
  const Row<MWalkCharaSet::One> row = RowOf(walk_id);
  return row ? HarmonyMake::Parts{row->instrument} : HarmonyMake::Parts{};
}

bool IsInstrumentMotion(int motion_id) {
  return motion_id >= 2001 && motion_id <= 2099;
}

float MusicVolume() {
  return UserData::Get()->config.bgm_volume_rate();
}

}  // namespace

// --- The music ---

std::string WalkScene::BgmFile() const {
  // A stage without rows gives an empty name, on which LoadBGM loads nothing and PlayBGM turns to
  // MENU.
  const auto halves = OrEmpty(MasterData::Get()->mWalkMap).GetChapterList(chapter_id);
  return halves.empty() ? "" : SubEvent::StorySoundManager::FileOfBgm(halves.front()->bgm);
}

Step WalkScene::LoadBGM() {
  if (const std::string file = BgmFile(); !file.empty())
    co_await Sound::Get()->LoadBgmWait(m_SoundSvrAssetMgr, file);
}

void WalkScene::PlayBGM() {
  const std::string file = BgmFile();
  Sound::Get()->PlayBgm(file.empty() ? Sound::Address::MENU : file);
}

void WalkScene::SetVolumeBGM() {
  Sound::Get()->SetVolumeBgm(static_cast<float>(UserData::Get()->config.bgm_volume));
}

// Collects ids and parts in step, leaving out ids without a row. location - LEFT gives the index
// column of MWalkMapInit, 0 for LEFT. If the stage lacks that half, the ids stay empty and LoadHMS
// is not raised here.
Step WalkScene::InitHMS(Location location) {
  chara_instrument_id.clear();
  const auto half = OrEmpty(MasterData::Get()->mWalkMap).GetChapter(chapter_id, location - LEFT);
  if (!half) co_return;
  HarmonyMake::Parts parts;
  for (const WalkCharaList::Side& side : walkCharaList->setCharaOnes) {
    for (const SetCharaOne& one : side) {
      const Row<MWalkCharaSet::One> row = RowOf(one.id);
      if (!row) continue;
      parts.push_back(row->instrument);
      chara_instrument_id.push_back(one.id);
    }
  }
  co_await m_HarmonyMake.Load(half->hms_id, std::move(parts));
  m_HarmonyMake.FadeOut(this, SHORT_FADE);
  // Raised only after the load is awaited: until then Decide lets figures wander instead of
  // performing, so no stem is started before it is there.
  LoadHMS = true;
}

// --- Idling ---

Step WalkScene::SoundActiveCheck() {
  // A pass takes a frame, or longer when Decide or a stop waits for a fade; the countdowns of the
  // other slots stand still meanwhile.
  while (soundCheck != SoundCheck::END) {
    for (CharaList& slot : CharaLists) {
      if (!isUpdate || !IsAtLeisure(slot)) continue;
      if (slot.wait_time > 0) {
        slot.wait_time -= clock::FrameSeconds();
      } else {
        co_await Decide(&slot);
      }
    }
    if (isUpdate && InstCheck()) co_await InstStop();
    if (isUpdate) co_await InstCharaCheck();
    co_await NextFrame();
  }
}

bool WalkScene::IsAtLeisure(const CharaList& slot) const {
  if (!slot.IsShown() || slot.chara_id == HEROINE || slot.chara_id == trgger->target_id) return false;
  const StoryMiniChara& figure = *slot.charaSpine;
  return figure.isActionLoopCnt_ < 1 && !figure.isMoveFlag_ && !figure.isActionFlag_ &&
         isMoveCheck(slot.index);
}

Step WalkScene::Decide(CharaList* slot) {
  constexpr int LAST_TO_STAND = 30, FIRST_TO_ACT = 51, LAST_TO_ACT = 80;  // of 0 to 99; the others wander
  constexpr float AFTER_STANDING = 1.5f, AFTER_WANDERING = 1;
  // Of the 100 lots, 0 to 30 stand, 51 to 80 act and the other 39 wander.
  const int lot = Util::Rand100();
  if (lot <= LAST_TO_STAND) {
    SetMotion(slot->index, StoryMiniChara::MOTION_TYPE_DEFAULT_STAND);
    slot->wait_time = AFTER_STANDING;
    co_return;
  }
  const Row<MWalkCharaSet::One> row = RowOf(slot->id);
  // The exchange hands back the old flag, so with isInitMtn down a lot of 60 only raises it and
  // the figure wanders; the next 60 may perform. Lots outside the range never reach the exchange.
  const bool acts = lot >= FIRST_TO_ACT && lot <= LAST_TO_ACT && std::exchange(slot->isInitMtn, true);
  if (acts && row && LoadHMS && !row->motion.empty()) {
    co_await Perform(slot, row);
  } else {
    npcMove(slot->index);
    slot->wait_time = AFTER_WANDERING;
  }
}

// Needs a motion list that is not empty, which Decide has checked; otherwise the draw would run up
// to -1. One index serves both motion and repeat.
Step WalkScene::Perform(CharaList* slot, Row<MWalkCharaSetOne> row) {
  constexpr float AFTER_TAKING_UP = 0.5f;
  const int choice = Util::RandInt(0, static_cast<int>(row->motion.size()) - 1);
  SetMotion(slot->index, row->motion[choice], row->repeat[choice]);
  slot->wait_time = 0;
  if (!IsInstrumentMotion(row->motion[choice])) co_return;
  // HMSCheck is asked before this slot raises its own flag; afterwards the first player would
  // count as joining and no stem would be started.
  co_await (HMSCheck() ? InstJoint(slot) : CharaHMSPlay(slot));
  slot->wait_time = AFTER_TAKING_UP;
}

// --- Performances ---

Step WalkScene::CharaHMSPlay(CharaList* slot) {
  constexpr float LEAD = 0.2f;  // seconds, for all stems to start on one sample
  slot->charaSpine->isActionSeFlag_ = true;
  m_HarmonyMake.Play(LEAD);
  m_HarmonyMake.VolumeSelect(this, {BASE_PART}, 0);
  // Silencing comes before raising: the starter's part can be among these, and in the other order
  // it would be muted again.
  for (const int walk_id : chara_instrument_id) m_HarmonyMake.VolumeSelect(this, StemOf(walk_id), 0);
  m_HarmonyMake.VolumeSelect(this, StemOf(slot->id), MusicVolume());
  slot->isInstFlag = true;
  co_await Sound::Get()->FadeOutBgm(LONG_FADE);
}

Step WalkScene::InstJoint(CharaList* slot) {
  m_HarmonyMake.VolumeSelect(this, StemOf(slot->id), MusicVolume());
  slot->isInstFlag = true;
  if (Sound::Get()->IsPlayingBgm()) co_await Sound::Get()->FadeOutBgm(LONG_FADE);
}

bool WalkScene::HMSCheck() const {
  return std::ranges::any_of(CharaLists,
                             [](const CharaList& slot) { return slot.IsShown() && slot.isInstFlag; });
}

// Figures may share a part. With two on part 3, losing one leaves a count of 1 and the stem goes
// on; at 0 InstCharaCheck silences it.
int WalkScene::GetInstchara(int part) const {
  return static_cast<int>(std::ranges::count_if(CharaLists, [=](const CharaList& slot) {
    return slot.charaSpine && slot.isInstFlag && StemOf(slot.id) == HarmonyMake::Parts{part};
  }));
}

bool WalkScene::InstCheck() {
  for (const CharaList& slot : CharaLists) {
    if (!slot.charaSpine || slot.charaSpine->isActionSeInitType_ != ENDED) continue;
    // Taking the mark away makes an end count once. Other players who ended in the same frame lose
    // theirs through Rest in InstStop.
    slot.charaSpine->isActionSeInitType_ = 0;
    return true;
  }
  return false;
}

// With nothing left to report.
void WalkScene::Rest(CharaList& slot) {
  SetMotion(slot.index, StoryMiniChara::MOTION_TYPE_DEFAULT_STAND);
  slot.charaSpine->isActionSeInitType_ = 0;
}

// Whoever began has finished, and all finish with them.
Step WalkScene::InstStop() {
  // An end reported while nobody plays must not start the music over again.
  if (!HMSCheck()) co_return;
  for (CharaList& slot : CharaLists) {
    if (slot.IsShown() && slot.isInstFlag) Rest(slot);
  }
  m_HarmonyMake.FadeOut(this, SHORT_FADE);
  co_await Seconds(SHORT_FADE);
  if (isUpdate) PlayBGM();  // else whoever has stopped the figures sees to it
}

// Those who were cut off fall silent, and the others play on.
Step WalkScene::InstCharaCheck() {
  HarmonyMake::Parts silent;
  for (const CharaList& slot : CharaLists) {
    if (!slot.charaSpine || slot.charaSpine->isActionSeInitType_ != CUT_OFF) continue;
    slot.charaSpine->isActionSeInitType_ = 0;
    for (const int part : StemOf(slot.id)) {
      // A figure counts while its isInstFlag is up, so the one cut off must have lost the flag by
      // now, or its part would sound on.
      if (GetInstchara(part) < 1) silent.push_back(part);
    }
  }
  if (silent.empty()) co_return;
  m_HarmonyMake.VolumeSelect(this, silent, 0);
  if (HMSCheck()) co_return;
  m_HarmonyMake.FadeOut(this, LONG_FADE);
  // The fade takes 1 second but the wait only 0.6, so the music sets in during the last 0.4
  // seconds of the stems.
  co_await Seconds(SHORT_FADE);
  if (!isUpdate) co_return;
  SetVolumeBGM();
  PlayBGM();
}

// Makes all shown figures stand, players or not, and fades the stems without waiting or bringing
// the music back; the result tells the caller whether anybody was there.
bool WalkScene::InstForcedStop() {
  bool isAnybody = false;
  for (CharaList& slot : CharaLists) {
    if (!slot.IsShown()) continue;
    Rest(slot);
    isAnybody = true;
  }
  if (isAnybody) m_HarmonyMake.FadeOut(this, SHORT_FADE);
  return isAnybody;
}

}  // namespace game
