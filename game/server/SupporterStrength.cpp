#include "game/server/SupporterStrength.h"

#include "game/card/data/MCardLimitOverParam.h"
#include "game/card/data/MCardPowerup.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "game/card/data/PassiveSkillParam.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

struct Values {
  int melody = 0, rhythm = 0, harmony = 0;

  int Sum() const { return melody + rhythm + harmony; }
};

// The server counts the same way: single precision, rounded after each operation.
int Raise(int value, float per_cent, int fixed) {
  return FloorToInt((per_cent * 0.01f + 1) * static_cast<float>(value) + static_cast<float>(fixed));
}
int Share(float per_cent, int value) {
  return FloorToInt(per_cent * static_cast<float>(value) / 100);
}

void Bloom(Values& values, const MCard::One& card, int times) {
  const auto& table = MasterData::Get()->mCardLimitOverParam;
  const auto row = table ? table->Get(card.limit_over_type, times) : nullptr;
  if (!row) return;
  values.melody = Raise(values.melody, row->param1_add_rate, row->param1_add);
  values.rhythm = Raise(values.rhythm, row->param2_add_rate, row->param2_add);
  values.harmony = Raise(values.harmony, row->param3_add_rate, row->param3_add);
}

// Adds what the opened panels give; the level of the card's passive skill comes with them.
int OpenPanels(Values& values, const MCard::One& card, const JSON2Array& panels) {
  int skill_level = 1;
  const auto& roads = MasterData::Get()->mSkillRoad;
  const Row<MSkillRoad> road = roads ? roads->Get(card.card_id) : nullptr;
  if (!road) return skill_level;
  for (int i = 0; i < panels.size(); ++i) {
    const Row<MSkillRoad::One> panel = road->Get(panels.getInt(i));
    if (!panel) continue;
    skill_level += panel->lvup_passive_skill;
    values.melody += panel->param1_plus;
    values.rhythm += panel->param2_plus;
    values.harmony += panel->param3_plus;
  }
  return skill_level;
}

void AddSkill(PassiveSkillParam& sum, const MCard::One& card, int id, int level) {
  const Row<MPassiveSkill::One> skill = MasterData::Find(&MasterData::mPassiveSkill, id);
  if (!skill || skill->attr != 0) return;
  const auto& characters = MasterData::Get()->mChara;
  if (card.CheckPassiveSkillTarget(skill, true, characters ? *characters : MChara())) {
    sum.AddPassiveStatus(skill, level);
  }
}

// Campaigns boost cards in some kinds of quests. A supporter is worth what it gains in all of them.
Values CampaignBonus(const Values& values, int card_id) {
  std::optional<Values> least;
  for (const int quests : {QuestType::Main, QuestType::Local, QuestType::Event}) {
    const auto cards = MasterData::Get()->GetCardPowerupCampaign(Util::JapaneseDate(), quests);
    const PowerupOne* rates = cards.Find(card_id);
    if (!rates) return {};
    const Values bonus{Share(rates->melody_rate, values.melody), Share(rates->rhythm_rate, values.rhythm),
                       Share(rates->harmony_rate, values.harmony)};
    least = !least ? bonus
                   : Values{std::min(least->melody, bonus.melody), std::min(least->rhythm, bonus.rhythm),
                            std::min(least->harmony, bonus.harmony)};
  }
  return *least;
}

}  // namespace

int SupporterStrength(const JSON2Object& player) {
  const Row<MCard::One> card = MasterData::Find(&MasterData::mCard, player.getInt("supcdid"));
  if (!card) return 0;
  const int level = player.getInt("supcdlv");
  Values values{card->Melody(level), card->Rhythm(level), card->Harmony(level)};
  Bloom(values, *card, player.getInt("suplmov"));
  const int skill_level = OpenPanels(values, *card, player.getJSON2Array("suppnids"));

  PassiveSkillParam skills;
  AddSkill(skills, *card, card->passive_skill, skill_level);
  if (const int extra = player.getInt("supeskid1"); extra >= 1) AddSkill(skills, *card, extra, 1);
  const Values skilled{Raise(values.melody, skills.MelodyRate, skills.MelodyFix),
                       Raise(values.rhythm, skills.RhythmRate, skills.RhythmFix),
                       Raise(values.harmony, skills.HarmonyRate, skills.HarmonyFix)};

  // From practice; each value is cut by itself.
  const std::int64_t thousandths = player.getInt("perfbonus");
  const std::int64_t practice = values.melody * thousandths / 1000 + values.rhythm * thousandths / 1000 +
                                values.harmony * thousandths / 1000;
  return ClampToInt(practice + skilled.Sum() + CampaignBonus(skilled, card->card_id).Sum());
}

}  // namespace game
