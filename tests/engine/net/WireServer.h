// A server for tests that need a say in every byte and every connection, with or without TLS.
#pragma once

#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

struct ssl_ctx_st;

namespace engine {

class WireServer {
 public:
  // From a whole request to the raw bytes of its answer. The connection stays open for another request unless
  // the answer says "Connection: close" or is empty. Called by one thread a connection.
  using Answer = std::function<std::string(const std::string& request)>;

  explicit WireServer(Answer answer) : WireServer(std::move(answer), nullptr) {}
  ~WireServer();

  std::string Address() const;  // "http://127.0.0.1:PORT/"
  std::vector<std::string> Requests();

 protected:
  WireServer(Answer answer, ssl_ctx_st* tls);
  int m_Port = 0;

 private:
  void Accept();
  void Serve(int connection);

  Answer m_Answer;
  ssl_ctx_st* m_Tls;
  int m_Socket = -1;
  std::atomic<bool> m_Stopping = false;
  std::thread m_Thread;
  std::mutex m_Mutex;  // guards what follows
  std::vector<std::string> m_Requests;
  std::vector<int> m_Connections;
  std::vector<std::thread> m_Serving;
};

// Shows a certificate that it has signed itself for one host name.
class TlsServer : public WireServer {
 public:
  TlsServer(Answer answer, const std::string& host);
  ~TlsServer();

  std::string Address() const;  // "https://localhost:PORT/"
  const std::string& CertificateFile() const { return m_File; }

 private:
  TlsServer(Answer answer, const std::string& host, const std::string& file);
  std::string m_File;
};

std::string HttpAnswer(const std::string& status, const std::string& body, const std::string& headers = "");

}  // namespace engine
