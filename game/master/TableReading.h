// One master table on its way from bytes to its place in the registry, whatever its class.
#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "game/util/Table.h"

namespace game {

class TableReading {
 public:
  virtual ~TableReading() = default;
  virtual bool Continue(int rows) = 0;  // true once the table stands in its place, or has failed
  virtual bool HasFailed() const { return false; }
  virtual std::vector<TableFault> Faults() const { return {}; }
};

// Anything that is read in one go.
template <class Read>
class ReadingAtOnce : public TableReading {
 public:
  explicit ReadingAtOnce(Read read) : m_Read(std::move(read)) {}
  bool Continue(int) override {
    m_Read();
    return true;
  }

 private:
  Read m_Read;
};

template <class Read>
std::unique_ptr<TableReading> ReadAtOnce(Read read) {
  return std::make_unique<ReadingAtOnce<Read>>(std::move(read));
}

template <class Table>
class ReadingRows : public TableReading {
 public:
  ReadingRows(std::shared_ptr<Table>& place, std::string bytes)
      : m_Place(place), m_Reading(std::move(bytes)) {}
  bool Continue(int rows) override {
    if (!m_Reading.Continue(rows)) return false;
    if (!HasFailed()) m_Place = m_Reading.Result();
    return true;
  }
  bool HasFailed() const override { return !m_Reading.Result(); }
  std::vector<TableFault> Faults() const override { return m_Reading.Faults(); }

 private:
  std::shared_ptr<Table>& m_Place;
  typename Table::Reading m_Reading;
};

template <class Table>
std::unique_ptr<TableReading> ReadInto(std::shared_ptr<Table>& place, std::string bytes) {
  if constexpr (requires { typename Table::Reading; }) {
    return std::make_unique<ReadingRows<Table>>(place, std::move(bytes));
  } else {
    return ReadAtOnce([&place, bytes = std::move(bytes)] { place = Table::Create(bytes); });
  }
}

}  // namespace game
