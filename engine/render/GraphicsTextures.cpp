// How textures reach the graphics card and leave it.

#include <mutex>
#include <set>

#include "engine/render/GraphicsPrograms.h"
#include "engine/render/TextureContent.h"

namespace engine {
namespace {

// Textures go on any thread; what they had on the card is freed by the one that draws.
struct Dropped {
  std::mutex mutex;
  std::set<Texture*> living;  // those with something on the card
  std::vector<unsigned> textures, framebuffers, renderbuffers;
};
Dropped& TheDropped() {
  static Dropped& dropped = *new Dropped;  // outlives every texture
  return dropped;
}

// The next picture of a film needs the room again.
void Release(std::vector<std::uint8_t>& pixels, bool keepsRoom) {
  pixels.clear();
  if (!keepsRoom) pixels.shrink_to_fit();
}

}  // namespace

void MakeTexture(unsigned& handle, int width, int height, TextureFilter filter) {
  if (!handle) glGenTextures(1, &handle);
  glBindTexture(GL_TEXTURE_2D, handle);
  const int choice = filter == TextureFilter::SMOOTH ? GL_LINEAR : GL_NEAREST;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, choice);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, choice);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
}

void GraphicsDevice::Forget(Texture& texture) {
  Texture::Content& content = *texture.m_Content;
  if (!content.handle) return;
  if (content.isTarget && Get().m_Target == &texture) Get().m_Target = nullptr;
  Dropped& dropped = TheDropped();
  std::lock_guard lock(dropped.mutex);
  dropped.living.erase(&texture);
  dropped.textures.push_back(content.handle);
  if (content.framebuffer) dropped.framebuffers.push_back(content.framebuffer);
  if (content.depthBuffer) dropped.renderbuffers.push_back(content.depthBuffer);
  content.handle = content.framebuffer = content.depthBuffer = 0;
}

void GraphicsDevice::FreeDropped() {
  Dropped& dropped = TheDropped();
  std::lock_guard lock(dropped.mutex);
  if (dropped.textures.empty()) return;
  glDeleteFramebuffers(static_cast<int>(dropped.framebuffers.size()), dropped.framebuffers.data());
  glDeleteRenderbuffers(static_cast<int>(dropped.renderbuffers.size()), dropped.renderbuffers.data());
  glDeleteTextures(static_cast<int>(dropped.textures.size()), dropped.textures.data());
  dropped.framebuffers.clear();
  dropped.renderbuffers.clear();
  dropped.textures.clear();
}

void GraphicsDevice::Upload(Texture& texture) {
  Texture::Content& content = *texture.m_Content;
  if (!content.handle) {
    std::lock_guard lock(TheDropped().mutex);
    TheDropped().living.insert(&texture);
  }
  if (content.handle && content.size == std::pair(texture.m_Width, texture.m_Height)) {
    glBindTexture(GL_TEXTURE_2D, content.handle);  // the next picture of a film
  } else {
    MakeTexture(content.handle, texture.m_Width, texture.m_Height, texture.m_Filter);
    content.size = {texture.m_Width, texture.m_Height};
  }
  if (!content.pixels.empty()) {
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, texture.m_Width, texture.m_Height, GL_RGBA, GL_UNSIGNED_BYTE,
                    content.pixels.data());
    // Small ones may be wanted for a shared page once more.
    const bool isSmall =
        texture.m_Width <= pages::LARGEST_PICTURE && texture.m_Height <= pages::LARGEST_PICTURE;
    if (!isSmall && !content.isTarget) Release(content.pixels, content.rewritten);
  }
  content.changed = false;
}

unsigned GraphicsDevice::HandleOf(Texture& texture) {
  Texture::Content& content = TextureAccess::Of(texture);
  if (texture.m_Width <= 0 || texture.m_Height <= 0) return HandleOf(*m_Clear);
  if (content.isTarget) {
    PrepareTarget(texture);
  } else if (!content.handle || content.changed) {
    Upload(texture);
  }
  if (content.filterChanged) {
    const int choice = texture.m_Filter == TextureFilter::SMOOTH ? GL_LINEAR : GL_NEAREST;
    glBindTexture(GL_TEXTURE_2D, content.handle);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, choice);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, choice);
    content.filterChanged = false;
  }
  return content.handle;
}

void GraphicsDevice::UploadPages() {
  glActiveTexture(GL_TEXTURE0);
  pages::Upload([&](Texture& page, const PageArea& area, const std::vector<std::uint8_t>& pixels) {
    glBindTexture(GL_TEXTURE_2D, HandleOf(page));
    page.m_Content->NoteChange();
    if (pixels.size() < static_cast<std::size_t>(area.width) * area.height * 4) return;
    glTexSubImage2D(GL_TEXTURE_2D, 0, area.x, area.y, area.width, area.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    pixels.data());
  });
}

void GraphicsDevice::PrepareTarget(Texture& target) {
  Texture::Content& content = *target.m_Content;
  if (!content.handle) {
    Upload(target);
    glGenFramebuffers(1, &content.framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, content.framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, content.handle, 0);
    content.toClear = true;
  }
  if (!content.pixels.empty()) {
    glBindTexture(GL_TEXTURE_2D, content.handle);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, target.m_Width, target.m_Height, GL_RGBA, GL_UNSIGNED_BYTE,
                    content.pixels.data());
    Release(content.pixels, content.rewritten);
    content.changed = content.toClear = false;
  }
  if (content.toClear) {
    content.toClear = false;
    glBindFramebuffer(GL_FRAMEBUFFER, content.framebuffer);
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glEnable(GL_SCISSOR_TEST);
  }
  if (m_Target) glBindFramebuffer(GL_FRAMEBUFFER, m_Target->m_Content->framebuffer);
}

std::vector<std::uint8_t> GraphicsDevice::Read(const Texture& texture) {
  const std::size_t size = static_cast<std::size_t>(texture.m_Width) * texture.m_Height * 4;
  std::vector<std::uint8_t> pixels(size);
  const Texture::Content& content = *texture.m_Content;
  if (!m_Started || !content.handle || content.toClear) return pixels;
  unsigned framebuffer = 0;
  glGenFramebuffers(1, &framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, content.handle, 0);
  glReadPixels(0, 0, texture.m_Width, texture.m_Height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  glDeleteFramebuffers(1, &framebuffer);
  if (m_Target) ReturnToTarget();
  return pixels;
}

// Before the card goes: what only it knows is kept.
void GraphicsDevice::TakeBackTextures() {
  std::set<Texture*> living;
  {
    std::lock_guard lock(TheDropped().mutex);
    living = TheDropped().living;
  }
  for (Texture* texture : living) {
    Texture::Content& content = *texture->m_Content;
    if (content.pixels.empty() && !content.isTarget) content.pixels = Read(*texture);
    content.changed = !content.isTarget;
    content.toClear = content.isTarget;
    Forget(*texture);
  }
}

}  // namespace engine
