#include "game/story/TryStory.h"

#include <map>

#include "game/player/UserData.h"

namespace game {

engine::StepOf<bool> TryStory(std::int64_t typeAndStoryID, engine::Step reading) {
  static std::map<std::pair<std::string, std::int64_t>, int> failures;  // by player
  int& count = failures[{UserData::Get()->m_ShowID, typeAndStoryID}];
  if (count == 2) co_return false;
  ++count;  // nothing comes back from the title
  co_await std::move(reading);
  count = 0;
  co_return true;
}

}  // namespace game
