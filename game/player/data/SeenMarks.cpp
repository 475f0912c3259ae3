/*
 * Keeps lists of ids with a seen mark and fits them to the tables. Each CreateInfo drops ids that
 * no longer belong and adds new ones unmarked, while ids that stay keep their marks. Setting a
 * mark never adds an id, so CreateInfo or Add has to come first.
 */
#include "game/player/data/SeenMarks.h"

#include "game/home/data/MypageBanner.h"
#include "game/master/data/MChara.h"
#include "game/quest/data/MCampaignQuestLink.h"
#include "game/shop/data/MTradeGoods.h"

namespace game::records {

void MarkList::Set(int id) {
  // The |= leaves other marks as they are, and goes through the whole list so that an id standing
  // there twice is marked in both places.
  for (One& one : list) one.mark |= one.id == id;
}
bool MarkList::IsSet(int id) const {
  const auto place = std::ranges::find(list, id, &One::id);
  return place != list.end() && place->mark;
}
void MarkList::Clear() {
  for (One& one : list) one.mark = false;
}
bool MarkList::Contains(int id) const {
  return std::ranges::count(list, id, &One::id) > 0;
}
void MarkList::KeepIf(const std::function<bool(int id)>& keep) {
  std::erase_if(list, [&](const One& one) { return !keep(one.id); });
}
void MarkList::AddMissing(int id) {
  if (!Contains(id)) Add(id, false);
}

void PlayerBirthdayInfo::CreateInfo(const MChara& characters) {
  // Characters that the table lacks keep their marks.
  for (const auto& [id, character] : characters.GetAll()) {
    // A story brings the character into the list, and 0 takes it out. A negative id does neither.
    if (character->birth_story_id > 0) {
      AddMissing(id);
    } else if (character->birth_story_id == 0) {
      KeepIf([id = id](int marked) { return marked != id; });
    }
  }
}

void BigBannerSkipInfo::CreateInfo(const MypageBanner& banners) {
  KeepIf([&](int id) {
    const auto banner = banners.Get(id);
    return banner && banner->is_big == 1;
  });
  for (const auto& [id, banner] : banners.GetAll()) {
    if (banner->is_big != 0) AddMissing(id);
  }
}

void CampaignLinkSkipInfo::CreateInfo(const MCampaignQuestLink& links) {
  KeepIf([&](int id) { return links.GetCampaign(id) != nullptr; });
  for (const auto& [id, link] : links.GetAll()) AddMissing(id);
}

void LimitedTradeGoodsOpenInfo::CreateInfo(const MTradeGoods& goods, const Date& now) {
  // Goods without an end date are never over, and those that end exactly now still count as on
  // offer.
  const auto is_over = [&](const auto& row) { return row->end_date && *row->end_date < now; };
  KeepIf([&](int id) {
    const auto row = goods.Get(id);
    return row && !is_over(row);
  });
  // Adding after the removal keeps the marks of goods still on offer; goods new to the list start
  // unmarked.
  for (const auto& row : goods.GetLimitedGoods()) {
    if (!is_over(row)) AddMissing(row->goods_id);
  }
}

void GalleryCardOpenInfo::Reset() {
  openedCardSlots.clear();
  openedAssistSlots.clear();
}
bool GalleryCardOpenInfo::IsOpenedCard(int slot) const {
  return std::ranges::count(openedCardSlots, slot) > 0;
}
bool GalleryCardOpenInfo::IsOpenedAssistCard(int slot) const {
  return std::ranges::count(openedAssistSlots, slot) > 0;
}
void GalleryCardOpenInfo::AddCard(int slot) {
  if (!IsOpenedCard(slot)) openedCardSlots.push_back(slot);
}
void GalleryCardOpenInfo::AddAssistCard(int slot) {
  if (!IsOpenedAssistCard(slot)) openedAssistSlots.push_back(slot);
}

}  // namespace game::records
