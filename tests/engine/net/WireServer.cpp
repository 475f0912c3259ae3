/*
 * Serves scripted answers on a loopback port. One thread accepts connections and starts another
 * for each, which reads whole requests, records them and writes back what the callback returns.
 * The lists of requests, connections and threads are shared under m_Mutex, and the destructor
 * takes everything down in a fixed order: accepting first, then the connections. For TLS the same
 * loop runs over a certificate made on the spot, whose file a client can be told to trust.
 */
#include "tests/engine/net/WireServer.h"

#include <arpa/inet.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>

namespace engine {
namespace {

// Both pointers are owned by whoever holds this; ContextFor frees them.
struct Certificate {
  EVP_PKEY* key;
  X509* document;
};

Certificate MakeCertificate(const std::string& host) {
  Certificate made{EVP_RSA_gen(2048), X509_new()};
  X509* document = made.document;
  // Versions count from zero, so 2 means X.509 version 3, the first with extensions.
  X509_set_version(document, 2);
  ASN1_INTEGER_set(X509_get_serialNumber(document), 1);
  X509_gmtime_adj(X509_getm_notBefore(document), -3600);
  X509_gmtime_adj(X509_getm_notAfter(document), 3600);
  X509_set_pubkey(document, made.key);
  X509_NAME* name = X509_get_subject_name(document);
  const auto* text = reinterpret_cast<const unsigned char*>(host.c_str());
  X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_UTF8, text, -1, -1, 0);
  // Issuer and subject are the same, so the certificate is its own authority, and trusting its
  // file is enough to accept it.
  X509_set_issuer_name(document, name);
  X509_EXTENSION* names =
      X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, ("DNS:" + host).c_str());
  // A copy is added, so the extension made here is freed straight after. Signing comes last
  // because the signature covers all the fields set before it.
  X509_add_ext(document, names, -1);
  X509_EXTENSION_free(names);
  X509_sign(document, made.key, EVP_sha256());
  return made;
}

// The file receives the certificate without its key. The context holds its own references to both,
// so they can be freed here.
ssl_ctx_st* ContextFor(const std::string& host, const std::string& file) {
  const Certificate certificate = MakeCertificate(host);
  ssl_ctx_st* context = SSL_CTX_new(TLS_server_method());
  SSL_CTX_use_certificate(context, certificate.document);
  SSL_CTX_use_PrivateKey(context, certificate.key);
  if (std::FILE* stream = std::fopen(file.c_str(), "w")) {
    PEM_write_X509(stream, certificate.document);
    std::fclose(stream);
  }
  X509_free(certificate.document);
  EVP_PKEY_free(certificate.key);
  return context;
}

// A connection with or without TLS.
class Line {
 public:
  // The handshake runs in the constructor and may block, which holds up only the thread of this
  // connection. If it fails the line is not open and Serve reads nothing. The socket itself is not
  // owned and stays open after the destructor.
  Line(int connection, ssl_ctx_st* tls) : m_Connection(connection), m_Ssl(tls ? SSL_new(tls) : nullptr) {
    if (!m_Ssl) return;
    SSL_set_fd(m_Ssl, connection);
    m_IsOpen = SSL_accept(m_Ssl) == 1;
  }
  ~Line() { SSL_free(m_Ssl); }

  bool IsOpen() const { return m_IsOpen; }
  void Write(const std::string& bytes) {
    for (std::size_t done = 0; done < bytes.size();) {
      const int size = static_cast<int>(bytes.size() - done);
      // Both calls may take less than they are given, hence the loop. SSL_write has no counterpart
      // to MSG_NOSIGNAL, which is why Serve blocks SIGPIPE for its thread.
      const ssize_t count = m_Ssl ? SSL_write(m_Ssl, bytes.data() + done, size)
                                  : send(m_Connection, bytes.data() + done, size, MSG_NOSIGNAL);
      if (count <= 0) return;
      done += static_cast<std::size_t>(count);
    }
  }
  // A whole request, or an empty text when the connection has ended.
  std::string ReadRequest() {
    std::string request;
    for (;;) {
      const std::size_t head = request.find("\r\n\r\n");
      if (head != std::string::npos) {
        const std::size_t length = request.find("Content-Length: ");
        // A missing header gives npos, which is never below head, so the body counts as empty; the
        // same test ignores the words inside a body. 16 is the length of "Content-Length: ". With
        // head at 50 and a body of 5, the request is whole at 59 bytes.
        const std::size_t body = length < head ? std::strtoul(request.c_str() + length + 16, nullptr, 10) : 0;
        if (request.size() >= head + 4 + body) return request;
      }
      char piece[4096];
      const ssize_t count =
          m_Ssl ? SSL_read(m_Ssl, piece, sizeof(piece)) : recv(m_Connection, piece, sizeof(piece), 0);
      if (count <= 0) return "";
      request.append(piece, static_cast<std::size_t>(count));
    }
  }

 private:
  int m_Connection;
  SSL* m_Ssl;
  bool m_IsOpen = true;
};

// The file is created at once to reserve the name; ContextFor fills it later and TlsServer's
// destructor removes it.
std::string TemporaryName() {
  char name[] = "/tmp/certificate-XXXXXX";
  const int file = mkstemp(name);
  if (file >= 0) close(file);
  return name;
}

}  // namespace

// Takes over the TLS context, which may be null. The port is left at zero so that the system picks
// a free one, and getsockname then tells which. Listening begins before the constructor returns,
// so a client can connect at once.
WireServer::WireServer(Answer answer, ssl_ctx_st* tls) : m_Answer(std::move(answer)), m_Tls(tls) {
  m_Socket = socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof(address);
  bind(m_Socket, reinterpret_cast<sockaddr*>(&address), size);
  listen(m_Socket, 64);
  getsockname(m_Socket, reinterpret_cast<sockaddr*>(&address), &size);
  m_Port = ntohs(address.sin_port);
  m_Thread = std::thread([this] { Accept(); });
}

WireServer::~WireServer() {
  m_Stopping = true;
  shutdown(m_Socket, SHUT_RDWR);
  // Once the accepting thread has ended, the lists of connections and threads no longer grow.
  m_Thread.join();
  close(m_Socket);
  {
    std::lock_guard lock(m_Mutex);
    for (const int connection : m_Connections) shutdown(connection, SHUT_RDWR);
  }
  // Joined without the lock, since a serving thread may need it to record a request. Sockets are
  // closed only afterwards, so that no thread uses a number that the system has given to something
  // else.
  for (std::thread& thread : m_Serving) thread.join();
  for (const int connection : m_Connections) close(connection);
  SSL_CTX_free(m_Tls);
}

std::string WireServer::Address() const {
  return "http://127.0.0.1:" + std::to_string(m_Port) + "/";
}

// Returns a copy, as other threads may add to the list at any moment.
std::vector<std::string> WireServer::Requests() {
  std::lock_guard lock(m_Mutex);
  return m_Requests;
}

void WireServer::Accept() {
  while (!m_Stopping) {
    const int connection = accept(m_Socket, nullptr, nullptr);
    if (connection < 0) continue;
    std::lock_guard lock(m_Mutex);
    m_Connections.push_back(connection);
    m_Serving.emplace_back([this, connection] { Serve(connection); });
  }
}

void WireServer::Serve(int connection) {
  sigset_t signals;  // a client that hangs up must not end the test
  sigemptyset(&signals);
  sigaddset(&signals, SIGPIPE);
  pthread_sigmask(SIG_BLOCK, &signals, nullptr);
  Line line(connection, m_Tls);
  while (line.IsOpen()) {
    const std::string request = line.ReadRequest();
    if (request.empty()) break;
    {
      // Recorded before the answer is made, so a test can see a request that is still waiting. The
      // callback runs without the lock; otherwise one slow answer would block Requests and all
      // other connections.
      std::lock_guard lock(m_Mutex);
      m_Requests.push_back(request);
    }
    const std::string answer = m_Answer(request);
    line.Write(answer);
    if (answer.empty() || answer.find("Connection: close") != std::string::npos) break;
  }
  // Tells the client that the connection has ended; the number stays in m_Connections until the
  // destructor closes it.
  shutdown(connection, SHUT_RDWR);
}

// Goes through a second constructor so that the context and m_File get the same temporary name.
TlsServer::TlsServer(Answer answer, const std::string& host)
    : TlsServer(std::move(answer), host, TemporaryName()) {}
TlsServer::TlsServer(Answer answer, const std::string& host, const std::string& file)
    : WireServer(std::move(answer), ContextFor(host, file)), m_File(file) {}
TlsServer::~TlsServer() {
  std::remove(m_File.c_str());
}

// Names localhost, not the number, because clients compare it with the certificate. It hides the
// base's Address without being virtual, so a call through a WireServer reference gives the http
// one.
std::string TlsServer::Address() const {
  return "https://localhost:" + std::to_string(m_Port) + "/";
}

// The length counts bytes, so "你好" gives 6. Every extra header must bring its own line end, as in
// "Location: /new\r\n".
std::string HttpAnswer(const std::string& status, const std::string& body, const std::string& headers) {
  return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" + headers +
         "\r\n" + body;
}

}  // namespace engine
