/*
 * Checks the scripts of a folder against a list of commands and the master tables, and reports
 * each mistake with its line. The constructor reads the list. Folder then reads all files before
 * it checks the first, because a script may call a block or use a value that a later file
 * supplies. CheckFile parses block by block, and CheckNode descends the tree, handing values to
 * Fits and texts to the checks for page ends, room and marks. Places are offsets into the prepared
 * text, so its preparation must not lose lines.
 */
#include "sample/check/Stories.h"

#include <algorithm>
#include <regex>

#include "engine/device/Files.h"
#include "game/master/MasterData.h"
#include "game/story/data/MStoryConstData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/script/Interpreter.h"
#include "game/util/CsvLeader.h"
#include "game/util/Kinds.h"

namespace sample {
namespace {

constexpr std::size_t NONE = std::string_view::npos;

// Comments go, but the line ends in them stay, so that every place keeps its line. One without an end would
// take all lines up to that of the next one: it is told, and goes no further than its line.
std::string WithoutComments(const std::string& text, std::vector<int>& unfinished) {
  // Everything before "read" is already copied or dropped, and each round copies what lies between
  // it and the next comment.
  std::string result;
  std::size_t read = 0;
  for (std::size_t start = text.find("<!--"); start != NONE; start = text.find("<!--", read)) {
    const std::size_t end = text.find("-->", start), lineEnd = std::min(text.find('\n', start), text.size());
    result.append(text, read, start - read);
    // A comment counts as unfinished if no end follows, or if another one opens on a later line
    // before that end. Copying goes on at the line end, which therefore stays.
    if (end == NONE || text.find("<!--", lineEnd) < end) {
      unfinished.push_back(LineOf(text, start));
      read = lineEnd;
      continue;
    }
    // A comment over three lines leaves two line ends behind.
    result.append(std::count(text.begin() + start, text.begin() + end, '\n'), '\n');
    read = end + 3;
  }
  return result.append(text, read);
}

// Needs the text as it was read, since WithoutComments takes away what is sought here.
std::vector<int> MeantSilences(std::string_view text) {
  std::vector<int> lines;
  for (std::size_t place = text.find("<!--"); place != NONE; place = text.find("<!--", place + 1))
    if (engine::TrimBlanks(text.substr(place + 4)).starts_with("安靜")) lines.push_back(LineOf(text, place));
  return lines;
}

bool IsBlank(std::string_view text) {
  return engine::TrimBlanks(text).empty();
}

// In halves of a Chinese sign, without marks. A name has three signs at the most, the heroine's full name
// six: as many as 主人公姓名() takes itself.
std::size_t WidthOf(const std::string& line) {
  // The lookahead leaves 主人公姓名() in place: only its marks go, and the words themselves stand for
  // the width of the name.
  static const std::regex VALUE(R"(\[値\](?!主人公姓名).*?\[/値\])");
  // Of a 用語 or ルビ only what follows its last ・ is counted. Other marks vanish and their content
  // stays.
  static const std::regex MARK(R"(\[(用語|ルビ)\][^\[]*・|\[[^\]]*\])");
  const std::string text = std::regex_replace(std::regex_replace(line, VALUE, "三個字"), MARK, "");
  // Each sign counts two and each ASCII sign gives one back: "好OK" is 3 signs, 6 less 2, so 4
  // halves.
  return 2 * engine::UnitCount(text) -
         std::ranges::count_if(text, [](char sign) { return (sign & 0x80) == 0; });
}

// A function or a fact about the player.
bool IsAsked(std::string_view value) {
  // A number with a decimal point passes as well, as the point alone is enough.
  return value.find_first_of("([.") != NONE;
}

// The keys of her faces and of herself hold the name, too, but are never shown.
bool SpellsHeroineOut(const std::string& text) {
  // Exchange changes a key into its value. A text that comes back unchanged is no key, so the name
  // in it would be shown as written.
  return text.find(game::MStoryConstData::DEFAULT_HEROINE_NAME()) != NONE &&
         game::SubEvent::Exchange(text) == text;
}

}  // namespace

StoryCheck::StoryCheck(Report& report, TableCheck& tables, const std::string& list)
    : m_Report(report), m_Tables(tables), m_List(list) {
  // A list that cannot be read becomes a blank line, which leaves the checker without known
  // commands.
  const game::CsvLeader lines = game::CsvLeader::Create(engine::files::Read(list).value_or("\n"));
  for (int row = 0; row < lines.Count(); ++row) {
    const std::string name = lines.GetString(row, "command");
    Command command{lines.GetString(row, "text"), {}, lines.LineOf(row)};
    // A row whose name begins with "=" is no command but a named choice. "=side" with "left|right"
    // lets other rows write "side" for what they take.
    if (name.starts_with("=")) {
      m_Lists[name.substr(1)] = engine::Split(command.text, "|");
      continue;
    }
    for (const std::string& attribute : engine::Split(lines.GetString(row, "attributes"), " ")) {
      // "a=number" takes a number, while a bare "a" takes any text.
      const std::size_t equals = std::min(attribute.find('='), attribute.size());
      const bool isFree = equals == attribute.size();
      command.attributes[attribute.substr(0, equals)] = isFree ? "text" : attribute.substr(equals + 1);
    }
    m_Commands[name] = std::move(command);
  }
}

template <class... Arguments>
void StoryCheck::Add(const StoryFile& file, std::size_t place, std::string_view pattern,
                     const Arguments&... arguments) {
  m_Report.Add(file.path, LineOf(file.text, place), pattern, arguments...);
}

void StoryCheck::AddWithoutEnd(const StoryFile& file, const game::SubEvent::Attribute& attribute) {
  // The parser marks both kinds as without an end, and the slash tells a stray closing tag from an
  // opening one.
  const bool isEnd = attribute.name.starts_with("/");
  Add(file, attribute.place_, isEnd ? "<{0}> ends nothing" : "<{0}> has no end", attribute.name);
}

std::vector<StoryFile> StoryCheck::Folder(const std::string& folder) {
  std::vector<StoryFile> files;
  for (const std::string& name : engine::files::FilesIn(folder, "*.txt"))
    files.push_back(Read(folder + "/" + name));
  if (files.empty()) m_Report.Add(folder, 0, "there are no scripts");
  // Must stay a loop of its own after the reading: m_Blocks and m_Given are complete only now.
  for (const StoryFile& file : files) CheckFile(file);
  return files;
}

StoryFile StoryCheck::Read(const std::string& path) {
  using Script = game::SubEvent;
  std::vector<int> unfinished;
  const std::string bytes = engine::files::Read(path).value_or("");
  // The length up to the first bad byte also gives the line to report.
  if (engine::SoundLength(bytes) < bytes.size())
    m_Report.Add(path, LineOf(bytes, engine::SoundLength(bytes)), "this is no UTF-8 text");
  // Line ends become single signs while the comments go, and pairs again afterwards. CheckRoom
  // splits its pages at those pairs.
  std::string text = WithoutComments(engine::ReplaceAll(bytes, "\r\n", "\n"), unfinished);
  for (const int line : unfinished) m_Report.Add(path, line, "the comment has no end");
  text = Script::ToDoExchange(Script::ExchangeVal(engine::ReplaceAll(std::move(text), "\n", "\r\n")));
  // The silences come from the untouched bytes. The blocks are still empty here and are filled at
  // the end of this method.
  StoryFile file{
      path, engine::ReplaceAll(Script::ChangeExtra(std::move(text)), "\t", ""), {}, MeantSilences(bytes)};

  // What scripts give to variables and parameters, and the names of these.
  static const std::regex GIVEN("(?:名|結果|引数[1-5])=\"([^\"]*)\"|>([^<]*)</代入>");
  // Either the first group matched, an attribute, or the second, the content of 代入. The set is
  // shared by all files, so a value given anywhere is known everywhere.
  for (std::sregex_iterator one(file.text.begin(), file.text.end(), GIVEN), end; one != end; ++one)
    m_Given.insert((*one)[1].matched ? (*one)[1] : (*one)[2]);

  Script::StoryData top;
  game::ParseStory(top, file.text);
  for (const auto& tag : top.tags_) {
    const std::string* name = tag->Attribute_.Find("名前");
    const std::size_t place = tag->Attribute_.place_;
    if (tag->Attribute_.isWithoutEnd_) AddWithoutEnd(file, tag->Attribute_);
    if (tag->Attribute_.name != "サブイベント") {
      Add(file, place, "<{0}> stands outside all blocks", tag->Attribute_.name);
    } else if (!name) {
      Add(file, place, "the block has no 名前");
    } else if (!m_Blocks.insert(*name).second) {
      Add(file, place, "there is another block {0}", *name);
    } else {
      file.blocks.push_back(*name);
    }
  }
  return file;
}

void StoryCheck::CheckFile(const StoryFile& file) {
  for (const std::string& block : file.blocks) {
    game::SubEvent::StoryData data;
    // The nodes carry this name in their storyData_, where IsWalkCommand looks it up to learn the
    // kind of the story.
    data.eventName_ = block;
    game::ParseStory(data, file.text);
    for (const auto& tag : data.tags_) {
      const std::string* name = tag->Attribute_.Find("名前");
      if (!name || *name != block) continue;
      const auto story = game::MasterData::Get()->mStorySubEventData->Get(block);
      if (!story)
        Add(file, tag->Attribute_.place_, "the table of stories does not have the block {0}", block);
      for (const auto& node : tag->child_) CheckNode(file, *node);
    }
  }
}

// What only the runner of walks knows, in a script of that kind.
static bool IsWalkCommand(const game::SubEvent::child& node) {
  const std::string& name = node.Attribute_.name;
  if (name != "ＭＣ吹き出し" && name != "ウォークサブイベントジャンプ" && name != "特別名札") return false;
  // The same names are unknown commands in a story of any other kind, or in a block that the table
  // does not list.
  const auto story = game::MasterData::Get()->mStorySubEventData->Get(node.storyData_->eventName_);
  return story && story->subEventType_ == game::StoryType::WALK;
}

void StoryCheck::CheckNode(const StoryFile& file, const Node& node) {
  const game::SubEvent::Attribute& attribute = node.Attribute_;
  const std::string& name = attribute.name;
  const std::size_t place = attribute.place_;
  if (attribute.isWithoutEnd_) AddWithoutEnd(file, attribute);

  const std::string parent = node.parentChild ? node.parentChild->Attribute_.name : "";
  const auto known = m_Commands.find(name);
  // Commands listed as "block" only hold others. They need not be known to the interpreter, and
  // their own text is not checked as a value.
  const bool isBlock = known != m_Commands.end() && known->second.text == "block";
  if (!isBlock && !name.starts_with("/") && !game::detail::FindCommand(name) && !IsWalkCommand(node)) {
    Add(file, place, "there is no command {0}", name);
  }
  if (known != m_Commands.end()) {
    const Command& command = known->second;
    if (!isBlock && !attribute.isWithoutEnd_) CheckValue(file, node, "", attribute.text, command.text);
    if (command.text == "pages" && parent != "ページ") CheckLines(file, node);
    for (const auto& [key, value] : attribute.argment_) {
      const auto takes = command.attributes.find(key);
      if (takes == command.attributes.end()) {
        // With its closing quote, the value is found before the end of the tag. If the quote is
        // missing, it turns up behind that end or not at all, and "not found" is the larger number
        // when only the quote is lacking.
        Add(file, place, "{0} has no attribute {1}", name, key);
      } else if (file.text.find(value + '"', place) > file.text.find('>', place)) {
        Add(file, place, "{0}: write {1}=\"...\" with both quotes", name, key);
      } else {
        CheckValue(file, node, key, value, takes->second);
      }
    }
  }

  // The signs of a comparison are no marks, so none of the checks below apply.
  if (name == "調査") return CheckComparison(file, node);
  if (name == "サブイベント呼び出し" || name.ends_with("サブイベントジャンプ")) {
    if (!m_Blocks.contains(attribute.text)) Add(file, place, "no script has the block {0}", attribute.text);
  }
  if ((name == "メッセージ" && parent != "ページ" && parent != "ノベル") || name == "ＭＣ吹き出し" ||
      name == "ＣＯＮセリフ表示")
    CheckRoom(file, node);
  if (node.childlen.empty()) CheckMarks(file, node);
  // What a command takes from a table, written with a point as in "table.column", is a key and not
  // shown. The heroine's name may stand in it.
  const bool isShown = known == m_Commands.end() || known->second.text.find('.') == NONE;
  if (node.childlen.empty() && isShown && SpellsHeroineOut(attribute.text))
    Add(file, file.text.find(game::MStoryConstData::DEFAULT_HEROINE_NAME(), place),
        "the player may have renamed the heroine: write <値>主人公名()</値>, and 巷子 for a lane");
  for (const auto& child : node.childlen) CheckNode(file, *child);
}

// Tries the kinds from the plain to the costly. A value may be given directly or as a key that
// Exchange resolves, and a word that is no known kind is compared as it stands.
bool StoryCheck::Fits(const std::string& value, const std::string& takes) {
  const std::string meant = game::SubEvent::Exchange(value);
  if (takes == "text" || takes == "pages" || takes == value || takes == meant) return true;
  if (takes == "shown") return meant == value;
  if (takes == "none") return IsBlank(value);
  if (takes == "number") return engine::ReadFloat(meant).has_value();
  // Accepts a number, anything some script gives to a variable or parameter, and calls or facts,
  // whose result is not known before the game runs.
  if (takes == "value") return Fits(value, "number") || m_Given.contains(value) || IsAsked(value);
  // The kind is a pattern for a path. The value is put into it, and a file must exist there.
  if (takes.find('{') != NONE) return engine::files::Size(engine::Format(takes, meant)) >= 0;
  // Each choice may itself be a kind, so "number|none" accepts a number or nothing. A choice that
  // names its own list would never end.
  if (const auto list = m_Lists.find(takes); list != m_Lists.end())
    return std::any_of(list->second.begin(), list->second.end(),
                       [&](const std::string& one) { return Fits(value, one); });
  // Split at the last point: the column stands behind it, the table before it. A kind without a
  // point that matched nothing above fits no value.
  const std::size_t point = takes.rfind('.');
  return point != NONE && m_Tables.IdsOf(takes.substr(0, point), takes.substr(point + 1)).contains(meant);
}

void StoryCheck::CheckValue(const StoryFile& file, const Node& node, const std::string& attribute,
                            const std::string& value, const std::string& takes) {
  if (Fits(value, takes)) return;
  // Only keys of tables are told once, at their first place over all files. Other wrong values are
  // told each time.
  if (takes.find('.') != NONE && !m_Unknown.insert(takes + " " + value).second)
    return;  // a hundred lines may say it
  const std::string& name = node.Attribute_.name;
  // A line end inside means that the tag ran on into the next line, so this is told instead of a
  // value many lines long.
  if (value.find('\n') != NONE)
    return Add(file, node.Attribute_.place_, "<{0}> has no end on its line", name);
  Add(file, node.Attribute_.place_, "{0} does not know \"{1}\" ({2})",
      attribute.empty() ? name : name + " " + attribute, value, takes);
}

// Stories, functions and facts that an expression names.
void StoryCheck::CheckExpression(const StoryFile& file, const Node& node, std::string_view text) {
  const std::size_t place = node.Attribute_.place_;
  // The name is all that stands before the first bracket: for "乱数(1,6)" it is 乱数. Calls further on
  // are not looked at.
  const std::size_t call = text.find('(');
  if (call != NONE && !game::IsStoryFunction(text.substr(0, call)) &&
      text.substr(0, call) != "親密度LVcap")  // on walks
    Add(file, place, "there is no function {0}", text.substr(0, call));
  for (std::string_view fact : {"シナリオ入手[", "シナリオ読了["}) {
    const std::size_t start = text.find(fact);
    if (start == NONE) continue;
    // Takes what is between the brackets. A number is accepted without a look into the table, but
    // a name has to be there.
    const std::string_view story = text.substr(start + fact.size(), text.find(']') - start - fact.size());
    const auto& stories = *game::MasterData::Get()->mStorySubEventData;
    if (!engine::ReadLong(story) && !stories.Get(story)) Add(file, place, "there is no story {0}", story);
  }
}

void StoryCheck::CheckComparison(const StoryFile& file, const Node& node) {
  // The left side is as short as possible, so the first operator splits. Those of two signs come
  // first in the pattern: "a>=3" gives "a" and "3", not "=3".
  static const std::regex COMPARISON("(.+?)(==|!=|>=|<=|>|<)(.+)");
  const std::string text = engine::ReplaceAll(node.Attribute_.text, " ", "");
  std::smatch sides;
  if (!std::regex_match(text, sides, COMPARISON))
    return Add(file, node.Attribute_.place_, "{0} compares nothing", text);
  // Functions and stories are checked on both sides. Plain values are checked only if neither side
  // asks for something, since the result could be any text.
  for (const std::string side : {sides[1], sides[3]}) {
    CheckExpression(file, node, side);
    // The player may have named the heroine like any text.
    if (!IsAsked(text)) CheckValue(file, node, "", side, "value");
  }
}

// Each page of a message ends with one of four signs. What stands behind the last one is never shown.
void StoryCheck::CheckLines(const StoryFile& file, const Node& node) {
  const std::string& text = node.Attribute_.text;
  // Ends up behind the last of the four signs, whichever it is. "好。▼再見" leaves "再見" to be told,
  // and without a sign the whole text is.
  std::size_t shown = 0;
  for (std::string_view sign : {"▼", "■", "▽", "□"}) {
    const std::size_t last = text.rfind(sign);
    if (last != NONE) shown = std::max(shown, last + sign.size());
  }
  const std::string_view rest = std::string_view(text).substr(shown);
  if (!IsBlank(rest))
    Add(file, node.Attribute_.place_, "no ▼, ■, ▽ or □ ends \"{0}\"", engine::TrimBlanks(rest));
}

// The windows of stories and of walks have two lines. Only the balloons of walks break long ones.
void StoryCheck::CheckRoom(const StoryFile& file, const Node& node) {
  bool closes = false;
  std::size_t place = node.Attribute_.place_;
  for (const game::SubEvent::MessagePage& page : game::SubEvent::SplitPages(node.Attribute_.text, closes)) {
    // Trimming first keeps the line ends around a page from counting as lines.
    const std::vector<std::string> lines = engine::Split(engine::TrimBlanks(page.text), "\r\n");
    // In halves of a sign, like WidthOf. A balloon shares 68 among its lines, so two of them have
    // 34 each, while a line elsewhere has 80 of its own.
    const std::size_t room = node.Attribute_.name == "ＭＣ吹き出し" ? 68 / lines.size() : 80;
    for (std::size_t number = 0; number < lines.size(); ++number) {
      const std::string& line = lines[number];
      // Moves on behind each line found, so that an equal line later gets its own number. One that
      // is not found keeps the place of the line before.
      if (const std::size_t start = file.text.find(line, place); start != NONE) place = start + line.size();
      // Only the third line is told, not the fourth as well.
      if (number == 2) Add(file, place, "the window has no room for a third line: {0}", line);
      if (WidthOf(line) > room) Add(file, place, "the line is too long for the window: {0}", line);
    }
  }
}

// Marks inside lines, which stand in square brackets by now. One without an end takes the rest of its line.
void StoryCheck::CheckMarks(const StoryFile& file, const Node& node) {
  const std::string_view text = node.Attribute_.text;
  for (std::size_t start = text.find('['); start != NONE; start = text.find('[', start + 1)) {
    // Without a closing bracket this reaches to the end of the text.
    const std::string_view inside = text.substr(start + 1, text.find(']', start) - start - 1);
    if (inside.starts_with("/")) continue;
    // Attributes follow the name after a blank and do not belong to it.
    const std::string name(inside.substr(0, inside.find(' ')));
    const std::size_t end = text.find("[/" + name + "]", start);
    const bool isReading = name == "ルビ";
    if (end == NONE) {
      Add(file, node.Attribute_.place_, "<{0}> has no end", name);
    } else if (isReading || name == "用語") {
      // Skips the content of the opening mark and its two brackets: with a start of 0 and 6 bytes
      // inside, the word begins at 8.
      const std::size_t word = start + inside.size() + 2;
      CheckValue(file, node, name, std::string(text.substr(word, end - word)),
                 isReading ? "story_csv_ruby_word.id" : "story_csv_story_dictionary_word.id");
    } else if (name == "値") {
      const std::size_t value = start + inside.size() + 2;
      CheckExpression(file, node, text.substr(value, end - value));
      // The search goes on behind the content, or the bracket of a fact such as シナリオ読了[ would be
      // taken for a mark of its own.
      start = end;
    }
  }
}

}  // namespace sample
