// A panel on which whoever works on the sign-in tries every way, and test accounts by their name. What comes
// of it stands in the log. Its scene has the same name.
#pragma once

#include "engine/scene/Component.h"
#include "game/publisher/AuthLogin.h"

namespace game {

class AuthUILogin : public engine::Component {
 public:
  void OnStart() override;

 private:
  void LoginWithTestAccount();

  AuthLogin m_Login;  // ends with the panel
};

}  // namespace game
