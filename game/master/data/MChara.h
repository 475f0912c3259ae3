// The musicians whose cards players collect. Names, birthdays and all that belongs to a person stand in the
// table of story characters; the loader copies them here, so that there is one place to write them.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MStoryCharaDataOne;

struct MCharaOne {
  int chara_id = 0;

  // The profile. A character without one in the story table keeps it empty.
  std::string name;
  std::string kana;
  int height = 0;
  int birthday = 0;  // month × 100 + day
  std::string blood_type;
  std::string zodiac;
  std::string instrument;
  int instruments = 0;  // its kind, counted from 1
  std::string hobby;
  std::string voice_actor;
  std::string birthplace;
  int birthplace_id = 0;
  std::string sp;  // a few words about the person

  int sd_id = 0;  // the small figure
  int school_id = 0;
  int lock_chapter_id = 0;                    // the chapter that opens the character's stories
  std::optional<Date> implementation;         // of the character
  std::optional<Date> detail_implementation;  // of the whole profile
  bool sort_other = false;                    // stands among the others in lists
  int blooming_item = 0;
  int birth_bg_id = 0;
  std::int64_t birth_story_id = 0;  // 0 for none
  int sort_id = 0;
  std::string scl_no;  // replaces the instrument's code on the growth screen
  bool legend = false;

  static void Columns(ColumnList<MCharaOne>& columns);
  void SetProfile(const MStoryCharaDataOne& story);
  bool IsImplementation() const;
  bool IsDetailImplementation() const;  // never before the character
};

class MChara : public KeyedTable<MChara, MCharaOne, &MCharaOne::chara_id> {
 public:
  using One = MCharaOne;

  int CharaMAX() const { return static_cast<int>(GetAll().Count()); }
  std::vector<Row<One>> GetSortIDList() const { return SortedBy(Rows(), &One::sort_id); }
  std::vector<Row<One>> GetBirthPlaceList(int birthplace_id) const {
    return Where([=](const One& one) { return one.birthplace_id == birthplace_id; });
  }
};

}  // namespace game
