/*
 * Turns the server's lists of trust rewards for one character into a single ladder sorted by
 * level. The constructor reads the level cap once; the three Add methods then look each id up in
 * the tables, drop ids without a row and levels above the cap, and append to the same list. The
 * sort comes last, and the search in GetNextReward depends on it. ConditionOf works from one
 * reward and words what it takes to open it.
 */
#include "game/character/profile/TrustLadder.h"

#include "game/assets/data/MCharaVoiceListCSV.h"
#include "game/card/data/MCharaTrustCap.h"
#include "game/card/data/MCharaTrustRewardCSV.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MItem.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/server/calls/CardCalls.h"
#include "game/story/data/MCharaStory.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"

namespace game {

using Type = TrustRward::RewardType;

TrustLadder::TrustLadder(int chara_id, const DBConnect::TrustRewardData& reply) {
  const int cap = OrEmpty(MasterData::Get()->mCharaTrustCap).getCap(chara_id);
  AddVoices(chara_id, reply, cap);
  AddStories(chara_id, reply, cap);
  AddPresents(chara_id, reply, cap);
  // Being stable, the sort keeps voices before stories before presents within one level.
  std::ranges::stable_sort(rewards, {}, &TrustRward::lv);
}

void TrustLadder::AddVoices(int chara_id, const DBConnect::TrustRewardData& reply, int cap) {
  const std::vector<records::VoiceRewardList> entries = UserData::Get()->GetCharaVoiceReward(chara_id);
  for (const auto& [id, flag] : reply.voiceList) {
    const auto entry = std::ranges::find(entries, id, &records::VoiceRewardList::Id);
    const auto row = MasterData::Find(&MasterData::mCharaVoiceListCSV, id);
    // The level and title come from the player's own voice list, so an id must be both there and
    // in the voice table.
    if (entry == entries.end() || !row || !row->IsImplementation() || entry->Param_a > cap) continue;
    rewards.push_back({id, entry->Param_a, Type::VOICE, entry->Title});
    // Kept in the order of the reply, as the sort touches only the rewards.
    if (flag == 1) voices.push_back(*entry);
  }
}

void TrustLadder::AddStories(int chara_id, const DBConnect::TrustRewardData& reply, int cap) {
  const auto rows = MasterData::Get()->mStorySubEventData->GetTrustChara(chara_id);
  for (const auto& [id, flag] : reply.storyList) {
    const auto row = std::ranges::find(rows, id, &MStorySubEventData::One::SubEventTypeAndID);
    if (row == rows.end() || (*row)->lv_ > cap) continue;
    const auto story = MasterData::Find(&MasterData::mCharaStory, (*row)->subEventID_);
    // The id stored is the story's number, not the id of the reply, because ConditionOf counts
    // down from it.
    rewards.push_back({(*row)->charaStoryID_, (*row)->lv_, Type::STORY, story ? story->storySubTitle : "", 0,
                       (*row)->subEventID_});
  }
}

void TrustLadder::AddPresents(int chara_id, const DBConnect::TrustRewardData& reply, int cap) {
  for (const auto& [id, flag] : reply.rewardList) {
    const auto row = MasterData::Find(&MasterData::mCharaTrustRewardCSV, id);
    if (!row || row->chara_id != chara_id || !row->IsImplementation() || row->trust_lv > cap) continue;
    // An amount of dia decides the type, and the item's table is then not consulted.
    if (row->dia > 0) {
      rewards.push_back(
          {row->item_id, row->trust_lv, Type::DIA, MasterData::Texts().unit_text_dia(), row->dia});
    } else {
      const auto item = MasterData::Find(&MasterData::mItem, row->item_id);
      rewards.push_back({row->item_id, row->trust_lv, Type::ITEM, item ? item->name : "", row->item_qty});
    }
  }
}

int TrustLadder::GetNextReward(int trustLv) const {
  // With levels 2, 5, 5, 9 and trust 5 the first level above is 9, which gives 4; at trust 9
  // nothing is left, which gives 0.
  const auto next = std::ranges::upper_bound(rewards, trustLv, {}, &TrustRward::lv);
  return next == rewards.end() ? 0 : next->lv - trustLv;
}

std::vector<TrustRward> TrustLadder::OpenFirst(int trustLv) const {
  std::vector<TrustRward> shown = rewards;
  // Both halves keep their rising order: levels 2, 5, 9 at trust 5 become 9, 2, 5.
  std::ranges::stable_partition(shown, [&](const TrustRward& reward) { return reward.lv > trustLv; });
  return shown;
}

// A story that free practice opens holds up all that follow it.
TrustRward::Condition TrustRward::ConditionOf(int chara_id) const {
  const auto story = type == Type::STORY ? MasterData::Find(&MasterData::mCharaStory, subEventID) : nullptr;
  Row<MCharaStory::One> gate;
  // Counting down finds the nearest earlier story that needs practice. Without a story the loop
  // never starts, so other rewards get the plain level text.
  for (int number = id - 1; story && !gate && number >= 0; --number) {
    const auto earlier = MasterData::Get()->mCharaStory->GetOneChraStoryId(chara_id, number);
    if (earlier && earlier->chara_story_need_free_practice) gate = earlier;
  }
  const bool needsPractice = story && story->chara_story_need_free_practice;
  if (!gate && !needsPractice) return {Format(STR_TABLE::MMBRPRF_FMT_UNLOCK(), lv)};

  const MUtility& texts = MasterData::Texts();
  const std::string text =
      !gate ? Format(texts.condition_need_voluntary(), lv)
            : Format(needsPractice ? texts.condition_need_voluntary2() : texts.condition_need_voluntary3(),
                     gate->storySubTitle, lv);
  return {ReplaceAll(text, "|", "\n"), !UserData::Get()->IsOpenStory(StoryType::CHARA, subEventID)};
}

}  // namespace game
