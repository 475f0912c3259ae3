/*
 * Tests the skeleton player without a scene: motions on tracks, their events and completions,
 * queues, fades, and the reading of its XML. A motion is put on a track with Set or Queue, which
 * return an entry; Advance moves the time and calls the entry's handlers on the way. Note attaches
 * handlers that write into m_Told, so the order of events can be compared as one string. The last
 * tests check the faults of broken files and play damaged ones.
 */
#include "engine/skeleton/Skeleton.h"

#include <gtest/gtest.h>

#include "tests/engine/Damage.h"

namespace engine {
namespace {

// The lengths matter to the tests: wave and nod last 1 second, range lasts 2, and still has keys
// only at 0 and so no length. The slot hat starts with an alpha of 0, which shows whether a motion
// has written its colour.
constexpr const char* FIGURE = R"(<skeleton>
  <sheet name="skin" size="100 100"/>
  <bone name="root"><bone name="arm" at="10 0"><bone name="hand" at="5 0"/></bone><bone name="hat"/></bone>
  <slot name="arm" bone="arm"><region name="plain" sheet="skin" area="0 0 10 10"/>
    <region name="wet" sheet="skin" area="10 0 10 10"/></slot>
  <slot name="hat" bone="hat" color="#FFFFFF00"><region name="hat" sheet="skin" area="0 20 10 10"/></slot>
  <motion name="wave"><bone name="arm" turn="0 0, 1 90"/>
    <event time="0" name="first"/><event time="0.5" name="second" text="half" number="7"/><event time="1" name="third"/>
  </motion>
  <motion name="nod"><bone name="hat" at="0 0 0, 1 0 20"/></motion>
  <motion name="still"><slot name="arm" region="0 wet"/><slot name="hat" color="0 #FFFFFF"/></motion>
  <motion name="range"><bone name="hat" at="0 0 0, 2 0 20"/>
    <event time="0.5" name="loop_start"/><event time="1.5" name="loop_end"/></motion>
</skeleton>)";

class SkeletonTest : public testing::Test {
 protected:
  SkeletonTest() { m_Figure.SetData(ReadSkeleton(FIGURE, "figure")); }

  void Note(const SkeletonEntryPtr& entry) {
    // An assertion leaves only this function, so the caller goes on even if there was no entry.
    ASSERT_TRUE(entry);
    entry->SetOnEvent([this](SkeletonEntry&, const SkeletonEvent& event) { m_Told += event.name + " "; });
    entry->SetOnComplete([this](SkeletonEntry& ended) { m_Told += ended.Motion() + "! "; });
  }
  std::string Take() { return std::exchange(m_Told, {}); }
  float Turn(const char* bone) { return m_Figure.GetBone(m_Figure.FindBone(bone)).turn; }
  float Height(const char* bone) { return m_Figure.GetBone(m_Figure.FindBone(bone)).position.y; }

  Skeleton m_Figure;
  std::string m_Told;
};

TEST_F(SkeletonTest, AOneShotTellsEverythingOnceAndRestsExactlyAtItsEnd) {
  SkeletonEntryPtr wave = m_Figure.Set(0, "wave", false);
  Note(wave);
  // Advancing by 0 already tells the event at time 0, and the second call must not tell it again.
  m_Figure.Advance(0);
  m_Figure.Advance(0);
  EXPECT_EQ(Take(), "first ");
  // A step that lands exactly on the end still tells the event there, before the completion.
  m_Figure.Advance(wave->End());
  EXPECT_EQ(Take(), "second third wave! ");
  // Compared exactly, since the time is held at the end and does not run past it.
  EXPECT_EQ(wave->Time(), wave->End());
  EXPECT_EQ(Turn("arm"), 90);
  m_Figure.Advance(5);
  EXPECT_EQ(Take(), "");
  EXPECT_TRUE(wave->HasEnded());
  EXPECT_EQ(m_Figure.Current(0), wave);
  // The bones below go along.
  EXPECT_NEAR(m_Figure.BonePosition(m_Figure.FindBone("hand")).y, 5, 1e-4f);
}

TEST_F(SkeletonTest, ALoopTellsEachPassAndNeverEnds) {
  SkeletonEntryPtr wave = m_Figure.Set(0, "wave", true);
  Note(wave);
  // Two passes in one step: each tells its last event, then its completion, and the event at 0 of
  // the next pass follows in the same step.
  m_Figure.Advance(2);
  EXPECT_EQ(Take(), "first second third wave! first second third wave! first ");
  EXPECT_FALSE(wave->HasEnded());
  for (int frame = 0; frame < 299; ++frame) {
    m_Figure.Advance(1.0f / 30);
    ASSERT_FALSE(wave->HasEnded());
  }
  // The loop stood at 2 seconds and now at about 11.97, so it passed the ends at 3 to 11, which
  // are nine.
  EXPECT_EQ(std::count(m_Told.begin(), m_Told.end(), '!'), 9);  // 9.97 s
}

TEST_F(SkeletonTest, QueuedMotionsFollowWithoutLosingTime) {
  SkeletonEntryPtr wave = m_Figure.Set(0, "wave", true);
  m_Figure.Advance(0.5f);
  // Behind a loop, a queued motion waits for the end of the present pass and not for the loop to
  // stop.
  SkeletonEntryPtr nod = m_Figure.Queue(0, "nod", false);
  SkeletonEntryPtr last = m_Figure.Queue(0, "still", true);
  // The wave had 0.5 seconds left, so the other 0.25 go to nod.
  m_Figure.Advance(0.75f);
  EXPECT_TRUE(wave->HasEnded());
  EXPECT_EQ(m_Figure.Current(0), nod);
  EXPECT_NEAR(nod->Time(), 0.25f, 1e-4f);
  m_Figure.Advance(1);
  EXPECT_EQ(m_Figure.Current(0), last);

  // Behind a single picture, an ended motion and on an empty track it begins at once; an unknown one changes
  // nothing.
  nod = m_Figure.Queue(0, "nod", false);
  EXPECT_EQ(m_Figure.Current(0), nod);
  EXPECT_FALSE(m_Figure.Set(0, "fly", true));
  EXPECT_EQ(m_Figure.Current(0), nod);
  m_Figure.Advance(1);
  EXPECT_EQ(m_Figure.Queue(0, "wave", false), m_Figure.Current(0));
  EXPECT_EQ(m_Figure.Queue(2, "wave", false), m_Figure.Current(2));
}

// A jump inside a handler takes effect within the same Advance, and the remaining time goes on
// from the new place.
TEST_F(SkeletonTest, AHandlerSendsARangeBackUntilItIsLetGo) {
  int jumps = 0;
  SkeletonEntryPtr range = m_Figure.Set(0, "range", true);
  range->SetOnEvent([&](SkeletonEntry& entry, const SkeletonEvent& event) {
    m_Told += event.name + " ";
    if (event.name == "loop_end" && ++jumps <= 3) entry.JumpTo(0.5f);
  });
  // The end of the range comes at 1.5, 2.5, 3.5 and 4.5 seconds. The first three jump back to 0.5
  // without telling loop_start there again; the fourth lets go, and the last 0.1 leads to 1.6.
  m_Figure.Advance(4.6f);
  EXPECT_EQ(Take(), "loop_start loop_end loop_end loop_end loop_end ");
  EXPECT_NEAR(range->Time(), 1.6f, 1e-4f);
  SkeletonEntryPtr idle = m_Figure.Queue(0, "wave", true);
  // From 1.6 this leads to 1.9, still inside the 2 seconds of the range; the next 0.2 cross its
  // end.
  m_Figure.Advance(0.3f);
  EXPECT_EQ(m_Figure.Current(0), range);  // its tail plays out
  m_Figure.Advance(0.2f);
  EXPECT_EQ(m_Figure.Current(0), idle);
}

TEST_F(SkeletonTest, HandlersMayChangeTheirOwnTrackAndOtherFigures) {
  Skeleton other;
  other.SetData(m_Figure.GetData());
  // The handler clears the very track that is being advanced, starts another motion on it and
  // advances a second figure that shares the data.
  m_Figure.Set(0, "wave", false)->SetOnComplete([&](SkeletonEntry&) {
    m_Figure.Clear(0);
    m_Figure.Reset();
    m_Figure.Set(0, "nod", false);
    other.Set(0, "wave", false);
    other.Advance(0.5f);
  });
  // The wave ends after 1 second, and the 0.5 left over go to the motion that the handler has set.
  m_Figure.Advance(1.5f);
  EXPECT_EQ(m_Figure.Current(0)->Motion(), "nod");
  EXPECT_NEAR(m_Figure.Current(0)->Time(), 0.5f, 1e-4f);
  EXPECT_EQ(Turn("arm"), 0);
  EXPECT_NEAR(other.Current(0)->Time(), 0.5f, 1e-4f);

  // A handler that always jumps back must not hang the game.
  m_Figure.Set(0, "range", true)->SetOnEvent([&](SkeletonEntry& entry, const SkeletonEvent&) {
    // Every jump leaves only 0.0001 seconds before loop_start at 0.5 comes again, so 100 seconds
    // would need about a million of them.
    entry.JumpTo(0.4999f);
  });
  m_Figure.Advance(100);
}

// Only wave keys the arm and only nod keys the hat. What the new motion does not key must return
// to its resting pose, gradually in a fade and at once in a cut.
TEST_F(SkeletonTest, MotionsFadeOverAndGiveBackWhatOnlyTheOldOneMoved) {
  m_Figure.Set(0, "wave", false);
  m_Figure.Advance(1);
  SkeletonEntryPtr nod = m_Figure.Set(0, "nod", false);
  nod->SetMixSeconds(0.5f);
  m_Figure.Reset();  // as callers do after each change of motion
  m_Figure.Advance(0.25f);
  // Half of the mix of 0.5 seconds has passed, so half of the 90 degrees is left; the Reset in
  // between did not cut the fade short.
  EXPECT_NEAR(Turn("arm"), 45, 1e-3f);
  m_Figure.Advance(0.25f);
  EXPECT_EQ(Turn("arm"), 0);
  // The incoming motion runs at its own time during the fade: after 0.5 seconds it stands at half
  // of 20.
  EXPECT_NEAR(Height("hat"), 10, 1e-3f);

  m_Figure.Set(0, "wave", false);  // a hard cut
  m_Figure.Advance(0);
  EXPECT_EQ(Height("hat"), 0);

  m_Figure.Set(0, "still", false);
  m_Figure.Advance(0);
  m_Figure.Queue(0, "nod", false);  // begins at once
  // The picture "wet" was set by still alone, and the change gives it back without a further
  // Advance.
  EXPECT_EQ(m_Figure.SlotRegion(m_Figure.FindSlot("arm")), "plain");
}

// Values set by hand last as long as no motion keys them: still leaves the root's scale and the
// arm's colour alone, but puts the hat's alpha back to 1.
TEST_F(SkeletonTest, AMotionWritesOnlyWhatItKeys) {
  int root = m_Figure.FindBone("root"), arm = m_Figure.FindSlot("arm"), hat = m_Figure.FindSlot("hat");
  BonePose small = m_Figure.GetBone(root);
  small.scale = Vec2(0.7f);
  m_Figure.SetBone(root, small);
  m_Figure.Set(0, "still", true);
  m_Figure.SetSlotColor(arm, {1, 1, 1, 0.5f});
  m_Figure.SetSlotColor(hat, {1, 1, 1, 0.5f});
  m_Figure.Advance(0.1f);
  EXPECT_EQ(m_Figure.GetBone(root), small);
  EXPECT_EQ(m_Figure.SlotColor(arm).a, 0.5f);
  EXPECT_EQ(m_Figure.SlotColor(hat).a, 1);
  EXPECT_EQ(m_Figure.SlotRegion(arm), "wet");
  m_Figure.Clear(0);
  m_Figure.Advance(1);
  EXPECT_EQ(m_Figure.SlotRegion(arm), "wet");  // the last pose stays
  // Clearing a track does not undo its pose; that takes a Reset.
  m_Figure.Reset();
  EXPECT_EQ(m_Figure.SlotRegion(arm), "plain");

  // A higher track has the last word; once its colours are taken out of the shared data, it has none.
  m_Figure.Set(0, "still", true);
  m_Figure.GetData()->FindMotion("still")->RemoveSlotColors(hat);
  m_Figure.Advance(0);
  // With its colour keys gone, the hat falls back to the alpha of 0 from its slot.
  EXPECT_EQ(m_Figure.SlotColor(hat).a, 0);
}

// The entry is shared and may be kept by callers after the figure is gone. It then reports that it
// has ended, and a jump does not revive it.
TEST_F(SkeletonTest, EntriesOutliveTheirFigureAsEnded) {
  SkeletonEntryPtr entry;
  {
    Skeleton brief;
    brief.SetData(m_Figure.GetData());
    entry = brief.Set(0, "wave", true);
    brief.Advance(0.2f);
    EXPECT_FALSE(entry->HasEnded());
  }
  EXPECT_TRUE(entry->HasEnded());
  entry->JumpTo(0);
  EXPECT_TRUE(entry->HasEnded());
}

TEST(SkeletonFileTest, FaultsNameTheirLine) {
  struct Case {
    const char* xml;
    const char* fault;
  };
  // The messages are compared as a whole and only the first fault counts. In the area case, 5 + 6
  // = 11 leaves a sheet 10 wide.
  const Case cases[] = {
      {"<skeleton>\n<bone name='a'/>\n<slot name='s' bone='b'/></skeleton>", "file:3: there is no bone b"},
      {"<skeleton><bone name='a'/>\n<motion name='m'><bone name='a' turn='0 0, 0 5'/></motion></skeleton>",
       "file:2: turn: \"0 5\": a key must be later than the one before it"},
      {"<skeleton><bone name='a'/>\n<motion name='m'><bone name='a' turn='0 nan'/></motion></skeleton>",
       "file:2: turn: \"0 nan\": nan is neither a number nor a way to ease"},
      {"<skeleton><sheet name='s' size='10 10'/><bone name='a'/><slot name='s' bone='a'>\n"
       "<region name='r' sheet='s' area='5 0 6 1'/></slot></skeleton>",
       "file:2: the area leaves its sheet of 10 by 10"},
      {"<skeleton><bone name='a'>\n<bone name='b'></bone>", "file:2: Start-end tags mismatch"},
      {"<animation/>", "file:1: expected <skeleton>, found <animation>"},
  };
  for (const Case& one : cases) {
    std::vector<std::string> faults = CheckSkeleton(one.xml, "file");
    ASSERT_FALSE(faults.empty()) << one.xml;
    EXPECT_EQ(faults.front(), one.fault);
  }
  // The counterpart to the cases above: a valid figure must give no fault.
  EXPECT_TRUE(CheckSkeleton(FIGURE, "file").empty());
}

// Whatever a damaged file says, reading and playing it ends.
TEST(SkeletonFileTest, DamagedFilesDoNoHarm) {
  Damage damage;
  int played = 0;
  for (int round = 0; round < 4000; ++round) {
    std::string text = damage(FIGURE);
    // Texts with faults are skipped, so only those that pass the check are read and played.
    if (!CheckSkeleton(text, "damaged").empty()) continue;
    Skeleton figure;
    figure.SetData(ReadSkeleton(text, "damaged"));
    // All motions go onto the same track, each replacing the one before, so Advance plays the last
    // of them.
    for (const SkeletonMotion& motion : figure.GetData()->motions) figure.Set(0, motion.name, true);
    figure.Advance(3);
    figure.ResetWhatKeys("still");
    ++played;
  }
  // Guards against a hollow test: if the damage left hardly a file valid, nearly nothing would
  // have been played.
  EXPECT_GT(played, 100);
}

}  // namespace
}  // namespace engine
