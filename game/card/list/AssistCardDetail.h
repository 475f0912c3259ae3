// One assist card in full. Nothing can be changed here.
#pragma once

#include "game/card/list/CardDetailBase.h"

namespace game {

class HaveAssistCard;
struct MAssistCardOne;

class AssistCardDetail : public CardDetailBase {
 public:
  enum class DetailMode { CARD_SLOT = 0, CARD_ID = 1, SUPPORT = 2 };

  void SetAssistCardSlot(int slot, DrawStatusType type = DrawStatusType::STATUS);
  void SetAssistCardID(int assist_card_id);
  void SetSupport(std::shared_ptr<const SupportUser> user);

  Step Drive() override;

 private:
  static constexpr int SKILL_NUM = 4;

  void SetUp() override;
  void UpdateCardStatus() override;
  void UpdateSkillEquip() override;
  Step ZoomStep() override;
  Step ServeOwn(MainExec exec) override;

  DetailMode m_DetailMode = DetailMode::CARD_SLOT;
  Row<MAssistCardOne> m_AssistCardMaster;
  std::shared_ptr<HaveAssistCard> m_Card;  // the player's, or a new one; none for a guest's
  std::array<int, SKILL_NUM> m_SkillLv{};  // 0: not learnt yet
  std::array<Ref<engine::Node>, SKILL_NUM> m_SkillNodes;
};

}  // namespace game
