/*
 * Turns ids into asset names where a number must first be read, shifted or limited. Text ids are
 * cut at underscores, their parts go through NumberOf, and Format then sets the width. Nothing
 * here keeps state or checks that an asset exists.
 */
#include "game/assets/data/Address.h"

#include <algorithm>

#include "game/util/Util.h"

namespace game::Address {
namespace {

int NumberOf(std::string_view part) {
  return Util::ParseInt(part);
}

}  // namespace

std::string OneOrTwoParts::operator()(std::string_view asset_id) const {
  // An id without an underscore gives one part; a third part would be ignored.
  const std::vector<std::string> parts = Split(asset_id, "_");
  return parts.size() < 2 ? Format(one, NumberOf(parts[0]))
                          : Format(two, NumberOf(parts[0]), NumberOf(parts[1]));
}

std::string FirstPart::operator()(std::string_view asset_id) const {
  // Without an underscore, find gives npos and substr keeps the whole id.
  return Format(pattern, NumberOf(asset_id.substr(0, asset_id.find('_'))));
}

std::string PlaceName::operator()(std::string_view asset_id) const {
  const std::vector<std::string> parts = Split(asset_id, "_");
  // An empty id also takes this way.
  if (asset_id.size() < 2) return Format("{0}{1:00}", start, NumberOf(asset_id));
  if (parts.size() < 2 || parts[0].size() != 1) return Format("{0}{1}", start, asset_id);
  return Format("{0}{1:00}_{2}", start, NumberOf(parts[0]), parts[1]);
}

std::string CardStoryIcon(int card_id, int image_no) {
  // Images 0 and 1 both give the card's own number; card 1000 with image 3 gives
  // story_card_0001002.
  return Format("story_card_{0:0000000}", card_id + std::max(0, image_no - 1));
}

std::string AchievementIcon(int rank_id) {
  // Ranks 1 and 2 share 0001; 5 and above share 0004.
  return Format("shogo_icon_{0:0000}", std::clamp(rank_id - 1, 1, 4));
}

std::string AchievementPlate(int group_id, int rank_id) {
  // Unlike the icon, this has no upper limit: rank 7 gives 06.
  return Format("shogo_{0:00000000}_{1:00}", group_id, std::max(1, rank_id - 1));
}

std::string LiveBgSky(int sky_id, int season, int time) {
  return Format("livebg_sky_00_{0:000}_{1:00}_{2:00}", sky_id, season, time);
}

std::string LiveBgTop(std::string_view asset_id, int top_id, int season, int time) {
  return LiveBgTop(NumberOf(asset_id.substr(0, asset_id.find('_'))), top_id, season, time);
}

std::string MainQuestPointIcon(std::string_view asset_id, int top, int time) {
  const std::string icon =
      Format("parts_point_map_{0:00}_{1:000}", NumberOf(asset_id.substr(0, asset_id.find('_'))), top);
  return time < 1 ? icon : Format("{0}_{1:00}", icon, time);
}

std::string WalkBgTop(int asset_id, int top_id, int time, int side) {
  return Format("walkbg_top_{0:00}_{1:00}_{2:00}", asset_id, top_id, side);
}

std::string EventQuestSphere(std::string_view asset_id) {
  return Format("parts_quest_circle_{0:00}", NumberOf(asset_id));
}

std::string Label::StoryMs(std::string_view asset_id) {
  return "story_" + ReplaceAll(std::string(asset_id), "cutin_", "");
}

std::string Label::OfWuID(std::string_view wu_id) {
  // All faces of a costume are fetched together.
  constexpr int COSTUME_DIGITS = 6;
  // "wu_100203040" is cut to "100203", which leaves out the face and the flush; a shorter id is
  // kept whole.
  const std::string digits = ReplaceAll(std::string(wu_id), "wu_", "").substr(0, COSTUME_DIGITS);
  const std::optional<int> costume = ReadInt(digits);
  return costume ? StoryWu(*costume) : "";
}

}  // namespace game::Address
