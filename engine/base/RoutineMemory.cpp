#include "engine/base/Step.h"

namespace engine::detail {
namespace {

// Small frames come and go by the thousand; each size keeps its own list of free ones. The address sanitizer
// sees their misuse only without.
#if defined(__SANITIZE_ADDRESS__) || (defined(__has_feature) && __has_feature(address_sanitizer))
constexpr bool KEEPS_FRAMES = false;
#else
constexpr bool KEEPS_FRAMES = true;
#endif
constexpr std::size_t STEP_OF_SIZE = 64, SIZES = 32;
struct FreeFrame {
  FreeFrame* next;
};
FreeFrame* freeFrames[SIZES];

// Frames lie side by side, each from the begin of a line of the cache.
void* NewFrame(std::size_t size) {
  constexpr std::size_t CHUNK = 64 * 1024;
  static std::byte* chunk = nullptr;
  static std::size_t left = 0;
  if (left < size) {
    chunk = static_cast<std::byte*>(::operator new(CHUNK, std::align_val_t(STEP_OF_SIZE)));
    left = CHUNK;
  }
  left -= size;
  return std::exchange(chunk, chunk + size);
}

}  // namespace

void* RoutineLevel::operator new(std::size_t size) {
  const std::size_t place = (size + STEP_OF_SIZE - 1) / STEP_OF_SIZE;
  if (!KEEPS_FRAMES || place >= SIZES) return ::operator new(size);
  if (FreeFrame* frame = freeFrames[place]) {
    freeFrames[place] = frame->next;
    return frame;
  }
  return NewFrame(place * STEP_OF_SIZE);
}

void RoutineLevel::operator delete(void* memory, std::size_t size) {
  const std::size_t place = (size + STEP_OF_SIZE - 1) / STEP_OF_SIZE;
  if (!KEEPS_FRAMES || place >= SIZES) return ::operator delete(memory);
  freeFrames[place] = new (memory) FreeFrame{freeFrames[place]};
}

}  // namespace engine::detail
