// What the option screen edits, from when it opens until it saves: the device's settings, and what the server
// may tell the player while the game is closed.
#pragma once

#include "engine/base/Step.h"
#include "game/player/data/Config.h"
#include "game/server/DBConnect.h"

namespace game {

class OptionSettings : public engine::Living {
 public:
  records::Config pages;  // only what the pages offer is ever saved from it
  bool m_LPData = false, m_GachaData = false, m_PracticeData = false, m_NightData = false;

  // A call that fails ends in the title; the device's file is written before that.
  engine::Step LoadOption();
  engine::Step SaveOption();
  void KeepOnDevice();  // all that the server needn't know
  void SetNotifyStatus(const DBConnect::NotifyData& data);
};

}  // namespace game
