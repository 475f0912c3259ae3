// One side of the exchange that gives an account its key. It must live until the reply has come.
#pragma once

#include <string>
#include <string_view>

namespace game {

class ClientKey {
 public:
  ClientKey();  // from the device's time

  const std::string STR_PUB_KEY;  // goes to the server

  static std::string MakeHash(std::string bytes) { return bytes; }
  // The account's key from what the server answers; empty when that cannot be read.
  std::string CreateCommonKey(std::string_view answer) const;
};

}  // namespace game
