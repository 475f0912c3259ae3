/*
 * Pages through characters and edits the trust levels of their cards. MainStep first copies the
 * player's levels into m_Sheet, then loops: buttons set m_MainExec, and the loop passes it on to
 * the derived tool's Serve or Send. Edits stay in m_Sheet until OK, so a change of character
 * redraws from there without losing them. The derived class decides which cards are listed, and
 * UpdateCardList puts them in order before it calls ShowRows.
 */
#include "game/debug/editors/TrustTool.h"

#include "game/card/data/MCard.h"
#include "game/debug/kit/Stepper.h"
#include "game/master/data/MChara.h"
#include "game/player/Tables.h"
#include "game/server/DBConnect.h"

namespace game {
namespace {

void ShowLevel(Label& label, int level, bool isChanged) {
  constexpr Color TextBlack{0.196f, 0.196f, 0.196f, 1}, RED{1, 0, 0, 1};
  label.SetText(std::to_string(level));
  label.SetColor(isChanged ? RED : TextBlack);
}

const MCard& Cards() {
  return OrEmpty(MasterData::Get()->mCard);
}

}  // namespace

TrustTool::EditListOne::EditListOne(Node& row)
    : node(&row),
      Id(row.Need<Label>("ID")),
      Name(row.Need<Label>("Name")),
      TrustNum(row.Need<Label>("Trust/Num")),
      TrustMaxNum(row.Need<Label>("Trust/MaxNum")) {}

void TrustTool::EditListOne::UpdateTrust(const TrustSheet::Card& card) const {
  ShowLevel(*TrustNum, card.after, card.IsChanged());
  TrustMaxNum->SetText(std::to_string(card.max));
}

void TrustTool::SetUp() {
  // Finds m_Canvas, which the next line searches, so it has to come first.
  DebugTool::SetUp();
  m_SafeArea = m_Canvas->Need("SafeArea");
  m_List = m_SafeArea->Need<EditList>("Window");
  m_Chara = m_SafeArea->Need("BottomCenter/Chara");
  BindStepper(m_Chara, [this](int step) {
    m_SelectedCharaIndex = WrappedIndex(m_SelectedCharaIndex, step, m_CharaIds.size());
    UpdateCharaCardData();
  });
  BindButton(m_SafeArea, "BottomRight/CancelButton", m_MainExec, MainExec::CLOSE);
  BindButton(m_SafeArea, "BottomRight/OKButton", m_MainExec, MainExec::OK);
  // Comes last, so that the derived tool finds m_SafeArea and m_List already set.
  BindCommands();
}

Step TrustTool::MainStep() {
  SetInitialData();
  UpdateCharaCardData();
  m_MainExec = MainExec::NONE;
  while (m_MainExec != MainExec::CLOSE && !Util::IsPressEscape()) {
    // OK ends the tool: the coroutine returns once Send is done, without another turn of the loop.
    if (m_MainExec == MainExec::OK) co_return co_await Send();
    if (m_MainExec != MainExec::NONE) co_await Serve();
    // Cleared after Serve has finished, so a button pressed while it ran is forgotten.
    m_MainExec = MainExec::NONE;
    co_await NextFrame();
  }
}

// Reads the cards of all the characters in the list, not just the one on show, because
// ChangedLevelsBySlot gathers edits across characters.
void TrustTool::SetInitialData() {
  m_CharaIds = OrEmpty(MasterData::Get()->mChara).KeysWhere([](const auto& one) { return !one.sort_other; });
  std::ranges::sort(m_CharaIds);
  for (const int chara_id : m_CharaIds) {
    for (const int card_id : Cards().GetCardIdList(chara_id)) ReadCard(card_id);
  }
}

void TrustTool::ReadCard(int card_id) {
  const Row<MCard::One> card = Cards().Get(card_id);
  if (!card) return;
  const UserData& user = *UserData::Get();
  const bool isOwned = user.getCardCheck(card_id);
  // A card that is not owned gets level and maximum 0, which leaves it no level to be raised to.
  m_Sheet.Set(card_id, card->chara_id, isOwned, isOwned ? user.GetCardStatusTrustLv(card_id) : 0,
              isOwned ? user.GetCardStatusMaxTrustLv(card_id) : 0);
}

int TrustTool::m_SelectedCharaId() const {
  if (m_SelectedCharaIndex < std::ssize(m_CharaIds)) return m_CharaIds[m_SelectedCharaIndex];
  Util::Err(Format("Index({0}) is Out of Range.", m_SelectedCharaIndex));
  return 0;
}

void TrustTool::UpdateCharaCardData() {
  const int chara_id = m_SelectedCharaId();
  const Row<MChara::One> chara = MasterData::Find(&MasterData::mChara, chara_id);
  m_Chara->Need<Label>("ID")->SetText(Format("{0}:", chara_id));
  m_Chara->Need<Label>("Name")->SetText(chara ? chara->name : "");
  m_Chara->Need<Label>("Trust/MaxNum")
      ->SetText(std::to_string(m_Sheet.Sum(chara_id, &TrustSheet::Card::max)));
  UpdateCharaTrust();
  UpdateCardList();
}

void TrustTool::UpdateCharaTrust() {
  const int chara_id = m_SelectedCharaId(), sum = m_Sheet.Sum(chara_id, &TrustSheet::Card::after);
  // Compares the sums: levels 3 and 5 with the first raised to 4 give 9 against 8, shown in red.
  ShowLevel(*m_Chara->Need<Label>("Trust/Num"), sum, sum != m_Sheet.Sum(chara_id, &TrustSheet::Card::before));
}

void TrustTool::UpdateCardList() {
  constexpr float WHEEL_SENSITIVITY = 80;
  m_EditScrollItemList = Cards().GetCardIdList(m_SelectedCharaId());
  std::erase_if(m_EditScrollItemList, [this](int id) { return !IsListed(m_Sheet.Get(id)); });
  // False sorts before true, so the cards in front lead; then the negated rarity puts the higher
  // first, and the id settles ties.
  std::ranges::sort(m_EditScrollItemList, {}, [this](int id) {
    return std::tuple(!IsInFront(m_Sheet.Get(id)), -Cards().Get(id)->rarity, id);
  });
  ShowRows();
  m_List->SetScrollSensitivity(WHEEL_SENSITIVITY);
}

OrderedMap<int, int> TrustTool::ChangedLevelsBySlot() const {
  OrderedMap<int, int> levels;
  for (const int card_id : m_Sheet.ChangedCards()) {
    // The result is keyed by slot, so a card with a negative slot is left out.
    if (const int slot = UserData::Get()->GetHaveSlotId(card_id); slot >= 0)
      levels.Set(slot, m_Sheet.Get(card_id).after);
  }
  return levels;
}

// Waits for the call before fetching the cards, so that the lists are asked for after its effect.
// This renews UserData; m_Sheet keeps its old levels until ReadCard is called.
Step TrustTool::CallAndReloadCards(Step call) {
  co_await Checked(std::move(call));
  UserData::Get()->LoadCardListDB(co_await Checked(DBConnect::Get()->GetCardList()));
  UserData::Get()->LoadCardPanelListDB(co_await Checked(DBConnect::Get()->GetCardPanelList()));
}

}  // namespace game
