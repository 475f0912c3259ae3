// Master tables. A row class lists its columns once; the shapes below do the rest.
//
//   struct MItemOne {
//     int item_id = 0;
//     std::string name;
//     std::optional<Date> expire;
//     bool add_up = false;
//     static void Columns(ColumnList<MItemOne>& columns) {
//       columns("id", &MItemOne::item_id)("name", &MItemOne::name)("expire", &MItemOne::expire);
//       columns.Flag("add_up", &MItemOne::add_up);
//     }
//     void Finish();  // may be left out: what follows from the fields, once they are read
//   };
//   class MItem : public KeyedTable<MItem, MItemOne, &MItemOne::item_id> {
//    public:
//     using One = MItemOne;
//   };
//
//   Row<MItem::One> item = table->Get(1001);   // none when there is no such row
//
// A table that works something out over all its rows does so in its own Finish(), called once they are read.
// One that needs another table takes it in Link(other), which the loader calls when both are there.
//
// Rows are held as Row<T>, so a reloaded table never leaves one dangling. Tables keep the order of their
// files; a later line with the same key replaces the row at its old place.
#pragma once

#include <algorithm>
#include <array>
#include <concepts>
#include <cstddef>
#include <cstring>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Format.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"
#include "game/util/CsvLeader.h"
#include "game/util/Release.h"
#include "game/util/Util.h"

namespace game {

template <class T>
using Row = std::shared_ptr<T>;

// By the rising value of a field, or in another order such as std::greater<>(); equal ones keep their places.
template <class One, class Value, class Order = std::less<>>
std::vector<Row<One>> SortedBy(std::vector<Row<One>> rows, Value One::* field, Order = {}) {
  std::multimap<Value, Row<One>, Order> places;
  for (Row<One>& row : rows) {
    const Value value = (*row).*field;
    places.emplace(value, std::move(row));
  }
  rows.clear();
  for (auto& [value, row] : places) rows.push_back(std::move(row));
  return rows;
}

template <class Part, class T>
concept PartOf = std::derived_from<T, Part>;  // a row may share parts with others (TableParts.h)

template <class T>
class ColumnList {
 public:
  explicit ColumnList(const CsvLeader& file) : m_File(file) {}

  // Numbers read 0 where a field is missing, empty or unreadable; a bool is any number but 0. An optional
  // date is none for an empty field and for "0"; one that must be there lies in the year 2000 then.
  template <class Value, PartOf<T> Part>
  ColumnList& operator()(std::string_view column, Value Part::* field) {
    return Add(column, field, [](Value& value, std::string_view text) { Read(value, text); });
  }
  // True for a number above 0.
  template <PartOf<T> Part>
  ColumnList& Flag(std::string_view column, bool Part::* field) {
    return Add(column, field, [](bool& value, std::string_view text) { value = Util::ParseInt(text) > 0; });
  }
  // A number without which the row means nothing: any other text makes the whole table fail.
  template <PartOf<T> Part>
  ColumnList& WholeNumber(std::string_view column, int Part::* field) {
    m_WholeNumbers.emplace_back(column);
    return (*this)(column, field);
  }
  // The date of the release that the field names.
  template <PartOf<T> Part>
  ColumnList& Release(std::string_view column, std::optional<Date> Part::* field) {
    return Add(column, field, [](std::optional<Date>& value, std::string_view text) {
      value = ReleaseDate(Util::ParseInt(text));
    });
  }
  // Columns that differ only by a number, "item_{0}" from 1 on. An array takes each in its place, a list only
  // the numbers above 0.
  template <class Value, std::size_t COUNT, PartOf<T> Part>
  ColumnList& Numbered(std::string_view pattern, std::array<Value, COUNT> Part::* field) {
    for (int place = 0; place < static_cast<int>(COUNT); ++place) {
      AddPart(engine::Format(pattern, place + 1), field, place,
              [](auto& values, std::string_view text, int at) { Read(values[at], text); });
    }
    return *this;
  }
  template <PartOf<T> Part>
  ColumnList& Numbered(std::string_view pattern, std::vector<int> Part::* field, int count) {
    for (int place = 0; place < count; ++place) {
      AddPart(engine::Format(pattern, place + 1), field, place, [](auto& values, std::string_view text, int) {
        if (const int value = Util::ParseInt(text); value > 0) values.push_back(value);
      });
    }
    return *this;
  }
  // Columns that end in any number, "map_1" and "map_1001" for "map_": `read` also takes the number. One
  // written with a leading zero stands for the column without it.
  template <class Value, PartOf<T> Part, class ReadValue>
  ColumnList& AllNumbered(std::string_view start, Value Part::* field, ReadValue read) {
    for (const std::string& column : m_File.GetKeys()) {
      if (!column.starts_with(start)) continue;
      const std::optional<int> number = engine::ReadInt(std::string_view(column).substr(start.size()));
      if (number) AddPart(engine::Format("{0}{1}", start, *number), field, *number, read);
    }
    return *this;
  }
  // Any other reading: `read` takes the value and the raw text of the field, and captures nothing.
  template <class Value, PartOf<T> Part, class ReadValue>
  ColumnList& Add(std::string_view column, Value Part::* field, ReadValue) {
    return AddPart(column, field, 0,
                   [](Value& value, std::string_view text, int) { ReadValue()(value, text); });
  }

  void ReadRow(int row, T& one) const {
    for (const Column& column : m_Columns) column.read(one, m_File.Field(row, column.place), column);
  }
  const CsvLeader& File() const { return m_File; }
  const std::vector<std::string>& Missing() const { return m_Missing; }  // columns that the file lacks
  std::string FaultOf(int row) const {                                   // empty for a sound row
    for (const std::string& column : m_WholeNumbers) {
      const std::string text = m_File.GetString(row, column);
      if (!engine::ReadInt(text)) return engine::Format("no number in {0}: {1}", column, text);
    }
    return "";
  }

 private:
  struct Column {
    int place;  // of the column in the file
    int part;   // of the value in its array
    void (*read)(T&, std::string_view, const Column&);
    std::array<std::byte, sizeof(int T::*)> field;
  };

  template <class Value, class Part, class ReadPart>
  ColumnList& AddPart(std::string_view name, Value Part::* shared, int part, ReadPart) {
    Value T::* field = shared;
    const int place = m_File.ColumnOf(name);
    if (place < 0) m_Missing.emplace_back(name);
    Column column{place, part, nullptr, {}};
    static_assert(sizeof(field) == sizeof(column.field));
    std::memcpy(column.field.data(), &field, sizeof(field));
    column.read = [](T& one, std::string_view text, const Column& self) {
      Value T::* member;
      std::memcpy(&member, self.field.data(), sizeof(member));
      ReadPart()(one.*member, text, self.part);
    };
    m_Columns.push_back(column);
    return *this;
  }

  static void Read(int& value, std::string_view text) { value = Util::ParseInt(text); }
  static void Read(std::int64_t& value, std::string_view text) { value = Util::ParseLong(text); }
  static void Read(float& value, std::string_view text) { value = Util::ParseFloat(text); }
  static void Read(bool& value, std::string_view text) { value = Util::ParseInt(text) != 0; }
  static void Read(std::string& value, std::string_view text) { value = CsvLeader::Plain(text); }
  static void Read(Date& value, std::string_view text) { value = Date(text); }
  static void Read(std::optional<Date>& value, std::string_view text) { value = Date::DateOrNull(text); }

  const CsvLeader& m_File;
  std::vector<Column> m_Columns;
  std::vector<std::string> m_Missing;
  std::vector<std::string> m_WholeNumbers;
};

// What a table tells whoever checks it.
struct TableFault {
  int line;
  std::string text;
};

// The part that all shapes share: reading row after row, whole or in slices, so that a long table never holds
// up a frame.
template <class Self, class One>
class TableBase {
 public:
  static std::shared_ptr<Self> Create(std::string bytes) {
    Reading reading(std::move(bytes));
    while (!reading.Continue(1 << 30)) continue;
    return reading.Result();
  }

  class Reading {
   public:
    explicit Reading(std::string bytes)
        : m_File(CsvLeader::Create(std::move(bytes))), m_Columns(m_File), m_Table(std::make_shared<Self>()) {
      One::Columns(m_Columns);
    }
    Reading(const Reading&) = delete;
    Reading& operator=(const Reading&) = delete;

    bool Continue(int rows) {  // true when the table is complete or has failed
      if (!m_Table) return true;
      const int end = rows < m_File.Count() - m_Next ? m_Next + rows : m_File.Count();
      for (; m_Next < end; ++m_Next) {
        auto one = std::make_shared<One>();
        if (std::string fault = m_Columns.FaultOf(m_Next); !fault.empty()) return Fail(std::move(fault));
        m_Columns.ReadRow(m_Next, *one);
        if constexpr (requires { one->Finish(m_File, m_Next); }) {
          one->Finish(m_File, m_Next);
        } else if constexpr (requires { one->Finish(); }) {
          one->Finish();
        }
        if constexpr (std::is_void_v<decltype(m_Table->Put(one))>) {
          m_Table->Put(std::move(one));
        } else if (!m_Table->Put(std::move(one))) {
          return Fail("a key that an earlier line has");
        }
      }
      if (m_Next < m_File.Count()) return false;
      if constexpr (requires { m_Table->Finish(); }) {
        if (!std::exchange(m_Finished, true)) m_Table->Finish();
      }
      return true;
    }
    std::shared_ptr<Self> Result() const { return m_Table; }  // none when the table has failed
    std::vector<TableFault> Faults() const {
      std::vector<TableFault> faults = m_Faults;
      if (!m_Columns.Missing().empty())
        faults.push_back({1, "it lacks the columns " + engine::Join(m_Columns.Missing(), " ")});
      return faults;
    }

   private:
    bool Fail(std::string fault) {
      m_Faults.push_back({m_File.LineOf(m_Next), std::move(fault)});
      m_Table = nullptr;
      return true;
    }

    CsvLeader m_File;
    ColumnList<One> m_Columns;
    std::shared_ptr<Self> m_Table;
    std::vector<TableFault> m_Faults;
    int m_Next = 0;
    bool m_Finished = false;
  };
};

// One row a key.
template <class Self, class One, auto Key>
class KeyedTable : public TableBase<Self, One> {
  template <class T, class K>
  static K KeyTypeOf(K T::*);

 public:
  using KeyType = decltype(KeyTypeOf(Key));

  Row<One> Get(const KeyType& key) const { return dict.Get(key); }
  const OrderedMap<KeyType, Row<One>>& GetAll() const { return dict; }
  std::vector<Row<One>> Rows() const {
    return Where([](const One&) { return true; });
  }
  template <class Test>
  std::vector<Row<One>> Where(Test test) const {
    std::vector<Row<One>> rows;
    for (const auto& [key, row] : dict) {
      if (test(*row)) rows.push_back(row);
    }
    return rows;
  }
  template <class Test>
  std::vector<KeyType> KeysWhere(Test test) const {
    std::vector<KeyType> keys;
    for (const auto& [key, row] : dict) {
      if (test(*row)) keys.push_back(key);
    }
    return keys;
  }
  template <class Test>
  Row<One> First(Test test) const {
    for (const auto& [key, row] : dict) {
      if (test(*row)) return row;
    }
    return nullptr;
  }
  void Put(Row<One> one) {
    const KeyType key = (*one).*Key;
    if (dict.Contains(key)) Util::Warning("a key that an earlier line has");
    dict.Set(key, std::move(one));
  }

 protected:
  OrderedMap<KeyType, Row<One>> dict;
};

// One row a key, and a repeated key makes the whole table fail.
template <class Self, class One, auto Key>
class UniqueTable : public KeyedTable<Self, One, Key> {
 public:
  bool Put(Row<One> one) {
    const auto key = (*one).*Key;
    return this->dict.PutIfAbsent(key, std::move(one));
  }
};

// Many rows a key, in the order of the file.
template <class Self, class One, auto Key>
class GroupedTable : public TableBase<Self, One> {
  template <class T, class K>
  static K KeyTypeOf(K T::*);

 public:
  using KeyType = decltype(KeyTypeOf(Key));

  const std::vector<Row<One>>& GetList(const KeyType& key) const {
    static const std::vector<Row<One>> NONE;
    const std::vector<Row<One>>* rows = dict.Find(key);
    return rows ? *rows : NONE;
  }
  const OrderedMap<KeyType, std::vector<Row<One>>>& GetAll() const { return dict; }
  void Put(Row<One> one) { dict[(*one).*Key].push_back(std::move(one)); }

 protected:
  OrderedMap<KeyType, std::vector<Row<One>>> dict;
};

// One row for each pair of keys.
template <class Self, class One, auto Outer, auto Inner>
class NestedTable : public TableBase<Self, One> {
 public:
  Row<One> Get(int outer, int inner) const { return GetRows(outer).Get(inner); }
  const OrderedMap<int, Row<One>>& GetRows(int outer) const {  // by their inner key
    static const OrderedMap<int, Row<One>> NONE;
    const OrderedMap<int, Row<One>>* rows = dict.Find(outer);
    return rows ? *rows : NONE;
  }
  const OrderedMap<int, OrderedMap<int, Row<One>>>& GetAll() const { return dict; }
  void Put(Row<One> one) {
    OrderedMap<int, Row<One>>& rows = dict[(*one).*Outer];
    const int key = (*one).*Inner;
    if (rows.Contains(key)) Util::Warning("a key that an earlier line has");
    rows.Set(key, std::move(one));
  }

 protected:
  OrderedMap<int, OrderedMap<int, Row<One>>> dict;
};

// A plain list.
template <class Self, class One>
class ListTable : public TableBase<Self, One> {
 public:
  const std::vector<Row<One>>& GetAll() const { return list; }
  template <class Test>
  std::vector<Row<One>> Where(Test test) const {
    std::vector<Row<One>> rows;
    for (const Row<One>& row : list) {
      if (test(*row)) rows.push_back(row);
    }
    return rows;
  }
  template <class Test>
  Row<One> First(Test test) const {
    for (const Row<One>& row : list) {
      if (test(*row)) return row;
    }
    return nullptr;
  }
  void Put(Row<One> one) { list.push_back(std::move(one)); }

 protected:
  std::vector<Row<One>> list;
};

}  // namespace game
