// Every card of the game, owned or not.
//
// Picture 1 of a card is the one that it comes with, picture 2 the one that shows it in full bloom.
#pragma once

#include "game/util/Table.h"

namespace game {

class MChara;
class MInstruments;
class MPassiveSkill;
struct MPassiveSkillOne;

struct MCardOne {
  int card_id = 0;
  int chara_id = 0;
  int avatar_id = 0;
  int sd_id = 0;  // what the small figure wears
  std::string name;
  int rarity = 0;
  int limit_over_count = 0;  // how often it can bloom
  int limit_over_type = 0;   // of MCardLimitOverParam; the rarity unless the table says otherwise
  bool image_change = false;
  int trust_type = 0;
  int initial_trust_lv_max = 0;
  int attr = 0;
  int instruments = 0;
  int melody = 0, rhythm = 0, harmony = 0;
  float melody_grow = 0, rhythm_grow = 0, harmony_grow = 0;  // a level
  int passive_skill = 0, active_skill = 0, concert_skill = 0;
  std::array<int, 4> command_skill{};
  int story_id = 0;
  int blooming_get_item_type = 0;
  int blooming_change_type = 0;
  int movie_id = 0;
  int loop_movie = 0;
  std::string movie_comment;  // "|" breaks the line
  int bg_image = 0, bg_image_after = 0;
  int card_bg_pos = 0, card_bg_pos_after = 0;  // from the middle of the screen; 0 for none
  bool still_flag = false, still_flag_after = false;
  bool effect_flag = false, effect_flag_after = false;
  bool one_layer_flag = false, one_layer_flag_after = false;
  bool kakudai_flag = false, kakudai_flag_after = false;
  std::string voice_name;
  std::optional<Date> implementation;
  std::optional<Date> gacha_implementation;
  bool birthday_flag = false;
  float card_motion_grap_pos = 0, card_motion_grap_pos_after = 0;
  std::string special_waku, special_waku_after;
  bool bg_blur_off_flag = false, bg_blur_off_flag_after = false;

  static void Columns(ColumnList<MCardOne>& columns);
  void Finish();

  const std::string& Name() const { return name; }
  int GetStoryId() const { return story_id; }

  // The plain values at a level.
  int Melody(int lv) const;
  int Rhythm(int lv) const;
  int Harmony(int lv) const;
  // With the card's own passive skill, when that works without a condition and on the card itself.
  int Melody(int lv, int skillLv, const MPassiveSkill& skills, const MChara& characters) const;
  int Rhythm(int lv, int skillLv, const MPassiveSkill& skills, const MChara& characters) const;
  int Harmony(int lv, int skillLv, const MPassiveSkill& skills, const MChara& characters) const;
  // isSelf: the skill is this card's own.
  bool CheckPassiveSkillTarget(const Row<MPassiveSkillOne>& skill, bool isSelf,
                               const MChara& characters) const;
  int InstrumentsType(const MInstruments& instruments_table) const;

  bool IsLayerFront(bool imageChange) const { return imageChange ? still_flag_after : still_flag; }
  bool IsLayerEffect(bool imageChange) const { return imageChange ? effect_flag_after : effect_flag; }
  bool IsOneLayerImage(bool imageChange) const { return imageChange ? one_layer_flag_after : one_layer_flag; }
  bool IsOneLayer(int imageNo) const;
  bool IsKakudai(int imageNo) const { return imageNo == 2 ? kakudai_flag_after : kakudai_flag; }
  std::string GetFrameName(int imageNo) const;
  bool IsBlur(int imageNo) const;

  bool IsImplementation() const { return IsReleased(implementation); }
  bool IsGachaImplementationDate(const Date& date) const {
    return !gacha_implementation || *gacha_implementation <= date;
  }
  // A card never comes out before its character.
  void UpdateImplementation(const std::optional<Date>& charaImplementation);
  bool Birthday(const MChara& characters) const;  // the days after its character's birthday have begun
};

class MCard : public KeyedTable<MCard, MCardOne, &MCardOne::card_id> {
 public:
  using One = MCardOne;

  std::vector<int> GetCardIdList() const;
  std::vector<int> GetCardIdList(int chara_id) const;
  std::vector<Row<One>> GetCardIdDictList(int chara_id) const;
  std::vector<int> GetCardMovieList() const;  // the cards with a film
};

}  // namespace game
