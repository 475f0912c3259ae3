// The rules by themselves, without a client: requests and replies as text.
#include "tests/sample/server/RulesTest.h"

#include "engine/base/Clock.h"
#include "game/card/data/MCard.h"
#include "game/player/Tutorial.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestDrop.h"
#include "game/server/LinkChecks.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Campaigns.h"
#include "sample/server/rules/Chance.h"
#include "sample/server/rules/Gains.h"

namespace sample {
namespace {

TEST_F(RulesTest, AnswerEveryCallOfTheClient) {
// The list expands to one check for each of its entries, so a protocol that is added there without
// an answer fails here under its own name. The macro has to stand before the include that uses it.
#define PROT(entry, number, name, ...) EXPECT_TRUE(IsAnswered(number)) << name;
#include "game/server/Protocols.inc"
#undef PROT
}

TEST_F(RulesTest, TakeDuetItemsInTheirOrder) {
  constexpr int EVENT = 4, CHARA = 5, FIRST = 11045, SECOND = 11046, GIFT_MISSION = 20000003;
  // The record goes so that the progress checked at the end comes from the gifts of this test.
  Begin("rich").missions.erase(GIFT_MISSION);
  const auto give = [&](int item) {
    return Ask(Prot::Event_UseDuetItem, {{"openid", EVENT}, {"charaid", CHARA}, {"itemid", item}});
  };
  // The second item is refused while the first has not been given, and the first is refused once
  // its story is open. The order is kept by the stories that she holds, not by the items in her
  // bag.
  EXPECT_EQ(give(SECOND)["code"], INVALID_INPUT);
  EXPECT_EQ(give(FIRST)["unlockedStories"], Json::parse(R"([{"type":40,"id":405}])"));
  EXPECT_EQ(give(FIRST)["code"], INVALID_INPUT) << "the story is open, read or not";
  const Json second = give(SECOND);
  EXPECT_EQ(second["unlockedStories"], Json::parse(R"([{"type":40,"id":415}])"));
  EXPECT_EQ(second["items"][0]["qty"], 9);
  EXPECT_EQ(Me().missions[GIFT_MISSION].progress, 1);
}

TEST_F(RulesTest, ABattleIsPaidOnceUnderItsKeyAndCostsOnlyWhenItEnds) {
  Player& me = Begin("done");
  me.exp = 0;  // a rank-up would bring LP
  // Better than what the battle below brings, so a result that overwrote them would show.
  me.quests[4].stars = 7;
  me.quests[4].rank = 6;
  // With no piece left, the first one found afterwards is the one that this battle has played.
  me.pieces.clear();
  const int lp = me.lp, money = me.money, fans = me.quests[4].fans;
  // The second start replaces the first, whose key is then worth nothing. Neither start takes LP.
  const int givenUp = Ask(Prot::Quest_StartQuest, {{"quid", 4}})["key"];
  const int key = Ask(Prot::Quest_StartQuest, {{"quid", 4}})["key"];
  EXPECT_EQ(Me().lp, lp);

  const auto finish = [&](int quest, int shown, int critic = 0) {
    return CodeOf(
        Prot::Quest_FinishQuest,
        {{"quid", quest}, {"key", shown}, {"cl", 1}, {"fancnt", 9}, {"scrrnk", 4}, {"clboss", critic}});
  };
  // Three refusals come before the payment: the key of the battle given up, another quest, and a
  // critic who was not there. None of them uses up the valid key, but the payment does.
  EXPECT_EQ(finish(4, givenUp), INVALID_INPUT);
  EXPECT_EQ(finish(5, key), INVALID_INPUT);
  EXPECT_EQ(finish(4, key, 1), INVALID_INPUT) << "no critic was there";
  EXPECT_EQ(finish(4, key), OK);
  EXPECT_EQ(finish(4, key), INVALID_INPUT);
  EXPECT_LT(Me().lp, lp);
  // Five attempts were made and only one was paid.
  EXPECT_EQ(Me().money, money + 600);
  EXPECT_GT(Me().pieces.begin()->second, 0) << "she knows the piece better";
  EXPECT_EQ(Me().quests[4].fans, fans + 9) << "the client has counted those of the rank in";
  EXPECT_EQ(std::pair(Me().quests[4].stars, Me().quests[4].rank), std::pair(7, 6))
      << "a worse one takes nothing";
}

TEST_F(RulesTest, EveryDropThatAStopListsCanBeDrawn) {
  constexpr int ALL = 10'000;
  for (const auto& [id, quest] : m_World->AllTables().quests->GetAll()) {
    // A stop without a list of drops passes as 0. The total may reach 10,000 but not go beyond it.
    const auto drops = m_World->AllTables().drops->Get(id);
    EXPECT_LE(drops ? drops->allDrop : 0, ALL) << id;
  }
}

TEST_F(RulesTest, TheCriticComesWithinFiveBattlesALevelHigherEachTimeHeIsWon) {
  Begin("rich");
  // Plays one battle and returns the level of the critic, or 0 when he stays away. LP are filled
  // up first, so that a long row of battles cannot end for want of them.
  const auto play = [&](bool wins) {
    Me().lp = 999 * 180;
    const Json start = Ask(Prot::Quest_StartQuest, {{"quid", 101}});
    const int level = start["bosslv"];
    // A win over the critic is only claimed when he was there, since the server refuses the whole
    // result otherwise.
    const Json end =
        Ask(Prot::Quest_FinishQuest,
            {{"quid", 101}, {"key", start["key"]}, {"cl", 1}, {"clboss", int{wins && level > 0}}});
    const auto isHis = [](const Json& bonus) { return bonus["reason"] == 3; };
    // The comparison on the right is a bool and counts as 1 or 0: one bonus for a critic who was
    // won, none in other cases.
    EXPECT_EQ(std::ranges::count_if(end["bonuses"], isHis), wins && level > 0);
    return level;
  };
  // Lost at level 1, he comes back at level 1; won there, he comes at level 2; won again, he stays
  // away for all five battles. The rows build on each other and cannot change places.
  for (const auto& [wins, level] : {std::pair(false, 1), {true, 1}, {true, 2}, {true, 0}}) {
    int met = 0;
    // Stops at the first meeting, so that no further battle changes his level before it is
    // checked.
    for (int battles = 0; battles < 5 && met == 0; ++battles) met = play(wins);
    EXPECT_EQ(met, level);
  }
  EXPECT_EQ(Ask(Prot::Quest_GetQuestList)["bosslv"], Json::parse(R"([{"bossid":201,"lv":2}])"));
}

TEST_F(RulesTest, LeadThroughTheFirstRun) {
  struct Stop {
    int step, cards, quests, stories, presents;
  };
  // The first row names its type and the others, in bare braces, take it from there. The numbers
  // are totals at the given step, so a row also includes what the steps before it brought.
  for (const Stop& stop :
       {Stop{0, 2, 0, 0, 0},   {10, 2, 0, 0, 0},      {100, 2, 0, 0, 0},     {310, 2, 0, 3, 0},
        {320, 2, 0, 3, 0},     {402, 2, 0, 3, 0},     {501, 2, 1, 4, 0},     {601, 2, 2, 5, 0},
        {710, 2, 3, 6, 0},     {900, 3, 3, 8, 0},     {950, 3, 3, 8, 0},     {990, 3, 3, 9, 0},
        {1020, 11, 3, 9, 3},   {1110, 11, 4, 10, 3},  {1300, 11, 6, 11, 3},  {1610, 11, 10, 14, 3},
        {1720, 11, 15, 15, 4}, {1801, 12, 15, 16, 0}, {1900, 12, 16, 16, 0}, {2000, 12, 16, 17, 0}}) {
    SCOPED_TRACE(stop.step);
    const Player& me = Begin("step-" + std::to_string(stop.step));
    const auto read = [](const auto& story) { return story.second.read; };
    // A player at step 0 may have no entry for this guide, and at would throw, so the entry is not
    // looked up for her.
    EXPECT_EQ(stop.step == 0 ? 0 : me.guides.at(1), stop.step);
    EXPECT_EQ(me.cards.size(), stop.cards);
    // Both fields hold slots, not ids of cards; each must point to a card that she has.
    EXPECT_TRUE(me.cards.contains(me.profile_card) && me.cards.contains(me.support_card));
    EXPECT_EQ(std::ranges::count_if(me.quests, [](const auto& one) { return one.second.cleared; }),
              stop.quests);
    EXPECT_EQ(std::ranges::count_if(me.stories, read), stop.stories);
    EXPECT_EQ(me.presents.size(), stop.presents);
    if (stop.step > 710) EXPECT_EQ(me.cards.at(3).id, 20000);
    EXPECT_TRUE(me.guides.contains(game::Tutorial::MOVED_ACHIEVEMENT)) << "she has never seen the old tab";
  }
  constexpr int LIGHTHOUSE_BY_NIGHT = 2;
  // Me is still the player of the last row, at step 2000.
  EXPECT_TRUE(Me().backgrounds.owned.contains(LIGHTHOUSE_BY_NIGHT)) << "with the story that she has read";
  // A step that is not on offer must be turned down, not replaced by one nearby.
  EXPECT_FALSE(m_World->Start("step-3"));
  for (const char* start : {"new", "done", "rich", "edge"}) EXPECT_TRUE(m_World->Start(start)) << start;
}

TEST_F(RulesTest, OfferARichPlayerAndOneAtTheEdge) {
  const Player& rich = Begin("rich");
  // One copy of every released card, so the number grows with the table and not with this test.
  EXPECT_EQ(rich.cards.size(), m_World->AllTables().released_cards->GetAll().Count());
  EXPECT_GE(std::ranges::count_if(rich.cards, [](const auto& one) { return one.second.blooms > 0; }), 2);
  EXPECT_EQ(rich.jewels, 99'999);

  EXPECT_EQ(Begin("edge").lp, 0);
  Ask(Prot::LoginBonus_CheckLoginBonus, Json::object());
  // The sum after the login bonus, which has to be asked for first.
  EXPECT_EQ(Me().jewels, 149);
  int left = 0;
  const Json box = Ask(Prot::Event_GetBoxGachaSheetItem, {{"openid", 3}});
  // Adds up what is left of the prizes over all rows of the sheet: a single draw empties it.
  for (const Json& prize : box["sheetstate"]) left += prize["itqty"].get<int>();
  EXPECT_EQ(left, 1);
}

// Stands for a value of whatever type a member has. The conversion is declared but has no body,
// because it is only looked at inside a requires expression and never runs.
struct Anything {
  template <class T>
  operator T() const;
};

// Counts the members of a plain struct by trying to fill it with one more value each time. For a
// struct of two members one and two values are accepted and three are not, so the answer is 2.
template <class Record, class... Known>
int CountMembers(Known... known) {
  if constexpr (requires { Record{known..., Anything()}; }) {
    return CountMembers<Record>(known..., Anything());
  } else {
    return sizeof...(known);
  }
}

// Whatever its Fields leave out is lost when the server stops.
template <class T>
void ExpectAllKept(int left_out = 0) {
  // Maps come first, because they have a value_type as well: taken by that, the pair of key and
  // value would be looked at and the record inside it passed over.
  if constexpr (requires { typename T::mapped_type; }) {
    ExpectAllKept<typename T::mapped_type>();
  } else if constexpr (requires { typename T::value_type; }) {
    ExpectAllKept<typename T::value_type>();
  } else if constexpr (RecordType<T>) {
    int kept = 0;
    // The field itself does not matter here, only its type, which is followed further down through
    // maps, lists and nested records.
    T().Fields([&](const char*, auto& field) {
      ++kept;
      ExpectAllKept<std::remove_cvref_t<decltype(field)>>();
    });
    // A member added to a struct but not to its Fields makes the sums differ. The allowance is not
    // handed down, so records inside the outer one must list everything.
    EXPECT_EQ(kept + left_out, CountMembers<T>()) << typeid(T).name();
  }
}

TEST_F(RulesTest, KeepAllThatAPlayerHas) {
  ExpectAllKept<Player>(1);  // the file bears the id as its name
}

TEST_F(RulesTest, KeepPlayersInFiles) {
  const Player& me = Begin("rich");
  const Json written = WriteRecord(me);
  Player read;
  // The two texts are compared, not the players, so a field that is lost or altered on the way in
  // shows when it is written again.
  ReadRecord(written, read);
  EXPECT_EQ(WriteRecord(read), written);
  // A file that somebody has spoiled by hand.
  ReadRecord(
      Json::parse(R"({"money":"much","cards":[1],"items":{"x":3,"1001":{"count":5}},"guides":{"1":[]}})"),
      read = Player());
  // Text where a number belongs leaves the value of a new player. A wrong key or a wrong type
  // spoils only its own entry: x is passed over, while the item beside it keeps its count of 5.
  EXPECT_EQ(read.money, 0);
  EXPECT_EQ(read.items.at(1001).count, 5);
}

TEST_F(RulesTest, RefuseWhatIsNotAllowedAndChangeNothing) {
  struct Case {
    int protocol;
    const char* request;
    int code;
  };
  Begin("done");
  const Json before = WriteRecord(Me());
  // One item 2001 costs 100 coins and brings 100 points, so 99 or 101 is a wrong sum. 21,474,836
  // of them make 2,147,483,600, just below the largest int: that sum is right, and the purse is
  // what refuses it. Names are measured in characters, not bytes: ten are accepted and eleven are
  // not.
  for (const Case& one : {
           Case{Prot::Card_GrowCard, R"({"slid":1,"mny":99,"exp":100,"items":[{"id":2001,"qty":1}]})",
                WRONG_SUM},
           {Prot::Card_GrowCard, R"({"slid":1,"mny":100,"exp":101,"items":[{"id":2001,"qty":1}]})",
            WRONG_SUM},
           {Prot::Card_GrowCard, R"({"slid":99,"mny":0,"exp":0,"items":[]})", INVALID_INPUT},
           {Prot::Card_GrowCard, R"({"slid":1,"mny":-100,"exp":-100,"items":[{"id":2001,"qty":-1}]})",
            INVALID_INPUT},
           {Prot::Card_GrowCard,
            R"({"slid":3,"mny":2147483600,"exp":2147483600,"items":[{"id":2001,"qty":21474836}]})",
            NOT_ENOUGH_MONEY},
           {Prot::Card_OpenCardPanels, R"({"slid":3,"mny":5000,"pnids":[41],"items":[]})", INVALID_INPUT},
           {Prot::Card_LimitOverByUsingItem, R"({"slid":1,"lmov":1,"mny":2000,"items":[]})", WRONG_SUM},
           {Prot::Card_LimitOverByUsingItem, R"({"slid":1,"lmov":8,"mny":0,"items":[]})", INVALID_INPUT},
           {Prot::Quest_RecoverStamina, R"({"type":2,"itemID":1001,"itemQty":500})", INVALID_INPUT},
           {Prot::Quest_RecoverStamina, R"({"type":2,"itemID":2001,"itemQty":1})", INVALID_INPUT},
           {Prot::Quest_RecoverStamina, R"({"type":1,"itemQty":100000})", NOT_ENOUGH_MONEY},
           {Prot::Quest_FinishQuest, R"({"quid":1,"key":0,"cl":1,"scrrnk":6})", INVALID_INPUT},
           {Prot::Quest_SkipQuest, R"({"quid":1,"cnt":1})", INVALID_INPUT},
           {Prot::Quest_StartQuest, R"({"quid":4,"cctcnt":2147483647})", INVALID_INPUT},
           {Prot::ReadStory,
            R"({"type":10,"id":9001,"rwditems":[{"subevt":"x","rwdid":1,"items":[{"id":1001,"qty":1}]}]})",
            WRONG_SUM},
           {Prot::Receive_Gifts, R"({"slotIDs":[77]})", NOT_FOUND_GIFT},
           {Prot::Avatar_SetAvatar, R"({"avatarID":5})", INVALID_INPUT},
           {Prot::Account_SetUserName, R"({"name":"這個名字實在太長了吧"})", OK},
           {Prot::Account_SetUserName, R"({"name":"這個名字實在太長了一點"})", INVALID_INPUT},
           {Prot::Tutorial_PushCard, R"({"cdid":20000,"tutchn":1,"tutstep":720})", INVALID_INPUT},
           {Prot::Card_UpdateDecks, R"({"decks":[{"deckID":11,"cardSlotIDs":[1]}],"acdkid":0})",
            INVALID_INPUT},
           {Prot::Card_UpdateDecks, R"({"decks":[{"deckID":1,"cardSlotIDs":[1,2,"3"]}],"acdkid":0})",
            INVALID_INPUT},
           {Prot::Card_UpdateDecks, R"({"decks":[{"deckID":1,"cardSlotIDs":[1,0,0,1]}],"acdkid":0})",
            INVALID_INPUT},
           {Prot::Card_UpdateDecks, R"({"decks":[{"deckID":1,"cardSlotIDs":[1,0,0,0,0,0,0]}],"acdkid":0})",
            INVALID_INPUT},
           {Prot::Card_UpdateDecks, R"({"decks":[],"acdkid":2000000000})", INVALID_INPUT},
           {Prot::Tutorial_SetTutorialStep, R"({"tutchn":1,"tutstep":0})", INVALID_INPUT},
       }) {
    EXPECT_EQ(CodeOf(one.protocol, Json::parse(one.request)), one.code) << one.protocol << one.request;
  }
  // Compared once after all cases, so a refusal that had already taken or given something would be
  // found. Two fields are set back first: one moves with the answers, and the name was changed by
  // the case that is allowed.
  Json after = WriteRecord(Me());
  for (const char* changed : {"answered", "name"}) after[changed] = before[changed];
  EXPECT_EQ(after, before);
}

TEST_F(RulesTest, GiveFurtherCopiesOfACardAsBloomsAndThenAsItems) {
  Begin("done");
  Player& me = Me();
  const int badges = me.items[9000].count;
  // Nine copies of a card that she already has: seven raise it from 0 to 7 blooms, and the two
  // left over become two items.
  for (int copy = 0; copy < 9; ++copy) me.presents[++me.last_present] = {3, 10000, 1, "", 2'145'906'000};
  // This one does not fit into the bag. It gets the highest slot, so it is the last in the list
  // below and the one that must come back as not received.
  me.presents[++me.last_present] = {8, 1001, 9999, "", 2'145'906'000};
  std::vector<int> slots;
  // Presents that she had before are taken along as well; otherwise more than one would be left at
  // the end.
  for (const auto& [slot, present] : me.presents) slots.push_back(slot);
  const Json reply = Ask(Prot::Receive_Gifts, {{"slotIDs", slots}});
  EXPECT_EQ(reply["limitOverList"],
            Json::parse(R"([{"slid":2,"cdid":10000,"bflmov":0,"aflmov":7,"new":0}])"));
  EXPECT_EQ(reply["limitOverItemInfos"],
            Json::parse(R"([{"cdid":10000,"cnt":2,"items":[{"id":9000,"qty":2}]}])"));
  EXPECT_EQ(reply["limitOverItems"], Json::parse(R"([{"id":9000,"qty":2}])"));
  EXPECT_EQ(me.items[9000].count, badges + 2);
  EXPECT_EQ(reply["unreceivedSlotIDs"], Json::array({slots.back()})) << "the bag is too full";
  EXPECT_EQ(me.presents.size(), 1u);
}

TEST_F(RulesTest, DropPresentsThatNobodyCanTake) {
  constexpr int LEMONADE = 1001, OF_AN_OLDER_WORLD = 999;
  constexpr std::int64_t FOR_GOOD = 2'145'906'000;
  Player& me = Begin("done");
  // The first is of an item that is not in the tables, the second is good, and the third ran out a
  // second ago. Only the second may be listed.
  me.presents = {{1, {8, OF_AN_OLDER_WORLD, 1, "", FOR_GOOD}},
                 {2, {8, LEMONADE, 1, "", FOR_GOOD}},
                 {3, {8, LEMONADE, 1, "", clock::UnixSeconds() - 1}}};
  // The list of things received is held to the same rule: the unknown item is left out there too.
  me.received = {me.presents[1], me.presents[2]};
  const Json waiting = Ask(Prot::Gift_GetGiftList)["giftList"];
  // An ASSERT, because the next line reads the first entry.
  ASSERT_EQ(waiting.size(), 1u) << waiting;
  EXPECT_EQ(waiting[0]["slid"], 2);
  EXPECT_EQ(Ask(Prot::Get_ReceivedGiftList)["receivedList"].size(), 1u);
}

TEST_F(RulesTest, PlayTheHomeScreensOwnMusicAgain) {
  constexpr int MARCH = 21, OWN = 0, AS_IT_IS = -1;
  Begin("done");
  // The rows follow each other on one player: 21 is stored, -1 leaves the 21 in place, and 0 is
  // stored as a choice like any other instead of being taken for no answer.
  for (const auto& [sent, kept] : {std::pair(MARCH, MARCH), {AS_IT_IS, MARCH}, {OWN, OWN}}) {
    Ask(Prot::Card_UpdateDecks, {{"hmmscid", sent}});
    EXPECT_EQ(Me().home_music, kept);
  }
}

TEST_F(RulesTest, KeepTheDatesOfTablesInEveryZone) {
  constexpr int TEA = 11013, LESSONS = 6, TILES = 60000001;
  const std::int64_t now = clock::UnixSeconds();
  // Now is 11:00 on the first day, so six hours back is five o'clock, when a day begins. Day 17 is
  // then 16 days and 18 hours away.
  const auto five = [now](int day) { return now - 6 * 3600 + day * 86'400; };  // of a day of the season
  for (const int zone : {8 * 3600, -8 * 3600}) {
    // The zone is set before the player begins, so that all the dates below are worked out under
    // it.
    SetDeviceZone(zone);
    Player& me = Begin("done");
    me.created = 0;
    const Turn turn{m_World->AllTables(), me, now};
    Gains gains(turn);
    gains.Give(game::ItemType::ITEM, TEA, 1);
    gains.AddPresent(game::ItemType::ITEM, TEA, 1, "");
    const Json lessons = CampaignList(turn).back();
    // Stays 0 when the mission is not listed, which the comparison below then shows.
    std::int64_t tiles_end = 0;
    for (const Json list = Ask(Prot::Mission_MissionList)["missionList"]; const Json& one : list) {
      if (one["miid"] == TILES) tiles_end = now + one["rest"].get<int>();
    }
    // The five moments are compared at once and must be the same in both zones. The mission gives
    // the moment of its end, while the other ends are the last second before it, hence the -1.
    EXPECT_EQ((std::vector{JoinedAt(turn, LESSONS).value_or(0), lessons["enddt"].get<std::int64_t>(),
                           tiles_end, me.items.at(TEA).until, me.presents.at(me.last_present).until}),
              (std::vector{five(0), five(10) - 1, five(17), five(17) - 1, five(17) - 1}))
        << zone;
  }
  // The setting is not part of the player and would reach into later tests.
  SetDeviceZone(std::nullopt);
}

TEST_F(RulesTest, WelcomeNobodyTwice) {
  Begin("done");
  clock::AdvanceVirtual(6 * 86'400);
  // Six days in, both pages are there; 28 days later neither is.
  for (const bool is_new : {true, false}) {
    const std::string news = Ask(Prot::News_GetNewsList)["newsList"].dump();
    for (const char* page : {"news_welcome", "news_home"})
      EXPECT_EQ(news.find(page) != std::string::npos, is_new) << page;
    clock::AdvanceVirtual(28 * 86'400);
  }
}

TEST_F(RulesTest, OnlyNewsOfEventsIsNewAgain) {
  constexpr int EVENT = 30;
  Begin("done");
  // The first round only reads everything. The second, 28 days later, checks that what is unread
  // again is exactly what belongs to events.
  for (const int unread : {0, 1}) {
    const Json news = Ask(Prot::News_GetNewsList)["newsList"];
    for (const Json& one : news) {
      if (unread) EXPECT_EQ(one["read"] == 0, one["cat"] == EVENT) << one;
      Ask(Prot::News_ReadNews, {{"newsids", {one["id"]}}});
    }
    clock::AdvanceVirtual(28 * 86'400);
  }
}

TEST_F(RulesTest, ALuckyLessonGivesBackTheItemsThatItDidNotNeed) {
  constexpr int CARD = 53000, DEAREST = 2004, PRICE = 11 * 1800;
  Player& me = Begin("rich");
  // Bound by reference into her cards, so the next line replaces the card in its place and the
  // slot stays the same.
  auto& [slot, card] = *std::ranges::find_if(me.cards, [](const auto& one) { return one.second.id == CARD; });
  card = {.id = CARD, .level = 18};
  me.items[DEAREST].count = 20;
  me.money = PRICE;
  // Every draw is answered with 0, which makes the lesson a great one.
  const FixedChance great([](int) { return 0; });
  Json request = {{"slid", slot}, {"mny", PRICE}, {"exp", PRICE}};
  request["items"] = Json::parse(R"([{"id":2004,"qty":11}])");
  Json lesson = Ask(Prot::Card_GrowCard, request);
  EXPECT_EQ(lesson["cdlv"], 60) << lesson;
  // Eleven of the 20 items are sent in and four come back, which leaves 13. The purse held exactly
  // the price of eleven, so what it holds afterwards is the price of those four, 7,200.
  EXPECT_EQ(lesson["returnitems"], Json::parse(R"([{"type":8,"itid":2004,"itqty":4}])"));
  EXPECT_EQ(lesson["items"], Json::parse(R"([{"id":2004,"qty":13}])"));
  EXPECT_EQ(lesson["mny"], 4 * 1800) << "they cost nothing";
}

TEST_F(RulesTest, CelebrateTheBirthdaysOfCharacters) {
  constexpr int CAKE = 8101;
  const auto has_cake = [&] {
    // Looks in the text of the reply for bonus 501 on its first day, so id and day have to stand
    // next to each other there. A year later it must be day 1 again, not day 2.
    const std::string bonuses = Ask(Prot::LoginBonus_CheckLoginBonus)["loginBonusList"].dump();
    return bonuses.find(R"({"id":501,"day":1,)") != std::string::npos;
  };
  clock::UseVirtual(2'227'406'400);  // noon of the first of August
  Begin("done");
  EXPECT_TRUE(has_cake());
  EXPECT_EQ(Me().items[CAKE].count, 1);
  clock::AdvanceVirtual(86'400);
  EXPECT_FALSE(has_cake());
  // One day and 364 more make 365, the same date in the next year.
  clock::AdvanceVirtual(364 * 86'400);
  EXPECT_TRUE(has_cake());
}

TEST_F(RulesTest, ASignInThatWasLeftIsShownAgainButNotPaidAgain) {
  constexpr int EVERY_DAY = 101, WELCOME_BACK = 401;
  Player& me = Begin("done");
  me.logins[EVERY_DAY].ever = 7;                    // her second week begins
  me.logins[WELCOME_BACK].ever = 6;                 // a card comes with the last day
  Ask(Prot::FriendIncentive_CheckFriendIncentive);  // the first run, which has no sign-in, asks for them too
  clock::AdvanceVirtual(60);
  const auto windows = [this] { return Ask(Prot::LoginBonus_CheckLoginBonus)["loginBonusList"]; };
  // Asked twice without the call that closes the sign-in, the server must show the same windows
  // and leave her belongings alone.
  const Json first = windows();
  ASSERT_GT(first.size(), 1u);
  const auto held = [&me] {
    Json all = WriteRecord(me);
    // These fields change with time or with any answer and say nothing about a payment.
    for (const char* changing : {"answered", "lp", "lp_time"}) all.erase(changing);
    return all;
  };
  const Json paid = held();
  clock::AdvanceVirtual(60);
  EXPECT_EQ(windows(), first) << "the game was closed at one of them";
  EXPECT_EQ(held(), paid);
  for (int visits = 0; visits < 2; ++visits) {
    // This call tells the server that the windows have been seen; from then on they are empty for
    // the day. The second round asks again with the clock an hour back, which must not open them
    // once more.
    Ask(Prot::FriendIncentive_CheckFriendIncentive);
    EXPECT_TRUE(windows().empty());
    clock::UseVirtual(clock::UnixSeconds() - 3600);  // a clock that is put right
  }

  clock::AdvanceVirtual(86'400);
  EXPECT_FALSE(windows().empty());
  // The clock now stands at about eight in the morning, still after the change of day at five. So
  // this is the same new day, and its windows are still due.
  clock::UseVirtual(clock::UnixSeconds() - 3600);
  EXPECT_FALSE(windows().empty()) << "the clock was put right before she had seen them all";
  Ask(Prot::FriendIncentive_CheckFriendIncentive);
  EXPECT_TRUE(windows().empty());
}

TEST_F(RulesTest, PutTheCardOfALoginBonusAndWhatDoesNotFitIntoThePresentBox) {
  constexpr int WELCOME_BACK = 401, ITS_CARD = 72000, MOST_MONEY = 99'999'999;
  Player& me = Begin("done");
  me.presents.clear();
  // The next visit is the seventh, the one with the card.
  me.logins[WELCOME_BACK].ever = 6;
  me.money = MOST_MONEY;
  const int jewels = me.jewels;
  const auto cards = me.cards.size();
  Ask(Prot::LoginBonus_CheckLoginBonus);
  // The jewels fit and are paid at once. The card does not go into her collection, and the money
  // finds the purse full, so both have to turn up among the presents.
  EXPECT_EQ(me.jewels, jewels + 50);
  EXPECT_EQ(me.cards.size(), cards);
  EXPECT_EQ(me.money, MOST_MONEY);
  const auto waits = [&me](int kind, int thing) {
    // Money has no id of its own and is looked for as thing 0.
    return std::ranges::any_of(me.presents, [=](const auto& present) {
      return present.second.kind == kind && present.second.thing == thing;
    });
  };
  EXPECT_TRUE(waits(game::ItemType::CARD, ITS_CARD));
  EXPECT_TRUE(waits(game::ItemType::MONEY, 0));
}

TEST_F(RulesTest, OpenTheSceneThatAChoiceLeadsTo) {
  Begin("step-1300");
  Json request = {{"type", 10}, {"id", 8000}, {"read", 1}};
  request["choices"] = Json::parse(R"([{"subevt":"main_8000","swtid":1,"casid":2}])");
  request["rwditems"] = Json::parse(R"([{"subevt":"main_8000","rwdid":7,"items":[{"id":8109,"qty":1}]}])");
  const int jewels = Me().jewels;
  const Json reply = Ask(Prot::ReadStory, request);
  EXPECT_EQ(reply["fgem"], jewels + 30);
  EXPECT_EQ(Me().items[8109].count, 1);
  // A story is kept under its type times 100,000,000 plus its id: type 10 and scene 13091. Only
  // the scene of the answer given may open, not the one beside it.
  EXPECT_TRUE(Me().stories.contains(1'000'013'091));
  EXPECT_FALSE(Me().stories.contains(1'000'013'090));
  EXPECT_EQ(Ask(Prot::ReadStory, request)["fgem"], jewels + 30) << "a second reading pays nothing";
  EXPECT_EQ(Me().items[8109].count, 1);
  Json invented = request;
  // The story has no such reward at this place. The whole request is refused, although its other
  // parts are right.
  invented["rwditems"][0]["rwdid"] = 8;
  EXPECT_EQ(CodeOf(Prot::ReadStory, invented), WRONG_SUM);
  const Json held = Ask(Prot::GetStoryChoiceReward, {{"type", 10}, {"id", 8000}});
  EXPECT_EQ(held["choices"], request["choices"]);
  // What comes back names the places already paid, without their items.
  EXPECT_EQ(held["rwditems"], Json::parse(R"([{"subevt":"main_8000","rwdid":7}])"));

  request["choices"][0]["casid"] = 1;
  Ask(Prot::ReadStory, request);
  EXPECT_EQ(Ask(Prot::GetStoryChoiceReward, {{"type", 10}, {"id", 8000}})["choices"].size(), 2u)
      << "both answers have been given once";
}

TEST_F(RulesTest, PayEverythingThatOnePlaceOfAStoryHolds) {
  Begin("step-1300");
  // Both entries name the same place. Marking the place as paid after the first would lose the
  // second.
  Ask(Prot::ReadStory, {{"type", 10}, {"id", 8000}, {"rwditems", Json::parse(R"([
      {"subevt":"main_8000","rwdid":7,"items":[{"id":8105,"qty":1}]},
      {"subevt":"main_8000","rwdid":7,"items":[{"id":8109,"qty":1}]}])")}});
  EXPECT_EQ(Me().items[8105].count, 1);
  EXPECT_EQ(Me().items[8109].count, 1);
}

TEST_F(RulesTest, AnOpeningStoryCountsForItsEventOnceItIsRead) {
  const auto is_read = [&] {
    return Ask(Prot::GetIsReadEventStory, {{"openid", 2}, {"storyid", 201}})["read"];
  };
  Begin("done");
  EXPECT_EQ(is_read(), 0);
  // No further call is needed to tell the event that its story was read.
  Ask(Prot::ReadStory, {{"type", 40}, {"id", 201}});  // and the game is closed
  EXPECT_EQ(is_read(), 1);
}

TEST_F(RulesTest, AClockThatWasWrongCostsNothingForGood) {
  constexpr std::int64_t IN_2099 = 4'070'908'800;
  constexpr int ISLANDER = 22;
  Player& me = Begin("step-1020");
  const std::size_t presents = me.presents.size();
  ASSERT_GT(presents, 0u);
  clock::UseVirtual(IN_2099);
  Ask(Prot::Gift_GetGiftList);
  // The box itself is counted, not the list that was sent: with the clock in 2099 nothing may be
  // thrown away for being out of date.
  EXPECT_EQ(me.presents.size(), presents);
  clock::UseVirtual(2'218'158'000);
  // Times that lie far ahead once the clock is right again. Taken literally, they would hold back
  // the thanks and the answer to her request until 2099.
  me.friends.thanked = IN_2099;
  me.friends.lent = 3;
  me.friends.ties[ISLANDER] = {Friendship::ASKED, IN_2099};
  EXPECT_EQ(Ask(Prot::FriendIncentive_CheckFriendIncentive)["first"], 1);
  // A day later her request is accepted, in spite of the date it bears.
  clock::UseVirtual(2'218'158'000 + 86'400);
  Ask(Prot::FriendIncentive_CheckFriendIncentive);
  EXPECT_EQ(me.friends.ties[ISLANDER].state, Friendship::FRIENDS);
}

TEST_F(RulesTest, TheFirstRunGivesEverythingOnce) {
  // Set back by one step, so that the presents of step 1020 are still to come.
  Begin("step-1020").guides[1] = 1010;
  const std::size_t presents = Me().presents.size();
  EXPECT_EQ(CodeOf(Prot::Tutorial_PushGifts), INVALID_INPUT) << "the guide would stay where it is";
  // The same request twice: the first is accepted and moves the guide, the second finds it there
  // already and is refused. The three presents therefore come once.
  for (const int code : {OK, INVALID_INPUT})
    EXPECT_EQ(CodeOf(Prot::Tutorial_PushGifts, {{"tutchn", 1}, {"tutstep", 1020}}), code);
  EXPECT_EQ(Me().presents.size(), presents + 3);

  // A copy, not a reference: it has to keep the amounts from before the request.
  Player before = Begin("step-1610");  // who may hold none: a battle drops what its lot says
  Ask(Prot::Tutorial_AddMoneyItems, {{"tutchn", 1},
                                     {"tutstep", 1630},
                                     {"money", 9999},
                                     {"items", Json::parse(R"([{"id":1001,"qty":9},{"id":3201,"qty":9}])")}});
  EXPECT_EQ(Me().money - before.money, 500) << "what the first panel costs, whatever is asked for";
  // Nine are asked for and two are given. The other item, which the step does not give, stays as
  // it was.
  EXPECT_EQ(Me().items[3201].count - before.items[3201].count, 2);
  EXPECT_EQ(Me().items[1001].count, before.items[1001].count);
}

TEST_F(RulesTest, AWalkerGivesOnceWhenEnoughListenersAreWon) {
  Begin("rich");
  const auto meet = [&] { return CodeOf(Prot::Quest_ReceiveWalkReward, {{"wlkcrid", 8}}); };
  for (auto& [id, quest] : Me().quests) quest.fans = 0;
  EXPECT_EQ(meet(), INVALID_INPUT);
  for (auto& [id, quest] : Me().quests) quest.fans = 1'000'000;
  EXPECT_EQ(meet(), OK);
  // The second call is accepted as well, so the code cannot show whether she was paid twice; her
  // items can.
  const Json given = WriteRecord(Me())["items"];
  EXPECT_EQ(meet(), OK) << "the first reply may be lost";
  EXPECT_EQ(WriteRecord(Me())["items"], given);
}

// A reward may come into the table after a player has passed its level.
TEST_F(RulesTest, ABondThatIsOlderThanItsRewardIsPaidOnce) {
  constexpr int DRIVER = 8, HIS_CARD = 82000, MUCH = 1400, LEVEL_7 = 85;
  Player& me = Begin("rich");
  // The bond belongs to the card, but what has been paid for it is kept by character. Raising the
  // one and erasing the other makes a bond that is far along with rewards still unpaid.
  me.trust[HIS_CARD] = MUCH;
  me.trust_paid.erase(DRIVER);
  // Braces make a list of this one number. The next reply must not contain the field, not even as
  // an empty list.
  EXPECT_EQ(Ask(Prot::LoginBonus_CheckLoginBonus)["rcvcrtstrwdids"], Json{LEVEL_7});
  EXPECT_FALSE(Ask(Prot::LoginBonus_CheckLoginBonus).contains("rcvcrtstrwdids"));
}

TEST_F(RulesTest, AnOpenStoryCostsNothingMore) {
  constexpr int KEY = 10001, STORY = 201;
  Player& me = Begin("done");
  // Type 40 and story 201 in one key; without the entry the story is closed.
  me.stories.erase(4'000'000'000 + STORY);
  me.items[KEY].count = 10;
  for (int calls = 0; calls < 2; ++calls) {
    const Json reply = Ask(Prot::StoryOpenStory, {{"type", 40}, {"id", STORY}});
    // Ten keys less three leave seven, and the second call must answer with the same seven.
    EXPECT_EQ(reply["items"], Json::parse(R"([{"id":10001,"qty":7}])"));
  }
}

TEST_F(RulesTest, APhonesGameServiceKnowsOneAccount) {
  using game::LinkChecks::PLAY_GAME;
  const std::string somebody = "G:731";
  Begin("done");
  // An account with another id, to show that the search compares ids instead of taking the first
  // account with a link.
  m_World->AllPlayers().Create().links[PLAY_GAME] = "G:1";  // and is not taken for another
  Player& former = m_World->AllPlayers().Create();
  former.links[PLAY_GAME] = somebody;
  // The key comes first, because the proof sent with the link is worked out from the user id and
  // this key.
  const int key = Ask(Prot::Link_GenerateLinkKey)["key"];
  Ask(Prot::Link_SetLinkPlayGame, {{"playGameUserID", somebody},
                                   {"validation", game::LinkChecks::OfLink(somebody, key)},
                                   {"key", key},
                                   {"overwrite", 1}});
  EXPECT_EQ(Me().links[PLAY_GAME], somebody);
  EXPECT_FALSE(former.links.contains(PLAY_GAME)) << "a new phone would get the account of before";
}

TEST_F(RulesTest, WhatDoesNotFitWaits) {
  const FixedChance first([](int) { return 0; });
  constexpr int QUEST = 200101, STICKER = 2001, TICKET = 11011, WALKER = 8, FROM_WALKER = 7108,
                FROM_STORY = 8109;
  constexpr int FULL = 99'999, MOST = 99'999'999;
  Player& me = Begin("rich");
  me.presents.clear();
  // An empty record makes the next performance her first here, so the first star and the first
  // reward of the event are due.
  me.quests[QUEST] = {};
  me.stories.erase(1'000'008'000);
  // Jewels stand at their limit and every item that she has is full, so rewards of these kinds
  // have nowhere to go but the present box.
  me.jewels = MOST;
  for (auto& [id, item] : me.items) item.count = FULL;
  for (auto& [id, quest] : me.quests) quest.fans = 1'000'000;
  const auto perform = [&] {
    const int key = Ask(Prot::Quest_StartQuest, {{"quid", QUEST}})["key"];
    Ask(Prot::Quest_FinishQuest,
        {{"quid", QUEST}, {"key", key}, {"cl", 1}, {"star1", 1}, {"scrrnk", 4}, {"fancnt", 60}});
  };
  perform();
  Ask(Prot::Quest_ReceiveWalkReward, {{"wlkcrid", WALKER}});
  Ask(Prot::ReadStory, {{"type", 10}, {"id", 8000}, {"rwditems", Json::parse(R"([
      {"subevt":"main_8000","rwdid":7,"items":[{"id":8109,"qty":1}]}])")}});

  const auto waiting = [&] {
    // Several presents share thing 0, so a map with unique keys would drop some. Equal keys keep
    // the order in which they were added, which means that the expected list fixes the order of
    // the slots too.
    std::multimap<int, int> list;
    for (const auto& [slot, present] : me.presents) list.emplace(present.thing, present.count);
    return list;
  };
  // Five drops and the first star bring the same; 3,000 coins are the event's first reward.
  EXPECT_EQ(waiting(),
            (std::multimap<int, int>{
                {0, 20}, {0, 3000}, {0, 30}, {STICKER, 6}, {TICKET, 1}, {FROM_WALKER, 1}, {FROM_STORY, 1}}));

  perform();
  EXPECT_EQ(waiting().count(STICKER), 1) << "each performance left a present of its own";
  // Six were waiting and five drops join them; the first star pays only once.
  EXPECT_EQ(waiting().find(STICKER)->second, 11);
  for (auto& [slot, present] : me.presents) {
    // 99,999 / 10 - 2 is 9,997. Five more would make 10,002, too many to be taken at one time, so
    // a second present has to begin.
    if (present.thing == STICKER) present.count = FULL / 10 - 2;
  }
  perform();
  EXPECT_EQ(waiting().count(STICKER), 2) << "a present can only be taken whole";
}

class FreePracticeRules : public RulesTest {
 protected:
  // Every test of this group starts with the rich player and needs no Begin of its own.
  FreePracticeRules() { Begin("rich"); }
  // Returns the code instead of checking it, so that a refusal can be tested with the same call.
  int Seat(std::vector<int> outfits) {
    return CodeOf(Prot::FreePractice_UpdateFreePracticeDecks,
                  {{"decks", Json::array({Json{{"deckID", 1}, {"avatarIDs", outfits}}})}});
  }
  int StartMenu(int id) { return CodeOf(Prot::FreePractice_StartFreePractice, {{"menuid", id}}); }
  Json Menus() { return Ask(Prot::FreePractice_GetFreePractice)["practiceMenu"]; }

  const std::vector<int> m_Five{1001, 2001, 3001, 4001, 5001};
  // Answers a draw with its last choice. As a member it is ready before Begin runs and lasts for
  // the whole test.
  const FixedChance m_NoLuck{[](int choices) { return choices - 1; }};
};

TEST_F(FreePracticeRules, NeedsFiveDifferentMembersAndAMenuOnOffer) {
  EXPECT_EQ(Seat({1001, 1001, 3001, 4001, 5001}), INVALID_INPUT);
  EXPECT_EQ(Seat({1001, 2001, 3001, 4001, 99}), INVALID_INPUT);
  // An empty seat, written as 0, may be stored, but no practice can begin with it.
  EXPECT_EQ(Seat({1001, 2001, 3001, 4001, 0}), OK);
  EXPECT_EQ(StartMenu(1), INVALID_INPUT);
  Seat(m_Five);
  EXPECT_EQ(StartMenu(2), INVALID_INPUT) << "the first comes first";
  EXPECT_EQ(StartMenu(3), NOT_ON_SALE) << "it is Monday";
  // Five days after Monday is Saturday: now the third menu is on offer, while the second still
  // waits for the first.
  engine::clock::AdvanceVirtual(5 * 86'400);
  EXPECT_EQ(Menus(), Json::parse("[1,3]"));
  EXPECT_EQ(Ask(Prot::Campaign_GetPracticeCampaignList)["practiceCampaignList"].size(), 1u);
  Me().lp = 0;
  // LP come back with time. Moving their clock along with the five days keeps her at 0, which is
  // what the next line needs.
  Me().lp_time += 5 * 86'400;
  EXPECT_EQ(StartMenu(3), NOT_ENOUGH_LP);
}

TEST_F(FreePracticeRules, IsPaidOnceWhenItsTimeIsUp) {
  Seat(m_Five);
  // Level and experience of two members, both just below the next level. The first goes up and
  // carries 3 points over; the second reaches the highest level, 10, and the rest is dropped.
  Me().practice.standings = {{1, {2, 98}}, {2, {9, 449}}};
  constexpr int MOST = 99'999'999, THREE_A_WEEK = 30000004, BADGES = 9000;
  const int badges = Me().items[BADGES].count;
  // Room for 20 coins only. The practice pays 50, so 20 fill the purse and 30 become the one
  // present found at the end.
  Me().money = MOST - 20;
  Me().exp = 0;
  Me().presents.clear();
  Me().pieces.clear();
  EXPECT_EQ(StartMenu(1), OK);
  EXPECT_EQ(StartMenu(1), INVALID_INPUT);
  // After 59 seconds it is too early, and one second later it is time.
  engine::clock::AdvanceVirtual(59);
  EXPECT_EQ(CodeOf(Prot::FreePractice_FinishFreePractice), INVALID_INPUT);
  engine::clock::AdvanceVirtual(1);
  const Json result = Ask(Prot::FreePractice_FinishFreePractice);
  EXPECT_EQ(result["charaData"][0], Json::parse(R"({"id":1,"lv":3,"exp":3,"maxlv":10})"));
  EXPECT_EQ(result["charaData"][1], Json::parse(R"({"id":2,"lv":10,"exp":0,"maxlv":10})"));
  EXPECT_EQ(result["bonuses"], Json::parse("[7,7]"));
  EXPECT_EQ(Me().items[BADGES].count, badges + 2);
  EXPECT_EQ(Me().missions[THREE_A_WEEK].progress, 1);
  EXPECT_EQ(Me().exp, result["addexp"]);
  EXPECT_EQ(Me().pieces[1], 1);

  // Puts the count of calls back by one, so the next request looks like the last one sent again.
  // It must bring the same reply without a second payment; the one after it, with a new number,
  // finds no practice to finish.
  --m_Calls;  // the reply was lost, and the client asks again
  EXPECT_EQ(Ask(Prot::FreePractice_FinishFreePractice), result);
  EXPECT_EQ(CodeOf(Prot::FreePractice_FinishFreePractice), INVALID_INPUT);
  EXPECT_EQ(Me().money, MOST);
  ASSERT_EQ(Me().presents.size(), 1u);
  EXPECT_EQ(Me().presents.begin()->second.count, 30) << "what a full purse leaves waits";
  // The first menu has been done, which opens the second; on a Monday the third is not there.
  EXPECT_EQ(Menus(), Json::parse("[1,2]"));
}

TEST_F(FreePracticeRules, TheLuckOfTheWeekendHoldsForWhatBeginsThen) {
  constexpr int GREAT_SUCCESS = 2, ON_SUNDAY = 6 * 86'400 + 13 * 3600 - 30;  // half a minute before midnight
  // A draw among 100 gets 15, any other gets its first choice.
  const FixedChance luck([](int choices) { return choices == 100 ? 15 : 0; });
  Seat(m_Five);
  // From Monday 11:00, six days and 13 hours lead to the midnight that ends Sunday, and 30 seconds
  // less to 23:59:30.
  engine::clock::AdvanceVirtual(ON_SUNDAY);
  EXPECT_EQ(StartMenu(1), OK);
  engine::clock::AdvanceVirtual(60);
  // Finished at half a minute past midnight, on Monday, yet judged by the moment at which it
  // began.
  EXPECT_EQ(Ask(Prot::FreePractice_FinishFreePractice)["eft"], GREAT_SUCCESS);
}

}  // namespace
}  // namespace sample
