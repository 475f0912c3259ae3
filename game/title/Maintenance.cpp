/*
 * Shows one of two dialogs that hold the player back: a service notice with links, or a demand to
 * update the application. The owner first calls MaintenanceInfo or AppUpdate, which store the mode
 * and the server's details, and then Drive, which runs the matching step or returns at once if no
 * mode was set. Button callbacks only note the wanted action in a member; the loop of the running
 * step picks it up, acts on it and clears it.
 */
#include "game/title/Maintenance.h"

#include "engine/base/Text.h"
#include "game/frame/Root.h"
#include "game/frame/WebPages.h"
#include "game/master/ConstText.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

ENGINE_COMPONENT(Maintenance);

// A server that gives no reason leaves the game's own words.
static std::string Notice(const Maintenance::ServiceInfo& info) {
  // The server marks line breaks with "|", so "a|b" is shown on two lines.
  return info.newsTitle.empty() ? ConstText::Maintenance().texts.front()
                                : ReplaceAll(info.newsTitle, "|", "\n");
}

void Maintenance::SetUp() {
  DialogScene::SetUp();
  m_MaintenanceAnim = Need<Animator>("UICanvas/MaintenanceDialog");
  m_MaintenanceCanvasGroup = m_MaintenanceAnim->Need<CanvasGroup>("");
  m_VersionUpAnim = Need<Animator>("UICanvas/VersionConfiemationDialog");
  m_VersionUpCanvasGroup = m_VersionUpAnim->Need<CanvasGroup>("");
  // Neither dialog takes presses until its opening animation is over; the steps below switch input
  // on for the one they show.
  for (const Ref<CanvasGroup>& dialog : {m_MaintenanceCanvasGroup, m_VersionUpCanvasGroup}) {
    dialog->SetTakesInput(false);
  }
}

void Maintenance::MaintenanceInfo(const ServiceInfo& info) {
  m_Mode = Mode::MAINTENANCE_INFO;
  m_ServiceInfo = info;
}

void Maintenance::AppUpdate(const ServiceInfo& info) {
  m_Mode = Mode::APP_UPDATE;
  m_ServiceInfo = info;
}

Step Maintenance::Drive() {
  if (m_Mode == Mode::NONE) co_return;
  Root::Get()->SetConnectingEffect(false);
  if (m_Mode == Mode::MAINTENANCE_INFO) {
    co_await MaintenanceInfoStep();
  } else {
    co_await AppUpdateStep();
  }
}

Step Maintenance::MaintenanceInfoStep() {
  using Exec = MaintenanceInfoExec;
  // Returns the button as well, so that the links below can be hidden in the same line when the
  // server sends no address.
  const auto bind = [this](const char* button, Exec exec) {
    const Ref<UIOCommonButton> part = m_MaintenanceAnim->Need<UIOCommonButton>(button);
    part->SetOnClick([this, exec] { m_MaintenanceInfoExec = exec; });
    return part;
  };
  bind("Btn_OK/button_036_normal", Exec::CLOSE);
  bind("OfficialSite", Exec::OFFICIAL_SITE)->GetNode()->SetActive(!m_ServiceInfo.siteUrl.empty());
  bind("OfficialTwitter", Exec::OFFICIAL_TWITTER)->GetNode()->SetActive(!m_ServiceInfo.twitterUrl.empty());

  // The text is fitted before the window opens, so its size does not jump in view.
  ShowNotice();

  m_MaintenanceAnim->GetNode()->SetActive(true);
  co_await Open(m_MaintenanceAnim);
  m_MaintenanceCanvasGroup->SetTakesInput(true);
  while (m_MaintenanceInfoExec != Exec::CLOSE) {
    // Taking the action and clearing it at once makes one press open one page, not one in each
    // frame.
    const Exec exec = std::exchange(m_MaintenanceInfoExec, Exec::NONE);
    if (exec == Exec::OFFICIAL_SITE) Util::OpenURL(m_ServiceInfo.siteUrl);
    if (exec == Exec::OFFICIAL_TWITTER) Util::OpenURL(m_ServiceInfo.twitterUrl);
    co_await NextFrame();
  }
  // Input goes off first, so no link can be pressed while the window closes.
  m_MaintenanceCanvasGroup->SetTakesInput(false);
  co_await Close(m_MaintenanceAnim);
}

// The time stands below the notice. What the screen cannot hold scrolls, so the two become one text there.
void Maintenance::ShowNotice() {
  constexpr float HIGHEST = 700, SMALLEST = 20, STEP = 2;
  const Ref<Node> window = m_MaintenanceAnim->GetNode();
  const Ref<Label> notice = window->Need<Label>("txt_Info");
  const Ref<Label> time = window->Need<Label>("txt_ScheduledTime_num");
  const float largest = notice->FontSize();
  notice->SetText(Notice(m_ServiceInfo));
  // Tries smaller and smaller type until the window fits. A label that starts at 26 is tried at
  // 26, 24, 22 and 20.
  for (float size = largest; size >= SMALLEST; size -= STEP) {
    notice->SetFontSize(size);
    time->SetFontSize(size);
    // The time label begins with one line break for each line of the notice after the first, which
    // pushes the time below it: three lines give two breaks.
    const auto breaks = static_cast<std::size_t>(notice->LineCount() - 1);
    time->SetText(std::string(breaks, '\n') + m_ServiceInfo.newsTime);
    const float missing = time->PreferredHeight() - time->GetNode()->Height();
    // The window would grow by what the time label lacks. At a height of 500, lacking 150 makes
    // 650 and fits, while lacking 250 makes 750 and calls for smaller type.
    if (window->Height() + missing <= HIGHEST) return MakeRoom(*window, *time);
  }
  // No size was small enough, so the type returns to its full size and the text is left to scroll.
  notice->SetFontSize(largest);
  notice->SetText(Format("{0}\n\n<color=#9A6A1E>{1}</color>", notice->Text(), m_ServiceInfo.newsTime));
  time->GetNode()->SetActive(false);
  MakeRoom(*window, *notice);
}

Step Maintenance::AppUpdateStep() {
  m_VersionUpAnim->Need<UIOCommonButton>("Btn_OK/button_036_normal")->SetOnClick([this] {
    m_AppUpdateExec = AppUpdateExec::UPDATE;
  });
  m_VersionUpAnim->GetNode()->SetActive(true);
  co_await Open(m_VersionUpAnim);
  m_VersionUpCanvasGroup->SetTakesInput(true);
  // The dialog stays after the store page has been opened, so a player who comes back without the
  // update can press again.
  for (;;) {
    if (std::exchange(m_AppUpdateExec, AppUpdateExec::NONE) == AppUpdateExec::UPDATE) {
      Util::OpenURL(m_ServiceInfo.playStoreUrl);
    }
    co_await NextFrame();
  }
}

}  // namespace game
