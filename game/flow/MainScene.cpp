/*
 * Drives the player from screen to screen. Drive plays the step in step_ again and again; a screen
 * ends with a status number, and ChangeCommonScene turns that into the request for the next round.
 * Main screens go through CreateNextScene and ShowNextScene, which let the new one slide in while
 * the last slides out, with m_PrevScene and m_CurrentSubScene holding the two. Gifts, the
 * character list, settings and the debug menu run as separate sub-scenes outside that pair.
 * Header, footer and camera depth are shared through m_Common, which must exist before Drive
 * starts.
 */
#include <chrono>
#include <thread>

#include "game/assets/Sound.h"
#include "game/character/profile/CharaListTest.h"
#include "game/deck/hub/CardDeckMenu.h"
#include "game/frame/Common.h"
#include "game/frame/Main.h"
#include "game/frame/QuestData.h"
#include "game/frame/Root.h"
#include "game/gacha/Gacha3.h"
#include "game/home/MyPageSettingWindow.h"
#include "game/home/Mypage.h"
#include "game/home/data/MypageBanner.h"
#include "game/master/MasterData.h"
#include "game/menu/MenuTop.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/present/Gift.h"
#include "game/publisher/ThirdPartyEventHandler.h"
#include "game/quest/map/QuestSelect.h"
#include "game/shop/top/ShopTop.h"
#include "game/story/select/StorySelect.h"
#include "game/ui/SafeAreaProc.h"
#include "game/util/ConstData.h"

namespace game {

constexpr float FIRST_DEPTH = 11;  // of the cameras of a screen beside the footer

void Main::SetUp() {
  m_CommonCamera = Need<Camera>("Camera/CommonCamera");
  m_CommonObj = m_CommonRect = Need("CommonCanvas/Rect");
  safeArea_ = Find<SafeAreaProc>("CommonCanvas");
  ThirdPartyEventHandler::EnterGame();
}

void Main::OnStart() {
  // Must come before Drive, whose steps use m_Common without checking it.
  CreateCommon();
  StartRoutine(Drive());
}

void Main::CreateCommon() {
  m_Common = std::make_unique<Common>(m_CommonRect);
  m_Common->SetSceneName("", true);
  m_Common->InitSelect();
  m_Common->CommonCanvasGroup = Find<CanvasGroup>("CommonCanvas");
  m_Common->SetUpdate(true);
  m_Common->GageUpdate(true);
  m_Common->UpdateUserData();
}

void Main::Release() {
  SceneBase::Release();
  SubScene::RemoveSubScene(m_PrevScene);
  SubScene::RemoveSubScene(m_CurrentSubScene);
}

engine::Step Main::Drive() {
  InitStep();
  if (UserData::Get()->m_TutorialStep < Tutorial::Step::END) {
    // An unfinished tutorial gets the first word on where to begin. If it does not go on, the loop
    // below never starts.
    const bool goesOn = co_await ResumeTutorial();
    if (!goesOn) co_return;
  }
  for (;;) {
    // Cleared before the step and not after it, because the step itself usually asks for the next
    // one at its end. If nobody asks, step_ stays and the same screen is built anew.
    isChangeStep_ = false;
    co_await StepRoutine(step_);
    if (m_IsChangeScene()) co_return;
    // Gives the frame back even when a step has nothing to do, as with NEWS and USER; otherwise
    // the loop would spin without end inside one frame.
    co_await NextFrame();
  }
}

// --- Steps ---

void Main::RequestStep(Step step) {
  pre_step_ = step_;
  step_ = step;
  isChangeStep_ = true;
}

void Main::InitStep() {
  step_ = pre_step_ = Step::MYPAGE;
}

engine::Step Main::StepRoutine(Step step) {
  switch (step) {
    case Step::MYPAGE:
      return MyPageStep();
    case Step::STORY_SELECT:
      return StorySelectStep();
    case Step::DECK:
      return DeckStep();
    case Step::GACHA:
      return GachaStep();
    case Step::MENU:
      return MenuStep();
    case Step::MISSION:
      return MissionStep();
    case Step::GIFT:
      return GiftStep();
    case Step::CHARA:
      return CharaListStep();
    case Step::QUEST:
      return QuestStep();
    case Step::DEBUG:
      return DebugStep();
    case Step::MYPAGESETTING:
      return MypagesettingStep();
    case Step::SHOPTOP:
      return ShopStepTop();
    case Step::NEWS:
    case Step::USER:
      break;
  }
  return {};
}

// Takes the status with which a screen ended. Numbers without a case go to OnNext, as does
// JUMP_DEBUG outside debug mode.
void Main::ChangeCommonScene(int scene_val) {
  using Status = Common::Status;
  switch (scene_val) {
    case Status::JUMP_STORY:
      return OnStorySelect();
    case Status::JUMP_CARD:
      return OnDeckOpen();
    case Status::JUMP_GACHA:
      return OnCardGacha();
    case Status::JUMP_MENU:
      return OnMenu();
    case Status::JUMP_MISSION:
      return OnMissionOpen();
    case Status::JUMP_PRESENTBOX:
      return OnGiftOpen();
    case Status::JUMP_NEWS:
      return;  // the same screen again
    case Status::JUMP_CHARA:
      return OnCharaListOpen();
    case Status::JUMP_QUEST:
      return OnQuest();
    case Status::JUMP_DEBUG:
      return ConstData::AppMode_DebugOn() ? OnDebugOpen() : OnNext();
    case Status::JUMP_MYPAGESETTING:
      return OnMypagesetting();
    case Status::JUMP_SHOPTOP:
      return OnShopTop();
    default:
      return OnNext();
  }
}

void Main::ChangeCommonScene(int scene_val, const std::vector<int>& skips) {
  if (std::ranges::find(skips, scene_val) == skips.end()) ChangeCommonScene(scene_val);
}

void Main::OnCardGachaOpen(int targetGachaID) {
  // Kept until ShowNextScene hands it to the next screen; values below 1 mean no particular gacha.
  targetGachaID_ = targetGachaID;
  RequestStep(Step::GACHA);
}

namespace {

// Kinds of home banners, by where they lead.
constexpr int BANNER_GACHA = 1, BANNER_SHOP = 7, BANNER_SHOP_TAB = 9;

// What the tapped banner says about its target; none when it is unknown. The banner is served with that.
std::optional<int> TakeBanner(records::MyPageBannerMove& move) {
  const auto& banners = MasterData::Get()->mMypageBanner;
  // Looked up before Init, since the search needs the banner id in the record. A missing list or
  // an unknown id gives no row, and the record is reset all the same.
  const Row<MypageBanner::One> banner = banners ? banners->Get(move.MypageBannerId) : nullptr;
  move.Init();
  if (!banner) return {};
  return Util::ParseInt(banner->val);
}

}  // namespace

void Main::OnCardGacha() {
  records::MyPageBannerMove& move = UserData::Get()->mMyPageBannerMove;
  // The type is tested first, so a banner of another kind is not used up for a number that means
  // something else. 0 opens the gacha screen without a target.
  const int gacha = move.type == BANNER_GACHA ? TakeBanner(move).value_or(0) : 0;
  move.type = 0;
  OnCardGachaOpen(gacha);
}

void Main::OnShopTop() {
  JumpData::bannerParamInit();
  records::MyPageBannerMove& move = UserData::Get()->mMyPageBannerMove;
  if (move.type == BANNER_SHOP || move.type == BANNER_SHOP_TAB) {
    if (const std::optional<int> tab = TakeBanner(move)) {
      // Tabs 2 to 5 are taken as they are, anything else becomes 1: 4 stays 4, 7 turns into 1.
      // Without a number from the banner, the value left by bannerParamInit stands.
      JumpData::Get()->banner_jump_param = *tab >= 2 && *tab <= 5 ? *tab : 1;
    }
  }
  move.type = 0;
  RequestStep(Step::SHOPTOP);
}

engine::Step Main::MyPageStep() {
  return CreateNextScene<Mypage>();
}

engine::Step Main::MissionStep() {
  // Missions have no screen of their own here: the home screen is opened with this mark set
  // beforehand.
  JumpData::MissionMenuJump(true);
  return CreateNextScene<Mypage>();
}

engine::Step Main::StorySelectStep() {
  m_Common->HeaderLeftAnimDefaultOUT();
  co_await CreateNextScene<StorySelect>();
  JumpData::ResetMission();
}

engine::Step Main::DeckStep() {
  // Fetched only while UserData has no list yet, and before the deck screen is created.
  if (!UserData::Get()->m_IsLoadCardList) co_await GetCardPanelList();
  m_Common->HeaderLeftAnimDefaultOUT();
  co_await CreateNextScene<CardDeckMenu>();
  JumpData::ResetMission();
}

engine::Step Main::GachaStep() {
  co_await CreateNextScene<Gacha3>();
  JumpData::ResetMission();
}

engine::Step Main::MenuStep() {
  co_await CreateNextScene<MenuTop>();
  JumpData::ResetMission();
}

engine::Step Main::QuestStep() {
  // The screen is created only after the quest data has been fetched.
  co_await FetchQuestData();
  co_await CreateNextScene<QuestSelect>();
  JumpData::ResetMission();
}

engine::Step Main::ShopStepTop() {
  co_await CreateNextScene<ShopTop>();
  JumpData::ResetMission();
}

engine::Step Main::GiftStep() {
  co_await DriveSubScene<Gift>();
  RequestStep(NextStep());
}

engine::Step Main::CharaListStep() {
  Ref<CharaListTest> screen = CreateSubScene<CharaListTest>();
  co_await screen->Drive();
  // Read before the screen is released. The last main screen is still in m_CurrentSubScene, so the
  // next CreateNextScene slides that one out.
  const int status = screen->m_CommonStatus;
  ReleaseSubScene(screen);
  ChangeCommonScene(status);
}

engine::Step Main::MypagesettingStep() {
  Ref<MyPageSettingWindow> screen = CreateSubScene<MyPageSettingWindow>();
  co_await screen->Drive();
  const int status = screen->m_CommonStatus;
  ReleaseSubScene(screen);
  ChangeCommonScene(status);
}

engine::Step Main::DebugStep() {
  const Ref<SubScene> menu = CreateSubScene("DebugMenu");
  // Both main screens go before the menu runs, so the screen that follows has none to slide out.
  SubScene::RemoveSubScene(m_CurrentSubScene);
  SubScene::RemoveSubScene(m_PrevScene);
  co_await DriveSubScene(menu);
  RequestStep(NextStep());
}

// --- From one screen to the next ---

template <class T>
engine::Step Main::CreateNextScene() {
  // The buttons stay off until RemovePrevScene has cleared the last screen away, so no tap falls
  // into the change.
  m_Common->isButtonActive = false;
  m_Common->ResetForceFooterSelect();
  // The order matters: the old screen must be moved over before its place is taken, or nothing
  // could slide it out and remove it.
  m_PrevScene = m_CurrentSubScene;
  m_CurrentSubScene = SubScene::Create<T>();
  const Ref<ParallelScene> screen = m_CurrentSubScene;
  if (ParallelScene::WaitDebugTime > 0) {
    std::this_thread::sleep_for(std::chrono::milliseconds(ToInt(ParallelScene::WaitDebugTime)));
  }
  return ShowNextScene(screen);
}

engine::Step Main::ShowNextScene(Ref<ParallelScene> screen) {
  screen->SetCommon(m_Common.get());
  screen->BackupCommonDepth();
  screen->SetCommonActive();
  screen->SceneMode = SceneMode;
  screen->SetInterface(Ref<IF_SceneSelect>(this, *this), m_Common.get(), m_CameraDepth);
  // Handed over once: a target of 12 goes to this screen and the member becomes -1, so a later
  // screen does not open it again. A target of 0 reaches the screen as -1.
  screen->GachaId = targetGachaID_ >= 1 ? std::exchange(targetGachaID_, -1) : -1;

  // The screen finishes its preparation before anything moves. SlideIn is started as a routine of
  // its own and not awaited, so that it runs alongside the last screen's SlideOut in
  // RemovePrevScene.
  co_await screen->StartDrive();
  screen->SetSlideIn(false);
  StartRoutine(screen->SlideIn());
  co_await RemovePrevScene();
  co_await screen->Drive();
  status_val_ = screen->m_CommonStatus;
  co_await screen->EndDrive();

  const auto* menu = dynamic_cast<MenuTop*>(screen.Get());
  // The cast gives null for every screen but the menu. On the way to the title no next step is
  // requested; Drive sees the change of scene and ends.
  if (menu && menu->m_GoTitle) {
    UserData::Get()->isGoToTitle_ = true;
    if (!Root::Get()->IsFade()) co_await Root::Get()->TitleFadeOut();
    RequestScene(Scene::TITLE);
  } else {
    ChangeCommonScene(status_val_);
  }
  m_Common->InitFooter();  // from here on the next tap on a tab counts
}

engine::Step Main::RemovePrevScene() {
  if (m_PrevScene) {
    StartRoutine(m_PrevScene->SlideOut(m_CurrentSubScene));
    // The old screen may be removed only after it has slid out, since its own routine is still
    // moving it until then.
    co_await Until([this] { return m_PrevScene->m_IsSlideOut; });
    SubScene::RemoveSubScene(m_PrevScene);
  }
  LowerCameras();  // also after the debug menu, which leaves no last screen
  m_Common->isButtonActive = true;
}

// Each screen opens in front of the last one. Without this the cameras would climb past those of the covers.
void Main::LowerCameras() {
  const std::vector<Ref<Camera>> cameras = m_CurrentSubScene->GetNode()->GetAllBelow<Camera>(true);
  if (cameras.empty()) return;
  const auto depth = [](const Ref<Camera>& camera) { return camera->Depth(); };
  // With cameras at 14 and 16 the excess is 3: they go to 11 and 13, and the common depth drops by
  // 3 too, so all distances stay the same. A lowest camera below 11 gives a negative excess and is
  // raised.
  const float excess = depth(*std::ranges::min_element(cameras, {}, depth)) - FIRST_DEPTH;
  for (const Ref<Camera>& camera : cameras) camera->SetDepth(camera->Depth() - excess);
  UpdateCommonDepth(m_CommonDepth() - excess);
}

void Main::ReleaseSlideScene() {
  SubScene::RemoveSubScene(m_PrevScene);
  if (m_CurrentScene) SubScene::RemoveSubScene(m_CurrentSubScene);
}

ENGINE_COMPONENT(Main);

}  // namespace game
