/*
 * Indexes a whole table once and cuts its fields out on request. Create brings the text to its
 * final form, then ReadLines notes where each field ends and which fields belong to each row. The
 * getters find the column by name, take a view of the field and parse it. The index holds offsets
 * into m_Text, not pointers, so it stays valid when the table is moved.
 */
#include "game/util/CsvLeader.h"

#include "game/util/ByteSearch.h"
#include "game/util/Texts.h"
#include "game/util/Util.h"

namespace game {
namespace {

constexpr std::string_view BYTE_ORDER_MARK = "\uFEFF";

}  // namespace

CsvLeader CsvLeader::Create(std::string text) {
  CsvLeader table;
  // Offsets are kept in 32 bits, so a text of 4 GiB or more is refused like an empty one, and the
  // table stays without rows.
  if (text.empty() || text.size() >= std::size_t{1} << 32) {
    Util::Err("■CsvLeader#Create ERROR : data is empty");
    return table;
  }
  // Without a copy if possible: tables are large, and fresh memory is what costs the time.
  if (SoundLength(text) < text.size()) text = Util::BytesToUTF8(text);
  if (text.starts_with(BYTE_ORDER_MARK)) text = ReplaceAll(std::move(text), BYTE_ORDER_MARK, "");
  if (text.find('\r') != std::string::npos) std::erase(text, '\r');
  table.m_Text = std::move(text);
  // Has to come last, since any later change to m_Text would shift the offsets.
  table.ReadLines();
  return table;
}

void CsvLeader::ReadLines() {
  const std::string_view all = m_Text;
  m_Keys = Split(all.substr(0, all.find('\n')), ",");
  for (std::size_t i = 0; i < m_Keys.size(); ++i) m_Columns.emplace(m_Keys[i], static_cast<int>(i));

  const auto marks_at = [&](std::size_t place) {
    const std::uint64_t eight = detail::EightBytes(all, place);
    return detail::MarkSign(eight, ',') | detail::MarkSign(eight, '\n');
  };
  std::size_t fields = 0;
  // Counts the marks beforehand so that the vectors need not grow; the extra place is for a last
  // field without a line break.
  for (std::size_t place = 0; place < all.size(); place += 8) fields += std::popcount(marks_at(place));
  m_Ends.reserve(fields + 1);
  m_Rows.reserve(fields / m_Keys.size() + 1);

  std::uint32_t line = 1;
  Row row{0, 0, line};
  const auto end_line = [&](std::size_t end) {
    const std::string_view whole = all.substr(row.start, end - row.start);
    if (line == 1 || whole.empty() || whole.starts_with("//")) {
      // Commas of a skipped line have already added ends. Cutting back to the row's first field
      // keeps them out of the row before.
      m_Ends.resize(row.first);
    } else {
      m_Ends.push_back(static_cast<std::uint32_t>(end));
      m_Rows.push_back(row);
    }
    row = {static_cast<std::uint32_t>(m_Ends.size()), static_cast<std::uint32_t>(end + 1), ++line};
  };
  for (std::size_t place = 0; place < all.size(); place += 8) {
    // Clears the lowest mark at each turn until the eight bytes have none left.
    for (std::uint64_t marks = marks_at(place); marks != 0; marks &= marks - 1) {
      const std::size_t found = place + detail::FirstMark(marks);
      if (all[found] == ',') {
        m_Ends.push_back(static_cast<std::uint32_t>(found));
      } else {
        end_line(found);
      }
    }
  }
  // Closes a last line that has no line break.
  if (row.start < all.size()) end_line(all.size());
}

int CsvLeader::ColumnOf(std::string_view key) const {
  const auto place = m_Columns.find(key);
  return place == m_Columns.end() ? -1 : place->second;
}

int CsvLeader::LineWi(int row) const {
  if (row < 0 || row >= Count()) return 0;
  // A row's fields reach up to the first of the next row, or to the end of m_Ends for the last.
  const std::size_t end = row + 1 < Count() ? m_Rows[row + 1].first : m_Ends.size();
  return static_cast<int>(end - m_Rows[row].first);
}

int CsvLeader::LineOf(int row) const {
  return row < 0 || row >= Count() ? 0 : static_cast<int>(m_Rows[row].line);
}

std::string_view CsvLeader::Field(int row, int column) const {
  if (column < 0 || column >= LineWi(row)) return {};
  const std::size_t field = m_Rows[row].first + column;
  // A field starts one past the end before it. In "id,n\n7,ab\n" row 0 starts at 5 with ends 6 and
  // 9, so column 1 is the two bytes from 7, "ab".
  const std::size_t start = column == 0 ? m_Rows[row].start : m_Ends[field - 1] + 1;
  return std::string_view(m_Text).substr(start, m_Ends[field] - start);
}

std::string CsvLeader::Plain(std::string_view field) {
  return ReplaceAll(std::string(field), "ξ", ",");
}

std::string CsvLeader::GetString(int row, std::string_view key) const {
  return Plain(Field(row, ColumnOf(key)));
}
int CsvLeader::GetInt(int row, std::string_view key) const {
  return Util::ParseInt(Field(row, ColumnOf(key)));
}
std::int64_t CsvLeader::GetLong(int row, std::string_view key) const {
  return Util::ParseLong(Field(row, ColumnOf(key)));
}
std::uint32_t CsvLeader::GetUInt(int row, std::string_view key) const {
  return Util::ParseUInt(Field(row, ColumnOf(key)));
}
float CsvLeader::GetFloat(int row, std::string_view key) const {
  return Util::ParseFloat(Field(row, ColumnOf(key)));
}
bool CsvLeader::GetBool(int row, std::string_view key) const {
  return GetInt(row, key) != 0;
}
bool CsvLeader::IsExist(int row, std::string_view key) const {
  return !Field(row, ColumnOf(key)).empty();
}

}  // namespace game
