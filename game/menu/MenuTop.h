// The menu hub: doors to windows of their own, and the way back to the title.
#pragma once

#include "engine/animation/Animator.h"
#include "game/frame/ParallelScene.h"

namespace game {

class UIOCommonButton;

class MenuTop : public ParallelScene {
 public:
  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    ADD_DIA = 2,
    HEAL_STAMINA = 3,
    PROFILE = 4,
    FRIEND = 5,
    GALLERY = 6,
    ITEM = 7,
    HELP = 8,
    OPTION = 9,
    DATA = 10,
    DESK = 11,
    TITLE = 12
  };

  static void Describe(engine::Description& description);

  bool m_GoTitle = false;  // the player wants to go back to the title

  Step StartDrive() override;
  Step Drive() override;
  bool IsCommonNotesActive() const override { return true; }
  Step EndDrive() override;
  void SlideInScreen() override {}
  void SlideOutScreen() override {}
  Step SlideIn_() override;
  Step SlideOut_() override;
  Step Wait_() override;
  void Apper();  // the buttons stand there at once

 protected:
  void SetUp() override;

 private:
  void InitMain();
  void ShowMarks();
  void SetTitle();
  Step FadeIn();
  Step FadeOut();

  Step MainStep();
  Step EnterStep();
  Step OneTimeGuideStep();
  Step ExecStep(MainExec exec);
  Step GoTitleStep();
  // Opens a window in place of the buttons; they come back unless it leads elsewhere.
  template <class T>
  Step WindowStep(bool isJump = false);
  Step GalleryStep();

  Ref<UIOCommonButton> m_ProfileButton, m_FriendButton, m_GalleryButton, m_ItemButton, m_HelpButton,
      m_OptionButton, m_DataButton, m_DeskButton, m_TitleButton;
  Ref<engine::Node> m_ProfielNewIconObj, m_FriendNewIconObj, m_ItemNewIconObj;
  Ref<engine::Animator> m_Anim;
  Ref<engine::CanvasGroup> SceneCanvasGroup;
  MainExec m_MainExec = MainExec::NONE;
};

}  // namespace game
