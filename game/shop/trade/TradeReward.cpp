/*
 * Works out how the goods of the trade shop are presented: name, picture, amount, and whether the
 * player has them already. The constructor settles the kind, then fills the fields which that kind
 * uses and leaves the rest at their defaults. Counts and ownership are copied from UserData, so a
 * reward must be built anew after a trade. Two helpers word the end of a period and hold a card's
 * copies against the limit.
 */
#include "game/shop/trade/TradeReward.h"

#include "game/assets/data/Address.h"
#include "game/card/data/MCard.h"
#include "game/home/data/MMypageBg.h"
#include "game/home/data/MPoster.h"
#include "game/master/StrTable.h"
#include "game/master/data/MItem.h"
#include "game/mission/data/MAchievement.h"
#include "game/player/GiftItem.h"
#include "game/player/HaveCard.h"
#include "game/player/Tutorial.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

// Both must match, since things of different types can share an id.
bool IsInPresentBox(int type, int id) {
  return std::ranges::any_of(UserData::Get()->giftItem, [=](const auto& gift) {
    return gift.second->type == type && gift.second->item_id == id;
  });
}

}  // namespace

TradeReward::TradeReward(const MTradeGoodsOne& goods) : kind(trade::DestinationOf(goods)) {
  using trade::Destination;
  const UserData& user = *UserData::Get();
  // Sets id even if the row is missing, so later checks by id still work; name then stays empty
  // and isKnown turns false. The table comes as a member pointer of any row type, and the row is
  // returned for the fields that differ.
  const auto named = [this](auto table, int row_id) {
    id = row_id;
    const auto row = MasterData::Find(table, id);
    isKnown = row != nullptr;
    if (row) name = row->name;
    return row;
  };
  switch (kind) {
    case Destination::ITEM:
      if (const auto item = named(&MasterData::mItem, goods.dst_item_id))
        info = ReplaceAll(item->info, "|", "");
      // Set for an unknown item too. For kinds that are not counted, held stays empty, which
      // differs from holding 0.
      quantity = goods.dst_item_qty;
      held = user.HaveItemNum(id);
      break;
    case Destination::CARD:
      // A card in hand does not make it owned here, since more copies can be had up to the limit
      // in CheckLimitOverCard.
      if (const auto card = named(&MasterData::mCard, goods.dst_card_id)) rarity = card->rarity;
      break;
    case Destination::AVATAR:
      id = goods.dst_avatar_id;
      name = MasterData::GetAvatarName(id);
      // An outfit still in the present box is taken but not owned.
      isOwned = user.IsHaveAvatar(id);
      isTaken = IsInPresentBox(ItemType::AVATAR, id);
      break;
    case Destination::STORY: {
      // A story is found by its own lookup and not through named, so id stays 0 for this kind.
      const auto story = MasterData::Get()->mStorySubEventData->GetEventTypeAndID(goods.dst_story_id);
      isKnown = story != nullptr;
      // The name of a script's block need not be meant for players.
      if (!story) break;
      name = story->storyMainTitle_.empty()
                 ? story->subEventName_
                 : Format("{0} {1}", story->storyMainTitle_, story->storySubTitle_);
      isTaken = user.IsOpenStory(story->subEventType_, story->subEventID_);
      break;
    }
    case Destination::MONEY:
      name = "金幣";
      quantity = goods.dst_money;
      held = user.money;
      break;
    case Destination::ACHIEVEMENT:
      named(&MasterData::mAchievement, goods.dst_achievement_id);
      break;
    case Destination::BACKGROUND:
      if (const auto place = named(&MasterData::mMypageBg, goods.dst_bg_id))
        still = Address::MypageBgThumb(place->bg_id);
      // Has to follow named, which sets isKnown from the table; this can only narrow it.
      isKnown = isKnown && !Tutorial::SealTradeMypageBg();  // with older data only stories unlock one
      isTaken = user.m_OpenMypageBgDict.Contains(id) || IsInPresentBox(ItemType::BACKGROUND, id);
      break;
    case Destination::POSTER:
      if (const auto poster = named(&MasterData::mPoster, goods.dst_poster_id))
        still = Address::StoryStillThumb(poster->thumb_id);
      isOwned = std::ranges::count(user.GetOpenPosterList(), id) > 0;
      isTaken = IsInPresentBox(ItemType::POSTER, id);
      break;
    case Destination::NONE:
      isKnown = false;
      break;
  }
}

// Does not test whether the end has passed; PeriodOf does so before calling. For an end on 31 May
// at 14:59 the text gets 14 and 59 on that day, and 5, 31, 14 and 59 on the day before.
std::string TradePeriodText(const std::optional<Date>& end, const Date& today) {
  if (!end) return STR_TABLE::SYS_TXT_KIGENNASHI();
  if (end->IsSameDay(today)) return Format(STR_TABLE::TRADE_FMT_UNTIL_TODAY(), end->Hour(), end->Minute());
  return Format(STR_TABLE::TRADE_FMT_UNTIL_DAY(), end->Month(), end->Day(), end->Hour(), end->Minute());
}

bool CheckLimitOverCard(int card_id, int pieces) {
  constexpr int MOST_COPIES = 8;
  const UserData& user = *UserData::Get();
  // Wide enough that adding to a large number of pieces cannot overflow.
  std::int64_t copies = pieces;
  // limitOver leaves out the first copy, hence the 1. At limitOver 5 with one copy in the box
  // there are 7: one more piece makes 8 and is allowed, two make 9 and are too many.
  if (const std::shared_ptr<HaveCard> owned = user.GetHaveCard_id(card_id)) copies += owned->limitOver + 1;
  for (const auto& [slot, gift] : user.giftItem) {
    if (gift->type == ItemType::CARD && gift->item_id == card_id) ++copies;
  }
  return copies > MOST_COPIES;
}

}  // namespace game
