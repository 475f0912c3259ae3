/*
 * Answers whether a feature is still closed, from the player's step, the cleared stages or a
 * release date. SetPlayer hands over two callbacks, which are asked anew at each check, so no
 * progress is copied here. One step list feeds both the named constants and the sorted table that
 * NextStep searches.
 */
#include "game/player/Tutorial.h"

#include <algorithm>

#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/util/Release.h"

namespace game::Tutorial {
namespace {

constexpr NamedStep STEPS[] = {
#define STEP(name, number) {#name, number},
#include "game/player/TutorialSteps.inc"
#undef STEP
};
// NextStep searches by halves, so a step listed out of order has to stop the build.
static_assert(std::ranges::is_sorted(STEPS, {}, &NamedStep::step));

// Free practice and posters share their day.
constexpr int FREE_PRACTICE_AND_POSTERS = 20230522;

Callable<int()> player_step;
Callable<bool(int)> is_clear;

bool IsBeforeRelease(int implementation_id) {
  const std::optional<Date> date = ReleaseDate(implementation_id);
  // A release without a known date counts as still to come.
  return !date || !IsReleased(date);
}

}  // namespace

void SetPlayer(Callable<int()> step, Callable<bool(int)> is_clear_stage) {
  player_step = std::move(step);
  is_clear = std::move(is_clear_stage);
}

std::span<const NamedStep> Steps() {
  return STEPS;
}

int NextStep(int step) {
  const auto next = std::ranges::upper_bound(STEPS, step, {}, &NamedStep::step);
  return next == std::end(STEPS) ? Step::END : next->step;
}

int HowTo::ITEM_GACHA() {
  return MasterData::Texts().first_lucky_bag();
}

bool IsBefore(int step) {
  return player_step() < step;
}

bool SealCardDetail() {
  const int step = player_step();
  return SealTransition() || (step >= Step::PRE_SKILL_ROAD && step <= Step::SKILL_ROAD_OPENED_PANEL);
}

bool SealFreePracticeByDate() {
  return IsBeforeRelease(FREE_PRACTICE_AND_POSTERS);
}
bool SealPosterByDate() {
  return IsBeforeRelease(FREE_PRACTICE_AND_POSTERS);
}

bool SealEvent() {
  return !is_clear(1);
}
bool SealHard() {
  return !is_clear(3);
}

}  // namespace game::Tutorial
