// How textures reach the graphics card and leave it.

#include <GLES3/gl3.h>

#include <GLES2/gl2ext.h>

#include <cstring>
#include <mutex>
#include <set>

#include "engine/render/GraphicsPrograms.h"
#include "engine/render/TextureContent.h"

namespace engine {
namespace {

// Textures go on any thread; what they had on the card is freed by the one that draws.
struct Dropped {
  // Guards the set and the lists below. Forget fills them on whatever thread a texture goes; the
  // GL deletions happen in FreeDropped alone.
  std::mutex mutex;
  // Raw pointers that own nothing: Upload enters a texture before it gets its handle, and Forget
  // has to take it out before it dies, because TakeBackTextures follows each of them.
  std::set<Texture*> living;  // those with something on the card
  std::vector<unsigned> textures, framebuffers, renderbuffers;
};
Dropped& TheDropped() {
  static Dropped& dropped = *new Dropped;  // outlives every texture
  return dropped;
}

// The next picture of a film needs the room again.
void Release(std::vector<std::uint8_t>& pixels, bool keepsRoom) {
  // clear leaves the capacity as it was, so a film's next picture of the same size needs no new
  // memory.
  pixels.clear();
  if (!keepsRoom) pixels.shrink_to_fit();
}

// MakeLevel and SendPixels both go by this and have to agree for a texture: storage made as
// GL_BGRA_EXT takes no GL_RGBA pixels, nor the other way round.
bool isBlueFirst = false;  // the order of pixels on the card

// Looks for the word anywhere in the driver's text; false if the driver gives none.
bool Says(unsigned what, const char* word) {
  const auto* text = reinterpret_cast<const char*>(glGetString(what));
  return text && std::strstr(text, word);
}

// Into the bound texture. A few rows at a time change their order, so that they stay in the cache.
void SendPixels(const PixelRect& area, const std::uint8_t* pixels, int level = 0) {
  // The pixels come as RGBA, four bytes each, rows without gaps. That fits GL's default row
  // alignment of 4, so nothing has to be set for it.
  if (!isBlueFirst) {
    glTexSubImage2D(GL_TEXTURE_2D, level, area.x, area.y, area.width, area.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    pixels);
    return;
  }
  // Keeps its room from call to call, which ties this function to the one thread that draws.
  static std::vector<std::uint32_t> ordered;
  // 32768 pixels, or 128 KB, at a time: an area 1024 wide goes in steps of 32 rows, one wider than
  // 32768 row by row. The width divides here, so it must be above 0.
  const int rows = std::max((1 << 15) / area.width, 1);
  for (int y = 0; y < area.height; y += rows) {
    const int height = std::min(rows, area.height - y);
    const std::size_t count = static_cast<std::size_t>(area.width) * height;
    ordered.resize(count);
    std::memcpy(ordered.data(), pixels, count * 4);
    pixels += count * 4;
    // Green and alpha stay, red and blue change places. The bytes 240, 160, 80, 255 are 0xFF50A0F0
    // on a little-endian machine and become 0xFFF0A050, which is 80, 160, 240, 255 in memory.
    for (std::uint32_t& pixel : ordered)
      pixel = (pixel & 0xFF00FF00) | (pixel >> 16 & 0xFF) | (pixel & 0xFF) << 16;
    glTexSubImage2D(GL_TEXTURE_2D, level, area.x, area.y + y, area.width, height, GL_BGRA_EXT,
                    GL_UNSIGNED_BYTE, ordered.data());
  }
}

// Only makes room: what is in it stays undefined until SendPixels or a clear fills it. The BGRA
// extension wants the same unsized name as both internal format and format.
void MakeLevel(int level, int width, int height) {
  const int format = isBlueFirst ? GL_BGRA_EXT : GL_RGBA;
  glTexImage2D(GL_TEXTURE_2D, level, isBlueFirst ? GL_BGRA_EXT : GL_RGBA8, width, height, 0, format,
               GL_UNSIGNED_BYTE, nullptr);
}

// At half of its size, too. The driver's own way takes a tenth of a second without a graphics card.
void SendHalf(const Texture& texture, const std::uint8_t* pixels) {
  const int width = texture.Width(), height = texture.Height();
  // A side of 1 has no half, and sharp textures do without one.
  if (std::min(width, height) < 2 || texture.Filter() != TextureFilter::SMOOTH) return;
  const std::vector<std::uint8_t> half = Halved(pixels, width, height);
  MakeLevel(1, width / 2, height / 2);
  SendPixels({0, 0, width / 2, height / 2}, half.data(), 1);
  // With level 1 as the last, two levels make a complete texture. By default GL would expect the
  // whole chain down to 1x1 once the filter below uses levels.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 1);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
}

}  // namespace

void MakeTexture(unsigned& handle, int width, int height, TextureFilter filter, bool hasHalf) {
  // A handle that exists keeps its name, and MakeLevel then replaces its storage.
  if (!handle) glGenTextures(1, &handle);
  glBindTexture(GL_TEXTURE_2D, handle);
  const int choice = filter == TextureFilter::SMOOTH ? GL_LINEAR : GL_NEAREST;
  // GL's default for shrinking reads smaller levels, and a texture that has only level 0 would
  // then count as incomplete. So this is set for every texture.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, choice);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, choice);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  if (hasHalf) glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 1);  // else the driver makes it all anew
  MakeLevel(0, width, height);
}

// Without a graphics card the driver fills upright rectangles several times faster when blue comes first.
// That way of its own mixes colours up when it does not find a shader's inputs as it expects them, so it is
// tried.
void GraphicsDevice::ChoosePixelOrder() {
  // Both are Mesa's renderers that draw on the processor.
  m_HasCard = !Says(GL_RENDERER, "llvmpipe") && !Says(GL_RENDERER, "softpipe");
  isBlueFirst = !m_HasCard && Says(GL_EXTENSIONS, "GL_EXT_texture_format_BGRA8888");
  if (!isBlueFirst) return;
  constexpr int SIDE = 4;
  const RenderTexturePtr target = RenderTexture::Create(SIDE, SIDE);
  const TexturePtr picture = Texture::Create({1, 1, {240, 160, 80, 255}});
  const CardVertex corners[] = {{{-1, -1, 1}, {0, 0}, 0xFF4080FF, {}},
                                {{-1, 1, 1}, {0, 1}, 0xFF4080FF, {}},
                                {{1, 1, 1}, {1, 1}, 0xFF4080FF, {}},
                                {{1, -1, 1}, {1, 0}, 0xFF4080FF, {}}};
  // The trial runs with isBlueFirst already true, so that the target and the picture are made the
  // way that is tried.
  SetTarget(*target, {0, 0, SIDE, SIDE});
  Draw({corners, std::size(corners), RECT_INDICES, std::size(RECT_INDICES)}, picture.get(), nullptr,
       Blend::NORMAL, {});
  const std::vector<std::uint8_t> seen = Read(*target);
  // The picture times the corners' colour, whose bytes are 255, 128, 64, 255: 240 stays, 160 * 128
  // / 255 is 80, and 80 * 64 / 255 is 20. Red, green and blue all differ, so any mix-up shows. One
  // channel that is off by 4 or more turns the quick order off.
  constexpr int EXPECTED[] = {240, 80, 20, 255};
  for (std::size_t i = 0; i < seen.size(); ++i)
    isBlueFirst = isBlueFirst && std::abs(seen[i] - EXPECTED[i % 4]) < 4;
}

// Calls no GL itself: it hands the names over to FreeDropped and sets them to 0, so a texture that
// lives on is uploaded anew by the next HandleOf.
void GraphicsDevice::Forget(Texture& texture) {
  Texture::Content& content = *texture.m_Content;
  if (!content.handle) return;
  // Otherwise PrepareTarget and Read would go back to a framebuffer that is about to be deleted.
  if (content.isTarget && Get().m_Target == &texture) Get().m_Target = nullptr;
  Dropped& dropped = TheDropped();
  std::lock_guard lock(dropped.mutex);
  dropped.living.erase(&texture);
  dropped.textures.push_back(content.handle);
  if (content.framebuffer) dropped.framebuffers.push_back(content.framebuffer);
  if (content.depthBuffer) dropped.renderbuffers.push_back(content.depthBuffer);
  content.handle = content.framebuffer = content.depthBuffer = 0;
  content.hasStencil = false;
}

void GraphicsDevice::FreeDropped() {
  Dropped& dropped = TheDropped();
  std::lock_guard lock(dropped.mutex);
  // Enough to ask for the textures: Forget adds a framebuffer or depth buffer only along with one.
  if (dropped.textures.empty()) return;
  glDeleteFramebuffers(static_cast<int>(dropped.framebuffers.size()), dropped.framebuffers.data());
  glDeleteRenderbuffers(static_cast<int>(dropped.renderbuffers.size()), dropped.renderbuffers.data());
  glDeleteTextures(static_cast<int>(dropped.textures.size()), dropped.textures.data());
  dropped.framebuffers.clear();
  dropped.renderbuffers.clear();
  dropped.textures.clear();
}

// Makes the storage if there is none or the size has changed, then sends the pixels if there are
// any. A target without pixels gets storage only, and PrepareTarget clears it.
void GraphicsDevice::Upload(Texture& texture, bool shrinks) {
  Texture::Content& content = *texture.m_Content;
  if (!content.handle) {
    std::lock_guard lock(TheDropped().mutex);
    TheDropped().living.insert(&texture);
  }
  if (content.handle && content.size == std::pair(texture.m_Width, texture.m_Height)) {
    glBindTexture(GL_TEXTURE_2D, content.handle);  // the next picture of a film
  } else {
    MakeTexture(content.handle, texture.m_Width, texture.m_Height, texture.m_Filter,
                shrinks || content.shrinks);
    content.size = {texture.m_Width, texture.m_Height};
  }
  if (!content.pixels.empty()) {
    SendPixels({0, 0, texture.m_Width, texture.m_Height}, content.pixels.data());
    // Once a texture has been drawn shrunk, each later picture of it gets its half, too.
    content.shrinks |= shrinks;
    if (content.shrinks) SendHalf(texture, content.pixels.data());
    // Small ones may be wanted for a shared page once more.
    const bool isSmall =
        texture.m_Width <= pages::LARGEST_PICTURE && texture.m_Height <= pages::LARGEST_PICTURE;
    // Large ones live on the card alone from here on; Read fetches them back when needed. A
    // target's pixels stay for PrepareTarget, which sends them and lets them go.
    if (!isSmall && !content.isTarget) Release(content.pixels, content.rewritten);
  }
  content.changed = false;
}

unsigned GraphicsDevice::HandleOf(Texture& texture, bool shrinks) {
  Texture::Content& content = TextureAccess::Of(texture);
  // Nothing can be stored for an empty texture, so the clear one is bound in its place. That one
  // must have a size itself, or this would never end.
  if (texture.m_Width <= 0 || texture.m_Height <= 0) return HandleOf(*m_Clear);
  if (content.isTarget) {
    PrepareTarget(texture);
  } else if (!content.handle || content.changed) {
    Upload(texture, shrinks);
  } else if (shrinks && !content.shrinks) {
    content.shrinks = true;
    const std::vector<std::uint8_t> pixels = Read(texture);  // only the card still has them
    // SendHalf writes to the bound texture, and nothing on this branch has bound it yet.
    glBindTexture(GL_TEXTURE_2D, content.handle);
    SendHalf(texture, pixels.data());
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
    // HandleOf comes first, as it may have to make the whole page before a part of it can be
    // replaced.
    glBindTexture(GL_TEXTURE_2D, HandleOf(page));
    page.m_Content->NoteChange();
    // With fewer bytes than the area needs, such as under 2048 for 32x16, the driver would read
    // past their end.
    if (pixels.size() < static_cast<std::size_t>(area.width) * area.height * 4) return;
    SendPixels({area.x, area.y, area.width, area.height}, pixels.data());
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
  // Pixels cover the whole target, so they also take the place of a clear that was due.
  if (!content.pixels.empty()) {
    glBindTexture(GL_TEXTURE_2D, content.handle);
    SendPixels({0, 0, target.m_Width, target.m_Height}, content.pixels.data());
    Release(content.pixels, content.rewritten);
    content.changed = content.toClear = false;
  }
  if (content.toClear) {
    content.toClear = false;
    glBindFramebuffer(GL_FRAMEBUFFER, content.framebuffer);
    // The scissor would limit the clear to its rectangle, and the whole texture has to be cleared.
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glEnable(GL_SCISSOR_TEST);
  }
  // Making or clearing this target may have bound its framebuffer while another one is being drawn
  // to.
  if (m_Target) glBindFramebuffer(GL_FRAMEBUFFER, m_Target->m_Content->framebuffer);
}

std::vector<std::uint8_t> GraphicsDevice::Read(const Texture& texture) {
  const std::size_t size = static_cast<std::size_t>(texture.m_Width) * texture.m_Height * 4;
  std::vector<std::uint8_t> pixels(size);
  const Texture::Content& content = *texture.m_Content;
  // All zero, which is clear, if the card has nothing of it or a target still waits for its first
  // clear.
  if (!m_Started || !content.handle || content.toClear) return pixels;
  unsigned framebuffer = 0;
  // GLES reads pixels only from a framebuffer, and ordinary textures have none. GL_RGBA gives red
  // first whatever order the card stores.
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
  // A copy, because Forget locks the same mutex and takes the texture out of the set that would be
  // gone through.
  std::set<Texture*> living;
  {
    std::lock_guard lock(TheDropped().mutex);
    living = TheDropped().living;
  }
  for (Texture* texture : living) {
    Texture::Content& content = *texture->m_Content;
    // Has to come before Forget, which gives up the handle that Read needs. Targets are not read
    // back; they start clear again.
    if (content.pixels.empty() && !content.isTarget) content.pixels = Read(*texture);
    content.changed = !content.isTarget;
    content.toClear = content.isTarget;
    Forget(*texture);
  }
}

}  // namespace engine
