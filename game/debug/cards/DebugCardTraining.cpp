/*
 * Brings a card to its level cap and opens the panels it can, topping up money and items before
 * each spending call. Serve maps a command to copies, panels or levels, and ends by reloading the
 * card list. GrowAll chains them: copies once, then panels and levels in turn until nothing moves.
 * The steps read the card through Copy(), so the reloads between them matter, as does the local
 * update of the card after a server call.
 */
#include "game/debug/cards/DebugCardTraining.h"

#include "game/debug/cards/data/LevelChoice.h"
#include "game/debug/cards/data/PanelChoice.h"
#include "game/frame/Common.h"
#include "game/player/HaveCard.h"
#include "game/server/calls/DebugCalls.h"

namespace game {

ENGINE_COMPONENT(DebugCardTraining);

using namespace cardtools;
using road::RoadState;

namespace {

constexpr int FULL_BLOOM_COPIES = 8;
constexpr int EXP_ITEM = 2004, EXP_PER_ITEM = 1800, ITEMS_HELD = 999, MOST_ITEMS = 1000;
constexpr int GREAT_SUCCESS = 2;

}  // namespace

void DebugCardTraining::SetUp() {
  CardBrowser::SetUp();
  BindCommands({{"HideButton", MainExec::HIDE_UI},
                {"LoadButton", MainExec::LOAD_IMAGE},
                {"AutoLoadButton", MainExec::AUTO_LOAD},
                {"GetButton", MainExec::GET_CARD},
                {"StatusMaxButton", MainExec::EDIT_BLOOM},
                {"OpenPanellButton", MainExec::EDIT_PANEL},
                {"LevelMaxButton", MainExec::EDIT_LEVEL},
                {"AllMaxButton", MainExec::GROW_ALL_MAX}});
}

Step DebugCardTraining::Serve(MainExec command) {
  // Returns at once because GrowAll does its own reloading.
  if (command == MainExec::GROW_ALL_MAX) co_return co_await GrowAll();
  if (command == MainExec::GET_CARD) {
    co_await GetCardStep(1, "獲得{0}\n。");
  } else if (command == MainExec::EDIT_BLOOM) {
    // This and the branch above also work for a card not yet owned, so they come before the test
    // of Copy(). The branches after it rely on a copy, and the last two take whatever command is
    // left; a new command needs its own test above them.
    co_await GetCardStep(FULL_BLOOM_COPIES, "{0}\n已達覺醒MAX。");
  } else if (!Copy()) {
    co_await ShowDialog("尚未持有卡片。");
  } else if (command == MainExec::EDIT_PANEL) {
    co_await Connecting(GetCardPanell());
    co_await ShowDialog("已解放所有可解放天賦。");
  } else if (Copy()->Level >= std::min(Copy()->MaxLevel(), LEVEL_LIM)) {
    co_await ShowDialog("已經為等級MAX。");
  } else {
    co_await Connecting(GetCardLevel());
    co_await ShowDialog("已達到等級MAX。");
  }
  co_await GetCard();
}

Step DebugCardTraining::GetCardStep(int copies, const char* done) {
  // The parentheses matter: they make a vector of that many equal ids, while braces would make one
  // of two numbers, the count and the id.
  co_await Connecting(DBConnect::Get()->DebugPushCards(std::vector<int>(copies, Card()->card_id)));
  if (!DBConnect::Get()->IsCompleted()) {
    co_await ShowDialog("錯誤");
  } else if (done) {
    co_await ShowDialog(Format(done, Card()->name));
  }
}

Step DebugCardTraining::GetCard() {
  UserData::Get()->LoadCardListDB(co_await Checked(DBConnect::Get()->GetCardList()));
}

Step DebugCardTraining::GrowAll() {
  co_await GetCardStep(FULL_BLOOM_COPIES, nullptr);
  co_await GetCard();
  // Asked after the reload, since a failed push may leave the player without the card. If a copy
  // was there before, growing goes on with it.
  if (!Copy()) co_return;
  co_await Connecting(GrowInTurns());
  co_await ShowDialog("全部已解放。");
}

// Panels raise the cap and levels open panels, until a round brings neither.
Step DebugCardTraining::GrowInTurns() {
  // Pairs compare by level first, then by the number of open panels. From (60, 10) a round may
  // reach (80, 14); if the next one ends at (80, 14) too, before is no longer smaller and the loop
  // stops. The starting pair is (0, 0), so a card with any level gets its first round.
  const auto progress = [this] { return std::pair(Copy()->Level, Copy()->unLockSkillRoad.size()); };
  for (decltype(progress()) before; before < progress();) {
    before = progress();
    co_await GetCardPanell();
    co_await GetCard();
    co_await GetCardLevel();
    co_await GetCard();
  }
}

// --- Level ---

Step DebugCardTraining::GetCardLevel() {
  const Row<MItem::One> item = MasterData::Find(&MasterData::mItem, EXP_ITEM);
  const int count = AddItemCheck();
  if (!item || count == 0) co_return;
  const std::shared_ptr<HaveCard> card = Copy();
  const int exp = item->compose_exp * count;
  // Widened to 64 bits because the product with the percentage can exceed an int before it is
  // divided by 100; the result is then clamped to an int.
  const int cost = ClampToInt(std::int64_t{item->compose_cost} * count *
                              CoinRate(records::TRAINING_TYPE::PRACTICE, *card) / 100);
  Items items;
  // The same list serves twice. First it is the stock to reach, at least ITEMS_HELD, then it is
  // set to what the lesson spends: for a count of 40 the bag is filled up to 999 and 40 are sent.
  items.Set(EXP_ITEM, std::max(ITEMS_HELD, count));
  co_await TopUpItems(items);
  co_await TopUpMoney(cost);
  items.Set(EXP_ITEM, count);
  co_await SendLesson(card->slot_, items, exp, cost, GREAT_SUCCESS);
  int before = 0, after = 0;
  // SendLesson changes only money and items, so the gained exp is put on the local card here, and
  // the character and card status follow from it.
  card->AddCardExp(exp, before, after);
  UserData::Get()->AddCharaStatus(card->chara_id(), true);
  UserData::Get()->UpdateCardStatus(*card);
}

// How many items take the card to its cap; 0 when it is there, or out of reach.
int DebugCardTraining::AddItemCheck() const {
  const std::shared_ptr<HaveCard> card = Copy();
  Growth growth{card->Level, card->Exp};
  // Tests before each item is fed into the local Growth, so the result is the smallest sufficient
  // count: a card that reaches its cap with the second item fails the test at 0 and 1 and returns
  // 2.
  for (int count = 0; count <= MOST_ITEMS; ++count) {
    if (growth.level >= std::min(card->MaxLevel(), LEVEL_LIM)) return count;
    int before = 0;
    growth.exp = card->ResultAddCardExp(EXP_PER_ITEM, before, growth.level, growth.level, growth.exp);
  }
  return 0;
}

// --- Panels ---

Step DebugCardTraining::GetCardPanell() {
  const Row<MSkillRoad> board = Board();
  const road::LinkMap dictNode = road::MakeLinkMap(*board);
  const road::StoryStates stories = CreateRoadPanel(dictNode);
  // The bill must be known and covered before the first panel is sent, as OpenCardPanels does no
  // topping up itself.
  SetItemNum(dictNode);
  co_await TopUpItems(countItems_);
  co_await TopUpMoney(coin);
  // The whole top row goes first, because a middle panel is tried once the panel under its node's
  // key is open. Nodes count from 1 in the order of the map, and PlaceOf turns the number and the
  // row into a place.
  for (const int step : {TOP, MIDDLE}) {
    int node = 0;
    for (const auto& [key, lines] : dictNode) {
      const Row<road::Panel> panel = PanelAt(*board, PlaceOf(++node, step));
      if (!panel || Copy()->GetUnLockSkillRoad(panel->panel_id)) continue;
      const bool isOpenable = road::CheckPanelOpenable(*board, WalkerOf(*Copy()), panel->panel_id);
      if (step == TOP ? isOpenable : Copy()->GetUnLockSkillRoad(key)) {
        co_await OpenCardPanels(SkillRoadPanelClick(panel->panel_id, stories));
      } else if (!isOpenable) {
        // Ends this row, not the run. A middle panel that is openable while its key is still
        // closed is passed over, and the row goes on.
        break;
      }
    }
  }
}

void DebugCardTraining::SetItemNum(const road::LinkMap& dictNode) {
  road::PanelIDs panels;
  for (const auto& [key, lines] : dictNode) {
    panels.push_back(key);
    if (lines.contains(road::LINE_DOWN)) panels.push_back(lines.at(road::LINE_DOWN));
  }
  std::erase_if(panels,
                [this](int id) { return !road::CheckPanelOpenable(*Board(), WalkerOf(*Copy()), id); });
  // Counted at the full 100 per cent, while OpenCardPanels bills at the rate of the card. The sums
  // are added in 64 bits and clamped to an int.
  const road::Bill bill = road::BillOf(*Board(), panels, 100);
  coin = ClampToInt(std::int64_t{coin} + bill.coin);
  for (const auto& [id, count] : bill.items)
    countItems_[id] = ClampToInt(std::int64_t{countItems_[id]} + count);
}

// Of the stories along the road a run opens only the first that is due.
road::StoryStates DebugCardTraining::CreateRoadPanel(const road::LinkMap& dictNode) const {
  road::StoryStates stories;
  // Starts as UNLOCK so that the first story can be due. Stories found as UNLOCK, UNLOCKABLE,
  // UNLOCKABLE come out as UNLOCK, UNLOCKABLE, LOCK, because the second one stays in before and
  // holds back the third.
  RoadState before = RoadState::UNLOCK;
  for (const auto& [key, lines] : dictNode) {
    if (!road::IsStory(*Board()->Get(key))) continue;
    RoadState state = road::StateOf(*Board(), WalkerOf(*Copy()), key);
    if (state == RoadState::UNLOCKABLE && before != RoadState::UNLOCK) state = RoadState::LOCK;
    if (state != RoadState::LOCK) before = state;
    stories[key] = state;
  }
  return stories;
}

road::PanelIDs DebugCardTraining::SkillRoadPanelClick(int panel_id, const road::StoryStates& stories) const {
  const road::Walker card = WalkerOf(*Copy());
  const road::PanelIDs way = road::CheckPanelParentID(*Board(), panel_id);
  road::PanelIDs chosen;
  // Walks the way from its far end towards the panel and stops at the first obstacle, so nothing
  // beyond a locked story is sent. For a way {5, 4, 3} where 3 passes but is already open, 4
  // passes and 5 is a locked story, the result is {4}.
  for (auto id = way.rbegin(); id != way.rend(); ++id) {
    const bool isLockedStory = stories.contains(*id) && stories.at(*id) == RoadState::LOCK;
    if (isLockedStory || !road::CheckPanelOpenable(*Board(), card, *id)) break;
    if (!card.HasOpened(*id)) chosen.push_back(*id);
  }
  return chosen;
}

Step DebugCardTraining::OpenCardPanels(road::PanelIDs panels) {
  if (panels.empty()) co_return;
  const std::shared_ptr<HaveCard> card = Copy();
  co_await SendPanels(card->slot_, panels,
                      road::BillOf(*Board(), panels, CoinRate(records::TRAINING_TYPE::SKILLROAD, *card)));
  if (m_Common) m_Common->UpdateUserData();
  // SendPanels does not mark the panels on the card. Without this the middle row would still find
  // its keys closed. The status is worked out once, after all of them are in.
  for (const int id : panels) card->AddUnLockSkillRoad(id);
  card->UpdateSkillRoadStatus();
}

Step DebugCardTraining::MasterRodeOpenEffect(std::shared_ptr<HaveCard> card) {
  // The server is asked first, and the card is marked after the reply has passed Checked.
  co_await Checked(DBConnect::Get()->SendOpenMaestroRoad(card->slot_));
  card->MaestroRoad(true);
}

}  // namespace game
