#include "game/assets/ServerAssetManager.h"

#include "engine/base/Clock.h"
#include "engine/device/Files.h"
#include "engine/net/Http.h"
#include "engine/scene/Component.h"
#include "game/assets/DownloadScreens.h"
#include "game/assets/FileName.h"
#include "game/assets/SvrAssetManager.h"
#include "game/frame/Root.h"
#include "game/util/GameFiles.h"

namespace game {
namespace {

constexpr float TIMEOUT_SECONDS = 300;  // of each wait for the catalog
constexpr std::int64_t BATCH_SIZE = std::int64_t{300} << 20;
constexpr std::size_t BATCH_LABELS = 10;
constexpr double PAUSE_SECONDS = 0.5;  // between two batches
constexpr int IDLE_BATCHES = 3;        // in a row without a label that arrived end a download
constexpr int SILENT_ATTEMPTS = 2;
constexpr double SILENCE = http::NO_PROGRESS_LIMIT / 2;  // seconds

struct LabelDownload {
  std::string label;
  std::int64_t size;
  engine::assets::Task task;
};

using Sizes = engine::OrderedMap<std::string, std::int64_t>;

// The label that reaches a limit still belongs to the batch, so that one of any size gets its turn.
std::vector<LabelDownload> NextBatch(const Sizes& labels) {
  std::vector<LabelDownload> batch;
  std::int64_t size = 0;
  for (const auto& [label, missing] : labels) {
    batch.push_back({label, missing, {}});
    size += missing;
    if (batch.size() == BATCH_LABELS || size >= BATCH_SIZE) break;
  }
  return batch;
}

std::int64_t SizeOf(const std::vector<LabelDownload>& batch) {
  std::int64_t size = 0;
  for (const LabelDownload& download : batch) size += download.size;
  return size;
}

bool HasRoomFor(std::int64_t size) {
  const Root* root = Root::Get();
  const bool isRefused = root && root->m_AllFileSizeErrorFlag;
  return !isRefused && files::FreeBytes() >= size + ServerAssetManager::TempStockStorageSize;
}

StepOf<bool> IsDoneInTime(assets::Task task) {
  for (float rest = TIMEOUT_SECONDS; !task.IsDone(); rest -= clock::FrameSeconds()) {
    if (rest <= 0) co_return false;
    co_await NextFrame();
  }
  co_return task.Status() == assets::AssetStatus::COMPLETE;
}

}  // namespace

ServerAssetManager* ServerAssetManager::Get() {
  static ServerAssetManager service;
  return &service;
}

void ServerAssetManager::Reset() {
  for (SvrAssetManager* loader : SvrAssetManager::All()) loader->Release();
  m_SavedMovies.clear();
  m_CatalogStaus = CatalogStaus::READY;
  m_RequestStatus = RequestStatus::READY;
  ForgetMeasures();
  assets::Reset();
}

bool ServerAssetManager::IsRunning() const {
  return m_CatalogStaus != CatalogStaus::FINISH || m_RequestStatus != RequestStatus::FINISH;
}

// --- The catalog ---

StepOf<bool> ServerAssetManager::ReadCatalog() {
  static std::string server;
  if (const std::string now = AssetPath::LocalCatalogPath() + "/"; server != now) {
    server = now;
    assets::SetServer(server);
  }
  if (!co_await IsDoneInTime(assets::CheckForUpdates())) co_return false;
  if (assets::Updates().empty()) co_return true;
  co_return co_await IsDoneInTime(assets::Update());
}

Step ServerAssetManager::CheckCatalog() {
  m_CatalogStaus = CatalogStaus::ERROR;  // unless it comes to a good end
  if (!HasRoomFor(0)) {
    co_await DownloadScreens::Get().NotEnoughCapacityDialogStep();
    co_return;
  }
  if (!co_await ReadCatalog()) {
    co_await DownloadScreens::Get().ConnectTimeOutDialogStep();
    co_return;
  }
  m_CatalogStaus = CatalogStaus::FINISH;
}

// --- Downloads ---

void ServerAssetManager::ForgetMeasures() {
  m_DownloadLabels.Clear();
  m_DLRequestCount = m_DLCompleteCount = 0;
  m_DLRequestSize = m_DLCompleteSize = 0;
}

float ServerAssetManager::Progress() const {
  if (m_DLRequestSize < 1) return 1;
  return std::min(1.0f, static_cast<float>(m_DLCompleteSize) / static_cast<float>(m_DLRequestSize));
}

Step ServerAssetManager::CheckDownload(Labels labels) {
  m_RequestStatus = RequestStatus::READY;
  ForgetMeasures();
  // Without a catalog every label would seem complete.
  if (!labels.empty() && !assets::HasCatalog() && !co_await ReadCatalog()) {
    co_await DownloadScreens::Get().ConnectTimeOutDialogStep();
    co_return;
  }
  for (const std::string& label : labels) {
    const std::int64_t size = assets::MissingBytes(label).value_or(0);
    if (size > 0 && m_DownloadLabels.PutIfAbsent(label, size)) m_DLRequestSize += size;
  }
  if (m_DownloadLabels.IsEmpty()) {
    m_RequestStatus = RequestStatus::FINISH;
  } else if (HasRoomFor(m_DLRequestSize)) {
    m_RequestStatus = RequestStatus::UPDATE;
  } else {
    co_await DownloadScreens::Get().NotEnoughCapacityDialogStep();
  }
}

Step ServerAssetManager::Download() {
  if (const Root* root = Root::Get(); root && root->AllConnectError()) {
    co_await DownloadScreens::Get().NotEnoughCapacityDialogStep();
    co_return;
  }
  Sizes missing;
  if (m_RequestStatus == RequestStatus::UPDATE) std::swap(missing, m_DownloadLabels);
  m_DLRequestCount = static_cast<int>(missing.Count());
  m_DLCompleteCount = 0;
  m_DLCompleteSize = 0;

  std::int64_t arrived = 0;
  std::size_t lastCount = 0;
  for (int idle = 0; !missing.IsEmpty();) {
    std::vector<LabelDownload> batch = NextBatch(missing);
    if (!HasRoomFor(2 * SizeOf(batch))) co_await DownloadScreens::Get().NotEnoughCapacityDialogStep();
    for (LabelDownload& download : batch) download.task = assets::Download(download.label);

    const int completeBefore = m_DLCompleteCount;
    std::int64_t partly = 0;
    double heard = clock::GameSeconds();
    const auto isSilent = [&heard] { return clock::GameSeconds() - heard > SILENCE; };
    for (bool isDone = false; !isDone;) {
      isDone = true;
      bool hasFailed = false;
      const std::int64_t before = std::exchange(partly, 0);
      m_DLCompleteCount = completeBefore;
      for (const LabelDownload& download : batch) {
        partly += static_cast<std::int64_t>(static_cast<double>(download.task.Progress()) *
                                            static_cast<double>(download.size));
        const assets::AssetStatus status = download.task.Status();
        if (status == assets::AssetStatus::COMPLETE) ++m_DLCompleteCount;
        hasFailed = hasFailed || status == assets::AssetStatus::FAILED;
        isDone = isDone && status != assets::AssetStatus::REQUESTED;
      }
      if (partly != before) heard = clock::GameSeconds();
      // Those that still wait for a connection would meet the same silence.
      isDone = isDone || (hasFailed && isSilent());
      // What a broken connection had brought stays counted, so that no bar runs backwards.
      m_DLCompleteSize = std::max(m_DLCompleteSize, arrived + partly);
      if (!isDone) co_await NextFrame();
    }
    for (const LabelDownload& download : batch) {
      if (download.task.Status() != assets::AssetStatus::COMPLETE) continue;
      arrived += download.size;
      missing.Remove(download.label);
    }

    idle = missing.Count() == lastCount ? idle + 1 : 0;
    // A silent server would cost as much time again, and the player is waiting.
    if (idle == IDLE_BATCHES || (m_DLCompleteCount == completeBefore && isSilent())) break;
    lastCount = missing.Count();
    co_await Seconds(PAUSE_SECONDS);
  }
  m_DLCompleteCount = m_DLRequestCount;
  m_DLCompleteSize = m_DLRequestSize;
  m_RequestStatus = RequestStatus::FINISH;
}

Step ServerAssetManager::ShortLoad(std::string label) {
  return ShortLoad(Labels{std::move(label)});
}

Step ServerAssetManager::ShortLoad(Labels labels) {
  ServerAssetManager& service = *Get();
  DownloadScreens& screens = DownloadScreens::Get();
  co_await service.CheckDownload(labels);
  if (service.m_RequestStatus != RequestStatus::UPDATE) co_return;
  const DownloadWindow window;
  for (int attempts = 1;; ++attempts) {
    const Routine download = screens.LastingObject().StartRoutine(service.Download());
    while (download.IsRunning()) {
      window.Show(service);
      co_await NextFrame();
    }
    window.Show(service);
    co_await Seconds(PAUSE_SECONDS);  // for the eye: the bar is full
    co_await service.CheckDownload(labels);
    if (service.m_RequestStatus != RequestStatus::UPDATE) break;
    if (attempts > SILENT_ATTEMPTS) co_await screens.ConnectTimeOutDialogStep();
    co_await NextFrame();
  }
}

// --- What lies on the device ---

void ServerAssetManager::RemoveCache(std::string_view label) {
  if (assets::HasCatalog()) assets::ClearLabel(label);
}

Step ServerAssetManager::RemoveDLAssets() {
  assets::ClearCache();
  co_await NextFrame();
}

void ServerAssetManager::RemoveMovie(std::string_view filename) {
  Util::RemoveTempFile(filename);
  if (const auto place = m_SavedMovies.find(filename); place != m_SavedMovies.end())
    m_SavedMovies.erase(place);
}

void ServerAssetManager::RemoveAllMovie() {
  Util::RemoveDirectory(Util::TempFilePath(""));
  m_SavedMovies.clear();
}

}  // namespace game
