// Everybody who appears in stories: names, looks of the talk window, and the profile of those with one.
#pragma once

#include <string>
#include <string_view>

#include "engine/base/Geometry.h"
#include "game/util/Table.h"

namespace game {

struct MStoryCharaDataOne {
  int charaID_ = 0;
  std::string familyName_, firstName_;
  std::string rubyFamilyName_, rubyFirstName_;
  std::string callName_;     // as speaker and in lists
  std::string callHeroine_;  // how this person addresses her, with places for her names
  int namePlateType_ = 0;
  float emoconPosX_ = 0, emoconPosY_ = 0;  // the point for signs of feeling
  std::string nameColor_ = "#FFFFFF";
  std::string nameFrameColor_ = "#5C2005";

  int school_ = 0;
  int schoolSubject_ = 0;
  int schoolGrade_ = 0;

  // What a person wears or carries unless a script says otherwise.
  bool acce1InstDef_ = true;
  bool acce2TearsDef_ = false;
  bool acce3CheakDef_ = false;
  bool acce4GlassDef_ = true;
  bool acce5HeadGiarDef_ = true;

  int birth_month = 0, birth_day = 0;
  std::string voice_actor;
  std::string birthplace;
  int birthplace_id = 0;
  int instrument = 0;  // its kind, counted from 0
  std::string instrument_name;
  std::string zodiac;
  std::string blood_type;
  int height = 0;
  std::string hobby;
  std::string sp;  // what the person does best

  static void Columns(ColumnList<MStoryCharaDataOne>& columns);
};

class MStoryCharaData
    : public KeyedTable<MStoryCharaData, MStoryCharaDataOne, &MStoryCharaDataOne::charaID_> {
 public:
  using One = MStoryCharaDataOne;

  engine::Vec3 GetEmoconPos(int chara_id) const;
  // Each of her names is put in once; a place that comes again stays empty.
  std::string GetCallHeroine(int chara_id, std::string_view heroine_name,
                             std::string_view heroine_surname) const;
};

}  // namespace game
