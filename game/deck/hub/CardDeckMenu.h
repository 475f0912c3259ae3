// The members' hub, which is the card tab: a lounge in which small figures walk about, with the ways to
// growth on the right, and those to decks, members and presents on the left.
//
// One class over several topics, with a source file for each, as the headings say.
#pragma once

#include <array>
#include <optional>

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "game/deck/hub/HubBalloon.h"
#include "game/deck/hub/SDChara.h"
#include "game/deck/hub/TopMiniChara.h"
#include "game/frame/ParallelScene.h"
#include "game/title/TutorialBlack.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class CardDeckMenu : public ParallelScene {
 public:
  Step StartDrive() override;
  Step Drive() override;
  bool IsCommonNotesActive() const override { return true; }
  bool IsCommonPracticeNoteActive() const override { return false; }  // a button here says it
  Step EndDrive() override { return FadeOut(); }
  void Release() override;
  void SetActiveThisScene(bool isActive) override;
  void OnUpdate() override;
  void OnAfterFrame() override;
  void SlideInScreen() override {}
  void SlideOutScreen() override {}
  Step SlideIn_() override { return {}; }
  Step SlideOut_() override { co_await engine::Seconds(0.3f); }  // the next screen fades in before it
  Step Wait_() override { co_await engine::NextFrame(); }

  static bool IsHaveGift();
  static bool IsHaveCake();
  static bool IsBirthdayCakeCP();
  // Nobody stands twice in the deck: the one who makes room takes the newcomer's former place.
  static void PutIntoDeck(std::vector<SDDeck::One>& deck, int place, int slot, int avatar, int serverAvatar);

  const Walkers& GetWalkers() const { return sdCharaList_; }
  const HubShow& GetShow() const { return m_Show; }

 private:
  using Node = engine::Node;
  using Animator = engine::Animator;

  enum class MainExec {
    NONE = 0,
    RETURN = 1,
    ADD_DIA = 2,
    HEAL_STAMINA = 3,
    DECK = 4,
    PRACTICE = 5,
    BLOOMING = 7,
    SKILL_GROW = 8,
    FREE_PRACTICE = 9,
    MEMBER = 11,
    CHARA = 14,
    GIFT = 15,
    BIRTHDAY = 16,
    POSTER_EXPAND = 17,
  };
  enum class SDExec {
    NONE = 0,
    BACK = 2,
    ADD_DIA = 3,
    HEAL_STAMINA = 4,
    CLOSET = 5,
    CHANGE = 6,
    POSTER_LIST = 7
  };
  // The first four hang on the right.
  enum Place { SKILL_ROAD, LESSON, BLOOM, FREE, ARRANGE, PRESENT, DECKS, MEMBERS, CAKE, BUTTON_NUM };

  struct HubButton {
    Ref<Node> obj;
    Ref<Animator> anim;
    Ref<UIOCommonButton> button;
  };
  struct PosterRow {
    explicit PosterRow(Node& row) : node(&row) {}
    Ref<Node> node;
    std::array<int, 4> posters{};  // that its cells show
  };

  // --- CardDeckMenu.cpp: its life, and what leads here ---

  void SetUp() override;
  void SetDepth();
  Step FadeOut();
  Step ShowButtonsStep();
  void ShowTitle(bool isAnimated);
  static bool IsDirectJump();
  MainExec JumpCommand();
  Step EnterStep();
  Step GuideStep();
  void PointAt(Place place);
  void EndPointing();
  Step MainStep();
  Step ExecStep();
  Step HeaderStep(Step window);

  // --- CardDeckButtons.cpp: the nine buttons and their marks ---

  void BindButtons();
  void InitMainStep();
  Step ButtonSlideAnim(const char* state);
  void SetLeftButtonActive(bool isActive);
  void SetLowerButtonsActive(bool isActive);
  void SetGiftAnim(bool isActive);
  void UpdateCampaign();
  void UpdateFreePracticeStatus();
  void Hold(bool isHeld);  // the walkers and the marks rest while another screen is in front

  // --- CardDeckSteps.cpp: the screens that it opens ---

  Step DeckStep();
  Step GrowthStep(int page, int inScene, int cardTransition);
  Step SkillGrowStep();
  Step CardTopSubStep(int page, int inScene);
  Step ComeBackStep();
  Step MemberStep();
  Step FreePracticeStep();

  // --- CardDeckWalkers.cpp: the figures, and their thanks for presents ---

  void InitSDChara();
  void SetSDCharaPos();
  void ReleaseSDChara();
  void UpdateWalkers();
  void CreateGiftChara();
  void ReleaseEffectChara();
  void CutShowShort();
  void LockForCake(bool isLocked);
  Step PresentStep(bool isCake);
  void StartGiftShow(int card_id, int item_id);
  void StartCakeShow(int chara_id, int item_id, int givenNum);
  void StopPerformer();
  Step GiftEndStep();

  // --- CardDeckArrange.cpp: who walks about, and in which clothes ---

  Step ArrangeStep();
  Step SDChangeStep();
  Step ArrangeExecStep();
  Step ClosetStep();
  Step ChangeSDDeckStep();
  engine::StepOf<int> CardSelectStep();
  engine::StepOf<bool> SelectCostumeStep(int slot);
  Step SaveDeck();

  // --- CardDeckPosters.cpp ---

  void BindPosters();
  void LoadPosterImage();
  void ShowPosterMarks(bool isArranging);
  Step PosterChoiceStep();
  Step InitPosterList();
  void FillPosterRow(PosterRow& row, int number);
  Step PosterListStep();
  Step ClearNewPosterFlags();
  Step PosterExpandStep();

  MainExec mainExec_ = MainExec::NONE;
  SDExec sDExec = SDExec::NONE;
  bool m_IsGuided = false;  // header and back key are not read
  int SelectCardSlot = -1, SelectChara = -1;
  int selectCardChange = -1;  // the place of the deck that is being changed

  std::array<HubButton, BUTTON_NUM> m_Buttons;
  Ref<Animator> CampaignAnim;
  TutorialBlack m_Cover;
  Ref<Node> m_PointedButton;

  Walkers sdCharaList_;
  std::unique_ptr<SDChara> sdEffectChara;
  HubShow m_Show;
  bool bMiniCharaActtion = true, bHoldCharaAciton = false;
  bool DialogFlag = false;  // the thanks for a gift are over, and what it has opened is to be told
  bool m_IsLockedForCake = false;
  Ref<Node> sdParent_, m_GiftStage;
  std::optional<HubBalloon> m_Balloon;
  std::optional<TopMiniChara> topMiniChara;

  Ref<Node> m_Easel;
  std::vector<int> m_OpenPosterList;
  std::vector<PosterRow> m_NodeStillList;
  UIOScrollViewWrapper m_PosterChangeScroll;
  int m_SelectedPosterId = 0;
  bool m_IsPosterClosed = false;
};

}  // namespace game
