/*
 * Draws a card's skill road as a row of groups, each with a top panel and perhaps a middle one,
 * and keeps panels, bill and open button in step with the selection. Init picks the board and
 * CreateRoadPanel builds or refreshes the groups; Release must come between two cards, because
 * existing groups are reused. After a change of selection UpdateBill has to run before
 * UpdateDisplayUseNum and CheckOpenBtn, which read the stored bill. A press only notes an id and
 * calls a callback.
 */
#include "game/card/growth/SkillRoadUi.h"

#include "game/assets/data/Address.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "game/ui/TextExtensions.h"
#include "game/util/Clocks.h"
#include "game/util/Objects.h"
#include "game/util/Texts.h"

namespace game::growth {
namespace {

using namespace road;

constexpr int TOP = 1, MIDDLE = 2, FIRST_SHEET = 1, COST_SLOTS = 3;
constexpr float GROUP_WIDTH = 232, PAGE = 870, HOLD_SECONDS = 0.5f;

int LineFrom(int step) {
  return step == TOP ? LINE_ON : LINE_DOWN;
}

}  // namespace

// The middle panel is the one LINE_DOWN leads to; 0 stands for none.
int SkillRoadUi::PanelGroup::PanelAt(int step) const {
  if (step == TOP) return topPanelID;
  return lines.contains(LINE_DOWN) ? lines.at(LINE_DOWN) : 0;
}

SkillRoadUi::SkillRoadUi(Node& tf_, ReserveFuncGroup& reserve, Loader mgr)
    : ObjBase(tf_),
      mSkillRoad(std::make_shared<MSkillRoad>()),
      scroll_(tf_.Need<ScrollArea>("SkillRoad/ScrollH/Scroll")),
      nodeParent_(scroll_->Need("Content")),
      btnOpen(tf_.Need<UIOCommonButton>("SkillRoad/btn_Open/button_001_normal")),
      m_Reserve(reserve),
      m_Pictures(std::move(mgr)),
      m_Parts(tf_.Need("SkillRoad")),
      useCoinTxt(*tf_.Need("SkillRoad/NeedBP")) {
  for (int n = 1; n <= COST_SLOTS; ++n) useItems.push_back(m_Parts->Need(Format("localItem_{0}", n)));
  for (const auto& [path, way] : {std::pair("btn_SendLeft/button_006_normal", -PAGE),
                                  std::pair("btn_SendRight/button_007_normal", PAGE)}) {
    const Ref<UIOCommonButton> arrow = m_Parts->Need<UIOCommonButton>(path);
    arrow->SetScrollRect(scroll_);
    arrow->SetDragDistance(true).SetOnClick(
        [this, way] { autoScrollData_.ScrollBy(way, AutoScrollData::MOVE_TIME); });
  }
}

Walker SkillRoadUi::Walker() {
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  if (!card) return {};
  return {card->Level,           card->MaxLevel(),
          card->limitOver,       card->master->limit_over_count,
          card->unLockSkillRoad, Util::JapaneseDate().GetUnixTime()};
}

bool SkillRoadUi::IsSelected(int panel_id) const {
  return std::ranges::count(selectPanelIDs_, panel_id) > 0;
}

// --- Laying it out ---

void SkillRoadUi::Init() {
  useCoinTxt.UpdateCampaign();
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  // The id is stored as it is compared, so a second Init for the same card keeps the board and its
  // link map.
  if (!card || std::exchange(mSkillRoad_CardID, card->card_id) == card->card_id) return;
  if (Row<MSkillRoad> board = MasterData::Get()->mSkillRoad->Get(card->card_id))
    mSkillRoad = std::move(board);
  dictNode = MakeLinkMap(*mSkillRoad);
}

void SkillRoadUi::AddGroup(int topPanelID, const Lines& lines) {
  // Groups are numbered from 1 in the order of dictNode. The number has to agree with
  // GetPanelNodeID, since ButtonOf finds a group by it.
  const int number = static_cast<int>(panelGroup_.size()) + 1;
  const Ref<Node> node = Instantiate(LoadTemplate("Prefab/Growth/PanelGroup"), nodeParent_);
  node->SetName(Format("Group{0}", number));
  PanelGroup& group = panelGroup_.emplace_back(node, topPanelID, lines);
  for (const auto& [step, name] : {std::pair(TOP, "TopPanel"), std::pair(MIDDLE, "MiddlePanel")}) {
    // Group 3 has 31 for its top panel and 32 for its middle one. Touch looks the panel up by this
    // number at each press.
    const int pos_id = number * 10 + step;
    group.panelButton_.try_emplace(step, *node->Need(name))
        .first->second.button->SetOnClick([this, pos_id] { Touch(pos_id, clickFunc_); })
        .SetOnHold([this, pos_id] { Touch(pos_id, holdFunc_); }, true, HOLD_SECONDS)
        .SetDragDistance(true);
    const Ref<Image> line = node->Need<Image>(Format("line_{0}", LineFrom(step)));
    line->GetNode()->SetActive(false);
    // A line that leads nowhere is left out of the map, so it stays hidden from here on.
    if (lines.contains(LineFrom(step))) group.lineImage_[LineFrom(step)] = line;
  }

  // That of the first column lies behind the whole board.
  constexpr float CLEAR_WIDTH = 350, CLEAR_HEIGHT = 330;
  const Ref<Node> clear = node->Need("ClearButton");
  clear->SetActive(number == 1);
  clear->SetSizeDelta({CLEAR_WIDTH * static_cast<float>(dictNode.size()), CLEAR_HEIGHT});
  clear->Get<Button>()->SetOnClick([this] { clearFunc_(); });
  node->Need("Start")->SetActive(number == 1);
}

void SkillRoadUi::Touch(int pos_id, const SimpleFunc& func) {
  const Row<Panel> panel = mSkillRoad->Get(FIRST_SHEET, pos_id);
  if (!panel) return;
  selectPanelID_ = panel->panel_id;
  func();
}

void SkillRoadUi::CreateRoadPanel() {
  Survey survey{Walker()};
  focusPaneiNodeID = -1;
  StoryStates.clear();
  if (panelGroup_.empty()) {
    for (const auto& [top, lines] : dictNode) AddGroup(top, lines);
  }
  for (int number = 1; number <= std::ssize(panelGroup_); ++number) {
    panelGroup_[number - 1].panelGroup_->SetActive(false);
    // The order matters: survey carries the counts and the chain of stories from one panel to the
    // next, group by group and top before middle.
    for (const int step : {TOP, MIDDLE}) LayOut(number, step, survey);
  }
  for (int number = 1; number <= std::ssize(panelGroup_); ++number)
    panelGroup_[number - 1].panelGroup_->Need("Goal")->SetActive(number == survey.groups);

  const std::shared_ptr<HaveCard> card = Pupil::Card();
  // Until opnmst is 1, the board scrolls to the first group that shows a master_road_flag panel,
  // if there is one; otherwise to the last group with an UNLOCK panel.
  const bool showsMaestro = card && card->opnmst != 1 && survey.firstMaestro > 0;
  autoScrollData_.SetInit(*scroll_, GROUP_WIDTH, survey.groups);
  autoScrollData_.ScrollToGroup(showsMaestro ? survey.firstMaestro : focusPaneiNodeID, 0.1f);
  autoScrollData_.Update(1);
  m_TotalPanels = survey.panels;
  SetPanelNum(card ? card->m_UnlockSkillPanelNum : 0);
  CheckOpenBtn();
}

void SkillRoadUi::LayOut(int number, int step, Survey& survey) {
  PanelGroup& group = panelGroup_[number - 1];
  PanelButton& button = group.panelButton_.at(step);
  const auto shown = [&](int panel_id) {
    const Row<Panel> panel = mSkillRoad->Get(panel_id);
    // Panels with master_road_flag stay hidden as long as CanBloom holds, and then count for
    // nothing in the survey.
    return panel && !(panel->master_road_flag && survey.card.CanBloom()) ? panel : nullptr;
  };
  const Row<Panel> panel = shown(group.PanelAt(step));
  button.tf->SetActive(panel != nullptr);
  // A line shows only when this panel and the one it leads to are both shown.
  if (const auto line = group.lineImage_.find(LineFrom(step)); line != group.lineImage_.end())
    line->second->GetNode()->SetActive(panel && shown(group.lines.at(line->first)));
  if (!panel) return;
  ++survey.panels;
  if (step == TOP) {
    ++survey.groups;
    group.panelGroup_->SetActive(true);
  }

  RoadState state = StateOf(*mSkillRoad, survey.card, panel->panel_id);
  if (state == RoadState::UNLOCK) focusPaneiNodeID = number;
  if (survey.firstMaestro < 0 && panel->master_road_flag) survey.firstMaestro = number;
  if (IsStory(*panel)) {
    // Stories open one after another. If three in a row are UNLOCK, UNLOCKABLE and UNLOCKABLE by
    // themselves, the first sets the chain to UNLOCK, the second may stay UNLOCKABLE and sets the
    // chain to that, and the third becomes LOCK. A locked story leaves the chain as it was.
    if (state == RoadState::UNLOCKABLE && survey.chain != RoadState::UNLOCK) state = RoadState::LOCK;
    if (state != RoadState::LOCK) survey.chain = state;
    StoryStates[panel->panel_id] = state;
  }
  ShowPanel(button, *panel, state, !IsStory(*panel) || panel->start_date_time() <= survey.card.now);
  ShowLine(group, step, survey.card);
}

void SkillRoadUi::ShowLine(const PanelGroup& group, int step, const road::Walker& card) const {
  const auto line = group.lineImage_.find(LineFrom(step));
  if (line == group.lineImage_.end()) return;
  const bool isOpen = CheckPanelOpenable(*mSkillRoad, card, group.lines.at(line->first));
  line->second->SetPicture(LoadPicture(isOpen ? "2D/SkillRoad/line_1" : "2D/SkillRoad/line_2"));
}

void SkillRoadUi::ShowPanel(PanelButton& button, const Panel& panel, RoadState state, bool showsReason) {
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  button.SetPanelData(m_Reserve, *m_Pictures, state, card ? card->chara_id() : 0, panel, showsReason);
}

void SkillRoadUi::Release() {
  // The list is emptied in the same step, which makes the next CreateRoadPanel build new groups.
  for (const PanelGroup& group : std::exchange(panelGroup_, {})) Util::DestroyGameObject(group.panelGroup_);
}

// Null when the panel's group or step has no button on the board. The pointer holds only until
// Release.
PanelButton* SkillRoadUi::ButtonOf(const Panel& panel) {
  const int number = panel.GetPanelNodeID();
  if (number < 1 || number > std::ssize(panelGroup_)) return nullptr;
  auto& buttons = panelGroup_[number - 1].panelButton_;
  const auto button = buttons.find(panel.GetStepID());
  return button == buttons.end() ? nullptr : &button->second;
}

void SkillRoadUi::SetPanelEnableAll(bool enable) {
  for (PanelGroup& group : panelGroup_) {
    for (auto& [step, button] : group.panelButton_) button.button->SetActive(enable);
  }
}

// --- Keeping it up to date ---

void SkillRoadUi::UpdateSelectPanel() {
  for (PanelGroup& group : panelGroup_) {
    for (auto& [step, button] : group.panelButton_) button.SelectPanel(IsSelected(group.PanelAt(step)));
  }
}

void SkillRoadUi::UpdateStoryPanel() {
  for (const auto& [id, showsReason] :
       UpdateStoryChain(*mSkillRoad, Walker(), StoryStates, selectPanelIDs_)) {
    const Row<Panel> panel = mSkillRoad->Get(id);
    if (PanelButton* button = ButtonOf(*panel)) ShowPanel(*button, *panel, StoryStates[id], showsReason);
  }
}

void SkillRoadUi::UpdatePanelState() {
  const road::Walker card = Walker();
  for (PanelGroup& group : panelGroup_) {
    for (auto& [step, button] : group.panelButton_) {
      const Row<Panel> panel = mSkillRoad->Get(group.PanelAt(step));
      if (!panel || !button.tf->Active()) continue;
      // The line is redrawn even for the panels skipped next. A selected panel keeps the look it
      // has, and a story depends on the chain, which UpdateStoryPanel handles.
      ShowLine(group, step, card);
      if (IsSelected(panel->panel_id) || IsStory(*panel)) continue;
      ShowPanel(button, *panel, StateOf(*mSkillRoad, card, panel->panel_id), true);
    }
  }
}

void SkillRoadUi::SetPanelNum(int open) {
  m_Parts->Need<Label>("PanellNum/txt_PnellNum")->SetText(Util::CommaString(open));
  m_Parts->Need<Label>("PanellNum/txt_PnellTotalNum")->SetText(Util::CommaString(m_TotalPanels));
}

// --- What it costs ---

void SkillRoadUi::UpdateBill() {
  bill = BillOf(*mSkillRoad, selectPanelIDs_, Pupil::CoinRate(CardMode::SKILLRODE));
}

void SkillRoadUi::UpdateDisplayUseNum() {
  useCoinTxt.Show(bill.coin);
  for (int index = 0; index < COST_SLOTS; ++index) {
    const Ref<Node> slot = useItems[index];
    slot->SetActive(index < static_cast<int>(bill.items.Count()));
    if (!slot->Active()) continue;
    const auto [item_id, needed] = bill.items.At(index);
    // The held number is capped for display unless the cap would make it look too small for the
    // need. If MOST_SHOWN were 999, 5000 held would show as 999 for a need of 20, but as 5000 for
    // a need of 1200.
    const int held = UserData::Get()->HaveItemNum(item_id), shown = std::min(MOST_SHOWN, held);
    ShowHeld(*slot->Need<Label>("ItemNum"), *slot->Need<Label>("ItemAfterNum"),
             shown >= needed ? shown : held, needed);
    m_Pictures->LoadTexture(m_Reserve, Address::ItemIcon(item_id), slot->Need<RawImage>("Icon"));
    slot->Need<UIOCommonButton>("Btn")->SetOnClick([this, item_id] {
      selectItemID = item_id;
      itemFunc_();
    });
  }
}

// Goes through the whole bill, even items that found no slot on the screen. With 3 held and 5
// needed the entry is the id and 5, not the 2 missing.
std::vector<std::pair<int, int>> SkillRoadUi::LackingItems() const {
  std::vector<std::pair<int, int>> lacking;
  for (const auto& [item_id, needed] : bill.items) {
    if (UserData::Get()->HaveItemNum(item_id) < needed) lacking.emplace_back(item_id, needed);
  }
  return lacking;
}

void SkillRoadUi::CheckOpenBtn() {
  // Holding exactly what is needed is enough, for items and coins alike.
  btnOpen->SetDisable(!isItemUse() || !LackingItems().empty() || UserData::Get()->money < bill.coin);
}

}  // namespace game::growth
