/*
 * Steps through a list of entries, each a card id and a picture number packed into one int, and
 * shows the one at m_CardIndex. Buttons and steppers only set m_MainExec; MainStepLoop, run
 * through ServeCommands, handles the shared commands and passes the rest to the derived tool's
 * Serve. Moves end in ShowIndex, which has the derived tool refresh its texts and, with auto load
 * on, loads the picture. Card, Copy and Board read the current entry, so they need a list that is
 * not empty.
 */
#include "game/debug/cards/CardBrowser.h"

#include "game/card/data/MSkillRoadGroup.h"
#include "game/debug/kit/Stepper.h"
#include "game/gacha/effect/DrawGachaEffect.h"
#include "game/gacha/effect/GachaEffect.h"
#include "game/master/data/MChara.h"
#include "game/server/calls/DebugCalls.h"
#include "game/util/Clocks.h"

namespace game {

using cardtools::ENTRIES_PER_ID;

void CardBrowser::SetUp() {
  DebugTool::SetUp();
  // Built here and not in a constructor, where PictureStyle would not yet reach a derived tool's
  // override.
  m_Pictures = std::make_unique<CardPictures>(*m_Canvas, m_Reserve, OwnLoader(), PictureStyle());
  BindButton(m_Canvas, "Back", m_MainExec, MainExec::SHOW_UI);
  BindButton(m_UIObj, "CloseButton", m_MainExec, MainExec::CLOSE);
  for (const auto& [path, command] :
       {std::pair("Sort", MainExec::SORT), std::pair("Number", MainExec::NUMBER)}) {
    // The command alone does not tell the direction, so the step waits in m_Step for MainStepLoop.
    BindStepper(m_UIObj->Need(path), [this, command](int step) {
      m_MainExec = command;
      m_Step = step;
    });
  }
}

void CardBrowser::BindCommands(std::initializer_list<std::pair<const char*, MainExec>> buttons) {
  for (const auto& [path, command] : buttons) BindButton(m_UIObj, path, m_MainExec, command);
}

void CardBrowser::SetLine(const char* path, std::string_view text) {
  m_UIObj->Need<Label>(path)->SetText(text);
}

Step CardBrowser::MainStep() {
  UpdateSortLabel();
  m_CardList = CraeteCardList();
  if (!m_CardList.empty()) ShowIndex(0);
  co_await ServeCommands(m_MainExec, [this] { return MainStepLoop(); });
}

Step CardBrowser::MainStepLoop() {
  const MainExec command = m_MainExec;
  // Served ahead of the test for an empty list, so a hidden window can be brought back even
  // without cards.
  if (command == MainExec::HIDE_UI || command == MainExec::SHOW_UI)
    co_return m_UIObj->SetActive(command == MainExec::SHOW_UI);
  if (m_CardList.empty()) co_return;
  switch (command) {
    case MainExec::SORT:
      co_return ChangeSortType(m_Step);
    case MainExec::NUMBER:
      co_return ShowIndex(WrappedIndex(m_CardIndex, m_Step, m_CardList.size()));
    case MainExec::LOAD_IMAGE:
      co_return LoadImage();
    case MainExec::AUTO_LOAD:
      co_return ToggleAutoLoad();
    default:
      co_await Serve(command);
  }
}

// --- The list ---

std::vector<int> CardBrowser::CraeteCardList() const {
  return cardtools::PictureEntries(MasterData::Get()->mCard->Rows(), m_SortType);
}

void CardBrowser::UpdateSortLabel() {
  SetLine("Sort/Text", m_SortType == SortType::RARITY ? "排序：稀有度" : SortByIdLabel());
}

void CardBrowser::ChangeSortType(int direction) {
  // Has to be taken before the list is made anew, as Entry() reads the list and the index as they
  // stand.
  const int shown = Entry();
  // NUM serves as the count of the sort types and is not chosen itself.
  m_SortType = static_cast<SortType>(
      WrappedIndex(static_cast<int>(m_SortType), direction, static_cast<std::size_t>(SortType::NUM)));
  m_CardList = CraeteCardList();
  UpdateSortLabel();
  ShowEntry(KeepsCardWhenSorted() ? shown : m_CardList.front());
}

void CardBrowser::ShowEntry(int entry) {
  const auto place = std::ranges::find(m_CardList, entry);
  ShowIndex(place == m_CardList.end() ? 0 : static_cast<int>(place - m_CardList.begin()));
}

void CardBrowser::ShowIndex(int index) {
  m_CardIndex = index;
  UpdateCardInformation();
  if (m_IsAutoLoad) LoadImage();
}

// --- The card on show ---

Row<MCardOne> CardBrowser::Card() const {
  // An entry is the card id times ENTRIES_PER_ID plus the picture's number from 0. With 10 per id,
  // 1231 would be card 123, and LoadImage would show its picture 2.
  return MasterData::Get()->mCard->Get(Entry() / ENTRIES_PER_ID);
}

std::shared_ptr<HaveCard> CardBrowser::Copy() const {
  return UserData::Get()->GetHaveCardId(Entry() / ENTRIES_PER_ID);
}

Row<MSkillRoad> CardBrowser::Board() const {
  const Row<MSkillRoad> board = MasterData::Find(&MasterData::mSkillRoad, Card()->card_id);
  // An empty board in place of null spares the callers a test.
  return board ? board : std::make_shared<MSkillRoad>();
}

std::string CardBrowser::NumberLine() const {
  const Row<MCardOne> card = Card();
  const Row<MChara::One> character = MasterData::Find(&MasterData::mChara, card->chara_id);
  return Format("({0}/{1}) {2} : {3} @ {4}", m_CardIndex + 1, m_CardList.size(), Entry(), card->name,
                character ? character->name : "不正確的角色");
}

std::string CardBrowser::ReleaseText(const std::optional<Date>& date) {
  if (!date) return "初期實裝";
  // A release still ahead by Japanese time is in red; a card without a date counts as there from
  // the start.
  return *date > Util::JapaneseDate() ? InRed(date->ToFormattedString()) : date->ToFormattedString();
}

void CardBrowser::LoadImage() {
  m_Pictures->Show(*Card(), Entry() % ENTRIES_PER_ID + 1);
}

void CardBrowser::ToggleAutoLoad() {
  m_IsAutoLoad = !m_IsAutoLoad;
  m_UIObj->Need("AutoLoadButton/CheckBox/Check")->SetActive(m_IsAutoLoad);
  // ShowIndex loads only on the next move, so the picture of the current card is fetched now.
  if (m_IsAutoLoad) LoadImage();
}

// --- How it would arrive ---

Step CardBrowser::BusEffect() {
  const Ref<DrawGachaEffect> bus = CreateSubScene<DrawGachaEffect>();
  bus->InitGachaCards();
  bus->SetWipeSpine(nullptr);
  bus->AddGachaCards(Card()->card_id, Card()->rarity);
  bus->SetGachaType(DrawGachaEffect::GACHAS::GACHA10);
  co_await DriveSubScene(bus);
}

Step CardBrowser::Reveal(bool isMovie) {
  const Ref<GachaEffect> reveal = CreateSubScene<GachaEffect>();
  // Prepares the list to which the card is added below, so it has to come first.
  reveal->InitList();
  if (isMovie) reveal->SetSelfWipeSpine();
  reveal->gachaEffecLists.emplace_back(Card()->card_id, isMovie, true, 0, 0);
  co_await DriveSubScene(reveal);
}

Step CardBrowser::PushGift(int itemType, int id, std::string comment) {
  return DBConnect::Get()->DebugPushGifts({{itemType, id, 1, std::move(comment)}});
}

}  // namespace game
