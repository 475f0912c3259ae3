// What a player is told of others: the lists of the friend window, and one profile.
#include "game/card/data/MCard.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Chance.h"
#include "sample/server/rules/Friendships.h"
#include "sample/server/rules/Progress.h"

namespace sample {
namespace {

// Answers the friend window by turning other passengers, whether real players or islanders, into
// entries of one common shape. The three lists of ties differ just in the state they filter by and
// the keys they use; search goes by code, and recommendations are drawn from those without a tie.
// Ties are settled before they are read for a list or a recommendation, so that due answers and
// invitations are already in. A profile is such an entry with progress merged in, real for a
// player and made up from the rank for an islander.
constexpr std::size_t RECOMMENDED = 10;

Json EntryOf(const Turn& turn, const Islander& other) {
  Json entry = NameCardOf(turn, other);
  entry.update({{"cdid", other.card},
                {"cdlv", other.level},
                {"cdthmnum", other.picture},
                {"supcdid", other.card},
                {"supcdlv", other.level},
                {"supcdthmnum", other.picture},
                {"suplmov", other.blooms}});
  entry.update(TrainingOf(turn, other, "sup"));
  return entry;
}

// Showing a list uses up its news: each tie's fresh mark is cleared as it is told, so "new" is 1
// once and the marks counted by FriendMarks go down.
void TellTies(Call& call, int state, const char* list, const char* date) {
  SettleFriendships(call);
  // Set before the loop, so that the client gets an empty array when nobody matches.
  Json& entries = call.reply[list] = Json::array();
  for (const Islander& other : Passengers(call)) {
    if (TieWith(call.Me(), other) != state) continue;
    // The state has matched, so the tie exists and operator[] adds none.
    Friendship& tie = call.Me().friends.ties[other.id];
    entries.push_back(EntryOf(call.MyTurn(), other));
    entries.back().update({{date, tie.since}, {"new", std::exchange(tie.fresh, false) ? 1 : 0}});
  }
}

const bool FRIENDS = AnswerCall(Prot::Friend_FriendList, [](Call& call) {
  TellTies(call, Friendship::FRIENDS, "friendList", "registdt");
});
const bool SENT = AnswerCall(Prot::Friend_GetOrderingFriendList, [](Call& call) {
  TellTies(call, Friendship::ASKED, "orderingList", "orderingdt");
});
const bool RECEIVED = AnswerCall(Prot::Friend_GetOrderedFriendList, [](Call& call) {
  TellTies(call, Friendship::ASKING, "orderedList", "ordereddt");
});

const bool SEARCH = AnswerCall(Prot::Friend_SearchFriendPickList, [](Call& call) {
  Json& found = call.reply["pickList"] = Json::array();
  for (const std::string& show_id : call.Texts("showIDs")) {
    // Codes that belong to nobody are passed over without an error.
    if (const auto other = FindPassenger(call, show_id)) found.push_back(EntryOf(call.MyTurn(), *other));
  }
});

const bool RECOMMEND = AnswerCall(Prot::Friend_GetRecommendFriendPickList, [](Call& call) {
  SettleFriendships(call);
  std::vector<Islander> strangers = Passengers(call);
  std::erase_if(strangers, [&](const Islander& other) { return TieWith(call.Me(), other) != 0; });
  // Random ones are struck out until ten are left: of 12 strangers two go, and the rest keep their
  // order. Ten or fewer all stay.
  while (strangers.size() > RECOMMENDED)
    strangers.erase(strangers.begin() + Chance(static_cast<int>(strangers.size())));
  Json& list = call.reply["pickList"] = Json::array();
  for (const Islander& other : strangers) list.push_back(EntryOf(call.MyTurn(), other));
});

// An islander has come as far as her rank suggests, and shows the card that she lends.
Json ProfileOfIslander(const Tables& tables, const Islander& islander) {
  constexpr int RANKS_FOR_HARD = 20, RANKS_FOR_STORY = 10, OUTFITS = 3;
  // The numbers of quests in the tables cap what the rank suggests, so that no islander has
  // cleared more than exist.
  int normal = 0, hard = 0;
  for (const auto& [id, quest] : tables.quests->GetAll()) {
    normal += tables.stages->IsMainNormalQuest(quest->stage_id);
    hard += tables.stages->IsMainHardQuest(quest->stage_id);
  }
  const auto card = tables.cards->Get(islander.card);
  const Json favourite = {{"id", card ? card->chara_id : 0},
                          {"opncnt", islander.rank >= RANKS_FOR_STORY ? 1 : 0}};
  // At rank 25 she has cleared up to 25 normal quests and 5 hard ones; at rank 15 the hard count
  // would be -5 and is held at 0. The avatar follows from the id and lies between 1 and 3.
  return {{"nmlquclcnt", std::min(normal, islander.rank)},
          {"hrdquclcnt", std::clamp(islander.rank - RANKS_FOR_HARD, 0, hard)},
          {"charaStories", Json::array({favourite})},
          {"prfcdid", islander.card},
          {"prfcdlv", islander.level},
          {"prfcdthmnum", islander.picture},
          {"avid", islander.id % OUTFITS + 1}};
}

Json ProfileOfPlayer(const Tables& tables, const Player& player) {
  const auto slot = player.cards.find(player.profile_card);
  // A profile card that is no longer among the player's cards is shown as a default Card.
  const Card card = slot == player.cards.end() ? Card{} : slot->second;
  Json profile = ProgressOf(tables, player);
  profile.update({{"prfcdid", card.id},
                  {"prfcdlv", card.level},
                  {"prfcdthmnum", card.picture},
                  {"avid", player.avatar}});
  return profile;
}

const bool PROFILE = AnswerCall(Prot::Friend_GetFriendPlayingProgress, [](Call& call) {
  const Turn turn = call.MyTurn();
  const std::optional<Islander> other = FindPassenger(call, call.Text("showID"));
  Require(other.has_value(), USER_IS_NOT_FOUND, "nobody has this code");
  // The entry must come first, as it replaces the reply; the profile is then merged into it.
  call.reply = EntryOf(turn, *other);
  call.reply.update(other->player ? ProfileOfPlayer(turn.tables, *other->player)
                                  : ProfileOfIslander(turn.tables, *other));
});

}  // namespace
}  // namespace sample
