/*
 * Runs a scene: opens its screens, refreshes its header after each frame and leaves for the
 * requested scene. A controller created without the root orders the root's scene instead of
 * setting up. The screens borrow the header that the controller owns, so Release stops the
 * routines first, then removes the screens, and the header last.
 */
#include "game/frame/SceneBase.h"

#include "engine/scene/Scenes.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"

namespace game {

void Util::LoadLevel(const Scene& scene) {
  scenes::Load(scene.name);
}

void Util::LoadLevelAdditive(const Scene& scene) {
  scenes::LoadBeside(scene.name);
}

void Util::UnloadLevel(const Scene& scene) {
  scenes::Unload(scene.name);
}

void Util::DestroyScene(const Scene& scene) {
  Destroy(scenes::FindAnywhere(scene.name));
}

SceneBase::~SceneBase() = default;

void SceneBase::OnCreated() {
  if (!Root::IsRootBoot()) return Root::RootBoot();
  m_CurrentScene = this;
  SetUp();
}

void SceneBase::OnAfterFrame() {
  UpdateCommon();
  m_Reserve.Check();
  CheckNextScene();
}

void SceneBase::CheckNextScene() {
  if (!m_IsChangeScene()) return;
  Release();
  Util::LoadLevel(*m_RequestScene);
}

void SceneBase::Release() {
  StopRoutines();
  m_Reserve.RemoveAll();
  ReleaseAllSubScenes();
  ReleaseCommon();
}

void SceneBase::ApplicationQuit() {
  if (m_CurrentScene) m_CurrentScene->Release();
}

// --- Screens ---

void SceneBase::Adopt(SubScene* scene) {
  scene->SetCommon(m_Common.get());
  scene->BackupCommonDepth();
  scene->SetCommonActive();
  m_SubScenes.push_back(scene);
}

Ref<SubScene> SceneBase::CreateSubScene(const std::string& name) {
  const Ref<SubScene> scene = SubScene::CreateByName(name);
  Adopt(scene);
  return scene;
}

// Takes the name by value, as the routine may outlive the caller's string.
Step SceneBase::DriveSubScene(std::string name) {
  co_await DriveSubScene(CreateSubScene(name));
}

Step SceneBase::DriveSubScene(Ref<SubScene> scene) {
  co_await scene->Drive();
  // Not reached if the routine is stopped while the screen runs; ReleaseAllSubScenes then removes
  // it.
  ReleaseSubScene(scene);
}

void SceneBase::ReleaseSubScene(SubScene* scene) {
  SubScene::RemoveSubScene(scene);
  // A Ref to a removed screen compares equal to null, so this drops the dead entries.
  std::erase(m_SubScenes, nullptr);
  if (m_Common) m_Common->skipScenesClear();
}

void SceneBase::ReleaseAllSubScenes() {
  SubScene::RemoveSubScene(m_SubScenes);
}

// --- Header and footer ---

float SceneBase::m_CommonDepth() const {
  return m_CommonCamera ? m_CommonCamera->Depth() : 0;
}

void SceneBase::UpdateCommonDepth(float depth) {
  if (m_CommonCamera) m_CommonCamera->SetDepth(depth);
}

void SceneBase::UpdateStamina() {
  if (!m_Common) return;
  m_Common->GageUpdate(true);
  m_Common->UpdateStamina();
}

void SceneBase::UpdateCommon() {
  if (!m_Common) return;
  m_Common->SetUpdate(true);
  m_Common->GageUpdate(true);
  m_Common->UpdateUserData();
}

void SceneBase::ReleaseCommon() {
  // May run again when the game quits after a change of scene was begun; the null check then skips
  // it.
  if (m_Common) m_Common->Dispose();
  m_Common.reset();
}

}  // namespace game
