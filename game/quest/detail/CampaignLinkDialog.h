// A word about a campaign after a good result on its stage, with a link to its page.
#pragma once

#include "game/quest/data/MCampaignQuestLink.h"
#include "game/ui/DialogScene.h"

namespace game {

class CampaignLinkDialog : public DialogScene {
 public:
  // The link that is due on a stage now, if the player has not put it away. Loads the marks; whoever shows it
  // calls LocalSave::SaveCampaignLinkSkipInfo afterwards.
  static Row<MCampaignQuestLink::One> FindDue(int stage_id);

  Row<MCampaignQuestLink::One> m_CampaignQuestLink;

  void SetCampaignQuestLink(Row<MCampaignQuestLink::One> link) { m_CampaignQuestLink = std::move(link); }

  Step Drive() override;

 private:
  enum class MainExec { NONE, CLOSE, CHECK, JUMP };

  void InitMain(const engine::Node& window);

  MainExec m_MainExec = MainExec::NONE;
  bool m_bSkip = false;  // it is not to be shown again
};

}  // namespace game
