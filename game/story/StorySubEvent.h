// Plays a story from its first line to its last.
#pragma once

#include <string>
#include <vector>

#include "game/frame/NamePage.h"
#include "game/server/DBConnect.h"

namespace game {

class StorySubEvent : public NamePage {
 public:
  struct Options {
    bool isDebug = false, isSimpleTest = false;
    bool stopMusic = true;
    bool blackBase = false;  // over black instead of the screen below
    bool connect = true;     // rewards and choices reach the server
    bool record = false;
  };

  void SetStory(int kind, int id, std::string args1, std::string args2);
  void SetStory(int kind, int id, std::string args1, std::string args2, Options options);
  // What the player chose and was given on the way, for the server.
  void RefSendData(std::vector<DBConnect::SendReceiveChoice>& choices,
                   std::vector<DBConnect::SendRewardItem>& items) const;
  Step Drive() override;

 private:
  int m_Kind = 0, m_Id = 0;
};

}  // namespace game
