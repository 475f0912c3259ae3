/*
 * Shows the reward cards of an event in one of three modes: to look at, to choose one of two, or
 * to confirm the choice made. SetEvent gathers the choices, and Drive has SetCard turn them into
 * card ids before InitUI picks the window and fills its slots. Slots and m_RewardCardIds share one
 * order, and TickedChoice relies on it to get from a ticked slot back to a choice. The outcome is
 * left in m_Result and m_SelectedChoiceId.
 */
#include "game/event/RewardCardDialog.h"

#include "engine/ui/Image.h"
#include "game/card/CardIcon.h"
#include "game/card/data/MCard.h"
#include "game/event/EventParts.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/ui/Caption.h"
#include "game/ui/ImageControl.h"
#include "game/ui/TextExtensions.h"
#include "game/ui/UIOCommonSwitchButton.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(RewardCardDialog);

namespace {

// The texts mark their line breaks with a vertical bar.
void SetLines(Node& parent, std::string_view path, const std::string& text) {
  parent.Need<Label>(path)->SetText(ReplaceAll(text, "|", "\n"));
}

}  // namespace

void RewardCardDialog::SetEvent(Row<MEventList::One> eventList) {
  m_EventListOne = std::move(eventList);
  if (!m_EventListOne || !HasCardToChoose(m_EventListOne->event_id)) return;
  const MasterData& master = *MasterData::Get();
  const int event = m_EventListOne->event_id;
  m_SelectRewards = OrEmpty(master.mEventSelectedReward)
                        .GetList(event, master.mEventPointReward->GetSelectableRewardId(event));
}

// Works on a copy of m_SelectRewards, so the sorting and removing here leave the list intact that
// TickedChoice searches later.
void RewardCardDialog::SetCard() {
  m_RewardCardIds.clear();
  if (m_Mode == Mode::DISPLAY && !m_IsSelectable()) m_RewardCardIds = {m_EventListOne->reward_card};
  const int chosen = UserData::Get()->GetSelectedEventRewardChoice(m_EventListOne->event_id);
  const auto isChosen = [=](const auto& choice) { return choice->choice_id == chosen; };
  auto choices = m_SelectRewards;
  // Puts the chosen card in the first slot and keeps the rest in order: choices 1 and 2 with 2
  // chosen become 2, 1. The two slots carry different texts, so the order matters.
  if (m_Mode == Mode::DISPLAY) std::ranges::stable_partition(choices, isChosen);
  // Only the chosen card is left to confirm. If nothing has been chosen the list ends up empty,
  // and Drive returns without opening a window.
  if (m_Mode == Mode::SELECT_RESULT) std::erase_if(choices, std::not_fn(isChosen));
  for (const auto& choice : choices) {
    // Choices that lead to the same card take one slot between them.
    if (std::ranges::count(m_RewardCardIds, choice->card_id) == 0) m_RewardCardIds.push_back(choice->card_id);
  }
}

void RewardCardDialog::InitUI() {
  const MUtility& texts = MasterData::Texts();
  // Activates the window and collects its slots. Those with more than one slot are also the ones
  // with a cancel button, which later decides what Escape does.
  const auto take = [this](std::string_view window, std::initializer_list<const char*> slots) {
    m_Dialog = Need("UICanvas/Holder")->Need(window);
    m_Dialog->SetActive(true);
    for (const char* slot : slots) m_Slots.push_back(m_Dialog->Need(slot));
    m_HasCancelButton = slots.size() > 1;
  };
  if (m_Mode == Mode::SELECT) {
    take("SelectRewardCardDialog/window", {"Card", "Card_1"});
    SetLines(*m_Dialog, "Info", texts.select_reward_card());
    m_Dialog->Need<Caption>("Btn_OK")->SetText(texts.common_ok());
    SetCheckButtons();
  } else if (m_Mode == Mode::SELECT_RESULT) {
    take("ConfirmRewardCardDialog/window", {"Card"});
    SetLines(*m_Dialog, "Info", texts.select_reward_card3());
  } else if (m_IsSelectable()) {
    take("RewardCardDialog/window_1", {"Card", "Card_2"});
    SetLines(*m_Dialog, "Card/Mark/Info", texts.select_reward_card4());
    SetLines(*m_Dialog, "Card_2/Mark/Info", texts.select_reward_card5());
    m_Dialog->Need<Caption>("Btn_OK")->SetText(texts.select_reward_card7());
  } else {
    take("RewardCardDialog/window", {"Card"});
  }
  SetLines(*m_Dialog, "label/txt_Title", texts.event_card_title());
  // Either every slot gets a card or none does: one card for two slots passes 0 to both, and
  // ShowCard leaves them as they are.
  const bool hasEnough = m_RewardCardIds.size() >= m_Slots.size();
  for (std::size_t i = 0; i < m_Slots.size(); ++i) ShowCard(*m_Slots[i], hasEnough ? m_RewardCardIds[i] : 0);

  const Ref<UIOCommonButton> ok = BindButton(m_Dialog, "Btn_OK", m_MainExec, Result::OK);
  // A disabled OK button still ends the dialog with Result::OK; only the sound in Drive differs.
  ok->SetOnDisableClick([this] { m_MainExec = Result::OK; });
  ok->SetDisable(m_IsDisableOk);
  if (m_HasCancelButton) BindButton(m_Dialog, "Btn_Cancel", m_MainExec, Result::CANCEL);
}

void RewardCardDialog::ShowCard(Node& slot, int card_id) {
  const Row<MCardOne> card = MasterData::Find(&MasterData::mCard, card_id);
  if (!card) return;
  const auto chara = MasterData::Find(&MasterData::mChara, card->chara_id);
  TextExtensions::SetScaledText(*slot.Need<Label>("Name"),
                                Format("{0} / {1}", chara ? chara->name : "", card->name));
  // The two selection modes show a small icon, while DISPLAY goes on to build the full picture
  // from its layers.
  if (m_Mode != Mode::DISPLAY) return slot.Need<CardIcon>("Icon")->Show(OwnLoader(), card_id);

  slot.Need<ImageControl>("Attribute")->Change(card->attr - 1);
  slot.Need<ImageControl>("Rarity")->Change(card->rarity - 1);
  const auto layer = [&](const char* name) { return slot.Need("Picture")->Need<RawImage>(name); };
  LoadAddressableCardLayerSet(OwnLoader(), *card, 1, layer("Bg"), layer("Chara"), layer("Front"),
                              layer("Effect"));
  for (const Ref<Node>& one : slot.Need("Picture")->Children()) one->SetAnchoredX(0);  // it fills its frame
}

// Allows one tick at most: ticking a slot clears the other, and pressing the ticked one again goes
// back to -1, no slot. The click callbacks hold their own copy of tick, as the local one is gone
// when they run.
void RewardCardDialog::SetCheckButtons() {
  const auto tick = [this](int index) {
    m_SelectedIndex = index;
    for (int i = 0; i < std::ssize(m_Slots); ++i)
      m_Slots[i]->Need<UIOCommonSwitchButton>("Check")->setSwitchFlag(i == index, false);
  };
  tick(-1);
  for (int i = 0; i < std::ssize(m_Slots); ++i) {
    m_Slots[i]->Need<UIOCommonSwitchButton>("Check")->SetOnClick([this, tick, i] {
      PlaySe(Se::CURSOR);
      tick(m_SelectedIndex == i ? -1 : i);
    });
  }
}

// Answers 0 when nothing is ticked or the slot has no card.
int RewardCardDialog::TickedChoice() const {
  if (m_SelectedIndex < 0 || m_SelectedIndex >= std::ssize(m_RewardCardIds)) return 0;
  const auto isTicked = [this](const auto& choice) {
    return choice->card_id == m_RewardCardIds[m_SelectedIndex];
  };
  // Needs no check for a miss in SELECT mode, where every id in m_RewardCardIds was taken from
  // this same list. If two choices share a card, the first one counts.
  return (*std::ranges::find_if(m_SelectRewards, isTicked))->choice_id;
}

Step RewardCardDialog::Drive() {
  // Must come before the test below and before InitUI, which both read the card ids it fills.
  if (m_EventListOne) SetCard();
  if (m_RewardCardIds.empty()) co_return;
  const Ref<CanvasGroup> holder = Need<CanvasGroup>("UICanvas/Holder");
  holder->SetCatchesTouches(false);
  InitUI();
  while (m_Reserve.Any()) co_await NextFrame();
  PlaySe(Se::MENU);
  holder->SetAlpha(1);
  co_await Open(m_Dialog->Get<Animator>());
  holder->SetCatchesTouches(true);
  while (m_MainExec == Result::NONE) {
    co_await NextFrame();
    // Escape cancels where there is a cancel button and otherwise counts as OK, so a window with a
    // single button can be left as well.
    if (Util::IsPressEscape()) m_MainExec = m_HasCancelButton ? Result::CANCEL : Result::OK;
  }
  m_Result = m_MainExec;
  // Cancelling leaves m_SelectedChoiceId untouched, so it is to be read together with m_Result.
  if (m_Result == Result::OK) m_SelectedChoiceId = TickedChoice();
  PlaySe(m_Result == Result::CANCEL ? Se::CANCEL : m_IsDisableOk ? Se::DISABLE : Se::DECISION);
  holder->SetCatchesTouches(false);
  co_await Close(m_Dialog->Get<Animator>());
}

}  // namespace game
