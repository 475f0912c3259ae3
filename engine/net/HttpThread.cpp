/*
 * Runs the transfers on one background thread with libcurl's multi interface. Starting and
 * releasing both put the exchange into a list of orders under a mutex and wake the thread, which
 * sorts new ones into a queue for each host and wraps those it may start in a Running. That object
 * sets up the easy handle, and its callbacks write progress and reply into the exchange. An
 * exchange that ends by itself is handed to the main thread and Arrived; a dropped one is not
 * reported. The thread begins with the first order, ends in Stop, and begins again if another
 * order follows.
 */
#include "engine/net/HttpThread.h"

#include <curl/curl.h>

#include <cerrno>
#include <csignal>
#include <cstdio>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/Format.h"
#include "engine/base/Worker.h"

namespace engine::http::detail {
namespace {

// Wraps a C function for unique_ptr without storing a pointer to it. The function's result is
// lost, which is why CloseFile calls fclose itself.
template <auto Function>
struct Deleter {
  template <class T>
  void operator()(T* object) const {
    Function(object);
  }
};
using Easy = std::unique_ptr<CURL, Deleter<curl_easy_cleanup>>;
using HeaderList = std::unique_ptr<curl_slist, Deleter<curl_slist_free_all>>;
using File = std::unique_ptr<std::FILE, Deleter<std::fclose>>;

struct Host {
  std::string name;
  bool isLocal = false;
};

Host HostOf(const std::string& address) {
  std::unique_ptr<CURLU, Deleter<curl_url_cleanup>> url(curl_url());
  Host host;
  if (curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0) != CURLUE_OK) return host;
  for (CURLUPart part : {CURLUPART_HOST, CURLUPART_PORT}) {
    char* text = nullptr;
    if (curl_url_get(url.get(), part, &text, CURLU_DEFAULT_PORT) != CURLUE_OK) continue;
    host.name += std::string(text) + ":";
    curl_free(text);
  }
  // The colon after "localhost" keeps out longer names that merely begin with it. An IPv6 host
  // keeps its brackets in the parsed address.
  host.isLocal =
      host.name.starts_with("127.") || host.name.starts_with("localhost:") || host.name.starts_with("[::1]");
  return host;
}

// A transfer that libcurl works on.
class Running {
 public:
  Running(std::shared_ptr<Exchange> exchange, const Host& host, const std::string& authorities)
      : m_Exchange(std::move(exchange)), m_Host(host.name), m_Easy(curl_easy_init()) {
    const Exchange& asked = *m_Exchange;
    Set(CURLOPT_URL, asked.address.c_str());
    // End finds its way from the handle back to this object by this pointer, so a Running must not
    // move; m_Running holds it by unique_ptr for that reason.
    Set(CURLOPT_PRIVATE, this);
    Set(CURLOPT_ERRORBUFFER, m_Error);
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_QUICK_EXIT, 1L);  // a hanging look-up of a name must not hold up the other transfers
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_SSL_VERIFYPEER, 1L);
    Set(CURLOPT_SSL_VERIFYHOST, 2L);
    if (!authorities.empty()) {
      Set(CURLOPT_CAINFO, authorities.c_str());
      // Without this, a built-in directory of authorities would still count beside the file.
      Set(CURLOPT_CAPATH, nullptr);
    }
    // An empty proxy also overrides one that is set in the environment.
    if (host.isLocal) Set(CURLOPT_PROXY, "");
    Set(CURLOPT_FAILONERROR, 1L);
    // A day, since 0 would not mean "no limit" but libcurl's own default.
    Set(CURLOPT_CONNECTTIMEOUT, 24L * 60 * 60);  // the main thread counts the limits, in game time
    Set(CURLOPT_NOPROGRESS, 0L);
    Set(CURLOPT_XFERINFODATA, this);
    Set(CURLOPT_XFERINFOFUNCTION, &OnProgress);
    Set(CURLOPT_PREREQDATA, this);
    Set(CURLOPT_PREREQFUNCTION, &OnRequest);
    Set(CURLOPT_WRITEDATA, this);
    Set(CURLOPT_WRITEFUNCTION, &OnBody);

    // In libcurl's notation "Name;" sends a header with an empty value, while "Name:" would remove
    // the header.
    for (const auto& [name, value] : asked.headers) AddHeader(name + (value.empty() ? ";" : ": " + value));
    if (asked.isPost) {
      Set(CURLOPT_POST, 1L);
      // libcurl does not copy these bytes. They live in the exchange, which this object keeps
      // alive and whose body must not change meanwhile.
      Set(CURLOPT_POSTFIELDS, asked.body.data());
      Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(asked.body.size()));
      // Removes the "Expect: 100-continue" header, with which libcurl may wait for the server's
      // consent before it sends a larger body.
      AddHeader("Expect:");
    } else {
      Set(CURLOPT_FOLLOWLOCATION, 1L);
      Set(CURLOPT_MAXREDIRS, 10L);
    }
    Set(CURLOPT_HTTPHEADER, m_Headers.get());
    m_Exchange->stage = Stage::CONNECTING;
  }

  CURL* Handle() const { return m_Easy.get(); }
  const std::string& HostName() const { return m_Host; }
  const std::shared_ptr<Exchange>& GetExchange() const { return m_Exchange; }

  // The file is closed before the outcome is settled, because buffered bytes may fail only then.
  // Only a success or an HTTP error keeps its status; any other failure leaves 0. The error text
  // is the first at hand of our own, libcurl's detailed one and its general one.
  void Finish(CURLcode code) {
    Reply& reply = m_Exchange->reply;
    if (code == CURLE_OK && !m_Exchange->file.empty() && !CloseFile()) code = CURLE_WRITE_ERROR;
    if (code == CURLE_OK || code == CURLE_HTTP_RETURNED_ERROR) {
      long status = 0;
      curl_easy_getinfo(Handle(), CURLINFO_RESPONSE_CODE, &status);
      reply.status = static_cast<int>(status);
    }
    if (code == CURLE_OK) return;
    reply.body.clear();
    reply.error = !m_OwnError.empty() ? m_OwnError : m_Error[0] ? m_Error : curl_easy_strerror(code);
    RemoveFile();
  }

  // Removes only a file that this transfer has opened: if it failed before the first byte of a
  // body, an older file of that name stays as it was.
  void RemoveFile() {
    if (m_Exchange->file.empty() || !m_FileMade) return;
    m_File.reset();
    std::remove(m_Exchange->file.c_str());
  }

 private:
  template <class Value>
  void Set(CURLoption option, Value value) {
    curl_easy_setopt(m_Easy.get(), option, value);
  }
  void AddHeader(const std::string& line) {
    curl_slist* longer = curl_slist_append(m_Headers.get(), line.c_str());
    if (!longer) return;
    // The longer list usually begins with the same node, so the old pointer is let go without
    // freeing; reset alone would free the list just extended. If appending fails, the old list
    // stays whole.
    m_Headers.release();
    m_Headers.reset(longer);
  }

  bool OpenFile() {
    if (m_FileMade) return m_File != nullptr;
    m_File.reset(std::fopen(m_Exchange->file.c_str(), "wb"));
    m_FileMade = m_File != nullptr;
    if (!m_File) NoteFileError();
    return m_File != nullptr;
  }
  // An empty body makes an empty file.
  bool CloseFile() {
    if (!OpenFile()) return false;
    // Released first, since fclose ends the stream even when it fails and the deleter must not
    // close it again.
    if (std::fclose(m_File.release()) == 0) return true;
    NoteFileError();
    return false;
  }
  void NoteFileError() {
    m_OwnError = Format("cannot write {0}: {1}", m_Exchange->file, std::strerror(errno));
  }

  // libcurl always passes 1 as the size, so the count is the number of bytes.
  static std::size_t OnBody(char* bytes, std::size_t, std::size_t count, void* self) {
    return static_cast<Running*>(self)->TakeBody({bytes, count}) ? count : CURL_WRITEFUNC_ERROR;
  }
  bool TakeBody(std::string_view bytes) {
    Exchange& exchange = *m_Exchange;
    const std::int64_t received = exchange.received += static_cast<std::int64_t>(bytes.size());
    // Counted before anything is stored. With a limit of 100, pieces of 60 and 40 pass and one
    // more byte ends the transfer; Finish then drops what was collected.
    if (received > exchange.limit) {
      m_OwnError = Format("the answer is longer than {0} bytes", exchange.limit);
      return false;
    }
    if (exchange.file.empty()) {
      exchange.reply.body += bytes;
      return true;
    }
    if (!OpenFile()) return false;
    if (std::fwrite(bytes.data(), 1, bytes.size(), m_File.get()) == bytes.size()) return true;
    NoteFileError();
    return false;
  }

  // libcurl calls this regularly, also while nothing moves. A result other than 0 aborts the
  // transfer, so a release takes effect here even before its order is read.
  static int OnProgress(void* self, curl_off_t length, curl_off_t down, curl_off_t, curl_off_t up) {
    Exchange& exchange = *static_cast<Running*>(self)->m_Exchange;
    exchange.length = length;
    exchange.moved = down + up;
    return exchange.released ? 1 : 0;
  }

  // Before each request on a connection. libcurl repeats one by itself when a kept connection turns out to be
  // dead; nobody knows whether the server has already acted on it, so only its caller may post again.
  static int OnRequest(void* self, char*, char*, int, int) {
    Running& running = *static_cast<Running*>(self);
    running.m_Exchange->stage = Stage::CONNECTED;
    if (running.m_Exchange->isPost && running.m_Requested) {
      running.m_OwnError = "the connection was lost";
      return CURL_PREREQFUNC_ABORT;
    }
    running.m_Requested = true;
    return CURL_PREREQFUNC_OK;
  }

  std::shared_ptr<Exchange> m_Exchange;
  std::string m_Host;
  HeaderList m_Headers;
  File m_File;
  bool m_FileMade = false;
  bool m_Requested = false;
  std::string m_OwnError;
  char m_Error[CURL_ERROR_SIZE] = {};
  Easy m_Easy;  // goes first
};

// Other threads reach the transfers only through the orders. On the multi handle they call nothing
// but curl_multi_wakeup, which libcurl allows from any thread, while the worker runs.
class Thread {
 public:
  Thread() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    m_Multi = curl_multi_init();
    curl_multi_setopt(m_Multi, CURLMOPT_MAX_HOST_CONNECTIONS, static_cast<long>(CONNECTIONS_TO_A_HOST));
  }
  ~Thread() {
    Stop();
    curl_multi_cleanup(m_Multi);
  }

  void Send(std::shared_ptr<Exchange> exchange) {
    {
      std::lock_guard lock(m_Mutex);
      m_Orders.push_back(std::move(exchange));
      if (!m_Thread.joinable()) m_Thread = std::thread([this] { Run(); });
    }
    // A wakeup that comes before the poll is not lost: the next poll returns at once.
    curl_multi_wakeup(m_Multi);
  }
  void Trust(std::string file) {
    std::lock_guard lock(m_Mutex);
    m_Authorities = std::move(file);
  }
  // The wakeup spares a wait of up to a second in the poll. After the join the flag is reset so
  // that a later Send can start a new thread, and orders nobody took are forgotten.
  void Stop() {
    if (!m_Thread.joinable()) return;
    m_Stopping = true;
    curl_multi_wakeup(m_Multi);
    m_Thread.join();
    m_Stopping = false;
    m_Orders.clear();
  }

 private:
  struct Queue {
    int running = 0;
    std::deque<std::pair<std::shared_ptr<Exchange>, Host>> waiting;
  };

  void Run() {
    // Writing to a connection that the server has closed is an error like others, not the end of the program.
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
    while (!m_Stopping) {
      TakeOrders();
      int running = 0;
      curl_multi_perform(m_Multi, &running);
      int left = 0;
      while (CURLMsg* message = curl_multi_info_read(m_Multi, &left)) {
        // Handle and result are passed as values, since the message is no longer valid once End
        // has removed the handle.
        if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
      }
      curl_multi_poll(m_Multi, nullptr, 0, 1000, nullptr);
    }
    while (!m_Running.empty()) Drop(m_Running.back().get());
    // Only after the drops, because Remove still looks up the queue of each transfer.
    m_Queues.clear();
  }

  // An exchange comes a first time to start and, if it is released, a second time to end.
  void TakeOrders() {
    std::vector<std::shared_ptr<Exchange>> orders;
    std::string authorities;
    {
      std::lock_guard lock(m_Mutex);
      orders = std::exchange(m_Orders, {});
      authorities = m_Authorities;
    }
    for (std::shared_ptr<Exchange>& exchange : orders) {
      // If it was released before its first order was read, both orders end here and it never
      // starts.
      if (exchange->released) {
        auto place = std::find_if(m_Running.begin(), m_Running.end(),
                                  [&](const auto& running) { return running->GetExchange() == exchange; });
        if (place != m_Running.end()) Drop(place->get());
        continue;  // one that waits is skipped when its turn comes
      }
      Host host = HostOf(exchange->address);
      Queue& queue = m_Queues[host.name];
      queue.waiting.emplace_back(std::move(exchange), std::move(host));
      m_CurrentAuthorities = authorities;
      StartNext(queue);
    }
  }

  void StartNext(Queue& queue) {
    // Keeps to the same number as the multi handle, so what must wait stays in Stage::WAITING and
    // its time to connect does not run yet.
    while (queue.running < CONNECTIONS_TO_A_HOST && !queue.waiting.empty()) {
      auto [exchange, host] = std::move(queue.waiting.front());
      queue.waiting.pop_front();
      if (exchange->released) continue;
      ++queue.running;
      m_Running.push_back(std::make_unique<Running>(std::move(exchange), host, m_CurrentAuthorities));
      curl_multi_add_handle(m_Multi, m_Running.back()->Handle());
    }
  }

  void End(CURL* handle, CURLcode code) {
    Running* running = nullptr;
    curl_easy_getinfo(handle, CURLINFO_PRIVATE, &running);
    // A copy, because Remove destroys the Running while the exchange must live on until the main
    // thread has taken it.
    std::shared_ptr<Exchange> exchange = running->GetExchange();
    running->Finish(code);
    Remove(running);
    worker::HandToMainThread([exchange] { Arrived(exchange); });
  }

  void Drop(Running* running) {
    running->RemoveFile();
    Remove(running);
  }

  // The handle leaves the multi handle before erasing cleans it up. The place it frees goes to the
  // next in the queue, but not while stopping, or Run's closing loop would start waiting transfers
  // again.
  void Remove(Running* running) {
    curl_multi_remove_handle(m_Multi, running->Handle());
    Queue& queue = m_Queues[running->HostName()];
    --queue.running;
    std::erase_if(m_Running, [&](const auto& other) { return other.get() == running; });
    if (!m_Stopping) StartNext(queue);
  }

  std::mutex m_Mutex;  // guards the orders and the authorities
  std::vector<std::shared_ptr<Exchange>> m_Orders;
  std::string m_Authorities;
  std::atomic<bool> m_Stopping = false;
  CURLM* m_Multi = nullptr;
  std::thread m_Thread;

  // For the thread itself.
  std::string m_CurrentAuthorities;
  std::map<std::string, Queue> m_Queues;
  std::vector<std::unique_ptr<Running>> m_Running;
};

Thread& TheThread() {
  static Thread thread;
  return thread;
}

}  // namespace

void StartExchange(std::shared_ptr<Exchange> exchange) {
  TheThread().Send(std::move(exchange));
}

void ReleaseExchange(std::shared_ptr<Exchange> exchange) {
  // The flag comes before the order, since it alone tells TakeOrders that this is an end and not a
  // start.
  exchange->released = true;
  TheThread().Send(std::move(exchange));
}

void StopThread() {
  TheThread().Stop();
}

void TrustAuthorities(std::string file) {
  TheThread().Trust(std::move(file));
}

}  // namespace engine::http::detail
