/*
 * Runs a tree of screens: each is made from a template, adopted by the screen that opens it,
 * driven to its end and released. Adoption passes on m_Common, saves and raises the header's
 * depth, and hides what a full screen covers. Release gives depth and visibility back, so both
 * must be called with the same choice about depth. After each frame a screen runs its reserved
 * work and blocks touches while it is covered. ProcCommon turns header, footer and back key into a
 * status or a local state, which AskCommon reduces to one request.
 */
#include "game/frame/SubScene.h"

#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "game/assets/SvrAssetManager.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"
#include "game/frame/ScreenParts.h"
#include "game/player/JumpData.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// Lies on a screen for as long as another one covers it. A stage or a story has places that catch no touch,
// and a finger there must not find the buttons behind.
class OutOfReach : public CanvasGroup {
 public:
  OutOfReach() { SetCatchesTouches(false); }
};

}  // namespace

SubScene::SubScene() = default;
SubScene::~SubScene() = default;

// --- Its life ---

Ref<SubScene> SubScene::Create(const ComponentClass& kind) {
  return CreateByName(kind.Name());
}

Ref<SubScene> SubScene::CreateByName(const std::string& name) {
  const Ref<SubScene> scene = Instantiate<SubScene>(LoadTemplate("Prefab/SubScene/" + name));
  // Whoever opens a screen uses it on the next line; this ends that routine, and the engine logs why.
  if (!scene) throw std::runtime_error("the screen " + name + " cannot be made from its template");
  return scene;
}

void SubScene::OnCreated() {
  if (!Root::IsRootBoot()) return Root::RootBoot();
  // Kept in a field before SetUp, since adopting, hiding and releasing read the field and not the
  // virtual method.
  m_IsFullScreen = IsFullScreen();
  SetUp();
}

void SubScene::OnAfterFrame() {
  m_Reserve.Check();
  const Ref<OutOfReach> mark = Get<OutOfReach>();
  const bool covered = IsCovered();
  // The mark is its own record of the state, so it is added once when covering begins and
  // destroyed once when it ends.
  if (covered && !mark) GetNode()->Add<OutOfReach>();
  if (!covered && mark) Destroy(mark);
}

void SubScene::Release() {
  // Pending work and routines stop first, so that they cannot run on while the parts they use are
  // taken down.
  m_Reserve.RemoveAll();
  StopRoutines();
  ReleaseNavigation();
  ReleaseAllSubScenes();
  if (m_OwnLoader) m_OwnLoader->Release();
}

void SubScene::RaiseCameras() {
  Util::RaiseCameras(GetNode()->GetAllBelow<Camera>());
}

SubScene::AssetLoader SubScene::OwnLoader() {
  if (!m_OwnLoader) m_OwnLoader = std::make_shared<SvrAssetManager>();
  return m_OwnLoader;
}

void SubScene::ReleaseNavigation() {
  for (const Ref<Node>& area : std::exchange(m_NavigationAreaObj, {})) Util::DestroyGameObject(area);
  Util::DestroyGameObject(m_NavigationObj);
  m_NavigationObj = nullptr;
  m_NavigationCameraSet = false;
}

void SubScene::RemoveSubScene(SubScene* scene) {
  if (!scene || scene->IsGone()) return;
  // The base Release removes the screen's own children in the same way, so a branch goes from its
  // front screen backwards.
  scene->Release();
  Util::DestroyGameObject(scene->GetNode());
}

void SubScene::RemoveSubScene(std::vector<Ref<SubScene>>& scenes) {
  for (const Ref<SubScene>& scene : std::exchange(scenes, {})) RemoveSubScene(scene);
}

// --- The screens in front of it ---

void SubScene::Adopt(SubScene* scene, bool updateDepth) {
  scene->m_ParentScene = this;
  scene->m_Common = m_Common;
  // Without this call m_BackupDepth stays 0, so such a screen must go through
  // ReleaseSubSceneNoUpdateDepth, or the header would be set to depth 0.
  if (updateDepth) scene->BackupCommonDepth();
  scene->SetCommonActive();
  m_SubScenes.push_back(scene);
  if (scene->m_IsFullScreen) SetActiveScene(false);
}

Step SubScene::DriveSubScene(std::string name) {
  co_await DriveSubScene(Adopted(CreateByName(name), true));
}

Step SubScene::DriveSubScene(Ref<SubScene> scene) {
  co_await scene->Drive();
  ReleaseSubScene(scene);
}

void SubScene::ReleaseSubScene_(SubScene* scene, bool retrunDepth) {
  if (!scene || scene->IsGone()) return;
  // All that is needed afterwards is read here, because RemoveSubScene destroys the screen.
  const bool restores = retrunDepth && scene->IsCommonUpdateDepth();
  const bool covered = scene->m_IsFullScreen;
  const Ref<SubScene> parent = scene->m_ParentScene;
  const float depth = scene->m_BackupDepth;

  RemoveSubScene(scene);
  std::erase(m_SubScenes, nullptr);
  if (m_Common) m_Common->skipScenesClear();
  if (!parent) return;
  if (covered) parent->SetActiveScene(true);
  // If the header stood at 10 and the screen raised it to 25, it returns to 10. The parent then
  // sets its own header parts below.
  if (restores && SceneBase::m_CurrentScene) SceneBase::m_CurrentScene->UpdateCommonDepth(depth);
  parent->SetCommonActive();
}

void SubScene::ReleaseAllSubScenes() {
  RemoveSubScene(m_SubScenes);
}

Step SubScene::FollowSubScene(Ref<SubScene> scene) {
  co_await scene->Drive();
  // Taken over before the release, which destroys the child that holds it.
  m_CommonStatus = scene->m_CommonStatus;
  ReleaseSubScene(scene);
}

// Windows show what lies behind them, so hiding and showing reach up to the next screen that covers
// everything.
void SubScene::SetActiveScene(bool isActive) {
  // With a window W on full screen A, opening a full screen on W hides W, then A, and stops there
  // because A is full. Closing it shows A first, then W.
  const bool withParent = !m_IsFullScreen && m_ParentScene;
  if (isActive && withParent) m_ParentScene->SetActiveScene(true);
  SetActiveThisScene(isActive);
  if (!isActive && withParent) m_ParentScene->SetActiveScene(false);
}

bool SubScene::m_IsCurrentSubScene() const {
  return std::none_of(m_SubScenes.begin(), m_SubScenes.end(), [](const auto& scene) { return bool(scene); });
}

bool SubScene::m_IsVisibleSubScene() const {
  return std::none_of(m_SubScenes.begin(), m_SubScenes.end(),
                      [](const auto& scene) { return scene && scene->m_IsFullScreen; });
}

bool SubScene::IsCovered() const {
  return std::ranges::any_of(m_SubScenes, [](const Ref<SubScene>& scene) {
    // A child whose node is inactive covers nothing, and neither does anything opened on it.
    return scene && scene->GetNode()->ActiveInTree() && (scene->m_IsFullScreen || scene->IsCovered());
  });
}

// --- Header and footer ---

void SubScene::SetCommon(Common* common) {
  m_Common = common;
}

void SubScene::SetCommonActive() {
  if (!m_Common) return;
  m_Common->setFooterScene();
  // A window that does not govern the header stops here and leaves the parts as they were set
  // before.
  if (!IsCommonUpdateDepth()) return;
  m_Common->SetActiveTitle(IsCommonTitleActive());
  m_Common->SetActiveTitleLabel(IsCommonTitleLabelActive());
  m_Common->SetActiveHeader(IsCommonHeaderActive());
  m_Common->SetActiveFooter(IsCommonFooterActive());
  m_Common->m_IsActiveVisitIcon = IsCommonNotesActive();
  m_Common->m_IsActivePracticeIcon = IsCommonPracticeNoteActive();
  m_Common->InitPushState();
}

void SubScene::BackupCommonDepth() {
  const Ref<SceneBase> scene = SceneBase::m_CurrentScene;
  if (!scene || !IsCommonUpdateDepth()) return;
  m_BackupDepth = scene->m_CommonDepth();
  scene->UpdateCommonDepth(Util::LargestCameraDepth(*GetNode()));
}

void SubScene::SetGachaMode(bool GachaFlag) {
  m_Common->GachaPointFlag = GachaFlag;
}

void SubScene::SetGachaTiket(int tickets) {
  m_Common->SetTiketDraw(tickets);
}

void SubScene::TiketDrawFlag(bool isActive) {
  m_Common->TiketDrawFlag(isActive);
}

bool SubScene::ProcCommon() {
  using LocalState = Common::LocalState;
  m_CommonStatus = Common::Status::NONE;
  m_CommonLocalState = LocalState::DEFAULT;
  if (m_Common) {
    m_Common->SceneChangeCheck(m_CommonStatus);
    m_CommonLocalState = m_Common->localState;
    // The request has been copied, so clearing it here makes each tap count for one call only.
    m_Common->ResetLocalState();
    // The back key acts as the title's back button, so it needs the title to be shown. When BACK
    // has already come in, the key is not asked and no sound is played here.
    if (IsEnableBackButton && IsCommonTitleActive() && m_CommonLocalState != LocalState::BACK &&
        Util::IsPressEscape()) {
      m_CommonLocalState = LocalState::BACK;
      PlaySe(Se::CANCEL);
    }
  }
  // Who came here from a mission goes back to the missions. A window in front of that place only closes.
  if (m_CommonLocalState == LocalState::BACK && IsCommonUpdateDepth() && JumpData::IsValidMission()) {
    JumpData::ResetMission();
    m_CommonStatus = Common::Status::JUMP_MISSION;
  }
  return m_CommonStatus >= 1 || m_CommonLocalState > LocalState::DEFAULT;
}

SubScene::CommonRequest SubScene::AskCommon() {
  using LocalState = Common::LocalState;
  if (!ProcCommon()) return CommonRequest::NONE;
  // Leaving wins over serving: once a destination is set, a wish for the shop or for stamina in
  // the same call is dropped.
  if (m_CommonStatus >= 1 || m_CommonLocalState == LocalState::BACK) return CommonRequest::CLOSE;
  if (m_CommonLocalState == LocalState::DIA_SHOP) return CommonRequest::ADD_DIA;
  // Other local states end as NONE although ProcCommon gave true, and TakeCommonRequest then
  // leaves the caller's command untouched.
  return m_CommonLocalState == LocalState::HEAL_STAMINA ? CommonRequest::HEAL_STAMINA : CommonRequest::NONE;
}

void SubScene::GotoTitle() {
  SceneBase::m_CurrentScene->RequestScene(Scene::TITLE);
}

}  // namespace game
