/*
 * Tests a skeleton as a component in the scene: bones tied to nodes, materials and pictures per
 * figure, clipping, and handlers that destroy their own figure. All figures of a test share one
 * SkeletonData, so a change meant for one of them must not show in another. What a figure draws is
 * caught by Drawn, a DrawList that only keeps the parts it is given. Bones are measured in pixels
 * and nodes in units, with 100 pixels to a unit.
 */
#include "engine/skeleton/SkeletonFigure.h"

#include <gtest/gtest.h>

#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"

namespace engine {
namespace {

constexpr const char* FIGURE = R"(<skeleton>
  <sheet name="skin" size="10 10"/>
  <bone name="root"><bone name="arm" at="100 0"><bone name="hand" at="50 0"/></bone></bone>
  <slot name="hand" bone="hand"><region name="hand" sheet="skin" area="0 0 10 10"/></slot>
  <slot name="lamp" bone="root"><region name="lamp" sheet="skin" area="0 0 10 10"/></slot>
  <motion name="wave"><bone name="arm" turn="0 0, 1 90, 2 0"/></motion>
  <motion name="rest"><bone name="arm" turn="0 90"/></motion>
</skeleton>)";

// What a figure would draw.
struct Drawn : DrawList {
  struct Part {
    Mesh mesh;
    TexturePtr texture;
    MaterialPtr material;
  };
  std::vector<Part> parts;
  // Matrix, colour and blend are dropped, so the kept vertices are those of the mesh before any
  // matrix is applied.
  void Add(const Mesh& mesh, const Matrix&, const TexturePtr& texture, const MaterialPtr& material,
           const Color&, Blend) override {
    parts.push_back({mesh, texture, material});
  }
};

class SkeletonFigureTest : public testing::Test {
 protected:
  // The sheet in the XML has only a name and a size, so it gets a texture of one white pixel here.
  SkeletonFigureTest() : m_Data(ReadSkeleton(FIGURE, "figure")) { m_Data->sheets[0].texture = Plain(); }
  ~SkeletonFigureTest() override { scenes::End(); }

  static TexturePtr Plain() { return Texture::Create({1, 1, {255, 255, 255, 255}}); }
  Ref<SkeletonFigure> Make(const char* name) {
    Ref<SkeletonFigure> figure = Node::Create(name)->Add<SkeletonFigure>();
    figure->SetData(m_Data);
    return figure;
  }
  // Prepare comes before Draw, so that the parts match the present state of the figure.
  static Drawn Draw(Ref<SkeletonFigure> figure) {
    Drawn drawn;
    figure->Prepare();
    figure->Draw(drawn);
    return drawn;
  }

  SkeletonDataPtr m_Data;
};

// In FOLLOW the node takes the place of its bone, in DRIVE the bone takes that of the node. Each
// round returns the arm to its motion and lifts it by 0.5 again; if the offset ever fed back into
// the motion, a hundred rounds would add up to 50.
TEST_F(SkeletonFigureTest, ALiftedBoneStaysAtItsMotionPlusTheOffset) {
  Ref<SkeletonFigure> figure = Make("figure");
  Ref<Node> root = Node::Create("root", figure->GetNode());
  Ref<Node> arm = Node::Create("arm", root);
  root->Add<SkeletonBone>();
  Ref<SkeletonBone> bone = arm->Add<SkeletonBone>();
  figure->Set(0, "rest", true);
  for (int frame = 0; frame < 100; ++frame) {
    frame::Run(1.0f / 30);
    bone->SetMode(SkeletonBone::Mode::FOLLOW);
    figure->Advance(0);
    bone->SetMode(SkeletonBone::Mode::DRIVE);
    arm->SetLocalPosition(arm->LocalPosition() + Vec3(0, 0.5f, 0));
    figure->Advance(0);
  }
  EXPECT_EQ(arm->LocalPosition(), Vec3(1, 0.5f, 0));  // 100 pixels are a unit
  EXPECT_EQ(figure->BonePosition(figure->FindBone("arm")), Vec2(100, 50));
  // The arm is turned by 90 degrees, so the hand, 50 pixels along it, stands above it: 50 + 50.
  EXPECT_NEAR(figure->BonePosition(figure->FindBone("hand")).y, 100, 1e-3f);

  // One that rests does not tremble, since callers compare places exactly.
  bone->SetMode(SkeletonBone::Mode::FOLLOW);
  frame::Run(0.03f);
  const Vec3 place = arm->Position();
  for (int frame = 0; frame < 10; ++frame) {
    frame::Run(0.017f);
    EXPECT_EQ(arm->Position(), place);
  }
}

TEST_F(SkeletonFigureTest, TwoFiguresWearDifferentTexturesAndOneSlotItsOwnPicture) {
  Ref<SkeletonFigure> plain = Make("plain"), dressed = Make("dressed");
  const MaterialPtr sheet = m_Data->Materials().front();
  EXPECT_EQ(sheet->Name(), "skin");
  const MaterialPtr own = sheet->Copy();
  const TexturePtr costume = Plain();
  own->Set(SkeletonSheet::TEXTURE, costume);
  dressed->ReplaceMaterial(sheet, own);
  dressed->Reset();
  EXPECT_EQ(Draw(plain).parts.at(0).texture, m_Data->sheets[0].texture);
  // Both slots take their regions from the same sheet and are drawn as one part. The exchanged
  // material survives the Reset above.
  ASSERT_EQ(Draw(dressed).parts.size(), 1u);
  EXPECT_EQ(Draw(dressed).parts[0].texture, costume);

  const TexturePtr photo = Texture::Create({2, 4, std::vector<std::uint8_t>(32, 255)});
  dressed->SetSlotPicture(dressed->FindSlot("lamp"), WholePicture(photo));
  const Drawn drawn = Draw(dressed);
  // The lamp now has a texture of its own and can no longer share a part with the hand.
  ASSERT_EQ(drawn.parts.size(), 2u);
  EXPECT_EQ(drawn.parts[1].texture, photo);
  // The picture is centred on its bone at the origin: half of 2 by 4 pixels is 1 by 2, or 0.01 by
  // 0.02 units.
  EXPECT_EQ(drawn.parts[1].mesh.vertices[2].position, Vec3(0.01f, 0.02f, 0));
  // Unlike the material, the picture of a slot is given back by Reset, and the two slots share a
  // part again.
  dressed->Reset();
  EXPECT_EQ(Draw(dressed).parts.size(), 1u);
}

TEST_F(SkeletonFigureTest, WhatABoneHidesNeedsNoTexture) {
  Ref<SkeletonFigure> figure = Make("figure");
  figure->SetSlotPicture(figure->FindSlot("hand"), WholePicture(Plain()));
  EXPECT_EQ(Draw(figure).parts.size(), 2u);
  BonePose arm = figure->GetBone(figure->FindBone("arm"));
  // The hand hangs below the arm and shrinks to nothing with it, so its picture drops out and only
  // the lamp on the sheet is left.
  arm.scale = Vec2(0);
  figure->SetBone(figure->FindBone("arm"), arm);
  const Drawn drawn = Draw(figure);
  ASSERT_EQ(drawn.parts.size(), 1u);
  EXPECT_EQ(drawn.parts[0].texture, m_Data->sheets[0].texture);
}

TEST_F(SkeletonFigureTest, ItsMaterialsCutItAtTheSides) {
  Ref<SkeletonFigure> figure = Make("figure");
  const MaterialPtr own = m_Data->Materials().front()->Copy();
  figure->ReplaceMaterial(m_Data->Materials().front(), own);
  own->Set("_ClippingLeft", -1);
  own->Set("_ClippingRight", 1.5f);  // through the middle of the hand
  // The hand is 10 pixels wide around x = 150, so it spans 1.45 to 1.55 units and the limit at 1.5
  // halves it. Its region covers the whole sheet, so the cut edge must also lie at 0.5 in the
  // texture.
  const Mesh mesh = Draw(figure).parts.at(0).mesh;
  float right = 0, place = 0;
  for (const Vertex& vertex : mesh.vertices) {
    if (vertex.position.x > right) right = vertex.position.x, place = vertex.place.x;
  }
  EXPECT_FLOAT_EQ(right, 1.5f);
  EXPECT_NEAR(place, 0.5f, 1e-5f);
  // The limits do not move with the figure: at x = 9 everything lies beyond 1.5, and the part
  // remains without triangles.
  figure->GetNode()->SetLocalPosition({9, 0, 0});
  EXPECT_TRUE(Draw(figure).parts[0].mesh.indices.empty());
}

TEST_F(SkeletonFigureTest, NothingIsToldAfterTheFigureWasDestroyed) {
  Ref<SkeletonFigure> figure = Make("figure");
  int told = 0;
  SkeletonEntryPtr entry = figure->Set(0, "wave", true);
  entry->SetOnComplete([&](SkeletonEntry&) {
    ++told;
    Destroy(figure->GetNode());
  });
  // A second at this scale is 100 seconds, or fifty passes of the motion. The handler destroys the
  // figure at the first, and neither the rest of that step nor the next frame may call it again.
  figure->SetTimeScale(100);
  frame::Run(1);
  frame::Run(1);
  EXPECT_EQ(told, 1);
  EXPECT_TRUE(entry->HasEnded());
}

}  // namespace
}  // namespace engine
