/*
 * Checks the calls that make an account, sign it in, link it and move it, against prepared
 * replies. Send gives back the call's number and body for comparison to the byte, and the static
 * readers then take their results from m_ResponseJson. Account creation and sign-in carry facts
 * about the device, so the fixture sets these before each test.
 */
#include "game/server/calls/AccountCalls.h"

#include "engine/base/Digest.h"
#include "engine/device/Device.h"
#include "game/server/ClientKey.h"
#include "game/server/LoginWay.h"
#include "game/server/calls/LinkCalls.h"
#include "game/server/calls/NotifyCalls.h"
#include "tests/game/server/CallTest.h"

namespace game {
namespace {

// The device facts are shared by the whole program. m_Facts copies them before the constructor's
// body changes them, and the destructor puts them back for later tests.
class AccountCallsTest : public CallTest {
 protected:
  AccountCallsTest() {
    device::Facts().model = "Tab \"8\"";
    // Just the 33 after "API-" is sent, as osver.
    device::Facts().system = "Android OS 13 / API-33 (TQ3A)";
  }
  ~AccountCallsTest() override { device::Facts() = m_Facts; }
  static JSON2Object Json(std::string text) {
    return JSON2Object::loadJSON2Object(std::move(text), JSON2Style::SERVER);
  }

 private:
  const device::DeviceFacts m_Facts = device::Facts();
};

TEST_F(AccountCallsTest, AnAccountIsMadeWithOneTryAndSignsInWithItsKey) {
  const std::string device = R"("client":12600,"device":"Tab \"8\"","osver":"33"})";
  connect->m_Sid = "old";
  connect->m_Cid = 9;
  // The connection ends without an answer. CreateUser is not repeated, and the old sid is gone
  // although the call failed.
  ReplyRaw("");
  Run(connect->CreateUser("PUB"));
  EXPECT_EQ(Requests().size(), 1u);
  EXPECT_EQ(connect->m_Sid, "");

  // Read before the call, since Run moves the virtual clock on while the body carries the time of
  // the start.
  const std::string date = Date().ToServerTimeStamp();
  EXPECT_EQ(Send(connect->CreateUser("PUB"), R"({"code":0,"sid":"s1","uuid":"u1","pub":"a2V5IQ=="})"),
            R"(2 {"pub":"PUB","date":")" + date + "\"," + device);
  EXPECT_EQ(connect->m_Sid, "s1");
  EXPECT_EQ(ClientKey().CreateCommonKey(connect->m_ResponseJson.getString("pub")), "key!");
  EXPECT_EQ(ClientKey().CreateCommonKey("%"), "");

  // The hash covers the date that was sent, so the test reads the date back from the body;
  // substr(2) skips the call's number and the space.
  const std::string body = Send(connect->Login("u1", "key!"), R"({"code":0,"sid":"s2"})");
  const JSON2Object sent = Json(body.substr(2));
  EXPECT_EQ(sent.getString("hash"), ToBase64(HmacSha256("key!", sent.getString("date"))));
  EXPECT_EQ(body, R"(3 {"uuid":"u1","hash":")" + sent.getString("hash") + R"(","date":")" +
                      sent.getString("date") + "\"," + device);
  EXPECT_EQ(connect->m_Sid, "s2");
  // Send cuts the common keys off, so they are looked up in the whole body. Signing in starts with
  // an empty sid and a cid of 0, although s1 was held.
  EXPECT_NE(Requests().back().find(R"("cid":"0","pl":3,"sid":"")"), std::string::npos);
  // A refused sign-in does not take the sid of its reply, and s2 is lost as well.
  Send(connect->Login("u1", "key!"), R"({"code":13000,"sid":"s3"})");
  EXPECT_EQ(connect->m_Sid, "");
}

TEST_F(AccountCallsTest, TheTitleLearnsOfMaintenanceAndOfOldApplications) {
  // For other calls, such as GetHomeInfo, code 2 ends the session with a notice. Here it is just
  // kept for the title to read.
  EXPECT_EQ(Send(connect->GetServiceInfo(), R"({"code":2,"minappver":"1.26.0","newsTitle":"a|b"})"),
            R"(5 {"dummy":0})");
  EXPECT_EQ(connect->m_ResultCode, DBConnect::ResultCode::Maintenance);
  EXPECT_EQ(screen.ended, "");
  EXPECT_EQ(DBConnect::Result_GetServiceInfo(connect->m_ResponseJson).newsTitle, "a|b");

  // Parts compare as numbers from the left: 1.26.00 equals 1.26.0, and 2.0.0 beats 1.99.99. A
  // minimum that is empty, has a letter in a part or stops at 1.26 refuses version 1.26.0.
  const std::tuple<const char*, const char*, bool> versions[] = {
      {"1.26.00", "1.26.0", true}, {"1.25.9", "1.26.0", false},  {"2.0.0", "1.99.99", true},
      {"1.26", "1.26.5", true},    {"1.26.0.1", "1.26.0", true}, {"1.26.0", "1.26", false},
      {"1.26.0", "", false},       {"1.26.0", "1.x.0", false},
  };
  for (const auto& [own, oldest, is_valid] : versions) {
    device::Facts().version = own;
    const auto reply = Json(std::string(R"({"minappver":")") + oldest + "\"}");
    EXPECT_EQ(DBConnect::Result_GetServiceInfo(reply).VersionValidate(), is_valid) << own << " " << oldest;
  }
}

TEST_F(AccountCallsTest, AccountsMoveByCodeOrByAnOutsideSignIn) {
  // RestoreUser sends this as its token further down.
  connect->AuthCenterToken = "T";
  EXPECT_EQ(Send(connect->SendMigrationGenerateCode("p\"w\\"), R"({"code":0,"migrationCode":"C1"})"),
            R"(10300 {"password":"p\"w\\"})");
  EXPECT_EQ(DBConnect::GetMigrationGenerateCodeReceive(connect->m_ResponseJson), "C1");
  EXPECT_EQ(Send(connect->SendMigrationExecute("C1", "pw", "PUB"), R"({"code":0,"uuid":"u","pub":"eA=="})"),
            R"(10301 {"migrationCode":"C1","password":"pw","pub":"PUB"})");
  EXPECT_EQ(DBConnect::GetMigrationExecuteReceive(connect->m_ResponseJson)->uuid, "u");
  EXPECT_EQ(Send(connect->SetLinkTwitter({7, "id", "token", "secret", 1})),
            R"(22005 {"key":7,"twitterUserID":"id","twitterAuthToken":"token",)"
            R"("twitterAuthTokenSecret":"secret","overwrite":1})");
  EXPECT_EQ(Send(connect->SendRestoreLinkPlayGame("PUB", "id", "proof"), R"({"code":18000,"uuid":"u"})"),
            R"(22011 {"pub":"PUB","playGameUserID":"id","validation":"proof"})");
  // A uuid that comes with a code other than 0 is not taken.
  EXPECT_FALSE(DBConnect::GetRestoreLinkPlayGameReceive(connect->m_ResponseJson));
  EXPECT_EQ(Send(connect->SetUnBindInfo(LoginWay::Line), R"({"code":0,"result":"Success"})"),
            R"(99002 {"LoginWay":"Line"})");
  EXPECT_TRUE(DBConnect::GetBindAndUnBindResult(connect->m_ResponseJson));
  EXPECT_EQ(Send(connect->RestoreUser(), R"({"code":0,"result":"success"})"),
            R"(99003 {"pub":")" + ClientKey().STR_PUB_KEY + R"(","token":"T"})");
  // The reply differs from the one before in the case of one letter, and that is enough to count
  // as a failure.
  EXPECT_FALSE(DBConnect::GetBindAndUnBindResult(connect->m_ResponseJson));

  DBConnect::LinkData links(Json(R"({"Apple":1,"Line":1})"));
  // Changes one way at a time and leaves the others, so Apple stays linked. Setting Facebook has
  // no effect on the facebook field.
  links.SetNewBindState(LoginWay::Line, 0);
  links.SetNewBindState(LoginWay::PhoneNumber, 1);
  links.SetNewBindState(LoginWay::Facebook, 1);
  EXPECT_EQ((std::array{links.Apple, links.Google, links.PhoneNumber, links.Line, links.facebook}),
            (std::array{1, 0, 1, 0, 0}));
}

TEST_F(AccountCallsTest, ReadersFindNothingInACallThatFailed) {
  // Three ended connections use up all tries, so the readers below get no reply at all and must
  // give their empty results.
  for (int tries = 0; tries < 3; ++tries) ReplyRaw("");
  Run(connect->SendNotifyStatus());
  const JSON2Object& none = connect->m_ResponseJson;
  EXPECT_FALSE(DBConnect::GetNotifySetting(none));
  EXPECT_FALSE(DBConnect::GetLinkStatusReceive(none));
  EXPECT_EQ(DBConnect::GetCancelLinkPlayGameReceive(none), 0);
  EXPECT_EQ(DBConnect::GetMigrationGenerateCodeReceive(none), "");
  EXPECT_FALSE(DBConnect::GetBindAndUnBindResult(none));
}

}  // namespace
}  // namespace game
