// Which parts a waist-up has: only their pictures are asked for.
#pragma once

#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MStoryWUPartsDataOne {
  std::string wu_id;  // kind, character, costume, face, variant: 000101011
  std::vector<std::string> parts_list;

  static void Columns(ColumnList<MStoryWUPartsDataOne>& columns) {
    columns("id", &MStoryWUPartsDataOne::wu_id);
    columns.Add("parts", &MStoryWUPartsDataOne::parts_list,
                [](std::vector<std::string>& parts, std::string_view text) { parts = Split(text, "|"); });
  }
};

class MStoryWUPartsData
    : public UniqueTable<MStoryWUPartsData, MStoryWUPartsDataOne, &MStoryWUPartsDataOne::wu_id> {
 public:
  using One = MStoryWUPartsDataOne;
};

}  // namespace game
