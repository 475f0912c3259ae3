/*
 * Runs the client's calls against a local server, frame by frame on a virtual clock. A test queues
 * replies, Run drives the routine until it ends or asks for the title, and Send cuts the recorded
 * request down to what is particular to the call. The server takes replies through a callback, so
 * the queue is guarded by a mutex.
 */
#include "tests/game/server/CallTest.h"

#include "engine/base/Clock.h"
#include "engine/base/Worker.h"
#include "game/util/ConstData.h"

namespace game {
namespace {

constexpr float FRAME = 1.0f / 30;

std::string BodyOf(const std::string& request) {
  return request.substr(request.find("\r\n\r\n") + 4);
}

}  // namespace

Step RecordedScreen::TitleBackDialogStep(ConstText::DialogText text) {
  ended = text.title;
  for (const std::string& line : text.texts) ended += "|" + line;
  // The session is over, so this never returns; Run stops once ended is filled.
  co_await Forever();
}

Step RecordedScreen::RequestReview() {
  calls.push_back("review");
  co_return;
}

CallTest::CallTest() {
  clock::UseVirtual(1'700'000'000);
  m_Server = std::make_unique<WireServer>([this](const std::string&) { return TakeReply(); });
  ConstData::SetServer(m_Server->Address());
  ScreenCalls::Set(&screen);
  DBConnect::Create();
  connect = DBConnect::Get();
}

CallTest::~CallTest() {
  // Stopped in the body, while the server and the screen still exist; members are destroyed only
  // afterwards.
  worker::Stop();
  ScreenCalls::Set(nullptr);
}

void CallTest::ReplyRaw(std::string bytes) {
  std::lock_guard lock(m_Mutex);
  m_Replies.push_back(std::move(bytes));
}

std::string CallTest::TakeReply() {
  std::lock_guard lock(m_Mutex);
  // With nothing queued the answer is a plain success.
  if (m_Replies.empty()) return HttpAnswer("200 OK", R"({"code":0})");
  std::string reply = std::move(m_Replies.front());
  m_Replies.pop_front();
  return reply;
}

std::vector<std::string> CallTest::Requests() {
  std::vector<std::string> bodies;
  for (const std::string& request : m_Server->Requests()) bodies.push_back(BodyOf(request));
  return bodies;
}

void CallTest::Run(Step step) {
  screen.ended.clear();
  HandRoutine routine(std::move(step));
  routine.Next();
  while (routine.IsWaiting() && screen.ended.empty()) {
    // Real time is spent only while the worker is busy. Pauses pass by moving the clock.
    if (!worker::IsIdle()) worker::WaitForResults(5);
    worker::HandOver();
    clock::AdvanceVirtual(FRAME);
    clock::BeginFrame(FRAME);
    if (routine.IsWaitOver()) routine.Next();
  }
}

std::string CallTest::Send(Step call, std::string reply) {
  Reply(std::move(reply));
  Run(std::move(call));
  const std::string request = m_Server->Requests().back();
  const std::size_t number = request.find("prot=") + 5;
  std::string body = BodyOf(request);
  // Searched from the end, as the common keys come last. The comma before them goes too, unless
  // the call has no keys of its own and "cid" follows the brace at 0.
  const std::size_t common = body.rfind("\"cid\":");
  body.erase(common > 1 ? common - 1 : common);
  return request.substr(number, request.find(' ', number) - number) + " " + body + "}";
}

}  // namespace game
