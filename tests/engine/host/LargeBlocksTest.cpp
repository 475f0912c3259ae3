/*
 * Checks a heap for large blocks, first directly and then through malloc and its relatives. The
 * first test takes and returns blocks in random order, looks for overwritten content, and finally
 * asks the kernel whether any page is still in memory.
 */
#include "engine/host/LargeBlocks.h"

#include <sys/mman.h>

#include <cstring>
#include <random>

#include <gtest/gtest.h>

namespace engine {
namespace {

constexpr std::size_t ROOM = 64 << 20;

TEST(LargeBlocks, KeepTheirContentWhileNeighboursComeAndGoAndLeaveNothingBehind) {
  LargeBlocks heap(ROOM);
  char* const first = static_cast<char*>(heap.Take(1));
  ASSERT_TRUE(first);
  // One small block is enough to make a request for the whole room fail.
  EXPECT_FALSE(heap.Take(ROOM));
  heap.GiveBack(first);

  std::mt19937 random(5);
  std::string_view blocks[6];
  const auto giveBack = [&](std::string_view& block) {
    if (block.empty()) return;
    // The block at place i is filled with i + 1, so a foreign byte means that a neighbour wrote
    // into it.
    EXPECT_EQ(block.find_first_not_of(static_cast<char>(&block - blocks + 1)), block.npos);
    heap.GiveBack(const_cast<char*>(std::exchange(block, {}).data()));
  };
  for (int round = 0; round < 60; ++round) {
    // Six blocks of at most a 24th of the room fill no more than a quarter, so Take must succeed
    // even when the free space is split up.
    const std::size_t place = random() % std::size(blocks), size = 1 + random() % (ROOM / 24);
    giveBack(blocks[place]);
    void* block = heap.Take(size);
    ASSERT_TRUE(block);
    blocks[place] = {static_cast<char*>(std::memset(block, static_cast<int>(place + 1), size)), size};
  }
  for (std::string_view& block : blocks) giveBack(block);

  std::vector<unsigned char> resident(ROOM / LargeBlocks::ALIGNMENT);
  // mincore marks each page in memory and fails on an unmapped range, so the room must stay
  // mapped. The first block's address serves as its start.
  ASSERT_EQ(mincore(first, ROOM, resident.data()), 0);
  EXPECT_EQ(std::ranges::count(resident, 1), 0);
}

TEST(LargeBlocks, BehaveAsTheLibraryPromises) {
  constexpr std::size_t SIZE = 300'000;
  // Volatile pointers keep the compiler from removing the paired calls.
  void* volatile used = std::memset(std::malloc(SIZE), 7, SIZE);
  void* volatile grown = std::realloc(used, SIZE * 3);
  EXPECT_EQ(static_cast<char*>(grown)[SIZE - 1], 7);
  void* volatile zeroed = std::calloc(SIZE, 1);
  EXPECT_EQ(std::string_view(static_cast<char*>(zeroed), SIZE).find_first_not_of('\0'), std::string::npos);
  std::free(zeroed);
  std::free(grown);
}

}  // namespace
}  // namespace engine
