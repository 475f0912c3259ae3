// What has to be on the device before a story plays. Each file holds the lists of many stories.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Number.h"
#include "game/util/Table.h"

namespace game {

struct MStoryMaterialDataOne {
  int id_ = 0;
  int storyID_ = 0;
  int category_ = 0;
  std::string labelStr_;  // a number or a name, by its category
  std::string fileName_;
  std::string path_;

  std::int64_t label_() const { return engine::ReadLong(labelStr_).value_or(0); }

  static void Columns(ColumnList<MStoryMaterialDataOne>& columns) {
    using One = MStoryMaterialDataOne;
    columns("id", &One::id_)("story_id", &One::storyID_)("category", &One::category_);
    columns("label", &One::labelStr_)("file_name", &One::fileName_)("path", &One::path_);
  }
};

class MStoryMaterialData {
 public:
  using One = MStoryMaterialDataOne;

  static std::shared_ptr<MStoryMaterialData> Create(int story_id, std::string bytes);  // of one story, by id
  static std::shared_ptr<MStoryMaterialData> CreateAll(std::string bytes);  // of all, numbered from 0

  std::vector<Row<One>> GetCategory(int category) const;
  const OrderedMap<int, Row<One>>& GetAll() const { return dict_; }

 private:
  OrderedMap<int, Row<One>> dict_;
};

}  // namespace game
