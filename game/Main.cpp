// The game, with the sample world's server in the same process. "--showroom" shows what the engine can do
// instead.
#include <cstring>

#include "engine/assets/Assets.h"
#include "engine/device/Files.h"
#include "engine/host/Host.h"
#include "engine/scene/Scenes.h"
#include "game/publisher/WebConfig.h"
#include "sample/server/Server.h"

int main(int count, char** words) {
  engine::files::SetHome(engine::files::UserFolder("silver-bell-nocturne"));
  const bool shows_showroom = count > 1 && !std::strcmp(words[1], "--showroom");
  const sample::Server server({.players = "build/players"});
  if (!server.IsRunning()) return 1;
  const engine::host::Settings settings{.title = "銀鈴夜曲樂團", .icon = "art/effect/app-icon"};
  return engine::host::Run(settings, [&] {
    if (shows_showroom) {
      engine::assets::SetServer(server.Address() + "assets/");
      engine::scenes::Load("Showroom");
      return;
    }
    game::publisher::WebConfigSetting::Instance()->WebConfigIndexFileUrl =
        server.Address() + "config/index.json";
    engine::scenes::Load("Root");
  });
}
