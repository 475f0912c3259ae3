/*
 * Passes table requests on to one SvrAssetManager and turns its state into an answer that the
 * caller polls. CheckDownload hands over the labels and tells whether the loader's status is
 * UPDATE; Download then starts the loader's own download. Connection errors go to whichever
 * DownloadScreens is set at that moment.
 */
#include "game/assets/AssetTableSource.h"

#include "game/assets/DownloadScreens.h"

namespace game {

bool AssetTableSource::Has(const std::string& address) {
  return engine::assets::IsPublished<std::string>(address);
}

TableSource::Answer AssetTableSource::Request(const std::string& address) {
  m_Loader->RequestBinary(address);
  // Shares the loader, so it still works when this source is gone. The bytes are copied out before
  // Unload gives up the loader's own, and stay untouched until the status is COMPLETE.
  return [loader = m_Loader, address](std::string& bytes) {
    const SeverAsset::Status status = loader->GetBinaryStatus(address);
    if (status == SeverAsset::Status::COMPLETE) {
      bytes = *loader->GetBinary(address);
      loader->Unload(address);
    }
    return status;
  };
}

StepOf<bool> AssetTableSource::CheckDownload(std::vector<std::string> labels) {
  co_await m_Loader->CheckDownload(std::move(labels));
  co_return m_Loader->m_RequestStatus() == SvrAssetManager::RequestStatus::UPDATE;
}

// The labels are not needed here: the loader's Download takes none, as CheckDownload has handed
// them over.
Step AssetTableSource::Download(std::vector<std::string>) {
  return m_Loader->Download();
}

Step AssetTableSource::ConnectErrorDialogStep() {
  return DownloadScreens::Get().ConnectErrorDialogStep();
}

}  // namespace game
