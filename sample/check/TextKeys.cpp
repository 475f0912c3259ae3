#include "sample/check/TextKeys.h"

#include <filesystem>
#include <regex>

#include "engine/assets/Resources.h"
#include "engine/base/Text.h"
#include "engine/device/Files.h"
#include "game/master/MUtility.h"

namespace sample {
namespace {

// In the table's own class every reading counts, elsewhere those through the registry.
const std::regex OWN(R"re(\b(?:GetString|GetInt|GetFloat|GetLong|AtLeastOne|Volume|TextOr)\("([^"]+)")re");
const std::regex OTHERS(
    R"re((?:mUtility->|Texts\(\)\.|texts\.|texts->)(?:GetString|GetInt|GetFloat|GetLong)\("([^"]+)")re");

}  // namespace

void CheckTextKeys(Report& report) {
  const std::string table = engine::resources::FindFile("csv_local/utility", {"csv"});
  const auto texts = game::MUtility::Create(engine::files::Read(table).value_or(""));
  for (const auto& entry : std::filesystem::recursive_directory_iterator("game")) {
    const std::string file = entry.path().string();
    if (!file.ends_with(".h") && !file.ends_with(".cpp")) continue;
    const std::regex& uses = file.ends_with("/MUtility.h") ? OWN : OTHERS;
    const std::vector<std::string> lines = engine::Split(engine::files::Read(file).value_or(""), "\n");
    for (std::size_t line = 0; line < lines.size(); ++line) {
      for (std::sregex_iterator use(lines[line].begin(), lines[line].end(), uses), end; use != end; ++use) {
        const std::string key = (*use)[1];
        if (!texts->Contains(key)) report.Add(file, static_cast<int>(line) + 1, "no text {0}", key);
      }
    }
  }
}

}  // namespace sample
