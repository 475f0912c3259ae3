// How tall the small figures of listeners are.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MLiveMobSDOne {
  int id = 0;    // of the figure
  int type = 0;  // MLiveMobSD::Type, any other: a grown-up

  static void Columns(ColumnList<MLiveMobSDOne>& columns) {
    columns("id", &MLiveMobSDOne::id)("type", &MLiveMobSDOne::type);
  }
};

class MLiveMobSD : public KeyedTable<MLiveMobSD, MLiveMobSDOne, &MLiveMobSDOne::id> {
 public:
  using One = MLiveMobSDOne;

  struct Type {
    static constexpr int CHILD = 1, CAT = 2;
  };
  // The bone that makes the figure small or large, set anew with each motion.
  struct ChildBone {
    static constexpr char BONE[] = "00_ALL";
    static constexpr float SCALE = 0.7f;
  };
  struct CatBone {
    static constexpr char BONE[] = "root";
    static constexpr float SCALE = 1.7f;
  };

  int GetType(int sd_id) const {
    const Row<One> one = Get(sd_id);
    return one ? one->type : 0;
  }
};

}  // namespace game
