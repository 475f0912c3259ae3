// Reads the whole sample world and names file and line of each mistake, so that authors find them before
// players do. Run from the project's folder.
#include <cstdio>

#include "engine/base/Log.h"
#include "game/master/MasterData.h"
#include "sample/check/Tables.h"
#include "sample/check/TextKeys.h"

int main() {
  sample::Report report;
  // A number that is none is only a line in the log: here it counts.
  engine::ListenToLog([&](engine::LogLevel level, std::string_view line) {
    if (level >= engine::LogLevel::WARNING) report.Add("log", 0, "{0}", line);
  });
  game::MasterData::CreateInstance();

  sample::TableCheck tables(report);
  tables.Columns();
  tables.References("sample/check/references.csv");
  sample::CheckTextKeys(report);

  for (const std::string& line : report.Lines()) std::puts(line.c_str());
  std::printf("%zu mistakes\n", report.Lines().size());
  return report.Lines().empty() ? 0 : 1;
}
