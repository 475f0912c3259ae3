/*
 * Turns pointer events into clicks, switched states and values, and shows them through nodes,
 * anchors and images. Button, Toggle and Slider name the kinds they want in Takes and act on them
 * in OnPointer, while EventTrigger passes events to handlers kept by kind. State is updated and
 * shown before handlers hear of it, and the silent setters leave the handlers out. Bound handlers
 * from the description run before those set by code.
 */
#include "engine/ui/Controls.h"

#include <cmath>

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/scene/Description.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace engine {

void EventTrigger::Describe(Description&) {}

void EventTrigger::Add(PointerKind kind, EventHandler handler) {
  m_Handlers[static_cast<std::size_t>(kind)].Add(std::move(handler));
}
void EventTrigger::Clear() {
  for (auto& handlers : m_Handlers) handlers.Clear();
}
void EventTrigger::Fire(PointerKind kind, PointerEvent& event) {
  m_Handlers[static_cast<std::size_t>(kind)].Call(event);
}
// Takes kinds without a handler too.
bool EventTrigger::Takes(PointerKind) const {
  return true;
}

// --- Button

void Button::Describe(Description& description) {
  description.Field("onClick", &Button::m_Bound);
  description.Field("normal", &Button::m_Normal);
  description.Field("pressed", &Button::m_PressedFace);
  description.Field("disabled", &Button::m_Disabled);
  description.Field("interactable", &Button::Interactable, &Button::SetInteractable);
}

void Button::SetOnClick(Handler handler) {
  // Replaces the handlers added by code; the bound one from the description stays.
  m_Handlers.Clear();
  m_Handlers.Add(std::move(handler));
}
void Button::AddOnClick(Handler handler) {
  m_Handlers.Add(std::move(handler));
}
void Button::ClearOnClick() {
  m_Handlers.Clear();
}

void Button::SetInteractable(bool interactable) {
  if (m_Interactable == interactable) return;
  m_Interactable = interactable;
  ShowFace();
}

void Button::ShowFace() {
  // Without a disabled face the button keeps showing its other faces, so there is no moment with
  // nothing visible for lack of that node.
  const bool disabled = !m_Interactable && m_Disabled;
  const bool pressed = !disabled && m_IsDown && m_PressedFace;
  if (m_Disabled) m_Disabled->SetActive(disabled);
  if (m_PressedFace) m_PressedFace->SetActive(pressed);
  if (m_Normal) m_Normal->SetActive(!disabled && !pressed);
}

void Button::SetDown(bool down) {
  if (m_IsDown == down) return;
  m_IsDown = down;
  ShowFace();
  if (const Ref<Animator> animator = Get<Animator>()) {
    animator->SetFlag("Normal", !down);
    animator->SetFlag("Pressed", down);
  }
}

void Button::OnDeactivated() {
  // A press under way is forgotten, so the button does not look pressed when it returns.
  m_HasPress = false;
  SetDown(false);
}

void Button::Click() {
  // Holds for calls from code as well as for pointer clicks.
  if (!m_Interactable) return;
  m_Bound.Call();
  m_Handlers.Call();
}

// The press too, so that it does not reach a part behind the button in the tree.
bool Button::Takes(PointerKind kind) const {
  return kind == PointerKind::DOWN || kind == PointerKind::UP || kind == PointerKind::CLICK ||
         kind == PointerKind::ENTER || kind == PointerKind::EXIT;
}
void Button::OnPointer(PointerKind kind, PointerEvent& event) {
  switch (kind) {
    case PointerKind::DOWN:
      m_HasPress = true;
      SetDown(true);
      break;
    case PointerKind::ENTER:
      // Shows the pressed face again only if the press began on this button and has not ended;
      // EXIT leaves m_HasPress alone for that.
      SetDown(m_HasPress);
      break;
    case PointerKind::EXIT:
      SetDown(false);
      break;
    case PointerKind::UP:
      m_HasPress = false;
      SetDown(false);
      break;
    case PointerKind::CLICK:
      Click();
      break;
    default:
      break;
  }
}

// --- Toggle

void Toggle::Describe(Description& description) {
  // Set silently, so that reading a description calls no handler.
  description.Field("on", &Toggle::On, &Toggle::SetOnSilently);
  description.Field("interactable", &Toggle::m_Interactable);
  description.Field("mark", &Toggle::m_Mark);
  description.Field("offMark", &Toggle::m_OffMark);
  description.Field("onChange", &Toggle::m_Bound);
}

void Toggle::OnCreated() {
  ShowState();
}

void Toggle::ShowState() {
  if (m_Mark) m_Mark->SetActive(m_On);
  if (m_OffMark) m_OffMark->SetActive(!m_On);
}

void Toggle::SetOn(bool on) {
  if (m_On == on) return;
  SetOnSilently(on);
  m_Bound.Call();
  // Works on a copy, so that the handler may put another in its place while it runs.
  const Callable<void(bool)> handler = m_Handler;
  handler(on);
}

void Toggle::SetOnSilently(bool on) {
  m_On = on;
  ShowState();
}

bool Toggle::Takes(PointerKind kind) const {
  // Press and release are taken though only the click acts on the state.
  return kind == PointerKind::DOWN || kind == PointerKind::UP || kind == PointerKind::CLICK;
}
void Toggle::OnPointer(PointerKind kind, PointerEvent& event) {
  if (kind == PointerKind::CLICK && m_Interactable) SetOn(!m_On);
}

// --- Slider

void Slider::Describe(Description& description) {
  description.Field("minimum", &Slider::m_Minimum);
  description.Field("maximum", &Slider::m_Maximum);
  description.Field("wholeNumbers", &Slider::m_WholeNumbers);
  description.Field("value", &Slider::m_Value);
  description.Field("fill", &Slider::m_Fill);
  description.Field("knob", &Slider::m_Knob);
  description.Field("onRelease", &Slider::m_BoundRelease);
}

void Slider::OnCreated() {
  // The description writes the value unchecked; here it is brought into range and shown.
  SetValueSilently(m_Value);
}

void Slider::SetRange(float minimum, float maximum) {
  m_Minimum = minimum;
  m_Maximum = maximum;
  // The value may move into the new range without a call to the handler.
  SetValueSilently(m_Value);
}

void Slider::SetValue(float value) {
  const float before = m_Value;
  SetValueSilently(value);
  // Compares after rounding and limiting: with whole numbers, 7.2 on a slider at 7 calls nothing.
  if (m_Value == before) return;
  const Callable<void(float)> handler = m_OnChange;
  handler(m_Value);
}

void Slider::SetValueSilently(float value) {
  // NaN would pass through the comparisons below and stay as the value.
  if (std::isnan(value)) return;
  if (m_WholeNumbers) value = std::round(value);
  // The minimum is applied last, so it wins if the range is reversed, a case in which std::clamp
  // is undefined.
  m_Value = std::max(std::min(value, m_Maximum), m_Minimum);
  ShowState();
}

void Slider::ShowState() {
  const float range = m_Maximum - m_Minimum;
  // A range of 0 to 10 with value 4 gives 0.4; an empty range gives 0 instead of a division by
  // zero.
  const float share = range > 0 ? (m_Value - m_Minimum) / range : 0;
  if (m_Fill) {
    const Ref<Image> image = m_Fill->Get<Image>();
    // A filled image is cut to the share; anything else is stretched by its right anchor.
    if (image && image->GetMode() == Image::Mode::FILLED) {
      image->SetFillAmount(share);
    } else {
      m_Fill->SetAnchorMax({share, m_Fill->AnchorMax().y});
    }
  }
  if (m_Knob) {
    m_Knob->SetAnchorMin({share, m_Knob->AnchorMin().y});
    m_Knob->SetAnchorMax({share, m_Knob->AnchorMax().y});
  }
}

Ref<Node> Slider::Track() const {
  // The knob's anchors are shares of its parent, so the touch has to be measured against that same
  // rectangle.
  return m_Knob ? m_Knob->Parent() : GetNode();
}

void Slider::MoveTo(const PointerEvent& event) {
  const Ref<Node> track = Track();
  const Ref<Canvas> canvas = Canvas::Of(track);
  const Ref<Camera> camera = canvas ? canvas->GetCamera() : nullptr;
  const Rect area = track ? track->Area() : Rect{};
  // Written as a negation so that a NaN width is turned away along with 0.
  if (!camera || !(area.width > 0)) return;
  // On a track from -100 with width 200, a touch at 50 gives 0.75, which is 7.5 in a range of 0 to
  // 10. Touches beyond the ends count as the ends.
  const float share = (camera->ScreenToLocal(event.position, *track).x - area.x) / area.width;
  SetValue(m_Minimum + std::clamp(share, 0.0f, 1.0f) * (m_Maximum - m_Minimum));
}

bool Slider::Takes(PointerKind kind) const {
  return kind != PointerKind::SCROLL && kind != PointerKind::ENTER && kind != PointerKind::EXIT;
}

void Slider::OnPointer(PointerKind kind, PointerEvent& event) {
  switch (kind) {
    case PointerKind::POSSIBLE_DRAG:
      // Asks for dragging without a threshold, so that the knob follows small movements.
      event.usesThreshold = false;
      break;
    case PointerKind::DOWN:
    case PointerKind::DRAG:
      MoveTo(event);
      break;
    case PointerKind::UP: {
      // Called on each release, whether or not the value has changed.
      m_BoundRelease.Call();
      const Handler handler = m_OnRelease;
      handler();
      break;
    }
    default:
      break;
  }
}

ENGINE_COMPONENT(EventTrigger);
ENGINE_COMPONENT(Button);
ENGINE_COMPONENT(Toggle);
ENGINE_COMPONENT(Slider);

}  // namespace engine
