// The films as their viewer lists them.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace game {

struct MovieInfo {
  static std::vector<MovieInfo> ReadAll(std::string bytes);  // of csv/movie, by rising id
  static std::string FileNameOf(std::int64_t movieID);

  std::int64_t GetMovieID() const;  // the number in the file's name; -1 when there is none

  int ID = 0;
  std::string Name, FileName;
};

}  // namespace game
