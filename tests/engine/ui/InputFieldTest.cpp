/*
 * Feeds keys, text, compositions and touches to input fields and checks what they keep and report.
 * The feed calls only queue input; Run lets frames pass in which the focused field takes it. The
 * handlers of the field and of a button append to one string, so the order among them can be
 * compared as well. Some tests add a second field to see where text goes when the focus moves.
 */
#include "engine/ui/InputField.h"

#include "Stage.h"
#include "engine/base/Text.h"
#include "engine/scene/Template.h"
#include "engine/ui/Controls.h"

namespace engine {
namespace {

class InputFieldTest : public StageTest {
 protected:
  void SetUp() override {
    StageTest::SetUp();
    const Ref<Node> node = AddPlate(canvas, {0, 100}, {300, 40});
    field = node->Add<InputField>();
    field->SetOnChange([this](const std::string& text) { calls += "changed:" + text + " "; });
    field->SetOnEnd([this](const std::string& text) { calls += "end:" + text + " "; });
    AddPlate(canvas, {0, -100}, {100, 50})->Add<Button>()->SetOnClick([this] { calls += "click "; });
  }
  // Empties the record, so the next expectation sees only what came since.
  std::string Take() { return std::exchange(calls, {}); }

  Ref<InputField> field;
  std::string calls;
};

// The request that a handler stores last wins, so the search must not come after the tab.
TEST_F(InputFieldTest, ATouchOutsideEndsTheEditRightBeforeItsClick) {
  Tap({0, 100});
  ASSERT_TRUE(field->Focused());
  typing::FeedText("12");
  typing::FeedComposition("月");
  Run();
  // What is still being composed is not reported as a change.
  EXPECT_EQ(Take(), "changed:12 ");
  pointer::FeedDown(0, At({0, -100}));
  Run(3);
  EXPECT_EQ(Take(), "");
  pointer::FeedUp(0, At({0, -100}));
  Run();
  // The release, not the press, ends the edit. The composed sign first becomes part of the text,
  // then the end is told, and only then does the button hear its click.
  EXPECT_EQ(Take(), "changed:12月 end:12月 click ");
  EXPECT_FALSE(field->Focused());
  typing::FeedText("late");
  Run();
  EXPECT_EQ(field->Text(), "12月");
}

// The input method learns of the end only when the next edit begins. Then it hands over once more what it was
// composing.
TEST_F(InputFieldTest, AComposedTextStaysInItsField) {
  const Ref<InputField> next = AddPlate(canvas, {0, 0}, {300, 40})->Add<InputField>();
  const auto compose = [&] {
    Tap({0, 100});
    typing::FeedComposition("你好");
    Run();
  };
  compose();
  Tap({0, 0});
  // The text arrives twice over, once whole and once in pieces. One copy is the leftover of the
  // edit in the other field and is dropped; the other counts as typed.
  for (const char* text : {"你好", "你", "好"}) typing::FeedText(text);
  Run();
  EXPECT_EQ(field->Text(), "你好");
  EXPECT_EQ(next->Text(), "你好");
  next->SetText("");
  typing::FeedComposition("安");
  typing::FeedText("安");
  Run();
  EXPECT_EQ(next->Text(), "安") << "what is composed here belongs here";

  compose();
  Tap({0, 0});
  // After this many frames the same text no longer passes for a leftover and is taken in.
  Run(60);
  typing::FeedText("你好");
  Run();
  EXPECT_EQ(next->Text(), "安你好") << "pasted";
  compose();
  field->GetNode()->SetActive(false);
  Tap({0, 0});
  typing::FeedText("你好");
  Run();
  EXPECT_EQ(next->Text(), "安你好") << "when its window has closed";
}

TEST_F(InputFieldTest, KeysMoveAndEraseWholeCharacters) {
  using enum typing::Key;
  field->SetText("a𝄐b");
  field->Focus();
  // Three steps left pass a, the pair and b, and so reach the start. DELETE takes a, RIGHT steps
  // over both halves of the pair, and BACKSPACE erases them together.
  for (const typing::Key key : {LEFT, LEFT, LEFT, DELETE, RIGHT, BACKSPACE}) typing::FeedKey(key);
  typing::FeedText("<i>\n");
  typing::FeedKey(RETURN);
  Run();
  EXPECT_EQ(field->Text(), "<i>b");
  EXPECT_EQ(Take(), "changed:a𝄐b changed:𝄐b changed:b changed:<i>b end:<i>b ");
}

TEST_F(InputFieldTest, TheTabKeyLeadsToTheNextField) {
  const Ref<InputField> next = AddPlate(canvas, {0, 0}, {300, 40})->Add<InputField>();
  field->Focus();
  typing::FeedKey(typing::Key::TAB);
  // Fed in the same frame as the tab, the digit must already go to the next field.
  typing::FeedText("1");
  Run();
  EXPECT_EQ(Take(), "end: ");
  EXPECT_EQ(next->Text(), "1");
  typing::FeedKey(typing::Key::TAB);
  Run();
  EXPECT_TRUE(field->Focused());
}

TEST_F(InputFieldTest, RefusesWhatDoesNotBelong) {
  struct Case {
    InputField::Keyboard keyboard;
    int limit;
    const char* typed;
    const char* text;
  };
  // In the first case two units are used and the pair needs two more, over the limit of 3. The
  // sign after it would fit but is dropped as well.
  const Case cases[] = {
      {InputField::Keyboard::DEFAULT, 3, "銀鈴𝄐夜", "銀鈴"},  // a pair that does not fit whole stays out
      {InputField::Keyboard::NUMBERS, 0, "a-1２3", "13"},
      {InputField::Keyboard::ASCII, 0, "aé夜b", "ab"},
      {InputField::Keyboard::DEFAULT, 10, "12345678901", "1234567890"},
  };
  for (const Case& one : cases) {
    field->SetText("");
    field->SetKeyboard(one.keyboard);
    field->SetLimit(one.limit);
    field->Focus();
    typing::FeedText(one.typed);
    Run();
    EXPECT_EQ(field->Text(), one.text);
  }
  // A limit of zero means none. The filter refuses a character by returning zero.
  field->SetLimit(0);
  field->SetFilter(
      [](const std::string&, int, char32_t character) { return character == U'x' ? 0 : character; });
  field->SetText("");
  typing::FeedText("oxo");
  Run();
  EXPECT_EQ(field->Text(), "oo");
}

TEST_F(InputFieldTest, ALongPasswordShowsTheLastOfItsDots) {
  const Ref<InputField> secret = Instantiate<InputField>(ReadTemplate(R"(
      <node name="Field"><InputField label="Text" password="true"/><text name="Text" size="300 40"/></node>)",
                                                                      "field"));
  secret->Focus();
  typing::FeedText(std::string(60, 'x'));
  Run();
  const Ref<Label> label = secret->Find("Text")->Get<Label>();
  EXPECT_EQ(label->Text().find('x'), std::string::npos);
  // Sixty dots are wider than the field, so the label slides left until its last mark ends at the
  // right edge, half of 300 from the centre.
  EXPECT_NEAR(label->GetNode()->LocalPosition().x + label->Marks().back().right, 150, 1);
}

// A handler that cuts the text does not call itself.
TEST_F(InputFieldTest, HandlersMayWriteTheText) {
  int count = 0;
  field->SetOnChange([&](const std::string& text) {
    ++count;
    field->SetText(UnitSubstring(text, 0, 2));
  });
  field->Focus();
  typing::FeedText("abc");
  Run();
  EXPECT_EQ(field->Text(), "ab");
  EXPECT_EQ(count, 1);
}

TEST_F(InputFieldTest, TellsTheInputMethodWhereItStands) {
  Rect place;
  EXPECT_FALSE(typing::IsWanted(place));
  field->Focus();
  ASSERT_TRUE(typing::IsWanted(place));
  EXPECT_NEAR(place.x, 667 - 150, 0.01f);
  // The place is in screen pixels and begins at the lower edge: 100 above the centre, less half
  // the height of 40.
  EXPECT_NEAR(place.y, 375 + 80, 0.01f);
  field->GetNode()->SetActive(false);
  EXPECT_FALSE(typing::IsWanted(place));
}

}  // namespace
}  // namespace engine
