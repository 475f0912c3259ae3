// What ships inside the application, by path without ending: "Widget/Button" is content/Widget/Button.xml for
// a template and content/Widget/Button.png for a picture.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Reader.h"

namespace engine::resources {

// Folders that are searched, the first one first. Written sources and what the build makes from them are two
// roots.
void AddRoot(std::string folder);
void ClearRoots();

// The file for a path, or an empty text. "\" equals "/"; a path never leads out of the roots. Endings as in
// AssetReader.
std::string FindFile(std::string_view path, const std::vector<std::string>& endings);

// The sub-folders' names in order; none when there is no such folder.
std::vector<std::string> Folders(std::string_view path);

namespace detail {
std::shared_ptr<void> Load(AssetKind kind, std::string_view path);
}

// At once, in this call. Null when the resource is missing, which is no error. One that somebody still holds
// is shared, not read again.
template <class T>
std::shared_ptr<T> Load(std::string_view path) {
  return std::static_pointer_cast<T>(detail::Load(KIND_OF<T>, path));
}

}  // namespace engine::resources
