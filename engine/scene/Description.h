// The authored side of a component class: which fields a template may set and which methods it may bind.
// Templates, the checker and clones of live objects use only this list; what is not in it starts in a copy as
// in a new object.
//
//   void Banner::Describe(Description& description) {
//     description.Extends<Graphic>();
//     description.Field("speed", &Banner::m_Speed);
//     description.Field("text", &Banner::Text, &Banner::SetText);    // a pair
//     description.Field("pages", &Banner::m_Pages);                  // std::vector<Ref<Node>>: "A/B, C"
//     description.Choice("side", &Banner::m_Side, {{"left", Side::LEFT}, {"right", Side::RIGHT}});
//     description.Method("OnNext", &Banner::OnNext);                 // void(), or void(int)
//   }
//
// A new object gets its fields in the order in which they stand here. A field or method described again, by a
// derived class, replaces the former one.
//
// Fields take bool, int, float, std::string, Color, Vec2, Vec3, Vec4, Rect, enumerations (Choice), Ref<Node>,
// Ref of a component class, TemplatePtr, PicturePtr, TexturePtr, MaterialPtr, SoundClipPtr and other
// resources that register a reader (RegisterFieldReader), Binding, and std::optional and std::vector of all
// of these.
#pragma once

#include <any>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Callable.h"
#include "engine/base/Geometry.h"
#include "engine/base/Living.h"
#include "engine/scene/FieldValue.h"

namespace engine {

class Component;

// A method of a component with at most one whole number.
struct DescribedMethod {
  std::string name;
  bool takesNumber = false;
  Callable<void(Component&, int)> call;
};

class DescribedField {
 public:
  explicit DescribedField(std::string name) : m_Name(std::move(name)) {}
  virtual ~DescribedField() = default;

  const std::string& Name() const { return m_Name; }
  // Nothing when the text is wrong; the reader has been told why.
  virtual FieldValue Parse(std::string_view text, FieldReader& reader) const = 0;
  virtual void Set(Component& component, const FieldValue& value, const FieldTargets& targets) const = 0;
  virtual FieldValue Get(const Component& component, const FieldTargets& targets) const = 0;
  virtual bool TakesList() const { return false; }

 private:
  std::string m_Name;
};

class Description {
 public:
  template <class Base>
  void Extends() {
    Base::Describe(*this);
  }

  template <class Class, class Value>
  void Field(const char* name, Value Class::* member);
  template <class Class, class Value, class Argument>
  void Field(const char* name, Value (Class::*get)() const, void (Class::*set)(Argument));

  template <class Class, class Value>
  void Choice(const char* name, Value Class::* member,
              std::initializer_list<std::pair<const char*, Value>> names);
  template <class Class, class Value>
  void Choice(const char* name, Value (Class::*get)() const, void (Class::*set)(Value),
              std::initializer_list<std::pair<const char*, Value>> names);

  template <class Class>
  void Method(const char* name, void (Class::*method)());
  template <class Class>
  void Method(const char* name, void (Class::*method)(int));

  const DescribedField* FindField(std::string_view name) const;
  const DescribedMethod* FindMethod(std::string_view name) const;
  const std::vector<std::unique_ptr<DescribedField>>& Fields() const { return m_Fields; }
  const std::vector<DescribedMethod>& Methods() const { return m_Methods; }

 private:
  void Add(std::unique_ptr<DescribedField> field);
  void Add(DescribedMethod method);

  std::vector<std::unique_ptr<DescribedField>> m_Fields;
  std::vector<DescribedMethod> m_Methods;
};

}  // namespace engine

#include "engine/scene/DescriptionDetail.h"
