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

// Reads the table that such a pointer is for. TableReader.h has the body, which takes a second to compile for
// each table.
template <class Table>
std::unique_ptr<TableReading> ReadInto(std::shared_ptr<Table>& place, std::string bytes);

}  // namespace game
