/*
 * Runs the screens that only show a name: NamePage over another screen, NameTab beside the footer.
 * Both lift their cameras in SetUp, and their Drive then waits until OnTap has set the flag or
 * ProcCommon returns true. NameTab also starts invisible and has steps to fade in and out.
 */
#include "game/frame/NamePage.h"

#include "engine/render/Camera.h"
#include "engine/scene/Description.h"
#include "engine/ui/Label.h"
#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/player/JumpData.h"
#include "game/util/Fades.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

constexpr float SLIDE_TIME = 0.2f;

void Raise(const SubScene& page) {
  const float depth = Util::LargestCameraDepth();
  for (const Ref<Camera>& camera : page.GetNode()->GetAllBelow<Camera>()) {
    // Adding one depth to all keeps the page's cameras in order: with a largest depth of 10, those
    // at 1 and 2 go to 11 and 12.
    camera->SetDepth(camera->Depth() + depth);
  }
}

}  // namespace

// --- Over another screen ---

void NamePage::Describe(Description& description) {
  description.Method("OnTap", &NamePage::OnTap);
}

void NamePage::SetUp() {
  Raise(*this);
}

void NamePage::SetActiveThisScene(bool isActive) {
  Need("Page")->SetActive(isActive);
}

Step NamePage::Drive() {
  JumpData::bannerParamInit();  // who came by a banner has arrived
  if (Root::Get()->IsFade()) co_await Root::Get()->FadeIn();
  while (!m_IsTapped && !ProcCommon() && !Util::IsPressEscape()) co_await NextFrame();
  // The loop also ends through ProcCommon or the escape key; only a tap makes the sound.
  if (m_IsTapped) Sound::instance_->PlaySe(Sound::Se::CANCEL);
}

// --- Beside the footer ---

void NameTab::Describe(Description& description) {
  description.Method("OnTap", &NameTab::OnTap);
}

void NameTab::SetUp() {
  Raise(*this);
  m_Group = Need<CanvasGroup>("Page/Canvas");
  m_Group->SetAlpha(0);
}

void NameTab::SetActiveThisScene(bool isActive) {
  Need("Page")->SetActive(isActive);
}

Step NameTab::StartDrive() {
  if (IsCommonTitleActive()) m_Common->SetSceneNameAndAnimIn(Need<Label>("Page/Canvas/Sign/Title")->Text());
  co_return;
}

Step NameTab::SlideIn_() {
  Root::Get()->SetConnectingEffect(false);
  // Started beside the page's own fade, not awaited, so that both run together.
  StartRoutine(Root::Get()->FadeIn());
  co_await Util::UIFadeInAlpha(m_Group, {}, SLIDE_TIME);
}

Step NameTab::SlideOut_() {
  return Util::UIFadeOutAlpha(m_Group, {}, SLIDE_TIME);
}

Step NameTab::Wait_() {
  co_return;
}

Step NameTab::Drive() {
  JumpData::bannerParamInit();
  while (!m_IsTapped && !ProcCommon()) co_await NextFrame();
}

Step NameTab::EndDrive() {
  co_return;
}

}  // namespace game
