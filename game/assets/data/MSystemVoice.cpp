/*
 * Files voice rows under their characters and picks among them by chance. Put fills both maps. The
 * lookups by type filter one character's rows through Where, and AnyOf draws one of those that
 * remain. The named getters differ only in the type or the span of types that they pass on.
 */
#include "game/assets/data/MSystemVoice.h"

#include "engine/base/Random.h"

namespace game {
namespace {

using One = MSystemVoiceOne;
using Rows = std::vector<Row<One>>;

// Keeps the order in which Put received the rows. A character without rows gives an empty list.
template <class Test>
Rows Where(const MSystemVoice& table, int chara_id, Test test) {
  Rows rows;
  if (const Rows* all = table.GetAll().Find(chara_id)) {
    std::ranges::copy_if(*all, std::back_inserter(rows), [&](const Row<One>& row) { return test(*row); });
  }
  return rows;
}

Row<One> AnyOf(const Rows& rows) {
  // The empty case has to be caught first, since the upper bound would be -1.
  return rows.empty() ? nullptr : rows[random::Between(0, static_cast<int>(rows.size()) - 1)];
}

}  // namespace

void MSystemVoice::Put(Row<One> one) {
  // Such a row enters neither map, so it can't be drawn and does not make its voice number known.
  if (one->type <= 0) return;
  voice_id_list.PutIfAbsent(one->voice_id, true);
  // The character's list is looked up before the row is moved away, as C++17 evaluates the object
  // of a call before its arguments.
  dict[one->chara_id].push_back(std::move(one));
}

Row<One> MSystemVoice::Get(int chara_id, int type) const {
  return AnyOf(GetList(chara_id, type));
}
Row<One> MSystemVoice::Get(int chara_id, int type, int pattern) const {
  return AnyOf(GetList(chara_id, type, pattern));
}
Row<One> MSystemVoice::GetRandom(int chara_id, int min, int max) const {
  // The draw is over rows and not over types: with three rows of one type and one of another, the
  // first type comes up three times in four.
  return AnyOf(Where(*this, chara_id, [=](const One& one) { return Util::InRange(one.type, min, max); }));
}

Row<One> MSystemVoice::GetSelectStyle(int chara_id) const {
  return GetRandom(chara_id, Type::SelectStyle_1, Type::SelectStyle_4);
}
Row<One> MSystemVoice::GetMelodyBonus(int chara_id) const {
  return Get(chara_id, Type::MelodyBonus_1);
}
Row<One> MSystemVoice::GetRhythmBonus(int chara_id) const {
  return Get(chara_id, Type::RhythmBonus_1);
}
Row<One> MSystemVoice::GetHarmonyBonus(int chara_id) const {
  return Get(chara_id, Type::HarmonyBonus_1);
}
Row<One> MSystemVoice::GetSoloBonus(int chara_id) const {
  return Get(chara_id, Type::SoloBonus_1);
}
Row<One> MSystemVoice::GetExp(int chara_id) const {
  return GetRandom(chara_id, Type::GetExp_1, Type::GetExp_2);
}
Row<One> MSystemVoice::GetConcertGreatSuccess(int chara_id) const {
  return GetRandom(chara_id, Type::ConcertGreatSuccess_1, Type::ConcertGreatSuccess_2);
}
Row<One> MSystemVoice::GetConcertSuccess(int chara_id) const {
  return GetRandom(chara_id, Type::ConcertSuccess_1, Type::ConcertSuccess_2);
}
Row<One> MSystemVoice::GetFormation(int chara_id) const {
  return GetRandom(chara_id, Type::Formation_1, Type::Formation_2);
}

Rows MSystemVoice::GetList(int chara_id, int type) const {
  return Where(*this, chara_id, [=](const One& one) { return one.type == type; });
}
Rows MSystemVoice::GetList(int chara_id, int type, int pattern) const {
  return Where(*this, chara_id, [=](const One& one) { return one.type == type && one.pattern == pattern; });
}

// The map is keyed by character, so this walks through the characters' rows until the first match.
// An unknown id gives null.
Row<One> MSystemVoice::Get(int id) const {
  for (const auto& [chara_id, rows] : dict) {
    for (const Row<One>& row : rows) {
      if (row->id == id) return row;
    }
  }
  return nullptr;
}

std::vector<int> MSystemVoice::GetVoiceIdList() const {
  std::vector<int> ids;
  for (const auto& [voice_id, known] : voice_id_list) ids.push_back(voice_id);
  return ids;
}

}  // namespace game
