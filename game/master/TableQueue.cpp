/*
 * Fetches tables side by side but reads them strictly in order. Add sends each request at once;
 * Finish then calls Continue once a frame until the last entry has ended. Continue works on the
 * entry at m_Next and waits there for its bytes, even when later ones have arrived.
 */
#include "game/master/TableQueue.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace game {
namespace {

constexpr int ROWS_AT_ONCE = 256;

}  // namespace

void TableQueue::Add(const std::string& address, bool required, Read read) {
  if (!required && !m_Source->Has(address)) return;
  m_Entries.push_back({address, required, m_Source->Request(address), std::move(read), nullptr});
}

Step TableQueue::Finish() {
  while (!Continue()) co_await NextFrame();
}

bool TableQueue::Continue() {
  const double end = clock::RealSeconds() + SLICE_SECONDS;
  while (m_Next < m_Entries.size() && Advance(m_Entries[m_Next])) {
    if (clock::RealSeconds() >= end) break;
  }
  return m_Next == m_Entries.size();
}

bool TableQueue::Advance(Entry& entry) {
  try {
    if (!entry.reading) {
      std::string bytes;
      const assets::AssetStatus status = entry.answer(bytes);
      if (status == assets::AssetStatus::REQUESTED) return false;
      if (status == assets::AssetStatus::COMPLETE) {
        entry.reading = entry.read(std::move(bytes));
      } else if (entry.required) {
        throw std::runtime_error("it could not be fetched");
      } else {
        return EndEntry(entry);
      }
    }
    // True means go on, not done: Continue looks at the clock, then comes back to the same entry
    // for the next 256 rows.
    if (!entry.reading->Continue(ROWS_AT_ONCE)) return true;
    for (const TableFault& fault : entry.reading->Faults())
      LogWarning("{0}:{1}: {2}", entry.address, fault.line, fault.text);
    if (entry.reading->HasFailed()) throw std::runtime_error("the table cannot be read");
  } catch (const std::exception& error) {
    LogError("{0}: {1}", entry.address, error.what());
    // An exception ends only this entry; the queue goes on, and only a required table marks it as
    // failed.
    m_HasFailed = m_HasFailed || entry.required;
  }
  return EndEntry(entry);
}

bool TableQueue::EndEntry(Entry& entry) {
  entry.answer = nullptr;
  entry.reading.reset();
  ++m_Next;
  return true;
}

}  // namespace game
