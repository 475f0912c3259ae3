// Gifts for coming back, once a day of the game.
#include "game/master/data/MChara.h"
#include "game/mission/data/MLoginBonus.h"
#include "game/mission/data/MLoginBonusPrize.h"
#include "game/story/data/MStoryCharaData.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Missions.h"

namespace sample {

using game::Date;
using game::Row;
using Prize = game::MLoginBonusPrize;

namespace {

constexpr int LONG_AWAY = 14;  // days
constexpr char CARD_COMMENT[] = "登入獎勵的卡片。", LEFT_COMMENT[] = "當天裝不下的登入獎勵。";

bool IsBirthday(const Turn& turn, int chara_id) {
  const Row<game::MStoryCharaData::One> person = turn.tables.persons->Get(chara_id);
  const Date today(GameDay(turn.now) * Date::DAY);
  return person && person->birth_month == today.Month() && person->birth_day == today.Day();
}

// The day that the player has reached, or 0 when there is nothing today.
int DayOf(const Turn& turn, const game::MLoginBonus::One& bonus) {
  const Date now(turn.now + CALENDAR_SECONDS);
  if ((bonus.start_date && now < *bonus.start_date) || (bonus.end_date && now >= *bonus.end_date)) return 0;
  if (bonus.type == Prize::TYPE_BIRTHDAY) return IsBirthday(turn, bonus.chara_id) ? 1 : 0;
  const auto logins = turn.me.logins.find(bonus.id);
  int day = logins == turn.me.logins.end() ? 1 : logins->second.ever + 1;
  if (bonus.type == Prize::TYPE_COMEBACK) {  // each long absence begins it anew
    const Count& visits = turn.me.visits;
    if (visits.ever > 0 && GameDay(turn.now) - GameDay(visits.last) >= LONG_AWAY) return 1;
    if (day == 1) return 0;
  }
  // Seasons return under the same number: what an earlier one has counted is over.
  if (bonus.start_date && day > 1 && Date(logins->second.last + CALENDAR_SECONDS) < *bonus.start_date)
    day = 1;
  if (bonus.loop > 0) day = (day - 1) % bonus.loop + 1;
  return turn.tables.login_prizes->ItemOne(bonus.id, day) ? day : 0;
}

const bool CHECK = AnswerCall(Prot::LoginBonus_CheckLoginBonus, [](Call& call) {
  const Turn turn = call.MyTurn();
  const bool is_forced = call.TestersNumber("forceStepDays") > 0;
  Gains gains(turn);
  Json& list = call.reply["loginBonusList"] = Json::array();
  for (const auto& [id, bonus] : turn.tables.login_bonuses->GetAll()) {
    const auto logins = turn.me.logins.find(id);
    const bool is_paid = logins != turn.me.logins.end() && logins->second.At(turn.now).day > 0 && !is_forced;
    // The thanks of friends are asked for behind the last window. Who left before it sees them all again.
    if (is_paid && turn.me.friends.thanked >= logins->second.last) continue;
    int day = is_paid ? logins->second.ever : DayOf(turn, *bonus);
    if (day == 0) continue;
    if (bonus->loop > 0) day = (day - 1) % bonus->loop + 1;
    const Row<Prize::One> prize = turn.tables.login_prizes->ItemOne(id, day);
    list.push_back({{"id", id},
                    {"day", day},
                    {"mny", prize->money},
                    {"fgem", prize->dia},
                    {"itid", prize->item_id},
                    {"itqty", prize->item_num},
                    {"avid", prize->avatar_id},
                    {"cardid", prize->card_id}});
    Count& count = turn.me.logins[id];
    if (is_paid) {
      count.last = std::min(count.last, turn.now);  // a clock that was ahead would bring them back for hours
      continue;
    }
    count.Add(1, turn.now);
    if (bonus->loop == 0) count.ever = day;
    const auto give = [&](int kind, int thing, int amount) {
      gains.GiveOrKeep(kind, thing, amount, LEFT_COMMENT);
    };
    give(game::ItemType::MONEY, 0, prize->money);
    give(game::ItemType::DIA, 0, prize->dia);
    give(game::ItemType::ITEM, prize->item_id, prize->item_num);
    give(game::ItemType::ITEM, prize->item_id2, prize->item_num2);
    give(game::ItemType::ITEM, prize->item_id3, prize->item_num3);
    // The game takes no card from this reply.
    if (prize->card_id > 0) gains.AddPresent(game::ItemType::CARD, prize->card_id, 1, CARD_COMMENT);
    if (prize->avatar_id > 0) gains.Give(game::ItemType::AVATAR, prize->avatar_id, 1);
  }
  if (turn.me.visits.At(turn.now).day == 0) {
    turn.me.visits.Add(1, turn.now);
    CountForMissions(turn, Task::Login_login);
  }
  gains.Tell(call.reply);
  if (call.reply.contains("avatarIDs")) call.reply["avids"] = call.reply["avatarIDs"];
});

}  // namespace

}  // namespace sample
