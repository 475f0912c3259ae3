// Reads the whole sample world and names file and line of each mistake, so that authors find them before
// players do. Run from the project's folder.
#include <cstdio>

#include "game/master/MasterData.h"
#include "game/util/Util.h"
#include "sample/check/Tables.h"
#include "sample/check/TextKeys.h"

int main() {
  sample::Report report;
  // For the game a number that cannot be read is only a line in the log.
  game::Util::SetLogger([&](engine::LogLevel, std::string_view line) { report.AddHere(line); });
  game::MasterData::CreateInstance();

  sample::TableCheck tables(report);
  tables.Columns();
  tables.References("sample/check/references.csv");
  sample::CheckTextKeys(report);

  for (const std::string& line : report.Lines()) std::puts(line.c_str());
  std::printf("%zu mistakes\n", report.Lines().size());
  return report.Lines().empty() ? 0 : 1;
}
