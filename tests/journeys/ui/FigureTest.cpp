// Small figures on a stage: they come in their clothes, change them, move, and make faces. The pictures in
// build/shots/figures-... are there to be looked at.
#include "game/figure/SpineControl.h"

#include "tests/journeys/WorldStage.h"

namespace game {
namespace {

namespace Body = SpineMotion::Body;
namespace Face = SpineMotion::Face;

// The fixture puts dressed figures on the stage's canvas. A test gets each one from Enter, lets
// WaitForClothes pass, and only then compares poses or takes a picture, since a figure is
// invisible until its textures are there. The SpineControl pointer holds the figure; its state is
// read through m_Spine.
class FigureTest : public WorldStage {
 protected:
  static constexpr float SIZE = 38;

  FigureTest() : WorldStage("figures") {
    // The shared load is asked for here, ahead of any Enter; the first test reads m_InitLoad to
    // see that it went through.
    Ask(SpineControl::InitLoad(), [] {});
    below->GetNode()->SetActive(false);
  }

  // The place is local to the canvas, with depth 0, and one SIZE scales them all, so figures can
  // be compared side by side.
  SpineControl::Pointer Enter(int sd_id, int costume, Vec2 place) {
    SpineControl::Pointer figure =
        SpineControl::CreateCostume(scenes::FindAnywhere("Platform/Canvas"), sd_id, costume);
    figure->m_Transform->SetLocalPosition({place.x, place.y, 0});
    figure->m_Transform->SetLocalScale(SIZE);
    return figure;
  }
  // Waits until none of the figures is still loading a texture, then a little longer: Alpha is 0
  // before this call and expected to be 1 after it. An empty list passes the first part at once.
  void WaitForClothes(const std::vector<SpineControl::Pointer>& figures) {
    journey.WaitFor("their clothes", [&] {
      return std::ranges::none_of(figures, [](const auto& one) { return one->m_Spine->m_IsTextureLoad(); });
    });
    journey.Wait(0.4);
  }
};

TEST_F(FigureTest, ChangeClothesMotionsAndFaces) {
  EXPECT_TRUE(SpineControl::m_InitLoad);
  constexpr int EVERYDAY = 0, STAGE = 3000, RAINCOAT = 2000;
  constexpr int PIANIST = 9, SINGER = 17, CHILD = 2102, WAWA = 2080, NOBODY = 4711;
  std::vector<SpineControl::Pointer> line;
  // The order of this list counts: the base types, motions and faces below are matched to it by
  // index, so a new figure needs an entry in each of them. Three of the nine share body 0 and
  // differ only in costume.
  for (const auto& [sd_id, costume] : {std::pair(0, EVERYDAY),
                                       {0, STAGE},
                                       {0, RAINCOAT},
                                       {1, EVERYDAY},
                                       {PIANIST, EVERYDAY},
                                       {SINGER, EVERYDAY},
                                       {CHILD, 0},
                                       {WAWA, 0},
                                       {NOBODY, 0}}) {
    // The size is read before the new figure is added, so the first stands at -560 and the ninth
    // at -560 + 140 * 8 = 560, a row centred on 0.
    line.push_back(Enter(sd_id, costume, {-560.0f + 140 * line.size(), -300}));
  }
  // This has to come before any wait, while the textures are still on their way.
  EXPECT_EQ(line[0]->m_Spine->m_SkeletonAnimation->Alpha(), 0) << "nobody is seen half dressed";
  WaitForClothes(line);
  EXPECT_EQ(line[0]->m_Spine->m_SkeletonAnimation->Alpha(), 1);
  using Base = VeldSpine::BaseType;
  // The base follows from body and costume together: body 0 is DEFAULT in EVERYDAY and STAGE but
  // FURISODE in RAINCOAT.
  const std::vector<Base> bases = {Base::DEFAULT,  Base::DEFAULT, Base::FURISODE, Base::DEFAULT, Base::CRUTCH,
                                   Base::FURISODE, Base::CHILD,   Base::CAT,      Base::DEFAULT};
  for (std::size_t i = 0; i < line.size(); ++i) EXPECT_EQ(line[i]->m_Spine->m_BaseType, bases[i]) << i;
  // An id that has no body, here 4711, does not fail; the figure falls back to DEFAULT_BODY_ID.
  EXPECT_EQ(line.back()->m_Spine->m_SDID, VeldSpine::DEFAULT_BODY_ID);
  journey.Shot("line");

  const std::string_view motions[] = {Body::start,     Body::happy_01, Body::unique_017,
                                      Body::trumpet_R, Body::piano_R,  Body::bow,
                                      Body::walk,      Body::sit,      Body::clap};
  for (std::size_t i = 0; i < line.size(); ++i) line[i]->m_Spine->Play(motions[i], true, 0.2f);
  // Figure 5 was given the bow by the loop as well, and now gets it through PlayRange instead.
  line[5]->m_Spine->PlayRange(Body::bow);
  journey.Wait(0.8);
  journey.Shot("motions");

  const std::string_view faces[] = {Face::f_default, Face::egao, Face::fuman, Face::odoroki, Face::tere,
                                    Face::tojime,    Face::wink, Face::down,  Face::hissatu};
  for (std::size_t i = 0; i < line.size(); ++i) {
    line[i]->m_Spine->Play(Body::idle, true, 0.2f).SetFace(faces[i]);
  }
  line[1]->m_Spine->SetMouthAnim(true);
  line[3]->m_Spine->SetAlpha(0.5f).SetShadowActive(false);
  journey.Wait(1.5);
  journey.Shot("faces");
  line[1]->m_Spine->SetMouthAnim(false);
  // The track keeps its motion after the mouth is switched off, and the name is built from the
  // face set before: the egao face with _mouth behind it.
  EXPECT_EQ(line[1]->m_Spine->m_SkeletonAnimation->Current(VeldSpine::MotionTrack::Mouth)->Motion(),
            Format("{0}_mouth", Face::egao));

  // The first one comes back in her other clothes.
  const Ref<Node> before = line[0]->m_Transform;
  // The Ref taken above does not keep the node alive. It turns empty once the released figure is
  // gone, which is checked below.
  line[0]->Release();
  line[0] = Enter(0, STAGE, {-560, -300});
  line[0]->m_Spine->Play(Body::win, false, 0.2f);
  // The win motion is played with false and so comes to an end; the queued idle then takes over,
  // and m_PlayBodyMotionName shows the change that is waited for below.
  line[0]->m_Spine->AddNextMotion({std::string(Body::idle), std::string(Face::egao), true, true, false});
  WaitForClothes(line);
  EXPECT_FALSE(before);
  journey.Shot("stage-clothes");
  journey.WaitFor("what comes next", [&] { return line[0]->m_Spine->m_PlayBodyMotionName == Body::idle; });
  // Dropping the pointers gives up the last figures, and the Run after it lets the stage move on
  // before they are counted.
  line.clear();
  journey.Run();
  EXPECT_TRUE(scenes::All<VeldSpine>().empty());
}

// Nobody slides, floats or lets go of an instrument while the body sways, and a round ends as it began.
TEST_F(FigureTest, PlayWithTheirFeetOnTheGround) {
  constexpr float CLOSE = 3, FRAME = 1 / 30.f;  // pixels of the drawing, a tenth of that on most stages
  const SpineControl::Pointer musician = Enter(1, 0, {0, -300});
  WaitForClothes({musician});
  // This refers into the figure, so musician must stay alive as long as body and place are used.
  Skeleton& body = *musician->m_Spine->m_SkeletonAnimation;
  const auto place = [&body](const char* bone) { return body.BonePosition(body.FindBone(bone)); };
  for (const auto& [motion, left] : Body::InstrumentsList) {
    for (const std::string& one : {std::string(motion), Body::InstrumentsIdle(motion)}) {
      const SkeletonEntryPtr round = body.Set(0, one, true);
      // Without this the first pose would be a blend with the motion before, and all distances
      // would be measured from a wrong start.
      round->SetMixSeconds(0);
      // No time passes, but the bones take the pose of time 0; before this they still stand as the
      // last motion left them.
      body.Advance(0);
      const Vec2 near = place("foot-near"), far = place("foot-far"), head = place("head");
      const float hold = glm::distance(place("hand-far"), place("instrument"));
      Vec2 last = head;
      float sway = 0;
      // Half a frame is added so that rounding cannot lose the last step: a round of 2 seconds
      // takes 60 steps, the last at about 2.0, under the limit of 2.017.
      for (float time = FRAME; time < round->End() + FRAME / 2; time += FRAME) {
        body.Advance(FRAME);
        EXPECT_LT(glm::distance(place("foot-near"), near), CLOSE) << one << time;
        EXPECT_LT(glm::distance(place("foot-far"), far), CLOSE) << one << time;
        // The hand may leave the piano while playing. The outer name is compared, so the piano's
        // idle form is spared too.
        if (motion != Body::piano_R)
          EXPECT_NEAR(glm::distance(place("hand-far"), place("instrument")), hold, CLOSE) << one << time;
        EXPECT_LT(glm::distance(place("head"), last), 8) << one << " jumps at " << time;
        last = place("head");
        // Here last is already the new place, so sway ends as the farthest the head came from its
        // start, not the length of its way.
        sway = std::max(sway, glm::distance(last, head));
      }
      // After the last step the round is complete, so the head must be back where it began.
      EXPECT_LT(glm::distance(last, head), CLOSE) << one;
      // The playing motion has to move the head by more than 8, its idle form only by more than 2.
      EXPECT_GT(sway, motion == one ? 8 : 2) << one << " stands like a post";
    }
  }
}

}  // namespace
}  // namespace game
