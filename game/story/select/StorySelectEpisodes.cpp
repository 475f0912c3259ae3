/*
 * Works out which episodes of a chapter, character, card, event or campaign group are listed,
 * shows them and finds the one that follows the story just read. CreateStoryList fills storyList_,
 * the rows draw its entries by index, and a tap stores the story and its kind for StoryListStep,
 * whose loop serves the request. The search for the next episode goes through the same storyList_,
 * so it depends on the list that was built last. Whether a story is open or read is asked from the
 * user data each time and not kept in the list.
 */
#include "game/card/data/MCharaTrustCap.h"
#include "game/event/data/MEventList.h"
#include "game/frame/Root.h"
#include "game/master/MasterData.h"
#include "game/player/CharaStatus.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/shop/data/MTradeGoods.h"
#include "game/story/data/MCardStory.h"
#include "game/story/data/MCharaStory.h"
#include "game/story/data/MMainStory.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/select/StorySelect.h"

namespace game {
namespace {

using Story = MStorySubEventData::One;

bool IsOpen(int kind, int story_id) {
  return UserData::Get()->IsOpenStory(kind, story_id);
}

bool IsExtra(int kind) {
  return kind == StoryType::EVENT || kind == StoryType::CANPAIGN;
}

}  // namespace

// --- Which episodes there are: up to the first that is closed, and what is open behind it ---

void StorySelect::CreateStoryList(int kind, int chapter) {
  // The kinds exclude each other, so one of these lines at most fills the list; an unknown kind
  // leaves it empty.
  storyList_.clear();
  if (kind == StoryType::MAIN) AddMainStories(chapter);
  if (kind == StoryType::CHARA) AddCharaStories(chapter);
  if (kind == StoryType::CARD) AddCardStories(chapter);
  if (kind == StoryType::EVENT) AddEventStories(chapter);
  if (kind == StoryType::CANPAIGN) AddCampaignStories(chapter);
}

// The hard episodes follow the others.
void StorySelect::AddMainStories(int chapter) {
  const auto stories = MasterData::Get()->mMainStory->GetForChapters(chapter);
  // Each call has its own isEnd, so a closed regular episode does not hide the first hard one.
  // With open, closed, open, closed the first three are listed: the first closed one as the next
  // goal, the third because it is open.
  const auto add = [this](const std::vector<Row<MMainStory::One>>& rows, bool isHard) {
    bool isEnd = false;
    for (const auto& story : rows) {
      if ((story->episode_id >= MMainStory::HARD_STORY_VAL) != isHard) continue;
      const bool isOpen = IsOpen(StoryType::MAIN, story->story_id);
      if (isOpen || !isEnd) storyList_.push_back({story->story_id, StoryType::MAIN, story->episode_id});
      // Set after the entry is added, otherwise the first closed episode would be missing.
      isEnd = isEnd || !isOpen;
    }
  };
  add(SortedBy(stories, &MMainStoryOne::story_id), false);
  add(SortedBy(stories, &MMainStoryOne::episode_id), true);
  // Parts of one episode stand with the later one first.
  std::ranges::reverse(storyList_);
  // Sorting by episode number alone keeps the reversed order among equal numbers; an unstable sort
  // could mix up the parts of an episode. NextMainEpisodeId relies on the ascending numbers.
  std::ranges::stable_sort(storyList_, {}, &StoryTypeClass::sort_id);
}

// Lists the character's own stories by id, then the walks. A closed story ends the list only if
// the trust level is too low, the parent story is closed or the player has no status for the
// character. At trust level 3, with parents open and closed stories for levels 3, 5 and 7 within
// the cap, those for 3 and 5 are listed and the one for 7 is not.
void StorySelect::AddCharaStories(int chara_id) {
  const MasterData& master = *MasterData::Get();
  const auto status = UserData::Get()->GetCharaStartus(chara_id);
  const int cap = master.mCharaTrustCap->getCap(chara_id);
  std::vector<int> ids = master.mCharaStory->GetList(chara_id);
  std::ranges::sort(ids);
  bool isEnd = false;
  for (const int id : ids) {
    const Row<MCharaStory::One> story = master.mCharaStory->Get(id);
    const bool isOpen = IsOpen(StoryType::CHARA, id);
    // Stories not yet implemented are passed over without ending the list. A closed one above the
    // character's trust cap is left out too, as it cannot be reached for now.
    if (!story->IsStoryImplementation() || (!isOpen && (isEnd || story->lv > cap))) continue;
    storyList_.push_back({id, StoryType::CHARA, 0});
    isEnd = isEnd || (!isOpen && (!status || status->m_TrustLv() < story->lv ||
                                  (story->parent_id > 0 && !IsOpen(StoryType::CHARA, story->parent_id))));
  }

  auto walks = master.mStorySubEventData->GetWalkList(chara_id);
  if (walks.empty()) return;
  // Called for the number of main chapters, against which each walk is measured. It replaces
  // chapterList_ and the lists beside it, so a chapter list that was held there must be built
  // again before use.
  CreateChapterList(StoryType::MAIN);
  std::ranges::reverse(walks);  // the oldest first
  for (const auto& walk : walks) {
    if (static_cast<int>(chapterList_.size()) >= walk->walk_chapter)
      storyList_.push_back({walk->subEventID_, StoryType::WALK, 0});
  }
}

// Open stories in order of id, together with the first closed one; later closed ones stay hidden.
void StorySelect::AddCardStories(int card_id) {
  std::vector<int> ids = MasterData::Get()->mCardStory->GetList(card_id);
  std::ranges::sort(ids);
  bool isEnd = false;
  for (const int id : ids) {
    const bool isOpen = IsOpen(StoryType::CARD, id);
    if (isOpen || !isEnd) storyList_.push_back({id, StoryType::CARD, 0});
    isEnd = isEnd || !isOpen;
  }
}

// What the trade shop sells is listed once it is bought. Bingo and events for two show all that there is:
// their stories do not follow one another.
void StorySelect::AddEventStories(int event_id) {
  // isEnd is set at two places on purpose. An unbought story of the shop sets it before the entry
  // is added and so hides itself, while any other closed story sets it afterwards and is still
  // shown as the next one. Open stories are listed in either case. If nothing remains,
  // CreateChapterList drops the whole event.
  const MasterData& master = *MasterData::Get();
  const auto event = OrEmpty(master.mEventList).Get(event_id);
  const bool showsAll = event && (event->type == EventType::BINGO || event->type == EventType::SECONDO);
  bool isEnd = false;
  for (const auto& story : SortedBy(master.mStorySubEventData->GetEventList(event_id), &Story::subEventID_)) {
    const int id = story->subEventID_;
    const bool isOpen = IsOpen(StoryType::EVENT, id);
    const bool isSold =
        id > 0 && !isOpen && master.mTradeGoods->GetStoryTradeFlag(story->SubEventTypeAndID());
    isEnd = isEnd || isSold;
    if (isOpen || !isEnd) storyList_.push_back({id, StoryType::EVENT, 0});
    // With showsAll a closed story does not end the list, so the ones after it appear as well.
    isEnd = isEnd || (!isOpen && !showsAll);
  }
}

// Open stories alone are listed; unlike in the other lists, no closed one is shown as the next
// goal.
void StorySelect::AddCampaignStories(int group_id) {
  const auto stories = MasterData::Get()->mStorySubEventData->GetCanpaignGroupList(group_id);
  for (const auto& story : SortedBy(stories, &Story::subEventID_)) {
    if (IsOpen(selectStorySubType_, story->subEventID_))
      storyList_.push_back({story->subEventID_, StoryType::CANPAIGN, 0});
  }
}

// --- The list ---

Step StorySelect::InitStoryList() {
  StoryEpisode.SetActive(true);
  CreateEpScroll();
  co_await StoryEpisode.SetWindowInAnim();
  co_await NextFrame();
  // Cleared after the animation, so that a tap on a row still moving in does not open a story.
  storyListExec_ = StoryListExec::NONE;
}

void StorySelect::CreateEpScroll() {
  constexpr int ROWS = 12;
  // Has to come first: the number of rows and the first unread one below are taken from the new
  // list.
  CreateStoryList(selectStoryType_, selectStoryChapter_);
  StoryEpisode.CreateScroll([this](int baseID, int nodeID, Node&) { onNodeStoryEpUpdate(baseID, nodeID); },
                            [this](int) { storyEpisodeNode.clear(); },
                            [this](int, Node& obj) { onNodeStoryEpInitialize(obj); },
                            static_cast<int>(storyList_.size()), ROWS, FirstUnread());
}

// Index of the first story not yet read, whether open or closed, used as the scroll's start. If
// everything is read it equals the size of the list, one past the last entry, so it must not be
// used as an index unchecked.
int StorySelect::FirstUnread() const {
  const auto unread = std::ranges::find_if(storyList_, [](const StoryTypeClass& story) {
    return !UserData::Get()->IsReadStory(story.story_type, story.story_id);
  });
  return static_cast<int>(unread - storyList_.begin());
}

// Appended in the order of creation, so that storyEpisodeNode[baseID] is the row the scroll means.
void StorySelect::onNodeStoryEpInitialize(Node& obj) {
  storyEpisodeNode.emplace_back(obj);
  storyEpisodeNode.back().NodeButton->SetScrollRect(StoryEpisode.ScrollRect_);
}

void StorySelect::onNodeStoryEpUpdate(int baseID, int nodeID) {
  if (nodeID < 0) return;
  StoryEpisodeNode& node = storyEpisodeNode[baseID];
  // A copy, because the tap handler keeps it and storyList_ may be rebuilt while the row still
  // exists.
  const StoryTypeClass entry = storyList_[nodeID];
  const bool isOpen = IsOpen(entry.story_type, entry.story_id);
  const bool isRead = UserData::Get()->IsReadStory(entry.story_type, entry.story_id);
  node.NodeButton->SetOnClick([this, entry] {
    selectStory_ = entry.story_id;
    // The kind is stored with the id, since one list can mix kinds: walks stand among the stories
    // of a character.
    selectTempTypeStory_ = entry.story_type;
    storyListExec_ = StoryListExec::SELECT;
  });
  // A closed story gets no unread mark; it is shown as closed instead.
  node.icon_Unread->SetActive(isOpen && !isRead);
  node.jewels.icon_get_obj->SetActive(isRead);
  node.SetClosed(!isOpen);

  const std::optional<Words> words = WordsOf(entry);
  node.jewels.SetActive(words && words->dia > 0);
  if (!words) return;
  // Stories without a number of their own take their place in the list, so the third row shows 3.
  node.txt_Number->SetText(std::to_string(words->number > 0 ? words->number : nodeID + 1));
  node.txt_Episode->SetText(words->label);
  node.txt_EpisodeTitle->SetText(words->title);
  if (node.jewels.txt_ItemNum) node.jewels.txt_ItemNum->SetText(Format("×{0}", words->dia));
  if (selectStoryType_ == StoryType::MAIN || selectStoryType_ == StoryType::CARD) {
    // The rows serve every list, so they may come from one with other sizes.
    constexpr float LABEL_SIZE = 18, TITLE_SIZE = 24;
    node.txt_Episode->SetFontSize(LABEL_SIZE);
    node.txt_EpisodeTitle->SetFontSize(TITLE_SIZE);
    return;
  }
  SetNodeFontSize(node.txt_EpisodeTitle, true);
  SetNodeFontSize(node.txt_Episode, false);
}

// Words for a row, or nothing if there is no data for the story. The remainder gives hard episodes
// their own count from the start: HARD_STORY_VAL + 3 shows as 3.
std::optional<StorySelect::Words> StorySelect::WordsOf(const StoryTypeClass& entry) const {
  constexpr char NUMBER[] = "第{0}話";
  const Row<Story> story = MasterData::Get()->mStorySubEventData->Get(entry.story_type, entry.story_id);
  if (!story) return {};
  const bool isOfChara = entry.story_type == StoryType::CHARA;
  Words words{story->storyMainTitle_, story->storySubTitle_, story->dia_,
              isOfChara ? story->charaStoryID_ : story->episodeID_ % MMainStory::HARD_STORY_VAL};
  // Zero hides the jewels of the row, so a walk shows no reward here.
  if (entry.story_type == StoryType::WALK) words.dia = 0;
  if (isOfChara && words.label.empty()) words.label = Format(NUMBER, story->charaStoryID_);
  if (IsExtra(entry.story_type)) {
    // The order matters: the label borrows the title before an empty title is replaced by the
    // event's name. With both empty and episode 2, the label becomes 第2話 and the title the name of
    // the event.
    if (words.label.empty()) words.label = words.title;
    if (words.label.empty()) words.label = Format(NUMBER, story->episodeID_);
    if (words.title.empty()) words.title = story->subEventName_;
  }
  return words;
}

// Runs the episode list until the player goes back, leaves the screen or another step sets
// m_IsListBroken. Every way out passes the closing part below the loop, so the window is put away
// and the button state reset in each case.
Step StorySelect::StoryListStep(bool bHeaderLeftAnimOUT) {
  using Exec = StoryListExec;
  // Reset before the loop, or a flag left from the last visit would close the list at once.
  m_IsListBroken = false;
  co_await InitStoryList();
  co_await TutoDialog(false);
  while (!m_IsListBroken && m_CommonStatus == 0) {
    if (TakeCommonRequest(storyListExec_)) {
      co_await Root::Get()->FadeOut();
      break;
    }
    const Exec exec = storyListExec_;
    if (exec == Exec::RETURN) {
      // Set for the back button alone, so that callers can tell it from the other ways out.
      SubSceneBackButtonCheck = 1;
      break;
    }
    if (exec == Exec::SELECT) co_await SelectEpisodeStep();
    if (exec == Exec::ADD_DIA) co_await BuyDialog();
    if (exec == Exec::HEAL_STAMINA) co_await HealStaminaStep();
    // The request is done; without this the same story would be opened again in the next round.
    storyListExec_ = Exec::NONE;
    co_await NextFrame();
  }
  if (bHeaderLeftAnimOUT) m_Common->HeaderLeftAnimOUT(true);
  co_await StoryEpisode.SetWindowOutAnim();
  StoryEpisode.SetActive(false);
  m_Common->InitPushState();
}

// --- What comes next ---

int StorySelect::GetNextEpisodeId() const {
  // Searches storyList_ for the successor, by a rule for each kind: characters by the next story
  // number, cards by the parent link, events and extra stories by the next episode number. Walks
  // have none. For a character at story 2, the entry with story 3 is taken if it is open.
  const MasterData& master = *MasterData::Get();
  const int kind = SelectedKind();
  const Row<Story> current = master.mStorySubEventData->Get(kind, selectStory_);
  if (!current) return -1;
  if (kind == StoryType::MAIN) return NextMainEpisodeId(current->episodeID_);
  int next = -1;
  for (const StoryTypeClass& entry : storyList_) {
    if (entry.story_type != kind || entry.story_id == selectStory_) continue;
    const Row<Story> story = master.mStorySubEventData->Get(kind, entry.story_id);
    if (!story) continue;
    const bool isNext = kind == StoryType::CHARA  ? story->charaStoryID_ == current->charaStoryID_ + 1
                        : kind == StoryType::CARD ? story->parentEventID_ == selectStory_
                        : IsExtra(kind)
                            ? current->episodeID_ >= 1 && story->episodeID_ == current->episodeID_ + 1
                            : false;
    if (isNext) next = entry.story_id;
  }
  // Asked now and not when the list was made, so a story that the last reading has opened counts,
  // while one still closed gives -1.
  return next >= 0 && IsOpen(kind, next) ? next : -1;
}

// Past those that another answer would have opened. The hard episodes are a row of their own.
int StorySelect::NextMainEpisodeId(int episode) const {
  // Takes the nearest later episode that is open, within the regular or the hard ones. After
  // episode 4, with 5 closed and both parts of 6 open, it gives a part of 6.
  constexpr int HARD = MMainStory::HARD_STORY_VAL;
  const StoryTypeClass* next = nullptr;
  for (const StoryTypeClass& entry : storyList_) {
    const bool follows = entry.sort_id > episode && (entry.sort_id >= HARD) == (episode >= HARD);
    // The list ascends, so the first match is the nearest. Later matches replace it only with the
    // same number, which makes the last open part in the list win; for regular episodes that is
    // the one with the lowest story id.
    const bool isNearest = !next || entry.sort_id == next->sort_id;
    if (follows && isNearest && IsOpen(StoryType::MAIN, entry.story_id)) next = &entry;
  }
  return next ? next->story_id : -1;
}

}  // namespace game
