// One assist card in full. Nothing can be changed here.
#pragma once

#include "game/card/list/CardDetailBase.h"

namespace game {

class AssistCardDetail : public CardDetailBase {
 public:
  enum class DetailMode { CARD_SLOT = 0, CARD_ID = 1, SUPPORT = 2 };

  void SetAssistCardSlot(int slot, DrawStatusType type = DrawStatusType::STATUS);
  void SetAssistCardID(int assist_card_id);
  void SetSupport(std::shared_ptr<const SupportUser> user);

 private:
  DetailMode m_DetailMode = DetailMode::CARD_SLOT;
};

}  // namespace game
