/*
 * Supplies the other people whom a player can meet: a fixed table of islanders, joined for each
 * call by the real players of this server. Passengers turns both into the same Islander type, and
 * FindPassenger searches that list by the shown code. NameCardOf and TrainingOf then write the
 * parts of a reply about one of them, and look at Islander::player to tell a real player from an
 * invented one. The Islander values borrow their name and player from elsewhere and own neither.
 */
#include "sample/server/rules/Islanders.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/card/data/MCard.h"
#include "game/practice/data/MFreePracticeLv.h"
#include "sample/server/Calls.h"
#include "sample/server/rules/Collections.h"

namespace sample {
namespace {

// clang-format off
constexpr Islander ISLANDERS[] = {
    {1, "剛下渡輪", 2, 11000, 6, 0, 0, 1},
    {2, "忘了帶傘", 3, 21000, 7, 0, 0, 5},
    {3, "靠窗的位子", 4, 31000, 8, 0, 0, 2},
    {4, "豆漿半糖", 5, 41000, 10, 0, 1001, 9},
    {5, "只會前奏", 6, 51000, 11, 1, 0, 3},
    {6, "燈塔下等你", 7, 22000, 12, 0, 1001, 26},
    {7, "魚丸加倍", 8, 62000, 13, 0, 0, 1},
    {8, "坐過站了", 9, 72000, 14, 0, 1001, 7},
    {9, "休止符", 10, 92000, 15, 0, 1002, 50},
    {10, "山茶坡阿嬤", 11, 13000, 16, 0, 1001, 4},
    {11, "節拍器壞了", 12, 20000, 20, 2, 0, 12},
    {12, "夜班剪票員", 13, 33000, 18, 0, 1002, 2},
    {13, "曬網的人", 14, 53000, 20, 0, 1001, 6},
    {14, "第二小提琴", 15, 62000, 20, 0, 2001, 1},
    {15, "海螺收音機", 16, 82000, 24, 0, 1002, 30},
    {16, "雲梯第九階", 18, 62000, 28, 1, 1001, 8},
    {17, "汽水彈珠", 19, 41000, 32, 3, 2001, 3, true, 2},
    {18, "書塔管理員", 20, 92000, 30, 1, 1002, 75},
    {19, "全島都認識", 22, 13000, 32, 1, 2002, 1, false, 2},
    {20, "花鐘慢十分", 23, 53000, 34, 1, 2001, 10},
    {21, "舊車廠的狗", 25, 72000, 38, 2, 1002, 20},
    {22, "安可三次", 26, 33000, 40, 2, 2002, 2},
    {23, "屋頂募瓦中", 28, 62000, 45, 2, 2001, 5},
    {24, "末班車常客", 30, 3093000, 50, 3, 2002, 1},
};
// clang-format on

}  // namespace

std::string Islander::ShowId() const {
  // Islander 7 shows 731000007, while a real player shows the code of the account.
  constexpr int FIRST = 731'000'000;  // apart from the codes of real players
  return player ? player->show_id : engine::Format("{0}", FIRST + id);
}

std::span<const Islander> Islanders() {
  return ISLANDERS;
}

int PassengerId(const Player& player) {
  // Player 5 becomes 1005, so a real player's number does not meet one from the table, whose
  // numbers end at 24.
  constexpr int FIRST = 1000;  // behind all islanders
  return FIRST + player.id;
}

std::vector<Islander> Passengers(Call& call) {
  std::vector<Islander> all(std::begin(ISLANDERS), std::end(ISLANDERS));
  for (const auto& [id, player] : call.world.AllPlayers().All()) {
    // Nobody meets themselves, and a player who has not chosen a name yet stays out of sight.
    if (id == call.Me().id || player->name.empty()) continue;
    // The support card may not be among the cards held. Then an empty Card stands in, and the
    // player is listed all the same.
    const auto slot = player->cards.find(player->support_card);
    const Card lent = slot == player->cards.end() ? Card{} : slot->second;
    // Title and hours_away are not set and so are 0, and has_room stays true. The name points into
    // the player's own string, so it must not be used after that name changes.
    all.push_back({.id = PassengerId(*player),
                   .name = player->name.c_str(),
                   .rank = player->rank,
                   .card = lent.id,
                   .level = lent.level,
                   .blooms = lent.blooms,
                   .picture = lent.picture,
                   .player = player.get()});
  }
  return all;
}

std::optional<Islander> FindPassenger(Call& call, std::string_view show_id) {
  const std::vector<Islander> all = Passengers(call);
  const auto found = std::ranges::find(all, show_id, &Islander::ShowId);
  // The entry is copied out because the list ends with this function. Its pointers stay good, as
  // they lead to the table's literals or to the player and not into the list.
  return found == all.end() ? std::nullopt : std::optional(*found);
}

Json NameCardOf(const Turn& turn, const Islander& islander) {
  constexpr int HOUR = 3600;
  // An islander with 26 hours away was last seen 93600 seconds before now, however often one asks.
  Json card = {{"showID", islander.ShowId()}, {"name", islander.name},
               {"rnk", islander.rank},        {"acvid", islander.title},
               {"acvid1", islander.title},    {"dt", turn.now - islander.hours_away * HOUR}};
  if (const Player* player = islander.player) {
    // For a real player the titles worn and the true time of the last visit take the place of the
    // values from the table fields.
    card.update(WornTitles(*player));
    card["dt"] = player->seen;
  }
  return card;
}

Json TrainingOf(const Turn& turn, const Islander& islander, const std::string& prefix) {
  const auto row = turn.tables.cards->Get(islander.card);
  if (!islander.player || !row) return Json::object();
  const Player& lender = *islander.player;
  const Card& card = lender.cards.at(lender.support_card);
  const auto practised = lender.practice.standings.find(row->chara_id);
  // Someone who has never practised with this character counts as level 1.
  const int level = practised == lender.practice.standings.end() ? 1 : practised->second.level;
  return {{prefix + "eskid1", card.skill},
          {prefix + "pnids", card.panels},
          {"perfbonus", turn.tables.practice_levels->GetTotalStatusBonus(row->chara_id, level)}};
}

}  // namespace sample
