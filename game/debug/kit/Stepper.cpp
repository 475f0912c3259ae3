/*
 * Binds step callbacks to buttons that repeat while held, and wraps list indices.
 */
#include "game/debug/kit/Stepper.h"

namespace game {

Ref<UIOCommonButton> BindStep(const Node* parent, std::string_view path, SimpleFunc step) {
  const Ref<UIOCommonButton> button = parent ? parent->Need<UIOCommonButton>(path) : nullptr;
  if (button) button->SetOnKeepHold(std::move(step));
  return button;
}

void BindStepper(const Node* stepper, const std::function<void(int)>& step) {
  if (!stepper) return;
  for (const int size : {1, 10, 50, 100}) {
    const std::string suffix = size == 1 ? "" : std::to_string(size);
    // Plus alone decides whether a larger pair is bound; the pair for 1 is bound unconditionally.
    if (size != 1 && !stepper->Find("Plus" + suffix)) continue;
    BindStep(stepper, "Minus" + suffix, [step, size] { step(-size); });
    BindStep(stepper, "Plus" + suffix, [step, size] { step(size); });
  }
}

int WrappedIndex(int index, int step, std::size_t count) {
  const int length = static_cast<int>(count);
  // The second remainder brings negative results back into range: from 0, step -1 in 5 gives (-1 +
  // 5) % 5 = 4.
  return length == 0 ? 0 : ((index + step) % length + length) % length;
}

}  // namespace game
