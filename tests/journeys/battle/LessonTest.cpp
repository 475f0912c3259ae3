/*
 * Plays the guided battles of the tutorial and checks where each lesson leaves the player. Begin
 * puts client and server on the same step and opens the stage; Obey then does what the guide asks
 * until the client's step changes. The guide lays copies of the cards and the start button over
 * the screen, and Obey taps these copies instead of the originals. After a lesson the tests look
 * at the step, the style bonus of the turn and whether the guide has gone.
 */
#include "game/player/Tutorial.h"
#include "tests/journeys/battle/BattleVisit.h"

namespace game {
namespace {

namespace Steps = Tutorial::Step;

class BattleLesson : public BattleVisit {
 protected:
  static inline const std::vector<int> FIRST_TWO = {10000, 40000}, FIVE = {10000, 40000, 20000, 13000, 22000};
  static constexpr int ZHONG_MAN = 15;  // the guest of the first quests
  static constexpr char COPIES[] = "Navigation/Canvas/Copy/";

  // The step is set on both sides before Open, because the battle decides by it which lesson to
  // give.
  void Begin(pilot::Journey& journey, int step, const Setting& setting) {
    UserData::Get()->m_TutorialStep = step;
    WithPlayer([=](sample::Player& player) { player.guides[Tutorial::CHANNEL_MAIN] = step; });
    Open(journey, setting);
  }
  static std::string Copy(int card) { return Format("{0}SkillCard{1}/All/Card", COPIES, card); }

  // Does what the guide asks until the step has moved on, with these cards when the choice is free. When the
  // words come again, they are heard out before the next card.
  void Obey(pilot::Journey& journey, std::vector<int> cards = {1, 2, 3}) {
    const int step = UserData::Get()->m_TutorialStep;
    for (int tries = 0; UserData::Get()->m_TutorialStep == step; ++tries) {
      if (tries == 100) journey.Fail("the lesson does not end");
      if (IsShown("Navigation")) journey.Shot(std::to_string(step));
      const auto chosen = std::ranges::count(m_Battle->m_SkillCardList, true, &OrderSkillCard::m_Select);
      // Three chosen cards and a speaking guide in an open turn mean that the choice was not
      // accepted. Tapping waits until the words are gone, and m_WasReminded keeps the fact for the
      // test.
      const bool isReminded = m_Battle->m_StartTurn && chosen == 3 && IsShown("FacialMessage");
      m_WasReminded |= isReminded;
      if (m_Battle->m_StartTurn && IsShown(Copy(1)) && !isReminded) {
        // The list is used up card by card and may name one twice. If it runs dry while the guide
        // still wants a card, the choice given by the test did not lead on.
        if (cards.empty()) journey.Fail("three cards are chosen, and nothing happens");
        journey.Tap(Copy(cards.front()));
        cards.erase(cards.begin());
      } else if (IsShown(std::string(COPIES) + "StartButton")) {
        journey.Tap(std::string(COPIES) + "StartButton");
      } else if (!Agree(journey) && IsShown("FacialMessage")) {
        journey.TapAt({667, 375});
      }
      journey.Wait(0.8);
    }
  }

  bool m_WasReminded = false;
};

TEST_F(BattleLesson, TheFirstLeadsThroughThreeTurnsAndIsReported) {
  pilot::Journey journey("battle-lesson-1", Start("done"));
  GoHome(journey);
  Begin(journey, Steps::BATTLE_1_1, {.quest = 1, .cards = FIRST_TWO, .guest = ZHONG_MAN});
  EXPECT_FALSE(IsShown(RECOMMEND) || IsShown(MENU) || IsShown(AUTO));
  // The second tap on card 1 must do nothing. If it took the card back, only 2 and 3 would be
  // chosen at the end of the list, and Obey would fail.
  Obey(journey, {1, 1, 2, 3});  // a chosen card cannot be taken back
  EXPECT_EQ(m_Battle->m_StyleOrder.m_StyleBonus, StyleBonus::Normal);
  Obey(journey);
  EXPECT_EQ(m_Battle->m_StyleOrder.m_StyleBonus, StyleBonus::Solo);
  Obey(journey);
  PlayRecommended(journey);
  journey.WaitForPart("UIEffect/Success", 60);

  EXPECT_EQ(m_Battle->m_Phase, 1) << "no finale yet";
  EXPECT_EQ(UserData::Get()->m_TutorialStep, Steps::BATTLE_1_RESULT);
  WithPlayer([](sample::Player& player) {
    EXPECT_EQ(player.guides[Tutorial::CHANNEL_MAIN], Steps::BATTLE_1_RESULT);
  });
}

TEST_F(BattleLesson, TheSecondInsistsOnBonusesAndEndsInAFullFinale) {
  pilot::Journey journey("battle-lesson-2", Start("done"));
  GoHome(journey);
  UserData::Get()->config.cutin = UserData::Config::Cutin::OFF;
  Begin(journey, Steps::BATTLE_2_1, {.quest = 2, .cards = FIRST_TWO, .guest = ZHONG_MAN});
  Obey(journey);
  // The first turn may have set the flag already, and only the reminder of the second turn is to
  // be checked.
  m_WasReminded = false;
  // Cards 4, 1 and 2 bring the reminder. The next tap takes 4 back and the last one adds 3, which
  // leaves 1, 2 and 3 for the Harmony bonus.
  Obey(journey, {4, 1, 2, 4, 3});
  EXPECT_TRUE(m_WasReminded) << "the first three bring no bonus";
  EXPECT_EQ(m_Battle->m_StyleOrder.m_StyleBonus, StyleBonus::Harmony);
  Obey(journey);
  EXPECT_EQ(m_Battle->m_StyleOrder.m_StyleBonus, StyleBonus::Rhythm);
  bool hasCutin = false;
  journey.WaitFor(
      "the finale",
      [&] {
        // The condition runs again and again during the wait, so a cut-in that comes and goes
        // before the finale is still noticed.
        hasCutin |= IsShown("FinaleCanvas/RawImage");
        return IsShown("Effect3D/FullFinale");
      },
      60);
  EXPECT_FALSE(hasCutin) << "it is switched off";
  EXPECT_EQ(m_Battle->m_BonusCount, 3) << "one in every turn";
  journey.Wait(2.2);
  journey.Shot("full-finale");
}

TEST_F(BattleLesson, TheLaterOnesEndAndHandTheTurnOver) {
  struct Case {
    int first, quest, lessons, end;
  };
  pilot::Journey journey("battle-lessons", Start("done"));
  GoHome(journey);
  // A case names the first step, the quest, the number of lessons and the step expected at the
  // end. The last one pairs the first lesson's step with another quest: no lesson may start, and
  // the step must stay.
  for (const Case& one : {Case{Steps::BATTLE_3_1, Tutorial::QUEST_3, 3, Steps::BATTLE_3_END},
                          {Steps::BATTLE_4, Tutorial::QUEST_4, 1, Steps::BATTLE_4_END},
                          {Steps::BATTLE_5, Tutorial::QUEST_5, 1, Steps::BATTLE_5_END},
                          {Steps::BATTLE_6_1, Tutorial::QUEST_6, 2, Steps::BATTLE_6_END},
                          {Steps::BATTLE_7, Tutorial::QUEST_7, 1, Steps::BATTLE_7_END},
                          {Steps::BATTLE_101_1, Tutorial::QUEST_101, 2, Steps::BATTLE_101_END},
                          {Steps::BATTLE_1_1, Tutorial::QUEST_2, 0, Steps::BATTLE_1_1}}) {
    UserData::Get()->config.battle_speed = 1;
    Begin(journey, one.first,
          {.quest = one.quest, .cards = one.quest == Tutorial::QUEST_3 ? FIRST_TWO : FIVE});
    for (int lesson = 1; lesson <= one.lessons; ++lesson) {
      Obey(journey);
      // A lesson can end with the turn still open, and the next one needs a new turn. After the
      // last lesson nothing is played, so that the open turn can be checked.
      if (lesson < one.lessons && m_Battle->m_StartTurn) PlayRecommended(journey);
    }
    if (one.quest != Tutorial::QUEST_3) WaitForHand(journey);
    EXPECT_EQ(UserData::Get()->m_TutorialStep, one.end);
    EXPECT_FALSE(IsShown("Navigation") || IsShown("FacialMessage"));
    // These battles are not played out, so the host does not get to release them. The stage is
    // cleared by hand before the next case opens another.
    SubScene::RemoveSubScene(m_Battle);
  }
}

}  // namespace
}  // namespace game
