// Objects that others refer to without owning them, and the references that notice when they have gone.
#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace engine {

class Living;

namespace detail {
// Outlives its object for as long as somebody refers to it.
struct Life {
  Living* object;  // null from the moment at which the object counts as gone
  std::uint32_t holders;
};
struct RoutineLevel;
}  // namespace detail

// Thrown by `->` and `*` of a reference whose object has gone. It ends the callback or routine in which it
// happens; the engine logs it and goes on.
class MissingObject : public std::logic_error {
 public:
  using std::logic_error::logic_error;
};

// The base of everything that a Ref can name. Step routines that are methods of such an object end when it
// goes, at whatever level of a chain they stand.
class Living {
 public:
  Living();
  virtual ~Living();
  Living(const Living&) = delete;
  Living& operator=(const Living&) = delete;

  // True from the moment at which the object was destroyed, although its memory lives to the end of the
  // frame.
  bool IsGone() const { return m_Life->object == nullptr; }

 protected:
  // From now on every Ref reads as missing, and routines that are methods of this object end. Idempotent.
  void MarkGone();

 private:
  template <class T>
  friend class Ref;
  friend struct detail::RoutineLevel;

  detail::Life* m_Life;
  detail::RoutineLevel* m_Levels = nullptr;  // the routines that are methods of this object
};

namespace detail {
void Release(Life* life);
std::string ReadableName(const std::type_info& type);  // "Button" for engine::Button
[[noreturn]] void ThrowMissing(const std::type_info& type);
}  // namespace detail

// The only way to keep a node, a component or another living object. It reads as null once the object is
// gone, and two references to gone objects equal null. It converts to a plain pointer for the length of a
// call. For the main thread only.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : m_Object(object) { Take(object ? LifeOf(object) : nullptr); }
  Ref(const Ref& other) : m_Object(other.m_Object) { Take(other.m_Life); }
  Ref(Ref&& other) noexcept : m_Object(other.m_Object), m_Life(other.m_Life) {
    other.m_Object = nullptr;
    other.m_Life = nullptr;
  }
  // For an interface that living objects implement: `object` is one side of `owner`.
  Ref(T* object, const Living& owner) : m_Object(object) { Take(LifeOf(&owner)); }
  template <class U>
    requires(!std::same_as<U, T> && std::convertible_to<U*, T*>)
  Ref(const Ref<U>& other) : m_Object(other.Get()) {
    Take(m_Object ? other.m_Life : nullptr);
  }
  ~Ref() { Drop(); }

  Ref& operator=(Ref other) noexcept {
    std::swap(m_Object, other.m_Object);
    std::swap(m_Life, other.m_Life);
    return *this;
  }

  T* Get() const { return m_Life && m_Life->object ? m_Object : nullptr; }
  operator T*() const { return Get(); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    T* object = Get();
    if (!object) detail::ThrowMissing(typeid(T));
    return *object;
  }

 private:
  template <class U>
  friend class Ref;

  static detail::Life* LifeOf(const Living* object) { return object->m_Life; }
  void Take(detail::Life* life) {
    m_Life = life;
    if (life) ++life->holders;
  }
  void Drop() {
    if (m_Life) detail::Release(m_Life);
  }

  T* m_Object = nullptr;
  detail::Life* m_Life = nullptr;
};

}  // namespace engine
