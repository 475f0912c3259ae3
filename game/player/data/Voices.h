// Voices that the player has collected, and those that trust brings.
#pragma once

#include <string>

namespace game {

struct CharaVoiceCollect {
  bool read_ = false;
  bool new_ = false;
  int master_id = 0;  // the voice's row in the table of voices
};

namespace records {

struct VoiceRewardList {
  enum class RewardType { TRUST = 0 };

  RewardType Category = RewardType::TRUST;
  int Voice_id = 0;
  int Id = 0;
  int Param_a = 0;
  int CharaId = 0;
  std::string Title;
  std::string Words;
  bool isNew = true;
};

}  // namespace records
}  // namespace game
