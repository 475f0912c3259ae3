// Reads the whole sample world and names file and line of each mistake, so that authors find them before
// players do. Run from the project's folder.
//
//   check-world          tables and scripts
//   check-world FOLDER   the scripts of that folder against the tables of the world
#include <cstdio>

#include "game/master/MasterData.h"
#include "game/util/Util.h"
#include "sample/check/Sounds.h"
#include "sample/check/Stories.h"
#include "sample/check/Tables.h"
#include "sample/check/TextKeys.h"

namespace {

int Tell(const sample::Report& report) {
  for (const std::string& line : report.Lines()) std::puts(line.c_str());
  std::printf("%zu mistakes\n", report.Lines().size());
  return report.Lines().empty() ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) {
  const std::string folder = count > 1 ? arguments[1] : "";
  sample::Report report, others;
  sample::Report& world = folder.empty() ? report : others;
  // For the game a number that cannot be read is only a line in the log.
  game::Util::ReportAllFaults(true);
  engine::SetTerminalLevel(engine::LogLevel::ERROR);  // the report has what the parser of scripts warns of
  game::Util::SetLogger([&](engine::LogLevel, std::string_view line) { world.AddHere(line); });
  game::MasterData::CreateInstance();

  sample::TableCheck tables(world);
  if (!tables.Columns()) return Tell(world);  // all that follows asks them
  tables.References("sample/check/references.csv");
  tables.SkillRoads();
  tables.Draws();
  tables.EventDrinks();
  sample::CheckTextKeys(world);
  const std::vector<sample::StoryFile> stories =
      sample::StoryCheck(report, tables, "sample/check/commands.csv")
          .Folder(folder.empty() ? "sample/stories" : folder);
  sample::SoundCheck sounds(report, stories);
  sounds.Listen();

  std::printf("music under %d of %d lines of the stories\n", sounds.LinesWithMusic(), sounds.Lines());
  return Tell(report);
}
