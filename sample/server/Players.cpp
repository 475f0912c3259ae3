#include "sample/server/Players.h"

#include <filesystem>
#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/device/Files.h"

namespace sample {

using namespace engine;

static constexpr int FIRST_ID = 1001;
static constexpr char DAMAGED[] = ".damaged";

// Somebody may be able to mend it. Its id stays taken, so that it can be put back.
static void SetAside(const std::string& file) {
  std::error_code ignored;
  std::filesystem::rename(file, file + DAMAGED, ignored);
  LogError("{0} holds no player and is kept as {0}{1}", file, DAMAGED);
}

Players::Players(std::string folder) : m_Folder(std::move(folder)) {
  if (m_Folder.empty()) return;
  for (const std::string& name : files::FilesIn(m_Folder, "*.json")) {
    const std::optional<int> id = ReadInt(std::string_view(name).substr(0, name.size() - 5));
    std::unique_ptr<Player> player = id ? Load(*id) : nullptr;
    if (player) {
      m_Saved[*id] = *player;
      m_Players[*id] = std::move(player);
    } else {
      SetAside(m_Folder + "/" + name);
    }
  }
}

std::unique_ptr<Player> Players::Load(int id) const {
  const Json state = ReadUntrusted(files::Read(FileOf(id)).value_or(""));
  if (!state.is_object()) return nullptr;
  auto player = std::make_unique<Player>();
  ReadRecord(state, *player);
  player->id = id;
  return player;
}

Player& Players::Create() {
  int id = m_Players.empty() ? FIRST_ID : m_Players.rbegin()->first + 1;
  while (!m_Folder.empty() && (files::Size(FileOf(id)) >= 0 || files::Size(FileOf(id) + DAMAGED) >= 0)) ++id;
  std::unique_ptr<Player>& player = m_Players[id] = std::make_unique<Player>();
  player->id = id;
  return *player;
}

Player* Players::Find(int id) {
  auto place = m_Players.find(id);
  return place == m_Players.end() ? nullptr : place->second.get();
}

std::string Players::FileOf(int id) const {
  return m_Folder + "/" + std::to_string(id) + ".json";
}

void Players::Save(const Player& player) {
  if (m_Folder.empty()) return;
  if (files::Write(FileOf(player.id), WriteRecord(player).dump(1) + "\n")) {
    m_Saved[player.id] = player;
    return;
  }
  // Who was never saved stays: the client of an unknown player would give up the account.
  if (const auto saved = m_Saved.find(player.id); saved != m_Saved.end())
    *m_Players.at(player.id) = saved->second;
  throw std::runtime_error(Format("Player {0} could not be saved", player.id));
}

void Players::Remove(int id) {
  std::error_code error;
  if (!m_Folder.empty()) std::filesystem::remove(FileOf(id), error);
  if (error) throw std::runtime_error(Format("Player {0} could not be removed: {1}", id, error.message()));
  m_Saved.erase(id);
  m_Players.erase(id);
}

void Players::RemoveAll() {
  while (!m_Players.empty()) Remove(m_Players.begin()->first);
}

}  // namespace sample
