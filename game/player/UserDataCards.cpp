/*
 * Keeps the player's cards and assist cards by slot, along with the values derived from them and a
 * record per card id. A full reply replaces a whole collection, while a single gain adds to it.
 * After a full card load the use counts of skill items and the link skill levels are worked out
 * again from haveCard. Lookups by card or character walk the collection in map order. The records
 * in cardStatus are keyed by card id, not slot, so copies of a card share one, and the getters
 * return a fallback where there is none.
 */
#include "game/card/data/MLinkSkill.h"
#include "game/master/MasterData.h"
#include "game/player/BattleDeck.h"
#include "game/player/CardStatus.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/HaveCard.h"
#include "game/player/HaveSkillItem.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"

namespace game {

// --- The collection ---

void UserData::LoadCardListDB(const JSON2Object& json) {
  // A copy taken before the clear, because the loop still needs the old panels of each slot.
  const auto before = haveCard;
  haveCard.Clear();
  for (const JSON2Object& record : ReadObjects(json, "cardList")) {
    const auto card = std::make_shared<HaveCard>(record);
    // A record whose card has no master row is dropped. GetCard does the same, and code such as
    // BestCards reads card->master without testing it.
    if (!card->master) continue;
    haveCard.Set(card->slot_, card);
    if (const int avatar = MasterData::GetAvataID(card->card_id); avatar > 0) AddAvatar(avatar);
    // The list may come without panels; they are known from an earlier reply.
    const std::shared_ptr<HaveCard> old = before.Get(card->slot_);
    // Panels are carried over only when the new record has none and the old card in the same slot
    // had some. A record that brings its own panels keeps them.
    if (!old || !card->unLockSkillRoad.empty() || old->unLockSkillRoad.empty()) continue;
    card->unLockSkillRoad = old->unLockSkillRoad;
    card->UpdateSkillRoadStatus();
  }
  // Both calls read haveCard, so they have to wait until the loop has filled it. The gains
  // returned by UpdateLinkSkillLv are not used here.
  RecalculationSkillItem();
  UpdateLinkSkillLv();
}

void UserData::LoadAssistCardPanelListDB(const JSON2Object& json) {
  // Cleared before the tutorial is asked, so the collection ends up empty while assist cards are
  // sealed.
  haveAssistCard.Clear();
  if (Tutorial::SealAssistCard()) return;
  for (const JSON2Object& record : ReadObjects(json, "assistCardList")) {
    const auto card = std::make_shared<HaveAssistCard>(record);
    if (card->master) haveAssistCard.Set(card->slot_, card);
  }
}

// Returns 1 only if the slot already holds a card with a character, which then stays as it is. The
// result 0 covers both a card put in and an id without a master row.
int UserData::GetCard(int slot_id, int card_id) {
  if (const auto there = GetHave(slot_id); there && there->chara_id() > 0) return 1;
  const auto card = std::make_shared<HaveCard>(card_id, slot_id, 1, 0);
  if (!card->master) {
    LogWarning("No table knows card {0}", card_id);
    return 0;
  }
  haveCard.Set(slot_id, card);
  const int avatar = Tutorial::SealNonplayerAvatar() ? 0 : MasterData::GetAvataID(card_id);
  if (avatar > 0) AddAvatar(avatar);
  AddCharaStatus(card->chara_id(), true);
  UpdateCardStatus(*card);
  return 0;
}

int UserData::GetAssistCard(int slot_id, int assist_card_id) {
  if (haveAssistCard.Contains(slot_id)) return 1;
  const auto card = std::make_shared<HaveAssistCard>(assist_card_id, slot_id, 1, 0);
  if (card->master) {
    haveAssistCard.Set(slot_id, card);
  } else {
    LogWarning("No table knows assist card {0}", assist_card_id);
  }
  return 0;
}

// Use counts are rebuilt from nothing: all are reset first, then each card adds one for the skill
// it wears. Three cards wearing skill 5 give it three calls of Equip(1). Without the reset, a
// second run would count them again.
void UserData::RecalculationSkillItem() {
  for (const auto& [id, item] : m_HaveSkillItem) item->ResetUse();
  for (const auto& [slot, card] : haveCard) {
    if (card->m_EquipSkill < 1) continue;
    std::shared_ptr<HaveSkillItem>& item = m_HaveSkillItem[card->m_EquipSkill];
    // A skill that is worn but not in the map comes back as a null pointer, so an item is made
    // before the use is counted.
    if (!item) item = std::make_shared<HaveSkillItem>(card->m_EquipSkill, 0);
    item->Equip(1);
  }
}

UserData::Map<int, int> UserData::UpdateLinkSkillLv() {
  // 1 and the best blooming of each member; 0 while one is missing.
  const auto level = [&](const MLinkSkill::One& skill) {
    int lv = 0;
    for (const int chara_id : skill.member) {
      const std::vector<std::shared_ptr<HaveCard>> cards = GetHaveCard_CharaID(chara_id);
      if (cards.empty()) return 0;
      // The max lifts only the starting 0 to 1, so the base is counted once. Members whose best
      // copies bloomed 2 and 3 times give 1 + 2 = 3, then 3 + 3 = 6.
      lv = std::max(lv, 1) + (*std::ranges::max_element(cards, {}, &HaveCard::limitOver))->limitOver;
    }
    return lv;
  };
  Map<int, int> gains;
  const std::shared_ptr<MLinkSkill>& skills = MasterData::Get()->mLinkSkill;
  if (!skills) return gains;
  for (const auto& [id, skill] : skills->GetAll()) {
    if (!skill->lvup || !skill->EnableDate()) continue;
    const int lv = level(*skill);
    // A skill with a missing member is skipped, not removed, so a level stored earlier stays.
    if (lv < 1) continue;
    const int old = m_LinkSkillLv.Get(id);
    // Reaching level 1 is stored but not reported as a gain. A rise from 3 to 6 is reported as 3.
    if (lv > 1 && old < lv) gains.Set(id, lv - old);
    m_LinkSkillLv.Set(id, lv);
  }
  return gains;
}

std::shared_ptr<HaveCard> UserData::GetHave(int slot_id) const {
  return haveCard.Get(slot_id);
}
std::shared_ptr<HaveCard> UserData::GetHaveCard_Slot(int slot_id) const {
  return GetHave(slot_id);
}
// With several copies of a card, the first in map order is returned, whatever its level or
// blooming.
std::shared_ptr<HaveCard> UserData::GetHaveCardId(int card_id) const {
  for (const auto& [slot, card] : haveCard) {
    if (card->card_id == card_id) return card;
  }
  return nullptr;
}
std::shared_ptr<HaveCard> UserData::GetHaveCard_id(int card_id) const {
  return GetHaveCardId(card_id);
}
bool UserData::GetHaveCard_id_check(int card_id) const {
  return GetHaveCardId(card_id) != nullptr;
}
int UserData::GetCardSlot(int card_id) const {
  const auto card = GetHaveCardId(card_id);
  return card ? card->slot_ : 0;
}
// Gives -1 for a card that is not held, where GetCardSlot gives 0. Callers that test the result
// cannot swap one for the other.
int UserData::GetHaveSlotId(int card_id) const {
  const auto card = GetHaveCardId(card_id);
  return card ? card->slot_ : -1;
}
std::vector<std::shared_ptr<HaveCard>> UserData::GetHaveCard_CharaID(int chara_id) const {
  std::vector<std::shared_ptr<HaveCard>> cards;
  for (const auto& [slot, card] : haveCard) {
    if (card->chara_id() == chara_id) cards.push_back(card);
  }
  return cards;
}
bool UserData::IsHaveCard_CharaID(int chara_id) const {
  return !GetHaveCard_CharaID(chara_id).empty();
}
bool UserData::IsHaveCard_LevelMax(int slot_id) const {
  const auto card = GetHave(slot_id);
  return card && card->Level >= card->MaxLevel();
}

std::shared_ptr<HaveAssistCard> UserData::GetHaveAssistCardFromSlotId(int slot_id) const {
  return haveAssistCard.Get(slot_id);
}
std::shared_ptr<HaveAssistCard> UserData::GetHaveAssistCardFromCardId(int assist_card_id) const {
  for (const auto& [slot, card] : haveAssistCard) {
    if (card->card_id == assist_card_id) return card;
  }
  return nullptr;
}
int UserData::GetAssistSlotIdFromCardId(int assist_card_id) const {
  const auto card = GetHaveAssistCardFromCardId(assist_card_id);
  return card ? card->slot_ : 0;
}
bool UserData::IsHaveAssistCard(int assist_card_id) const {
  return GetAssistSlotIdFromCardId(assist_card_id) > 0;
}

// A skill with no stored level counts as level 1.
int UserData::GetLinkSkillLv(int link_skill_id) const {
  return m_LinkSkillLv.Get(link_skill_id, 1);
}

// --- What was reached with each card ---

void UserData::AddDeckCardExp(int exp) {
  for (const BattleDeck::One& place : GetBattleDeck()->m_CardSlot) {
    int before = 0, after = 0;
    if (const auto card = GetHave(place.m_SlotID)) card->AddCardExp(exp, before, after);
  }
}
// Returns -1 for an empty slot, otherwise what AddLimitOver returns. Link skill levels depend on
// blooming, so UpdateLinkSkillLv has to run afterwards for them to follow.
int UserData::BloomCard(int slot_id, int add_cnt) {
  const auto card = GetHave(slot_id);
  return card ? card->AddLimitOver(add_cnt) : -1;
}

// AddCardStatus goes first so that the status fetched next exists and needs no null test.
void UserData::UpdateCardStatus(const HaveCard& card) {
  AddCardStatus(card.card_id, true);
  const std::shared_ptr<CardStatus> status = GetCardStatus(card.card_id);
  status->UpdateLv(card.Level);
  status->UpdateBlooming(card.limitOver);
}
// An existing record is left alone, so get matters only when the record is created.
void UserData::AddCardStatus(int card_id, bool get) {
  if (!cardStatus.Contains(card_id)) cardStatus.Set(card_id, std::make_shared<CardStatus>(card_id, get));
}
void UserData::OpenCardStatusTrustLvUpSkillRoad(int card_id, int trust_levels) {
  if (const auto status = GetCardStatus(card_id)) status->OpenTrustLvUpSkillRoad(trust_levels);
}

// Asks the records, not the collection: LoadCardListDB empties haveCard but leaves cardStatus
// alone.
bool UserData::getCardCheck(int card_id) const {
  return cardStatus.Contains(card_id);
}
std::shared_ptr<CardStatus> UserData::GetCardStatus(int card_id) const {
  return cardStatus.Get(card_id);
}
int UserData::GetCardStatusTrustLv(int card_id) const {
  const auto status = GetCardStatus(card_id);
  return status ? status->m_TrustLv : 0;
}
int UserData::GetCardStatusTrustLv(int card_id, int trust) const {
  const auto status = GetCardStatus(card_id);
  return status ? status->GetTrustLv(trust) : 0;
}
// Without a record the limit comes from the card's master row, and is 1 if that is missing too.
int UserData::GetCardStatusMaxTrustLv(int card_id) const {
  if (const auto status = GetCardStatus(card_id)) return status->MaxTrustLevel();
  const Row<MCard::One> card = MasterData::Find(&MasterData::mCard, card_id);
  return card ? card->initial_trust_lv_max : 1;
}
int UserData::GetCardStatusMaxTrust(int card_id) const {
  const auto status = GetCardStatus(card_id);
  return status ? status->MaxTrust() : 0;
}
int UserData::GetCardStatusTrust(int card_id) const {
  const auto status = GetCardStatus(card_id);
  return status ? status->m_Trust : 0;
}
int UserData::GetCardStatusTrustThisLevel(int card_id) const {
  const auto status = GetCardStatus(card_id);
  return status ? status->TrustThisLevel() : 0;
}
// A negative trust_lv asks for the value at the record's own level.
int UserData::GetCardStatusNextTrust(int card_id, int trust_lv) const {
  const auto status = GetCardStatus(card_id);
  if (!status) return 0;
  return trust_lv < 0 ? status->NextTrust() : status->NextTrust(trust_lv);
}
int UserData::GetCardStatusNextVal(int card_id, int lv) const {
  const auto status = GetCardStatus(card_id);
  return status ? status->GetNextVal(lv) : 0;
}

}  // namespace game
