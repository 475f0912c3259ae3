// What characters say outside of stories: on the home screen, in battles, at results, in the shop.
#pragma once

#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MSystemVoiceOne {
  int id = 0;
  int chara_id = 0;
  int type = 0;     // MSystemVoice::Type
  int pattern = 0;  // groups the lines of one type
  int face_id = 0;
  int voice_id = 0;
  std::string text;  // "|" breaks the line

  static void Columns(ColumnList<MSystemVoiceOne>& columns) {
    using One = MSystemVoiceOne;
    columns("id", &One::id)("chara_id", &One::chara_id)("type", &One::type)("pattern", &One::pattern);
    columns("face_id", &One::face_id)("voice_id", &One::voice_id)("text", &One::text);
  }
  std::string ReplaceText() const { return ReplaceAll(text, "|", "\n"); }
  std::string address() const { return Format("sys_voice/{0:00000000}", voice_id); }
};

class MSystemVoice : public TableBase<MSystemVoice, MSystemVoiceOne> {
 public:
  using One = MSystemVoiceOne;
  struct Type;

  // Of several rows one by chance, each equally likely; none when there is none.
  Row<One> Get(int chara_id, int type) const;
  Row<One> Get(int chara_id, int type, int pattern) const;
  Row<One> GetRandom(int chara_id, int min, int max) const;  // of the types from min to max
  Row<One> GetSelectStyle(int chara_id) const;
  Row<One> GetMelodyBonus(int chara_id) const;
  Row<One> GetRhythmBonus(int chara_id) const;
  Row<One> GetHarmonyBonus(int chara_id) const;
  Row<One> GetSoloBonus(int chara_id) const;
  Row<One> GetExp(int chara_id) const;
  Row<One> GetConcertGreatSuccess(int chara_id) const;
  Row<One> GetConcertSuccess(int chara_id) const;
  Row<One> GetFormation(int chara_id) const;

  std::vector<Row<One>> GetList(int chara_id, int type) const;
  std::vector<Row<One>> GetList(int chara_id, int type, int pattern) const;
  Row<One> Get(int id) const;

  // A number that is no system voice belongs to a story.
  bool IsSystemVoice(int voice_id) const { return voice_id_list.Contains(voice_id); }
  std::vector<int> GetVoiceIdList() const;
  const OrderedMap<int, std::vector<Row<One>>>& GetAll() const { return dict; }
  void Put(Row<One> one);

 private:
  OrderedMap<int, std::vector<Row<One>>> dict;  // by character
  OrderedMap<int, bool> voice_id_list;
};

struct MSystemVoice::Type {
#define TYPE(name, number) static constexpr int name = number;
#include "game/assets/data/SystemVoiceTypes.inc"
#undef TYPE
};

}  // namespace game
