// An upright list of rows of one height that comes to rest with one of them in its middle. Empty rows before
// the first and behind the last let those get there too.
#pragma once

#include "engine/ui/ScrollArea.h"

namespace game {

class SnapScroll : public engine::ScrollArea {
 public:
  static void Describe(engine::Description& description);

  void Reset(int rows, int centred);  // at once
  void MoveTo(int row);
  int CentredRow() const;
  bool IsDragged() const { return m_Dragging; }

  void Advance(float seconds) override;
  void OnPointer(engine::PointerKind kind, engine::PointerEvent& event) override;

 private:
  float m_Pitch = 100;  // from one row to the next
  int m_Rows = 0, m_Target = 0;
  float m_LeftAt = 0;  // where it put the content itself; a finger moves it from there
  float m_Turned = 0;  // of a wheel's next notch
};

}  // namespace game
