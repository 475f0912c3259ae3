// What a card's row needs from other tables: passive skills, its character, its instrument.
#include "game/card/data/MCard.h"
#include "game/card/data/MInstruments.h"
#include "game/card/data/MPassiveSkill.h"
#include "game/master/data/MChara.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

using Factor = MSkillFactor::One;

// Applies the card's own passive skill to one parameter. The two member pointers choose which rate
// and fixed addition are read, so melody, rhythm and harmony share the same steps.
int WithOwnSkill(const MCardOne& card, int value, int skillLv, const MPassiveSkill& skills,
                 const MChara& characters, float (Factor::*rate)(int) const, int (Factor::*fix)(int) const) {
  const Row<MPassiveSkill::One> skill = skills.Get(card.passive_skill);
  // A skill whose attr is not 0 depends on the deck, and no deck is known here, so the value stays
  // as it is.
  if (!skill || !skill->factor || skill->attr != 0) return value;
  if (!card.CheckPassiveSkillTarget(skill, true, characters)) return value;
  const Factor& factor = *skill->factor;
  // The rate is per cent and comes before the fixed addition: 1000 with rate 50 and fix 20 gives
  // 1000 * 1.5 + 20 = 1520.
  const float raised = ((factor.*rate)(skillLv) * 0.01f + 1) * static_cast<float>(value);
  return FloorToInt(raised + static_cast<float>((factor.*fix)(skillLv)));
}

}  // namespace

// Starts from the overload that takes the level alone; Rhythm and Harmony do likewise.
int MCardOne::Melody(int lv, int skillLv, const MPassiveSkill& skills, const MChara& characters) const {
  return WithOwnSkill(*this, Melody(lv), skillLv, skills, characters, &Factor::MelodyRate,
                      &Factor::MelodyFix);
}

int MCardOne::Rhythm(int lv, int skillLv, const MPassiveSkill& skills, const MChara& characters) const {
  return WithOwnSkill(*this, Rhythm(lv), skillLv, skills, characters, &Factor::RhythmRate,
                      &Factor::RhythmFix);
}

int MCardOne::Harmony(int lv, int skillLv, const MPassiveSkill& skills, const MChara& characters) const {
  return WithOwnSkill(*this, Harmony(lv), skillLv, skills, characters, &Factor::HarmonyRate,
                      &Factor::HarmonyFix);
}

// What target_type means depends on target: an attribute, an instrument id or a school id. isSelf
// says whether the skill belongs to this very card, and only SELF looks at it.
bool MCardOne::CheckPassiveSkillTarget(const Row<MPassiveSkillOne>& skill, bool isSelf,
                                       const MChara& characters) const {
  if (!skill) return false;
  switch (skill->target) {
    case SkillTarget::SELF:
      return isSelf;
    case SkillTarget::ALL:
      return true;
    case SkillTarget::ATTR:
      return attr == skill->target_type;
    case SkillTarget::INST:
      return instruments == skill->target_type;
    case SkillTarget::SCHOOL: {
      // A character without a row belongs to no school, so the skill does not reach the card.
      const Row<MChara::One> character = characters.Get(chara_id);
      return character && character->school_id == skill->target_type;
    }
    default:
      return false;
  }
}

// Goes from the card's instrument id to that instrument's row; 0 when there is no row.
int MCardOne::InstrumentsType(const MInstruments& instruments_table) const {
  const Row<MInstruments::One> instrument = instruments_table.Get(instruments);
  return instrument ? instrument->type : 0;
}

bool MCardOne::Birthday(const MChara& characters) const {
  // The window closes 7 days, 14 hours, 59 minutes and 59 seconds after it opens, and both ends
  // count.
  constexpr int LENGTH = 7 * Date::DAY + 14 * Date::HOUR + 59 * Date::MINUTE + 59;
  const Row<MChara::One> character = characters.Get(chara_id);
  if (!character || !birthday_flag) return false;
  const Date now = Util::JapaneseDate();
  // The last two digits of birthday are the day and the two before them the month: 1225 gives 12
  // and 25. The year stays that of `now`.
  Date start = DateSetter(now)
                   .Month(character->birthday / 100 % 100)
                   .Day(character->birthday % 100)
                   .Hour(0)
                   .Minute(0)
                   .Second(0)
                   .Date();
  start.ConvertTimeLocal();
  const std::int64_t begin = start.GetUnixTime() + Date::JAPANESE_TIMEZONE;
  const std::int64_t time = now.GetUnixTime();
  return begin <= time && time <= begin + LENGTH;
}

}  // namespace game
