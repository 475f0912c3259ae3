/*
 * Checks how a figure chooses and changes its motions. It plays on a small skeleton written as XML
 * text, and the tests mostly read back which motion runs on the body, eye and mouth tracks after a
 * given time. The clock is virtual and the random numbers are seeded, so a test moves time on by
 * itself, frame by frame, and gets the same result on each run. The figures of one test share the
 * skeleton, which some tests use to show that one figure leaves another alone.
 */
#include "game/figure/VeldSpine.h"

#include <gmock/gmock.h>

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/assets/data/MSpineBodyMotion.h"
#include "game/master/MasterData.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;

// Every motion lasts a second. "bow" wants the third face and can be held between 0.4 and 0.6; "start" shows
// a face of its own.
std::string FigureXml() {
  std::string xml =
      R"(<skeleton><sheet name="item_item3" size="10 10"/><sheet name="item_item4" size="10 10"/>
    <bone name="root"><bone name="00_ALL"><bone name="arm" at="10 0"/></bone></bone>
    <slot name="09_shadow" bone="root"/>)";
  // These names serve twice: for the eye slots, and further down for pairs of eye and mouth
  // motions, one pair for each face.
  const std::vector<std::string> eyes = {"default", "down",    "egao", "fuman", "hanme",
                                         "hissatu", "odoroki", "tere", "tojime"};
  const std::vector<std::string> mouths = {"default", "default_a", "default_i", "default_u", "down",
                                           "egao",    "fuman",     "hissatu",   "odoroki",   "tere"};
  for (const std::string& eye : eyes) {
    for (const char* side : {"r", "l"})
      xml += Format("<slot name=\"01_eye_{0}_{1}\" bone=\"arm\"/>", eye, side);
  }
  for (const std::string& mouth : mouths) xml += Format("<slot name=\"01_mouth_{0}\" bone=\"arm\"/>", mouth);
  const auto add = [&xml](std::string_view name, std::string_view lines = "") {
    xml += Format("<motion name=\"{0}\" seconds=\"1\"><bone name=\"arm\" turn=\"0 0, 1 90\"/>{1}</motion>",
                  name, lines);
  };
  add("012_common_idle");
  add("012_common_walk");
  add("012_common_start", R"(<slot name="01_eye_default_r" color="0 #FFFFFF00"/>)");
  // The color keys make the slots of the first two faces transparent, which leaves the third,
  // egao, as the face that suits this motion.
  add("012_common_bow",
      R"(<slot name="01_eye_default_r" color="0 #FFFFFF00"/><slot name="01_eye_down_r" color="0 #FFFFFF00"/>
    <event time="0.4" name="loop_start"/><event time="0.6" name="loop_end"/>)");
  for (const char* one : {"violin", "silentviolin_red"}) {
    for (const char* way : {"", "_idle"}) add(Format("032_common_{0}_R{1}", one, way));
  }
  add("011_common_mepachi");
  for (const char* shape : {"a", "i", "u", "n"}) add(Format("011_common_mouth_{0}", shape));
  for (const std::string& face : eyes) {
    add(Format("011_common_{0}_eye", face));
    add(Format("011_common_{0}_mouth", face));
  }
  return xml + "</skeleton>";
}

class VeldSpineTest : public testing::Test {
 protected:
  using Track = VeldSpine::MotionTrack;

  VeldSpineTest() : skeleton(ReadSkeleton(FigureXml(), "figure")) {
    clock::UseVirtual(0);
    random::Seed(1);
    MasterData::CreateInstance();
    // Only the start motion is marked as keeping its own face; the tests expect the others to get
    // a face laid over them.
    MasterData::Get()->mSpineBodyMotion =
        MSpineBodyMotion::Create("id,motion_name,keep_face_anim\n23,012_common_start,1\n");
  }
  ~VeldSpineTest() override {
    scenes::End();
    MasterData::Get()->mSpineBodyMotion = nullptr;
  }

  // The figure hangs below a Stage node, so that a test can turn the stage under it.
  Ref<VeldSpine> Make(int sd_id = 1, VeldSpine::BaseType type = VeldSpine::BaseType::DEFAULT) {
    const Ref<Node> node = Node::Create("Spine", Node::Create("Stage"));
    node->Add<SkeletonFigure>()->SetData(skeleton);
    const Ref<VeldSpine> figure = node->Add<VeldSpine>();
    figure->Init(sd_id, type, "mini_chara/0/SpineBase");
    return figure;
  }
  static void Run(double seconds) {
    constexpr double FRAME = 0.05;
    // Half a frame of slack absorbs rounding: 0.9 seconds make 18 frames, and a tiny remainder
    // adds no nineteenth.
    for (double left = seconds; left > FRAME / 2; left -= FRAME) frame::Run(FRAME);
  }
  static std::string On(const Ref<VeldSpine>& figure, int track) {
    const SkeletonEntryPtr entry = figure->m_SkeletonAnimation->Current(track);
    return entry ? entry->Motion() : "";
  }

  SkeletonDataPtr skeleton;
};

TEST_F(VeldSpineTest, FollowUpsWaitForTheBodyAndAPlayDropsThem) {
  const Ref<VeldSpine> figure = Make();
  figure->Play("012_common_bow", false, 0);
  figure->AddNextMotion({"012_common_walk", "011_common_egao", false, false, false});
  figure->AddNextMotion({"012_common_idle", "011_common_tere", true, false, false});
  Run(0.9);
  EXPECT_EQ(On(figure, Track::Body), "012_common_bow");
  Run(0.2);
  EXPECT_EQ(On(figure, Track::Body), "012_common_walk");
  EXPECT_EQ(On(figure, Track::Eye), "011_common_egao_eye");
  figure->Play("012_common_bow", false, 0);
  // The bow ends after one second; had the queue survived the second Play, a follow-up would have
  // taken over by now.
  Run(2);
  EXPECT_EQ(On(figure, Track::Body), "012_common_bow");
}

TEST_F(VeldSpineTest, ARangeGoesRoundUntilItIsLetGo) {
  const Ref<VeldSpine> figure = Make();
  figure->PlayRange("012_common_bow");
  const SkeletonEntryPtr bow = figure->m_SkeletonAnimation->Current(Track::Body);
  Run(0.5);
  // Two seconds go by, about ten rounds of the 0.2 between the marks. The bounds leave 0.01 on
  // either side for rounding.
  for (int i = 0; i < 20; ++i) {
    Run(0.1);
    EXPECT_GE(bow->Time(), 0.39f);
    EXPECT_LE(bow->Time(), 0.61f);
  }
  // Play does not cut off the held range. The bow first runs on from somewhere between 0.4 and 0.6
  // to its end at 1, which takes 0.4 to 0.6 seconds, so it is still there after 0.3 and gone after
  // 0.8.
  figure->Play("012_common_walk", true, 0.2f);
  Run(0.3);
  EXPECT_EQ(On(figure, Track::Body), "012_common_bow") << "the rest of it comes first";
  Run(0.5);
  EXPECT_EQ(On(figure, Track::Body), "012_common_walk");
}

TEST_F(VeldSpineTest, FacesComeFromTheMotionUntilItHasOneOfItsOwn) {
  const Ref<VeldSpine> figure = Make();
  const Ref<VeldSpine> other = Make(2);
  for (const Ref<VeldSpine>& one : {figure, other}) {
    one->Play("012_common_bow", false, 0);
    EXPECT_EQ(On(one, Track::Eye), "011_common_egao_eye");
  }
  figure->SetFace("011_common_tere").SetEyeAnim(true, true);
  Run(0.05);
  EXPECT_EQ(On(figure, Track::Eye), "011_common_mepachi");

  // The start motion takes the mouth track as well, and the face asked for right after it does not
  // replace it.
  figure->Play("012_common_start", false, 0.2f).SetFace("011_common_tere");
  EXPECT_EQ(On(figure, Track::Mouth), "012_common_start");
  figure->Play("012_common_idle", true, 0.2f);
  EXPECT_EQ(On(figure, Track::Mouth), "011_common_default_mouth");
  EXPECT_EQ(On(figure, Track::Eye), "") << "or it would go on holding the whole body";
  EXPECT_EQ(figure->m_SkeletonAnimation->Current(Track::Body)->MixSeconds(), 0);
  // Blinking has been on since the SetEyeAnim above; once it is off, the default eyes get the
  // empty track.
  figure->SetEyeAnim(false, false);
  EXPECT_EQ(On(figure, Track::Eye), "011_common_default_eye");
}

TEST_F(VeldSpineTest, PassesOnlyBetweenPosesThatFit) {
  const Ref<VeldSpine> figure = Make(308);
  const auto mix = [&figure](const char* motion) {
    figure->Play(motion, true, 0.2f);
    return figure->m_SkeletonAnimation->Current(Track::Body)->MixSeconds();
  };
  // The fade of 0.2 is kept between two 012 motions and between two violin motions, but dropped
  // when changing from one kind to the other, in both directions.
  EXPECT_EQ(mix("012_common_walk"), 0.2f);
  EXPECT_EQ(mix("032_common_violin_R"), 0);
  // Figure 308 plays a variant of its own when the plain violin is asked for, and the idle form
  // follows suit.
  EXPECT_EQ(On(figure, Track::Body), "032_common_silentviolin_red_R");
  EXPECT_EQ(mix("032_common_violin_R_idle"), 0.2f);
  EXPECT_EQ(On(figure, Track::Body), "032_common_silentviolin_red_R_idle");
  EXPECT_EQ(mix("012_common_idle"), 0);
}

TEST_F(VeldSpineTest, UnknownMotionsLeaveWhatPlays) {
  const Ref<VeldSpine> figure = Make();
  figure->Play("012_common_walk", true, 0).Play("012_common_dream", true, 0).PlayRange("012_common_dream");
  EXPECT_EQ(On(figure, Track::Body), "012_common_walk");
  figure->SetFace("011_common_dream");
  EXPECT_EQ(On(figure, Track::Eye), "011_common_default_eye");

  // This node has no SkeletonFigure, so there is nothing to play on. The calls must still go
  // through, chained ones too, and the queued motion must not keep IsPlayEnd from being true.
  const Ref<VeldSpine> empty = Node::Create("Spine")->Add<VeldSpine>();
  empty->Init(1, VeldSpine::BaseType::DEFAULT, "");
  empty->Play("012_common_walk", false, 0.2f).SetEyeAnim(true, true).SetMouthAnim(true).SetAlpha(0.5f);
  empty->AddNextMotion({"012_common_idle", "011_common_egao", true, true, true});
  empty->SetMainTexture(nullptr);
  Run(0.5);
  EXPECT_TRUE(empty->IsPlayEnd());
}

TEST_F(VeldSpineTest, ASpeakingMouthNeverRepeatsAShape) {
  const Ref<VeldSpine> figure = Make();
  figure->SetMouthAnim(true, 0.1f);
  std::string last = On(figure, Track::Mouth);
  int changes = 0;
  for (int i = 0; i < 60; ++i) {
    // Entries are compared, not names: if the same shape were played again, the entry would be a
    // new one and the check below would catch the repeat.
    const SkeletonEntryPtr before = figure->m_SkeletonAnimation->Current(Track::Mouth);
    Run(0.05);
    if (figure->m_SkeletonAnimation->Current(Track::Mouth) == before) continue;
    EXPECT_NE(On(figure, Track::Mouth), last);
    last = On(figure, Track::Mouth);
    ++changes;
  }
  // Sixty frames of 0.05 are 3 seconds, so a shape holds for about 0.15 on average.
  EXPECT_NEAR(changes, 20, 2);
}

TEST_F(VeldSpineTest, LooksAreTheFiguresOwn) {
  const Ref<VeldSpine> figure = Make(), other = Make(2, VeldSpine::BaseType::CHILD);
  // This figure sets its clipping before its texture and the other one after it; neither order may
  // lose the values.
  figure->SetClippingX(-1, 2);
  const TexturePtr coat = Texture::Create({1, 1, {0, 0, 0, 0}});
  figure->SetMainTexture(coat, nullptr);
  other->SetMainTexture(nullptr, nullptr);
  other->SetClippingX(3, -1);
  const MaterialPtr shared = skeleton->Materials()[0];
  const auto clipping = [&shared](const Ref<VeldSpine>& one) {
    const MaterialPtr own = one->m_SkeletonAnimation->DrawnMaterial(shared);
    return std::vector{own->GetFloat("_ClippingLeft"), own->GetFloat("_ClippingRight")};
  };
  EXPECT_THAT(clipping(figure), ElementsAre(-1, 2));
  EXPECT_THAT(clipping(other), ElementsAre(3, -1));
  EXPECT_EQ(shared->GetFloat("_ClippingRight"), -1);
  EXPECT_EQ(figure->m_SkeletonAnimation->DrawnMaterial(shared)->GetTexture(SkeletonSheet::TEXTURE), coat);

  // The shadow is hidden first and the face set second, because a new face must not bring the
  // shadow back.
  other->SetShadowActive(false);
  other->SetFace("011_common_egao");
  EXPECT_EQ(other->m_SkeletonAnimation->SlotColor(skeleton->FindSlot("09_shadow")).a, 0);
  EXPECT_EQ(other->m_SkeletonAnimation->GetBone(skeleton->FindBone("00_ALL")).scale, Vec2(0.7f));
}

TEST_F(VeldSpineTest, PlayersShowTheSameHandOnAStageTurnedRound) {
  const Ref<VeldSpine> figure = Make();
  const Ref<Node> node = figure->GetNode();
  const auto turn = [&](float stage, const char* motion) {
    node->Parent()->SetLocalAngles({0, stage, 0});
    figure->Play(motion, true, 0);
    return node->LocalAngles().y;
  };
  EXPECT_EQ(turn(90, "032_common_violin_R"), 0);
  // Half a degree short still counts as turned round, so the figure turns by 180 to make up for
  // it. The walk that follows has to undo this, though the stage stays turned.
  EXPECT_EQ(turn(179.5f, "032_common_violin_R"), 180);
  EXPECT_EQ(turn(180, "012_common_walk"), 0);
}

}  // namespace
}  // namespace game
