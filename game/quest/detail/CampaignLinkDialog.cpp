#include "game/quest/detail/CampaignLinkDialog.h"

#include "engine/animation/Animator.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Label.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/WebPages.h"
#include "game/master/MUtility.h"
#include "game/player/LocalSave.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/Caption.h"
#include "game/util/ConstData.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(CampaignLinkDialog);

Row<MCampaignQuestLink::One> CampaignLinkDialog::FindDue(int stage_id) {
  if (Tutorial::SealCampaignQuestLink()) return nullptr;
  const auto link = OrEmpty(MasterData::Get()->mCampaignQuestLink).GetFromStageID(stage_id);
  LocalSave::LoadCampaignLinkSkipInfo();
  return link && !UserData::Get()->campaignlink_info.IsSkip(link->id) ? link : nullptr;
}

void CampaignLinkDialog::InitMain(const Node& window) {
  const MCampaignQuestLink::One& link = *m_CampaignQuestLink;
  const std::string end = link.end_time ? link.end_time->ToMDhmString() : "";
  window.Need<Label>("label/txt_Title")->SetText(link.title);
  window.Need<Label>("txt_Info")->SetText(link.txt1);
  window.Need<Label>("txt_Info_1")->SetText(Format(ReplaceAll(link.txt2, "|", "\n"), end));
  window.Need<Label>("txt_Info_2")->SetText(ReplaceAll(link.txt3, "|", "\n"));
  window.Need<Label>("IsNextDisplay/Text")->SetText(MasterData::Texts().campaign_quest_link_end());
  window.Need<Caption>("Btn_Link")->SetText(link.link);

  BindButton(&window, "Btn_Close", m_MainExec, MainExec::CLOSE);
  BindButton(&window, "Btn_Link", m_MainExec, MainExec::JUMP);
  window.Need<Button>("IsNextDisplay")->SetOnClick([this] { m_MainExec = MainExec::CHECK; });
}

Step CampaignLinkDialog::Drive() {
  if (!m_CampaignQuestLink) co_return;
  const Ref<Animator> window = Need<Animator>("UICanvas/Window");
  InitMain(*window->GetNode());
  PlaySe(Se::OPEN);
  co_await Open(window);

  while (m_MainExec != MainExec::CLOSE && m_MainExec != MainExec::JUMP) {
    if (m_MainExec == MainExec::CHECK) {
      m_bSkip = !m_bSkip;
      window->Need("IsNextDisplay/Box/Check")->SetActive(m_bSkip);
      PlaySe(Se::CURSOR);
    }
    m_MainExec = MainExec::NONE;
    co_await NextFrame();
    if (Util::IsPressEscape()) m_MainExec = MainExec::CLOSE;
  }
  PlaySe(m_MainExec == MainExec::JUMP ? Se::CATEGORY_OK : Se::CHOICE);
  const std::string& url = m_CampaignQuestLink->url;
  if (m_MainExec == MainExec::JUMP) Util::OpenURL(url.starts_with("http") ? url : ConstData::webServer + url);
  co_await Close(window);
  if (m_bSkip) UserData::Get()->campaignlink_info.SetSkip(m_CampaignQuestLink->id);
}

}  // namespace game
