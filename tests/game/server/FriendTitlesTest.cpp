/*
 * Checks that title ids stay at the places their numbered keys give them, with 0 where a key is
 * absent.
 */
#include "game/server/calls/FriendCalls.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

using FriendTitlesTest = PlayerTest;

TEST_F(FriendTitlesTest, EmptyPlacesStayEmpty) {
  const DBConnect::FriendData player(Json(R"({"acvid":6,"acvid2":5})"), "");
  // The 5 of acvid2 lands at index 1, while the 6 of the plain acvid appears nowhere.
  EXPECT_EQ(player.acvids, (std::vector{0, 5, 0, 0}));
}

}  // namespace
}  // namespace game
