// Raises trust card by card. Cards are granted and grown to the full at once, beside the edits that wait.
#include "game/card/data/MCard.h"
#include "game/debug/editors/TrustTool.h"
#include "game/debug/kit/Stepper.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/data/MChara.h"
#include "game/player/Tables.h"
#include "game/server/DBConnect.h"

namespace game {

// Two kinds of change live side by side here. Trust edits stay in m_Sheet until Send passes on the
// levels that differ. Granting cards and growing them goes through ChangeCards at once, which
// reloads the cards and then reads the affected ones again.
class DebugTrust : public TrustTool {
  void BindCommands() override;
  Step Serve() override;
  Step Send() override;
  // Cards the player lacks are listed too, because their rows carry the Get button; the owned ones
  // come in front.
  bool IsListed(const TrustSheet::Card&) const override { return true; }
  bool IsInFront(const TrustSheet::Card& card) const override { return card.isOwned; }
  void ShowRows() override;

  void TakeCard(EditListOne& row, int card_id);
  std::vector<int> CardsOfChara(bool isOwned) const;
  Step GetCardStep();
  Step GetAllCardsStep();
  Step AllHaveCardGrowMaxStep();
  Step ChangeCards(Step call, std::vector<int> cards, std::string message);
  Step Tell(std::string message);

  // The card whose Get button was tapped, kept until GetCardStep takes it and puts 0 back.
  int m_GetCardId = 0;
};

ENGINE_COMPONENT(DebugTrust);

namespace {
constexpr char NO_TARGET[] = "対象となるカードはありません。";
}

void DebugTrust::BindCommands() {
  BindButton(m_SafeArea, "TopLeft/GetButton", m_MainExec, MainExec::GET_ALL_CARDS);
  BindButton(m_SafeArea, "TopLeft/StatusMaxButton", m_MainExec, MainExec::STATUS_MAX);
  BindButton(m_SafeArea, "BottomLeft/AllMaxButton", m_MainExec, MainExec::ALL);
  BindButton(m_SafeArea, "BottomLeft/CharaMaxButton", m_MainExec, MainExec::CHARA);
}

Step DebugTrust::Serve() {
  if (m_MainExec == MainExec::GET_CARD) return GetCardStep();
  if (m_MainExec == MainExec::GET_ALL_CARDS) return GetAllCardsStep();
  if (m_MainExec == MainExec::STATUS_MAX) return AllHaveCardGrowMaxStep();
  // What remains are ALL and CHARA. They only alter the sheet, so there is nothing to wait for and
  // an empty step is returned.
  m_Sheet.RaiseToMax(m_MainExec == MainExec::ALL ? TrustSheet::EVERYBODY : m_SelectedCharaId());
  UpdateCharaTrust();
  return {};
}

Step DebugTrust::Send() {
  // The levels are keyed by slot, not by card id. If none has changed, the server is not called.
  const OrderedMap<int, int> levels = ChangedLevelsBySlot();
  return levels.IsEmpty() ? Step() : SendTrustLevels(levels);
}

// --- The list ---

void DebugTrust::ShowRows() {
  // The first callback sets a row up for its card; the second writes the trust from the sheet, so
  // changes by a button or by a command for all show in the same way.
  m_List->Show<EditListOne>(
      "Prefab/Debug/TrustRaiseRow", m_EditScrollItemList.size(),
      [this](EditListOne& row, int item) { TakeCard(row, m_EditScrollItemList[item]); },
      [this](EditListOne& row, int item) { row.UpdateTrust(m_Sheet.Get(m_EditScrollItemList[item])); });
}

void DebugTrust::TakeCard(EditListOne& row, int card_id) {
  constexpr Color GREY{0.5f, 0.5f, 0.5f, 1};
  const Row<MCard::One> card = MasterData::Find(&MasterData::mCard, card_id);
  row.Id->SetText(std::to_string(card_id));
  row.Name->SetText(card->IsImplementation() ? card->name : card->name + " (未実装)");

  const bool isOwned = m_Sheet.Get(card_id).isOwned;
  // A card that is not owned has no trust to edit: its trust and both stepper buttons are hidden,
  // and Get and a grey background take their place.
  for (const char* part : {"Trust", "Minus", "Plus"}) row.node->Need(part)->SetActive(isOwned);
  row.node->Need("Get")->SetActive(!isOwned);
  row.node->Need<Image>("Back")->SetColor(isOwned ? WHITE : GREY);
  BindStepper(row.node, [this, card_id](int step) {
    m_Sheet.Add(card_id, step);
    UpdateCharaTrust();
  });
  row.node->Need<UIOCommonButton>("Get")->SetOnClick([this, card_id] {
    m_GetCardId = card_id;
    m_MainExec = MainExec::GET_CARD;
  });
}

// --- What goes to the server at once ---

std::vector<int> DebugTrust::CardsOfChara(bool isOwned) const {
  // Starts from all the cards of the selected character and drops those whose ownership differs
  // from isOwned, so true leaves the held cards and false the lacking ones.
  std::vector<int> cards = OrEmpty(MasterData::Get()->mCard).GetCardIdList(m_SelectedCharaId());
  std::erase_if(cards, [=](int id) { return UserData::Get()->getCardCheck(id) != isOwned; });
  return cards;
}

Step DebugTrust::GetCardStep() {
  // The exchange empties the field as it is read, so one tap is served once. An id without a card
  // ends in an empty step.
  const Row<MCard::One> card = MasterData::Find(&MasterData::mCard, std::exchange(m_GetCardId, 0));
  if (!card) return {};
  const std::vector<int> cards{card->card_id};
  return ChangeCards(DBConnect::Get()->DebugPushCards(cards), cards,
                     "「" + card->name + "」を入手しました。");
}

Step DebugTrust::GetAllCardsStep() {
  std::vector<int> cards = CardsOfChara(false);
  // Cards that are not implemented are left out of the bulk grant. Their own Get button still
  // grants them, as GetCardStep makes no such check.
  std::erase_if(cards, [](int id) { return !MasterData::Find(&MasterData::mCard, id)->IsImplementation(); });
  if (cards.empty()) co_return co_await Tell(NO_TARGET);

  const Row<MChara::One> chara = MasterData::Find(&MasterData::mChara, m_SelectedCharaId());
  const Lines question{(chara ? chara->name : "") + "の",
                       "<size=22>所持していない実装済みカードを全て入手しますか？</size>"};
  bool isWanted = false;
  co_await YesNoDialogStep({MasterData::Texts().common_confirmation(), question}, [&] { isWanted = true; });
  if (!isWanted) co_return;
  co_await ChangeCards(DBConnect::Get()->DebugPushCards(cards), cards,
                       Format("{0}枚のカードを入手しました。", cards.size()));
}

Step DebugTrust::AllHaveCardGrowMaxStep() {
  // The panel list is fetched before the cards are looked at, so this call is made even if the
  // character turns out to have none.
  UserData::Get()->LoadCardPanelListDB(co_await Checked(Connecting(DBConnect::Get()->GetCardPanelList())));
  // Only the selected character's cards are grown, not every card the player holds.
  const std::vector<int> cards = CardsOfChara(true);
  if (cards.empty()) co_return co_await Tell(NO_TARGET);
  std::vector<int> slots;
  // The server is given slots, while ChangeCards needs card ids to read the cards again. Only the
  // slots are sorted, so the two lists do not match place by place.
  for (const int card_id : cards) slots.push_back(UserData::Get()->GetHaveSlotId(card_id));
  std::ranges::sort(slots);
  co_await ChangeCards(DBConnect::Get()->DebugSetCardParamsMax(slots), cards,
                       "全所持カードのステータスがMAXになりました。");
}

// The parameters are taken by value because the step can outlive its caller's locals: GetCardStep
// returns it without waiting, and its own list is gone by then. The reload must come before
// ReadCard, which would otherwise find the cards as they were.
Step DebugTrust::ChangeCards(Step call, std::vector<int> cards, std::string message) {
  co_await Connecting(CallAndReloadCards(std::move(call)));
  co_await Tell(message);
  for (const int card_id : cards) ReadCard(card_id);
  UpdateCharaCardData();
}

Step DebugTrust::Tell(std::string message) {
  return SimpleDialogStep(DialogText(MasterData::Texts().common_confirmation(), Lines{std::move(message)}));
}

}  // namespace game
