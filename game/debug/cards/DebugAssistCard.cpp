/*
 * Shows one assist card at a time and gives it, sends it as a gift, resets it or sets its
 * blooming. Entry() is the id of the shown card and leads to both the master row and the player's
 * copy. Serve returns the step for a command; Command and ChangeCardLimitOver route their calls
 * through Send, which waits for the call and then reads the assist cards again, so AssistCopy() is
 * fresh once Send is done.
 */
#include "game/debug/cards/DebugAssistCard.h"

#include "game/debug/cards/EditDialogs.h"
#include "game/player/HaveAssistCard.h"
#include "game/server/calls/DebugCalls.h"
#include "game/util/Kinds.h"

namespace game {

ENGINE_COMPONENT(DebugAssistCard);

namespace {

constexpr char NOT_BUILT[] = "未實裝功能。";

}  // namespace

void DebugAssistCard::SetUp() {
  CardBrowser::SetUp();
  BindCommands({{"HideUIButton", MainExec::HIDE_UI},
                {"LoadImageButton", MainExec::LOAD_IMAGE},
                {"AutoLoadButton", MainExec::AUTO_LOAD},
                {"GetCardButton", MainExec::GET_CARD},
                {"GetCardAsGiftButton", MainExec::GET_CARD_AS_GIFT},
                {"ResetCardButton", MainExec::RESET_CARD},
                {"GrowAllMaxButton", MainExec::GROW_ALL_MAX},
                {"EditBloomButton", MainExec::EDIT_BLOOM},
                {"EditPanelButton", MainExec::EDIT_PANEL},
                {"EditLevelButton", MainExec::EDIT_LEVEL}});
}

std::vector<int> DebugAssistCard::CraeteCardList() const {
  const std::shared_ptr<MAssistCard>& table = MasterData::Get()->mAssistCard;
  if (!table) return {};  // it is not loaded while assist cards are sealed
  auto cards = SortedBy(table->Rows(), &MAssistCardOne::assist_card_id);
  if (m_SortType == SortType::RARITY) cards = SortedBy(std::move(cards), &MAssistCardOne::rarity);
  std::vector<int> ids;
  for (const Row<MAssistCardOne>& card : cards) ids.push_back(card->assist_card_id);
  return ids;
}

// The table must be loaded here; CraeteCardList gives an empty list when it is not.
Row<MAssistCardOne> DebugAssistCard::AssistCard() const {
  return MasterData::Get()->mAssistCard->Get(Entry());
}

std::shared_ptr<HaveAssistCard> DebugAssistCard::AssistCopy() const {
  return UserData::Get()->GetHaveAssistCardFromCardId(Entry());
}

void DebugAssistCard::UpdateCardInformation() {
  const std::shared_ptr<HaveAssistCard> copy = AssistCopy();
  const std::string owned = copy ? Format("持有({0}凸天賦{1}/{2} Lv.{3})", copy->limitOver,
                                          copy->m_UnlockSkillPanelNum, copy->m_AllSkillPanelNum, copy->Level)
                                 : InRed("未持有");
  SetLine("Number/Text",
          Format("({0}/{1}) {2} : {3}", m_CardIndex + 1, m_CardList.size(), Entry(), AssistCard()->name));
  SetLine("Implementation/Text",
          Format("實裝日：{0}　{1}", ReleaseText(AssistCard()->implementation), owned));
}

void DebugAssistCard::LoadImage() {
  m_Pictures->ShowAssistCard(Entry(), AssistCard()->rarity);
}

Step DebugAssistCard::Serve(MainExec command) {
  DBConnect* connect = DBConnect::Get();
  if (command == MainExec::GET_CARD)
    return Command(connect->DebugPushAssistCards({Entry()}), "已獲得卡片「{0}」\n");
  if (command == MainExec::GET_CARD_AS_GIFT)
    return Command(PushGift(ItemType::ASSIST_CARD, Entry(), GIFT_COMMENT), "已將卡片「{0}」\n送至禮物");
  // From here on a copy is needed: the reset reads its slot and EditBloom its blooming. Giving the
  // card is handled above, as it works without one.
  if (!AssistCopy()) return ShowDialog("未持有");
  if (command == MainExec::RESET_CARD)
    return Command(connect->DebugResetAssistCardParams({AssistCopy()->slot_}), "已初始化卡片「{0}」\n的數值");
  // Panels, level and growing to the maximum end in the NOT_BUILT dialog.
  return command == MainExec::EDIT_BLOOM ? EditBloom() : ShowDialog(NOT_BUILT);
}

Step DebugAssistCard::Send(Step call) {
  co_await Checked(std::move(call));
  UserData::Get()->LoadAssistCardPanelListDB(co_await Checked(DBConnect::Get()->GetAssistCardList()));
  UpdateCardInformation();
}

Step DebugAssistCard::Command(Step call, const char* done) {
  // Connecting covers both the call and the reading after it, and the dialog waits until they are
  // over.
  co_await Connecting(Send(std::move(call)));
  co_await ShowDialog(Format(done, AssistCard()->name));
}

Step DebugAssistCard::EditBloom() {
  const auto stage =
      co_await cardtools::ShowEditBloomDialog(m_Canvas->Need("EditBloomDialog"), AssistCopy()->limitOver);
  if (!stage) co_return;
  co_await ChangeCardLimitOver(*stage);
  // The copy was read again since the dialog, so its presence is tested anew before its stage is
  // compared.
  const bool isReached = AssistCopy() && AssistCopy()->limitOver == *stage;
  co_await ShowDialog(Format(isReached ? "已變更卡片「{0}」\n的覺醒階段" : "卡片「{0}」\n無法達到指定的狀態",
                             AssistCard()->name));
}

Step DebugAssistCard::ChangeCardLimitOver(int after) {
  const std::shared_ptr<HaveAssistCard> before = AssistCopy();  // outlives the next reading
  if (after == before->limitOver) co_return;
  const bool isDown = after < before->limitOver;
  if (isDown) co_await Connecting(Send(DBConnect::Get()->DebugResetAssistCardParams({before->slot_})));
  // From 4 to 1 the reset comes first and 1 - 0 = 1 copy is pushed; from 1 to 4 it is 4 - 1 = 3.
  // Going down to 0 pushes an empty list.
  const std::vector<int> copies(after - (isDown ? 0 : before->limitOver), Entry());
  co_await Connecting(Send(DBConnect::Get()->DebugPushAssistCards(copies)));
  // A raise loses nothing and ends here. After a lowering, a copy that was at level 20 brings two
  // notices, one for the level and one for the panels; one at level 1 without experience brings
  // just the second.
  if (!isDown) co_return;
  // Neither the level nor the panels can be put back after the reset.
  if (before->Level > 1 || before->Exp > 0) co_await ShowDialog(NOT_BUILT);
  co_await ShowDialog(NOT_BUILT);
}

}  // namespace game
