// What the reader did in a story, for the server and for the list of lines already read.
#include <algorithm>

#include "engine/base/Text.h"
#include "game/server/calls/StoryCalls.h"
#include "game/story/StorySubEvent.h"

namespace game {
namespace {

// Lists here serve as sets that remember the sequence of arrival.
template <class T>
void AddOnce(std::vector<T>& list, const T& value) {
  if (std::ranges::find(list, value) == list.end()) list.push_back(value);
}

}  // namespace

// --- Earlier readings ---

bool StorySubEvent::CheckSelected(int story_id, const std::string& name, int block_id, int select_id) const {
  // Goes down from story to block name to block number and stops at the first level that is
  // missing. Find adds nothing, so a mere question leaves no empty entries behind.
  const auto* events = selected_.Find(story_id);
  const auto* blocks = events ? events->Find(name) : nullptr;
  const auto* cases = blocks ? blocks->Find(block_id) : nullptr;
  return cases && std::ranges::find(*cases, select_id) != cases->end();
}

bool StorySubEvent::CheckProcessed(int story_id, const std::string& name, int block_id) const {
  const auto* events = processed_.Find(story_id);
  const auto* blocks = events ? events->Find(name) : nullptr;
  return blocks && std::ranges::find(*blocks, block_id) != blocks->end();
}

void StorySubEvent::AddSelected(int story_id, const std::string& name, int block_id, int select_id) {
  // Here the index operator creates the levels that are missing.
  AddOnce(selected_[story_id][name][block_id], select_id);
}

void StorySubEvent::AddProcessed(int story_id, const std::string& name, int block_id) {
  AddOnce(processed_[story_id][name], block_id);
}

// --- This reading ---

void StorySubEvent::AddSelectOption(const std::string& name, int block, int id) {
  // Only choices not made in an earlier reading are noted for sending. The check looks at
  // selected_, which this call does not change, so it compares with what AddSelected has stored
  // and not with this reading's own notes.
  if (!CheckSelected(storyID_, name, block, id)) selectOption_[name].push_back({block, id});
}

void StorySubEvent::AddGetItem(const std::string& name, int block_id, int item_id, int item_num) {
  // Rewards follow the same rule through processed_: a block listed there as rewarded is not noted
  // a second time. Items and points share that list, so a block number stands for both kinds under
  // one name.
  if (!CheckProcessed(storyID_, name, block_id)) getItems_[name].push_back({block_id, item_id, item_num});
}

void StorySubEvent::AddGetCmuPoint(const std::string& name, int block, int chara_id, int point) {
  if (!CheckProcessed(storyID_, name, block)) getCmuPoint_[name].push_back({block, chara_id, point});
}

void StorySubEvent::AddDictionaryWord(const std::vector<int>& word_ids) {
  for (const int word : word_ids) AddOnce(getDictionaryWords_, word);
}

void StorySubEvent::AddBGMID(int id) {
  AddOnce(bgmIDList_, id);
}

// Flattens the notes, kept by block name, into the rows of the call. It appends and does not
// clear, so the caller passes empty vectors if it wants this story alone. Two of item 30 from
// block 7 become one row with the name, 7 and the pair 30 and 2. Points and dictionary words are
// not part of it.
void StorySubEvent::RefSendData(std::vector<DBConnect::SendReceiveChoice>& choices,
                                std::vector<DBConnect::SendRewardItem>& items) const {
  for (const auto& [name, options] : selectOption_) {
    for (const SelectOption& option : options) choices.push_back({name, option.blockID_, option.id_});
  }
  for (const auto& [name, rewards] : getItems_) {
    for (const GetItem& item : rewards)
      items.push_back({name, item.blockID_, {{item.itemID_, item.itemNum_}}});
  }
}

// --- The lines already read ---

void StorySubEvent::PushBackLogElem(int talkCharaId, std::string talkCharaName, std::string message,
                                    std::string voiceID, bool is_echo) {
  // Names no type, so the element keeps the default one; the other two functions set theirs.
  backLogElems_.push_back({.talkCharaId_ = talkCharaId,
                           .talkCharaName_ = std::move(talkCharaName),
                           .message_ = std::move(message),
                           .voiceID_ = std::move(voiceID),
                           .voiceEcho_ = is_echo});
}

void StorySubEvent::PushBackLogSelectionElem(std::string message, std::vector<std::string> selections,
                                             int selectedIdx) {
  // Only here is the message trimmed, and the result is copied into a string of its own for the
  // log.
  backLogElems_.push_back({.type_ = BACK_LOG_TYPE::SELECTION,
                           .message_ = std::string(engine::TrimBlanks(message)),
                           .selections_ = std::move(selections),
                           .selectedIdx_ = selectedIdx});
}

void StorySubEvent::PushBackLogSystemElem(std::string message) {
  backLogElems_.push_back({.type_ = BACK_LOG_TYPE::SYSTEM, .message_ = std::move(message)});
}

}  // namespace game
