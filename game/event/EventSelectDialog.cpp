/*
 * Shows the banners of up to three events and waits until the player picks one or closes the
 * window. Drive prepares the layout unseen, opens it and then checks m_MainExec every frame, which
 * the button callbacks set. A banner also stores its schedule id for the caller to read
 * afterwards, so the schedules must be set before Drive.
 */
#include "game/event/EventSelectDialog.h"

#include "engine/ui/Image.h"
#include "game/assets/data/Address.h"
#include "game/event/data/MEventList.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/util/Clocks.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(EventSelectDialog);

void EventSelectDialog::SetUp() {
  DialogScene::SetUp();
  SetBlurActive(false);
}

void EventSelectDialog::InitMain() {
  // Five schedules still give three banners, the first three of the list. Two use the smaller
  // layout.
  constexpr std::size_t MOST = 3;
  const std::size_t count = std::min(MOST, m_EventScheduleList.size());
  const Ref<Node> layout =
      Need(count < MOST ? "UICanvas/SelectEventDialog" : "UICanvas/SelectEventDialog_ThreeEvent");
  layout->SetActive(true);
  m_UICanvasGroup = layout->Get<CanvasGroup>();
  // Unseen and deaf to touches until Drive has waited for m_Reserve and played the opening
  // animation.
  m_UICanvasGroup->SetAlpha(0);
  m_UICanvasGroup->SetCatchesTouches(false);
  const Ref<Node> window = layout->Need("window_001");
  m_WindowAnim = window->Get<Animator>();
  window->Need<Label>("label/txt_Title")
      ->SetText(m_TitleText.empty() ? MasterData::Texts().select_event() : m_TitleText);
  for (std::size_t i = 0; i < count; ++i)
    ShowBanner(*window->Need(Format("EventBanner_{0}", i + 1)), *m_EventScheduleList[i]);
  BindButton(window, "Btn_Cancel/button_038_normal", m_MainExec, MainExec::CLOSE);
}

void EventSelectDialog::ShowBanner(Node& banner, const MEventSchedule::One& schedule) {
  const MUtility& texts = MasterData::Texts();
  // An end time equal to the present already counts as over.
  const bool isOver = schedule.event_end <= Util::JapaneseDate();
  banner.Need<Label>("txt_EventDay")
      ->SetText(isOver ? texts.event_ended()
                       : Format(texts.common_until(), schedule.event_end.ToMDhmString()));
  if (const auto event = MasterData::Find(&MasterData::mEventList, schedule.event_id)) {
    LoadAddressableTexture(OwnLoader(), banner.Need<RawImage>("logo"), Address::BannerSc(event->banner_id));
  }
  // Captures the id by value, so the callback does not depend on the schedule reference after this
  // call.
  banner.Need<UIOCommonButton>("logo")->SetOnClick([this, id = schedule.schedule_id] {
    m_SelectEventSchedule = id;
    m_MainExec = MainExec::EVENT;
  });
}

Step EventSelectDialog::Drive() {
  if (m_EventScheduleList.size() < 2) co_return;
  InitMain();
  while (m_Reserve.Any()) co_await NextFrame();
  PlaySe(Se::MENU);
  m_UICanvasGroup->SetAlpha(1);
  co_await Open(m_WindowAnim);
  m_UICanvasGroup->SetCatchesTouches(true);
  while (m_MainExec == MainExec::NONE) {
    co_await NextFrame();
    // Checked again after the wait, so a banner pressed during that frame wins over Escape.
    if (m_MainExec == MainExec::NONE && Util::IsPressEscape()) m_MainExec = MainExec::CLOSE;
  }
  PlaySe(m_MainExec == MainExec::EVENT ? Se::CATEGORY_OK : Se::CANCEL);
  m_UICanvasGroup->SetCatchesTouches(false);
  co_await Close(m_WindowAnim);
}

}  // namespace game
