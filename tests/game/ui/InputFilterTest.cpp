/*
 * Puts a filter on an input field that already holds text and checks that this text and a later
 * one lose what is not a digit. The filter also selects the keyboard for numbers, and numbers that
 * name no filter type fall back to Kana.
 */
#include "game/ui/InputFilter.h"

#include "tests/engine/ui/Stage.h"

namespace game {
namespace {

using InputFilterTest = StageTest;

TEST_F(InputFilterTest, AFieldForDigitsTakesNothingElse) {
  const Ref<InputField> field = AddPlate(canvas, {0, 0}, {300, 40})->Add<InputField>();
  field->SetText("a1b2");
  std::string heard;
  field->SetOnChange([&heard](const std::string& text) { heard += text + " "; });
  // The filter object is gone after this line, yet the text set below is still filtered, so the
  // field itself must hold what is needed.
  InputFilter(field).AddFilterType(InputFilter::ValueOfFilterType(1));
  EXPECT_EQ(field->Text(), "12");
  EXPECT_EQ(field->GetKeyboard(), InputField::Keyboard::NUMBERS);
  field->SetText("12x3");
  EXPECT_EQ(field->Text(), "123");
  // The listener came after "a1b2" and so never heard it. It hears "12" when the filter cleans the
  // field, and later "12x3" as it was set, before the x is taken out.
  EXPECT_EQ(heard, "12 12x3 ");  // a listener of the screen's own stays
  EXPECT_EQ(InputFilter::ValueOfFilterType(7), InputFilter::Kana);
  EXPECT_EQ(InputFilter::ValueOfFilterType(-1), InputFilter::Kana);
}

}  // namespace
}  // namespace game
