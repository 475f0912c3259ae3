// What testers may ask of the server, and players may not.
#include "sample/server/Protocols.h"
#include "sample/server/rules/Chance.h"
#include "tests/sample/server/RulesTest.h"

namespace sample {
namespace {

// The item that holds the points of event 1, and a quest that a player cannot start yet.
constexpr int POINT_ITEM = 11012, LOCKED_QUEST = 228;

class TestMenuRules : public RulesTest {
 protected:
  TestMenuRules() {
    Begin("done");
    m_World->switches.testers = true;
  }
};

TEST_F(TestMenuRules, NoneOfItAnswersAPlayer) {
  m_World->switches.testers = false;
  // Each call below offers money, so an unchanged sum shows that none of them took effect.
  const int money = Me().money;
  // The last ten numbers of each hundred, and those of the clock.
  for (int protocol = 20000; protocol < 30000; ++protocol) {
    // Numbers without a handler are skipped: 20089 is passed over, while 20090 is tried if it is
    // answered.
    if (!IsAnswered(protocol) || (protocol % 100 < 90 && protocol != 29902 && protocol != 29903)) continue;
    EXPECT_EQ(CodeOf(protocol, {{"money", 1}}), NOT_IMPLEMENTED) << protocol;
  }
  EXPECT_EQ(Me().money, money);
  // From here on the calls are ones players may make, each with a field meant for testers. The
  // field must count for nothing, so the quest stays locked.
  EXPECT_EQ(CodeOf(Prot::Quest_StartQuest, {{"quid", LOCKED_QUEST}, {"aloneMode", 1}}), INVALID_INPUT);
  // Takes the bonus that is due, so the forced day below is the only thing that could fill the
  // list again.
  Ask(Prot::LoginBonus_CheckLoginBonus);
  Ask(Prot::FriendIncentive_CheckFriendIncentive);
  EXPECT_TRUE(Ask(Prot::LoginBonus_CheckLoginBonus, {{"forceStepDays", 1}})["loginBonusList"].empty());

  // Draws give their last choice, so effect 1 and no boss are the plain results; the forced effect
  // 2 would stand out.
  const FixedChance noLuck([](int choices) { return choices - 1; });
  const Json lesson =
      Json::parse(R"({"slid":1,"mny":100,"exp":100,"items":[{"id":2001,"qty":1}],"forceEffect":2})");
  EXPECT_EQ(Ask(Prot::Card_GrowCard, lesson)["eft"], 1);
  EXPECT_EQ(Ask(Prot::Quest_StartQuest, {{"quid", 4}, {"forceBoss", 1}})["bossid"], 0);
  EXPECT_EQ(CodeOf(Prot::Quest_ReceiveWalkReward, {{"wlkcrid", 9}, {"force", 1}}), INVALID_INPUT);
}

TEST_F(TestMenuRules, ANodeTriedAloneLeavesNoRecord) {
  const Json start = Ask(Prot::Quest_StartQuest, {{"quid", LOCKED_QUEST}, {"aloneMode", 1}});
  // The key from the start is needed to finish. This must stop the test on failure, because a
  // refused finish would leave no record either and the next check would pass for nothing.
  ASSERT_EQ(CodeOf(Prot::Quest_FinishQuest, {{"quid", LOCKED_QUEST}, {"key", start["key"]}, {"cl", 1}}), OK);
  EXPECT_FALSE(Me().quests[LOCKED_QUEST].cleared);
}

TEST_F(TestMenuRules, EventPointsMoveWithTheirSeasonButNotWithTheBag) {
  // Sets a season's points to a value rather than adding to them, and returns the whole reply.
  const auto set = [&](int season, int points) {
    return Ask(Prot::Debug_SetEventPt, {{"evtid", 1}, {"ssnid", season}, {"setpt", points}});
  };
  set(0, 500);
  set(2, 300);
  // 500 and 300 make 800; lowering season 2 from 300 to 100 takes 200 off, which leaves 600 in
  // all.
  EXPECT_EQ(set(2, 100)["afterptInfo"], (Json{{"addup", 600}, {"qty", 600}, {"ssnpt", 100}}));
  EXPECT_EQ(set(4, 100)["code"], INVALID_INPUT);
  // Setting the item lowers what is held to 550, but the sum ever gained stays at 600.
  Ask(Prot::Debug_SetItems, {{"items", {{{"itemID", POINT_ITEM}, {"itemQty", 550}}}}});
  EXPECT_EQ(Me().items[POINT_ITEM].count, 550);
  EXPECT_EQ(Me().items[POINT_ITEM].ever, 600);
}

}  // namespace
}  // namespace sample
