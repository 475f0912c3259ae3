/*
 * Keeps the Life record through which references learn that their object has gone. The object
 * holds one share from birth; its destructor clears the pointer first and then releases, so
 * remaining references read null from the record, and the last holder deletes it.
 */
#include "engine/base/Living.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

#include "engine/base/Step.h"

namespace engine {

Living::Living() : m_Life(new detail::Life{this, 1}) {}

Living::~Living() {
  MarkGone();
  detail::Release(m_Life);
}

void Living::MarkGone() {
  m_Life->object = nullptr;
  if (m_Levels) detail::RoutineLevel::Orphan(*this, m_Levels);
}

namespace detail {

void Release(Life* life) {
  // The object itself counts as one holder.
  if (life->holders > 1) {
    --life->holders;
    return;
  }
  delete life;
}

std::string ReadableName(const std::type_info& type) {
  int status = 0;
  // The demangler allocates with malloc, hence free; on failure the raw name serves.
  std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                              std::free);
  const std::string full = status == 0 ? name.get() : type.name();
  const std::size_t colon = full.rfind("::");
  return colon == std::string::npos ? full : full.substr(colon + 2);
}

void ThrowMissing(const std::type_info& type) {
  throw MissingObject("a reference to a missing " + ReadableName(type));
}

}  // namespace detail
}  // namespace engine
