/*
 * Hands out blocks from one stretch of reserved addresses and returns the memory of emptied huge
 * pages to the system. Take picks a half of the stretch by size, TakeBetween finds a gap there and
 * records it in `m_Blocks`, and the other methods work from that map under the same lock. When the
 * mapping fails, both ends stay null and Take gives null.
 */
#include "engine/host/LargeBlocks.h"

#include <sys/mman.h>

#include <algorithm>
#include <cstdint>
#include <cstdlib>

namespace engine {
namespace {

constexpr std::size_t MOST_UNUSED = 256 << 10;

std::size_t RoundedUp(std::size_t size, std::size_t step) {
  return (size + step - 1) / step * step;
}

char* PageAtOrBelow(char* place) {
  return place - reinterpret_cast<std::uintptr_t>(place) % LargeBlocks::HUGE_PAGE;
}
char* PageAtOrAbove(char* place) {
  return PageAtOrBelow(place + LargeBlocks::HUGE_PAGE - 1);
}

}  // namespace

// The extra huge page makes up for what aligning the start cuts off.
LargeBlocks::LargeBlocks(std::size_t room) : m_MappedSize(room + HUGE_PAGE) {
  m_Mapping =
      mmap(nullptr, m_MappedSize, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
  if (m_Mapping == MAP_FAILED) return;
  m_Begin = PageAtOrAbove(static_cast<char*>(m_Mapping));
  m_End = PageAtOrBelow(m_Begin + room);
  madvise(m_Begin, m_End - m_Begin, MADV_HUGEPAGE);  // a wish: small pages do, too
}

LargeBlocks::~LargeBlocks() {
  if (m_Begin) munmap(m_Mapping, m_MappedSize);
}

// Blocks that all but fill their pages, as most large pictures do, have those to themselves, in the upper
// half: among the others each would leave two pages half empty when it goes.
void* LargeBlocks::Take(std::size_t size) {
  if (size == 0 || size > static_cast<std::size_t>(m_End - m_Begin)) return nullptr;
  char* middle = PageAtOrBelow(m_Begin + (m_End - m_Begin) / 2);
  // A picture of 1920x1080 at 4 bytes has 8,294,400 bytes: four huge pages leave 94,208 unused, so
  // it goes to the upper half. A block of 3 MB would leave 1 MB and goes to the lower. A full half
  // gives null, even if the other has room.
  const std::size_t inPages = RoundedUp(size, HUGE_PAGE);
  return inPages - size <= MOST_UNUSED ? TakeBetween(middle, m_End, inPages)
                                       : TakeBetween(m_Begin, middle, RoundedUp(size, ALIGNMENT));
}

// From the narrowest gap. There are a few hundred blocks at most.
void* LargeBlocks::TakeBetween(char* from, char* to, std::size_t size) {
  const std::lock_guard lock(m_Mutex);
  char *best = nullptr, *gap = from;
  std::size_t narrowest = SIZE_MAX;
  const auto consider = [&](char* gapEnd) {
    const auto width = static_cast<std::size_t>(gapEnd - gap);
    if (width < size || width >= narrowest) return;
    best = gap;
    narrowest = width;
  };
  for (auto block = m_Blocks.lower_bound(from); block != m_Blocks.end() && block->first < to; ++block) {
    consider(block->first);
    gap = block->second;
  }
  consider(to);
  // The map's node is allocated under the lock, but it is far too small for `malloc` to send it
  // back here, where it would wait for itself.
  if (best) m_Blocks.emplace(best, best + size);
  return best;
}

void LargeBlocks::GiveBack(void* block) {
  const std::lock_guard lock(m_Mutex);
  const auto place = m_Blocks.find(static_cast<char*>(block));
  if (place == m_Blocks.end()) std::abort();  // freed twice, or never taken
  const auto [begin, end] = *place;
  char* gapBegin = place == m_Blocks.begin() ? m_Begin : std::prev(place)->second;
  const auto next = m_Blocks.erase(place);
  char* gapEnd = next == m_Blocks.end() ? m_End : next->first;
  // Only huge pages that the block touched and no neighbour reaches go back. For a block from 3 to
  // 5 MB, between one that ends at 1 and one that begins at 5, that is 2 to 4. The lock must still
  // be held, or another thread could take the gap and lose what it wrote.
  char* from = std::max(PageAtOrBelow(begin), PageAtOrAbove(gapBegin));
  char* to = std::min(PageAtOrAbove(end), PageAtOrBelow(gapEnd));
  if (from < to) madvise(from, to - from, MADV_DONTNEED);
}

std::size_t LargeBlocks::SizeOf(void* block) {
  const std::lock_guard lock(m_Mutex);
  const auto place = m_Blocks.find(static_cast<char*>(block));
  return place == m_Blocks.end() ? 0 : place->second - place->first;
}

std::size_t LargeBlocks::BytesInUse() {
  const std::lock_guard lock(m_Mutex);
  std::size_t bytes = 0;
  for (const auto& [begin, end] : m_Blocks) bytes += end - begin;
  return bytes;
}

}  // namespace engine
