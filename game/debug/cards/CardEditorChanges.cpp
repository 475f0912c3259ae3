/*
 * Moves the player's copy to a target blooming, level or panel set with requests that add to it.
 * Each change method notes the old Status, calls ResetCard if the target lies below, raises the
 * edited value and, after a reset, hands the old Status to RestoreCardStatus. The methods lean on
 * each other: a level may need blooming or master panels, and panels may need blooming and level.
 * Copy() is fetched anew after a request, since UpdateUserData has read the card again.
 */
#include "game/debug/cards/CardEditor.h"
#include "game/debug/cards/EditDialogs.h"
#include "game/debug/cards/Supplies.h"
#include "game/player/HaveCard.h"
#include "game/server/calls/DebugCalls.h"

namespace game {

using namespace cardtools;

namespace {

Growth GrowthOf(const HaveCard& card) {
  return {card.Level, card.Exp};
}

// Whether a pass has got anywhere.
auto ProgressOf(const HaveCard& card) {
  return std::pair(GrowthOf(card), card.unLockSkillRoad.size());
}

// With a cap of 60, {59, 500} and {60, 0} fit, but {60, 1} needs a higher cap.
bool HasRoom(int cap, Growth growth) {
  return Growth{cap, 0} >= growth;  // a card at its cap gathers no experience
}

int HighestLevel(const MSkillRoad& board, const road::PanelIDs& panels) {
  int level = 0;
  for (const int id : panels) level = std::max(level, board.Get(id)->level);
  return level;
}

// Those of the list that the server would open, in this order.
road::PanelIDs Openable(const MSkillRoad& board, road::Walker card, const road::PanelIDs& panels) {
  road::PanelIDs openable;
  for (const int id : panels) {
    if (road::StateOf(board, card, id) != road::RoadState::UNLOCKABLE) continue;
    if (const int parent = board.Get(id)->parent; parent >= 1 && !card.HasOpened(parent)) continue;
    openable.push_back(id);
    // The walker is a private copy, so marking a panel open here lets its child later in the list
    // pass. If 2 has parent 1, {1, 2} can yield both, while {2, 1} skips 2 and leaves it for
    // another call.
    card.opened.push_back(id);
  }
  return openable;
}

}  // namespace

CardEditor::Status::Status(const HaveCard& card)
    : LimitOver(card.limitOver),
      OpenPanelIDSet(card.unLockSkillRoad.begin(), card.unLockSkillRoad.end()),
      Level(card.Level),
      Exp(card.Exp),
      TrustLevel(card.TrustLv()) {}

// --- Blooming ---

Step CardEditor::ChangeCardLimitOver(int afterLimitOver) {
  const Status before(*Copy());
  if (afterLimitOver == before.LimitOver) co_return;
  const bool isDown = afterLimitOver < before.LimitOver;
  if (isDown) co_await ResetCard();
  // Each further copy of the card raises the blooming by one. From 1 to 3 this pushes 3 - 1 = 2
  // copies; from 4 to 2 the reset comes first and the count starts from 0, so again 2 are pushed.
  const std::vector<int> copies(afterLimitOver - (isDown ? 0 : before.LimitOver), Card()->card_id);
  co_await Checked(DBConnect::Get()->DebugPushCards(copies));
  co_await UpdateUserData();
  if (isDown) co_await RestoreCardStatus(before, StatusType::BLOOM);
}

// --- Level ---

Step CardEditor::ChangeCardLevel(Growth after) {
  const Status before(*Copy());
  after = Held(after, NextExpOf(Copy()));
  if (after == GrowthOf(*Copy())) co_return;
  const bool isDown = after < GrowthOf(*Copy());
  if (isDown) co_await ResetCard();
  // Finds the lowest blooming whose cap has room. If even BLOOM_LIM has none, RaiseLevel must gain
  // the rest through master panels.
  int stage = 0;
  while (stage < BLOOM_LIM && !HasRoom(Copy()->MaxLevel(stage), after)) ++stage;
  if (Copy()->limitOver < stage) co_await ChangeCardLimitOver(stage);
  co_await RaiseLevel(after);
  if (!isDown) co_return;
  co_await RestoreCardStatus(before, StatusType::LEVEL);
  co_await RaiseLevel(after);  // the panels that are back may have raised the cap that held it back
}

// Up to the cap, then the master road raises that, and so on.
Step CardEditor::RaiseLevel(Growth after) {
  while (GrowthOf(*Copy()) < after) {
    const std::shared_ptr<HaveCard> card = Copy();
    const bool needsPanels = !HasRoom(card->MaxLevel(), after);
    const Growth next = needsPanels ? Growth{card->MaxLevel(), 0} : after;
    // Counts from the start of the current level, then corrects for the experience on both sides.
    // From {10, 30} to {12, 5}, with 220 between the two levels, it is 220 + 5 - 30 = 195.
    const int amount = ExpBetween(card->Level, next.level, NextExpOf(card)) + next.exp - card->Exp;
    if (amount < 0 && !SendsNegativeExp()) co_return;
    co_await ConnectAddExp(amount);
    if (needsPanels) co_await OpenNextMasterPanel();
    // A pass that gained neither experience nor a panel would repeat forever, so it ends the loop
    // short of the target.
    if (ProgressOf(*Copy()) <= ProgressOf(*card)) co_return;
  }
}

Step CardEditor::ConnectAddExp(int exp) {
  co_await Checked(DBConnect::Get()->DebugAddCardExp(Copy()->slot_, exp));
  co_await UpdateUserData();
}

Step CardEditor::OpenNextMasterPanel() {
  const Row<road::Panel> next = FirstClosed([](const road::Panel& panel) { return panel.master_road_flag; });
  if (!next) co_return;
  PanelIDs way;
  // Gathers the TOP panels from node 1 up to the wanted one, because a panel with a closed parent
  // is passed over; Openable drops those already open.
  for (int node = 1; node <= next->GetPanelNodeID(); ++node) {
    if (const Row<road::Panel> top = PanelAt(*Board(), PlaceOf(node, TOP))) way.push_back(top->panel_id);
  }
  co_await OpenPanel(std::move(way));
}

// --- Panels ---

Row<road::Panel> CardEditor::FirstClosed(bool (*test)(const road::Panel&)) const {
  const auto closed = Board()->Where([&, card = Copy()](const road::Panel& panel) {
    return test(panel) && !card->GetUnLockSkillRoad(panel.panel_id);
  });
  return closed.empty() ? nullptr : *std::ranges::min_element(closed, {}, &road::Panel::pos_id);
}

Step CardEditor::ChangePanelState(PanelIDs chosen) {
  const Status before(*Copy());
  // One open panel missing from the choice is enough: open {1, 2, 3} with chosen {1, 2, 5} forces
  // a reset, because 3 cannot be closed alone.
  const bool isDown =
      std::ranges::any_of(before.OpenPanelIDSet, [&](int id) { return std::ranges::count(chosen, id) == 0; });
  if (isDown) co_await ResetCard();
  std::erase_if(chosen, [card = Copy()](int id) { return card->GetUnLockSkillRoad(id); });
  co_await MeetNeedsOf(chosen);
  co_await OpenInBatches(std::move(chosen));
  if (isDown) co_await RestoreCardStatus(before, StatusType::PANEL);
}

Step CardEditor::MeetNeedsOf(PanelIDs panels) {
  const Row<MSkillRoad> board = Board();
  int stage = 0;
  for (const int id : panels) {
    const Row<road::Panel> panel = board->Get(id);
    stage = std::max({stage, panel->limit_break, panel->master_road_flag ? Card()->limit_over_count : 0});
  }
  if (Copy()->limitOver < stage) co_await ChangeCardLimitOver(stage);
  const int level = HighestLevel(*board, panels);
  if (Copy()->Level < level) co_await ChangeCardLevel({level, 0});
}

// Panels that raise the cap and experience take turns.
Step CardEditor::OpenInBatches(PanelIDs panels) {
  const int needLevel = HighestLevel(*Board(), panels);
  const auto isOpen = [this](int id) { return Copy()->GetUnLockSkillRoad(id); };
  while (!std::ranges::all_of(panels, isOpen)) {
    const auto before = ProgressOf(*Copy());
    co_await OpenPanel(panels);
    // At level 40 with need 60 and cap 50, 40 < 50 calls for experience. At level 50 the cap
    // blocks it, and the next pass has to open a panel that raises the cap.
    if (const auto card = Copy(); card->Level < std::min(needLevel, card->MaxLevel()))
      co_await TopUpLevel(ExpBetween(card->Level, needLevel, NextExpOf(card)));
    if (ProgressOf(*Copy()) <= before) co_return;
  }
}

Step CardEditor::OpenPanel(PanelIDs panelIDList) {
  const std::shared_ptr<HaveCard> card = Copy();
  const PanelIDs panels = Openable(*Board(), WalkerOf(*card), panelIDList);
  if (panels.empty()) co_return;
  const road::Bill bill = road::BillOf(*Board(), panels, CoinRate(records::TRAINING_TYPE::SKILLROAD, *card));
  co_await Supply(bill.coin, bill.items);
  co_await SendPanels(card->slot_, panels, bill);
  co_await UpdateUserData();
}

// --- After a reset ---
// No step lowers a value: the edit may have needed more than there was, and a second reset would undo it.

Step CardEditor::RestoreCardStatus(Status oldStatus, StatusType fixedStatusType) {
  // Blooming comes first because it bounds the level, and both come before the panels because
  // those ask for them. The value named by fixedStatusType is skipped, or the edit would be
  // overwritten.
  const Growth level{oldStatus.Level, oldStatus.Exp};
  if (fixedStatusType != StatusType::BLOOM) co_await RestoreBlooming(oldStatus.LimitOver);
  if (fixedStatusType != StatusType::LEVEL) co_await RestoreLevel(level);
  if (fixedStatusType != StatusType::PANEL) co_await RestorePanels(oldStatus.OpenPanelIDSet);
  // The panels may have raised the cap that held the level back.
  co_await (fixedStatusType == StatusType::TRUST ? RestoreLevel(level) : RestoreTrust(oldStatus.TrustLevel));
}

Step CardEditor::RestoreBlooming(int limitOver) {
  if (Copy()->limitOver < limitOver) co_await ChangeCardLimitOver(limitOver);
}

Step CardEditor::RestoreLevel(Growth old) {
  // Under a cap of 60, {70, 20} is cut to {60, 0}. Without the cut ChangeCardLevel would raise the
  // blooming to make room, and could undo a blooming that was just lowered.
  const Growth level = std::min(old, Growth{Copy()->MaxLevel(), 0});
  if (GrowthOf(*Copy()) < level) co_await ChangeCardLevel(level);
}

Step CardEditor::RestorePanels(std::set<int> old) {
  const Row<MSkillRoad> board = Board();
  PanelIDs panels;
  // The set is sorted by id, so the list is rebuilt along the board to give Openable parents
  // before their children.
  for (int node = 1, nodes = NodeCount(*board); node <= nodes; ++node) {
    for (const int step : {TOP, MIDDLE}) {
      const Row<road::Panel> panel = PanelAt(*board, PlaceOf(node, step));
      if (panel && old.contains(panel->panel_id)) panels.push_back(panel->panel_id);
    }
  }
  return OpenPanel(std::move(panels));  // as far as the card gets now
}

Step CardEditor::RestoreTrust(int) {
  co_return;
}

}  // namespace game
