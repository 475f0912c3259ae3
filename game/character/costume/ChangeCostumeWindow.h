// Chooses what a member's small figure wears. It stores nothing: the caller does.
//
//   const Ref<ChangeCostumeWindow> window = CreateSubScene<ChangeCostumeWindow>();
//   window->SetCardID(card_id);   // or SetCharaID
//   window->EquipAvatarID = worn;
//   co_await window->Drive();
//   if (window->Result == ChangeCostumeWindow::ChangeResult::OK) worn = window->SelectAvatarID;
#pragma once

#include "game/character/costume/CostumeWindow.h"
#include "game/ui/UIOCommonSwitchButton.h"

namespace game {

class ChangeCostumeWindow : public CostumeWindow {
 public:
  enum class ChangeResult { OK = 0, Cancel = 1 };

  int EquipAvatarID = 0;  // what the caller uses now; 0 for nothing
  int SelectAvatarID = 0;
  ChangeResult Result = ChangeResult::Cancel;

  void SetCardID(int card_id);  // begins with the card's own costume
  void SetCharaID(int chara_id);
  Step Drive() override;

 private:
  enum class MainExec {
    None = 0,
    Close = 1,
    OK = 2,
    ErrorSameAvatar = 3,
    ChangeAvatar = 4,
    CampaignInfo = 5
  };

  struct AvatarNode {
    explicit AvatarNode(engine::Node& node);
    int AvatarID = 0;
    Ref<UIOCommonSwitchButton> Button;
    Ref<engine::Node> NewObj, EquipObj, CampaighObj;
    Ref<engine::Label> CampaighText;
    std::vector<Ref<engine::Label>> NameList;  // one for each look of the switch
    Ref<UIOCommonButton> InfoButton;
  };

  void SetUp() override;
  void InitMain();
  int FirstSelection() const;
  void CreateSDChara() override;
  void UpdateAvatar() override;
  void PlayRandomMotion() override;
  void SetInteractable(bool isInteractable) override;
  void UpdateAvatarList();
  void CreateScroll();
  void FillRow(AvatarNode& row, int avatar_id);
  void OnTap(AvatarNode& row);
  void TryOn(int avatar_id);
  Step MotionStep();
  Step ExecStep();

  MainExec _mainExec = MainExec::None;
  int _cardID = 0, _charaID = 0;
  int InfoAvatarID = 0;
  std::vector<int> _newAvatarIDs;
  std::vector<int> _tryedOnAvatarIDs;  // in this visit, in order, repeats kept
  std::vector<AvatarNode> _avatarNodeList;
};

}  // namespace game
