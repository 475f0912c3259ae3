/*
 * Shows a card's values before and after it has bloomed, as a dialog. SetResultStatus needs the
 * window found by SetUp and must run before Drive: it fills the rows and stores the two star
 * counts, from which Drive plays the newly won stars in turn. Drive then waits for the OK button
 * or the escape key before it closes the window.
 */
#include "game/card/growth/BloomingResult.h"

#include "game/card/CardIcon.h"
#include "game/card/growth/ValueRows.h"
#include "game/master/MUtility.h"
#include "game/ui/ImageControl.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"

namespace game {

ENGINE_COMPONENT(BloomingResult);

void BloomingResult::SetUp() {
  DialogScene::SetUp();
  m_Window = Need<Animator>("UICanvas/BloomingResult");
  m_Window->Need<Label>("label/txt_Title")->SetText(MasterData::Texts().result_blooming());
  BindButton(m_Window->GetNode(), "Btn_OK/button_036_normal", m_IsClosed, true);
}

Ref<Node> BloomingResult::Star(int index) const {
  return m_Window->Need(Format("BloomingStar/icon_001_stra_{0}", index + 1));
}

void BloomingResult::SetResultStatus(const ResultStatus& before, const ResultStatus& after) {
  enum { REACHED, UNREACHED, GAINED };
  const MUtility& texts = MasterData::Texts();
  m_Before = before.LimitOverCnt;
  // Capped so that neither loop over the stars asks for a star node past LIMIT_STAR_NUM.
  m_After = std::min(after.LimitOverCnt, LIMIT_STAR_NUM);
  // With 2 stars before and 4 after, indices 0 and 1 are REACHED, 2 and 3 GAINED, and the rest
  // UNREACHED.
  for (int i = 0; i < LIMIT_STAR_NUM; ++i)
    Star(i)->Get<ImageControl>()->Change(i < m_Before ? REACHED : i < m_After ? GAINED : UNREACHED);

  growth::ShowValueRow(*m_Window->Need("MaxLv"), texts.lv_name() + Util::CommaString(before.MaxLv),
                       Util::CommaString(after.MaxLv));
  for (const auto& [row, value] :
       {std::pair("Melody", &ResultStatus::Melody), std::pair("Rhythm", &ResultStatus::Rhythm),
        std::pair("Harmony", &ResultStatus::Harmony)}) {
    growth::ShowValueRow(*m_Window->Need(Format("StatusUp/{0}", row)), Util::CommaString(before.*value),
                         Util::CommaString(after.*value));
  }
  // Without a bonus the row is not switched on and the window keeps its height.
  if (after.SpecialAttack == 0) return;
  const Ref<Node> bonus = m_Window->Need("SpecialAttack");
  bonus->SetActive(true);
  bonus->Need<Label>("Name")->SetText(texts.card_bonus());
  growth::ShowValueRow(*bonus, Format(texts.bonus_percentage(), before.SpecialAttack),
                       Format(texts.bonus_percentage(), after.SpecialAttack));
  // Adds to the present height, so this belongs to one call per dialog.
  m_Window->GetNode()->SetHeight(m_Window->GetNode()->Height() + bonus->Height());
}

Step BloomingResult::Drive() {
  constexpr float APART = 0.1f;
  PlaySe(Se::MENU);
  co_await Open(m_Window);
  // The loop is empty when no star was gained, and the dialog then goes straight to waiting.
  for (int i = std::max(0, m_Before); i < m_After; ++i) {
    Star(i)->Need("star_001_1")->SetActive(true);
    Star(i)->Get<Animator>()->Play("Star", 0);
    co_await Seconds(APART);
  }
  while (!m_IsClosed && !Util::IsPressEscape()) co_await NextFrame();
  PlaySe(Se::CATEGORY_OK);
  co_await Close(m_Window);
}

}  // namespace game
