// Where a node of a template stands, and what it is called: the attributes that every node may have.
#pragma once

#include <string_view>

#include "engine/scene/TemplateData.h"

namespace pugi {
class xml_node;
}

namespace engine {

bool IsPlaceName(std::string_view attribute);

// True when the node is to take the size of its picture.
bool ReadPlace(const pugi::xml_node& element, FieldReader& reader, NodePlan& plan);

}  // namespace engine
