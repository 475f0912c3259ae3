/*
 * Draws the decks of the editor from the player's data: the total, the carousel and each place
 * with its card, assist card, bonuses and costume. Redraw is the full refresh, UpdateDeck
 * refreshes the places alone, and both read the active deck anew, so callers change the data first
 * and draw afterwards. Two views exist: m_Deck1 is the one normally seen, and m_Deck2 serves the
 * slide to another deck. In concert mode the concert places show the cards, while the live places
 * are reused for the page of assist cards.
 */
#include "game/deck/FormationEdit.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/event/data/MEventBonusCard.h"
#include "game/master/data/MChara.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/HaveCard.h"
#include "game/player/SupportUser.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

void FormationEdit::Redraw() {
  UpdateDeckStatus();
  UpdateDeck();
}

// --- The total ---

void FormationEdit::UpdateDeckStatus() {
  const UserData& user = *UserData::Get();
  int total = 0;
  if (IsConcert()) {
    // Seated cuts the deck to the member limit before the total is taken. Outside a quest the type
    // is 0.
    total = user.GetConcertDeck()
                ->Seated(m_LimitMember)
                .GetTotal(IsForQuest() ? m_MainQuest->type : 0, m_Conditions.attr, m_Conditions.boost,
                          m_LimitMember);
  } else {
    total = LiveTotal();
  }
  m_Window->Need<Label>("TotalStatus/TotalText")->SetText(Format("{0}", total));

  const int active = IsConcert() ? user.m_ConcertDecks->m_ActiveIndex : user.m_BattleDecks->m_ActiveIndex;
  // The stop of the active deck is the one whose button is switched off: with active at 2 the
  // third stop is off and the others are on. The stops must therefore be in the order of the
  // decks.
  for (int i = 0; const Ref<Node>& stop : m_Window->Need("Carousel")->Children())
    stop->Get<UIOCommonButton>()->SetActive(i++ != active);
}

// Only before a quest do the guest and the gains count.
int FormationEdit::LiveTotal() const {
  const UserData& user = *UserData::Get();
  const BattleDeck& deck = *user.GetBattleDeck();
  // Starts from the deck's own total and adds just the plus part of each place. A total of 10000
  // with gains of 300 from the members and 120 from the guest gives 10420. An empty place adds
  // nothing.
  int total = deck.GetTotal(IsForQuest());
  if (!IsForQuest()) return total;
  const std::shared_ptr<SupportUser>& guest = TemporaryData::Get()->m_SelectSupportUser;
  for (int position = 0; position < BattleDeck::SLOT_MAX; ++position) {
    const BattleDeck::One& slot = deck.m_CardSlot[position];
    const PassiveSkillParam passive = deck.GetPassiveSkill(position);
    if (const auto card = user.GetHaveCard_Slot(slot.m_SlotID)) {
      total +=
          m_Conditions.ValuesOf(*card, passive, user.GetHaveAssistCardFromSlotId(slot.m_AssistSlotID).get())
              .plus.Total();
    } else if (slot.IsSupporter() && guest) {
      total += m_Conditions.ValuesOf(*guest, passive).plus.Total();
    }
  }
  return total;
}

// --- The places ---

void FormationEdit::UpdateDeck() {
  // Draws the visible view and puts out the attribute lights of the other, which may still be lit
  // from an earlier drawing.
  DrawView(m_Deck1);
  AttrEffectOff(m_Deck2);
}

void FormationEdit::DrawView(DeckView& view) {
  for (int position = 0; ConcertDeckSlot & slot : view.concert) UpdateConcertSlot(slot, position++);
  for (int position = 0; LiveDeckSlot & slot : view.live) {
    if (IsConcert()) {
      UpdateConcertAssistCardStatusOne(slot, position++);
    } else {
      UpdateLiveCardStatusOne(slot, position++);
    }
  }
  // Asks m_Deck1 even when m_Deck2 is being drawn: during a slide the second view gets its figures
  // here first and is switched on to match the first one afterwards.
  if (!m_Deck1.costumes->m_IsActive()) return;  // figures are costly, and few come to see them
  view.costumes->SetHeroineSpine(UserData::Get()->m_EquipPlayerAvatar());
  view.costumes->SetMemberSpine(*UserData::Get()->GetBattleDeck());
}

void FormationEdit::UpdateLiveCardStatusOne(LiveDeckSlot& view, int position) {
  const BattleDeck& deck = *UserData::Get()->GetBattleDeck();
  const BattleDeck::One& slot = deck.m_CardSlot[position];
  view.Leader(position == 0).Guest(slot.IsSupporter());
  // A guest's place holds no card of the player's, so it must branch off before the slot number is
  // looked up as one.
  if (slot.IsSupporter()) return DrawGuest(view, deck.GetPassiveSkill(position));
  DrawMember(view, slot.m_SlotID, slot.m_AssistSlotID, deck.GetPassiveSkill(position));
}

void FormationEdit::UpdateConcertAssistCardStatusOne(LiveDeckSlot& view, int position) {
  // Places beyond the member limit are hidden, and so is the last live place. With a limit of 3
  // the places 0 to 2 are shown, provided that SLOT_MAX - 1 is at least 3.
  const bool isShown = position < std::min(BattleDeck::SLOT_MAX - 1, m_LimitMember);
  view.m_BaseObj->SetActive(isShown);
  if (!isShown) return;
  const ConcertDeck deck = UserData::Get()->GetConcertDeck()->Seated(m_LimitMember);
  const ConcertDeck::One& slot = deck.m_Slots[position];
  view.Leader(position == 0).Guest(false);
  DrawMember(view, slot.m_SlotID, slot.m_AssistSlotID, deck.GetPassiveSkill(position, m_LimitMember));
}

void FormationEdit::DrawMember(LiveDeckSlot& view, int card_slot, int assist_slot,
                               const PassiveSkillParam& passive) {
  const UserData& user = *UserData::Get();
  const std::shared_ptr<HaveCard> card = user.GetHaveCard_Slot(card_slot);
  // Both pictures are cleared before anything is decided, so that a place that turns out empty, or
  // has no assist card, does not keep the picture of its former card.
  ClearPicture(view.m_Image);
  ClearPicture(view.m_Assist.m_Image);
  view.IsEmpty(!card).AttrOrder(card && card->master->attr == m_Conditions.attr);
  if (!card) {
    // Slot 0 is simply an empty place and passes silently. A positive number without a card means
    // that the deck and the player's cards disagree; the place is then drawn empty.
    if (card_slot > 0) LogWarning("The deck names the card slot {0}, which is not the player's", card_slot);
    return;
  }

  const int id = card->card_id;
  const std::shared_ptr<HaveAssistCard> assist = user.GetHaveAssistCardFromSlotId(assist_slot);
  view.Param(*card, assist.get(), m_IsDispAssist)
      .Status(m_Conditions.ValuesOf(*card, passive, assist.get()))
      .Bonus(EventBonusCardValue(id), DropBonusCardValue(id), CoinUpCardValue(id));
  LoadAddressableCard(m_QuestSvrAssetMgr, view.m_Image, id, card->imageNo);
  if (assist && m_IsDispAssist)
    LoadAddressableAssistCardIcon(m_QuestSvrAssetMgr, view.m_Assist.m_Image, assist->card_id);

  const auto character = MasterData::Find(&MasterData::mChara, card->chara_id());
  // Characters marked sort_other have no trust gauge. It is switched on or off explicitly in both
  // branches because the same place is reused for other cards.
  if (character && character->sort_other) {
    view.SetTrustGaugeDraw(false);
  } else {
    view.SetTrustGauge(user.GetCardStatusTrustLv(id), user.GetCardStatusMaxTrustLv(id), id);
  }
}

void FormationEdit::DrawGuest(LiveDeckSlot& view, const PassiveSkillParam& passive) {
  // Outside a quest the guest's place is drawn empty, even if a guest is still remembered from
  // before.
  const std::shared_ptr<SupportUser> guest =
      IsForQuest() ? TemporaryData::Get()->m_SelectSupportUser : nullptr;
  ClearPicture(view.m_Image);
  ClearPicture(view.m_Assist.m_Image);
  // The bonuses are set to zero here because an NPC guest skips the later call and would otherwise
  // show those of the guest drawn before.
  view.IsEmpty(!guest).AttrOrder(guest && guest->m_CardOne->attr == m_Conditions.attr).Bonus(0, 0, 0);
  if (!guest) return;

  const int id = guest->m_CardID;
  view.Param(*guest, m_IsDispAssist).Status(m_Conditions.ValuesOf(*guest, passive)).SetTrustGaugeDraw(false);
  if (guest->m_Type != SupportUser::Type::NPC)
    view.Bonus(SpecialAttackOf(*guest, *m_MainQuest), DropBonusCardValue(id), CoinUpCardValue(id));
  LoadAddressableCard(m_QuestSvrAssetMgr, view.m_Image, id, guest->m_ImageNo);
  if (guest->m_AssistCardOne && m_IsDispAssist)
    LoadAddressableAssistCardIcon(m_QuestSvrAssetMgr, view.m_Assist.m_Image, guest->m_AssistCardID);
}

void FormationEdit::UpdateConcertSlot(ConcertDeckSlot& view, int position) {
  const UserData& user = *UserData::Get();
  const ConcertDeck::One& slot = user.GetConcertDeck()->m_Slots[position];
  const std::shared_ptr<HaveCard> card = user.GetHaveCard_Slot(slot.m_SlotID);
  view.SetActive(position < m_LimitMember);
  // A place beyond the limit is emptied as well as hidden, even when the deck still names a card
  // for it.
  if (position >= m_LimitMember || !card) return view.SetEmptyCard();

  view.SetActiveCard(m_QuestSvrAssetMgr, *card);
  view.AttrOrder(card->master->attr == m_Conditions.attr);
  const int event_id = m_MainQuest ? m_MainQuest->event_id : 0;
  // The character must be among the event's bonus characters for the mark to show. Its figure is
  // the sum of two parts: 10 from bloom and 20 from the character give 30%. Without a quest the
  // event is 0.
  view.SetEventBonus(
      FindBonus(&BonusCardOne::chara_id, card->chara_id()) != nullptr,
      BloomBonus(card.get()) +
          OrEmpty(MasterData::Get()->mEventBonusCard).GetCharaBonusValue(event_id, card->chara_id()));
  // Places built without the main flag have no assist picture, and SetAssistFrame needs one, so
  // they stop here.
  if (!view.m_AssistImage) return;

  const std::shared_ptr<HaveAssistCard> assist = user.GetHaveAssistCardFromSlotId(slot.m_AssistSlotID);
  ClearPicture(view.m_AssistImage);
  view.SetAssistActive(true);
  // The frames count from 0 and rarities from 1: a rarity of 4 takes frame 3, and a place without
  // an assist card takes the blank one.
  view.SetAssistFrame(assist ? assist->master->rarity - 1 : LiveDeckSlot::AssistCard::BLANK);
  if (assist) LoadAddressableAssistCardIcon(m_QuestSvrAssetMgr, view.m_AssistImage, assist->card_id);
}

// --- The light behind attributes that suit the music ---

void FormationEdit::AttrEffectOn() {
  // This lights the shared object alone. The lights of the single places come back when the view
  // is drawn, so after AttrEffectOff a redraw is needed as well.
  m_QuestAttrParticleObj->SetActive(true);
}

void FormationEdit::AttrEffectOff() {
  m_QuestAttrParticleObj->SetActive(false);
  AttrEffectOff(m_Deck1);
}

void FormationEdit::AttrEffectOff(DeckView& view) {
  for (LiveDeckSlot& slot : view.live) slot.AttrOrder(false);
  for (ConcertDeckSlot& slot : view.concert) slot.AttrOrder(false);
}

}  // namespace game
