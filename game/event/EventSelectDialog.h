// Lets the player pick one of two or three events by their banners.
//
//   dialog->SetEvent(schedules);
//   co_await dialog->Drive();   // ends at once with fewer than two
//   dialog->m_SelectEventSchedule
#pragma once

#include <string>
#include <vector>

#include "game/event/data/MEventSchedule.h"
#include "game/ui/DialogScene.h"

namespace game {

class EventSelectDialog : public DialogScene {
 public:
  enum class MainExec { NONE = 0, CLOSE = 1, EVENT = 2 };

  std::vector<Row<MEventSchedule::One>> m_EventScheduleList;
  std::string m_TitleText;        // empty for the usual one
  int m_SelectEventSchedule = 0;  // stays 0 when the window is closed

  void SetEvent(std::vector<Row<MEventSchedule::One>> schedules) {
    m_EventScheduleList = std::move(schedules);
  }
  void SetTitle(std::string title) { m_TitleText = std::move(title); }
  void SetBlurActive(bool isActive) { m_BlurCamera->SetEnabled(isActive); }
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  void InitMain();
  void ShowBanner(engine::Node& banner, const MEventSchedule::One& schedule);

  Ref<engine::Animator> m_WindowAnim;
  Ref<engine::CanvasGroup> m_UICanvasGroup;
  MainExec m_MainExec = MainExec::NONE;
};

}  // namespace game
