// A heap for pictures, sounds, films and whatever else is large, also for those of the graphics driver.
//
// The C library either keeps such blocks when they are freed, soon a hundred megabytes, or gets each one
// fresh from the system, page by page. In a virtual machine the thousand pages of one full-screen picture
// then take a third of a frame. This heap lies in huge pages, two to such a picture, and gives back each one
// that is empty. The C library, with huge pages or without, jemalloc and mimalloc were measured over many
// changes of screen: each takes either more memory or longer frames.
//
// A child made by `fork` that goes on in this program could wait for the lock for ever; `posix_spawn` is
// safe.
#pragma once

#include <cstddef>
#include <map>
#include <mutex>

namespace engine {

class LargeBlocks {
 public:
  static constexpr std::size_t ALIGNMENT = 4096, HUGE_PAGE = 2 << 20;

  explicit LargeBlocks(std::size_t room);  // of addresses; memory is taken as it is written to
  ~LargeBlocks();

  void* Take(std::size_t size);  // null when there is no room
  void GiveBack(void* block);
  std::size_t SizeOf(void* block);
  bool Holds(const void* block) const { return block >= m_Begin && block < m_End; }
  std::size_t BytesInUse();

 private:
  void* TakeBetween(char* from, char* to, std::size_t size);

  void* m_Mapping;
  std::size_t m_MappedSize;
  char *m_Begin = nullptr, *m_End = nullptr;
  std::mutex m_Mutex;
  std::map<char*, char*> m_Blocks;  // where each begins and ends
};

// All that the program has got from `malloc` and its kin and not freed yet.
std::size_t AllocatedBytes();

}  // namespace engine
