/*
 * Turns reward rows into text and sums. RewardName and RewardNumber describe a single row, while
 * RewardTally gathers many rows through RewardAllSum and then lists them with MakeAllReciveItems.
 * Both ways treat a field above 0 as the sign that the row gives that kind of thing.
 */
#include "game/mission/MissionRewards.h"

#include "game/assets/ItemLooks.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/story/data/MStorySubEventData.h"

namespace game {
namespace {

using ItemType::GetItemName;

// Gives null when the story table is not there, so callers must test the result.
Row<MStorySubEventData::One> FindStory(int kind, int id) {
  const auto stories = MasterData::Get()->mStorySubEventData;
  return stories ? stories->Get(kind, id) : nullptr;
}

}  // namespace

// The first field above 0 decides, so the order matters: a row with money 500 and item_id 7 is
// named after the money. A row with none of them gives an empty name.
std::string RewardName(const MMissionReward::One& reward) {
  if (reward.money > 0) return GetItemName(ItemType::MONEY, 0);
  if (reward.dia > 0) return GetItemName(ItemType::DIA, 0);
  if (reward.item_id > 0) return GetItemName(ItemType::ITEM, reward.item_id);
  if (reward.card_id > 0) return GetItemName(ItemType::CARD, reward.card_id);
  if (reward.avatar_id > 0) return MasterData::GetAvatarName(reward.avatar_id);
  if (reward.achievement > 0) return GetItemName(ItemType::ACHIEVEMENT, reward.achievement);
  if (reward.story_id > 0) {
    const auto story = FindStory(reward.story_type, reward.story_id);
    return story ? story->storyMainTitle_ : "";
  }
  if (reward.gallerybgm_id > 0) return MasterData::GetGalleryMusicName(reward.gallerybgm_id);
  return reward.fp > 0 ? GetItemName(ItemType::FRIEND_POINT, 0) : "";
}

std::string RewardNumber(const MMissionReward::One& reward) {
  if (reward.story_id > 0 || reward.avatar_id > 0 || reward.gallerybgm_id > 0 || reward.achievement > 0)
    return "";
  // The largest amount is shown, and at least 1: dia 50 with the rest at 0 gives 50, and a card
  // with no amount at all gives 1.
  return Format(STR_TABLE::SYS_FMT_PIECES(),
                std::max({1, reward.dia, reward.money, reward.fp, reward.item_qty}));
}

void RewardTally::RewardAllSum(const MMissionReward::One& reward) {
  m_Money += reward.money;
  m_Dia += reward.dia;
  m_FriendPoints += reward.fp;
  // Currencies above add up for every row, but of the kinds below a row counts for one only, the
  // first that is set. Two rows with item 5, of 2 and 3 pieces, end as one entry of 5.
  if (reward.item_id > 0) {
    m_Items[reward.item_id] += reward.item_qty;
  } else if (reward.card_id > 0) {
    ++m_Cards[reward.card_id];
  } else if (reward.story_id > 0) {
    // A multiset, so a story given twice is listed twice; avatars, music and titles are sets and
    // appear once.
    m_Stories.emplace(reward.story_type, reward.story_id);
  } else if (reward.avatar_id > 0) {
    m_Avatars.insert(reward.avatar_id);
  } else if (reward.gallerybgm_id > 0) {
    m_Music.insert(reward.gallerybgm_id);
  } else if (reward.achievement > 0) {
    m_Titles.insert(reward.achievement);
  }
}

std::vector<AllRewardItem> RewardTally::MakeAllReciveItems() const {
  std::vector<AllRewardItem> lines;
  const auto add = [&](int kind, int id, int count) {
    // Leaves out currencies and items whose sum stayed at 0.
    if (count > 0) lines.push_back({GetItemName(kind, id), count, kind, id});
  };
  add(ItemType::DIA, 0, m_Dia);
  add(ItemType::MONEY, 0, m_Money);
  add(ItemType::FRIEND_POINT, 0, m_FriendPoints);
  // The maps and sets are ordered by key, so within each kind the lines come out by rising id.
  for (const auto& [id, count] : m_Cards) add(ItemType::CARD, id, count);
  for (const auto& [id, count] : m_Items) add(ItemType::ITEM, id, count);
  for (const auto& [kind, id] : m_Stories) {
    // A story that the table does not know gets no line, as it would have no title to show.
    if (const auto story = FindStory(kind, id))
      lines.push_back({story->storyMainTitle_, 1, ItemType::STORY, id});
  }
  // These are owned or not owned, so their value is 0 and no number is shown.
  for (const int id : m_Avatars) lines.push_back({MasterData::GetAvatarName(id), 0, ItemType::AVATAR, id});
  for (const int id : m_Music) lines.push_back({MasterData::GetGalleryMusicName(id), 0, ItemType::MUSIC, id});
  for (const int id : m_Titles)
    lines.push_back({GetItemName(ItemType::ACHIEVEMENT, id), 0, ItemType::ACHIEVEMENT, id});
  return lines;
}

}  // namespace game
