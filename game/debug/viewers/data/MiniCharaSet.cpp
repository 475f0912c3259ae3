/*
 * Flattens four master tables into one list, each main character with its costumes, then the
 * extras, then the listeners, where m_Chara is a key of the table that m_Type tells.
 */
#include "game/debug/viewers/data/MiniCharaSet.h"

namespace game {

std::vector<MiniCharaSet> MiniCharaSet::ListAll(const MMiniCharaListMain& main,
                                                const MMiniCharaNumber& costumes,
                                                const MMiniCharaList& extras, const MLiveMobSD& listeners) {
  std::vector<MiniCharaSet> list;
  for (const auto& [id, chara] : main.GetAll()) {
    list.push_back({Type::MiniChara, id, 0, Format("{0}・{1}", chara->name, "デフォルト")});
    for (const Row<MMiniCharaNumber::One>& costume : costumes.GetCharaList(id)) {
      // Costume 0 went in above as the default, so costumes 0, 1 and 2 give three entries, not
      // four.
      if (costume->costume_id == 0) continue;
      list.push_back(
          {Type::MiniChara, id, costume->costume_id, Format("{0}・{1}", chara->name, costume->costume)});
    }
  }
  for (const auto& [id, extra] : extras.GetAll())
    list.push_back({Type::StoryMob, id, 0, Format("M_{0}・{1}", extra->sd_id, extra->name)});
  for (const auto& [id, listener] : listeners.GetAll())
    list.push_back({Type::LiveMob, id, 0, Format("観客{0}", id)});
  return list;
}

}  // namespace game
