// The game, with the sample world's server in the same process.
#include <cstdio>
#include <filesystem>

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "engine/host/Host.h"
#include "engine/scene/Scenes.h"
#include "game/publisher/WebConfig.h"
#include "sample/server/Launch.h"
#include "sample/server/Server.h"

namespace {

using namespace engine;

constexpr int FAILED = 1, MISUSED = 2;
constexpr char NAME[] = "silver-bell-nocturne";

// Prints the reason on stderr and returns the code it was given, so a check in main can report and
// leave in one statement.
int Refuse(int code, const std::string& why) {
  std::fprintf(stderr, "%s\n", why.c_str());
  return code;
}

int RefuseFolder(const std::string& folder) {
  return Refuse(FAILED, "Nothing can be saved in " + folder + ": you may not write there.");
}

// The start-up function captures both arguments by reference. They belong to main, which stays in
// this call until host::Run returns, so both outlive it.
int Play(const sample::Wishes& wishes, const sample::Server& server) {
  return host::Run({.title = "銀鈴夜曲樂團", .name = NAME, .icon = "art/effect/app-icon"}, [&] {
    if (wishes.showroom) {
      assets::SetServer(server.Address() + "assets/");
      scenes::Load("Showroom");
      return;
    }
    game::publisher::WebConfigSetting::Instance()->WebConfigIndexFileUrl =
        server.Address() + (wishes.testers ? "config/testers.json" : "config/index.json");
    scenes::Load("Root");
  });
}

}  // namespace

int main(int count, char** arguments) {
  const std::vector<std::string_view> words(arguments + 1, arguments + count);
  const std::optional<sample::Wishes> wishes = sample::ReadWishes(words);
  if (!wishes) return Refuse(MISUSED, sample::USAGE);
  // fputs returns a negative number when it fails, so a help text that could not be written ends
  // with 1 instead of 0.
  if (wishes->help) return std::fputs(sample::USAGE, stdout) < 0 ? FAILED : 0;

  const std::optional<std::string> project = sample::FindProject();
  if (!project) return Refuse(FAILED, "The folder \"sample\" is missing above the program.");
  // Relative paths from here on, such as "build/players" below, start at the project folder and
  // not where the program was called.
  std::filesystem::current_path(*project);

  const bool is_trial = !wishes->start.empty();
  const std::string saves = files::UserFolder(NAME);
  // Taken before the log is opened and the players are taken over, so a second copy of the game
  // leaves without touching either. It is held until main returns.
  const sample::SaveLock lock(saves);
  if (lock.IsTakenByAnother()) return Refuse(FAILED, "The game is running already. Close it first.");
  if (!lock.CanSave()) return RefuseFolder(saves);
  KeepLogIn(saves + "game.log");
  SetTerminalLevel(LogLevel::WARNING);
  // A trial gets a home of its own below the saves. It has to be set before ResetDevice, which
  // would otherwise run while the home is still the old one.
  files::SetHome(is_trial ? saves + "trial/" : saves);
  if (is_trial) sample::ResetDevice();
  sample::TakeOverPlayers("build/players", saves + "players");
  // A trial leaves this empty: no second lock is made, both checks on it are skipped, and the
  // server gets an empty path.
  const std::string players = is_trial ? "" : saves + "players";
  std::optional<sample::SaveLock> players_lock;
  // emplace returns the new lock, so it is made and asked in one condition. The optional stands
  // outside the if to hold it until main ends; the server, declared later, is destroyed before it.
  if (!players.empty() && players_lock.emplace(players).IsTakenByAnother())
    return Refuse(FAILED, "Another server keeps its players in " + players + ".");
  if (players_lock && !players_lock->CanSave()) return RefuseFolder(players);

  sample::Server server({.players = players});
  if (!server.IsRunning()) return FAILED;
  server.WithWorld([&](sample::World& world) { world.switches.testers = wishes->testers; });
  // In its second week a season has the most to show.
  if (is_trial && wishes->start != "new")
    server.WithWorld([](sample::World& world) { world.BeginSeason(world.Season() - 7); });
  // Runs after the season has been moved, so the start is built on the shifted one. A name that
  // Start refuses counts as a wrong call and ends with 2.
  if (is_trial && !server.WithWorld([&](sample::World& world) { return world.Start(wishes->start); }))
    return Refuse(MISUSED, "There is no start named " + wishes->start + ".\n\n" + sample::USAGE);
  if (is_trial && !server.WithWorld(sample::GiveAccount))
    return Refuse(FAILED, "The player of this start cannot be saved in " + files::Home() + ".");
  return Play(*wishes, server);
}
