/*
 * Reads the layout of a figure from JSON in one pass: the canvas from "skeleton", then each part
 * under "skins" and "default". Missing or mistyped fields become empty values, so a text fails
 * only when its root is no object.
 */
#include "game/assets/data/JsonChara.h"

#include <nlohmann/json.hpp>

namespace game {
namespace {

using nlohmann::json;

// The static object outlives the call, so the returned reference stays valid and calls can be
// nested without checks between them.
const json& Child(const json& parent, const std::string& key) {
  static const json NONE = json::object();
  const auto place = parent.find(key);
  return place != parent.end() && place->is_object() ? *place : NONE;
}

float Number(const json& parent, const char* key) {
  const auto place = parent.find(key);
  return place != parent.end() && place->is_number() ? place->get<float>() : 0;
}

std::string Word(const json& parent, const char* key) {
  const auto place = parent.find(key);
  return place != parent.end() && place->is_string() ? place->get<std::string>() : "";
}

}  // namespace

std::optional<JsonChara> JsonChara::Parse(std::string_view text) {
  // With exceptions turned off, broken text gives a discarded value, which the next line rejects.
  const json root = json::parse(text, nullptr, false);
  if (!root.is_object()) return std::nullopt;
  JsonChara layout;
  const json& skeleton = Child(root, "skeleton");
  layout.skeleton = {Number(skeleton, "width"), Number(skeleton, "height"), Word(skeleton, "images")};
  for (const auto& [name, part] : Child(Child(root, "skins"), "default").items()) {
    const json& data = Child(part, name);  // each part lies in an object of its own name
    layout.parts.Set(name, {Word(data, "name"), Number(data, "x"), Number(data, "y"),
                            ToInt(Number(data, "width")), ToInt(Number(data, "height"))});
  }
  return layout;
}

}  // namespace game
