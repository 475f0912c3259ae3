/*
 * Fills one concert from its row of the table: Columns ties the plain columns to fields, and
 * Finish gathers the numbered columns of each place into pos.
 */
#include "game/concert/data/MConcertMainChara.h"

namespace game {

void MConcertMainCharaOne::Columns(ColumnList<MConcertMainCharaOne>& columns) {
  using One = MConcertMainCharaOne;
  columns("id", &One::id)("dummy", &One::name)("asset", &One::asset)("script_type", &One::script_type);
  columns("script", &One::script)("result_script", &One::result_script)("bgm", &One::bgm);
  columns("bgm_id", &One::bgm_id)("mode", &One::mode)("motion", &One::motion);
  columns("exist_conductor", &One::exist_conductor)("conductor_spine_id", &One::conductor_spine_id);
  columns("conductor_spine_costume", &One::conductor_spine_costume);
  columns("conductor_x", &One::conductor_x)("conductor_y", &One::conductor_y);
}

void MConcertMainCharaOne::Finish(const CsvLeader& file, int row) {
  for (int place = 1; place <= 16; ++place) {
    const std::string spine = Format("spine{0}", place);
    // The spine column alone decides whether a place is used. Gaps close up: with places 1 and 3
    // filled, place 3 becomes pos[1], so an index in pos does not tell the place.
    if (!file.IsExist(row, spine)) continue;
    pos.push_back({file.GetInt(row, spine), file.GetInt(row, Format("instrument_{0}", place)),
                   file.GetInt(row, Format("costume_{0}", place)), file.GetFloat(row, Format("x{0}", place)),
                   file.GetFloat(row, Format("y{0}", place))});
  }
}

}  // namespace game
