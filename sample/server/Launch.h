// What the program that holds both the game and this server does before its window opens.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace sample {

class World;

struct Wishes {
  std::string start;  // a named state to play instead of the saved player
  bool testers = false;
  bool showroom = false;
  bool help = false;
};

extern const char USAGE[];
std::optional<Wishes> ReadWishes(std::span<const std::string_view> words);  // none for an unknown option

// The folder that holds sample/: that of the program or one above it. None when there is no such folder.
std::optional<std::string> FindProject();

// Keeps other games out of a folder of saves while it lives; the system lets go when the process dies.
class SaveLock {
 public:
  explicit SaveLock(const std::string& folder);
  ~SaveLock();
  SaveLock(const SaveLock&) = delete;
  SaveLock& operator=(const SaveLock&) = delete;

  bool IsTakenByAnother() const { return m_IsTaken; }
  bool CanSave() const { return m_CanSave; }  // not when the folder is read-only or somebody else's

 private:
  int m_File = -1;
  bool m_IsTaken = false;
  bool m_CanSave = false;
};

// Copies the players' files from where earlier versions kept them, unless `folder` is there already.
void TakeOverPlayers(const std::string& former, const std::string& folder);

// Leaves only the downloads on the device.
void ResetDevice();
// Puts the world into a named state and gives the device the account of its player.
bool Become(World& world, const std::string& start);
bool GiveAccount(World& world);  // false, with a log line, when the disk does not take it

}  // namespace sample
