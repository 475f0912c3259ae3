/*
 * Leads the player through the scripted visits to this window. Tutorial_SetDeck prepares the deck
 * for a lesson, and TutorialStep picks the guide that fits the stored step and the selected quest.
 * A guide is a chain of awaited messages and highlighted parts that ends in Tutorial_Next, which
 * advances the step and leaves a command in m_MainExec. MainStep awaits the guide before its loop
 * starts, so that command is the first one it carries out.
 */
#include "game/deck/FormationEdit.h"

#include "engine/render/Camera.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/FacialMessage.h"
#include "game/ui/UIOCommonButton.h"

namespace game {
namespace {

namespace At = Tutorial::Step;
namespace Say = Tutorial::FacialMessage;

constexpr int NEW_MEMBER = 2;  // the place that the player fills in the fourth lesson
constexpr float AROUND_MARK = 30, AROUND_BUTTON = 40;

bool IsLesson(int step, int quest_id) {
  return UserData::Get()->m_TutorialStep == step && UserData::Get()->m_SelectQuest == quest_id;
}

}  // namespace

void FormationEdit::Tutorial_SetDeck() {
  UserData& user = *UserData::Get();
  BattleDeck& deck = *user.GetBattleDeck();
  if (IsLesson(At::MAP_1_FORMATION, Tutorial::QUEST_1) || IsLesson(At::MAP_2_FORMATION, Tutorial::QUEST_2) ||
      IsLesson(At::MAP_3_FORMATION, Tutorial::QUEST_3)) {
    // Places 0 to 5 get the slots 2, 1, 0, 0, 0, -1: two own cards, three empty places and the
    // guest, whose slot is negative.
    for (int position = 0; const int slot : {2, 1, 0, 0, 0, -1})
      deck.m_CardSlot[position++].Reset(deck.m_DeckID(), slot, 0);
  } else if (IsLesson(At::MAP_4_FORMATION, Tutorial::QUEST_4)) {
    // Only this place is emptied and the rest of the deck stays, so that
    // Tutorial_NavigationQuest_1_4 can ask the player to fill it.
    deck.m_CardSlot[NEW_MEMBER].Reset(deck.m_DeckID(), 0, 0);
  } else if (IsLesson(At::MAP_11_FORMATION, Tutorial::QUEST_11)) {
    // Reads m_LimitMember and m_Conditions, so both must be set before this runs.
    user.SetRecommendConcertDeck(m_LimitMember, UserData::RecommendType::All, m_Conditions.attr,
                                 m_Conditions.boost, 0, 0);
  }
}

Step FormationEdit::TutorialStep() {
  UserData& user = *UserData::Get();
  const int step = user.m_TutorialStep;
  // Concerts are split off first: in a concert at another step no guide plays, even if the step
  // number matches a branch below.
  if (IsConcert()) {
    if (IsLesson(At::MAP_11_FORMATION, Tutorial::QUEST_11)) co_await Tutorial_NavigationQuest_1_11();
  } else if (step == At::MAP_1_FORMATION) {
    co_await Tutorial_NavigationQuest_1_1();
  } else if (step == At::MAP_2_FORMATION) {
    co_await Tutorial_NavigationQuest_1_2();
  } else if (step == At::MAP_3_FORMATION) {
    co_await Tutorial_NavigationQuest_Start();
  } else if (IsLesson(At::MAP_4_FORMATION, Tutorial::QUEST_4)) {
    co_await Tutorial_NavigationQuest_1_4();
  } else if (IsLesson(At::MAP_5_FORMATION, Tutorial::QUEST_5)) {
    co_await Tutorial_NavigationQuest_1_5();
  } else if (step >= At::MAP_101_FORMATION && step <= At::BATTLE_101_END &&
             user.m_SelectQuest == Tutorial::QUEST_101) {
    // A player who comes back from anywhere between this formation and the end of its battle is
    // put back to the formation step, so the lesson is played again from here.
    user.SetTutorial(At::MAP_101_FORMATION);
    co_await Tutorial_NavigationQuest_2_1();
  }
}

// The command must be set after MainStep has reset m_MainExec, or it would be lost. OK makes the
// loop go on as if the button had been tapped; NONE leaves the window to the player.
void FormationEdit::Tutorial_Next(MainExec exec) {
  UserData::Get()->TutorialNext();
  m_MainExec = exec;
}

// The seat that bears the mark.
Step FormationEdit::Tutorial_ShowSeat(int pattern_id, Ref<Node> mark) {
  return Tutorial_NavigationParts(pattern_id, m_UICamera, mark->Parent(),
                                  FrameFirst(AROUND_MARK, AROUND_MARK));
}

Step FormationEdit::Tutorial_ShowTotals(int pattern_id) {
  const Parts parts{m_Window->Need("NavigationArea"), m_Window->Need("TotalStatus"),
                    m_Window->Need("Title/TargetStatus")};
  return Tutorial_NavigationParts(pattern_id, m_UICamera, parts, FrameFirst(0, 0));
}

Step FormationEdit::Tutorial_NavigationQuest_1_1() {
  co_await Seconds(GUIDE_PAUSE);
  co_await FacialMessage::CreateAndWait(Say::FORMATION_1_1, 0, this);
  co_await Tutorial_ShowSeat(Say::FORMATION_1_2, m_Deck1.live.front().m_LeaderObj);
  co_await Tutorial_ShowSeat(Say::FORMATION_1_3, m_Deck1.live.back().m_GuestObj);

  Parts attributes{m_Window->Need("Title/Attr")};
  for (const LiveDeckSlot& slot : m_Deck1.live) {
    // Empty places, slot 0, have no attribute to point at; the guest place with -1 is kept.
    if (slot.m_CardSlot != 0) attributes.push_back(slot.m_AttrObj);
  }
  co_await Tutorial_NavigationParts(Say::FORMATION_1_4, m_UICamera, attributes, [this](const Parts& copies) {
    PointAtFirst()(copies);
    // Copy 0 is the mark in the title and has its pointer already, so the frames start at 1. With
    // the slots 2, 1, 0, 0, 0, -1 there are four copies, hence three frames.
    for (std::size_t i = 1; i < copies.size(); ++i)
      CreateNavigationNoticeArea(copies[i], AROUND_MARK, AROUND_MARK);
  });
  co_await Tutorial_ShowTotals(Say::FORMATION_1_5);
  co_await Tutorial_StartNavigationWith(Say::FORMATION_1_6, m_Window->Need("StartButton"));
  Tutorial_Next(MainExec::OK);
}

Step FormationEdit::Tutorial_NavigationQuest_1_2() {
  co_await Seconds(GUIDE_PAUSE);
  co_await Tutorial_ShowSeat(Say::QUEST_FORMATION_2, m_Deck1.live.front().m_LeaderObj);
  co_await Tutorial_NavigationQuest_Start();
}

Step FormationEdit::Tutorial_NavigationQuest_Start() {
  co_await Tutorial_StartNavigation(m_Window->Need("StartButton"), true);
  Tutorial_Next(MainExec::OK);
}

Step FormationEdit::Tutorial_NavigationQuest_1_4() {
  UserData& user = *UserData::Get();
  co_await Seconds(GUIDE_PAUSE);
  co_await FacialMessage::CreateAndWait(Say::FORMATION_4_1, 0, this);
  co_await Tutorial_NavigationParts(Say::FORMATION_4_2, m_UICamera, m_Window->Need("Title/Attr"),
                                    PointAtFirst());
  co_await FacialMessage::CreateAndWait(Say::FORMATION_4_3, 0, this);
  // The step moves on before the card change, so CardChangeStep already runs under the next one.
  // Tutorial_Next at the end advances it a second time.
  user.TutorialNext();

  // The player sees the copy in the navigation layer while the real seat stays in the deck;
  // Tutorial_WaitTap needs both.
  const Ref<Node> seat = m_Deck1.live[NEW_MEMBER].m_BaseObj, seatCopy = Clone(seat);
  CreateNavigation(m_UICamera, seatCopy, true);
  SetNavigationArrow(seatCopy->AnchoredPosition(), {0, 0, 0});
  co_await Tutorial_WaitTap(seat, seatCopy);
  co_await CardChangeStep(NEW_MEMBER);

  // Created without waiting, so that message and highlighted button are on screen together. Both
  // must therefore be released by hand below.
  const Ref<FacialMessage> guide = FacialMessage::Create(Say::FORMATION_4_4);
  const Ref<Node> recommend = CopyInPlace(m_Window->Need("Tools/RecommendButton"));
  CreateNavigation(m_UICamera, recommend, true, false);
  // Only the copy is disabled: tapping it must not open the recommendation during the message, and
  // the real button keeps its state.
  recommend->Get<UIOCommonButton>()->SetEnabled(false);
  CreateNavigationNoticeArea(recommend, AROUND_BUTTON, AROUND_BUTTON);
  co_await guide->WaitPushAll(this);
  ReleaseNavigation();
  guide->Release();

  // The coming step is registered and awaited before Tutorial_Next advances the player's own
  // counter.
  co_await SetTutorialStep(Tutorial::CHANNEL_MAIN, user.CheckTutorialNext());
  Tutorial_Next(MainExec::NONE);
}

Step FormationEdit::Tutorial_NavigationQuest_1_5() {
  co_await Seconds(GUIDE_PAUSE);
  co_await HowToPlayStep(Tutorial::HowTo::FORMATION_5);
  co_await SetTutorialStep(Tutorial::CHANNEL_MAIN, UserData::Get()->CheckTutorialNext());
  Tutorial_Next(MainExec::NONE);
}

Step FormationEdit::Tutorial_NavigationQuest_1_11() {
  co_await Seconds(GUIDE_PAUSE);
  co_await FacialMessage::CreateAndWait(Say::CONCERT_1, 0, this);
  Parts attributes{m_Window->Need("Title/Attr")}, stands;
  for (const ConcertDeckSlot& slot : m_Deck1.concert) {
    // Marks that are hidden, themselves or through a parent, are left out, while every stand is
    // collected whether it is filled or not.
    if (slot.m_AttrObj->ActiveInTree()) attributes.push_back(slot.m_AttrObj);
    stands.push_back(slot.m_Obj);
  }
  co_await Tutorial_NavigationParts(Say::CONCERT_2, m_UICamera, attributes);
  co_await Tutorial_ShowTotals(Say::CONCERT_3);
  co_await Tutorial_NavigationParts(Say::CONCERT_4, m_UICamera, stands, [this](const Parts& copies) {
    // One frame covers the whole row: it sits on the first stand and is stretched on one side by 4
    // * 216 + 24 = 888 for the four others and the margin. A change in stand width or number must
    // be made here too.
    constexpr float MARGIN = 24, REST_OF_THE_ROW = 4 * 216 + MARGIN;
    CreateNavigationNoticeArea(copies.front(), MARGIN, MARGIN, REST_OF_THE_ROW, MARGIN);
  });
  co_await HowToPlayStep(Tutorial::HowTo::CONCERT_START_1);
  co_await Seconds(SHORT_PAUSE);
  co_await Tutorial_StartNavigationWith(Say::CONCERT_5, m_Window->Need("OkButton"));
  Tutorial_Next(MainExec::OK);
}

Step FormationEdit::Tutorial_NavigationQuest_2_1() {
  co_await Seconds(GUIDE_PAUSE);
  co_await FacialMessage::CreateAndWait(Say::FORMATION_101_1, 0, this);
  co_await Tutorial_NavigationParts(Say::FORMATION_101_2, m_UICamera, m_Window->Need("Tools/DeckBonusButton"),
                                    FrameFirst(AROUND_BUTTON, AROUND_BUTTON));
  co_await HowToPlayStep(Tutorial::HowTo::FORMATION_101);
  Tutorial_Next(MainExec::NONE);
}

}  // namespace game
