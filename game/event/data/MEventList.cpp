/*
 * Maps the columns of the event table to its rows and gathers the quest stages that belong to an
 * event. The stages come from the table passed in, matched by event id, and are then split into
 * two groups.
 */
#include "game/event/data/MEventList.h"

#include "game/quest/data/MMainQuest.h"

namespace game {

void MEventListOne::Columns(ColumnList<MEventListOne>& columns) {
  using One = MEventListOne;
  columns("id", &One::event_id)("type", &One::type)("banner_id", &One::banner_id)("movie_id", &One::movie_id);
  columns("ticket_id", &One::ticket_id)("start_story", &One::start_story);
  columns("happiness_id", &One::happiness_id)("reward_card", &One::reward_card);
  columns.Flag("exist_walk", &One::exist_walk);
  columns("howto_id", &One::howto_id)("howto_id2", &One::howto_id2)("lpitem_id", &One::lpitem_id);
  columns("sphere_id", &One::sphere_id)("sumpoint_bg", &One::sumpoint_bg);
  columns("sumpoint_bgeffect", &One::sumpoint_bgeffect)("sumpoint_title", &One::sumpoint_title);
  columns("sumpoint_shorttitle", &One::sumpoint_shorttitle)("howto_sumpointid", &One::howto_sumpointid);
  columns("sumpoint_button_image_name", &One::sumpoint_button_image_name)("duet_icon", &One::duet_icon);
}

std::vector<Row<MMainQuestOne>> MEventListOne::GetEventQuestStages(const MMainQuest& stages) const {
  std::vector<Row<MMainQuestOne>> found =
      stages.Where([&](const MMainQuestOne& stage) { return stage.event_id == event_id; });
  // Stages without a hard_base_stage come first, and a stable partition keeps the found order
  // within both groups. Values of 0, 5, 0, 6 become 0, 0, 5, 6. An event without stages gives an
  // empty list.
  std::ranges::stable_partition(found,
                                [](const Row<MMainQuestOne>& stage) { return stage->hard_base_stage <= 0; });
  return found;
}

}  // namespace game
