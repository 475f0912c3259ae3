/*
 * Compares built addresses with their expected spelling, one pair per case, in a single loop that
 * goes on after a mismatch.
 */
#include "game/assets/data/Address.h"

namespace game {
namespace {

TEST(AddressTest, SpellsAddresses) {
  // The cases pin down what the arguments don't show: WalkBgTop leaves out its third number, a
  // ConcertBg that isn't a number becomes 00, MainQuestPointIcon drops a third number of 0,
  // CardStoryIcon adds its second number less one (13000 and 2 give 13001), and StoryVoice pads to
  // eight digits but its label to ten.
  const std::pair<std::string, const char*> cases[] = {
      {Address::StoryListThumbnail(1234), "ms_story_1234"},
      {Address::LiveBgSky(5, 1, 2), "livebg_sky_00_005_01_02"},
      {Address::WalkBgTop(1, 2, 3, 4), "walkbg_top_01_02_04"},
      {Address::ConcertBg("3"), "bg_con_03"},
      {Address::ConcertBg("3_2"), "bg_con_03_02"},
      {Address::ConcertBg("x"), "bg_con_00"},
      {Address::ConcertBg(""), "bg_con_00"},
      {Address::MainQuestConcertPointIcon("7"), "parts_point_map_con_07"},
      {Address::MainQuestConcertPointIcon("7_b"), "parts_point_map_con_07_b"},
      {Address::MainQuestConcertPointIcon("12_3"), "parts_point_map_con_12_3"},
      {Address::MainQuestPointIcon("4_1", 2, 0), "parts_point_map_04_002"},
      {Address::MainQuestPointIcon("4_1", 2, 3), "parts_point_map_04_002_03"},
      {Address::AchievementIcon(0), "shogo_icon_0001"},
      {Address::AchievementIcon(5), "shogo_icon_0004"},
      {Address::AchievementPlate(12, 1), "shogo_00000012_01"},
      {Address::CardStoryIcon(13000, 2), "story_card_0013001"},
      {Address::StoryVoice(12345), "story_voice_00012345"},
      {Address::Label::StoryVoice(12345), "story_voice_0000012345"},
      {Address::Label::StoryMs("ms_ev_cutin_012"), "story_ms_ev_012"},
  };
  for (const auto& [address, expected] : cases) EXPECT_EQ(address, expected);
}

}  // namespace
}  // namespace game
