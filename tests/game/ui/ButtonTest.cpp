/*
 * Checks what buttons make of a finger: a click, a hold, a repeated hold or nothing at all. A
 * simulated finger goes down, moves and lifts in the middle of the screen, and frames run in
 * between so that the parts can react. Handlers add one letter each to a shared string, and the
 * tests compare that string with what should have been heard. Reading it also empties it, so each
 * comparison starts afresh.
 */
#include "engine/ui/ScrollArea.h"
#include "game/ui/ButtonHold.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOCommonSwitchButton.h"
#include "tests/engine/ui/Stage.h"

namespace game {
namespace {

// A finger on the middle of the screen, where the part under test lies, 200 by 100.
class ButtonTest : public StageTest {
 protected:
  // The names of the inner nodes matter, since the button shows its states by switching them on
  // and off. One template serves both the common button and the switch.
  Ref<Node> AddButton(const char* component, const Ref<Node>& parent) {
    const std::string xml = Format(
        R"(<image name="OK" size="200 100"><{0}/><node name="Button">
             <node name="Normal"/><node name="Press"/><node name="Disable"/>
             <node name="OnNormal"/><node name="OnPress"/><node name="OffNormal"/><node name="OffPress"/>
           </node></image>)",
        component);
    return Instantiate(ReadTemplate(xml, "button"), parent);
  }
  static void Down() { Feed(&pointer::FeedDown, {0, 0}); }
  static void Move(Vec2 place) { Feed(&pointer::FeedMove, place); }
  static void Up(Vec2 place = {0, 0}) { Feed(&pointer::FeedUp, place); }
  // Thirty frames make a second, so 0.5 seconds are 15 frames.
  static void Wait(double seconds) { Run(RoundToInt(static_cast<float>(seconds * 30))); }
  static void Feed(void (*feed)(int, Vec2), Vec2 place) {
    // Every touch is followed by a frame, so even the shortest tap spans one frame between going
    // down and lifting.
    feed(0, At(place));
    Run();
  }

  SimpleFunc Note(char letter) {
    return [this, letter] { heard += letter; };
  }
  std::string Heard() { return std::exchange(heard, {}); }
  std::string heard;
};

TEST_F(ButtonTest, APressEndsInAClickOrAHold) {
  const auto tap = [] { Down(), Up(); };
  const auto press = [](double seconds) {
    Down();
    Wait(seconds);
    Up();
  };
  struct Case {
    const char* name;
    std::function<void(UIOCommonButton&)> prepare;
    std::function<void()> touch;
    const char* heard;
  };
  const SimpleFunc hold = Note('H');
  // C is a click, D a click on a disabled button and H a hold. An ordinary hold starts somewhere
  // between 0.8 and 1.5 seconds. Sliding off has to reset that time, or 0.7 seconds before and 0.7
  // after would add up to a hold. With a limit of 0.5 seconds, Down's frame and 18 more make 19,
  // of which the 15th to the 19th are heard: five times H, then the click.
  const Case cases[] = {
      {"tap", [](auto&) {}, tap, "C"},
      {"disabled", [](auto& button) { button.SetDisable(true); }, tap, "D"},
      {"not active", [](auto& button) { button.SetActive(false); }, tap, ""},
      {"short of a hold", [&](auto& button) { button.SetOnHold(hold); }, [&] { press(0.8); }, "C"},
      {"in a frame that takes long", [&](auto& button) { button.SetOnHold(hold); },
       [] { Down(), frame::Run(1.5f), Up(); }, "C"},
      {"a hold uses the press up", [&](auto& button) { button.SetOnHold(hold); }, [&] { press(1.5); }, "H"},
      {"or each frame, and a click", [&](auto& button) { button.SetOnHold(hold, false, 0.5f); },
       [&] { press(0.6); }, "HHHHHC"},
      {"repeats, and never clicks", [&](auto& button) { button.SetOnKeepHold(hold); }, [&] { press(0.75); },
       "HHHH"},
      {"a click set later ends the repeating",
       [&](auto& button) { button.SetOnKeepHold(hold).SetOnClick(Note('C')); }, tap, "C"},
      {"a limit ends the repeating",
       [&](auto& button) {
         button.SetOnKeepHold([this, &button] {
           heard += 'H';
           // The handler stops its own button in the middle of the repeating, so the button must
           // look at its state again after each call.
           if (heard.size() == 2) button.OnReset();
         });
       },
       [&] { press(2); }, "HH"},
      {"as does one that disables it",
       [&](auto& button) {
         button.SetOnKeepHold([this, &button] {
           heard += 'H';
           if (heard.size() == 2) button.SetDisable(true);
         });
       },
       [&] { press(2); }, "HH"},
      {"or one that hides it, however soon it comes back",
       [&](auto& button) {
         button.SetOnKeepHold([this, &button] {
           heard += 'H';
           button.GetNode()->SetActive(false);
         });
       },
       [&] {
         Down(), Wait(1);
         // The node returns while the finger is still down. The old press must not come to life
         // again, so the single H stays alone.
         canvas->FindByName("OK")->SetActive(true);
         Wait(1), Up();
       },
       "H"},
      {"sliding off starts the hold anew", [&](auto& button) { button.SetOnHold(hold); },
       [] { Down(), Wait(0.7), Move({300, 0}), Wait(1), Move({0, 0}), Wait(0.7), Up(); }, "C"},
      {"lifted elsewhere", [](auto&) {}, [] { Down(), Move({300, 0}), Up({300, 0}); }, ""},
      {"travel is free", [](auto&) {}, [] { Down(), Move({80, 0}), Up({80, 0}); }, "C"},
      {"up to its distance", [](auto& button) { button.SetDragDistance(true, 20); },
       [] { Down(), Move({20, 0}), Up({20, 0}); }, "C"},
      {"and no farther", [](auto& button) { button.SetDragDistance(true, 20); },
       [] { Down(), Move({21, 0}), Move({0, 0}), Up(); }, ""},
      {"a lost touch leaves nothing behind", [&](auto& button) { button.SetOnHold(hold); },
       [] {
         Down(), pointer::FeedLost(0), Run();
         // The new touch begins outside and slides onto the button. That counts neither as a click
         // nor as a hold, because the press did not start there.
         pointer::FeedDown(0, At({300, 0})), Run(), Move({0, 0}), Wait(1.5), Up();
       },
       ""},
  };
  for (const Case& one : cases) {
    const Ref<Node> node = AddButton("UIOCommonButton", canvas);
    const Ref<UIOCommonButton> button = node->Get<UIOCommonButton>();
    button->SetOnClick(Note('C')).SetOnDisableClick(Note('D'));
    // Runs after the click handlers are set, so a case may replace them.
    one.prepare(*button);
    one.touch();
    EXPECT_EQ(Heard(), one.heard) << one.name;
    EXPECT_FALSE(node->Find("Button/Press")->Active()) << one.name;
    Destroy(node);
    Wait(0.5);  // or the next tap would be half a double click
  }
}

TEST_F(ButtonTest, RowsScrollUnderTheirButtons) {
  const Ref<Node> view = AddPlate(canvas, {0, 0}, {300, 300});
  const Ref<ScrollArea> area = view->Add<ScrollArea>();
  // The row sits at 850 in a content that sits at -850, which puts it right under the finger.
  const Ref<Node> content = AddPart(view, {0, -850}, {300, 2000});
  area->SetContent(content);
  const Ref<Node> node = AddButton("UIOCommonButton", content);
  node->SetAnchoredPosition({0, 850});
  // A drag of 80 is far beyond the 20 allowed, so the button gives up its click and the area
  // scrolls.
  node->Get<UIOCommonButton>()->SetOnClick(Note('C')).SetDragDistance(true, 20);
  const float before = content->AnchoredPosition().y;
  Down(), Move({0, 40}), Move({0, 80}), Up({0, 80});
  EXPECT_GT(content->AnchoredPosition().y, before + 30);
  EXPECT_EQ(Heard(), "");

  // A finger that stops them means none of them.
  content->SetAnchoredY(before);
  node->Get<UIOCommonButton>()->SetOnHold(Note('H'));
  // Neither a short touch nor one long enough for a hold may be heard. The speed is set anew each
  // time, as the finger has stopped the rows before.
  for (const double seconds : {0.1, 1.5}) {
    area->SetVelocity({0, 300});
    Down(), Wait(seconds), Up();
    EXPECT_EQ(Heard(), "") << seconds;
  }
  Down(), Up();
  EXPECT_EQ(Heard(), "C");
}

TEST_F(ButtonTest, WhatIsSetBeforeTheFirstShowingStays) {
  const Ref<Node> hidden = AddPart(canvas, {0, 0}, {300, 300});
  hidden->SetActive(false);
  const Ref<Node> node = AddButton("UIOCommonButton", hidden);
  // The button has never been active at this point, so its first showing must not put the normal
  // look back.
  node->Get<UIOCommonButton>()->SetDisable(true);
  hidden->SetActive(true);
  Run();
  EXPECT_TRUE(node->Find("Button/Disable")->Active());
  EXPECT_FALSE(node->Find("Button/Normal")->Active());
}

TEST_F(ButtonTest, ASwitchTurnsUnlessItsHandlerSaysOtherwise) {
  const Ref<Node> node = AddButton("UIOCommonSwitchButton", canvas);
  const Ref<UIOCommonSwitchButton> button = node->Get<UIOCommonSwitchButton>();
  const auto tap = [&] {
    Down(), Up();
    EXPECT_EQ(node->Find("Button/OnNormal")->Active(), button->isOnOffFlag);
    EXPECT_EQ(node->Find("Button/OffNormal")->Active(), !button->isOnOffFlag);
    return button->isOnOffFlag;
  };
  EXPECT_FALSE(tap());
  // The second argument tells whether the switch still turns after the handler. With false the
  // value set here stays; with true the switch turns on from it, so off becomes on.
  button->SetOnClick([&] { button->setSwitchFlag(false, false); });
  EXPECT_FALSE(tap());
  button->SetOnClick([&] { button->setSwitchFlag(false, true); });
  EXPECT_TRUE(tap());
}

TEST_F(ButtonTest, IconsTellATapFromAHold) {
  const Ref<Node> node = AddPlate(canvas, {0, 0}, {200, 200});
  const Ref<ButtonHoldDC> icon = node->Add<ButtonHoldDC>();
  icon->SetOnClick(Note('C'));
  // As long as no hold is set, even three seconds count as a click.
  Down(), Wait(3), Up();
  EXPECT_EQ(Heard(), "C");
  icon->SetOnHold(Note('H'), 1, true);
  Down(), Wait(0.5), Up();
  EXPECT_EQ(Heard(), "C");
  Down(), Wait(1.2), Up();
  EXPECT_EQ(Heard(), "H");
  // Moving by 25 spoils the touch for both, although the finger stays on the icon.
  Down(), Move({25, 0}), Wait(1.2), Up({25, 0});
  EXPECT_EQ(Heard(), "");
  Down(), frame::Run(1.5f), Up();  // a frame that takes long is no hold
  EXPECT_EQ(Heard(), "C");
  // Removed first, so that the next component is alone on this node.
  Destroy(icon);

  node->Add<ButtonHold>()->SetCallBack(Note('T'), {0.5f, 0.1f}, false);
  Down(), Wait(0.75), Up();
  EXPECT_EQ(Heard(), "TTTT");  // after 0.5, 0.6 and 0.7 seconds, and when it lifts
}

}  // namespace
}  // namespace game
