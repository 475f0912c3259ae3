/*
 * Writes the numbers of a card node: the current values, the totals with their power-up bonuses,
 * and the values after growing. SetPowerStatus turns elapsed time into a phase, and
 * PlayPowerupAnim cross-fades total and bonus by NumberAlpha. SetAfterStatus compares its texts
 * with those already in the current labels, so the current ones have to be written first.
 */
#include <cmath>

#include "game/card/list/Node_card.h"
#include "game/util/Texts.h"

namespace game {
namespace {

// Of the bonus's turn within a period: it fades in, stays, and fades out until the end.
constexpr float BONUS_COMES = 0.5f, BONUS_IS_THERE = 0.6f, BONUS_GOES = 0.9f;
constexpr float FADE_SPEED = 31.415928f;  // half a wave in a tenth

void SetAlpha(Label& text, float alpha) {
  Color color = text.GetColor();
  color.a = alpha;
  text.SetColor(color);
}

}  // namespace

// The length is counted without commas but with a minus sign: 9999 keeps size, while 10000 has
// five characters and takes longSize.
void ShowCardValue(Label& text, int value, float size, float longSize) {
  constexpr std::size_t SHORT_DIGITS = 4;
  text.SetFontSize(std::to_string(value).size() > SHORT_DIGITS ? longSize : size);
  text.SetText(Util::CommaString(value));
}

void NodeCardOne::SetStatus(int melody, int rhythm, int harmony) {
  if (Melody) Melody->SetText(Util::CommaString(melody));
  if (Rhythm) Rhythm->SetText(Util::CommaString(rhythm));
  if (Harmony) Harmony->SetText(Util::CommaString(harmony));
}

// Does nothing without Status. Layouts _3_1 and _3_6 write the single label; the others write the
// value into each label of texts.
void NodeCardOne::SetOneStatus(const Ref<Label>& text, const std::vector<Ref<Label>>& texts, int value) {
  constexpr float LIST_SIZE = 18, LIST_LONG_SIZE = 15;
  if (!Status) return;
  if (nodeType == NodeType::_3_1) return ShowCardValue(*text, value, LIST_SIZE, LIST_LONG_SIZE);
  if (nodeType == NodeType::_3_6) return ShowCardValue(*text, value);
  for (const Ref<Label>& one : texts) one->SetText(Format("{0:#,0}", value));
}

void NodeCardOne::SetPowerStatus(int melody, int rhythm, int harmony, int melodyBonus, int rhythmBonus,
                                 int harmonyBonus, float elapsed) {
  SetStatusMelody(melody + melodyBonus);
  SetStatusRhythm(rhythm + rhythmBonus);
  SetStatusHarmony(harmony + harmonyBonus);
  // The remainder over the period gives a phase from 0 up to, but not including, 1: with a period
  // of 4, an elapsed time of 10 gives 2 / 4 = 0.5.
  const float phase = std::fmod(elapsed, powerupAnimPeriod_) / powerupAnimPeriod_;
  const auto show = [phase](Label& number, Label& bonusText, int bonus) {
    bonusText.GetNode()->SetActive(bonus > 0);
    if (bonus > 0) bonusText.SetText("+" + Util::CammaText(bonus));
    PlayPowerupAnim(number, bonusText, bonus, phase);
  };
  show(*Melody, *melodyPowerupText, melodyBonus);
  show(*Rhythm, *rhythmPowerupText, rhythmBonus);
  show(*Harmony, *harmonyPowerupText, harmonyBonus);
}

// Without a bonus the number stays opaque. With one, phase 0.55 gives cos(0.05 * 31.4) = 0 and so
// alpha 0.5. From 0.9 on the cosine is measured from crest 1 and climbs back, so the wrap to phase
// 0 shows no jump.
float NodeCardOne::NumberAlpha(int bonus, float phase) {
  if (bonus <= 0 || phase < BONUS_COMES) return 1;
  if (phase >= BONUS_IS_THERE && phase < BONUS_GOES) return 0;
  const float crest = phase < BONUS_IS_THERE ? BONUS_COMES : 1;
  return (std::cos((phase - crest) * FADE_SPEED) + 1) / 2;
}

void NodeCardOne::PlayPowerupAnim(Label& number, Label& bonusText, int bonus, float phase) {
  const float alpha = NumberAlpha(bonus, phase);
  SetAlpha(number, alpha);
  SetAlpha(bonusText, 1 - alpha);
}

// --- After growing

void NodeCardOne::SetAfterStatus(int melody, int rhythm, int harmony, int) {
  const auto show = [](const Ref<Label>& after, const Ref<Node>& around, const Ref<Label>& now, int value) {
    if (!after) return;
    ShowCardValue(*after, value);
    // The texts are compared, not the numbers, so both labels need the same comma format. A
    // missing current label counts as different.
    const bool differs = !now || now->Text() != after->Text();
    Show(after, differs);
    Show(around, differs);
  };
  show(AfterMelody, AfterMelodyObj, Melody, melody);
  show(AfterRhythm, AfterRhythmObj, Rhythm, rhythm);
  show(AfterHarmony, AfterHarmonyObj, Harmony, harmony);
}

void NodeCardOne::SetAfterLvNum(int now, int max) {
  if (nodeType == NodeType::_3_6 && CardSceneAfterLv)
    CardSceneAfterLv->SetText(Format("<size=24>{0}</size>/{1}", now, max));
}

void NodeCardOne::NextLvDraw(bool isShown) {
  Show(CardSceneAfterLv, isShown);
  Show(CardAfterLvIconObj, isShown);
}

// Overrules what SetAfterStatus chose for these surrounding nodes, so the later of the two calls
// decides.
void NodeCardOne::ShowAfterStatus(bool isShown) {
  for (const Ref<Node>& part : {AfterMelodyObj, AfterRhythmObj, AfterHarmonyObj}) Show(part, isShown);
}

void NodeCardOne::SetAftarStatusActive(bool isShown) {
  ShowAfterStatus(isShown);
  Show(CardAfterLvIconObj, isShown);
  Show(CardAfterLvtextObj, isShown);
}

}  // namespace game
