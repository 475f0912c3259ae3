// The one service that keeps the device up to date with what the publisher offers: the catalog, and the
// groups of files, named by labels, that a feature needs. Screens load single assets through a loader of
// their own, SvrAssetManager.
//
//   co_await ServerAssetManager::ShortLoad(Address::Label::OpMovie);   // with a small window, when something
//                                                                      // is missing
//
// or in steps, to ask the player in between:
//
//   co_await assets->CheckDownload(labels);
//   if (assets->m_RequestStatus == ServerAssetManager::RequestStatus::UPDATE) ...DLRequestSize()...
//   co_await assets->Download();   // ends in any case: check again whether something is still missing
#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Step.h"

namespace game {

// How far a download is, in labels and in bytes.
class IF_Downloader {
 public:
  virtual ~IF_Downloader() = default;
  virtual int DLRequestCount() const = 0;  // 0 until a download begins
  virtual int DLCompleteCount() const = 0;
  virtual std::int64_t DLRequestSize() const = 0;
  virtual std::int64_t DLCompleteSize() const = 0;
  virtual float Progress() const = 0;  // 0 to 1
};

class ServerAssetManager : public engine::Living, public IF_Downloader {
 public:
  using Step = engine::Step;
  using Labels = std::vector<std::string>;
  enum class CatalogStaus { READY = 0, FINISH = 1, ERROR = 2 };
  enum class RequestStatus {
    READY = 0,   // nothing has been measured, or the device is too full
    UPDATE = 1,  // there is something to download
    FINISH = 2,  // nothing to download, or the last download has ended
  };

  static constexpr std::int64_t TempStockStorageSize = std::int64_t{500} << 20;  // stays free on the device

  static void Create() { Get(); }
  static ServerAssetManager* Get();

  // Lets go of everything that any loader holds, and forgets the catalog.
  void Reset();

  Step CheckCatalog();
  // True unless both the catalog and the last download are settled.
  bool IsRunning() const;

  // --- Downloads ---

  RequestStatus m_RequestStatus = RequestStatus::READY;
  Step CheckDownload(Labels labels);
  Step Download();
  static Step ShortLoad(std::string label);
  static Step ShortLoad(Labels labels);

  int DLRequestCount() const override { return m_DLRequestCount; }
  int DLCompleteCount() const override { return m_DLCompleteCount; }
  std::int64_t DLRequestSize() const override { return m_DLRequestSize; }
  std::int64_t DLCompleteSize() const override { return m_DLCompleteSize; }
  float Progress() const override;

  // --- What lies on the device ---

  void RemoveCache(std::string_view label);
  static Step RemoveDLAssets();

  // Films are played from files; these have been written in this run.
  bool IsExistMovie(std::string_view filename) const { return m_SavedMovies.contains(filename); }
  void SaveMovie(std::string_view filename) { m_SavedMovies.emplace(filename); }
  void RemoveMovie(std::string_view filename);
  void RemoveAllMovie();

 private:
  engine::StepOf<bool> ReadCatalog();
  void ForgetMeasures();

  CatalogStaus m_CatalogStaus = CatalogStaus::READY;
  engine::OrderedMap<std::string, std::int64_t> m_DownloadLabels;  // what is missing of each, in bytes
  int m_DLRequestCount = 0, m_DLCompleteCount = 0;
  std::int64_t m_DLRequestSize = 0, m_DLCompleteSize = 0;
  std::set<std::string, std::less<>> m_SavedMovies;
};

}  // namespace game
