/*
 * Plays the way from a quest's ticket through the deck editor to a battle, a concert or a skip,
 * and back again, against the sample server in the same process. The server's player is usually
 * prepared before GoHome; after that the client works from its own UserData, and a change on one
 * side does not reach the other by itself. Checks therefore often hold UserData against the copy
 * that OnServer takes. Faults, held back downloads and a virtual clock bring about the awkward
 * moments. The last suite follows the tutorial's guide through six lessons with one loop.
 */
#include "engine/net/Http.h"
#include "game/battle/Battle.h"
#include "game/master/StrTable.h"
#include "game/player/HaveCard.h"
#include "game/player/LocalSave.h"
#include "game/player/SupportUser.h"
#include "game/player/Tutorial.h"
#include "game/quest/data/MMainQuestPickup.h"
#include "game/ui/ImageControl.h"
#include "sample/server/rules/Chance.h"
#include "tests/journeys/NewDay.h"
#include "tests/journeys/quest/DetailVisit.h"

namespace game {
namespace {

using namespace DetailRoad;
using Result = QuestDetail::QuestResult;

// EXPRESS is the item whose count on the server must equal the client's skip tickets; the others
// are ids of nodes to open.
constexpr int HARBOUR = 8, CONCERT = 16, SCALES = 102, UPHILL = 201, EVENT_CONCERT = 200103, EXPRESS = 5001;
constexpr char GUESTS[] = "SupportUserList/UICanvas/SafeArea/Window/ScrollWindow/ScrollV/Scroll/Content";
constexpr char FIRST_CARD[] =
    "CardList1/Safe/window_011/ScrollV/ScrollV/Scroll/Content/Row/Node_card_3/card_000_dummy";

class QuestDetailJourney : public DetailVisit {
 protected:
  // The player owns everything and has reached rank S on this node.
  std::function<void()> StartWithRankS(int quest_id, std::function<void(sample::Player&)> more = {}) {
    // The function runs only when the journey starts, so it captures copies; references to the
    // parameters would be dead by then. The rich player is built first and more comes last, so a
    // test can override the rank as well. An empty more is skipped, as calling it would throw.
    return [=, this] {
      Start("rich")();
      WithPlayer([&](sample::Player& me) {
        me.quests[quest_id].rank = 4;
        me.quests[quest_id].stars = 1;
        if (more) more(me);
      });
    };
  }
  // A snapshot: it does not follow what happens later, so tests call this again after each step
  // that may change the server.
  sample::Player OnServer() {
    sample::Player copy;
    WithPlayer([&](sample::Player& me) { copy = me; });
    return copy;
  }
  static void Look(pilot::Journey& journey, const char* picture) {
    journey.Wait(0.8);
    journey.Shot(picture);
  }
  static void Dismiss(pilot::Journey& journey, const char* picture) {
    journey.WaitForPart(DIALOG_OK);
    Look(journey, picture);
    journey.Tap(DIALOG_OK);
    journey.Wait(0.7);
  }
  // The window's name serves twice, as the name of the picture and as the path to its OK button.
  static void ShowWindow(pilot::Journey& journey, const std::string& button, const std::string& window) {
    journey.Tap(Ticket(button));
    Look(journey, window.c_str());
    journey.Tap(window + "/Btn_OK");
    journey.Wait(0.5);
  }
  // Works from the open editor and ends there. The sixth seat is the guest's and opens the list of
  // guests, unlike seat 1, which opens the cards.
  static void ChooseGuest(pilot::Journey& journey, const std::string& name) {
    journey.Tap(Seat(6));
    journey.WaitForPart(GUESTS);
    Look(journey, "guests");
    journey.Tap(RowWith(GUESTS, name));
    journey.Wait(1.2);
  }
  static void ChangeFirstSeat(pilot::Journey& journey) {
    journey.Tap(Seat(1));
    TapWhenIn(journey, FIRST_CARD);
    journey.Wait(1.5);
  }
  // Counts decks from 0, while the server counts from 1: Team(1) is compared with decks.at(2).
  // Empty slots are left out, so a place in the result does not tell the seat.
  static std::vector<int> Team(int index) {
    std::vector<int> slots;
    for (const BattleDeck::One& one : UserData::Get()->GetBattleDeck(index)->m_CardSlot) {
      if (!one.IsEmpty()) slots.push_back(one.m_SlotID);
    }
    return slots;
  }

  // The strongest strangers stay in the list.
  sample::FixedChance m_Luck{[](int) { return 0; }};
};

TEST_F(QuestDetailJourney, LeadsOverGuestAndEditorToTheBattle) {
  pilot::Journey journey("detail-battle", StartWithRankS(HARBOUR));
  GoHome(journey);
  OpenDetail(journey, HARBOUR);
  journey.Shot("ticket");
  EXPECT_TRUE(IsShown(Ticket("Reward/Item1/Get")));
  EXPECT_EQ(scenes::FindAnywhere(Ticket("Mission/Rank1"))->Get<ImageControl>()->m_Index, 1);
  ShowWindow(journey, "Mission/InfoButton", "mission_detail");
  ShowWindow(journey, "Audience/InfoButton", "audience_detail");

  GoToEditor(journey);
  journey.Shot("editor");
  EXPECT_TRUE(TemporaryData::Get()->m_SelectSupportUser) << "somebody comes unasked";
  ChooseGuest(journey, "曬網的人");
  EXPECT_EQ(TemporaryData::Get()->m_SelectSupportUser->m_UserName, "曬網的人");
  journey.Tap(Editor("Tools/DeckBonusButton"));
  Look(journey, "deck-bonus");
  journey.Tap("Deck_bonus/Btn_Cancel");
  TapWhenIn(journey, Editor("Tools/ClosetButton"));
  TapWhenIn(journey, "Front/CharaChange_1/Member2/Change");
  journey.Wait(2);
  const std::string dress =
      RowWith("ChangeCostumeWindow/window_001/ScrollV_1/ScrollV/Scroll/Content", "燈塔禮服");
  EXPECT_TRUE(IsShown(dress + "/Button/icon_001_new"));
  journey.Tap(dress);
  journey.Wait(2);
  journey.Tap("ChangeCostumeWindow/window_001/Btn_OK");
  journey.Wait(1);
  Look(journey, "costumes");
  journey.Tap(Editor("CardEditButton"));

  // The second deck is empty and cannot start until it is filled.
  journey.Drag(Seat(3), {-200, 0});
  journey.Wait(1);
  // Each of the two drags goes one deck on and ArrowL goes one back, which leaves the second deck:
  // index 1 here, number 2 on the server.
  journey.Drag(Editor("ArrowR"), {-200, 0});
  journey.Wait(1);
  journey.Tap(Editor("ArrowL"));
  Look(journey, "empty-deck");
  journey.Tap(Editor("StartButton"));
  Dismiss(journey, "too-few");
  // The recommendation fills the seats and also replaces the guest who was chosen by hand, as the
  // check of the name below shows.
  journey.Tap(Editor("Tools/RecommendButton"));
  Look(journey, "recommend");
  journey.Tap("DialogCanvas/Recommend/Btn_OK");
  Look(journey, "recommended");
  EXPECT_NE(TemporaryData::Get()->m_SelectSupportUser->m_UserName, "曬網的人") << "there are stronger guests";
  // Read while the editor is still open, to be compared with the strength of the cards in the
  // battle.
  const int promised = std::stoi(TextOf(Editor("TotalStatus/TotalText")));

  // Disturbs the request that starts the battle. The battle must begin all the same, and the
  // server must have noted the very key that the client holds.
  m_World.Fail(sample::Fault::CUT, "prot=20801");
  Depart(journey, Editor("StartButton"));
  const sample::Player me = OnServer();
  EXPECT_EQ(me.performance.quest, HARBOUR);
  EXPECT_EQ(me.performance.key, TemporaryData::Get()->m_QuestStartKey);
  EXPECT_EQ(me.battle_deck, 2);
  EXPECT_EQ(me.decks.at(2).cards, Team(1));
  EXPECT_EQ(me.decks.at(1).avatars.at(1), 1002) << "the costume";
  journey.WaitForPart("CommandOrder/StartButton", 60);
  Look(journey, "battle");
  // Adds up the cards as the battle has built them, so the total promised in the editor is checked
  // against what really plays.
  int strength = 0;
  for (const auto& card : scenes::FindAnywhere("Battle")->Get<Battle>()->m_Cards) strength += card->m_Total();
  EXPECT_NEAR(strength, promised, 5) << "each card rounds its own";
  const UserData& user = *UserData::Get();
  EXPECT_EQ(std::pair(user.m_LastStage, user.m_LastArea), std::pair(1, HARBOUR))
      << "where the map opens next";
}

TEST_F(QuestDetailJourney, BringsTheCriticAlong) {
  pilot::Journey journey("detail-critic", Start("rich"));
  GoHome(journey);
  OpenDetail(journey, SCALES);
  StartBattle(journey);
  journey.WaitForPart("All/Balloon/Balloon", 60);
}

// A concert goes the other way round from a battle: the editor comes first and its OkButton leads
// to the ticket. Cancel on the ticket returns to the editor, and only Cancel there ends the visit.
TEST_F(QuestDetailJourney, AsksForTheDeckFirstBeforeAConcert) {
  pilot::Journey journey("detail-concert", Start("rich"));
  GoHome(journey);
  UserData::Get()->GetConcertDeck()->m_Slots.back().m_SlotID = 1;  // who will have no seat in this hall
  OpenDetail(journey, CONCERT);
  journey.Shot("editor");
  // Kept to show that the ticket's total follows the recommendation made in between.
  const std::string total = TextOf(Editor("TotalStatus/TotalText"));
  journey.Tap(Editor("ArrowR"));  // to an ensemble without members
  TapWhenIn(journey, Editor("OkButton"));
  Dismiss(journey, "too-few");
  // Gives the empty ensemble its first member, then ArrowL returns to the one that is used from
  // here on.
  journey.Tap("Front/Deck1/ConcertDeck/1");
  TapWhenIn(journey, FIRST_CARD);
  journey.Wait(1.5);
  EXPECT_GT(UserData::Get()->GetConcertDeck()->m_Slots[0].m_SlotID, 0);
  journey.Tap(Editor("ArrowL"));
  journey.Wait(1);
  journey.Tap(Editor("Tools/RecommendButton"));
  TapWhenIn(journey, "DialogCanvas/Recommend/Btn_OK");
  TapWhenIn(journey, Editor("OkButton"));
  Look(journey, "ticket");
  EXPECT_NE(TextOf(Ticket("Title/TargetStatus/TotalText")), total);
  ShowWindow(journey, "Prediction/InfoButton", "Consert_expectation");

  // What the first editor changed is saved by the second, which has changed nothing itself.
  const std::vector<int> before = OnServer().decks.at(51).cards;
  // The ensemble in before was read while the ticket was open, when the server did not yet know of
  // the recommendation. It is told on the way out, so the two must differ afterwards.
  journey.Tap(Ticket("CancelButton"));
  TapWhenIn(journey, Editor("CancelButton"));
  EXPECT_EQ(WaitForEnd(journey).result, Result::CANCEL);
  EXPECT_EQ(m_Closings, 1);
  EXPECT_NE(OnServer().decks.at(51).cards, before);
  // The member put into the last slot at the start has outlived the recommendation, although the
  // hall has no seat for that slot.
  EXPECT_EQ(OnServer().decks.at(51).cards.back(), 1);

  // She stays in the ensemble while nobody has set out.
  OpenDetail(journey, CONCERT);
  TapWhenIn(journey, Editor("OkButton"));
  TapWhenIn(journey, Ticket("CancelButton"));
  TapWhenIn(journey, Editor("CancelButton"));
  WaitForEnd(journey);
  EXPECT_EQ(UserData::Get()->GetConcertDeck()->m_Slots.back().m_SlotID, 1);

  OpenDetail(journey, CONCERT);
  StartConcert(journey);
  EXPECT_EQ(OnServer().performance.quest, CONCERT);
  // The full price of the node is expected here, unlike the battle at HARBOUR, which costs half
  // while the campaign lasts.
  EXPECT_EQ(OnServer().performance.lp, Nodes().Get(CONCERT)->stamina);  // no campaign lowers it
}

// While the concert plays, the client's deck holds the five on the stage and zeros for the other
// ten. The server keeps the whole ensemble throughout, and the client must have it back when the
// visit ends.
TEST_F(QuestDetailJourney, WhoHasNoSeatInTheHallStaysInTheEnsemble) {
  constexpr int SEATS = 5;
  pilot::Journey journey("detail-whole-ensemble", Start("rich"));
  std::vector<int> ensemble;
  // Filled before GoHome, so that the client loads this ensemble at login. It takes as many of the
  // player's cards as there are slots.
  WithPlayer([&](sample::Player& me) {
    for (const auto& [slot, card] : me.cards) {
      if (ensemble.size() < ConcertDeck::SLOT_MAX) ensemble.push_back(slot);
    }
    me.decks[51].cards = ensemble;
  });
  GoHome(journey);
  OpenDetail(journey, CONCERT);
  TapWhenIn(journey, Editor("OkButton"));
  journey.Wait(0.5);
  Depart(journey, Ticket("StartButton"));
  // The scene alone is not enough; the fade must be over too, since the test goes on to tap the
  // skip button.
  journey.WaitFor("the stage", [] { return IsShown("Concert") && !Root::Get()->IsFade(); });
  // The seats go to the first members in their order, so the performance holds exactly the first
  // five of the ensemble.
  EXPECT_EQ(OnServer().performance.cards, std::vector(ensemble.begin(), ensemble.begin() + SEATS));
  EXPECT_EQ(OnServer().decks.at(51).cards, ensemble) << "who closes the game now has them all";
  EXPECT_EQ(std::ranges::count(UserData::Get()->GetConcertDeck()->m_CardSlot(), 0), 10) << "on the stage";

  journey.Tap("Concert/FrontCanvas/SafeArea/BottomRight/SkipButton");
  journey.WaitForPart("ConcertResult/UICanvas/Page1/NextButton");
  // Leaves the pages of the result with Back until the visit reports its outcome. The limit of 20
  // keeps a page that will not close from holding the test here for good.
  for (int tries = 0; tries < 20 && !m_Outcome; ++tries) {
    journey.Wait(1);
    journey.Back();
  }
  WaitForEnd(journey);
  EXPECT_EQ(UserData::Get()->GetConcertDeck()->m_CardSlot(), ensemble);
  EXPECT_EQ(OnServer().decks.at(51).cards, ensemble);
}

TEST_F(QuestDetailJourney, CountsThePlaysOfAnEventsConcert) {
  const auto plenty = [](sample::Player& me) { me.items[11011].count = 20; };
  pilot::Journey journey("detail-event-concert", StartWithRankS(EVENT_CONCERT, plenty));
  GoHome(journey);
  OpenDetail(journey, EVENT_CONCERT);
  journey.Tap(Editor("Tools/RecommendButton"));
  TapWhenIn(journey, "DialogCanvas/RecommendEvent/Btn_OK");
  Look(journey, "editor");
  journey.Tap(Editor("OkButton"));
  journey.Wait(0.5);
  // The count starts at 1, so Minus is refused at once and the number has to stay.
  TapWhenIn(journey, Ticket("EventCost/Ticket/MinusButton"));
  Dismiss(journey, "one-at-least");
  EXPECT_EQ(TextOf(Ticket("EventCost/Ticket/Plate/UseCountText")), "1");
  TapWhenIn(journey, Ticket("EventCost/Ticket/MaxButton"));
  Look(journey, "ticket");
  // Max has already used what the tickets allow, so one more is refused.
  journey.Tap(Ticket("EventCost/Ticket/PlusButton"));
  Dismiss(journey, "too-few-tickets");
  // Read before setting out, because the start may already take the tickets away.
  const int tickets = UserData::Get()->HaveItemNum(11011);
  Depart(journey, Ticket("StartButton"));
  // The division rounds down, as a remainder does not pay for another play: at a price of 3, 20
  // tickets would give 6 plays.
  EXPECT_EQ(OnServer().performance.times, tickets / Nodes().Get(EVENT_CONCERT)->use_event_ticket);
}

TEST_F(QuestDetailJourney, SkipsSeveralRunsAndAsksTheGuest) {
  pilot::Journey journey("detail-skip", StartWithRankS(UPHILL, [](sample::Player& me) {
                           me.missions.erase(20000001);  // which asks for a run a day
                           // So close to the next rank that the three runs reach it; the dialog
                           // for the new rank is expected further down.
                           me.rank = 5;
                           me.exp = 59;
                         }));
  GoHome(journey);
  const UserData& user = *UserData::Get();
  // Both are read before the skip, to show afterwards that tickets have gone and that a mission
  // has been fulfilled.
  const int tickets = user.GetSkipTicketNum(), rewards = user.missionCount;
  OpenDetail(journey, UPHILL);
  // The count starts at 0, so three taps make 3. It has to survive the way into the editor and
  // back, which is checked before the skip.
  for (int run = 0; run < 3; ++run) TapWhenIn(journey, Ticket("Skip/Ticket/PlusButton"));
  GoToEditor(journey);
  journey.Tap(Editor("CancelButton"));
  Look(journey, "back");
  journey.Wait(0.5);
  EXPECT_EQ(TextOf(Ticket("Skip/Ticket/Plate/UseCountText")), "3");
  GoToEditor(journey);
  ChooseGuest(journey, "曬網的人");
  journey.Tap(Editor("StartButton"));
  Look(journey, "question");

  // Makes the client send the skip again. A server that took both requests would count 6 runs at
  // the end, not 3.
  m_World.Fail(sample::Fault::CUT, "prot=20805");
  journey.Tap("skipticket/Btn_OK");
  journey.WaitForPart("QuestSkip/UICanvas/Fore");
  Look(journey, "runs");
  // From here the windows come one after another: the new rank, the request to the guest, its
  // confirmation, the campaign's link and finally the total with the encore button. Each must be
  // closed before the next can appear.
  journey.Tap("QuestSkip/UICanvas/Fore");
  TapWhenIn(journey, "RankUP_Dialog/Btn_OK");
  journey.WaitForPart("FriendApplicationDialog");
  Look(journey, "friend");
  journey.Tap("FriendApplicationDialog/Btn_OK");
  journey.WaitForPart("QuestAfterFriendOrder/UICanvas/Result");
  Look(journey, "asked");
  journey.Tap("QuestAfterFriendOrder/UICanvas/Result/Btn_OK");
  AgreeUntil(journey, "CampaignLinkDialog/UICanvas/Window");
  // Ticks the box that keeps this link from being shown again; whether that was saved is checked
  // after the end.
  journey.Tap("IsNextDisplay");
  Look(journey, "link");
  journey.Tap("CampaignLinkDialog/UICanvas/Window/Btn_Link");
  Look(journey, "total");
  journey.Tap("QuestSkip/UICanvas/Window/Btn_Encore");

  const Outcome outcome = WaitForEnd(journey);
  // Encore ends the visit with RETRY and without a closing, whereas the cancel in the concert test
  // counts one.
  EXPECT_EQ(outcome.result, Result::RETRY);
  EXPECT_EQ(outcome.editor, FormationEdit::Result::SKIP);
  EXPECT_EQ(m_Closings, 0);
  EXPECT_EQ(m_Addresses, std::vector{m_World.Address() + "web/official"});
  // Wipes the client's memory and reads the file again, so the check can only pass if the choice
  // was really written.
  UserData::Get()->campaignlink_info = {};
  LocalSave::LoadCampaignLinkSkipInfo();
  EXPECT_TRUE(user.campaignlink_info.IsSkip(1)) << "after a restart too";
  const sample::Player me = OnServer();
  EXPECT_EQ(me.quests.at(UPHILL).plays.ever, 3);  // although the request came twice
  // The client works out its own tickets, money and stars after a skip. They have to agree with
  // the server's.
  EXPECT_EQ(me.items.at(EXPRESS).count, user.GetSkipTicketNum());
  EXPECT_LT(user.GetSkipTicketNum(), tickets);
  EXPECT_EQ(me.money, user.money);
  EXPECT_GT(user.missionCount, rewards) << "a mission asks for it";
  EXPECT_EQ(me.quests.at(UPHILL).stars, user.GetClearMapMission(UPHILL));
  EXPECT_EQ(me.friends.ties.at(13).state, sample::Friendship::ASKED);
}

TEST_F(QuestDetailJourney, ASkipUsesUpTheFreeRunOfTheDay) {
  // The rank is kept under 1101, while the detail that is opened and the free run of the day
  // belong to 1151.
  constexpr int LANE = 1101, PICKED_LANE = 1151;
  pilot::Journey journey("detail-skip-free", StartWithRankS(LANE));
  GoHome(journey);
  OpenDetail(journey, PICKED_LANE);
  Skip(journey);
  journey.WaitForPart("QuestSkip");
  EXPECT_TRUE(UserData::Get()->IsPlayedPickupToday(PICKED_LANE));
}

TEST_F(QuestDetailJourney, TellsOfADayThatIsOverBeforeASkip) {
  constexpr int LANE = 1101, PICKED_LANE = 1151;
  pilot::Journey journey("detail-skip-late", StartWithRankS(LANE));
  GoHome(journey);
  OpenDetail(journey, PICKED_LANE);
  TapWhenIn(journey, Ticket("Skip/Ticket/PlusButton"));
  GoToEditor(journey);
  journey.Tap(Editor("StartButton"));
  // Empties the list of every day, so the result does not depend on the date. Only the server
  // knows of it: the client has the detail open and still offers the skip, which the server then
  // refuses.
  m_World.WithWorld([](sample::World& world) {
    for (const auto& [id, day] : world.AllTables().pickups->GetAll()) day->stage_ids.clear();
  });
  TapWhenIn(journey, "skipticket/Btn_OK");
  journey.WaitForPart(DIALOG);
  Look(journey, "over");
  EXPECT_EQ(scenes::FindAnywhere(DIALOG)->Need<Label>("basewin/thissentence")->Text(),
            "內容已經更新，\n請重新確認。");
}

TEST_F(QuestDetailJourney, TheDaysRunsBeginAnewAtFiveWhileItIsOpen) {
  constexpr int ARCADE = 1102, PICKED_ARCADE = 1152;
  // The three plays carry the time at which the journey starts, so they belong to the same day and
  // use it up.
  pilot::Journey journey(
      "detail-new-day",
      StartWithRankS(ARCADE, [=](sample::Player& me) { me.quests[PICKED_ARCADE].plays.Add(3, BEFORE_FIVE); }),
      BEFORE_FIVE);
  GoHome(journey);
  OpenDetail(journey, PICKED_ARCADE);
  TapWhenIn(journey, Ticket("NextButton"));
  Dismiss(journey, "played-out");
  // Nothing is opened anew after the change of day. The ticket on the screen must accept the tap
  // on Plus by itself.
  clock::AdvanceVirtual(TEN_MINUTES);
  journey.Tap(Ticket("Skip/Ticket/PlusButton"));
  Look(journey, "open");
  GoToEditor(journey);
  EXPECT_EQ(TemporaryData::Get()->m_UseSkipTicket, 1);
}

// Leaving by Cancel must bring back the cards, the lent costumes and the active deck as they were
// when the editor opened; leaving by StartButton saves what has been changed. Three visits follow,
// the first cancelled and the others confirmed.
TEST_F(QuestDetailJourney, KeepsOrDropsWhatTheHubsEditorChanges) {
  pilot::Journey journey("detail-decks", Start("rich"));
  GoHome(journey);
  const std::vector<int> first = Team(0);
  // Counts places from 0 and looks the deck up on each call, so it also sees a deck that the
  // editor has restored.
  const auto seat = [](int place) { return &UserData::Get()->GetBattleDeck(0)->m_CardSlot[place]; };
  // Dresses the member in another costume than the one worn: if the first in the list is worn it
  // takes the last, otherwise the first. The character needs two costumes at least, or the lent
  // one would be the one worn already. It changes the client only.
  const auto lend = [&](int place) {
    auto& costumes = UserData::Get()->m_NonplayerAvatar[seat(place)->GetCharaID()];
    UserData::NonPlayerAvatar& other =
        costumes.front().m_AvatarID == seat(place)->GetAvatarId() ? costumes.back() : costumes.front();
    other.SetTemp(true);
    seat(place)->SetAvatarId(other.m_AvatarID);
    return other.m_AvatarID;
  };
  const int favourite = lend(3);
  // Set before the editor opens and cleared while it is open. Cancel restores the deck, but it
  // must not bring this flag back with it.
  UserData::Get()->SetAvatarForceCancelFlagInDeck(1, 1, true);
  OpenEditor(journey);
  UserData::Get()->ResetAvatarForceCancelFlags();  // as at a campaign's end
  journey.Shot("editor");
  EXPECT_TRUE(IsShown(Seat(1) + "/Face/Status"));
  ChangeFirstSeat(journey);
  // Without a real change here, the checks after Cancel would pass for nothing, so the test stops
  // at once.
  ASSERT_NE(Team(0), first);
  // Taken before the next costume is lent, as this is the one that Cancel has to put back.
  const int worn = seat(1)->GetAvatarId();
  ASSERT_NE(lend(1), worn);
  // Whoever buys a lent costume tells the server of the deck as it is.
  Root::Get()->StartRoutine(UserData::Get()->AddAvatarWithConnectCheck(favourite));
  // Moves to another deck before cancelling, so that the return of the active index to 0 is tested
  // as well.
  journey.Tap(Editor("Carousel/4"));
  TapWhenIn(journey, Editor("CancelButton"));
  journey.Wait(1);
  EXPECT_EQ(Team(0), first);
  EXPECT_EQ(seat(1)->GetAvatarId(), worn) << "a lent costume goes, too";
  EXPECT_EQ(seat(3)->GetAvatarId(), favourite) << "worn before, and hers now";
  EXPECT_FALSE(UserData::Get()->GetIsAvatarForceCanceled(1, 1)) << "the next campaign dresses all";
  EXPECT_EQ(UserData::Get()->m_BattleDecks->m_ActiveIndex, 0);
  EXPECT_EQ(m_World.RequestCount("prot=20005"), 1) << "for the bought one";
  OpenEditor(journey);
  // Nothing was changed in this visit, yet it has to save. The purchase told the server of the
  // edited team and Cancel sent nothing, so without this the server would keep a team that the
  // player has given up.
  TapWhenIn(journey, Editor("StartButton"));
  journey.Wait(1);
  EXPECT_EQ(OnServer().decks.at(1).cards, first) << "it plays with the team that she sees";

  OpenEditor(journey);
  ChangeFirstSeat(journey);
  // Goes from the first deck round to the last: index 0 becomes the server's deck 10. The change
  // in the first deck must be saved although another one is active now.
  journey.Tap(Editor("ArrowL"));
  TapWhenIn(journey, Editor("StartButton"));
  journey.Wait(1);
  EXPECT_NE(Team(0), first);
  EXPECT_EQ(OnServer().decks.at(1).cards, Team(0));
  EXPECT_EQ(OnServer().battle_deck, 10);
}

TEST_F(QuestDetailJourney, KeepsTheDeckThatWasLeftThroughTheCloset) {
  pilot::Journey journey("detail-closet", Start("rich"));
  GoHome(journey);
  OpenDetail(journey, HARBOUR);
  GoToEditor(journey);
  const std::vector<int> first = Team(0);
  ChangeFirstSeat(journey);
  ASSERT_NE(Team(0), first);
  journey.Tap(Editor("Tools/ClosetButton"));
  TapWhenIn(journey, "Front/CharaChange_1/Heroine/Change");
  TapWhenIn(journey, "ClosetWindow/window_001/Btn_Trade");
  journey.WaitForPart("TradeShop");
  Look(journey, "counter");
  // Leaves for the menu from the shop, with neither Cancel nor StartButton pressed in the editor.
  // The changed team has to reach the server on this way out too.
  journey.Tap("BottomMiddle/MenuButton");
  WaitForEnd(journey);
  EXPECT_EQ(OnServer().decks.at(1).cards, Team(0));
}

TEST_F(QuestDetailJourney, CanBeCancelledWhileItsMusicIsOnTheWay) {
  pilot::Journey journey("detail-download", Start("rich"));
  GoHome(journey);
  OpenDetail(journey, HARBOUR);
  GoToEditor(journey);
  UserData::Get()->config.enable_harmony_make = true;
  // Slows the download, so that there is time to press Cancel while it runs.
  http::HoldBack("HMS", 5);
  journey.Tap(Editor("StartButton"));
  TapWhenIn(journey, DIALOG_OK);
  Look(journey, "download");
  journey.Tap(Editor("CancelButton"));
  // Waits longer than the 5 for which the files are held back. The download may end now, but the
  // ticket must still be there and no battle may have begun.
  journey.Wait(8);
  TapWhenIn(journey, Ticket("CancelButton"));
  EXPECT_EQ(WaitForEnd(journey).result, Result::CANCEL);

  OpenDetail(journey, SCALES);
  GoToEditor(journey);
  const int deck = UserData::Get()->m_BattleDecks->m_ActiveIndex;
  journey.Tap(Editor("StartButton"));
  TapWhenIn(journey, DIALOG_OK);
  journey.Wait(1);
  // Cancel and then ArrowR during one download: the later tap replaces the earlier one, so the
  // editor stays open and shows the next deck.
  for (const char* button : {"CancelButton", "ArrowR"}) journey.Tap(Editor(button));
  journey.Wait(8);
  EXPECT_EQ(UserData::Get()->m_BattleDecks->m_ActiveIndex, deck + 1) << "the last tap counts";
  for (const std::string& cancel : {Editor("CancelButton"), Ticket("CancelButton")})
    TapWhenIn(journey, cancel);
  EXPECT_EQ(WaitForEnd(journey).result, Result::CANCEL);

  OpenDetail(journey, CONCERT);
  TapWhenIn(journey, Editor("OkButton"));
  http::HoldBack("concert", 5);
  TapWhenIn(journey, Ticket("StartButton"));
  TapWhenIn(journey, DIALOG_OK);
  journey.Wait(1);
  // In a concert the download starts from the ticket, so Cancel leads back to the editor and not
  // out of the visit.
  journey.Tap(Ticket("CancelButton"));
  journey.Wait(8);
  // Ends the delay before the last part, which loads everything again from an empty cache.
  http::StopHoldingBack();
  TapWhenIn(journey, Editor("CancelButton"));
  EXPECT_EQ(WaitForEnd(journey).result, Result::CANCEL);

  // No concert begins with half of its music.
  assets::ClearCache();
  OpenDetail(journey, CONCERT);
  TapWhenIn(journey, Editor("OkButton"));
  TapWhenIn(journey, Ticket("StartButton"));
  journey.WaitForPart(DIALOG_OK);
  // Set only when the question about the download is already showing. With its bundles cut, the
  // download cannot finish, and agreeing to each dialog leads back to the start screen.
  m_World.Fail(sample::Fault::CUT, ".bundle", 1'000'000);
  TapWhenIn(journey, DIALOG_OK);
  AgreeUntil(journey, "Safe/Start");
  // Counts over the whole test, so none of the cancelled attempts has sent a start either.
  EXPECT_EQ(m_World.RequestCount("prot=20801"), 0);
}

TEST_F(QuestDetailJourney, AsksWhichEventTheHubsDeckIsFor) {
  pilot::Journey journey("detail-event-choice", Start("rich"));
  GoHome(journey);
  const std::vector<int> before = Team(0);
  OpenEditor(journey);
  journey.Tap(Editor("Tools/RecommendButton"));
  TapWhenIn(journey, "RecommendEvent/Bonus");
  journey.Tap("RecommendEvent/Btn_OK");
  // Cancel in the choice of events returns to the recommendation. Neither the deck nor the saved
  // setting may change before an event has been picked, which is checked with the choice open for
  // the second time.
  TapWhenIn(journey, "SelectEventDialog/window_001/Btn_Cancel");
  TapWhenIn(journey, "RecommendEvent/Btn_OK");
  Look(journey, "events");
  EXPECT_EQ(Team(0), before);
  EXPECT_FALSE(UserData::Get()->config.deck_recommend_event);
  journey.Tap("SelectEventDialog/window_001/EventBanner_2/logo");
  journey.Wait(1.5);
  EXPECT_NE(Team(0), before);
  const std::string bonus = Seat(2) + "/Face/Bonus/SpecialAttack/Value/Text1";
  EXPECT_EQ(TextOf(bonus), "25%") << "that event's card, which has bloomed once";
  // Replaces the setting in memory with the one from the file, so the next line proves that it was
  // saved.
  LocalSave::LoadConfig();  // as the next start does
  EXPECT_TRUE(UserData::Get()->config.deck_recommend_event);
  TapWhenIn(journey, Editor("StartButton"));
  journey.Wait(1);
  OpenEditor(journey);
  EXPECT_EQ(TextOf(bonus), "25%");
  // Read from the seat before its list of cards opens. The list must then show the same gain and
  // the same event bonus in its rows.
  const std::string gain = TextOf(Seat(5) + "/Face/Status/Rhythm/Plus");  // by a campaign
  journey.Tap(Seat(5));
  journey.WaitForPart("CardList/NewUICanvas");
  Look(journey, "cards");
  const char* const cards = "CardList1/Safe/window_011/ScrollV/ScrollV/Scroll/Content";
  for (const std::string& shown : {gain, std::string("25%")})
    EXPECT_TRUE(IsShown(RowWith(cards, shown))) << shown;
}

TEST_F(QuestDetailJourney, TellsWhyItCannotStart) {
  // Two obstacles at once: no LP at all, and three plays that use up the day at SCALES.
  const auto tired = [](sample::Player& me) {
    me.lp = 0;
    me.quests[SCALES].plays.Add(3, pilot::Journey::START);
  };
  pilot::Journey journey("detail-refusals", StartWithRankS(HARBOUR, tired));
  GoHome(journey);
  OpenDetail(journey, SCALES);
  journey.Shot("locked-counter");
  // The limit of the day is checked before the LP: the player has none, yet the notice appears and
  // not the recovery window.
  journey.Tap(Ticket("NextButton"));
  Dismiss(journey, "day-limit");
  journey.Tap(Ticket("CancelButton"));
  EXPECT_EQ(WaitForEnd(journey).result, Result::CANCEL);

  OpenDetail(journey, HARBOUR);
  // The ticket shows what would be left after the fare. With 0 LP that is below zero, hence the
  // minus.
  EXPECT_TRUE(TextOf(Ticket("Cost/txt_Num_2")).starts_with("-"));
  journey.Tap(Ticket("NextButton"));
  journey.WaitForPart("LPRecoveryWindow");
  Look(journey, "recovery");
  journey.Tap("Btn_Cancel/button_038_normal");
  TapWhenIn(journey, Ticket("CancelButton"));
  WaitForEnd(journey);

  OpenDetail(journey, CONCERT);
  TapWhenIn(journey, Editor("OkButton"));
  TapWhenIn(journey, Ticket("StartButton"));
  journey.WaitForPart("LPRecoveryWindow");
  journey.Wait(0.7);
  journey.Tap("Btn_Cancel/button_038_normal");
  // Enough LP on the client to get past the recovery window, so that the next refusal can only be
  // about the ensemble.
  UserData::Get()->stamina = 50;
  // Starts at 1 and so leaves a single member in slot 0: not empty, but far too weak for the
  // concert.
  for (std::size_t seat = 1; seat < ConcertDeck::SLOT_MAX; ++seat)
    UserData::Get()->GetConcertDeck()->m_Slots[seat].m_SlotID = 0;
  TapWhenIn(journey, Ticket("StartButton"));
  journey.WaitForPart(DIALOG);
  Look(journey, "too-weak");
  EXPECT_TRUE(TextOf(std::string(DIALOG) + "/basewin/thissentence")
                  .starts_with(STR_TABLE::QUEST_CONCERT_NO_CLEAR_1()));
  // Each refusal above came before the request to start, so the server has not heard of any
  // attempt.
  EXPECT_EQ(m_World.RequestCount("prot=20801"), 0);
}

TEST_F(QuestDetailJourney, EndsWhenTheFareChanges) {
  pilot::Journey journey("detail-campaign-end", Start("rich"));
  GoHome(journey);
  UserData& user = *UserData::Get();
  OpenDetail(journey, HARBOUR);
  // The campaign halves the fare, and the division rounds down: a fare of 15 would cost 7, and 100
  // LP would show 93.
  EXPECT_EQ(TextOf(Ticket("Cost/txt_Num_2")),
            Format("{0}", user.stamina - Nodes().Get(HARBOUR)->stamina / 2));
  // Lets the client's campaign end two seconds from now, while the ticket with the halved fare is
  // still open. The visit must tell the player and end rather than start at a price that is no
  // longer shown.
  user.generalCampaignLists.at(0).enddt = static_cast<int>(clock::UnixSeconds()) + 2;
  Dismiss(journey, "over");
  EXPECT_EQ(WaitForEnd(journey).result, Result::EVENT_END);
  EXPECT_EQ(m_World.RequestCount("prot=20801"), 0);
}

TEST_F(QuestDetailJourney, TurnsThePagesOfManyDrops) {
  constexpr int EIGHT_DROPS = 228;
  pilot::Journey journey("detail-drops", Start("rich"));
  GoHome(journey);
  OpenDetail(journey, EIGHT_DROPS);
  const auto alphaOf = [](const char* part) {
    return scenes::FindAnywhere(Ticket("Drop/") + part)->Get<Graphic>()->Alpha();
  };
  EXPECT_EQ(alphaOf("Item3/Frame"), 1);
  // Both begin at full and can only fall, so they keep the lowest value seen on the way to the
  // second page.
  float dimmestFrame = 1, dimmestIcon = 1;
  // The condition also does the measuring, as it is asked again and again while the page turns.
  // The second page is there when the third place is empty and the second shows its picture.
  journey.WaitFor("the second page", [&] {
    dimmestFrame = std::min(dimmestFrame, alphaOf("Item2/Frame"));
    dimmestIcon = std::min(dimmestIcon, alphaOf("Item2/Icon"));
    return alphaOf("Item3/Frame") == 0 && alphaOf("Item2/Icon") == 1;
  });
  // The second place is filled on both pages, so its frame must stand still while only the picture
  // fades out and in. The 0 shows that the picture was exchanged unseen.
  EXPECT_EQ(dimmestFrame, 1);
  EXPECT_EQ(dimmestIcon, 0);
  journey.Shot("second-page");
  journey.WaitFor("the first page",
                  [&] { return alphaOf("Item3/Frame") == 1 && alphaOf("Item3/Icon") == 1; });
}

// The detail of quest is opened at step, and the lesson is over when the guide has reached
// stepAfter. The name also becomes part of the journey's and the test's name.
struct Lesson {
  const char* name;
  int step, quest, stepAfter;
};

// The fixture is a test class already, so only the interface for the parameter is added.
class DetailGuideJourney : public DetailVisit, public testing::WithParamInterface<Lesson> {};

// The player taps whatever the guide offers.
TEST_P(DetailGuideJourney, LeadsOn) {
  const Lesson& lesson = GetParam();
  pilot::Journey journey(Format("detail-guide-{0}", lesson.name), Start("rich"));
  GoHome(journey);
  UserData& user = *UserData::Get();
  // The client has logged in by now, so the step has to be set on both sides, here and on the
  // server.
  user.m_TutorialStep = lesson.step;
  WithPlayer([&](sample::Player& me) { me.guides[Tutorial::CHANNEL_MAIN] = lesson.step; });
  OpenDetail(journey, lesson.quest);
  // Becomes true at the one early tap beside the list. The exchange comes last in its condition,
  // so it is reached only while the list is visible and its light is not, and the tap is not used
  // up before that.
  bool hasSlipped = false;
  // Each turn makes one tap at most. After 60 turns without reaching the step, the loop gives up
  // and the check below fails.
  for (int tries = 0; tries < 60 && user.m_TutorialStep != lesson.stepAfter; ++tries) {
    // The guide shows a copy of the button that it offers. It counts only with exactly one child
    // that is an enabled button and with the arrow showing; until then the guide is still on its
    // way.
    const Ref<Node> lit = scenes::FindAnywhere("Navigation/Canvas/Copy");
    const Ref<UIOCommonButton> button =
        lit && lit->ChildCount() == 1 ? lit->Child(0)->Get<UIOCommonButton>() : nullptr;
    const bool isPointedAt = button && button->Enabled() && IsShown("Navigation/Canvas/Arrow");
    journey.Shot("step");
    // The order matters: the guide's button comes first, then an open question, a message and the
    // lit card. NextButton is the last resort and only outside the editor. If nothing fits, the
    // turn just lets time pass.
    if (isPointedAt) {
      journey.Tap("Navigation/Canvas/Copy/" + button->GetNode()->Name());
    } else if (const char* yes = ShownQuestion()) {
      journey.Tap(yes);
    } else if (IsShown("FacialMessage")) {
      journey.TapAt({667, 20});
    } else if (IsShown("CardList/TutoCanvas")) {
      journey.TapAt({160, 560});  // the one card in the light
    } else if (!IsShown("FormationEdit")) {
      journey.Tap(Ticket("NextButton"));
    }
    // Gives the screen 48 frames to react before the next look.
    for (int frame = 0; frame < 48; ++frame) {
      // Impatient, beside the list of cards that is still coming in.
      if (IsShown("CardList") && !IsShown("CardList/TutoCanvas") && !std::exchange(hasSlipped, true))
        journey.TapAt({4, 4});
      journey.Run();
    }
  }
  EXPECT_EQ(user.m_TutorialStep, lesson.stepAfter);
  // The early tap must not have chosen a card, so the third slot holds the one that the guide lit.
  // Lessons that never show the list have nothing to check here.
  if (hasSlipped) EXPECT_EQ(user.GetBattleDeck()->m_CardSlot[2].m_SlotID, Tutorial::GACHA_1_CARD_SLOT);
}

namespace At = Tutorial::Step;
// The last two start at a FORMATION step, where the editor is first, and "concert" still ends only
// after its DETAIL step, as the ticket follows the editor. The names become parts of the tests'
// names, so they must differ from one another and have no spaces or dashes.
INSTANTIATE_TEST_SUITE_P(
    Lessons, DetailGuideJourney,
    testing::Values(Lesson{"first", At::MAP_1_DETAIL, 1, At::BATTLE_1_1},
                    Lesson{"second", At::MAP_2_DETAIL, 2, At::BATTLE_2_1},
                    Lesson{"member", At::MAP_4_DETAIL, 4, At::BATTLE_4},
                    Lesson{"express", At::MAP_6_DETAIL, 6, Tutorial::NextStep(At::MAP_6_DETAIL)},
                    Lesson{"concert", At::MAP_11_FORMATION, 16, Tutorial::NextStep(At::MAP_11_DETAIL)},
                    Lesson{"link", At::MAP_101_FORMATION, 101, At::BATTLE_101_1}),
    [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace game
