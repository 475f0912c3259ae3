/*
 * Fills one scroll window with either characters or cards: while m_CharaID is 0 the rows are
 * characters, otherwise they are the cards of that character or of the group under OTHERS. Moving
 * between the two goes through ChooseChara, which stores the id first because the card list and
 * the filter buttons read it. BindPicker has to run before the rest, since it finds the window and
 * the scroll area. A tap on a card row hands the card's entry to ShowEntry.
 */
#include "game/assets/data/Address.h"
#include "game/card/data/CardRarity.h"
#include "game/debug/cards/DebugCardAll.h"
#include "game/master/data/MChara.h"

namespace game {

using cardtools::Cards;

namespace {

constexpr char PICKER_LABEL[] = "CharaChoiceButton/Text";

// Guards the index rarity - 1 into m_RaritySelect. A card outside this range is shown with a
// fallback text and is not held back by the rarity buttons.
bool IsKnownRarity(int rarity) {
  return rarity >= CardRarity::N && rarity <= CardRarity::SSR;
}

// In the order of the characters' table.
Cards CardsOfOthers() {
  Cards cards;
  for (const auto& [id, character] : MasterData::Get()->mChara->GetAll()) {
    if (!character->sort_other) continue;
    std::ranges::copy(MasterData::Get()->mCard->GetCardIdDictList(id), std::back_inserter(cards));
  }
  return cards;
}

bool IsOfOthers(const MCardOne& card) {
  const Row<MChara::One> character = MasterData::Find(&MasterData::mChara, card.chara_id);
  return character && character->sort_other;
}

}  // namespace

void DebugCardAll::BindPicker() {
  m_CharaScrollWindow = m_UIObj->Need("CharaScrollWindow");
  m_ScrollRect = m_CharaScrollWindow->Need<ScrollArea>("ListScroll");
  m_UIObj->Need<UIOCommonButton>("CharaChoiceButton")->SetOnClick([this] {
    m_CharaScrollWindow->Active() ? CloseCharaChoiceWindow() : InitCharaCoiceWindow();
  });
  m_CharaScrollWindow->Need<UIOCommonButton>("SearchBackButton")->SetOnClick([this] { ChooseChara(0); });
  for (int rarity = CardRarity::N; rarity <= CardRarity::SSR; ++rarity)
    BindFilter(CardRarity::ToString(rarity), m_RaritySelect[rarity - 1]);
  BindFilter("Have", m_HaveSelect);
}

void DebugCardAll::BindFilter(std::string_view button, bool& flag) {
  const Ref<Node> node = m_CharaScrollWindow->Need(Format("RarityButtonContainer/{0}Button", button));
  const Ref<Node> check = node->Need("CheckBox/Check");
  check->SetActive(flag);
  // The callback keeps a reference to the flag, so the flag must live as long as the button; the
  // callers pass members. With no character chosen it just flips the flag, which the next card
  // list then reads.
  node->Get<UIOCommonButton>()->SetOnClick([this, &flag, check] {
    check->SetActive(flag = !flag);
    if (m_CharaID != 0) CreateCharaCardList();
  });
}

void DebugCardAll::InitCharaCoiceWindow() {
  m_CharaScrollWindow->SetActive(true);
  SetLine(PICKER_LABEL, "關閉分頁");
  ChooseChara(m_CharaID);
}

void DebugCardAll::CloseCharaChoiceWindow() {
  m_CharaScrollWindow->SetActive(false);
  const Row<MChara::One> character = MasterData::Find(&MasterData::mChara, m_CharaID);
  // The suffix belongs to the second branch alone. An id without a row in the characters' table
  // falls back to the name of the group.
  SetLine(PICKER_LABEL, m_CharaID == 0 ? "指定角色" : (character ? character->name : "其他") + "卡片一覽");
}

void DebugCardAll::ChooseChara(int chara_id) {
  // Must come before m_CharaID changes and the rows are replaced. It is taken just on the way from
  // characters to cards, so that CreateCharaList can return to the same place later.
  if (m_CharaID == 0 && chara_id != 0) m_ScrollPosition = m_ScrollRect->VerticalPosition();
  m_CharaID = chara_id;
  for (const char* part : {"SearchBackButton", "RarityButtonContainer"})
    m_CharaScrollWindow->Need(part)->SetActive(chara_id != 0);
  chara_id == 0 ? CreateCharaList() : CreateCharaCardList();
}

void DebugCardAll::CreateCharaList() {
  ClearRows();
  const auto add = [this](int id, std::string_view name, const Cards& cards, const std::string& icon) {
    AddRow(id, name, Format("卡片張數:{0}", cards.size()), icon, [this, id] { ChooseChara(id); });
  };
  for (const auto& character : SortedBy(MasterData::Get()->mChara->Rows(), &MChara::One::chara_id)) {
    const int id = character->chara_id;
    const Cards cards = MasterData::Get()->mCard->GetCardIdDictList(id);
    // Characters without cards get no row, and those with sort_other are counted together in the
    // single row added below. That row appears even when the group is empty, then without an icon.
    if (!cards.empty() && !character->sort_other) add(id, character->name, cards, Address::MiniCharaIcon(id));
  }
  const Cards others = CardsOfOthers();
  add(OTHERS, "其他", others, others.empty() ? "" : Address::CardIcon(others.front()->card_id, 1));
  m_ScrollRect->SetVerticalPosition(m_ScrollPosition);
}

void DebugCardAll::CreateCharaCardList() {
  ClearRows();
  const MCard& table = *MasterData::Get()->mCard;
  // OTHERS stands for many characters, so its cards are picked out of the whole table by the
  // character of each card.
  const Cards cards = m_CharaID == OTHERS
                          ? cardtools::NewestFirst(table.Where(IsOfOthers))
                          : cardtools::NewestOfCharacterFirst(table.GetCardIdDictList(m_CharaID));
  for (const Row<MCardOne>& card : cards) {
    if (!PassesFilters(*card)) continue;
    const int id = card->card_id;
    const std::string note =
        Format("{0}  {1}", IsKnownRarity(card->rarity) ? CardRarity::ToString(card->rarity) : "不符合",
               card->implementation ? card->implementation->ToDayString() : "初期實裝");
    AddRow(id, card->name, note, Address::CardIcon(id, 1), [this, id] {
      // A command under way keeps the card with which it began.
      if (m_MainExec == MainExec::NONE) ShowEntry(id * cardtools::ENTRIES_PER_ID);
    });
  }
  m_ScrollRect->SetVerticalPosition(1);
}

bool DebugCardAll::PassesFilters(const MCardOne& card) const {
  // A rarity switched off hides its cards whether or not they are owned. Ownership is looked up
  // only while the Have filter is on.
  if (IsKnownRarity(card.rarity) && !m_RaritySelect[card.rarity - 1]) return false;
  return !m_HaveSelect || UserData::Get()->GetHaveCard_id_check(card.card_id);
}

void DebugCardAll::ClearRows() {
  for (const Ref<Node>& row : m_ScrollRect->Content()->Children()) Destroy(row);
}

void DebugCardAll::AddRow(int id, std::string_view name, std::string_view note, const std::string& icon,
                          SimpleFunc choose) {
  const Ref<Node> row = Instantiate(LoadTemplate("Prefab/Debug/CardButton"), m_ScrollRect->Content());
  row->SetName(std::to_string(id));
  row->Need<Label>("Text1")->SetText(name);
  row->Need<Label>("Text2")->SetText(note);
  row->Get<UIOCommonButton>()->SetOnClick(std::move(choose)).SetDragDistance(true);
  if (!icon.empty()) LoadAddressableTexture(OwnLoader(), row->Need<RawImage>("CardIcon"), icon);
}

}  // namespace game
