/*
 * Runs the HTTP client against local servers whose every byte the test chooses, and checks what
 * each reply holds, how many requests go out and when a wait is given up. Results reach the test
 * through worker::HandOver, which Await calls in a loop. Game time stands still until
 * clock::BeginFrame moves it on, while the sleeps and Await's own limit run in real time. What a
 * server's callback captures by reference is declared ahead of the server, whose destructor joins
 * the threads that still use it.
 */
#include "engine/net/Http.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <semaphore>

#include "engine/base/Clock.h"
#include "engine/net/HttpThread.h"
#include "tests/engine/net/Await.h"
#include "tests/engine/net/WireServer.h"

namespace engine {
namespace {

using testing::HasSubstr;
using testing::IsEmpty;

class HttpTest : public testing::Test {
 protected:
  void SetUp() override {
    clock::UseVirtual(1'700'000'000);
    setenv("http_proxy", "http://127.0.0.1:1", 1);  // leads nowhere, and is not for this machine
  }
  // Held-back answers and the worker belong to the whole program, so each test hands them back
  // before the next one starts.
  void TearDown() override {
    http::StopHoldingBack();
    worker::Stop();
  }

  // The expectation does not end the test: after ten seconds in vain the result is read all the
  // same, and the caller's checks fail as well.
  http::Reply Finish(const http::Transfer& transfer) {
    EXPECT_TRUE(Await([&] { return transfer.IsDone(); }));
    return transfer.Result();
  }
};

// Cuts from the first slash to the next space, so "GET /old HTTP/1.1" gives "/old".
std::string Path(const std::string& request) {
  const std::size_t start = request.find('/');
  return request.substr(start, request.find(' ', start) - start);
}

// A reply can be neither success nor error: the 204 has no error text, yet IsSuccess is false. A
// 404 or 500 keeps its status but loses its body, and an answer that breaks off, such as 4 bytes
// out of a promised 100, counts as no answer at all, with status 0.
TEST_F(HttpTest, TellsSuccessFromEveryOtherEnd) {
  struct Case {
    std::string path, answer;
    int status;
    std::string body;
    bool isSuccess, isError;
  };
  const std::vector<Case> cases = {
      {"/ok", HttpAnswer("200 OK", "你好"), 200, "你好", true, false},
      {"/empty", "HTTP/1.1 204 No Content\r\n\r\n", 204, "", false, false},
      {"/missing", HttpAnswer("404 Not Found", "a long page"), 404, "", false, true},
      {"/broken", HttpAnswer("500 Oops", "trace"), 500, "", false, true},
      {"/cut", "HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: 100\r\n\r\nhalf", 0, "", false, true},
      {"/dropped", "", 0, "", false, true},
      {"/garbage", "!!!!\r\n\r\nConnection: close", 0, "", false, true},
  };
  WireServer server([&](const std::string& request) {
    for (const Case& each : cases) {
      if (Path(request) == each.path) return each.answer;
    }
    return std::string();
  });
  for (const Case& each : cases) {
    // The address already ends in a slash, so the path goes in without its own.
    const http::Reply reply = Finish(http::Get(nullptr, server.Address() + each.path.substr(1)));
    EXPECT_EQ(reply.status, each.status) << each.path;
    EXPECT_EQ(reply.body, each.body) << each.path;
    EXPECT_EQ(reply.IsSuccess(), each.isSuccess) << each.path;
    EXPECT_EQ(!reply.error.empty(), each.isError) << each.path << " " << reply.error;
  }
  EXPECT_THAT(Finish(http::Get(nullptr, "http://127.0.0.1:1/")).error, HasSubstr("127.0.0.1"));
  EXPECT_FALSE(Finish(http::Get(nullptr, "file:///etc/passwd")).error.empty());
}

// The GET takes two requests, /old and then /new, while the POST stops at its 302 after one, which
// makes three.
TEST_F(HttpTest, FollowsRedirectionsOfGetOnly) {
  WireServer server([](const std::string& request) {
    return Path(request) == "/old" ? HttpAnswer("302 Found", "", "Location: /new\r\n")
                                   : HttpAnswer("200 OK", "moved");
  });
  EXPECT_EQ(Finish(http::Get(nullptr, server.Address() + "old")).body, "moved");
  EXPECT_EQ(Finish(http::Post(nullptr, server.Address() + "old", "buy one")).status, 302);
  EXPECT_EQ(server.Requests().size(), 3u);
}

TEST_F(HttpTest, PostsBytesAsTheyAre) {
  WireServer server([](const std::string&) { return HttpAnswer("200 OK", ""); });
  // The length is given because the text holds a zero byte, at which a plain literal would end: 9
  // bytes up to the inner quote, 6 for the two characters, then the zero, a quote and a brace make
  // 18.
  const std::string body("{\"name\":\"小路\0\"}", 18);
  Finish(http::Post(nullptr, server.Address(), body));
  Finish(http::PostForm(nullptr, server.Address(), {{"a b", "1&2"}, {"名", "="}}));
  Finish(http::Get(nullptr, server.Address(), {{"Pragma", "no-cache"}}));
  const std::vector<std::string> requests = server.Requests();
  ASSERT_EQ(requests.size(), 3u);
  EXPECT_THAT(requests[0], testing::EndsWith("\r\n\r\n" + body));
  EXPECT_THAT(requests[0], HasSubstr("Content-Type: text/plain"));
  // Only the signs between names and values stay bare. Those inside a value are escaped, so "1&2"
  // becomes 1%262, and 名 becomes its three UTF-8 bytes.
  EXPECT_THAT(requests[1], testing::EndsWith("\r\n\r\na%20b=1%262&%E5%90%8D=%3D"));
  EXPECT_THAT(requests[2], HasSubstr("Pragma: no-cache\r\n"));
}

// A kept connection that dies under a request leaves open whether the server has carried it out.
TEST_F(HttpTest, NeverPostsTwiceByItself) {
  std::atomic<int> count = 0;
  WireServer server(
      [&](const std::string&) { return ++count == 1 ? HttpAnswer("200 OK", "") : std::string(); });
  EXPECT_TRUE(Finish(http::Post(nullptr, server.Address(), "first")).IsSuccess());
  EXPECT_FALSE(Finish(http::Post(nullptr, server.Address(), "second")).error.empty());
  EXPECT_EQ(server.Requests().size(), 2u);
}

TEST_F(HttpTest, OpensFourConnectionsToAHostAndServesTheRestInOrder) {
  // Each answer waits for a permit, so the test decides when a connection ends and the next
  // request may set out.
  std::counting_semaphore<> answers(0);
  WireServer server([&](const std::string&) {
    answers.acquire();
    return HttpAnswer("200 OK", "", "Connection: close\r\n");
  });
  int arrived = 0;
  for (int i = 0; i < 20; ++i) {
    http::Get(nullptr, server.Address() + std::to_string(i), {}, [&](http::Reply&) { ++arrived; });
  }
  std::vector<int> order;
  // With done answers in, done + 4 requests must have come: 4 at the start, 20 when done is 16.
  // The 17 rounds release 17 answers, and the 3 after the loop free the rest.
  for (int done = 0; done <= 16; ++done) {
    const std::size_t asked = static_cast<std::size_t>(done + http::CONNECTIONS_TO_A_HOST);
    EXPECT_TRUE(Await([&] { return arrived == done && server.Requests().size() >= asked; }));
    // Gives a request too many the time to show itself, as the wait above is content with enough
    // of them.
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    EXPECT_EQ(server.Requests().size(), asked) << "one more only when one has ended";
    answers.release();
  }
  answers.release(3);
  EXPECT_TRUE(Await([&] { return arrived == 20; }));
  for (const std::string& request : server.Requests()) order.push_back(std::stoi(Path(request).substr(1)));
  std::sort(order.begin(), order.begin() + http::CONNECTIONS_TO_A_HOST);  // those set out together
  EXPECT_TRUE(std::ranges::is_sorted(order));
}

TEST_F(HttpTest, NothingArrivesAfterAReleaseOrForAGoneOwner) {
  WireServer server([](const std::string&) { return HttpAnswer("200 OK", "late"); });
  int answers = 0;
  const auto count = [&](http::Reply&) { ++answers; };
  auto owner = std::make_unique<Living>();
  http::Transfer released = http::Get(nullptr, server.Address(), {}, count);
  const http::Transfer orphaned = http::Get(owner.get(), server.Address(), {}, count);
  const http::Transfer kept = http::Get(nullptr, server.Address(), {}, count);
  // Nothing calls HandOver during this sleep, so the release and the owner's end come after the
  // answers were sent but before any could be handed over.
  std::this_thread::sleep_for(std::chrono::milliseconds(50));  // all of them have come in
  released.Release();
  owner = nullptr;
  // Waiting for the idle worker as well gives the two unwanted answers every chance to be counted
  // by mistake.
  EXPECT_TRUE(Await([&] { return kept.IsDone() && worker::IsIdle(); }));
  EXPECT_EQ(answers, 1);
  EXPECT_FALSE(released.IsDone());
  EXPECT_FALSE(orphaned.IsDone());
}

// With the limit at 30 seconds, 29 may pass in silence. Then the first bytes arrive and the count
// starts afresh: 2 seconds more make 31 since the request, and it still goes on. Another 31
// without a byte end it.
TEST_F(HttpTest, ASilentServerEndsTheWaitInGameTime) {
  std::atomic<bool> begins = false;
  WireServer server([&](const std::string&) {
    while (!begins) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return std::string("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf");
  });
  const http::Transfer transfer = http::Get(nullptr, server.Address());
  ASSERT_TRUE(Await([&] { return server.Requests().size() == 1; }));
  worker::HandOver();
  clock::BeginFrame(http::NO_PROGRESS_LIMIT - 1);
  worker::HandOver();
  EXPECT_FALSE(transfer.IsDone());
  begins = true;
  EXPECT_TRUE(Await([&] { return transfer.Progress() > 0; }));
  clock::BeginFrame(2);
  worker::HandOver();
  EXPECT_FALSE(transfer.IsDone()) << "a slow one may go on";
  clock::BeginFrame(http::NO_PROGRESS_LIMIT + 1);
  worker::HandOver();
  EXPECT_TRUE(transfer.IsDone());
  EXPECT_THAT(transfer.Result().error, HasSubstr("30 seconds"));
}

// It takes the call and never says who it is.
TEST_F(HttpTest, AConnectionThatNeverStandsEndsTheWait) {
  const auto silence = [](const std::string&) { return std::string(); };
  WireServer server(silence);
  TlsServer other(silence, "localhost");
  http::detail::TrustAuthorities(other.CertificateFile());  // a fresh Debian knows none
  // Swaps the scheme by keeping the address from "://" on. The plain server reads the TLS
  // greeting, waits for a blank line that does not come, and so never answers.
  const http::Transfer transfer = http::Get(nullptr, "https" + server.Address().substr(4));
  EXPECT_TRUE(Await([&] {
    // Every look at the condition costs a game second, so the limit is passed after a few dozen
    // short waits.
    clock::BeginFrame(1);
    return transfer.IsDone();
  }));
  EXPECT_THAT(transfer.Result().error, HasSubstr("no connection"));
  http::detail::TrustAuthorities("");
}

TEST_F(HttpTest, ATestHoldsAnswersBackForGameTime) {
  WireServer server([](const std::string&) { return HttpAnswer("200 OK", ""); });
  http::HoldBack("prot=7", 2);
  http::HoldBack("prot=8", 1000);
  const http::Transfer slow = http::Get(nullptr, server.Address() + "?prot=7");
  const http::Transfer dead = http::Get(nullptr, server.Address() + "?prot=8");
  // The idle worker shows that the real answers are in, so only the holding back keeps them from
  // the transfers.
  EXPECT_TRUE(Await([] { return worker::IsIdle(); }));
  EXPECT_FALSE(slow.IsDone());
  clock::BeginFrame(2);
  EXPECT_TRUE(Await([&] { return slow.IsDone(); }));
  // The second answer would be held for 1000 seconds, far past the limit, so it ends as a server
  // gone silent would.
  clock::BeginFrame(http::NO_PROGRESS_LIMIT);
  worker::HandOver();
  EXPECT_TRUE(dead.IsDone());
  EXPECT_FALSE(dead.Result().error.empty());
}

TEST_F(HttpTest, ChecksCertificates) {
  const auto answer = [](const std::string&) { return HttpAnswer("200 OK", "secret"); };
  TlsServer right(answer, "localhost");
  TlsServer wrong(answer, "elsewhere.example");

  EXPECT_THAT(Finish(http::Get(nullptr, right.Address())).error, HasSubstr("certificate"))
      << "nobody vouches for it";
  http::detail::TrustAuthorities(right.CertificateFile());
  EXPECT_EQ(Finish(http::Get(nullptr, right.Address())).body, "secret");
  // Now the signature is accepted, and only the host name can be at fault: the address says
  // localhost, the certificate elsewhere.example.
  http::detail::TrustAuthorities(wrong.CertificateFile());
  EXPECT_THAT(Finish(http::Get(nullptr, wrong.Address())).error, HasSubstr("localhost"))
      << "made for another host";
  http::detail::TrustAuthorities("");
  // A refused handshake never gets as far as a request, so only the one good call is on record.
  EXPECT_THAT(right.Requests().size() + wrong.Requests().size(), 1u);
}

}  // namespace
}  // namespace engine
