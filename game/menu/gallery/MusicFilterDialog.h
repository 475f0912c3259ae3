// Chooses the order of a list of music, and what it shows: for the gallery and for the home screen's
// settings.
#pragma once

#include <array>
#include <vector>

#include "game/menu/data/MusicChoice.h"
#include "game/ui/DialogScene.h"

namespace game {

class UIOCommonButton;
class UIOCommonSwitchButton;

class MusicFilterDialog : public DialogScene {
 public:
  using SORT = MusicChoice::SORT;
  using FILTER = MusicChoice::FILTER;

  int Sort = SORT::INIT, Filter = FILTER::INIT;  // as handed in, unless the player has confirmed others

  static const char* SortName(int sort) { return sort == SORT::COMPOSER_NAME ? "作曲者名" : "樂曲名"; }
  void SetData(int sort, int filter);
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  enum class MainExec { NONE = 0, CLOSE = 1, DECIDE = 2, RESET = 3 };
  struct Switch {
    Ref<UIOCommonSwitchButton> button;
    int group, bits;
  };

  void BindSort(int sort, std::string_view path);
  void BindSwitch(const engine::Node& node, int group, int bits, const std::string& text);
  void Choose(int sort, int filter);
  bool Serve(MainExec exec);  // true to close

  Ref<engine::Animator> m_Window;
  std::array<Ref<UIOCommonButton>, SORT::NUM> SortButtons;
  std::vector<Switch> m_Switches;
  int MusicSort = SORT::INIT, MusicFilter = FILTER::INIT;  // as shown
  MainExec m_MainExec = MainExec::NONE;
};

}  // namespace game
