// The editor of assist cards. Its list holds their ids, and of their growth it can only set the blooming.
#pragma once

#include "game/card/data/MAssistCard.h"
#include "game/debug/cards/CardBrowser.h"

namespace game {

class HaveAssistCard;

class DebugAssistCard : public CardBrowser {
 private:
  void SetUp() override;
  Step Serve(MainExec command) override;
  void UpdateCardInformation() override;
  std::vector<int> CraeteCardList() const override;
  const char* SortByIdLabel() const override { return "排序：支援卡片號碼"; }
  void LoadImage() override;

  Row<MAssistCardOne> AssistCard() const;
  std::shared_ptr<HaveAssistCard> AssistCopy() const;

  Step Send(Step call);  // and reads the player's assist cards again
  Step Command(Step call, const char* done);
  Step EditBloom();
  Step ChangeCardLimitOver(int after);
};

}  // namespace game
