// The thread behind engine/net/Http.h: it runs every transfer through one multi handle of libcurl.
#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>

#include "engine/net/Http.h"

namespace engine::http::detail {

enum class Stage { WAITING, CONNECTING, CONNECTED };

// One transfer, shared by both threads. The request is written before it starts and the reply before it
// arrives; the atomics may be read at any time.
struct Exchange {
  bool isPost = false;
  std::string address;
  Pairs headers;
  std::string body;
  std::string file;                              // takes the body of the reply instead of the memory
  std::int64_t limit = std::int64_t{256} << 20;  // of the body: an endless one must not fill the memory

  std::atomic<Stage> stage = Stage::WAITING;
  std::atomic<std::int64_t> received = 0;  // bytes of the body
  std::atomic<std::int64_t> length = 0;    // as announced
  std::atomic<std::int64_t> moved = 0;     // bytes in both directions
  std::atomic<bool> released = false;

  Reply reply;  // for the thread, until the exchange has arrived

  // For the main thread only.
  Reply result;
  bool isDone = false;
};

void StartExchange(std::shared_ptr<Exchange> exchange);
void ReleaseExchange(std::shared_ptr<Exchange> exchange);
void StopThread();

// Called on the main thread when an exchange has come to its end.
void Arrived(const std::shared_ptr<Exchange>& exchange);

// Trusts the authorities in this file instead of the system's, from the next transfer on: for tests that sign
// their own certificates. An empty text goes back to the system's.
void TrustAuthorities(std::string file);

}  // namespace engine::http::detail
