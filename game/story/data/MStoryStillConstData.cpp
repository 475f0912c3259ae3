/*
 * Reads the pictures of stories and picks out those of one person. GetCharaDict makes the choice
 * and both lists are drawn from it, so entries at the same index of the two lists belong to the
 * same row.
 */
#include "game/story/data/MStoryStillConstData.h"

namespace game {

void MStoryStillConstDataOne::Columns(ColumnList<MStoryStillConstDataOne>& columns) {
  using One = MStoryStillConstDataOne;
  columns.WholeNumber("id", &One::id_).WholeNumber("chara_id", &One::chara_id_);
  // A cell that is no number gives -1, like the field's default, which keeps it apart from a
  // picture numbered 0.
  columns.Add("image_id", &One::imageId_,
              [](int& value, std::string_view text) { value = ReadInt(text).value_or(-1); });
  columns("effect", &One::effect_)("gallery", &One::gallery_);
  columns("story_id1", &One::story_id1_)("story_id2", &One::story_id2_)("story_id3", &One::story_id3_);
  columns("org_id", &One::org_id_)("order", &One::order_)("frame_id", &One::frame_id)("name", &One::name_);
  columns.Release("implementation_id", &One::implementation);
}

OrderedMap<int, Row<MStoryStillConstDataOne>> MStoryStillConstData::GetCharaDict(int chara_id) const {
  OrderedMap<int, Row<One>> rows;
  for (const auto& [id, row] : dict) {
    if (row->chara_id_ == chara_id) rows.Set(id, row);
  }
  return rows;
}

// The picture isn't the key of the table, so a number may come twice, and a row without a picture
// adds -1.
std::vector<int> MStoryStillConstData::GetStillIDList(int chara_id) const {
  std::vector<int> pictures;
  for (const auto& [id, row] : GetCharaDict(chara_id)) pictures.push_back(row->imageId_);
  return pictures;
}

std::vector<int> MStoryStillConstData::GetIDList(int chara_id) const {
  std::vector<int> ids;
  for (const auto& [id, row] : GetCharaDict(chara_id)) ids.push_back(id);
  return ids;
}

}  // namespace game
