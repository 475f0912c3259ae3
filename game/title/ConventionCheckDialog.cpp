/*
 * Runs the consent dialog as one coroutine: the click handlers only leave a wish in m_MainExec,
 * and the frame loop in MainStep acts on it. OK closes whatever the box shows, so the caller has
 * to read bAccepted afterwards.
 */
#include "game/title/ConventionCheckDialog.h"

#include "game/frame/ScreenParts.h"
#include "game/master/StrTable.h"
#include "game/ui/SimpleWebDialog.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOCommonSwitchButton.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(ConventionCheckDialog);

void ConventionCheckDialog::SetUp() {
  DialogScene::SetUp();
  FadeAnimator = Need<Animator>("UICanvas/ConventionCheck_Dialog");
  DialogRule = FadeAnimator->Need<UIOCommonButton>("Btn_Rule/button_099_normal");
  DialogAccept = FadeAnimator->Need<UIOCommonSwitchButton>("SkipInfo/Check1/Skip/Btn_Skip/check_002_on");
  DialogOK = FadeAnimator->Need<UIOCommonButton>("Btn_OK/button_036_normal");
}

void ConventionCheckDialog::InitMain() {
  m_MainExec = MainExec::NONE;
  bAccepted = false;
  DialogRule->SetOnClick([this] { m_MainExec = MainExec::RULE; });
  DialogAccept->SetOnClick([this] {
    bAccepted = !bAccepted;
    PlaySe(Se::CURSOR);
  });
  DialogOK->SetOnClick([this] { m_MainExec = MainExec::CLOSE; });
  // The switch starts at the same value as bAccepted, because from here on a click merely flips
  // the flag.
  DialogAccept->setSwitchFlag(bAccepted, false);
}

Step ConventionCheckDialog::Drive() {
  return MainStep();
}

Step ConventionCheckDialog::MainStep() {
  InitMain();
  PlaySe(Se::MENU);
  co_await Open(FadeAnimator);
  for (;; co_await NextFrame()) {
    if (Util::IsPressEscape()) {
      m_MainExec = MainExec::CLOSE;
      // Leaving by escape counts as a refusal, even if the box was ticked.
      bAccepted = false;
    }
    if (ProcCommon() || m_MainExec == MainExec::CLOSE) break;
    if (m_MainExec == MainExec::RULE) co_await StepRule();
    // Cleared after StepRule too, so that a click made while the page was open is not carried out
    // late.
    m_MainExec = MainExec::NONE;
  }
  if (m_MainExec == MainExec::CLOSE) PlaySe(Se::CHOICE);
  co_await Close(FadeAnimator);
}

Step ConventionCheckDialog::StepRule() {
  PlaySe(Se::CHOICE);
  PlaySe(Se::MENU);
  co_await Close(FadeAnimator);
  Ref<SimpleWebDialog> page = CreateSubScene<SimpleWebDialog>();
  page->SetTitle(STR_TABLE::SYS_HEADING_RULE());
  page->m_isBlurActive = true;
  page->url = STR_TABLE::SYS_URL_LICENSE();
  co_await DriveSubScene(page);
  co_await Open(FadeAnimator);
}

}  // namespace game
