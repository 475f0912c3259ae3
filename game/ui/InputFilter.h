// Keeps a field to one class of characters, whatever the player types or pastes.
#pragma once

#include "engine/ui/InputField.h"

namespace game {

class InputFilter {
 public:
  enum FilterType { Number = 0, Digit, XDigit, Alphabet, AlNum, Graph, Print, Kana };
  using FilterDelegate = std::string (*)(std::string_view);
  using Listener = engine::InputField::TextHandler;

  explicit InputFilter(engine::Ref<engine::InputField> field) : m_Field(std::move(field)) {}
  const engine::Ref<engine::InputField>& Field() const { return m_Field; }

  // A listener hears each change and the end of each edit.
  InputFilter& RemoveListener();
  InputFilter& AddListener(const Listener& listener);
  InputFilter& AddFilter(FilterDelegate filter);
  InputFilter& AddFilterType(FilterType type);  // with the keyboard that fits
  static FilterType ValueOfFilterType(int number);

 private:
  engine::Ref<engine::InputField> m_Field;
};

}  // namespace game
