/*
 * Runs each dialog as a routine that holds the edited value in its own locals, lets the buttons
 * change and redraw it, and waits in Ask for OK or cancel. The callbacks refer to those locals, so
 * the routine must stay alive while the dialog is open, which awaiting Ask ensures. The starting
 * value is drawn before Ask shows the dialog.
 */
#include "game/debug/cards/EditDialogs.h"

#include "game/debug/kit/DigitPicker.h"
#include "game/debug/kit/Stepper.h"
#include "game/player/HaveCard.h"

namespace game::cardtools {
namespace {

constexpr Color CHOSEN{1, 0.85f, 0.3f, 1}, NOT_CHOSEN{1, 1, 1, 1};

// Shows the dialog until it is answered. Its buttons work on locals of the routine that waits here.
template <class Target>
Asked<Target> Ask(Dialog dialog, const Target* target, SimpleFunc setMax = {}) {
  enum class Answer { NONE, CANCEL, OK } answer = Answer::NONE;
  BindButton(dialog, "Window/CancelButton", answer, Answer::CANCEL);
  BindButton(dialog, "Window/OKButton", answer, Answer::OK);
  if (const auto max = dialog->Find<UIOCommonButton>("Window/MAXButton")) max->SetOnClick(std::move(setMax));
  dialog->SetActive(true);
  while (answer == Answer::NONE) co_await NextFrame();
  dialog->SetActive(false);
  // The target is read only now, after the wait, so it holds what the last button press left
  // there. Cancelling gives nothing, even if the value was changed.
  co_return answer == Answer::OK ? std::optional(*target) : std::nullopt;
}

// The columns of the panel dialog, and the choice that they show.
class PanelList {
 public:
  PanelList(Node& list, const HaveCard& card, const MSkillRoad& board, const PanelWords& words)
      : choice(board), m_Count(list.Need<Label>("PanelNum/Text")), m_All(card.m_AllSkillPanelNum) {
    const Ref<ScrollArea> scroll = list.Need<ScrollArea>("Scroll");
    // The same node is used for each opening, so columns left from the last card go first.
    for (const Ref<Node>& column : scroll->Content()->Children()) Destroy(column);
    for (int node = 1, nodes = NodeCount(board); node <= nodes; ++node) {
      const Row<road::Panel> top = PanelAt(board, PlaceOf(node, TOP));
      const Row<road::Panel> middle = PanelAt(board, PlaceOf(node, MIDDLE));
      // A node without a top panel gets no column, and its middle panel is not offered either.
      if (!top) continue;
      const Ref<Node> column = Instantiate(LoadTemplate("Prefab/Debug/Node_SkillRoad"), scroll->Content());
      column->SetName(Format("Node{0}", node));
      column->Need<Label>("txt_Lock")->SetText(top->level >= 1 ? Format("必要Lv{0}", top->level) : "");
      SetUpSkillButton(*column->Need("TopPanel"), top, card, words);
      column->Need("MiddlePanel")->SetActive(middle != nullptr);
      if (middle) SetUpSkillButton(*column->Need("MiddlePanel"), middle, card, words);
    }
    scroll->SetHorizontalPosition(0);
    Show();
  }

  PanelChoice choice;

  void Show() {
    // Recolours every icon, because the MAX button can change many places at once.
    for (const auto& [place, icon] : m_Icons)
      icon->SetColor(choice.places.contains(place) ? CHOSEN : NOT_CHOSEN);
    m_Count->SetText(Format("{0}/{1}", choice.places.size(), m_All));
  }

 private:
  void SetUpSkillButton(Node& button, Row<road::Panel> panel, const HaveCard& card, const PanelWords& words) {
    button.Need<Label>("txt_UpNum_1")->SetText(PanelLabel(*panel, words));
    // Icons and chosen places share pos_id as their key, which is how Show matches them.
    m_Icons[panel->pos_id] = button.Need<Image>("PanelIcon");
    // Panels already open start as chosen, so the answer is the whole wanted set and not a list of
    // changes.
    if (card.GetUnLockSkillRoad(panel->panel_id)) choice.places.insert(panel->pos_id);
    // The callback holds this, so the list must not be moved or copied while its buttons can be
    // pressed.
    button.Get<UIOCommonButton>()->SetDragDistance(true).SetOnClick([this, panel] {
      choice.Toggle(*panel);
      Show();
    });
  }

  std::map<int, Ref<Image>> m_Icons;  // by place
  Ref<Label> m_Count;
  int m_All;
};

}  // namespace

NextExp NextExpOf(std::shared_ptr<const TrainingElemBase> card) {
  // The returned function owns a share of the card and keeps it alive as long as it is held
  // itself.
  return [card = std::move(card)](int level) { return card->GetNextExp(level); };
}

Asked<int> ShowEditBloomDialog(Dialog dialog, int stage) {
  const auto add = [&](int step) {
    // Stops at both ends. Slots count from 0, so stage 3 lights slots 0, 1 and 2.
    stage = std::clamp(stage + step, 0, BLOOM_LIM);
    for (int i = 0; i < BLOOM_LIM; ++i)
      dialog->Need(Format("Window/Stars/StarSlot{0}/StarOn", i))->SetActive(i < stage);
  };
  BindStepper(dialog->Need("Window/Stars"), add);
  // A step of 0 brings the given stage into range and draws it before the dialog appears.
  add(0);
  co_return co_await Ask(dialog, &stage);
}

Asked<std::set<int>> ShowEditPanelDialog(Dialog dialog, std::shared_ptr<HaveCard> card, Row<MSkillRoad> board,
                                         PanelWords words) {
  // Lives in this routine, as the buttons and the target pointer below reach into it until the
  // answer is given.
  PanelList list(*dialog->Need("Window/SkillRoad"), *card, *board, words);
  co_return co_await Ask(dialog, &list.choice.places, [&] {
    list.choice.ChooseUpTo(card->Level);
    list.Show();
  });
}

Asked<Growth> ShowEditLevelDialog(Dialog dialog, std::shared_ptr<HaveCard> card) {
  const NextExp next = NextExpOf(card);
  const Ref<DigitPicker> level = dialog->Need<DigitPicker>("Window/Level/Frame");
  const Ref<DigitPicker> exp = dialog->Need<DigitPicker>("Window/Exp/Frame");
  const int last = LastLevel(next);
  Growth growth;
  // All changes go through here, so that both pickers and the text for the next level agree with
  // growth. At the last level there is no next one, and the text shows 0.
  const auto set = [&](Growth value) {
    growth = value;
    level->Show(growth.level);
    exp->Show(growth.exp);
    dialog->Need<Label>("Window/Exp/MaxText")
        ->SetText(Format("次レべまで{0}", growth.level < last ? next(growth.level) : 0));
  };
  dialog->Need<Label>("Window/Level/MaxText")->SetText(Format("/{0}", last));
  level->SetOnStep([&](int step) { set(StepLevel(growth, step, next)); });
  exp->SetOnStep([&](int step) { set(StepExp(growth, step, next)); });
  set({card->Level, card->Exp});
  // MAX goes to the card's own present cap with no exp into the next level, while the text beside
  // the level shows the last level that the exp table knows.
  co_return co_await Ask(dialog, &growth, [&] { set({card->MaxLevel(), 0}); });
}

Asked<int> ShowEditTrustDialog(Dialog dialog, int level, int cap, int highest) {
  const auto set = [&](int value) {
    // The inner max keeps the upper bound from falling below 0, which std::clamp does not allow.
    // MAX passes through here too: with cap 40 and highest 60 it gives 40, and a further step of 1
    // gives 41.
    level = std::clamp(value, 0, std::max(0, highest));
    dialog->Need<Label>("Window/Trust/Text")->SetText(Format("{0} / {1}", level, highest));
  };
  BindStepper(dialog->Need("Window/Trust"), [&](int step) { set(level + step); });
  set(level);
  co_return co_await Ask(dialog, &level, [&] { set(cap); });
}

}  // namespace game::cardtools
