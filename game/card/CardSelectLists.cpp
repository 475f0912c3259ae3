/*
 * Decides which of the player's cards CardSelectScene lists and fills the cells that show them.
 * UpdateList builds the slot ids of the current tab from the player's filter and order, and
 * ShowList then hands them to that tab's window, which fills its cells by index through FillCard
 * or FillAssistCard. The two belong together, as the cells read m_Slots while they are filled. A
 * touched cell only records its slot and a command; the loop in Drive carries it out.
 */
#include "game/card/CardSelectScene.h"

#include "engine/base/Clock.h"
#include "game/card/data/MCardPowerup.h"
#include "game/card/sort/AssistCardSortWindow.h"
#include "game/card/sort/CardSortWindow.h"
#include "game/master/MasterData.h"
#include "game/player/BattleDeck.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/HaveCard.h"
#include "game/player/OpendStory.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/IconBonusValue.h"
#include "game/util/Clocks.h"

namespace game {

namespace {

void AddOnce(std::vector<int>& slots, int slot) {
  // Slot ids start at 1, so an empty place is skipped here. The order of first arrival is kept.
  if (slot > 0 && std::ranges::count(slots, slot) == 0) slots.push_back(slot);
}

// What the running campaign and free practice add to the three values.
std::array<int, 3> BonusOf(const HaveCard& card) {
  const PowerupOne rates = MasterData::Get()->GetCardPowerupCampaign(Util::JapaneseDate(), 0, card.card_id);
  const auto sum = [](float rate, int value, int practice) {
    // The campaign part is a percentage rounded down, and practice is added after it: rate 15 on a
    // value of 1230 gives 184.5, so 184, and 20 from practice makes 204. While the tutorial seals
    // free practice, its share is 0.
    return FloorToInt(rate * static_cast<float>(value) / 100) + (Tutorial::SealFreePractice() ? 0 : practice);
  };
  return {sum(rates.melody_rate, card.Melody(), card.MelodyPracticeBonus()),
          sum(rates.rhythm_rate, card.Rhythm(), card.RhythmPracticeBonus()),
          sum(rates.harmony_rate, card.Harmony(), card.HarmonyPracticeBonus())};
}

}  // namespace

CardSelectScene& CardSelectScene::AddDeckRange(const std::vector<int>& slots) {
  for (const int slot : slots) AddOnce(m_DeckRange, slot);
  return *this;
}

CardSelectScene& CardSelectScene::AddDeckRangeAllDecks() {
  for (const auto& deck : UserData::Get()->m_BattleDecks->m_Deck) {
    for (const BattleDeck::One& place : deck->m_CardSlot) {
      AddOnce(m_DeckRange, place.m_SlotID);
      AddOnce(m_DeckRangeAssist, place.m_AssistSlotID);
    }
  }
  return *this;
}

// --- Which cards ---

CardSortLimits CardSelectScene::Limits() const {
  // The last flag holds only while none of the three bonus functions is set. With m_CoinUpCardFunc
  // alone, the second flag is true and the third false.
  return {bHideCharaSort, !m_EventCardFunc, !m_EventCardFunc && !m_DropBonusCardFunc && !m_CoinUpCardFunc};
}

bool CardSelectScene::IsListed(const HaveCard& card) const {
  if (Legend && card.Legend()) return false;
  // A wanted card decides alone, so draw_chara_id is not looked at. With both below 1 each card
  // passes, apart from those that Legend keeps out.
  if (draw_card_id > 0) return card.card_id == draw_card_id;
  return draw_chara_id < 1 || card.chara_id() == draw_chara_id;
}

void CardSelectScene::UpdateList() {
  const UserData& user = *UserData::Get();
  if (m_Tab == TAB::ASSIST) {
    Slots() = HaveAssistCard::GetSortHaveAssistCard(*user.assistCardSortFilter, user.haveAssistCard, {});
    // The sorted list is turned round when the order flag is off, so the flag never enters the
    // sort itself.
    if (!user.assistCardSortOrder) std::ranges::reverse(Slots());
    return;
  }
  Slots() = HaveCard::GetSortHaveCard(Limits().ForList(*user.cardSortFilter), user.haveCard, {},
                                      m_EventCardFunc, m_DropBonusCardFunc, m_CoinUpCardFunc);
  std::erase_if(Slots(), [&](int slot) { return !IsListed(*user.GetHave(slot)); });
  if (!user.cardSortOrder) std::ranges::reverse(Slots());
  // Comes last, since the filter could drop the card and the reversal would send it to the end.
  PutGuidesCardFirst();
}

// Whatever the filter says.
void CardSelectScene::PutGuidesCardFirst() {
  namespace Guide = Tutorial::Step;
  constexpr std::array STEPS{Guide::PRACTICE_CHARA_SELECT, Guide::SKILL_ROAD_ROOT,
                             Guide::SKILL_ROAD_PUSHED_COST};
  const UserData& user = *UserData::Get();
  const int slot = user.GetHaveSlotId(Tutorial::GACHA_1_CARD);
  if (std::ranges::count(STEPS, user.m_TutorialStep) == 0 || slot < 1) return;
  // Taken out first so that it can't stand in the list twice: [4, 9, 2] with slot 9 becomes [9, 4,
  // 2]. If the filter had dropped it, the erase does nothing and the insert brings it back.
  std::erase(Slots(), slot);
  Slots().insert(Slots().begin(), slot);
}

void CardSelectScene::FlipOrder() {
  UserData& user = *UserData::Get();
  // A reference, so the flip lands in the player's data, which is then saved for the same tab.
  bool& order = m_Tab == TAB::CHARA ? user.cardSortOrder : user.assistCardSortOrder;
  order = !order;
  m_Tab == TAB::CHARA ? user.SaveCardSort() : user.SaveAssistCardSort();
  std::ranges::reverse(Slots());
  // Turning the list round is enough, without sorting again, but it also moves the slot to
  // exchange. The stable partition brings that one forward and keeps the others in order: [7, 3,
  // 9] with slot 7 is reversed to [9, 3, 7] and ends as [7, 9, 3].
  std::ranges::stable_partition(Slots(), [this](int slot) { return slot == m_ExchangeSlot; });
  ShowList();
}

// --- How they show ---

void CardSelectScene::ShowList() {
  const UserData& user = *UserData::Get();
  const bool isCards = m_Tab == TAB::CHARA;
  m_Windows[0]->SetActive(isCards);
  m_Windows[1]->SetActive(!isCards);
  Need<UIOCommonButton>("UICanvas/tab_1/Btn_Chara/tab_002_inactive")->SetActive(!isCards);
  Need<UIOCommonButton>("UICanvas/tab_1/Btn_Assist/tab_004_inactive")->SetActive(isCards);
  // Window() and Slots() both go by m_Tab, so everything below speaks of the same tab.
  UiCardList& window = Window();
  window.SetCardNum(static_cast<int>(Slots().size()));
  window.SetSortButton(isCards ? user.cardSortOrder : user.assistCardSortOrder);
  if (isCards) {
    window.SetFilterName(CardSortWindow::SortName(Limits().WithOfferedSort(*user.cardSortFilter)));
    // The cell looks its slot up by index when it is filled. After m_Slots changes, ShowList has
    // to run again, or the window goes on with the old count.
    window.ShowCards(node_Card, Slots().size(), UiCardList::NODE_NUM,
                     [this](NodeCardOne& node, int index) { FillCard(node, m_Slots[0][index]); });
  } else {
    window.SetFilterName(AssistCardSortWindow::SortName(*user.assistCardSortFilter));
    window.ShowCards(node_AssistCard, Slots().size(), UiAssistCardList::NODE_NUM,
                     [this](NodeAssistCardOne& node, int index) { FillAssistCard(node, m_Slots[1][index]); });
  }
}

void CardSelectScene::FillCard(NodeCardOne& node, int slot) {
  const auto card = UserData::Get()->GetHave(slot);
  if (!card) return;
  // PointStep finds the tutorial's card among the cells by this id.
  const int id = node.temp_Id = card->card_id;
  const auto ask = [this, slot](CardExec exec) {
    // Slot and command are captured by value, so a touch reports the card that this filling put
    // into the cell.
    return [this, slot, exec] {
      UserData::Get()->card_top_select_slot = m_SelectCardSlot = slot;
      m_CardExec = exec;
    };
  };
  node.SetRemoveDraw(false);
  node.SetCardFuncs(Window().Scroll.GetScrollRect(), ask(CardExec::DECIDE_CARD), ask(CardExec::DETAIL_CARD));
  // A cell that already has this card and image number is not loaded again, which matters because
  // Repaint can run each frame.
  if (node.NeedsPicture(id, card->imageNo))
    LoadAddressableCard(OwnLoader(), node.CardIconImg, id, card->imageNo);
  const auto [melody, rhythm, harmony] = IsShowBonusMode ? BonusOf(*card) : std::array<int, 3>{};
  // The time since OpenStep lets all cells change between value and bonus together, whenever each
  // was filled.
  node.SetPowerStatus(card->Melody(), card->Rhythm(), card->Harmony(), melody, rhythm, harmony,
                      static_cast<float>(clock::GameSeconds() - m_StartTime));
  node.SetLimit(*card);
  node.SetRarity(card->master->rarity - 1);
  node.SetAttributeIcon(card->master->attr - 1);
  node.SetChange(card->enableImageChange());
  using enum IconBonusValue::BonusType;
  // Pointers spare copying the functions. One that isn't set gives 0 for its type, which also
  // overwrites what the cell held for an earlier card.
  for (const auto& [type, bonus] : {std::pair(SpecialAttack, &m_EventCardFunc),
                                    {DropPlus, &m_DropBonusCardFunc},
                                    {CoinUp, &m_CoinUpCardFunc}})
    node.Bonus->SetValue(type, *bonus ? (*bonus)(id) : 0);
  node.SetLvNum(card->Level, card->MaxLevel());
  node.SetOrganize(&m_DeckRange, card.get(), bCoinDownMode, trainingType);
  // Without a story type the first test fails and no story is asked for. A read info below 0
  // counts as unread.
  node.SetUnRead(storyType > 0 && UserData::Get()->GetOpenStory(storyType)->ChapterReadInfo(id) < 0);
}

void CardSelectScene::FillAssistCard(NodeAssistCardOne& node, int slot) {
  const auto card = UserData::Get()->GetHaveAssistCardFromSlotId(slot);
  if (!card) return;
  const auto ask = [this, slot](CardExec exec) {
    return [this, slot, exec] {
      // Unlike a card, an assist card leaves card_top_select_slot as it was.
      m_SelectCardSlot = slot;
      m_CardExec = exec;
    };
  };
  node.SetRemoveDraw(false);
  node.SetCardFuncs(Window().Scroll.GetScrollRect(), ask(CardExec::DECIDE_ASSIST),
                    ask(CardExec::DETAIL_ASSIST));
  if (node.NeedsPicture(card->card_id))
    LoadAddressableAssistCardMiddle(OwnLoader(), node.CardIconImg, card->card_id);
  node.SetRarity(card->master->rarity - 1);
  node.SetInstrumentIcon(card->master->instruments_type - 1);
  node.SetLvNum(card->Level, card->MaxLevel());
  node.SetOrganize(&m_DeckRangeAssist, card.get());
}

}  // namespace game
