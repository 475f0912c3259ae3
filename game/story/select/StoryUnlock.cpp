/*
 * Collects what was just released, shows it through the base class, and afterwards announces
 * stories that free practice can open. Drive either builds the lists anew or restores those stored
 * with a kept choice. The kept choice lives in static members, so it outlasts the object that
 * stored it. Released elements are cleared only when no choice is kept, so the order of keeping,
 * resuming and finishing matters.
 */
#include "game/story/select/StoryUnlock.h"

#include "game/assets/Sound.h"
#include "game/assets/data/MCharaVoiceListCSV.h"
#include "game/card/data/MCard.h"
#include "game/card/data/MCharaTrustCap.h"
#include "game/card/data/MCharaTrustRewardCSV.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MItem.h"
#include "game/player/CharaStatus.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/story/data/MCardStory.h"
#include "game/story/data/MCharaStory.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"

namespace game {

using Type = records::UnlockData::TYPE;
using Category = records::ReleaseCategory;

ENGINE_COMPONENT(StoryUnlock);

// --- A choice that waits ---

void StoryUnlock::SetKeepStatus(KeepStatus keepStatus) {
  if (keepStatus != KeepStatus::DUMMY) m_KeepStatus = keepStatus;
}

void StoryUnlock::ResetKeepStatus() {
  m_KeepStatus = KeepStatus::NONE;
  m_Kept = {};
}

// Only QUEST_END turns into KEEP. In any other state the result is false and nothing changes. The
// lists are stored with the story, because the next object starts without them.
bool StoryUnlock::Keeps(Story story) {
  if (m_KeepStatus != KeepStatus::QUEST_END) return false;
  m_KeepStatus = KeepStatus::KEEP;
  m_Kept = {story, UnlockStoryPairs, Items};
  return true;
}

Step StoryUnlock::FinishKeepStatus() {
  ResetKeepStatus();
  // SetUnlockStory reads these two categories. Left uncleared, the same news would be listed again
  // the next time.
  UserData::Get()->ClearReleaseElement(Category::CHARA_TRUST);
  UserData::Get()->ClearReleaseElement(Category::CARD_STORY);
  co_await Connecting(GetStoryList());
}

Step StoryUnlock::Drive() {
  if (IsKeepStatus()) {
    Items = m_Kept.UnlockDataList;
    UnlockStoryPairs = m_Kept.UnlockStoryPairs;
    Resume(m_Kept.story);
    // Comes after Resume, which still takes the story from m_Kept. It must also come before
    // MainStep: a KEEP left standing would look like a new choice below, and the clearing would be
    // skipped.
    ResetKeepStatus();
  } else {
    SetUnlockStory();
  }
  if (Items.empty()) {
    // Without news a waiting QUEST_END is dropped too, so that it cannot catch a choice made later
    // elsewhere.
    ResetKeepStatus();
  } else {
    co_await MainStep();
    if (IsKeepStatus()) co_return;  // under a cover, where nobody could read the notices
    co_await FinishKeepStatus();
  }
  // Runs even if there was nothing to show above, since practice stories are found separately.
  co_await PracticeReleaseStep();
}

// --- What is new ---

void StoryUnlock::SetUnlockStory() {
  AddCardStories();
  for (const int chara_id : UserData::Get()->GetReleaseElement(Category::CHARA_TRUST)) AddTrust(chara_id);
  // Sorted by priority, then by type. Entries equal in both keep the order in which they were
  // gathered.
  std::ranges::stable_sort(Items, {},
                           [](const UnlockData& one) { return std::pair(one.priority, one.type); });
}

void StoryUnlock::AddCardStories() {
  for (const int id : UserData::Get()->GetReleaseElement(Category::CARD_STORY)) {
    // Noted before the lookups, so the pair is kept even if a missing row below leaves the story
    // out of Items.
    UnlockStoryPairs.emplace_back(StoryType::CARD, id);
    const auto story = MasterData::Find(&MasterData::mCardStory, id);
    const auto card = story ? MasterData::Find(&MasterData::mCard, story->card_id) : nullptr;
    if (!card || !MasterData::Find(&MasterData::mChara, card->chara_id)) continue;
    Items.push_back({Type::CARD_STORY, id, story->storySubTitle + "　" + story->storyMainTitle,
                     STR_TABLE::SKILOAD_TXT_REWARD(), story->story_id, 0});
  }
}

void StoryUnlock::AddTrust(int chara_id) {
  using Kind = records::CharaTrustRange::ITEM_TYPE;
  const MasterData& master = *MasterData::Get();
  // Builds the reason shown with an entry from the trust level and the character's name, which is
  // empty if the character is unknown.
  const auto because = [](int level, int chara) {
    const auto row = MasterData::Find(&MasterData::mChara, chara);
    return Format(STR_TABLE::SYS_FMT_TRUST_REWARD_NAME(), level, row ? row->name : std::string());
  };
  for (const records::CharaTrustRange& range : UserData::Get()->GetReleaseElementCharaTrust(chara_id)) {
    // The type decides which table range.id belongs to. Rows of another character and rows not yet
    // implemented are passed over.
    if (range.Type == Kind::VOICE) {
      const auto voice = master.mCharaVoiceListCSV->Get(range.id);
      if (!voice || voice->chara_id != chara_id || !voice->IsImplementation()) continue;
      Items.push_back(
          {Type::TRUST_VOICE, range.id, voice->title, because(voice->param_a, chara_id), voice->param_a, 0});
    } else if (range.Type == Kind::ITEM) {
      const auto reward = master.mCharaTrustRewardCSV->Get(range.id);
      if (!reward || reward->chara_id != chara_id || !reward->IsImplementation()) continue;
      const auto item = master.mItem->Get(reward->item_id);
      // One reward row gives either jewels or an item. With dia at 50 the entry is TRUST_DIA with
      // 50, with dia at 0 and item_qty at 3 it is TRUST_ITEM with 3.
      const bool isJewel = reward->dia > 0;
      Items.push_back({isJewel ? Type::TRUST_DIA : Type::TRUST_ITEM, reward->item_id,
                       isJewel ? MasterData::Texts().unit_text_dia()
                       : item  ? item->name
                               : std::string(),
                       because(reward->trust_lv, chara_id), reward->trust_lv,
                       isJewel ? reward->dia : reward->item_qty});
    } else if (range.Type == Kind::STORY) {
      // For a story, cnt is no amount but the kind, the first key of this table. The entry found
      // then leads to the character story through subEventID_.
      const auto entry = master.mStorySubEventData->Get(range.cnt, range.id);
      const auto story = entry ? master.mCharaStory->Get(entry->subEventID_) : nullptr;
      if (!story || !entry->IsStoryImplementation()) continue;
      Items.push_back({Type::TRUST_STORY, story->story_id, story->storySubTitle,
                       because(entry->lv_, story->chara_id), entry->lv_, 0});
      UnlockStoryPairs.emplace_back(StoryType::CHARA, story->story_id);
    }
  }
}

// --- Stories that free practice opens ---

// Each is announced once, when the player's trust has reached it.
Step StoryUnlock::PracticeReleaseStep() {
  const MasterData& master = *MasterData::Get();
  const UserData* user = UserData::Get();
  // Holds for each character the highest level already dealt with.
  OrderedMap<int, int> examined = LocalSave::LoadTrustDialogStatus();
  std::vector<DialogText> notices;
  for (const auto& character : master.mChara->GetSortIDList()) {
    const int chara_id = character->chara_id;
    const std::shared_ptr<CharaStatus> status = user->GetCharaStartus(chara_id);
    // Trust counts only up to the cap. With 3 examined, trust 6 and a cap of 5, levels 4 and 5 are
    // looked at. Without a status the end is 0 and the loop does not run.
    const int last = std::min(status ? status->m_TrustLv() : 0, master.mCharaTrustCap->getCap(chara_id));
    for (int level = examined.Get(chara_id) + 1; level <= last; ++level) {
      const auto story = master.mCharaStory->Get(chara_id, level);
      if (!story || !story->chara_story_need_free_practice) continue;
      // Stops without moving the mark, so this level is looked at again once its story is
      // implemented.
      if (!story->IsStoryImplementation()) break;
      // Marked before the open test, so a story that is already open is passed once and without a
      // notice.
      examined.Set(chara_id, level);
      if (user->IsOpenStory(StoryType::CHARA, story->story_id)) continue;
      notices.emplace_back(MasterData::Texts().voluntary_practice_explain_eventopen0(),
                           Lines{Format(MasterData::Texts().voluntary_practice_explain_eventopen1(),
                                        character->name, story->storySubTitle)});
      // One notice for a character in each run. Higher levels wait for the next one.
      break;
    }
  }
  for (const DialogText& notice : notices) co_await SimpleDialogStep(notice);
  // Saved after the last notice. A run cut short before this repeats the notices instead of losing
  // them.
  LocalSave::SaveTrustDialogStatus(examined);
}

}  // namespace game
