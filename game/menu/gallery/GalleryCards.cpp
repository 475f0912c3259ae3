// Every released card, owned or not.
#include <algorithm>

#include "game/card/data/MAssistCard.h"
#include "game/card/data/MCard.h"
#include "game/card/sort/AssistCardSortWindow.h"
#include "game/card/sort/CardFilterDialog.h"
#include "game/master/MasterData.h"
#include "game/menu/gallery/GalleryScene.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/HaveCard.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

using gallery::GalleryCard;
using gallery::Node_gallery_card;

constexpr int DAY_SECONDS = 86400;
constexpr float HOLD_SECONDS = 1;

// The limit itself is excluded: if NEW_DAY were 7, a card would be recent for 604,800 seconds
// after registed_ and no longer at that very second.
bool IsRecent(const TrainingElemBase& card) {
  return card.registed_ + GalleryCard::NEW_DAY * DAY_SECONDS > Util::SvrDate();
}

// Expects the ids in ascending order, as the reversal for a descending list comes last. Each id
// must have a row in the given table, because the row is used unchecked.
template <class Table>
std::vector<int> Released(std::vector<int> ids, const Table& cards, bool isAscending) {
  std::erase_if(ids, [&](int id) { return !cards.Get(id)->IsImplementation(); });
  if (!isAscending) std::ranges::reverse(ids);
  return ids;
}

}  // namespace

// What a cell shows of a card. The property is attr for a card and instruments_type for an assist
// card. LookOf fills the fields by position, so their order matters, and those it leaves out stay
// false.
struct GalleryScene::CardLook {
  int rarity = 0, property = 0;
  bool isOwned = false, isNew = false, hasSecondImage = false;
};

// --- The lists ---

void GalleryScene::CreateCardDict() {
  // Gathers what sorting and filtering need to know of each card, unreleased ones included;
  // Released drops those later. Ownership is copied, so a card gained afterwards counts as missing
  // until this runs again. SetCardList reads the result, so this has to come first.
  const UserData& user = *UserData::Get();
  const MCard& cards = *MasterData::Get()->mCard;
  for (const int id : cards.GetCardIdList()) {
    const MCard::One& card = *cards.Get(id);
    Card_Dict.Set(id, GCard{.card_id = id,
                            .get_id = user.getCardCheck(id) ? user.GetCardSlot(id) : GCard::NOT_GET,
                            .rarity = card.rarity,
                            .attr = card.attr,
                            .chara_id = card.chara_id,
                            .implementation = card.implementation ? card.implementation->TickSecond() : 0});
  }
}

void GalleryScene::InitCard() {
  // The buttons bound below only write a command here; CardStep carries it out later. Both lists
  // are filled before the repaint, which reads the one of the current tab.
  m_CardExec = CardExec::NONE;
  SetCardList();
  SetAssistCardList();
  CardRepaint();
  BindListButtons(m_GalleryCard, m_CardExec);
  m_GalleryCard.CharaTab->SetOnClick([this] { m_CardExec = CardExec::TAB_CHARA; });
  m_GalleryCard.AssistTab->SetOnClick([this] { m_CardExec = CardExec::TAB_ASSIST; });
}

void GalleryScene::SetCardList() {
  m_AllCardList.ids =
      Released(GetSortAllCard(GCardFilter, Card_Dict), *MasterData::Get()->mCard, m_AllCardList.isAscending);
}

void GalleryScene::SetAssistCardList() {
  // While assist cards are sealed, their list stays as it was.
  if (Tutorial::SealAssistCard()) return;
  m_AllAssistCardList.ids = Released(m_AssistCardSortFilter.GetSortFilterList(),
                                     *MasterData::Get()->mAssistCard, m_AllAssistCardList.isAscending);
}

// The list of the inner tab from its top, and all that tells of it.
void GalleryScene::CardRepaint() {
  constexpr int CELLS = Node_gallery_card::NODE_NUM;
  const std::vector<int>& ids = ShownCards().ids;
  // Counts within the filtered list, so both numbers change with the filter.
  const auto owned = std::ranges::count_if(ids, [this](int id) { return LookOf(id).isOwned; });
  m_GalleryCard.SetNum(static_cast<int>(owned), static_cast<int>(ids.size()));
  m_GalleryCard.SetSortButton(ShownCards().isAscending);
  m_GalleryCard.FilterName->SetText(m_GalleryCard.IsAssist()
                                        ? AssistCardSortWindow::SortName(m_AssistCardSortFilter)
                                        : GalleryCardSortFilter::SortName(GCardFilter.GetSortType()));
  // The number of rows is rounded up: with 5 cells a row, 11 cards would need (11 + 4) / 5 = 3.
  // The callback keeps a reference to the member list, not a copy, so whoever changes the ids must
  // call CardRepaint to renew the row count.
  m_GalleryCard.Scroll.Show(m_GalleryCard.ScrollObj, m_NodeCardList, (ids.size() + CELLS - 1) / CELLS,
                            [this, &ids](Node_gallery_card& row, int line) {
                              int index = line * CELLS;
                              for (gallery::NodeCardOne& cell : row.nodes) {
                                // The last row may be partly filled; its spare cells are hidden,
                                // and index stops at the end of the list.
                                cell.Tf->SetActive(index < std::ssize(ids));
                                if (index < std::ssize(ids)) ShowCardCell(cell, ids[index++]);
                              }
                            });
}

// --- One card ---

GalleryScene::CardLook GalleryScene::LookOf(int card_id) const {
  // The id must belong to the table of the current tab, as the tab alone decides whether it is
  // looked up as a card or an assist card.
  const UserData& user = *UserData::Get();
  const UserData::GalleryCardOpenInfo& viewed = user.galley_cardopen_info;
  if (m_GalleryCard.IsAssist()) {
    const MAssistCard::One& row = *MasterData::Get()->mAssistCard->Get(card_id);
    const std::shared_ptr<HaveAssistCard> card = user.GetHaveAssistCardFromCardId(card_id);
    // A missing card has only its rarity and property; the marks stay false.
    if (!card) return {row.rarity, row.instruments_type};
    return {row.rarity, row.instruments_type, true,
            IsRecent(*card) && !viewed.IsOpenedAssistCard(user.GetAssistSlotIdFromCardId(card_id))};
  }
  const MCard::One& row = *MasterData::Get()->mCard->Get(card_id);
  const std::shared_ptr<HaveCard> card = user.GetHaveCardId(card_id);
  if (!card) return {row.rarity, row.attr};
  // New means both recently gained and not yet viewed at full size, so either time or a look ends
  // it.
  return {row.rarity, row.attr, true, IsRecent(*card) && !viewed.IsOpenedCard(user.GetHaveSlotId(card_id)),
          card->enableImageChange()};
}

void GalleryScene::ShowCardCell(gallery::NodeCardOne& cell, int card_id) {
  const CardLook look = LookOf(card_id);
  // The cell may still hold another card's icon, which would show until the new one is loaded.
  ClearPicture(cell.icon_chara);
  if (m_GalleryCard.IsAssist()) {
    LoadAddressableAssistCardIcon(OwnLoader(), cell.icon_chara, card_id);
  } else {
    LoadAddressableCardIcon(OwnLoader(), cell.icon_chara, card_id, 1);
  }
  // Rarity and property count from 1, the pictures from 0: rarity 3 takes frame 2.
  cell.icon_frame->Change(look.rarity - 1);
  cell.SetProperty(look.property - 1, m_GalleryCard.IsAssist());
  // The null for an owned card matters, as it takes the gray off a cell that showed a missing one.
  cell.SetGray(look.isOwned ? nullptr : m_Gray);
  cell.icon_lock->SetActive(!look.isOwned);
  cell.icon_new->SetActive(look.isNew);
  cell.icon_released->SetActive(look.hasSecondImage);
  cell.Button->SetScrollRect(m_GalleryCard.ScrollRect_);
  // The id is captured by value, so the button stays with this card until the cell is filled anew.
  cell.Button->SetOnClick([this, card_id] { TapCard(card_id); });
  // Holding for a second does the same as a tap.
  cell.Button->SetOnHold([this, card_id] { TapCard(card_id); }, HOLD_SECONDS, true);
}

void GalleryScene::TapCard(int card_id) {
  // CardStep keeps the command until the view or dialog has closed, so this also stops a tap from
  // changing SelectedCardID beneath it. Other waiting commands are replaced by the tap.
  if (m_CardExec == CardExec::SHOW_STILL || m_CardExec == CardExec::DIALOG) return;
  PlaySe(Se::CATEGORY_OK);
  SelectedCardID = card_id;
  m_CardExec = LookOf(card_id).isOwned ? CardExec::SHOW_STILL : CardExec::DIALOG;
}

// --- Commands ---

Step GalleryScene::CardStep() {
  // Carries out one waiting command and waits for its end.
  switch (m_CardExec) {
    case CardExec::NONE:
      co_return;
    case CardExec::SHOW_STILL:
      // Must be set before the view opens, as ShowCardStill only clears it.
      m_isChangeImg = LookOf(SelectedCardID).hasSecondImage;
      co_await ShowCardStill();
      break;
    case CardExec::DIALOG:
      co_await NoCardDialogStep();
      break;
    case CardExec::SORT_ORDER:
      ShownCards().isAscending = !ShownCards().isAscending;
      // Reversing the ids in place gives what a new sort with the flipped flag would, so the
      // filter need not run again.
      std::ranges::reverse(ShownCards().ids);
      CardRepaint();
      break;
    case CardExec::SORT:
      co_await (m_GalleryCard.IsAssist() ? AssistCardSortStep() : CardSortStep());
      break;
    case CardExec::TAB_CHARA:
    case CardExec::TAB_ASSIST:
      PlaySe(Se::TAB);
      // The tab has to change before the repaint, which asks it for the list, the counts and the
      // sort name.
      m_GalleryCard.SetTab(m_CardExec == CardExec::TAB_CHARA ? GalleryCard::CardTab::CHARA
                                                             : GalleryCard::CardTab::ASSIST);
      CardRepaint();
      break;
  }
  // Cleared only at the end, so a command given while this one ran is dropped with it.
  m_CardExec = CardExec::NONE;
}

Step GalleryScene::CardSortStep() {
  PlaySe(Se::OPEN);
  const Ref<CardFilterDialog> dialog = CreateSubScene<CardFilterDialog>();
  dialog->SetFilter(GCardFilter);
  co_await dialog->Drive();
  // Without a confirmed change the filter and list stay as they are. Otherwise the filter is
  // fetched first, since SetCardList sorts by it, and while the dialog still exists.
  if (dialog->isUpdate_) {
    dialog->GetFilter(GCardFilter);
    SetCardList();
    CardRepaint();
  }
  ReleaseSubScene(dialog);
}

Step GalleryScene::AssistCardSortStep() {
  using Sort = AssistCardSortType;
  const Ref<AssistCardSortWindow> window = CreateSubScene<AssistCardSortWindow>();
  // The choices on offer are set up first, then the current filter is laid over them, all before
  // the window runs.
  window->SetSortType({Sort::RARITY, Sort::PROPERTY, Sort::IMPLEMENT, Sort::CARD_SLOT});
  window->AddFilterType({AssistCardFilterType::IS_HAVE});
  window->RemoveFilterType({AssistCardFilterType::PASSIVE_SKILL});
  window->SetBlurActive(true);
  window->SetFilter(m_AssistCardSortFilter);
  co_await window->Drive();
  if (window->isUpdate_) {
    // The same order as in CardSortStep: filter, list, repaint, and only then the release.
    window->GetFilter(m_AssistCardSortFilter);
    SetAssistCardList();
    CardRepaint();
  }
  ReleaseSubScene(window);
}

}  // namespace game
