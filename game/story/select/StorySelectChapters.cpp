/*
 * Builds the list of main story chapters, shows it in reused scroll rows and runs it until the
 * player goes back or leaves the screen. CreateChapterList fills chapterList_ and
 * lockChapterList_, which the row callbacks then read by index, so the lists have to be ready
 * before CreateScroll. A tap only stores the chapter and a request; StoryChapterListStep picks the
 * request up in its loop and either opens the episodes or explains what a locked chapter waits
 * for. The same list building also serves events, groups of campaigns and the walks of characters,
 * which share these fields and overwrite each other's contents.
 */
#include "engine/base/Text.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/OpendStory.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/story/data/MChapterTitle.h"
#include "game/story/data/MMainStory.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/select/StorySelect.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"
#include "game/util/Texts.h"

namespace game {
namespace {

// Upper bound of row objects handed to CreateScroll; a longer list reuses them, so a row must set
// everything it shows on each update.
constexpr int ROWS = 12;  // made once, they move along as the list scrolls

bool Contains(const std::vector<int>& list, int value) {
  return std::ranges::find(list, value) != list.end();
}

}  // namespace

// --- Which chapters there are ---

void StorySelect::CreateChapterList(int kind) {
  // All three lists start empty because the branches below append to them or leave some untouched.
  // For the main story chapterSubList_ stays empty, since that branch returns before it is filled.
  chapterList_.clear();
  chapterSubList_.clear();
  lockChapterList_.clear();
  if (kind == StoryType::EVENT) {
    chapterList_ = OrEmpty(MasterData::Get()->mEventSchedule).GetEventStorySort(Util::JapaneseDate());
    // Each event's episodes are built only to see whether there are any. This overwrites
    // storyList_, which afterwards holds those of the last event tested, so CreateStoryList has to
    // run again before an episode list is shown. The event branch there must not touch
    // chapterList_, as it is being filtered at this moment.
    std::erase_if(chapterList_, [this](int event_id) {
      CreateStoryList(StoryType::EVENT, event_id);
      return storyList_.empty();  // all that it tells is sold, and nothing is bought
    });
  } else if (kind == StoryType::CANPAIGN) {
    CreateExtraChapterList();
  } else {
    CreateMainChapterList(kind);
    return;
  }
  // Done after the erasing, so that both lists have the same length and an index fits both.
  chapterSubList_.assign(chapterList_.size(), kind);
}

// Groups of campaigns of which the player has opened something, the newest first.
void StorySelect::CreateExtraChapterList() {
  const MasterData& master = *MasterData::Get();
  std::map<int, Date> starts;  // of each group its earliest
  for (const auto& campaign : OrEmpty(master.mCampaign).GetCampaignTime(-1)) {
    // A campaign without a group stands as a group of its own under its id.
    const int group = campaign->group_id > 0 ? campaign->group_id : campaign->id;
    const auto [place, isNew] = starts.emplace(group, *campaign->start_date);
    // For a group seen before, the earlier start wins: campaigns from 1 May and 10 April in one
    // group count as 10 April.
    if (!isNew) place->second = std::min(place->second, *campaign->start_date);
  }
  std::vector<std::pair<int, Date>> groups(starts.begin(), starts.end());
  // Groups with the same start keep the ascending order of their ids, which the map gave them.
  std::ranges::stable_sort(groups, [](const auto& a, const auto& b) { return b.second < a.second; });
  for (const auto& [group, start] : groups) {
    if (std::ranges::any_of(master.mStorySubEventData->GetCanpaignGroupList(group), [](const auto& story) {
          return UserData::Get()->IsOpenStory(StoryType::CANPAIGN, story->subEventID_);
        }))
      chapterList_.push_back(group);
  }
}

// Appends in three steps whose order matters: opened chapters, the one that may be read early,
// then those that campaigns open but the player has not reached. With 1 to 4 opened, 5 early and
// campaigns on 5 and 6, only 6 is locked, and the main story shows 6, 5, 4, 3, 2, 1.
void StorySelect::CreateMainChapterList(int kind) {
  const UserData& user = *UserData::Get();
  const auto opened = user.GetOpenStory(kind);
  for (const auto& [chapter, stories] : opened->m_Dict) {
    if (chapter > 0) chapterList_.push_back(chapter);
  }
  // back() has to be the highest opened chapter for the early check that follows.
  std::ranges::sort(chapterList_);
  const bool isMain = kind == StoryType::MAIN;
  if (isMain && !chapterList_.empty() && IsNextChapterOpenEarly(chapterList_.back()))
    chapterList_.push_back(chapterList_.back() + 1);

  std::vector<int> campaignChapters = user.GetGeneralCampaignStoryOpenChapters(kind);
  std::ranges::sort(campaignChapters);
  for (const int chapter : campaignChapters) {
    // Chapters already listed, the early one included, are skipped here, otherwise they would
    // appear twice and count as locked.
    if (Contains(chapterList_, chapter)) continue;
    chapterList_.push_back(chapter);
    lockChapterList_.push_back(chapter);
  }
  if (isMain) std::ranges::reverse(chapterList_);
}

// The highest episode number below the hard ones, or null if the chapter has none. Among parts
// with the same number the first one found stays, because only a greater number replaces it.
Row<MMainStory::One> StorySelect::LastRegularEpisode(int chapter) {
  Row<MMainStory::One> last;
  for (const auto& story : MasterData::Get()->mMainStory->GetForChapters(chapter)) {
    if (story->episode_id < MMainStory::HARD_STORY_VAL && (!last || story->episode_id > last->episode_id))
      last = story;
  }
  return last;
}

// Looks for episode number 1 itself, not for the first row, and gives null if the chapter has no
// such episode.
Row<MMainStory::One> StorySelect::FirstEpisode(int chapter) {
  const auto stories = MasterData::Get()->mMainStory->GetForChapters(chapter);
  const auto first = std::ranges::find_if(stories, [](const auto& story) { return story->episode_id == 1; });
  return first == stories.end() ? nullptr : *first;
}

// A campaign lets those who have read everything go on before the quests do.
bool StorySelect::IsNextChapterOpenEarly(int last) const {
  // Needs all of these: the last regular episode of `last` is read, the next chapter has a first
  // episode, the quest area that would open it is implemented, and a campaign covers that episode.
  // A missing row means no.
  const UserData& user = *UserData::Get();
  const Row<MMainStory::One> end = LastRegularEpisode(last), next = FirstEpisode(last + 1);
  if (!end || !next || !user.IsReadStory(StoryType::MAIN, end->story_id)) return false;
  const auto area = MasterData::Get()->mMainQuestArea->Get(next->open_area);
  return area && area->IsImplementation() &&
         user.CheckGeneralCampaignStoryOpen(StoryType::MAIN, next->story_id);
}

// One open episode is enough. Zero or less counts as open, so a condition without a chapter holds
// for everybody.
bool StorySelect::CheckMainChapterOpen(int chapter) const {
  if (chapter <= 0) return true;
  return std::ranges::any_of(MasterData::Get()->mMainStory->GetForChapters(chapter), [](const auto& story) {
    return UserData::Get()->IsOpenStory(StoryType::MAIN, story->story_id);
  });
}

// --- The list ---

Step StorySelect::InitStoryChapterList() {
  constexpr float SPACING = 20, SPACING_WITH_LOCKS = 26;
  mainStory_Chapter.SetActive(true);
  mainStory_Chapter.SwitchIsEvent(false);
  // Comes before the spacing and the scroll, which depend on the lists it fills: rows stand
  // further apart as soon as one chapter is locked.
  CreateChapterList(selectStoryType_);
  mainStory_Chapter.SetScrollSpacing(lockChapterList_.empty() ? SPACING : SPACING_WITH_LOCKS);
  const int count = static_cast<int>(chapterList_.size());
  mainStory_Chapter.CreateScroll(
      [this](int baseID, int nodeID, Node&) { onNodeStoryChapterUpdate(baseID, nodeID); },
      [this](int) { onStoryInitialize(); }, [this](int, Node& obj) { onNodeStoryInitialize(obj); }, count,
      ROWS, 0);

  // The newest chapter that can be read stands near the top, with a little of those above it.
  const auto first = std::ranges::find_if(
      chapterList_, [this](int chapter) { return !Contains(lockChapterList_, chapter); });
  // Position 1 is the top and 0 the bottom. With 10 chapters and the first readable one at index 3
  // this gives 1 - 1.8 / 6.5, about 0.72. The half in 3.5 keeps the divisor from being zero for
  // any whole count, and the clamp catches what lies outside the range, such as index 0 in a long
  // list.
  const float index = first == chapterList_.end() ? -1 : static_cast<float>(first - chapterList_.begin());
  const float position = 1 - (index - 1.2f) / (static_cast<float>(count) - 3.5f);
  mainStory_Chapter.ScrollRect_->SetVerticalPosition(std::clamp(position, 0.0f, 1.0f));

  co_await mainStory_Chapter.SetWindowInAnim();
  co_await NextFrame();
  // Cleared last, so that a tap made while the window was still moving in is dropped.
  storyChapterListExec_ = StoryChapterListExec::NONE;
}

// Runs until the player goes back or leaves the screen. One request is served at a time; whatever
// is asked while it is being served is dropped when the field is cleared at the end of the round.
Step StorySelect::StoryChapterListStep() {
  using Exec = StoryChapterListExec;
  co_await storyTop.ButtonOutAnim();
  storyTop.SetActive(false);
  co_await InitStoryChapterList();
  co_await TutoDialog(false);
  while (m_CommonStatus <= 0) {
    // True means leaving altogether, so the screen fades out. A press on the back button arrives
    // as Exec::RETURN in the switch instead.
    if (TakeCommonRequest(storyChapterListExec_)) {
      StoreScroll();
      co_await Root::Get()->FadeOut();
      co_return;
    }
    switch (storyChapterListExec_) {
      case Exec::NONE:
        break;
      case Exec::RETURN:
        StoreScroll();
        // Tells the caller that this list ended by the back button and not by leaving the screen.
        SubSceneBackButtonCheck = 1;
        m_Common->InitPushState();
        co_return;
      case Exec::SELECT:
        if (Contains(lockChapterList_, selectStoryChapter_)) {
          co_await LockedChapterStep();
        } else {
          co_await ChapterEpisodesStep();
        }
        break;
      case Exec::ADD_DIA:
        co_await BuyDialog();
        break;
      case Exec::HEAL_STAMINA:
        co_await HealStaminaStep();
        break;
    }
    storyChapterListExec_ = Exec::NONE;
    co_await NextFrame();
  }
}

// Reading may open further chapters, so the list is made anew afterwards.
Step StorySelect::ChapterEpisodesStep() {
  PlaySe(Se::DECISION);
  StoreScroll();
  co_await HideCommonTitle();
  SetCommonTitle(CommonTitleType::MAIN_STORY_EP, true);
  co_await mainStory_Chapter.SetWindowOutAnim();
  mainStory_Chapter.SetActive(false);
  // Cleared first, because the episode list sets it to 1 when the player goes back from there.
  SubSceneBackButtonCheck = 0;
  co_await StoryListStep(true);
  m_Common->InitPushState();
  // The player is leaving the screen from the episodes, so the chapters are not brought back; the
  // loop of the caller ends on the same status.
  if (m_CommonStatus > 0) co_return;
  SetCommonTitle(CommonTitleType::MAIN_STORY, true);
  co_await InitStoryChapterList();
}

// The explanation needs the chapter's first episode, the last regular one of the chapter before it
// and the campaign that opens it. If one is missing, only the sound is heard.
Step StorySelect::LockedChapterStep() {
  PlaySe(Se::DISABLE);
  const int chapter = selectStoryChapter_;
  const Row<MMainStory::One> first = FirstEpisode(chapter), previous = LastRegularEpisode(chapter - 1);
  if (!first || !previous) co_return;
  const auto campaign = UserData::Get()->GetStoryOpenGeneralCampaign(StoryType::MAIN, first->story_id);
  if (!campaign) co_return;
  co_await OpenDialogStep({ChapterName(chapter), CampaignReadingText(*campaign, *previous)});
}

std::string StorySelect::CampaignReadingText(const records::GeneralCampaignList& campaign,
                                             const MMainStoryOne& previous) {
  // The end is moved to Japanese time and one is taken off, so that the text names the last moment
  // within the campaign and not the first one after it.
  const Date last = Date(campaign.enddt) + (ConstData::JAPANESE_TIMEZONE - 1);
  return Format(MasterData::Texts().cp_reading(), last.ToYMDhmString(), ChapterName(previous.chapter_id),
                previous.episode_id);
}

// As its title card calls it: the prologue takes the first number.
std::string StorySelect::ChapterName(int chapter) {
  const auto title = MasterData::Get()->mChapterTitle->Get(chapter - 1);
  return title ? title->chapter_name1 : Format("第{0}章", Util::HanToZenNum(chapter));
}

// The key joins the kind of story and the place of the list, so that positions of different lists
// do not overwrite each other.
void StorySelect::StoreScroll() {
  constexpr int KIND_UNIT = 10000;
  UserData::Get()->ScrollSave_.setVal(StoryType::MAIN * KIND_UNIT + MAINLISTVAL,
                                      mainStory_Chapter.ScrollRect_->VerticalPosition());
}

// --- Its rows ---

void StorySelect::onStoryInitialize() {
  // The scroll makes its rows anew, and the old entries would shift the indices by which the rows
  // are found.
  StoryNodes.clear();
}

// Rows are appended in the order in which they are made, which is what lets the update find them
// as StoryNodes[baseID].
void StorySelect::onNodeStoryInitialize(Node& obj) {
  StoryNodes.emplace_back(obj);
  StoryNodes.back().NodeButton->SetScrollRect(mainStory_Chapter.ScrollRect_);
}

// Fills the row object baseID with entry nodeID of chapterList_; a negative nodeID stands for no
// entry. As rows are reused while scrolling, marks, texts and the tap handler are all set again.
void StorySelect::onNodeStoryChapterUpdate(int baseID, int nodeID) {
  if (nodeID < 0) return;
  const StoryNode& node = StoryNodes[baseID];
  const int chapter = chapterList_[nodeID];
  const MasterData& master = *MasterData::Get();
  const UserData& user = *UserData::Get();

  const auto title = master.mChapterTitle->Get(chapter - 1);
  node.txt_Chapter->SetText(ChapterName(chapter));
  node.txt_ChapterTitle->SetText(title ? title->chapter_name2 : "");
  SetNodeFontSize(node.txt_ChapterTitle, true);
  SetNodeFontSize(node.txt_Chapter, false);
  // Taken away first, or the row would show the picture of its former chapter until the new one
  // has loaded.
  node.iConStill->SetTexture(nullptr);
  if (const auto story = master.mMainStory->GetForChapter(chapter))
    LoadAddressableIconTexture(baseID, node.iConStill,
                               Address::StoryListThumbnail(story->chapter_thumbnail_id));

  const bool isNew = user.GetOpenStory(selectStoryType_)->ChapterReadInfo(chapter) < 0;
  const bool isLocked = Contains(lockChapterList_, chapter);
  node.icon_Unread->SetActive(isNew);
  node.SetClosed(isLocked);
  // The campaign mark is optional in a row. It shows on chapters that a campaign opens, as long as
  // they are unread or locked.
  if (node.campaign)
    node.campaign->SetActive((isNew || isLocked) &&
                             Contains(user.GetGeneralCampaignStoryOpenChapters(selectStoryType_), chapter));
  // The chapter is captured by value, as the row may stand for another one later. Nothing is
  // opened here; StoryChapterListStep acts on the request.
  node.NodeButton->SetOnClick([this, chapter] {
    selectStoryChapter_ = chapter;
    storyChapterListExec_ = StoryChapterListExec::SELECT;
  });
}

// Reads the text already in the label, so it has to be called after SetText. A title of 17 units
// gets size 20, one of 18 gets 18 and one of 28 gets 17; other labels differ only when short, with
// 22.
void StorySelect::SetNodeFontSize(const Ref<Label>& text, bool isTitle) {
  if (!text) return;
  const std::size_t length = UnitCount(text->Text());
  text->SetFontSize(length > 27 ? 17.0f : length > 17 ? 18.0f : isTitle ? 20.0f : 22.0f);
}

// The row is the key: its next picture replaces one that is still under way.
void StorySelect::LoadAddressableIconTexture(int row, RawImage* image, std::string_view address) {
  m_ThnumbnailAssetMgr->LoadTexture(m_Reserve, address, image, Format("thumbnail {0}", row));
}

}  // namespace game
