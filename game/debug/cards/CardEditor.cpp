/*
 * Runs the commands of a card tool on the player's copy of the shown card: giving it, resetting
 * it, growing it to the maximum, or setting one value through a dialog. Serve picks the step, the
 * step sends its request inside Connecting, and UpdateUserData then reads cards and panels back,
 * so Copy() tells the server's state and not the wished one. The edit steps compare their target
 * with that fresh copy and let Report choose the message.
 */
#include "game/debug/cards/CardEditor.h"

#include "game/card/data/CardRarity.h"
#include "game/debug/cards/EditDialogs.h"
#include "game/player/HaveCard.h"
#include "game/server/calls/DebugCalls.h"
#include "game/util/Kinds.h"

namespace game {

using namespace cardtools;

void CardEditor::SetUp() {
  CardBrowser::SetUp();
  BindCommands({{"HideUIButton", MainExec::HIDE_UI},
                {"BusEffectButton", MainExec::BUS_EFFECT},
                {"FirstGetEffectButton", MainExec::FIRST_GET_EFFECT},
                {"GetEffectButton", MainExec::GET_EFFECT},
                {"GetCardButton", MainExec::GET_CARD},
                {"GetCardAsGiftButton", MainExec::GET_CARD_AS_GIFT},
                {"ResetCardButton", MainExec::RESET_CARD},
                {"GrowAllMaxButton", MainExec::GROW_ALL_MAX}});
}

Step CardEditor::Serve(MainExec command) {
  switch (command) {
    case MainExec::BUS_EFFECT:
      co_return co_await BusEffect();
    case MainExec::FIRST_GET_EFFECT:
    case MainExec::GET_EFFECT:
      // The flag is true just for the first-get command on an SSR card; GET_EFFECT on the same
      // card passes false.
      co_return co_await Reveal(command == MainExec::FIRST_GET_EFFECT && Card()->rarity == CardRarity::SSR);
    case MainExec::GET_CARD:
      co_await Connecting(GetCard());
      co_return co_await Say(Words().got);
    case MainExec::GET_CARD_AS_GIFT:
      co_await Connecting(GetCardAsGift());
      co_return co_await Say(Words().sent);
    default:
      // The commands in the second switch read Copy() without a test, so a player without the card
      // is turned away here.
      if (!Copy()) co_return co_await Say(Words().notOwned);
  }
  switch (command) {
    case MainExec::RESET_CARD:
      co_await Connecting(ResetCard());
      co_return co_await Say(Words().reset);
    case MainExec::GROW_ALL_MAX:
      co_await Connecting(GrowAllMax());
      co_return co_await Say(Words().grown);
    case MainExec::EDIT_BLOOM:
      co_return co_await EditBloom();
    case MainExec::EDIT_PANEL:
      co_return co_await EditPanel();
    case MainExec::EDIT_LEVEL:
      co_return co_await EditLevel();
    default:
      break;
  }
}

Step CardEditor::Say(const char* pattern) {
  return ShowDialog(Format(pattern, Card()->name));
}

Step CardEditor::Report(bool isReached, const char* changed) {
  return Say(isReached ? changed : Words().notReached);
}

// --- The card as a whole ---

Step CardEditor::UpdateUserData() {
  // The screen lines are refreshed last, after both lists are in, since they are built from the
  // copy.
  UserData::Get()->LoadCardListDB(co_await Checked(DBConnect::Get()->GetCardList()));
  UserData::Get()->LoadCardPanelListDB(co_await Checked(DBConnect::Get()->GetCardPanelList()));
  UpdateCardInformation();
}

Step CardEditor::UpdateSkillItems() {
  UserData::Get()->LoadSkillItemListDB(co_await Checked(DBConnect::Get()->GetSkillItemList()));
}

Step CardEditor::GetCard() {
  co_await Checked(DBConnect::Get()->DebugPushCards({Card()->card_id}));
  co_await UpdateUserData();
}

Step CardEditor::GetCardAsGift() {
  co_await Checked(PushGift(ItemType::CARD, Card()->card_id, Words().giftComment));
  co_await UpdateUserData();
}

Step CardEditor::ResetCard() {
  // Asks by slot, which needs an owned copy; GetCard asks by card id instead.
  co_await Checked(DBConnect::Get()->DebugResetCardParams({Copy()->slot_}));
  co_await UpdateUserData();
}

Step CardEditor::GrowAllMax() {
  co_await Checked(DBConnect::Get()->DebugSetCardParamsMax({Copy()->slot_}));
  co_await UpdateUserData();
  // Opened panels can give skill items, so that list is read again too.
  co_await UpdateSkillItems();
}

// --- One value ---

Step CardEditor::EditBloom() {
  const auto stage = co_await ShowEditBloomDialog(m_Canvas->Need("EditBloomDialog"), Copy()->limitOver);
  if (!stage) co_return;
  co_await Connecting(ChangeCardLimitOver(*stage));
  co_await Report(Copy()->limitOver == *stage, Words().bloomChanged);
}

Step CardEditor::EditPanel() {
  const auto places =
      co_await ShowEditPanelDialog(m_Canvas->Need("EditPanelDialog"), Copy(), Board(), Words().panels);
  // No value ends the edit, but an empty list is a choice: it closes whatever is open through a
  // reset.
  if (!places) co_return;
  PanelIDs chosen;
  for (const int place : *places) {
    if (const Row<road::Panel> panel = PanelAt(*Board(), place)) chosen.push_back(panel->panel_id);
  }
  co_await Connecting(ChangePanelState(chosen));
  // Order does not matter, but the two must hold the same ids: chosen {3, 1} matches open panels
  // {1, 3} and not {1, 3, 4}. ChangePanelState gets its own copy of the list, so chosen is still
  // whole here.
  co_await Report(std::ranges::is_permutation(chosen, Copy()->unLockSkillRoad), Words().panelsChanged);
}

Step CardEditor::EditLevel() {
  const auto growth = co_await ShowEditLevelDialog(m_Canvas->Need("EditLevelDialog"), Copy());
  if (!growth) co_return;
  co_await Connecting(ChangeCardLevel(*growth));
  co_await Report(*growth == Growth{Copy()->Level, Copy()->Exp}, Words().levelChanged);
}

}  // namespace game
