/*
 * Shows a world map beside a list of chapters and lets the player pick another one. Drive() builds
 * the list and the island, fades both in while the previous scene fades out, then hands over to
 * the idle loop or the guided tutorial step. Row taps only set m_SelectStage and m_MainExec, which
 * IdleStep() reads on a later frame. ChooseStage() loads the chapter's assets before it writes the
 * choice to UserData.
 */
#include "game/quest/map/MainQuestMap.h"

#include "engine/ui/Label.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/map/MainQuestTop.h"
#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(MainQuestMap);

namespace {

// A hard stage depends on its base stage alone. Any other from 2 up needs a released node of its
// own and the last node of the stage before cleared: stage 3 asks for the final quest of stage 2.
// A preceding stage without nodes holds nothing back.
bool IsReached(const MMainQuest::One& stage) {
  const UserData& user = *UserData::Get();
  if (!stage.IsImplementation()) return false;
  if (stage.hard_base_stage > 0) return user.IsOpenHardStage(stage.hard_base_stage);
  if (stage.stage_id < 2) return true;
  const auto before = Nodes().GetStageAreaList(stage.stage_id - 1, false);
  const auto isReleased = [](const Row<MMainQuestArea::One>& node) { return node->IsImplementation(); };
  return std::ranges::any_of(Nodes().GetStageAreaList(stage.stage_id, false), isReleased) &&
         (before.empty() || user.IsClearMap(before.back()->quest_id));
}

}  // namespace

std::vector<Row<MMainQuest::One>> MainQuestMap::Chapters(bool isHard) {
  std::vector<Row<MMainQuest::One>> stages;
  for (const Row<MMainQuest::One>& stage : Stages().Rows()) {
    if (stage->type == QuestType::Main && (stage->hard_base_stage > 0) == isHard) stages.push_back(stage);
  }
  std::ranges::sort(stages, {}, [](const auto& stage) { return stage->stage_id; });
  return stages;
}

void MainQuestMap::SetUp() {
  QuestMapScene::SetUp();
  m_UICamera = Need<Camera>("Camera/UICamera");
  m_CharaCamera = Need<Camera>("Camera/CharaCamera");
  m_CharaLayer = Need("Chara");
  m_BgCanvasGroup = Need<CanvasGroup>("UICanvas/Bg");
  m_MapRect = Need("UICanvas/SafeArea/Map");
  m_MapCanvasGroup = m_MapRect->Get<CanvasGroup>();
  m_MapFadeAnim = m_MapRect->Get<Animator>();
  m_ScrollObj = Need("UICanvas/SafeArea/ScrollWindow");
  m_ScrollFadeAnim = m_ScrollObj->Get<Animator>();
  for (const Ref<CanvasGroup>& group : {m_BgCanvasGroup, m_MapCanvasGroup, m_ScrollObj->Get<CanvasGroup>()})
    group->SetAlpha(0);
}

void MainQuestMap::Release() {
  QuestMapScene::Release();
  ReleasePlayerSpine();
}

void MainQuestMap::OnAfterFrame() {
  QuestMapScene::OnAfterFrame();
  // The figure hangs under m_CharaLayer, outside the map's canvas group, so it has to copy the
  // map's alpha each frame to fade with it.
  if (m_PlayerSpine) m_PlayerSpine->m_Spine->SetAlpha(m_MapCanvasGroup->Alpha());
  if (m_MapPointSpine) m_MapPointSpine->Skeleton::SetAlpha(m_MapCanvasGroup->Alpha());
}

// --- The list ---

MainQuestMap::StageListNode::StageListNode(Node& row)
    : m_Button(row.Get<UIOCommonButton>()),
      m_List(row.Need("Button/List")),
      m_Focus(row.Need("Button/Focus")),
      m_MainQuestCampaignObj(row.Need("Button/parts_marker_campaign")) {
  m_Button->SetDragDistance(true, DRAG_DISTANCE);
}

void MainQuestMap::CreateStageScroll() {
  m_StageList.clear();
  for (const Row<MMainQuest::One>& stage :
       Chapters(Stages().IsMainHardQuest(UserData::Get()->m_SelectStage))) {
    if (IsReached(*stage)) m_StageList.push_back(stage->stage_id);
  }
  m_StageListScrollView.Show(m_ScrollObj, m_StageListNode, m_StageList.size(),
                             [this](StageListNode& row, int item) { ShowRow(row, m_StageList[item]); });
}

// A hard chapter looks like its normal twin.
void MainQuestMap::ShowRow(StageListNode& row, int stage_id) {
  // Does nothing if the row already shows this stage. m_StageID starts at 0, so a new row is
  // filled on its first call for any other id, and the tutorial finds its row by this value.
  if (std::exchange(row.m_StageID, stage_id) == stage_id) return;
  const bool isCurrent = stage_id == UserData::Get()->m_SelectStage;
  row.m_Focus->SetActive(isCurrent);
  row.m_List->SetActive(!isCurrent);
  const Node& look = isCurrent ? *row.m_Focus : *row.m_List;
  const int chapter = Stages().ConvertNormalStage(stage_id);
  const Row<MMainQuest::One> stage = Stages().Get(chapter);
  const Ref<RawImage> banner = look.Need<RawImage>("Banner");
  // Without this a reused row would keep the banner of its former chapter until the new one is
  // loaded.
  ClearPicture(banner);
  LoadAddressableTexture(Root::Get()->m_QuestSvrAssetMgr, banner, Address::MainQuestMapBanner(chapter));
  look.Need<Label>("StageText")->SetText(Format("{0}章　{1}", chapter, stage ? stage->name : ""));
  row.m_MainQuestCampaignObj->SetActive(TemporaryData::Get()->IsQuestCampaign(QuestType::Main, stage_id));
  row.m_Button->SetOnClick([this, stage_id] {
    m_SelectStage = stage_id;
    m_MainExec = MainExec::SELECT_STAGE;
  });
}

// The present chapter stands second in view.
void MainQuestMap::SetStartPosition() {
  constexpr int IN_VIEW = 3;
  const Ref<ScrollArea> list = m_StageListScrollView.GetScrollRect();
  const auto current = std::ranges::find(m_StageList, UserData::Get()->m_SelectStage);
  // Counts from 1. A stage that is not listed gives rows + 1, and the clamp below then puts the
  // list at its end.
  const int place = static_cast<int>(current - m_StageList.begin()) + 1;
  const int rows = static_cast<int>(m_StageList.size());
  // The test on rows also keeps the divisor below above zero. FitMovement() comes before the
  // counts and so runs for short lists too.
  if (!list || !FitMovement(*list) || place <= IN_VIEW || rows <= IN_VIEW) return;
  // 1 is the top and 0 the bottom. With 10 rows and the sixth one present, 4 of the 7 rows that do
  // not fit are scrolled past: 1 - 4/7 is about 0.43.
  list->SetVerticalPosition(
      std::clamp(1 - static_cast<float>(place - 2) / static_cast<float>(rows - IN_VIEW), 0.0f, 1.0f));
}

// --- The island ---

Step MainQuestMap::LoadWorldMap() {
  m_Reserve.Add(Root::Get()->m_QuestSvrAssetMgr->ReserveLoadGameObject(
      Address::MainQuestMap, [this](const TemplatePtr& map) {
        const Ref<Node> island = Instantiate(map, m_MapRect);
        for (const Row<MMainQuest::One>& stage : Chapters(false)) {
          const Ref<Node> place = island->Find(Format("{0}", stage->stage_id));
          if (!place) continue;
          place->SetActive(false);
          if (stage->IsImplementation()) m_WorldMapPoint[stage->stage_id] = place;
        }
      }));
  // The callback above fills m_WorldMapPoint, so the lookup has to wait for it. The island holds
  // only normal chapters, hence a hard stage stands at the place of its twin.
  co_await WaitReserved();
  const Ref<Node> place = m_WorldMapPoint.Get(Stages().ConvertNormalStage(UserData::Get()->m_SelectStage));
  if (!place) co_return;
  place->SetActive(true);
  CreatePlayerSpine(*place->Need("PlayerPos"));
  m_MapPointSpine = place->Find<SkeletonGraphic>("Spine");
  if (m_MapPointSpine) m_MapPointSpine->GetNode()->SetActive(false);
}

// Builds the figure on the first call; later calls only move it. The point lies on the canvas of
// the UI camera while the figure is placed for the character camera, so the position is converted
// between the two and then shifted by 1.1 along x.
void MainQuestMap::CreatePlayerSpine(const Node& rect) {
  constexpr float SIZE = 0.14f, MIX = 0.2f;
  constexpr Vec3 BESIDE{1.1f, 0, 0};
  if (!m_PlayerSpine) {
    m_PlayerSpine = SpineControl::CreateCostume(m_CharaLayer, 0, UserData::Get()->EquipPlayerAvatarSD());
    VeldSpine& figure = *m_PlayerSpine->m_Spine;
    figure.Play(SpineMotion::Body::start, false, 0)
        .SetFace(SpineMotion::Face::f_default)
        .SetEyeAnim(true, false);
    figure.AddNextMotion({.m_Body = std::string(SpineMotion::Body::idle),
                          .m_Face = std::string(SpineMotion::Face::f_default),
                          .m_IsLoop = true,
                          .m_MixDuration = MIX});
    figure.SetShadowActive(false);
    m_PlayerSpine->m_Transform->SetLocalScale(SIZE);
    Util::SetLayer(*m_PlayerSpine->m_Transform, ConstData::Layer_Staff());
  }
  m_PlayerSpine->m_Transform->SetPosition(
      Util::CanvasToWorld(rect, *m_UICamera, *Need("UICanvas"), *m_CharaCamera) + BESIDE);
}

void MainQuestMap::StartAreaAnimation() {
  if (!m_MapPointSpine) return;
  m_MapPointSpine->GetNode()->SetActive(true);
  m_MapPointSpine->Set(0, "spi_start", false);
  m_MapPointSpine->Queue(0, "spi_loop", true);
}

// --- Its life ---

Step MainQuestMap::Drive() {
  ShowTitle("章節變更");
  CreateStageScroll();
  co_await LoadWorldMap();
  SetStartPosition();
  co_await NextFrame();
  // The step is moved out, so it is handed over once. It runs alongside the fades below, of which
  // only the background's is awaited.
  StartRoutine(std::move(m_PrevSceneFadeOut));
  m_MapFadeAnim->Play("MainQuestMap_LeftAnim_In", 0);
  m_ScrollFadeAnim->Play("MainQuestMap_RightAnim_In", 0);
  co_await UIHelper::CanvasGroupFadeIn(m_BgCanvasGroup, FADE_RATE);
  StartAreaAnimation();
  co_await (UserData::Get()->m_TutorialStep == Tutorial::Step::QUEST_MAP ? Tutorial_NavigationNextStage()
                                                                         : IdleStep());
}

Step MainQuestMap::IdleStep() {
  for (;; co_await NextFrame()) {
    TakeCommonRequest(m_MainExec);
    if (m_MainExec == MainExec::CLOSE) co_return;
    if (m_MainExec == MainExec::SELECT_STAGE) {
      // Choosing the present chapter just closes the map; another one closes it only once
      // ChooseStage() reports success.
      if (m_SelectStage == UserData::Get()->m_SelectStage) co_return PlaySe(Se::CATEGORY_OK);
      if (co_await ChooseStage(m_SelectStage)) co_return;
    } else if (m_MainExec == MainExec::ADD_DIA) {
      co_await BuyDialog();
    } else if (m_MainExec == MainExec::HEAL_STAMINA) {
      co_await HealStaminaStep();
    }
    // Cleared after each turn, or the same request would be carried out again on the next frame.
    m_MainExec = MainExec::NONE;
    if (IsLeaving(QuestSelect::SlideBarExec::MAIN)) co_return;
  }
}

StepOf<bool> MainQuestMap::ChooseStage(int stage_id) {
  bool isReady = false;
  // The callback runs after the load step, so UserData stays untouched until then. The flag can be
  // captured by reference because this coroutine, which owns it, waits for the step.
  co_await MainQuestTop::CheckMapAsset(stage_id, [&isReady] { isReady = true; });
  if (!isReady) co_return false;
  UserData::Get()->m_SelectStage = stage_id;
  UserData::Get()->m_SelectArea = 1;
  co_return true;
}

Step MainQuestMap::Tutorial_NavigationNextStage() {
  constexpr int SECOND_CHAPTER = 2;
  co_await Seconds(PAUSE);
  const auto row = std::ranges::find(m_StageListNode, SECOND_CHAPTER, &StageListNode::m_StageID);
  if (row == m_StageListNode.end()) co_return;
  co_await GuidedTap(m_UICamera, row->m_Button->GetNode(), {.effect = Se::CATEGORY_OK});
  // The row's click handler only leaves a request for IdleStep(), and that loop does not run
  // during the tutorial, so the stage is chosen directly.
  co_await ChooseStage(SECOND_CHAPTER);
}

Step MainQuestMap::EndFadeOut() {
  m_MapFadeAnim->Play("MainQuestMap_LeftAnim_Out", 0);
  m_ScrollFadeAnim->Play("MainQuestMap_RightAnim_Out", 0);
  co_await UIHelper::CanvasGroupFadeOut(m_BgCanvasGroup, FADE_RATE);
}

}  // namespace game
