// Only for the sources that the build writes, one a feature: each compiles the readers of its own tables.
#pragma once

#include "game/master/TableReading.h"

namespace game {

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
