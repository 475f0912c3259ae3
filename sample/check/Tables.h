// Checks of the master tables: that every file is there with all columns that the game reads, that every id
// and every file that one of them names exists (references.csv), that panels of skill roads give what they
// can, and that draws know how rare their cards are.
#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "game/util/CsvLeader.h"
#include "sample/check/Report.h"

namespace sample {

class TableCheck {
 public:
  explicit TableCheck(Report& report) : m_Report(report) {}

  bool Columns();  // false when a table cannot be used at all
  void References(const std::string& list);
  void SkillRoads();
  void Draws();
  void EventDrinks();

  using Ids = std::set<std::string, std::less<>>;
  const Ids& IdsOf(const std::string& address,
                   const std::string& column);  // empty when there is no such column

 private:
  struct Reference {
    std::string names, by;
    std::string condition, value;  // a column, and what it must hold
    std::int64_t plus = 0;
  };

  const game::CsvLeader& Table(const std::string& address);
  template <class Reading>
  void Read(const std::string& file, const std::string& text, Reading& reading);
  void Check(const std::string& address, const std::string& column, const Reference& reference);

  Report& m_Report;
  std::map<std::string, game::CsvLeader> m_Tables;
  std::map<std::string, Ids> m_Ids;
  Ids m_Missing;  // told once
};

}  // namespace sample
