/*
 * Keeps read marks and new counts for stories and voices, in two levels: a chapter holds the
 * marks, and the owner holds the chapters and a total. Add and Read of a chapter return the change
 * of its own count, which the owner adds to its total, so a change made on a chapter directly
 * would miss the total. Looking something up creates no chapter, while adding or reading does.
 */
#include "game/player/OpendStory.h"

#include "game/player/UserData.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

int CountMarks(const OrderedMap<int, bool>& marks, bool wanted) {
  return static_cast<int>(
      std::ranges::count_if(marks, [=](const auto& one) { return one.second == wanted; }));
}

}  // namespace

int OpendStoryChapter::Add(int story, bool is_read, int open, const std::optional<Date>& end) {
  const bool is_new = m_Dict.PutIfAbsent(story, is_read);
  // The end date is replaced on every call, but a known story keeps its read mark and open value.
  m_EndDate.Set(story, end);
  if (is_new) m_Open.Set(story, open);
  if (is_new && open == NORMAL && !is_read) {
    ++m_NewCount;
    return 1;
  }
  // One that is known as new stays marked so until Read; it is only no longer counted.
  if (IsRead(story) || !is_read) return 0;
  --m_NewCount;
  return -1;
}

int OpendStoryChapter::Open(int story, int open) {
  if (int* known = m_Open.Find(story); known && *known < NORMAL) {
    *known = open;
    return -1;
  }
  m_Dict.Set(story, false);
  return 0;
}

int OpendStoryChapter::Read(int story) {
  // Taken before the mark is set, since afterwards the story would look read in any case.
  const bool was_new = IsOpen(story) && !IsRead(story);
  m_Dict.Set(story, true);
  if (!was_new) {
    // Only fills a gap: a story that already has an open value keeps it.
    m_Open.PutIfAbsent(story, ALREADY_READ);
    return 0;
  }
  --m_NewCount;
  return -1;
}

int OpendStoryChapter::ReadCnt() const {
  return CountMarks(m_Dict, true);
}

int OpendStoryChapter::UnReadCnt() {
  int count = 0;
  for (const auto& [story, is_read] : m_Dict) {
    if (is_read) continue;
    // Writes to m_Open while the loop walks m_Dict, so the walk is not disturbed.
    m_Open.PutIfAbsent(story, NORMAL);
    if (GetOpenVal(story) != NEVER_NEW) ++count;
  }
  return count;
}

int OpendStoryChapter::RemoveExpired(int story_kind) {
  const Date now = Util::JapaneseDate();
  int count = 0;
  // Walks a copy, because the loop removes entries from m_Dict itself.
  for (const auto& [story, is_read] : OrderedMap(m_Dict)) {
    const std::optional<Date> end = m_EndDate.Get(story);
    if (is_read || !end) continue;
    // Both must hold for a story to stay: the end is not past and the campaign still opens it.
    // Stories that are read or have no end are never dropped here.
    if (*end >= now && UserData::Get()->GetStoryOpenGeneralCampaign(story_kind, story)) continue;
    m_Dict.Remove(story);
    m_Open.Remove(story);
    m_EndDate.Remove(story);
    --m_NewCount;
    ++count;
  }
  return count;
}

bool OpendStory::Add(int chapter, int story, bool is_read, int open, const std::optional<Date>& end) {
  const int change = m_Dict[chapter].Add(story, is_read, open, end);
  m_NewCount += change;
  return change == 1;
}
void OpendStory::Open(int chapter, int story, int open) {
  if (OpendStoryChapter* known = m_Dict.Find(chapter)) known->Open(story, open);
}
void OpendStory::Read(int chapter, int story) {
  m_NewCount += m_Dict[chapter].Read(story);
}

bool OpendStory::IsRead(int chapter, int story) const {
  const OpendStoryChapter* known = m_Dict.Find(chapter);
  return known && known->IsRead(story);
}
bool OpendStory::IsRead(int story) const {
  return std::ranges::any_of(m_Dict, [=](const auto& one) { return one.second.IsRead(story); });
}
bool OpendStory::IsOpen(int chapter, int story) const {
  const OpendStoryChapter* known = m_Dict.Find(chapter);
  return known && known->IsOpen(story);
}

int OpendStory::UnReadCnt() {
  int count = 0;
  m_Dict.ForEach([&](int, OpendStoryChapter& chapter) { count += chapter.UnReadCnt(); });
  return count;
}
int OpendStory::ChapterReadInfo(int chapter) const {
  const OpendStoryChapter* known = m_Dict.Find(chapter);
  // Counts every unread mark, even of stories with NEVER_NEW, which UnReadCnt leaves out. An
  // unknown chapter gives 0.
  return known && CountMarks(known->m_Dict, false) > 0 ? -1 : 0;
}

void OpendStory::RemoveExpired(int story_kind) {
  // Emptied chapters are only noted during the walk and removed after it, so that the map does not
  // change under ForEach.
  std::vector<int> emptied;
  m_Dict.ForEach([&](int id, OpendStoryChapter& chapter) {
    m_NewCount -= chapter.RemoveExpired(story_kind);
    if (chapter.m_Dict.IsEmpty()) emptied.push_back(id);
  });
  for (const int id : emptied) m_Dict.Remove(id);
}

// --- Voices ---

int OpendVoiceChapter::Add(int voice, bool is_read) {
  if (m_Dict.PutIfAbsent(voice, is_read)) {
    if (is_read) return 0;
    ++m_NewCount;
    return 1;
  }
  if (m_Dict.Get(voice) || !is_read) return 0;
  --m_NewCount;
  return -1;
}
int OpendVoiceChapter::Read(int voice) {
  // Contains tells an unread voice from an unknown one; an unknown one is stored as read without
  // touching the count.
  const bool was_new = m_Dict.Contains(voice) && !m_Dict.Get(voice);
  m_Dict.Set(voice, true);
  if (!was_new) return 0;
  --m_NewCount;
  return -1;
}

bool OpendVoice::Add(int chapter, int voice, bool is_read) {
  const int change = m_Dict[chapter].Add(voice, is_read);
  m_NewCount += change;
  return change == 1;
}
void OpendVoice::Read(int chapter, int voice) {
  m_NewCount += m_Dict[chapter].Read(voice);
}
bool OpendVoice::IsRead(int chapter, int voice) const {
  const OpendVoiceChapter* known = m_Dict.Find(chapter);
  return known && known->IsRead(voice);
}
int OpendVoice::ChapterNewCount(int chapter) const {
  const OpendVoiceChapter* known = m_Dict.Find(chapter);
  // The running count of the chapter, not a fresh count of its marks.
  return known ? known->m_NewCount : 0;
}

}  // namespace game
