// The sample world's server: everything that a publisher's servers do for the game, on this machine.
//
//   GET  /assets/.../catalog.json and .../NAME.bundle   labels and files (Publisher.h)
//   POST /php/start.php?prot=NUMBER                     the game's calls (Calls.h)
//   POST /api/NAME                                      the auth center (AuthCenter.h)
//   GET  anything else                                  files of the web folder
//
// It is a program of its own and can live inside a test. It reads the engine's clock, so a test's virtual
// time holds for it too.
#pragma once

#include <condition_variable>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "sample/server/Calls.h"
#include "sample/server/Publisher.h"

namespace httplib {
struct Request;
struct Response;
class Server;
}  // namespace httplib

namespace sample {

struct ServerOptions {
  int port = 0;         // 0 takes any free one
  std::string players;  // folder for the players' files; none keeps them in memory
  std::string start;    // a named state to begin with; none goes on with the players that are there
  std::vector<std::string> assets = {"build/media/sample/assets", "sample/assets", "sample/tables",
                                     "sample/stories"};
  std::string labels = "sample/labels.txt";
  std::string web = "sample/web";
};

// What can go wrong on the way to a server and back. The pilot waits for late and held answers like for
// others, unless http::HoldBack names them.
enum class Fault {
  DROP,   // the connection ends before the request is carried out
  CUT,    // it is carried out, but half of the answer gets lost
  EMPTY,  // likewise, but the answer says nothing more than that all is well
  ERROR,  // status 500
  LATE,   // the answer comes after so many seconds of the engine's clock
  HOLD,   // the answer comes when the test releases it
};

class Server {
 public:
  explicit Server(ServerOptions options = {});
  ~Server();
  Server(const Server&) = delete;
  Server& operator=(const Server&) = delete;

  bool IsRunning() const { return m_Port > 0; }
  int Port() const { return m_Port; }
  std::string Address() const;  // "http://127.0.0.1:PORT/"

  // The next `times` requests whose path and query contain `part` meet with the fault.
  void Fail(Fault fault, std::string part, int times = 1, double seconds = 0);
  void Mend();      // no fault any more
  void Release();   // lets every answer go that is held
  int HeldCount();  // how many are
  // How many requests have come whose path and query contain `part`.
  int RequestCount(std::string_view part);

  // Work on players and sessions while no call is being answered.
  template <class Visit>
  auto WithWorld(Visit visit) {
    std::lock_guard lock(m_WorldMutex);
    return visit(m_World);
  }

 private:
  struct Trouble {
    Fault fault;
    std::string part;
    int times;
    double seconds;
    double until = 0;  // when a late answer goes out
  };

  struct Answer;
  using Work = std::function<Answer(const httplib::Request& request)>;

  void Serve(const httplib::Request& request, httplib::Response& response, const Work& work);
  std::optional<Trouble> TakeTrouble(const std::string& target);
  void Delay(const Trouble& trouble);
  Answer SendAsset(const httplib::Request& request);
  Answer SendReply(const httplib::Request& request);
  Answer SendVerdict(const httplib::Request& request);
  Answer SendPage(const httplib::Request& request);

  ServerOptions m_Options;
  std::mutex m_WorldMutex;
  World m_World;
  std::mutex m_PublisherMutex;
  Publisher m_Publisher;

  std::mutex m_TroubleMutex;
  std::condition_variable m_TroubleChanged;
  std::vector<Trouble> m_Troubles;
  std::map<std::string, int> m_Requests;  // how often each came
  int m_Held = 0;
  int m_Releases = 0;
  bool m_Stopping = false;

  std::unique_ptr<httplib::Server> m_Http;
  std::thread m_Thread;
  int m_Port = 0;
};

}  // namespace sample
