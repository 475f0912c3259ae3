// The values of authored fields between a text and an object: read once with the template, set in every copy.
// References are kept as places inside the template, so that each copy gets its own.
#pragma once

#include <any>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Living.h"

namespace engine {

class Component;
class Node;

using FieldValue = std::any;  // holds FieldKind<V>::Stored

struct NodeMark {
  int node = -1;  // in the template; otherwise it is
  Ref<Node> outside;
};
struct ComponentMark {
  int node = -1;
  int place = -1;  // among the components of that node
  Ref<Component> outside;
};
struct MethodMark {
  ComponentMark component;
  std::string method;
  int argument = 0;
};

// What the text of a field may need to know about its template. All faults go to Fail.
class FieldReader {
 public:
  virtual ~FieldReader() = default;
  virtual void Fail(const std::string& message) = 0;
  virtual int FindNode(std::string_view path) = 0;  // -1 after a fault
  // The first component of a node that passes the test; -1 after a fault.
  virtual int FindComponent(int node, bool (*is)(const Component&), std::string_view what) = 0;
  virtual bool FindMethod(std::string_view text, MethodMark& found) = 0;
  virtual std::string Where() const = 0;  // file and line, for messages that come later
  virtual bool IsChecking() const = 0;    // resources are to be tried at once

  void Expected(std::string_view what, std::string_view text);  // a fault: what should have stood there
};

// The nodes of one copy, or of the original from which one is taken.
struct FieldTargets {
  std::span<Node* const> nodes;
  const std::unordered_map<const Node*, int>* indices = nullptr;  // only when values are read from objects

  Ref<Node> Resolve(const NodeMark& mark) const;
  Ref<Component> Resolve(const ComponentMark& mark) const;
  NodeMark MarkOf(const Ref<Node>& node) const;
  ComponentMark MarkOf(const Ref<Component>& component) const;
};

}  // namespace engine
