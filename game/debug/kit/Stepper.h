// The tools' buttons that step a value: at the press, after half a second, then ten times a second.
#pragma once

#include <functional>
#include <string_view>
#include <type_traits>

#include "engine/scene/Node.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

engine::Ref<UIOCommonButton> BindStep(const engine::Node* parent, std::string_view path, SimpleFunc step);

// One that stores a command, as BindButton does.
template <class Command>
engine::Ref<UIOCommonButton> BindStep(const engine::Node* parent, std::string_view path, Command& command,
                                      std::type_identity_t<Command> value) {
  return BindStep(parent, path, [&command, value] { command = value; });
}

// All of a Widget/Debug/Stepper: "Minus" and "Plus" give ∓1; "Minus10", "Plus50" and the like, where it has
// them, their number.
void BindStepper(const engine::Node* stepper, const std::function<void(int)>& step);

// The index so many places on in a list that wraps at both ends; 0 in an empty one.
int WrappedIndex(int index, int step, std::size_t count);

}  // namespace game
