/*
 * Grows, checks and serialises a tree of typed parameters. AddElement and SetValue fill it, and
 * ToObject descends through PutInto, which calls ToObject again for an ARRAY and ToArray for a
 * LIST until plain values end the recursion. ReplyToText goes the other way and makes a reply
 * readable.
 */
#include "game/debug/account/data/InputParamInfo.h"

#include <algorithm>

#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace game {
namespace {

// An object is shown as JSON; an array becomes its elements joined by commas without brackets, so
// nested arrays run together: [1, [2, 3]] reads 1, 2, 3.
std::string TextOf(const JSON2Node& node) {
  if (node.oVal) return node.oVal.ToString(JSON2Style::SERVER);
  std::string text = node.sVal;
  const char* comma = "";
  for (const JSON2Node& element : node.aAry.nodes()) {
    text += comma + TextOf(element);
    comma = ", ";
  }
  return text;
}

}  // namespace

const char* InputParamInfo::GetTypeStr(PARAM_TYPE type) {
  constexpr const char* NAMES[] = {"int", "string", "list", "array"};
  // The order of NAMES has to follow the values of PARAM_TYPE.
  return NAMES[static_cast<int>(type)];
}

void InputParamInfo::SetValue(const std::string& text) {
  if (m_ParamType == PARAM_TYPE::STRING) m_ParamValue = text;
  if (m_ParamType != PARAM_TYPE::INT) return;
  const std::optional<int> number = engine::ReadInt(text);
  // Written back from the number; a text that does not read as one clears the earlier value.
  m_ParamValue = number ? std::optional(std::to_string(*number)) : std::nullopt;
}

InputParamInfo::Ptr InputParamInfo::AddElement(PARAM_TYPE type) {
  if (IsInputOne()) return nullptr;
  // The first member is the model for a LIST: one that begins with a string gets another string,
  // even when INT is asked for.
  const Ptr model = m_ParamType == PARAM_TYPE::LIST && !m_Elements.empty() ? m_Elements.front() : nullptr;
  const Ptr element = std::make_shared<InputParamInfo>(model ? model->m_ParamType : type);
  if (model) element->CopyLayout(*model);
  m_Elements.insert(m_Elements.begin(), element);
  return element;
}

// Only an ARRAY has a layout. Of its members only the plain ones keep their names.
void InputParamInfo::CopyLayout(const InputParamInfo& model) {
  if (m_ParamType != PARAM_TYPE::ARRAY) return;
  // Values are not copied, and a LIST in the model comes out empty, since CopyLayout returns at
  // once for it.
  for (const Ptr& member : model.m_Elements) {
    const Ptr& copy = m_Elements.emplace_back(std::make_shared<InputParamInfo>(member->m_ParamType));
    if (member->IsInputOne()) copy->m_ParamName = member->m_ParamName;
    copy->CopyLayout(*member);
  }
}

bool InputParamInfo::CheckInputInfo() const {
  return std::ranges::all_of(m_Elements, [](const Ptr& one) {
    return !one->m_ParamName.empty() && (one->m_ParamValue || !one->IsInputOne());
  });
}

// The place is a name when json is an object and an index when it is an array.
template <class Json, class Place>
void InputParamInfo::PutInto(Json& json, const Place& place) const {
  const std::string value = m_ParamValue.value_or("");
  switch (m_ParamType) {
    case PARAM_TYPE::INT:
      json.putInt(place, Parser::parseInt(value));
      break;
    case PARAM_TYPE::STRING:
      json.putString(place, value);
      break;
    case PARAM_TYPE::LIST:
      json.putJSON2Array(place, ToArray());
      break;
    case PARAM_TYPE::ARRAY:
      json.putJSON2Object(place, ToObject());
      break;
  }
}

JSON2Object InputParamInfo::ToObject() const {
  JSON2Object json;
  for (const Ptr& one : m_Elements) one->PutInto(json, one->m_ParamName);
  return json;
}

JSON2Array InputParamInfo::ToArray() const {
  JSON2Array json;
  for (const Ptr& one : m_Elements) one->PutInto(json, json.size());
  return json;
}

std::string ReplyToText(const JSON2Object& reply) {
  std::string text;
  for (const auto& [key, node] : reply.nodes()) text += key + " : " + TextOf(node) + "\n\n";
  return text;
}

}  // namespace game
