#include "game/title/SelectLaw.h"

#include "game/assets/Sound.h"
#include "game/gacha/data/MGachaCase.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/ui/DialogBehavior.h"
#include "game/ui/SimpleWebDialog.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

ENGINE_COMPONENT(SelectLaw);

void SelectLaw::SetUp() {
  DialogScene::SetUp();
  const Ref<Node> window = Need("UICanvas/select_law/window_001");
  const auto bind = [&](const char* path, Notice notice) {
    window->Need<UIOCommonButton>(path)->SetOnClick([this, notice] {
      m_Notice = notice;
      notice == Notice::NONE ? DialogBehavior::OnClickCancel() : DialogBehavior::OnClickOK();
    });
  };
  bind("Btn_Tokutei/button_038_normal", Notice::TOKUTEI);
  bind("Btn_Shikin/button_038_normal", Notice::SHIKIN);
  bind("Btn_Cancel/button_038_normal", Notice::NONE);
}

Step SelectLaw::Drive() {
  m_Veil->Play("In", 0);
  if (GachaInfo > 0) {
    if (const auto gacha = MasterData::Find(&MasterData::mGachaCase, GachaInfo))
      co_await PageScene("提供機率", gacha->rate_webpage);
  } else if (isPrivacyPolicy) {
    co_await PageScene(STR_TABLE::SYS_HEADING_PRIVACY, STR_TABLE::SYS_URL_PRIVACY());
  } else {
    co_await SelectScene();
  }
  m_Veil->Play("Out", 0);
}

Step SelectLaw::SelectScene() {
  using Url = ConstData::URL_TYPE;
  const Ref<Node> window = Need("UICanvas/select_law/window_001");
  for (;;) {
    m_Notice = Notice::NONE;
    const DialogBehavior dialog{Need<Image>("UICanvas/Background"),
                                window->Need<CanvasGroup>(""),
                                window->Need<Animator>(""),
                                nullptr,
                                "",
                                nullptr};
    co_await dialog.Processing(PRESS_STATE::CANCEL);
    if (LastPressState == PRESS_STATE::CANCEL) co_return;
    if (m_Notice == Notice::TOKUTEI) {
      co_await PageScene(STR_TABLE::SYS_HEADING_SPCFD_CMRCL_TRNSCTN_LAW(),
                         ConstData::GetWebInfoUrl(Url::SCT));
    } else {
      co_await PageScene(STR_TABLE::SYS_HEADING_FND_STTLMNT_MTHD(), ConstData::GetWebInfoUrl(Url::AOS));
    }
  }
}

Step SelectLaw::PageScene(std::string title, std::string address) {
  Sound::Get()->PlaySe(Sound::Se::MENU);
  Ref<SimpleWebDialog> page = CreateSubScene<SimpleWebDialog>();
  page->SetTitle(title);
  page->url = address;
  co_await page->Drive();
  ReleaseSubScene(page);
}

}  // namespace game
