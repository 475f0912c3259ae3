// Templates: trees of nodes written as XML, one a screen or widget. docs/templates.md describes the format.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Living.h"
#include "engine/scene/Node.h"

namespace engine {

class Template;
using TemplatePtr = std::shared_ptr<const Template>;

// A built-in template by its path below content/, without ending ("Prefab/SubScene/Mypage"). None when it is
// missing or no sound XML. A part or field that is wrong is left out. Either gives one log line that names
// file, line and what was expected. Read once.
TemplatePtr LoadTemplate(std::string_view path);
// From a text; `name` stands in messages.
TemplatePtr ReadTemplate(std::string_view xml, const std::string& name);

// A text in place of the file of that path, for tests and tools.
void ProvideTemplate(const std::string& path, std::string xml);

// Every fault of a template, as "file:line: what was expected", for the checker.
std::vector<std::string> CheckTemplate(std::string_view xml, const std::string& name);

// A new copy below `parent`, or at the top of the running scene. On return all its nodes, references and
// sizes are there and the creation callbacks have run. An instance that is inactive, or below a hidden
// parent, gets no callback until it is shown.
Ref<Node> Instantiate(const TemplatePtr& original, Node* parent = nullptr);
template <class T>
Ref<T> Instantiate(const TemplatePtr& original, Node* parent = nullptr) {
  Ref<Node> node = Instantiate(original, parent);
  return node ? node->GetBelow<T>() : nullptr;
}

// A copy of a live node with its present look, last below `parent` (its own one when left out). References
// inside are those of the copy. Handlers given by code are not copied, those bound by a template are.
Ref<Node> Clone(Node* original);
Ref<Node> Clone(Node* original, Node* parent);

// What a template binds to an event: methods of components with an argument, called in order.
class Binding {
 public:
  struct Target {
    Ref<Component> component;
    std::string method;
    int argument = 0;
  };
  void Call() const;
  bool IsEmpty() const { return m_Targets.empty(); }
  std::vector<Target>& Targets() { return m_Targets; }
  const std::vector<Target>& Targets() const { return m_Targets; }

 private:
  std::vector<Target> m_Targets;
};

}  // namespace engine
