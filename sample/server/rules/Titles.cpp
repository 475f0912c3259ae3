/*
 * Measures how far the player is towards each title and hands out those that are reached. The list
 * for the client and the awarding share one measure of progress, so they agree on it. Awarding
 * adds to the collection that the list reads, which also keeps a title from being awarded twice.
 */
#include "sample/server/rules/Titles.h"

#include "game/mission/data/MAchievement.h"
#include "game/mission/data/MMissionReward.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Cards.h"

namespace sample {

using Title = game::MAchievement::One;

namespace {

// What the table's tasks mean in this world.
enum Goal { RANK = 1, NODES_CLEARED = 3, CARDS_OWNED = 4, DAYS_ABOARD = 5, TRUST = 8 };

int ProgressOf(const Turn& turn, const Title& title) {
  const Player& me = turn.me;
  switch (title.task) {
    case RANK:
      return me.rank;
    case NODES_CLEARED:
      return static_cast<int>(
          std::ranges::count_if(me.quests, [](const auto& one) { return one.second.cleared; }));
    case CARDS_OWNED:
      return static_cast<int>(me.cards.size());
    case DAYS_ABOARD:
      return me.visits.ever;
    case TRUST:
      return TrustInCharacter(turn, static_cast<int>(title.target));
    default:
      // An unknown task stays at 0, and as awarding asks for at least 1, its title is not awarded
      // here.
      return 0;
  }
}

const bool LIST = AnswerCall(Prot::Achievement_List, [](Call& call) {
  const Turn turn = call.MyTurn();
  const Collection& titles = turn.me.titles;
  Json& list = call.reply["achievementList"] = Json::array();
  for (const auto& [id, title] : turn.tables.titles->GetAll()) {
    // An owned title shows its full count, even if the progress would now be lower.
    list.push_back({{"acvid", id},
                    {"isGet", titles.owned.contains(id) ? 1 : 0},
                    {"isNew", titles.fresh.contains(id) ? 1 : 0},
                    {"progress", titles.owned.contains(id) ? title->count : ProgressOf(turn, *title)}});
  }
});

}  // namespace

void AwardTitles(const Turn& turn, Json& reply) {
  for (const auto& [id, title] : turn.tables.titles->GetAll()) {
    // Titles that are the reward of a mission are left to that mission.
    if (turn.me.titles.owned.contains(id) || turn.tables.mission_rewards->GetOneFormAchievement(id)) continue;
    // A count of 0 is treated as 1, or the title would be reached without any progress.
    if (ProgressOf(turn, *title) < std::max(1, title->count)) continue;
    turn.me.titles.Add(id);
    reply["achievementIDs"].push_back(id);
  }
}

}  // namespace sample
