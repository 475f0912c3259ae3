#include "game/quest/detail/CampaignLinkDialog.h"

#include "game/player/LocalSave.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"

namespace game {

ENGINE_COMPONENT(CampaignLinkDialog);

Row<MCampaignQuestLink::One> CampaignLinkDialog::FindDue(int stage_id) {
  if (Tutorial::SealCampaignQuestLink()) return nullptr;
  const auto link = OrEmpty(MasterData::Get()->mCampaignQuestLink).GetFromStageID(stage_id);
  LocalSave::LoadCampaignLinkSkipInfo();
  return link && !UserData::Get()->campaignlink_info.IsSkip(link->id) ? link : nullptr;
}

}  // namespace game
