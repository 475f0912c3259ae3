/*
 * Keeps the switched-on flags in one set that is read and changed only while AppMode_DebugOn
 * holds; closing the debug tools hides the flags but does not clear them.
 */
#include "game/util/DebugFlag.h"

#include <set>

#include "game/util/ConstData.h"

namespace game::DebugFlag {
namespace {

std::set<Type> flags;

}  // namespace

bool Value(Type type) {
  return ConstData::AppMode_DebugOn() && flags.contains(type);
}

void On(Type type) {
  if (ConstData::AppMode_DebugOn()) flags.insert(type);
}

void Off(Type type) {
  if (ConstData::AppMode_DebugOn()) flags.erase(type);
}

void Reverse(Type type) {
  Value(type) ? Off(type) : On(type);
}

void TitleReset() {
  Off(Type::RESULT_CHECK);
  Off(Type::QUEST_ALONE_MODE);
}

}  // namespace game::DebugFlag
