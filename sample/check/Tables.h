// Checks of the master tables: that every file is there with all columns that the game reads, and that every
// id that one table names exists in the other (references.csv).
#pragma once

#include <map>
#include <set>
#include <string>

#include "game/util/CsvLeader.h"
#include "sample/check/Report.h"

namespace sample {

class TableCheck {
 public:
  explicit TableCheck(Report& report) : m_Report(report) {}

  void Columns();
  void References(const std::string& list);

 private:
  const game::CsvLeader& Table(const std::string& address);
  const std::set<std::string, std::less<>>& Values(const std::string& address, const std::string& column);

  Report& m_Report;
  std::map<std::string, game::CsvLeader> m_Tables;
  std::map<std::string, std::set<std::string, std::less<>>> m_Values;
};

}  // namespace sample
