/*
 * Lets the player pick one owned card, or none, and leaves the answer in the Output fields. Drive
 * builds the list, then handles one m_MainExec command a turn until a choice or a close ends it.
 * PickHaveItemList makes Items from the player's filter and order, and UpdataListContents shows
 * them; filtering and sorting run both again, in that order.
 */
#include "game/card/FavoriteCardListDialog.h"

#include "game/card/sort/CardSortWindow.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/HaveCard.h"
#include "game/player/UserData.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// Used for the list and for the filter window alike, so the window offers just what the list can
// follow.
constexpr CardSortLimits WITHOUT_BONUSES;

}  // namespace

ENGINE_COMPONENT(FavoriteCardListDialog);

FavoriteCardListDialog::CharacterCard::CharacterCard(Node& node)
    : CardCell(node, "card_000_dummy", "imgctl_004"),
      ChangeObj(node.Need("parts_Change")),
      SettingImg(node.Need("settei")) {}

void FavoriteCardListDialog::CharacterCard::SetData(const HaveCard& card, bool isSet) {
  SetRarity(card.master->rarity - 1);
  Show(ChangeObj, card.enableImageChange());
  Show(SettingImg, isSet);
}

// Cells are used again for other entries, so the marks of an earlier card are hidden here. For a
// card they are left to SetData, which sets both.
void FavoriteCardListDialog::CharacterCard::SetRemove(bool isRemove) {
  ShowRemove(isRemove);
  if (!isRemove) return;
  Show(ChangeObj, false);
  Show(SettingImg, false);
}

FavoriteCardListDialog::NodecharacterCard::NodecharacterCard(Node& row) {
  // The node names count from 1: Node_card_fav_1 to Node_card_fav_8.
  for (int n = 1; n <= CARD_NUM_PROF; ++n) nodes.emplace_back(*row.Need(Format("Node_card_fav_{0}", n)));
}

void FavoriteCardListDialog::SetUp() {
  RaiseCameras();
  UserData::Get()->LoadCardSort();
  m_Window.emplace(*Need("UICanvas/Favorite_CardList"));
  m_Window->txt_noCard->SetText(MasterData::Texts().not_exist_sort_card());
  // SORT only flips the order, while FILTER opens the window where the sorting is edited.
  m_Window->SetButton([this] { m_MainExec = MainExec::SORT; }, [this] { m_MainExec = MainExec::FILTER; });
  m_Window->SetCloseButtonFunc([this] { m_MainExec = MainExec::CLOSE; });
}

Step FavoriteCardListDialog::Drive() {
  PickHaveItemList();
  UpdataListContents();
  PlaySe(Se::MENU);
  co_await m_Window->SetWindowInAnim();
  for (;; co_await NextFrame()) {
    if (Util::IsPressEscape()) m_MainExec = MainExec::CLOSE;
    if (ProcCommon() || m_MainExec == MainExec::CLOSE || m_MainExec == MainExec::DECIDE) break;
    if (m_MainExec == MainExec::FILTER) co_await StepFilter();
    if (m_MainExec == MainExec::SORT) StepSort();
    // Until this line the running command blocks Choose; from here on a card can be chosen again.
    m_MainExec = MainExec::NONE;
  }
  if (m_MainExec == MainExec::CLOSE) PlaySe(Se::CANCEL);
  if (m_MainExec == MainExec::DECIDE) PlaySe(Se::CHOICE);
  co_await m_Window->SetWindowOutAnim();
}

void FavoriteCardListDialog::PickHaveItemList() {
  const UserData& user = *UserData::Get();
  const CardSortFilter filter = WITHOUT_BONUSES.ForList(*user.cardSortFilter);
  m_Window->SetFilterName(CardSortWindow::SortName(filter));
  m_Window->SetSortButton(user.cardSortOrder);
  Items = CardEntries::Of(HaveCard::GetSortHaveCard(filter, user.haveCard, {}), user.cardSortOrder);
  // Runs on each rebuild, so the card that stands there now leads the list under any filter or
  // order.
  Items.PutFirst(SettingCardSlot);
  if (isSetRemoveFlag) Items.OfferRemove();
}

void FavoriteCardListDialog::UpdataListContents() {
  m_Window->SetCardNum(Items.CardCount());
  m_Window->ShowCards(Nodes, Items.size(), CARD_NUM_PROF,
                      [this](CharacterCard& cell, int index) { DrawEntry(cell, Items[index]); });
}

void FavoriteCardListDialog::DrawEntry(CharacterCard& cell, const CardTypeSlot& entry) {
  const Ref<ScrollArea> list = m_Window->Scroll.GetScrollRect();
  cell.SetRemove(entry.RemoveFlag);
  // The remove entry has no card behind it, so it must return before the slot is looked up.
  if (entry.RemoveFlag) return cell.SetRemoveFunc(list, [this] { Choose(INVALID_SLOT, -1); });
  const std::shared_ptr<HaveCard> card = UserData::Get()->GetHave(entry.slot);
  if (!card) return;
  if (cell.NeedsPicture(card->card_id, card->imageNo))
    LoadAddressableCard(OwnLoader(), cell.CardIconImg, card->card_id, card->imageNo);
  // Marks the card of this place and those of the others. A marked card can still be chosen.
  cell.SetData(*card, entry.slot == SettingCardSlot || std::ranges::count(DeckCardSlots, entry.slot) > 0);
  const auto choose = [this, slot = entry.slot, id = card->card_id] { Choose(slot, id); };
  // Both actions of the cell choose the card, as there is no detail view here. Slot and id are
  // captured by value and stay those of this filling.
  cell.SetCardFuncs(list, choose, choose);
}

// A touch while the window comes or goes after another button chooses nothing.
void FavoriteCardListDialog::Choose(int slot, int card_id) {
  if (m_MainExec != MainExec::NONE) return;
  OutputCardSlot = slot;
  OutputCardID = card_id;
  // Tells an emptied place from a closed dialog, since OutputCardSlot is INVALID_SLOT in both.
  setEmptyFlag = slot == INVALID_SLOT;
  m_MainExec = MainExec::DECIDE;
}

Step FavoriteCardListDialog::StepFilter() {
  const Ref<Node> dark = Need("UICanvas/Background");
  PlaySe(Se::START);
  co_await m_Window->SetWindowOutAnim();
  // The dialog's own background is off while the filter window is open and comes back before the
  // list does.
  dark->SetActive(false);
  const Ref<CardSortWindow> window = CreateSubScene<CardSortWindow>();
  co_await window->EditPlayersFilter(WITHOUT_BONUSES);
  if (window->isUpdate_) {
    PickHaveItemList();
    UpdataListContents();
  }
  ReleaseSubScene(window);
  dark->SetActive(true);
  PlaySe(Se::MENU);
  co_await m_Window->SetWindowInAnim();
}

void FavoriteCardListDialog::StepSort() {
  UserData& user = *UserData::Get();
  PlaySe(Se::START);
  // The order is part of PickHaveItemList, so the list is built again instead of being turned
  // round, which keeps the set card in front.
  user.cardSortOrder = !user.cardSortOrder;
  user.SaveCardSort();
  PickHaveItemList();
  UpdataListContents();
}

}  // namespace game
