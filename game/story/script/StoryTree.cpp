/*
 * Turns prepared text into a tree of nodes in one forward reading, and copies and questions such
 * trees. ParseStory makes a Reader, whose TagEnds first lists where tags stand; then it goes from
 * one top-level tag to the next, while ReadContent and ReadNode call each other down the tree. All
 * of them share byte places in one text, which must outlive the Reader; the nodes keep copies of
 * their strings. A missing end is marked and warned of, and reading goes on behind it. Nodes point
 * back to their StoryData, so a tree is always copied for a new owner.
 */
#include "game/story/script/StoryTree.h"

#include <algorithm>
#include <unordered_map>

namespace game {
namespace {

constexpr std::size_t NONE = std::string_view::npos;
constexpr std::size_t LONGEST_NAME = 100;     // bytes; a tag whose name is longer is none
constexpr std::size_t ATTRIBUTE_ROOM = 4096;  // bytes of attributes that are read
// Also bounds how deep ReadNode and ReadContent, and later the copying of a tree, call themselves.
constexpr int DEEPEST = 100;                  // tags inside one another; below that the content stays text
constexpr int MAX_BLOCKS = 100;
constexpr std::size_t MAX_CHILDREN = 10000;
constexpr int MOST_WARNINGS = 10;  // for one text
constexpr std::string_view LINE_END = "\r\n";

bool IsOneOf(std::string_view name, std::initializer_list<std::string_view> names) {
  return std::find(names.begin(), names.end(), name) != names.end();
}

// Where every tag of a text ends, found in one pass: looking for it anew at each tag would take an unfinished
// script minutes.
class TagEnds {
 public:
  explicit TagEnds(std::string_view text) : m_Text(text) {
    std::size_t bracket = 0;  // the first ">" behind the "<"
    for (std::size_t place = text.find('<'); place != NONE; place = text.find('<', place + 1)) {
      if (bracket < place + 1) bracket = text.find('>', place);
      if (bracket == NONE) break;
      const bool isEnd = text[place + 1] == '/';
      const std::size_t start = place + (isEnd ? 2 : 1);
      if (bracket < start || bracket - start > LONGEST_NAME) continue;
      // The key is everything between the signs: "<a b='1'>" goes under "a b='1'" and is no start
      // of "a". Places are added from front to back, so both lists are sorted, as the binary
      // searches in Find need.
      Places& places = m_Places[text.substr(start, bracket - start)];
      (isEnd ? places.ends : places.starts).push_back(place);
    }
  }

  // The end of the tag `name` that starts at `start` and whose ">" stands at `bracket`, before `limit`. Tags
  // of the same name inside it count when they are written without attributes.
  std::size_t Find(std::string_view name, std::size_t start, std::size_t bracket, std::size_t limit) const {
    const auto found = m_Places.find(name);
    if (found == m_Places.end()) return NONE;
    const Places& places = found->second;
    const std::size_t length = name.size() + 3;
    // The whole closing tag, its name and three signs, must fit before `limit`, so that a node
    // never takes an end from behind its parent's content.
    const auto isInside = [&](auto end) { return end != places.ends.end() && *end + length <= limit; };
    auto end = std::lower_bound(places.ends.begin(), places.ends.end(), bracket);
    if (!isInside(end)) return NONE;
    auto inner = std::lower_bound(places.starts.begin(), places.starts.end(), start + name.size() + 2);
    // Each start before the current end needs an end for itself, so the search moves on by one. In
    // "<a><a></a></a>" the ends stand at 6 and 10, and the start at 3 moves the outer tag from 6
    // to 10. When no further end fits, the last one that does is kept.
    for (; inner != places.starts.end() && *inner < *end && isInside(end + 1); ++inner) ++end;
    return *end;
  }

 private:
  struct Places {
    std::vector<std::size_t> starts, ends;
  };
  std::string_view m_Text;
  std::unordered_map<std::string_view, Places> m_Places;
};

std::size_t CharacterLength(std::string_view text) {
  const std::size_t size = text.size();
  engine::TakeCharacter(text);
  return size - text.size();
}

// key="value", with any sign for the quote, as long as both are the same, and any one sign before the next
// key. False when a quote has no end.
bool ReadAttributes(std::string_view text, SubEvent::Attribute& attribute) {
  text = text.substr(0, ATTRIBUTE_ROOM);
  for (std::size_t equals = text.find('='); equals != NONE && equals > 0; equals = text.find('=')) {
    const std::string_view key = engine::TrimBlanks(text.substr(0, equals));
    text.remove_prefix(equals + 1);
    const std::string_view quote = text.substr(0, CharacterLength(text));
    text.remove_prefix(quote.size());
    const std::size_t end = quote.empty() ? NONE : text.find(quote);
    // Stored before the end is tested, so an open quote still gives its key all the text that is
    // left.
    attribute.argment_.PutIfAbsent(std::string(key), std::string(text.substr(0, end)));
    if (end == NONE) return false;
    text.remove_prefix(end + quote.size());
    if (!text.empty()) engine::TakeCharacter(text);
  }
  return true;
}

// Good for one reading of one text: m_Bracket moves forward only, while both entry points begin at
// the first "<". ParseStory and child::tag_segment therefore make a new one each time.
class Reader {
 public:
  Reader(SubEvent::StoryData& data, std::string_view text)
      : m_Data(data), m_Text(text), m_Ends(text), m_Bracket(text.find('>')) {}

  void ReadBlocks() {
    std::size_t place = m_Text.find('<');
    for (int count = 0; place != NONE && count < MAX_BLOCKS; ++count) {
      auto tag = std::make_unique<SubEvent::Tag>();
      Extent extent = ReadTag(tag->Attribute_, place, m_Text.size());
      if (!extent.isTag) break;
      const SubEvent::Attribute& attribute = tag->Attribute_;
      const bool isBlock = attribute.name == "サブイベント";
      // Blocks do not nest: one that nothing closes reaches to the next one, or it would take that one's
      // lines.
      if (isBlock) {
        const std::size_t other = std::min({m_Text.find("<サブイベント ", extent.content),
                                            m_Text.find("<サブイベント>", extent.content), m_Text.size()});
        // The end that was found may be a later block's, since Find does not count starts with
        // attributes. When block "a" is open and block "b" behind it is closed, "a" first gets the
        // end of "b"; the start of "b" lies before that, so "a" is cut there and reading goes on
        // with "b".
        if (attribute.isWithoutEnd_ || other < extent.contentEnd) {
          tag->Attribute_.isWithoutEnd_ = true;
          tag->Attribute_.text = m_Text.substr(extent.content, other - extent.content);
          extent.contentEnd = extent.next = other;
        }
      }
      const std::string* name = isBlock ? attribute.Find("名前") : nullptr;
      const bool isOther = name && *name != m_Data.eventName_;
      if (!isOther && !SubEvent::child::CheckNoChildTag(attribute.name)) {
        m_Counts = {};
        ReadContent(tag->child_, nullptr, extent.content, extent.contentEnd, 1);
      }
      m_Data.tags_.push_back(std::move(tag));
      place = m_Text.find('<', extent.next);
    }
  }

  // Gives the place behind the tag.
  std::size_t ReadFirstTag(SubEvent::child& node, BlockCounts& counts) {
    const std::size_t start = m_Text.find('<');
    // The caller's numbers go in and come back, so several calls can number on without a gap.
    m_Counts = counts;
    const Extent extent = start == NONE ? Extent() : ReadNode(node, start, m_Text.size(), 1);
    counts = m_Counts;
    return extent.isTag ? extent.next : m_Text.size();
  }

 private:
  // Byte places in m_Text, with `contentEnd` just behind the content. "<a>b</a>" at 0 gives 3, 4
  // and 8. For a tag without an end ReadTag gives one place three times: its content is empty, and
  // what follows becomes its siblings.
  struct Extent {
    bool isTag = false;
    std::size_t content = 0, contentEnd = 0;
    std::size_t next = 0;  // where reading goes on
  };

  // The first ">" from `place` on. Places only grow, so each sign is looked at once.
  std::size_t BracketAfter(std::size_t place) {
    if (m_Bracket < place) m_Bracket = m_Text.find('>', place);
    return m_Bracket;
  }

  Extent ReadTag(SubEvent::Attribute& attribute, std::size_t place, std::size_t limit) {
    const std::size_t bracket = BracketAfter(place);
    if (bracket >= limit) {
      WarnOfMissingEnd("a tag", place);
      return {};
    }
    const std::string_view inside = m_Text.substr(place + 1, bracket - place - 1);
    const std::size_t blank = inside.substr(0, LONGEST_NAME).find(' ');
    const std::string_view name = inside.substr(0, std::min(blank, LONGEST_NAME));
    attribute.name = name;
    attribute.place_ = place;
    if (blank != NONE && !ReadAttributes(inside.substr(blank + 1), attribute))
      WarnOfMissingEnd("a quote in <" + attribute.name + ">", place);

    const std::size_t end = m_Ends.Find(name, place, bracket, limit);
    if (end == NONE) {
      attribute.isWithoutEnd_ = true;
      WarnOfMissingEnd("<" + attribute.name + ">", place);
      // Another "<" before the ">" shows that this one was only a sign in a line.
      const std::size_t next = inside.find('<') == NONE ? bracket + 1 : place + 1 + name.size();
      return {true, next, next, next};
    }
    attribute.text = m_Text.substr(bracket + 1, end - bracket - 1);
    return {true, bracket + 1, end, end + name.size() + 3};
  }

  Extent ReadNode(SubEvent::child& node, std::size_t place, std::size_t limit, int depth) {
    const Extent extent = ReadTag(node.Attribute_, place, limit);
    if (!extent.isTag) return extent;
    // Comes after ReadTag, as it looks at name and attributes, and before the content, so a choice
    // has a lower number than the choices inside it.
    Count(node);
    if (depth < DEEPEST && !SubEvent::child::CheckNoChildTag(node.Attribute_.name))
      ReadContent(node.childlen, &node, extent.content, extent.contentEnd, depth + 1);
    return extent;
  }

  void WarnOfMissingEnd(std::string_view what, std::size_t place) {
    if (++m_Warnings <= MOST_WARNINGS) m_Data.Warn(Format("{0} at byte {1} has no end", what, place));
  }

  void ReadContent(std::vector<std::unique_ptr<SubEvent::child>>& children, SubEvent::child* parent,
                   std::size_t place, std::size_t limit, int depth) {
    while (place < limit) {
      const std::size_t start = std::min(m_Text.find('<', place), limit);
      AddLines(children, parent, place, start);
      if (start == limit) break;
      std::unique_ptr<SubEvent::child> node = MakeNode(parent);
      const Extent extent = ReadNode(*node, start, limit, depth);
      if (!extent.isTag) break;
      children.push_back(std::move(node));
      place = extent.next;
      // Tested after adding, and a message can come along with a tag, so a node may end up with
      // two children more than this. Directly under a top-level tag no limit applies.
      if (parent && children.size() > MAX_CHILDREN) break;
    }
  }

  // Lines between two tags are a message. What stands on a tag's own line belongs to it only when another
  // line follows.
  void AddLines(std::vector<std::unique_ptr<SubEvent::child>>& children, SubEvent::child* parent,
                std::size_t start, std::size_t end) {
    std::string_view lines = m_Text.substr(start, end - start);
    const std::size_t lineEnd = lines.find(LINE_END);
    // A gap without a line end, or of blanks alone, makes no message. From "\r\nHello\r\n" the
    // empty first line goes and "Hello\r\n" stays; in " x\r\ny" the first line has text, so
    // everything is kept.
    if (lineEnd == NONE || lines.find_first_not_of(" \t\r\n") == NONE) return;
    if (lines.substr(0, lineEnd).find_first_not_of(" \t") == NONE)
      lines.remove_prefix(lineEnd + LINE_END.size());
    std::unique_ptr<SubEvent::child> node = MakeNode(parent);
    node->Attribute_.name = "メッセージ";
    node->Attribute_.text = lines;
    node->Attribute_.place_ = end - lines.size();
    children.push_back(std::move(node));
  }

  std::unique_ptr<SubEvent::child> MakeNode(SubEvent::child* parent) const {
    auto node = std::make_unique<SubEvent::child>();
    // A plain pointer is enough: nodes live on the heap, and when a list grows only the owning
    // pointers move. scene_ and walk_scene_ must be set in m_Data by now, as nodes get copies of
    // them.
    node->parentChild = parent;
    node->scene_ = m_Data.scene_;
    node->walk_scene_ = m_Data.walk_scene_;
    node->storyData_ = &m_Data;
    return node;
  }

  // The server knows choices and rises of trust by these numbers.
  void Count(SubEvent::child& node) {
    const SubEvent::Attribute& attribute = node.Attribute_;
    // Choices count only without attributes, rises of trust only with some. The two are numbered
    // separately, and 0 is left for a node without a number.
    const bool isPlain = attribute.argment_.IsEmpty();
    if (isPlain && IsOneOf(attribute.name, {"選択肢実行", "スキップ不可選択肢実行"}))
      node.blockID_ = ++m_Counts.choices;
    else if (!isPlain && attribute.name == "親密度上昇")
      node.blockID_ = ++m_Counts.trustRises;
  }

  SubEvent::StoryData& m_Data;
  std::string_view m_Text;
  TagEnds m_Ends;
  std::size_t m_Bracket;
  BlockCounts m_Counts;
  int m_Warnings = 0;
};

}  // namespace

void ParseStory(SubEvent::StoryData& data, std::string_view text) {
  Reader(data, text).ReadBlocks();
}

void SubEvent::child::tag_segment(std::string_view text, std::size_t& text_index, BlockCounts& counts) {
  text_index = Reader(*storyData_, text).ReadFirstTag(*this, counts);
}

// Reads a single tag in whatever signs it is given: with "[" and "]", "[a b='1']c[/a]" gives the
// name "a", the argument b with 1, and the text "c". Without a whole opening tag all three results
// become empty.
void SubEvent::DivisionTagText(std::string_view tag_text, std::string& name,
                               engine::OrderedMap<std::string, std::string>& argment, std::string& text,
                               std::string_view st_siege, std::string_view ed_siege) {
  Attribute element;
  const std::size_t open = tag_text.find(st_siege);
  const std::size_t close = open == NONE ? NONE : tag_text.find(ed_siege, open + st_siege.size());
  if (close != NONE) {
    const std::string_view head = tag_text.substr(0, close).substr(open + st_siege.size());
    const std::size_t blank = head.find(' ');
    element.name = head.substr(0, blank);
    if (blank != NONE) ReadAttributes(head.substr(blank + 1), element);
    const std::string_view rest = tag_text.substr(close + ed_siege.size());
    // The first closing tag of any name ends the text, so tags inside are not matched up; without
    // one the text goes to the end.
    element.text = rest.substr(0, rest.find(std::string(st_siege) + "/"));
  }
  // Moved out last, so `tag_text` may point into one of the strings that are replaced here.
  name = std::move(element.name);
  argment = std::move(element.argment_);
  text = std::move(element.text);
}

bool SubEvent::StoryData::IsRun(const Tag& tag) const {
  const std::string* name = tag.Attribute_.Find("名前");
  return tag.Attribute_.name != "サブイベント" || (name && *name == eventName_);
}
bool SubEvent::StoryData::HasBlock() const {
  return std::ranges::any_of(tags_, [this](const auto& tag) { return IsRun(*tag); });
}

void SubEvent::StoryData::Warn(std::string_view mistake) const {
  LogWarning("{0}, {1}: {2}", fileName_, eventName_, mistake);
}

// The content of these is kept in Attribute_.text alone: tags in it become no nodes, and missing
// ends in it are not warned of while the tree is read.
bool SubEvent::child::CheckNoChildTag(std::string_view name) {
  return IsOneOf(name, {"調査", "浮動", "ボックス", "吹き出し", "ヘルプ", "チュートリアル", "不可視",
                        "メッセージ", "音声収録時", "音声引用", "ＣＯＮセリフ表示", "ＣＯＮ音声引用",
                        "ＣＯＮボックス", "ＭＣ吹き出し", "用語", "強調"});
}

bool SubEvent::child::CheckOutputScript() const {
  // The nearest of the two marks wins, so an inner one overrides those around it. The top-level
  // tag is not asked, as parentChild is null directly below it.
  for (const child* node = this; node; node = node->parentChild) {
    if (node->Attribute_.name == "台本出力") return true;
    if (node->Attribute_.name == "非台本出力") return false;
  }
  return false;
}

bool SubEvent::child::CheckCreateVoiceID() const {
  for (const child* node = this; node; node = node->parentChild)
    if (node->Attribute_.name == "非音声番号出力") return false;
  return true;
}

// --- Copies ---

SubEvent::child::child(StoryData& owner, const child& other)
    : Attribute_(other.Attribute_),
      scene_(owner.scene_),
      walk_scene_(owner.walk_scene_),
      storyData_(&owner),
      isWorkEnd_(other.isWorkEnd_),
      blockID_(other.blockID_),
      selectID_(other.selectID_),
      resultFlag_(other.resultFlag_),
      searchedTo_(other.searchedTo_) {
  childlen.reserve(other.childlen.size());
  for (const std::unique_ptr<child>& node : other.childlen) {
    childlen.push_back(std::make_unique<child>(owner, *node));
    // The constructor leaves parentChild null, which is right only directly under a top-level tag;
    // every deeper copy must be tied to its new parent.
    childlen.back()->parentChild = this;
  }
}

SubEvent::Tag::Tag(StoryData& owner, const Tag& other)
    : Attribute_(other.Attribute_), searchedTo_(other.searchedTo_) {
  child_.reserve(other.child_.size());
  for (const std::unique_ptr<child>& node : other.child_)
    child_.push_back(std::make_unique<child>(owner, *node));
}

SubEvent::StoryData::StoryData(std::string fileName, std::string eventName, Arguments args, bool isDebug,
                               bool isSimpleTest, bool isBlackBase)
    : fileName_(std::move(fileName)),
      eventName_(std::move(eventName)),
      argsment_(std::move(args)),
      isDebugFlag_(isDebug),
      isSimpleTestFlag_(isSimpleTest),
      isBlackBaseFlag_(isBlackBase) {}

SubEvent::StoryData::StoryData(const StoryData& other)
    : scene_(other.scene_),
      walk_scene_(other.walk_scene_),
      fileName_(other.fileName_),
      eventName_(other.eventName_),
      argsment_(other.argsment_),
      isLoadedFlag_(other.isLoadedFlag_),
      isFinFlag_(other.isFinFlag_),
      isDebugFlag_(other.isDebugFlag_),
      isSimpleTestFlag_(other.isSimpleTestFlag_),
      isBlackBaseFlag_(other.isBlackBaseFlag_),
      isSubEventJumpFlag_(other.isSubEventJumpFlag_),
      callStoryData_(other.callStoryData_) {
  // The nodes take scene_ and walk_scene_ from this object, where both are set by now. tagIdx_,
  // setNewFaceFlag_ and callDepth_ are not in the list above and begin at their defaults, as would
  // a new member that is not added there. callStoryData_ is shared, not copied.
  tags_.reserve(other.tags_.size());
  for (const std::unique_ptr<Tag>& tag : other.tags_) tags_.push_back(std::make_unique<Tag>(*this, *tag));
}

}  // namespace game
