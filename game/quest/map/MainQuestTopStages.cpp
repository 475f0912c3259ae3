/*
 * Moves the page from one stage to another, either to the hard or normal twin or through the
 * chapter map. Each route writes m_SelectStage first, then reloads the stage, rebuilds the belt
 * while the panels are transparent, fades them in and plays the points. The old background stays
 * in m_BgImageBack during the change and is let go at the end. ChangeArea stops with the panels
 * still invisible, so its callers have to fade them in and run MapPointAnim themselves.
 */
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/map/MainQuestMap.h"
#include "game/quest/map/MainQuestTop.h"
#include "game/ui/UIHelper.h"

namespace game {
namespace {

ConstText::DialogText Check(std::vector<std::string> lines) {
  return {STR_TABLE::SYS_HEADING_CHECK(), std::move(lines)};
}

// How far the hard road is open without a gap; 0 when it has not begun.
int LastOpenHardStage() {
  int last = 0;
  for (const Row<MMainQuest::One>& stage : MainQuestMap::Chapters(true)) {
    // Stops at the first closed stage: if the first two are open, the third closed and the fourth
    // open, the second is the answer.
    if (!UserData::Get()->IsOpenHardStage(stage->stage_id)) break;
    last = stage->stage_id;
  }
  return last;
}

}  // namespace

// --- The hard twin ---

Step MainQuestTop::ChangeDifficulty() {
  // A plain function that picks one step and hands it back, so the sound and the checks happen at
  // the call itself.
  const int normal = Stages().ConvertNormalStage(m_MainQuest->stage_id);
  // Event stages are exempt from the tutorial's seal on the hard road.
  const bool isSealed = Tutorial::SealHard() && !IsEventStage();
  if (!isSealed && UserData::Get()->IsOpenHardStage(normal)) return SwitchToTwin();
  PlaySe(Se::DISABLE);
  // The reasons are tried from the general to the particular: the seal, then an event, then a
  // chapter with none before it. What remains is a gap in the hard road, for which ClosedTwinStep
  // can offer a way.
  if (isSealed) return SimpleDialogStep(Check({STR_TABLE::QUEST_SEALED_HARD_1_1()}));
  if (IsEventStage()) return SimpleDialogStep(Check({STR_TABLE::QUEST_SEALED_HARD_2_1()}));
  if (!Stages().Get(normal - 1)) return SimpleDialogStep(Check({STR_TABLE::QUEST_SEALED_HARD_4_1()}));
  return ClosedTwinStep();
}

Step MainQuestTop::SwitchToTwin() {
  UserData& user = *UserData::Get();
  const int shown = m_MainQuest->stage_id;
  // A hard_base_stage below 1 means the normal stage is on show, so the hard one is sought, and
  // the other way round. A result below 1 means there is no twin and nothing happens.
  const int twin =
      m_MainQuest->hard_base_stage < 1 ? Stages().ChangeHardStage(shown) : Stages().ChangeNormalStage(shown);
  if (twin < 1) co_return;
  PlaySe(Se::TAB);
  bool isReady = false;
  // The flag is set only if the check calls back. Otherwise the step ends before the selection is
  // touched, and the page stays on its stage.
  co_await CheckMapAsset(twin, [&isReady] { isReady = true; });
  if (!isReady) co_return;

  user.m_SelectStage = twin;
  co_await LoadSelectedStage();
  co_await UpdateConnect();
  UpdateCampaign();
  KeepLpRate();
  co_await ShowNewStage();
  // A start_story of 0 means the stage has no opening story; one that has been read is not played
  // again.
  const int opening = m_MainQuest->start_story;
  if (opening >= 1 && !user.IsReadStory(StoryType::MAIN, opening)) {
    co_await Seconds(PAUSE);
    co_await CheckStoryStep(StoryType::MAIN, opening, true);
  }
  co_await ReadEventStoryIfUnread();
}

// Offers to go where the hard road has come to.
Step MainQuestTop::ClosedTwinStep() {
  Lines lines{STR_TABLE::QUEST_SEALED_HARD_3_1(), STR_TABLE::QUEST_SEALED_HARD_3_2(),
              STR_TABLE::QUEST_SEALED_HARD_1_2()};
  const int target = LastOpenHardStage();
  // With no hard stage open there is nowhere to go, so the text is shown without a question.
  if (target < 1) {
    co_await SimpleDialogStep(Check(lines));
    co_return;
  }
  lines.insert(lines.end(), {"", STR_TABLE::QUEST_SEALED_HARD_3_3()});
  bool agrees = false;
  co_await YesNoDialogStep(Check(lines), [&agrees] { agrees = true; });
  if (!agrees) co_return;
  UserData::Get()->m_SelectStage = target;
  co_await UpdateConnect();
  UpdateCampaign();
  KeepLpRate();
  co_await ChangeArea();
  co_await WorldMapFadeIn();
  co_await MapPointAnim();
  m_BgImageBack->SetTexture(nullptr);
}

// --- Other chapters ---

Step MainQuestTop::QuestWorldMapStep(bool bMission) {
  constexpr float INFO_RATE = 2;
  const UserData& user = *UserData::Get();
  const int before = user.m_SelectStage;
  const Ref<MainQuestMap> chapters = CreateSubSceneNoUpdateDepth<MainQuestMap>();
  chapters->SetCameraDepth(m_BaseDepth);
  // On a mission's way here the panels were never faded in, so there is nothing to fade out.
  if (!bMission) chapters->SetPrevSceneFadeOut(WorldMapFadeOut());
  chapters->SetSlideBarTapFunc(m_SlideBarTapFunc);
  // On an ordinary visit a pending jump is put aside while the chapters are open and taken up
  // again afterwards. A mission's own jump stays in place for the chapters to see.
  const JumpData::Mission jump = bMission ? JumpData::Mission() : JumpData::PutAside();
  co_await chapters->Drive();
  co_await UpdateConnect();
  UpdateCampaign();
  m_CommonStatus = chapters->m_CommonStatus;
  if (IsLeaving(QuestSelect::SlideBarExec::MAIN)) co_return;  // it stays in front until the page has gone
  JumpData::TakeUp(jump);
  // When the same stage comes back the belt is still valid and only the title is set again.
  if (user.m_SelectStage == before) {
    SetTitle();
  } else {
    KeepLpRate();
    co_await ChangeArea();
  }
  StartRoutine(chapters->EndFadeOut());
  // After a jump straight to the chapters the info window has not been faded in by ShowStep, so
  // that is made up for here.
  if (m_NormalPointInfoCanvasGroup->Alpha() == 0) {
    StartRoutine(UIHelper::CanvasGroupFadeIn(m_NormalPointInfoCanvasGroup, INFO_RATE));
  }
  co_await WorldMapFadeIn();
  co_await MapPointAnim();
  m_BgImageBack->SetTexture(nullptr);
  // Released last, since its fade-out was only started above and runs beside the panels' return.
  ReleaseSubSceneNoUpdateDepth(chapters);
}

Step MainQuestTop::LoadSelectedStage() {
  SetMap();
  SetTitle();
  SelectNextArea();
  // Keeps the picture now on show as the back layer before LoadQuestAsset is started.
  m_BgImageBack->SetTexture(m_BgImage->GetTexture());
  return LoadQuestAsset();
}

Step MainQuestTop::ChangeArea() {
  co_await LoadSelectedStage();
  SetPanelsAlpha(0);
  // Drops the request that led here, as it belongs to the stage just left.
  m_MainExec = MainExec::NONE;
  co_await CreateMapPoint();
}

Step MainQuestTop::ShowNewStage() {
  SetPanelsAlpha(0);
  co_await CreateMapPoint();
  co_await FadePanelsIn(FADE_RATE);
  co_await MapPointAnim();
  m_BgImageBack->SetTexture(nullptr);
}

Step MainQuestTop::FadePanelsIn(float rate) {
  // The belt fades beside the other panels at the same rate, so waiting for one of them is enough.
  StartRoutine(UIHelper::CanvasGroupFadeIn(m_BeltCanvasGroup, rate));
  co_await UIHelper::CanvasGroupFadeIn(m_UICanvasGroup, rate);
}

Step MainQuestTop::FadePanelsOut(float rate) {
  StartRoutine(UIHelper::CanvasGroupFadeOut(m_BeltCanvasGroup, rate));
  co_await UIHelper::CanvasGroupFadeOut(m_UICanvasGroup, rate);
}

Step MainQuestTop::WorldMapFadeOut() {
  co_await FadePanelsOut(FADE_RATE);
  // The effects are not part of the faded groups, so they are switched off once the panels are
  // gone and on again after they are back.
  m_EffectCanvas->SetEnabled(false);
}

Step MainQuestTop::WorldMapFadeIn() {
  co_await FadePanelsIn(FADE_RATE);
  m_EffectCanvas->SetEnabled(true);
}

}  // namespace game
