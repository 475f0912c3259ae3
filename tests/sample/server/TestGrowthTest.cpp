/*
 * Tests that trust and practice levels set by testers stay within what the game allows. Too high a
 * trust level is lowered to the card's limit, while an impossible practice level is refused and
 * changes nothing.
 */
#include "sample/server/Protocols.h"
#include "tests/sample/server/RulesTest.h"

namespace sample {
namespace {

class TestGrowthTest : public RulesTest {
 protected:
  TestGrowthTest() {
    Begin("done");
    m_World->switches.testers = true;
  }
  // One("slotIDs", 5) gives {"slotIDs":[5]}. Json::array is spelled out so that a single entry
  // still becomes a list.
  static Json One(const char* list, Json entry) { return {{list, Json::array({std::move(entry)})}}; }
};

TEST_F(TestGrowthTest, TrustIsSetUpToWhatTheCardAllowsAndReset) {
  // A copy, so card.id stays usable whatever the calls do to the player's cards.
  const auto [slot, card] = *Me().cards.begin();
  const auto set = [&](int level) {
    return Ask(Prot::Debug_AddTrustLevel, One("cardTrustLevels", {{"slotID", slot}, {"tlv", level}}));
  };
  // 999 is beyond any limit here, so the reply tells the card's highest level without the test
  // having to know it.
  const int most = set(999)["afterTrustLevels"][0]["tlv"];
  EXPECT_GT(most, 2);
  EXPECT_LT(most, 999);
  EXPECT_EQ(set(2)["afterTrustLevels"][0], (Json{{"slotID", slot}, {"tlv", 2}, {"texp", 0}}));

  // One unknown slot refuses the whole list, so the trust of the good slot must still be there.
  EXPECT_EQ(CodeOf(Prot::Debug_ResetCardTrustLevel, {{"slotIDs", {slot, 9999}}}), INVALID_INPUT);
  EXPECT_TRUE(Me().trust.contains(card.id));
  EXPECT_EQ(CodeOf(Prot::Debug_ResetCardTrustLevel, One("slotIDs", slot)), OK);
  EXPECT_FALSE(Me().trust.contains(card.id));
}

TEST_F(TestGrowthTest, PracticeLevelsMustBeOnesThatCanBeReached) {
  // Level 10 is the last and holds no exp, so 10 with 0 passes and 10 with 1 does not. 9999 is
  // more than level 1 can hold, and 777 is no known character.
  const std::tuple<int, int, int, int> CASES[] = {{1, 3, 1, OK},
                                                  {1, 10, 0, OK},
                                                  {1, 10, 1, INVALID_INPUT},
                                                  {1, 11, 0, INVALID_INPUT},
                                                  {1, 1, 9999, INVALID_INPUT},
                                                  {777, 2, 0, INVALID_INPUT}};
  for (const auto& [chara, level, exp, code] : CASES) {
    EXPECT_EQ(CodeOf(Prot::FreePractice_DebugAddFreePracticeCharaLevel,
                     One("charaLevels", {{"charaID", chara}, {"lv", level}, {"exp", exp}})),
              code)
        << chara << " " << level << " " << exp;
  }
  // The last accepted level; the refusals after it left no trace.
  EXPECT_EQ(Me().practice.standings[1].level, 10);
}

}  // namespace
}  // namespace sample
