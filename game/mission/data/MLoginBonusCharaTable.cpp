/*
 * Works out which characters are in the daily round and looks up their background and place. The
 * caller passes in the character table and a test for read stories, so the round is computed
 * afresh on each call and nothing is stored here.
 */
#include "game/mission/data/MLoginBonusCharaTable.h"

#include "game/master/data/MChara.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/ConstData.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

// Older data names main stories by their plain ids, newer data any story as kind × 100,000,000 + id.
bool IsRead(std::int64_t scenario, const MLoginBonusCharaTable::IsReadStory& isRead) {
  if (ConstData::ServerVersion < ConstData::Version_1_26_00)
    return isRead(StoryType::MAIN, ClampToInt(scenario));
  // 300,000,012 splits into kind 3 and story 12.
  return isRead(ClampToInt(scenario / MStorySubEventData::DIGITS),
                static_cast<int>(scenario % MStorySubEventData::DIGITS));
}

}  // namespace

std::vector<Row<MLoginBonusCharaTableOne>> MLoginBonusCharaTable::GetList(const MChara& characters,
                                                                          const IsReadStory& isRead) const {
  const auto isInRound = [&](const One& one) {
    const Row<MChara::One> chara = characters.Get(one.chara_id);
    // A scenario of 0 sets no condition. Otherwise the opening story must have been read and the
    // closing one not yet.
    return chara && chara->IsImplementation() &&
           (one.open_scenario == 0 || IsRead(one.open_scenario, isRead)) &&
           (one.close_scenario == 0 || !IsRead(one.close_scenario, isRead));
  };
  return SortedBy(Where(isInRound), &One::sort);
}

int MLoginBonusCharaTable::GetBG(int chara_id, const MChara& characters, const IsReadStory& isRead) const {
  // Goes through the round, so a character outside it gets 0, and of several matching rows the
  // lowest sort wins.
  for (const Row<One>& one : GetList(characters, isRead)) {
    if (one->chara_id == chara_id) return one->bg_id;
  }
  return 0;
}

int MLoginBonusCharaTable::GetSortID(int chara_id) const {
  const Row<One> one = First([=](const One& other) { return other.chara_id == chara_id; });
  return one ? one->sort : 0;
}

}  // namespace game
