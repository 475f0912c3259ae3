// The master tables as the asset service delivers them.
//
//   co_await MasterData::Get()->DownloadMasterData(std::make_shared<AssetTableSource>(), onFailure);
#pragma once

#include "game/assets/SvrAssetManager.h"
#include "game/master/TableSource.h"

namespace game {

class AssetTableSource : public TableSource {
 public:
  bool Has(const std::string& address) override;
  Answer Request(const std::string& address) override;
  engine::StepOf<bool> CheckDownload(std::vector<std::string> labels) override;
  engine::Step Download(std::vector<std::string> labels) override;
  engine::Step ConnectErrorDialogStep() override;

 private:
  std::shared_ptr<SvrAssetManager> m_Loader = std::make_shared<SvrAssetManager>();
};

}  // namespace game
