/*
 * Turns a stored gift into what a row displays: name, number, dates, two lines of text, picture
 * and rarity. LookOf translates the item type into the box's own Type and passes on the ID where
 * there is one to look up later; CreateGiftInfo builds the GiftInfo from that. Kind leads back
 * from Type to the item type, which IconAddress needs for the picture. MergeReceivedGifts works on
 * finished GiftInfos and joins those whose numbers can be added.
 */
#include "game/present/GiftInfo.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/ui/Image.h"
#include "game/assets/ItemLooks.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/card/data/MAssistCard.h"
#include "game/card/data/MCard.h"
#include "game/home/data/MMypageBg.h"
#include "game/home/data/MPoster.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MItem.h"
#include "game/menu/data/MGalleryMusic.h"
#include "game/player/GiftItem.h"
#include "game/ui/ImageControl.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"
#include "game/util/Texts.h"

namespace game {

namespace {

// The number is 0 for things that are not counted, such as avatars and posters. The thing is the
// ID that ends up in val_, and stays 0 where none is passed on, as with money.
struct Look {
  std::string name;
  int type, number;
  int thing = 0;
};

// With the pattern "海報{0}" and ID 12, an empty name becomes "海報12".
std::string NameOr(std::string name, const char* numbered, int id) {
  return name.empty() ? Format(numbered, id) : name;
}

Look LookOf(const GiftItem& gift) {
  const int id = gift.item_id, count = gift.num;
  const std::string name = ItemType::GetItemName(gift.type, id);
  switch (gift.type) {
    case ItemType::MONEY:
      return {name, GiftInfo::GiftTypeMoney, count};
    case ItemType::DIA:
      return {name, GiftInfo::GiftTypeDia, count};
    // Shares its Type with DIA, so both get the same icon and AddsUp lets them merge into one row.
    case ItemType::PAIDDIA:
      return {"付費" + MasterData::Texts().unit_text_dia(), GiftInfo::GiftTypeDia, count};
    case ItemType::FRIEND_POINT:
      return {name, GiftInfo::GiftTypeFp, count};
    // Cards count as 1 whatever gift.num says.
    case ItemType::CARD:
      return {name, GiftInfo::GiftTypeCard, 1, id};
    case ItemType::ASSIST_CARD:
      return {name, GiftInfo::GiftTypeAssistCard, 1, id};
    case ItemType::ITEM:
      return {NameOr(name, "{0}", id), GiftInfo::GiftTypeItem, count, id};
    case ItemType::ACHIEVEMENT:
      return {name, GiftInfo::GiftTypeAchievement, 0, id};
    case ItemType::VOICE:
      return {Format("語音{0}", id), GiftInfo::GiftTypeOther, count};
    case ItemType::AVATAR:
      return {MasterData::GetAvatarName(id), GiftInfo::GiftTypeAvatar, 0, id};
    case ItemType::STAMINA:
      return {Format("體力{0}", id), GiftInfo::GiftTypeSutamina, count};
    case ItemType::MUSIC: {
      const auto music = MasterData::Find(&MasterData::mGalleryMusic, id);
      return {NameOr(music ? music->Name1Line() : "", "樂曲{0}", id), GiftInfo::GiftTypeMusic, 0, id};
    }
    case ItemType::BACKGROUND:
      return {NameOr(name, "主頁背景{0}", id), GiftInfo::GiftTypeBackground, 0, id};
    case ItemType::POSTER: {
      const auto poster = MasterData::Find(&MasterData::mPoster, id);
      return {NameOr(poster ? poster->name : "", "海報{0}", id), GiftInfo::GiftTypePoster, 0, id};
    }
    default:
      return {"", GiftInfo::GiftTypeOther, count};
  }
}

// Money, dia and friend points add up by Type alone, items only with the same ID. Anything else
// keeps a row for each gift, even when two are alike.
bool AddsUp(const GiftInfo& a, const GiftInfo& b) {
  if (a.Type != b.Type) return false;
  if (a.Type == GiftInfo::GiftTypeItem) return a.val_ == b.val_;
  return a.Type == GiftInfo::GiftTypeDia || a.Type == GiftInfo::GiftTypeMoney ||
         a.Type == GiftInfo::GiftTypeFp;
}

// Gives 0 for an ID that the table does not contain.
template <class Table>
int RarityIn(std::shared_ptr<Table> MasterData::* table, int id) {
  const auto card = MasterData::Find(table, id);
  return card ? card->rarity : 0;
}

}  // namespace

GiftInfo CreateGiftInfo(int id, const GiftItem& gift) {
  const Look look = LookOf(gift);
  std::vector<std::string> lines = Split(gift.comment, "|");
  // Two entries are read below, so a comment without a bar gets an empty second line, and anything
  // after a second bar is cut off.
  lines.resize(2);
  // A gift without a limit gets PERMANENT_MEAN_TIME, so the field is a plain date and HasLimit
  // tells the lasting gifts by its value.
  return {.id = id,
          .name = Util::NoBreakSpace(look.name),
          .number = look.number,
          .limit = gift.limit.value_or(Util::PERMANENT_MEAN_TIME),
          .getTime = gift.getTime,
          .describe1 = lines[0],
          .describe2 = lines[1],
          .Type = look.type,
          .val_ = look.thing};
}

// A merged row stands where its lowest id was and keeps that gift's name and texts. Two of item 5
// with id 1, a card with id 2 and three of item 5 with id 4 become two rows: five of item 5, then
// the card.
std::vector<GiftInfo> MergeReceivedGifts(std::vector<GiftInfo> received) {
  std::ranges::stable_sort(received, {}, &GiftInfo::id);
  std::vector<GiftInfo> rows;
  for (GiftInfo& gift : received) {
    const auto row = std::ranges::find_if(rows, [&](const GiftInfo& one) { return AddsUp(one, gift); });
    if (row == rows.end()) {
      rows.push_back(std::move(gift));
    } else {
      // Added in 64 bits before the clamp, since two amounts of 2000000000 already exceed an int.
      row->number = ClampToInt(std::int64_t{row->number} + gift.number);
    }
  }
  return rows;
}

bool GiftInfo::HasLimit() const {
  return !Util::IsPermanentMeanDate(limit);
}

// Of the Types that LookOf gives out, GiftTypeOther and GiftTypeSutamina are not in the table and
// yield 0, which IconAddress takes as having no item type.
int GiftInfo::Kind() const {
  constexpr std::pair<int, int> KINDS[] = {
      {GiftTypeItem, ItemType::ITEM},     {GiftTypeFp, ItemType::FRIEND_POINT},
      {GiftTypeMoney, ItemType::MONEY},   {GiftTypeDia, ItemType::DIA},
      {GiftTypeCard, ItemType::CARD},     {GiftTypeAssistCard, ItemType::ASSIST_CARD},
      {GiftTypeAvatar, ItemType::AVATAR}, {GiftTypeAchievement, ItemType::ACHIEVEMENT},
      {GiftTypeMusic, ItemType::MUSIC},   {GiftTypeBackground, ItemType::BACKGROUND},
      {GiftTypePoster, ItemType::POSTER}};
  const auto own = std::ranges::find(KINDS, Type, &std::pair<int, int>::first);
  return own == std::end(KINDS) ? 0 : own->second;
}

// An empty address means that there is no picture, as for stamina; LoadTexture then requests none.
std::string GiftInfo::IconAddress() const {
  if (const int kind = Kind(); kind > 0) return ItemType::GetIconAddress(kind, val_);
  return Type == GiftTypeSutamina ? "" : Address::CommonIcon(val_);
}

int GiftInfo::Rarity() const {
  if (Type == GiftTypeCard) return RarityIn(&MasterData::mCard, val_);
  return Type == GiftTypeAssistCard ? RarityIn(&MasterData::mAssistCard, val_) : 0;
}

void GiftInfo::LoadTexture(ReserveFuncGroup& reserve, SvrAssetManager& loader, RawImage& picture,
                           ImageControl& rarity) const {
  // The reservation under this picture's key is removed and the texture emptied before anything
  // new is requested, so a row that is filled again does not go on showing the former gift, even
  // when the new one has no address.
  reserve.RemoveKey(ReserveKey::Of(&picture));
  picture.SetTexture(nullptr);
  rarity.Change(Rarity());
  if (const std::string address = IconAddress(); !address.empty())
    loader.LoadTexture(reserve, address, &picture);
}

}  // namespace game
