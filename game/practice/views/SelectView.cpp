/*
 * Lists the practice menus that can be started, or whose premise can, sorts them by the player's
 * settings and hands a tap on to the rest of FreePractice. Init collects the menus, sorts and
 * shows them, and scrolls to the one chosen last; Fill draws a single row from _menus whenever the
 * scroll list asks for it. The order of _menus is the order on screen, so whatever sorts it again
 * has to repaint the scroll list, as ApplySettings does.
 */
#include "game/practice/views/SelectView.h"

#include "game/master/MUtility.h"
#include "game/player/Tables.h"
#include "game/practice/data/PracticeRules.h"
#include "game/ui/Caption.h"
#include "game/ui/TextExtensions.h"
#include "game/util/Clocks.h"

namespace game {

ENGINE_COMPONENT(FreePracticeCampaignLabel);

void FreePracticeCampaignLabel::SetActive(const OrderedMap<FreePracticeData::CampaignType, bool>& running) {
  Need<Label>("SuccessCamp/Text")->SetText(MasterData::Texts().great_success_probability());
  Need("SuccessCamp")->SetActive(running.Get(FreePracticeData::CampaignType::GreatSuccessRateUp));
}

FreePractice::SelectView::SelectView(FreePractice& parent, Node& root) : BaseView(parent, root) {
  AnimatorList = {root.Need<Animator>("window")};
  Bind("window/Sort", MainExec::SelectSortFilter, Se::CATEGORY_OK);
  // The direction is flipped in place, without Ask: ApplySettings saves the flag, sorts again and
  // repaints.
  root.Need<UIOCommonButton>("window/Reverse")->SetOnClick([this] {
    PlaySe(Se::CATEGORY_OK);
    Practice.Settings->IsMenuAscending = !Practice.Settings->IsMenuAscending;
    ApplySettings();
  });
}

void FreePractice::SelectView::Init() {
  Transform->Need<FreePracticeCampaignLabel>("window/Campaign")->SetActive(Practice.GetCampaignStatus());
  _menus.clear();
  for (const int id : OrEmpty(MasterData::Get()->mFreePracticeMenu).GetImplementedPracticeIDList()) {
    // A locked menu is listed too if its premise is available; Fill then disables its button. If
    // the premise is locked as well, the menu is left out.
    if (Practice.IsAvailableMenuID(id) || Practice.IsAvailableMenuID(MenuOf(id)->PremiseID))
      _menus.push_back(MenuOf(id));
  }
  UpdatePracticeIDList();
  // The callback looks up _menus at the time of the call, so after a new sort Repaint is enough;
  // the number of rows has not changed.
  _scrollWrapper.Show(Transform->Need("window/ScrollV/ScrollV"), _nodeList, _menus.size(),
                      [this](ScrollNode& row, int item) { Fill(*row.node, *_menus[item]); });
  ShowSelectedMenu();
  SetText("window/Empty", MasterData::Texts().free_practice28());
  Show("window/Empty", _menus.empty());
}

// A little below the top, so that the player sees that there is more above.
void FreePractice::SelectView::ShowSelectedMenu() {
  constexpr float OWN_SHARE = 0.7f;
  const int index = static_cast<int>(
      std::ranges::find(_menus, Parent._selectedMenuID, &MFreePracticeMenu::One::ID) - _menus.begin());
  // A menu that is not listed, or an empty list, leaves the scroll position as it is.
  if (index == std::ssize(_menus)) return;
  // Really moves the list in order to read the normalized position of an item, so the final
  // position has to be set afterwards.
  const auto positionOf = [this](int item) {
    _scrollWrapper.SetPosition(item);
    return _scrollWrapper.NormalizedPosition();
  };
  const float own = positionOf(index), above = positionOf(std::max(0, index - 1));
  // With above at 0.50 and own at 0.40 the list stops at 0.43. For index 0 both are the same item,
  // and the list stands exactly there.
  const float position = std::lerp(above, own, OWN_SHARE);
  _scrollWrapper.SetNormalizedPosition(position).SetValue(position);
}

void FreePractice::SelectView::ApplySettings() {
  Practice.Settings->Save();
  UpdatePracticeIDList();
  _scrollWrapper.Repaint();
}

void FreePractice::SelectView::UpdatePracticeIDList() {
  const FreePracticeSettings& settings = *Practice.Settings;
  const bool isAscending = settings.IsMenuAscending;
  const auto compare = settings.MenuSortType == FreePracticeMenuSort::RequiredTime
                           ? PracticeRules::CompareRequiredTime
                           : PracticeRules::CompareMenuGroup;
  // The direction goes into compare, so its result is not negated here. Equal menus keep the order
  // they had before the sort.
  std::ranges::stable_sort(_menus,
                           [&](const auto& a, const auto& b) { return compare(*a, *b, isAscending) < 0; });

  const MUtility& texts = MasterData::Texts();
  SetCaption("window/Reverse", isAscending ? texts.ascending_order() : texts.descending_order());
  Transform->Need<Caption>("window/Reverse")
      ->SetIcon(LoadPicture(isAscending ? "art/emblem/sort-up" : "art/emblem/sort-down"));
  SetCaption("window/Sort", settings.MenuSortTypeName());
}

void FreePractice::SelectView::Fill(Node& row, const MFreePracticeMenu::One& menu) {
  // The ID is copied, because the handlers run after Fill has returned. A refused tap records it
  // as well as a start does, so ShowSelectedMenu can return to that row at the next Init.
  const auto ask = [this, id = menu.ID](const char* effect, MainExec exec) {
    return [=, this] {
      PlaySe(effect);
      Parent._selectedMenuID = id;
      Ask(exec);
    };
  };
  UIOCommonButton& button = *row.Get<UIOCommonButton>();
  button.SetOnClick(ask(Se::DECISION, MainExec::Edit))
      .SetOnDisableClick(ask(Se::CANCEL, MainExec::ErrorPremiseNotCleared));
  button.SetDragDistance(true).SetDisable(!Practice.IsAvailableMenuID(menu.ID));

  const MUtility& texts = MasterData::Texts();
  const std::optional<Date> limit = menu.LimitDate();
  TextExtensions::SetScaledText(*row.Need<Label>("Name"), menu.Name);
  row.Need<Label>("NeedLP")->SetText(texts.unit_text_stamina() + std::to_string(menu.Stamina));
  row.Need<Label>("Limit")->SetText(limit ? Format(texts.SYS_FMT_MADE(), limit->ToYMDhmString())
                                          : texts.SYS_TXT_KIGENNASHI());
  row.Need<Label>("NeedTime")->SetText(Util::SecondToHMMSS(menu.RequiredTime));
}

}  // namespace game
