// The game, with the sample world's server in the same process.
#include "engine/assets/Assets.h"
#include "engine/host/Host.h"
#include "engine/scene/Scenes.h"
#include "sample/server/Server.h"

int main() {
  const sample::Server server({.players = "build/players"});
  if (!server.IsRunning()) return 1;
  const engine::host::Settings settings{.title = "銀鈴夜曲樂團", .icon = "art/effect/app-icon"};
  return engine::host::Run(settings, [&server] {
    engine::assets::SetServer(server.Address() + "assets/");
    engine::scenes::Load("Gallery");
  });
}
