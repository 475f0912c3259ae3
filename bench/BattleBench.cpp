/*
 * Measures battles: the frames of an attack, the command phase, the result and the finale, the
 * time to find the recommended order, and the memory that ten battles leave. FullStage opens a
 * battle that plays by itself and can hold an effect still. bench::WayIn turns drawing on and
 * starts the record of the longest frame, so its place decides which part of the way counts.
 */
#include "bench/Visits.h"
#include "engine/host/LargeBlocks.h"
#include "tests/journeys/battle/BattleVisit.h"

namespace game {
namespace {

// A strong deck that plays by itself.
class FullStage : public BattleVisit {
 protected:
  void Perform(pilot::Journey& journey, int speed) {
    UserData::Get()->config.battle_auto = true;
    UserData::Get()->config.battle_speed = speed;
    WithPlayer([](sample::Player& player) { player.lp = 99'999; });
    Open(journey, {.cards = {13000, 41000, 33000, 62000, 22000}, .critic = true});
  }
  // What is measured must stay as it is.
  void HoldAt(pilot::Journey& journey, const std::string& effect, double seconds) {
    journey.WaitForPart(effect, 120);
    journey.Wait(seconds);
    // The scene's routines would lead the battle on to its next step.
    scenes::FindAnywhere("Mypage")->Get<SubScene>()->StopRoutines();
    for (const Ref<Node>& shown : scenes::FindAnywhere("Battle/Effect3D")->Children()) {
      // Puts off the release of the effect far beyond the measured frames.
      if (const Ref<ParticleTimer> timer = shown->Get<ParticleTimer>()) timer->SetReleaseTimer(1000);
      for (const Ref<Animator>& animator : shown->GetAllBelow<Animator>()) animator->SetEnabled(false);
      for (const Ref<ParticleSystem>& particles : shown->GetAllBelow<ParticleSystem>())
        particles->SetLoops(true);
    }
  }
};

}  // namespace
}  // namespace game

// Turned and bent shapes all over the stage cost more than rectangles.
FRAME_COST(battle, game::FullStage, "rich", .cpu = 2.3) {
  GoHome(journey);
  bench::WayIn(journey);
  Perform(journey, 0);
  HoldAt(journey, "Effect3D/AttackAttr", 1.3);
}

FRAME_COST(battle_command, game::FullStage, "rich") {
  GoHome(journey);
  Open(journey, {.cards = {13000, 41000, 33000, 62000, 22000}});
  bench::WayIn(journey);
  WaitForHand(journey);
  journey.Wait(1);
}

FRAME_COST(battle_result, game::FullStage, "rich") {
  GoHome(journey);
  Perform(journey, 1);
  // The battle runs undrawn up to here, so its frames do not count toward the longest one.
  WaitForVerdict(journey);
  bench::WayIn(journey);
  journey.WaitForPart("BattleResult/UICanvas/Page1", 60);
  journey.Wait(3);
}

FRAME_COST(battle_finale, game::FullStage, "rich", .cpu = 2.6) {
  GoHome(journey);
  Perform(journey, 0);
  journey.WaitForPart("UIEffect/FinaleOpening", 180);
  bench::WayIn(journey);
  HoldAt(journey, "Effect3D/Finale", 1.2);
}

VISIT_BENCH(battle_order, "ms", 1, game::FullStage, "rich") {
  GoHome(journey);
  Open(journey, {.cards = {13000, 41000, 33000, 62000, 22000}});
  WaitForHand(journey);
  std::vector<game::CommandSkillSet> hand, order;
  for (const game::OrderSkillCard& card : m_Battle->m_SkillCardList) hand.push_back(card.m_Command);
  return bench::Milliseconds([&] {
    // Clearing keeps the room of earlier runs, so the vector need not grow again.
    order.clear();
    for (const int place : m_Battle->RecommendedOrder(hand)) order.push_back(hand[place]);
    m_Battle->Evaluate(order);
  });
}

VISIT_BENCH(battle_rounds_memory, "MB", 5, game::FullStage, "rich") {
  GoHome(journey);
  const auto battles = [&](int count) {
    for (; count > 0; --count) {
      Perform(journey, 1);
      while (m_Battle->m_Result == game::Battle::Result::CONTINUE) {
        journey.Wait(0.5);
        journey.Picture();
      }
      Finish(journey);
    }
    return static_cast<double>(engine::AllocatedBytes()) / (1 << 20);
  };
  // Four battles fill the caches before the count begins.
  const double warm = battles(4);
  // With 200 MB after the warming and 203 after ten more, the figure is 3; a shrinking heap gives
  // 0.
  return std::max(battles(10) - warm, 0.0);
}
