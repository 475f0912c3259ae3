/*
 * Keeps the sort choice for the free practice menus as a small JSON file, read into one shared
 * instance on first use. When the file cannot be read, Load falls back to Reset, which writes the
 * defaults out at once.
 */
#include "game/player/FreePracticeSettings.h"

#include "game/player/FreePracticeData.h"
#include "game/util/GameFiles.h"

namespace game {
namespace {
constexpr char FILE_NAME[] = "free_practice_settings.dat";
}

FreePracticeSettings* FreePracticeSettings::Get() {
  static FreePracticeSettings instance = [] {
    FreePracticeSettings settings;
    settings.Load();
    return settings;
  }();
  return &instance;
}

std::string FreePracticeSettings::MenuSortTypeName() const {
  return FreePracticeData::GetMenuSortTypeName(MenuSortType);
}

void FreePracticeSettings::Load() {
  const std::optional<std::string> text = Util::LoadCacheToGameFile(FILE_NAME);
  if (!text) return Reset();
  const JSON2Object json = JSON2Object::loadJSON2Object(*text);
  MenuSortType = static_cast<FreePracticeMenuSort>(json.getInt("MenuSortType"));
  // A file without this key sorts ascending, as Reset does.
  IsMenuAscending = json.getBoolean("IsMenuAscending", true);
}
void FreePracticeSettings::Save() const {
  JSON2Object json;
  // The enum is stored as its number, so renumbering its values would change what existing files
  // mean.
  json.putInt("MenuSortType", static_cast<int>(MenuSortType));
  json.putBoolean("IsMenuAscending", IsMenuAscending);
  Util::SaveGameFile(FILE_NAME, json.ToString());
}
void FreePracticeSettings::Reset() {
  Util::RemoveGameFile(FILE_NAME);
  MenuSortType = FreePracticeMenuSort::MenuGroup;
  IsMenuAscending = true;
  Save();
}

}  // namespace game
