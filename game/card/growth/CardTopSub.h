// The frame around everything that grows a card. It shows one page at a time, and carries the chosen card and
// character from one to the next. A page says in m_Slide_Status which one it wants after itself.
#pragma once

#include <optional>

#include "engine/animation/Animator.h"
#include "game/frame/ParallelScene.h"
#include "game/player/data/Campaigns.h"
#include "game/ui/SeparateBg.h"

namespace game {

class CardScene;
class CardSelectScene;

class CardTopSub : public SubScene, public IF_SceneSelect {
 public:
  enum SCENE_ { NONE_ = -1, PRACTICE = 0, SKILL_ROAD = 1, BLOOMING = 2, MEMBER = 3, CARDLIST = 4 };
  static constexpr int SlideTypeMember = 1, SlideTypePractice = 2, SlideTypeSkillRoad = 3,
                       SlideTypeBlooming = 4, SlideTypeCardSelect = 5;
  // What the picker chooses a card for: commands of the members' hub.
  struct InScene {
    static constexpr int NONE = 0, PRACTICE = 5, BLOOMING = 7, SKILL_ROAD = 8, MEMBER = 11;
  };

  static inline float CardTopCameraDepth = 0;  // in front of all that there was when it was made

  int m_InScene = InScene::NONE;
  int SelectCardSlot = -1;
  bool IsSelectAssist = false;
  int SelectChara = -1;
  Ref<engine::Node> m_SeparateBgObj;  // the scenery

  Step Drive() override;
  void Release() override;
  void OnUpdate() override;
  bool IsCommonHeaderActive() const override { return false; }

  void SetPreScene(int scene_, int SceneMode_) override;
  bool ChangeScene() override { return SceneChangeFlag; }
  void ResetSelect() override {}
  void SetSideButton(bool flag) override;
  void SetBackButton() override {}  // the page's local state says the same

  Step ChangeBg(int page);

  static records::TRAINING_TYPE GetTrainingType(int inScene);

 private:
  void SetUp() override;
  void CloseSideMenu();
  Step SideMenuStep(bool opens);
  Step LoadBg(int asset_id, int timeZone);
  Step CreateNextScene();
  template <class Page>
  Ref<Page> CreatePage();
  void PrepareCardScene(CardScene& page);
  void PreparePicker(CardSelectScene& page);
  void TakeResult(ParallelScene& page);
  Step RemovePrevScene();

  int PreScene = NONE_, NextScene = NONE_;  // asked for, and shown
  int SceneMode = 0;
  bool SceneChangeFlag = false;
  bool SlideFlag = false;  // one page still leaves
  Ref<ParallelScene> m_PrevScene, m_CurrentScene;

  bool SlideMode = false, SlideUpdate = false;  // the side menu is open; its tab was tapped
  engine::Routine m_SideMove;
  Ref<engine::Node> m_SideTab, m_Black;
  Ref<engine::Animator> m_SideAnim;

  std::optional<SeparateBg> m_SeparateBg;
};

}  // namespace game
