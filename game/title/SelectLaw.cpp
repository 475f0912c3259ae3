/*
 * Shows legal pages in a web view, either through a chooser or as one page alone. MainStep runs a
 * small state machine: a step that wants another to follow sets `scene` and isChangeStep, and the
 * loop ends once a step leaves that flag false. The chooser leads to WebScene, whose page returns
 * to the chooser, while the privacy and rate pages end the window. PageStep does the work for all
 * pages, and the veil fades out only when no further step follows.
 */
#include "game/title/SelectLaw.h"

#include "game/frame/SceneBase.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/WebPages.h"
#include "game/gacha/data/MGachaCase.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(SelectLaw);

// --- The chooser ---

SelectLaw::WindowDialog::WindowDialog(const Ref<Node>& part) : ShopDialogBase(part) {
  SetAnimComponent(*part);
  const Ref<Node> window = part->Need("window_001");
  Btn_Cancel = window->Need<UIOCommonButton>("Btn_Cancel/button_038_normal");
  Btn_Tokutei = window->Need<UIOCommonButton>("Btn_Tokutei/button_038_normal");
  Btn_Shikin = window->Need<UIOCommonButton>("Btn_Shikin/button_038_normal");
}

Step SelectLaw::WindowDialog::Update() {
  // Old results are cleared first, since the chooser opens again after each page.
  isEnd = false;
  scene = SCENE::NONE;
  Btn_Cancel->SetOnClick([this] { isEnd = true; });
  Btn_Tokutei->SetOnClick([this] { scene = SCENE::TOKUTEI; });
  Btn_Shikin->SetOnClick([this] { scene = SCENE::SHIKIN; });
  while (!isEnd && scene == SCENE::NONE) {
    co_await NextFrame();
    // Read after NextFrame, so a press in the frame in which the loop begins is not counted.
    isEnd = isEnd || Util::IsPressEscape();
  }
  PlaySe(scene == SCENE::NONE ? Se::CANCEL : Se::CATEGORY_OK);
}

// --- A page ---

SelectLaw::WebDialog::WebDialog(const Ref<Node>& part) : ShopDialogBase(part) {
  SetAnimComponent(*part);
  const Ref<Node> window = part->Need("basewin");
  Title = window->Need<Label>("name/dialogTitle");
  Btn_Cancel = window->Need<UIOCommonButton>("Btn_OK/button_036_normal");
  WebRect = window->Need("Webrect");
}

void SelectLaw::WebDialog::SetTitle(std::string_view title) {
  Title->SetText(title);
}

Step SelectLaw::WebDialog::Update() {
  isEnd = false;
  Btn_Cancel->SetOnClick([this] { isEnd = true; });
  // The exchange uses the page up: another Update without SetScene would open no web view.
  if (std::exchange(scene, SCENE::NONE) != SCENE::NONE) {
    WebRect->SetActive(true);
    const std::array<float, 4> margins = Util::CalcurateScreenSpaceRect(*WebRect);
    co_await Util::CreateWebView3(url, ToInt(margins[0]), ToInt(margins[1]), ToInt(margins[2]),
                                  ToInt(margins[3]));
  }
  // A negative WebViewErr ends the wait just as the close button does.
  while (!isEnd && Util::WebViewErr >= 0) {
    co_await NextFrame();
    isEnd = isEnd || Util::IsPressEscape();
  }
  Util::ReleaseWebView();
  // Taken and reset to 0 in one go, or the next page would see the old error and close at once.
  if (std::exchange(Util::WebViewErr, 0) < 0) co_await SceneBase::m_CurrentScene->ConnectErrorDialogStep();
}

// --- The window ---

void SelectLaw::SetUp() {
  DialogScene::SetUp();
  dialog = WindowDialog(Need("UICanvas/select_law"));
  web = WebDialog(Need("UICanvas/dialog_base"));
  dialog.SetActive(false);
  web.SetActive(false);
}

Step SelectLaw::Drive() {
  m_Veil->Play("In", 0);
  co_await MainStep();
}

Step SelectLaw::MainStep() {
  // GachaInfo wins over isPrivacyPolicy when both are set; with neither, the chooser comes.
  scene = GachaInfo >= 1 ? WEB_SCENE::GACHA_INFO : isPrivacyPolicy ? WEB_SCENE::PRIVACY : WEB_SCENE::SELECT;
  do {
    // Cleared on each pass, so a step that does not set it ends the loop.
    isChangeStep = false;
    switch (scene) {
      case WEB_SCENE::SELECT:
        co_await SelectScene();
        break;
      case WEB_SCENE::WEB:
        co_await WebScene();
        break;
      case WEB_SCENE::PRIVACY:
        co_await PrivacyPolicyScene();
        break;
      case WEB_SCENE::GACHA_INFO:
        co_await GachaInfoScene();
        break;
      case WEB_SCENE::NONE:
        break;
    }
  } while (isChangeStep);
}

Step SelectLaw::SelectScene() {
  web.SetActive(false);
  co_await dialog.SetWindowInAnim();
  co_await dialog.Update();
  // The cast relies on both enums giving NONE, TOKUTEI and SHIKIN the same values 0, 1 and 2.
  webscene = static_cast<WebDialog::SCENE>(dialog.scene);
  isChangeStep = webscene != WebDialog::SCENE::NONE;
  if (isChangeStep) scene = WEB_SCENE::WEB;
  // When a page follows, the veil stays up between the two windows.
  if (!isChangeStep) m_Veil->Play("Out", 0);
  co_await dialog.SetWindowOutAnim();
  dialog.SetActive(false);
}

Step SelectLaw::WebScene() {
  using Url = ConstData::URL_TYPE;
  if (webscene == WebDialog::SCENE::TOKUTEI) {
    co_await PageStep(webscene, STR_TABLE::SYS_HEADING_SPCFD_CMRCL_TRNSCTN_LAW(),
                      ConstData::GetWebInfoUrl(Url::SCT), WEB_SCENE::SELECT);
  } else if (webscene == WebDialog::SCENE::SHIKIN) {
    co_await PageStep(webscene, STR_TABLE::SYS_HEADING_FND_STTLMNT_MTHD(), ConstData::GetWebInfoUrl(Url::AOS),
                      WEB_SCENE::SELECT);
  }
}

Step SelectLaw::PrivacyPolicyScene() {
  return PageStep(WebDialog::SCENE::PRIVACY, STR_TABLE::SYS_HEADING_PRIVACY, STR_TABLE::SYS_URL_PRIVACY(),
                  WEB_SCENE::NONE);
}

Step SelectLaw::GachaInfoScene() {
  if (const auto gacha = MasterData::Find(&MasterData::mGachaCase, GachaInfo))
    co_await PageStep(WebDialog::SCENE::PRIVACY, "提供機率", gacha->rate_webpage, WEB_SCENE::NONE);
}

// Shows a page until it is closed, and then `next`, or ends the window.
Step SelectLaw::PageStep(WebDialog::SCENE page, std::string heading, std::string address, WEB_SCENE next) {
  web.SetUrl(std::move(address));
  // Has to be set before Update, which opens the page only for a scene other than NONE.
  web.SetScene(page);
  web.SetTitle(heading);
  dialog.SetActive(false);
  co_await web.SetWindowInAnim();
  co_await web.Update();
  PlaySe(Se::CHOICE);
  // NONE as `next` ends the loop in MainStep; SELECT brings the chooser back.
  isChangeStep = next != WEB_SCENE::NONE;
  scene = next;
  if (!isChangeStep) m_Veil->Play("Out", 0);
  co_await web.SetWindowOutAnim();
  web.SetActive(false);
}

}  // namespace game
