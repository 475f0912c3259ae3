/*
 * Hands out a texture whose size comes from the file's header while its pixels are decoded on a
 * worker. Begin starts that work, and TakePending later moves the result into the texture's
 * content. The worker and the taker share the picture's mutex, and whichever gets it first
 * decodes.
 */
#include "engine/render/PendingPicture.h"

#include <ctime>
#include <fstream>

#include "engine/base/Worker.h"
#include "engine/device/Files.h"

namespace engine {
namespace {

double seconds_waited = 0;

double SecondsOn(clockid_t clock) {
  timespec time{};
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

class PendingTexture final : public Texture {
 public:
  PendingTexture(PictureSize size, std::shared_ptr<PendingPicture> picture)
      : Texture(size.width, size.height, TextureFilter::SMOOTH) {
    m_Content->pending = std::move(picture);
  }
};

std::optional<PictureSize> SizeInFile(const std::string& file) {
  char header[PNG_HEADER_SIZE] = {};
  // A file shorter than the header fails here, so Begin gives none.
  if (!std::ifstream(file, std::ios::binary).read(header, sizeof header)) return std::nullopt;
  return SizeOfPng({header, sizeof header});
}

}  // namespace

TexturePtr PendingPicture::Begin(const std::string& file) {
  const std::optional<PictureSize> size = SizeInFile(file);
  if (!size) return nullptr;
  const auto picture = std::make_shared<PendingPicture>(file, *size);
  RunInBackground(
      [weak = std::weak_ptr(picture)] {
        const std::shared_ptr<PendingPicture> wanted = weak.lock();
        if (!wanted) return;
        const std::lock_guard lock(wanted->m_Mutex);
        const double start = SecondsOn(CLOCK_THREAD_CPUTIME_ID);
        wanted->Decode();
        wanted->m_SecondsOfWork = SecondsOn(CLOCK_THREAD_CPUTIME_ID) - start;
      },
      [] {});
  return std::make_shared<PendingTexture>(*size, picture);
}

double PendingPicture::SecondsWaited() {
  return seconds_waited;
}

void PendingPicture::Decode() {
  if (m_Decoded) return;
  // An unreadable file counts as empty bytes, which DecodePicture refuses.
  std::optional<Pixels> pixels = DecodePicture(files::Read(m_File).value_or(""), m_File);
  const bool isSound = pixels && pixels->width == m_Size.width && pixels->height == m_Size.height;
  // A damaged one stays clear.
  m_Decoded.emplace().SetPixels(isSound ? std::move(*pixels) : Pixels{m_Size.width, m_Size.height, {}});
}

void PendingPicture::MoveInto(TextureAccess::Content& content) {
  std::unique_lock lock(m_Mutex, std::try_to_lock);
  if (!lock) {
    const double start = SecondsOn(CLOCK_MONOTONIC);
    lock.lock();
    // The smaller of the wait and the worker's processor time: 30 ms of waiting for 12 ms of work
    // count as 12. The worker wrote its time under the lock that is held now.
    seconds_waited += std::min(SecondsOn(CLOCK_MONOTONIC) - start, m_SecondsOfWork);
  }
  Decode();
  content = std::move(*m_Decoded);
}

void Texture::Content::TakePending() {
  // The picture is taken out first, because MoveInto overwrites this whole content, pending
  // included. The temporary pointer keeps it alive until the move is done.
  std::exchange(pending, nullptr)->MoveInto(*this);
}

}  // namespace engine
