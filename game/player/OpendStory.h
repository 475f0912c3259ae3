// Which stories of one kind the player may read, filed in chapters. What a chapter is depends on the kind: of
// the main story its chapter, else the character, card, event or campaign.
//
// The new counts run along with what is added and read, they are not counted from the marks; UnReadCnt is.
#pragma once

#include <optional>

#include "engine/base/OrderedMap.h"
#include "game/util/Date.h"

namespace game {

class OpendStoryChapter {
 public:
  // How a story came to be open. Below NORMAL: still to be set.
  static constexpr int NORMAL = 1, ALREADY_READ = 2, NEVER_NEW = 100;

  engine::OrderedMap<int, bool> m_Dict;  // open stories, and whether they have been read
  int m_NewCount = 0;
  engine::OrderedMap<int, int> m_Open;
  engine::OrderedMap<int, std::optional<Date>> m_EndDate;  // of those that a campaign opens for a while

  // These return by how much the new count changes.
  int Add(int story, bool is_read, int open, const std::optional<Date>& end);
  int Open(int story, int open);
  int Read(int story);

  bool IsRead(int story) const { return m_Dict.Get(story); }
  bool IsOpen(int story) const { return m_Dict.Contains(story); }
  int GetOpenVal(int story) const { return m_Open.Get(story, -1); }
  int OpenCnt() const { return static_cast<int>(m_Dict.Count()); }
  int ReadCnt() const;
  int UnReadCnt();                    // gives those without an open value the normal one
  int RemoveExpired(int story_kind);  // how many
};

class OpendStory {
 public:
  engine::OrderedMap<int, OpendStoryChapter> m_Dict;
  int m_NewCount = 0;

  bool Add(int chapter, int story, bool is_read, int open, const std::optional<Date>& end = {});  // a new one
  void Open(int chapter, int story, int open);  // only in a chapter that is there
  void Read(int chapter, int story);
  bool IsRead(int chapter, int story) const;
  bool IsRead(int story) const;
  bool IsOpen(int chapter, int story) const;
  int UnReadCnt();
  int ChapterReadInfo(int chapter) const;  // -1 when something is left to read, else 0
  void RemoveExpired(int story_kind);
  void SetNewCount(int count) { m_NewCount = count; }
};

class OpendVoiceChapter {
 public:
  engine::OrderedMap<int, bool> m_Dict;
  int m_NewCount = 0;

  int Add(int voice, bool is_read);
  int Read(int voice);
  bool IsRead(int voice) const { return m_Dict.Contains(voice); }
};

class OpendVoice {
 public:
  engine::OrderedMap<int, OpendVoiceChapter> m_Dict;
  int m_NewCount = 0;

  bool Add(int chapter, int voice, bool is_read);
  void Read(int chapter, int voice);
  bool IsRead(int chapter, int voice) const;
  int ChapterNewCount(int chapter) const;
};

}  // namespace game
