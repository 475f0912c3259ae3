#include "engine/base/Living.h"

#include <string>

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

void ThrowMissing(const char* what) {
  throw MissingObject(std::string("a reference to a missing ") + what);
}

}  // namespace detail
}  // namespace engine
