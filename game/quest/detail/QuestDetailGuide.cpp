/*
 * Plays the tutorial's guide for the ticket, once per opening and before DetailStep begins to take
 * commands. The saved tutorial step, in some cases together with the quest, picks the guide. Each
 * guide points at parts of m_Window, so InitDetail must have filled the window first. All of them
 * end in Tutorial_Next, which moves the tutorial on and leaves a command for the loop.
 */
#include "game/quest/detail/QuestDetail.h"

#include "engine/render/Camera.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/FacialMessage.h"

namespace game {
namespace {

namespace At = Tutorial::Step;
namespace Say = Tutorial::FacialMessage;

constexpr float AROUND = 40;

}  // namespace

Step QuestDetail::TutorialStep() {
  // Read once, so a guide that advances the step does not run into the next one during the same
  // opening.
  const int step = UserData::Get()->m_TutorialStep;
  if (IsConcert()) {
    if (step == At::MAP_11_DETAIL && QuestID() == Tutorial::QUEST_11)
      co_await Tutorial_NavigationQuest_1_11();
  } else if (step == At::MAP_1_DETAIL) {
    co_await Tutorial_NavigationQuest_1_1();
  } else if (step == At::MAP_2_DETAIL || step == At::MAP_3_DETAIL) {
    // Steps 2 and 3 need no explanation and accept any battle node; the later steps also check the
    // quest, and on another node nothing is shown and the step stays where it is.
    co_await Tutorial_StartNavigation(m_Window->Need("NextButton"), true);
    Tutorial_Next(DetailExec::START);
  } else if (step == At::MAP_4_DETAIL && QuestID() == Tutorial::QUEST_4) {
    co_await Tutorial_NavigationQuest_1_4();
  } else if (step == At::MAP_6_DETAIL && QuestID() == Tutorial::QUEST_6) {
    co_await Tutorial_NavigationQuest_1_6();
  }
}

// START makes the loop leave the ticket at once, while NONE leaves the player free to use it.
void QuestDetail::Tutorial_Next(DetailExec exec) {
  UserData::Get()->TutorialNext();
  m_DetailExec = exec;
}

Step QuestDetail::Tutorial_NavigationQuest_1_1() {
  co_await Seconds(GUIDE_PAUSE);
  co_await Tutorial_NavigationParts(Say::QUEST_DETAIL_1_1, m_UICamera, m_Window->Need("Music"),
                                    FrameFirst(AROUND, AROUND));
  co_await Tutorial_NavigationParts(Say::QUEST_DETAIL_1_2, m_UICamera, m_Window->Need("Title/Attr"),
                                    PointAtFirst());
  co_await HowToPlayStep(Tutorial::HowTo::QUEST_DETAIL_1);
  co_await Seconds(SHORT_PAUSE);
  co_await Tutorial_NavigationParts(Say::QUEST_DETAIL_1_3, m_UICamera, m_Window->Need("Title/TargetStatus"),
                                    FrameFirst(AROUND, AROUND));
  co_await Tutorial_StartNavigationWith(Say::QUEST_DETAIL_1_4, m_Window->Need("NextButton"));
  Tutorial_Next(DetailExec::START);
}

// Ends with NONE: nothing here asks for the start button, so the player decides when to go on.
Step QuestDetail::Tutorial_NavigationQuest_1_4() {
  co_await Seconds(GUIDE_PAUSE);
  co_await FacialMessage::CreateAndWait(Say::QUEST_DETAIL_4, 0, this);
  co_await Seconds(SHORT_PAUSE);
  co_await HowToPlayStep(Tutorial::HowTo::QUEST_DETAIL_4);
  Tutorial_Next(DetailExec::NONE);
}

Step QuestDetail::Tutorial_NavigationQuest_1_6() {
  co_await Seconds(GUIDE_PAUSE);
  co_await Tutorial_NavigationParts(Say::QUEST_DETAIL_6_1, m_UICamera, m_Window->Need("Mission"),
                                    FrameFirst(AROUND, AROUND));
  // Points at the part that holds the skip counter.
  co_await Tutorial_NavigationParts(Say::QUEST_DETAIL_6_2, m_UICamera, m_Window->Need("Skip"),
                                    FrameFirst(AROUND, AROUND));
  co_await HowToPlayStep(Tutorial::HowTo::QUEST_DETAIL_6);
  Tutorial_Next(DetailExec::NONE);
}

Step QuestDetail::Tutorial_NavigationQuest_1_11() {
  co_await Seconds(GUIDE_PAUSE);
  co_await Tutorial_NavigationParts(Say::CONCERT_6, m_UICamera, m_Window->Need("Prediction"),
                                    FrameFirst(AROUND, AROUND));
  co_await HowToPlayStep(Tutorial::HowTo::CONCERT_START_2);
  co_await Seconds(SHORT_PAUSE);
  // A concert has its own StartButton; InitDetail hides NextButton here.
  co_await Tutorial_StartNavigationWith(Say::CONCERT_7, m_Window->Need("StartButton"));
  // The start still passes the checks of ConfirmConcertStep. The tutorial has moved on by then, so
  // a refusal there does not bring this guide back.
  Tutorial_Next(DetailExec::START);
}

}  // namespace game
