// Many rewards of an event as the lines of one list.
#include "game/card/data/MCard.h"
#include "game/event/EventRewardDialog.h"
#include "game/event/data/MEventPointReward.h"
#include "game/event/data/MEventSelectedReward.h"
#include "game/master/data/MItem.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/mission/data/MAchievement.h"
#include "game/player/Tables.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

using RewardInfo = EventRewardDialog::RewardInfo;

// The pointer to member picks the table, so one function serves every table whose rows have a
// name. A missing row gives an empty line with Type 0.
template <class Table>
RewardInfo Named(int type, std::shared_ptr<Table> MasterData::* table, int id, int number = 1) {
  const auto row = MasterData::Find(table, id);
  return row ? RewardInfo{type, row->name, number, id} : RewardInfo{};
}

// The first positive field decides, as a line can name only one thing. Money, dia and fp have no
// row of their own, so their id stays 0.
RewardInfo LineOf(int event_id, const MEventPointRewardOne& one) {
  if (one.item_id > 0) return Named(ItemType::ITEM, &MasterData::mItem, one.item_id, one.item_num);
  if (one.card_id > 0) return Named(ItemType::CARD, &MasterData::mCard, one.card_id);
  if (one.money > 0) return {ItemType::MONEY, "金幣", one.money};
  if (one.dia > 0) return {ItemType::DIA, "寶石", one.dia};
  if (one.fp > 0) return {ItemType::FRIEND_POINT, "友情點數", one.fp};
  if (one.avatar_id > 0) return Named(ItemType::AVATAR, &MasterData::mPlayerAvatar, one.avatar_id);
  if (one.achievement_id > 0)
    return Named(ItemType::ACHIEVEMENT, &MasterData::mAchievement, one.achievement_id);
  if (one.story_id > 0) {
    const auto story = OrEmpty(MasterData::Get()->mStorySubEventData).GetEventTypeAndID(one.story_id);
    if (!story) return {};
    // Number and id keep their default of 0, so the list shows the title without an amount.
    return {ItemType::STORY, Format("{0} {1}", story->storyMainTitle_, story->storySubTitle_)};
  }
  if (one.selected_reward_id < 1) return {};
  return Named(ItemType::CARD, &MasterData::mCard, EventRewardDialog::SelectedCard(event_id, one));
}

}  // namespace

int EventRewardDialog::SelectedCard(int event_id, const MEventPointRewardOne& one) {
  const MEventSelectedReward& choices = OrEmpty(MasterData::Get()->mEventSelectedReward);
  int choice = UserData::Get()->GetSelectedEventRewardChoice(event_id);
  // A row that is not for the chosen card takes the choice left over: with choices 1 and 2 and the
  // player on 1, it resolves to 2.
  if (!one.IsSelectedReward())
    choice = choices.GetNotSelectedChoiceId(event_id, one.selected_reward_id, choice);
  const auto row = choices.Get(event_id, one.selected_reward_id, choice);
  return row ? row->card_id : 0;
}

std::vector<RewardInfo> EventRewardDialog::SetRewardInfo(int event_id, const std::vector<int>& rewardIDs) {
  std::vector<RewardInfo> lines;
  for (const int id : rewardIDs) {
    const auto one = MasterData::Find(&MasterData::mEventPointReward, id);
    if (!one) continue;
    // Lines merge when type and name agree, even if their ids differ; the first one keeps its
    // place and id. Two rewards of the same item with 3 and 5 pieces become one line of 8. Lines
    // of Type 0 are never merged, so each unknown reward keeps its own.
    const RewardInfo line = LineOf(event_id, *one);
    const auto same = std::ranges::find_if(lines, [&](const RewardInfo& earlier) {
      return line.Type != 0 && earlier.Type == line.Type && earlier.name == line.name;
    });
    if (same == lines.end()) {
      lines.push_back(line);
    } else {
      same->number += line.number;
    }
  }
  return lines;
}

}  // namespace game
