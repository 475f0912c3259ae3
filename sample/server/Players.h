// The players whom the server knows, a file for each.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <type_traits>

#include "sample/server/Player.h"

namespace sample {

class Players {
 public:
  // Without a folder they live in memory only.
  explicit Players(std::string folder);

  Player& Create();
  Player* Find(int id);
  // The first who has this value in a field: FindBy(&Player::uuid, uuid).
  template <class Value>
  Player* FindBy(Value Player::* field, const std::type_identity_t<Value>& value) {
    for (const auto& [id, player] : m_Players) {
      if ((*player).*field == value) return player.get();
    }
    return nullptr;
  }
  const std::map<int, std::unique_ptr<Player>>& All() const { return m_Players; }

  // Throws when the disk takes nothing more, and the player is as saved last: nobody is to be told of what
  // the next start would not know.
  void Save(const Player& player);
  void Remove(int id);  // throws when the disk keeps her
  void RemoveAll();

 private:
  std::string FileOf(int id) const;
  std::unique_ptr<Player> Load(int id) const;

  std::string m_Folder;
  std::map<int, std::unique_ptr<Player>> m_Players;
  std::map<int, Player> m_Saved;  // as the next start would find them
};

}  // namespace sample
