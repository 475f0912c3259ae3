// Tables that are fetched together and read one after the other, in the order in which they were added: some
// look at those before them. Reading is cut into slices, so that it never holds up a frame.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "game/master/TableReading.h"
#include "game/master/TableSource.h"

namespace game {

class TableQueue {
 public:
  static constexpr double SLICE_SECONDS = 0.012;

  explicit TableQueue(std::shared_ptr<TableSource> source) : m_Source(std::move(source)) {}

  using Read = std::function<std::unique_ptr<TableReading>(std::string bytes)>;
  // Without a required table the game cannot go on; others may stay as they were.
  void Add(const std::string& address, bool required, Read read);

  engine::Step Finish();
  bool HasFailed() const { return m_HasFailed; }

 private:
  struct Entry {
    std::string address;
    bool required;
    TableSource::Answer answer;
    Read read;
    std::unique_ptr<TableReading> reading;
  };

  bool Continue();  // true when all are done
  bool EndEntry(Entry& entry);
  bool Advance(Entry& entry);  // false when it must wait for its bytes

  std::shared_ptr<TableSource> m_Source;
  std::vector<Entry> m_Entries;
  std::size_t m_Next = 0;
  bool m_HasFailed = false;
};

}  // namespace game
