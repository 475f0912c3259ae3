#include "sample/server/Server.h"

#include <httplib.h>

#include <fstream>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Files.h"
#include "sample/server/Pages.h"

namespace sample {

using namespace engine;

// What goes back: a text, or files one after the other.
struct Server::Answer {
  int status = 200;
  std::string type = "text/plain; charset=utf-8";
  std::string text;
  std::vector<Publisher::Part> files;

  std::int64_t Size() const {
    std::int64_t size = static_cast<std::int64_t>(text.size());
    for (const Publisher::Part& file : files) size += file.size;
    return size;
  }

  // Writes up to `length` bytes from `offset` on. False when a file is no longer what it was.
  bool Write(std::int64_t offset, std::int64_t length, httplib::DataSink& sink) const {
    if (files.empty()) return sink.write(text.data() + offset, static_cast<std::size_t>(length));
    for (const Publisher::Part& file : files) {
      if (offset >= file.size) {
        offset -= file.size;
        continue;
      }
      std::string piece(
          static_cast<std::size_t>(std::min({length, file.size - offset, std::int64_t{1} << 20})), '\0');
      std::ifstream stream(file.file, std::ios::binary);
      stream.seekg(offset);
      return stream.read(piece.data(), static_cast<std::streamsize>(piece.size())) &&
             sink.write(piece.data(), piece.size());
    }
    return false;
  }
};

namespace {

constexpr int THREADS = 32;                    // a held answer keeps one busy
constexpr std::size_t LARGEST_BODY = 1 << 18;  // bytes of a request, unpacked

const std::map<std::string, std::string> TYPES = {
    {"html", "text/html; charset=utf-8"}, {"css", "text/css"},  {"js", "text/javascript"},
    {"json", "application/json"},         {"png", "image/png"}, {"jpg", "image/jpeg"},
};

// Sends only the first `end` bytes of what the headers promise, then closes the connection.
template <class Answer>
void Send(std::shared_ptr<const Answer> answer, std::int64_t end, httplib::Response& response) {
  response.status = answer->status;
  const std::int64_t size = answer->Size();
  if (size == 0 && end == 0) {
    response.set_content("", answer->type);
    return;
  }
  response.set_content_provider(
      static_cast<std::size_t>(size), answer->type,
      [answer, end](std::size_t offset, std::size_t length, httplib::DataSink& sink) {
        const auto from = static_cast<std::int64_t>(offset);
        const std::int64_t most = std::min(static_cast<std::int64_t>(length), end - from);
        return most > 0 && answer->Write(from, most, sink);
      });
}

}  // namespace

Server::Server(ServerOptions options)
    : m_Options(std::move(options)),
      m_World(m_Options.players),
      m_Publisher(m_Options.assets, m_Options.labels),
      m_Http(std::make_unique<httplib::Server>()) {
  if (!m_Options.start.empty() && !m_World.Start(m_Options.start)) {
    LogError("The server has no start named {0}", m_Options.start);
    return;
  }
  // One request a connection: a kept one would hold its thread, and everybody else would wait for it.
  m_Http->set_keep_alive_max_count(1);
  m_Http->set_tcp_nodelay(true);
  // Only the port of a server that has ended may be taken over; the library would share one that is in use.
  m_Http->set_socket_options([](socket_t socket) {
    const int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  });
  m_Http->new_task_queue = [] { return new httplib::ThreadPool(THREADS); };
  const auto route = [this](Answer (Server::*work)(const httplib::Request&)) {
    return [this, work](const httplib::Request& request, httplib::Response& response) {
      Serve(request, response, [this, work](const httplib::Request& asked) { return (this->*work)(asked); });
    };
  };
  // The body is read here, piece by piece: a small packed one may grow without end.
  const auto post = [&route](Answer (Server::*work)(const httplib::Request&)) {
    return [serve = route(work)](const httplib::Request& head, httplib::Response& response,
                                 const httplib::ContentReader& read) {
      httplib::Request request = head;
      const auto take = [&request](const char* bytes, std::size_t size) {
        return request.body.append(bytes, size).size() <= LARGEST_BODY;
      };
      if (!head.is_multipart_form_data() && read(take)) return serve(request, response);
      response.status = 413;
    };
  };
  // Whatever else comes with a body would be unpacked whole before it is turned down.
  m_Http->set_pre_routing_handler([](const httplib::Request& request, httplib::Response& response) {
    using Verdict = httplib::Server::HandlerResponse;
    const bool is_call = request.path == "/php/start.php" || request.path.starts_with("/api/");
    if (request.method == "GET" || request.method == "HEAD" || (request.method == "POST" && is_call))
      return Verdict::Unhandled;
    response.status = 404;
    return Verdict::Handled;
  });
  m_Http->Get("/assets/.*", route(&Server::SendAsset));
  m_Http->Post("/php/start\\.php", post(&Server::SendReply));
  m_Http->Post("/api/.*", post(&Server::SendVerdict));
  m_Http->Get(".*", route(&Server::SendPage));

  // Only this machine may ask.
  constexpr char HOST[] = "127.0.0.1";
  if (m_Options.port == 0) {
    m_Port = m_Http->bind_to_any_port(HOST);
  } else if (m_Http->bind_to_port(HOST, m_Options.port)) {
    m_Port = m_Options.port;
  }
  if (m_Port <= 0) {
    LogError("The server cannot use port {0}", m_Options.port);
    m_Port = 0;
    return;
  }
  m_World.address = Address();
  m_Thread = std::thread([this] { m_Http->listen_after_bind(); });
  // A stop before it runs would be lost.
  while (!m_Http->is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

Server::~Server() {
  if (!m_Thread.joinable()) return;
  {
    std::lock_guard lock(m_TroubleMutex);
    m_Stopping = true;
    m_TroubleChanged.notify_all();
  }
  m_Http->stop();
  m_Thread.join();
}

std::string Server::Address() const {
  return Format("http://127.0.0.1:{0}/", m_Port);
}

// --- Troubles ---

void Server::Fail(Fault fault, std::string part, int times, double seconds) {
  std::lock_guard lock(m_TroubleMutex);
  m_Troubles.push_back({fault, std::move(part), times, seconds});
}

void Server::Mend() {
  std::lock_guard lock(m_TroubleMutex);
  m_Troubles.clear();
}

void Server::Release() {
  std::lock_guard lock(m_TroubleMutex);
  ++m_Releases;
  m_TroubleChanged.notify_all();
}

int Server::HeldCount() {
  std::lock_guard lock(m_TroubleMutex);
  return m_Held;
}

int Server::RequestCount(std::string_view part) {
  std::lock_guard lock(m_TroubleMutex);
  int count = 0;
  for (const auto& [target, times] : m_Requests) count += target.find(part) == std::string::npos ? 0 : times;
  return count;
}

std::optional<Server::Trouble> Server::TakeTrouble(const std::string& target) {
  std::lock_guard lock(m_TroubleMutex);
  ++m_Requests[target];
  for (Trouble& trouble : m_Troubles) {
    if (trouble.times <= 0 || target.find(trouble.part) == std::string::npos) continue;
    --trouble.times;
    Trouble taken = trouble;
    taken.until = clock::RealSeconds() + trouble.seconds;
    return taken;
  }
  return std::nullopt;
}

void Server::Delay(const Trouble& trouble) {
  std::unique_lock lock(m_TroubleMutex);
  if (trouble.fault == Fault::HOLD) {
    ++m_Held;
    m_TroubleChanged.wait(lock, [&, releases = m_Releases] { return m_Stopping || m_Releases != releases; });
    --m_Held;
  } else if (trouble.fault == Fault::LATE) {
    // A virtual clock tells nobody when it moves.
    while (!m_Stopping && clock::RealSeconds() < trouble.until)
      m_TroubleChanged.wait_for(lock, std::chrono::milliseconds(5));
  }
}

void Server::Serve(const httplib::Request& request, httplib::Response& response, const Work& work) {
  const std::optional<Trouble> trouble = TakeTrouble(request.target);
  const auto meets = [&](Fault fault) { return trouble && trouble->fault == fault; };
  if (meets(Fault::DROP)) {
    Send(std::make_shared<const Answer>(Answer{.text = "lost"}), 0, response);
    return;
  }
  if (meets(Fault::ERROR)) {
    response.status = 500;
    return;
  }
  auto answer = std::make_shared<Answer>();
  try {
    *answer = work(request);
  } catch (const std::exception& error) {
    LogError("The server failed at {0}: {1}", request.target, error.what());
    answer->status = 500;
  }
  if (meets(Fault::EMPTY)) *answer = {.text = R"({"code":0})"};
  if (trouble) Delay(*trouble);
  const std::int64_t size = answer->Size();
  Send(std::shared_ptr<const Answer>(answer), meets(Fault::CUT) ? size / 2 : size, response);
}

// --- Answers ---

Server::Answer Server::SendAsset(const httplib::Request& request) {
  // Clients put their version and platform into the address; here all get the same.
  const std::string file = request.path.substr(request.path.rfind('/') + 1);
  if (file == "catalog.json") {
    const std::int64_t season = WithWorld([](World& world) {
      world.KeepSeason();
      return world.Season();
    });
    std::lock_guard lock(m_PublisherMutex);
    return {.type = "application/json", .text = m_Publisher.Catalog(season)};
  }
  std::lock_guard lock(m_PublisherMutex);
  std::optional<std::vector<Publisher::Part>> parts = m_Publisher.FindBundle(file);
  if (!parts) return {.status = 404};
  return {.type = "application/octet-stream", .files = std::move(*parts)};
}

Server::Answer Server::SendVerdict(const httplib::Request& request) {
  std::lock_guard lock(m_WorldMutex);
  const std::string operation = request.path.substr(request.path.rfind('/') + 1);
  std::optional<std::string> verdict = m_World.auth.Answer(operation, request.body, clock::UnixSeconds());
  if (!verdict) return {.status = 400};
  return {.type = "application/json", .text = std::move(*verdict)};
}

Server::Answer Server::SendReply(const httplib::Request& request) {
  const std::optional<int> protocol = ReadInt(request.get_param_value("prot"));
  if (!protocol) return {.status = 400};
  std::lock_guard lock(m_WorldMutex);
  return {.text = m_World.Answer(*protocol, request.body)};
}

Server::Answer Server::SendPage(const httplib::Request& request) {
  std::string name = request.path.substr(1);
  if (const PageMaker make = FindPage(name)) {
    const int id = ReadInt(request.get_param_value("gacha_id")).value_or(0);
    const auto page = WithWorld([&](World& world) { return make(world.AllTables(), id); });
    return page ? Answer{.type = TYPES.at("html"), .text = *page} : Answer{.status = 404};
  }
  if (const PlayersPageMaker make = FindPlayersPage(name)) {
    std::lock_guard lock(m_WorldMutex);
    Player* player = m_World.AllPlayers().FindBy(&Player::show_id, request.get_param_value("showid"));
    const auto asked = [&](const char* key) { return ReadInt(request.get_param_value(key)).value_or(0); };
    const auto page = player ? make(*player, asked) : std::nullopt;
    if (!page) return {.status = 404};
    m_World.AllPlayers().Save(*player);
    return {.type = TYPES.at("html"), .text = *page};
  }
  if (name.find('.') == std::string::npos) name += ".html";  // pages are linked without their ending
  const std::string file = m_Options.web + "/" + name;
  if (!files::IsInnerName(name) || files::Size(file) < 0) return {.status = 404};
  const std::string ending = name.substr(name.rfind('.') + 1);
  const auto type = TYPES.find(ending);
  std::string text = files::Read(file).value_or("");
  // Whoever serves the configuration only knows the address once it has a port.
  if (ending == "json") text = ReplaceAll(std::move(text), "{server}", Address());
  return {.type = type == TYPES.end() ? "application/octet-stream" : type->second, .text = std::move(text)};
}

}  // namespace sample
