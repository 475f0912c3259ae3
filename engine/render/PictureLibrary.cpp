// Pictures that ship inside the application, and how picture files become assets.

#include <list>
#include <map>

#include <pugixml.hpp>

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/Material.h"
#include "engine/render/PendingPicture.h"
#include "engine/scene/Description.h"

namespace engine {
namespace {

// Must stay above REGISTERED: globals of one file are initialized from top to bottom, and the
// registrations already use this list.
const std::vector<std::string> ENDINGS{"png", "jpg", "jpeg", "webp"};

std::shared_ptr<Texture> ReadTexture(AssetFile& file) {
  std::optional<Pixels> pixels = DecodePicture(file.bytes, file.name);
  return pixels ? Texture::Create(std::move(*pixels)) : nullptr;
}

std::shared_ptr<Picture> ReadPicture(AssetFile& file) {
  return std::const_pointer_cast<Picture>(WholePicture(ReadTexture(file), file.name));
}

[[maybe_unused]] const bool REGISTERED = RegisterReader<Texture>({.endings = ENDINGS, .read = ReadTexture}) &&
                                         RegisterReader<Picture>({.endings = ENDINGS, .read = ReadPicture});

[[maybe_unused]] const bool IN_FIELDS = RegisterFieldReader<PicturePtr>("a picture", LoadPicture) &&
                                        RegisterFieldReader<TexturePtr>("a picture", LoadTexture) &&
                                        RegisterFieldReader<MaterialPtr>("a material", LoadMaterial);

// What a folder's pictures.xml says: borders in pixels from the left, top, right and bottom.
using Borders = std::map<std::string, Vec4, std::less<>>;

// Empty when the folder has no such file or it cannot be parsed. LoadPicture asks once for each
// folder and keeps the answer, even an empty one.
Borders ReadBorders(const std::string& folder) {
  Borders borders;
  const std::string file = resources::FindFile(folder + "/pictures", {"xml"});
  if (file.empty()) return borders;
  pugi::xml_document document;
  if (const pugi::xml_parse_result result = document.load_file(file.c_str()); !result) {
    LogError("{0}: {1}", file, result.description());
    return borders;
  }
  for (const pugi::xml_node& picture : document.child("pictures").children("picture")) {
    float left = 0, top = 0, right = 0, bottom = 0;
    const pugi::xml_attribute border = picture.attribute("border");
    if (!border) continue;  // an index may hold other things, too
    if (std::sscanf(border.value(), "%f %f %f %f", &left, &top, &right, &bottom) != 4) {
      LogError("{0}: expected four numbers as border of {1}", file, picture.attribute("name").value());
    }
    // The file says left, top, right, bottom, but the Vec4 holds left, bottom, right, top: "1 2 3
    // 4" becomes {1, 4, 3, 2}. Of two entries with one name the later wins.
    borders[picture.attribute("name").value()] = {left, bottom, right, top};
  }
  return borders;
}

// ALPHA fills all four channels, so 255 gives opaque white and 0 clear black. Each ALPHA has its
// own weak `known`: the texture goes with its last user and is made anew when next asked for.
template <std::uint8_t ALPHA>
TexturePtr Plain() {
  constexpr int SIDE = 8;
  static std::weak_ptr<Texture> known;
  if (TexturePtr texture = known.lock()) return texture;
  const TexturePtr texture = Texture::Create({SIDE, SIDE, std::vector<std::uint8_t>(SIDE * SIDE * 4, ALPHA)});
  known = texture;
  return texture;
}

// Rows and windows come and go, and ask for the same small pictures: those last asked for stay.
void KeepAWhile(const TexturePtr& texture) {
  constexpr std::int64_t MOST_PIXELS = 1'000'000;
  static std::list<TexturePtr> kept;
  // One texture may take an eighth of the budget, 125,000 pixels: 400 by 300 is kept, 400 by 400
  // is not. So the newest always fits below.
  if (std::int64_t{texture->Width()} * texture->Height() > MOST_PIXELS / 8) return;
  std::erase(kept, texture);
  kept.push_front(texture);
  std::int64_t pixels = 0;
  // Runs from newest to oldest with a growing sum. Nine textures of 120,000 pixels come to
  // 1,080,000, so the ninth goes, and with it whatever is older.
  std::erase_if(kept, [&](const TexturePtr& one) {
    pixels += std::int64_t{one->Width()} * one->Height();
    return pixels > MOST_PIXELS;
  });
}

TexturePtr BuiltIn(std::string_view path) {
  static std::map<std::string, std::weak_ptr<Texture>> begun;
  const std::string file = resources::FindFile(path, ENDINGS);
  if (file.empty()) return nullptr;
  std::weak_ptr<Texture>& known = begun[file];
  TexturePtr texture = known.lock();
  // A null from Begin leaves the entry empty, so this call falls back to Load and a later one
  // tries Begin again.
  if (!texture) known = texture = PendingPicture::Begin(file);
  return texture ? texture : resources::Load<Texture>(path);
}

}  // namespace

TexturePtr LoadTexture(std::string_view path) {
  // Screens count on these two, so no file has a say in them.
  if (path == "Default/white") return Plain<255>();
  if (path == "Default/clear") return Plain<0>();
  TexturePtr texture = BuiltIn(path);
  // The texture caches here are weak, so this is what keeps a small texture alive between two
  // users.
  if (texture) KeepAWhile(texture);
  return texture;
}

PicturePtr LoadPicture(std::string_view path) {
  static std::map<std::string, std::weak_ptr<const Picture>, std::less<>> known;
  static std::map<std::string, Borders, std::less<>> folders;
  const std::string name = ReplaceAll(std::string(path), "\\", "/");
  // The reference stays valid through the calls below, as a std::map does not move its entries.
  // After a failure the entry is still empty, so the next call looks again.
  std::weak_ptr<const Picture>& shared = known[name];
  if (PicturePtr picture = shared.lock()) return picture;
  TexturePtr texture = LoadTexture(name);
  if (!texture) {
    LogOnce(LogLevel::WARNING, Format("There is no picture {0}", name));
    return nullptr;
  }
  auto picture = std::const_pointer_cast<Picture>(WholePicture(std::move(texture), name));
  const std::size_t slash = name.rfind('/');
  const std::string folder = slash == std::string::npos ? "" : name.substr(0, slash);
  auto borders = folders.find(folder);
  if (borders == folders.end()) borders = folders.emplace(folder, ReadBorders(folder)).first;
  // For "ui/button" the folder is "ui" and the key "button". Without a slash, npos + 1 wraps to 0
  // and the whole name is the key.
  if (const auto border = borders->second.find(name.substr(slash + 1)); border != borders->second.end()) {
    picture->border = border->second;
  }
  shared = picture;
  return picture;
}

}  // namespace engine
