// What the player has just unlocked, kept until the notice about it has been shown.
#pragma once

#include <string>
#include <utility>

namespace game::records {

// The numbers are those of the story kinds.
enum class ReleaseCategory {
  CHARA_TRUST = 0,
  MAIN_STORY = 10,
  CHARA_STORY = 20,
  CARD_STORY = 30,
  WALK_STORY = 60,
};

// One thing that the trust of a character has opened.
struct CharaTrustRange {
  enum class ITEM_TYPE { NONE = 0, VOICE = 1, ITEM = 2, STORY = 3 };

  int Min = 0;  // trust level before and after; both 0 when the server told of it
  int Max = 0;
  ITEM_TYPE Type = ITEM_TYPE::NONE;
  int id = 0;
  int cnt = 0;  // of a story its kind, else 1

  bool IsValid() const { return Min != Max; }
};

// One line of the notice.
struct UnlockData {
  enum class TYPE {
    MAIE_STORY = 0,
    CHARA_STORY = 1,
    CARD_STORY = 2,
    TRUST_STORY = 3,
    TRUST_VOICE = 4,
    TRUST_ITEM = 5,
    TRUST_DIA = 6,
    CAMPAIGN_STORY = 7,
    NONE = 8,
  };

  TYPE type = TYPE::NONE;
  int id = 0;
  std::string name;
  std::string expl;
  int priority = 0;
  int value = 0;
};

// A reward for trust and whether it has been taken.
struct TrustItem {
  int id = 0;
  bool isGet = false;
};

}  // namespace game::records
