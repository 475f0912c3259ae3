/*
 * Works out which assets the player needs, fetches those that are missing and clears the cache.
 * DownloadAllAsset loads the catalog, master data and quest list, collects labels from them and
 * passes the labels to LargeDownloadStep; DownloadAsset does a smaller fetch for labels the caller
 * names. Both follow m_RequestStatus on the shared ServerAssetManager: CheckDownload shows whether
 * an update is due, and Download runs until the status is FINISH. Cache clearing is spread over
 * frames so that its window can move.
 */
#include <unordered_set>

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "game/assets/AssetTableSource.h"
#include "game/assets/DownloadScreens.h"
#include "game/assets/LocalClean.h"
#include "game/assets/ServerAssetManager.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/concert/data/MConcertMainChara.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/SubScene.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/server/DBConnect.h"
#include "game/story/StoryMaterials.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/title/LoadingScene.h"

namespace game {
namespace {

using Status = ServerAssetManager::RequestStatus;
using Labels = std::vector<std::string>;

// Downloads made before giving up. Tries 0, 1 and 2 each run one; if an update is still due when
// tries is 3, the time-out dialog leads to the title and the loop does not go on.
constexpr int MOST_TRIES = 3;
// Seconds for which a finished state stays on the screen before the flow moves on.
constexpr float PAUSE = 0.5f;

void AddFixedLabels(Labels& labels) {
  using namespace Address::Label;
  for (const char* label :
       {Init, HowToPlay, Mypage, LoginBonus, Item, QuestCommonBg, SpineMiniCharaBase, SpineMiniChara,
        SpineMiniCharaTex, Banner, TutorialStory, TutorialMiniChara, game::Address::Label::Tutorial, Card}) {
    labels.emplace_back(label);
  }
  // This label and the achievement one below depend on how far the tutorial has come, so a later
  // check can ask for more than an earlier one did.
  if (!game::Tutorial::SealAssistCard()) labels.emplace_back(Assist);
  for (const char* label : {LocalQuest, WorldMap, SpineFinaleCutin, SpineConcertCutin, StoryConWuAll,
                            SkillRoad, Gacha, Bgm, Bgm_ENS, Bgm_HMS, Address::Label::Se, SystemVoice}) {
    labels.emplace_back(label);
  }
  labels.push_back(ProgressMovie(1));
  labels.push_back(ProgressMovie(2));
  if (!game::Tutorial::SealBingoEvent()) labels.emplace_back(Achievement);
}

void AddCharacterLabels(Labels& labels) {
  for (const auto& [id, chara] : MasterData::Get()->mChara->GetAll()) {
    labels.push_back(Address::Label::OfWuID(Address::WuID(0, chara->chara_id, 0, 0, 0)));
  }
}

void AddQuestLabels(Labels& labels, int progress) {
  const MasterData& master = *MasterData::Get();
  labels.push_back(Address::Label::MainQuest("0"));
  for (const auto& [id, stage] : master.mMainQuest->GetAll()) {
    // A stage equal to the progress is included: with progress 5, main stage 5 is fetched and
    // stage 6 is not.
    if (stage->type != QuestType::Main || stage->stage_id > progress) continue;
    labels.push_back(Address::Label::MainQuest(stage->asset_id));
    for (const Row<MMainQuestArea::One>& area :
         master.mMainQuestArea->GetStageAreaList(stage->stage_id, false)) {
      // Areas without a concert carry an id of 0 or less, and an id with no row in the table is
      // passed over as well.
      if (area->concert_id <= 0) continue;
      const auto concert = master.mConcertMainChara->Get(area->concert_id);
      if (concert) labels.push_back(Address::Label::Concert(concert->asset));
    }
  }
  if (!UserData::Get()->config.enable_harmony_make) return;
  std::unordered_set<int> heard;
  // Goes through every area, whatever the progress. Areas may share a tune, so the set lets each
  // bgm id be looked up once.
  for (const auto& [id, area] : master.mMainQuestArea->GetAll()) {
    if (!heard.insert(area->bgm).second) continue;
    const auto music = master.mMainQuestBgm->Get(area->bgm);
    if (music) labels.push_back(Address::Label::HarmonyMake(music->hms_id));
  }
}

// Stories of the main quest open with its stages; all others may be opened at any time.
bool MayBeOpen(const MStorySubEventData::One& story, int progress) {
  if (story.event_id >= 1 || story.subEventType_ == StoryType::SYSTEM ||
      story.subEventType_ == StoryType::DEBUG) {
    return false;
  }
  // A main story with no opening area has nothing to wait for and counts as open.
  if (story.subEventType_ != StoryType::MAIN || story.openArea_ < 1) return true;
  const MasterData& master = *MasterData::Get();
  const Row<MMainQuestArea::One> area = master.mMainQuestArea->Get(story.openArea_);
  // A story whose area or stage is not in the tables is left out.
  const Row<MMainQuest::One> stage = area ? master.mMainQuest->Get(area->stage_id) : nullptr;
  if (!stage) return false;
  // A normal stage is compared with the progress, so an area of stage 4 is open at progress 5 but
  // not at 3. A hard stage has its own record in the user data.
  return stage->hard_base_stage < 1 ? area->stage_id <= progress
                                    : UserData::Get()->IsOpenHardStage(area->stage_id);
}

void AddMaterialLabels(Labels& labels, const MStoryMaterialData::One& material) {
  const int category = material.category_;
  const bool isLarge = category == MAT_CAT_VOICE || category == MAT_CAT_MOVIE;
  // With cache_clear set, voices and movies are left out of the full download.
  if (isLarge && UserData::Get()->config.cache_clear) return;
  // One material can add two labels: the general one here and, for a still, the one of its picture
  // below.
  if (std::string label = StoryMaterialLabel(material); !label.empty()) labels.push_back(std::move(label));
  if (category == MAT_CAT_STILL) labels.push_back(Address::StoryStill(Util::ParseInt(material.fileName_)));
  if (category == MAT_CAT_MINI_STILL) labels.push_back(material.fileName_);
}

void DropRepeated(Labels& labels) {
  std::unordered_set<std::string> seen;
  // insert reports false for a label already seen. The first of each stays and the order is kept,
  // so A, B, A becomes A, B.
  std::erase_if(labels, [&](const std::string& label) { return !seen.insert(label).second; });
}

}  // namespace

// --- Fetching ---

Step SubScene::DownloadAsset(std::string label, SimpleFunc OkFunc, bool check) {
  return DownloadAsset(Lines{std::move(label)}, std::move(OkFunc), check);
}

Step SubScene::DownloadAsset(Lines labels, SimpleFunc OkFunc, bool check) {
  ServerAssetManager* assets = ServerAssetManager::Get();
  co_await assets->CheckDownload(labels);
  // Nothing is missing, so the caller goes on at once and no dialog or window appears.
  if (assets->m_RequestStatus != Status::UPDATE) {
    OkFunc();
    co_return;
  }
  if (check) {
    bool accepted = false;
    co_await DownloadDialogStep(assets->DLRequestSize(), [&accepted] { accepted = true; });
    // A refusal ends the step without OkFunc; that is how the caller can tell.
    if (!accepted) co_return;
  }
  {
    // The inner block ends the window's life before OkFunc runs.
    const DownloadWindow window;
    for (int tries = 0; assets->m_RequestStatus == Status::UPDATE; ++tries) {
      if (tries == MOST_TRIES) co_await ConnectTimeOutDialogStep();
      if (tries > 0) co_await NextFrame();
      // Started beside this step and not awaited, so that the loop below can draw the progress in
      // each frame.
      StartRoutine(assets->Download());
      while (assets->m_RequestStatus != Status::FINISH) {
        window.Show(*assets);
        co_await NextFrame();
      }
      window.Show(*assets);
      co_await Seconds(PAUSE);
      // Sets the status again. If it is still UPDATE, something did not arrive and the loop makes
      // another try.
      co_await assets->CheckDownload(labels);
    }
  }
  OkFunc();
}

Step SubScene::DownloadAllAsset(SimpleFunc OkFunc, SimpleFunc NoUpdateFunc) {
  ServerAssetManager* assets = ServerAssetManager::Get();
  Root* root = Root::Get();
  root->SetConnectingEffect(true);
  co_await assets->CheckCatalog();
  // The order matters: the labels are read from the master tables and from the player's progress,
  // so both must be loaded before GetAllDownloadLabels.
  if (!MasterData::Get()->LoadComplete) {
    co_await MasterData::Get()->DownloadMasterData(std::make_shared<AssetTableSource>(),
                                                   [this] { return ConnectTimeOutDialogStep(); });
  }
  if (!UserData::Get()->m_IsLoadQuestList()) co_await GetQuestInfo();
  const auto labels = std::make_shared<Lines>();
  co_await GetAllDownloadLabels(labels);
  co_await assets->CheckDownload(*labels);
  root->SetConnectingEffect(false);
  if (assets->m_RequestStatus != Status::UPDATE) {
    NoUpdateFunc();
    co_return;
  }
  co_await NextFrame();
  bool accepted = false;
  co_await DownloadDialogStep(assets->DLRequestSize(), [&accepted] { accepted = true; });
  // Declining calls neither OkFunc nor NoUpdateFunc.
  if (!accepted) co_return;

  co_await LargeDownloadStep(*labels);
  OkFunc();
}

// Expects CheckDownload to have been run for these labels, since the loop starts from the status
// it left. If no update is due, the screen only shows a full bar and closes.
Step SubScene::LargeDownloadStep(Lines labels) {
  ServerAssetManager* assets = ServerAssetManager::Get();
  Root* root = Root::Get();
  if (!root->IsFade()) co_await root->TitleFadeOut();
  Ref<LoadingScene> screen = CreateSubScene<LoadingScene>();
  co_await screen->InitLargeLoading();
  for (int tries = 0; assets->m_RequestStatus == Status::UPDATE; ++tries) {
    if (tries == MOST_TRIES) co_await ConnectTimeOutDialogStep();
    if (tries > 0) co_await NextFrame();
    StartRoutine(assets->Download());
    while (assets->m_RequestStatus != Status::FINISH) {
      screen->UpdateLargeDownloading(assets->Progress());
      co_await NextFrame();
    }
    co_await assets->CheckDownload(labels);
  }
  screen->UpdateLargeDownloading(1);
  co_await Seconds(PAUSE);
  // Covers the screen before the loading scene is taken away, so the caller returns behind the
  // cover.
  co_await root->TitleFadeOut();
  ReleaseSubScene(screen);
}

Step SubScene::GetQuestInfo() {
  UserData::Get()->LoadQuestListDB(co_await Checked(DBConnect::Get()->GetQuestList()));
}

Step SubScene::GetAllDownloadLabels(std::shared_ptr<Lines> labels) {
  const int progress = UserData::Get()->GetProgressStage();
  AddFixedLabels(*labels);
  AddCharacterLabels(*labels);
  AddQuestLabels(*labels, progress);

  // What the stories need stands in one large table, which is only held for this.
  std::shared_ptr<MStoryMaterialData> materials;
  ReserveFuncGroup reserve;
  const auto loader = std::make_shared<SvrAssetManager>();
  // The callback writes to a local of this step, which therefore has to wait until the load is
  // over.
  reserve.Add(loader->ReserveLoadBinary("story_csv_material_all", [&materials](const std::string& bytes) {
    materials = MStoryMaterialData::CreateAll(bytes);
  }));
  // The reserved load is moved along by calling Check once a frame until nothing is left in the
  // group.
  while (reserve.Any()) {
    reserve.Check();
    co_await NextFrame();
  }
  loader->Release();
  // If the table did not arrive, the story labels are left out and the rest is still returned.
  if (materials) {
    std::unordered_set<int> stories;
    for (const auto& [id, story] : MasterData::Get()->mStorySubEventData->GetAll()) {
      // Gathering the open stories first lets the large table be read in a single pass.
      if (MayBeOpen(*story, progress)) stories.insert(story->subEventID_);
    }
    for (const auto& [id, material] : materials->GetAll()) {
      if (stories.contains(material->storyID_)) AddMaterialLabels(*labels, *material);
    }
  }
  // Runs last because the groups can name the same label, as when several stories use one
  // material.
  DropRepeated(*labels);
}

// --- The cache ---

Step SubScene::CacheClearAsset() {
  Root::Get()->SetConnectingEffect(false);
  Ref<LocalClean> window = CreateSubScene<LocalClean>();
  co_await window->InitSmallLoading();
  // The window is shared with the step that clears, which moves its bar.
  co_await ProcessCacheRemove(window);
  co_await Seconds(PAUSE);
  co_await Root::Get()->TitleFadeOut();
  ReleaseSubScene(window);
}

Step SubScene::ProcessCacheRemove(Ref<LocalClean> script) {
  // The list of bundles is taken once, before clearing starts, so the total on the bar stays the
  // same.
  return ProcessCacheRemove(std::move(script), assets::CachedBundles());
}

Step SubScene::ProcessCacheRemove(Ref<LocalClean> script, Lines bundles) {
  constexpr double SLICE = 0.05;  // seconds of work in a frame, so that the window keeps moving
  double begun = clock::RealSeconds();
  for (std::size_t i = 0; i < bundles.size(); ++i) {
    if (assets::ClearBundle(bundles[i])) {
      // The bar counts positions in the list: index 4 of 10 bundles shows 5 of 10. A bundle that
      // was not cleared does not move it, but the next cleared one counts it in.
      script->UpdateSmallDownloading(static_cast<float>(i + 1), static_cast<float>(bundles.size()));
    }
    // If each bundle took 0.02 seconds, the third would bring the time to 0.06 and end the slice.
    // The clock is read again after the frame, so the wait itself is not counted as work.
    if (clock::RealSeconds() - begun <= SLICE) continue;
    co_await NextFrame();
    begun = clock::RealSeconds();
  }
}

// --- Notes about titles ---

void SubScene::SendAchievement(const JSON2Object& json, bool hold) {
  Root::Get()->SendAchievement(json, hold);
}

void SubScene::ResetAchievemetHold() {
  Root::Get()->ResetAchievemetHold();
}

}  // namespace game
