/*
 * Queues login bonuses for display and applies what the server reports about them. AddLoginBonus
 * appends, the reader looks at the front, and RemoveLoginBonus drops it once shown. Rank-up times
 * are kept here as well.
 */
#include "game/master/MasterData.h"
#include "game/mission/data/MLoginBonusPrize.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"

namespace game {

void UserData::AddLoginBonus(int loginbonus_id, int day, bool is_new) {
  if (!is_new) {  // received before: only birthdays are shown again
    // After LoginBonusCheck has run, bonuses received before are no longer queued; new ones still
    // are.
    if (loginBonusCheckFlag_) return;
    const auto prizes = MasterData::Get()->mLoginBonusPrize;
    const auto prize = prizes ? prizes->ItemOne(loginbonus_id, day) : nullptr;
    if (!prize || prize->type != MLoginBonusPrize::TYPE_BIRTHDAY) return;
  }
  for (const LoginBonus& waiting : loginBonus) {
    // The same bonus and day waits in the queue once, whatever its is_new value.
    if (waiting.loginbonus_id == loginbonus_id && waiting.day == day) return;
  }
  loginBonus.push_back({loginbonus_id, day, is_new});
}

bool UserData::IsExistLoginBonus() const {
  return !loginBonus.empty();
}
// The outputs are left untouched when the queue is empty.
bool UserData::IsExistLoginBonus(int& loginbonus_id, int& day, bool& is_new) const {
  if (loginBonus.empty()) return false;
  loginbonus_id = loginBonus.front().loginbonus_id;
  day = loginBonus.front().day;
  is_new = loginBonus.front().isNew;
  return true;
}
void UserData::RemoveLoginBonus() {
  if (!loginBonus.empty()) loginBonus.erase(loginBonus.begin());
}
void UserData::LoginBonusCheck() {
  loginBonusCheckFlag_ = true;
}
void UserData::SetTotalLoginDays(int days) {
  totalLoginDays = days;
}

void UserData::UpdateLoginBonusDB(const JSON2Object& json) {
  // These are new totals, not gains, so they replace the old amounts.
  SetMc(json.getInt("fgem"));
  SetMoney(json.getInt("mny"));
  SetItems(json);
  for (const int id : ReadNumbers(json, "avids")) AddAvatar(id);
}

void UserData::LoadRankUpTimeDB(const JSON2Object& json) {
  const JSON2Array ranks = json.getJSON2Array("rchrnks");
  // A reply without ranks keeps the times already known.
  if (ranks.size() == 0) return;
  m_RankUpTime.Clear();
  for (int i = 0; i < ranks.size(); ++i) {
    const JSON2Object rank = ranks.getJSON2Object(i);
    m_RankUpTime.PutIfAbsent(rank.getInt("rnk"), rank.getLong("rchdt"));
  }
}
std::int64_t UserData::GetRankUpTime(int rank) const {
  // Rank 0 stands for the player's current level.
  return m_RankUpTime.Get(rank == 0 ? playerLv : rank);
}

}  // namespace game
