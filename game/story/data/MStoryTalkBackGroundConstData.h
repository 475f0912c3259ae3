// The pictures behind people who talk: what belongs to each place and hour.
#pragma once

#include <array>
#include <optional>
#include <string>

#include "game/util/Table.h"

namespace game {

struct MStoryTalkBackGroundConstDataOne {
  int id_ = 0;
  int imageId_ = -1;
  std::string bgEffect_;
  std::array<std::string, 3> bgCloudEffectObjects_;  // "なし" reads as empty
  std::array<std::string, 3> bgEffectObjects_;
  int frameId_ = -1;
  std::string wuEffect_;   // how people are tinted: "夕方", "夜" or not at all
  std::string footSteps_;  // what one walks on
  float cloudSec_ = 850;   // in which the near clouds drift past once
  int objectId_ = -1;
  int width_ = 1334;
  int height_ = 750;
  std::string placeName_;
  int timeZone_ = 0;  // 0 day, 1 evening, 2 night

  static void Columns(ColumnList<MStoryTalkBackGroundConstDataOne>& columns);
  void Finish();
};

class MStoryTalkBackGroundConstData
    : public UniqueTable<MStoryTalkBackGroundConstData, MStoryTalkBackGroundConstDataOne,
                         &MStoryTalkBackGroundConstDataOne::id_> {
 public:
  using One = MStoryTalkBackGroundConstDataOne;
  using ConstDataElem = One;

  Row<One> getElem(int talkBackGroundId) const { return Get(talkBackGroundId); }
  std::optional<int> GetKeyFromImageId(int image_id) const;  // the first one with this picture
};

}  // namespace game
