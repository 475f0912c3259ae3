// How the player lets the menus of free practice be sorted, the file free_practice_settings.dat.
#pragma once

#include <string>

namespace game {

enum class FreePracticeMenuSort { MenuGroup = 0, RequiredTime = 1, Count = 2 };

class FreePracticeSettings {
 public:
  static FreePracticeSettings* Get();  // loaded at the first use

  // Whoever changes these saves them.
  FreePracticeMenuSort MenuSortType = FreePracticeMenuSort::MenuGroup;
  bool IsMenuAscending = true;

  std::string MenuSortTypeName() const;
  void Load();
  void Save() const;
  void Reset();
};

}  // namespace game
