// Scroll areas. The position is 1 at the top and 0 on the left; it can be read and written at once, and runs
// past its ends while stretched. Content that fits reads 1 and 0 and stays at its start whatever is set.
#pragma once

#include <optional>

#include "engine/scene/Registered.h"
#include "engine/ui/HandlerList.h"
#include "engine/ui/Pointer.h"

namespace engine {

class ScrollBar;

class ScrollArea : public Component, public PointerReceiver {
 public:
  enum class Movement { FREE, ELASTIC, CLAMPED };
  static void Describe(Description& description);

  Ref<Node> Content() const { return m_Content; }
  void SetContent(Node* content);
  Ref<Node> Viewport() const;  // its own node when it has none
  bool Horizontal() const { return m_Horizontal; }
  void SetHorizontal(bool on) { m_Horizontal = on; }
  bool Vertical() const { return m_Vertical; }
  void SetVertical(bool on) { m_Vertical = on; }
  Movement GetMovement() const { return m_Movement; }
  void SetMovement(Movement movement) { m_Movement = movement; }
  float Elasticity() const {
    return m_Elasticity;
  }  // about the seconds that a stretched end takes to spring back
  void SetElasticity(float seconds) { m_Elasticity = seconds; }
  bool Inertia() const { return m_Inertia; }
  void SetInertia(bool on) { m_Inertia = on; }
  float Deceleration() const { return m_Deceleration; }  // the share of speed left after one second
  void SetDeceleration(float rate) { m_Deceleration = rate; }
  Vec2 Velocity() const { return m_Velocity; }  // units a second
  void SetVelocity(Vec2 velocity) { m_Velocity = velocity; }
  void Stop() { m_Velocity = {0, 0}; }
  float WheelSensitivity() const { return m_WheelSensitivity; }  // units a notch
  void SetWheelSensitivity(float units) { m_WheelSensitivity = units; }
  Ref<ScrollBar> HorizontalBar() const { return m_HorizontalBar; }
  void SetHorizontalBar(ScrollBar* bar);
  Ref<ScrollBar> VerticalBar() const { return m_VerticalBar; }
  void SetVerticalBar(ScrollBar* bar);

  Vec2 Position() const;
  // Settles layout, moves the rows and tells the handlers within the call. Clamped; not-a-number changes
  // nothing.
  void SetPosition(Vec2 position);
  float VerticalPosition() const { return Position().y; }
  void SetVerticalPosition(float position);
  float HorizontalPosition() const { return Position().x; }
  void SetHorizontalPosition(float position);

  void AddOnMove(Callable<void(Vec2)> handler) { m_Handlers.Add(std::move(handler)); }
  void ClearOnMove() { m_Handlers.Clear(); }

  // May be given events by anybody: the real ones, or records made by code. An end without a begin is
  // harmless.
  virtual void BeginDrag(PointerEvent& event);
  virtual void Drag(PointerEvent& event);
  virtual void EndDrag(PointerEvent& event);
  virtual void PossibleDrag(PointerEvent& event);

  // Glides and springs back, once a frame before all after-frame callbacks, which see the result.
  virtual void Advance(float seconds);
  void OnDeactivated() override;
  bool Takes(PointerKind kind) const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  Ref<Node> m_Content;
  Ref<Node> m_Viewport;
  bool m_Dragging = false;
  Vec2 m_Velocity{0};

 private:
  struct Span {
    Vec2 view{0};    // its size
    Vec2 hidden{0};  // how much larger the content is
    Vec2 start{0};   // of the content's lower left corner, from that of the view
  };
  Span Measure() const;
  Vec2 Overshoot(Vec2 move) const;
  std::optional<Vec2> PointIn(Vec2 screen) const;
  void MoveContent(Vec2 anchored);
  bool IsTouchedNow() const;
  void PlaceAlong(int axis, float position);
  void TellMoved();
  void ShowBars();
  void Scroll(const PointerEvent& event);

  Ref<ScrollBar> m_HorizontalBar;
  Ref<ScrollBar> m_VerticalBar;
  bool m_Horizontal = true, m_Vertical = true;
  Movement m_Movement = Movement::ELASTIC;
  float m_Elasticity = 0.1f;
  bool m_Inertia = true;
  float m_Deceleration = 0.135f;
  float m_WheelSensitivity = 60;
  HandlerList<void(Vec2)> m_Handlers;
  Vec2 m_DragStart{0};
  Vec2 m_ContentStart{0};
  Vec2 m_LastPlace{0};
  Vec2 m_LastTold{0};
  Registered<ScrollArea> m_Registered{this};
};

// Shows itself exactly when the content is larger than the view.
class ScrollBar : public Component, public PointerReceiver {
 public:
  static void Describe(Description& description);
  float Value() const { return m_Value; }  // 1 at the top
  void SetValue(float value);              // moves the content
  void Show(float value, float visibleShare);

  bool Takes(PointerKind kind) const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 private:
  friend class ScrollArea;
  Ref<Node> m_Thumb;
  Ref<ScrollArea> m_Area;
  bool m_Horizontal = false;
  float m_Value = 1;
  float m_Share = 1;
  float m_Grasp = 0;  // where the finger holds the thumb
};

}  // namespace engine
