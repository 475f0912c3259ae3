/*
 * Starts the game and keeps the shared services from one scene to the next. OnCreated publishes
 * the root, binds the windows, makes the services and loads the account, in that order; OnStart
 * then asks for the title scene. The nested Calls object is the way back for code below the
 * screens: it registers itself for three interfaces and passes their requests on, mostly to the
 * root or the current scene. ResetAsset releases what the loaders hold but keeps the loaders
 * themselves for further use.
 */
#include "game/frame/Root.h"

#include "engine/device/Services.h"
#include "engine/host/Host.h"
#include "engine/scene/Description.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "game/assets/DownloadScreens.h"
#include "game/assets/FilmScreens.h"
#include "game/assets/ServerAssetManager.h"
#include "game/assets/SvrAssetManager.h"
#include "game/frame/Common.h"
#include "game/frame/SceneBase.h"
#include "game/frame/WebPages.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Account.h"
#include "game/player/JumpData.h"
#include "game/player/ScreenCalls.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/publisher/FirebaseIF.h"
#include "game/publisher/GameServices.h"
#include "game/publisher/ThirdPartyEventHandler.h"
#include "game/server/DBConnect.h"
#include "game/util/Clocks.h"
#include "game/util/Objects.h"
#include "game/util/Util.h"

namespace game {
namespace {

// Turns a call that answers through a callback into a step that can be awaited. The optional stays
// empty until the answer comes, which tells a refusal from no answer yet; without an answer the
// step waits on. The shared pointer keeps the slot alive even for an answer that arrives after the
// step is gone.
StepOf<bool> AskStore(void (*ask)(services::FlagAnswer)) {
  const auto answer = std::make_shared<std::optional<bool>>();
  ask([answer](bool succeeded) { *answer = succeeded; });
  co_await Until([answer] { return answer->has_value(); });
  co_return answer->value();
}

}  // namespace

// Registers itself in its constructor and clears all three entries in its destructor. Only one
// should exist at a time, as the end of an older one would also wipe the entries of a newer.
class Root::Calls : public ScreenCalls, public DownloadScreens, public FilmScreens {
 public:
  Calls() {
    ScreenCalls::Set(this);
    DownloadScreens::Set(this);
    FilmScreens::Set(this);
  }
  ~Calls() override {
    ScreenCalls::Set(nullptr);
    DownloadScreens::Set(nullptr);
    FilmScreens::Set(nullptr);
  }

  Step ConnectTimeOutDialogStep() override { return SceneBase::m_CurrentScene->ConnectTimeOutDialogStep(); }
  Step ConnectErrorDialogStep() override { return SceneBase::m_CurrentScene->ConnectErrorDialogStep(); }
  Step NotEnoughCapacityDialogStep() override {
    return SceneBase::m_CurrentScene->NotEnoughCapacityDialogStep();
  }
  void UpdateDownloadWindow(const IF_Downloader& dlMgr) override { Root::Get()->UpdateDownloadWindow(dlMgr); }
  // Unlike the calls around it, this one allows for a root that is gone, as a download may end
  // later.
  void HideDownloadWindow() override {
    if (Root* root = Root::Get()) root->HideDownloadWindow();
  }
  Component& LastingObject() override { return *Root::Get(); }

  Step FadeIn(float seconds) override { return Root::Get()->FadeIn(seconds); }
  Step TitleFadeOut(float seconds) override { return Root::Get()->TitleFadeOut(seconds); }
  engine::StepOf<bool> YesNoDialogStep(std::string title, std::string text) override {
    // Stays false when the player answers no. The callback may hold a reference, as this step is
    // suspended, with its locals alive, until the dialog ends.
    bool isYes = false;
    co_await SceneBase::m_CurrentScene->DialogStepYesNo(
        ConstText::DialogText(title, text), [&isYes] { isYes = true; }, STR_TABLE::SYS_TXT_YES(),
        STR_TABLE::SYS_TXT_NO());
    co_return isYes;
  }
  void ShowWaiting(bool isOn) override { SetConnectingEffect(isOn); }
  void ApplicationQuit() override { Util::ApplicationQuit(); }

  Step TitleBackDialogStep(ConstText::DialogText text) override {
    return SceneBase::m_CurrentScene->TitleBackDialogStep(std::move(text));
  }
  void SetConnectingEffect(bool on) override { Root::Get()->SetConnectingEffect(on); }
  void UpdateStamina() override { SceneBase::m_CurrentScene->UpdateStamina(); }
  Step RequestReview() override {
    // The window is launched only after the request has succeeded. Either failure is just logged
    // and the step ends normally, so the caller learns nothing of it.
    if (!co_await AskStore(&services::RequestReview)) {
      Util::Err("the store refused to ask for a review");
    } else if (!co_await AskStore(&services::LaunchReview)) {
      Util::Err("the store's window for a review did not open");
    }
  }
  void MissionClear(int id) override { ThirdPartyEventHandler::MissionClear(id); }
  void LocalQuest(int stage) override { ThirdPartyEventHandler::LocalQuest(stage); }
};

void Root::Describe(Description& description) {
  description.Field("tapEffect", &Root::r_TapEffectObj);
  // Goes through a getter and a setter because the flag lives in CallState and not in the root.
  description.Field("allConnectError", &Root::AllConnectError, &Root::SetAllConnectError);
  description.Field("allFileSizeError", &Root::m_AllFileSizeErrorFlag);
  description.Field("allDLMovieError", &Root::m_AllDLMovieErrorFlag);
}

Root::Root() = default;
// Defined here, where Calls is complete: the header only declares it, and a unique_ptr needs the
// full type to delete it.
Root::~Root() = default;

void Root::RootBoot() {
  Util::LoadLevel(Scene::ROOT);
}

void Root::ActiveFacebook() {
  services::CountEvent("social", "activate_app");
}

void Root::OnCreated() {
  ActiveFacebook();
  root_ = this;
  BindWindows();
  CreateServices();
  // Loading the title replaces the running scene; without this the root would go with it.
  Util::DontDestroyOnLoad(GetNode());
  LoadAccount();
  FirebaseIF::OnBootInit();
  GooglePlayGameIF::OnBoot();
  SignInWithAppleIF::AwakeInit(*GetNode());
  pointer::SetMultiTouch(false);
}

void Root::BindWindows() {
  m_SwipeCamera = Need<Camera>("SwipeCamera");
  m_TapEffectLayer = Need("TapEffect");
  // Needs the layer bound above. The flag starts as true, so this first call also clears whatever
  // effects the layer holds.
  SetSwipeActive(false);

  const Ref<Node> canvas = Need("UICanvas");
  m_FadeObj = canvas->Need("Fade");
  m_FadeImage = m_FadeObj->Get<Image>();
  m_LoadingObj = canvas->Need("Loading");
  m_LoadingCanvasGroup = m_LoadingObj->Get<CanvasGroup>();
  m_FadeLoadingObj = m_LoadingObj->Need("Load");
  m_WipeObj = canvas->Need("Wipe");
  m_WipeAnim = m_WipeObj->Get<Animator>();
  ConnectingWaitEffect = canvas->Need("LoadEffectConnect");
  ConnectingCircleAnim = ConnectingWaitEffect->Need<Animator>("Mask/ShortLoad");
  m_LoadingSmall = LoadingSmallWindow(canvas->Need("loading_short"));
  m_AchievementAnim = canvas->Need<Animator>("Toaster");
  m_AchievementText = canvas->Need<Label>("Toaster/parts_var9_banabase/Text");
  m_FpsFrameObj = canvas->Need("Debug/Fps");
  m_FpsText = m_FpsFrameObj->Need<Label>("Text");
  m_SoundListObj = canvas->Need("Debug/SoundList");
  m_SoundListText = m_SoundListObj->Need<Label>("Text");

  m_FadeObj->SetActive(true);  // the first scene begins covered
  m_FadeLoadingObj->SetActive(true);
  for (const Ref<Node>& window :
       {m_LoadingObj, m_WipeObj, ConnectingWaitEffect, m_FpsFrameObj, m_SoundListObj}) {
    window->SetActive(false);
  }
}

// Later ones lean on those before them.
void Root::CreateServices() {
  MasterData::CreateInstance();
  UserData::CreateInstance();
  ServerAssetManager::Create();
  // Takes addresses, since a list of the pointers themselves would hold copies and the members
  // would stay null.
  for (auto* loader : {&m_RootSvrAssetMgr, &m_CardSvrAssetMgr, &m_QuestSvrAssetMgr, &m_HomeSvrAssetMgr,
                       &m_GachaSvrAssetMgr, &m_ShopIconSvrAssetMgr, &m_SpineSvrAssetMgr}) {
    *loader = std::make_shared<SvrAssetManager>();
  }
  DBConnect::Create();
  JumpData::CreateInstance();
  TemporaryData::CreateInstance();
  m_Calls = std::make_unique<Calls>();
}

void Root::LoadAccount() {
  // The qualifier matters: without it the member would call itself without end.
  game::LoadAccount();
}

void Root::OnStart() {
  ResetSafeArea();
  Util::LoadLevel(Scene::TITLE);
}

void Root::OnUpdate() {
  UpdateAchievemet();
}

void Root::OnAfterFrame() {
  Util::CountFrame();
  CheckLateReply();
  UpdateTapEffect();
  m_Reserve.Check();
  UpdateDebugPanels();
}

void Root::OnPaused(bool paused) {
  if (!paused) ActiveFacebook();
}

void Root::ResetAsset() {
  for (const auto& loader : {m_RootSvrAssetMgr, m_CardSvrAssetMgr, m_QuestSvrAssetMgr, m_HomeSvrAssetMgr,
                             m_GachaSvrAssetMgr, m_ShopIconSvrAssetMgr}) {
    loader->Release();
  }
  m_Reserve.RemoveAll();
  m_SpineSvrAssetMgr->Release();
  ServerAssetManager::Get()->RemoveAllMovie();
}

void Root::Release() {
  ResetAsset();
  FirebaseIF::OnDestroy();
}

ENGINE_COMPONENT(Root);

}  // namespace game
