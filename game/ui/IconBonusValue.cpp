/*
 * Keeps one value per bonus type and works out from the clock which of them is visible. SetValue
 * and ResetBonus store values and texts, and Fade then computes all alphas afresh, as it also does
 * in each update. No fade state is stored, so badges with the same number of bonuses show the same
 * turn.
 */
#include "game/ui/IconBonusValue.h"

#include <cmath>

#include "engine/base/Clock.h"

namespace game {
namespace {

struct Kind {
  const char* name;  // of its part
  const char* format;
};
constexpr Kind KINDS[] = {{"SpecialAttack", "{0}%"}, {"DropPlus", "+{0}"}, {"CoinUp", "{0}%"}};

}  // namespace

ENGINE_COMPONENT(IconBonusValue);

void IconBonusValue::Prepare() {
  // The setters may come before OnCreated, so whoever is first prepares the parts.
  if (std::exchange(m_IsPrepared, true)) return;
  for (std::size_t i = 0; i < m_BonusDict.size(); ++i) {
    Bonus& bonus = m_BonusDict[i];
    const Ref<Node> part = Need(KINDS[i].name);
    if (!part) continue;
    bonus.m_CanvasGroup = part->GetOrAdd<CanvasGroup>();
    bonus.m_CanvasGroup->SetAlpha(0);
    bonus.m_Format = KINDS[i].format;
    for (std::size_t text = 0; text < bonus.m_TextList.size(); ++text)
      bonus.m_TextList[text] = part->Find<Label>(Format("Value/Text{0}", text + 1));
    // Called directly because the outer SetValue skips an unchanged value, and m_Value is already
    // 0. It needs the format set above.
    bonus.SetValue(0);
  }
}

void IconBonusValue::Bonus::SetValue(int value) {
  m_Value = value;
  const std::string text = Format(m_Format, value);
  for (const Ref<Label>& label : m_TextList) {
    if (label) label->SetText(text);
  }
}

void IconBonusValue::SetValue(BonusType type, int value) {
  Prepare();
  const auto index = static_cast<std::size_t>(type);
  if (index >= m_BonusDict.size() || m_BonusDict[index].m_Value == value) return;
  m_BonusDict[index].SetValue(value);
  Fade();
}

void IconBonusValue::ResetBonus() {
  Prepare();
  for (Bonus& bonus : m_BonusDict) bonus.SetValue(0);
  Fade();
}

// Counts only values above 0: with 0, 5 and 10, number 1 gives index 2. With too few of them it
// gives -1, which Fade avoids by asking only for numbers below its count.
int IconBonusValue::FindPositiveIndexAt(int number) const {
  for (int i = 0; i < COUNT; ++i) {
    if (m_BonusDict[static_cast<std::size_t>(i)].m_Value > 0 && number-- == 0) return i;
  }
  return -1;
}

// Each fade lies half before and half after the change of turns.
void IconBonusValue::Fade() {
  std::array<float, COUNT> alphas{};
  int count = 0;
  for (const Bonus& bonus : m_BonusDict) count += bonus.m_Value > 0;
  const auto alphaOf = [&](int number) -> float& {
    return alphas[static_cast<std::size_t>(FindPositiveIndexAt(number))];
  };
  // A single bonus does not fade: its neighbour would be itself, and the second assignment would
  // overwrite the first.
  if (count == 1) alphaOf(0) = 1;
  if (count > 1) {
    const double seconds = clock::GameSeconds(), turn = std::floor(seconds / CROSS_FADE_PERIOD);
    const auto phase = static_cast<float>(seconds - turn * CROSS_FADE_PERIOD);
    const int shown = static_cast<int>(std::fmod(turn, count));
    constexpr float HALF = 0.5f / CROSS_FADE_SPEED;
    // HALF is 0.25 seconds. At phase 0.1 the shown bonus has (0.1 + 0.25) * 2 = 0.7 and the one
    // before it 0.3. At phase 1.9 it has 0.7 again and the next one 0.3. Both meet at 0.5 where
    // the turn changes.
    if (phase < HALF) {
      alphaOf(shown) = (phase + HALF) * CROSS_FADE_SPEED;
      // Adding count first keeps the remainder from going negative when shown is 0.
      alphaOf((shown + count - 1) % count) = 1 - alphaOf(shown);
    } else if (phase > CROSS_FADE_PERIOD - HALF) {
      alphaOf(shown) = (CROSS_FADE_PERIOD + HALF - phase) * CROSS_FADE_SPEED;
      alphaOf((shown + 1) % count) = 1 - alphaOf(shown);
    } else {
      alphaOf(shown) = 1;
    }
  }
  for (std::size_t i = 0; i < alphas.size(); ++i) {
    if (m_BonusDict[i].m_CanvasGroup) m_BonusDict[i].m_CanvasGroup->SetAlpha(alphas[i]);
  }
}

}  // namespace game
