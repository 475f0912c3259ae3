/*
 * Turns the still and film tables into the gallery's lists and tells which entries are open.
 * ListStills and ListMovies ask the callbacks of AlbumProgress, through IsKnown, what may be
 * listed at all; the methods of StillInfo ask them later what may be viewed or counted. Nothing is
 * cached, so progress made after listing changes what is unlocked, but not what is listed.
 */
#include "game/menu/data/Album.h"

#include <algorithm>
#include <charconv>
#include <optional>

#include "game/menu/data/MGalleryMovie.h"
#include "game/story/data/MStoryStillConstData.h"
#include "game/util/Release.h"

namespace game::gallery {
namespace {

bool IsKnown(int chara_id, std::int64_t frame_id, const AlbumProgress& progress) {
  // IsDetailOpenChara is asked for 0 too, so its answer for 0 decides whether main story entries
  // can appear.
  return progress.IsDetailOpenChara(chara_id) && (chara_id != 0 || progress.IsReadStory(frame_id));
}

AlbumPicture PictureOf(const MStoryStillConstData::One& still) {
  return {still.imageId_, still.story_id1_, still.story_id2_, still.story_id3_};
}

std::optional<std::int64_t> MovieNumber(const std::string& file_name) {
  constexpr std::size_t DIGITS = 10;
  const std::string rest = ReplaceAll(file_name, "mv_ev_", "");
  if (rest.size() < DIGITS) return std::nullopt;
  std::int64_t number = 0;
  const char* end = rest.data() + DIGITS;
  // The first ten characters must all parse: "mv_ev_0000001234" gives 1234, while a letter among
  // them stops the parse early and gives nothing. What follows the ten is ignored.
  if (std::from_chars(rest.data(), end, number).ptr != end) return std::nullopt;
  return number;
}

}  // namespace

bool AlbumPicture::IsUnlocked(const AlbumProgress& progress) const {
  // Unset ids are asked as 0, so the callback has to answer for that key as well.
  return progress.IsReadStory(story_id1) || progress.IsReadStory(story_id2) ||
         progress.IsReadStory(story_id3);
}

StillCategory StillInfo::category() const {
  if (chara_id >= 1) return StillCategory::CHARA;
  return story_id3 >= 1 ? StillCategory::EVENT : StillCategory::MAIN;
}

void StillInfo::AddDiffID(const Diff& diff) {
  diffList.insert(std::ranges::lower_bound(diffList, diff.order, {}, &Diff::order), diff);
}

bool StillInfo::IsCounted(const AlbumProgress& progress) const {
  // One of the main story has no third story.
  return category() == StillCategory::EVENT ? progress.IsReadStory(story_id3) : IsUnlocked(progress);
}

std::vector<int> StillInfo::UnlockedDiffs(const AlbumProgress& progress) const {
  std::vector<int> images;
  for (const Diff& diff : diffList) {
    if (diff.IsUnlocked(progress)) images.push_back(diff.image_id);
  }
  return images;
}

std::vector<StillInfo> ListStills(const MStoryStillConstData& stills, const AlbumProgress& progress) {
  std::vector<StillInfo> listed;
  for (const auto& [id, still] : stills.GetAll()) {
    if (still->gallery_ && still->org_id_ == 0 && IsReleased(still->implementation) &&
        IsKnown(still->chara_id_, still->frame_id, progress))
      listed.push_back({PictureOf(*still), id, still->chara_id_, {}});
  }
  // A second pass, because a variant may stand in the table before its still. It is matched by the
  // still's image id, not its row id, and dropped when that still is not listed.
  for (const auto& [id, variant] : stills.GetAll()) {
    if (variant->org_id_ == 0) continue;
    for (StillInfo& still : listed) {
      if (still.image_id == variant->org_id_) still.AddDiffID({PictureOf(*variant), variant->order_});
    }
  }
  return listed;
}

std::vector<MovieInfo> ListMovies(const MGalleryMovie& movies, const AlbumProgress& progress) {
  std::vector<MovieInfo> listed;
  for (const auto& [id, movie] : movies.GetAll()) {
    const std::optional<std::int64_t> number = MovieNumber(movie->file_name);
    // A film whose file name yields no number is left out.
    if (movie->gallery && number && IsKnown(movie->chara_id, movie->frame_id, progress))
      listed.push_back({movie->chara_id, *number, movie->story_id});
  }
  return listed;
}

}  // namespace game::gallery
