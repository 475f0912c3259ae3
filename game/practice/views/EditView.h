// What a menu costs and may bring, and who is to practise it.
#pragma once

#include "game/practice/PracticeDeckDraft.h"
#include "game/practice/data/MFreePracticeReward.h"
#include "game/practice/views/BaseView.h"
#include "game/ui/SlideArea.h"

namespace game {

class FreePractice::EditView : public BaseView {
 public:
  EditView(FreePractice& parent, engine::Node& root);

  PracticeDeckDraft Draft;
  bool IsSendingDeck = false;

  void Init() override;
  void Update() override;
  void Term() override;
  Step FadeIn() override;
  Step FadeOut() override;

  void InitSpine() { InitSpine(_spineUnitList1, Draft.ActiveDeckID); }
  void TermSpine();
  Step SetSpinePrevPage(const char* effect);
  Step SetSpineNextPage(const char* effect);
  void StoreDecks();  // and sends them: once for each visit, by whichever way the player leaves

 private:
  struct EditSpineUnit : BaseSpineUnit {
    explicit EditSpineUnit(engine::Node& slot) : BaseSpineUnit(slot.Need("Spine")), root(&slot) {}
    Ref<engine::Node> root;
  };
  using Page = std::vector<EditSpineUnit>;  // the heroine, then the five members

  void BindButtons();
  void InitMusic();
  void InitSpine(Page& page, int deckID);
  void InitUnit(EditSpineUnit& unit, int slot, int avatar_id);
  void SelectDeck(int deckID);
  Step TurnPage(int deckID, std::string state, const char* effect);
  void Start();
  Step SendFreePracticeDeck(PracticeDeckDraft::Changes changes);
  Step LoadItemIcon();
  Step PlayDropItemFade();
  void ShowDrops(int page, float alpha);

  Row<MFreePracticeMenu::One> _menu;
  Page _spineUnitList1, _spineUnitList2;  // on show, and coming in
  FigureScreen _figureScreen;
  Ref<engine::Animator> _pageChangeAnimator;
  Ref<engine::EventTrigger> _swipeEventTrigger;
  SlideArea _slideArea;
  Ref<UIOCommonButton> _startButton;
  std::vector<Row<MFreePracticeReward::One>> _dropItemDataList;
  engine::Routine _dropItemFade;
  bool _isEditing = false, _isStartButtonPressed = false;
};

}  // namespace game
