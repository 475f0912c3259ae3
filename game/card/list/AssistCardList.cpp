/*
 * Lists the player's assist cards, or a given set of card ids, and opens the touched one in full.
 * UpdateCardList builds the entries from the filter and order kept in UserData, and ShowRows has
 * the window fill its cells from them through DrawEntry. Whoever changes the filter has to rebuild
 * the entries before drawing, as SortStep does. With isSelectListFlag the entries are bare ids, so
 * no owned card is looked up for them.
 */
#include "game/card/list/AssistCardList.h"

#include "game/card/list/AssistCardDetail.h"
#include "game/card/sort/AssistCardSortWindow.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/BattleDeck.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/UserData.h"

namespace game {

ENGINE_COMPONENT(AssistCardList);

AssistCardList& AssistCardList::AddDeckRangeAllDecks() {
  for (const auto& deck : UserData::Get()->m_BattleDecks->m_Deck) {
    for (const BattleDeck::One& place : deck->m_CardSlot) AddToDeckRange(place.m_AssistSlotID);
  }
  return *this;
}

// The filter and the order are loaded first because UpdateCardList and ShowRows read them from
// UserData.
void AssistCardList::InitCardStep() {
  UserData::Get()->LoadAssistCardSort();
  m_Window->txt_noCard->SetText(MasterData::Texts().not_exist_sort_assist_card());
  SetTitle(MasterData::Texts().assist_card_list());
}

void AssistCardList::UpdateCardList() {
  if (isSelectListFlag) return;
  const UserData& user = *UserData::Get();
  std::vector<int> slots =
      HaveAssistCard::GetSortHaveAssistCard(*user.assistCardSortFilter, user.haveAssistCard, {});
  // Leaves only the copies of one card: if slots 4, 7 and 9 hold cards 12, 30 and 12, a
  // draw_card_id of 12 keeps 4 and 9.
  if (draw_card_id > 0)
    std::erase_if(slots,
                  [&](int slot) { return user.GetHaveAssistCardFromSlotId(slot)->card_id != draw_card_id; });
  m_CardListSlots = CardEntries::Of(slots, user.assistCardSortOrder);
  // Comes after the sort, which would otherwise put the card to be replaced back among the rest.
  m_CardListSlots.PutFirst(FirstSlot());
  if (m_isSetRemoveFlag) m_CardListSlots.OfferRemove();
}

void AssistCardList::ShowRows() {
  const UserData& user = *UserData::Get();
  m_Window->SetSortButton(user.assistCardSortOrder);
  m_Window->SetFilterName(AssistCardSortWindow::SortName(*user.assistCardSortFilter));
  m_Window->ShowCards(
      node_AssistCard, m_CardListSlots.size(), UiAssistCardList::NODE_NUM,
      [this](NodeAssistCardOne& node, int index) { DrawEntry(node, m_CardListSlots[index]); });
}

void AssistCardList::DrawEntry(NodeAssistCardOne& node, const CardTypeSlot& entry) {
  const Ref<ScrollArea> list = m_Window->Scroll.GetScrollRect();
  // The entry is captured by value, since the list it came from may be rebuilt while the cell
  // still holds this function.
  const auto decide = [this, entry] { Touch(entry, CardExec::DECIDE_CARD); };
  node.SetLabel(OrganizedLabel);
  node.SetRemoveDraw(entry.RemoveFlag);
  if (entry.RemoveFlag) return node.SetRemoveFunc(list, decide);

  // An id entry stays without an owned card even if the player has that card, so it is drawn as a
  // new one, at level 1 with a new card's cap.
  const auto owned = isSelectListFlag ? nullptr : UserData::Get()->GetHaveAssistCardFromSlotId(entry.slot);
  const Row<MAssistCardOne> card =
      owned ? owned->master : MasterData::Find(&MasterData::mAssistCard, entry.card_id);
  if (!card) return;
  const int id = card->assist_card_id;
  node.SetCardFuncs(list, decide, [this, entry] { Touch(entry, CardExec::DETAIL_CARD); });
  // Cells are filled again and again, so the picture is loaded only when the cell last showed
  // another card.
  if (node.NeedsPicture(id))
    LoadAddressableAssistCardMiddle(Root::Get()->m_CardSvrAssetMgr, node.CardIconImg, id);
  node.SetRarity(card->rarity - 1);
  node.SetInstrumentIcon(card->instruments_type - 1);
  node.SetLvNum(owned ? owned->Level : 1, owned ? owned->MaxLevel() : HaveAssistCard(id, 0, 1, 0).MaxLevel());
  node.SetOrganize(&m_DeckRange, owned.get());
}

const char* AssistCardList::SortSound() const {
  return Se::CHOICE;
}

void AssistCardList::FlipOrder() {
  UserData& user = *UserData::Get();
  user.assistCardSortOrder = !user.assistCardSortOrder;
  user.SaveAssistCardSort();
}

// Only a changed filter rebuilds the list. isUpdate_ is read before the window is released.
Step AssistCardList::SortStep() {
  const Ref<AssistCardSortWindow> window = CreateSubScene<AssistCardSortWindow>();
  co_await window->EditPlayersFilter();
  if (window->isUpdate_) {
    UpdateCardList();
    Refresh();
  }
  ReleaseSubScene(window);
}

// An id entry has no slot to open, so it goes by card id. The detail's status is taken over before
// the sub-scene is released, and the list is repainted before it comes back in.
Step AssistCardList::CardDetailStep() {
  co_await m_Window->SetWindowOutAnim();
  const Ref<AssistCardDetail> detail = CreateSubScene<AssistCardDetail>();
  if (isSelectListFlag) {
    detail->SetAssistCardID(m_Selected.card_id);
  } else {
    detail->SetAssistCardSlot(m_Selected.slot);
  }
  co_await detail->Drive();
  status_val_ = detail->m_CommonStatus;
  ReleaseSubScene(detail);
  m_Window->Repaint();
  co_await ComeIn();
}

}  // namespace game
