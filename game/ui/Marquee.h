// Runs a text that is too wide for its place from right to left, again and again. It stands on the label's
// node; shorter texts stand still.
#pragma once

#include <array>
#include <string>

#include "engine/ui/Label.h"

namespace game {

class Marquee : public engine::Component {
 public:
  static void Describe(engine::Description& description);

  float Speed = 120;      // units a second
  float LeftPadding = 8;  // the text may be seen so far left of its place
  float SpaceNum = 5;     // between one pass and the next, in letters
  float StartWait = 1;    // seconds

  std::string text() const;
  // Begins anew when the width changes, or by force.
  void SetTexts(const std::string& contents, bool force = false);
  void Init(bool wait = true);

  void OnStart() override;
  void OnUpdate() override;

 private:
  bool IsTooWide() const;
  void Place(float x);

  std::array<engine::Ref<engine::Label>, 3> CopyTexts;  // one behind the other
  float LoopTime = 0;                                   // below 0 it waits
};

}  // namespace game
