// The controller of a scene: switches to the next one at the end of a frame, owns the screens that it opens,
// and brings the dialogs with which a failed call, a time-out or a full device ends in the title.
//
// Every start passes through the scene "Root": a controller that is created without the root object orders
// it, and its SetUp never runs.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Step.h"
#include "engine/render/Camera.h"
#include "engine/scene/Component.h"
#include "game/frame/Scene.h"
#include "game/util/Callbacks.h"
#include "game/util/ReserveFuncGroup.h"

namespace game {

class Common;
class DBConnect;
class SubScene;
namespace ConstText {
struct DialogText;
}

class SceneBase : public engine::Component {
 public:
  template <class T>
  using Ref = engine::Ref<T>;

  static inline Ref<SceneBase> m_CurrentScene;

  ~SceneBase() override;

  // --- SceneBase.cpp ---

  void RequestScene(const Scene& scene) { m_RequestScene = &scene; }  // the last one of a frame counts
  bool m_IsChangeScene() const { return m_RequestScene != &Scene::NONE; }
  float m_CommonDepth() const;  // of the camera that draws header and footer; 0 without one
  void UpdateCommonDepth(float depth);
  void UpdateStamina();  // the LP in the header, at once
  static void ApplicationQuit();

  void OnCreated() final;
  void OnAfterFrame() override;  // refreshes the header, asks what is pending, then changes the scene

  // --- SceneBaseDialogs.cpp ---

  // Tells the player, then goes back to the title. The last four end in the first; none of the five ever
  // returns, and no code behind their call runs.
  engine::Step TitleBackDialogStep(ConstText::DialogText text);
  engine::Step ConnectErrorDialogStep(DBConnect* connect);  // with the reason of its last call
  engine::Step ConnectErrorDialogStep();
  engine::Step ConnectGachaErrorDialogStep();
  engine::Step ConnectTimeOutDialogStep();
  // Lets the player clear the cache. Never returns either: the title follows in any case.
  engine::Step NotEnoughCapacityDialogStep();
  engine::Step NotEnoughMovieCapacityDialogStep();  // only tells
  engine::Step DialogStep(ConstText::DialogText text);
  engine::Step DialogStepYesNo(ConstText::DialogText text, SimpleFunc OkFunc, std::string yesBtnText,
                               std::string noBtnText);

 protected:
  virtual void SetUp() {}  // when the scene is created; the root object and its services are there
  virtual void Release();  // before the next scene is loaded
  void CheckNextScene();

  // Screens directly below the scene. `Drive...` does it all for a screen of which no result is wanted.
  template <class T>
  Ref<T> CreateSubScene();
  template <class T>
  engine::Step DriveSubScene();
  Ref<SubScene> CreateSubScene(const std::string& name);  // by the name of its class
  engine::Step DriveSubScene(std::string name);
  engine::Step DriveSubScene(Ref<SubScene> scene);  // one that is made and prepared already
  void ReleaseSubScene(SubScene* scene);
  void ReleaseAllSubScenes();

  engine::Step SetTutorialStep(int tutchn, int tutstep);
  engine::Step Tutorial_RecordNext();  // the first run's next step, once the server knows it

  ReserveFuncGroup m_Reserve;
  const Scene* m_RequestScene = &Scene::NONE;
  std::vector<Ref<SubScene>> m_SubScenes;
  std::unique_ptr<Common> m_Common;  // the home scene has one
  Ref<engine::Camera> m_CommonCamera;
  Ref<engine::Node> m_CommonObj;   // of the common canvas
  Ref<engine::Node> m_CommonRect;  // its rectangle

 private:
  void Adopt(SubScene* scene);
  engine::Step EndStep(engine::Step farewell);  // which leads to the title
  engine::Step TellAndLeave(ConstText::DialogText text);
  void UpdateCommon();
  void ReleaseCommon();

  engine::Routine m_Farewell;
};

}  // namespace game

#include "game/frame/SubScene.h"

namespace game {

template <class T>
engine::Ref<T> SceneBase::CreateSubScene() {
  Ref<T> scene = SubScene::Create<T>();
  Adopt(scene);
  return scene;
}

template <class T>
engine::Step SceneBase::DriveSubScene() {
  co_await DriveSubScene(CreateSubScene<T>());
}

}  // namespace game
