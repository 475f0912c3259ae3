// What trust in a character brings, level by level: the server says what there is, the tables what it is.
#pragma once

#include <string>
#include <vector>

#include "game/player/data/Voices.h"
#include "game/server/DBConnect.h"

namespace game {

struct TrustRward {
  enum class RewardType { VOICE = 0, STORY = 1, DIA = 2, ITEM = 3 };

  int id = 0;  // of the voice or item; of a story its number with the character
  int lv = 0;
  RewardType type = RewardType::VOICE;
  std::string name;
  int quantity = 0;
  int subEventID = 0;

  struct Condition {
    std::string text;
    bool isLocked = false;  // the level alone does not open it
  };
  Condition ConditionOf(int chara_id) const;
};

struct TrustLadder {
  TrustLadder() = default;
  TrustLadder(int chara_id, const DBConnect::TrustRewardData& reply);

  std::vector<TrustRward> rewards;               // the lowest level first
  std::vector<records::VoiceRewardList> voices;  // for the page of voices

  int GetNextReward(int trustLv) const;                  // levels still to go; 0 when all are reached
  std::vector<TrustRward> OpenFirst(int trustLv) const;  // what is still to come before what is reached

 private:
  void AddVoices(int chara_id, const DBConnect::TrustRewardData& reply, int cap);
  void AddStories(int chara_id, const DBConnect::TrustRewardData& reply, int cap);
  void AddPresents(int chara_id, const DBConnect::TrustRewardData& reply, int cap);
};

}  // namespace game
