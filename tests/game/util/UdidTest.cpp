/*
 * Checks when a player must be given a takeover code: the device's first system version is kept in
 * a stored record, and a start on a newer one asks for the code until it has been issued. Each
 * StartOn stands for a fresh launch.
 */
#include "game/util/Udid.h"

#include <unistd.h>

#include <filesystem>

#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "game/util/GameFiles.h"

namespace game {
namespace {

void StartOn(const std::string& system) {
  device::Facts().system = system;
  Udid::Init();
}

TEST(Udid, WhoBeganOnAnOldSystemNeedsATakeoverCodeOnce) {
  const device::DeviceFacts before = device::Facts();
  const std::string home = "/tmp/udid-" + std::to_string(getpid());
  files::SetHome(home);
  // Damaged contents are written over this record below; Init must bear them and ask for no code.
  const std::string record = Util::PersistentPath("d.c");
  StartOn("Phone / API-24");
  EXPECT_FALSE(Udid::NeedToIssueTakeoverCode());
  StartOn("Phone / API-28");
  EXPECT_TRUE(Udid::NeedToIssueTakeoverCode());
  EXPECT_TRUE(Udid::IssuedTakeoverCode());
  StartOn("Phone / API-28");
  EXPECT_FALSE(Udid::NeedToIssueTakeoverCode());

  for (const std::string_view damaged :
       {"", "{", "[]", R"({"FirstApiLevel":"24","HasTakeoverCode":false})"}) {
    Util::SaveFile(record, damaged);
    StartOn("Phone / API-28");
    EXPECT_FALSE(Udid::NeedToIssueTakeoverCode()) << damaged;
  }
  std::filesystem::remove_all(home);
  // The device facts are global and later tests read them too.
  device::Facts() = before;
}

}  // namespace
}  // namespace game
