// Writes films as the game plays them: H.264 in MP4 with a key picture every half second, and a sound track.
#pragma once

#include <memory>
#include <span>
#include <string>

#include "engine/render/Texture.h"

namespace engine {

class FilmWriter {
 public:
  struct Settings {
    int width = 1334, height = 750;  // even numbers
    int picturesPerSecond = 30;
    bool hasSound = false;
    int quality = 20;  // 0 is lossless, 51 the worst
  };
  // Null, with a line in the log, when the film cannot be made.
  static std::unique_ptr<FilmWriter> Create(std::string path, const Settings& settings);
  ~FilmWriter();  // without Finish nothing is left behind

  // In order, of the size of the film. What is transparent becomes black. False after a failure, which is
  // logged.
  bool Add(const Pixels& picture);
  // At 48,000 Hz, left and right in turn. May run ahead of the pictures or behind them.
  bool AddSound(std::span<const float> interleaved);
  // Only now the file stands under its name.
  bool Finish();

 private:
  struct Track;
  FilmWriter();
  bool Open(const Settings& settings);
  bool Check(int result);
  bool Write(Track& track, bool isLast);
  bool SendSound(std::size_t pairs);

  std::string m_Path;
  Settings m_Settings;
  struct File;
  std::unique_ptr<File> m_File;
  std::vector<float> m_Waiting;  // sound that does not fill a packet yet
  bool m_HasFailed = false;
};

}  // namespace engine
