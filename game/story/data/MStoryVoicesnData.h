// Which voice belongs to a line: scripts do not name it, the line finds it by its hash.
#pragma once

#include <string>
#include <string_view>

#include "game/util/Table.h"

namespace game {

struct MStoryVoicesnDataOne {
  int id_ = 0;  // the voice
  std::string hash_;

  static void Columns(ColumnList<MStoryVoicesnDataOne>& columns) {
    columns("id", &MStoryVoicesnDataOne::id_)("hash", &MStoryVoicesnDataOne::hash_);
  }
};

class MStoryVoicesnData : public TableBase<MStoryVoicesnData, MStoryVoicesnDataOne> {
 public:
  using One = MStoryVoicesnDataOne;

  Row<One> Get_ID(int id) const { return dictID_.Get(id); }
  Row<One> Get_Hash(std::string_view hash) const { return dictHash_.Get(hash); }
  const OrderedMap<int, Row<One>>& GetAll() const { return dictID_; }
  void Put(Row<One> one) {
    dictHash_.Set(one->hash_, one);
    dictID_.Set(one->id_, one);
  }

 private:
  OrderedMap<int, Row<One>> dictID_;
  OrderedMap<std::string, Row<One>> dictHash_;
};

}  // namespace game
