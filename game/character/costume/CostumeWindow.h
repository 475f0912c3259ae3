// What the heroine's closet and the members' costume window have in common: a fitting booth with a curtain
// beside a list, and the bookkeeping of what has been tried on.
#pragma once

#include <optional>
#include <vector>

#include "engine/skeleton/SkeletonFigure.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "game/figure/SpineControl.h"
#include "game/ui/DialogScene.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"
#include "game/util/Date.h"

namespace game {

class CostumeWindow : public DialogScene {
 public:
  void Release() override;

 protected:
  static constexpr float MIX = 0.2f;  // seconds between two motions

  void BindStage(std::string_view panel);

  // --- The booth ---

  virtual void CreateSDChara() = 0;  // for the selection
  virtual void UpdateAvatar() = 0;   // the name, and whether OK can be pressed
  virtual void PlayRandomMotion() = 0;
  virtual void SetInteractable(bool isInteractable) = 0;

  void Dress(int figure, int costume);  // unseen until its clothes are there
  Step OpenStep();
  Step ChangeClothesStep();  // behind the curtain
  Step CloseStep();

  // --- Marks, and lent costumes ---

  // Costumes that were seen while they were lent, and are owned by now, are not new to the player.
  Step MoveNewFlagsFromLocalToServer(int chara_id);
  Step ClearNewFlag(std::vector<int> avatars);
  static void RememberLent(const std::vector<int>& avatars);
  static std::optional<Date> LentUntil(int sd_id);  // none for a loan without an end
  Step CampaignDialogStep(Date end);
  Step SameAvatarDialogStep();

  Ref<engine::Node> m_Panel, m_ScrollObj;
  Ref<engine::Label> m_CostumeNameText, m_CostumeCountText;
  Ref<UIOCommonButton> m_OkButton, m_CancelButton;
  UIOScrollViewWrapper m_AvatarListScrollView;
  std::vector<int> m_AvatarList;
  SpineControl::Pointer m_SDCharaSpine;

 private:
  void TakeTouches(bool takes);
  Step ShowFigure();
  Step MoveCurtain(const char* motion);
  Step OpenEffect();
  void StopEffect();

  Ref<engine::Node> m_SDCharaLayer, m_Effect;
  Ref<engine::Animator> m_WindowAnim, m_CurtainAnim;
  Ref<engine::CanvasGroup> m_WindowCanvasGroup;
  Ref<engine::SkeletonGraphic> m_CurtainSpine;
  engine::Routine m_OpenEffect;
};

}  // namespace game
