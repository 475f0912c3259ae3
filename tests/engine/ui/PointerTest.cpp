/*
 * Sends touches through the pointer and checks which nodes hear of them, in which order, and what
 * lies under a point. Feed calls queue the raw input and Run lets frames pass that turn it into
 * events. Listeners write the events they are set to hear into one shared record, which
 * Listener::Take hands over, so a single string shows the order across several nodes. The last
 * tests leave the listeners aside and look at the pointer's own state, at click handlers and at
 * colliders.
 */
#include "Stage.h"
#include "engine/render/Collider.h"
#include "engine/render/Layers.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace engine {
namespace {

using enum PointerKind;

class PointerTest : public StageTest {
 protected:
  // Down, moves in frames of their own, and up.
  static std::string Stroke(std::vector<Vec2> places, bool lost = false) {
    // ADoubleClickAgreesToNothing shows that a quick second click can be swallowed but one after a
    // pause of twelve frames is not. Fifteen keep one stroke from disturbing the next.
    Run(15);  // in no hurry
    pointer::FeedDown(0, At(places.front()));
    Run();
    for (const Vec2& place : places) {
      // The first move goes to where the finger already is, and so causes no drag.
      pointer::FeedMove(0, At(place));
      Run();
    }
    // A lost touch ends without a place of its own.
    lost ? pointer::FeedLost(0) : pointer::FeedUp(0, At(places.back()));
    Run();
    return Listener::Take();
  }
};

TEST_F(PointerTest, OneTouchInOrder) {
  const Ref<Node> button = AddPlate(canvas, {0, 0}, {100, 100});
  AddPlate(button, {0, 0}, {40, 40});  // its picture belongs to it
  Listen(button);
  EXPECT_EQ(Stroke({{0, 0}}), "enter down maybe up click exit");
  // A press of one object lives through any drag that ends over it.
  EXPECT_EQ(Stroke({{0, 0}, {45, 0}, {0, 0}}), "enter down maybe begin drag drag up click end exit");
  EXPECT_EQ(Stroke({{0, 0}, {9, 0}}), "enter down maybe up click exit");  // within the threshold
  // The button reaches 50 from its centre. A release at 80 lies outside, so there is no click, and
  // the exit has already been told.
  EXPECT_EQ(Stroke({{0, 0}, {80, 0}}), "enter down maybe exit begin drag up end");
  EXPECT_EQ(Stroke({{0, 0}, {80, 0}, {0, 0}}),
            "enter down maybe exit begin drag enter drag up click end exit");
  // A lost touch still closes what was begun, with up and end, but never clicks.
  EXPECT_EQ(Stroke({{0, 0}, {45, 0}}, true), "enter down maybe begin drag up end exit");
  screen::SetSize(2 * screen::DESIGN_WIDTH, 2 * screen::DESIGN_HEIGHT);
  // The drag threshold grows with the screen: on one twice as large, 19 is still no drag.
  EXPECT_EQ(Stroke({{0, 0}, {19, 0}}), "enter down maybe up click exit");  // the same way on the glass
}

TEST_F(PointerTest, ADragThatAnotherTakesEndsThePress) {
  const Ref<Node> area = AddPlate(canvas, {0, 0}, {300, 300});
  const Ref<Node> button = AddPlate(area, {0, 0}, {100, 100});
  Listen(area, "area-", {POSSIBLE_DRAG, BEGIN_DRAG, DRAG, END_DRAG});
  Listen(button, "", {DOWN, UP, CLICK});
  EXPECT_EQ(Stroke({{0, 0}}), "down area-maybe up click");
  // When the drag begins, the button gets its up at once. The finger returns to it before the
  // release, but the press is over and no click follows.
  EXPECT_EQ(Stroke({{0, 0}, {30, 0}, {0, 0}}), "down area-maybe area-begin up area-drag area-drag area-end");
}

TEST_F(PointerTest, OnlyTheInnermostIsTapped) {
  const Ref<Node> outer = AddPlate(canvas, {0, 0}, {200, 200}), inner = AddPlate(outer, {0, 0}, {100, 100});
  Listen(outer, "outer-", {CLICK});
  const Ref<Listener> listener = Listen(inner, "inner-", {CLICK});
  Tap({0, 0});
  EXPECT_EQ(Listener::Take(), "inner-click");
  // 80 lies outside the inner plate, which reaches 50, and inside the outer one, which reaches
  // 100.
  Tap({80, 0});
  EXPECT_EQ(Listener::Take(), "outer-click");
  // Without a listener that is enabled, the inner plate passes the click on to its parent.
  listener->SetEnabled(false);
  Tap({0, 0});
  EXPECT_EQ(Listener::Take(), "outer-click");
}

// A question comes in over the button that asks it, with its answer below the finger.
TEST_F(PointerTest, ADoubleClickAgreesToNothing) {
  const Ref<Node> button = AddPlate(canvas, {0, 0}, {100, 100}),
                  neighbour = AddPlate(canvas, {100, 0}, {100, 100}),
                  question = AddPlate(canvas, {0, 0}, {300, 300}),
                  answer = AddPlate(question, {0, 0}, {300, 100});
  // The question is added after the button and covers it as soon as this handler shows it.
  Listen(button, "ask-", {CLICK})->then = [question](PointerKind, PointerEvent&) {
    question->SetActive(true);
  };
  Listen(neighbour, "neighbour-", {CLICK});
  Listen(answer, "agree-", {CLICK});
  // Returns a function, so that each case carries its own pause and one of them can run a single
  // long frame instead.
  const auto wait = [](int frames) { return [frames] { Run(frames); }; };
  struct Case {
    const char* name;
    float first, second;  // where, from left to right
    std::function<void()> pause;
    const char* heard;
  };
  // The second click is swallowed when it comes soon and near the first. One frame of 0.6 seconds
  // does not count as a pause, since the player saw nothing in it. A distance of 30 is near, 60 is
  // not. In the last case the two clicks are only 20 apart, but no question has come in between,
  // so both count.
  const Case cases[] = {
      {"at once", 0, 3, wait(2), "ask-click"},
      {"slowly", 0, 3, wait(8), "ask-click"},
      {"no double click", 0, 3, wait(12), "ask-click agree-click"},
      {"while the question takes long to come", 0, 3, [] { frame::Run(0.6f); }, "ask-click"},
      {"by a finger, which is not that exact", 0, 30, wait(2), "ask-click"},
      {"elsewhere", 0, 60, wait(2), "ask-click agree-click"},
      {"on two that lie side by side", 60, 40, wait(2), "neighbour-click ask-click"},
  };
  for (const Case& one : cases) {
    // Each case starts with the question hidden; the one before may have left it open.
    question->SetActive(false);
    Tap({one.first, 0});
    one.pause();
    pointer::FeedDown(0, At({one.second, 0}));
    pointer::FeedUp(0, At({one.second, 0}));
    // A press and release fed together are spread over two frames, so one would not be enough.
    Run(2);
    EXPECT_EQ(Listener::Take(), one.heard) << one.name;
  }

  question->SetActive(false);
  Tap({0, 0});
  // These taps follow each other faster than the pause that was too short above. If every
  // swallowed tap started the wait anew, none would get through.
  for (int more = 0; more < 3; ++more) {
    Run(3);
    pointer::FeedDown(0, At({0, 0}));
    pointer::FeedUp(0, At({0, 0}));
    Run(2);
  }
  EXPECT_EQ(Listener::Take(), "ask-click agree-click") << "who goes on tapping gets through";
}

// A button hides its normal picture under the finger and shows the pressed one.
TEST_F(PointerTest, PartsMayChangeUnderTheFinger) {
  const Ref<Node> button = AddPart(canvas, {0, 0}, {100, 100});
  const Ref<Node> normal = AddPlate(button, {0, 0}, {100, 100}),
                  pressed = AddPlate(button, {0, 0}, {100, 100});
  pressed->SetActive(false);
  Listen(button, "", {ENTER, EXIT, DOWN, UP, CLICK})->then = [normal, pressed](PointerKind kind,
                                                                               PointerEvent&) {
    // The picture that was touched vanishes during the press. Both pictures belong to the button,
    // so it hears neither an exit nor a second enter, and the click still comes.
    if (kind == DOWN) normal->SetActive(false), pressed->SetActive(true);
  };
  EXPECT_EQ(Stroke({{0, 0}, {3, 0}}), "enter down up click exit");
  // Hidden during its press: no click.
  pointer::FeedDown(0, At({0, 0}));
  Run(2);
  button->SetActive(false);
  pointer::FeedUp(0, At({0, 0}));
  Run();
  // A button hidden during its press hears nothing more, not even up or exit.
  EXPECT_EQ(Listener::Take(), "enter down");
}

TEST_F(PointerTest, AHandlerMayDestroyItsRow) {
  const Ref<Node> row = AddPlate(canvas, {0, 0}, {100, 100});
  const Ref<Node> behind = AddPlate(canvas, {0, 0}, {100, 100}, "Behind");
  // Puts it before the row among its siblings, so that it lies underneath.
  behind->SetIndex(0);
  Listen(behind, "behind-", {CLICK});
  Listen(row)->then = [row](PointerKind kind, PointerEvent&) {
    if (kind == UP) Destroy(row);
  };
  // Once the row is gone, neither click nor exit reaches it. The plate behind, now uncovered, must
  // not get the click in its place.
  EXPECT_EQ(Stroke({{0, 0}}), "enter down maybe up");
  EXPECT_FALSE(row);
}

TEST_F(PointerTest, GroupsShutPartsOrLetTouchesThrough) {
  const Ref<Node> behind = AddPlate(canvas, {0, 0}, {200, 200}), panel = AddPart(canvas, {0, 0}, {100, 100});
  const Ref<Node> button = AddPlate(panel, {0, 0}, {100, 100});
  Listen(behind, "behind-", {CLICK});
  Listen(button, "", {CLICK});
  const Ref<CanvasGroup> group = panel->Add<CanvasGroup>();
  group->SetAlpha(0);
  Tap({0, 0});
  EXPECT_EQ(Listener::Take(), "click");  // unseen, but there
  group->SetTakesInput(false);
  Tap({0, 0});
  // A group that takes no input still stops the touch: neither the button nor the plate behind
  // hears it.
  EXPECT_EQ(Listener::Take(), "");
  group->SetCatchesTouches(false);
  Tap({0, 0});
  // Only now do touches fall through to what lies behind.
  EXPECT_EQ(Listener::Take(), "behind-click");
  group->SetEnabled(false);
  Tap({0, 0});
  // Switched off, the group has no effect, whatever its settings.
  EXPECT_EQ(Listener::Take(), "click");
}

TEST_F(PointerTest, WordsCatchTouchesOnlyForTheirControl) {
  const Ref<Node> behind = AddPlate(canvas, {0, 0}, {200, 200}),
                  control = AddPart(canvas, {0, 0}, {200, 200});
  const Ref<Node> words = AddPart(control, {0, 0}, {100, 100});
  words->Add<Label>();
  Listen(behind, "behind-", {CLICK});
  Tap({0, 0});
  EXPECT_EQ(Listener::Take(), "behind-click");
  const Ref<Listener> listener = Listen(control);
  // A label is hit only if a node above it listens for something a press can lead to. Entering and
  // scrolling are not enough. The kinds are changed in place, and the next query must respect them
  // without a frame.
  for (const PointerKind kind : {CLICK, DOWN, DRAG}) {
    listener->kinds = {kind};
    EXPECT_EQ(pointer::HitsAt(At({0, 0})).front().node, words);
  }
  listener->kinds = {ENTER, SCROLL};
  EXPECT_EQ(pointer::HitsAt(At({0, 0})).front().node, behind);
}

TEST_F(PointerTest, HitsFollowDrawing) {
  const Ref<Camera> upper = Node::Create("Upper")->Add<Camera>();
  const Ref<Node> second = AddCanvas(camera, 0), high = AddCanvas(camera, 3), above = AddCanvas(upper, -1);
  const Ref<Node> all[] = {
      AddPlate(canvas, {0, 0}, {50, 50}, "first"), AddPlate(canvas, {0, 0}, {50, 50}, "sibling"),
      AddPlate(second, {0, 0}, {50, 50}, "second"), AddPlate(high, {0, 0}, {50, 50}, "high"),
      AddPlate(above, {0, 0}, {50, 50}, "above")};
  const auto names = [] {
    std::string text;
    for (const pointer::Hit& hit : pointer::HitsAt(At({0, 0}))) text += hit.node->Name() + " ";
    return text;
  };
  // Cameras decide first, then the order of the canvases, then which came later. So the canvas
  // with order -1 comes out on top, because its camera draws last.
  EXPECT_EQ(names(), "above high second sibling first ");
  all[0]->SetIndex(1);
  camera->SetDepth(0.5f);
  // The greater depth lifts the first camera over the other, and the changed index swaps the two
  // siblings.
  EXPECT_EQ(names(), "high second first sibling above ");
  upper->SetEnabled(false);
  high->Get<Canvas>()->SetEnabled(false);
  all[2]->Get<Plate>()->SetCatchesTouches(false);
  EXPECT_EQ(names(), "first sibling ");
  // Moved into another canvas, it is hit through that one at once.
  all[0]->SetParent(all[3]->Parent());
  high->Get<Canvas>()->SetEnabled(true);
  // The inset of 680 reaches past the centre at 667, so the mask cuts off both plates of this
  // canvas at the point asked.
  high->Add<RectMask>()->SetInsets({0, 0, 680, 0});
  EXPECT_EQ(names(), "sibling ");
}

TEST_F(PointerTest, EdgesLastOneFrame) {
  struct Seen {
    bool pressed, held, released;
    std::size_t touches;
    bool operator==(const Seen&) const = default;
  };
  // Runs one frame and then takes down what the pointer shows in it.
  const auto look = [] {
    Run();
    return Seen{pointer::Pressed(), pointer::Held(), pointer::Released(), pointer::Touches().size()};
  };
  // A tap within one frame is spread over two, and so is the next one that follows at once.
  pointer::FeedDown(0, {10, 20});
  pointer::FeedUp(0, {10, 20});
  pointer::FeedDown(0, {30, 20});
  pointer::FeedLost(0);
  EXPECT_EQ(look(), (Seen{true, true, false, 1}));
  EXPECT_EQ(look(), (Seen{false, false, true, 1}));
  EXPECT_EQ(pointer::Touches().front().phase, pointer::Phase::ENDED);
  EXPECT_EQ(look(), (Seen{true, true, false, 1}));
  // A lost touch ends without counting as released. It is listed for this one frame and is gone in
  // the next.
  EXPECT_EQ(look(), (Seen{false, false, false, 1}));
  EXPECT_EQ(look(), (Seen{false, false, false, 0}));
  // A second finger does nothing.
  pointer::FeedDown(1, {10, 20});
  pointer::FeedDown(2, {700, 20});
  pointer::FeedMove(2, {800, 20});
  // The second finger is neither listed nor able to move the position, and its release below ends
  // nothing.
  EXPECT_EQ(look(), (Seen{true, true, false, 1}));
  EXPECT_EQ(pointer::Position(), Vec2(10, 20));
  pointer::FeedUp(2, {800, 20});
  pointer::FeedUp(1, {10, 20});
  EXPECT_EQ(look(), (Seen{false, false, true, 1}));
  pointer::FeedBack(true);
  Run();
  EXPECT_FALSE(pointer::BackReleased());
  pointer::FeedBack(false);
  Run();
  EXPECT_TRUE(pointer::BackReleased());
  Run();
  EXPECT_FALSE(pointer::BackReleased());
}

TEST_F(PointerTest, AClickRunsWhatIsSetAtItsEnd) {
  const Ref<Node> node = AddPlate(canvas, {0, 0}, {100, 100});
  const Ref<Button> button = node->Add<Button>();
  std::string calls;
  button->SetOnClick([&calls] { calls += "old "; });
  pointer::FeedDown(0, At({0, 0}));
  Run();
  // Replaces the handler between press and release, and then once more from within itself. The
  // running handler must survive being replaced.
  button->SetOnClick([&calls, button] {
    calls += "new ";
    button->SetOnClick([&calls] { calls += "next "; });
  });
  // Added behind the handler that replaces itself, this one is dropped by that replacement before
  // its turn comes.
  button->AddOnClick([&calls] { calls += "never "; });
  pointer::FeedUp(0, At({0, 0}));
  Run();
  EXPECT_EQ(calls, "new ");
  Tap({0, 0});
  EXPECT_EQ(calls, "new next ");
}

TEST_F(PointerTest, ARayMeetsTheNearestCollider) {
  const auto add = [](float distance, const char* layer) {
    const Ref<Node> node = Node::Create(layer);
    node->SetPosition({1, 0, distance});
    node->SetLayer(layers::Number(layer));
    return node->Add<Collider>();
  };
  const Ref<Collider> far = add(20, "Bg"), near = add(10, "Bg"), other = add(5, "Staff");
  // The collider of the other layer is the nearest of all, at 5, and the mask must pass over it.
  const std::uint64_t mask = layers::Bit(layers::Number("Bg"));
  const auto find = [&](Vec2 place) { return FindCollider(*camera, At(place), 100, mask); };
  EXPECT_EQ(find({100, 0}), near);
  EXPECT_FALSE(find({40, 0}));
  near->SetEnabled(false);
  EXPECT_EQ(find({100, 0}), far);
  // One unit beyond the reach of 100 that the search is given.
  far->GetNode()->SetPosition({1, 0, 101});
  EXPECT_FALSE(find({100, 0}));
}

}  // namespace
}  // namespace engine
