// The SHA-256 of a bundle, worked out piece by piece: bundles may be larger than what one wants in memory.
#pragma once

#include <string>
#include <string_view>

struct evp_md_ctx_st;

namespace engine::assets {

class BundleHash {
 public:
  BundleHash();
  ~BundleHash();

  void Add(std::string_view bytes);
  bool AddFile(const std::string& name);  // false when it cannot be read to its end
  std::string Finish();                   // in hexadecimal digits

 private:
  evp_md_ctx_st* m_Context;
};

}  // namespace engine::assets
