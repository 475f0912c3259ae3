// How long a player waits for the first picture. The program starts once more for each run, so that loading
// and linking it count, too.
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "bench/Bench.h"
#include "engine/base/Format.h"
#include "engine/device/Files.h"
#include "engine/host/Host.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"

using namespace engine;

void bench::ShowFirstPage() {
  files::SetHome("build/journeys/first-page");  // not in the folders of whoever measures
  host::FindContent();
  if (!host::DrawOffScreen()) _exit(1);
  scenes::Load("Root");
  const auto is_shown = [] {
    const Ref<Node> page = scenes::FindAnywhere("LogoCanvas/LogoCautionBack");
    return page && page->ActiveInTree();
  };
  // A frame begins when it is due, as in the program: pictures in a queue would delay the one that counts.
  for (auto due = std::chrono::steady_clock::now(); !is_shown(); due += std::chrono::milliseconds(33)) {
    std::this_thread::sleep_until(due);
    frame::Run(FRAME);
  }
  renderer::ReadScreen();
  _exit(0);
}

BENCH(start_to_first_logo, "s", 0.8) {
  constexpr int RUNS = 10;
  return bench::Milliseconds(
             [] {
               char program[] = "/proc/self/exe", word[] = "--first-page";
               char* words[] = {program, word, nullptr};
               pid_t child = 0;
               int result = 1;
               if (posix_spawn(&child, program, nullptr, nullptr, words, environ) == 0)
                 waitpid(child, &result, 0);
               if (result != 0) throw std::runtime_error("the first page did not come");
             },
             RUNS) /
         1000;
}
