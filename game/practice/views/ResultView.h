// What a practice has brought, block by block. A tap or the back key sends all that is left to its end; the
// dialogs that follow still wait for the player.
#pragma once

#include "game/practice/data/PracticeRules.h"
#include "game/practice/views/BaseView.h"
#include "game/story/cast/StoryCharacter.h"
#include "game/ui/SlideArea.h"

namespace game {

class FreePractice::ResultView : public BaseView {
 public:
  ResultView(FreePractice& parent, engine::Node& root);

  // --- ResultView.cpp: the course of it ---

  void Init() override;
  void Update() override;
  void Term() override;
  Step FadeIn() override;
  Step FadeOut() override;

  // --- ResultViewDrops.cpp: the pages of what was found ---

  Step SetDropItemListPrevPage(const char* effect) { return TurnPage(-1, effect); }
  Step SetDropItemListNextPage(const char* effect) { return TurnPage(1, effect); }

 private:
  using Standing = PracticeRules::Standing;

  // ResultView.cpp
  Step LoadWu();
  Step PlayResultInAnimation();
  Step Enter(std::string block);
  Step WaitAnimation(Ref<engine::Animator> animator);
  Step PlayFadeIn(Ref<engine::CanvasGroup> group);
  Step DialogsStep();
  template <class Dialog, class Prepare>
  Step Open(Prepare prepare);
  void SetControlsActive(bool isActive);
  void Next();

  // ResultViewDrops.cpp
  void InitDrops();
  int PageCount() const { return PracticeRules::PageCount(_snapshot.RewardIDList.size()); }
  std::vector<Ref<engine::Node>> UpdateDropItemList(engine::Node& list, int page,
                                                    bool isVisible);  // those that are set
  void UpdateGlitterEffect(int page);
  void ShowArrows();
  void ShowCurrentPage();
  Step PlayDropItemPageAnimation();
  Step TurnPage(int way, const char* effect);

  // ResultViewLevels.cpp: gauges that count up, through several levels if need be
  struct ResultSpineUnit : BaseSpineUnit {
    explicit ResultSpineUnit(engine::Node& unit) : BaseSpineUnit(unit.Need("Spine")), root(&unit) {}
    void Init(int avatar_id);
    void Update(Standing standing, int maxLevel, bool isLevelUp) const;
    Ref<engine::Node> root;
  };
  using ShowLevel = std::function<void(Standing, bool isLevelUp)>;
  void InitLevels();
  void SetPlayerLevel(Standing standing, bool isLevelUp);
  void SetBgmLevel(float exp, bool isMax);
  Step CountUp(std::function<void(float share)> show);
  Step CountLevels(Standing before, Standing after, int gain, std::function<int(int)> needOf, ShowLevel show);
  Step PlayPlayerLevelAnimation();
  Step PlayBgmLevelAnimation();
  Step PlayCharaLevelAnimation();

  const FreePracticeData::Snapshot& _snapshot;
  std::unique_ptr<StoryCharacter> _wu;
  std::string _voiceAddress;
  bool _isLoadedWu = false;
  bool _isPlayingAnimation = false, _isSkip = false;
  int _runningCountUps = 0;

  Ref<engine::Animator> _pageChangeAnimator;
  Ref<engine::Node> _dropItemList1, _dropItemList2;  // on show, and coming in
  Ref<UIOCommonButton> _leftArrowButton, _rightArrowButton;
  SlideArea _slideArea;
  int _currentPageIndex = 0;
  std::vector<Ref<engine::Node>> _glitterEffect;  // one for each place of a page

  std::vector<ResultSpineUnit> _spineUnitList;
  FigureScreen _figureScreen;
  Ref<engine::CanvasGroup> _nextButtonCanvasGroup;
};

}  // namespace game
