// A script after it has been read: top-level tags, each with a tree of nodes. Decisions (conditions,
// switches, choices) are made when the search for work first comes by, and stay in the nodes.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/story/SubEvent.h"

namespace game {

// Who runs a tree where there is no scenario player: the triggers of a walk.
class WalkScriptOwner {
 public:
  virtual void CheckTextFilter(SubEvent::StoryData& storyData, std::string text_str,
                               SubEvent::MethodData& data) = 0;
  virtual bool CheckConditionAction(bool is_condition_proced, SubEvent::child& c) = 0;
  virtual bool CheckFin() const = 0;

 protected:
  ~WalkScriptOwner() = default;
};

// The choices and the rises of trust that have been numbered so far.
struct BlockCounts {
  int choices = 0, trustRises = 0;
};

struct SubEvent::Attribute {
  std::string name, text;  // the raw text between opening and closing tag
  engine::OrderedMap<std::string, std::string> argment_;
  std::size_t place_ = 0;      // of the opening tag in the prepared text, for messages to authors
  bool isWithoutEnd_ = false;  // nothing closes it: what follows it was read as if it were empty

  // The attribute's value as written, or null.
  const std::string* Find(const std::string& key) const { return argment_.Find(key); }
};

struct SubEvent::child {
  child() = default;
  child(StoryData& owner, const child& other);  // a deep copy, decisions included

  SubEvent::Attribute Attribute_;
  std::vector<std::unique_ptr<child>> childlen;
  child* parentChild = nullptr;  // none directly under a top-level tag
  SubEvent* scene_ = nullptr;
  WalkScriptOwner* walk_scene_ = nullptr;  // in its place
  StoryData* storyData_ = nullptr;
  bool isWorkEnd_ = false;
  int blockID_ = 0;   // of a choice or a rise of trust, counted from 1 in each top-level tag
  int selectID_ = 0;  // conditions: 1 when it held; choices and switches: which child, -1 for none
  bool resultFlag_ = false;
  std::size_t searchedTo_ = 0;  // the children before this one have no work left

  // Reads the first tag of prepared text into this node, whose owner and storyData_ are set. `text_index`
  // becomes the place behind its end; the end of the text when it holds no tag.
  void tag_segment(std::string_view text, std::size_t& text_index, BlockCounts& counts);

  // The node in this one's subtree that has work to do, or null.
  child* SearchActiveChild();
  bool CheckResearch();             // evaluates a condition
  int CaseIndex(int number) const;  // the place among the children of a choice's case, -1 for none
  bool CheckOutputScript() const;
  bool CheckCreateVoiceID() const;

  static bool CheckNoChildTag(std::string_view name);  // whose content stays text
  // The chain of conditions that begins at a place among siblings is decided together, once.
  static void DecideChain(std::vector<std::unique_ptr<child>>& siblings, std::size_t first);
  // The first node among siblings that has work to do, or null. `from` skips those known to be finished.
  static child* SearchSiblings(std::vector<std::unique_ptr<child>>& siblings, std::size_t& from);
};

struct SubEvent::Tag {
  Tag() = default;
  Tag(StoryData& owner, const Tag& other);

  SubEvent::Attribute Attribute_;
  std::vector<std::unique_ptr<child>> child_;
  std::size_t searchedTo_ = 0;
};

// Reads prepared text (StoryText.cpp) into `data`. Of the blocks in the text only the one that `data` names
// is expanded. Any text ends, in time that grows with its length.
void ParseStory(SubEvent::StoryData& data, std::string_view text);

bool IsStoryFunction(std::string_view name);  // that values may call

// A value that a script wrote, in every form that it has.
struct SubEvent::MethodData {
  enum class Type { NONE = 0, FUNCTION = 1, REFERENCE = 2, TEXT = 3 };

  Type type_ = Type::NONE;
  std::string methodName_;
  std::vector<std::string> argsment_;
  std::string fullName_, mainName_, subName_;  // "main[no].sub[no]"
  std::int64_t mainSideNo_ = 0, subSideNo_ = 0;
  std::string argsStr1_;  // what SetReferData stores
  std::string ansStr1_;
  bool ansInt1Flag_ = false, ansFloat1Flag_ = false;
  int ansInt1_ = 0;
  float ansFloat1_ = 0;

  void Clear();
};

// One run of a block of a script: where it is, what it was given, what it has read and where it goes on.
// Always held by shared_ptr.
struct SubEvent::StoryData {
  StoryData() = default;
  StoryData(std::string fileName, std::string eventName, Arguments args, bool isDebug, bool isSimpleTest,
            bool isBlackBase);
  StoryData(const StoryData& other);  // its tree is copied, so that each run decides anew
  StoryData& operator=(const StoryData&) = delete;

  SubEvent* scene_ = nullptr;
  WalkScriptOwner* walk_scene_ = nullptr;  // in its place
  std::string fileName_, eventName_;
  Arguments argsment_;
  bool isLoadedFlag_ = false;
  bool isFinFlag_ = false;
  bool isDebugFlag_ = false, isSimpleTestFlag_ = false;
  bool isBlackBaseFlag_ = false;
  std::vector<std::unique_ptr<Tag>> tags_;
  int tagIdx_ = 0;  // the top-level tag that runs
  bool isSubEventJumpFlag_ = false;
  std::shared_ptr<StoryData> callStoryData_;  // called, or to go on with
  bool setNewFaceFlag_ = false;
  int callDepth_ = 0;  // how many runs wait for this one

  bool CheckFin() const {
    return isFinFlag_ || (scene_ ? scene_->CheckFin() : walk_scene_ && walk_scene_->CheckFin());
  }
  bool IsRun(const Tag& tag) const;           // of the blocks only the one that was asked for
  bool HasBlock() const;                      // or anything else to run
  void Warn(std::string_view mistake) const;  // tells its author
  void StoryFin() { isFinFlag_ = true; }

  // SkipCatchUp.cpp: what the skipped part would have left goes on the stage. The skip itself is ended by the
  // command that stops it.
  Step StopSkipUpdate();
  // SubEventRun.cpp: the pages of a floating text, which looks as the node around them says.
  void TagNovelFirst(const child& active, const std::vector<std::string>& pages);
  void TagNovelNext(int page, const std::vector<std::string>& pages);
};

}  // namespace game
