// A field to type into. A touch outside ends the edit when it is lifted, right before its click, in the same
// pass.
#pragma once

#include <string>

#include "engine/scene/Template.h"
#include "engine/ui/HandlerList.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"

namespace engine {

class InputField : public Component, public PointerReceiver {
 public:
  enum class Keyboard { DEFAULT, ASCII, NUMBERS, PHONE };
  using TextHandler = Callable<void(const std::string&)>;
  // Gives the character to put in, or 0 to refuse it.
  using Filter = Callable<char32_t(const std::string& text, int place, char32_t character)>;

  static void Describe(Description& description);

  const std::string& Text() const { return m_Text; }
  void SetText(
      std::string_view text);  // raises "changed", never "end of edit"; not again inside that handler
  int Limit() const { return m_Limit; }  // in 16-bit units, 0 for none
  void SetLimit(int units) { m_Limit = units; }
  Keyboard GetKeyboard() const { return m_Keyboard; }
  void SetKeyboard(Keyboard keyboard) { m_Keyboard = keyboard; }
  void SetFilter(Filter filter) { m_Filter = std::move(filter); }
  void SetOnChange(TextHandler handler) { Replace(m_OnChange, std::move(handler)); }
  void SetOnEnd(TextHandler handler) { Replace(m_OnEnd, std::move(handler)); }
  void AddOnChange(TextHandler handler) { m_OnChange.Add(std::move(handler)); }
  void AddOnEnd(TextHandler handler) { m_OnEnd.Add(std::move(handler)); }
  bool Interactable() const { return m_Interactable; }
  void SetInteractable(bool interactable) { m_Interactable = interactable; }

  bool Focused() const;
  void Focus();
  void EndEdit();  // what is still being composed is taken first
  static Ref<InputField> Current();

  void OnCreated() override;
  void OnUpdate() override;
  void OnDeactivated() override;
  bool Takes(PointerKind kind) const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 private:
  using TextHandlers = HandlerList<void(const std::string&)>;
  static void Replace(TextHandlers& handlers, TextHandler handler) {
    handlers.Clear();
    handlers.Add(std::move(handler));
  }

  friend struct TypingAccess;
  void Change(std::string text);
  void Insert(std::string_view text);
  void ShowText();
  float CaretPlace(int unit) const;
  void PlaceCaret(int unit);

  std::string m_Text;
  std::string m_Composed;  // by the input method, not yet taken
  int m_Caret = 0;         // in 16-bit units
  float m_LabelX = 0;
  double m_FocusedAt = 0;
  int m_Limit = 0;
  Keyboard m_Keyboard = Keyboard::DEFAULT;
  bool m_Interactable = true;
  bool m_Telling = false;
  bool m_Password = false;
  Filter m_Filter;
  TextHandlers m_OnChange;
  TextHandlers m_OnEnd;
  Binding m_BoundEnd;
  Ref<Label> m_Label;
  Ref<Node> m_Placeholder;
  Ref<Node> m_CaretMark;
};

namespace typing {
// From the host, the pilot and tests.
enum class Key { BACKSPACE, DELETE, LEFT, RIGHT, HOME, END, RETURN, TAB };
void FeedText(std::string text);
void FeedComposition(std::string text);
void FeedKey(Key key);
bool IsWanted(Rect& place);  // whether a field is focused, and where on the screen it stands
}  // namespace typing

}  // namespace engine
