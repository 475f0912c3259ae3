/*
 * Brings assets and master tables up to date and then chooses the next scene. MainStep runs as one
 * routine in a fixed order: leftovers of older builds, catalogue, master tables and, for players
 * far enough in the tutorial, the asset download. The asset manager made in SetUp serves the
 * catalogue check, the size shown to the player and the download loop alike. Steps that open a
 * window switch the connecting effect off first, and the screen is faded out again before the
 * routine goes on or leaves.
 */
#include "game/title/MainLoad.h"

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "game/assets/AssetTableSource.h"
#include "game/assets/LocalClean.h"
#include "game/assets/SvrAssetManager.h"
#include "game/figure/SpineControl.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/publisher/ThirdPartyEventHandler.h"
#include "game/server/DBConnect.h"
#include "game/title/LoadingScene.h"
#include "game/title/TutorialOutlineScene.h"
#include "game/ui/NormalDialog.h"
#include "game/ui/SimpleDialog.h"
#include "game/util/GameFiles.h"
#include "game/util/Texts.h"

namespace game {
namespace {

using Status = SvrAssetManager::RequestStatus;

// Seconds a finished gauge stays in view before the screen fades.
constexpr float PAUSE = 0.5f;
constexpr int FIRST_STEP_WITH_ASSETS = 311;  // the opening stories need none

ConstText::DialogText Question(const std::string& title, const std::string& text) {
  return {title, std::string_view(text)};
}

}  // namespace

void MainLoad::SetUp() {
  m_SvrAssetMgr = std::make_shared<SvrAssetManager>();
}

void MainLoad::OnStart() {
  StartRoutine(MainStep());
}

void MainLoad::Release() {
  SceneBase::Release();
  m_SvrAssetMgr->Release();
}

Step MainLoad::MainStep() {
  Root* root = Root::Get();
  UserData* user = UserData::Get();
  SpineControl::Reset();
  MasterData::Get()->Reset();
  // Comes before the catalogue and download checks, so that bundles removed here are already gone
  // when the manager works out what is needed.
  co_await CheckOldAssetVersion();
  root->SetConnectingEffect(true);
  co_await m_SvrAssetMgr->CheckCatalog();
  co_await MasterData::Get()->DownloadMasterData(std::make_shared<AssetTableSource>(),
                                                 [this] { return ConnectTimeOutDialogStep(); });
  // At step 310 the player goes straight to MAIN with no asset download; from 311 on the routine
  // continues below.
  if (user->m_TutorialStep < FIRST_STEP_WITH_ASSETS) {
    co_await GetTutorialUserInfo();
    root->SetConnectingEffect(false);
    RequestScene(Scene::MAIN);
    co_return;
  }

  // SetCacheList is asked first so that the cleaning window does not open when there are no story
  // bundles to remove.
  if (user->config.cache_clear && SetCacheList()) co_await LocalClean(false);
  const bool accepted = co_await DownloadResource();
  // Only a refusal gives false; having nothing to download counts as accepted. The dialog has left
  // the screen lit, so it is faded out before the title returns.
  if (!accepted) {
    co_await root->FadeOut();
    RequestScene(Scene::TITLE);
    co_return;
  }
  // Recorded only once the download is behind the player. The next check reads the step afresh, so
  // a change made here counts there.
  if (user->m_TutorialStep == Tutorial::Step::OP_AFTER_DL) {
    co_await Tutorial_RecordNext();
  }
  if (user->m_TutorialStep == Tutorial::Step::HOME_FIRST && !Tutorial::SealTutorialSkip()) {
    co_await OfferTutorialSkip();
  }
  co_await SpineControl::InitLoad();
  RequestScene(Scene::INIT);
}

Step MainLoad::OfferTutorialSkip() {
  Root* root = Root::Get();
  const MUtility& texts = MasterData::Texts();
  root->SetConnectingEffect(false);
  co_await root->FadeIn();
  // The second question is asked only after a yes to the first, and a no to either leaves the
  // tutorial as it is.
  if (co_await WantsToSkip(Question(texts.common_confirmation(), texts.skip_op2())) &&
      co_await WantsToSkip(Question(texts.common_confirmation_re(), texts.skip_op2_re()))) {
    co_await DriveSubScene<TutorialOutlineScene>();
    // The outline is shown to its end before the server hears of the skip, and the server's reply
    // then sets the tutorial step.
    UserData::Get()->LoadTutorialMainStepDB(
        co_await Checked(Connecting(DBConnect::Get()->SkipTutorial(Tutorial::SkipType::SKIP_B))));
    ThirdPartyEventHandler::SkipTutorial();
  }
  // Both answers meet here, so MainStep goes on with a dark screen and the connecting effect on,
  // whatever was chosen.
  co_await root->FadeOut();
  root->SetConnectingEffect(true);
}

// Who has just agreed to downloads with the golden button must not skip the guide by habit.
StepOf<bool> MainLoad::WantsToSkip(ConstText::DialogText question) {
  PlaySe(Se::OPEN);
  Ref<SimpleDialog> dialog = CreateSubScene<SimpleDialog>();
  dialog->SetType(SimpleDialog::DialogType::CHECK);
  dialog->SetText(question);
  dialog->SetYesNoBtnText(STR_TABLE::SYS_TXT_YES(), STR_TABLE::SYS_TXT_NO());
  dialog->isNoGolden = true;
  co_await dialog->Drive();
  // The answer is read before the dialog is released, and anything but OK counts as no.
  const bool isYes = dialog->result == SimpleDialog::Result::OK;
  ReleaseSubScene(dialog);
  co_return isYes;
}

Step MainLoad::GetTutorialUserInfo() {
  UserData* user = UserData::Get();
  // The requests run one after the other, each reply being stored before the next call goes out.
  user->LoadHomeInfoTutorialDB(co_await Checked(DBConnect::Get()->GetHomeInfo()));
  user->LoadStoryDB(co_await Checked(DBConnect::Get()->GetStoryList()));
}

// --- Downloads ---

StepOf<bool> MainLoad::DownloadResource() {
  constexpr int MOST_TRIES = 3;
  Root* root = Root::Get();
  const std::vector<std::string> labels = UserData::Get()->DownloadLabels();
  co_await m_SvrAssetMgr->CheckDownload(labels);
  // CheckDownload has just renewed the status. If nothing is wanted, this returns with the screen
  // still dark and no dialog shown.
  if (m_SvrAssetMgr->m_RequestStatus() != Status::UPDATE) co_return true;

  root->SetConnectingEffect(false);
  co_await root->FadeIn();
  bool accepted = false;
  // The callback writes to a local variable, which holds because this routine waits until the
  // dialog step is over.
  co_await DownloadDialogStep(m_SvrAssetMgr->DLRequestSize(), [&accepted] { accepted = true; });
  if (!accepted) co_return false;

  co_await root->TitleFadeOut();
  Ref<LoadingScene> screen = CreateSubScene<LoadingScene>();
  co_await screen->InitLargeLoading();
  // Each pass downloads and then checks again, and the loop ends when the check no longer asks for
  // an update. Passes 0, 1 and 2 start at once; before pass 3 the timeout dialog comes up.
  for (int tries = 0; m_SvrAssetMgr->m_RequestStatus() == Status::UPDATE; ++tries) {
    if (tries == MOST_TRIES) co_await ConnectTimeOutDialogStep();
    // Started as a routine of its own rather than awaited, so that the loop below can draw the
    // progress meanwhile.
    StartRoutine(m_SvrAssetMgr->Download());
    while (m_SvrAssetMgr->m_RequestStatus() != Status::FINISH) {
      screen->UpdateLargeDownloading(m_SvrAssetMgr->Progress());
      co_await NextFrame();
    }
    // The last progress drawn may lie below 1, since the loop stops as soon as the status changes.
    screen->UpdateLargeDownloading(1);
    co_await m_SvrAssetMgr->CheckDownload(labels);
  }
  co_await Seconds(PAUSE);
  co_await root->FadeOut();
  ReleaseSubScene(screen);
  root->SetConnectingEffect(true);
  co_return true;
}

Step MainLoad::DownloadDialogStep(std::int64_t size, SimpleFunc OkFunc) {
  // A size exactly at the limit is already given in GB.
  const bool large = size >= ConstData::G_BYTE_LOAD;
  const std::string amount = large ? Format("合計 {0} GB 的", Util::DownloadGigaSizeString(size))
                                   : Format("合計 {0} MB 的", Util::DownloadSizeString(size));
  PlaySe(Se::OPEN);
  Ref<NormalDialog> dialog = CreateSubScene<NormalDialog>();
  dialog->DialogType = NormalDialog::TYPE::CHECK;
  dialog->Heading = "下載確認";
  dialog->Content = amount + "\n資料需要下載\n是否同意？";
  dialog->isBlurActive = false;  // nothing but the ground lies behind
  co_await dialog->Drive();
  // The callback runs only on a clear yes; any other way out leaves the caller's flag false.
  if (dialog->LastPressState == PRESS_STATE::DECISION) OkFunc();
  ReleaseSubScene(dialog);
}

// --- What earlier builds and settings leave behind ---

Step MainLoad::CheckOldAssetVersion() {
  // The mark is there once this check has run to its end, so the question comes up at most once
  // for it.
  if (Util::LoadGameFile(Util::CURRENT_BUILD_MARK)) co_return;
  // With no bundles in the cache there is nothing to ask, but the mark is still written below.
  if (!assets::CachedBundles().empty()) {
    Root::Get()->SetConnectingEffect(false);
    co_await Root::Get()->FadeIn();
    co_await DialogStep(Question(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::CACHE_CLEAR_OLD_VERSION()));
    co_await LocalClean(true);
  }
  // Only the presence of the mark is tested above, so its sixteen random bytes are not compared
  // with anything.
  std::string mark(16, '\0');
  for (char& sign : mark) sign = static_cast<char>(random::Between(-128, 127));
  // Saved last: if the game is closed during the cleaning, the next start asks again.
  Util::SaveGameFile(Util::CURRENT_BUILD_MARK, mark);
}

bool MainLoad::IsStoryCache(const std::string& folder) {
  // A result of 0 means the name begins with the prefix: "story_voice_12" gives 0, while
  // "my_story_voice_12" gives 3 and does not count.
  return folder.rfind("story_voice_") == 0 || folder.rfind("story_movie_") == 0;
}

// Changes nothing despite its name; it only tells whether at least one story bundle is cached.
bool MainLoad::SetCacheList() {
  return std::ranges::any_of(assets::CachedBundles(), IsStoryCache);
}

Step MainLoad::LocalClean(bool removeAllFiles) {
  Root::Get()->SetConnectingEffect(false);
  // The qualified name is needed because inside this class plain LocalClean means this very
  // method.
  Ref<game::LocalClean> window = CreateSubScene<game::LocalClean>();
  co_await window->InitSmallLoading();
  std::vector<std::string> bundles = assets::CachedBundles();
  // The list holds what is to be removed, so dropping a name from it keeps that bundle.
  if (!removeAllFiles) std::erase_if(bundles, [](const std::string& name) { return !IsStoryCache(name); });
  co_await window->ProcessCacheRemove(window, bundles);
  co_await Seconds(PAUSE);
  co_await Root::Get()->FadeOut();
  ReleaseSubScene(window);
  // The asset manager is reset only after the removal is done. The screen is left dark and the
  // connecting effect off for the caller.
  ServerAssetManager::Get()->Reset();
}

ENGINE_COMPONENT(MainLoad);

}  // namespace game
