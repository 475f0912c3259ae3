/*
 * Registers at start-up, before main runs, a reader that decodes a sound file whole into a clip in
 * its read step.
 */
#include "engine/assets/Reader.h"
#include "engine/audio/SoundClip.h"

namespace engine {

static const bool SOUNDS_REGISTERED = RegisterReader<SoundClip>({
    .endings = {"flac", "ogg", "wav", "mp3", "aac", "m4a"},
    .read =
        [](AssetFile& file) {
          return std::const_pointer_cast<SoundClip>(SoundClip::Decode(file.bytes, file.name));
        },
});

}  // namespace engine
