/*
 * Runs bytes, from memory or from a file, through one OpenSSL digest context. The constructor
 * starts the context once, so an object serves for a single hash: any number of additions, then
 * Finish.
 */
#include "engine/assets/BundleHash.h"

#include <openssl/evp.h>

#include <array>
#include <fstream>

#include "engine/base/Digest.h"

namespace engine::assets {

BundleHash::BundleHash() : m_Context(EVP_MD_CTX_new()) {
  EVP_DigestInit_ex(m_Context, EVP_sha256(), nullptr);
}
BundleHash::~BundleHash() {
  EVP_MD_CTX_free(m_Context);
}

void BundleHash::Add(std::string_view bytes) {
  EVP_DigestUpdate(m_Context, bytes.data(), bytes.size());
}

bool BundleHash::AddFile(const std::string& name) {
  std::ifstream stream(name, std::ios::binary);
  std::array<char, 1 << 16> piece;  // thousands of small files pass here: nothing is allocated or cleared
  // The last read usually falls short and fails, so the count decides whether bytes came, not the
  // stream.
  while (stream.read(piece.data(), static_cast<std::streamsize>(piece.size())), stream.gcount() > 0) {
    Add({piece.data(), static_cast<std::size_t>(stream.gcount())});
  }
  return stream.eof();
}

std::string BundleHash::Finish() {
  std::string hash(EVP_MAX_MD_SIZE, '\0');
  unsigned length = 0;
  EVP_DigestFinal_ex(m_Context, reinterpret_cast<unsigned char*>(hash.data()), &length);
  hash.resize(length);
  return ToHex(hash);
}

}  // namespace engine::assets
