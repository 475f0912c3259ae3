/*
 * Builds the scenario player's stage, moves it on by one step each frame and takes it down again.
 * SetUp makes the asset loader first, then the player's own controls, then the stage managers,
 * each bound to this player. From then on OnUpdate does nothing until a parent is set, because the
 * clocks it advances lie partly in the parent's condition data. After that it steps the managers
 * and then the controls. GetTime is the shared clock through which auto and skip change the pace.
 * Textures asked for by number go through the same asset loader, which Release empties last.
 */
#include "game/story/SubEvent.h"

#include "engine/base/Clock.h"
#include "engine/render/Camera.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/story/StorySubEvent.h"
#include "game/story/SubEventParts.h"
#include "game/story/cast/StoryCharacterManager.h"
#include "game/story/cast/StoryMiniCharaManager.h"
#include "game/story/script/ConditionData.h"
#include "game/story/stage/StoryBackGroundManager.h"
#include "game/story/stage/StoryBalloonWindowManager.h"
#include "game/story/stage/StoryBoxWindowManager.h"
#include "game/story/stage/StoryConcertWUManager.h"
#include "game/story/stage/StoryHelpWindowManager.h"
#include "game/story/stage/StoryHowToWindowManager.h"
#include "game/story/stage/StoryLoopEffectManager.h"
#include "game/story/stage/StoryMiniStillManager.h"
#include "game/story/stage/StoryQuakeManager.h"
#include "game/story/stage/StoryScreenFilterManager.h"
#include "game/story/stage/StorySelectWindowManager.h"
#include "game/story/stage/StorySoundManager.h"
#include "game/story/stage/StoryStillManager.h"
#include "game/story/stage/StoryTalkWindowManager.h"
#include "game/util/Objects.h"

namespace game {
namespace {

constexpr float HURRY = 20;  // how much faster the stage is while the reader skips

// The whole player lies in front of what is there already; its cameras keep their order.
void RaiseCamerasBelow(Node& cameras) {
  // Switched off while the greatest depth is measured, or their own depths would raise the base.
  // With 10 as the greatest depth below, cameras at 1 and 3 end at 11 and 13.
  cameras.SetActive(false);  // they do not count themselves
  const float base = Util::LargestCameraDepth();
  cameras.SetActive(true);
  for (const Ref<Camera>& camera : cameras.GetAllBelow<Camera>()) camera->SetDepth(base + camera->Depth());
}

}  // namespace

ENGINE_COMPONENT(SubEvent);

// Defined here and not in the header, since the header only declares the managers and control
// structs, and their unique_ptr members need the complete types to be destroyed.
SubEvent::SubEvent() = default;
SubEvent::~SubEvent() = default;

void SubEvent::SetUp() {
  // Comes before the managers, which get this player in their constructors and may then find the
  // loader and the clear texture in place.
  m_SoundSvrAssetMgr = std::make_shared<SvrAssetManager>();
  clearTexture_ = engine::LoadTexture("Default/clear");
  RaiseCamerasBelow(*Need("Camera"));

  m_Menus = std::make_unique<Menus>(*this);
  m_Dialogs = std::make_unique<Dialogs>(*this);
  m_BackLog = std::make_unique<BackLog>(*this);
  m_Titles = std::make_unique<Titles>(*this);
  if (DebugControls::IsWanted()) m_Debug = std::make_unique<DebugControls>(*this);

  charaManager_ = std::make_unique<StoryCharacterManager>(*this);
  miniCharaManager_ = std::make_unique<StoryMiniCharaManager>(*this);
  conWUManager_ = std::make_unique<StoryConcertWUManager>(*this);
  talkWindowManager_ = std::make_unique<StoryTalkWindowManager>(*this);
  selectWindowManager_ = std::make_unique<StorySelectWindowManager>(*this);
  boxWindowManager_ = std::make_unique<StoryBoxWindowManager>(*this);
  balloonWindowManager_ = std::make_unique<StoryBalloonWindowManager>(*this);
  helpWindowManager_ = std::make_unique<StoryHelpWindowManager>(*this);
  howToWindowManager_ = std::make_unique<StoryHowToWindowManager>(*this);
  soundManager_ = std::make_unique<StorySoundManager>(*this);
  backGroundManager_ = std::make_unique<StoryBackGroundManager>(*this);
  screenFilterManager_ = std::make_unique<StoryScreenFilterManager>(*this);
  stillManager_ = std::make_unique<StoryStillManager>(*this);
  miniStillManager_ = std::make_unique<StoryMiniStillManager>(*this);
  quakeManger_ = std::make_unique<StoryQuakeManager>(*this);
  loopEffectManager_ = std::make_unique<StoryLoopEffectManager>(*this);
}

// Needs SetUp to have run, as the managers and the loader are used without a check.
void SubEvent::Release() {
  SubScene::Release();
  charaManager_->Release();
  backGroundManager_->Release();
  m_BackLog->Clear();
  m_SoundSvrAssetMgr->Release();
}

// --- The frame ---

float SubEvent::GetTime(float val, bool skipable) const {
  // `val` scales the frame's seconds. In a frame of 0.02 s with `val` 1, a skipable caller gets
  // 0.4 while skipping, 0.02 times autoSpeed_ under plain auto, and 0.02 otherwise. Skip and
  // high-speed auto are asked first, so autoSpeed_ is never multiplied with HURRY. The auto branch
  // reads the parent, which must be set by then.
  const float time = engine::clock::FrameSeconds() * val;
  if (!skipable) return time;
  if (CheckSkip() || CheckHighSpeedAuto()) return time * HURRY;
  return CheckAuto() ? time * parent_->conditionData_->autoSpeed_ : time;
}

void SubEvent::OnUpdate() {
  if (!parent_) return;
  // Not skipable, so both clocks below count real seconds even while the stage is hurried.
  const float time = GetTime(1, false);
  sceneTime_ += time;
  parent_->conditionData_->concertTime_ += time;

  charaManager_->Update();
  miniCharaManager_->Update();
  conWUManager_->Update();
  talkWindowManager_->Update();
  selectWindowManager_->Update();
  boxWindowManager_->Update();
  balloonWindowManager_->Update();
  helpWindowManager_->Update();
  howToWindowManager_->Update();
  soundManager_->Update();
  backGroundManager_->Update();
  screenFilterManager_->Update();
  stillManager_->Update();
  miniStillManager_->Update();
  quakeManger_->Update();
  loopEffectManager_->Update();

  // After the managers, so that the controls see the state which the stage has reached in this
  // frame.
  UpdateMenus();
  UpdateBackLog();
  UpdateSkipFade();
  if (m_Debug) m_Debug->Update(*this);
}

// --- Small services of the stage ---

void SubEvent::LoadAddressableHowTo(int image_id, TextureFunc func) {
  m_Reserve.Add(m_SoundSvrAssetMgr->ReserveLoadTexture(Address::HowToPlay(image_id), std::move(func)));
}

void SubEvent::LoadAddressableBalloonFace(std::string_view face_id, TextureFunc func) {
  // A face id that cannot be read as a number becomes 0, and the picture with that number is asked
  // for.
  const int id = engine::ReadInt(face_id).value_or(0);
  m_Reserve.Add(m_SoundSvrAssetMgr->ReserveLoadTexture(Address::StoryBalloonFace(id), std::move(func)));
}

}  // namespace game
