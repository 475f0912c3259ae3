/*
 * Runs the gallery's sort and filter dialog. SetUp binds the buttons to a command, and those for
 * sorts and filters to an index as well; Select only notes the two, and the loop in Drive passes
 * them to Serve, which changes workFilter_ and refreshes the buttons. baseFilter_ keeps the state
 * handed in, so that Drive can tell whether a confirmed result differs. A filter button's index is
 * its place in its category, with the all button at 0.
 */
#include "game/card/sort/CardFilterDialog.h"

#include "game/card/sort/SortWindow.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

using Filter = GalleryCardSortFilter;

// The grid has 4 * 6 = 24 places; the all button takes place 0, which leaves 23 for characters.
constexpr int BUTTONS_IN_LINE = 4, CHARA_LINES = 6;

// names[i] belongs to values[i], so the two lists must keep the same order and length.
struct Group {
  const char* path;
  std::vector<const char*> names;  // of its buttons
  std::vector<FilterValue> values;
};

// The place in this list becomes the category number given to the filter: 0 for the opened state,
// 1 for rarity, 2 for property. Reordering the groups would set the wrong flags.
std::vector<Group> FixedGroups() {
  const auto& texts = MasterData::Texts();
  return {{"Node_GetStatus/Check1/GetStatus_CheckBox",
           {"noGet", "Get"},
           {{1, texts.not_opened_yet()}, {2, texts.already_opened()}}},
          {"Node_Rarity/Check1/Rarity_CheckBox",
           {"N", "R", "SR", "SSR"},
           CategoryOf(CardFilterType::RARITY).values},
          {"Node_Property/Check1/Property_CheckBox",
           {"Sei", "Sai", "Syu"},
           CategoryOf(CardFilterType::PROPERTY).values}};
}

FilterValue AllButton() {
  return {FilterChoice::ALL, MasterData::Texts().filter_all()};
}

}  // namespace

ENGINE_COMPONENT(CardFilterDialog);

void CardFilterDialog::SetUp() {
  DialogScene::SetUp();
  WindowAnim = Need<Animator>("UICanvas/GalleryCardFilter/window_001");
  const Node* window = WindowAnim->GetNode();
  BindButton(window, "btn_OK/button_036_normal", sortButton_, SortButton::OK);
  BindButton(window, "btn_Cancel/button_038_normal", sortButton_, SortButton::BACK);
  BindButton(window, "Btn_Reset_1/btn_var3_007", sortButton_, SortButton::RESET);
  BindSorts();
  BindGroups(*window->Need("window_014_filter/ScrollV/ScrollV/Scroll/Content"));
  baseFilter_ = workFilter_ = Filter();  // now that the number of characters is known
}

void CardFilterDialog::BindSorts() {
  int index = 0;
  // The order has to follow Filter::SortType, as the index is cast to it: Rarity is 0 and Chara is
  // 4.
  for (const char* name : {"Rarity", "Property", "Add", "Get", "Chara"}) {
    const Ref<Node> tab = WindowAnim->Need(Format("window_014_sort/tab1/btn_{0}/button_010_normal", name));
    SetSortTabText(*tab, Filter::SortName(Filter::SortType{index}));
    CardSortButtons.push_back(tab->Get<UIOCommonButton>());
    CardSortButtons.back()->SetOnClick([this, index] { Select(SortButton::SELECT_SORT, index); });
    ++index;
  }
}

void CardFilterDialog::BindGroups(const Node& content) {
  int category = 0;
  for (const Group& group : FixedGroups()) {
    const Ref<Node> box = content.Need(group.path);
    // Must be added first to get index 0; in the rarity group N, R, SR and SSR then get 1 to 4.
    AddFilterButton(category, *box->Need("checkbtn_All/check_on"), AllButton());
    for (std::size_t i = 0; i < group.names.size(); ++i)
      AddFilterButton(category, *box->Need(Format("{0}/btn_{0}/check_001_on", group.names[i])),
                      group.values[i]);
    ++category;
  }
  BindCharacters(*content.Need("Node_Chara/CharaCheckBox"));
}

// Characters beyond the last place get no button.
void CardFilterDialog::BindCharacters(const Node& group) {
  const std::vector<FilterValue> charas = CharacterValues(STR_TABLE::SYS_TXT_OTHRE_BUTTON());
  Filter::FilterCharaDict = {{0, 0}};
  AddFilterButton(Filter::NODE_CHARA, *group.Need("Node_chraLine_1/btn_All/check_on"), AllButton());
  int lines = 1;
  for (int index = 1; index < BUTTONS_IN_LINE * CHARA_LINES; ++index) {
    const Ref<Node> line = group.Need(Format("Node_chraLine_{0}", index / BUTTONS_IN_LINE + 1));
    const Ref<Node> button = line->Need(Format("btn_chara_{0}/check_on", index));
    const bool isUsed = index <= std::ssize(charas);
    button->Parent()->SetActive(isUsed);
    // Places fill up in order, so a line is needed exactly when its first place is used. The first
    // line is not switched here, as it holds the all button.
    if (index % BUTTONS_IN_LINE == 0) line->SetActive(isUsed);
    if (!isUsed) continue;
    Filter::FilterCharaDict[charas[index - 1].value] = index;
    AddFilterButton(Filter::NODE_CHARA, *button, charas[index - 1]);
    lines = index / BUTTONS_IN_LINE + 1;
  }
  group.Parent()->SetHeight(static_cast<float>(lines) * group.Need("Node_chraLine_1")->Height());
}

void CardFilterDialog::AddFilterButton(int category, const Node& node, const FilterValue& value) {
  ShowFilterValue(node, value);
  auto& buttons = CardFilterButtons[category];
  // Packs the category into the command: category 3 becomes 7 + 3 = 10, and Serve subtracts
  // SELECT_STATE again.
  const SortButton command{static_cast<int>(SortButton::SELECT_STATE) + category};
  const int index = static_cast<int>(buttons.size());
  buttons.push_back(node.Get<UIOCommonSwitchButton>());
  buttons.back()->SetDragDistance(true).SetOnClick([this, command, index] { Select(command, index); });
}

// Only the latest press is kept until the loop in Drive picks it up.
void CardFilterDialog::Select(SortButton command, int index) {
  PlaySe(Se::CURSOR);
  sortButton_ = command;
  selectSortID_ = index;
}

// SetUp resets both filters, so this has to come after it.
void CardFilterDialog::SetFilter(const Filter& filter) {
  baseFilter_.Set(filter);
  workFilter_.Set(filter);
}

Step CardFilterDialog::Drive() {
  UpdateButtons();
  co_await Open(WindowAnim);
  for (;; co_await NextFrame()) {
    if (Util::IsPressEscape()) sortButton_ = SortButton::BACK;
    if (sortButton_ == SortButton::BACK || sortButton_ == SortButton::OK) break;
    // Cleared before it is served, so that one press acts once.
    if (sortButton_ != SortButton::NONE) Serve(std::exchange(sortButton_, SortButton::NONE));
  }
  const bool isConfirmed = sortButton_ == SortButton::OK;
  PlaySe(isConfirmed ? Se::DECISION : Se::CANCEL);
  co_await NextFrame();
  isUpdate_ = isConfirmed && !baseFilter_.Compare(workFilter_);
  co_await Close(WindowAnim);
}

void CardFilterDialog::Serve(SortButton command) {
  if (command == SortButton::RESET) {
    PlaySe(Se::DECISION);
    // baseFilter_ stays as handed in, so a confirmed reset counts as a change if that state was
    // not the default.
    workFilter_ = Filter();
  } else if (command == SortButton::SELECT_SORT) {
    workFilter_.sortState_ = Filter::SortType{selectSortID_};
  } else {
    workFilter_.SetFlag(static_cast<int>(command) - static_cast<int>(SortButton::SELECT_STATE),
                        selectSortID_);
  }
  UpdateButtons();
}

void CardFilterDialog::UpdateButtons() {
  for (int index = 0; index < std::ssize(CardSortButtons); ++index)
    CardSortButtons[index]->SetActive(Filter::SortType{index} != workFilter_.sortState_);
  for (int category = 0; category < Filter::NODE_TYPE_NUM; ++category) {
    int index = 0;
    // The buttons are visited in the order AddFilterButton stored them, so index is again the
    // place that Select reports.
    for (const Ref<UIOCommonSwitchButton>& button : CardFilterButtons[category])
      button->setSwitchFlag(workFilter_.GetFlag(category, index++), false);
  }
}

}  // namespace game
