/*
 * Checks what all calls share: the session's keys, the repeated tries, the dialogs that end a
 * session and the replies that count as lost. Each test queues replies, runs simple calls and
 * looks at the state of DBConnect, the recorded screen and the bodies sent. The state carries over
 * from call to call, so the order of the calls within a test matters.
 */
#include "engine/base/Clock.h"
#include "game/player/TemporaryData.h"
#include "game/util/Clocks.h"
#include "tests/game/server/CallTest.h"

namespace game {
namespace {

using ResultCode = DBConnect::ResultCode;
using Status = DBConnect::Status;

TEST_F(CallTest, SendsTheSessionsKeysAndTakesThoseOfTheReply) {
  // The name contains text that looks like a code key. The reply must be parsed, not searched, or
  // the call would seem to have failed with 5.
  Reply(R"({"code":0,"tid":"t1","svrtm":1600000000,"missionUpdates":[{"miid":7,"prg":2,"stat":0},)"
        R"({"miid":20000007,"prg":1,"stat":1}],"subscription":0,"name":"\u4e2d\",\"code\":5"})");
  Run(connect->GetMenuStatus());
  EXPECT_TRUE(connect->IsCompleted());
  EXPECT_EQ(connect->m_ResponseJson.getString("name"), "中\",\"code\":5");
  EXPECT_EQ(Util::SvrDate().GetUnixTime(), 1600000000);
  EXPECT_EQ(DBConnect::SUBSC_STATE_, DBConnect::SUBSC_STATE::NONE);
  ASSERT_TRUE(connect->GetCommonMission());
  EXPECT_EQ(connect->GetCommonMission()->size(), 2u);
  // Both updates are kept for GetCommonMission, but only the one with stat 1 is reported as
  // cleared.
  EXPECT_EQ(screen.calls, std::vector<std::string>{"mission 20000007"});

  connect->m_Sid = "s\"1";
  Reply(R"({"code":30002,"message":"poor"})");
  Run(connect->GetMenuStatus());
  EXPECT_FALSE(connect->IsCompleted());
  EXPECT_EQ(connect->m_Error, "poor");
  EXPECT_FALSE(connect->GetCommonMission());
  // The second reply has no subscription, which puts the state back to START.
  EXPECT_EQ(DBConnect::SUBSC_STATE_, DBConnect::SUBSC_STATE::START);
  Run(connect->GetMenuStatus());

  // The cid rises with each answered call, even a refused one. The tid is the one from the reply
  // just before: t1 goes out once, then an empty one, as the second reply brought none.
  const std::vector<std::string> sent = {R"({"dummy":0,"cid":"0","pl":3,"sid":"","tid":""})",
                                         R"({"dummy":0,"cid":"1","pl":3,"sid":"s\"1","tid":"t1"})",
                                         R"({"dummy":0,"cid":"2","pl":3,"sid":"s\"1","tid":""})"};
  EXPECT_EQ(Requests(), sent);
}

TEST_F(CallTest, RepeatsOnlyFailedTransfersAndWithTheSameBytes) {
  // A closed connection and a status of 500 both count as failed transfers, so the third try gets
  // the real reply.
  ReplyRaw("");
  ReplyRaw(HttpAnswer("500 Internal Server Error", "<html>"));
  Reply(R"({"code":0})");
  const double start = clock::RealSeconds();
  Run(connect->GetMenuStatus());
  EXPECT_TRUE(connect->IsCompleted());
  EXPECT_EQ(connect->m_Error, "");
  // The two repeats wait at least 0.4 seconds between them.
  EXPECT_GE(clock::RealSeconds() - start, 0.4);
  std::vector<std::string> sent = Requests();
  ASSERT_EQ(sent.size(), 3u);
  // The cid is part of these bytes, so it must not rise between tries.
  EXPECT_EQ(sent[0], sent[1]);
  EXPECT_EQ(sent[0], sent[2]);

  std::string cut = HttpAnswer("200 OK", R"({"code":0,"tid":"lost"})", "Connection: close\r\n");
  // The body loses its last 5 bytes. Such a reply is not used in part, or its tid would replace
  // the kept one.
  cut.resize(cut.size() - 5);
  for (int i = 0; i < 3; ++i) ReplyRaw(cut);
  connect->m_Tid = "kept";
  Run(connect->GetMenuStatus());
  EXPECT_EQ(connect->m_Status, Status::FAILED);
  // The result code stays OK when the transfer fails, so it cannot tell success on its own;
  // IsCompleted also says no.
  EXPECT_EQ(connect->m_ResultCode, ResultCode::OK);
  EXPECT_FALSE(connect->IsCompleted());
  EXPECT_FALSE(connect->HasReply(connect->m_ResponseJson));
  EXPECT_NE(connect->m_Error, "");
  // Just the first call has raised the count.
  EXPECT_EQ(connect->m_Cid, 1);
  EXPECT_EQ(connect->m_Tid, "kept");
}

TEST_F(CallTest, EndsTheSessionWithTheTextThatFits) {
  struct Case {
    Step (*call)(DBConnect* connect);
    const char* reply;
    const char* ended;
  };
  const auto home = [](DBConnect* connect) { return connect->GetHomeInfo(); };
  const auto draws = [](DBConnect* connect) { return connect->GetGachaGoodsList(0); };
  const auto bag = [](DBConnect* connect) { return connect->RunItemGacha(1, 1); };
  // An empty body ends both item calls, but under different titles. Code 2 and service 0 lead to
  // the notice, while code 1 is left to the caller and ends nothing.
  const Case cases[] = {
      {home, "<html>busy</html>", "連線異常|發生連線異常。|將回到標題。"},
      {home, R"({"tid":"x"})", "連線異常|發生連線異常。|將回到標題。"},
      {home, R"({"code":0,"cards":[{"id":1})", "連線異常|發生連線異常。|將回到標題。"},
      {draws, "", "確認|發生連線異常。|將回到標題。"},
      {bag, "", "連線異常|發生連線異常。|將回到標題。"},
      {home, R"({"code":2})", "公告|現在無法進行遊戲。|將回到標題畫面。"},
      {home, R"({"code":0,"service":0})", "公告|現在無法進行遊戲。|將回到標題畫面。"},
      {home, R"({"code":0,"service":1})", ""},
      {home, R"({"code":1})", ""},
  };
  for (const Case& one : cases) {
    Reply(one.reply);
    Run(one.call(connect));
    EXPECT_EQ(screen.ended, one.ended) << one.reply;
  }
  // After the reply with code 1 the text speaks of a long time without a reaction. Reset must
  // clear that, or a later connection error would show the wrong reason.
  EXPECT_EQ(connect->CreateDialogText().texts[0], "因為長時間沒有反應，");
  connect->Reset();
  EXPECT_EQ(connect->CreateDialogText().texts[0], "發生連線異常。");
}

// Where a call is to bring something, "all is well" alone is a lost reply.
TEST_F(CallTest, TakesAReplyThatBringsNothingForALostOne) {
  struct Case {
    Step (*call)(DBConnect* connect);
    const char* reply;
    bool hasCome;
  };
  const auto home = [](DBConnect* connect) { return connect->GetHomeInfo(); };
  const auto cake = [](DBConnect* connect) { return connect->GiveCake({2301, 1}); };
  // A tid alone does not count as something brought, and neither does a result of 0. A refusal is
  // an answer in itself, and GetMenuStatus expects nothing more than its code.
  const Case cases[] = {
      {home, R"({"code":0,"rnk":5})", true},
      {home, R"({"code":0,"tid":"t1"})", false},
      {home, R"({"code":3})", true},
      {cake, R"({"code":0,"result":0})", false},
      {cake, R"({"code":0,"result":1})", true},  // refused, which brings nothing either
      {[](DBConnect* connect) { return connect->GetMenuStatus(); }, R"({"code":0})", true},
  };
  for (const Case& one : cases) {
    Reply(one.reply);
    Run(one.call(connect));
    // A lost reply ends as FAILED with an empty m_ResponseJson, like a failed transfer, but it
    // still raises the cid.
    EXPECT_EQ(connect->m_Status, one.hasCome ? Status::SUCCESSED : Status::FAILED) << one.reply;
    EXPECT_EQ(static_cast<bool>(connect->m_ResponseJson), one.hasCome) << one.reply;
  }
  EXPECT_EQ(connect->m_Cid, std::ssize(cases));  // the server has counted them all
}

}  // namespace
}  // namespace game
