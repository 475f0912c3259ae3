// A built-in picture is decoded in the background, from the moment that a template names it. Its size is
// known at once. Whoever needs its pixels earlier than they are there decodes it on the spot, so what is
// drawn never hangs on how quick the workers are.
#pragma once

#include <mutex>

#include "engine/render/PictureFile.h"
#include "engine/render/TextureContent.h"

namespace engine {

class PendingPicture {
 public:
  // None for a file that does not begin like a sound PNG.
  static TexturePtr Begin(const std::string& file);
  // How long the main thread has stood waiting for a worker's picture, since the start. Time in which the
  // machine did other work is left out.
  static double SecondsWaited();

  PendingPicture(std::string file, PictureSize size) : m_File(std::move(file)), m_Size(size) {}
  void MoveInto(TextureAccess::Content& content);

 private:
  void Decode();  // under the lock

  const std::string m_File;
  const PictureSize m_Size;
  std::mutex m_Mutex;
  double m_SecondsOfWork = 0;
  std::optional<TextureAccess::Content> m_Decoded;
};

}  // namespace engine
