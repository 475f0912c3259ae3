// Addresses that depend on what the master tables say.
#include <algorithm>

#include "game/assets/data/Address.h"
#include "game/card/data/CardRarity.h"
#include "game/card/data/MCard.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MItem.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/mission/data/MAchievement.h"

namespace game::Address {

// A card with a movie keeps its own number for every image. Otherwise image 1, and anything below
// it, gives the card's number and each later image adds one: card 1000 with image 3 gives 1002. An
// unknown card is counted like one without a movie.
int CardImageNo(int card_id, int image_no) {
  const Row<MCard::One> card = MasterData::Find(&MasterData::mCard, card_id);
  return card && card->movie_id > 0 ? card_id : card_id + std::max(0, image_no - 1);
}

std::string CardPicture::operator()(int card_id, int image_no) const {
  return Format(pattern, CardImageNo(card_id, image_no));
}

// Only cards below SSR fall back on the pattern of their rarity. From SSR on an empty frame name
// is returned as it is, so callers have to expect it.
std::string CardStillPattern(const MCardOne& card, int image_no) {
  std::string frame = card.GetFrameName(image_no);
  return frame.empty() && card.rarity < CardRarity::SSR ? CardStillPattern(card.rarity) : frame;
}

// An item that is not in the table uses its own ID as the icon number.
std::string ItemIcon(int item_id) {
  const Row<MItem::One> item = MasterData::Find(&MasterData::mItem, item_id);
  return ItemIconID(item ? item->icon : item_id);
}

// A player avatar's icon is taken whatever its number, that of a nonplayer only above 0. Whatever
// finds no icon ends at the common cloth icon.
std::string AvatarToIcon(int avatar_id) {
  if (MasterData::IsPlayerAvatarID(avatar_id)) {
    if (const auto avatar = MasterData::Find(&MasterData::mPlayerAvatar, avatar_id))
      return AvatarIcon(avatar->icon);
  } else {
    const auto avatar = MasterData::Find(&MasterData::mNonplayerAvatar, avatar_id);
    if (avatar && avatar->icon > 0) return AvatarIcon(avatar->icon);
  }
  return CommonIcon(MasterData::Texts().common_icon_cloth());
}

std::string AchievementToIcon(int achievement_id) {
  const auto achievement = MasterData::Find(&MasterData::mAchievement, achievement_id);
  return AchievementIcon(achievement ? achievement->rank_id : 0);
}

// A hidden achievement gets the same plate as an unknown one.
std::string AchievementToPlate(int achievement_id, bool bHide) {
  const auto achievement = MasterData::Find(&MasterData::mAchievement, achievement_id);
  return achievement && !bHide ? AchievementPlate(achievement->group_id, achievement->rank_id)
                               : "shogo_00000000_00";
}

}  // namespace game::Address
