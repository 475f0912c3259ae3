// A member's profile: the person from the waist up beside three pages, which are the cards with their trust,
// the voices, and who this is. Arrows and swipes lead to the next member; a side panel to the growth of a
// card.
//
// One class over several topics, with a source file for each, as the headings say.
#pragma once

#include <array>
#include <optional>

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "game/character/profile/TrustLadder.h"
#include "game/figure/SpineControl.h"
#include "game/frame/ParallelScene.h"
#include "game/player/CardSortFilter.h"
#include "game/practice/data/MFreePracticeLv.h"
#include "game/story/cast/StoryCharacter.h"
#include "game/ui/SlideArea.h"
#include "game/ui/SlideBar.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class HaveCard;

class CharaListTest : public ParallelScene {
 public:
  enum class TabMode { TRUST = 0, VOICE = 1, PROF = 2, REWARD = 3 };

  int DisplayedCharaID = 0;  // with whom it begins, and afterwards with whom it has ended

  Step Drive() override;
  void Release() override;
  void OnUpdate() override;
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  Step EndDrive() override { return Wait_(); }
  void SlideInScreen() override {}
  void SlideOutScreen() override {}
  Step SlideIn_() override { return {}; }
  Step SlideOut_() override { return {}; }
  Step Wait_() override { co_await engine::NextFrame(); }

  static std::string VoiceDetail(const std::string& words);  // as much as a row has room for

 private:
  using Node = engine::Node;
  using Animator = engine::Animator;

  enum class MainExec {
    NONE = 0,
    REWARD = 1,
    REWARD_CLOSE = 2,
    HEAL_STAMINA = 3,
    ADD_DIA = 4,
    TRUST_SORT = 5,
    TRUST_FILTER = 6,
    DETAIL_CARD = 7,
    MOVE_TAB = 8,
    PLAY_VOICE = 11,
    LEFT_TAP_CHARA = 12,
    RIGHT_TAP_CHARA = 13,
    LEFT_MOVE_CHARA = 14,
    RIGHT_MOVE_CHARA = 15,
    SIDE_PRACTICE = 16,
    SIDE_SKILL_LORD = 17,
    SIDE_BLOOMING = 18,
    ERROR_SKILL_LORD = 19,
    CLOSE = 20,
  };
  enum class RewardMode { TRUST = 0, PRACTICE = 1 };

  // The holder's animator fades and moves whoever stands in it.
  struct Figure {
    StoryCharacter chara;
    Ref<Animator> anim;
    Ref<Node> center;
  };
  struct RowNode {
    explicit RowNode(Node& row) : node(&row) {}
    Ref<Node> node;
    std::string picture;  // the address that it shows
  };
  struct Page {
    Ref<Node> tf;
    Ref<Animator> anim;
    UIOScrollViewWrapper ScrollView;
    std::vector<RowNode> Nodes;
  };

  // --- CharaListTest.cpp: the frame, the way from member to member, the commands ---

  void SetUp() override;
  void BindSwipe();
  void BindSidePanel();
  bool ListCharacters();
  Step EnterStep();
  void TakeInput();
  Step LeaveStep();
  Step ExecStep();
  Step LoadFigure(Figure* figure, int chara_id);
  Step ChangeCharacterData(int way);
  Step SideStep(int slideType);
  Step CardDetailStep();

  // --- CharaListPages.cpp: which page shows, and the one about the person ---

  Page& GetWindow(TabMode page) { return m_Pages[static_cast<int>(page)]; }
  Node& Parts(TabMode page) { return *GetWindow(page).anim->GetNode(); }
  void UpdateTabButton(TabMode page);
  void InitWindow(TabMode page);
  Step ChangeWindow(bool withFade);
  Step UIFade(const char* state);  // the figure, the bars and the page, "In" or "Out"
  void InitProfileWindow();
  void CreateProfileFigure(int sd_id);

  // --- CharaListTrust.cpp: the cards and the voices ---

  void BindTrustWindow();
  void InitTrustWindow();
  void PickCardListSlots();
  void FillCard(Node& seat, const std::shared_ptr<HaveCard>& card);
  void TrustWindowSort();
  Step TrustFilterDialog();
  void InitVoiceWindow();
  void FillVoice(Node& row, int number);
  Step PlayCharaVoice();
  void SaveCharaVoiceReward();

  // --- CharaListRewards.cpp: what trust and practice bring ---

  int TrustLv() const;
  int PracticeLv() const;
  Step UpdateRewardData();
  void ShowNextReward(std::optional<int> levels);  // still to go, once it is known
  Step CollectPracticeReward(bool asksServer);
  void ShowPracticeBonus();
  void InitRewardWindow();
  void FillTrustReward(RowNode& row, const TrustRward& reward);
  void FillPracticeReward(RowNode& row, const MFreePracticeLv::One& reward);
  void FillReward(RowNode& row, const std::string& picture, const std::string& name, const std::string& info,
                  std::optional<int> count, bool isObtained);
  Step OpenRewardDialog();
  Step CloseRewardDialog();

  MainExec m_MainExec = MainExec::NONE;
  TabMode ProfileTabModeNow = TabMode::TRUST, ProfileTabModeNext = TabMode::TRUST;
  std::vector<int> DisplayedCharaList;
  int IdxDisplayedCharaID = -1;

  Figure Character00, Character01;  // the one shown, and the one who leaves
  Ref<Animator> TabAnim, LeftButtonAnim;
  std::vector<Ref<UIOCommonButton>> Tab;
  std::array<Page, 4> m_Pages;
  SlideArea CharaSlideArea;
  std::optional<SlideBar> SlideMenuBar;
  SpineControl::Pointer profSpineChara;

  CardSortFilter SortFilter;
  std::vector<int> m_CardListSlots;

  int SlectRewardID = -1;  // the voice whose row was tapped
  bool bSaveReward = false;
  std::string m_PlayedVoice;

  TrustLadder m_Ladder;
  std::vector<TrustRward> m_ShownRewards;
  std::vector<Row<MFreePracticeLv::One>> m_PracticeRewards;
  RewardMode m_RewardMode = RewardMode::TRUST;
};

}  // namespace game
