/*
 * Reads the stages and moves between a normal stage and its hard twin. The link is stored on the
 * hard side alone, in hard_base_stage: going to normal is a plain lookup, while going to hard has
 * to search the table. The four type checks share Is.
 */
#include "game/quest/data/MMainQuest.h"

#include "game/quest/data/MCampaign.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"

namespace game {

void MMainQuestOne::Columns(ColumnList<MMainQuestOne>& columns) {
  using One = MMainQuestOne;
  columns("type", &One::type)("stage_id", &One::stage_id)("name", &One::name)("clear_name", &One::clear_name);
  columns("asset_id", &One::asset_id)("local_top_image", &One::local_top_image)("bgm", &One::bgm);
  columns("tab_name", &One::tab_name)("hard_base_stage", &One::hard_base_stage);
  columns("birthplace_id", &One::birthplace_id)("start_story", &One::start_story);
  columns("start_event_story", &One::start_event_story)("map_angle", &One::map_angle);
  columns("event_id", &One::event_id)("revival_event_id", &One::revival_event_id);
  columns("walk_trust", &One::walk_trust)("campaign_id", &One::campaign_id);
  columns.Flag("hard_release_flag", &One::hard_release_flag);
  columns.Release("implementation_id", &One::implementation);
}

void MMainQuestOne::Finish() {
  // A picture number from the table stays; otherwise the asset id is read as a number, and 0 is
  // left if it is none.
  if (local_top_image <= 0) local_top_image = ReadInt(asset_id).value_or(0);
}

bool MMainQuestOne::IsWithinCampaignPeriod(const MCampaign& campaigns) const {
  // A stage without a campaign, or with an unknown one, is never within a period.
  const Row<MCampaign::One> campaign = campaign_id > 0 ? campaigns.GetCampaign(campaign_id) : nullptr;
  return campaign && Date::BetweenDate(Util::JapaneseDate(), campaign->loginMinDate, campaign->loginMaxDate);
}

Row<MMainQuestOne> MMainQuest::GetFromEvent(int event_id) const {
  Row<One> normal;
  for (const auto& [id, stage] : dict) {
    if (stage->event_id != event_id) continue;
    // A hard stage ends the search at once; a normal one is only remembered, as its twin may come
    // later.
    if (stage->hard_base_stage != 0) return stage;
    if (!normal) normal = stage;
  }
  return normal;
}

bool MMainQuest::Is(int stage_id, int type, bool hard) const {
  const Row<One> stage = Get(stage_id);
  // An unknown stage is neither normal nor hard, so both checks answer false.
  return stage && stage->type == type && (stage->hard_base_stage > 0) == hard;
}

bool MMainQuest::IsMainNormalQuest(int stage_id) const {
  return Is(stage_id, QuestType::Main, false);
}

bool MMainQuest::IsMainHardQuest(int stage_id) const {
  return Is(stage_id, QuestType::Main, true);
}

bool MMainQuest::IsEventNormalQuest(int stage_id) const {
  return Is(stage_id, QuestType::Event, false);
}

bool MMainQuest::IsEventHardQuest(int stage_id) const {
  return Is(stage_id, QuestType::Event, true);
}

int MMainQuest::ChangeHardStage(int normal_stage_id) const {
  for (const auto& [id, stage] : dict) {
    // Expects a stage id above 0, because normal stages carry 0 in hard_base_stage and would match
    // it.
    if (stage->hard_base_stage == normal_stage_id && stage->IsImplementation()) return id;
  }
  return 0;
}

int MMainQuest::ChangeNormalStage(int hard_stage_id) const {
  const Row<One> stage = Get(hard_stage_id);
  // The 0 stands for an unknown stage as well as for a normal one.
  return stage ? stage->hard_base_stage : 0;
}

int MMainQuest::ConvertNormalStage(int stage_id) const {
  const int normal = ChangeNormalStage(stage_id);
  // If stage 12 is the hard twin of 5, both 12 and 5 give 5. An unknown id comes back unchanged.
  return normal > 0 ? normal : stage_id;
}

}  // namespace game
