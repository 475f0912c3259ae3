/*
 * Keeps one JSON object of small values in memory and goes to the disk only to load or save it.
 * Every read and change passes through Values, which loads the file at the first use and again
 * when the path has changed. Save writes the whole object at once.
 */
#include "engine/device/Store.h"

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"
#include "engine/device/Files.h"

namespace engine::store {
namespace {

using nlohmann::json;

json values = json::object();
std::string readFrom;  // the file that `values` belongs to

std::string Path() {
  return files::Home() + "store.json";
}

json& Values() {
  const std::string path = Path();
  // An empty `readFrom` never equals a path, so the first use after Restore reads the file anew.
  // What was not saved is dropped then, as it is when the home folder changes.
  if (readFrom == path) return values;
  readFrom = path;
  values = json::object();
  if (const auto text = files::Read(path)) {
    json read = json::parse(*text, nullptr, false);
    if (read.is_object()) {
      values = std::move(read);
    } else {
      LogWarning("the store {0} is damaged and starts empty", path);
    }
  }
  return values;
}

// The pointer holds only until the next change or reload.
const json* Find(std::string_view key) {
  const json& all = Values();
  const auto place = all.find(key);
  return place == all.end() ? nullptr : &*place;
}

}  // namespace

bool Has(std::string_view key) {
  return Find(key) != nullptr;
}

std::string Text(std::string_view key, std::string_view missing) {
  const json* value = Find(key);
  return value && value->is_string() ? value->get<std::string>() : std::string(missing);
}

int Number(std::string_view key, int missing) {
  const json* value = Find(key);
  return value && value->is_number_integer() ? value->get<int>() : missing;
}

void SetText(std::string_view key, std::string_view value) {
  Values()[std::string(key)] = value;
}
void SetNumber(std::string_view key, int value) {
  Values()[std::string(key)] = value;
}
void Remove(std::string_view key) {
  Values().erase(std::string(key));
}

bool Save() {
  // Damaged texts are replaced rather than thrown at the caller.
  return files::Write(Path(), Values().dump(1, ' ', false, json::error_handler_t::replace));
}

void Restore() {
  readFrom.clear();
}

}  // namespace engine::store
