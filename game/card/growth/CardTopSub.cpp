/*
 * Hosts the pages a player moves between while growing cards: the three growth modes, the card
 * picker and the character profile. SetPreScene stores the wanted page in PreScene; Drive moves it
 * to NextScene, changes the background and lets CreateNextScene build the page and await its run,
 * while the page before it slides out. When a page ends, TakeResult copies its chosen card and
 * status and turns its slide status into the next request. Slot, character and kind of training
 * are kept here, so they outlive the single pages.
 */
#include "game/card/growth/CardTopSub.h"

#include "engine/base/Number.h"
#include "engine/ui/Controls.h"
#include "game/card/CardSelectScene.h"
#include "game/card/RunningBonuses.h"
#include "game/card/growth/CardScene.h"
#include "game/character/profile/CharaListTest.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/master/MasterData.h"
#include "game/player/HaveCard.h"
#include "game/player/JumpData.h"
#include "game/player/UserData.h"
#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"

namespace game {

ENGINE_COMPONENT(CardTopSub);

namespace {

constexpr int TERRACE = 1, GLASSHOUSE = 2;
constexpr int DAY = 0, EVENING = 1;
constexpr int BY_PAGE = 1;  // a SceneMode: not the first page

// What belongs to each of the three pages of growth, in the order of SCENE_.
constexpr struct {
  CardMode mode;
  int transition;  // of a mission that names a card
  int place, timeZone;
} GROWTH[] = {{CardMode::PRACTICE, MMission::Transition::PRACTICE_CARD, TERRACE, DAY},
              {CardMode::SKILLRODE, MMission::Transition::SKILL_ROAD_CARD, TERRACE, EVENING},
              {CardMode::BLOOMING, MMission::Transition::BLOOMING_CARD, GLASSHOUSE, DAY}};

// Must hold before a page number is used as an index into GROWTH, which has rows 0 to 2 only. Page
// 1, for example, gives SKILLRODE on the TERRACE in the EVENING.
bool IsGrowth(int page) {
  return page >= CardTopSub::PRACTICE && page <= CardTopSub::BLOOMING;
}

}  // namespace

// NONE also serves as the answer for a value that is no kind of training; TakeResult and
// PreparePicker test for it.
records::TRAINING_TYPE CardTopSub::GetTrainingType(int inScene) {
  using enum records::TRAINING_TYPE;
  if (inScene == InScene::PRACTICE) return PRACTICE;
  if (inScene == InScene::SKILL_ROAD) return SKILLROAD;
  return inScene == InScene::BLOOMING ? BLOOMING : NONE;
}

// Here, where its class is known.
void ParallelScene::SetCartdTop(CardTopSub* top) {
  m_CardTopSub = top;
}

// --- The frame ---

void CardTopSub::SetUp() {
  CardTopCameraDepth = Util::LargestCameraDepth();
  m_SeparateBgObj = Need("SeparateBg");
  m_SeparateBg.emplace(m_SeparateBgObj, 0);
  m_SideTab = Need("CommonCanvas/SideTab");
  m_Black = Need("CommonCanvas/Black");
  m_SideAnim = m_Black->Need<Animator>("SideObj/MoveObj");
  // The click only raises a flag; OnUpdate decides whether the menu may move.
  m_SideTab->Get<Button>()->SetOnClick([this] { SlideUpdate = true; });
  m_Black->Get<Button>()->SetOnClick([this] { CloseSideMenu(); });
  for (const auto& [path, page] : {std::pair("PracticeButton", PRACTICE),
                                   {"SkillRoadButton", SKILL_ROAD},
                                   {"BloomingButton", BLOOMING}}) {
    m_SideAnim->Need<UIOCommonButton>(path)->SetOnClick([this, page] {
      // While the old page slides out, m_PrevScene is still in use, so a choice made then is
      // ignored.
      if (SlideFlag) return;
      CloseSideMenu();
      SetPreScene(page, BY_PAGE);
    });
  }
  SetSideButton(false);
}

void CardTopSub::Release() {
  SubScene::Release();
  // During a slide two pages are alive, so both have to go.
  RemoveSubScene(m_PrevScene);
  RemoveSubScene(m_CurrentScene);
}

void CardTopSub::OnUpdate() {
  if (m_Common) {
    m_Common->SetUpdate(true);
    m_Common->GageUpdate(true);
    m_Common->UpdateUserData();
  }
  // The flag is cleared before the routine is tested, so a click during the animation is lost, not
  // kept for later.
  if (!std::exchange(SlideUpdate, false) || m_SideMove.IsRunning()) return;
  SlideMode = !SlideMode;
  m_SideMove = StartRoutine(SideMenuStep(SlideMode));
}

// The menu is hidden either way; flag decides only about the tab. The camera depth is looked up at
// each showing, as the largest depth may have changed since.
void CardTopSub::SetSideButton(bool flag) {
  m_SideTab->SetActive(flag);
  m_Black->SetActive(false);
  if (flag) Need<Camera>("SideCamera")->SetDepth(Util::LargestCameraDepth());
}

// Closes without the animation. SlideMode has to be reset too, or OnUpdate would take the next
// click on the tab as a wish to close.
void CardTopSub::CloseSideMenu() {
  SetSideButton(true);
  SlideMode = false;
}

Step CardTopSub::SideMenuStep(bool opens) {
  m_SideTab->SetActive(!opens);
  m_Black->SetActive(opens);
  co_await UIHelper::WaitAnimation(m_SideAnim, opens ? "SlideIn" : "SlideInOut");
  m_SideAnim->Play(opens ? "SlideInDefault" : "SlideOutDefault");
}

// Only the sky and the top part follow timeZone; the bottom part is loaded for DAY each time, and
// the sky ignores asset_id. The step ends when m_Reserve is empty, so the caller goes on after
// loading.
Step CardTopSub::LoadBg(int asset_id, int timeZone) {
  constexpr int SKY = 0, PART = 1, SEASON = 0;
  const AssetLoader& loader = Root::Get()->m_CardSvrAssetMgr;
  m_SeparateBg->LoadSky(loader, m_Reserve, SKY, SEASON, timeZone);
  m_SeparateBg->LoadHomeTop(loader, m_Reserve, asset_id, PART, SEASON, timeZone);
  m_SeparateBg->LoadHomeBot(loader, m_Reserve, asset_id, PART, SEASON, DAY);
  while (m_Reserve.Any()) co_await NextFrame();
}

Step CardTopSub::ChangeBg(int page) {
  // The picker and the profile get an empty Step, so the background loaded last stays behind them.
  return IsGrowth(page) ? LoadBg(GROWTH[page].place, GROWTH[page].timeZone) : Step();
}

// --- From page to page ---

void CardTopSub::SetPreScene(int scene_, int SceneMode_) {
  // Drops a request for the page that is running or already asked for. TakeResult runs while
  // NextScene still names the ended page, so a page cannot ask for itself again.
  if (scene_ == NextScene || scene_ == PreScene) return;
  PreScene = scene_;
  SceneChangeFlag = true;
  SceneMode = SceneMode_;
}

// PreScene must name a page before this starts; otherwise only the first background is loaded and
// the step ends with BACK.
Step CardTopSub::Drive() {
  SceneChangeFlag = false;
  m_Common->SetSceneName("", false);
  m_Common->InitSelect();
  co_await LoadBg(GLASSHOUSE, DAY);
  while (PreScene >= PRACTICE && PreScene <= CARDLIST) {
    // Emptied as it is taken, so a page found here on the next round was asked for in the
    // meantime.
    NextScene = std::exchange(PreScene, NONE_);
    co_await ChangeBg(NextScene);
    co_await CreateNextScene();
    SceneChangeFlag = false;
    NextScene = NONE_;
    if (m_CommonStatus > 0 || m_CommonLocalState > 0) co_return;
    // Waits at least one frame, then until RemovePrevScene has finished: CreateNextScene
    // overwrites m_PrevScene, which that routine still uses.
    do co_await NextFrame();
    while (SlideFlag);
  }
  m_CommonLocalState = Common::LocalState::BACK;  // a page has ended and asked for no other
}

template <class Page>
Ref<Page> CardTopSub::CreatePage() {
  const Ref<Page> page = Create<Page>();
  m_CurrentScene = page;
  page->SceneMode = SceneMode;
  page->SetInterface(Ref<IF_SceneSelect>(this, *this), m_Common, 0);
  page->BackupCommonDepth();
  page->SetCommonActive();
  return page;
}

Step CardTopSub::CreateNextScene() {
  // Has to come before CreatePage, which puts the new page into m_CurrentScene. PreparePicker then
  // reads the old page through m_PrevScene.
  m_PrevScene = m_CurrentScene;
  Ref<CharaListTest> profile;
  if (IsGrowth(NextScene)) {
    PrepareCardScene(*CreatePage<CardScene>());
  } else if (NextScene == CARDLIST) {
    PreparePicker(*CreatePage<CardSelectScene>());
  } else {
    profile = CreatePage<CharaListTest>();
    profile->DisplayedCharaID = SelectChara;
    profile->SetSelectPracticeCardSlot_(SelectCardSlot, false);
  }
  const Ref<ParallelScene> page = m_CurrentScene;
  // The first page has none before it and gets no slide. Later, both slides run beside the Drive
  // of the new page.
  if (m_PrevScene) {
    page->SetSlideIn(false);
    StartRoutine(page->SlideIn());
    StartRoutine(RemovePrevScene());
  }
  co_await page->Drive();
  if (!page) co_return;  // it has released itself
  // The profile opens with this character next time, unless TakeResult below picks another.
  if (profile) SelectChara = profile->DisplayedCharaID;
  TakeResult(*page);
}

Step CardTopSub::RemovePrevScene() {
  SlideFlag = true;
  StartRoutine(m_PrevScene->SlideOut(m_CurrentScene));
  while (m_PrevScene && !m_PrevScene->m_IsSlideOut) co_await NextFrame();
  RemoveSubScene(m_PrevScene);
  SlideFlag = false;
}

void CardTopSub::PrepareCardScene(CardScene& page) {
  page.SetInitCardScene(GROWTH[NextScene].mode);
  page.SetVoskTf(Need("SeparateBg/Bg/Top/vosk"), m_SeparateBg->m_Camera);
  page.changeFunc = [this](int scene) { return ChangeBg(scene); };
  // A mission that names a card wins over a banner, and a banner counts only for the skill road.
  // With neither, the slot chosen earlier stays.
  if (JumpData::MissionPoint() == GROWTH[NextScene].transition) {
    SelectCardSlot = JumpData::MissionSlotID();
  } else if (const auto card = ReadInt(JumpData::Get()->banner_jump_param_str);
             card && NextScene == SKILL_ROAD) {
    SelectCardSlot = UserData::Get()->GetHaveSlotId(*card);
    JumpData::bannerParamInit();
  }
  page.SetCartdTop(this);
  page.SetSelectPracticeCardSlot_(SelectCardSlot, false);
}

void CardTopSub::PreparePicker(CardSelectScene& page) {
  page.AddDeckRangeAllDecks().SetDisplayTab(false);
  // CardScene::Return sets BackSceneFlag and records its mode. After a return from BLOOMING the
  // picker gets InScene::BLOOMING and Legend is on; the training type agrees, because TakeResult
  // has already copied the kind into m_InScene.
  const bool isReturn = m_PrevScene && m_PrevScene->BackSceneFlag;
  page.m_InScene = isReturn ? m_PrevScene->m_InScene : m_InScene;
  page.Legend = page.m_InScene == InScene::BLOOMING;
  page.SetInitTabIsAssist(m_PrevScene && m_PrevScene->isAssistCard);
  page.IsShowBonusMode = true;
  page.trainingType = GetTrainingType(m_InScene);
  page.bCoinDownMode = page.trainingType != records::TRAINING_TYPE::NONE;
  if (page.bCoinDownMode) MarkRunningBonuses(page);
}

void CardTopSub::TakeResult(ParallelScene& page) {
  // A page that ends with no kind of training leaves the last one standing for the next picker.
  if (GetTrainingType(page.m_InScene) != records::TRAINING_TYPE::NONE) m_InScene = page.m_InScene;
  page.isButtonActive = false;
  // A slot of 0 or less counts as no choice and keeps the earlier card.
  if (page.selectPracticeCardSlot_ > 0) {
    SelectCardSlot = page.selectPracticeCardSlot_;
    IsSelectAssist = page.isAssistCard;
  }
  // The local state of a growth page is not taken over; its common status is, and can end Drive.
  if (!IsGrowth(NextScene)) m_CommonLocalState = page.m_CommonLocalState;
  m_CommonStatus = page.m_CommonStatus;

  switch (page.m_Slide_Status) {
    case SlideTypeCardSelect:
      return SetPreScene(CARDLIST, BY_PAGE);
    case SlideTypePractice:
      return SetPreScene(PRACTICE, BY_PAGE);
    case SlideTypeSkillRoad:
      return SetPreScene(SKILL_ROAD, BY_PAGE);
    case SlideTypeBlooming:
      return SetPreScene(BLOOMING, BY_PAGE);
    case SlideTypeMember:
      // If the slot holds no card, no page is asked for here. SelectChara may be set after the
      // request, since it is read only when CreateNextScene builds the profile.
      if (const auto card = UserData::Get()->GetHave(page.selectPracticeCardSlot_)) {
        SetPreScene(MEMBER, BY_PAGE);
        SelectChara = card->chara_id();
      }
  }
}

}  // namespace game
