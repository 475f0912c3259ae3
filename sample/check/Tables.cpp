#include "sample/check/Tables.h"

#include <algorithm>

#include "engine/assets/Resources.h"
#include "engine/base/Text.h"
#include "engine/device/Files.h"
#include "game/master/MasterData.h"
#include "game/master/TableSteps.h"
#include "sample/check/FolderTables.h"

namespace sample {
namespace {

constexpr char FOLDER[] = "sample/tables";

std::string FileOf(const std::string& address) {
  return engine::Format("{0}/{1}.csv", FOLDER, address);
}

}  // namespace

void TableCheck::Columns() {
  const FolderTables tables(FOLDER);
  game::MasterData& registry = *game::MasterData::Get();
  for (const game::TableStep& step : game::TableSteps()) {
    const bool isBuiltIn = step.batch == game::TableBatch::BUILT_IN;
    const std::string file =
        isBuiltIn ? engine::resources::FindFile(step.address, {"csv"}) : FileOf(step.address);
    const std::optional<std::string> text = isBuiltIn ? engine::files::Read(file) : tables.Read(step.address);
    if (!text) {
      m_Report.Add(isBuiltIn ? step.address : file, 0, "the table is missing");
      continue;
    }
    const auto reading = step.read(registry, *text);
    while (!reading->Continue(1 << 30)) continue;
    for (const game::TableFault& fault : reading->Faults())
      m_Report.Add(file, fault.line, "{0}", fault.text);
  }
}

const game::CsvLeader& TableCheck::Table(const std::string& address) {
  const auto place = m_Tables.find(address);
  if (place != m_Tables.end()) return place->second;
  return m_Tables
      .emplace(address, game::CsvLeader::Create(engine::files::Read(FileOf(address)).value_or("\n")))
      .first->second;
}

const std::set<std::string, std::less<>>& TableCheck::Values(const std::string& address,
                                                             const std::string& column) {
  const auto [place, isNew] = m_Values.try_emplace(address + "." + column);
  if (isNew) {
    const game::CsvLeader& table = Table(address);
    for (int row = 0; row < table.Count(); ++row) place->second.insert(table.GetString(row, column));
  }
  return place->second;
}

void TableCheck::References(const std::string& list) {
  const game::CsvLeader references = game::CsvLeader::Create(engine::files::Read(list).value_or("\n"));
  for (int row = 0; row < references.Count(); ++row) {
    const std::string address = references.GetString(row, "table");
    const game::CsvLeader& table = Table(address);
    const std::string column = references.GetString(row, "column");
    const std::string target = references.GetString(row, "names");
    const std::vector<std::string> condition = engine::Split(references.GetString(row, "when"), "=");
    const auto& known = Values(target, references.GetString(row, "by"));
    if (!table.Contains(column))
      m_Report.Add(list, references.LineOf(row), "{0} has no column {1}", FileOf(address), column);
    for (int line = 0; line < table.Count(); ++line) {
      const std::string id = table.GetString(line, column);
      if (id.empty() || id == "0" || id == "-1" || known.contains(id)) continue;
      if (condition.size() == 2 && table.GetString(line, condition[0]) != condition[1]) continue;
      m_Report.Add(FileOf(address), table.LineOf(line), "{0} {1} is not in {2}", column, id, target);
    }
  }
}

}  // namespace sample
