// Sound files made in memory, so that tests need none on disk.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

// `format` and `codec` as FFmpeg names them, such as "ogg" and "libvorbis".
std::string EncodeSound(const std::vector<std::int16_t>& interleaved, int rate, const char* format,
                        const char* codec);
