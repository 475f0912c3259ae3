// The settings of the list, its content, and what its buttons do.
#include "game/card/list/CardList.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "game/card/list/CardDetail.h"
#include "game/card/sort/CardSortWindow.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/player/BattleDeck.h"
#include "game/player/HaveCard.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"

namespace game {
namespace {

bool IsExchangeLesson() {
  return UserData::Get()->m_TutorialStep == Tutorial::Step::MAP_4_DECK_EXCHANGE;
}

}  // namespace

ENGINE_COMPONENT(CardList);

CardList& CardList::AddDeckRangeAllDecks() {
  for (const auto& deck : UserData::Get()->m_BattleDecks->m_Deck) {
    for (const BattleDeck::One& place : deck->m_CardSlot) AddToDeckRange(place.m_SlotID);
  }
  return *this;
}

void CardList::SetUntouchableSlot(const std::vector<int>& slots, const std::vector<int>& types) {
  m_UntouchableSlot.clear();
  // Slots and types belong together by position. With unequal lengths the surplus is ignored:
  // three slots and two types give two entries.
  for (std::size_t i = 0; i < std::min(slots.size(), types.size()); ++i)
    m_UntouchableSlot.push_back({slots[i], types[i]});
}

bool CardList::UntouchableCheck(int slot, int type) const {
  const UserData& user = *UserData::Get();
  const auto card = user.GetHave(slot);
  // The player type matches only itself, whatever the slots. Cards are compared by character, so a
  // different card of the same character is refused as well. A slot without an owned card matches
  // nothing.
  return std::ranges::any_of(m_UntouchableSlot, [&](const CardTypeSlot& other) {
    if (type == CardTypePlayer || other.type == CardTypePlayer) return type == other.type;
    const auto otherCard = user.GetHave(other.slot);
    return card && otherCard && card->chara_id() == otherCard->chara_id();
  });
}

// --- Content

CardSortLimits CardList::Limits() const {
  // The second value holds only without an event bonus, the third only when none of the three
  // bonus functions is set.
  return {IsGiftMode, !m_EventCardFunc, !m_EventCardFunc && !m_DropBonusCardFunc && !m_CoinUpCardFunc};
}

bool CardList::IsOther(int chara_id) {
  const Row<MCharaOne> chara = MasterData::Get()->mChara->Get(chara_id);
  // A character missing from the table does not count as "other".
  return chara && chara->sort_other;
}

bool CardList::IsListed(const HaveCard& card) const {
  // The order of these rules matters. A wanted card id is tested before everything, even for the
  // formation, which then skips the rules about characters. CharasId can still shut out the wanted
  // card, but draw_chara_id and sort_other_draw no longer touch it. With draw_chara_id set,
  // sort_other_draw is not asked.
  if (draw_card_id > 0 && card.card_id != draw_card_id) return false;
  if (IsNotFirstMode) return true;
  if (!CheckCard(card.chara_id())) return false;
  if (draw_card_id > 0) return true;
  if (draw_chara_id > 0) return card.chara_id() == draw_chara_id;
  return !sort_other_draw || !IsOther(card.chara_id());
}

void CardList::UpdateCardList() {
  const UserData& user = *UserData::Get();
  if (IsListSelectMode) {
    // A list of ids keeps the order it was given. Ids without a table row are dropped here, since
    // their entries could not be drawn.
    std::erase_if(m_CardListSlots, [](const CardTypeSlot& entry) {
      if (MasterData::Get()->mCard->Get(entry.card_id)) return false;
      LogWarning("No table knows card {0}", entry.card_id);
      return true;
    });
  } else {
    std::vector<int> slots =
        HaveCard::GetSortHaveCard(Limits().ForList(*user.cardSortFilter), user.haveCard, {}, m_EventCardFunc,
                                  m_DropBonusCardFunc, m_CoinUpCardFunc);
    std::erase_if(slots, [&](int slot) { return !IsListed(*user.GetHave(slot)); });
    m_CardListSlots = CardEntries::Of(slots, user.cardSortOrder);
    // Each of these steps puts its entry ahead of the one before, so they must stay in this order:
    // the caller's card first, then the remove entry in front of it. The caller's card is added
    // even if the filter or IsListed left it out; FirstSlot() of 0 adds nothing.
    m_CardListSlots.PutFirst(FirstSlot());
    if (m_isSetRemoveFlag && !IsNotFirstMode) m_CardListSlots.OfferRemove();
  }
  // Comes last so that the lesson's card stands ahead of even the remove entry. OnOpened looks for
  // it among the drawn rows.
  if (IsExchangeLesson() && user.GetHave(Tutorial::GACHA_1_CARD_SLOT))
    m_CardListSlots.PutFirst(Tutorial::GACHA_1_CARD_SLOT);
}

void CardList::InitCardStep() {
  UserData::Get()->LoadCardSort();
  m_Window->txt_noCard->SetText(MasterData::Texts().not_exist_sort_card());
  m_Window->SetScoutInfo(isTicketExchangeFlag || isPointExchangeFlag);
  // The ticket flag wins if both are set. In the other text "|" marks a line break; it is replaced
  // after the name is filled in, so a "|" in the name breaks the line too.
  m_Window->txt_GachaScoutInfo->SetText(
      isTicketExchangeFlag ? STR_TABLE::GACHA_TXT_SELECT_TICKET()
                           : ReplaceAll(Format(MasterData::Texts().scout_trade(), txt_ScoutName), "|", "\n"));
  m_Window->txt_SpecialAttack->GetNode()->SetActive(isSpecialAttackCautionFlag);
  m_Window->txt_SpecialAttack->SetText(txt_SpecialAttackCaution);
  startTime_ = clock::GameSeconds();
}

void CardList::ShowRows() {
  const UserData& user = *UserData::Get();
  m_Window->SetSortButton(user.cardSortOrder);
  m_Window->SetFilterName(CardSortWindow::SortName(Limits().WithOfferedSort(*user.cardSortFilter)));
  // The callback reads m_CardListSlots when a row is drawn, not now. After a change to the list
  // the rows must be shown again, or the count given here no longer fits.
  m_Window->ShowCards(node_Card, m_CardListSlots.size(), UiCardList::NODE_NUM,
                      [this](NodeCardOne& node, int index) { DrawEntry(node, m_CardListSlots[index]); });
}

// The values take turns with their bonuses.
void CardList::OnAfterFrame() {
  CardListBase::OnAfterFrame();
  // There may be frames before the window exists.
  if (m_Window) m_Window->Repaint();
}

// --- Buttons

const char* CardList::SortSound() const {
  return Se::CATEGORY_OK;
}

void CardList::FlipOrder() {
  UserData& user = *UserData::Get();
  // Turns only the saved setting. The entries already in m_CardListSlots are not moved here.
  user.cardSortOrder = !user.cardSortOrder;
  user.SaveCardSort();
}

Step CardList::SortStep() {
  const Ref<Node> dark = Need("UICanvas/bgBlack");
  // The list's own dark layer is off while the sort window is open, and comes back once that is
  // released.
  dark->SetActive(false);
  const Ref<CardSortWindow> window = CreateSubScene<CardSortWindow>();
  co_await window->EditPlayersFilter(Limits());
  // Without a change the list keeps its entries and is not built again.
  if (window->isUpdate_) {
    UpdateCardList();
    Refresh();
  }
  ReleaseSubScene(window);
  dark->SetActive(true);
}

Step CardList::CardDetailStep() {
  const Ref<CardDetail> detail = CreateSubScene<CardDetail>();
  // Entries of an id list have no slot, so the card is shown by its id, with the highest levels.
  if (IsListSelectMode) {
    detail->SetGachaCardId(m_Selected.card_id);
  } else {
    detail->SetCardSlot(m_Selected.slot);
  }
  co_await detail->Drive();
  // Taken over before the release, as the detail cannot be asked afterwards.
  status_val_ = detail->m_CommonStatus;
  ReleaseSubScene(detail);
}

Step CardList::RefusalStep() {
  return SimpleDialogStep(DialogText("無法選擇", "因羈絆已達上限，|無法使用道具。"));
}

Step CardList::DecidedStep() {
  if (m_OnTypeSelect) m_OnTypeSelect(CardTypeCard);
  // The rest undoes what OnOpened did for the lesson. The card goes back to its own parent before
  // the cover is hidden, otherwise it would vanish along with it, and the list can be scrolled
  // again.
  if (!m_IsGuided) co_return;
  if (m_PointedCard) m_Cover.resetParentObject(m_PointedCard);
  m_Cover.SetActive(false);
  m_Window->Scroll.GetScrollRect()->SetVertical(true);
}

// --- The guide points at one card, and nothing else can be touched

void CardList::OnOpened() {
  constexpr Vec3 MARK_ANGLES{0, 180, 0};
  constexpr Vec2 MARK_OFFSET{60, -40};
  m_IsGuided = IsExchangeLesson();
  if (!m_IsGuided) return;
  const Ref<Node> canvas = Need("TutoCanvas");
  canvas->SetActive(true);
  m_Cover.SetCardDeckMenuObj(*canvas);
  m_Cover.SetActive(true);
  // The list must not scroll now, or the rows would move away from under the mark.
  m_Window->Scroll.GetScrollRect()->SetVertical(false);
  for (const Node_card& row : node_Card) {
    // Searches the drawn nodes, not the entries, because the cover needs the node itself. If the
    // card is not among them, m_PointedCard stays empty, which DecidedStep allows for.
    const auto card = std::ranges::find(row.nodes, Tutorial::GACHA_1_CARD, &NodeCardOne::temp_Id);
    if (card == row.nodes.end()) continue;
    m_PointedCard = card->tf;
    m_Cover.setParentObject(m_PointedCard);
    // The position is read after the card has been handed to the cover. The mark sits beside it: a
    // card at (100, -50) puts it at (160, -90).
    m_Cover.SetPushButtonPos(MARK_ANGLES, m_PointedCard->AnchoredPosition() + MARK_OFFSET);
    return;
  }
}

}  // namespace game
