/*
 * Ties the columns of the card table to the fields of a row, fills in what the table leaves out,
 * and answers for a card's values, pictures and dates. Finish works on the fields that Columns
 * binds, so it has to come after the reading. The queries of MCard at the end filter the whole
 * table by one condition each.
 */
#include "game/card/data/MCard.h"

#include "game/card/data/CardRarity.h"

namespace game {
namespace {

// Tables count from the left edge of the screen.
void ReadBgPos(int& value, std::string_view text) {
  constexpr int SCREEN_MIDDLE = 667;
  const int column = Util::ParseInt(text);
  // Column 500 becomes 167 and column 800 becomes -133, so positive values lie left of the middle.
  // Column 667 itself gives 0, the same as no position.
  value = column >= 1 ? SCREEN_MIDDLE - column : 0;
}

int AtLevel(int base, float grow, int lv) {
  // Growth is rounded down once for all levels, not level by level: base 100 with 2.5 a level is
  // 107 at level 4. Level 1 gives the base.
  return base + FloorToInt(grow * (static_cast<float>(lv) - 1));
}

}  // namespace

void MCardOne::Columns(ColumnList<MCardOne>& columns) {
  using One = MCardOne;
  columns("card_id", &One::card_id)("chara_id", &One::chara_id)("avatar_id", &One::avatar_id);
  columns("sd_id", &One::sd_id)("name", &One::name)("rarity", &One::rarity);
  columns("limit_over_count", &One::limit_over_count)("limit_over_type", &One::limit_over_type);
  columns("image_change", &One::image_change)("trust_type", &One::trust_type);
  columns("initial_trust_lv_max", &One::initial_trust_lv_max)("attr", &One::attr);
  columns("instruments", &One::instruments);
  columns("melody", &One::melody)("melody_grow", &One::melody_grow);
  columns("rhythm", &One::rhythm)("rhythm_grow", &One::rhythm_grow);
  columns("harmony", &One::harmony)("harmony_grow", &One::harmony_grow);
  columns("passive_skill", &One::passive_skill)("active_skill", &One::active_skill);
  columns("concert_skill", &One::concert_skill);
  columns.Numbered("command_skill_{0}", &One::command_skill);
  columns("card_story_id", &One::story_id)("blooming_item_type", &One::blooming_get_item_type);
  columns("blooming_change_type", &One::blooming_change_type)("movie_num", &One::movie_id);
  columns("loop_movie", &One::loop_movie)("card_comment", &One::movie_comment);
  columns("bg_image", &One::bg_image)("bg_image_after", &One::bg_image_after);
  // Converts while reading, so both fields already hold offsets when the row is complete.
  const auto position = [](int& value, std::string_view text) { ReadBgPos(value, text); };
  columns.Add("card_bg_pos", &One::card_bg_pos, position);
  columns.Add("card_bg_pos_after", &One::card_bg_pos_after, position);
  columns.Flag("still_flag", &One::still_flag).Flag("still_flag_after", &One::still_flag_after);
  columns.Flag("eff_flag", &One::effect_flag).Flag("eff_flag_after", &One::effect_flag_after);
  columns.Flag("one_layer_flag", &One::one_layer_flag)
      .Flag("one_layer_flag_after", &One::one_layer_flag_after);
  columns.Flag("kakudai_flag", &One::kakudai_flag).Flag("kakudai_flag_after", &One::kakudai_flag_after);
  columns("voice_name", &One::voice_name);
  columns.Release("implementation_id", &One::implementation);
  columns.Release("gacha_implementation_id", &One::gacha_implementation);
  columns.Flag("birthday_flag", &One::birthday_flag);
  columns("card_motion_grap_pos", &One::card_motion_grap_pos);
  columns("card_motion_grap_pos_after", &One::card_motion_grap_pos_after);
  columns("special_waku", &One::special_waku)("special_waku_after", &One::special_waku_after);
  columns.Flag("bg_blur_off_flag", &One::bg_blur_off_flag);
  columns.Flag("bg_blur_off_flag_after", &One::bg_blur_off_flag_after);
}

void MCardOne::Finish() {
  // Less than 1 means that the table names no type of its own.
  if (limit_over_type < 1) limit_over_type = rarity;
  // PictureCard takes the second background from this field without a check, so it needs a usable
  // number even when the table gives only one.
  if (bg_image_after < 1) bg_image_after = bg_image;
  voice_name = ReplaceAll(std::move(voice_name), "_", "");
  // Copies the date as it stands now. UpdateImplementation changes only implementation, so the two
  // can differ afterwards.
  if (!gacha_implementation) gacha_implementation = implementation;
}

int MCardOne::Melody(int lv) const {
  return AtLevel(melody, melody_grow, lv);
}

int MCardOne::Rhythm(int lv) const {
  return AtLevel(rhythm, rhythm_grow, lv);
}

int MCardOne::Harmony(int lv) const {
  return AtLevel(harmony, harmony_grow, lv);
}

bool MCardOne::IsOneLayer(int imageNo) const {
  // Numbers other than 1 and 2 are never one layer, whereas IsKakudai treats them like picture 1.
  return (imageNo == 1 || imageNo == 2) && IsOneLayerImage(imageNo == 2);
}

std::string MCardOne::GetFrameName(int imageNo) const {
  if (imageNo == 1) return special_waku;
  return imageNo == 2 ? special_waku_after : "";
}

bool MCardOne::IsBlur(int imageNo) const {
  // From SSR up the flags do not matter. Below that they switch the blur off, so a card without
  // them is blurred.
  if (rarity >= CardRarity::SSR) return false;
  return (imageNo == 1 && !bg_blur_off_flag) || (imageNo == 2 && !bg_blur_off_flag_after);
}

void MCardOne::UpdateImplementation(const std::optional<Date>& charaImplementation) {
  // The date only moves later: a card of May whose character comes in June gets June, and one
  // without a date takes the character's. A character without a date changes nothing.
  if (charaImplementation && (!implementation || *implementation < *charaImplementation))
    implementation = charaImplementation;
}

std::vector<int> MCard::GetCardIdList() const {
  // Accepts each row, so cards that are not out yet are listed too.
  return KeysWhere([](const One&) { return true; });
}

std::vector<int> MCard::GetCardIdList(int chara_id) const {
  return KeysWhere([=](const One& card) { return card.chara_id == chara_id; });
}

std::vector<Row<MCardOne>> MCard::GetCardIdDictList(int chara_id) const {
  // Chooses the same cards as GetCardIdList(chara_id) but returns their rows, which spares a
  // second lookup.
  return Where([=](const One& card) { return card.chara_id == chara_id; });
}

std::vector<int> MCard::GetCardMovieList() const {
  // The counterpart of the test in PictureCard::SetData, which keeps these cards on their first
  // picture.
  return KeysWhere([](const One& card) { return card.movie_id > 0; });
}

}  // namespace game
