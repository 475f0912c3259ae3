/*
 * Shows the monthly pass with its price and sells it. As in the other shop windows, buttons only
 * set m_Step, and the loop in Drive carries it out. The state of the buy button depends on whether
 * the pass has a row and whether the player holds it; initWindow works this out at the start and
 * again after a purchase that changed something.
 */
#include "game/shop/ShopSubscDialog.h"

#include "game/master/StrTable.h"
#include "game/player/Tutorial.h"
#include "game/shop/Payment.h"
#include "game/shop/Shelf.h"
#include "game/shop/data/MPaymentSubscription.h"
#include "game/shop/pass/MonthlyPassBenefit.h"
#include "game/shop/pass/MonthlyPass_Attention.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(ShopSubscDialog);

namespace {

// Looked up anew on each call; the result is empty if the master data has no such pass.
Row<MPaymentSubscriptionOne> Pass() {
  return MasterData::Find(&MasterData::mPaymentSubscription, ShopSubscDialog::GOODS_ID);
}

}  // namespace

void ShopSubscDialog::SetUp() {
  DialogScene::SetUp();
  m_Window = Need<Animator>("UICanvas/Subsc");
  const Ref<Node> window = m_Window->GetNode();
  m_Benefits = window->Need<MonthlyPassBenefit>("MonthlyPassBenefit");
  BindButton(window, "Btn_Cancel/button_038_normal", m_Step, STEP::END, Se::CANCEL);
  BindButton(window, "Btn_Info/button_036_normal", m_Step, STEP::INFO, Se::CATEGORY_OK);
  MonthlyPassBuy = BindButton(window, "Btn_Buy/button_036_normal", m_Step, STEP::BUY, Se::DECISION);
  // The button is disabled for two reasons. If the pass is already held, the click leads to a
  // message; if there is no row for it, only the sound is heard.
  MonthlyPassBuy->SetOnDisableClick([this] {
    PlaySe(Se::DISABLE);
    if (Pass()) m_Step = STEP::ERROR_BUY;
  });
}

void ShopSubscDialog::initWindow() {
  const Row<MPaymentSubscriptionOne> pass = Pass();
  // Each face of the button has its own label, so all three need the price; without a pass they
  // are left empty.
  const auto price = [&](const char* face, std::string_view pattern) {
    MonthlyPassBuy->Need<Label>(Format("Button/{0}/Words/Line/Label", face))
        ->SetText(pass ? Format(pattern, pass->money) : "");
  };
  price("Normal", STR_TABLE::JWLSHP_FMT_BUY_PASS());
  price("Press", "購買<size=18>(月費NT${0})</size>");
  price("Disable", STR_TABLE::JWLSHP_FMT_BOUGHT_PASS());
  MonthlyPassBuy->SetDisable(!pass || HasPass());
  ShowPurse(*m_Window->Need("Purse"), false);
}

Step ShopSubscDialog::Drive() {
  m_Window->GetNode()->SetActive(true);
  initWindow();
  PlaySe(Se::MENU);
  co_await Open(m_Window);
  int& guide = UserData::Get()->m_OneTimeShopMonthly;
  // The guide runs to its end before the loop looks at any button.
  if (guide == Tutorial::OneTimeStep::START)
    co_await SetTutorialStep(Tutorial::MONTHLY_PASS, UserData::CheckOneTimeTutorialNext(guide));

  for (; m_Step != STEP::END; co_await NextFrame()) {
    // While the benefits are explaining something, Escape must not close the whole window.
    if (Util::IsPressEscape() && !m_Benefits->IsExplaining()) {
      PlaySe(Se::CANCEL);
      break;
    }
    if (m_Step == STEP::NONE) continue;
    co_await ExecStep(m_Step);
    m_Step = STEP::NONE;
  }
  co_await Close(m_Window);
}

Step ShopSubscDialog::ExecStep(STEP step) {
  if (step == STEP::INFO) co_await DriveSubScene<MonthlyPass_Attention>();
  if (step == STEP::ERROR_BUY)
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::PASS_ERR_COMP());
  // BUY comes only from the enabled button, and initWindow disables it when there is no row, so
  // Pass() is not checked again here.
  if (step == STEP::BUY && co_await Payment::Buy(Pass()->product_id)) initWindow();
}

}  // namespace game
