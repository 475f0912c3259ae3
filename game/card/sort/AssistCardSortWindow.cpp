/*
 * Names the sorts of assist cards and runs the sort window on the player's saved filter.
 * EditPlayersFilter hands the filter to the window, waits for Drive, and writes it back and saves
 * only when isUpdate_ is set.
 */
#include "game/card/sort/AssistCardSortWindow.h"

#include "game/card/sort/CardSortWindow.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/UserData.h"

namespace game {

ENGINE_COMPONENT(AssistCardSortWindow);

std::string AssistCardSortWindow::SortName(AssistCardSortType type) {
  // These three are named here, before the cast below could look their numbers up in the table for
  // cards.
  switch (type) {
    case SortType::CARD_SLOT:
      return MasterData::Texts().acquisition_order();
    case SortType::PROPERTY:
      return MasterData::Texts().attr();
    case SortType::IMPLEMENT:
      return MasterData::Texts().addition_order();
    default:
      // Up to the skill road both kinds of cards count their sorts alike.
      return type <= SortType::SKILLROAD ? CardSortWindow::SortName(static_cast<CardSortType>(type)) : "";
  }
}

void AssistCardSortWindow::SetSortType(std::vector<SortType> types) {
  m_SortTypeList = std::move(types);
  m_isSortButtonSort = false;
}

// Not a coroutine itself, so the blur is set as soon as this is called; SetBlurActive has to come
// before.
Step AssistCardSortWindow::Drive() {
  m_BlurCamera->SetEnabled(m_isBlurActive);
  return SortWindowBase::Drive();
}

Step AssistCardSortWindow::EditPlayersFilter() {
  UserData& user = *UserData::Get();
  SetFilter(*user.assistCardSortFilter);
  co_await Drive();
  if (!isUpdate_) co_return;
  GetFilter(*user.assistCardSortFilter);
  user.SaveAssistCardSort();
}

}  // namespace game
