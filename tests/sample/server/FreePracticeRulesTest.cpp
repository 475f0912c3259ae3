/*
 * Runs free practice from the seating of a deck to its pay. A deck of outfits has to be stored
 * before a menu can be started, and the result can be fetched only when the menu's time has
 * passed. The tests go through the server's calls and move the clock between them.
 */
#include "sample/server/rules/Chance.h"
#include "tests/sample/server/RULESFIXTURE"

namespace sample {
namespace {

class FreePracticeRules : public RulesTest {
 protected:
  FreePracticeRules() { Begin("rich"); }
  int Seat(std::vector<int> outfits) {
    return CodeOf(Prot::FreePractice_UpdateFreePracticeDecks,
                  {{"decks", Json::array({Json{{"deckID", 1}, {"avatarIDs", outfits}}})}});
  }
  int StartMenu(int id) { return CodeOf(Prot::FreePractice_StartFreePractice, {{"menuid", id}}); }
  Json Menus() { return Ask(Prot::FreePractice_GetFreePractice)["practiceMenu"]; }

  const std::vector<int> m_Five{1001, 2001, 3001, 4001, 5001};
  // Held by the fixture, so the last choice is taken throughout each test.
  const FixedChance m_NoLuck{[](int choices) { return choices - 1; }};
};

TEST_F(FreePracticeRules, NeedsFiveDifferentMembersAndAMenuOnOffer) {
  EXPECT_EQ(Seat({1001, 1001, 3001, 4001, 5001}), INVALID_INPUT);
  EXPECT_EQ(Seat({1001, 2001, 3001, 4001, 99}), INVALID_INPUT);
  // Zero leaves a seat empty. Such a deck may be stored, but no menu starts with it, as the next
  // line shows.
  EXPECT_EQ(Seat({1001, 2001, 3001, 4001, 0}), OK);
  EXPECT_EQ(StartMenu(1), INVALID_INPUT);
  Seat(m_Five);
  EXPECT_EQ(StartMenu(2), INVALID_INPUT) << "the first comes first";
  EXPECT_EQ(StartMenu(3), INVALID_INPUT) << "it is Monday";
  // Five days after Monday it is Saturday, when the third menu is on offer.
  engine::clock::AdvanceVirtual(5 * 86'400);
  EXPECT_EQ(Menus(), Json::parse("[1,3]"));
  EXPECT_EQ(Ask(Prot::Campaign_GetPracticeCampaignList)["practiceCampaignList"].size(), 1u);
  Me().lp = 0;
  // Moved along with the clock, or the LP would have grown back over the five days.
  Me().lp_time += 5 * 86'400;
  EXPECT_EQ(StartMenu(3), NOT_ENOUGH_LP);
}

TEST_F(FreePracticeRules, IsPaidOnceWhenItsTimeIsUp) {
  Seat(m_Five);
  // One member is about to rise a level, the other to reach the highest, where the experience left
  // over is dropped.
  Me().practice.standings = {{1, {2, 98}}, {2, {9, 449}}};
  const int money = Me().money;
  EXPECT_EQ(StartMenu(1), OK);
  EXPECT_EQ(StartMenu(1), INVALID_INPUT);
  // The first menu takes 60 seconds, and one second less is refused.
  engine::clock::AdvanceVirtual(59);
  EXPECT_EQ(CodeOf(Prot::FreePractice_FinishFreePractice), INVALID_INPUT);
  engine::clock::AdvanceVirtual(1);
  const Json result = Ask(Prot::FreePractice_FinishFreePractice);
  EXPECT_EQ(result["charaData"][0], Json::parse(R"({"id":1,"lv":3,"exp":3,"maxlv":10})"));
  EXPECT_EQ(result["charaData"][1], Json::parse(R"({"id":2,"lv":10,"exp":0,"maxlv":10})"));
  EXPECT_EQ(result["bonuses"], Json::parse("[7,7]"));

  --m_Calls;  // the reply was lost, and the client asks again
  // A repeated call gets the stored answer and no second pay. The call after it has a new number
  // and finds no practice to finish.
  EXPECT_EQ(Ask(Prot::FreePractice_FinishFreePractice), result);
  EXPECT_EQ(CodeOf(Prot::FreePractice_FinishFreePractice), INVALID_INPUT);
  EXPECT_EQ(Me().money, money + 50);
  // Finishing the first menu has opened the second.
  EXPECT_EQ(Menus(), Json::parse("[1,2]"));
}

}  // namespace
}  // namespace sample
