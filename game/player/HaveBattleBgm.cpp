/*
 * Keeps the exp of each piece in a map by id. Loading replaces the whole map and stores exp as
 * received, while AddExp caps it by the master table.
 */
#include "game/player/HaveBattleBgm.h"

#include "game/master/MasterData.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/server/ReplyLists.h"

namespace game {

int HaveBattleBgm::One::m_MaxExp() const {
  const Row<MMainQuestBgm::One> row = MasterData::Find(&MasterData::mMainQuestBgm, m_BgmID);
  return row ? std::max(0, row->max_exp) : 0;
}

float HaveBattleBgm::One::ExpRate() const {
  const int most = m_MaxExp();
  // A maximum below 1 gives 0 and avoids a division by zero; 30 of 120 gives 0.25.
  return most < 1 ? 0 : static_cast<float>(m_Exp) / static_cast<float>(most);
}

void HaveBattleBgm::One::AddExp(int exp) {
  const Row<MMainQuestBgm::One> row = MasterData::Find(&MasterData::mMainQuestBgm, m_BgmID);
  // Added in 64 bits so the sum cannot overflow before the cap: 90 plus 20 with a max_exp of 100
  // gives 100.
  if (row) m_Exp = ClampToInt(std::min<std::int64_t>(std::int64_t{m_Exp} + exp, row->max_exp));
}

void HaveBattleBgm::Load(const JSON2Object& json) {
  Reset();
  for (const JSON2Object& bgm : ReadObjects(json, "bgmList")) {
    if (const int id = bgm.getInt("id"); id > 0) Update(id, bgm.getInt("exp"));
  }
}

std::shared_ptr<HaveBattleBgm::One> HaveBattleBgm::Get(int bgm_id) {
  // The index adds a missing entry, so even a mere lookup makes the piece appear in GetList.
  std::shared_ptr<One>& one = dict[bgm_id];
  if (!one) one = std::make_shared<One>(One{bgm_id});
  return one;
}

std::vector<std::shared_ptr<HaveBattleBgm::One>> HaveBattleBgm::GetList() const {
  std::vector<std::shared_ptr<One>> list;
  for (const auto& [id, one] : dict) list.push_back(one);
  std::ranges::stable_sort(list, {}, &One::m_BgmID);
  return list;
}

}  // namespace game
