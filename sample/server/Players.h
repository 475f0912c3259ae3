// The players whom the server knows, a file for each. What such a file holds is up to the calls.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "sample/server/Json.h"

namespace sample {

struct Player {
  int id = 0;
  Json state = Json::object();
};

class Players {
 public:
  // Without a folder they live in memory only.
  explicit Players(std::string folder);

  Player& Create();
  Player* Find(int id);
  // The first whose state has this value under the key.
  Player* FindBy(std::string_view key, const Json& value);
  const std::map<int, std::unique_ptr<Player>>& All() const { return m_Players; }

  void Save(const Player& player);
  void RemoveAll();

 private:
  std::string FileOf(int id) const;

  std::string m_Folder;
  std::map<int, std::unique_ptr<Player>> m_Players;
};

}  // namespace sample
