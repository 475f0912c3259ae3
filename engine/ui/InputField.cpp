/*
 * Holds the text that is typed into a field, with one focused field at a time. The Feed functions
 * pack keyboard input into events for pointer::Feed, and Take applies an event to the focused
 * field through TypingAccess. Edits end in Change, which stores the text, shows it and tells the
 * handler if it differs. A running composition is only shown; it joins the text when the input
 * method delivers it or EndEdit inserts it. Carets, limits and label marks are counted in UTF-16
 * units, although the text itself is a byte string.
 */
#include "engine/ui/InputField.h"

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/render/Camera.h"
#include "engine/scene/Description.h"
#include "engine/scene/SceneAccess.h"
#include "engine/ui/InputQueue.h"

namespace engine {
namespace {

constexpr double BLINK_SECONDS = 1;
constexpr double HAND_OVER_SECONDS = 1;  // from the focus on

Ref<InputField> current;
// What the last edit took from the input method. That may hand it over once more when the next one begins.
std::string taken;

bool IsOnKeyboard(InputField::Keyboard keyboard, char32_t character) {
  const bool digit = character >= U'0' && character <= U'9';
  switch (keyboard) {
    case InputField::Keyboard::DEFAULT:
      return true;
    case InputField::Keyboard::ASCII:
      return character < 0x7f;
    case InputField::Keyboard::NUMBERS:
      return digit;
    case InputField::Keyboard::PHONE:
      return digit || character == U'+' || character == U'*' || character == U'#';
  }
  return true;
}

int Units(std::string_view text) {
  return static_cast<int>(UnitCount(text));
}

}  // namespace

// What the keyboard does to a field.
struct TypingAccess {
  static void TakeText(InputField& field, std::string_view text) {
    const bool begins = clock::GameSeconds() - field.m_FocusedAt < HAND_OVER_SECONDS;
    // The remembered text is forgotten whatever the outcome, so at most one delivery is dropped.
    // If the last edit took in "ni" itself and "ni" arrives within a second of the new focus, it
    // is skipped; a second "ni" goes in.
    if (std::exchange(taken, {}) == text && begins) return;
    field.m_Composed.clear();
    field.Insert(text);
  }

  static void Compose(InputField& field, std::string text) {
    // A new composition shows that the input method has moved on, so equal text after it is real
    // input.
    if (!text.empty()) taken.clear();
    field.m_Composed = std::move(text);
    field.ShowText();
  }

  static void TakeKey(InputField& field, typing::Key key) {
    // These keys belong to the input method while it composes.
    if (!field.m_Composed.empty()) return;
    const int end = Units(field.m_Text), caret = field.m_Caret;
    switch (key) {
      case typing::Key::BACKSPACE:
        Erase(field, Step(field, -1), caret);
        break;
      case typing::Key::DELETE:
        Erase(field, caret, Step(field, 1));
        break;
      case typing::Key::LEFT:
        field.m_Caret = Step(field, -1);
        break;
      case typing::Key::RIGHT:
        field.m_Caret = Step(field, 1);
        break;
      case typing::Key::HOME:
        field.m_Caret = 0;
        break;
      case typing::Key::END:
        field.m_Caret = end;
        break;
      case typing::Key::TAB:
        FocusNext(field);
        return;
      case typing::Key::RETURN:
        field.EndEdit();
        return;
    }
    field.ShowText();
  }

  // In the same window; behind the last one comes the first.
  static void FocusNext(const InputField& field) {
    const Ref<Canvas> canvas = Canvas::Of(field.GetNode());
    if (!canvas) return;
    const std::vector<Ref<InputField>> fields = canvas->GetNode()->GetAllBelow<InputField>(false);
    const auto next = std::ranges::find(fields, &field, &Ref<InputField>::Get) + 1;
    (next == fields.end() ? fields.front() : *next)->Focus();
  }

  // The place one character on, never inside one that takes two units.
  static int Step(const InputField& field, int direction) {
    const std::u16string units = ToUnits(field.m_Text);
    const int end = static_cast<int>(units.size());
    int place = std::clamp(field.m_Caret + direction, 0, end);
    const auto isSecondHalf = [&units](int at) {
      return at < static_cast<int>(units.size()) && (units[static_cast<std::size_t>(at)] & 0xfc00) == 0xdc00;
    };
    // In a text of "a", a two-unit character and "b", a step right from 1 meets the second half at
    // 2 and goes on to 3; a step left from 3 goes back to 1.
    if (isSecondHalf(place)) place += direction;
    return std::clamp(place, 0, end);
  }

  static void Erase(InputField& field, int from, int to) {
    if (from >= to) return;
    std::u16string units = ToUnits(field.m_Text);
    units.erase(static_cast<std::size_t>(from), static_cast<std::size_t>(to - from));
    field.m_Caret = from;
    field.Change(FromUnits(units));
  }
};

void InputField::Describe(Description& description) {
  description.Field("text", &InputField::m_Text);
  description.Field("limit", &InputField::m_Limit);
  description.Choice("keyboard", &InputField::m_Keyboard,
                     {{"default", Keyboard::DEFAULT},
                      {"ascii", Keyboard::ASCII},
                      {"numbers", Keyboard::NUMBERS},
                      {"phone", Keyboard::PHONE}});
  description.Field("password", &InputField::m_Password);
  description.Field("interactable", &InputField::m_Interactable);
  description.Field("label", &InputField::m_Label);
  description.Field("placeholder", &InputField::m_Placeholder);
  description.Field("caret", &InputField::m_CaretMark);
  description.Field("onEnd", &InputField::m_BoundEnd);
}

void InputField::OnCreated() {
  if (m_Label) {
    m_Label->SetReadsTags(false);
    m_Label->SetWraps(false);
    // The label's place at rest. PlaceCaret sets the position from this value each time, so moving
    // the label later has no lasting effect.
    m_LabelX = m_Label->GetNode()->AnchoredPosition().x;
  }
  ShowText();
}

void InputField::SetText(std::string_view text) {
  std::string clean = CleanText(text);
  if (m_Limit > 0) clean = UnitSubstring(clean, 0, static_cast<std::size_t>(m_Limit));
  m_Composed.clear();
  m_Caret = Units(clean);
  Change(std::move(clean));
}

void InputField::Change(std::string text) {
  const bool changes = text != m_Text;
  m_Text = std::move(text);
  m_Caret = std::min(m_Caret, Units(m_Text));
  ShowText();
  // A handler that sets the text again changes and shows it, but is not called a second time from
  // within itself.
  if (!changes || m_Telling) return;
  m_Telling = true;
  SceneAccess::Guard(*this, "text handler", [&] { m_OnChange.Call(std::string(m_Text)); });
  m_Telling = false;
}

// What the keyboard does not have, what the filter refuses and what is too long is left out.
void InputField::Insert(std::string_view text) {
  const std::string before = UnitSubstring(m_Text, 0, static_cast<std::size_t>(m_Caret));
  const std::string after = UnitSubstring(m_Text, static_cast<std::size_t>(m_Caret));
  std::string inserted;
  while (char32_t character = TakeCharacter(text)) {
    if (character < 0x20 || character == 0x7f || !IsOnKeyboard(m_Keyboard, character)) continue;
    const std::string present = before + inserted + after;
    // The filter sees the text with what was accepted so far and the place in units; it may swap
    // the character, or return 0 to refuse it.
    if (m_Filter) character = m_Filter(present, Units(before + inserted), character);
    if (character == 0) continue;
    // Counted in units: with a limit of 5 and 4 present, a character above 0xffff needs 2 and ends
    // the insertion, even if a shorter one follows.
    if (m_Limit > 0 && Units(present) + (character > 0xffff ? 2 : 1) > m_Limit) break;
    AppendCharacter(inserted, character);
  }
  m_Caret = Units(before + inserted);
  Change(before + inserted + after);
}

void InputField::ShowText() {
  std::string shown = UnitSubstring(m_Text, 0, static_cast<std::size_t>(m_Caret)) + m_Composed;
  const int caret = Units(shown);
  shown += UnitSubstring(m_Text, static_cast<std::size_t>(m_Caret));
  if (m_Password) {
    std::string dots;
    // One dot for each unit, not each character, so the caret's unit still points at the right
    // dot.
    for (int unit = Units(shown); unit > 0; --unit) dots += "●";
    shown = std::move(dots);
  }
  if (m_Placeholder) m_Placeholder->SetActive(shown.empty());
  if (m_Label) {
    m_Label->SetText(shown);
    PlaceCaret(caret);
  }
}

// Where the caret stands before that unit, in the label's own space.
float InputField::CaretPlace(int unit) const {
  const std::vector<Label::Mark> marks = m_Label->Marks();
  const auto index = static_cast<std::size_t>(std::max(unit, 0));
  if (index < marks.size()) return marks[index].left;
  if (!marks.empty()) return marks.back().right;
  const Rect area = m_Label->GetNode()->Area();
  switch (m_Label->AlignX()) {
    case Align::MIDDLE:
      return area.Center().x;
    case Align::END:
      return area.x + area.width;
    case Align::START:
      break;
  }
  return area.x;
}

// A text that is longer than its field slides so that the caret stays in sight.
void InputField::PlaceCaret(int unit) {
  const Ref<Node> node = m_Label->GetNode();
  const Rect area = node->Area();
  const float place = CaretPlace(unit);
  float slide = 0;
  if (Focused() && m_Label->PreferredWidth() > area.width) {
    // Starts from the present slide, so the text moves only when the caret would leave the field.
    // In a field from 0 to 100, a caret at 130 gives -30; back at 120 it stands at 90 and nothing
    // moves; at 20 the slide becomes -20.
    slide = node->AnchoredPosition().x - m_LabelX;
    if (place + slide > area.x + area.width) slide = area.x + area.width - place;
    if (place + slide < area.x) slide = area.x - place;
  }
  node->SetAnchoredX(m_LabelX + slide);
  if (!m_CaretMark) return;
  const Ref<Node> parent = m_CaretMark->Parent();
  // Done after the label has moved, since the caret's place is in the label's space and has to
  // include the slide.
  const Vec3 world = node->ToWorld({place, area.Center().y, 0});
  m_CaretMark->SetLocalX(parent ? parent->ToLocal(world).x : world.x);
}

void InputField::OnUpdate() {
  if (!m_CaretMark) return;
  const double phase = std::fmod(clock::GameSeconds() - m_FocusedAt, BLINK_SECONDS);
  m_CaretMark->SetActive(Focused() && phase < BLINK_SECONDS / 2);
}

void InputField::OnDeactivated() {
  if (!Focused()) return;
  // Unlike in EndEdit, no handler runs and the composition is not inserted; it is only remembered
  // in case the input method still delivers it.
  current = nullptr;
  taken = std::exchange(m_Composed, {});
}

bool InputField::Focused() const {
  return current.Get() == this;
}
Ref<InputField> InputField::Current() {
  return current;
}

void InputField::Focus() {
  if (Focused() || !IsOn() || !m_Interactable) return;
  // Has to come before current changes, because EndEdit does nothing for a field that is not
  // focused.
  if (current) current->EndEdit();
  current = this;
  m_FocusedAt = clock::GameSeconds();
  m_Caret = Units(m_Text);
  ShowText();
}

void InputField::EndEdit() {
  if (!Focused()) return;
  taken = std::exchange(m_Composed, {});
  // Passes a copy, because Insert runs the change handler, which may alter taken by starting or
  // ending another edit.
  if (!taken.empty()) Insert(std::string(taken));
  // Cleared before the end handlers run, so one of them may focus a field again, and so that
  // ShowText brings a slid label back to rest.
  current = nullptr;
  ShowText();
  SceneAccess::Guard(*this, "text handler", [&] {
    m_BoundEnd.Call();
    m_OnEnd.Call(std::string(m_Text));
  });
}

bool InputField::Takes(PointerKind kind) const {
  return kind == PointerKind::DOWN || kind == PointerKind::UP || kind == PointerKind::CLICK;
}

void InputField::OnPointer(PointerKind kind, PointerEvent& event) {
  if (kind != PointerKind::CLICK || !m_Interactable) return;
  // Read before Focus, so the first click only focuses, with the caret at the end, and a later one
  // places it.
  const bool already = Focused();
  Focus();
  const Ref<Canvas> canvas = Canvas::Of(GetNode());
  if (!already || !m_Label || !canvas || !canvas->GetCamera() || !m_Composed.empty()) return;
  // A second touch puts the caret beside the character that it meets.
  const float touched = canvas->GetCamera()->ScreenToLocal(event.position, *m_Label->GetNode()).x;
  const std::vector<Label::Mark> marks = m_Label->Marks();
  m_Caret = 0;
  while (m_Caret < static_cast<int>(marks.size())) {
    const Label::Mark& mark = marks[static_cast<std::size_t>(m_Caret)];
    // Compared with the middle of each mark: for marks 0 to 10 and 10 to 20, a touch at 14 passes
    // the first and stops at the second, so the caret stands at 1.
    if (touched < (mark.left + mark.right) / 2) break;
    ++m_Caret;
  }
  ShowText();
}

ENGINE_COMPONENT(InputField);

namespace typing {

void FeedText(std::string text) {
  InputEvent event{InputEvent::Kind::TEXT};
  event.text = std::move(text);
  pointer::Feed(std::move(event));
}
void FeedComposition(std::string text) {
  InputEvent event{InputEvent::Kind::COMPOSITION};
  event.text = std::move(text);
  pointer::Feed(std::move(event));
}
void FeedKey(Key key) {
  InputEvent event{InputEvent::Kind::KEY};
  event.key = key;
  pointer::Feed(std::move(event));
}

void Take(const InputEvent& event) {
  // A reference of its own, since a key such as RETURN clears current while the field is still at
  // work.
  const Ref<InputField> field = current;
  if (!field) return;
  if (event.kind == InputEvent::Kind::TEXT) TypingAccess::TakeText(*field, CleanText(event.text));
  if (event.kind == InputEvent::Kind::COMPOSITION) TypingAccess::Compose(*field, CleanText(event.text));
  if (event.kind == InputEvent::Kind::KEY) TypingAccess::TakeKey(*field, event.key);
}

void NoteLift(const Node* hit) {
  const Ref<InputField> field = current;
  // A lift over nothing counts as outside too and ends the edit.
  if (field && !(hit && hit->IsBelow(field->GetNode()))) field->EndEdit();
}

bool IsWanted(Rect& place) {
  const Ref<Node> node = current ? current->GetNode() : nullptr;
  const Ref<Canvas> canvas = Canvas::Of(node);
  const Ref<Camera> camera = canvas ? canvas->GetCamera() : nullptr;
  if (!camera) return false;
  const Rect area = node->Area();
  // The screen rectangle spans the two projected corners; when the answer is false, place is left
  // as it was.
  const Vec3 low = camera->WorldToScreen(node->ToWorld(Vec3(area.Min(), 0)));
  const Vec3 high = camera->WorldToScreen(node->ToWorld(Vec3(area.Max(), 0)));
  place = {low.x, low.y, high.x - low.x, high.y - low.y};
  return true;
}

}  // namespace typing
}  // namespace engine
