// Work under way that is asked, pass after pass, whether it is done. Every screen owns a group: it asks for
// its pictures and goes on, and each one shows in the frame in which it has arrived.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Callable.h"
#include "engine/base/OrderedMap.h"

namespace game {

class ReserveFunc {
 public:
  explicit ReserveFunc(bool oneFrame) : m_OnceFrame(oneFrame) {}
  virtual ~ReserveFunc() = default;
  virtual void Check() = 0;

  bool m_Done = false;
  bool m_OnceFrame;  // waits for the next pass when an earlier entry has ended in this one
};

using D_ReserveLoadFunc = engine::Callable<bool()>;  // true once it is done

class ReserveLoadFunc : public ReserveFunc {
 public:
  ReserveLoadFunc(D_ReserveLoadFunc func, bool oneFrame) : ReserveFunc(oneFrame), m_Func(std::move(func)) {}
  void Check() override {
    if (!m_Done) m_Done = m_Func();
  }

 private:
  D_ReserveLoadFunc m_Func;
};

// Names what an entry is for: a later entry with the same key replaces it.
struct ReserveKey {
  ReserveKey(std::string key) : m_Key(std::move(key)) {}
  ReserveKey(const char* key) : m_Key(key) {}
  ReserveKey(int key) : m_Key(std::to_string(key)) {}
  // For what is on its way to one element of the screen.
  static ReserveKey Of(const void* element) {
    return "@" + std::to_string(reinterpret_cast<std::uintptr_t>(element));
  }
  std::string m_Key;
};

class ReserveFuncGroup {
 public:
  explicit ReserveFuncGroup(float interval = 0) : m_CheckInterval(interval) {}  // seconds between passes

  void Add(D_ReserveLoadFunc func, bool oneFrame = false);  // nothing for an empty function
  void Add(const ReserveKey& key, D_ReserveLoadFunc func, bool oneFrame = false);
  void Remove(const std::shared_ptr<ReserveFunc>& item);
  void RemoveKey(const ReserveKey& key) { m_Dict.Remove(key.m_Key); }
  void RemoveAll();

  // One pass: entries without a key first, each kind in the order in which it came. Functions may change the
  // group; what they add is asked in the next pass.
  void Check();
  bool Any() const { return !m_List.empty() || !m_Dict.IsEmpty(); }

  std::vector<std::shared_ptr<ReserveFunc>> m_List;
  engine::OrderedMap<std::string, std::shared_ptr<ReserveFunc>> m_Dict;

 private:
  float m_CheckInterval;
  double m_LastCheckTime = 0;
};

}  // namespace game
