/*
 * Reads a whole file of lines, then keeps either those of one story under their own ids or all of
 * them under a running number.
 */
#include "game/story/data/MStoryMaterialData.h"

namespace game {
namespace {

class Lines : public ListTable<Lines, MStoryMaterialDataOne> {};

}  // namespace

std::shared_ptr<MStoryMaterialData> MStoryMaterialData::Create(int story_id, std::string bytes) {
  auto table = std::make_shared<MStoryMaterialData>();
  const auto lines = Lines::Create(std::move(bytes));
  for (const Row<One>& row : lines->GetAll()) {
    if (row->storyID_ == story_id) table->dict_.Set(row->id_, row);
  }
  return table;
}

std::shared_ptr<MStoryMaterialData> MStoryMaterialData::CreateAll(std::string bytes) {
  auto table = std::make_shared<MStoryMaterialData>();
  const auto lines = Lines::Create(std::move(bytes));
  for (const Row<One>& row : lines->GetAll()) {
    // The count before the insert is the key, so keys run 0, 1, 2 and lines of different stories
    // may share an id_ without a clash.
    table->dict_.Set(static_cast<int>(table->dict_.Count()), row);
  }
  return table;
}

// Empty when no line has the category.
std::vector<Row<MStoryMaterialDataOne>> MStoryMaterialData::GetCategory(int category) const {
  std::vector<Row<One>> rows;
  for (const auto& [key, row] : dict_) {
    if (row->category_ == category) rows.push_back(row);
  }
  return rows;
}

}  // namespace game
