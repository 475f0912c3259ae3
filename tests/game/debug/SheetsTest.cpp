/*
 * Checks two sheets of edits that are collected locally before they are sent. TrustSheet holds a
 * level before and after for each card, PracticeSheet a standing of level and experience for each
 * chara. Both take in what the server says, change it through selections or steps, and then report
 * just what differs.
 */
#include <gtest/gtest.h>

#include "game/debug/editors/data/PracticeSheet.h"
#include "game/debug/editors/data/TrustSheet.h"

namespace game {
namespace {

using Ids = std::vector<int>;

TrustSheet FourCards() {
  TrustSheet sheet;
  sheet.Set(10, 1, true, 2, 4);
  sheet.Set(11, 1, true, 3, 3);
  sheet.Set(12, 1, false, 0, 0);
  sheet.Set(20, 2, true, 0, 5);
  return sheet;
}

// Card 10 goes 2, 3, 4 and back to 2, and one step down from 2 leads to 4. Cards 11 and 12 have no
// room and stay.
TEST(TrustSheetTest, ALevelWrapsBetweenTheOneBeforeAndTheHighest) {
  const struct {
    int card;
    std::vector<int> steps;
    int level;
  } CASES[] = {{10, {1}, 3}, {10, {1, 1, 1}, 2}, {10, {-1}, 4}, {11, {1}, 3}, {11, {-1}, 3}, {12, {1}, 0}};
  for (const auto& [card, steps, level] : CASES) {
    TrustSheet sheet = FourCards();
    for (const int step : steps) sheet.Add(card, step);
    EXPECT_EQ(sheet.Get(card).after, level) << card;
  }
}

TEST(TrustSheetTest, EditsOutlastNewsFromTheServer) {
  TrustSheet sheet = FourCards();
  sheet.RaiseToMax(1);
  EXPECT_EQ(sheet.ChangedCards(), Ids{10});
  // Card 10 was edited and keeps its 4 when new values come in; card 11 was not and follows to 5,
  // so it doesn't count as changed.
  sheet.Set(10, 1, true, 2, 9);
  sheet.Set(11, 1, true, 5, 9);
  EXPECT_EQ(sheet.ChangedCards(), Ids{10});
  EXPECT_EQ(sheet.Sum(1, &TrustSheet::Card::after), 4 + 5);
  sheet.RaiseToMax(TrustSheet::EVERYBODY);
  EXPECT_EQ(sheet.ChangedCards(), (Ids{10, 11, 20}));
}

TEST(TrustSheetTest, ResetsAreMarkedAsAWholeAndClearedAsAWhole) {
  TrustSheet sheet = FourCards();
  sheet.ToggleReset(10);
  sheet.ToggleAllResets(1);
  EXPECT_EQ(sheet.ChangedCards(), (Ids{10, 11}));
  sheet.ToggleAllResets(TrustSheet::EVERYBODY);  // a card at 0 cannot be marked, so all are
  EXPECT_EQ(sheet.ChangedCards(), Ids{});
}

using Standing = PracticeSheet::Standing;

// Groups {1}, {2, 4} and {3, 5}.
PracticeSheet FiveCharas() {
  PracticeSheet sheet;
  sheet.Add(1, {1, 0}, {10});
  sheet.Add(2, {2, 5}, {10, 20});
  sheet.Add(3, {1, 0}, {10, 30});
  sheet.Add(4, {2, 6}, {10, 20});
  sheet.Add(5, {1, 0}, {10, 30});
  return sheet;
}

Ids Selected(const PracticeSheet& sheet) {
  Ids ids;
  for (const auto& [id, chara] : sheet.Charas()) {
    if (sheet.IsSelected(id)) ids.push_back(id);
  }
  return ids;
}

// With nobody selected SelectGroup takes 2 and 4; otherwise it completes the group of the one
// selected. Chara 1 has fewer levels than they do, chara 3 as many but with other needs. A refused
// Toggle leaves the selection alone.
TEST(PracticeSheetTest, OnlyOneGroupIsSelectedAtATime) {
  PracticeSheet sheet = FiveCharas();
  sheet.SelectGroup();
  EXPECT_EQ(Selected(sheet), (Ids{2, 4}));
  EXPECT_EQ(sheet.Toggle(1), PracticeSheet::Obstacle::MAX_LEVEL);
  EXPECT_EQ(sheet.Toggle(3), PracticeSheet::Obstacle::EXP_TABLE);
  EXPECT_EQ(Selected(sheet), (Ids{2, 4}));
  sheet.SelectNone();
  sheet.Toggle(5);
  sheet.SelectGroup();
  EXPECT_EQ(Selected(sheet), (Ids{3, 5}));
}

TEST(PracticeSheetTest, ExperienceStaysBelowWhatTheLevelNeeds) {
  // Copied, because the sheet it comes from is gone after this line.
  const PracticeSheet::Chara chara = *FiveCharas().Charas().Find(2);
  // Needs of 10 and 20 make three levels. Experience ends one below the need, at 9 and 19, and the
  // last level has none.
  const std::pair<Standing, Standing> CASES[] = {
      {{-9, -1}, {1, 0}}, {{1, 19}, {1, 9}}, {{2, 100000}, {2, 19}}, {{102, 19}, {3, 0}}};
  for (const auto& [wanted, got] : CASES) EXPECT_EQ(chara.Clamped(wanted), got);
}

TEST(PracticeSheetTest, OnlyChangesAreSentAndLoweredOnesAreResetFirst) {
  PracticeSheet sheet = FiveCharas();
  sheet.SelectGroup();
  // 2 and 4 stand at different experience, so there is nothing to share and the lowest standing is
  // shown.
  EXPECT_EQ(sheet.SharedStanding(), (Standing{1, 0}));
  sheet.SetSelected({2, 5});
  EXPECT_EQ(sheet.SharedStanding(), (Standing{2, 5}));
  sheet.SelectNone();
  sheet.Toggle(1);
  sheet.SetSelected({2, 0});
  const PracticeSheet::Changes changes = sheet.GetChanges();
  // Setting {2, 5} changes nothing for chara 2 but takes chara 4 down from 6, so it is the one to
  // reset.
  EXPECT_EQ(changes.lowered, Ids{4});
  EXPECT_EQ(changes.levels.Count(), 2u);
  EXPECT_EQ(changes.levels.Get(1), 2);
  EXPECT_EQ(changes.exps.Get(4), 5);
}

}  // namespace
}  // namespace game
