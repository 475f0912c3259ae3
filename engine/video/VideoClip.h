// A film that ships inside the application, as the bytes of its file.
#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine {

struct VideoClip {
  std::string name;
  std::string bytes;
};
using VideoClipPtr = std::shared_ptr<const VideoClip>;

// By its path below content/, without ending. Shared, none when missing.
VideoClipPtr LoadVideo(std::string_view path);

}  // namespace engine
