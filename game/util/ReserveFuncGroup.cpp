/*
 * Polls unfinished functions and drops each one once it reports that it is done. Check works on a
 * snapshot of both containers, so the functions may add or remove entries while it runs.
 */
#include "game/util/ReserveFuncGroup.h"

#include "engine/base/Clock.h"

namespace game {

void ReserveFuncGroup::Add(D_ReserveLoadFunc func, bool oneFrame) {
  if (func) m_List.push_back(std::make_shared<ReserveLoadFunc>(std::move(func), oneFrame));
}

void ReserveFuncGroup::Add(const ReserveKey& key, D_ReserveLoadFunc func, bool oneFrame) {
  if (func) m_Dict.Set(key.m_Key, std::make_shared<ReserveLoadFunc>(std::move(func), oneFrame));
}

void ReserveFuncGroup::Remove(const std::shared_ptr<ReserveFunc>& item) {
  std::erase(m_List, item);
}

void ReserveFuncGroup::RemoveAll() {
  m_List.clear();
  m_Dict.Clear();
}

void ReserveFuncGroup::Check() {
  const double now = clock::GameSeconds();
  // With an interval of 0 this never holds a later call back, so every call makes a pass.
  if (now - m_LastCheckTime < m_CheckInterval) return;
  m_LastCheckTime = now;
  if (!Any()) return;

  // Weak, so that what a function takes out of the group is not asked again in this pass.
  std::vector<std::weak_ptr<ReserveFunc>> pass(m_List.begin(), m_List.end());
  for (const auto& [key, item] : m_Dict) pass.push_back(item);
  bool ended = false;
  for (const std::weak_ptr<ReserveFunc>& entry : pass) {
    // The lock keeps the entry alive while its function runs, even if that function removes it
    // from the group.
    const std::shared_ptr<ReserveFunc> item = entry.lock();
    if (!item || (ended && item->m_OnceFrame)) continue;
    item->Check();
    ended = ended || item->m_Done;
  }

  std::erase_if(m_List, [](const auto& item) { return item->m_Done; });
  // Keys are gathered first because removing them would disturb the walk over the map.
  std::vector<std::string> done;
  for (const auto& [key, item] : m_Dict) {
    if (item->m_Done) done.push_back(key);
  }
  for (const std::string& key : done) m_Dict.Remove(key);
}

}  // namespace game
