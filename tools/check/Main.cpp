// Reads every template, animation, skeleton, material and shader that ships inside the application, and those
// of the sample world and its films, and prints each fault with file, line and what was expected. Particles
// are parts of templates.
//
//   check-content [FILE]...    these files, or all below content/, build/media/content/, sample/assets/ and
//                              sample/film/
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

#include "engine/animation/Animation.h"
#include "engine/assets/Resources.h"
#include "engine/device/Files.h"
#include "engine/host/Host.h"
#include "engine/render/Material.h"
#include "engine/render/ShaderSource.h"
#include "engine/scene/Template.h"
#include "engine/skeleton/SkeletonData.h"

namespace {

namespace fs = std::filesystem;

struct Kind {
  const char* ending;
  std::vector<std::string> (*check)(std::string_view xml, const std::string& name);
};
std::vector<std::string> CheckShader(std::string_view text, const std::string& name) {
  std::vector<std::string> faults;
  engine::ReadShader(name, text, faults);
  for (std::string& fault : faults) fault = name + ":" + fault;
  return faults;
}

// The first that fits.
constexpr Kind KINDS[] = {{"pictures.xml", nullptr},
                          {".animation.xml", engine::CheckAnimation},
                          {".skeleton.xml", engine::CheckSkeleton},
                          {".material.xml", engine::CheckMaterial},
                          {".xml", engine::CheckTemplate},
                          {".glsl", CheckShader}};

std::vector<std::string> AllFiles() {
  std::vector<std::string> files;
  for (const char* folder : {"content", "build/media/content", "sample/assets", "sample/film"}) {
    std::error_code error;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder, error)) {
      const fs::path ending = entry.path().extension();
      if (ending == ".xml" || ending == ".glsl") files.push_back(entry.path().string());
    }
  }
  std::ranges::sort(files);
  return files;
}

}  // namespace

int main(int count, char** words) {
  engine::host::FindContent();
  // Films may show everything that the world has.
  engine::resources::AddRoot("sample");
  engine::resources::AddRoot("build/media/sample/assets");
  const std::vector<std::string> files =
      count > 1 ? std::vector<std::string>(words + 1, words + count) : AllFiles();
  int faults = 0;
  for (const std::string& file : files) {
    const auto fits = [&file](const Kind& kind) { return file.ends_with(kind.ending); };
    const auto* kind = std::ranges::find_if(KINDS, fits);
    if (kind == std::end(KINDS) || !kind->check) continue;
    const std::optional<std::string> text = engine::files::Read(file);
    const std::vector<std::string> found =
        text ? kind->check(*text, file) : std::vector{file + ": cannot be read"};
    for (const std::string& fault : found) std::printf("%s\n", fault.c_str());
    faults += static_cast<int>(found.size());
  }
  std::printf("%zu files, %d faults\n", files.size(), faults);
  return files.empty() || faults > 0;
}
