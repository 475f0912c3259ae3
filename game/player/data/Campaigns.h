// Campaigns that change numbers for a while: for everybody, for one quest, and those that a player has
// entered.
#pragma once

#include <cstdint>

namespace game::records {

// One that the player takes part in.
struct CampaignList {
  int cmpid = -1;
  std::int64_t dt = 0;  // unix seconds from which its periods are counted
};

enum class GENERALCAMPAIGN_TYPE {
  NONE = 0,
  GROWBONUS = 1,
  COINUP = 2,
  LPDOWN = 3,
  DROPUP = 4,
  DROPPLUS = 5,
  COINDOWN = 6,
  STORYOPEN = 7,
  EXPUP = 8,
};
enum class DROPITEM_TYPE { NONE = 0, SKILLROAD = 1, PRACTICE = 2, BOTH = 3 };
enum class TRAINING_TYPE { NONE = 0, PRACTICE = 1, SKILLROAD = 2, BLOOMING = 3 };
enum class EXP_TYPE { NONE = 0, PLAYER = 1, CARD = 2, BOTH = 3 };
enum class CAMPAIGN_STORY_TYPE { NONE = 0, MAIN1 = 1 };

// One for everybody. What it concerns stands in its parameters, where 0 stands for any:
//
//   kind        param1         param2         param3   param4   param5        rate, 100 changes nothing
//   GROWBONUS                                                                 experience of lessons
//   COINUP      quest type     card           stage                           money
//   LPDOWN      quest type                    stage    see below              LP cost
//   DROPUP      quest type     DROPITEM_TYPE  stage                           drops
//   DROPPLUS    quest type     card           stage             extra drops
//   COINDOWN    TRAINING_TYPE  character      card                            cost of training
//   STORYOPEN   story type     chapter
//   EXPUP       quest type     EXP_TYPE       stage                           experience
//
// The stage of an event campaign is the event's id.
struct GeneralCampaignList {
  int type = 0;
  std::int64_t enddt = 0;  // unix seconds; over at that very moment
  int rate = 0;
  int param1 = 0, param2 = 0, param3 = 0, param4 = 0, param5 = 0;

  bool Is(GENERALCAMPAIGN_TYPE kind) const { return type == static_cast<int>(kind); }
  bool IsLimitCountLPDown() const { return Is(GENERALCAMPAIGN_TYPE::LPDOWN) && param4 == 1; }
  bool IsFirstLPDown() const { return Is(GENERALCAMPAIGN_TYPE::LPDOWN) && param4 == 2; }
  bool IsUnlimitCountLPDown() const { return Is(GENERALCAMPAIGN_TYPE::LPDOWN) && param4 == 3; }
};

// How often a quest may still be played for less LP.
struct GeneralCampaignQuestList {
  int questID = 0;
  int count = 0;
};

}  // namespace game::records
