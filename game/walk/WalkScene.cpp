/*
 * Runs one visit from start to finish. Drive readies the music, controls and safe area, then
 * MainStep builds the first half and loops over mainExec_, where arrows, swipes and the common
 * parts leave requests that ExecStep carries out one by one. Beside this loop, OnUpdate moves the
 * figures each frame and starts a meeting once trgger is on; isUpdate holds it still while figures
 * are loaded or replaced. SetUp must have run before Drive, and the lists of who is there are set
 * between the two.
 */
#include "game/walk/WalkScene.h"

#include "game/frame/Common.h"
#include "game/master/StrTable.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/stage/StorySoundManager.h"
#include "game/util/Fades.h"
#include "game/walk/data/MWalkMapInit.h"
#include "game/walk/script/TrggerDrive.h"

namespace game {

ENGINE_COMPONENT(WalkScene);

namespace {

std::vector<Row<MWalkMapInit::One>> HalvesOf(int chapter) {
  return OrEmpty(MasterData::Get()->mWalkMap).GetChapterList(chapter);
}

}  // namespace

WalkScene::WalkScene() : trgger(std::make_unique<Trgger>(*this)) {}
WalkScene::~WalkScene() = default;

// --- Who is there ---

WalkCharaList& WalkScene::OwnList(const WalkCharaList* model) {
  // A model is copied only while there is no list yet; once there is one, a later model is
  // ignored.
  if (!walkCharaList) walkCharaList = model ? *model : WalkCharaList();
  return *walkCharaList;
}

// A given list counts as already drawn; only without one are the figures drawn here.
void WalkScene::SetCharaList2(int chapter, const WalkCharaList* list) {
  OwnList(list);
  if (!list) SetCharaList2(chapter, false, 0, false);
}

void WalkScene::SetCharaList2(int chapter, bool fanFlag, int fan, bool debugFlag) {
  OwnList().SetCharaList2(chapter, fanFlag, fan, debugFlag);
}

void WalkScene::SetCharaListDBG(int chapter, const std::vector<int>& chosen, bool fanFlag, bool debugFlag) {
  OwnList().SetCharaListDBG(chapter, chosen, fanFlag, debugFlag);
}

void WalkScene::SetList(const Sides* setCharaOnes, const WalkCharaList* list) {
  WalkCharaList& own = OwnList(list);
  // A given list brings its own sides, so setCharaOnes counts only without one. The rate is then
  // set anew, as it belongs to the sides just replaced.
  if (!setCharaOnes || list) return;
  own.setCharaOnes = *setCharaOnes;
  own.SetStageFanCompleteRate(WalkCharaList::SelectedStageFanRate());
}

// --- Parts ---

void WalkScene::SetUp() {
  // The field starts out true, so this keeps OnUpdate idle until MainStep has placed the figures.
  isUpdate = false;
  for (AssetLoader* loader : {&m_SvrBgAssetMgr1, &m_SvrBgAssetMgr2, &m_SvrBgAssetMgr3, &m_SoundSvrAssetMgr})
    *loader = std::make_shared<SvrAssetManager>();
  soundManager_ = std::make_unique<SubEvent::StorySoundManager>(m_SoundSvrAssetMgr);

  RaiseCameras();
  UICamera = Need<Camera>("Camera/UICamera");
  DialogCamera = Need<Camera>("Camera/DialogCamera");
  CharaCamera2 = Need<Camera>("Camera/SpineCamera2");
  UIBlur = Need<Blur>("Camera/UICamera");
  UIBlur->SetEnabled(false);
  m_SeparateBg.emplace(Need("Bg/WalkSeparateBg1"), Need<Camera>("Camera/BGCamera")->Depth());

  Left = Need<UIOCommonButton>("UICanvas/safe/MoveLeft");
  Right = Need<UIOCommonButton>("UICanvas/safe/MoveRight");
  gachaPointSelectCheck.emplace(Need("DialogCanvas/Dialog/SingleGetWalk"));
  // Slots 0 to CHARA_NUM are twelve places. CreateChara fills them from 0 up and stops at eleven
  // figures; the rest stay hidden.
  for (int slot = 0; slot <= CHARA_NUM; ++slot)
    CharaLists.emplace_back(Need(Format("SpineCanvas/Chara/Chara{0}", slot))).obj->SetActive(false);
  for (const int number : {1, 2})
    balloons.emplace_back(Need(Format("SpineCanvas/Balloon/Balloon{0}", number)));
  touchButton = Need<Button>("SpineCanvas/TouchFukidasi");
  LeftInitTf = Need("SpineCanvas/Chara/tg_right");
  RightInitTf = Need("SpineCanvas/Chara/tg_left");
}

void WalkScene::Release() {
  SubScene::Release();
  storyList_.clear();
  ReleaseChara();
  m_HarmonyMake.Release();
  ReleasemBgAssetMgr();
  m_SoundSvrAssetMgr->Release();
}

// A story that plays in between must see nothing of the figures.
void WalkScene::SetActiveThisScene(bool isActive) {
  for (const char* part : {"Camera", "Bg", "UICanvas", "SpineCanvas"}) Need(part)->SetActive(isActive);
}

void WalkScene::BindControls() {
  Left->SetOnClick([this] { AskForHalf(LEFT); });
  Right->SetOnClick([this] { AskForHalf(RIGHT); });
  touchButton->SetOnClick([this] { TouchFlag = true; });
  touchButton->GetNode()->SetActive(false);
  // The street follows the finger: a swipe to the left pulls the right half into view.
  const auto onSwipe = [this](bool isLeft) { AskForHalf(isLeft ? RIGHT : LEFT); };
  const Ref<EventTrigger> street = Need<EventTrigger>("SpineCanvas/SwaipeObj");
  WalkSlideArea.Listen(*street, onSwipe);
  // A swipe may begin on what lies before it, too.
  for (const CharaList& slot : CharaLists) WalkSlideArea.Listen(*slot.bt->Get<EventTrigger>(), onSwipe);
  for (const Ref<UIOCommonButton>& arrow : {Left, Right})
    arrow->SetParentEventTrigger(street).SetDragDistance(true);
}

// Only leaves a request, which MainStep's loop picks up. Since ShowArrow hides the arrow of the
// half on show, a swipe towards that half ends here as well: in the left half, a swipe to the
// right asks for LEFT and is dropped.
void WalkScene::AskForHalf(Location half) {
  if (trgger->isOn || !(half == LEFT ? Left : Right)->GetNode()->Active()) return;
  if (mainExec_ == MainExec::CHANGE_MAP) return;  // the next half has its arrow before the change has ended
  // From here on this names the half being walked to, though the old one is still on screen.
  LoadLocationType = half;
  mainExec_ = MainExec::CHANGE_MAP;
}

void WalkScene::ShowArrow() {
  Left->GetNode()->SetActive(LoadLocationType == RIGHT);
  Right->GetNode()->SetActive(LoadLocationType == LEFT);
}

void WalkScene::MeasureSafeArea() {
  Root::Get()->ResetSafeArea();
  const Rect area = Root::Get()->veldSafeArea.GetSafeArea();
  const Node& layer = *Need("SpineCanvas/Balloon");
  // Two opposite corners are mapped into the balloons' layer and their distance is the size:
  // corners at (-600, -340) and (600, 340) give 1200 by 680.
  const Vec2 low = CharaCamera2->ScreenToLocal({area.x, area.y}, layer);
  const Vec2 size =
      glm::abs(CharaCamera2->ScreenToLocal({area.x + area.width, area.y + area.height}, layer) - low);
  SafeRect = {low.x, low.y, size.x, size.y};
}

Step WalkScene::UIFadeIn(Ref<Node> obj, Ref<CanvasGroup> group) {
  if (obj) obj->SetActive(true);
  // The screen fades in a routine of its own, so the returned step ends with the group's fade,
  // whether or not the screen is done.
  StartRoutine(Root::Get()->FadeIn());
  return Util::UIFadeIn(group, obj);
}

Step WalkScene::UIFadeOut(Ref<Node> obj, Ref<CanvasGroup> group) {
  if (obj) obj->SetActive(true);
  StartRoutine(Root::Get()->FadeOut());
  return Util::UIFadeOut(group, obj);
}

// --- The street ---

void WalkScene::SetCameraSize(float halfHeight) {
  for (const Ref<Camera>& camera :
       {Need<Camera>("Camera/SpineCamera1"), CharaCamera2, m_SeparateBg->m_Camera})
    camera->SetHalfHeight(halfHeight);
}

// Loads the pictures for both halves at once, from the first row. A change of halves therefore
// only needs SetMapPos.
void WalkScene::InitBg() {
  m_SeparateBg->AllClear();
  const auto halves = HalvesOf(chapter_id);
  if (!halves.empty())
    m_SeparateBg->Load(*halves.front(), m_Reserve, m_SvrBgAssetMgr1, m_SvrBgAssetMgr2, m_SvrBgAssetMgr3);
}

void WalkScene::SetMapPos() {
  const auto halves = HalvesOf(chapter_id);
  // LEFT is 1 and RIGHT is 2, so they become rows 0 and 1. With only one row, the right half falls
  // back to the number 1 itself.
  const int half = LoadLocationType - LEFT;
  m_SeparateBg->SetTopPos(half < std::ssize(halves) ? halves[half]->index : half);
}

void WalkScene::ReleasemBgAssetMgr() {
  // The street lets go of its pictures before the loaders that brought them are released.
  m_SeparateBg->AllClear();
  for (const AssetLoader& loader : {m_SvrBgAssetMgr1, m_SvrBgAssetMgr2, m_SvrBgAssetMgr3}) loader->Release();
}

Step WalkScene::ReserveWait() {
  while (m_Reserve.Any()) co_await NextFrame();
}

// --- From coming to leaving ---

Step WalkScene::Drive() {
  isUpdate = false;
  // CreateChara reads the list without asking whether there is one, so an empty one is made if
  // none was set.
  OwnList();
  co_await LoadBGM();
  PlayBGM();
  m_Common->SetSceneNameAndAnimIn(STR_TABLE::QUEST_TXT_NAME());
  m_Common->InitSelect();
  m_Common->SetUpdate(true);
  m_Common->SetActiveHeader(false);
  BindControls();
  MeasureSafeArea();
  co_await MainStep();
  SetVolumeBGM();
}

Step WalkScene::MainStep() {
  co_await InitMain();
  if (Root::Get()->IsFade()) co_await Root::Get()->FadeIn();
  m_Idle = StartRoutine(SoundActiveCheck());
  // The tutorial comes before isUpdate is set, so the figures stand still behind it.
  if (UserData::Get()->m_TutorialStep == Tutorial::Step::WALK) co_await TutorialStep();
  isUpdate = true;
  while (mainExec_ != MainExec::CLOSE && m_CommonStatus < 1) {
    // While the item dialog is open, requests from the common parts wait.
    if (!gachaPointSelectCheck->IsShown()) TakeCommonRequest(mainExec_);
    co_await ExecStep();
  }
  co_await LeaveStep();
}

Step WalkScene::InitMain() {
  mainExec_ = MainExec::NONE;
  InitBg();
  trgger->Init();
  CreateChara(LoadLocationType, true);
  co_await ReserveWait();
  co_await InitHMS(LoadLocationType);
  SetMapPos();
  // The date mark is set after the gift mark, so a figure with both asks for the date mark last;
  // isFanFlag still remembers the gift.
  SetItemGet();
  SetDateEvent();
}

Step WalkScene::TutorialStep() {
  constexpr float PAUSE = 0.5f;
  co_await Seconds(PAUSE);
  co_await HowToPlayStep(Tutorial::HowTo::WALK);
  co_await Tutorial_RecordNext();
  // Whatever was pressed during the tutorial is forgotten, or the loop in MainStep might end
  // before the walk has begun.
  m_Common->ResetLocalState();
  m_CommonStatus = Common::Status::NONE;
  mainExec_ = MainExec::NONE;
}

Step WalkScene::ExecStep() {
  switch (mainExec_) {
    case MainExec::NONE:
      // Without this wait the loop in MainStep would spin without ever letting a frame pass.
      co_await NextFrame();
      co_return;
    case MainExec::CLOSE:
      m_Common->InitPushState();
      co_return;
    case MainExec::ADD_DIA:
      co_await BuyDialog();
      break;
    case MainExec::HEAL_STAMINA:
      co_await HealStaminaStep();
      break;
    case MainExec::CHANGE_MAP:
      co_await ChangeHalfStep();
      // The change may itself end in CLOSE, which the reset below would wipe out.
      if (mainExec_ == MainExec::CLOSE) co_return;
      break;
  }
  mainExec_ = MainExec::NONE;
}

Step WalkScene::ChangeHalfStep() {
  constexpr float SILENCE = 1;  // seconds
  PlaySe(Se::CATEGORY_OK);
  trgger->Init();
  for (CharaList& slot : CharaLists) slot.ChangeMapInit();
  // Must come before GetChangePos is asked, as it sets both ends of the street to the heroine's
  // present height.
  SetChangePos(HEROINE);
  const bool goesLeft = LoadLocationType == LEFT;
  MoveTagetPos(HEROINE, WALK_SPEED, GetChangePos(LoadLocationType),
               goesLeft ? StoryMiniChara::MC_DIRECTION_W : StoryMiniChara::MC_DIRECTION_E);
  // isUpdate has to stay true until she is there, since OnUpdate is what moves her.
  if (StoryMiniChara* heroine = Figure(HEROINE)) {
    while (heroine->isMoveFlag_) co_await NextFrame();
    // UpdateChara leaves arrivals alone during a change, so the flag is cleared here.
    heroine->isMoveaArivalFlag_ = false;
  }
  isUpdate = false;
  co_await Root::Get()->FadeOut();
  if (InstForcedStop()) {
    co_await Seconds(SILENCE);
    SetVolumeBGM();
    PlayBGM();
  }
  co_await ChangeMap();
  isUpdate = true;

  m_Common->SceneChangeCheck(m_CommonStatus);
  // If the player wants to go back, the screen stays dark, and LeaveStep then starts no second
  // fade.
  if (m_Common->localState != Common::LocalState::BACK) {
    co_await Root::Get()->FadeIn();
  } else if (ProcCommon() && m_CommonLocalState == Common::LocalState::BACK) {
    m_Common->InitPushState();
    mainExec_ = MainExec::CLOSE;
  }
}

// Runs behind the dark screen. The old figures must go first, because the new ones take the same
// slots from 0 up.
Step WalkScene::ChangeMap() {
  storyList_.clear();
  ReleaseChara();
  trgger->Init();
  for (Balloon& balloon : balloons) balloon.SetActive(false);
  SetMapPos();
  CreateChara(LoadLocationType, false);
  co_await ReserveWait();
  SetItemGet();
  SetDateEvent();
}

Step WalkScene::LeaveStep() {
  constexpr float STEMS_FADE = 0.6f;
  // The loop may also have ended through m_CommonStatus; setting CLOSE keeps OnUpdate from
  // starting a meeting during the fade.
  mainExec_ = MainExec::CLOSE;
  soundCheck = SoundCheck::END;
  m_Idle.Stop();  // or it might bring the music back meanwhile
  if (!Root::Get()->IsFade()) StartRoutine(Root::Get()->FadeOut());
  if (Sound::Get()->bgmVolume > 0 && !HMSCheck()) {
    co_await Sound::Get()->FadeOutBgm(Sound::FADEOUT_BGM);
  } else {
    m_HarmonyMake.FadeOut(this, STEMS_FADE);
    // FadeOut is not waited for, so this pause lasts just as long as the fade.
    co_await Seconds(STEMS_FADE);
  }
}

// --- Meetings ---

void WalkScene::OnUpdate() {
  if (!isUpdate) return;
  // Figures come first: when the heroine arrives in this loop, her meeting can start in the same
  // frame.
  for (int slot = 0; slot < std::ssize(CharaLists); ++slot) UpdateChara(slot);
  OrderButtons();
  if (trgger->isOn && mainExec_ != MainExec::CHANGE_MAP && mainExec_ != MainExec::CLOSE) StartMeeting();
}

bool WalkScene::IsCommonTitleActive() const {
  return !trgger->isStarted;
}

void WalkScene::StartMeeting() {
  IsEnableBackButton = false;
  // Called every frame while trgger is on. It waits until isEnd is set, and isStarted keeps the
  // routine from being started twice.
  if (trgger->isStarted) return;
  for (const Ref<UIOCommonButton>& arrow : {Left, Right}) arrow->GetNode()->SetActive(false);
  m_Common->SetActiveHeader(false);
  m_Common->SetActiveTitle(false);
  if (!trgger->isEnd) return;
  trgger->isStarted = true;
  StartRoutine(trgger->Update());
}

void WalkScene::SetStory(int type, int id, std::string args1, std::string args2) {
  // A script that is not listed is only logged; the data is still made, with empty names.
  const Row<MStorySubEventData::One> story = OrEmpty(MasterData::Get()->mStorySubEventData).Get(type, id);
  if (!story) LogWarning("The walk's script {0}-{1} is not listed", type, id);
  // Walks read their scripts as a test would: blocks for debugging run too.
  firstStoryData_ = std::make_shared<SubEvent::StoryData>(
      story ? story->fileName_ : "", story ? story->subEventName_ : "",
      SubEvent::Arguments{std::move(args1), std::move(args2)}, true, true, false);
}

}  // namespace game
