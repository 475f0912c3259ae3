/*
 * Turns the server's reply to a finished practice into figures from before and after it. The
 * constructor takes the earlier half from UserData and from the statuses passed in, and the later
 * half from the reply. The list methods then compare the two character maps through Rises.
 */
#include "game/player/FreePracticeSnapshot.h"

#include "game/card/data/MExp.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/UserData.h"
#include "game/practice/data/MFreePracticeLv.h"
#include "game/practice/data/MFreePracticeMenu.h"
#include "game/server/ReplyLists.h"

namespace game {
namespace {

using Rise = FreePracticeSnapshot::Rise;

// The three outputs are filled before presence is known, so they hold values even when the result
// is false.
bool Read(const FreePracticeCharaStatuses& statuses, int charaID, int& level, int& exp, int& maxLevel) {
  const FreePracticeCharaStatus status = statuses.Get(charaID);
  level = status.Level;
  exp = status.Exp;
  maxLevel = status.MaxLevel;
  return statuses.Contains(charaID);
}

// Those of the characters whose value is larger at the level after than at the one before.
template <class Value>
std::vector<Rise> Rises(const FreePracticeSnapshot& snapshot, Value value) {
  std::vector<Rise> rises;
  // Follows the later map, so a character new to practice is compared from the default level 1:
  // reaching level 3 gives a Before of 1 and an After of 3.
  for (const auto& [id, after] : snapshot.m_AfterCharaStatus) {
    const Rise rise{id, value(id, snapshot.m_BeforeCharaStatus.Get(id).Level), value(id, after.Level)};
    if (rise.Before < rise.After) rises.push_back(rise);
  }
  // Characters with an equal sort_id keep the order of the map, and one without a table row sorts
  // as 0.
  std::ranges::stable_sort(rises, {}, [](const Rise& rise) {
    const Row<MChara::One> character = MasterData::Find(&MasterData::mChara, rise.CharaID);
    return character ? character->sort_id : 0;
  });
  return rises;
}

}  // namespace

FreePracticeSnapshot::FreePracticeSnapshot(const JSON2Object& reply, int menu_id,
                                           const FreePracticeCharaStatuses& before)
    : ResultEffect(reply.getInt("eft")),
      RewardPlayerExp(reply.getInt("addexp")),
      RewardMoney(reply.getInt("rwdmny")),
      RewardIDList(ReadNumbers(reply, "bonuses")),
      BeforePlayerLevel(UserData::Get()->playerLv),
      AfterPlayerLevel(reply.getInt("rnk")),
      BeforePlayerExp(UserData::Get()->playerExp),
      AfterPlayerExp(reply.getInt("exp")),
      AfterBgmExp(reply.getInt("afbgmexp")) {
  // The cap is measured from the level and exp before the reward. If the reply grants 500 and
  // NextMaxLv gives 120, 120 is kept; without the table the reply's figure stands.
  if (const std::shared_ptr<MExp> ranks = MasterData::Get()->mExp)
    RewardPlayerExp = std::min(RewardPlayerExp, ranks->NextMaxLv(BeforePlayerLevel, BeforePlayerExp));
  if (const auto menu = MasterData::Find(&MasterData::mFreePracticeMenu, menu_id)) {
    // Looks in dict directly, because HaveBattleBgm::Get would add a missing piece. A piece not
    // found leaves BeforeBgmExp at 0.
    if (const auto piece = UserData::Get()->m_HaveBattleBgm.dict.Get(menu->BgmID))
      BeforeBgmExp = piece->m_Exp;
  }
  for (const JSON2Object& one : ReadObjects(reply, "charaData")) {
    if (!one) continue;
    const int id = one.getInt("id");
    // Only characters named in the reply are copied, so the earlier map holds none that the later
    // one lacks.
    if (const FreePracticeCharaStatus* status = before.Find(id)) m_BeforeCharaStatus.Set(id, *status);
    m_AfterCharaStatus.Set(id, FreePracticeCharaStatus(one));
  }
}

bool FreePracticeSnapshot::GetBeforeCharaStatus(int charaID, int& level, int& exp, int& maxLevel) const {
  return Read(m_BeforeCharaStatus, charaID, level, exp, maxLevel);
}
bool FreePracticeSnapshot::GetAfterCharaStatus(int charaID, int& level, int& exp, int& maxLevel) const {
  return Read(m_AfterCharaStatus, charaID, level, exp, maxLevel);
}

std::vector<Rise> FreePracticeSnapshot::GetBonusUpCharaIDList() const {
  const std::shared_ptr<MFreePracticeLv> levels = MasterData::Get()->mFreePracticeLv;
  if (!levels) return {};
  // A level gained without a larger total bonus makes no entry here, though GetLevelUpCharaIDList
  // still lists it.
  return Rises(*this, [&](int id, int level) { return levels->GetTotalStatusBonus(id, level); });
}
std::vector<Rise> FreePracticeSnapshot::GetLevelUpCharaIDList() const {
  return Rises(*this, [](int, int level) { return level; });
}

}  // namespace game
