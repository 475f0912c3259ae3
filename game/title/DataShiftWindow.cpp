#include "game/title/DataShiftWindow.h"

#include "engine/ui/ScrollArea.h"
#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/master/StrTable.h"
#include "game/server/LoginWay.h"
#include "game/ui/UIHelper.h"
#include "game/util/Texts.h"

namespace game {

ENGINE_COMPONENT(DataShiftWindow);

namespace {

constexpr float DRAG_DISTANCE = 20;
// In the order of LINK_ID. The template may leave rows out that do nothing.
constexpr const char* ROWS[] = {"GameCenter_GooglePlay", "Twitter", "Facebook", "Google",
                                "PhoneNumber",           "Apple",   "Line"};

}  // namespace

DataShiftWindow::LinkButton::LinkButton(Ref<engine::Node> row, ScrollArea* list)
    : Link(row->Need<UIOCommonButton>("Btn_link/button_076_normal")),
      Unlink(row->Need<UIOCommonButton>("Btn_linkCancel/button_077_normal")),
      m_Row(row) {
  for (const Ref<UIOCommonButton>& button : {Link, Unlink}) {
    button->SetDragDistance(true, DRAG_DISTANCE);
    UIHelper::EventTriggerToScrollRect(list, button->GetNode()->GetOrAdd<EventTrigger>());
  }
  SetLink(false);
}

void DataShiftWindow::LinkButton::SetLink(bool isLinked) {
  Link->GetNode()->Parent()->SetActive(!isLinked);
  Unlink->GetNode()->Parent()->SetActive(isLinked);
}

bool DataShiftWindow::LinkButton::IsLink() const {
  return Unlink->GetNode()->Parent()->Active();
}

void DataShiftWindow::SetUp() {
  AccountScreen::SetUp();
  DLGBlur = Need<Blur>("Camera/DLGBlurCamera");
  DLGBlur->SetEnabled(false);
  FadeAnimator = Need<Animator>("UICanvas/DataShiftTop");
  CopyDlgAnimator = Need<Animator>("DLGCanvas/copy_dialog");
}

Step DataShiftWindow::Drive() {
  DBConnect* connect = DBConnect::Get();
  co_await connect->SendLinkStatus();
  co_await Succeeded(connect);
  DataShiftStatus = DBConnect::LinkData(connect->m_ResponseJson);
  InitMain();
  Sound::Get()->PlaySe(Sound::Se::MENU);
  if (m_Common) m_Common->HeaderLeftAnimIN();
  co_await UIHelper::WaitAnimation(FadeAnimator, "In");
  while (!ProcCommon() && m_MainExec != MainExec::CLOSE) {
    if (m_MainExec == MainExec::NONE) {
      co_await NextFrame();
    } else {
      co_await ExecStep(m_MainExec);
      m_MainExec = MainExec::NONE;
    }
  }
  if (m_MainExec == MainExec::CLOSE) Sound::Get()->PlaySe(Sound::Se::CANCEL);
  if (m_Common) m_Common->HeaderLeftAnimOUT();
  co_await UIHelper::WaitAnimation(FadeAnimator, "Out");
}

void DataShiftWindow::InitMain() {
  if (m_Common) {
    m_Common->SetSceneName(STR_TABLE::DATASHFIT_TXT_NAME(), true);
    m_Common->HeaderLeftAnimDefaultOUT();
    m_Common->InitSelect();
  }
  const Ref<ScrollArea> list = Need<ScrollArea>("UICanvas/DataShiftTop/ScrollV/ScrollV/Scroll");
  const Ref<Node> top = list->GetNode()->Need("Content/Node_DataShiftTop");
  const auto bind = [&](const char* path, MainExec exec) {
    const Ref<UIOCommonButton> button = top->Need<UIOCommonButton>(path);
    button->SetOnClick([this, exec] { m_MainExec = exec; });
    button->SetDragDistance(true, DRAG_DISTANCE);
    UIHelper::EventTriggerToScrollRect(list, button->GetNode()->GetOrAdd<EventTrigger>());
  };
  bind("GameAccount/ShiftCode/Btn_Copy/button_090_normal", MainExec::SHIFTCODE_COPY);
  bind("GameAccount/Composer/Btn_Input/button_104_normal", MainExec::INPUT_PASSWORD);
  bind("SocialAccount/DeleteAccount/btn_Delete", MainExec::ACCOUNT_DELETE);
  bind("SocialAccount/Privacy/btn_Privacy", MainExec::ACCOUNT_PRIVACY);

  LinkButtons.assign(LINK_NUM, LinkButton());
  const int states[] = {DataShiftStatus.playGame, DataShiftStatus.twitter,     DataShiftStatus.facebook,
                        DataShiftStatus.Google,   DataShiftStatus.PhoneNumber, DataShiftStatus.Apple,
                        DataShiftStatus.Line};
  for (int i = 0; i < LINK_NUM; ++i) {
    const Ref<Node> row = top->Find("SocialAccount/" + std::string(ROWS[i]));
    if (!row) continue;
    LinkButton& button = LinkButtons[static_cast<std::size_t>(i)] = LinkButton(row, list);
    button.SetLink(states[i] == 1);
    const auto exec = static_cast<MainExec>(i + static_cast<int>(MainExec::ACCOUNT_STORE));
    button.Link->SetOnClick([this, exec] {
      Sound::Get()->PlaySe(Sound::Se::CHOICE);
      m_MainExec = exec;
    });
  }
  DataShiftCode = DataShiftPassword = DataShiftStatus.migrationCode;
}

Step DataShiftWindow::ExecStep(MainExec exec) {
  switch (exec) {
    case MainExec::SHIFTCODE_COPY:
      StepDataShiftCodeCopy();
      break;
    case MainExec::INPUT_PASSWORD:
      co_await StepPassword();
      break;
    case MainExec::ACCOUNT_STORE:
      co_await StepLinkStore();
      break;
    case MainExec::ACCOUNT_GOOGLE:
      co_await BindOrUnbind(LoginWay::Google, GOOGLESIGNIN);
      break;
    case MainExec::ACCOUNT_APPLE:
      co_await BindOrUnbind(LoginWay::Apple, APPLE);
      break;
    case MainExec::ACCOUNT_LINE:
      co_await BindOrUnbind(LoginWay::Line, LINE);
      break;
    case MainExec::ACCOUNT_PHONE:
      co_await PhoneNumberSiginIn();
      break;
    case MainExec::ACCOUNT_DELETE:
      co_await ShowPage(STR_TABLE::SYS_HEADING_DELETE_ACCOUNT, STR_TABLE::SYS_URL_DELETE_ACCOUNT());
      break;
    case MainExec::ACCOUNT_PRIVACY:
      co_await ShowPage(STR_TABLE::SYS_HEADING_PRIVACY, STR_TABLE::SYS_URL_PRIVACY());
      break;
    default:
      break;
  }
}

void DataShiftWindow::StepDataShiftCodeCopy() {
  Sound::Get()->PlaySe(Sound::Se::CATEGORY_OK);
  CopyDlgAnimator->Play("up_1", 0);
  Util::CopyString(DataShiftCode);
}

}  // namespace game
