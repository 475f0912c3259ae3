/*
 * Builds particle effects from template text, lets frames pass and checks how many particles live,
 * where they are and when an effect counts as over. Time comes either from whole engine frames
 * through Seconds or from direct calls of Advance. The random seed is set for each test and the
 * scenes are ended after it, so no test depends on another.
 */
#include "engine/particles/ParticleSystem.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "tests/engine/Damage.h"

namespace engine {
namespace {

class ParticleSystemTest : public testing::Test {
 protected:
  ParticleSystemTest() { random::Seed(7); }
  ~ParticleSystemTest() override { scenes::End(); }

  Ref<ParticleSystem> Make(const std::string& fields) {
    return Instantiate<ParticleSystem>(
        ReadTemplate("<node name=\"effect\"><ParticleSystem " + fields + "/></node>", "effect"));
  }
  // Runs 30 frames a second, rounded to whole frames: 0.1 seconds are 3 frames, 0.2 are 6.
  void Seconds(float seconds) {
    for (int frame = 0; frame < std::lround(seconds * 30); ++frame) frame::Run(1.0f / 30);
  }
};

TEST_F(ParticleSystemTest, AnEffectIsOverWhenTheLastParticleHasDied) {
  Ref<ParticleSystem> burst =
      Make("rate=\"0\" bursts=\"0 12\" duration=\"0.5\" loops=\"false\" life=\"1 1\"");
  EXPECT_FALSE(burst->HasStopped());
  EXPECT_TRUE(burst->Particles().empty());  // nothing is born before its turn
  Seconds(0.1f);
  EXPECT_EQ(burst->Particles().size(), 12u);
  Seconds(0.8f);
  // At 0.9 seconds the duration of 0.5 is long over, but the particles live for 1, so the effect
  // goes on until the next step reaches 1.1.
  EXPECT_FALSE(burst->HasStopped());
  Seconds(0.2f);
  EXPECT_TRUE(burst->HasStopped());

  burst->Play();
  EXPECT_FALSE(burst->HasStopped());
  Seconds(0.1f);
  burst->Play();  // goes on undisturbed
  Seconds(0.1f);
  // A restart by the second call would have fired the burst again.
  EXPECT_EQ(burst->Particles().size(), 12u);
  // Stopping only ends the births. The 12 living particles keep the effect going until Clear
  // removes them.
  burst->Stop();
  EXPECT_FALSE(burst->HasStopped());
  burst->Clear();
  EXPECT_TRUE(burst->HasStopped());
}

TEST_F(ParticleSystemTest, ALoopStreamsUntilItIsStopped) {
  Ref<ParticleSystem> stream = Make("rate=\"30\" duration=\"0.7\" life=\"1 1\"");
  Seconds(3);
  // 30 births a second with a life of 1 second settle at about 30, also across the ends of the 0.7
  // second loops.
  EXPECT_NEAR(static_cast<double>(stream->Particles().size()), 30, 1);
  EXPECT_FALSE(stream->HasStopped());
  Ref<ParticleSystem> child = Node::Create("child", stream->GetNode())->Add<ParticleSystem>();
  Seconds(0.5f);
  // With false only this system stops and its child streams on; the plain call further down
  // reaches the child too. Each wait of 1.1 seconds outlasts a life of 1.
  stream->Stop(false);
  Seconds(1.1f);
  EXPECT_TRUE(stream->Particles().empty());
  EXPECT_FALSE(stream->HasStopped());  // its child lives
  stream->Stop();
  Seconds(1.1f);
  EXPECT_TRUE(stream->HasStopped());

  // Shown again it starts anew; a call for a hidden one waits for that.
  stream->GetNode()->SetActive(false);
  stream->GetNode()->SetActive(true);
  stream->Stop();
  stream->GetNode()->SetActive(false);
  stream->Play();
  EXPECT_FALSE(stream->HasStopped());
  stream->GetNode()->SetActive(true);
  Seconds(0.2f);
  EXPECT_FALSE(stream->Particles().empty());

  // A huge negative delay must not make the system catch up on a billion seconds of births.
  const Ref<ParticleSystem> early = Make("delay=\"-1e9\"");
  Seconds(0.5f);
  EXPECT_FALSE(early->Particles().empty());
}

TEST_F(ParticleSystemTest, SteppedByHandItKeepsToItsOwnersClock) {
  Ref<ParticleSystem> system = Make(
      "rate=\"0\" bursts=\"0 1\" speed=\"10 10\" direction=\"0\" gravity=\"0 -2\" life=\"9 9\" "
      "color=\"#FFFFFF80\"");
  system->Advance(0.5f);
  // These frames must not move it: half a second at speed 10 gives x = 5, where the extra second
  // would make it 15. Three more steps of 0.5 bring 2 seconds and x = 20.
  Seconds(1);
  system->Advance(0);
  ASSERT_EQ(system->Particles().size(), 1u);
  EXPECT_NEAR(system->Particles()[0].position.x, 5, 1e-3f);
  EXPECT_LT(system->Particles()[0].position.y, 0);
  for (int frame = 0; frame < 3; ++frame) system->Advance(0.5f);
  EXPECT_NEAR(system->Particles()[0].position.x, 20, 1e-3f);
  // A value that the owner writes into a living particle must survive the next step.
  system->Particles()[0].startColor.a = 0.25f;
  system->Advance(0.1f);
  EXPECT_EQ(system->Particles()[0].startColor.a, 0.25f);
}

TEST_F(ParticleSystemTest, ParticlesOfTheWorldStayBehind) {
  Ref<ParticleSystem> system = Make("space=\"world\" rate=\"0\" bursts=\"0 1\" speed=\"0 0\" life=\"9 9\"");
  system->GetNode()->SetLocalPosition({3, 4, 0});
  Seconds(0.1f);
  system->GetNode()->SetLocalPosition({50, 0, 0});
  Seconds(0.1f);
  // Born at the node's first place and without speed, it does not follow the node to 50.
  EXPECT_EQ(system->Particles()[0].position, Vec2(3, 4));
}

TEST_F(ParticleSystemTest, DamagedFieldsDoNoHarm) {
  const std::string sound =
      "rate=\"60\" bursts=\"0 12, 0.1 5\" duration=\"0.2\" delay=\"0.1\" life=\"0.1 1\" speed=\"40 70\" "
      "spread=\"30\" spin=\"-60 60\" size=\"14 22\" shape=\"box\" shapeSize=\"900 0\" drag=\"3\" "
      "sizeOverLife=\"0 1, 1 0\" colorOverLife=\"0 #FFFFFF00, 1 #FFFFFF\" limit=\"90\"";
  ListenToLog([](LogLevel, std::string_view) {});
  Damage damage;
  int played = 0;
  for (int round = 0; round < 3000; ++round) {
    const Ref<ParticleSystem> effect = Make(damage(sound));
    // Damage can leave text from which no effect comes, and such rounds do not count.
    if (!effect) continue;
    Seconds(0.2f);
    played += !effect->Particles().empty();
    Destroy(effect->GetNode());
  }
  ListenToLog({});
  // More than a tenth of the rounds must show particles, or the test could pass by refusing
  // everything.
  EXPECT_GT(played, 300);
}

}  // namespace
}  // namespace engine
