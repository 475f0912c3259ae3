/*
 * Turns a list's limits into hidden sorts and filters, names the sorts, and runs the sort window
 * on the player's saved filter. EditPlayersFilter first removes what the list lacks, then hands
 * over an adjusted copy, and writes back and saves only when isUpdate_ is set.
 */
#include "game/card/sort/CardSortWindow.h"

#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"

namespace game {
namespace {

// Serves both enums because each has a CHARA and a SPECIAL_ATTACK.
template <class Type>
std::vector<Type> Hidden(bool chara, bool bonus) {
  std::vector<Type> types;
  if (chara) types.push_back(Type::CHARA);
  if (bonus) types.push_back(Type::SPECIAL_ATTACK);
  return types;
}

}  // namespace

std::vector<CardSortType> CardSortLimits::HiddenSorts() const {
  return Hidden<CardSortType>(hidesChara, hidesBonusSort);
}

std::vector<CardFilterType> CardSortLimits::HiddenFilters() const {
  return Hidden<CardFilterType>(hidesChara, hidesBonusFilter);
}

CardSortFilter CardSortLimits::WithOfferedSort(CardSortFilter filter) const {
  if (std::ranges::count(HiddenSorts(), filter.sortState_) > 0) filter.SetSortType(CardSortType::RARITY);
  return filter;
}

// Works on a copy, so the player's filter keeps its sort and flags for lists that do offer them.
CardSortFilter CardSortLimits::ForList(const CardSortFilter& filter) const {
  CardSortFilter narrowed = WithOfferedSort(filter);
  for (const CardFilterType type : HiddenFilters()) narrowed.AddIgnoreFilterType(type);
  return narrowed;
}

ENGINE_COMPONENT(CardSortWindow);

void CardSortWindow::SetUp() {
  DialogScene::SetUp();
  if (Tutorial::SealSkillSortFilter())
    RemoveFilterType({FilterType::ACTIVE_SKILL, FilterType::PASSIVE_SKILL, FilterType::CONCERT_SKILL});
}

std::string CardSortWindow::SortName(CardSortType type) {
  const auto& texts = MasterData::Texts();
  // The position is the number of the CardSortType, so the order must follow the enum. Numbers 0
  // to 11 have a name; a negative one turns into a huge index and gives an empty text as well.
  const std::vector<std::string> names = {
      texts.rarity(),           texts.lv_name(),           texts.status(),     texts.harmony_name(),
      texts.rhythm_name(),      texts.melody_name(),       texts.bloom_text(), texts.num_panel_release(),
      texts.chara_trust_unit(), texts.acquisition_order(), texts.chara(),      texts.card_bonus()};
  const auto index = static_cast<std::size_t>(type);
  return index < names.size() ? names[index] : "";
}

Step CardSortWindow::EditPlayersFilter(CardSortLimits limits) {
  UserData& user = *UserData::Get();
  RemoveSortType(limits.HiddenSorts());
  RemoveFilterType(limits.HiddenFilters());
  SetFilter(limits.WithOfferedSort(*user.cardSortFilter));
  co_await Drive();
  // Without a change the stored filter stays untouched, even if its sort was swapped for rarity in
  // the window.
  if (!isUpdate_) co_return;
  GetFilter(*user.cardSortFilter);
  user.SaveCardSort();
}

}  // namespace game
