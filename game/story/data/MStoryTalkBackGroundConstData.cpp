/*
 * Turns the cells of the background table into rows and finds a row's key from its picture number.
 * Columns ties each column to a field, and Finish then replaces sizes and names that cannot be
 * used as they stand.
 */
#include "game/story/data/MStoryTalkBackGroundConstData.h"

namespace game {

void MStoryTalkBackGroundConstDataOne::Columns(ColumnList<MStoryTalkBackGroundConstDataOne>& columns) {
  using One = MStoryTalkBackGroundConstDataOne;
  // A cell without a readable number leaves the field as it was, so picture, frame and object stay
  // at -1.
  const auto read_or_keep = [](int& value, std::string_view text) { value = ReadInt(text).value_or(value); };
  columns.WholeNumber("id", &One::id_);
  columns.Add("image_id", &One::imageId_, read_or_keep);
  columns("bg_effect", &One::bgEffect_);
  columns.Numbered("bg_cloud_effect_object{0}", &One::bgCloudEffectObjects_);
  columns.Numbered("bg_effect_object{0}", &One::bgEffectObjects_);
  columns.Add("frame_id", &One::frameId_, read_or_keep);
  columns("wu_effect", &One::wuEffect_)("foot_steps", &One::footSteps_);
  columns.Add("bg_cloud_sec", &One::cloudSec_, [](float& value, std::string_view text) {
    // An empty cell or "なし" keeps the default of 850 seconds.
    if (!text.empty() && text != "なし") value = Util::ParseFloat(text);
  });
  columns.Add("object_id", &One::objectId_, read_or_keep);
  columns("width", &One::width_)("height", &One::height_)("place_name", &One::placeName_);
  columns.Add("time_zone", &One::timeZone_, [](int& value, std::string_view text) {
    // Any other text, an empty cell included, counts as day.
    value = text == "夕方" ? 1 : text == "夜" ? 2 : 0;
  });
}

void MStoryTalkBackGroundConstDataOne::Finish() {
  if (width_ < 1) width_ = 1334;
  if (height_ < 1) height_ = 750;
  for (auto* objects : {&bgCloudEffectObjects_, &bgEffectObjects_}) {
    // Clearing "なし" here leaves users a single test, for an empty string.
    for (std::string& object : *objects) {
      if (object == "なし") object.clear();
    }
  }
}

// Walks the table row by row and yields nullopt when no row matches. Asking for -1 finds the first
// row without a picture.
std::optional<int> MStoryTalkBackGroundConstData::GetKeyFromImageId(int image_id) const {
  for (const auto& [key, row] : dict) {
    if (row->imageId_ == image_id) return key;
  }
  return std::nullopt;
}

}  // namespace game
