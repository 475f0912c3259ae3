#include "engine/scene/Template.h"

namespace engine {

class Template {};

TemplatePtr LoadTemplate(std::string_view) { return nullptr; }
Ref<Node> Instantiate(const TemplatePtr&, Node*) { return nullptr; }

}  // namespace engine
