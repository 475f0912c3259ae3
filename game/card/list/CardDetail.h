// One card in full. Of an owned one the player may change the picture and the skill item.
//
//   const Ref<CardDetail> detail = CreateSubScene<CardDetail>();
//   detail->SetCardSlot(slot);   // or another of the setters
//   co_await detail->Drive();
#pragma once

#include "game/card/list/CardDetailBase.h"

namespace game {

class CardDetail : public CardDetailBase {
 public:
  enum class DetailMode { CARD_SLOT = 0, CARD_ID = 1, SUPPORT = 2, GACHA = 3, TUTORIAL = 4 };

  void SetCardSlot(int slot, DrawStatusType type = DrawStatusType::STATUS);
  void SetCardID(int card_id);
  void SetGachaCardId(int card_id);  // with the highest levels
  void SetTutoGachaCardId(int card_id, int bloomingNum);
  void SetSupport(std::shared_ptr<const SupportUser> user);
  void SetBattleDetail(bool isBattle) { m_BattleDetail = isBattle; }  // only the skills, nothing to change

 private:
  DetailMode m_DetailMode = DetailMode::CARD_SLOT;
  bool m_BattleDetail = false;
  int m_BloomingNum = 0;
};

}  // namespace game
