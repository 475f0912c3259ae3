/*
 * Checks two rules of the quest map in a compact notation: which nodes of a road the belt shows,
 * and how the badges of several stops are packed into shared frames and played. Roads, belts and
 * animation states are written as short strings, so that a case fits on a line. The two parts
 * share no state.
 */
#include <gtest/gtest.h>

#include "game/quest/data/BadgeFrames.h"
#include "game/quest/data/Belt.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

// A letter for each node: s small, c concert, o played once, l not released; capitals are cleared.
// The belt tells its areas, with ~ behind a waiting concert, ! behind a lock and + for the filler.
std::string BeltOf(const std::string& road) {
  std::vector<Belt::Stop> nodes;
  for (const char letter : road) {
    const auto node = std::make_shared<MMainQuestArea::One>();
    node->quest_id = node->area_id = static_cast<int>(nodes.size()) + 1;
    node->area_type = std::tolower(letter) == 'c' ? AreaType::CONCERT : AreaType::SMALL;
    node->is_one_time = std::tolower(letter) == 'o';
    node->implementation = Date(letter == 'l' ? "2099/01/01 00:00:00" : "2000/01/01 00:00:00");
    nodes.push_back(node);
  }
  // Ids count from 1 and the road from 0, hence the minus one.
  const Belt belt(nodes, [&road](int quest_id) { return std::isupper(road[quest_id - 1]) != 0; });
  std::string told;
  for (const Belt::Point& point : belt.points) {
    told += std::to_string(point.node->area_id) + (point.isSealedConcert ? "~" : "") +
            (point.isLocked ? "!" : "");
  }
  return told + (belt.hasFiller ? "+" : "");
}

TEST(BeltTest, EndsWithWhatIsToBePlayedNext) {
  // The belt ends with the first node not cleared, plus a concert waiting right behind it: "scc"
  // gives "12~". A cleared one-time node drops out, so "SOsc" skips 2. A locked node ends the belt
  // without the concert behind it. The filler comes with "SSSss", but not with "SSSs", where
  // nothing follows, nor with the three points of "SSss".
  const std::pair<const char*, const char*> cases[] = {
      {"", ""},         {"sss", "1"},     {"scc", "12~"}, {"SSC", "123"}, {"SSss", "123"}, {"SSSss", "1234+"},
      {"SSSs", "1234"}, {"SOsc", "134~"}, {"Sos", "12"},  {"Slc", "12!"}, {"SScs", "123"},
  };
  for (const auto& [road, belt] : cases) EXPECT_EQ(BeltOf(road), belt) << road;
}

using BadgeFrames::Frames;

std::vector<Frames> Packed(const std::vector<std::vector<int>>& kinds) {
  std::vector<BadgeFrames::Badges> stages(kinds.size());
  for (std::size_t i = 0; i < kinds.size(); ++i) {
    for (const int kind : kinds[i]) stages[i].set(kind);
  }
  return BadgeFrames::Pack(stages);
}

TEST(BadgeFramesTest, KindsThatNeverMeetShareAFrame) {
  // A row is a stop, a column a frame and -1 no badge. In the three pairs, 0 and 5, 1 and 4, and 2
  // and 3 never share a stop, so six kinds fit into three frames. For {1, 4} the frames 2 and 3
  // repeat badge 1, frame 5 repeats 4, and frame 0 takes 4 from round the end.
  const struct {
    const char* what;
    std::vector<Frames> kinds, frames;
  } cases[] = {
      {"no stops", {}, {}},
      {"nothing runs", {{}, {}}, {{}, {}}},
      {"few kinds: each stop for itself, without what all have", {{0, 2, 3}, {2}}, {{0, 3}, {}}},
      {"three pairs",
       {{0, 1, 3}, {0, 2, 4}, {1, 2, 5}, {3, 4, 5}},
       {{0, 1, 3}, {0, 4, 2}, {5, 1, 2}, {5, 4, 3}}},
      {"a gap shows the badge before it, round the end",
       {{0, 1, 2, 3, 4, 5}, {1, 4}, {}},
       {{0, 1, 2, 3, 4, 5}, {4, 1, 1, 1, 4, 4}, {-1, -1, -1, -1, -1, -1}}},
      {"a frame that is the same everywhere goes", {{0, 1, 2, 3, 4, 5}, {0, 1, 2, 3, 5}}, {{4}, {-1}}},
  };
  for (const auto& one : cases) EXPECT_EQ(Packed(one.kinds), one.frames) << one.what;
}

// A frame lasts three ticks, normally S, K, E. Between the two frames with badge 2, the E and S at
// ticks 2 and 3 become K; the change to 5 and the return to the start keep them.
TEST(BadgeFramesTest, ABadgeStaysWhenTheNextFrameHasItToo) {
  std::string played;
  auto state = BadgeFrames::AnimationState::Default;
  for (int tick = 0; tick < 10; ++tick) {
    state = BadgeFrames::NextState(state, {2, 2, 5}, tick);
    played += "DSKE"[static_cast<int>(state)];
  }
  EXPECT_EQ(played, "SKKKKESKES");
}

}  // namespace
}  // namespace game
