// What nearly every screen does, written once: asking the server, binding buttons, playing their sounds.
// docs/screens.md shows them at work.
#pragma once

#include <string_view>

#include "engine/base/Step.h"
#include "engine/scene/Node.h"
#include "game/assets/SharedSounds.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/JSON2.h"

namespace game {

// The reply to a call of the server. A call that fails ends in the error dialog and the title, and nothing
// behind the wait runs.
//
//   user->LoadMenuStatusDB(co_await Checked(DBConnect::Get()->GetMenuStatus()));
//   co_await Checked(Connecting(DBConnect::Get()->ResetUserData()));
engine::StepOf<JSON2Object> Checked(engine::Step call);
// Shows the connecting indicator while `call` runs.
engine::Step Connecting(engine::Step call);

using Se = SharedEffects;
void PlaySe(std::string_view effect);

// The button at `path`, whose click stores `value` in `command` and plays `effect`, if there is one. The
// screen's routine finds the command there and serves it.
//
//   m_DeskButton = BindButton(window, "Btn_Desk", m_MainExec, MainExec::DESK, Se::CATEGORY_OK);
template <class Command>
engine::Ref<UIOCommonButton> BindButton(const engine::Node* parent, std::string_view path, Command& command,
                                        std::type_identity_t<Command> value, const char* effect = nullptr) {
  const engine::Ref<UIOCommonButton> button = parent ? parent->Need<UIOCommonButton>(path) : nullptr;
  if (!button) return nullptr;
  button->SetOnClick([&command, value, effect] {
    if (effect) PlaySe(effect);
    command = value;
  });
  return button;
}

}  // namespace game
