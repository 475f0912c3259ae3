/*
 * Runs a story from choice to end. SetUp creates the condition data and the asset manager, so it
 * comes before SetStory, which fills both the choice and the flags. Drive then prepares the player
 * through BeforeConnect, hands the first block to AddStory and stays in RunStories until
 * storyList_ is empty. Stories play as routines of their own; the list is what ties them to the
 * loop that waits for their end. Around the run Drive puts sounds and volumes in order and
 * restores the cover of the screen.
 */
#include "game/story/StorySubEvent.h"

#include "engine/audio/SoundSource.h"
#include "engine/base/Clock.h"
#include "engine/render/Camera.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/server/calls/StoryCalls.h"
#include "game/story/data/MStoryGetItemData.h"
#include "game/story/data/MStoryInfoListData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/script/ConditionData.h"
#include "game/story/script/StoryTree.h"
#include "game/util/Date.h"
#include "game/util/Kinds.h"
#include "game/util/Objects.h"

namespace game {
namespace {

constexpr std::int64_t STORIES_PER_DIVISION = 100'000;

// Gives null both when the table is not loaded and when it has no such row, so callers need a
// single check.
Row<MStorySubEventData::One> FindStory(int type, int id) {
  const auto index = MasterData::Get()->mStorySubEventData;
  return index ? index->Get(type, id) : nullptr;
}

Row<MStorySubEventData::One> FindStory(std::string_view name) {
  const auto index = MasterData::Get()->mStorySubEventData;
  return index ? index->Get(name) : nullptr;
}

// A reader may hurry past the fades at a script's end, and the sounds go with its player. Others still set
// their volumes in each frame; routines come after them.
engine::Step FadeOutSounds() {
  // The volumes at the start are kept, and each frame scales from them. Scaling the current volume
  // instead would multiply the factors and fall far too fast.
  std::vector<std::pair<Ref<engine::SoundSource>, float>> heard;
  for (const Ref<engine::SoundSource>& source : Sound::Get()->GetNode()->GetAllBelow<engine::SoundSource>())
    if (source->IsPlaying()) heard.emplace_back(source, source->Volume());
  if (heard.empty()) co_return;
  for (float time = 0; time < Sound::FADEOUT_BGM; co_await engine::NextFrame()) {
    time += engine::clock::FrameSeconds();
    // A source may vanish during the fade, hence the check on each. Halfway through the time a
    // source stands at half its first volume, and the factor never drops below zero on the last,
    // overlong frame.
    for (const auto& [source, volume] : heard)
      if (source) source->SetVolume(volume * std::max(0.0f, 1 - time / Sound::FADEOUT_BGM));
  }
}

// Nothing of the story is heard any more, and the volumes are the player's own again.
void ResetEffectsAndVoices() {
  const auto& config = UserData::Get()->config;
  Sound* sound = Sound::Get();
  sound->StopSe();
  sound->StopVoice();
  sound->SetVolumeSe(static_cast<float>(config.se_volume));
  sound->SetVolumeVoice(static_cast<float>(config.voice_volume));
}

}  // namespace

ENGINE_COMPONENT(StorySubEvent);

StorySubEvent::StorySubEvent() = default;
StorySubEvent::~StorySubEvent() = default;

void StorySubEvent::SetUp() {
  svrAssetManager_ = std::make_shared<SvrAssetManager>();
  conditionData_ = std::make_unique<ConditionData>();
  Need("UICanvas/RectMask/Black")->SetActive(false);
}

void StorySubEvent::OnStart() {
  Util::RaiseCameras({Need<engine::Camera>("Camera/UICamera")});
}

// The manager exists only after SetUp, so a release without it must pass over that step.
void StorySubEvent::Release() {
  SubScene::Release();
  ReleaseStory();
  if (svrAssetManager_) svrAssetManager_->Release();
  SubEvent::ClearTexts();
}

// --- Choosing a story ---

void StorySubEvent::SetStory(int type, int id, std::string args1, std::string args2) {
  SetStory(type, id, std::move(args1), std::move(args2), {});
}

void StorySubEvent::SetStory(int type, int id, std::string args1, std::string args2, Options options) {
  SetStory(type, id, SubEvent::Arguments{std::move(args1), std::move(args2)}, options);
}

void StorySubEvent::SetStory(int type, int id, SubEvent::Arguments args, Options options) {
  // An unknown story is still chosen, with empty names; Drive later finds that it holds no block
  // and reports it.
  const auto story = FindStory(type, id);
  Choose(type, id, story ? story->fileName_ : "", story ? story->subEventName_ : "", std::move(args),
         options);
  // For a concert the flag is left as it was.
  if (type != StoryType::CONCERT) conditionData_->isFirstFlag_ = !UserData::Get()->IsReadStory(type, id);
  conditionData_->isRecollectionFlag_ = options.isRecollection;
}

void StorySubEvent::SetStoryByName(std::string eventName, std::string args1, std::string args2,
                                   Options options) {
  // The row supplies type and id, so the name alone is enough. If no row has it, the story chosen
  // before stays in place.
  const auto story = FindStory(eventName);
  if (!story) return engine::LogError("No story has a block named {0}", eventName);
  const int type = story->subEventType_, id = story->subEventID_;
  Choose(type, id, story->fileName_, std::move(eventName), {std::move(args1), std::move(args2)}, options);
  conditionData_->isFirstFlag_ = !UserData::Get()->IsReadStory(type, id);
}

void StorySubEvent::Choose(int type, int id, std::string file, std::string block, SubEvent::Arguments args,
                           const Options& options) {
  storyType_ = type;
  storyID_ = id;
  // Type and id are joined into one number, and the division is that number without its last five
  // digits: 1234567 belongs to division 12. DownloadMaterialStep uses it to find the list of
  // materials.
  divisionID_ = static_cast<int>((type * MStorySubEventData::DIGITS + id) / STORIES_PER_DIVISION);
  isConnect_ = options.isConnect;
  isStopBgm_ = options.isStopBgm;
  const auto gifts = MasterData::Get()->mStoryGetItemData;
  conditionData_->isGetItemFlag_ = gifts && gifts->Get(type, id);
  firstStoryData_ =
      std::make_shared<SubEvent::StoryData>(std::move(file), std::move(block), std::move(args),
                                            options.isDebug, options.isSimpleTest, options.isBlackBase);
}

// --- What must be here before the first line ---

engine::Step StorySubEvent::BeforeConnect(bool is_mat_load, bool is_obj_act) {
  // May be called ahead of Drive, which calls it again; the flag makes the second call return at
  // once. An unknown story returns without setting it.
  if (isBeforeConnected || !FindStory(storyType_, storyID_)) co_return;
  // Earlier choices and rewards must be known before the story runs, or it would note them again
  // for sending.
  if (isConnect_) co_await GetEarlierReadings();
  co_await DownloadMaterialStep(is_mat_load);

  subEvent_ = CreateSubScene<SubEvent>();
  subEvent_->SetParent(this);
  co_await NextFrame();
  // The text is loaded into this player, so the data must know it before LoadText.
  firstStoryData_->scene_ = subEvent_;
  co_await subEvent_->LoadText(firstStoryData_);
  co_await LoadOtherBlocks();

  subEvent_->GetNode()->SetActive(is_obj_act);
  isBeforeConnected = true;
}

engine::Step StorySubEvent::GetEarlierReadings() {
  const DBConnect::ReceiveGetStoryChoiceReward reply(
      co_await Checked(DBConnect::Get()->GetStoryChoiceReward(storyType_, storyID_)));
  for (const auto& choice : reply.choice) AddSelected(storyID_, choice.subevt, choice.swtid, choice.casid);
  // Items and points both go into the one list that AddGetItem and AddGetCmuPoint ask.
  for (const auto* rewards : {&reply.item, &reply.cmus}) {
    for (const auto& reward : *rewards) AddProcessed(storyID_, reward.subevt, reward.rwdid);
  }
}

// Calls find their scripts ready, so a story never stops to load.
engine::Step StorySubEvent::LoadOtherBlocks() {
  const auto list = MasterData::Get()->mStoryInfoListData;
  const auto info = list ? list->Get(storyType_, storyID_) : nullptr;
  if (!info) co_return;
  for (const std::string& name : info->subEventName) {
    // The first block was loaded by BeforeConnect already. Names without a row are passed over,
    // and the rest are kept under their name in storyDataDict_.
    const auto block = name == firstStoryData_->eventName_ ? nullptr : FindStory(name);
    if (!block) continue;
    auto data = std::make_shared<SubEvent::StoryData>(block->fileName_, name, SubEvent::Arguments{}, false,
                                                      false, true);
    data->scene_ = subEvent_;
    co_await subEvent_->LoadText(data);
    storyDataDict_.Set(name, data);
  }
}

// --- The run ---

engine::Step StorySubEvent::Drive() {
  Root* root = Root::Get();
  conditionData_->driveType_ = DriveType::NORMAL;
  // Noted before anything is awaited, as the cover may change while the story loads and plays.
  // Both the opening fade and the end of this step go by this value.
  const bool was_covered = root->IsFade();
  co_await BeforeConnect(false, true);
  // Our caller would take a story of which nothing was seen for one that has been read.
  if (!firstStoryData_ || !firstStoryData_->HasBlock()) {
    engine::LogError("Story {0} of kind {1} has nothing to play: \"{2}\" holds no block \"{3}\"", storyID_,
                     storyType_, firstStoryData_ ? firstStoryData_->fileName_ : "",
                     firstStoryData_ ? firstStoryData_->eventName_ : "");
    if (!isLoadFromConcert) co_await ConnectTimeOutDialogStep();  // a concert plays on without it
    co_return;
  }

  Sound* sound = Sound::Get();
  const auto& config = UserData::Get()->config;
  if (isStopBgm_) {
    if (sound->IsPlayingBgm()) co_await sound->FadeOutBgm(Sound::FADEOUT_BGM);
    // The fade has taken the volume down, so it is set back to the player's own once the music is
    // gone.
    sound->SetVolumeBgm(static_cast<float>(config.bgm_volume));
  }
  ResetEffectsAndVoices();

  conditionData_->isPriorFadeFlag_ = was_covered;
  AddStory(firstStoryData_);
  // Returns when the last story has left the list; all below is tidying up.
  co_await RunStories();

  if (isStopBgm_) {
    sound->StopBgm();
    sound->SetVolumeBgm(static_cast<float>(config.bgm_volume));
  }
  ResetEffectsAndVoices();
  conditionData_->wuMaterialList_.clear();
  LocalSave::SaveConfig();
  sound->OffSeEcho();
  sound->OffVoiceEcho();
  // If the screen was not covered at the start, the caller gets it back as it is. Otherwise it is
  // covered again, and one frame passes before the caller goes on.
  if (!was_covered) co_return;
  if (!root->IsLoadingFade()) root->TitleFadeActive(true);  // a skip has left its own cover
  co_await NextFrame();
}

// A shorter run that neither downloads nor touches the sounds. Its drive type also keeps
// RunStories from fading them out.
engine::Step StorySubEvent::DriveConcertResultMessage() {
  conditionData_->driveType_ = DriveType::CONCERT_MESSAGE;
  if (!FindStory(storyType_, storyID_)) co_return;
  AddStory(firstStoryData_);
  co_await RunStories();
}

// Looks at the list once per frame until it is empty. An empty reference counts as a story that
// has ended.
engine::Step StorySubEvent::RunStories() {
  while (true) {
    for (std::size_t i = 0; i < storyList_.size();) {
      const bool has_ended = !storyList_[i] || storyList_[i]->CheckAllFin();
      const bool ends_all = has_ended && storyList_.size() == 1;
      // Comes before the release, since that removes the player together with its sounds. It
      // applies only to the last story left; one that ends while others go on is removed at once.
      if (ends_all && isStopBgm_ && conditionData_->driveType_ == DriveType::NORMAL) co_await FadeOutSounds();
      // Releasing erases the entry and moves the next one to this index, so i advances only if
      // nothing was erased.
      if (!has_ended || !ReleaseStory(static_cast<int>(i))) ++i;
    }
    if (storyList_.empty()) co_return;
    co_await NextFrame();
  }
}

// Takes the player that BeforeConnect prepared, which may still be switched off, or creates one if
// there is none.
void StorySubEvent::AddStory(std::shared_ptr<SubEvent::StoryData> data) {
  if (subEvent_) {
    subEvent_->GetNode()->SetActive(true);
  } else {
    subEvent_ = CreateSubScene<SubEvent>();
  }
  subEvent_->SetParent(this);
  storyList_.push_back(subEvent_);
  // The number counts from 1, as the player is already in the list.
  subEvent_->SetStory(static_cast<int>(storyList_.size()), std::move(data));
  LapsedTime::Start();
  // Not awaited: the story plays on its own, and RunStories learns of its end through CheckAllFin.
  StartRoutine(subEvent_->Drive());
}

// The result tells RunStories whether the list became shorter.
bool StorySubEvent::ReleaseStory(int idx) {
  if (idx < 0 || idx >= static_cast<int>(storyList_.size())) return false;
  RemoveSubScene(storyList_[idx]);
  storyList_.erase(storyList_.begin() + idx);
  return true;
}

void StorySubEvent::ReleaseStory() {
  // The list is emptied before the first player is removed, so nothing that runs during the
  // removal can meet a half-cleared list.
  for (const Ref<SubEvent>& story : std::exchange(storyList_, {})) RemoveSubScene(story);
}

void StorySubEvent::Releasesubevent() {
  ReleaseSubScene(subEvent_);
}

void StorySubEvent::SetConcertFunc(SimpleFunc mf_ef_st_func, SimpleFunc mf_ef_ed_func, SimpleFunc pe_st_func,
                                   SimpleFunc pe_ed_func, FuncArgs cd_ef_func, bool enableConcertSkip) {
  mfEffectSTFunc_ = std::move(mf_ef_st_func);
  mfEffectEDFunc_ = std::move(mf_ef_ed_func);
  performanceSTFunc_ = std::move(pe_st_func);
  performanceEDFunc_ = std::move(pe_ed_func);
  cardEffectFunc_ = std::move(cd_ef_func);
  enableConcertSkip_ = enableConcertSkip;
  // With this set, Drive shows no dialog when there is nothing to play.
  isLoadFromConcert = true;
}

}  // namespace game
