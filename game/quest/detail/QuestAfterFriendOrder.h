// Offers to ask the guest of the last quest for friendship.
#pragma once

#include "game/ui/DialogScene.h"

namespace game {

class SupportUser;

class QuestAfterFriendOrder : public DialogScene {
 public:
  static bool IsDue();  // then its callers drive it

  Step Drive() override;

 private:
  enum class MainExec { NONE, OK, NG };

  void InitMain(const engine::Node& window, const SupportUser& guest);
  Step ResultStep(int code, std::string name);

  MainExec m_MainExec = MainExec::NONE;
};

}  // namespace game
