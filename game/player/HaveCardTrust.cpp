/*
 * Reads and raises the trust of an owned card. The numbers live in UserData under card_id, not in
 * the card, so two objects with the same card_id answer alike. FakeAddTrustExp works out a gain
 * from the readers here and stores nothing.
 */
#include "game/player/CardStatus.h"
#include "game/player/HaveCard.h"
#include "game/player/UserData.h"

namespace game {

int HaveCardBase::GetTrustLv() const {
  return UserData::Get()->GetCardStatusTrustLv(card_id);
}
int HaveCardBase::GetTrustLv(int trust) const {
  return UserData::Get()->GetCardStatusTrustLv(card_id, trust);
}
int HaveCardBase::GetTrust() const {
  return UserData::Get()->GetCardStatusTrust(card_id);
}
int HaveCardBase::TrustThisLevel() const {
  return UserData::Get()->GetCardStatusTrustThisLevel(card_id);
}
int HaveCardBase::MaxTrustLevel() const {
  return UserData::Get()->GetCardStatusMaxTrustLv(card_id);
}
int HaveCardBase::NextTrust(int t_lv) const {
  return UserData::Get()->GetCardStatusNextTrust(card_id, t_lv);
}
int HaveCardBase::MaxTrust() const {
  return UserData::Get()->GetCardStatusMaxTrust(card_id);
}
int HaveCardBase::GetNextVal(int lv) const {
  return UserData::Get()->GetCardStatusNextVal(card_id, lv);
}

// Without a CardStatus for card_id the gain is dropped.
void HaveCardBase::AddTrustExp(int trust) {
  if (const auto status = UserData::Get()->GetCardStatus(card_id)) status->AddTrust(trust);
}
void HaveCardBase::UpdateTrustExp(int tlv, int texp) {
  if (const auto status = UserData::Get()->GetCardStatus(card_id)) status->UpdateLvExp(tlv, texp);
}
void HaveCardBase::OpenCardStatusTrustLvUpSkillRoad(int value) {
  UserData::Get()->OpenCardStatusTrustLvUpSkillRoad(card_id, value);
}

// Zero for nowLv or nowExp stands for the card's present value. At level 3 with 80, adding 150
// where the levels need 100 and then 200 leaves 230 - 100 = 130: before is 3, after 4, nextExp 200
// and the result 130.
int HaveCardBase::FakeAddTrustExp(int add, int& before, int& after, int& nextExp, int nowLv,
                                  int nowExp) const {
  if (nowLv == 0) nowLv = GetTrustLv();
  if (nowExp == 0) nowExp = GetTrust();
  before = after = nowLv;
  nextExp = NextTrust(nowLv);
  if (nextExp < 1) return 0;
  std::int64_t trust = std::int64_t{nowExp} + add;
  while (trust >= nextExp) {
    trust -= nextExp;
    nextExp = NextTrust(++after);
    if (nextExp < 1) return 0;  // the highest level
  }
  return ClampToInt(trust);
}

}  // namespace game
