// Whole pictures of a story, and their variants.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MStoryStillConstDataOne {
  int id_ = 0;
  int imageId_ = -1;
  std::string effect_;
  bool gallery_ = false;
  int chara_id_ = 0;
  std::int64_t story_id1_ = 0, story_id2_ = 0, story_id3_ = 0;  // where it is shown
  int org_id_ = 0;                     // the picture of which this is a variant; 0 for none
  int order_ = 0;                      // among the variants
  std::int64_t frame_id = 0;           // reading this story puts it into the gallery
  std::optional<Date> implementation;  // the gallery shows it from then on
  std::string name_;

  static void Columns(ColumnList<MStoryStillConstDataOne>& columns);
};

class MStoryStillConstData
    : public UniqueTable<MStoryStillConstData, MStoryStillConstDataOne, &MStoryStillConstDataOne::id_> {
 public:
  using One = MStoryStillConstDataOne;
  using ConstDataElem = One;

  Row<One> getElem(int stillId) const { return Get(stillId); }
  OrderedMap<int, Row<One>> GetCharaDict(int chara_id) const;
  std::vector<int> GetStillIDList(int chara_id) const;  // the pictures
  std::vector<int> GetIDList(int chara_id) const;
};

}  // namespace game
