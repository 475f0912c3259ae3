// A story's stage to be set by hand: a place in any season, small figures to drag about, somebody from the
// waist up with every part to switch, and effects.
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <vector>

#include "game/debug/kit/DebugTool.h"
#include "game/debug/viewers/WordList.h"
#include "game/story/cast/StoryCharacter.h"
#include "game/story/cast/StoryMiniChara.h"

namespace game {

class DebugStoryChara : public DebugTool {
 public:
  // --- DebugStoryChara.cpp: the panels, places and effects ---

  bool IsFullScreen() const override { return true; }
  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }
  void Release() override;
  void OnAfterFrame() override;

 private:
  // What has to be loaded first; all else happens at the tap.
  enum class MainExec { NONE, BACK, BG_SCROLL_SELECT, WU_SCROLL_SELECT, WU_LOAD, EFFECT_SCROLL_SELECT };

  void SetUp() override;
  Step MainStep() override;
  Step Serve();
  void OnClick(std::string_view path, SimpleFunc action);
  std::function<void(int)> Storing(MainExec exec);  // the command, with the row as m_SelectID
  void TogglePanel(std::string_view name);
  void NextSeason();
  void CreateBgScroll();
  void CreateEffectScroll();
  Step AddEffect(std::string fileName);
  void SetCoutionText(std::string_view str, float time);

  MainExec m_MainExec = MainExec::NONE;
  int m_SelectID = 0;
  Ref<engine::Node> m_Controls, m_EffectParent;
  std::vector<int> m_BgList;
  int m_BgSeasonID = 0;
  std::vector<ScriptWord> m_EffectList;
  Ref<engine::Label> m_CoutionText;
  float m_CoutionTextTimer = 0;

  // --- DebugStoryCharaCast.cpp: the small figures ---

  void CreateMCScroll();
  void AddMiniChara(int id);
  engine::Vec2 TouchPoint() const;
  StoryMiniChara* NearestMiniChara(engine::Vec2 point);
  void TouchMiniCharas();

  Ref<engine::Node> m_MCLayer;
  std::map<int, StoryMiniChara> m_MCList;
  StoryMiniChara* m_HeldMC = nullptr;
  engine::Vec2 m_TapStartPos{0};

  // --- DebugStoryCharaCast.cpp: the one from the waist up ---

  struct PartsManager {
    std::string m_Path;
    std::vector<std::string> m_StrList;
    int m_Idx = 0;
  };

  void BindWUPanel();
  void BindCostumeDigit(int digit);
  void BindSwitches();
  void CreateWUScroll();
  Step SelectWU(int row);
  Step LoadWU();
  void UpdateWuStatus();
  void SetWUAlpha(int percent);

  StoryCharacter m_WUCharacter;
  std::vector<ScriptWord> m_WUList;
  int m_WUIdx = 0, m_WUCosIdx = 0;
  std::int64_t m_WUID = 0;
  int m_WUCosID = 0;
  std::array<int, 2> m_WUCosIDs{};  // a note for the tester; they choose nothing
  int m_WUAlpha = 100;
  std::vector<PartsManager> m_WUSwitchBtn;  // eyes, mouth, five accessories
};

}  // namespace game
