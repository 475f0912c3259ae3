// HTTP transfers. They run beside the frames; their answers arrive on the main thread, once a frame, with the
// other results from the background (engine/base/Worker.h).
//
//   http::Transfer transfer = http::Post(this, address, body);
//   co_await Until([transfer] { return transfer.IsDone(); });
//   if (transfer.Result().IsSuccess()) Read(transfer.Result().body);
//
// or with one callback:
//
//   http::Get(this, address, {}, [this](http::Reply& reply) { ... });
//
// Any number of transfers can be asked for. At most four run to one host at a time, the others wait in order.
// Certificates are always checked: a trusted chain, its dates and the name of the host. There is no limit on
// the length of a transfer, only on connecting and on a stretch without a single byte, both counted in game
// time.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Callable.h"
#include "engine/base/Living.h"

namespace engine::http {

inline constexpr int CONNECTIONS_TO_A_HOST = 4;
inline constexpr double CONNECT_LIMIT = 20;      // seconds until a connection stands
inline constexpr double NO_PROGRESS_LIMIT = 30;  // seconds without a byte in either direction

//   what came                                 status        body      error
//   200                                       200           yes       empty: a success
//   another status below 400                  that status   yes       empty
//   400 and above                             that status   none      what the transport says
//   no answer, a broken or a refused one      0             none      what the transport says
struct Reply {
  int status = 0;
  std::string body;
  std::string error;

  bool IsSuccess() const { return status == 200 && error.empty(); }
};

using Pairs = std::vector<std::pair<std::string, std::string>>;
using Answer = Callable<void(Reply&)>;  // may take the body out of the reply

namespace detail {
struct Exchange;
}

// A transfer under way. Copies name the same one; dropping them stops nothing.
class Transfer {
 public:
  Transfer() = default;
  explicit Transfer(std::shared_ptr<detail::Exchange> exchange) : m_Exchange(std::move(exchange)) {}

  explicit operator bool() const { return m_Exchange != nullptr; }
  bool IsDone() const;          // stays false for good after a release
  const Reply& Result() const;  // empty until it is done
  std::int64_t ReceivedBytes() const;
  float Progress() const;  // 0 to 1; 0 as long as the length is not known

  // Ends it now if it still runs: no answer comes any more. Harmless afterwards.
  void Release();

 private:
  std::shared_ptr<detail::Exchange> m_Exchange;
};

// A transfer belongs to `owner` and is released when that object goes. Without an owner it belongs to the
// process.

// Follows redirections.
Transfer Get(Living* owner, std::string address, Pairs headers = {}, Answer answer = {});

// Sends the bytes as they are. A redirection is not followed but passes as the answer, since it would turn
// the request into a GET.
Transfer Post(Living* owner, std::string address, std::string body, Answer answer = {});
Transfer PostForm(Living* owner, std::string address, const Pairs& fields, Answer answer = {});

// A GET whose body goes into a file as it arrives, replacing it. More than `limit` bytes are an error. A file
// that is not complete is removed.
Transfer Save(Living* owner, std::string address, std::string file, std::int64_t limit, Answer answer = {});

// For form fields and parts of an address.
std::string Escape(std::string_view text);

// For tests: answers from addresses that contain `part` arrive so many seconds of game time after their
// request, and the pilot does not wait for them. Holding one back beyond NO_PROGRESS_LIMIT is a server that
// has fallen silent.
void HoldBack(std::string part, double seconds);
void StopHoldingBack();  // those that are held arrive with the next results

bool IsIdle();          // every answer has been handed over, but for those held back
bool HaveAllArrived();  // no transfer waits for its server any more, though its answer may be held back

}  // namespace engine::http
