// What the details of a card and of an assist card have in common: a window over the caller with the picture,
// the three values and two tabs.
#pragma once

#include <array>

#include "game/ui/DialogScene.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Table.h"

namespace game {

class SupportUser;
class TrainingElemBase;
struct SkillOne;

class CardDetailBase : public DialogScene {
 public:
  enum class DrawStatusType { STATUS = 0, SKILL = 1 };

  void SetActiveThisScene(bool isActive) override;

 protected:
  enum class MainExec {
    NONE,
    RETURN,
    ZOOM,
    TAB_STATUS,
    TAB_SKILL,
    IMAGE_BEFORE,  // from here on for ServeOwn
    IMAGE_AFTER,
    ERROR_IMAGE_AFTER,
    EQUIP_SKILL_CHANGE,
    NO_SKILL_DIALOG,
  };
  struct CardValues {
    std::array<int, 3> base, total;
  };
  static constexpr std::array VALUE_PARTS{"Title/Melody", "Title/Rhythm", "Title/Harmony"};

  void BindWindow(std::string_view path, const char* statusTab, const char* statusPage);
  Step MainStep();

  virtual void SetTab();
  virtual void UpdateCardStatus() = 0;
  virtual void UpdateSkillEquip() = 0;
  virtual void OnOpened() {}
  virtual void OnClosing() {}
  virtual Step ZoomStep() = 0;
  virtual Step ServeOwn(MainExec exec) = 0;

  static AssetLoader Loader();
  static CardValues ValuesOf(const TrainingElemBase& card);
  static std::string WithCap(int level, int cap);
  void ShowValues(const CardValues& values);
  void ShowSkill(const engine::Node& row, const SkillOne& skill,
                 std::string_view name);  // a Prefab/Card/Skill
  Step WaitForPictures();
  Step WaitForZoomEnd(Ref<engine::Node> canvas);  // and hides it

  Ref<engine::Animator> m_Window;
  MainExec m_MainExec = MainExec::NONE;
  DrawStatusType m_StatusType = DrawStatusType::STATUS;
  int m_SelectCardSlot = 0;
  int m_SelectCardID = 0;
  std::shared_ptr<const SupportUser> m_SupportUser;

 private:
  struct Tab {
    Ref<UIOCommonButton> button;
    Ref<engine::Node> page;
  };

  Step Serve(MainExec exec);

  std::array<Tab, 2> m_Tabs;
};

}  // namespace game
