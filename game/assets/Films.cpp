#include "game/assets/Films.h"

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/device/Files.h"
#include "engine/net/Http.h"
#include "engine/scene/Component.h"
#include "game/assets/DownloadScreens.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/util/GameFiles.h"
#include "game/util/Util.h"

namespace game {
namespace {

constexpr int ATTEMPTS = 4;
constexpr double PAUSE_SECONDS = 0.5;
constexpr double SILENCE = http::NO_PROGRESS_LIMIT / 2, MOMENT = 3;  // seconds

// One label's download, for the small window.
struct LabelProgress : IF_Downloader {
  LabelProgress(assets::Task task, std::int64_t size) : task(std::move(task)), size(size) {}
  int DLRequestCount() const override { return 1; }
  int DLCompleteCount() const override { return task.IsDone() ? 1 : 0; }
  std::int64_t DLRequestSize() const override { return size; }
  std::int64_t DLCompleteSize() const override {
    return static_cast<std::int64_t>(static_cast<double>(Progress()) * static_cast<double>(size));
  }
  float Progress() const override { return task.Progress(); }

  assets::Task task;
  std::int64_t size;
};

// On an object that lasts, it goes on when nobody waits for it any more.
Step Finish(assets::Task task) {
  co_await Until([task] { return task.IsDone(); });
}

bool HasRoomFor(std::int64_t size) {
  return files::FreeBytes() >= size + ServerAssetManager::TempStockStorageSize;
}

}  // namespace

// It leaves the measures of the service alone: somebody may be asking the player about them meanwhile.
StepOf<bool> QuietLoad(std::string label, bool isPatient) {
  if (!assets::HasCatalog()) co_return false;
  const auto missing = [label] { return assets::MissingBytes(label).value_or(0); };
  if (missing() == 0) co_return true;
  const DownloadWindow window;
  for (int attempt = 0; attempt < ATTEMPTS && missing() > 0 && HasRoomFor(missing()); ++attempt) {
    const LabelProgress download(assets::Download(label), missing());
    DownloadScreens::Get().LastingObject().StartRoutine(Finish(download.task));
    float progress = 0;
    double heard = clock::GameSeconds();
    const auto silence = [&heard] { return clock::GameSeconds() - heard; };
    while (!download.task.IsDone() && (isPatient || silence() < MOMENT)) {
      window.Show(download);
      if (const float before = std::exchange(progress, download.Progress()); before != progress)
        heard = clock::GameSeconds();
      co_await NextFrame();
    }
    // A server that has fallen silent would cost as much time again, and the player may be waiting.
    if (!download.task.IsDone() || silence() > SILENCE) break;
    co_await Seconds(PAUSE_SECONDS);
  }
  co_return missing() == 0;
}

StepOf<bool> FetchFilm(std::shared_ptr<SvrAssetManager> loader, FilmFile film, bool isPatient) {
  if (Util::IsExistTempFile(film.name)) co_return true;
  loader->RemoveMovie(film.name);  // the system may have swept away one that was saved
  if (co_await QuietLoad(film.label, isPatient)) {
    ReserveFuncGroup group;
    group.Add(loader->ReserveLoadMovie(film.address, film.name));
    while (!loader->IsExistMovie(film.name)) {  // somebody else may have fetched it meanwhile
      group.Check();
      if (!group.Any()) break;
      co_await NextFrame();
    }
    loader->Unload(film.address);
    if (loader->IsExistMovie(film.name)) co_return true;
  }
  Util::Err(Format("address={0} filename={1}", film.address, film.name));
  co_return false;
}

ConstText::DialogText WhyMissing(const FilmFile& film) {
  if (!HasRoomFor(assets::MissingBytes(film.label).value_or(0)))
    return ConstText::NotEnoughMovieCapacityError();
  return {STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::SYS_CONTENT_MOVIE_MISSING()};
}

float FilmVolume() {
  const Sound* sound = Sound::Get();
  return sound ? sound->bgmVolume / Sound::MAX_VOLUME : 1;
}

void DiscardFilm(SvrAssetManager& loader, const FilmFile& film) {
  loader.Unload(film.address);
  loader.RemoveMovie(film.name);
  loader.RemoveCache(film.label);
}

}  // namespace game
