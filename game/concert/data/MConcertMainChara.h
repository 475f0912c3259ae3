// Concerts: their hall, music and scripts, and who stands where.
#pragma once

#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MConcertMainCharaOne {
  // A value below 0 is taken from the player's deck.
  struct Pos {
    int spine_id, instrument, costume;
    float x, y;
  };

  int id = 0;
  std::string name;   // for whoever edits the table
  std::string asset;  // names everything that the stage shows
  int script_type = 0;
  int script = 0;
  int result_script = 0;  // writes the comments of the audience
  std::string bgm;        // empty: a concert without music
  int bgm_id = 0;
  int mode = 0;             // 1: of an event; 2: only to be watched, without skills and rating
  float motion = 0;         // speed of all motions
  int exist_conductor = 0;  // his figure; below 1: none
  int conductor_spine_id = 0;
  int conductor_spine_costume = 0;
  float conductor_x = 0, conductor_y = 0;
  std::vector<Pos> pos;  // up to 16

  static void Columns(ColumnList<MConcertMainCharaOne>& columns);
  void Finish(const CsvLeader& file, int row);
};

class MConcertMainChara
    : public KeyedTable<MConcertMainChara, MConcertMainCharaOne, &MConcertMainCharaOne::id> {
 public:
  using One = MConcertMainCharaOne;
  using Pos = MConcertMainCharaOne::Pos;
};

}  // namespace game
