// How an entry of the list is drawn. This runs for every card in view in every frame.
#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "game/card/list/CardList.h"
#include "game/frame/Root.h"
#include "game/master/MasterData.h"
#include "game/player/CardStatus.h"
#include "game/player/FreePracticeData.h"
#include "game/player/HaveCard.h"
#include "game/player/HomeDecks.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/practice/data/MFreePracticeLv.h"
#include "game/ui/IconBonusValue.h"

namespace game {
namespace {

// Compares card ids, not slots, so one placed copy marks every entry with the same id. A place
// whose slot yields no owned card is passed over.
bool WalksAboutTheHub(int card_id) {
  const UserData& user = *UserData::Get();
  return std::ranges::any_of(user.m_SDDeck->m_CardSlot, [&](const SDDeck::One& place) {
    const auto card = user.GetHave(place.m_SlotID);
    return card && card->card_id == card_id;
  });
}

// A card without a status record is refused, just like one whose TrustThisPt is 0.
bool CanTakeGift(int card_id) {
  const auto status = UserData::Get()->GetCardStatus(card_id);
  return status && status->TrustThisPt() > 0;
}

// What free practice would add to a new card.
std::array<int, 3> PracticeBonusOf(const MCardOne& card) {
  int level = 0, exp = 0, maxLevel = 0;
  FreePracticeData::Get()->GetCharaStatus(card.chara_id, level, exp, maxLevel);
  const auto& levels = MasterData::Get()->mFreePracticeLv;
  // Without the table the rate is 0. The rate is then applied to the card's values at level 1, the
  // level at which a new card is listed.
  const int rate = levels ? levels->GetTotalStatusBonus(card.chara_id, level) : 0;
  return {HaveCard::PracticeBonus(card.Melody(1), rate), HaveCard::PracticeBonus(card.Rhythm(1), rate),
          HaveCard::PracticeBonus(card.Harmony(1), rate)};
}

}  // namespace

// SetRemoveDraw comes first because it hides or restores whole parts, on which the later setters
// then put the marks of this entry. An entry whose card cannot be found gets nothing beyond that.
void CardList::DrawEntry(NodeCardOne& node, const CardTypeSlot& entry) {
  node.SetRemoveDraw(entry.RemoveFlag);
  if (entry.RemoveFlag) {
    node.temp_Id = -1;
    // The closure holds its own copy of the entry, so it stays valid when the list is reordered or
    // rebuilt.
    node.SetRemoveFunc(m_Window->Scroll.GetScrollRect(),
                       [this, entry] { Touch(entry, CardExec::DECIDE_CARD); });
  } else if (IsListSelectMode) {
    // Entries of an id list carry slot 0, so the card is found by its id in the master data and
    // not among the owned cards.
    if (const Row<MCardOne> card = MasterData::Get()->mCard->Get(entry.card_id))
      DrawNewCard(node, entry, *card);
  } else if (const auto card = UserData::Get()->GetHave(entry.slot)) {
    DrawOwnedCard(node, entry, *card);
  }
}

void CardList::DrawNewCard(NodeCardOne& node, const CardTypeSlot& entry, const MCardOne& card) {
  const MasterData& tables = *MasterData::Get();
  const auto& skills = *tables.mPassiveSkill;
  const auto& charas = *tables.mChara;
  DrawCard(node, entry, card, 1);
  DrawValues(node, card.card_id,
             {card.Melody(1, 1, skills, charas), card.Rhythm(1, 1, skills, charas),
              card.Harmony(1, 1, skills, charas)},
             ShowsPractice() ? PracticeBonusOf(card) : Values{});
  // Stage 0 gives the highest level before any blooming. Without that row the text reads 1/1.
  const auto firstBloom = tables.mCardLimitOverParam->Get(card.limit_over_type, 0);
  node.SetLvNum(1, firstBloom ? firstBloom->max_lv : 1);
  node.SetGetStamp(UserData::Get()->GetHaveCard_id_check(card.card_id));
  // The node may have shown another entry in an earlier frame, so marks that do not apply are
  // switched off explicitly.
  node.SetChange(false);
  node.SetOrganize(nullptr);
  node.SetLimitDrawZero();
}

void CardList::DrawOwnedCard(NodeCardOne& node, const CardTypeSlot& entry, const HaveCard& card) {
  DrawCard(node, entry, *card.master, card.imageNo);
  DrawValues(node, card.card_id, {card.Melody(), card.Rhythm(), card.Harmony()},
             ShowsPractice()
                 ? Values{card.MelodyPracticeBonus(), card.RhythmPracticeBonus(), card.HarmonyPracticeBonus()}
                 : Values{});
  node.SetLvNum(card.Level, card.MaxLevel());
  node.SetGetStamp(false);
  node.SetChange(card.enableImageChange());
  node.SetOrganize(&m_DeckRange, &card);
  node.SetLimit(card);
  // The test for IsOther applies to both modes: such a character never gets the trust gauge here.
  node.ShowTrustOf(card.card_id, (IsGiftMode || IsNotFirstMode) && !IsOther(card.chara_id()));
}

void CardList::DrawCard(NodeCardOne& node, const CardTypeSlot& entry, const MCardOne& card, int image_no) {
  using enum IconBonusValue::BonusType;
  const int id = node.temp_Id = card.card_id;
  // Only the tap passes through the checks in OnTap. The detail stays open to cards that may not
  // be chosen.
  node.SetCardFuncs(
      m_Window->Scroll.GetScrollRect(), [this, entry, id] { OnTap(entry, id); },
      [this, entry] { TouchCard(entry, CardExec::DETAIL_CARD); });
  // Asked first because this runs in every frame; the load is requested only when the node wants a
  // picture.
  if (node.NeedsPicture(id, image_no))
    LoadAddressableCard(Root::Get()->m_CardSvrAssetMgr, node.CardIconImg, id, image_no);
  // Rarity and attribute count from 1 and the icons from 0, so attribute 3 shows icon 2.
  node.SetRarity(card.rarity - 1);
  node.SetAttributeIcon(card.attr - 1);
  // The mode is tested first, which spares the other modes a search of the deck for each card.
  node.SetHaichiDraw(callMode == CallMode::MEMBER_MINICHARA_ && WalksAboutTheHub(id));
  node.Bonus->SetValue(SpecialAttack, m_EventCardFunc ? m_EventCardFunc(id) : 0);
  node.Bonus->SetValue(DropPlus, m_DropBonusCardFunc ? m_DropBonusCardFunc(id) : 0);
  node.Bonus->SetValue(CoinUp, m_CoinUpCardFunc ? m_CoinUpCardFunc(id) : 0);
}

bool CardList::ShowsPractice() const {
  return IsShowBonusMode && !Tutorial::SealFreePractice();
}

void CardList::DrawValues(NodeCardOne& node, int card_id, const Values& values, Values bonus) const {
  if (const PowerupOne* campaign = IsShowBonusMode ? m_CardPowerupDict.Find(card_id) : nullptr) {
    const float rates[] = {campaign->melody_rate, campaign->rhythm_rate, campaign->harmony_rate};
    // The campaign adds to the practice bonus and is rounded down for each value. With a value of
    // 333, a rate of 15 and a practice bonus of 20, 49.95 becomes 49 and the bonus shown is 69.
    for (std::size_t i = 0; i < values.size(); ++i)
      bonus[i] += FloorToInt(rates[i] * static_cast<float>(values[i]) / 100);
  }
  // All cards count from the same startTime_, so their numbers and bonuses change over in step.
  node.SetPowerStatus(values[0], values[1], values[2], bonus[0], bonus[1], bonus[2],
                      static_cast<float>(clock::GameSeconds() - startTime_));
}

void CardList::OnTap(const CardTypeSlot& entry, int card_id) {
  if (!IsListSelectMode && UntouchableCheck(entry.slot, entry.type)) return;
  // Goes to Touch directly, so a refused card does not become the remembered slot.
  if (IsGiftMode && !CanTakeGift(card_id)) return Touch(entry, CardExec::SELECT_ERR);
  TouchCard(entry, CardExec::DECIDE_CARD);
}

void CardList::TouchCard(const CardTypeSlot& entry, CardExec exec) {
  // An id list is left out because its slot 0 would overwrite the slot remembered for the owned
  // cards.
  if (IsNotFirstMode && !IsListSelectMode) UserData::Get()->card_top_select_slot = entry.slot;
  Touch(entry, exec);
}

}  // namespace game
