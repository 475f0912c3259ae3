/*
 * Edits the tester's money, gems, friend points, stamina and player level through digit pickers,
 * then sends the new value to the server. Money and gems are edited in a local copy that reaches
 * UserData once the server has accepted it. Friend points, stamina and level change in UserData
 * while the picker turns, so their old values are noted first; friend points and level return to
 * them when the server refuses.
 */
#include "game/card/data/MExp.h"
#include "game/debug/data/EditorLists.h"
#include "game/debug/menu/DebugMenu.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"

namespace game {

using EditorLists::Stepped;

Step DebugMenu::AmountStep(std::string title, Reader value, Stepper step) {
  OpenPanel("MoneyEdit", title);
  BindPicker("Window/Money", std::move(value), std::move(step));
  // Any request ends the editing, and the caller does not learn which one it was. The value
  // standing at that moment is the one it goes on with.
  co_await NextRequest();
}

Step DebugMenu::MoneyEditStep() {
  constexpr int MAX_MONEY = std::numeric_limits<int>::max();
  int money = (co_await Checked(DBConnect::Get()->DebugGetMoney())).getInt("mny");
  // The lambdas hold money by reference. It lives in this coroutine's frame, which remains while
  // AmountStep is awaited.
  co_await AmountStep(
      "金幣更改", [&] { return money; }, [&](int by) { money = Stepped(money, by, 0, MAX_MONEY); });
  if (co_await Completes(DBConnect::Get()->DebugSetMoney(money))) UserData::Get()->SetMoney(money);
}

Step DebugMenu::DiaEditStep(bool isPaid) {
  UserData& user = *UserData::Get();
  DBConnect& connect = *DBConnect::Get();
  // The upper limit and the starting count must come from the same kind of gem, as must the call
  // and the setter below.
  const int most = isPaid ? MasterData::Texts().payment_max() : MasterData::Texts().mc_max();
  int count = isPaid ? user.payment : user.mc;
  co_await AmountStep(
      isPaid ? "付費寶石更改" : "免費寶石更改", [&] { return count; },
      [&](int by) { count = Stepped(count, by, 0, most); });
  if (!co_await Completes(isPaid ? connect.DebugSetPaidGem(count) : connect.DebugSetFreeGem(count)))
    co_return;
  isPaid ? user.SetPayment(count) : user.SetMc(count);
}

Step DebugMenu::FpEditStep() {
  UserData& user = *UserData::Get();
  const int before = user.friendPoint;
  // Both methods take a positive amount, so the sign picks the method: a step of -10 becomes
  // SubFriendPoint(10).
  co_await AmountStep(
      "友情點更改", [&] { return user.friendPoint; },
      [&](int by) { by > 0 ? user.AddFriendPoint(by) : user.SubFriendPoint(-by); });
  if (user.friendPoint == before) co_return;
  if (!co_await Completes(DBConnect::Get()->DebugSetFriendPoint(user.friendPoint)))
    user.SetFriendPoint(before);
}

Step DebugMenu::LpEditStep() {
  UserData& user = *UserData::Get();
  // Has to run before the old value is noted, or a change it makes to the stamina would pass for
  // an edit in the comparison below.
  user.StaminaPastTime();
  const int before = user.stamina;
  co_await AmountStep(
      "體力更改", [&] { return user.stamina; },
      [&](int by) { by > 0 ? user.AddStamina(by) : user.SubStamina(-by); });
  if (user.stamina == before) co_return;
  co_await DBConnect::Get()->DebugSetStamina(user.stamina);
  user.SaveLocalUserData();
}

Step DebugMenu::PlayerExpEditStep() {
  UserData& user = *UserData::Get();
  // Kept for the undo at the end, since the pickers write straight into UserData.
  const int lv = user.playerLv, exp = user.playerExp;
  const auto set = [&user](int newLv, int newExp) {
    user.DebugSetPlayerLv(newLv);
    user.DebugSetPlayerExp(newExp);
  };
  // A new level brings another upper limit for the experience, which the level picker does not
  // redraw itself. That is why its stepper calls this after each change.
  const auto showExp = [&] {
    m_Panel->Need<DigitPicker>("Window/Exp/Exp")->Show(user.playerExp);
    SetText("Window/Exp/MaxText", Format("/{0}", user.PlayerNextFullExp()));
  };

  OpenPanel("ExpEdit");
  SetText("Window/Lv/MaxText", Format("/{0}", OrEmpty(MasterData::Get()->mExp).maxLv));
  BindPicker(
      "Window/Lv/Lv", [&] { return user.playerLv; },
      [&](int by) {
        set(user.playerLv + by, user.playerExp);
        showExp();
      });
  BindPicker(
      "Window/Exp/Exp", [&] { return user.playerExp; },
      [&](int by) { user.DebugSetPlayerExp(user.playerExp + by); });
  showExp();
  co_await NextRequest();
  if (!co_await Completes(DBConnect::Get()->DebugSetPlayerRankExp(user.playerLv, user.playerExp)))
    set(lv, exp);
}

}  // namespace game
