/*
 * Attaches character filters to an input field by listening to its changes. AddFilterType picks a
 * filter and a keyboard, and AddFilter cleans the present text and then registers the same step
 * through AddListener. The setters return the object, so calls can be chained.
 */
#include "game/ui/InputFilter.h"

#include "game/util/TextFilter.h"

namespace game {

// Filters are listeners too, so they go as well and have to be added again.
InputFilter& InputFilter::RemoveListener() {
  m_Field->SetOnChange({});
  m_Field->SetOnEnd({});
  return *this;
}

InputFilter& InputFilter::AddListener(const Listener& listener) {
  m_Field->AddOnChange(listener);
  m_Field->AddOnEnd(listener);
  return *this;
}

InputFilter& InputFilter::AddFilter(FilterDelegate filter) {
  // Captures the field and not this, so the filter keeps working after the InputFilter is gone.
  const auto apply = [field = m_Field, filter] {
    const std::string kept = filter(field->Text());
    if (kept != field->Text()) field->SetText(kept);
  };
  apply();
  return AddListener([apply](const std::string&) { apply(); });
}

InputFilter& InputFilter::AddFilterType(FilterType type) {
  using Keyboard = engine::InputField::Keyboard;
  // Indexed by FilterType, so the order must follow the enum. Kana has no entry and is kept away
  // from the table below.
  static constexpr FilterDelegate FILTERS[] = {TextFilter::Number,   TextFilter::Digit, TextFilter::XDigit,
                                               TextFilter::Alphabet, TextFilter::AlNum, TextFilter::Graph,
                                               TextFilter::Print};
  if (type < Number || type > Kana) return *this;
  if (type != Kana) AddFilter(FILTERS[type]);
  m_Field->SetKeyboard(type == Kana    ? Keyboard::DEFAULT
                       : type == Digit ? Keyboard::NUMBERS
                                       : Keyboard::ASCII);
  return *this;
}

InputFilter::FilterType InputFilter::ValueOfFilterType(int number) {
  // 2 gives XDigit, while -1, 7 and 99 give Kana, which filters nothing.
  return number >= Number && number < Kana ? static_cast<FilterType>(number) : Kana;
}

}  // namespace game
