/*
 * Checks how a canvas takes its size from the screen, follows its camera, and converts between
 * canvas, world and screen. The tests move cameras or parts and read the positions back at once,
 * without running a frame, so derived positions must be up to date whenever they are asked for. In
 * these set-ups 100 canvas units make one world unit.
 */
#include "Stage.h"

namespace engine {
namespace {

class CanvasTest : public StageTest {};

void ExpectNear(Vec3 a, Vec3 b, float distance = 1e-3f) {
  EXPECT_LT(glm::length(a - b), distance)
      << a.x << " " << a.y << " " << a.z << ", not " << b.x << " " << b.y << " " << b.z;
}

TEST_F(CanvasTest, SizeFollowsTheScreenByItsScaling) {
  struct Case {
    int width, height;
    Canvas::Scaling scaling;
    Vec2 size;
  };
  using enum Canvas::Scaling;
  // At 2400 by 1080 the screen is 1.8 times the design width and 1.44 times its height. EXPAND
  // divides by the smaller factor, so nothing of the design is lost: 2400 / 1.44 = 1666.67. COVER
  // divides by the larger and falls short in height. HEIGHT keeps 750.
  const Case cases[] = {
      {1334, 750, EXPAND, {1334, 750}},      {1334, 750, COVER, {1334, 750}},
      {2400, 1080, EXPAND, {1666.67f, 750}}, {2400, 1080, COVER, {1334, 600.3f}},
      {2400, 1080, HEIGHT, {1666.67f, 750}}, {1600, 1200, EXPAND, {1334, 1000.5f}},
      {1600, 1200, COVER, {1000, 750}},      {1600, 1200, HEIGHT, {1000, 750}},
  };
  for (const Case& one : cases) {
    screen::SetSize(one.width, one.height);
    canvas->Get<Canvas>()->SetScaling(one.scaling);
    ExpectNear({canvas->Width(), canvas->Height(), 0}, {one.size, 0}, 0.05f);
    // Whatever its size, it fills the screen.
    const Vec3 corner = camera->WorldToScreen(canvas->ToWorld(Vec3(canvas->Area().Max(), 0)));
    ExpectNear({corner.x, corner.y, 0}, {one.width, one.height, 0}, 0.05f);
  }
}

TEST_F(CanvasTest, FollowsItsCameraWithinTheCall) {
  const Ref<Node> part = AddPart(canvas, {200, -100}, {50, 50});
  ExpectNear(part->Position() - canvas->Position(), {2, -1, 0});
  camera->GetNode()->SetPosition({1000, 30, -5});
  camera->GetNode()->SetAngles({0, 0, 90});
  ExpectNear(camera->WorldToScreen(part->Position()), {667 + 200, 375 - 100, 100}, 0.05f);
  // The quarter turn of the camera takes the offset (2, -1) to (1, 2), which is added to 1000 and
  // 30. On the screen the part has not moved.
  ExpectNear(Vec3(Vec2(part->Position()), 0), {1001, 32, 0});
}

// A guide lifts a live button over a cover: into a canvas whose camera stands elsewhere and then comes over.
TEST_F(CanvasTest, PartsKeepTheirPlaceInAnotherCanvas) {
  camera->GetNode()->SetPosition({0, 2000, 0});
  const Ref<Node> part = AddPart(canvas, {-300, 120}, {80, 40});
  part->SetLocalScale(1.5f);
  const Ref<Camera> cover = Node::Create("Cover")->Add<Camera>();
  const Ref<Node> over = AddCanvas(cover, 5);
  // The second camera moves after its canvas was made, and SetParent must already reckon with the
  // new place.
  cover->GetNode()->SetPosition(camera->GetNode()->Position());
  part->SetParent(over, Keep::PLACE);
  ExpectNear(cover->WorldToScreen(part->Position()), {667 - 300, 375 + 120, 100}, 0.05f);
  ExpectNear(Vec3(part->AnchoredPosition(), 0), {-300, 120, 0}, 0.05f);
  ExpectNear(part->LocalScale(), Vec3(1.5f), 0.001f);
}

// A badge that lies in front of the figure on its card.
TEST_F(CanvasTest, OneInsideAnotherStaysWhereItIs) {
  const Ref<Node> badge = AddPart(canvas, {130, -288}, {300, 106});
  badge->Add<Canvas>()->SetOrder(10);
  ExpectNear(badge->LocalPosition(), {130, -288, 0});
  EXPECT_EQ(badge->Width(), 300);
}

TEST_F(CanvasTest, ScreenPointsGoToPlanesAndBack) {
  const Ref<Node> plane = Node::Create("Plane");
  plane->SetPosition({0.5f, 0.25f, 6});
  plane->SetAngles({20, 180, 0});
  // A depth scale of zero leaves the plane's matrix without an inverse, yet screen points must
  // still find their local place.
  plane->SetLocalScale({2, 2, 0});
  for (const bool perspective : {false, true}) {
    camera->SetPerspective(perspective);
    camera->SetView({0.1f, 0, 0.8f, 1});
    camera->SetView({0, 0, 3e38f, 3e38f});  // of no use to anybody
    const Vec3 world = plane->ToWorld({0.3f, -0.4f, 0});
    const Vec3 seen = camera->WorldToScreen(world);
    ExpectNear(camera->ScreenToWorld(Vec2(seen), seen.z), world);
    ExpectNear({camera->ScreenToLocal(Vec2(seen), *plane), 0}, {0.3f, -0.4f, 0});
    // The matrices that draw say the same.
    const Vec4 clip = camera->Projection() * camera->ViewMatrix() * Vec4(world, 1);
    const Rect area = camera->PixelArea();
    // Clip coordinates run from -1 to 1 after division by w; here they are stretched over the
    // camera's pixels.
    ExpectNear({seen.x, seen.y, 0},
               {area.x + (clip.x / clip.w + 1) / 2 * area.width,
                area.y + (clip.y / clip.w + 1) / 2 * area.height, 0},
               0.01f);
  }
  plane->SetAngles({90, 0, 0});  // seen from its edge
  camera->SetPerspective(false);
  // Parallel rays never meet a plane seen from its edge, so there is no point to return and zero
  // stands in for it.
  EXPECT_EQ(camera->ScreenToLocal({10, 10}, *plane), Vec2(0));
}

}  // namespace
}  // namespace engine
