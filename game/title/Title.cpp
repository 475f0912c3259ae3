/*
 * Carries the player from a cleared game to the request for the main load scene. OnStart wipes
 * what the last game left and starts Drive, which keeps a movie watcher running beside MainStep.
 * MainStep waits for the movie, shows the logos, signs in, and then loops on the player's tap
 * until the account may go on. SignInStep has to come before that loop, since it sets the server
 * address and the asset address from the loaded configuration. The tutorial step in UserData
 * decides whether a tap leads straight into the game or first through terms and names.
 */
#include "game/title/Title.h"

#include "engine/device/Device.h"
#include "game/assets/FileName.h"
#include "game/assets/MaterialData.h"
#include "game/assets/MovieSurveillance.h"
#include "game/assets/ServerAssetManager.h"
#include "game/assets/Sound.h"
#include "game/battle/HarmonyMake.h"
#include "game/figure/SpineControl.h"
#include "game/figure/VeldSpine.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/player/FreePracticeData.h"
#include "game/player/JumpData.h"
#include "game/player/LocalSave.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/publisher/AppsFlyerManager.h"
#include "game/publisher/FirebaseIF.h"
#include "game/publisher/ThirdPartyEventHandler.h"
#include "game/publisher/WebConfig.h"
#include "game/quest/map/LocalQuestTop.h"
#include "game/server/calls/NotifyCalls.h"
#include "game/story/select/StoryUnlock.h"
#include "game/title/ATTDialog.h"
#include "game/title/ConventionCheckDialog.h"
#include "game/title/NameEntry.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"
#include "game/util/DebugFlag.h"

namespace game {

using publisher::ProjectConfig;
using publisher::WebConfig;
using publisher::WebConfigSetting;

void Title::OnStart() {
  ResetGame();
  StartRoutine(Drive());
}

// Nothing of the last game may reach into the next one.
void Title::ResetGame() {
  Root* root = Root::Get();
  m_IsCreateUser = false;
  UpdateShowID();
  m_VersionText->SetText("Ver." + ProjectConfig::Version());
  root->SetSwipeActive(false);
  root->HideDownloadWindow();
  root->SetConnectingEffect(false);

  UserData* user = UserData::Get();
  user->Reset();
  Util::ResetLocalTime();
  TemporaryData::Get()->Reset();
  JumpData::CreateInstance();
  MasterData::Get()->Reset();
  Sound* sound = Sound::Get();
  sound->ReleaseAllVoice();
  ServerAssetManager::Get()->Reset();
  MaterialData::Get()->AllRelease();
  root->ResetAsset();
  SpineControl::Reset();
  HarmonyMake::Reset();
  VeldSpine::ResetAnimation();
  FreePracticeData::Get()->Reset();
  StoryUnlock::ResetKeepStatus();
  LocalQuestTop::s_SelectLocalPlace = 0;

  constexpr int NO_FILE = 1;
  // A result of 1 means that there was no configuration to load, so the current values are written
  // out at once. The volumes below are read from user->config and therefore have to wait for both
  // the Reset and this load.
  if (LocalSave::LoadConfig() == NO_FILE) LocalSave::SaveConfig();
  sound->SetVolumeBgm(static_cast<float>(user->config.bgm_volume));
  sound->SetVolumeSe(static_cast<float>(user->config.se_volume));
  sound->SetVolumeVoice(static_cast<float>(user->config.voice_volume));
  MasterData::Get()->LoadResourceCsv();
}

Step Title::Drive() {
  // The watcher lives in this coroutine and the watch routine works on it, so the routine has to
  // be stopped before Drive ends.
  MovieSurveillance watcher;
  Routine watch = StartRoutine(watcher.MovieSurveillanceUpdate(m_TitleMovie));
  co_await MainStep();
  watcher.End();
  watch.Stop();
}

Step Title::MainStep() {
  Root* root = Root::Get();
  UserData* user = UserData::Get();
  Sound* sound = Sound::Get();

  // Raised before PrepareMovie starts. Raised afterwards, it could overwrite an answer that had
  // already come, and the wait below would never end.
  m_IsMovieAwaited = true;
  StartRoutine(PrepareMovie());
  UIHelper::LoadEnebleCharArray();
  for (const char* effect : {Sound::Se::TAB, Sound::Se::CATEGORY_OK, Sound::Se::CHOICE, Sound::Se::CANCEL,
                             Sound::Se::MENU, Sound::Se::CURSOR}) {
    sound->LoadSeRes(effect);
  }
  StartRoutine(LoadMusic());
  co_await Until([this] { return device::Facts().splashShown && !m_IsMovieAwaited; });

  // A player who was sent back to the title sees no logos. The flag is cleared after the choice,
  // so it counts for one visit.
  if (user->isGoToTitle_) {
    m_TitleMovie->SetSpeed(1);
    co_await root->FadeIn();
  } else {
    co_await LogoStep();
  }
  user->isGoToTitle_ = false;
  sound->StopBgm();
  sound->PlayBgm(Sound::Address::TITLE);
  m_UICanvasObj->SetActive(true);
  co_await root->FadeIn();
  root->SetSwipeActive(true);
  co_await SignInStep();

  // ResetGame leaves this flag alone, so the call is heard once in the life of this object.
  if (!m_IsPlayedTitleCall) {
    m_IsPlayedTitleCall = true;
    LoadTitleCall();
    sound->PlayVoice(m_TitleCallVoiceID);
  }
  // The loop ends for a player who is past the name entry or has just finished it. The other ways
  // lead back to the tap.
  for (;;) {
    co_await TitleStep();
    if (!Tutorial::SealCheckSuspicion()) {
      co_await CheckSuspicionLevel();
      // The level is read again after the dialog. At 0 or 1 the player goes on; at 2 or more the
      // next tap asks the server anew.
      if (user->m_SuspicionLevel > 1) continue;
    }
    root->SetConnectingEffect(true);
    co_await SetNotifyTokenStep();
    if (user->m_TutorialStep != Tutorial::Step::NAME_ENTRY) break;

    root->SetConnectingEffect(false);
    co_await ConventionCheckDlg();
    if (!m_bAccepted) continue;
    const bool isNamed = co_await NameEntryStep();
    if (isNamed) break;
    // Without names the player goes through the whole sign-in again before the next tap counts.
    co_await SignInStep();
  }
  sound->PlayVoice(m_StartCallVoiceID);
  if (user->m_TutorialStep == Tutorial::Step::DL_CHECK) co_await Tutorial_RecordNext();

  if (!root->IsFade()) co_await root->FadeOut();
  // Sign-in has filled UserData again since ResetGame, so these stores are emptied once more
  // before the next scene.
  user->Reset();
  MasterData::Get()->Reset();
  FreePracticeData::Get()->Reset();
  RequestScene(Scene::MAIN_LOAD);
}

Step Title::SignInStep() {
  Root::Get()->SetConnectingEffect(true);  // the service check takes it away
  co_await publisher::WebConfigHelper::LoadWebConfig();
  const WebConfig& config = WebConfigSetting::Current();
  const std::string version = ProjectConfig::Version();
  ConstData::SetServer(config.OstrelWebServer);
  // Slashes at the end are cut off so that exactly one stands before the version: "assets//" with
  // version "1.2.0" becomes "assets/1.2.0".
  std::string assets = config.BundleUrl;
  while (assets.ends_with('/')) assets.pop_back();
  AssetPath::SetBaseURL(assets + "/" + version);
  if (config.UseReporter) {
    m_VersionText->SetText(Format("Ver.{0}({1})", version, ProjectConfig::Instance()->BuildNumber));
  }
  DebugFlag::TitleReset();
  DebugSetUp();
  co_await GetServiceInfo();
  // The tracking question comes before the first-launch event and the login, so the player has
  // been asked by the time either is reported.
  co_await ATTDialogStep();
  co_await NextFrame();
  ThirdPartyEventHandler::FirstLaunchAfterInstall();
  co_await LoginStep();
}

// Tells the server how push messages reach this device. A device that cannot get any plays all the same.
Step Title::SetNotifyTokenStep() {
  if (!FirebaseIF::registrationToken) {
    Util::Err("there is no push token yet");
    co_await FirebaseIF::GetTokenAsync();
  }
  // Tested a second time because the request above can end without a token. Past this point the
  // token may be dereferenced.
  if (!FirebaseIF::registrationToken) {
    Util::Err("there is no push token");
    co_return;
  }
  co_await Checked(DBConnect::Get()->SetNotifyToken({*FirebaseIF::registrationToken}));
}

Step Title::ATTDialogStep() {
  // The question is put only while the platform has no answer on record and the SDK has not been
  // started.
  if (AppsFlyerManager::isStartedSDK() || !AppsFlyerManager::isATTNotDetermined()) co_return;
  Ref<ATTDialog> dialog = CreateSubScene<ATTDialog>();
  dialog->SetDetailURL(m_ATTDetailURL);
  co_await DriveSubScene(dialog);
}

// --- A new player ---

Step Title::ConventionCheckDlg() {
  m_TitleMovie->Pause();
  Ref<ConventionCheckDialog> dialog = CreateSubScene<ConventionCheckDialog>();
  co_await dialog->Drive();
  m_TitleMovie->Play();
  // Read before the release, because the dialog must not be touched after it. NameEntryStep keeps
  // the same order.
  m_bAccepted = dialog->bAccepted;
  ReleaseSubScene(dialog);
}

StepOf<bool> Title::NameEntryStep() {
  Ref<NameEntry> window = CreateSubScene<NameEntry>();
  co_await window->Drive();
  const bool isNamed = window->m_Result == NameEntry::Result::CHANGE;
  ReleaseSubScene(window);
  co_return isNamed;
}

ENGINE_COMPONENT(Title);

}  // namespace game
