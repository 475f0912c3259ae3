// A platform at which the sample world's server and tables are there, as behind the title.
#pragma once

#include "game/assets/AssetTableSource.h"
#include "game/assets/FileName.h"
#include "game/assets/SvrAssetManager.h"
#include "game/util/ConstData.h"
#include "sample/server/Server.h"
#include "tests/game/ui/DialogStage.h"

namespace game {

class WorldStage : public DialogStage {
 protected:
  explicit WorldStage(const char* name) : DialogStage(name) {
    AssetPath::SetBaseURL(world.Address() + "assets");
    ConstData::ServerVersion = ConstData::ClientVersion;
    const auto onFailure = []() -> Step { co_await Forever(); };
    Ask(ServerAssetManager::Get()->CheckCatalog(), [] {});
    Ask(MasterData::Get()->DownloadMasterData(std::make_shared<AssetTableSource>(), onFailure), [] {});
  }

  sample::Server world;
};

}  // namespace game
