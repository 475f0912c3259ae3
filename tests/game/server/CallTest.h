// Exchanges with a server that gives prepared replies.
//
//   EXPECT_EQ(Send(connect->EquipSkill(3, 5), R"({"code":0})"), R"(20011
//   {"slotID":3,"socketID":1,"skillID":5})");
//
// What the client then holds can be looked at: connect->m_ResponseJson, UserData::Get() ...
#pragma once

#include <gtest/gtest.h>

#include <deque>

#include "game/master/ConstText.h"
#include "game/player/ScreenCalls.h"
#include "game/server/DBConnect.h"
#include "tests/engine/net/WireServer.h"

namespace game {

// Keeps what the screens would have been asked for.
class RecordedScreen : public ScreenCalls {
 public:
  std::string ended;  // the title and the lines of the dialog that ended the session
  std::vector<std::string> calls;

  Step TitleBackDialogStep(ConstText::DialogText text) override;
  void SetConnectingEffect(bool on) override { calls.push_back(on ? "connecting" : "connected"); }
  void UpdateStamina() override { calls.push_back("stamina"); }
  Step RequestReview() override;
  void MissionClear(int id) override { calls.push_back("mission " + std::to_string(id)); }
  void LocalQuest(int id) override { calls.push_back("local quest " + std::to_string(id)); }
};

class CallTest : public testing::Test {
 protected:
  CallTest();
  ~CallTest() override;

  // Runs a routine to its end, or until it has ended the session.
  void Run(Step step);

  // Runs a call that gets this reply: its number and the body without the keys that every call has.
  std::string Send(Step call, std::string reply = R"({"code":0})");
  void Reply(std::string body) { ReplyRaw(HttpAnswer("200 OK", body)); }
  void ReplyRaw(std::string bytes);     // an empty one ends the connection
  std::vector<std::string> Requests();  // bodies, whole

  RecordedScreen screen;
  DBConnect* connect;

 private:
  std::string TakeReply();

  std::mutex m_Mutex;
  std::deque<std::string> m_Replies;
  std::unique_ptr<WireServer> m_Server;
};

}  // namespace game
