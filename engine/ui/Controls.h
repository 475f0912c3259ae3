// Buttons, switches and sliders in their plain form; the game's own controls stand on the same events.
#pragma once

#include <array>

#include "engine/scene/Template.h"
#include "engine/ui/HandlerList.h"
#include "engine/ui/Pointer.h"

namespace engine {

// A list of handlers by kind. Takes every pointer kind, entries or not, so nothing reaches an area above it
// unless it is handed on.
class EventTrigger : public Component, public PointerReceiver {
 public:
  using EventHandler = Callable<void(PointerEvent&)>;
  static void Describe(Description& description);

  // Entries of a kind run in the order added. The list may change from inside a handler.
  void Add(PointerKind kind, EventHandler handler);
  void Clear();
  void Fire(PointerKind kind, PointerEvent& event);

  bool Takes(PointerKind kind) const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override { Fire(kind, event); }

 private:
  std::array<HandlerList<void(PointerEvent&)>, 10> m_Handlers;  // by kind
};

// Its looks are up to three nodes, of which one is shown at a time. An animator on its own node gets the
// flags "Normal" and "Pressed".
class Button : public Component, public PointerReceiver {
 public:
  static void Describe(Description& description);

  // A click runs what is set when the finger lifts. Handlers may be changed at any time, also from inside
  // one; those that the template bound stay.
  void SetOnClick(Handler handler);
  void AddOnClick(Handler handler);
  void ClearOnClick();
  bool Interactable() const { return m_Interactable; }
  void SetInteractable(bool interactable);
  void Click();

  void OnCreated() override { ShowFace(); }
  void OnDeactivated() override;
  bool Takes(PointerKind kind) const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 private:
  void SetDown(bool down);
  void ShowFace();

  HandlerList<void()> m_Handlers;
  Binding m_Bound;
  Ref<Node> m_Normal, m_PressedFace, m_Disabled;
  bool m_Interactable = true;
  bool m_HasPress = false;  // since the finger went down on it, wherever that is now
  bool m_IsDown = false;    // looks pressed
};

class Toggle : public Component, public PointerReceiver {
 public:
  static void Describe(Description& description);
  bool On() const { return m_On; }
  void SetOn(bool on);          // tells the handler when it changes
  void SetOnSilently(bool on);  // does not
  void SetOnChange(Callable<void(bool)> handler) { m_Handler = std::move(handler); }
  bool Interactable() const { return m_Interactable; }
  void SetInteractable(bool interactable) { m_Interactable = interactable; }

  void OnCreated() override;
  bool Takes(PointerKind kind) const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 private:
  void ShowState();
  bool m_On = false;
  bool m_Interactable = true;
  Ref<Node> m_Mark;  // shown while on
  Ref<Node> m_OffMark;
  Callable<void(bool)> m_Handler;
  Binding m_Bound;
};

class Slider : public Component, public PointerReceiver {
 public:
  static void Describe(Description& description);
  float Value() const { return m_Value; }
  void SetValue(float value);
  void SetValueSilently(float value);
  float Minimum() const { return m_Minimum; }
  float Maximum() const { return m_Maximum; }
  void SetRange(float minimum, float maximum);
  void SetOnChange(Callable<void(float)> handler) { m_OnChange = std::move(handler); }
  void SetOnRelease(Handler handler) { m_OnRelease = std::move(handler); }

  void OnCreated() override;
  bool Takes(PointerKind kind) const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 private:
  Ref<Node> Track() const;  // along which the knob runs
  void ShowState();
  void MoveTo(const PointerEvent& event);
  float m_Value = 0, m_Minimum = 0, m_Maximum = 1;
  bool m_WholeNumbers = false;
  Ref<Node> m_Fill;
  Ref<Node> m_Knob;
  Callable<void(float)> m_OnChange;
  Handler m_OnRelease;
  Binding m_BoundRelease;
};

}  // namespace engine
