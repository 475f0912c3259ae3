#include "game/quest/data/MMainQuestDrop.h"

#include "engine/base/Random.h"

namespace game {
namespace {

Row<MMainQuestDropOne> Pick(const std::vector<Row<MMainQuestDropOne>>& drops, int chance) {
  for (const Row<MMainQuestDropOne>& drop : drops) {
    if (chance < drop->basis_point) return drop;
    chance -= drop->basis_point;
  }
  return nullptr;
}

}  // namespace

Row<MMainQuestDropOne> MMainQuestDropOneQuest::RandamDrop() const {
  return Pick(list, random::Between(0, 9999));
}

Row<MMainQuestDropOne> MMainQuestDropOneQuest::MinimumDrop() const {
  return Pick(list, random::Between(0, std::max(allDrop - 1, 0)));
}

void MMainQuestDrop::Put(Row<One> one) {
  const int quest_id = one->quest_id;
  if (one->item_id > 0) itemQuestDict[one->item_id].push_back(quest_id);  // maybe again
  Row<OneQuest>& quest = dict[quest_id];
  if (!quest) quest = std::make_shared<OneQuest>();
  quest->allDrop += one->basis_point;
  quest->list.push_back(std::move(one));
}

OrderedMap<int, Row<MMainQuestDropOneQuest>> MMainQuestDrop::Get_ItemID(int item_id) const {
  OrderedMap<int, Row<OneQuest>> quests;
  for (const int quest_id : itemQuestDict.Get(item_id)) quests.PutIfAbsent(quest_id, Get(quest_id));
  return quests;
}

}  // namespace game
