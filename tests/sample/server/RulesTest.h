// A world without a client: requests and replies as text.
#pragma once

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "sample/server/Calls.h"

namespace sample {

using namespace engine;

class RulesTest : public testing::Test {
 protected:
  RulesTest() {
    clock::UseVirtual(2'218'158'000);  // 2040/04/16 11:00, a Monday; seconds need more than 32 bits
    m_World = std::make_unique<World>("");
  }

  Player& Begin(const std::string& start) {
    EXPECT_TRUE(m_World->Start(start)) << start;
    m_Session = m_World->OpenSession(Me());
    return Me();
  }
  Player& Me() { return *m_World->AllPlayers().All().begin()->second; }

  Json Ask(int protocol, Json request = Json::object()) {
    m_World->KeepSeason();  // a new one ends the session
    if (!m_World->PlayerOf({{"sid", m_Session}})) m_Session = m_World->OpenSession(Me());
    request["sid"] = m_Session;
    request["cid"] = std::to_string(++m_Calls);
    return Json::parse(m_World->Answer(protocol, request.dump()));
  }
  int CodeOf(int protocol, Json request = Json::object()) {
    return Ask(protocol, std::move(request))["code"];
  }

  std::unique_ptr<World> m_World;
  std::string m_Session;
  int m_Calls = 0;
};

}  // namespace sample
