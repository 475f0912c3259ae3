// Sends every large allocation of the process to LargeBlocks, and all others on to the C library.
#include <dlfcn.h>
#include <malloc.h>

#include <atomic>
#include <cstdlib>
#include <cstring>

#include "engine/host/LargeBlocks.h"

// A sanitizer brings a heap of its own, and before 2.34 looking for the library's functions calls them.
#if defined(__has_feature)
#if __has_feature(address_sanitizer) || __has_feature(thread_sanitizer)
#define ENGINE_IS_SANITIZED
#endif
#endif
#if __GLIBC_MINOR__ >= 34 && !defined(ENGINE_IS_SANITIZED) && !defined(__SANITIZE_ADDRESS__)

namespace {

using engine::LargeBlocks;

constexpr std::size_t SMALLEST = 128 << 10, ROOM = std::size_t{4} << 30;

std::atomic<LargeBlocks*> heap = nullptr;  // none while the program is being loaded; never destroyed
[[maybe_unused]] const bool IS_MADE = (heap = new LargeBlocks(ROOM), true);

// Drawing takes and frees megabytes of small blocks in every frame: they are not to come fresh each time. And
// with a heap for each of fifty threads, much would lie free where nobody can use it.
constexpr int KEPT_WHEN_FREE = 16 << 20, SMALL_HEAPS = 2;
[[maybe_unused]] const bool IS_TUNED =
    mallopt(M_TRIM_THRESHOLD, KEPT_WHEN_FREE) && mallopt(M_ARENA_MAX, SMALL_HEAPS);

template <class Function>
Function* Next(Function&, const char* name) {
  return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

// All at the first call of any: later, `dlsym` may have an old message to free.
const auto& Library() {
  static const struct {
    decltype(&::malloc) malloc = Next(::malloc, "malloc");
    decltype(&::calloc) calloc = Next(::calloc, "calloc");
    decltype(&::realloc) realloc = Next(::realloc, "realloc");
    decltype(&::free) free = Next(::free, "free");
    decltype(&::posix_memalign) posix_memalign = Next(::posix_memalign, "posix_memalign");
    decltype(&::malloc_usable_size) malloc_usable_size = Next(::malloc_usable_size, "malloc_usable_size");
  } functions;
  return functions;
}

void* TakeIfLarge(std::size_t size) {
  LargeBlocks* blocks = heap;
  return size >= SMALLEST && blocks ? blocks->Take(size) : nullptr;
}

LargeBlocks* HolderOf(const void* block) {
  LargeBlocks* blocks = heap;
  return blocks && blocks->Holds(block) ? blocks : nullptr;
}

}  // namespace

extern "C" {

void* malloc(std::size_t size) noexcept {
  void* block = TakeIfLarge(size);
  return block ? block : Library().malloc(size);
}

void* calloc(std::size_t count, std::size_t each) noexcept {
  std::size_t size = 0;
  void* block = __builtin_mul_overflow(count, each, &size) ? nullptr : TakeIfLarge(size);
  return block ? std::memset(block, 0, size) : Library().calloc(count, each);
}

int posix_memalign(void** result, std::size_t alignment, std::size_t size) noexcept {
  void* block = alignment <= LargeBlocks::ALIGNMENT ? TakeIfLarge(size) : nullptr;
  if (!block) return Library().posix_memalign(result, alignment, size);
  *result = block;
  return 0;
}

void* realloc(void* block, std::size_t size) noexcept {
  LargeBlocks* holder = HolderOf(block);
  if (!holder) return Library().realloc(block, size);
  void* moved = malloc(size);
  if (!moved) return nullptr;
  std::memcpy(moved, block, std::min(size, holder->SizeOf(block)));
  holder->GiveBack(block);
  return moved;
}

void free(void* block) noexcept {
  LargeBlocks* holder = HolderOf(block);
  holder ? holder->GiveBack(block) : Library().free(block);
}

std::size_t malloc_usable_size(void* block) noexcept {
  LargeBlocks* holder = HolderOf(block);
  return holder ? holder->SizeOf(block) : Library().malloc_usable_size(block);
}

}  // extern "C"

#else

static constexpr engine::LargeBlocks* heap = nullptr;

#endif

std::size_t engine::AllocatedBytes() {
  const struct mallinfo2 library = mallinfo2();
  LargeBlocks* blocks = heap;
  return library.uordblks + library.hblkhd + (blocks ? blocks->BytesInUse() : 0);
}
