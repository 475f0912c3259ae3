// What a practice has found, six to a page. What came on top of the menu's usual number sparkles.
#include "engine/particles/ParticleSystem.h"
#include "game/master/MUtility.h"
#include "game/practice/data/MFreePracticeReward.h"
#include "game/practice/views/ResultView.h"
#include "game/ui/RewardIcon.h"
#include "game/ui/UIHelper.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// NO_PAGE gives only negative indexes, -6 to -1 with six places, so a list set to it comes out
// empty.
constexpr int PLACES = PracticeRules::DROPS_ON_A_PAGE, NO_PAGE = -1;

// Places count from 0, the scene's nodes from Item1.
Ref<Node> PlaceOf(Node& list, int place) {
  return list.Need(Format("Item{0}", place + 1));
}

}  // namespace

void FreePractice::ResultView::InitDrops() {
  SetText("Reward/Reward/Title", MasterData::Texts().get_item());
  // With no page current, ShowArrows hides both arrows until the first page is played.
  _currentPageIndex = NO_PAGE;
  ShowArrows();
  // The icons of the first page are set but left invisible; the second list stays empty until a
  // page is turned by hand.
  UpdateDropItemList(*_dropItemList1, 0, false);
  UpdateDropItemList(*_dropItemList2, NO_PAGE, false);
  while (std::ssize(_glitterEffect) < PLACES) {
    _glitterEffect.push_back(Instantiate(Parent.GlitterEffectBaseObj, Parent._effectLayer));
    _glitterEffect.back()->SetLocalScale(Util::ScreenScaleNormalize().y);
  }
  UpdateGlitterEffect(NO_PAGE);
}

std::vector<Ref<Node>> FreePractice::ResultView::UpdateDropItemList(Node& list, int page, bool isVisible) {
  const std::vector<int>& ids = _snapshot.RewardIDList;
  std::vector<Ref<Node>> filled;
  for (int place = 0; place < PLACES; ++place) {
    // Page 1, place 2 is reward 8, counted from 0.
    const int index = page * PLACES + place;
    const auto reward = index >= 0 && index < std::ssize(ids)
                            ? MasterData::Find(&MasterData::mFreePracticeReward, ids[index])
                            : nullptr;
    const Ref<Node> node = PlaceOf(list, place);
    // An index outside the list and an ID without a master row both leave the place hidden.
    node->SetActive(reward && isVisible);
    if (!reward) continue;
    node->Get<RewardIcon>()->Show(Parent.OwnLoader(), reward->RewardType, reward->RewardID,
                                  reward->RewardNum);
    // Also listed when invisible, so PlayDropItemPageAnimation can reveal the nodes one by one.
    filled.push_back(node);
  }
  return filled;
}

void FreePractice::ResultView::UpdateGlitterEffect(int page) {
  const Row<MFreePracticeMenu::One> menu = MenuOf(Practice.MenuID);
  for (int place = 0; place < std::ssize(_glitterEffect); ++place) {
    const int index = page * PLACES + place;
    // Rewards from index DropNum on are the extra ones. With a DropNum of 4 and 7 rewards, the
    // last two places of page 0 and the first of page 1 sparkle.
    const bool sparkles =
        menu && page >= 0 && index >= menu->DropNum && index < std::ssize(_snapshot.RewardIDList);
    _glitterEffect[place]->SetActive(sparkles);
    // The effects sit in a layer of their own and not in the list, so each must be moved to its
    // place.
    if (sparkles) _glitterEffect[place]->SetPosition(PlaceOf(*_dropItemList1, place)->Position());
  }
}

void FreePractice::ResultView::ShowArrows() {
  _leftArrowButton->GetNode()->SetActive(_currentPageIndex >= 1);
  _rightArrowButton->GetNode()->SetActive(_currentPageIndex >= 0 && _currentPageIndex < PageCount() - 1);
}

void FreePractice::ResultView::ShowCurrentPage() {
  // Back to the resting pose with the page in the first list and the second emptied, the state
  // from which every turn by hand starts.
  _pageChangeAnimator->Play("Default", 0);
  UpdateDropItemList(*_dropItemList1, _currentPageIndex, true);
  UpdateDropItemList(*_dropItemList2, NO_PAGE, false);
  UpdateGlitterEffect(_currentPageIndex);
  ShowArrows();
}

Step FreePractice::ResultView::PlayDropItemPageAnimation() {
  constexpr float BETWEEN_ITEMS = 0.02f, BETWEEN_PAGES = 0.3f;  // seconds
  for (int page = 0; page < PageCount() && !_isSkip; ++page) {
    if (page > 0) {
      co_await Seconds(BETWEEN_PAGES);
      // The second list is empty here, so the old page slides out and nothing comes in; the new
      // items then appear singly in the first list.
      _pageChangeAnimator->Play("Left", 0);
      co_await WaitAnimation(_pageChangeAnimator);
    }
    _currentPageIndex = page;
    _pageChangeAnimator->Play("Default", 0);
    ShowArrows();
    for (const Ref<Node>& item : UpdateDropItemList(*_dropItemList1, page, false)) {
      if (_isSkip) break;
      item->SetActive(true);
      PlaySe(Se::GET_ITEM);
      co_await Seconds(BETWEEN_ITEMS);
    }
  }
  // Played through or skipped, it ends on the last page: three pages give 2. Should PageCount be
  // 0, this is NO_PAGE and nothing is shown.
  _currentPageIndex = PageCount() - 1;
  ShowCurrentPage();
  Parent._glitterEffectCamera->GetNode()->SetActive(true);
}

Step FreePractice::ResultView::TurnPage(int way, const char* effect) {
  const int page = _currentPageIndex + way;
  // A swipe past either end gets no further than this.
  if (page < 0 || page >= PageCount()) co_return;
  // Keeps the next button from being pressed in mid-turn; touches return once the page has
  // settled.
  _nextButtonCanvasGroup->SetCatchesTouches(false);
  // The effects would not move along with the sliding lists, so they go out until ShowCurrentPage
  // places them again.
  UpdateGlitterEffect(NO_PAGE);
  UpdateDropItemList(*_dropItemList2, page, true);
  _currentPageIndex = page;
  PlaySe(effect);
  // Moving right can only reach the last page and moving left only the first, so the arrow that
  // hides is the one with nowhere left to go.
  if (page == 0 || page == PageCount() - 1)
    (way > 0 ? _rightArrowButton : _leftArrowButton)->GetNode()->SetActive(false);
  co_await UIHelper::WaitAnimation(_pageChangeAnimator, way > 0 ? "Left" : "Right");
  // The page that slid in on the second list is now drawn on the first, and the animator jumps
  // back to rest.
  ShowCurrentPage();
  _nextButtonCanvasGroup->SetCatchesTouches(true);
}

}  // namespace game
