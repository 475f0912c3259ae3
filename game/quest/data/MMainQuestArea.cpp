/*
 * Reads the nodes, derives what the table does not state, and finds nodes by stage and area.
 * Columns fills the plain fields, and Finish then works on them, so it has to run after. Link
 * comes last, since it needs the places of the stories as well; it writes their picture and hour
 * into the nodes themselves.
 */
#include "game/quest/data/MMainQuestArea.h"

#include "game/quest/data/MMainQuest.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"

namespace game {

void MMainQuestAreaOne::Columns(ColumnList<MMainQuestAreaOne>& columns) {
  using One = MMainQuestAreaOne;
  columns("quest_id", &One::quest_id)("stage_id", &One::stage_id)("area_id", &One::area_id);
  columns("is_one_time", &One::is_one_time)("is_pickup", &One::is_pickup)("day_limit", &One::day_limit);
  columns("map_name", &One::map_name)("name", &One::name)("info", &One::info);
  columns("target_style", &One::target_style)("bgm", &One::bgm);
  columns("max_fan", &One::max_fan)("get_fan_max", &One::get_fan_max)("skip_get_fan", &One::skip_get_fan);
  columns("rank_S_add_fan", &One::rank_S_add_fan)("rank_SS_add_fan", &One::rank_SS_add_fan);
  columns("rank_SSS_add_fan", &One::rank_SSS_add_fan)("clear_rank_B", &One::clear_rank_B);
  columns("clear_rank_S", &One::clear_rank_S)("fan_area", &One::fan_area);
  columns("live_bg_sky", &One::live_bg_sky)("live_bg_top", &One::live_bg_top)("live_bg_bot",
                                                                              &One::live_bg_bot);
  columns("season", &One::season)("time_zone", &One::time_zone);
  columns.Add("live_bg", &One::live_bg, [](int& value, std::string_view text) {
    // An empty cell keeps the -1 that means nothing is borrowed; 0 would already name a place.
    if (!text.empty()) value = Util::ParseInt(text);
  });
  columns("map_point_img_no", &One::map_point_img_no)("concert_id", &One::concert_id);
  columns("area_type", &One::area_type)("attract_rate", &One::attract_rate)("target_lv", &One::target_lv);
  // Rank A has no column here; Finish derives it from these two.
  columns("total_rank_B", &One::concert_deck_rank_B)("total_rank_S", &One::concert_deck_rank_S);
  columns("concert_member", &One::concert_member)("get_event_ticket", &One::get_event_ticket);
  columns("use_event_ticket", &One::use_event_ticket)("get_happiness", &One::get_happiness);
  columns("get_happiness_A", &One::get_happiness_A)("get_happiness_S", &One::get_happiness_S);
  columns("get_happiness_SS", &One::get_happiness_SS)("get_happiness_SSS", &One::get_happiness_SSS);
  columns("stamina", &One::stamina)("money", &One::money)("player_exp", &One::player_exp);
  columns("card_exp", &One::card_exp)("card_trust_exp", &One::card_trust_exp)("bgm_exp", &One::bgm_exp);
  columns.Numbered("mission_{0}", &One::mission);
  columns("start_story", &One::start_story)("end_story", &One::end_story);
  columns.Release("implementation_id", &One::implementation);
}

void MMainQuestAreaOne::Finish(const CsvLeader& file, int row) {
  index = row;
  // Rank A lies halfway: B 500 and S 1000 give 750. The sum is taken in 64 bits, as two large
  // ranks could overflow an int.
  concert_deck_rank_A = ClampToInt((std::int64_t{concert_deck_rank_S} + concert_deck_rank_B) / 2);
  // A borrowed place replaces the node's own scenery. This must come before the lower limits
  // below, which lift the bottom picture from 0 to 1 again.
  if (live_bg >= 0) live_bg_sky = live_bg_bot = season = 0;
  live_bg_top = std::max(live_bg_top, 1);
  live_bg_bot = std::max(live_bg_bot, 1);
  constexpr int MOST = 1000;  // listeners, since each of them takes memory
  for (const char* slot : {"enemy1_", "enemy2_"}) {
    const std::string column = slot;
    const MMainQuestAreaEnemy group{file.GetInt(row, column + "id"), file.GetInt(row, column + "lv"),
                                    std::min(file.GetInt(row, column + "cnt"), MOST)};
    // The first slot without an enemy ends the list, so a second group counts only behind a first
    // one.
    if (group.enemy_id < 1) break;
    enemy.push_back(group);
    enemy_count += group.cnt;
  }
}

void MMainQuestAreaOne::UpdateImplementation(const std::optional<Date>& mapImplementation) {
  // The later date wins: a node without a date takes that of its stage, and a stage without one
  // changes nothing.
  if (mapImplementation && (!implementation || *implementation < *mapImplementation))
    implementation = mapImplementation;
}

int MMainQuestAreaOne::ConvertLiveTarget() const {
  // A clear_rank_B of 150 asks for a power of 300.
  return FloorToInt(ConvertLiveRate * static_cast<float>(clear_rank_B));
}

int MMainQuestAreaOne::ConcertLimitMember(const Row<MMainQuestOne>& stage, int owned_cards) const {
  // Without a stage there is no telling whether it is an event, so a fixed number is used.
  if (!stage) return 15;
  if (stage->event_id < 1) return concert_member;
  // With 15 in the table, 8 cards give 8 and 3 cards give 5. A table value below 5 stays as it is.
  return std::min(concert_member, std::max(5, owned_cards));
}

// livebg_top_01_016_00_20: the fourth piece is the picture, the sixth the hour.
void MMainQuestAreaOne::BorrowStage(std::string_view top_picture) {
  // Any other name leaves picture and hour untouched.
  if (!top_picture.starts_with("livebg_top")) return;
  const std::vector<std::string> pieces = Split(top_picture, "_");
  // In the example above, 016 gives picture 16 and 20 gives hour 20. A name with too few pieces
  // falls back to picture 1 and hour 0.
  live_bg_top = pieces.size() > 3 ? std::max(Util::ParseInt(pieces[3]), 1) : 1;
  time_zone = pieces.size() > 5 ? Util::ParseInt(pieces[5]) : 0;
}

void MMainQuestArea::Link(const MStoryMCTalkBackGroundConstData& places) {
  for (const auto& [id, node] : dict) {
    // Nodes that borrow nothing are skipped, and so are those whose place is not found.
    const auto place = node->live_bg >= 0 ? places.getElem(node->live_bg) : nullptr;
    if (place) node->BorrowStage(place->top_);
  }
}

Row<MMainQuestAreaOne> MMainQuestArea::GetNoPickup(int quest_id) const {
  const Row<One> node = Get(quest_id);
  // A pickup node without a twin gives null, as does an unknown id; a node that is no pickup is
  // returned itself.
  return node && node->is_pickup ? GetStageArea(node->stage_id, node->area_id, false) : node;
}

Row<MMainQuestAreaOne> MMainQuestArea::GetStageArea(int stage_id, int area_id, bool is_pickup) const {
  return First([=](const One& node) {
    // A local node and its daily copy share stage and area, so only the pickup flag tells them
    // apart.
    return node.stage_id == stage_id && node.area_id == area_id && node.is_pickup == is_pickup;
  });
}

std::vector<Row<MMainQuestAreaOne>> MMainQuestArea::GetStageAreaList(int stage_id, bool is_pickup) const {
  // Sorted by area, so callers need not rely on the order of the table.
  return SortedBy(
      Where([=](const One& node) { return node.stage_id == stage_id && node.is_pickup == is_pickup; }),
      &One::area_id);
}

}  // namespace game
