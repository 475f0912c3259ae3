/*
 * Finds template texts by path, has them parsed and keeps the results; it also calls the methods
 * that templates bind to events. LoadTemplate asks its store first, then Find prefers a provided
 * text to a file, and Read sums up the faults for the log. Reading a field that names another
 * template leads back into LoadTemplate, so the paths under way are tracked.
 */
#include "engine/scene/Template.h"

#include <unordered_map>

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "engine/scene/TemplateData.h"

namespace engine {
namespace {

struct Library {
  std::unordered_map<std::string, TemplatePtr> read;
  std::unordered_map<std::string, std::string> provided;
  std::vector<std::string> underWay;  // a template that uses itself would never end
};
Library& GetLibrary() {
  static Library& library = *new Library;
  return library;
}

// One line in the log, however many faults there are: the checker lists them all.
TemplatePtr Read(std::string_view xml, const std::string& name) {
  std::vector<std::string> faults;
  TemplatePtr result = ParseTemplate(xml, name, false, faults);
  if (faults.size() == 1) LogError("{0}", faults.front());
  if (faults.size() > 1) LogError("{0} (and {1} more)", faults.front(), faults.size() - 1);
  return result;
}

TemplatePtr Find(const std::string& path) {
  const Library& library = GetLibrary();
  if (const auto text = library.provided.find(path); text != library.provided.end())
    return Read(text->second, path);
  const std::string file = resources::FindFile(path, {"xml"});
  const std::optional<std::string> xml = file.empty() ? std::nullopt : files::Read(file);
  if (!xml) {
    LogOnce(LogLevel::ERROR, Format("there is no template \"{0}\"", path));
    return nullptr;
  }
  return Read(*xml, file);
}

// Runs at program start, so that a field of type TemplatePtr can be read from a path.
const bool REGISTERED = RegisterFieldReader<TemplatePtr>("the path of a template", LoadTemplate);

}  // namespace

TemplatePtr LoadTemplate(std::string_view path) {
  Library& library = GetLibrary();
  const std::string key(path);
  if (const auto known = library.read.find(key); known != library.read.end()) return known->second;
  // If A uses B and B uses A, the second request for A ends here with null, and B is read without
  // it.
  if (std::ranges::find(library.underWay, key) != library.underWay.end()) {
    LogError("the template \"{0}\" uses itself", key);
    return nullptr;
  }
  library.underWay.push_back(key);
  TemplatePtr result = Find(key);
  library.underWay.pop_back();
  // Only successes are kept: a path that failed is tried again at the next call.
  if (result) library.read.emplace(key, result);
  return result;
}

TemplatePtr ReadTemplate(std::string_view xml, const std::string& name) {
  return Read(xml, name);
}

void ProvideTemplate(const std::string& path, std::string xml) {
  Library& library = GetLibrary();
  // Shared pointers handed out earlier stay valid and keep the old content; only later loads see
  // the new text.
  library.read.clear();  // others may use it
  library.provided[path] = std::move(xml);
}

std::vector<std::string> CheckTemplate(std::string_view xml, const std::string& name) {
  std::vector<std::string> faults;
  // Goes past the store and the log: the parsed result is dropped and only the faults are
  // returned.
  ParseTemplate(xml, name, true, faults);
  return faults;
}

void Binding::Call() const {
  const std::vector<Target> targets = m_Targets;  // a handler may end the object that holds them
  for (const Target& target : targets) {
    Component* component = target.component;
    if (!component) continue;
    const ComponentClass* kind = SceneAccess::ClassOf(*component);
    // Looked up by name at each call. A name the class does not describe is passed over without a
    // message.
    const DescribedMethod* method = kind ? kind->Described().FindMethod(target.method) : nullptr;
    if (method) {
      // A handler that throws is reported, and the targets after it are still called.
      SceneAccess::Guard(*component, "a bound method", [&] { method->call(*component, target.argument); });
    }
  }
}

}  // namespace engine
