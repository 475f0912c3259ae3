/*
 * Keeps which stories a player has open and which she has read, and pays what they hold. An entry
 * in her stories means that the story is open, and a flag in the entry tells whether it was read.
 * OpenStories adds entries when the conditions in the tables are met, StoryOpenStory adds one for
 * an item, and reading can add some as well. Reading runs through Read, which stores the choices,
 * pays the things found, then lets ReadOnce pay the first reading. All of them share the combined
 * key of kind and id.
 */
#include "sample/server/rules/Stories.h"

#include "game/card/data/MSkillRoadGroup.h"
#include "game/home/data/MMypageBg.h"
#include "game/master/MUtility.h"
#include "game/menu/data/MGalleryMusic.h"
#include "game/story/data/MStoryGetItemData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Guides.h"
#include "sample/server/rules/Items.h"

namespace sample {

using game::Row;
namespace Kind = game::StoryType;

namespace {

// Kind 2 and id 15 give 200,000,015; dividing by STORY_KIND returns the 2, the remainder the 15.
// Ids must stay below 100,000,000, or they would run into the next kind. STORY_KIND is 64 bits
// wide, so the product is too.
constexpr std::int64_t Key(int kind, int id) {
  return kind * STORY_KIND + id;
}

// Nothing else opens these: whom the player fetches in story 8000 rides in front, and hands over a cake.
constexpr struct {
  std::int64_t story;
  int cake;
  std::int64_t opens;
} FETCHED[] = {
    {Key(Kind::MAIN, 8000), 8105, Key(Kind::MAIN, 13090)},
    {Key(Kind::MAIN, 8000), 8109, Key(Kind::MAIN, 13091)},
};

// Being open is not enough: a story with an entry but no read flag does not count.
bool HasRead(const Player& me, std::int64_t key) {
  const auto story = me.stories.find(key);
  return story != me.stories.end() && story->second.read;
}

// One card is enough, but it must have the very panel that carries the story opened on it; owning
// the card alone does not do.
bool HasPanelFor(const Turn& turn, int story_id) {
  for (const auto& [slot, card] : turn.me.cards) {
    const auto road = turn.tables.roads->Get(card.id);
    const auto panel = road ? road->GetOneStoryId(story_id) : nullptr;
    if (panel && card.panels.contains(panel->panel_id)) return true;
  }
  return false;
}

// Tells whether the conditions hold now, and changes nothing. Each kind has its own test, and
// kinds without a case are never opened this way.
bool IsReached(const Turn& turn, const game::MStorySubEventData::One& story) {
  const Player& me = turn.me;
  const auto has_cleared = [&](int quest) {
    const auto record = me.quests.find(quest);
    return record != me.quests.end() && record->second.cleared;
  };
  switch (story.subEventType_) {
    case Kind::MAIN:
      // These wait for their cake in PayFound, even if their area and parent would already let
      // them open.
      if (std::ranges::any_of(FETCHED, [&](const auto& one) { return one.opens == story.idLong_; }))
        return false;
      // Zero means no condition. Otherwise both the quest and the parent story must be done.
      return (story.openArea_ == 0 || has_cleared(story.openArea_)) &&
             (story.parentLong_ == 0 || HasRead(me, story.parentLong_));
    case Kind::CHARA:
      // Without the check for a level above 0, a story with no level set would open for a trust of
      // 0.
      return story.lv_ > 0 && TrustInCharacter(turn, story.charaID_) >= story.lv_;
    case Kind::CARD:
      return HasPanelFor(turn, story.subEventID_);
    case Kind::CANPAIGN:
      return story.campaign_id > 0 && has_cleared(story.openArea_);
    default:
      return false;
  }
}

const bool LIST = AnswerCall(Prot::GetStoryList, [](Call& call) {
  std::map<int, Json> kinds;
  for (const auto& [key, story] : call.Me().stories) {
    const int kind = static_cast<int>(key / STORY_KIND);
    Json& lists = kinds[kind];
    // The first story of a kind creates both lists, so the client gets an empty list and not a
    // missing one.
    if (lists.is_null()) lists = {{"type", kind}, {"read", Json::array()}, {"notRead", Json::array()}};
    lists[story.read ? "read" : "notRead"].push_back(key % STORY_KIND);
  }
  Json& stories = call.reply["stories"] = Json::array();
  for (auto& [kind, lists] : kinds) stories.push_back(std::move(lists));
});

// --- Reading ---

StoryChoice ReadChoice(const Json& one) {
  // Missing fields become empty text or 0.
  const auto number = [&](const char* key) { return one.value(key, 0); };
  return {one.value("subevt", ""), number("swtid"), number("casid")};
}

// Compares scene and point only; the answer given there plays no part.
bool Has(const std::vector<StoryChoice>& list, const std::string& scene, int point) {
  return std::ranges::any_of(
      list, [&](const StoryChoice& one) { return one.scene == scene && one.point == point; });
}

// What the player found in the story, each thing once. The tables know what there is to find. A place that
// holds several things tells of each by itself.
void PayFound(const Turn& turn, Gains& gains, std::int64_t key, const Json& found) {
  // The caller must have made sure that the tables know the key, as the title is read without a
  // check. The reference is held while stories may gain entries below, so the container must keep
  // references valid when something is added.
  StoryRecord& record = turn.me.stories[key];
  // A copy from before this request. Places paid earlier are skipped, while a place that appears
  // several times in this one request is still paid for each entry.
  const std::vector<StoryChoice> found_before = record.rewards;
  const std::string& title = turn.tables.stories->GetEventTypeAndID(key)->storyMainTitle_;
  const Row<game::MStoryGetItemData::One> hidden =
      turn.tables.story_items->Get(static_cast<int>(key / STORY_KIND), static_cast<int>(key % STORY_KIND));
  for (const Json& one : found) {
    const std::string scene = one.value("subevt", "");
    const int reward = one.value("rwdid", 0);
    if (Has(found_before, scene, reward)) continue;
    if (!Has(record.rewards, scene, reward)) record.rewards.push_back({scene, reward});
    for (const Json& item : one.value("items", Json::array())) {
      const int id = item.value("id", 0), count = item.value("qty", 0);
      int& paid = record.found[id];
      // What was paid for this item in the story so far is taken off what the table holds. If it
      // holds 3 and 1 was paid, 2 more pass and 3 are refused.
      Require(hidden && count >= 0 && count <= hidden->getItems.Get(id) - paid, WRONG_SUM,
              "the story does not hold this item");
      paid += count;
      gains.GiveOrKeep(game::ItemType::ITEM, id, count, title);
      for (const auto& fetched : FETCHED) {
        // Leaves an entry that exists as it is, so a story already read stays read.
        if (fetched.story == key && fetched.cake == id) turn.me.stories.try_emplace(fetched.opens);
      }
    }
  }
}

void Read(Call& call) {
  const Turn turn = call.MyTurn();
  const std::int64_t key = Key(call.Number("type"), call.Number("id"));
  // Checked before anything touches the player's stories, as the lookup below creates an entry for
  // whatever key it is given.
  Require(turn.tables.stories->GetEventTypeAndID(key) != nullptr, INVALID_INPUT, "no table knows the story");
  Gains gains(turn);
  // The guides play some stories ahead of what opens them.
  StoryRecord& record = turn.me.stories[key];
  for (const Json& one : call.request.value("choices", Json::array())) {
    StoryChoice choice = ReadChoice(one);
    // Reading again with the same choices does not make the list longer.
    if (std::ranges::count(record.choices, choice) == 0) record.choices.push_back(std::move(choice));
  }
  // Stands outside the first-reading check, so things missed the first time can still be found on
  // a later reading.
  PayFound(turn, gains, key, call.request.value("rwditems", Json::array()));
  ReadOnce(turn, gains, key);
  MoveGuide(call);
  gains.Tell(call.reply);
}

// Both calls share one handler; the second is registered only if the first registration returns
// true.
const bool READ = AnswerCall(Prot::ReadStory, Read) && AnswerCall(Prot::TutorialReadStory, Read);

const bool HELD = AnswerCall(Prot::GetStoryChoiceReward, [](Call& call) {
  const auto place = call.Me().stories.find(Key(call.Number("type"), call.Number("id")));
  Json choices = Json::array(), rewards = Json::array();
  // A story without an entry answers as unread and empty, and asking does not open it.
  const StoryRecord record = place == call.Me().stories.end() ? StoryRecord() : place->second;
  for (const StoryChoice& choice : record.choices)
    choices.push_back({{"subevt", choice.scene}, {"swtid", choice.point}, {"casid", choice.answer}});
  for (const StoryChoice& reward : record.rewards)
    rewards.push_back({{"subevt", reward.scene}, {"rwdid", reward.point}});
  call.reply = {{"read", record.read ? 1 : 0}, {"choices", choices}, {"rwditems", rewards}};
});

// --- Others ---

// The game may have ended between the story itself and the mark for the event.
const bool IS_EVENT_READ = AnswerCall(Prot::GetIsReadEventStory, [](Call& call) {
  const int event = call.Number("openid"), story = call.Number("storyid");
  // Here the event's number takes the place of the kind in the key. The plain reading of the story
  // counts as well.
  const bool is_read =
      call.Me().event_stories.contains(Key(event, story)) || HasRead(call.Me(), Key(Kind::EVENT, story));
  call.reply["read"] = is_read ? 1 : 0;
});
const bool READ_EVENT = AnswerCall(Prot::UpdateIsReadEventStory, [](Call& call) {
  call.Me().event_stories.insert(Key(call.Number("openid"), call.Number("storyid")));
});

const bool OPEN = AnswerCall(Prot::StoryOpenStory, [](Call& call) {
  const Turn turn = call.MyTurn();
  const std::int64_t key = Key(call.Number("type"), call.Number("id"));
  const Row<game::MStorySubEventData::One> story = turn.tables.stories->GetEventTypeAndID(key);
  Require(story && story->item_release_flag, INVALID_INPUT, "no item opens this story");
  const int item = story->ReleaseItemId(turn.tables.constants->story_key());
  Gains gains(turn);
  // Whose client has not heard that it is open asks again.
  if (turn.me.stories.try_emplace(key).second) gains.TakeItem(item, story->item_need_num);
  gains.Tell(call.reply);
  TellItem(call.reply, turn, item);
});

}  // namespace

// One pass is enough: a story opened here is still unread, so it cannot fulfil the parent
// condition of another, and the order of the table does not matter. Returns only the newly opened
// keys.
std::vector<std::int64_t> OpenStories(const Turn& turn) {
  std::vector<std::int64_t> opened;
  for (const auto& [key, story] : turn.tables.stories->GetAll()) {
    if (!turn.me.stories.contains(key) && IsReached(turn, *story)) {
      turn.me.stories.try_emplace(key);
      opened.push_back(key);
    }
  }
  return opened;
}

void ReadOnce(const Turn& turn, Gains& gains, std::int64_t key) {
  // Sets the flag and looks at its old value in one step, so a second call pays nothing. A story
  // without an entry gets one here and is thereby open.
  if (std::exchange(turn.me.stories[key].read, true)) return;
  const Row<game::MStorySubEventData::One> story = turn.tables.stories->GetEventTypeAndID(key);
  if (!story) return;
  gains.GiveOrKeep(game::ItemType::DIA, 0, story->dia_, story->storyMainTitle_);
  for (const int card : {story->rewardCardID_, story->rewardCardID2_, story->rewardCardID3_}) {
    if (card > 0) gains.AddPresent(game::ItemType::CARD, card, 1, story->storyMainTitle_);
  }
  for (const auto& [id, piece] : turn.tables.music->GetAll()) {
    // The tables of music and backgrounds name the story by its full key, kind included.
    if (piece->story_id == key) gains.Give(game::ItemType::MUSIC, id, 1);
  }
  for (const auto& [id, background] : turn.tables.backgrounds->GetAll()) {
    if (background->story_id == key) gains.Give(game::ItemType::BACKGROUND, id, 1);
  }
}

}  // namespace sample
