/*
 * Sets missions going through the requests a client would send, or by feeding the counting rule
 * directly, and checks how they are counted, listed, paid and ended. Begin puts a named start
 * player in place and Me refers to her, so tests begin with it and then change her records by hand
 * to reach the case they need. States are read back from a mission list asked for anew, so a
 * change made behind the server's back shows too. Time is virtual: Pass moves it on by hours, and
 * the expected times are exact distances from the moment at which a test starts.
 */
#include "sample/server/Protocols.h"
#include "sample/server/rules/Missions.h"

#include "game/card/data/MCard.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/util/Kinds.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/Stories.h"
#include "tests/sample/server/RulesTest.h"

namespace sample {
namespace {

constexpr int PLAY_TODAY = 20000001, LOCAL_THIS_WEEK = 30000002, RANK_5 = 10000001, RANK_10 = 10000002,
              TILES = 60000001;
// UNLISTED is no state that the list sends: Entry makes it up for an id that the list leaves out.
constexpr int OPEN = 0, ACHIEVED = 1, PAID = 2, MISSED = 3, UNLISTED = -1;

class MissionsTest : public RulesTest {
 protected:
  static void Pass(int hours) { clock::UseVirtual(clock::UnixSeconds() + hours * 3600); }
  // Reports a deed to the counting rule without a request, so one task can be raised by an exact
  // amount.
  void Count(int task, int amount, int target = 0) {
    CountForMissions({m_World->AllTables(), Me(), clock::UnixSeconds()}, task, amount, target);
  }
  Json Entry(int id) {
    // The copy in the init statement keeps the list alive for the whole loop; a range over a part
    // of the reply itself could outlive that reply.
    for (const Json list = Ask(Prot::Mission_MissionList)["missionList"]; const Json& one : list) {
      if (one["miid"] == id) return one;
    }
    return {{"stat", UNLISTED}};
  }
  int StateOf(int id) { return Entry(id)["stat"]; }
  Json Receive(std::vector<int> ids) { return Ask(Prot::Mission_ReceiveRewards, {{"missionIDs", ids}}); }
};

TEST_F(MissionsTest, ABattleCountsIsToldAndIsPaidOnce) {
  // Without this record the battle below is the first one counted today.
  Begin("done").missions.erase(PLAY_TODAY);
  const int waiting = Ask(Prot::Get_HomeInfo)["missionCount"];
  EXPECT_EQ(Receive({PLAY_TODAY, 7})["unreceivedMissionIDs"].size(), 2u);
  const int key = Ask(Prot::Quest_StartQuest, {{"quid", 4}})["key"];
  const Json end = Ask(Prot::Quest_FinishQuest, {{"quid", 4}, {"key", key}, {"cl", 1}});
  EXPECT_EQ(end["missionUpdates"][0], (Json{{"miid", PLAY_TODAY}, {"prg", 1}, {"stat", ACHIEVED}}));
  EXPECT_EQ(end["missionCount"], waiting + 1);
  EXPECT_FALSE(Ask(Prot::Get_HomeInfo).contains("missionUpdates"));

  const int money = Me().money;
  // One request names the mission twice and a later one names it again, yet the money ends just
  // 500 above what it was before both.
  EXPECT_EQ(Receive({PLAY_TODAY, PLAY_TODAY})["receivedMissionIDs"].size(), 1u);
  EXPECT_EQ(Receive({PLAY_TODAY})["mny"], money + 500);
}

TEST_F(MissionsTest, DaysAndWeeksBeginAnew) {
  Begin("done");
  Count(Task::Quest_commit, 1);
  Count(Task::Quest_day, 5);
  Receive({PLAY_TODAY});
  // The start lies 18 hours before the change of day and 6 days and 18 hours before that of the
  // week. The steps stop one hour short of each and then reach it: 17 and 18 hours for the day, 18
  // + 143 = 161 and 162 hours for the week.
  EXPECT_EQ(Entry(PLAY_TODAY)["rest"], 18 * 3600);
  EXPECT_EQ(Entry(LOCAL_THIS_WEEK)["rest"], (6 * 24 + 18) * 3600);
  Pass(17);
  EXPECT_EQ(StateOf(PLAY_TODAY), PAID);
  Pass(1);
  EXPECT_EQ(StateOf(PLAY_TODAY), OPEN);
  Pass(6 * 24 - 1);
  EXPECT_EQ(StateOf(LOCAL_THIS_WEEK), ACHIEVED);
  Pass(1);
  EXPECT_EQ(StateOf(LOCAL_THIS_WEEK), OPEN);
}

TEST_F(MissionsTest, WhoeverDoesAllOfADayHasDoneOneMore) {
  constexpr int ALL_OTHERS = 20000007;
  Begin("done");
  EXPECT_EQ(StateOf(ALL_OTHERS), OPEN);
  // Nothing is reported to the counting rule here, so the mission for the whole day has to find
  // out from the other records that it is done.
  for (auto& [id, record] : Me().missions) {
    if (id != ALL_OTHERS) record.progress = 1000;
  }
  EXPECT_EQ(StateOf(ALL_OTHERS), ACHIEVED);
}

TEST_F(MissionsTest, LimitedOnesCountTheirTargetUntilTheyEnd) {
  Begin("done");
  // Plenty of the wrong item leaves it open. The right item comes only after 18 days, when the
  // mission has ended, and no longer helps; four days later it has left the list.
  Count(Task::Item_get, 300, 2001);
  EXPECT_EQ(StateOf(TILES), OPEN);
  Pass(18 * 24);
  Count(Task::Item_get, 300, 11012);
  EXPECT_EQ(StateOf(TILES), MISSED);
  Pass(4 * 24);
  EXPECT_EQ(StateOf(TILES), UNLISTED);
}

TEST_F(MissionsTest, NobodyIsAskedForAGiftWhenAllBondsAreFull) {
  constexpr int GIFT = 20000003, MUCH = 1'000'000;
  Player& me = Begin("rich");
  const Turn turn{m_World->AllTables(), me, clock::UnixSeconds()};
  const int last = me.cards.rbegin()->second.id;
  for (const auto& [slot, card] : me.cards) {
    // Checked before the bond of this card is filled: as long as one card can still take a gift,
    // the mission has to be earned.
    EXPECT_EQ(StateOf(GIFT), OPEN);
    AddTrust(turn, card.id, MUCH);
  }
  EXPECT_EQ(StateOf(GIFT), ACHIEVED);
  Pass(24);
  // A new day has begun and one bond has room again, so the mission must not count as done by
  // itself.
  me.trust[last] = 0;
  EXPECT_EQ(StateOf(GIFT), OPEN);
}

TEST_F(MissionsTest, ANewcomerHasSomethingToGive) {
  constexpr int GIFT = 20000003, COCOA = 7001;
  Begin("step-1020");  // where she first sees missions
  // Pass runs after each round, so the second round is the next day, with the mission open again
  // and something left to give.
  for (int day = 0; day < 2; ++day, Pass(24)) {
    EXPECT_EQ(StateOf(GIFT), OPEN);
    Ask(Prot::CardUseTrustUpItem, {{"slid", 1}, {"itid", COCOA}, {"itqty", 1}});
    EXPECT_EQ(StateOf(GIFT), ACHIEVED);
  }
}

TEST_F(MissionsTest, EachWayToDoItCounts) {
  constexpr int COME = 20000002, GIFT = 20000003, EXTRA_BUS = 20000004, FRIENDLY_DRAWS = 30000001,
                TRADE = 30000003, ON_THE_STREET = 10000007, FRIENDS = 10000009, DRAWS = 10000010,
                BLOOMS = 10000011, PANELS = 10000012, LESSON = 50000001, BATTLES = 50000002, WALK = 50000003,
                CARD = 50000004, ASK = 50000005;
  constexpr int CASE = 2000, STOP_OF_THE_EXTRA_BUS = 1101, OF_THE_FESTIVAL = 200101,
                CARD_OF_THE_START = 10000;
  Player& me = Begin("done");
  EXPECT_EQ(Entry(DRAWS)["prg"], 10) << "those of the first run";
  // From here to the present in slot 77 she gets what the deeds below use up or require: items,
  // listeners, ranks, points for the trade, somebody who asks to be a friend, and a second copy of
  // the card in slot 2, which becomes a bloom when it is received.
  for (const int item : {2001, 3201, 5001, 7001, 8101, 9000, 15001}) me.items[item].count = 50;
  for (auto& [id, quest] : me.quests) quest.fans = 1'000'000;
  me.quests[STOP_OF_THE_EXTRA_BUS].rank = me.quests[OF_THE_FESTIVAL].rank = 4;
  me.draw_points[CASE] = 100;
  me.friends.ties[22] = {Friendship::ASKING};
  me.cards[2] = {.id = CARD_OF_THE_START};
  me.presents[77] = {game::ItemType::CARD, CARD_OF_THE_START, 1, "", 2'145'906'000};
  // A deed is one request and the missions that it must move. Several deeds may name the same
  // mission, as different ways to do it.
  const struct {
    std::vector<int> missions;
    int protocol;
    const char* request;
  } deeds[] = {
      {{COME}, Prot::LoginBonus_CheckLoginBonus, "{}"},
      {{GIFT}, Prot::Chara_GiveCake, R"({"itid":8101,"itqty":1})"},
      {{GIFT}, Prot::CardUseTrustUpItem, R"({"slid":2,"itid":7001,"itqty":1})"},
      {{EXTRA_BUS, LOCAL_THIS_WEEK, ON_THE_STREET, BATTLES},
       Prot::Quest_SkipQuest,
       R"({"quid":1151,"cnt":1})"},
      {{TILES}, Prot::Quest_SkipQuest, R"({"quid":200101,"cnt":1})"},
      {{TRADE}, Prot::Use_CeilingPoint, R"({"gachaID":2000,"gachaDropID":200011})"},
      {{TRADE}, Prot::Trade_TradeGoods, R"({"gdsid":1001,"cnt":1})"},
      {{FRIENDS}, Prot::Friend_AcceptFriends, R"({"showIDs":["731000022"]})"},
      {{ASK}, Prot::Friend_OrderFriends, R"({"showIDs":["731000001"]})"},
      {{LESSON}, Prot::Card_GrowCard, R"({"slid":1,"mny":100,"exp":100,"items":[{"id":2001,"qty":1}]})"},
      {{PANELS},
       Prot::Card_OpenCardPanels,
       R"({"slid":2,"mny":500,"pnids":[11],"items":[{"id":3201,"qty":1}]})"},
      {{BLOOMS},
       Prot::Card_LimitOverByUsingItem,
       R"({"slid":2,"lmov":1,"mny":2000,"items":[{"id":9000,"qty":1}]})"},
      {{BLOOMS}, Prot::Receive_Gifts, R"({"slotIDs":[77]})"},
      {{WALK}, Prot::Quest_ReceiveWalkReward, R"({"wlkcrid":8})"},
      {{CARD}, Prot::Account_SetProfileCard, R"({"slid":1})"},
      {{CARD}, Prot::Account_SetSupportCard, R"({"slid":1})"},
      {{DRAWS, FRIENDLY_DRAWS}, Prot::Run_Gacha, R"({"gachaGoodsID":100001})"},
  };
  for (const auto& deed : deeds) {
    // Progress seen after this can only come from the present deed, so two ways to the same
    // mission cannot cover for each other.
    me.missions.clear();
    EXPECT_EQ(CodeOf(deed.protocol, Json::parse(deed.request)), OK) << deed.request;
    for (const int mission : deed.missions)
      EXPECT_GT(me.missions[mission].progress, 0) << mission << " by " << deed.protocol;
  }

  constexpr int BINGO_NIGHT = 2, ITS_POINTS = 11022, TURNS = 60000004;
  Pass(16 * 24);
  me.items[ITS_POINTS].count = 50;
  Ask(Prot::Event_SpinRoulette, {{"openid", BINGO_NIGHT}});
  EXPECT_EQ(me.missions[TURNS].progress, 1);
}

// The sample has no mission of these kinds, so one is rewritten.
TEST_F(MissionsTest, TasksCountWhatTheyName) {
  struct Case {
    int task, target, progress;
  };
  // What the later cases ask for is made true beforehand: an avatar owned, a piece at its highest
  // experience and an event story read. The battle is then the occasion on which they are counted.
  Begin("done").avatars.Add(777);
  const auto& tables = m_World->AllTables();
  const int piece = tables.quests->Get(4)->bgm;
  Me().pieces[piece] = tables.pieces->Get(piece)->max_exp;
  Me().stories[game::StoryType::EVENT * STORY_KIND + 101].read = true;
  // From the deck used in battle to the slot of its first card, and from there to the id of the
  // card.
  const int leader = Me().cards.at(Me().decks.at(Me().battle_deck).cards.at(0)).id;
  const Case cases[] = {
      {Task::Quest_commit_streetlive, 0, 1},
      {Task::Quest_commit_std, 0, 1},
      {Task::Quest_clear_deck, 0, 1},  // not once for each card
      {Task::Quest_clear_deck, 53000, 0},
      {Task::Quest_clear_bd, tables.cards->Get(leader)->chara_id, 1},
      {Task::Quest_clear_event_deck, leader, 0},
      {Task::Bgm_Lv_max, piece, 1},
      {Task::Bgm_Lv_max, piece + 1, 0},
      {Task::Story_event, 101, 1},
      {Task::Story_Campaign, 101, 0},
      {Task::Avatar_get, 777, 1},
  };
  // This writes into the table that the server itself uses, so the entry is copied first and put
  // back at the end. The checks in the loop are EXPECTs, which do not leave the test, so a failed
  // one does not prevent that.
  auto& mission = const_cast<game::MMission::One&>(*tables.missions->Get(LOCAL_THIS_WEEK));
  const game::MMission::One original = mission;
  for (const Case& one : cases) {
    mission.task = one.task;
    mission.target_list.at(0) = one.target;
    // Every case starts from no record; otherwise the progress of the case before would be added
    // to it.
    Me().missions.erase(LOCAL_THIS_WEEK);
    Pass(1);  // for the LP
    const int key = Ask(Prot::Quest_StartQuest, {{"quid", 4}})["key"];
    Ask(Prot::Quest_FinishQuest, {{"quid", 4}, {"key", key}, {"cl", 1}});
    EXPECT_EQ(Entry(LOCAL_THIS_WEEK)["prg"], one.progress) << one.task << " of " << one.target;
  }
  mission = original;
}

TEST_F(MissionsTest, WhatSheHasAlreadyBecomesJewels) {
  constexpr int WITH_STORY = 70000002, WITH_DRESS = 70000006, DRESS = 5, JEWELS = 30;
  constexpr int WITH_TITLE = 60000002, TITLE = 3001;  // which comes again with each festival
  constexpr std::int64_t STORY = game::StoryType::CHARA * STORY_KIND + 2002;
  for (const bool has_all : {false, true}) {
    Player& me = Begin("done");
    me.presents.clear();
    me.stories.erase(STORY);
    for (const int mission : {WITH_STORY, WITH_DRESS, WITH_TITLE}) me.missions[mission].progress = 10;
    if (has_all) {
      // The entry alone is enough: a story counts as hers once it has a record, read or not.
      me.stories[STORY];
      me.avatars.Add(DRESS);
      me.titles.Add(TITLE);
    }
    EXPECT_EQ(Receive({WITH_STORY, WITH_DRESS, WITH_TITLE})["receivedMissionIDs"].size(), 3u);
    EXPECT_TRUE(me.stories.contains(STORY) && me.avatars.owned.contains(DRESS) &&
                me.titles.owned.contains(TITLE));
    std::vector<int> jewels;
    for (const auto& [slot, present] : me.presents) {
      if (present.kind == game::ItemType::DIA) jewels.push_back(present.count);
    }
    // Round brackets make three entries of 30, one for each reward she had; braces would make the
    // two numbers 3 and 30. In the first round nothing is exchanged and the list is empty.
    EXPECT_EQ(jewels, has_all ? std::vector(3, JEWELS) : std::vector<int>());
  }
}

TEST_F(MissionsTest, TheNextOneAndTheTitleComeWithTheReward) {
  Begin("done").rank = 10;
  // Her rank would do for both missions, but the second is neither listed nor payable until the
  // first has been received.
  EXPECT_EQ(StateOf(RANK_10), UNLISTED);
  EXPECT_EQ(Receive({RANK_10})["receivedMissionIDs"].size(), 0u);
  Me().jewels = 99'999'999;
  EXPECT_EQ(Receive({RANK_5})["unreceivedMissionIDs"].size(), 1u) << "there is no room";
  Me().jewels = 0;
  EXPECT_EQ(Receive({RANK_5})["achievementIDs"], Json::array({1001}));
  EXPECT_EQ(Me().jewels, 50);
  Ask(Prot::Achievement_Set, {{"achievementID1", 1001}});
  EXPECT_EQ(Ask(Prot::Get_HomeInfo)["acvid1"], 1001) << "she wears it at the next start";
  // Now that the first is paid the next one appears, and at once as achieved, because rank 10 was
  // reached long ago.
  EXPECT_EQ(StateOf(RANK_10), ACHIEVED);

  constexpr int WITH_MUSIC = 10000006, ITS_PIECE = 5, WITH_FRIEND_POINTS = 10000009;
  Me().missions[WITH_MUSIC].progress = Me().missions[WITH_FRIEND_POINTS].progress = 20;
  const int points = Me().friend_points;
  Receive({WITH_MUSIC, WITH_FRIEND_POINTS});
  EXPECT_TRUE(Me().music.owned.contains(ITS_PIECE));
  EXPECT_EQ(Me().friend_points, points + 1000);
}

}  // namespace
}  // namespace sample
