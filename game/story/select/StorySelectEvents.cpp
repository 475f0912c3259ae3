/*
 * Runs the lists of event and campaign stories, answers a tap on an event story, and loads the
 * place shown behind a list. EventSelectStep fills the list and then polls storyChapterListExec_
 * once a frame. A row's tap merely writes the chosen key, its kind and SELECT into shared fields,
 * and the loop turns that into EventEpisodesStep. For a single story, ProcEventStory sorts open,
 * locked and no longer running cases, and the helpers at the top put the reason for a lock into
 * words. A positive m_CommonStatus means another screen was asked for, so the steps stop early and
 * leave the list as it is.
 */
#include "engine/ui/Image.h"
#include "game/assets/data/Address.h"
#include "game/event/data/MEventDuet.h"
#include "game/event/data/MEventDuetStory.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MItem.h"
#include "game/player/JumpData.h"
#include "game/player/OpendStory.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/select/StorySelect.h"
#include "game/story/stage/StoryBg.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

using Entry = Row<MStorySubEventData::One>;

constexpr int ROWS = 10;
constexpr int BACKGROUND = 4;       // behind lists without a place of their own
constexpr int TO_EVENT_QUESTS = 2;  // a banner's jump

// An empty row gives an empty title, so callers may pass the result of a failed lookup.
std::string TitleOf(const Entry& story) {
  return story ? Format("{0} {1}", story->storyMainTitle_, story->storySubTitle_) : std::string();
}

// With an empty row the pattern is still formatted, with blanks for both titles, so the sentence
// around them survives.
std::string After(const std::string& pattern, const Entry& story) {
  return story ? Format(pattern, story->storyMainTitle_, story->storySubTitle_) : Format(pattern, "", "");
}

// A row's name, or its number when the table lacks it.
template <class Table>
std::string NameOr(std::shared_ptr<Table> MasterData::* table, int id) {
  const auto row = MasterData::Find(table, id);
  // A row whose name is empty counts as lacking too: id 12 then reads "12".
  return row && !row->name.empty() ? row->name : std::to_string(id);
}

// Unlike NameOr, a missing row leaves a blank here instead of a number.
template <class Table>
std::string NameOf(std::shared_ptr<Table> MasterData::* table, int id) {
  const auto row = MasterData::Find(table, id);
  return row ? row->name : std::string();
}

// The run that is meant by an event's stories: the last that has begun, since the next may have been
// announced.
Row<MEventSchedule::One> RunOf(int event_id) {
  const auto runs = OrEmpty(MasterData::Get()->mEventSchedule).GetList(event_id);
  const Date now = Util::JapaneseDate();
  Row<MEventSchedule::One> last;
  for (const auto& run : runs) {
    // Keeps the latest start that is not after now, whatever the order of the runs. With starts on
    // 1 May and 1 June, 10 May picks the first run and 2 June the second.
    if (run->event_start <= now && (!last || last->event_start < run->event_start)) last = run;
  }
  // If no run has begun, the first of the list stands in, so an announced event still has a name
  // and dates. The result is empty only when the event has no runs, and callers must check for
  // that.
  return last || runs.empty() ? last : runs.front();
}

// Which present for whom opens a story of an event for two; empty for other stories.
std::string DuetReason(const Entry& story) {
  const MasterData& master = *MasterData::Get();
  // An empty result lets ConditionOf go on to its checks of the parent story.
  if (Tutorial::SealDuetEvent()) return {};
  const auto duet_story = OrEmpty(master.mEventDuetStory).GetByStoryId(story->event_id, story->idLong_);
  if (!duet_story) return {};
  const auto duet = OrEmpty(master.mEventDuet).Get(duet_story->event_id);
  const int key = story->ReleaseItemId(MasterData::Texts().story_key());
  // Missing names of the event, the character or the key item show as their numbers, while a
  // missing duet row leaves the present's name blank.
  return Format(MasterData::Texts().duet_read_story(),
                NameOr(&MasterData::mEventSchedule, duet_story->event_id),
                duet ? duet->duet_item_name : std::string(),
                NameOr(&MasterData::mChara, duet_story->chara_id), NameOr(&MasterData::mItem, key));
}

// What a locked story of a running event waits for. At the event the player can do something about it, or
// only another story has to be read.
struct Condition {
  // Empty when none of the checks finds a reason; ProcEventStory then shows a general notice.
  std::string text;
  // Decides the dialog in ProcEventStory: true offers a button that leads to the event, false
  // merely states the reason.
  bool isAtEvent = true;
};
// The first check that fits wins, so a story with both openArea_ and event_point set names just
// the area. Changing the order changes what players are told.
Condition ConditionOf(const Entry& story, const Entry& parent, const MEventSchedule::One& event) {
  if (story->openFanArea_ > 0) {
    return {Format(STR_TABLE::STORY_FMT_EVENT_QUEST_AND_FAN(),
                   NameOf(&MasterData::mMainQuestArea, story->openFanArea_))};
  }
  if (story->openArea_ > 0) {
    return {
        Format(STR_TABLE::STORY_FMT_EVENT_QUEST(), NameOf(&MasterData::mMainQuestArea, story->openArea_))};
  }
  if (story->event_point > 0) {
    const auto rules = MasterData::Find(&MasterData::mEventList, story->event_id);
    // Without rules for the event, item id 0 is looked up, and the name is blank if the table has
    // no such row.
    return {Format(STR_TABLE::STORY_FMT_EVENT_POINT(), event.name,
                   NameOf(&MasterData::mItem, rules ? rules->happiness_id : 0))};
  }
  if (story->release_event_end) {
    // A parent id below 1 means there is no earlier story to name, so the shorter text is used.
    return {story->parentEventID_ < 1 ? STR_TABLE::STORY_EVENT_ENDING()
                                      : After(STR_TABLE::STORY_FMT_EVENT_ENDING_STORY(), parent)};
  }
  // Has to come before the test for a missing parent, or a duet story without a parent would end
  // with an empty reason.
  if (std::string duet = DuetReason(story); !duet.empty()) return {std::move(duet), false};
  if (story->parentEventID_ < 1) return {};
  // A story that is its own parent can't wait for itself to be read, so the event is named instead
  // of a story.
  if (story->parentEventType_ == StoryType::EVENT && story->parentEventID_ == story->subEventID_)
    return {Format(STR_TABLE::STORY_FMT_EVENT_OPENING(), event.name)};
  return {After(STR_TABLE::STORY_FMT_EVENT_PARENT(), parent), false};
}

}  // namespace

// --- The events, or the groups of campaigns ---

Step StorySelect::InitEventStoryChapterList() {
  mainStory_Chapter.SetActive(true);
  mainStory_Chapter.SwitchIsEvent(selectStoryType_ == StoryType::EVENT);
  // Must come before CreateScroll, which takes its number of entries from chapterList_.
  CreateChapterList(selectStoryType_);
  mainStory_Chapter.CreateScroll(
      [this](int baseID, int nodeID, Node&) { onNodeStoryEventUpdate(baseID, nodeID); },
      [this](int) { onStoryInitialize(); }, [this](int, Node& obj) { onNodeStoryInitialize(obj); },
      static_cast<int>(chapterList_.size()), ROWS, 0);
  co_await mainStory_Chapter.SetWindowInAnim();
  co_await NextFrame();
  // Cleared after the window has slid in, so a request made during the animation is dropped.
  storyChapterListExec_ = StoryChapterListExec::NONE;
}

Step StorySelect::EventSelectStep() {
  using Exec = StoryChapterListExec;
  SetBackImg(m_CardImg.GetStoryListBack(BACKGROUND), true);
  co_await storyTop.ButtonOutAnim();
  storyTop.SetActive(false);
  co_await InitEventStoryChapterList();
  for (;; co_await NextFrame()) {
    // Shared requests are looked at before the list's own ones; when one is taken, the screen
    // fades out and the step ends.
    if (TakeCommonRequest(storyChapterListExec_)) {
      co_await Root::Get()->FadeOut();
      co_return;
    }
    // Works on a copy, because the field can change while the steps below are awaited.
    const Exec exec = storyChapterListExec_;
    if (exec == Exec::RETURN) co_return;
    if (exec == Exec::SELECT) co_await EventEpisodesStep();
    if (exec == Exec::ADD_DIA) co_await BuyDialog();
    if (exec == Exec::HEAL_STAMINA) co_await HealStaminaStep();
    // Checked after the sub-steps, since any of them may have asked for another screen.
    if (m_CommonStatus > 0) co_return;
    // Without this the same request would run again on the next frame. It also drops taps made
    // while a sub-step was running.
    storyChapterListExec_ = Exec::NONE;
  }
}

Step StorySelect::EventEpisodesStep() {
  // A locked entry answers with a sound only; the list stays in place and the loop goes on.
  if (std::ranges::count(lockChapterList_, selectStoryChapter_) > 0) {
    PlaySe(Se::DISABLE);
    co_return;
  }
  PlaySe(Se::CATEGORY_OK);
  co_await mainStory_Chapter.SetWindowOutAnim();
  mainStory_Chapter.SetActive(false);  // its rows would still take taps at the screen's edge
  SetCommonTitle(CommonTitleType::MAIN_STORY_EP, true);
  co_await StoryListStep(true);
  m_Common->InitPushState();
  // When the player is leaving, neither the title nor the list is brought back.
  if (m_CommonStatus > 0) co_return;
  const bool isEvent = selectStoryType_ == StoryType::EVENT;
  SetCommonTitle(isEvent ? CommonTitleType::EVENT_SELECT : CommonTitleType::CANPAIGN_SELECT, true);
  mainStory_Chapter.SetActive(true);
  mainStory_Chapter.ScrollV->Repaint();  // what was new may have been read
  co_await mainStory_Chapter.SetWindowInAnim();
}

// baseID picks the row's widgets in StoryNodes, nodeID the entry of chapterList_ to show in them.
// As the widgets can be filled again with another entry, everything that depends on the entry has
// to be set anew here.
void StorySelect::onNodeStoryEventUpdate(int baseID, int nodeID) {
  if (nodeID < 0) return;
  const MasterData& master = *MasterData::Get();
  const StoryNode& node = StoryNodes[static_cast<std::size_t>(baseID)];
  const int key = chapterList_[static_cast<std::size_t>(nodeID)];
  // An empty chapterSubList_ means that every entry is an event. Otherwise it runs parallel to
  // chapterList_ and needs a kind at the same index.
  const int kind =
      chapterSubList_.empty() ? StoryType::EVENT : chapterSubList_[static_cast<std::size_t>(nodeID)];
  // Takes away the picture of whatever entry these widgets showed before.
  node.iConStill->SetTexture(nullptr);

  std::string name, period;
  int picture = 0;
  if (kind == StoryType::EVENT) {
    if (const auto run = RunOf(key)) {
      const Date &from = run->notice_start, &to = run->reward_end;
      name = run->name;
      // Runs from the first notice to the end of the rewards, not from start to end of play. The
      // end goes without its year: 2024/5/1～5/20.
      period = Format("{0}/{1}/{2}～{3}/{4}", from.Year(), from.Month(), from.Day(), to.Month(), to.Day());
      picture = master.mStorySubEventData->GetThumbnailID(run->event_id);
    }
  } else if (kind == StoryType::CANPAIGN) {
    const auto campaigns = OrEmpty(master.mCampaign).GetCampaignTime(key);
    if (!campaigns.empty()) {
      name = campaigns.front()->name;
      picture = master.mStorySubEventData->GetThumbnailCampaignID(campaigns.front()->id);
    }
  }
  node.txt_Chapter->SetText(name);
  node.txt_ChapterTitle->SetText(period);
  SetNodeFontSize(node.txt_Chapter, false);
  SetNodeFontSize(node.txt_ChapterTitle, true);
  // A picture id of 0, left when no run or campaign was found, is raised to 1, so thumbnail 1 is
  // asked for.
  LoadAddressableIconTexture(baseID, node.iConStill, Address::StoryEventListThumbnail(std::max(picture, 1)));

  // A negative ChapterReadInfo lights the unread mark.
  node.icon_Unread->SetActive(UserData::Get()->GetOpenStory(kind)->ChapterReadInfo(key) < 0);
  node.SetNameFirst();
  if (node.campaign) node.campaign->SetActive(false);
  // The key and kind are captured by value, as they are locals of this call. The tap starts
  // nothing itself: EventSelectStep sees SELECT on its next pass.
  node.NodeButton->SetOnClick([this, key, kind] {
    selectStoryChapter_ = key;
    selectStorySubType_ = kind;
    storyChapterListExec_ = StoryChapterListExec::SELECT;
  });
}

// --- A tap on a story ---

Step StorySelect::ProcEventStory(int story_id, SimpleFunc loopBreak) {
  const MStorySubEventData& stories = *MasterData::Get()->mStorySubEventData;
  const Entry story = stories.Get(StoryType::EVENT, story_id);
  if (!story) co_return;
  // Being open is not enough to be read; OpenEventStoryStep still checks the order.
  if (UserData::Get()->IsOpenStory(StoryType::EVENT, story_id)) co_return co_await OpenEventStoryStep(story);

  const auto runs = OrEmpty(MasterData::Get()->mEventSchedule).GetOpendSchedule(Util::JapaneseDate());
  const auto run = std::ranges::find(runs, story->event_id, [](const auto& one) { return one->event_id; });
  // The event is not among the running ones, so its conditions can't be met there any more and
  // ItemOpenStep takes over.
  if (run == runs.end()) co_return co_await ItemOpenStep(story_id);

  const Condition condition = ConditionOf(story, stories.GetEventTypeAndID(story->parentLong_), **run);
  const DialogText text(TitleOf(story), Lines{condition.text});
  if (condition.text.empty()) {
    co_await DialogStep(
        {STR_TABLE::STORY_EVENT_NO_RELEASE_TITLE(), Lines{STR_TABLE::STORY_EVENT_NO_RELEASE_CONTENT()}});
  } else if (!condition.isAtEvent) {
    co_await OpenDialogStep(text);
  } else {
    bool goes = false;
    // The callback writes to a local by reference, which holds because the dialog is awaited to
    // its end before goes is read.
    co_await ReleaseDialogStep(text, false, [&goes] { goes = true; }, MasterData::Texts().to_event_top());
    if (goes) GoToEvent(story->event_id, loopBreak);
  }
}

// Back to the event's screen, or from the story tab to the event's quests.
void StorySelect::GoToEvent(int event_id, const SimpleFunc& loopBreak) {
  // Opened from the event's own screen, ending the loop is enough to get back there, and no jump
  // is stored.
  if (IsFromEvent()) return loopBreak();
  // The positive status makes the waiting loops end; the two parameters tell where to go and for
  // which event.
  m_CommonStatus = Common::Status::JUMP_QUEST;
  JumpData::Get()->banner_jump_param = TO_EVENT_QUESTS;
  JumpData::Get()->banner_jump_param_str = std::to_string(event_id);
}

// Open stories are read in their order all the same, and those that an event keeps once it is over.
Step StorySelect::OpenEventStoryStep(Row<MStorySubEventDataOne> story) {
  const UserData& user = *UserData::Get();
  const int parent = story->parentEventID_;
  // True for a story without a parent, one that is its own parent, or one whose parent has been
  // read.
  const bool isNext =
      parent < 1 || parent == story->subEventID_ || user.IsReadStory(StoryType::EVENT, parent);
  const Row<MEventSchedule::One> run = RunOf(story->event_id);
  // Holds back a story marked release_event_end until event_end is reached. With an end on 20 May
  // 15:00 it is kept at 14:59 and free at 15:00. Without any run nothing is kept.
  const bool isKept = story->release_event_end && run && Util::JapaneseDate() < run->event_end;
  // A story read once plays again whatever its order or the event's end say.
  if (user.IsReadStory(StoryType::EVENT, story->subEventID_) || (!isKept && isNext))
    co_return co_await StoryStep(true);
  const Entry before = MasterData::Get()->mStorySubEventData->GetEventTypeAndID(story->parentLong_);
  // Being kept by the event outranks an unread parent, so a story with both hindrances gets the
  // text about the event's end.
  const std::string reason = !isKept      ? After(STR_TABLE::STORY_FMT_EVENT_PARENT(), before)
                             : parent < 1 ? STR_TABLE::STORY_EVENT_ENDING()
                                          : After(STR_TABLE::STORY_FMT_EVENT_ENDING_STORY(), before);
  co_await OpenDialogStep({TitleOf(story), Lines{reason}});
}

// --- A place behind the lists ---

Step StorySelect::LoadStoryBg(int image_id, bool flag) {
  // An image id without a key falls back to the plain list background instead of leaving the old
  // place up.
  const auto key = MasterData::Get()->mStoryTalkBackGroundConstData->GetKeyFromImageId(image_id);
  if (!key) {
    SetBackImg(m_CardImg.GetStoryListBack(BACKGROUND), true);
    co_return;
  }
  // The load is awaited first, so the node is switched to flag once its picture is there.
  co_await m_StoryBg->Load(m_SvrAssetMgr, *key, StoryBg::SEASON_SPAU);
  m_StoryBg->GetNode()->SetActive(flag);
}

}  // namespace game
