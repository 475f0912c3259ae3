/*
 * Fills a character from two sources: Columns names the fields read from the character's own
 * table, and SetProfile copies the personal ones from its story row. The release tests use the
 * dates from the former.
 */
#include "game/master/data/MChara.h"

#include "game/story/data/MStoryCharaData.h"
#include "game/util/Release.h"

namespace game {

void MCharaOne::Columns(ColumnList<MCharaOne>& columns) {
  columns("id", &MCharaOne::chara_id)("sd_id", &MCharaOne::sd_id)("school", &MCharaOne::school_id);
  columns("lock_chapter_id", &MCharaOne::lock_chapter_id);
  columns.Release("implementation_id", &MCharaOne::implementation);
  columns.Release("detail_implementation_id", &MCharaOne::detail_implementation);
  columns.Flag("sort_other", &MCharaOne::sort_other)("blooming_item", &MCharaOne::blooming_item);
  columns("birth_bg_id", &MCharaOne::birth_bg_id)("birth_story_id", &MCharaOne::birth_story_id);
  columns("sort_id", &MCharaOne::sort_id)("scl_no", &MCharaOne::scl_no);
  columns.Flag("legend", &MCharaOne::legend);
}

void MCharaOne::SetProfile(const MStoryCharaDataOne& story) {
  name = story.callName_;
  kana = Format("{0}　{1}", story.rubyFamilyName_, story.rubyFirstName_);
  voice_actor = story.voice_actor;
  // 7 March gives 307, so birthdays compare in calendar order.
  birthday = story.birth_month * 100 + story.birth_day;
  birthplace = story.birthplace;
  birthplace_id = story.birthplace_id;
  instrument = story.instrument_name;
  // Moves the kind up by one, so that 0 is left for a character without a profile: 2 in the story
  // table becomes 3 here.
  instruments = story.instrument + 1;
  zodiac = story.zodiac;
  blood_type = story.blood_type;
  height = story.height;
  hobby = story.hobby;
  sp = story.sp;
}

bool MCharaOne::IsImplementation() const {
  return IsReleased(implementation);
}

bool MCharaOne::IsDetailImplementation() const {
  // Both dates count, so an early detail date cannot show a profile before its character.
  return IsReleased(implementation) && IsReleased(detail_implementation);
}

}  // namespace game
