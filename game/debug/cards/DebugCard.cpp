/*
 * Gives the shown card, sends it as a gift or plays its arrival effects. Serve handles the two
 * effects and passes other commands to GetCardStep, which also notes in m_HasGranted that the card
 * list is out of date. MainStep reads that list again after the browser's own main step has ended.
 */
#include "game/debug/cards/DebugCard.h"

#include "game/player/HaveCard.h"
#include "game/server/calls/DebugCalls.h"
#include "game/util/Kinds.h"

namespace game {

ENGINE_COMPONENT(DebugCard);

void DebugCard::SetUp() {
  CardBrowser::SetUp();
  BindCommands({{"HideButton", MainExec::HIDE_UI},
                {"LoadButton", MainExec::LOAD_IMAGE},
                {"AutoLoadButton", MainExec::AUTO_LOAD},
                {"GetButton", MainExec::GET_CARD},
                {"GiftButton", MainExec::GET_CARD_AS_GIFT},
                {"EffectButton", MainExec::GET_EFFECT},
                {"BusButton", MainExec::BUS_EFFECT}});
}

Step DebugCard::MainStep() {
  co_await CardBrowser::MainStep();
  if (m_HasGranted) UserData::Get()->LoadCardListDB(co_await Checked(DBConnect::Get()->GetCardList()));
}

Step DebugCard::Serve(MainExec command) {
  if (command == MainExec::GET_EFFECT) return Reveal(Card()->movie_id > 0);
  if (command == MainExec::BUS_EFFECT) return BusEffect();
  return GetCardStep(command == MainExec::GET_CARD_AS_GIFT);
}

void DebugCard::UpdateCardInformation() {
  SetLine("Number/Text", NumberLine());
  SetLine("Implementation/Text", Format("實裝日期：{0} {1}", ReleaseText(Card()->implementation),
                                        Copy() ? Format("持有({0}凸)", Copy()->limitOver) : InRed("未持有")));
}

Step DebugCard::GetCardStep(bool isGift) {
  const Row<MCardOne> card = Card();
  // Once set it stays set, so a gift after a grant does not clear it. A gift alone does not ask
  // for the card list to be read again.
  m_HasGranted = m_HasGranted || !isGift;
  co_await Connecting(isGift ? PushGift(ItemType::CARD, card->card_id, GIFT_COMMENT)
                             : DBConnect::Get()->DebugPushCards({card->card_id}));
  const char* done = isGift ? "將{0}\n送至禮物。" : "獲得{0}\n。";
  co_await ShowDialog(DBConnect::Get()->IsCompleted() ? Format(done, card->name) : "錯誤");
}

}  // namespace game
