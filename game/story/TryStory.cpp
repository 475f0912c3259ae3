#include "game/story/TryStory.h"

#include <map>

#include "game/player/UserData.h"

namespace game {

engine::Step TryStory(std::int64_t typeAndStoryID, engine::Step reading) {
  static std::map<std::pair<std::string, std::int64_t>, int> failures;  // by player
  int& count = failures[{UserData::Get()->m_ShowID, typeAndStoryID}];
  if (count == 2) co_return;
  ++count;  // nothing comes back from the title
  co_await std::move(reading);
  count = 0;
}

}  // namespace game
