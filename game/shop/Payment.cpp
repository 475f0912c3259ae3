/*
 * Passes a purchase on to the entered service or, where there is none, shows a notice and reports
 * that nothing has changed.
 */
#include "game/shop/Payment.h"

#include "game/frame/SceneBase.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"

namespace game::Payment {

engine::StepOf<bool> Buy(std::string product_id) {
  if (Service) co_return co_await Service(std::move(product_id));
  co_await SceneBase::m_CurrentScene->DialogStep(
      {STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::SHOP_CONTENT_NO_REAL_MONEY()});
  co_return false;
}

}  // namespace game::Payment
