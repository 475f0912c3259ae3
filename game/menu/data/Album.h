// Which stills and films the gallery lists, and which of them the player may look at.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

namespace game {

class MGalleryMovie;
class MStoryStillConstData;

namespace gallery {

// How far the player has come.
struct AlbumProgress {
  std::function<bool(std::int64_t key)> IsReadStory;
  std::function<bool(int chara_id)> IsDetailOpenChara;
};

struct AlbumPicture {
  int image_id = 0;
  std::int64_t story_id1 = 0, story_id2 = 0, story_id3 = 0;  // the third one is an event's

  bool IsUnlocked(const AlbumProgress& progress) const;  // by any of them
};

enum class StillCategory { MAIN = 0, CHARA = 1, EVENT = 2 };

struct StillInfo : AlbumPicture {
  struct Diff : AlbumPicture {
    int order = 0;
  };

  int still_id = 0, chara_id = 0;
  std::vector<Diff> diffList;  // its variants, by their order

  StillCategory category() const;
  void AddDiffID(const Diff& diff);  // before those of the same order
  // A heading counts a still only for the stories of its own section.
  bool IsCounted(const AlbumProgress& progress) const;
  std::vector<int> UnlockedDiffs(const AlbumProgress& progress) const;
};

struct MovieInfo {
  int chara_id = 0;  // 0: of the main story
  std::int64_t movie_id = 0, story_id = 0;
};

// In the order of their tables. What belongs to no character is kept secret until its frame story is read.
std::vector<StillInfo> ListStills(const MStoryStillConstData& stills, const AlbumProgress& progress);
std::vector<MovieInfo> ListMovies(const MGalleryMovie& movies, const AlbumProgress& progress);

}  // namespace gallery
}  // namespace game
