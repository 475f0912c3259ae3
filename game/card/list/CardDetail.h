// One card in full. Of an owned one the player may change the picture and the skill item.
//
//   const Ref<CardDetail> detail = CreateSubScene<CardDetail>();
//   detail->SetCardSlot(slot);   // or another of the setters
//   co_await detail->Drive();
#pragma once

#include "game/card/list/CardDetailBase.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class HaveCard;
class SpineControl;
struct MCardOne;
struct MCharaOne;

class CardDetail : public CardDetailBase {
 public:
  enum class DetailMode { CARD_SLOT = 0, CARD_ID = 1, SUPPORT = 2, GACHA = 3, TUTORIAL = 4 };

  void SetCardSlot(int slot, DrawStatusType type = DrawStatusType::STATUS);
  void SetCardID(int card_id);
  void SetOwnedOrPlain(int card_id);  // the player's own card if there is one
  void SetGachaCardId(int card_id);   // with the highest levels
  void SetTutoGachaCardId(int card_id, int bloomingNum);
  void SetSupport(std::shared_ptr<const SupportUser> user);
  void SetBattleDetail(bool isBattle) { m_BattleDetail = isBattle; }  // only the skills, nothing to change

  Step Drive() override;
  void Release() override;
  void SetActiveThisScene(bool isActive) override;

 private:
  enum class ExuipSkillExec { NONE = 0, CLOSE = 1, SELECT = 2 };
  struct EquipSkillScrollNode {
    explicit EquipSkillScrollNode(engine::Node& row);
    std::array<Ref<UIOCommonButton>, 2> m_Skill;
  };

  bool IsOwned() const { return m_DetailMode == DetailMode::CARD_SLOT; }
  int ImageNo() const { return m_CardImageChange ? 2 : 1; }

  // --- CardDetail.cpp ---
  void SetUp() override;
  bool FindCard();
  void SetTab() override;
  Step ServeOwn(MainExec exec) override;
  void UpdateCardStatus() override;
  void ShowLevels();
  void ShowPowerups(const CardValues& values);
  void OnOpened() override;
  void OnClosing() override;
  void LoadSDChara();

  // --- CardDetailPictures.cpp ---
  bool HasSecondPicture() const;
  void UpdateCardIcon();
  void ShowThumbnail(const UIOCommonButton& button, int image_no);
  Step ChangeThumbnail(bool toSecond);
  Step LockedPictureStep();
  Step ZoomStep() override;
  void LoadZoomLayers(engine::RawImage& ground, const engine::Node& layers);

  // --- CardDetailSkills.cpp ---
  void UpdateSkillEquip() override;
  Step EquipSkillStep();
  void CreateEquipSkillScroll();
  void DrawSkillItem(UIOCommonButton& entry, int item_id);
  Step EquipSkill(int item_id);

  DetailMode m_DetailMode = DetailMode::CARD_SLOT;
  bool m_BattleDetail = false;
  int m_BloomingNum = 0;
  Row<MCardOne> m_CardMaster;
  Row<MCharaOne> m_CharaMaster;
  std::shared_ptr<HaveCard> m_Card;  // the player's, or a new one; none for a guest's
  bool m_CardImageChange = false;    // shows its second picture

  Ref<engine::Camera> m_SDCamera;
  std::shared_ptr<SpineControl> m_SpineChara;
  int m_LoadSpineID = 0;

  std::vector<int> m_EquipSkillID;  // 0 takes the item off
  UIOScrollViewWrapper m_EquipSkillScrollView;
  std::vector<EquipSkillScrollNode> m_EquipSkillNode;
  int m_SelectSkillItemID = 0;
  ExuipSkillExec m_ExuipSkillExec = ExuipSkillExec::NONE;
};

}  // namespace game
