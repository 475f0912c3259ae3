// The pieces that the player can perform, and how well they are known.
#pragma once

#include <memory>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/util/JSON2.h"

namespace game {

class HaveBattleBgm {
 public:
  struct One {
    int m_BgmID = 0;
    int m_Exp = 0;

    int m_MaxExp() const;
    float ExpRate() const;  // 0 to 1
    void Update(int exp) { m_Exp = exp; }
    void AddExp(int exp);
  };
  engine::OrderedMap<int, std::shared_ptr<One>> dict;

  void Reset() { dict.Clear(); }
  void Load(const JSON2Object& json);
  void Update(int bgm_id, int exp) { Get(bgm_id)->Update(exp); }
  std::shared_ptr<One> Get(int bgm_id);               // made when it is missing
  std::vector<std::shared_ptr<One>> GetList() const;  // by id
};

}  // namespace game
