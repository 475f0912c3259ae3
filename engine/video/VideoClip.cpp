/*
 * Turns mp4 assets into clips that hold the file's bytes still encoded, and lets described fields
 * name such a clip, which LoadVideo fetches through the resources.
 */
#include "engine/video/VideoClip.h"

#include "engine/assets/Resources.h"
#include "engine/scene/Description.h"

namespace engine {

[[maybe_unused]] static const bool REGISTERED = RegisterReader<VideoClip>({
    .endings = {"mp4"},
    .read =
        [](AssetFile& file) {
          return std::make_shared<VideoClip>(VideoClip{file.name, std::move(file.bytes)});
        },
});
[[maybe_unused]] static const bool IN_FIELDS = RegisterFieldReader<VideoClipPtr>("a film", LoadVideo);

VideoClipPtr LoadVideo(std::string_view path) {
  return resources::Load<VideoClip>(path);
}

}  // namespace engine
