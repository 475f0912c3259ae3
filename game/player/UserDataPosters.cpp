/*
 * Tracks titles, posters, unread counts and lucky bags, mostly to decide which badges to show.
 * Posters have both a set of new ids and a separate count; loading the open list brings the count
 * in line with the set. The lucky bag badge depends on a number recounted from held items and on a
 * saved flag that says the player put it away. Tutorial seals switch titles and posters to reduced
 * behaviour.
 */
#include <algorithm>

#include "engine/base/Format.h"
#include "game/gacha/data/MItemGachaGroup.h"
#include "game/home/data/MPoster.h"
#include "game/master/MasterData.h"
#include "game/master/data/MItem.h"
#include "game/player/LocalSave.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"

namespace game {

// --- Titles ---

int UserData::ACHIEVEMENT_SET_NUM() {
  // One title while multiple titles are sealed, four afterwards.
  return Tutorial::SealMultipleAchievement() ? 1 : 4;
}

void UserData::LoadAchievementDB(const JSON2Object& json) {
  AchievementIDs.clear();
  if (Tutorial::SealMultipleAchievement()) {
    AchievementIDs.push_back(json.getInt("acvid"));
    return;
  }
  // Reads acvid1 to acvid4, so the position in the list is the place of the title.
  for (int place = 1; place <= ACHIEVEMENT_SET_NUM(); ++place)
    AchievementIDs.push_back(json.getInt(engine::Format("acvid{0}", place)));
}
void UserData::SetAchievementID(std::vector<int> ids) {
  AchievementIDs = std::move(ids);
}
void UserData::SetNewAchievementCount(int value) {
  newAchievementCount = value;
}
void UserData::SumNewAchievementCount(int a) {
  newAchievementCount = ClampToInt(std::int64_t{newAchievementCount} + a);
}
bool UserData::isNewAchievement() const {
  return newAchievementCount > 0;
}

// --- Posters ---

void UserData::LoadPosterSettingDB(const JSON2Object& json) {
  SetPosterId(json.getInt("setposterid"));
}
void UserData::LoadNewPosterDB(const JSON2Object& json) {
  // Sets the count without touching the marked ids, so the two can differ until LoadOpenPosterDB
  // runs.
  SetNewPosterCount(json.getInt("newposternum"));
}

// Marks of earlier lists stay until the player has looked.
void UserData::LoadOpenPosterDB(const JSON2Object& json) {
  m_OpenPosterList.clear();
  // Leaves the open list empty and the loaded flag as it was.
  if (Tutorial::SealPoster()) return;
  const std::vector<int> marked = ReadNumbers(json, "newList");
  for (const int id : ReadNumbers(json, "posterList")) {
    const Row<MPoster::One> poster = MasterData::Find(&MasterData::mPoster, id);
    if (!poster || !poster->IsImplemented()) continue;
    m_OpenPosterList.push_back(id);
    // Only ids that are also in the open list are marked, so unknown or unimplemented posters do
    // not raise the count.
    if (std::ranges::count(marked, id) > 0) m_NewOpenPosters.insert(id);
  }
  m_IsLoadOpenPosterList = true;
  // Counts the whole set, including marks from earlier lists: 2 old marks and 1 different new one
  // give 3.
  newPosterCount = static_cast<int>(m_NewOpenPosters.size());
}

void UserData::AddPoster(int id) {
  // The check for repeats keeps a poster that is already open from being marked and counted again.
  if (!MasterData::Find(&MasterData::mPoster, id) || std::ranges::count(m_OpenPosterList, id) > 0) return;
  m_OpenPosterList.push_back(id);
  m_NewOpenPosters.insert(id);
  CountUpNewPoster();
}
void UserData::AddPosters(const std::vector<int>& ids) {
  for (const int id : ids) AddPoster(id);
}
void UserData::SetPosterId(int value) {
  PosterId = value;
}
std::vector<int> UserData::GetOpenPosterList() const {
  return m_OpenPosterList;
}
bool UserData::IsNewOpenedPoster(int poster_id) const {
  return m_NewOpenPosters.contains(poster_id);
}
void UserData::ClearAllNewPosterFlags() {
  m_NewOpenPosters.clear();
  newPosterCount = 0;
}
void UserData::SetNewPosterCount(int value) {
  newPosterCount = value;
}
void UserData::CountUpNewPoster() {
  ++newPosterCount;
}
bool UserData::isExistNewPoster() const {
  return newPosterCount > 0 && !Tutorial::SealPoster();
}

// --- Friends, news, the ranking's page ---

bool UserData::isNewFriend() const {
  return newFriendCount + newFriendOrder > 0;
}
void UserData::SubtractNewsUnreadCount(int readCount) {
  // Reading more than the known number leaves 0, not a negative count.
  newsNotReadCount = std::max(0, ClampToInt(std::int64_t{newsNotReadCount} - readCount));
}
int UserData::SetBorderPage(int nPage) {
  return border = nPage;
}

// --- Lucky bags ---

int UserData::GetLuckyBagNum() const {
  const std::shared_ptr<MItemGachaGroup> wheels = MasterData::Get()->mItemGachaGroup;
  if (!wheels) return 0;
  std::int64_t count = 0;
  // GetHaveItems leaves out expired bags.
  for (const std::shared_ptr<HaveItem>& item : GetHaveItems()) {
    const Row<MItem::One> row = MasterData::Find(&MasterData::mItem, item->item_id);
    // A bag counts when there is a wheel to spend it on: 3 bags with a wheel and 4 without give 3.
    if (row && row->item_type == UseItemType::LUCKY_BAG && wheels->GetItemGachaByLotItem(item->item_id))
      count += item->num;
  }
  return ClampToInt(count);
}

// The badge that was put away comes back with the next bag.
void UserData::UpdateLuckyBagNum() {
  luckyBagNum = GetLuckyBagNum();
  // The erased flag is lifted when the last bag is gone, so the badge can show as soon as the
  // count rises again.
  if (luckyBagNum == 0 && isErasedLuckyBagBadge) SetLuckyBagBadgeErasedFlag(false);
}
bool UserData::isDisplayLuckyBagBadge() const {
  return !isErasedLuckyBagBadge && luckyBagNum > 0;
}
void UserData::SetLuckyBagBadgeErasedFlag(bool flag) {
  // An unchanged flag returns early, which spares a write to storage.
  if (flag == isErasedLuckyBagBadge) return;
  isErasedLuckyBagBadge = flag;
  LocalSave::SaveLuckyBagBadgeFlag(flag);
}
void UserData::LoadLuckyBagBadgeErasedFlag() {
  // Starts from the current value, so a load that leaves the reference alone changes nothing.
  bool flag = isErasedLuckyBagBadge;
  LocalSave::LoadLuckyBagBadgeFlag(flag);
  SetLuckyBagBadgeErasedFlag(flag);
}

}  // namespace game
