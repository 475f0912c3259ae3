/*
 * Copies what concerns cards out of a story's index row and finds stories by card number and
 * level. Type, title and id are not stored but cut out of storySubTitle at each call. Where a
 * single row is asked for, the first match counts.
 */
#include "game/story/data/MCardStory.h"

#include "game/story/data/MStorySubEventData.h"
#include "game/util/Texts.h"

namespace game {
namespace {

// A missing piece gives an empty string, so a subtitle without the expected separators cannot lead
// past the end.
std::string Piece(const std::vector<std::string>& pieces, std::size_t place) {
  return place < pieces.size() ? pieces[place] : std::string();
}

}  // namespace

MCardStoryOne::MCardStoryOne(const MStorySubEventDataOne& story)
    : story_id(story.subEventID_),
      parent_id(story.parentEventID_),
      card_id(story.cardID_),
      lv(story.lv_),
      subEventName(story.subEventName_),
      storyMainTitle(story.storyMainTitle_),
      storySubTitle(story.storySubTitle_),
      dia(story.dia_),
      thumbnail_id(story.thumbnailID_),
      card_thumbnail_id(story.cardThumbnailID_),
      episode_id(story.episodeID_) {}

std::string MCardStoryOne::GetCardStoryType() const {
  return Piece(Util::StringSplitWard(storySubTitle, "・"), 0);
}

// Cuts twice: "日常・怕黑的燈塔_13001" first gives "怕黑的燈塔_13001", then "怕黑的燈塔".
std::string MCardStoryOne::GetCardStoryTitle() const {
  return Piece(Util::StringSplitWard(Piece(Util::StringSplitWard(storySubTitle, "・"), 1), "_"), 0);
}

// Takes the last piece, so underscores within the title do no harm.
std::string MCardStoryOne::GetCardStoryIdString() const {
  const std::vector<std::string> pieces = Util::StringSplitWard(storySubTitle, "_");
  return pieces.empty() ? std::string() : pieces.back();
}

Row<MCardStoryOne> MCardStory::Get(int card_id, int lv) const {
  return First([=](const One& one) { return one.card_id == card_id && one.lv == lv; });
}

Row<MCardStoryOne> MCardStory::GetForCardId(int card_id) const {
  return First([=](const One& one) { return one.card_id == card_id; });
}

std::vector<Row<MCardStoryOne>> MCardStory::GetDictList(int card_id) const {
  return Where([=](const One& one) { return one.card_id == card_id; });
}

std::vector<int> MCardStory::GetList(int card_id) const {
  return KeysWhere([=](const One& one) { return one.card_id == card_id; });
}

}  // namespace game
