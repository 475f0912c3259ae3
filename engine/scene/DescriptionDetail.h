// How each kind of field is read, kept and set. Included by Description.h.
//
// A service makes its resources usable in fields by one line in a source file:
//
//   static const bool REGISTERED = RegisterFieldReader<PicturePtr>("a picture", LoadPicture);
#pragma once

#include <optional>

#include "engine/scene/Component.h"
#include "engine/scene/Description.h"
#include "engine/scene/Template.h"

namespace engine {

// The function gets the text of a field and returns none when there is no such resource.
template <class Pointer>
bool RegisterFieldReader(const char* what, Pointer (*load)(std::string_view path));

namespace detail {

// For values that mean the same in every object, so the stored form is the value itself. Both
// functions return their argument by reference; callers must copy it before the argument ends.
template <class V>
struct PlainField {
  using Stored = V;
  static const V& Resolve(const V& stored, const FieldTargets&) { return stored; }
  static const V& Store(const V& value, const FieldTargets&) { return value; }
};

// Read returns false after telling the reader what it had expected.
template <class V>
struct FieldKind;

// Declares only Read, whose body stands in Description.cpp. A further plain type needs a line
// below and a Read there.
#define ENGINE_PLAIN_FIELD(Type)                                                \
  template <>                                                                   \
  struct FieldKind<Type> : PlainField<Type> {                                   \
    static bool Read(std::string_view text, FieldReader& reader, Type& stored); \
  }
ENGINE_PLAIN_FIELD(bool);
ENGINE_PLAIN_FIELD(int);
ENGINE_PLAIN_FIELD(float);
ENGINE_PLAIN_FIELD(std::string);
ENGINE_PLAIN_FIELD(Color);
ENGINE_PLAIN_FIELD(Vec2);
ENGINE_PLAIN_FIELD(Vec3);
ENGINE_PLAIN_FIELD(Vec4);
ENGINE_PLAIN_FIELD(Rect);
#undef ENGINE_PLAIN_FIELD

// The text is a path, the stored form an index. Store works only with targets whose indices are
// set, while Resolve needs nothing but their nodes.
template <>
struct FieldKind<Ref<Node>> {
  using Stored = NodeMark;
  static bool Read(std::string_view text, FieldReader& reader, NodeMark& stored);
  static Ref<Node> Resolve(const NodeMark& stored, const FieldTargets& targets) {
    return targets.Resolve(stored);
  }
  static NodeMark Store(const Ref<Node>& node, const FieldTargets& targets) { return targets.MarkOf(node); }
};

// All component classes share ComponentMark as their stored form; T matters only when reading and
// when casting back. T must be a complete type where the field is described, since the constraint
// looks at its bases.
template <std::derived_from<Component> T>
struct FieldKind<Ref<T>> {
  using Stored = ComponentMark;
  static bool Read(std::string_view text, FieldReader& reader, ComponentMark& stored) {
    if (text.empty()) return true;
    stored.node = reader.FindNode(text);
    if (stored.node < 0) return false;
    // The text names only a node; the component is chosen by type, and a class derived from T
    // passes too. If FindNode gives 4 and the first match there is the second component, the mark
    // is {4, 1}. The lambda captures nothing, as it has to convert to a plain function pointer.
    const auto is = [](const Component& component) { return dynamic_cast<const T*>(&component) != nullptr; };
    stored.place = reader.FindComponent(stored.node, is, ReadableName(typeid(T)));
    return stored.place >= 0;
  }
  static Ref<T> Resolve(const ComponentMark& stored, const FieldTargets& targets) {
    // The cast is unchecked. It holds because Read tested the type and Store began with a Ref<T>,
    // and it requires that the nodes of a copy carry the same components in the same order as
    // those the mark was made from. Null stays null.
    return static_cast<T*>(targets.Resolve(stored).Get());
  }
  static ComponentMark Store(const Ref<T>& component, const FieldTargets& targets) {
    return targets.MarkOf(Ref<Component>(component));
  }
};

template <>
struct FieldKind<Binding> {
  using Stored = std::vector<MethodMark>;
  static bool Read(std::string_view text, FieldReader& reader, Stored& stored);
  static Binding Resolve(const Stored& stored, const FieldTargets& targets);
  static Stored Store(const Binding& binding, const FieldTargets& targets);
};

// One slot for each pointer type, filled by RegisterFieldReader. Both members are null until then.
template <class Pointer>
struct ResourceKind {
  const char* what = nullptr;
  Pointer (*load)(std::string_view path) = nullptr;
  static ResourceKind& Get() {
    // Created on first use, so static initialisers in other source files may register before main
    // in whatever order they run.
    static ResourceKind kind;
    return kind;
  }
};

void ReportResource(const std::string& where, const char* what, const std::string& path);

// A template does not keep its resources in memory: they are loaded with the first copy that wants them.
template <class T>
struct FieldKind<std::shared_ptr<T>> {
  using Pointer = std::shared_ptr<T>;
  // Holds either a value from a live object or a path from a text. The place in the text is kept
  // because a load may fail long after the reader is gone.
  struct Stored {
    Pointer value;  // taken from an object, or else
    std::string path;
    std::string where;
    // Mutable because Resolve gets the stored value as const, yet remembers here what it has
    // loaded.
    mutable std::weak_ptr<T> loaded;
  };
  static bool Read(std::string_view text, FieldReader& reader, Stored& stored) {
    stored.path = text;
    stored.where = reader.Where();
    // Empty text means no resource and is valid. Unless the reader is checking, a wrong path
    // passes here and is reported by Resolve instead.
    if (!reader.IsChecking() || text.empty() || Load(stored)) return true;
    reader.Expected(Kind().what, text);
    return false;
  }
  static Pointer Resolve(const Stored& stored, const FieldTargets&) {
    // A value taken from an object comes first. With neither value nor path the result is null,
    // without a report.
    if (stored.value || stored.path.empty()) return stored.value;
    // As long as some object still holds the resource, further copies share it; once the last has
    // let go, the next copy loads it again.
    if (Pointer loaded = stored.loaded.lock()) return loaded;
    Pointer loaded = Load(stored);
    if (!loaded) ReportResource(stored.where, Kind().what, stored.path);
    stored.loaded = loaded;
    return loaded;
  }
  // An object does not tell the path of its resource, so the pointer itself is kept. Unlike a
  // path, this keeps the resource in memory for as long as the stored value lives.
  static Stored Store(const Pointer& value, const FieldTargets&) { return {value, {}, {}, {}}; }

 private:
  static const ResourceKind<Pointer>& Kind() { return ResourceKind<Pointer>::Get(); }
  // A kind without a registered function behaves like a resource that is not found.
  static Pointer Load(const Stored& stored) { return Kind().load ? Kind().load(stored.path) : nullptr; }
};

template <class V>
struct FieldKind<std::optional<V>> {
  using Stored = std::optional<typename FieldKind<V>::Stored>;
  static bool Read(std::string_view text, FieldReader& reader, Stored& stored) {
    // The inner value is created only when the first two tests fail. An optional string can
    // therefore be set neither to "none" nor to empty text.
    return text.empty() || text == "none" || FieldKind<V>::Read(text, reader, stored.emplace());
  }
  static std::optional<V> Resolve(const Stored& stored, const FieldTargets& targets) {
    if (!stored) return std::nullopt;
    return FieldKind<V>::Resolve(*stored, targets);
  }
  static Stored Store(const std::optional<V>& value, const FieldTargets& targets) {
    if (!value) return std::nullopt;
    return FieldKind<V>::Store(*value, targets);
  }
};

// Parts between commas, or the contents of repeated elements, which come joined by this sign.
inline constexpr char LIST_SIGN = '\x1f';
std::vector<std::string_view> SplitList(std::string_view text);

// Every part is read by the kind of the element, so "1 2, 3 4" gives two Vec2. The first faulty
// part fails the whole list. Empty text gives an empty list, whereas an empty part between two
// commas is a null entry in a list of references.
template <class V>
struct FieldKind<std::vector<V>> {
  using Stored = std::vector<typename FieldKind<V>::Stored>;
  static bool Read(std::string_view text, FieldReader& reader, Stored& stored) {
    for (std::string_view part : SplitList(text)) {
      // A new value for each part, so that nothing of the previous one, such as a node index,
      // carries over.
      typename FieldKind<V>::Stored one{};
      if (!FieldKind<V>::Read(part, reader, one)) return false;
      stored.push_back(std::move(one));
    }
    return true;
  }
  static std::vector<V> Resolve(const Stored& stored, const FieldTargets& targets) {
    std::vector<V> values;
    values.reserve(stored.size());
    for (const auto& one : stored) values.push_back(FieldKind<V>::Resolve(one, targets));
    return values;
  }
  static Stored Store(const std::vector<V>& values, const FieldTargets& targets) {
    Stored stored;
    for (const V& value : values) stored.push_back(FieldKind<V>::Store(value, targets));
    return stored;
  }
};

// True for vectors only: a Binding has several targets and is split in the same way, but does not
// count as a list here, nor does an optional vector.
template <class V>
inline constexpr bool IS_LIST = false;
template <class V>
inline constexpr bool IS_LIST<std::vector<V>> = true;

// Hides from the field classes whether a value is a data member or a getter and setter pair. get
// returns a value of its own, and set may move from what it is given.
template <class V>
struct Access {
  Callable<V(const Component&)> get;
  Callable<void(Component&, V&&)> set;
};

// Joins the conversions of FieldKind<V> with access to one member. The value between Parse or Get
// and Set holds exactly FieldKind<V>::Stored, the type that Set asks for.
template <class V>
class TypedField final : public DescribedField {
 public:
  TypedField(const char* name, Access<V> access) : DescribedField(name), m_Access(std::move(access)) {}

  FieldValue Parse(std::string_view text, FieldReader& reader) const override {
    // The braces give numbers a zero and marks their -1 before Read sees them.
    typename FieldKind<V>::Stored stored{};
    return FieldKind<V>::Read(text, reader, stored) ? FieldValue(std::move(stored)) : FieldValue();
  }
  void Set(Component& component, const FieldValue& value, const FieldTargets& targets) const override {
    // An empty value, as left by a failed Parse, or one of another type gives null here, and the
    // object keeps what it had.
    const auto* stored = std::any_cast<typename FieldKind<V>::Stored>(&value);
    // Resolve may return a reference to the stored value, which has to serve further copies, so
    // the setter gets a copy to move from.
    if (stored) m_Access.set(component, V(FieldKind<V>::Resolve(*stored, targets)));
  }
  FieldValue Get(const Component& component, const FieldTargets& targets) const override {
    // For plain kinds Store returns a reference to the temporary that get made; Stored is built
    // from it before that temporary ends.
    return typename FieldKind<V>::Stored(FieldKind<V>::Store(m_Access.get(component), targets));
  }
  bool TakesList() const override { return IS_LIST<V>; }

 private:
  Access<V> m_Access;
};

void ExpectedName(FieldReader& reader, std::string_view text, const std::vector<const char*>& names);

// Keeps V itself as the stored value, without FieldKind, since only names and values from the list
// matter. The names are held as pointers and must outlive the field, as string literals do.
template <class V>
class ChoiceField final : public DescribedField {
 public:
  ChoiceField(const char* name, Access<V> access, std::initializer_list<std::pair<const char*, V>> names)
      : DescribedField(name), m_Access(std::move(access)), m_Names(names) {}

  FieldValue Parse(std::string_view text, FieldReader& reader) const override {
    std::vector<const char*> names;
    for (const auto& [name, value] : m_Names) {
      // The text must match exactly, blanks and case included; of two equal names the first wins.
      // With left and right described, "up" is reported as expecting one of left, right.
      if (text == name) return value;
      names.push_back(name);
    }
    ExpectedName(reader, text, names);
    return {};
  }
  void Set(Component& component, const FieldValue& value, const FieldTargets&) const override {
    if (const V* stored = std::any_cast<V>(&value)) m_Access.set(component, V(*stored));
  }
  FieldValue Get(const Component& component, const FieldTargets&) const override {
    // The value need not be among the names: copying between objects does not go through text.
    return m_Access.get(component);
  }

 private:
  Access<V> m_Access;
  std::vector<std::pair<const char*, V>> m_Names;
};

// The casts are unchecked, so the component must be a Class or derived from it. That is why fields
// taken over with Extends also work on the derived object.
template <class Class, class Value>
Access<Value> AccessTo(Value Class::* member) {
  return {[member](const Component& component) { return static_cast<const Class&>(component).*member; },
          [member](Component& component, Value&& value) {
            static_cast<Class&>(component).*member = std::move(value);
          }};
}

// Value and Argument are deduced apart, so a getter returning const std::string& goes with a
// setter taking std::string; V is then std::string. The explicit return type makes get copy rather
// than pass on a reference into the object.
template <class Class, class Value, class Argument>
Access<std::remove_cvref_t<Value>> AccessTo(Value (Class::*get)() const, void (Class::*set)(Argument)) {
  using V = std::remove_cvref_t<Value>;
  return {
      [get](const Component& component) -> V { return (static_cast<const Class&>(component).*get)(); },
      [set](Component& component, V&& value) { (static_cast<Class&>(component).*set)(std::move(value)); }};
}

// Compiled once, in Description.cpp.
extern template class TypedField<bool>;
extern template class TypedField<int>;
extern template class TypedField<float>;
extern template class TypedField<std::string>;
extern template class TypedField<Color>;
extern template class TypedField<Vec2>;
extern template class TypedField<Vec3>;
extern template class TypedField<Vec4>;
extern template class TypedField<Ref<Node>>;
extern template class TypedField<std::vector<Ref<Node>>>;
extern template class TypedField<TemplatePtr>;
extern template class TypedField<Binding>;

}  // namespace detail

// Only stores the function; loading waits for a field. A second registration for the same pointer
// type replaces the first. The result exists so that a static variable can be initialised with the
// call.
template <class Pointer>
bool RegisterFieldReader(const char* what, Pointer (*load)(std::string_view path)) {
  detail::ResourceKind<Pointer>::Get() = {what, load};
  return true;
}

// The type of the member selects the FieldKind; a type without one does not compile.
template <class Class, class Value>
void Description::Field(const char* name, Value Class::* member) {
  Add(std::make_unique<detail::TypedField<Value>>(name, detail::AccessTo(member)));
}

template <class Class, class Value, class Argument>
void Description::Field(const char* name, Value (Class::*get)() const, void (Class::*set)(Argument)) {
  using V = std::remove_cvref_t<Value>;
  Add(std::make_unique<detail::TypedField<V>>(name, detail::AccessTo(get, set)));
}

template <class Class, class Value>
void Description::Choice(const char* name, Value Class::* member,
                         std::initializer_list<std::pair<const char*, Value>> names) {
  Add(std::make_unique<detail::ChoiceField<Value>>(name, detail::AccessTo(member), names));
}

// Getter, setter and names must all agree on the same Value, so unlike with Field a setter taking
// a const reference does not fit.
template <class Class, class Value>
void Description::Choice(const char* name, Value (Class::*get)() const, void (Class::*set)(Value),
                         std::initializer_list<std::pair<const char*, Value>> names) {
  Add(std::make_unique<detail::ChoiceField<Value>>(name, detail::AccessTo(get, set), names));
}

// The wrapper drops the number, so callers can invoke both sorts of method alike and consult
// takesNumber where the difference matters.
template <class Class>
void Description::Method(const char* name, void (Class::*method)()) {
  Add({name, false, [method](Component& component, int) { (static_cast<Class&>(component).*method)(); }});
}

template <class Class>
void Description::Method(const char* name, void (Class::*method)(int)) {
  Add({name, true,
       [method](Component& component, int number) { (static_cast<Class&>(component).*method)(number); }});
}

}  // namespace engine
