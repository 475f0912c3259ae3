// A word about a campaign after a good result on its stage, with a link to its page.
#pragma once

#include "game/frame/NamePage.h"
#include "game/quest/data/MCampaignQuestLink.h"

namespace game {

class CampaignLinkDialog : public NamePage {
 public:
  // The link that is due on a stage now, if the player has not put it away. Loads the marks; whoever shows it
  // calls LocalSave::SaveCampaignLinkSkipInfo afterwards.
  static Row<MCampaignQuestLink::One> FindDue(int stage_id);

  Row<MCampaignQuestLink::One> m_CampaignQuestLink;

  void SetCampaignQuestLink(Row<MCampaignQuestLink::One> link) { m_CampaignQuestLink = std::move(link); }
};

}  // namespace game
