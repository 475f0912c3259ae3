/*
 * Follows a request for a store review from the question to the server up to the screen. A type
 * that was already called ends at once; otherwise the server names the types it allows, and an
 * allowed one is reported with its time before the review opens. With NONE there is no question,
 * and the server version decides whether the time is reported. A failed report calls the failure
 * callback and opens no review.
 */
#include "game/player/StoreReview.h"

#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

using Util::StoreReviewType;

class StoreReviewTest : public PlayerTest {
 protected:
  // What came of it: the calls that were sent, then "review" or "failed".
  std::string Ask(StoreReviewType type) {
    const std::size_t before = Requests().size();
    std::string result;
    screen.calls.clear();
    Run(Util::RequestStoreReview(type, [&] { result = "failed"; }));
    if (!screen.calls.empty() && screen.calls.back() == "review") result = "review";
    const std::vector<std::string> requests = Requests();
    std::string sent;
    for (std::size_t i = before; i < requests.size(); ++i) {
      // What follows the cid is cut off, which is why the expected texts lack their closing brace.
      sent += requests[i].substr(0, requests[i].find(",\"cid\"")) + " ";
    }
    return sent + result;
  }
};

TEST_F(StoreReviewTest, TheServerChoosesTheMoment) {
  user->m_StoreReviewInfo.CalledTypes = {StoreReviewType::TUTORIAL_STORY};
  EXPECT_EQ(Ask(StoreReviewType::TUTORIAL_STORY), "");
  Reply(R"({"code":0,"callableTypes":[2]})");
  // The server allows type 2, which is not this one, so the question is sent but neither a review
  // nor a failure follows.
  EXPECT_EQ(Ask(StoreReviewType::AFTER_BATTLE), R"({"dummy":0 )");
  Reply(R"({"code":0,"callableTypes":[2]})");
  EXPECT_EQ(
      Ask(StoreReviewType::COMEBACK_LOGIN),
      R"({"dummy":0 {"lastcalltm":)" + std::to_string(Util::SvrDate().GetUnixTime()) + R"(,"type":2 review)");
  EXPECT_EQ(Ask(StoreReviewType::COMEBACK_LOGIN), "") << "once";
}

TEST_F(StoreReviewTest, OlderServersKeepTheTimeAlone) {
  EXPECT_EQ(Ask(StoreReviewType::NONE), "review");
  ConstData::ServerVersion = 12400;
  SetCalendar("2024/03/05 12:00:00");
  // The number is noon of that day at UTC+8.
  EXPECT_EQ(Ask(StoreReviewType::NONE), R"({"lastcalltm":1709611200 review)");
  Reply(R"({"code":30000})");
  EXPECT_EQ(Ask(StoreReviewType::NONE), R"({"lastcalltm":1709611200 failed)");
  EXPECT_EQ(screen.calls, (std::vector<std::string>{"connecting", "connected"}));
  ConstData::ServerVersion = 12300;
  EXPECT_EQ(Ask(StoreReviewType::NONE), "review");
}

}  // namespace
}  // namespace game
