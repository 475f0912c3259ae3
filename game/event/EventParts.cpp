/*
 * Turns rows of the event tables into what screens show: the prize of a reward, its name and icon,
 * a count, a place, a time. It also tells whether the player has a card to choose and whether the
 * event's counter has goods not yet looked at. Missing rows are expected and give an empty name,
 * or an icon of kind 0 for a card or title. FetchCardChoice stores the server's answer in
 * UserData, so it belongs before anything that shows the chosen card.
 */
#include "game/event/EventParts.h"

#include "game/card/data/MCard.h"
#include "game/event/EventRewardDialog.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MItem.h"
#include "game/mission/data/MAchievement.h"
#include "game/player/LocalSave.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/shop/data/MTradeGoods.h"
#include "game/shop/data/MTradeGroup.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/ui/RewardIcon.h"
#include "game/ui/UIOScrollViewWrapper.h"
#include "game/util/Clocks.h"
#include "game/util/Texts.h"

namespace game {
namespace {

template <class Table>
std::string NameIn(std::shared_ptr<Table> MasterData::* table, int id) {
  const auto row = MasterData::Find(table, id);
  return row ? row->name : "";
}

// On offer now, and later than its counter.
bool IsAddedLater(const MTradeGoods::One& goods, const MTradeGroup::One& group) {
  // Goods that start at the same moment as their counter are not later. A counter without a start
  // date counts as older than its goods.
  return Date::BetweenDate(Util::JapaneseDate(), goods.start_date, goods.end_date) &&
         (!group.start_date || *group.start_date < *goods.start_date);
}

}  // namespace

EventPrize PointPrize(const MEventPointRewardOne& reward, std::initializer_list<int> kinds) {
  const EventPrize prize = FirstPrize(reward, kinds);
  // A prize in the row itself wins over the choice, and kind 0 means that none of the wanted kinds
  // was found. With neither, that empty prize is returned; a chosen card counts as 1.
  if (prize.kind != 0 || reward.selected_reward_id < 1) return prize;
  return {ItemType::CARD, EventRewardDialog::SelectedCard(reward.event_id, reward), 1};
}

std::string PrizeName(const EventPrize& prize) {
  // The tables below go by int. A story is looked up by the uncut prize.id instead, since its
  // number is longer.
  const int id = static_cast<int>(prize.id);
  switch (prize.kind) {
    case ItemType::MONEY:
      return MasterData::Texts().unit_text_money();
    case ItemType::DIA:
      return MasterData::Texts().unit_text_dia();
    case ItemType::FRIEND_POINT:
      return MasterData::Texts().unit_text_friend_point();
    case ItemType::ITEM:
      return NameIn(&MasterData::mItem, id);
    case ItemType::CARD:
      return NameIn(&MasterData::mCard, id);
    case ItemType::AVATAR:
      return MasterData::GetAvatarName(id);
    case ItemType::ACHIEVEMENT:
      return NameIn(&MasterData::mAchievement, id);
    case ItemType::STORY: {
      const auto story = OrEmpty(MasterData::Get()->mStorySubEventData).GetEventTypeAndID(prize.id);
      return story ? story->storyMainTitle_ + story->storySubTitle_ : "";
    }
    default:
      return "";
  }
}

std::string TimesText(int count) {
  return count > 0 ? "×" + Util::CommaString(count) : "";
}

void ShowPrize(Node& icon, const std::shared_ptr<SvrAssetManager>& loader, const EventPrize& prize) {
  // Story numbers may not fit an int, so the icon of a story gets 0 and goes by its kind alone.
  const int id = prize.kind == ItemType::STORY ? 0 : static_cast<int>(prize.id);
  // Only cards and achievements are looked up here; one that its table lacks is shown as kind 0.
  // Other kinds go to the icon as they are.
  const bool isUnknown =
      (prize.kind == ItemType::CARD && !MasterData::Find(&MasterData::mCard, id)) ||
      (prize.kind == ItemType::ACHIEVEMENT && !MasterData::Find(&MasterData::mAchievement, id));
  icon.Get<RewardIcon>()->Show(loader, isUnknown ? 0 : prize.kind, id, 0);
}

std::string PlaceText(int place) {
  return place < 1 ? MasterData::Texts().ranking_sp_blank_num() : Util::CommaString(place);
}

std::string CountTimeText(const std::optional<Date>& time, const std::string& never) {
  constexpr int BEFORE_ALL_EVENTS = 2020;
  // The year has to be past 2020: 1970 and 2020 itself give the text for never, 2021 is the first
  // to be shown as a time.
  return time && time->Year() > BEFORE_ALL_EVENTS ? time->ToMDhmString() : never;
}

bool HasCardToChoose(int event_id) {
  return !Tutorial::SealDualRevivalEvent() &&
         OrEmpty(MasterData::Get()->mEventPointReward).GetSelectableRewardId(event_id) > 0;
}

Step FetchCardChoice(int event_id) {
  UserData* user = UserData::Get();
  // A stored choice of 0 or more is an answer already, so only a negative one leads to the server.
  if (!HasCardToChoose(event_id) || user->GetSelectedEventRewardChoice(event_id) >= 0) co_return;
  user->LoadSelectedEventRewardChoice(
      event_id, co_await Checked(Connecting(DBConnect::Get()->GetEventRewardChoice(event_id))));
}

bool HasNewTradeGoods(const MEventListOne& event) {
  const MasterData& master = *MasterData::Get();
  // The marks of goods already looked at are loaded before isNew asks for them below.
  LocalSave::LoadLimitedTradeGoodsOpenInfo();
  const Row<MTradeGroup::One> group = OrEmpty(master.mTradeGroup).GetEventGroup(event.event_id);
  // An event without a counter has nothing to announce, and a box gacha event never does, even if
  // a group exists for it.
  if (!group || event.type == EventType::BOXGACHA) return false;
  const auto isNew = [&](const Row<MTradeGoods::One>& goods) {
    return IsAddedLater(*goods, *group) && !UserData::Get()->tradegoodsopen_info.IsOpen(goods->goods_id);
  };
  // One new item is enough, and the search stops there.
  return std::ranges::any_of(OrEmpty(master.mTradeGoods).GetLimitedGroupGoods(group->group_id), isNew);
}

void FitMovement(const UIOScrollViewWrapper& list) {
  const Ref<ScrollArea> area = list.GetScrollRect();
  if (!area) return;
  // Content exactly as high as the view does not stretch. The heights must be laid out by now, so
  // callers let a frame pass after filling the list.
  const bool isLong = area->Content()->Height() > area->Viewport()->Height();
  area->SetMovement(isLong ? ScrollArea::Movement::ELASTIC : ScrollArea::Movement::CLAMPED);
}

}  // namespace game
