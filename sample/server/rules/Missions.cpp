/*
 * Keeps a player's progress on missions, works out where each one stands and pays its rewards.
 * Progress comes in two ways: other rules report deeds through CountForMissions and
 * CountDeckForMissions, while Refresh reads off the player's own state through Measure. Both end
 * in Reach, which writes to the record that RecordOf finds in turn.me.missions. The list, the
 * payout and TellMissions call Refresh first and then go through Listed and StateOf, since these
 * two look at stored progress and measure nothing themselves.
 */
#include "sample/server/rules/Missions.h"

#include "engine/base/Number.h"
#include "game/card/data/MCard.h"
#include "game/mission/data/MMissionReward.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/Collections.h"
#include "sample/server/rules/EventPoints.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Stories.h"

namespace sample {

using namespace engine;
using game::Row;
using Mission = game::MMission::One;
using Type = game::MMission::Type;
namespace Kind = game::ItemType;

namespace {

enum Tab { DAILY = 20, LIMITED = 40, BEGINNER = 50, MAIN = 60, CHARACTERS = 70 };
// The numbers go out to the client as "stat", as those of Tab do as "type", so the order here is
// part of the protocol.
enum State { OPEN, ACHIEVED, PAID, MISSED, LEFT_LYING };

constexpr std::int64_t DAY = DateTime::DAY_SECONDS;

// --- Time ---

std::int64_t SecondsUntil(const Turn& turn, const game::Date& date) {
  return UnixOf(date) - turn.now;
}
// A missing date is never past, and a date is past from its very second on. A mission therefore
// runs from its start up to, but not including, its end.
bool IsPast(const Turn& turn, const std::optional<game::Date>& date) {
  return date && SecondsUntil(turn, *date) <= 0;
}
bool HasBegun(const Turn& turn, const Mission& mission) {
  return !mission.start_date || IsPast(turn, mission.start_date);
}
bool IsRunning(const Turn& turn, const Mission& mission) {
  return HasBegun(turn, mission) && !IsPast(turn, mission.end_date);
}

// Daily and weekly missions get a new round with each game day or week. The constant 0 keeps the
// others in one round for good.
std::int64_t RoundOf(const Turn& turn, const Mission& mission) {
  return mission.type == Type::DAILY    ? GameDay(turn.now)
         : mission.type == Type::WEEKLY ? GameWeek(turn.now)
                                        : 0;
}

std::int64_t SecondsLeft(const Turn& turn, const Mission& mission, State state) {
  if (mission.type == Type::DAILY || mission.type == Type::WEEKLY) {
    std::int64_t day = GameDay(turn.now) + 1;
    // The Unix second at which game day `day` starts. It reads `day` by reference, so the loop
    // below moves it: if the week changes in three days, `day` starts at tomorrow and is raised
    // twice.
    const auto begin = [&] { return day * DAY + DAY_BEGINS - CALENDAR_SECONDS; };
    while (mission.type == Type::WEEKLY && GameWeek(begin()) == GameWeek(turn.now)) ++day;
    return begin() - turn.now;
  }
  // An achieved mission counts down to the last moment for its reward if it has one. No date at
  // all gives 0, the same as a date that has passed.
  const auto& end = state == ACHIEVED && mission.reward_end_date ? mission.reward_end_date : mission.end_date;
  return end ? std::max<std::int64_t>(0, SecondsUntil(turn, *end)) : 0;
}

// --- Progress ---

MissionRecord& RecordOf(const Turn& turn, const Mission& mission) {
  // Looking is also writing: a record is made on first access, and one from an earlier round is
  // replaced, which drops its progress, its payment and what was told. Nothing else resets daily
  // and weekly missions, so read records through here.
  MissionRecord& record = turn.me.missions[mission.mission_id];
  if (const std::int64_t round = RoundOf(turn, mission); record.round != round) record = {.round = round};
  return record;
}

bool IsDone(const Turn& turn, const Mission& mission) {
  return RecordOf(turn, mission).progress >= mission.count;
}

// Progress never falls and never passes the mission's count. With a count of 10 and 7 reached, 12
// gives 10 and 5 leaves 7. The minimum is taken in 64 bits, before the value is narrowed to int.
void Reach(const Turn& turn, const Mission& mission, std::int64_t progress) {
  int& reached = RecordOf(turn, mission).progress;
  reached = std::max(reached, ClampToInt(std::min<std::int64_t>(progress, mission.count)));
}

// A mission without a target takes anything. One that names targets refuses target 0, so a deed
// reported without a target does not move it.
bool Concerns(const Mission& mission, std::int64_t target) {
  return mission.target() == 0 || (target != 0 && std::ranges::count(mission.target_list, target) > 0);
}

// The sum of what `measure` says of each of the player's cards.
int OverCards(const Turn& turn, auto measure) {
  int sum = 0;
  for (const auto& [slot, card] : turn.me.cards) {
    // Cards that the table does not know are left out. A `measure` that returns a bool makes the
    // sum a count.
    if (const Row<game::MCard::One> row = turn.tables.cards->Get(card.id)) sum += measure(card, *row);
  }
  return sum;
}

int OverQuests(const Turn& turn, auto measure) {
  int sum = 0;
  for (const auto& [id, record] : turn.me.quests) {
    if (const auto quest = turn.tables.quests->Get(id)) sum += measure(record, *quest);
  }
  return sum;
}

// A story's key is its kind times STORY_KIND plus its number, so division gives back the kind and
// the remainder the number that the targets are compared with.
int StoriesRead(const Turn& turn, const Mission& mission, int kind) {
  return static_cast<int>(std::ranges::count_if(turn.me.stories, [&](const auto& story) {
    return story.second.read && story.first / STORY_KIND == kind &&
           Concerns(mission, story.first % STORY_KIND);
  }));
}

// The player's pieces map an id to experience, and a piece is mastered once that reaches the
// table's max_exp.
int PiecesMastered(const Turn& turn, const Mission& mission) {
  return static_cast<int>(std::ranges::count_if(turn.me.pieces, [&](const auto& known) {
    const auto piece = turn.tables.pieces->Get(known.first);
    return piece && known.second >= piece->max_exp && Concerns(mission, known.first);
  }));
}

// What the player's state shows of a mission; 0 for those that count deeds.
int Measure(const Turn& turn, const Mission& mission) {
  // Sums over all cards the mission concerns, not the best of them: without a target, cards of
  // level 30 and 20 make 50.
  const auto of_card = [&](auto value) {
    return OverCards(turn,
                     [&](const Card& card, auto&) { return Concerns(mission, card.id) ? value(card) : 0; });
  };
  switch (mission.task) {
    case Task::Player_lv:
      return turn.me.rank;
    case Task::Card_Lv:
      return of_card([](const Card& card) { return card.level; });
    case Task::Card_bloom_card_cnt:
    case Task::Card_bloom_chara_cnt:  // names a card too
      return of_card([](const Card& card) { return card.blooms; });
    case Task::Skill_load_map_open_card:
      return of_card([](const Card& card) { return static_cast<int>(card.panels.size()); });
    case Task::Card_TrustLv:
      return of_card([&](const Card& card) { return TrustIn(turn, card.id).level; });
    case Task::Card_chara_cnt:
      return OverCards(turn, [&](auto&, const auto& row) { return Concerns(mission, row.chara_id); });
    // Here the targets are rarities and target_etc is the lowest level that counts. In
    // CountDeckForMissions the same field holds an event.
    case Task::Card_Lv_rarity_cnt:
      return OverCards(turn, [&](const Card& card, const auto& row) {
        return Concerns(mission, row.rarity) && card.level >= mission.target_etc;
      });
    case Task::Skill_Chara_nexus_cnt:
      return TrustInCharacter(turn, mission.target());
    case Task::Quest_cleared:
      return OverQuests(turn, [&](const QuestRecord& record, const auto& quest) {
        return record.cleared && Concerns(mission, quest.quest_id);
      });
    case Task::Quest_fan_index:
      return OverQuests(turn, [&](const QuestRecord& record, const auto& quest) {
        return Concerns(mission, quest.stage_id) ? record.fans : 0;
      });
    case Task::Story_read:
      return StoriesRead(turn, mission, game::StoryType::MAIN);
    case Task::Story_chara:
    case Task::Story_chara2:
      return StoriesRead(turn, mission, game::StoryType::CHARA);
    case Task::Story_event:
      return StoriesRead(turn, mission, game::StoryType::EVENT);
    case Task::Story_Campaign:
      return StoriesRead(turn, mission, game::StoryType::CANPAIGN);
    case Task::Bgm_Lv_max:
      return PiecesMastered(turn, mission);
    case Task::Avatar_get:
      return static_cast<int>(
          std::ranges::count_if(turn.me.avatars.owned, [&](int id) { return Concerns(mission, id); }));
    case Task::Card_Chara_story_cnt:  // a card's story has the number after the card's
      return of_card([&](const Card& card) {
        const auto story = turn.me.stories.find(game::StoryType::CARD * STORY_KIND + card.id + 1);
        return story != turn.me.stories.end() && story->second.read ? 1 : 0;
      });
    case Task::Migration_ready:
      return !turn.me.move_code.empty() || !turn.me.links.empty();
    case Task::Card_trust_item: {  // done when nobody has room for a gift any more
      const int open = OverCards(turn, [&](const Card& card, auto&) {
        return TrustIn(turn, card.id).level < MaxTrustLevel(turn, card);
      });
      // Returns the full count so that the mission is done in one step. A player without cards has
      // nobody with room either, and would be done at once but for the check for an empty
      // collection.
      return open > 0 || turn.me.cards.empty() ? 0 : mission.count;
    }
    // For deeds that are reported, 0 does no harm, because Reach keeps the higher value.
    default:
      return 0;
  }
}

bool AsksForAllOthers(const Mission& mission) {
  return mission.task == Task::All_day || mission.task == Task::All_beginner;
}

void Refresh(const Turn& turn) {
  const auto& missions = turn.tables.missions->GetAll();
  // Mission types are used as bits here, so one int holds each type that still has a running
  // mission undone.
  int unfinished = Type::NONE;
  for (const auto& [id, mission] : missions) {
    // Missions that ask for all others are left out, or they would wait for themselves. Those not
    // running hold nothing up.
    if (!IsRunning(turn, *mission) || AsksForAllOthers(*mission)) continue;
    // What is done is not measured again, so it stays done even if the player's state later shows
    // less.
    if (!IsDone(turn, *mission)) Reach(turn, *mission, Measure(turn, *mission));
    if (!IsDone(turn, *mission)) unfinished |= mission->type;
  }
  for (const auto& [id, mission] : missions) {
    // Needs the finished mask, hence the second loop. One open daily mission holds back those of
    // its own type and no others.
    if (AsksForAllOthers(*mission) && !(unfinished & mission->type)) Reach(turn, *mission, mission->count);
  }
}

// --- The list ---

State StateOf(const Turn& turn, const Mission& mission) {
  // The order matters: payment outweighs all dates, and a mission that is done no longer looks at
  // its end_date but at the end of its reward. Without such a date the reward can be fetched for
  // good.
  if (RecordOf(turn, mission).paid) return PAID;
  if (IsDone(turn, mission)) return IsPast(turn, mission.reward_end_date) ? LEFT_LYING : ACHIEVED;
  return IsPast(turn, mission.end_date) ? MISSED : OPEN;
}

Tab TabOf(const Mission& mission) {
  switch (mission.type) {
    case Type::DAILY:
    case Type::WEEKLY:
      return DAILY;
    case Type::LIMIT:
      return LIMITED;
    case Type::ROOKIE:
      return BEGINNER;
    case Type::ACHIEVEMENT:
      return CHARACTERS;
    default:
      return MAIN;
  }
}

// A mission appears when the one before it is paid. Those for beginners go when all of them are.
std::vector<Row<Mission>> Listed(const Turn& turn) {
  const game::MMission& missions = *turn.tables.missions;
  // An empty row counts as paid, which lets missions without a predecessor through. As RecordOf
  // starts a new round, a chain of daily missions begins again at its first link each day.
  const auto is_paid = [&](const Row<Mission>& mission) { return !mission || RecordOf(turn, *mission).paid; };
  const bool has_graduated = std::ranges::all_of(missions.MissionTypeOne(Type::ROOKIE), is_paid);
  std::vector<Row<Mission>> listed;
  for (const auto& [id, mission] : missions.GetAll()) {
    if (!HasBegun(turn, *mission) || IsPast(turn, mission->show_end_date)) continue;
    if (mission->type == Type::ROOKIE && has_graduated) continue;
    if (is_paid(missions.Get(mission->parent))) listed.push_back(mission);
  }
  return listed;
}

Json MissionList(const Turn& turn) {
  // Has to come before Listed and StateOf, or the list would show progress from before the latest
  // changes.
  Refresh(turn);
  Json list = Json::array();
  for (const Row<Mission>& mission : Listed(turn)) {
    const State state = StateOf(turn, *mission);
    list.push_back({{"miid", mission->mission_id},
                    {"type", TabOf(*mission)},
                    {"prg", RecordOf(turn, *mission).progress},
                    {"stat", state},
                    {"rest", SecondsLeft(turn, *mission, state)}});
  }
  return list;
}

const bool LIST = AnswerCall(Prot::Mission_MissionList,
                             [](Call& call) { call.reply["missionList"] = MissionList(call.MyTurn()); });

// --- Rewards ---

using Rewards = std::vector<Row<game::MMissionReward::One>>;

bool AllFit(const Gains& gains, const Rewards& rewards) {
  // Adds up by kind and id first, because rewards may share an item: two of 60 would each fit into
  // room for 100, but not together. Only money, jewels and items are tested.
  std::map<std::pair<int, int>, int> sums;
  for (const auto& reward : rewards) {
    sums[{Kind::MONEY, 0}] += reward->money;
    sums[{Kind::DIA, 0}] += reward->dia;
    sums[{Kind::ITEM, reward->item_id}] += reward->item_qty;
  }
  return std::ranges::all_of(sums, [&](const auto& sum) {
    return sum.second == 0 || gains.Fits(sum.first.first, sum.first.second, sum.second);
  });
}

// The mission screen cannot show a card arriving, so cards go to the present box.
void Pay(const Turn& turn, Gains& gains, const Mission& mission, Json& stories) {
  for (const auto& reward : turn.tables.mission_rewards->Get(mission.mission_id)) {
    gains.Give(Kind::MONEY, 0, reward->money);
    gains.Give(Kind::DIA, 0, reward->dia);
    gains.Give(Kind::FRIEND_POINT, 0, reward->fp);
    gains.Give(Kind::ITEM, reward->item_id, reward->item_qty);
    if (reward->card_id > 0) gains.AddPresent(Kind::CARD, reward->card_id, 1, mission.name);
    for (const auto& [kind, thing] :
         {std::pair(Kind::AVATAR, reward->avatar_id), {Kind::ACHIEVEMENT, reward->achievement}}) {
      if (HasForGood(turn.me, kind, thing)) {
        gains.AddJewelsInstead(mission.name);
      } else if (thing > 0) {
        gains.Give(kind, thing, 1);
      }
    }
    if (reward->gallerybgm_id > 0) gains.Give(Kind::MUSIC, reward->gallerybgm_id, 1);
    if (reward->story_id < 1) continue;
    // A new story is entered and reported. For one already there try_emplace inserts nothing and
    // leaves its record alone, and jewels are given in its place.
    if (turn.me.stories.try_emplace(reward->story_type * STORY_KIND + reward->story_id).second) {
      stories.push_back({{"type", reward->story_type}, {"id", reward->story_id}});
    } else {
      gains.AddJewelsInstead(mission.name);
    }
  }
  // Marks the mission before counting it as cleared. This opens the missions that follow it, and
  // the count may complete others.
  RecordOf(turn, mission).paid = true;
  CountForMissions(turn, Task::Mission_clear, 1, mission.mission_id);
}

// A mission whose reward has no room stays as it is.
const bool RECEIVE = AnswerCall(Prot::Mission_ReceiveRewards, [](Call& call) {
  const Turn turn = call.MyTurn();
  Refresh(turn);
  // Taken once, before anything is paid. A mission that appears because its predecessor is paid in
  // this same call is therefore refused and has to be asked for again.
  const std::vector<Row<Mission>> listed = Listed(turn);
  Gains gains(turn);
  Json paid = Json::array(), refused = Json::array(), stories = Json::array();
  for (const int id : call.Numbers("missionIDs")) {
    const Row<Mission> mission = turn.tables.missions->Get(id);
    // An unknown id gives an empty row, which is not in the list, so the test stops before the row
    // is dereferenced. An id sent twice is paid once and then refused, as its state is PAID by
    // then.
    const bool is_due = std::ranges::count(listed, mission) > 0 && StateOf(turn, *mission) == ACHIEVED &&
                        AllFit(gains, turn.tables.mission_rewards->Get(id));
    if (is_due) Pay(turn, gains, *mission, stories);
    (is_due ? paid : refused).push_back(id);
  }
  // Replaces the whole reply, so it must stand before the steps that add their own keys to it.
  call.reply = {{"receivedMissionIDs", paid}, {"unreceivedMissionIDs", refused}};
  PayPointRewards(turn, gains, call.reply);
  gains.Tell(call.reply);
  for (Json& story : stories) call.reply["unlockedStories"].push_back(std::move(story));
  // Built anew after the payments, so that it shows paid missions, their successors and whatever
  // the payments moved.
  call.reply["missionList"] = MissionList(turn);
});

}  // namespace

void CountForMissions(const Turn& turn, int task, int amount, int target) {
  // For these two tasks the amount is a level reached, not an addition. With 3 on record, an
  // amount of 2 leaves 3, where another task would come to 5.
  const bool is_level = task == Task::Friend_friend || task == Task::FreePractice_Lv;
  // Goes through the whole table and not through Listed, so a mission still hidden behind an
  // unpaid one gathers progress too.
  for (const auto& [id, mission] : turn.tables.missions->GetAll()) {
    if (mission->task != task || !Concerns(*mission, target) || !IsRunning(turn, *mission)) continue;
    Reach(turn, *mission, std::int64_t{amount} + (is_level ? 0 : RecordOf(turn, *mission).progress));
  }
}

void CountDeckForMissions(const Turn& turn, int task, const std::vector<int>& members, int event) {
  for (const auto& [id, row] : turn.tables.missions->GetAll()) {
    const Mission& mission = *row;
    if (mission.task != task || !IsRunning(turn, mission)) continue;
    // Skips only if both sides name an event and the two differ.
    if (event != 0 && mission.target_etc != 0 && mission.target_etc != event) continue;
    // One step per performance, even if several members match. An empty deck matches nothing, not
    // even a mission without targets.
    if (std::ranges::any_of(members, [&](int member) { return Concerns(mission, member); }))
      Reach(turn, mission, RecordOf(turn, mission).progress + 1);
  }
}

void TellMissions(const Turn& turn, Json& reply) {
  Refresh(turn);
  int waiting = 0;
  for (const Row<Mission>& mission : Listed(turn)) {
    MissionRecord& record = RecordOf(turn, *mission);
    const State state = StateOf(turn, *mission);
    // Counted before the loop may skip on, since a reward can be waiting although nothing has
    // moved since the last reply.
    waiting += state == ACHIEVED;
    // Stores the new progress and compares the old in one go, so each change is told once. A
    // change of state alone, such as payment, is not reported here.
    if (std::exchange(record.told, record.progress) == record.progress) continue;
    reply["missionUpdates"].push_back(
        {{"miid", mission->mission_id}, {"prg", record.progress}, {"stat", state}});
  }
  reply["missionCount"] = waiting;
}

}  // namespace sample
