// From the text of a command to the pages that the windows draw, and to the voices that belong to them.
#include <algorithm>
#include <array>

#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "game/master/MasterData.h"
#include "game/player/UserData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/SubEvent.h"
#include "game/story/data/MStoryCharaData.h"
#include "game/story/data/MStoryEmojiData.h"
#include "game/story/data/MStoryRubyWordData.h"
#include "game/story/data/MStoryVoicesnData.h"
#include "game/story/script/ConditionData.h"
#include "game/story/script/StoryTree.h"
#include "game/util/Texts.h"

namespace game {
namespace {

using engine::ReplaceAll;

constexpr std::string_view LINE_END = "\r\n";

// The marks that end a page. The reader is waited for after the first two.
struct PageMark {
  std::string_view sign;
  // autoNext goes into the finished page; closes is gathered in is_close for the text as a whole.
  bool autoNext, closes;
};
constexpr std::array<PageMark, 4> PAGE_MARKS{
    {{"▼", false, false}, {"■", false, true}, {"▽", true, false}, {"□", true, true}}};

// Where a mark first stands. One that names a sign of the table is none.
std::size_t FindMark(std::string_view text, std::string_view mark) {
  // A mark is skipped when the nearest [記号] before it has its closing tag behind the mark. In
  // [記号]■[/記号]A■ the first ■ only names a sign; for the second the closing tag lies before it, so
  // that one counts.
  std::size_t place = text.find(mark);
  for (; place != std::string_view::npos; place = text.find(mark, place + mark.size())) {
    const std::size_t open = text.rfind("[記号]", place);
    const std::size_t close = open == std::string_view::npos ? open : text.find("[/記号]", open);
    if (close == std::string_view::npos || close < place) break;
  }
  return place;
}

// Lines without the empty ones at the start; (改行) stands for one that shall stay.
std::string TidyLines(std::string_view page) {
  std::string tidy;
  for (const std::string& line : engine::Split(page, "|")) {
    // Nothing is added until tidy holds text, which drops empty lines at the start. (改行) counts as
    // text here and is therefore taken out only after the loop: (改行)|A becomes an empty line and
    // then A.
    if (!tidy.empty()) tidy += LINE_END;
    tidy += line;
  }
  return ReplaceAll(std::move(tidy), "(改行)", "");
}

// [name attributes]content[/name]
struct Element {
  // Views into the text being read, good only as long as that text lives.
  std::string_view name, attributes, content, whole;
};

// What begins at the bracket with which `text` begins; without a name when nothing closes it.
Element ReadElement(std::string_view text) {
  // In [文字色 色="2"]A[/文字色]B the name is 文字色, the attributes are what follows it up to the bracket,
  // the content is A, and whole ends before B.
  const std::size_t close = text.find(']');
  if (close == std::string_view::npos) return {};
  const std::string_view tag = text.substr(1, close - 1);
  const std::size_t blank = tag.find(' ');
  const std::string_view name = blank == 0 ? tag : tag.substr(0, blank);
  const std::string end = "[/" + std::string(name) + "]";
  // The first closing tag of that name ends it, so an element cannot hold another of the same
  // name.
  const std::size_t last = text.find(end, close);
  if (last == std::string_view::npos) return {};
  return {name, tag.substr(name.size()), text.substr(close + 1, last - close - 1),
          text.substr(0, last + end.size())};
}

// The value of the attribute 色="...", or none.
std::string_view ColorWord(std::string_view attributes) {
  const std::size_t key = attributes.find("色");
  const std::size_t equals = key == std::string_view::npos ? key : attributes.find('=', key);
  if (equals == std::string_view::npos || equals + 1 >= attributes.size()) return {};
  // Whatever character follows the equals sign is taken as the quote, and the value runs to its
  // next occurrence, or to the end if there is none.
  const std::string_view value = attributes.substr(equals + 2);
  return value.substr(0, value.find(attributes[equals + 1]));
}

// One pass over a page. `place` is how far the text before it counts for the cues.
class MarkupPass {
 public:
  MarkupPass(SubEvent& scene, SubEvent::StoryData& data, SubEvent::CuePlaces& cues, bool isVoice)
      : m_Scene(scene), m_Data(data), m_Cues(cues), m_IsVoice(isVoice) {}

  std::string Run(std::string_view text, std::size_t place) {
    std::string page;
    // Each round takes a whole element or a single bracket off the front, so the loop comes to an
    // end. A bracket that opens nothing complete is drawn as it is, and reading goes on right
    // behind it.
    while (!text.empty()) {
      const std::size_t open = text.find('[');
      page += text.substr(0, open);
      if (open == std::string_view::npos) break;
      text.remove_prefix(open);
      const Element element = ReadElement(text);
      if (element.name.empty()) {
        if (!m_IsVoice) m_Data.Warn("a mark in a line has no end: " + std::string(text));
        page += '[';
        text.remove_prefix(1);
        continue;
      }
      // Cues count in units of the text as exchanged so far, not of the script: with "ab" already
      // in page and place 0, a [目閉じ] here is noted at 2. What Put returns is not read again, so
      // marks inside a filled-in value stay as they are.
      page += Put(element, place + engine::UnitCount(page));
      text.remove_prefix(element.whole.size());
    }
    return page;
  }

 private:
  std::string Put(const Element& element, std::size_t place) {
    const std::string_view name = element.name;
    if (name == "値") {
      SubEvent::MethodData value;
      m_Scene.CheckTextFilter(m_Data, std::string(element.content), value, m_IsVoice);
      return value.ansStr1_;
    }
    if (name == "文字色") {
      const std::string_view word = ColorWord(element.attributes);
      // The tag itself counts towards the places of cues inside it. Without a colour word both
      // tags go and only the content stays.
      const std::string start = word.empty() ? "" : "[文字色 " + SubEvent::Exchange(word) + "]";
      return start + Inside(element, place + engine::UnitCount(start)) + (word.empty() ? "" : "[/文字色]");
    }
    // The voice pass exchanges only values and colours; cues, rubies and signs stay in the text as
    // written, and no place is noted.
    if (m_IsVoice) return std::string(element.whole);

    if (std::vector<int>* cue = CueOf(name)) {
      cue->push_back(static_cast<int>(place));
      return "";
    }
    if (name == "ルビ") return SubEvent::RubyWord(element.content);
    if (name == "記号") return MStoryEmojiData::GetExChangeString(element.content);
    if (name == "縮小" || name == "強調") {
      const std::string start = "[" + std::string(name) + "]";
      return start + Inside(element, place + engine::UnitCount(start)) + "[/" + std::string(name) + "]";
    }
    return std::string(element.whole);
  }

  std::string Inside(const Element& element, std::size_t place) {
    return m_IsVoice ? std::string(element.content) : Run(element.content, place);
  }

  std::vector<int>* CueOf(std::string_view name) {
    if (name == "目閉じ") return &m_Cues.closeEye;
    if (name == "目開き" || name == "目パチ") return &m_Cues.openEye;
    if (name == "口デフォ") return &m_Cues.closeMouth;
    if (name == "口パク") return &m_Cues.openMouth;
    return nullptr;
  }

  SubEvent& m_Scene;
  SubEvent::StoryData& m_Data;
  SubEvent::CuePlaces& m_Cues;
  bool m_IsVoice;
};

}  // namespace

// A▼B■C gives the pages A and B and sets is_close; C is dropped. is_close is only ever raised
// here, so the caller must give it a value beforehand.
std::vector<SubEvent::MessagePage> SubEvent::SplitPages(std::string text, bool& is_close) {
  std::vector<MessagePage> pages;
  // The pair goes first; the other way round a stray \r would stay before the |.
  text = ReplaceAll(ReplaceAll(std::move(text), LINE_END, "|"), "\n", "|");
  std::string_view rest = text;
  while (true) {
    std::size_t end = std::string_view::npos;
    const PageMark* mark = nullptr;
    for (const PageMark& each : PAGE_MARKS) {
      // The nearest mark wins; an absent one gives npos, which is never smaller.
      if (const std::size_t place = FindMark(rest, each.sign); place < end) end = place, mark = &each;
    }
    if (!mark) break;  // what has no mark behind it is no page
    is_close |= mark->closes;
    pages.push_back({TidyLines(rest.substr(0, end)), 0, mark->autoNext});
    rest.remove_prefix(end + mark->sign.size());
  }
  return pages;
}

std::vector<SubEvent::MessagePage> SubEvent::DivisionMessage(std::string text, bool& is_close,
                                                             bool is_voice) {
  std::vector<MessagePage> pages = SplitPages(std::move(text), is_close);
  for (MessagePage& page : pages) {
    // Voices are looked up with | between the lines, so the line ends are turned back first.
    const std::string spoken = ReplaceAll(page.text, LINE_END, "|");
    if (!is_voice || spoken.empty()) continue;
    page.voiceID = GetVoiceID(mainStoryData_->eventName_, parent_->conditionData_->talkerName_, spoken);
    parent_->conditionData_->voiceID_ = page.voiceID + 1;
  }
  return pages;
}

std::string SubEvent::ExchangeMessage(StoryData& storyData, std::string text, CuePlaces& cues,
                                      bool is_voice) {
  return MarkupPass(*this, storyData, cues, is_voice).Run(text, 0);
}

std::string SubEvent::ExchangeMessage(StoryData& storyData, std::string text) {
  CuePlaces cues;
  return ExchangeMessage(storyData, std::move(text), cues, false);
}

std::string SubEvent::RubyWord(std::string_view id) {
  // A text that is no number looks up -1; without a row the mark leaves nothing behind.
  const auto row =
      MasterData::Find(&MasterData::mStoryRubyWordData, engine::ReadInt(Exchange(id)).value_or(-1));
  return row ? "[ルビ]" + row->name_ + "/" + row->ruby_ + "[/ルビ]" : "";
}

int SubEvent::GetVoiceID(std::string_view event, std::string_view talker, std::string_view text) {
  const MasterData* tables = MasterData::Get();
  if (!tables || !tables->mStoryVoicesnData) return 0;
  // The three parts are hashed as one string with nothing between them, so a single changed
  // character finds no row unless the table follows. 0 means none, which MessageVoiceIDForString
  // turns into an empty text.
  const std::string line = std::string(event) + std::string(talker) + std::string(text);
  const auto row = tables->mStoryVoicesnData->Get_Hash(Util::GetMD5HashString(line));
  return row ? row->id_ : 0;
}

std::string SubEvent::MessageVoiceIDForString(int voice_id) {
  return voice_id < 1 ? "" : engine::Format("{0:00000000}", voice_id);
}

std::string SubEvent::RemoveNoVoiceText(std::string text) {
  // \r\n has to come before \n, or the \r would be left in the text.
  for (const std::string_view sign : {"\r\n", "\n", "、", "。", "・", "…"})
    text = ReplaceAll(std::move(text), sign, "");
  return text;
}

std::string SubEvent::GetName_MANID_T(int chara_id) {
  constexpr int HEROINE = 0;  // bears the name that the player gave her
  const UserData* user = UserData::Get();
  if (chara_id == HEROINE && user && !user->heroine_name.empty()) return Util::PlainName(user->heroine_name);
  const auto row = MasterData::Find(&MasterData::mStoryCharaData, chara_id);
  return row ? row->callName_ : "";
}

// Steps back over the word, sets the reading above it at half size, and goes on behind the word.
std::string SubEvent::GetRubyTag(std::string_view base_str, std::string_view ruby_str) {
  // Both are half widths in em, at 4em for a unit of the word and half of that for one of the
  // reading. Two units under a reading of three give 4 and 3: back 7em from the end at 8em to 1em,
  // across 6em of reading to 7em, then 1em on to 8em. So the reading is centred and the line goes
  // on where the word ended.
  const int word = 2 * static_cast<int>(engine::UnitCount(base_str));
  const int reading = static_cast<int>(engine::UnitCount(ruby_str));
  return engine::Format(
      "{0}<space={1}em><voffset=0.8em><size=50%><mspace=4em>{2}</size></voffset><mspace=4em><space={3}em>",
      base_str, -(reading + word), ruby_str, word - reading);
}

}  // namespace game
