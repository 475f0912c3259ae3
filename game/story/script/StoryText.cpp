// From a script file to text that the parser reads: no comments, one kind of line end, inline marks in square
// brackets, and every tag with an end of its own. Each pass goes over the text once.
#include <algorithm>
#include <array>
#include <unordered_map>

#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/master/MasterData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/data/MStoryMemorialBgmConstData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/script/StoryTree.h"

namespace game {
namespace {

constexpr std::size_t NONE = std::string::npos;
constexpr int MAX_COMMENTS = 9999;
// Starts a failed text and passes through the later steps unchanged, since neither message holds a
// tab or any sign that they look for, until tag_segment tests for it.
constexpr std::string_view ERROR_MARK = "ERR";

using Texts = std::unordered_map<std::string, std::string>;

// Prepared files by their addresses, for all players.
Texts& m_CutStrDict() {
  static Texts texts;
  return texts;
}

struct Spelling {
  std::string_view written, becomes;
};

// Marks inside a line. Any other spelling stays a tag of its own.
constexpr std::array INLINE_MARKS = {
    Spelling{"<目閉じ/>", "[目閉じ][/目閉じ]"},
    Spelling{"<目開き/>", "[目開き][/目開き]"},
    Spelling{"<目パチ/>", "[目パチ][/目パチ]"},
    Spelling{"<口パク/>", "[口パク][/口パク]"},
    Spelling{"<口デフォ/>", "[口デフォ][/口デフォ]"},
    Spelling{"<用語>", "[用語]"},
    Spelling{"</用語>", "[/用語]"},
    Spelling{"<強調>", "[強調]"},
    Spelling{"</強調>", "[/強調]"},
    Spelling{"<縮小>", "[縮小]"},
    Spelling{"</縮小>", "[/縮小]"},
    Spelling{"<記号>", "[記号]"},
    Spelling{"</記号>", "[/記号]"},
    Spelling{"<ルビ>", "[ルビ]"},
    Spelling{"</ルビ>", "[/ルビ]"},
    Spelling{"<不可視>", "[不可視]"},
    Spelling{"</不可視>", "[/不可視]"},
    Spelling{"</文字色>", "[/文字色]"},
};
constexpr std::string_view COLOR = "<文字色";

std::string RemoveTabs(std::string text) {
  std::erase(text, '\t');
  return text;
}

// Marks that have an end stand in square brackets by now.
void WarnOfOpenMarks(const SubEvent::StoryData& data, std::string_view prepared) {
  for (const std::string_view mark : {std::string_view("<値"), COLOR}) {
    if (const std::size_t place = prepared.find(mark); place != NONE)
      data.Warn(Format("{0}> at byte {1} has no end", mark, place));
  }
}

// The numbers of the music that nodes play, those of the children first.
void CollectMusic(const std::vector<std::unique_ptr<SubEvent::child>>& nodes, StorySubEvent& host) {
  for (const std::unique_ptr<SubEvent::child>& node : nodes) {
    CollectMusic(node->childlen, host);
    if (node->Attribute_.name == "曲再生")
      host.AddBGMID(ReadInt(SubEvent::Exchange(node->Attribute_.text)).value_or(0));
  }
}

}  // namespace

// Works in place, moving each kept piece down over the comments before it. One byte, a comment of
// 8 and one more byte: `read` goes to 9, the last byte moves to place 1, and the text is cut to 2.
std::string SubEvent::RemoveComment(std::string text) {
  std::size_t read = 0, written = 0;  // what lies between them is free room
  for (int count = 0;; ++count) {
    const std::size_t start = text.find("<!--", read);
    const std::size_t kept = (start == NONE ? text.size() : start) - read;
    if (written != read) std::copy_n(text.begin() + read, kept, text.begin() + written);
    written += kept;
    if (start == NONE) break;
    const std::size_t end = text.find("-->", start);
    if (end == NONE) return std::string(ERROR_MARK) + ":";
    // Tested only when another comment has been found, so 9999 of them pass and the next one gives
    // up the whole text.
    if (count == MAX_COMMENTS) return std::string(ERROR_MARK) + ":Many comments";
    read = end + 3;
  }
  text.resize(written);
  return text;
}

// <値 ...>...</値> in square brackets. A value without an end stays as it is.
std::string SubEvent::ExchangeVal(std::string text) {
  constexpr std::string_view START = "<値", END = "</値>";
  std::size_t bracket = 0, end = 0;
  for (std::size_t start = text.find(START); start != NONE; start = text.find(START, start + 1)) {
    // Both places only move forward, which keeps the work in line with the length of the text.
    // Once one of them is not found, no later value can find it either, so the loop may stop.
    bracket = text.find('>', std::max(bracket, start));
    if (bracket == NONE) break;
    // An end that has been used starts with "[" by now and is not found again. Of two values
    // inside one another the outer takes the first end and the inner the second; the brackets come
    // out the same.
    end = text.find(END, std::max(end, bracket));
    if (end == NONE) break;
    // One sign replaces one sign, so places found earlier stay right: "<値 a>b</値>" becomes "[値
    // a]b[/値]".
    text[start] = text[end] = '[';
    text[bracket] = text[end + END.size() - 1] = ']';
  }
  return text;
}

std::string SubEvent::ToDoExchange(std::string text) {
  std::string result;
  result.reserve(text.size() + text.size() / 8);
  std::string_view rest = text;
  for (std::size_t start = rest.find('<'); start != NONE; start = rest.find('<')) {
    result += rest.substr(0, start);
    rest.remove_prefix(start);
    std::size_t length = 1;
    if (rest.starts_with(COLOR)) {  // with its attributes
      const std::size_t end = rest.find('>');
      // `rest` still starts at the mark and is appended whole below. No other mark is missed, as
      // each one in the table ends in ">".
      if (end == NONE) break;
      result.append("[").append(rest.substr(1, end - 1)).append("]");
      length = end + 1;
    } else {
      std::string_view becomes = "<";
      for (const Spelling& mark : INLINE_MARKS) {
        if (!rest.starts_with(mark.written)) continue;
        becomes = mark.becomes;
        length = mark.written.size();
        break;
      }
      result += becomes;
    }
    rest.remove_prefix(length);
  }
  return result.append(rest);
}

// <name .../> becomes <name ...></name>.
std::string SubEvent::ChangeExtra(std::string text) {
  std::string result;
  result.reserve(text.size() + text.size() / 4);
  std::size_t copied = 0;
  for (std::size_t end = text.find("/>"); end != NONE; end = text.find("/>", end + 2)) {
    result.append(text, copied, end - copied);
    copied = end;
    // `result` ends right before the "/>", so the nearest of the two signs to the left tells
    // whether a tag is open there.
    const std::size_t start = result.find_last_of("<>");
    if (start == NONE || result[start] == '>') continue;  // two signs in a line, no tag
    // Without a blank the name reaches to the end of `result`. From "<a b='1'/>" comes the name
    // "a", and the tag becomes "<a b='1'></a>".
    const std::size_t blank = std::min(result.find(' ', start), result.size());
    const std::string name = result.substr(start + 1, blank - start - 1);
    result.append("></").append(name).append(">");
    copied = end + 2;
  }
  return result.append(text, copied);
}

std::string SubEvent::RemoveCommonMoji(std::string text) {
  return RemoveTabs(engine::ReplaceAll(std::move(text), "\r\n", ""));
}

std::string SubEvent::PrepareText(std::string_view bytes) {
  std::string text = engine::CleanText(bytes);
  // Pairs are folded into "\n" first, or the second step would turn "\r\n" into "\r\r\n".
  text = engine::ReplaceAll(engine::ReplaceAll(std::move(text), "\r\n", "\n"), "\n", "\r\n");
  // The order matters. Comments go first, so that tags inside them are not seen. ChangeExtra comes
  // last: it would take the ">" of a value inside an attribute for the end of the tag, and the
  // table knows marks such as "<目パチ/>" only in their short form.
  text = ToDoExchange(ExchangeVal(RemoveComment(std::move(text))));
  return RemoveTabs(ChangeExtra(std::move(text)));
}

std::string SubEvent::GetFilePath(std::string_view event_name) {
  const auto index = MasterData::Get()->mStorySubEventData;
  const auto story = index ? index->Get(event_name) : nullptr;
  return story ? "Story/text/" + story->fileName_ : "";
}

std::string SubEvent::GetEventName(int type, int id) {
  const auto index = MasterData::Get()->mStorySubEventData;
  const auto story = index ? index->Get(type, id) : nullptr;
  return story ? story->subEventName_ : "";
}

void SubEvent::ClearTexts() {
  // Trees that have been read hold copies and stay whole; the next tag_segment prepares its file
  // again.
  m_CutStrDict().clear();
}

// Holds the StoryData by shared_ptr across the frames that it waits. Unless the script is loaded
// already, parent_ must be set, which tag_segment does not need.
SubEvent::Step SubEvent::LoadText(std::shared_ptr<StoryData> storyData) {
  if (storyData->isLoadedFlag_) co_return;
  SvrAssetManager& assets = *parent_->svrAssetManager_;
  assets.RequestBinary(storyData->fileName_);
  // Any other status ends the wait, whatever came of the request; tag_segment reports missing or
  // empty bytes.
  while (assets.GetBinaryStatus(storyData->fileName_) == SeverAsset::Status::REQUESTED)
    co_await engine::NextFrame();
  tag_segment(*storyData);
  // Set even when tag_segment gave up, so a faulty script is not requested again for this
  // StoryData.
  storyData->isLoadedFlag_ = true;
}

void SubEvent::tag_segment(StoryData& storyData) {
  Texts& texts = m_CutStrDict();
  auto prepared = texts.find(storyData.fileName_);
  if (prepared == texts.end()) {
    const SvrAssetManager::BytesPtr bytes =
        parent_ ? parent_->svrAssetManager_->GetBinary(storyData.fileName_) : nullptr;
    if (!bytes || bytes->empty()) {
      LogError("The script \"{0}\" is missing or empty", storyData.fileName_);
      return;
    }
    // A failed text is kept as well: its error is logged at each call, but the passes do not run
    // again. Warnings about open marks come only this first time.
    prepared = texts.emplace(storyData.fileName_, PrepareText(*bytes)).first;
    WarnOfOpenMarks(storyData, prepared->second);
  }
  if (prepared->second.starts_with(ERROR_MARK)) {
    LogError("{0}: a comment has no end, or there are more than {1}", storyData.fileName_, MAX_COMMENTS);
    return;
  }
  // Has to come before ParseStory, which copies the pointer into every node.
  storyData.scene_ = this;
  ParseStory(storyData, prepared->second);

  if (!parent_) return;
  for (const std::unique_ptr<Tag>& tag : storyData.tags_) CollectMusic(tag->child_, *parent_);
  Sound* sound = Sound::Get();
  for (int id : parent_->bgmIDList_) {
    const auto music = MasterData::Find(&MasterData::mStoryMemorialBgmConstData, id);
    if (music && sound) sound->LoadBgm(m_SoundSvrAssetMgr, music->filename_);
  }
}

}  // namespace game
