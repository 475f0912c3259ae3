/*
 * Keeps the main thread's record of HTTP transfers and hands out their answers. Start enters a
 * request in the table and passes its exchange to the thread that runs libcurl; the finished
 * exchange comes back through Arrived, which delivers at once unless the answer is held back.
 * DeliverDue sees to the rest: held answers that fall due, limits that are passed, owners that are
 * gone. The table has no lock, so whatever touches it must run on the main thread. Leaving the
 * table is final: an exchange without an entry gets no answer.
 */
#include "engine/net/Http.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Worker.h"
#include "engine/net/HttpThread.h"
#include "engine/scene/Frame.h"

namespace engine::http {
namespace {

using detail::Exchange;
using detail::Stage;

// What the main thread knows of a transfer under way.
struct Entry {
  std::shared_ptr<Exchange> exchange;
  // Tells a transfer that never had an owner from one whose owner has gone; the empty reference
  // alone looks the same in both cases.
  bool isOwned = false;
  Ref<Living> owner;
  Answer answer;

  bool hasArrived = false;
  double heldUntil = 0;  // game time
  Stage stage = Stage::WAITING;
  std::int64_t moved = 0;
  double since = 0;  // when stage or bytes last changed

  bool IsHeld(double now) const { return now < heldUntil; }
};

struct Table {
  std::vector<Entry> entries;  // in the order of their requests
  std::vector<std::pair<std::string, double>> heldBack;
};

void DeliverDue();
bool IsTableIdle();
void Stop();

Table& TheTable() {
  static Table table;
  // Initialised once, with the first use of the table, so the three functions are registered a
  // single time.
  static const bool JOINED = (worker::Join({DeliverDue, IsTableIdle, Stop}), true);
  (void)JOINED;
  return table;
}

// The pointer leads into the vector: it is good only until an entry is added or removed. Null
// means that the transfer was delivered or released.
Entry* Find(const Exchange* exchange) {
  for (Entry& entry : TheTable().entries) {
    if (entry.exchange.get() == exchange) return &entry;
  }
  return nullptr;
}

Entry Take(Entry* entry) {
  std::vector<Entry>& entries = TheTable().entries;
  Entry taken = std::move(*entry);
  entries.erase(entries.begin() + (entry - entries.data()));
  return taken;
}

// The entry leaves the table before the callback runs, because the callback may start transfers
// and so move the vector's memory. It also makes a second delivery impossible. The result is set
// before the callback, so a copy of the Transfer already reads as done inside it.
void Deliver(Entry* place, Reply result) {
  const Entry entry = Take(place);
  if (entry.isOwned && !entry.owner) return;
  entry.exchange->isDone = true;
  entry.exchange->result = std::move(result);
  frame::Guard("Answer of a transfer", [&] { entry.answer(entry.exchange->result); });
}

// The text of a limit that a transfer has run over, or none.
std::string OverLimit(Entry& entry, double now) {
  // A held transfer is timed from its request, whatever the thread reports. Held for 40 seconds
  // from second 100, it fails just after 130; held for 5, it passes this test until its answer is
  // due at 105.
  if (entry.IsHeld(now)) {
    return now - entry.since > NO_PROGRESS_LIMIT ? Format("no answer for {0} seconds", NO_PROGRESS_LIMIT)
                                                 : "";
  }
  const Exchange& exchange = *entry.exchange;
  const Stage stage = exchange.stage;
  const std::int64_t moved = exchange.moved;
  if (entry.hasArrived || stage != entry.stage || moved != entry.moved) {
    entry.stage = stage;
    entry.moved = moved;
    entry.since = now;
    return "";
  }
  // No limit applies to Stage::WAITING: a transfer may queue behind others to its host for as long
  // as it takes.
  if (stage == Stage::CONNECTING && now - entry.since > CONNECT_LIMIT) {
    return Format("no connection within {0} seconds", CONNECT_LIMIT);
  }
  if (stage == Stage::CONNECTED && now - entry.since > NO_PROGRESS_LIMIT) {
    return Format("no data for {0} seconds", NO_PROGRESS_LIMIT);
  }
  return "";
}

// Once a frame: what was held back and is due, what has run over a limit, and what lost its owner.
void DeliverDue() {
  const double now = clock::GameSeconds();
  std::vector<std::shared_ptr<Exchange>> exchanges;  // a callback may start and release transfers
  for (const Entry& entry : TheTable().entries) exchanges.push_back(entry.exchange);
  for (const std::shared_ptr<Exchange>& exchange : exchanges) {
    // Looked up afresh for each exchange, since an earlier callback may have removed this entry or
    // moved it.
    Entry* entry = Find(exchange.get());
    if (!entry) continue;
    if (entry->isOwned && !entry->owner) {
      detail::ReleaseExchange(exchange);
      Take(entry);
      continue;
    }
    if (std::string error = OverLimit(*entry, now); !error.empty()) {
      detail::ReleaseExchange(exchange);
      Deliver(entry, {0, "", std::move(error)});
    } else if (entry->hasArrived && !entry->IsHeld(now)) {
      Deliver(entry, std::move(exchange->reply));
    }
  }
}

// An empty table is idle. A held entry counts as idle even if its answer has already come.
bool IsTableIdle() {
  const double now = clock::GameSeconds();
  const std::vector<Entry>& entries = TheTable().entries;
  return std::all_of(entries.begin(), entries.end(), [&](const Entry& entry) { return entry.IsHeld(now); });
}

// The thread is joined first, so it no longer works on any exchange when the entries go. No
// callbacks are called for them.
void Stop() {
  detail::StopThread();
  TheTable().entries.clear();
}

Transfer Start(Living* owner, std::shared_ptr<Exchange> exchange, Answer answer) {
  Table& table = TheTable();
  const double now = clock::GameSeconds();
  Entry entry{exchange, owner != nullptr, owner, std::move(answer)};
  entry.since = now;
  // The last matching part decides. With "/map" at 5 seconds and then "/map/1" at 2, an address
  // that contains both is held for 2.
  for (const auto& [part, seconds] : table.heldBack) {
    if (exchange->address.find(part) != std::string::npos) entry.heldUntil = now + seconds;
  }
  table.entries.push_back(std::move(entry));
  detail::StartExchange(exchange);
  return Transfer(std::move(exchange));
}

}  // namespace

namespace detail {
// No entry means that the transfer was released or ran over a limit while its end was on the way;
// the reply is then dropped. A held one is only marked here and left to DeliverDue.
void Arrived(const std::shared_ptr<Exchange>& exchange) {
  Entry* entry = Find(exchange.get());
  if (!entry) return;
  entry->hasArrived = true;
  if (!entry->IsHeld(clock::GameSeconds())) Deliver(entry, std::move(exchange->reply));
}
}  // namespace detail

bool HaveAllArrived() {
  return std::ranges::all_of(TheTable().entries, &Entry::hasArrived);
}

bool Transfer::IsDone() const {
  return m_Exchange && m_Exchange->isDone;
}

const Reply& Transfer::Result() const {
  static const Reply NONE;
  return IsDone() ? m_Exchange->result : NONE;
}

std::int64_t Transfer::ReceivedBytes() const {
  return m_Exchange ? m_Exchange->received.load() : 0;
}

float Transfer::Progress() const {
  if (!m_Exchange) return 0;
  if (m_Exchange->isDone) return 1;
  const std::int64_t length = m_Exchange->length;
  // An unknown length is 0 and gives 0 here. 300 bytes of 1200 give 0.25.
  return length <= 0 ? 0.0f
                     : std::min(1.0f, static_cast<float>(m_Exchange->received) / static_cast<float>(length));
}

void Transfer::Release() {
  if (!m_Exchange) return;
  // After delivery there is no entry, so a late release changes nothing and the result stays
  // readable.
  if (Entry* entry = Find(m_Exchange.get())) {
    detail::ReleaseExchange(m_Exchange);
    Take(entry);
  }
}

Transfer Get(Living* owner, std::string address, Pairs headers, Answer answer) {
  auto exchange = std::make_shared<Exchange>();
  exchange->address = std::move(address);
  exchange->headers = std::move(headers);
  return Start(owner, std::move(exchange), std::move(answer));
}

static Transfer PostAs(Living* owner, std::string address, std::string body, const char* type,
                       Answer answer) {
  auto exchange = std::make_shared<Exchange>();
  exchange->isPost = true;
  exchange->address = std::move(address);
  exchange->body = std::move(body);
  exchange->headers = {{"Content-Type", type}};
  return Start(owner, std::move(exchange), std::move(answer));
}

Transfer Post(Living* owner, std::string address, std::string body, Answer answer) {
  return PostAs(owner, std::move(address), std::move(body), "text/plain; charset=utf-8", std::move(answer));
}

Transfer PostForm(Living* owner, std::string address, const Pairs& fields, Answer answer) {
  std::string body;
  for (const auto& [name, value] : fields) {
    if (!body.empty()) body += '&';
    body += Escape(name) + '=' + Escape(value);
  }
  return PostAs(owner, std::move(address), std::move(body), "application/x-www-form-urlencoded",
                std::move(answer));
}

Transfer Save(Living* owner, std::string address, std::string file, std::int64_t limit, Answer answer) {
  auto exchange = std::make_shared<Exchange>();
  exchange->address = std::move(address);
  exchange->file = std::move(file);
  exchange->limit = limit;
  return Start(owner, std::move(exchange), std::move(answer));
}

std::string Escape(std::string_view text) {
  static constexpr char DIGITS[] = "0123456789ABCDEF";
  std::string escaped;
  // The byte must be unsigned: a negative one would index outside DIGITS. A space, 32, gives 32 >>
  // 4 = 2 and 32 & 15 = 0, so "%20"; a letter of two bytes in UTF-8 becomes two such groups.
  for (const unsigned char byte : text) {
    const bool isPlain = (byte >= '0' && byte <= '9') || (byte >= 'A' && byte <= 'Z') ||
                         (byte >= 'a' && byte <= 'z') || byte == '-' || byte == '.' || byte == '_' ||
                         byte == '~';
    if (isPlain) {
      escaped += static_cast<char>(byte);
    } else {
      escaped += {'%', DIGITS[byte >> 4], DIGITS[byte & 15]};
    }
  }
  return escaped;
}

void HoldBack(std::string part, double seconds) {
  TheTable().heldBack.emplace_back(std::move(part), seconds);
}

void StopHoldingBack() {
  TheTable().heldBack.clear();
  // Time 0 has passed, so the next DeliverDue hands over those that have arrived.
  for (Entry& entry : TheTable().entries) entry.heldUntil = 0;
}

bool IsIdle() {
  return IsTableIdle();
}

}  // namespace engine::http
