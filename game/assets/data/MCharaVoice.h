// The voices of each character that players collect.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MCharaVoiceOne {
  int id = 0;  // also the gift that brings it
  int chara_id = 0;
  int type = 0;
  std::string title;
  int dia = 0;
  int voice_id = 0;  // counted for each character
  int lv = 0;        // the trust that brings it; 0 for those that come another way
  std::string get_info;
  int chara_voice_id = 0;

  static void Columns(ColumnList<MCharaVoiceOne>& columns) {
    using One = MCharaVoiceOne;
    columns("id", &One::id)("chara_id", &One::chara_id)("type", &One::type)("title", &One::title);
    columns("dia", &One::dia)("voice_id", &One::voice_id)("lv", &One::lv)("get_info", &One::get_info);
    columns("chara_voice_id", &One::chara_voice_id);
  }
};

class MCharaVoice : public KeyedTable<MCharaVoice, MCharaVoiceOne, &MCharaVoiceOne::id> {
 public:
  using One = MCharaVoiceOne;

  using KeyedTable::Get;
  Row<One> Get(int chara_id, int voice_id) const {
    return First([=](const One& one) { return one.chara_id == chara_id && one.voice_id == voice_id; });
  }
  Row<One> GetCharaVoice(int chara_id, int chara_voice_id) const {
    return First(
        [=](const One& one) { return one.chara_id == chara_id && one.chara_voice_id == chara_voice_id; });
  }
};

}  // namespace game
