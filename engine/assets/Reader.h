// How bytes become assets: each service registers a reader for its own kind of object, and assets from the
// network and resources of the application go through the same one.
//
//   static const bool REGISTERED = RegisterReader<Texture>({.endings = {"png", "jpg"}, .read = ReadTexture});
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

// Names a type, also one that is only declared.
using AssetKind = const char*;
namespace detail {
template <class T>
inline constexpr char MARK_OF = 0;
}
template <class T>
inline constexpr AssetKind KIND_OF = &detail::MARK_OF<std::remove_const_t<T>>;

struct AssetFile {
  std::string name;    // address or path, for messages
  std::string ending;  // "png"; all that follows the first dot of the file's name
  std::string bytes;   // the reader may take them
};

// `Raw` is what the background can make of a file, for kinds that only the main thread may finish.
template <class T, class Raw = T>
struct AssetReader {
  // Which files it reads, the best first. An empty one takes any file.
  std::vector<std::string> endings;
  // Runs on any thread and touches nothing but the file. Null for a damaged one, after a log line that names
  // it.
  std::function<std::shared_ptr<Raw>(AssetFile& file)> read;
  // On the main thread. Left out when `read` gives the object itself.
  std::function<std::shared_ptr<T>(Raw& raw, const std::string& name)> finish = {};
};

namespace detail {
struct AnyReader {
  std::vector<std::string> endings;
  std::function<std::shared_ptr<void>(AssetFile&)> read;
  std::function<std::shared_ptr<void>(std::shared_ptr<void>, const std::string&)> finish;
};
bool AddReader(AssetKind kind, AnyReader reader);
const AnyReader* FindReader(AssetKind kind);
}  // namespace detail

template <class T, class Raw = T>
bool RegisterReader(AssetReader<T, Raw> reader) {
  detail::AnyReader any{std::move(reader.endings), std::move(reader.read), {}};
  any.finish = [finish = std::move(reader.finish)](std::shared_ptr<void> raw, const std::string& name) {
    if constexpr (std::is_same_v<T, Raw>) {
      if (!finish) return raw;
    }
    return raw ? std::shared_ptr<void>(finish(*static_cast<Raw*>(raw.get()), name)) : nullptr;
  };
  return detail::AddReader(KIND_OF<T>, std::move(any));
}

// Plain bytes of any file are an asset of this kind.
using Bytes = std::string;

}  // namespace engine
