// What the guide explains on the results of the first four battles.
#include "game/concert/result/BattleResult.h"
#include "game/player/Tutorial.h"
#include "game/ui/FacialMessage.h"
#include "game/ui/WaitForOk.h"

namespace game {
namespace {

namespace Lesson = Tutorial::Step;
namespace Message = Tutorial::FacialMessage;

// Leads the player through the result with messages, copies of the parts being explained and a
// copy of the button to press. Page1Guide and Page2Guide choose a lesson by the tutorial step; the
// third page has one short guide for the first three battles and a longer one for the fourth. The
// pattern throughout is to clone a part, hide the original, wait for the player, then release the
// copies and bring the original back. The tutorial step moves on only at the end of the third
// page's guides.
constexpr float PAUSE = 0.5f;  // before a lesson

// The order of the fields matters: the margins are unpacked by position and passed on in the same
// order.
struct Margins {
  float left, top, right, bottom;
};
constexpr Margins AROUND_BLOCK{40, 25, 40, 20}, AROUND_FINALE{30, 60, 470, 30};

// Read afresh at each call, because the step changes while the result is open.
int Now() {
  return UserData::Get()->m_TutorialStep;
}

// It keeps its place, and comes back when what is given is destroyed.
Ref<CanvasGroup> Hide(Node& part) {
  // A part that already has a group is left as it is and gives null, so that no caller later
  // destroys a group it did not add.
  if (part.Get<CanvasGroup>()) return nullptr;
  const Ref<CanvasGroup> group = part.Add<CanvasGroup>();
  group->SetAlpha(0);
  return group;
}

}  // namespace

// The fourth battle is left out on purpose of this test: Page3Step asks for it separately, and its
// other pages are served as usual.
bool BattleResult::IsGuided() {
  return Now() == Lesson::BATTLE_1_RESULT || Now() == Lesson::BATTLE_2_RESULT ||
         Now() == Lesson::BATTLE_3_RESULT;
}

Step BattleResult::Page1Guide() {
  if (Now() == Lesson::BATTLE_1_RESULT) return Tutorial_Navigation_1_1();
  // Relies on IsGuided having been true: whatever is neither the first nor the second battle gets
  // the third one's lesson.
  return Now() == Lesson::BATTLE_2_RESULT ? Tutorial_Navigation_2_1() : Tutorial_Navigation_3_1();
}

Step BattleResult::Page2Guide() {
  if (Now() == Lesson::BATTLE_1_RESULT) return Tutorial_Navigation_1_2();
  return Now() == Lesson::BATTLE_2_RESULT ? Tutorial_Navigation_2_2() : Tutorial_Navigation_3_2();
}

// --- The first page ---

Step BattleResult::Tutorial_Navigation_1_1() {
  co_await RealSeconds(PAUSE);
  co_await Tutorial_NavigationParts(
      Message::RESULT_1_1, m_UICamera, Parts{m_ScoreObj, m_RankSpineParentObj}, [this](const Parts& copies) {
        // Changes the copy only; the button on the real score block stays as it was.
        copies[0]->Need("ReportButton")->SetActive(false);  // its turn comes later
        CreateNavigationNoticeArea(copies[1]);
      });
  const Ref<FacialMessage> guide = FacialMessage::Create(Message::RESULT_1_2);
  // The message is released only after the next button has been pressed, so it stays up while the
  // arrow points there.
  co_await guide->WaitPushLast(this);
  co_await Tutorial_NextNavigation(m_Page1NextButton->GetNode(), false);
  guide->Release();
}

Step BattleResult::Tutorial_Navigation_2_1() {
  co_await RealSeconds(PAUSE);
  const Ref<Node> harmony = m_ScoreObj->Need("Harmony");
  // InitPage1 hides this block at low ranks, so its state is kept and put back instead of simply
  // being switched on afterwards.
  const bool wasShown = harmony->Active();
  // The order is that of the copies below: copies[0] is the rank, copies[1] the finale block.
  const Parts parts{m_RankSpineParentObj, harmony, m_Page1Anim->Need("Reward/Window"),
                    m_RewardListAnim->GetNode()};
  co_await Tutorial_NavigationParts(Message::RESULT_2_1, m_UICamera, parts,
                                    [this, harmony](const Parts& copies) {
                                      const auto [left, top, right, bottom] = AROUND_FINALE;
                                      CreateNavigationNoticeArea(copies[0]);
                                      CreateNavigationNoticeArea(copies[1], left, top, right, bottom);
                                      // The original is switched off once its copy exists, so the
                                      // two are not seen at once.
                                      harmony->SetActive(false);
                                    });
  harmony->SetActive(wasShown);
  co_await Tutorial_NextNavigation(m_Page1NextButton->GetNode(), true);
}

Step BattleResult::Tutorial_Navigation_3_1() {
  co_await RealSeconds(PAUSE);
  const Ref<FacialMessage> guide = FacialMessage::Create(Message::RESULT_3_1);
  // Nothing is copied in this lesson; the message is read to its end before the arrow to the next
  // button appears.
  co_await guide->WaitPushAll(this);
  guide->Release();
  co_await Tutorial_NextNavigation(m_Page1NextButton->GetNode(), true);
}

// --- The second page ---

Step BattleResult::ExplainBlock(int pattern_id, Ref<Node> block) {
  co_await RealSeconds(PAUSE);
  co_await Tutorial_NavigationParts(pattern_id, m_UICamera, block, [this](const Parts& copies) {
    // A single block is passed as the parts, so its copy is the first and only one.
    const auto [left, top, right, bottom] = AROUND_BLOCK;
    CreateNavigationNoticeArea(copies[0], left, top, right, bottom);
  });
}

Step BattleResult::Tutorial_Navigation_1_2() {
  co_await NextFrame();
  co_await Tutorial_NextNavigation(m_Page2Anim->Need("NextButton"), true);
}

Step BattleResult::Tutorial_Navigation_2_2() {
  co_await ExplainBlock(Message::RESULT_2_2, m_MusicLvupAnim->Need("Window"));
  co_await Tutorial_NextNavigation(m_Page2Anim->Need("NextButton"), true);
}

Step BattleResult::Tutorial_Navigation_3_2() {
  co_await ExplainBlock(Message::RESULT_3_2, m_Page2Anim->Need("GetFan/Window"));
  co_await HowToPlayStep(Tutorial::HowTo::RESULT_3_2);
  co_await Tutorial_NextNavigation(m_Page2Anim->Need("NextButton"), true);
}

// --- The third page ---

Step BattleResult::Tutorial_Navigation_Page3() {
  co_await NextFrame();
  co_await Tutorial_NextNavigation(m_Page3Anim->Need("NextButton"), true);
  // Recorded after the press, so leaving before it does not count the lesson as done.
  co_await Tutorial_RecordNext();
}

Step BattleResult::Tutorial_Navigation_4_3() {
  co_await RealSeconds(PAUSE);
  co_await ExplainEncore();
  co_await ExplainTrust();
  co_await HowToPlayStep(Tutorial::HowTo::RESULT_4_3);
  // Comes last, once each explanation has been seen. No button is pointed at here: Page3Step goes
  // on to serve the page, and the player chooses.
  UserData::Get()->TutorialNext();
}

Step BattleResult::ExplainEncore() {
  const Ref<FacialMessage> guide = FacialMessage::Create(Message::RESULT_4_3);
  const Ref<Node> encore = m_Page3Anim->Need("EncoreButton");
  const Ref<Node> copy = Clone(encore);
  copy->Get<CanvasGroup>()->SetCatchesTouches(false);  // taps on it are the guide's
  CreateNavigation(m_UICamera, copy, true, false);
  const auto [left, top, right, bottom] = AROUND_BLOCK;
  CreateNavigationNoticeArea(copy, left, top, right, bottom);
  // Hidden only after it has been cloned, or the copy would be made from an inactive button.
  encore->SetActive(false);
  co_await guide->WaitPushAll(this);
  ReleaseNavigation();
  // The real button returns once the copy that stood in for it has been released.
  encore->SetActive(true);
  guide->Release();
}

Step BattleResult::ExplainTrust() {
  const Ref<FacialMessage> guide = FacialMessage::Create(Message::RESULT_4_4);
  const Ref<Node> area = m_Page3Anim->Need("NavigationArea");
  // The area goes in first, because copies[0] is the one that gets the notice area below; the
  // gauges follow it.
  Parts copies{Clone(area)};
  area->SetActive(false);
  std::vector<Ref<CanvasGroup>> hidden;
  for (const CardExp& block : m_CardExp) {
    const Ref<Node> gauge = block.m_Obj->Need("HeartGauge");
    // Passes over blocks without a card and gauges that InitPage3 has switched off.
    if (!gauge->ActiveInTree()) continue;
    copies.push_back(Clone(gauge));
    // Cloned before it is hidden, or the copy would carry the invisible group too.
    hidden.push_back(Hide(*gauge));
  }
  CreateNavigation(m_UICamera, copies, true, false);
  CreateNavigationNoticeArea(copies[0]);
  co_await guide->WaitPushAll(this);
  ReleaseNavigation();
  for (const Ref<CanvasGroup>& group : hidden) Destroy(group);
  guide->Release();
}

// --- On to the next page ---

Step BattleResult::Tutorial_NextNavigation(Ref<Node> baseObj, bool existMask) {
  constexpr float AFTER_PRESS = 0.2f;
  // The copy has to be made before the original's button is hidden, or it would be invisible as
  // well.
  const Ref<Node> copy = Clone(baseObj);
  const Ref<CanvasGroup> hidden = Hide(*baseObj->Need("Button"));
  CreateNavigation(m_UICamera, copy, true, existMask);
  SetNavigationArrow(copy->AnchoredPosition(), {0, 0, -90});
  const Ref<UIOCommonButton> button = copy->Get<UIOCommonButton>();
  co_await WaitForOk(button);
  // Keeps a second press from counting during the short pause before the copy goes.
  button->SetEnabled(false);
  co_await RealSeconds(AFTER_PRESS);
  ReleaseNavigation();
  // Removing the group makes the original button visible again.
  Destroy(hidden);
}

}  // namespace game
