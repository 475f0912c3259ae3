// The sample world's server as a program of its own. It runs until it is ended.
//
//   sample-server [--port NUMBER] [--players FOLDER] [--start NAME]
//                 [--data VERSION] [--suspicion LEVEL] [--sign-in CODE] [--maintenance 1] [--oldest VERSION]
//                 [--testers 1]

#include <csignal>
#include <cstdio>
#include <cstring>
#include <filesystem>

#include "engine/base/Number.h"
#include "engine/device/Files.h"
#include "sample/server/Launch.h"
#include "sample/server/Server.h"

// The order of steps matters: the players' path is made absolute before the working folder
// changes, the folder is locked before the server opens it, and the signals are blocked before the
// server starts its threads. The result is 2 for a wrong option, 1 for a failed start and 0 after
// a signal.
int main(int count, char** words) try {
  sample::ServerOptions options;
  sample::Switches switches;
  options.port = 8080;
  options.players = engine::files::UserFolder("silver-bell-server") + "players";
  // Every option takes a value, so words are read in pairs. A last word without its value matches
  // no branch and ends in the usage text.
  for (int i = 1; i < count; i += 2) {
    const char* value = i + 1 < count ? words[i + 1] : nullptr;
    const std::optional<int> number = engine::ReadInt(value ? value : "");
    if (value && !std::strcmp(words[i], "--port") && number && *number >= 0 && *number <= 65535) {
      options.port = *number;
    } else if (value && !std::strcmp(words[i], "--players")) {
      options.players = value;
    } else if (value && !std::strcmp(words[i], "--start")) {
      options.start = value;
    } else if (number && !std::strcmp(words[i], "--data")) {
      switches.data_version = *number;
    } else if (number && !std::strcmp(words[i], "--suspicion")) {
      switches.suspicion = *number;
    } else if (number && !std::strcmp(words[i], "--sign-in")) {
      switches.sign_in = *number;
    } else if (number && !std::strcmp(words[i], "--maintenance")) {
      switches.maintenance = *number > 0;
    } else if (number && !std::strcmp(words[i], "--testers")) {
      switches.testers = *number > 0;
    } else if (value && !std::strcmp(words[i], "--oldest")) {
      switches.oldest_version = value;
    } else {
      std::fprintf(stderr,
                   "usage: %s [--port NUMBER] [--players FOLDER] [--start NAME] [--data VERSION]"
                   " [--suspicion LEVEL] [--sign-in CODE] [--maintenance 1] [--oldest VERSION]"
                   " [--testers 1]\n",
                   words[0]);
      return 2;
    }
  }

  const std::optional<std::string> project = sample::FindProject();
  if (!project) {
    std::fprintf(stderr, "The folder \"sample\" is missing above the program.\n");
    return 1;
  }
  // Started in /home/me, "--players saves" has to mean /home/me/saves, not a folder in the
  // project. An empty name stays empty and gets no lock.
  if (!options.players.empty()) options.players = std::filesystem::absolute(options.players).string();
  std::filesystem::current_path(*project);

  // Declared before the server and therefore destroyed after it: the folder stays locked until the
  // server is gone. It is optional because there may be no folder to lock.
  std::optional<sample::SaveLock> lock;
  if (!options.players.empty() && lock.emplace(options.players).IsTakenByAnother()) {
    std::fprintf(stderr, "Another server keeps its players in %s.\n", options.players.c_str());
    return 1;
  }
  if (lock && !lock->CanSave()) {
    std::fprintf(stderr, "Nothing can be saved in %s: you may not write there.\n", options.players.c_str());
    return 1;
  }

  // The threads inherit the mask, so that the signal waits for this one.
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);

  sample::Server server(options);
  if (!server.IsRunning()) return 1;
  // Done before the address is printed, so whoever waits for that line finds the switches set.
  server.WithWorld([&](sample::World& world) { world.switches = switches; });
  std::printf("%s\n", server.Address().c_str());
  // Into a pipe the line would otherwise stay in the buffer, since sigwait below blocks until the
  // program is to end.
  std::fflush(stdout);
  int signal = 0;
  sigwait(&ends, &signal);
  return 0;
} catch (const std::exception& error) {  // its players' folder may not take them
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
