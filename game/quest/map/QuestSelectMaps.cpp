/*
 * Takes the quest tab through its maps, both when the player picks one and during the first run.
 * QuestStep opens maps in a chain, as m_SlideBarExec asks, and hands each finished one on as
 * m_PrevMap, so that it stays up until the next map's fade is complete. MainQuestStep opens a
 * single map for TutorialStep. A map's m_CommonStatus is copied back after it ends: zero can bring
 * the tab's own look back, another value leaves it hidden.
 */
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/player/JumpData.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/map/LocalQuestTop.h"
#include "game/quest/map/MainQuestTop.h"
#include "game/quest/map/QuestSelect.h"
#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"

namespace game {
namespace {

namespace At = Tutorial::Step;

constexpr int FIRST_STAGE = 1;
constexpr int FIRST_STEP_WITH_HOW_TO = 1031;
// The first run goes on with the map at these steps.
constexpr int STEPS_ON_THE_MAP[] = {
    At::MAP_2_TOP,        At::MAP_2_START,    At::MAP_3_TOP,          At::MAP_3_START,
    At::GET_CARD_1,       At::GET_CARD_2,     At::PRE_GACHA_2_STORY,  At::PRE_GACHA_2,
    At::SET_DEFAULT_DECK, At::PUSH_GIFT_ITEM, At::RELEASE_TRANSITION, At::WALK,
    At::MAP_9_TOP,        At::PRE_SKILL_ROAD, At::PRE_GIFT,           At::MAP_11_TOP,
    At::STAGE_1_CLEAR,    At::PRE_NEXT_STAGE, At::NEXT_STAGE,         At::MAP_102_TOP};

// Sets the area to open at by walking stage 1 in list order up to the first area whose quest is
// not open. With areas 1, 2 and 3 and the quest of 3 still closed, m_LastArea ends as 2; with none
// open it stays 1.
void ChooseLastOpenArea(UserData& user) {
  user.m_LastStage = FIRST_STAGE;
  user.m_LastArea = 1;
  for (const Row<MMainQuestArea::One>& node : Nodes().GetStageAreaList(FIRST_STAGE, false)) {
    if (!user.IsOpenedQuest(node->quest_id)) break;
    user.m_LastArea = node->area_id;
  }
}

}  // namespace

// --- The maps ---

template <class Map>
Ref<Map> QuestSelect::CreateMap(float depth) {
  const Ref<Map> map = CreateSubSceneNoUpdateDepth<Map>();
  map->SetCameraDepth(depth);
  map->BackupCommonDepth();
  if (m_PrevMap) map->m_BackupDepth = m_PrevMap->m_BackupDepth;  // the header returns to the tab
  map->SetFadeCompleteFunc([this] { OnMapOpened(); });
  map->SetSlideBarTapFunc([this](SlideBarExec own) { return IsTapSlideBar(own); });
  return map;
}

// Runs when a map's fade is complete. QuestStep sets m_PrevMap to a map only after its Drive has
// returned, so here it still names the map before, which is no longer needed on screen.
void QuestSelect::OnMapOpened() {
  MovieStop();
  SetActiveDraw(false);
  ReleaseSubSceneNoUpdateDepth(m_PrevMap);
}

void QuestSelect::ShowOwnLook() {
  PlayBgm();
  SetTitle();
  SetActiveDraw(true);
  ShowBgMovie(true);
}

void QuestSelect::UnsealEventButton() {
  if (Tutorial::IsOlder(ConstData::Version_1_13_00) && !Tutorial::SealEvent())
    m_EventQuestButton->SetDisable(false);
}

// Copies the last place into the selected one, then calls OkFunc at once while transitions are
// sealed, or hands it to MainQuestTop's own check. QuestStep takes a missing call as a refusal.
Step QuestSelect::CheckMapAsset(SimpleFunc OkFunc) {
  UserData* user = UserData::Get();
  user->m_SelectStage = user->m_LastStage;
  user->m_SelectArea = user->m_LastArea;
  if (Tutorial::SealTransition()) {
    OkFunc();
  } else {
    co_await MainQuestTop::CheckMapAsset(user->m_SelectStage, OkFunc);
  }
}

Step QuestSelect::QuestStep() {
  Root* root = Root::Get();
  const float depth = Util::LargestCameraDepth();
  while (m_SlideBarExec != SlideBarExec::NONE) {
    if (!JumpData::BannerGotouchi() && !JumpData::IsValidMission()) {
      m_Common->HeaderLeftAnimOUT();
      PlaySe(Se::CATEGORY_OK);
    }
    // Taking the request out before the map runs means that whatever stands here after Drive was
    // asked for meanwhile, and makes the loop go round again.
    const bool isLocal = std::exchange(m_SlideBarExec, SlideBarExec::NONE) == SlideBarExec::LOCAL;
    Ref<SubScene> map;
    if (isLocal) {
      map = CreateMap<LocalQuestTop>(depth);
      co_await map->Drive();
    } else {
      bool isReady = false;
      co_await CheckMapAsset([&isReady] { isReady = true; });
      // The request is already taken out, so the loop ends here unless a new one has come.
      if (!isReady) continue;
      const Ref<MainQuestTop> main = CreateMap<MainQuestTop>(depth);
      map = main;
      co_await main->Drive();
      if (main->m_Result == MainQuestTop::Result::EVENT_END) {
        co_await GetGeneralCampaignList();
        UpdateCampaign();
      }
    }
    m_CommonStatus = map->m_CommonStatus;
    if (m_CommonStatus != 0 || m_SlideBarExec != SlideBarExec::NONE) {
      co_await root->FadeOut();
    } else {
      // The tab is made active before the fade-in starts, and that fade is not waited for. The
      // fade-out above is, so that the next map is not built in view.
      ShowOwnLook();
      StartRoutine(root->FadeIn());
    }
    m_PrevMap = map;
  }
  ReleaseSubScene(m_PrevMap);
  UnsealEventButton();
  UpdateCampaign();
  co_await ReturnFromJump();
}

Step QuestSelect::MainQuestStep() {
  const Ref<MainQuestTop> map = CreateMap<MainQuestTop>(Util::LargestCameraDepth());
  co_await map->Drive();
  m_CommonStatus = map->m_CommonStatus;
  if (map->m_Result == MainQuestTop::Result::EVENT_END) co_await GetGeneralCampaignList();
  UpdateCampaign();
  if (m_CommonStatus == 0) ShowOwnLook();
  ReleaseSubScene(map);
  UnsealEventButton();
}

// --- The first run ---

Step QuestSelect::TutorialStep() {
  UserData* user = UserData::Get();
  const int step = user->m_TutorialStep;
  if (step <= Tutorial::Step::NEXT_STAGE) ChooseLastOpenArea(*user);
  if (step == Tutorial::Step::QUEST_SELECT || step == Tutorial::Step::SKILL_ROAD_OPENED_PANEL) {
    co_await (step == Tutorial::Step::QUEST_SELECT ? Tutorial_NavigationQuest()
                                                   : Tutorial_NavigationLocalQuest());
    m_Common->InitSelect();
    m_Common->ResetLocalState();
  } else if (std::ranges::count(STEPS_ON_THE_MAP, step) > 0) {
    co_await CheckMapAsset({});
    co_await MainQuestStep();
    if (m_CommonStatus >= 1) {
      co_await UIHelper::WaitAnimation(m_MiddleRightAnim, "Out");
      co_return;
    }
    m_MainExec = MainExec::NONE;
    if (Root::Get()->IsFade()) co_await Root::Get()->FadeIn();
  }
}

Step QuestSelect::OneTimeHowToStep() {
  constexpr float PAUSE = 0.5f;
  UserData* user = UserData::Get();
  // A reference into the user's data, so the value read after the waits below is the current one.
  int& step = user->m_OneTimeQuestSelectStep;
  if (user->m_TutorialStep < FIRST_STEP_WITH_HOW_TO || step != Tutorial::OneTimeStep::START) co_return;
  const MainExec guided = m_MainExec;  // taps during the pause are dropped, the guide's is not
  co_await Seconds(PAUSE);
  co_await HowToPlayStep(Tutorial::HowTo::QUEST_SELECT, true);
  co_await SetTutorialStep(Tutorial::QUEST_SELECT, UserData::CheckOneTimeTutorialNext(step));
  m_MainExec = guided;
}

Step QuestSelect::Tutorial_NavigationQuest() {
  co_await GuideTo(m_MainQuestButton);
  UserData::Get()->TutorialNext();
  m_MainExec = MainExec::MAIN_QUEST;
}

Step QuestSelect::Tutorial_NavigationLocalQuest() {
  m_LocalQuestButton->SetActive(true);
  co_await GuideTo(m_LocalQuestButton);
  m_MainExec = MainExec::LOCAL_QUEST;
}

Step QuestSelect::GuideTo(Ref<UIOCommonButton> button) {
  // Disabled for the length of the guided tap; each path that leaves this routine has to enable it
  // again.
  m_MiddleRightAnim->SetEnabled(false);
  co_await GuidedTap(m_UICamera, button->GetNode(), {.offset = {-300, -40}, .pause = GuideArrow::PAUSE});
  m_MiddleRightAnim->SetEnabled(true);
}

}  // namespace game
