/*
 * Checks unpacking in the background and the queues that run functions on other threads. The tests
 * hand over work and poll for its end through Comes, since the moment of completion is not fixed.
 */
#include "game/util/Threads.h"

#include <chrono>

namespace game {
namespace {

// A stored file "a" with the text "x".
const std::string ARCHIVE("PK\3\4\x14\0\0\0\0\0\0\0\0\0\x83\x16\xDC\x8C\1\0\0\0\1\0\0\0\1\0\0\0ax", 32);

// Polls about once a millisecond, up to 2000 times, so a worker that hangs fails the test instead
// of blocking it.
template <class Test>
bool Comes(Test test) {
  for (int i = 0; i < 2000 && !test(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  return test();
}

TEST(Threads, ArchivesUnpackInTheBackground) {
  UtillThread1 archives;
  EXPECT_EQ(archives.complete("sound"), UtillThread1::MISSING);
  archives.ProcThreadPool(ARCHIVE, "sound");
  ASSERT_TRUE(Comes([&] { return archives.complete("sound") == UtillThread1::UNPACKED; }));
  // A damaged archive does not displace one already unpacked under the same name; only a new name
  // ends up as FAILED.
  archives.ZipUnZip("PK\3\4 cut off", "sound");
  EXPECT_EQ(archives.GetFileByte("sound", "a"), "x");
  archives.ZipUnZip("PK\3\4 cut off", "broken");
  EXPECT_EQ(archives.complete("broken"), UtillThread1::FAILED);
  EXPECT_FALSE(archives.GetFileByte("broken", "a"));
}

TEST(Threads, QueuesOutliveAMethodThatThrows) {
  std::string order;
  UtillThread2 queue;
  queue.AddFunc([&] { order += "1"; });
  queue.AddFunc([] { throw std::runtime_error("thrown on purpose"); });
  queue.OnStart();
  queue.AddFunc([&] { order += "2"; });
  queue.End();
  ASSERT_TRUE(Comes([&] { return queue.IsEnd(); }));
  EXPECT_EQ(order, "12");

  // The counter is atomic because the functions run off the test's thread. It is declared before
  // the queue so that it outlives it.
  std::atomic<int> ran = 0;
  UtillThread5 side;
  for (int i = 0; i < 3; ++i) {
    side.AddFunc([&] {
      if (++ran == 2) throw 5;
      return std::string();
    });
  }
  side.StartProc();
  ASSERT_TRUE(Comes([&] { return side.IsEnd(); }));
  EXPECT_EQ(ran, 3);
}

}  // namespace
}  // namespace game
