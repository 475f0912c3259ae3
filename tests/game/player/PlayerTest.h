// A new player on a new device, and only the tables and constants that a test gives.
//
//   Texts({{"stamina_heal_term", 300}});
//   MasterData::Get()->mExp = MExp::Create("lv,next,lp\n1,20,0\n");
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/device/Files.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/util/ConstData.h"
#include "tests/game/Calendar.h"
#include "tests/game/server/CallTest.h"

namespace game {

// Base for tests of the player's data. Each test gets fresh instances, a home folder of its own
// and a fixed clock.
class PlayerTest : public CallTest {
 protected:
  // The order matters: Texts writes into MasterData, so that instance has to exist first, and the
  // home folder is set before the player is created.
  PlayerTest() {
    files::SetHome(m_Device);
    SetCalendar("2024/03/05 12:00:00");
    // Puts the server level with the client; tests lower it to reach the rules for older servers.
    ConstData::ServerVersion = ConstData::ClientVersion;
    MasterData::CreateInstance();
    Texts({{"money_max", 99'999'999}, {"mc_max", 99'999'999}, {"payment_max", 99'999'999}});
    UserData::CreateInstance();
    TemporaryData::CreateInstance();
    TemporaryData::Get()->Reset();  // there is only one, whoever plays
    user = UserData::Get();
  }
  ~PlayerTest() override {
    ConstData::ServerVersion = 0;
    std::filesystem::remove_all(m_Device);
  }

  // The table is built anew from all rows given so far, so earlier constants stay, and a key given
  // twice takes its last value.
  void Texts(const std::vector<std::pair<std::string, int>>& values) {
    for (const auto& [key, value] : values) m_Texts += "int," + key + "," + std::to_string(value) + "\n";
    MasterData::Get()->mUtility = MUtility::Create(m_Texts);
  }
  static JSON2Object Json(std::string text) {
    return JSON2Object::loadJSON2Object(std::move(text), JSON2Style::SERVER);
  }

  UserData* user;
  // The process id keeps tests that run side by side out of each other's files.
  const std::string m_Device = "/tmp/player-" + std::to_string(getpid());

 private:
  std::string m_Texts = "kind,key,value\n";
};

}  // namespace game
