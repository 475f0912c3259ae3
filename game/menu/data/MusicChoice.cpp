/*
 * Keeps a music list's filter as one integer of two bit groups, decides by it which pieces show,
 * and sorts them.
 */
#include "game/menu/data/MusicChoice.h"

#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"

namespace game::MusicChoice {
namespace {

int StoryBit(const MGalleryMusic::One& music) {
  // Integer division drops the id and leaves the kind.
  const std::int64_t kind = music.story_id / MStorySubEventData::DIGITS;
  if (kind == StoryType::MAIN) return FILTER::STORY_MAIN;
  return kind == StoryType::CHARA ? FILTER::STORY_CHARA : FILTER::STORY_OTHER;
}

}  // namespace

int Switched(int filter, int group, int bits) {
  const int before = filter & group;
  // From 31, story bit 4 narrows the group 28 to 4, giving 7; bit 8 then adds itself, giving 15.
  // Switching both off again leaves none, which becomes the whole group: 31.
  const int after = before == group || bits == group ? bits : before ^ bits;
  return (filter & ~group) | (after == FILTER::NONE ? group : after);
}

bool IsOn(int filter, int group, int bits) {
  const int set = filter & group;
  // While the whole group shows, only its own switch is lit, not the single ones.
  const bool showsAll = set == group || set == FILTER::NONE;
  return bits == group ? showsAll : !showsAll && (set & bits) != 0;
}

bool Admits(int filter, const MGalleryMusic::One& music, bool isUnlocked) {
  const int needed = StoryBit(music) | (isUnlocked ? FILTER::STATE_GOTTEN : FILTER::STATE_NOTGOTTEN);
  // Both bits must be set: filter 7 admits an unlocked main story piece, 5, but not a character's,
  // 9.
  return (filter & needed) == needed;
}

std::vector<Row<MGalleryMusic::One>> Sorted(std::vector<Row<MGalleryMusic::One>> pieces, int sort) {
  if (sort == SORT::SONG_NAME) return SortedBy(std::move(pieces), &MGalleryMusic::One::sort_name);
  if (sort == SORT::COMPOSER_NAME) return SortedBy(std::move(pieces), &MGalleryMusic::One::sort_composer);
  return pieces;
}

}  // namespace game::MusicChoice
