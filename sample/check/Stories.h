// Checks of scripts: tags without an end, commands that the game does not have, words that no table knows,
// blocks that are called but missing, and text that would never be shown.
#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "game/story/script/StoryTree.h"
#include "sample/check/Report.h"
#include "sample/check/StoryFile.h"
#include "sample/check/Tables.h"

namespace sample {

class StoryCheck {
 public:
  // `list` says what each command takes. The master tables have been read before.
  StoryCheck(Report& report, TableCheck& tables, const std::string& list);

  std::vector<StoryFile> Folder(const std::string& folder);  // the scripts that it has read

 private:
  using Node = game::SubEvent::child;

  struct Command {
    std::string text;                               // what its text is
    std::map<std::string, std::string> attributes;  // the same for each
    int line = 0;                                   // in the list
  };

  StoryFile Read(const std::string& path);
  void CheckFile(const StoryFile& file);
  void CheckNode(const StoryFile& file, const Node& node);
  bool Fits(const std::string& value, const std::string& takes);
  void CheckValue(const StoryFile& file, const Node& node, const std::string& attribute,
                  const std::string& value, const std::string& takes);
  void CheckExpression(const StoryFile& file, const Node& node, std::string_view text);
  void CheckComparison(const StoryFile& file, const Node& node);
  void CheckLines(const StoryFile& file, const Node& node);
  void CheckRoom(const StoryFile& file, const Node& node);
  void CheckMarks(const StoryFile& file, const Node& node);
  void AddWithoutEnd(const StoryFile& file, const game::SubEvent::Attribute& attribute);
  template <class... Arguments>
  void Add(const StoryFile& file, std::size_t place, std::string_view pattern, const Arguments&... arguments);

  Report& m_Report;
  TableCheck& m_Tables;
  std::string m_List;
  std::map<std::string, Command, std::less<>> m_Commands;
  std::map<std::string, std::vector<std::string>> m_Lists;  // of what fits, by their names
  std::set<std::string, std::less<>> m_Blocks;              // of all files
  std::set<std::string, std::less<>> m_Given;               // what conditions may name, of all files
  std::set<std::string> m_Unknown;                          // words that have been told
};

}  // namespace sample
