// What the first quests teach, a turn each. The server hears of the steps when the battle is won.
#include "game/battle/Battle.h"
#include "game/player/Tutorial.h"

namespace game {

namespace {

namespace Words = Tutorial::FacialMessage;
namespace HowTo = Tutorial::HowTo;
namespace Steps = Tutorial::Step;

constexpr float BREATH = 0.2f, PAUSE = 0.5f;  // seconds

}  // namespace

// Looks up the lesson for the current tutorial step, runs it, moves the tutorial on and says how
// the turn continues. If the step has no lesson, or it belongs to another quest, nothing is
// changed and the turn goes its normal way.
Step Battle::Tutorial_Navigation() {
  struct Lesson {
    int step, quest;
    Step (Battle::*teach)();
    Phase1Exec then;  // START plays the order that the lesson had the player make
  };
  using enum Phase1Exec;
  // The step is the key, so each may appear only once: the search stops at the first match. A
  // lesson that ends with a complete order has START, one that leaves the choice to the player has
  // NONE.
  static constexpr Lesson LESSONS[] = {
      {Steps::BATTLE_1_1, Tutorial::QUEST_1, &Battle::Tutorial_Navigation_1_1, START},
      {Steps::BATTLE_1_2, Tutorial::QUEST_1, &Battle::Tutorial_Navigation_1_2, START},
      {Steps::BATTLE_1_3, Tutorial::QUEST_1, &Battle::Tutorial_Navigation_1_3, NONE},
      {Steps::BATTLE_2_1, Tutorial::QUEST_2, &Battle::Tutorial_Navigation_2_1, START},
      {Steps::BATTLE_2_2, Tutorial::QUEST_2, &Battle::Tutorial_Navigation_2_2, START},
      {Steps::BATTLE_2_3, Tutorial::QUEST_2, &Battle::Tutorial_Navigation_2_3, START},
      {Steps::BATTLE_3_1, Tutorial::QUEST_3, &Battle::Tutorial_Navigation_3_1, START},
      {Steps::BATTLE_3_2, Tutorial::QUEST_3, &Battle::Tutorial_Navigation_3_2, START},
      {Steps::BATTLE_3_3, Tutorial::QUEST_3, &Battle::Tutorial_Navigation_3_3, START},
      {Steps::BATTLE_4, Tutorial::QUEST_4, &Battle::Tutorial_Navigation_4_1, NONE},
      {Steps::BATTLE_5, Tutorial::QUEST_5, &Battle::Tutorial_Navigation_5_1, NONE},
      {Steps::BATTLE_6_1, Tutorial::QUEST_6, &Battle::Tutorial_Navigation_6_1, NONE},
      {Steps::BATTLE_6_2, Tutorial::QUEST_6, &Battle::Tutorial_Navigation_6_2, NONE},
      {Steps::BATTLE_7, Tutorial::QUEST_7, &Battle::Tutorial_Navigation_7_1, NONE},
      {Steps::BATTLE_101_1, Tutorial::QUEST_101, &Battle::Tutorial_Navigation_101_1, START},
      {Steps::BATTLE_101_2, Tutorial::QUEST_101, &Battle::Tutorial_Navigation_101_2, NONE},
  };
  UserData& user = *UserData::Get();
  const Lesson* lesson = std::ranges::find(LESSONS, user.m_TutorialStep, &Lesson::step);
  // The end has to be checked first, since there is no quest to read behind the last entry.
  if (lesson == std::end(LESSONS) || lesson->quest != m_SelectQuest) co_return;
  co_await Seconds(PAUSE);
  co_await (this->*lesson->teach)();
  // Moves on only after the lesson has run to its end, so a lesson that is broken off does not
  // count as taught.
  user.TutorialNext();
  m_Phase1Exec = lesson->then;
}

// --- Choosing cards, the coming ones, the fever ---

Step Battle::Tutorial_Navigation_1_1() {
  co_await Say(Words::BATTLE_1_1_1);
  co_await HowToPlayStep(HowTo::BATTLE_1_1);
  co_await Seconds(BREATH);
  co_await Tutorial_CardNavigation({.pattern_id = Words::BATTLE_1_1_2, .framed = true});
  co_await Tutorial_StartNavigation(false, Words::BATTLE_1_1_3);
}

Step Battle::Tutorial_Navigation_1_2() {
  co_await HighlightNextCards(Words::BATTLE_1_2_1);
  // The area comes first so that copies[0] below is the frame around the cards. Here the cards are
  // only shown; choosing them comes with Tutorial_CardNavigation.
  const Parts firstThree = {m_NavigationCardAreaObj, m_SkillCardList[0].m_Obj, m_SkillCardList[1].m_Obj,
                            m_SkillCardList[2].m_Obj};
  co_await Highlight(Words::BATTLE_1_2_2, firstThree,
                     [this](const Parts& copies) { CreateNavigationNoticeArea(copies[0]); });
  co_await Seconds(0.3f);
  co_await HowToPlayStep(HowTo::BATTLE_1_2);
  co_await Tutorial_CardNavigation({.pattern_id = Words::BATTLE_1_2_3, .framed = true});
  co_await Tutorial_StartNavigation(true);
}

Step Battle::Tutorial_Navigation_1_3() {
  co_await Highlight(Words::BATTLE_1_3_1, {m_CommandFeverGaugeObj},
                     [this](const Parts& copies) { PointAt(*copies[0], Side::BELOW); });
  co_await Say(Words::BATTLE_1_3_2);
  // Turned on before PointAtButton makes its copy of it. The button is only explained here, and as
  // no order is made, the lesson's entry says NONE.
  m_CommandOrderRecommendButton->GetNode()->SetActive(true);
  co_await PointAtButton(Words::BATTLE_1_3_3, m_CommandOrderRecommendButton, false);
}

// --- Bonuses and the finale ---

Step Battle::Tutorial_Navigation_2_1() {
  co_await Highlight(Words::BATTLE_2_1_1, {m_FinaleObj},
                     [this](const Parts& copies) { PointAt(*copies[0], Side::BELOW); });
  co_await HowToPlayStep(HowTo::BATTLE_2_1);
  co_await Seconds(BREATH);
  co_await Say(Words::BATTLE_2_1_2);
  // The words were already spoken by Say, so no pattern is passed on with the cards.
  co_await Tutorial_CardNavigation({.framed = true});
  co_await Tutorial_StartNavigation(true);
}

Step Battle::Tutorial_Navigation_2_2() {
  co_await Highlight(Words::BATTLE_2_2, {m_FinaleObj});
  // The whole hand is open and cards may be swapped, since the player has to find enough HARMONY
  // cards. If the order is full without them, the words from above are repeated.
  co_await Tutorial_CardNavigation(
      {.card_count = HAND, .changeCard = true, .style = CommandType::HARMONY, .reminder = Words::BATTLE_2_2});
  co_await Tutorial_StartNavigation(true);
}

Step Battle::Tutorial_Navigation_2_3() {
  co_await Say(Words::BATTLE_2_3_1);
  // Works like the HARMONY lesson, this time for RHYTHM. The order is made here, but the start
  // button follows only at the end, after the finale has been explained.
  co_await Tutorial_CardNavigation({.card_count = HAND,
                                    .changeCard = true,
                                    .style = CommandType::RHYTHM,
                                    .reminder = Words::BATTLE_2_3_1});
  m_MFPreGaugeImage->SetFillAmount(0.5f);
  co_await NextFrame();
  // Spoken one after the other, each waiting until the one before is done.
  for (const int words : {Words::BATTLE_2_3_2, Words::BATTLE_2_3_3, Words::BATTLE_2_3_4}) co_await Say(words);

  // The guide fills the gauge, just this once. The copy only tells the arrow where to stand.
  m_UICanvasGroup->SetCatchesTouches(false);
  // A plain Clone and not Lift, because the real gauge has to stay visible while it fills. For the
  // same reason nothing has to be put back.
  const Ref<Node> copy = Clone(m_FinaleObj);
  CreateNavigation(m_UICamera, copy, true);
  PointAt(*copy, Side::BELOW);
  // Hidden only after PointAt has read its size and place.
  copy->SetActive(false);
  co_await Seconds(PAUSE);
  // Only the value jumps; UpdateFinaleGauge lets the bar climb after it. From empty to the needed
  // points takes two thirds of a battle second, which is why some time is given before going on.
  m_FinaleGauge = m_FinaleMax;
  co_await Seconds(1.5f);
  // Taps on the battle's own screen were shut out while the gauge filled, and have to be let in
  // again before the lesson goes on.
  m_UICanvasGroup->SetCatchesTouches(true);
  ReleaseNavigation();

  co_await HowToPlayStep(HowTo::BATTLE_2_3);
  co_await Seconds(BREATH);
  co_await Say(Words::BATTLE_2_3_5);
  co_await Tutorial_StartNavigation(true);
}

// --- Drawing listeners ---

Step Battle::Tutorial_Navigation_3_1() {
  co_await Say(Words::BATTLE_3_1);
  co_await HowToPlayStep(HowTo::BATTLE_3_1);
  // The lesson without any wishes: everything is left at the defaults of CardLesson.
  co_await Tutorial_CardNavigation({});
  co_await Tutorial_StartNavigation(true);
}

Step Battle::Tutorial_Navigation_3_2() {
  co_await Say(Words::BATTLE_3_2);
  // The whole hand may be used and changed, but no style is asked for and no reminder given.
  co_await Tutorial_CardNavigation({.card_count = HAND, .changeCard = true});
  co_await Tutorial_StartNavigation(true);
}

Step Battle::Tutorial_Navigation_3_3() {
  co_await HowToPlayStep(HowTo::BATTLE_3_3);
  co_await Seconds(BREATH);
  co_await Say(Words::BATTLE_3_3);
  // The same free choice as in the lesson before, this time after a page of instructions.
  co_await Tutorial_CardNavigation({.card_count = HAND, .changeCard = true});
  co_await Tutorial_StartNavigation(true);
}

// --- From here on the player chooses alone ---

Step Battle::Tutorial_Navigation_4_1() {
  // Explains and ends. No order is made here, so the entry in the table has to stay at NONE.
  co_await Say(Words::BATTLE_4_1);
  co_await Seconds(PAUSE);
  co_await HowToPlayStep(HowTo::BATTLE_4_1);
}

Step Battle::Tutorial_Navigation_5_1() {
  // A single step is handed back as it is, without a coroutine of its own; Tutorial_Navigation
  // waits for it just the same.
  return HowToPlayStep(HowTo::BATTLE_5_1);
}

Step Battle::Tutorial_Navigation_6_1() {
  co_await Say(Words::BATTLE_6_1);
  co_await Seconds(PAUSE);
  co_await HowToPlayStep(HowTo::BATTLE_6_1);
}

Step Battle::Tutorial_Navigation_6_2() {
  co_await HighlightNextCards(Words::BATTLE_6_2_1);
  // The shuffle button is shown but cannot be used during the words, so the hand stays as it is
  // until the player's own turn.
  co_await PointAtButton(Words::BATTLE_6_2_2, m_CommandOrderCardShuffleButton, true);
  co_await Seconds(PAUSE);
  co_await HowToPlayStep(HowTo::BATTLE_6_2);
}

Step Battle::Tutorial_Navigation_7_1() {
  return HowToPlayStep(HowTo::BATTLE_7_1);
}

// --- Skills ---

Step Battle::Tutorial_Navigation_101_1() {
  co_await Say(Words::BATTLE_101_1_1);
  // The area leads the list, as copies[0] is what gets the frame. The skill icons of all cards
  // follow: five cards with two icons each would make eleven parts.
  Parts skills = {m_NavigationAttrAreaObj};
  for (const OrderSkillCard& card : m_SkillCardList) {
    for (const Ref<RawImage>& icon : card.m_SkillIcons) skills.push_back(icon->GetNode());
  }
  co_await Highlight(Words::BATTLE_101_1_2, skills,
                     [this](const Parts& copies) { CreateNavigationNoticeArea(copies[0]); });
  co_await HowToPlayStep(HowTo::BATTLE_101_1);
  co_await Say(Words::BATTLE_101_1_3);
  // After the explanation the lesson becomes a guided turn again, which is why its entry says
  // START, unlike the second lesson of this quest.
  co_await Tutorial_CardNavigation({.framed = true});
  co_await Tutorial_StartNavigation(false, Words::BATTLE_101_1_4);
}

Step Battle::Tutorial_Navigation_101_2() {
  // Words only, so the player goes on alone.
  return Say(Words::BATTLE_101_2);
}

}  // namespace game
