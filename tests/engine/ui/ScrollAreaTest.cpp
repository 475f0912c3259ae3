#include "engine/ui/ScrollArea.h"

#include "Stage.h"
#include "engine/ui/Layout.h"

namespace engine {
namespace {

// Rows of 100 in a view of 300 by 300.
class ScrollAreaTest : public StageTest {
 protected:
  void SetUp() override {
    StageTest::SetUp();
    const Ref<Node> view = AddPlate(canvas, {0, 0}, {300, 300});
    area = view->Add<ScrollArea>();
    area->SetHorizontal(false);
    content = AddPart(view, {0, 0}, {300, 0});
    content->SetPivot({0.5f, 1});
    content->SetAnchorMin({0.5f, 1});
    content->SetAnchorMax({0.5f, 1});
    content->Add<VerticalLayout>();
    content->Add<SizeFitter>()->SetFits(false, true);
    area->SetContent(content);
  }
  void Fill(int rows) {
    for (const Ref<Node>& row : content->Children()) Destroy(row);
    for (int i = 0; i < rows; ++i) AddPlate(content, {0, 0}, {300, 100});
  }
  float Place() const { return content->AnchoredPosition().y; }

  Ref<ScrollArea> area;
  Ref<Node> content;
};

TEST_F(ScrollAreaTest, PositionIsReadAndWrittenWithinOneCall) {
  std::string told;
  area->AddOnMove(
      [&told](Vec2 position) { told += std::to_string(static_cast<int>(position.y * 100)) + " "; });
  Fill(7);
  EXPECT_EQ(area->VerticalPosition(), 1);
  area->SetVerticalPosition(0.75f);
  EXPECT_EQ(Place(), 100);
  area->SetVerticalPosition(0.25f);
  EXPECT_EQ(area->VerticalPosition(), 0.25f);
  area->SetVerticalPosition(-1.4f);
  EXPECT_EQ(Place(), 400);
  area->SetVerticalPosition(std::nanf(""));
  EXPECT_EQ(Place(), 400);
  EXPECT_EQ(told, "75 25 0 ");
  // Bought in the middle of a list: rows made anew and the place restored, in one call.
  area->SetVerticalPosition(0.5f);
  Fill(6);
  area->SetVerticalPosition(0.5f);
  EXPECT_EQ(Place(), 150);
  // What fits shows its top, whatever is set.
  Fill(2);
  area->SetVerticalPosition(0);
  EXPECT_EQ(Place(), 0);
  EXPECT_EQ(area->Position(), Vec2(0, 1));
}

TEST_F(ScrollAreaTest, DragsGlidesAndSpringsBack) {
  Fill(20);
  const auto drag = [](float to, int resting) {
    pointer::FeedDown(0, At({0, 0}));
    Run();
    for (int step = 1; step <= 5; ++step) {
      pointer::FeedMove(0, At({0, to * static_cast<float>(step) / 5}));
      Run();
    }
    Run(resting);
    pointer::FeedUp(0, At({0, to}));
    Run();
  };
  drag(100, 0);
  EXPECT_GT(Place(), 85);  // the content starts with the drag, 20 later than the finger
  EXPECT_GT(area->Velocity().y, 100);
  Listen(content->Child(1));  // a touch stops it, also one that a row keeps for itself
  Listen(content->Child(2));
  pointer::FeedDown(0, At({0, 0}));
  Run();
  EXPECT_EQ(area->Velocity(), Vec2(0));
  pointer::FeedUp(0, At({0, 0}));
  Run();
  Destroy(content->Child(1)->Get<Listener>());
  Destroy(content->Child(2)->Get<Listener>());
  const float stopped = Place();
  Run(5);
  EXPECT_EQ(Place(), stopped);
  drag(100, 20);  // a finger that rests before it lifts
  EXPECT_NEAR(Place(), stopped + 80, 1);

  area->SetVerticalPosition(1);
  pointer::FeedDown(0, At({0, 140}));
  pointer::FeedMove(0, At({0, 120}));
  pointer::FeedMove(0, At({0, -140}));
  Run();
  EXPECT_LT(Place(), -90);  // pulled by less than the finger's way
  EXPECT_GT(Place(), -200);
  EXPECT_GT(area->VerticalPosition(), 1);
  pointer::FeedUp(0, At({0, -140}));
  Run(30);
  EXPECT_NEAR(Place(), 0, 0.5f);

  area->SetMovement(ScrollArea::Movement::CLAMPED);
  drag(-100, 0);
  EXPECT_NEAR(Place(), 0, 1e-3f);
  // Code that moves the content while the area is free has the last word.
  area->SetMovement(ScrollArea::Movement::FREE);
  area->SetInertia(false);
  content->SetAnchoredY(-777);
  Run(3);
  EXPECT_EQ(Place(), -777);
}

TEST_F(ScrollAreaTest, TakesRecordsMadeByCode) {
  Fill(20);
  PointerEvent event;
  event.position = At({0, 0});
  area->EndDrag(event);
  area->Drag(event);
  area->BeginDrag(event);
  EXPECT_EQ(Place(), 0);
  event.position = At({0, 60});
  area->Drag(event);
  EXPECT_NEAR(Place(), 60, 1e-3f);
  area->EndDrag(event);
  area->EndDrag(event);
}

TEST_F(ScrollAreaTest, AWheelTurnedTowardsHerLeadsDown) {
  Fill(20);
  pointer::FeedScroll(At({0, 0}), {0, -2});
  Run();
  EXPECT_EQ(Place(), 2 * area->WheelSensitivity());
}

TEST_F(ScrollAreaTest, AWheelTurnsAListThatRunsSidewaysToo) {
  content->SetSizeDelta({900, 0});
  area->SetHorizontal(true);
  area->SetVertical(false);
  pointer::FeedScroll(At({0, 0}), {0.1f, -1});  // fingers on a touchpad stray
  Run();
  EXPECT_EQ(content->AnchoredPosition().x, -area->WheelSensitivity());
}

TEST_F(ScrollAreaTest, TheBarShowsWhenThereIsMore) {
  const Ref<Node> node = AddPlate(canvas, {200, 0}, {10, 300});
  const Ref<ScrollBar> bar = node->Add<ScrollBar>();
  area->SetVerticalBar(bar);
  Fill(3);
  Run();
  EXPECT_FALSE(node->Active());
  Fill(4);
  Run();
  EXPECT_TRUE(node->Active());
  bar->SetValue(0);
  EXPECT_EQ(Place(), 100);
  EXPECT_EQ(bar->Value(), 0);
  pointer::FeedScroll(At({200, 0}), {0, 1});
  Run();
  EXPECT_EQ(Place(), 100 - area->WheelSensitivity());
}

}  // namespace
}  // namespace engine
