/*
 * Reads the people of stories from their columns and builds two things from a row: the point for
 * signs and the words with which a person addresses the heroine. Both have a fixed answer for an
 * unknown id, so callers get a usable value without a test of their own.
 */
#include "game/story/data/MStoryCharaData.h"

namespace game {
namespace {

// Notes where the first place begins, removes all copies, then inserts the name there. The index
// stays right because nothing before it was removed: "A[name]B[name]" with "X" becomes "AB" and
// then "AXB".
void PutName(std::string& text, std::string_view place, std::string_view name) {
  const std::size_t start = text.find(place);
  // Inserting at npos would throw std::out_of_range.
  if (start == std::string::npos) return;
  text = ReplaceAll(std::move(text), place, "");
  text.insert(start, name);
}

}  // namespace

void MStoryCharaDataOne::Columns(ColumnList<MStoryCharaDataOne>& columns) {
  using One = MStoryCharaDataOne;
  columns("chara_id", &One::charaID_)("family_name", &One::familyName_)("first_name", &One::firstName_);
  columns("ruby_family_name", &One::rubyFamilyName_)("ruby_first_name", &One::rubyFirstName_);
  columns("call_name", &One::callName_)("call_heroine", &One::callHeroine_);
  columns("name_plate_type", &One::namePlateType_);
  columns("emocon_pos_x", &One::emoconPosX_)("emocon_pos_y", &One::emoconPosY_);
  columns("school", &One::school_)("subject", &One::schoolSubject_)("school_grade", &One::schoolGrade_);

  // A cell that doesn't read as a number counts as 1, so the thing is worn unless the file says 0
  // or less.
  const auto unless_off = [](bool& value, std::string_view text) { value = ReadInt(text).value_or(1) > 0; };
  columns.Add("acce1", &One::acce1InstDef_, unless_off);
  columns.Flag("acce2", &One::acce2TearsDef_).Flag("acce3", &One::acce3CheakDef_);
  columns.Add("acce4", &One::acce4GlassDef_, unless_off).Add("acce5", &One::acce5HeadGiarDef_, unless_off);

  columns("birth_month", &One::birth_month)("birth_day", &One::birth_day)("voice_actor", &One::voice_actor);
  columns("birthplace", &One::birthplace)("birthplace_id", &One::birthplace_id);
  columns("instrument", &One::instrument)("instrument_name", &One::instrument_name);
  columns("zodiac", &One::zodiac)("blood_type", &One::blood_type)("height", &One::height);
  columns("hobby", &One::hobby)("sp", &One::sp);
}

engine::Vec3 MStoryCharaData::GetEmoconPos(int chara_id) const {
  const Row<One> row = Get(chara_id);
  return row ? engine::Vec3(row->emoconPosX_, row->emoconPosY_, 0) : engine::Vec3(0);
}

std::string MStoryCharaData::GetCallHeroine(int chara_id, std::string_view heroine_name,
                                            std::string_view heroine_surname) const {
  const Row<One> row = Get(chara_id);
  if (!row) return "該当者なしの呼び方";
  // Works on a copy, so that the row keeps its places for the next call.
  std::string call = row->callHeroine_;
  PutName(call, "[first_name]", heroine_name);
  PutName(call, "[family_name]", heroine_surname);
  PutName(call, "[nick_name]", "愛称");
  // The brackets belong to the place, so "[name]" can't match inside "[first_name]".
  PutName(call, "[name]", Format("{0} {1}", heroine_surname, heroine_name));
  return call;
}

}  // namespace game
