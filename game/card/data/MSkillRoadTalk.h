// Small conversations beside a skill road, step by step.
#pragma once

#include "game/util/Table.h"

namespace game {

// Maps the steps of conversations from table columns and groups them by talk_id, so that one
// lookup yields the steps of one talk. A step that has a text but no waiting time gets one from
// the length of the text.
struct MSkillRoadTalkOne {
  int talk_id = 0;
  int target_ = 0;
  int faceID_ = 0;
  int motionID_ = 0;
  int emoconID_ = 0;
  int voiceID_ = 0;
  std::string message_;
  float wait_ = 0;  // seconds

  static void Columns(ColumnList<MSkillRoadTalkOne>& columns) {
    using One = MSkillRoadTalkOne;
    columns("talk_id", &One::talk_id)("target", &One::target_)("face_id", &One::faceID_);
    columns("motion_id", &One::motionID_)("emocon_id", &One::emoconID_)("voice_id", &One::voiceID_);
    columns("message", &One::message_)("wait", &One::wait_);
  }
  void Finish() {  // long texts stand longer
    // A text of 50 units waits 2 + 0.08 × 50 = 6 seconds. A positive time from the table stays.
    if (wait_ <= 0 && !message_.empty()) wait_ = 2 + 0.08f * static_cast<float>(UnitCount(message_));
  }
};

class MSkillRoadTalk : public GroupedTable<MSkillRoadTalk, MSkillRoadTalkOne, &MSkillRoadTalkOne::talk_id> {
 public:
  using One = MSkillRoadTalkOne;

  const std::vector<Row<One>>& Get(int talk_id) const { return GetList(talk_id); }
};

}  // namespace game
