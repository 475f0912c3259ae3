// How bytes become assets: each service registers a reader for its own kind of object, and assets from the
// network and resources of the application go through the same one.
//
//   static const bool REGISTERED = RegisterReader<Texture>({.endings = {"png", "jpg"}, .read = ReadTexture});
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

namespace engine {

struct AssetFile {
  std::string name;    // address or path, for messages
  std::string ending;  // "png"
  std::string bytes;   // the reader may take them
};

template <class T>
struct AssetReader {
  // Which files it reads, the best first. None: every file.
  std::vector<std::string> endings;
  // Runs on any thread and touches nothing but the file. Null for a damaged one, after a log line that names
  // it.
  std::function<std::shared_ptr<T>(AssetFile& file)> read;
  // What only the main thread may do with a new object. False when that fails. May be left out.
  std::function<bool(T& object)> finish = {};
};

namespace detail {
struct AnyReader {
  std::vector<std::string> endings;
  std::function<std::shared_ptr<void>(AssetFile&)> read;
  std::function<bool(void*)> finish;
};
bool AddReader(std::type_index kind, AnyReader reader);
const AnyReader* FindReader(std::type_index kind);
}  // namespace detail

template <class T>
bool RegisterReader(AssetReader<T> reader) {
  detail::AnyReader any{std::move(reader.endings), std::move(reader.read), {}};
  if (reader.finish) {
    any.finish = [finish = std::move(reader.finish)](void* object) {
      return finish(*static_cast<T*>(object));
    };
  }
  return detail::AddReader(typeid(T), std::move(any));
}

// Plain bytes of any file are an asset of this kind.
using Bytes = std::string;

}  // namespace engine
