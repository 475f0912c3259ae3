// The reader of every master table: lines of fields parted by commas, without quotes. The first line names
// the columns, "ξ" stands for a comma inside a field, and lines that begin with "//" are notes. What is
// missing reads as an empty text or 0.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/OrderedMap.h"

namespace game {

class CsvLeader {
 public:
  static CsvLeader Create(std::string text);  // UTF-8

  int Count() const { return static_cast<int>(m_Rows.size()); }  // rows are numbered from 0
  std::string GetString(int row, std::string_view key) const;
  int GetInt(int row, std::string_view key) const;
  std::int64_t GetLong(int row, std::string_view key) const;
  std::uint32_t GetUInt(int row, std::string_view key) const;
  float GetFloat(int row, std::string_view key) const;
  bool GetBool(int row, std::string_view key) const;  // any number but 0
  bool IsExist(int row, std::string_view key) const;  // the field is there and not empty
  bool Contains(std::string_view key) const { return ColumnOf(key) >= 0; }
  int LineWi(int row) const;  // the number of fields
  const std::vector<std::string>& GetKeys() const { return m_Keys; }

  // For whole tables at once: find each column once, then read its raw fields. Of columns with the same name
  // the first one counts; -1 when there is none.
  int ColumnOf(std::string_view key) const;
  std::string_view Field(int row, int column) const;  // lives as long as the table; "ξ" still in place
  static std::string Plain(std::string_view field);   // with its commas back
  int LineOf(int row) const;                          // in the file, counted from 1, for messages

 private:
  struct Row {
    std::uint32_t first;  // of its fields in m_Ends
    std::uint32_t start;  // of its text
    std::uint32_t line;
  };

  void ReadLines();

  std::string m_Text;
  std::vector<Row> m_Rows;
  std::vector<std::uint32_t> m_Ends;  // of each field
  std::vector<std::string> m_Keys;
  std::unordered_map<std::string, int, engine::TextHash, std::equal_to<>> m_Columns;
};

}  // namespace game
