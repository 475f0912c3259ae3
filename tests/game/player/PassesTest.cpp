/*
 * Checks when a bought pass counts as running, how its benefits are used up and how the list of
 * passes is fetched. Hold feeds a list to NowSubscriptionList as the server would send it.
 * CheckSubscription then judges the pass by the clock, and the benefit methods compare the uses in
 * the reply with the counts in the master table.
 */
#include "game/player/NowSubscriptionList.h"
#include "game/server/calls/ShopCalls.h"
#include "game/shop/data/MPaymentSubscriptionBenefit.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

constexpr std::int64_t NEVER = 2145906000;  // how the server writes an open end

class PassesTest : public PlayerTest {
 protected:
  PassesTest() {
    // Benefits 11, 12 and 14 share type 1, but 14 belongs to version 2 and is not offered here,
    // though none of its 9 uses is spent.
    MasterData::Get()->mPaymentSubscriptionBenefit = MPaymentSubscriptionBenefit::Create(
        "id,goods_id,type,count,version_id\n11,1,1,2,1\n12,1,1,3,1\n13,1,2,1,1\n14,1,1,9,2\n");
  }
  static std::int64_t Now() { return Util::SvrDate().GetUnixTime(); }
  static std::string Pass(int gdsid, std::int64_t opndt, std::int64_t lmdt, std::int64_t usinglmdt,
                          std::int64_t nextmonbnfdt, std::string benefits = "") {
    return Format(R"({{"gdsid":{0},"opndt":{1},"lmdt":{2},"usinglmdt":{3},"nextmonbnfdt":{4},"bnfs":[{5}]}})",
                  gdsid, opndt, lmdt, usinglmdt, nextmonbnfdt, benefits);
  }
  void Hold(const std::string& passes) {
    list->SetSubscript(Json("{\"subscriptionList\":[" + passes + "]}"));
  }
  // Initialised after the base constructor has run, so user is already set.
  std::shared_ptr<NowSubscriptionList> list = user->nowSubscriptionList;
};

TEST_F(PassesTest, HoldFromTheirFirstSecondToTheirLast) {
  SetCalendar("2040/01/01 05:00:00");  // seconds need more than 32 bits
  const std::int64_t now = Now();
  // The opening second belongs to the pass and the closing one does not. A usinglmdt still ahead
  // keeps just the benefits alive, while a nextmonbnfdt ahead keeps membership too, unless the
  // other ends are open as well. Pass 2 gives benefits without membership.
  const struct {
    std::string passes;
    bool member, benefits;
  } CASES[] = {
      {"", false, false},
      {Pass(1, now, now + 1, 0, 0), true, true},
      {Pass(1, now + 1, now + 9, 0, 0), false, false},
      {Pass(1, now - 9, now, 0, 0), false, false},
      {Pass(2, now, now + 1, 0, 0), false, true},
      {Pass(1, now - 9, now - 1, now + 1, now - 1), false, true},
      {Pass(1, now - 9, now - 1, now - 1, now + 1), true, true},
      {Pass(1, now - 9, now + 1, now + 1, NEVER), true, true},
      {Pass(1, now - 9, NEVER, NEVER, NEVER), false, false},  // nothing says that it runs
      // The one opened last counts, of equal ones the first.
      {Pass(1, now - 9, now + 9, 0, 0) + "," + Pass(2, now - 1, now + 9, 0, 0), false, true},
      {Pass(1, now - 9, now - 1, 0, 0) + "," + Pass(1, now - 9, now + 9, 0, 0), false, false},
  };
  using Type = NowSubscriptionList::CheckSubscriptionType;
  for (const auto& one : CASES) {
    Hold(one.passes);
    EXPECT_EQ(list->CheckSubscription(Type::OPEN), one.member) << one.passes;
    EXPECT_EQ(list->CheckSubscription(Type::BEN), one.benefits) << one.passes;
  }
}

TEST_F(PassesTest, BenefitsAreUsedUp) {
  // For type 1, benefit 11 has used 2 of 2 and 12 has used 1 of 3, so 12 is the one found. Type 2
  // has only 13, used 1 of 1, which gives -1 and sets the pass to 0.
  Hold(Pass(1, Now(), Now() + 9, 0, 0,
            R"({"id":99,"cnt":0},{"id":14,"cnt":0},{"id":11,"cnt":2},{"id":12,"cnt":1},{"id":13,"cnt":1})"));
  int pass = 0;
  EXPECT_TRUE(list->CheckStamina());
  EXPECT_EQ(list->GetBenefitId(1, pass), 12);
  EXPECT_EQ(pass, 1);
  EXPECT_FALSE(list->Checkgacha());
  EXPECT_EQ(list->GetBenefitId(2, pass), -1);
  EXPECT_EQ(pass, 0);

  // Pass 2 is not held, so this use changes nothing; the same call for pass 1 brings benefit 12 to
  // 3 of 3.
  list->AddItem(2, 12, 2);
  EXPECT_TRUE(list->CheckStamina());
  list->AddItem(1, 12, 2);
  EXPECT_FALSE(list->CheckStamina());
}

TEST_F(PassesTest, AreFetchedAnewOrEndTheSession) {
  Hold(Pass(1, 1, 2, 0, 0));
  // Without a date the list counts as not loaded; Connect must set it again.
  user->m_SubscrLastUpdateDate.reset();
  Reply("{\"code\":0,\"subscriptionList\":[" + Pass(7, 1, 2, 0, 0) + "]}");
  Run(list->Connect());
  ASSERT_EQ(list->subscriptionList.size(), 1u);
  EXPECT_EQ(list->subscriptionList[0]->gdsid, 7);
  EXPECT_TRUE(user->m_IsLoadSubscInfo());

  // Connect asks again although the list is current. This code ends the session, and pass 7 must
  // not outlive it.
  Reply(R"({"code":30000})");
  Run(list->Connect());
  EXPECT_NE(screen.ended, "");
  EXPECT_TRUE(list->subscriptionList.empty());
}

}  // namespace
}  // namespace game
