/*
 * Runs the player's half of a turn: cards are dealt, three are put in order, and the order is then
 * played out. Buttons leave a request in m_Phase1Exec, which OrderLoop serves once per pass and
 * then clears, while card taps change the order directly and count only when m_StartTurn is set. A
 * changed order is shown through SetSelectCommandPosition, which redraws stage, bonuses and cards
 * from the filled slots.
 */
#include "engine/base/Clock.h"
#include "game/battle/Battle.h"
#include "game/player/Tutorial.h"
#include "game/ui/UIHelper.h"
#include "game/util/ConstData.h"
#include "game/util/ScreenPoints.h"

namespace game {

namespace {

namespace Body = SpineMotion::Body;
namespace Face = SpineMotion::Face;

constexpr float AUTO_SECONDS = 1;  // for which the player sees what was chosen, whatever the speed

}  // namespace

// --- One turn ---

Step Battle::CommandOrderStep() {
  co_await DealStep();
  m_Phase1Exec = Phase1Exec::NONE;
  if (UserData::Get()->m_TutorialStep < Tutorial::Step::END) co_await Tutorial_Navigation();
  // If the tutorial has already left START here, card taps stay closed and OrderLoop returns in
  // its first pass, provided the order is full.
  m_StartTurn = m_Phase1Exec != Phase1Exec::START;
  co_await OrderLoop();
  if (m_Result != Result::RETIRE) co_await StartOrder();
}

// The two cards that were not played stay in the hand.
Step Battle::DealStep() {
  m_IsSkipButtonVisible = false;
  if (m_HpCanvasGroup->Alpha() > 0)
    StartRoutine(UIHelper::CanvasGroupFadeOut(m_HpCanvasGroup, [this] { return DeltaTime(false) * 3; }));
  co_await NextFrame();

  SetPlayerSkillButton();
  for (int position = 0; position < HAND; ++position) {
    // The first turn fills the whole hand; later only the played cards are replaced. m_Select has
    // to be read before ClearOrder empties the slots.
    if (m_Turn == 1 || m_SkillCardList[position].m_Select) DealCard(position);
  }
  ClearOrder();
  SetSelectCommandPosition();
  m_CommandOrderStartButton->SetActive(false);
  m_MFPreGaugeImage->SetFillAmount(0);
  co_await CommandOrderApper(true);
}

Step Battle::OrderLoop() {
  for (float autoTimer = 0;; co_await NextFrame()) {
    if (Util::IsPressEscape()) {
      if (m_MenuButton->interactable() && m_MenuButton->GetNode()->ActiveInTree()) {
        m_Phase1Exec = Phase1Exec::MENU;
      } else if (Tutorial::SealTransition()) {
        co_await AppExitDialogStep();
      }
    }

    // Counts only while auto mode is on and the order full; taking a card out or switching auto
    // off starts the second again from zero.
    autoTimer = m_AutoMode && IsOrderFull() ? autoTimer + clock::FrameSeconds() : 0;
    if (m_AutoMode && !IsOrderFull()) RecommendCommandOrder();
    if (autoTimer >= AUTO_SECONDS) m_Phase1Exec = Phase1Exec::START;

    // START with an unfilled order passes on to ServeOrderRequest, which does nothing for it, and
    // is then cleared.
    if (m_Phase1Exec == Phase1Exec::START && IsOrderFull()) co_return;
    if (m_Phase1Exec != Phase1Exec::NONE) co_await ServeOrderRequest();
    if (m_Result == Result::RETIRE) co_return;
    m_Phase1Exec = Phase1Exec::NONE;
    if (m_CommandOrderStartButton->interactable() != IsOrderFull())
      m_CommandOrderStartButton->SetActive(IsOrderFull());
  }
}

Step Battle::ServeOrderRequest() {
  switch (m_Phase1Exec) {
    case Phase1Exec::NONE:
    case Phase1Exec::START:
      break;
    case Phase1Exec::MENU:
      PlaySe(Se::CATEGORY_OK);
      co_await MenuStep([this] { m_Result = Result::RETIRE; });
      break;
    case Phase1Exec::RECOMMEND:
      RecommendCommandOrder();
      break;
    case Phase1Exec::CARD_SHUFFLE:
      --m_PlayerSkillCount;
      SetPlayerSkillButton();
      [[fallthrough]];
    case Phase1Exec::DEBUG_CARD_SHUFFLE:
      co_await CardShuffle();
      break;
    case Phase1Exec::CARD_DETAIL:
      co_await CardDetailStep(m_DetailCardIndex);
      break;
    default:
      if (ConstData::AppMode_DebugOn()) co_await DebugEffectStep(m_Phase1Exec);
  }
}

Step Battle::StartOrder() {
  PlaySe(Se::START);
  m_StartTurn = m_StopTime = false;
  co_await Seconds(0.2f);
  ReleaseMarksExcept({});
  co_await CommandOrderUIFadeOut();
  StopDoubleTriple();
  m_IsSkipButtonVisible = true;

  co_await ActiveSkillStep();
  const bool hasBonus = m_StyleOrder.m_StyleBonus != StyleBonus::Normal;
  if (hasBonus) ++m_BonusCount;
  co_await (hasBonus ? RoleSkillStep() : SingleSkillStep());
  co_await WaitForSeconds(1.5f);
}

// --- The hand ---

void Battle::DealCard(int position) {
  OrderSkillCard& card = m_SkillCardList[position];
  card.SetOrderSkill(DrawCard());
  LoadCardFace(card, card.m_Command, true);
}

void Battle::SetPlayerSkillButton() {
  m_CommandOrderCardShuffleButton->SetActive(!Tutorial::SealCardExchange() && m_PlayerSkillCount > 0);
}

// Every card that is not in the order makes room for the next of the pile. None can be chosen on its way.
Step Battle::CardShuffle() {
  // Taps are shut out for the whole exchange and the earlier state comes back at the end, so a
  // shuffle can't open taps that were closed before.
  const bool tookTaps = std::exchange(m_StartTurn, false);
  std::vector<int> changed;
  for (int position = 0; position < HAND; ++position) {
    if (!m_SkillCardList[position].m_Select) changed.push_back(position);
  }
  const int previews = static_cast<int>(m_NextStyles.size());
  // With three of five cards ordered, two are changed: of three previews two are taken and one
  // stays. With one card ordered, four are changed and all three previews go, leaving staying at
  // 0.
  const int taken = std::min(static_cast<int>(changed.size()), previews), staying = previews - taken;

  for (const int position : changed) m_SkillCardList[position].ChangeDown();
  for (int index = 0; index < taken; ++index) m_NextStyles[index].ChangeDown();
  PlaySe(Se::RELEASE_STYLE);
  co_await Seconds(0.2f);

  for (const int position : changed) {
    DealCard(position);
    m_SkillCardList[position].DownWait();
  }
  // The pile has moved up by now: the previews that stay are the first ones, and the places behind
  // them show cards that still have to turn up.
  for (int index = 0; index < staying; ++index) m_NextStyles[index].ChangeDefault();
  for (int index = staying; index < previews; ++index) m_NextStyles[index].DownWait();
  SetSelectCommandPosition();

  for (const int position : changed) co_await TurnUp(&m_SkillCardList[position]);
  for (int index = staying; index < previews; ++index) co_await TurnUp(&m_NextStyles[index]);
  m_StartTurn = tookTaps;
}

// --- The order ---

void Battle::OnTapCard(int position) {
  if (!m_StartTurn) return;
  // False means either a card taken out or a full order refusing one. IsOrderFull tells them
  // apart, because taking one out always leaves a free slot.
  if (SelectCommandOrderSkill(position, true)) {
    m_PlayerObj->SetBody(Body::win_girl, false, SpineUnit::MIX).SetFace(Face::egao).SetEyeAnim(false);
    m_PlayerObj->SetNextMotion(
        IsOrderFull() ? Body::InstrumentsIdle(Body::violin_L) : std::string(Body::idle), Face::f_default,
        true, true);
  } else if (IsOrderFull()) {
    return;  // a fourth card
  } else {
    m_PlayerObj->Loop(Body::idle);
  }
  SetSelectCommandPosition();
}

bool Battle::SelectCommandOrderSkill(int position, bool playSe) {
  OrderSkillCard& card = m_SkillCardList[position];
  if (card.m_Select) {
    const auto holder = std::ranges::find_if(m_SelectSkillCard,
                                             [&](const SelectSkillCard& slot) { return slot.IsPair(card); });
    CancelCommandOrderSkill(static_cast<int>(holder - m_SelectSkillCard.begin()));
    if (playSe) PlaySe(Se::RELEASE_STYLE);
    return false;
  }
  if (IsOrderFull()) return false;

  SpineChara& chara = *m_CharaObj[card.m_Command.m_CharaIndex];
  // Asked before the slot is filled, or the member would already count as ordered. A second card
  // of the same member doesn't restart the motion.
  if (std::ranges::count(OrderedMembers(), chara.m_Index) == 0) {
    chara.SetBody(Body::start, false, SpineUnit::MIX).SetEyeAnim(false);
    chara.SetNextMotion(Body::InstrumentsIdle(PlayingMotion(chara)), Face::f_default, true, true);
  }
  // The third card goes into slot index 2 and is given number 3, as the count has risen by the
  // next line.
  SelectSkillCard& slot = m_SelectSkillCard[m_CommandOrderSkillCount++];
  slot.SetSelectSkill(card, m_CommandOrderSkillCount);
  UpdateSelectMember();
  if (playSe) {
    PlaySe(Se::SELECT_STYLE);
    PlayVoice(MasterData::Get()->mSystemVoice->GetSelectStyle(chara.m_Card->chara_id));
  }
  return true;
}

// Those behind it move up.
bool Battle::CancelCommandOrderSkill(int slot) {
  if (m_SelectSkillCard.at(slot).IsEmpty()) return false;
  m_SelectSkillCard[slot].SetSelectEmpty();
  // Taking slot 0 out of three moves slot 1 to 0, then 2 to 1; front to back, so no card is
  // overwritten before it has moved.
  for (int gap = slot; gap + 1 < StyleOrder::SLOTS; ++gap)
    m_SelectSkillCard[gap].Move(m_SelectSkillCard[gap + 1]);
  --m_CommandOrderSkillCount;
  UpdateSelectMember();
  return true;
}

void Battle::ClearOrder() {
  for (SelectSkillCard& slot : m_SelectSkillCard) slot.SetSelectEmpty();
  m_CommandOrderSkillCount = 0;
  UpdateSelectMember();
}

void Battle::RecommendCommandOrder() {
  // Selecting toggles, so a card left in the order would be taken out instead of added.
  ClearOrder();
  std::vector<CommandSkillSet> hand;
  // Kept in hand order, since the indices that come back are used as hand positions.
  for (const OrderSkillCard& card : m_SkillCardList) hand.push_back(card.m_Command);
  for (const int position : RecommendedOrder(hand)) SelectCommandOrderSkill(position, false);
  m_PlayerObj->SetBody(Body::win_girl, false, SpineUnit::MIX).SetFace(Face::f_default).SetEyeAnim(true);
  m_PlayerObj->SetNextMotion(Body::InstrumentsIdle(Body::violin_L), Face::f_default, true, true);
  SetSelectCommandPosition();
  PlaySe(Se::SELECT_STYLE);
}

void Battle::SetSelectCommandPosition() {
  StageOrder();
  Evaluate(OrderedCommands());
  ShowBonusLabels();
  ShowNextCards();
  ShowCardStatus();
}

std::vector<CommandSkillSet> Battle::OrderedCommands() const {
  std::vector<CommandSkillSet> commands;
  for (const SelectSkillCard& slot : m_SelectSkillCard) {
    if (!slot.IsEmpty()) commands.push_back(slot.m_OrderSkillCard->m_Command);
  }
  return commands;
}

std::vector<int> Battle::OrderedMembers() const {
  std::vector<int> members;
  // Cards of members 4, 2, 4 give {4, 2}; a member's index in this list is its place on the stage.
  for (const CommandSkillSet& command : OrderedCommands()) {
    if (std::ranges::count(members, command.m_CharaIndex) == 0) members.push_back(command.m_CharaIndex);
  }
  return members;
}

}  // namespace game
