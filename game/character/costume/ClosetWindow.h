// Dresses the heroine. It tells the server by itself: afterwards read UserData::m_EquipPlayerAvatar, and pass
// m_CommonStatus on.
#pragma once

#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "game/character/costume/CostumeWindow.h"
#include "game/ui/ImageControl.h"

namespace game {

// A fitting booth whose selection stays inside the window until OK: trying on changes
// m_SelectAvatar, while only ChangeAvatar equips it.
class ClosetWindow : public CostumeWindow {
 public:
  static constexpr int NODE_COUNT = 3;  // costumes in a row
  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    OK = 2,
    SAME_AVATAR = 3,
    CHANGE_AVATAR = 4,
    CAMPAIGN_INFO = 5,
    TRADE = 6
  };

  // Returns after the window has closed, or at once, still open, when the trade shop leaves
  // m_CommonStatus above 0.
  Step Drive() override;
  // Runs after each visit to the trade shop, before the shop's scene is released.
  void SetOnEndTradeShopStep(SimpleFunc func) { m_OnEndTradeShopStep = std::move(func); }

 private:
  struct AvatarNodeOne {
    explicit AvatarNodeOne(engine::Node& node);
    // Also tells whose picture is loaded, so a refill with the same id keeps it.
    int m_AvatarID = 0;
    Ref<engine::Node> m_Obj, m_NewObj, m_EquipObj, m_CampaignObj;
    Ref<engine::Button> m_Button;
    Ref<ImageControl> m_IconBase;
    Ref<engine::RawImage> m_Icon;
    Ref<UIOCommonButton> m_InfoButton;
  };
  struct AvatarNode {
    explicit AvatarNode(engine::Node& node);
    std::vector<AvatarNodeOne> m_Node;
  };

  void SetUp() override;
  void InitMain();
  void CreateSDChara() override;
  void UpdateAvatar() override;
  void PlayRandomMotion() override;
  void SetInteractable(bool isInteractable) override;
  void UpdateAvatarList();
  void FillIcon(AvatarNodeOne& icon, std::size_t place);
  // False while an earlier tap still waits; the request is then left as it was.
  bool Ask(MainExec exec, int avatar_id);
  void NewAvatarCount();
  // The ids in m_NewAvatarIDs that UserData no longer calls new.
  std::vector<int> ClearNewFlagList() const;

  Step ExecStep();
  Step RefreshAvatarsStep();
  Step ReportStep();
  Step TryOnStep(int avatar_id);
  Step CampaignInfoStep(int avatar_id);
  Step OutOfDateDialogStep();
  Step ChangeAvatar();
  Step AvatarCampaignEndUpdate();
  Step TradeShopStep();

  SimpleFunc m_OnEndTradeShopStep;
  MainExec m_MainExec = MainExec::NONE;
  // Placeholders until InitMain reads the worn costume.
  int m_EquipAvatar = 1, m_SelectAvatar = 1;
  int m_TempSelectAvatar = 0;  // of a tap that waits to be served
  std::vector<AvatarNode> m_AvatarListNode;
  std::vector<int> m_NewAvatarIDs;  // at the last count
};

}  // namespace game
