// Every small figure in every costume, as their viewer lists them.
#pragma once

#include <string>
#include <vector>

#include "game/assets/data/MMiniCharaList.h"
#include "game/assets/data/MMiniCharaListMain.h"
#include "game/assets/data/MMiniCharaNumber.h"
#include "game/battle/data/MLiveMobSD.h"

namespace game {

struct MiniCharaSet {
  enum class Type { MiniChara, StoryMob, LiveMob };

  static std::vector<MiniCharaSet> ListAll(const MMiniCharaListMain& main, const MMiniCharaNumber& costumes,
                                           const MMiniCharaList& extras, const MLiveMobSD& listeners);

  Type m_Type = Type::MiniChara;
  int m_Chara = 0;
  int m_Costume = 0;
  std::string m_Name;
};

}  // namespace game
