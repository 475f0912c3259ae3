// From the home screen into the hub of an event.
#pragma once

#include "game/player/JumpData.h"
#include "game/quest/map/QuestSelect.h"
#include "tests/journeys/quest/QuestRoad.h"

namespace game {

class EventVisit : public QuestRoad {
 public:
  static constexpr int FESTIVAL = 1, LOST_PROPERTY = 3, DUET = 4, REVIVAL = 5;
  static constexpr int TILE = 11012;

  static std::string Hub(const std::string& part) {
    return "RankingEventTop/UICanvas/Page/SafeArea/EventTop/" + part;
  }

  // As if the player had gathered so many tiles in the running season, and knew all opening stories.
  std::function<void()> StartWithTiles(int tiles) {
    return [this, tiles] {
      Start("rich")();
      WithPlayer([&](sample::Player& me) {
        me.items[TILE] = {tiles, tiles};
        me.events[FESTIVAL] = {.has_played = true, .season_points = {{2, tiles}}};
        for (const std::int64_t event : {1, 3, 5})
          me.event_stories.insert(event * 100'000'000 + event * 100 + 1);
      });
    };
  }

  // By the quest tab, as a banner that names the run does.
  static void HeadForHub(pilot::Journey& journey, int schedule) {
    JumpData::Get()->banner_jump_param = QuestSelect::BannerJump::EVENT;
    JumpData::Get()->banner_jump_param_str = std::to_string(schedule);
    journey.Tap("BottomMiddle/QuestButton");
  }
  static void OpenHub(pilot::Journey& journey, int schedule) {
    HeadForHub(journey, schedule);
    WaitForHub(journey);
  }
  static void WaitForHub(pilot::Journey& journey) {
    journey.WaitForPart(Hub("Right"));
    Settle(journey);
  }
};

}  // namespace game
