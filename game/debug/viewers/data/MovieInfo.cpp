/*
 * Lists the films of a CSV by rising id and converts between the number of a film and its file
 * name.
 */
#include "game/debug/viewers/data/MovieInfo.h"

#include "game/util/CsvLeader.h"

namespace game {

std::vector<MovieInfo> MovieInfo::ReadAll(std::string bytes) {
  const CsvLeader file = CsvLeader::Create(std::move(bytes));
  std::vector<MovieInfo> movies;
  for (int row = 0; row < file.Count(); ++row)
    movies.push_back({file.GetInt(row, "id"), file.GetString(row, "name"), file.GetString(row, "file_name")});
  std::ranges::stable_sort(movies, {}, &MovieInfo::ID);
  return movies;
}

std::string MovieInfo::FileNameOf(std::int64_t movieID) {
  return Format("mv_ev_{0:D10}", movieID);
}

// Drops the prefix and reads the first ten characters, so "mv_ev_0000000042" and
// "mv_ev_0000000042_b" both give 42, while a shorter rest gives -1.
std::int64_t MovieInfo::GetMovieID() const {
  constexpr std::size_t DIGITS = 10;
  const std::string rest = ReplaceAll(FileName, "mv_ev_", "");
  return rest.size() < DIGITS ? -1 : ReadLong(rest.substr(0, DIGITS)).value_or(-1);
}

}  // namespace game
