/*
 * Keeps three things by key: a status per character, the elements unlocked in each category, and
 * the gifts in the present box by slot. Additions do not overwrite: a known character, a listed
 * element or an occupied gift slot stays as it was. Unlocked elements collect until a caller
 * clears them, and character trust has a second map with the details of its rewards. Gifts from
 * full lists, added lists and event rewards all pass through the same array loader.
 */
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/CharaStatus.h"
#include "game/player/GiftItem.h"
#include "game/player/UserData.h"
#include "game/util/Clocks.h"

namespace game {

// A character without a master row gets no status, so callers such as SetCharaComuPt still test
// for null after this call.
void UserData::AddCharaStatus(int chara_id, bool get) {
  if (charaStatus.Contains(chara_id) || !MasterData::Find(&MasterData::mChara, chara_id)) return;
  charaStatus.Set(chara_id, std::make_shared<CharaStatus>(chara_id, get));
}

std::shared_ptr<CharaStatus> UserData::GetCharaStartus(int chara_id) const {
  return charaStatus.Get(chara_id);
}

void UserData::SetCharaComuPt(int chara_id, int points) {
  AddCharaStatus(chara_id, true);
  if (const auto status = GetCharaStartus(chara_id)) status->ComuPt = points;
}

int UserData::GetCharaStartusTrustLv(int chara_id) const {
  const auto status = GetCharaStartus(chara_id);
  return status ? status->m_TrustLv() : 0;
}

// --- What was unlocked ---

void UserData::AddReleaseElement(ReleaseCategory category, int element) {
  std::vector<int>& elements = releaseElement[category];
  // Each element is listed once, in the order of first arrival.
  if (std::ranges::count(elements, element) == 0) elements.push_back(element);
}

std::vector<int> UserData::GetReleaseElement(ReleaseCategory category) const {
  return releaseElement.Get(category);
}

void UserData::ClearReleaseElement(ReleaseCategory category) {
  releaseElement.Remove(category);
  // Trust rewards live in a map of their own, which has to be emptied along with the category.
  if (category == ReleaseCategory::CHARA_TRUST) releaseElementCharaTrust.Clear();
}
void UserData::ClearReleaseElement(ReleaseCategory category, int element) {
  if (std::vector<int>* elements = releaseElement.Find(category)) std::erase(*elements, element);
}
void UserData::ClearAllReleaseElement() {
  releaseElement.Clear();
  releaseElementCharaTrust.Clear();
}

void UserData::AddReleaseElementCharaTrust(int chara_id, int min, int max, CharaTrustRange::ITEM_TYPE type,
                                           int id, int cnt) {
  // Without an item id nothing is recorded, not even the character in the CHARA_TRUST list.
  if (id <= 0) return;
  AddReleaseElement(ReleaseCategory::CHARA_TRUST, chara_id);
  releaseElementCharaTrust[chara_id].push_back({min, max, type, id, cnt});
}

std::vector<UserData::CharaTrustRange> UserData::GetReleaseElementCharaTrust(int chara_id) const {
  return releaseElementCharaTrust.Get(chara_id);
}

// --- The present box ---

void UserData::LoadGiftListDB(const JSON2Array& gifts) {
  // Taken once, so all gifts of one list share the same arrival time.
  const Date now(Util::DateTimeSecond());
  for (int i = 0; i < gifts.size(); ++i) {
    const JSON2Object gift = gifts.getJSON2Object(i);
    SetNewGift(gift.getInt("slid"), gift.getInt("type"), gift.getInt("itid"), gift.getInt("itqty"),
               gift.getString("cmt"), Date(gift.getLong("lmdt")), now);
  }
}

void UserData::LoadGiftListDB(const JSON2Object& json) {
  if (const JSON2Array gifts = json.getJSON2Array("giftList")) {
    // The clear is needed because SetNewGift skips occupied slots and would keep the old gifts. A
    // reply without giftList leaves the box untouched.
    giftItem.Clear();
    LoadGiftListDB(gifts);
  }
}

void UserData::LoadAddGiftsDB(const JSON2Object& json) {
  LoadGiftListDB(json.getJSON2Array("gifts"));
}

void UserData::SetNewGift(int slot_id, int type, int item_id, int num, std::string comment, const Date& limit,
                          const Date& get_time) {
  if (giftItem.Contains(slot_id)) return;
  giftItem.Set(slot_id, std::make_shared<GiftItem>(type, item_id, num, comment, limit, get_time));
}
void UserData::RemoveGift(int slot_id) {
  giftItem.Remove(slot_id);
}

}  // namespace game
