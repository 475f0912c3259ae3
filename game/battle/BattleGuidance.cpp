/*
 * Provides the steps from which the tutorial lessons are built: words, highlighted parts, arrows,
 * and guided taps on cards and the start button. The player sees and touches copies, while the
 * originals are hidden by Lift until PutBack returns them, so each Lift needs its PutBack. Taps on
 * copied cards are passed on to the real hand, and the selection is then drawn back onto the
 * copies. Each step ends by releasing the navigation it made.
 */
#include "game/battle/Battle.h"
#include "game/ui/FacialMessage.h"

namespace game {

namespace {

// A copy takes the place of the part, which is unseen and out of reach until it is put back.
Ref<Node> Lift(Node& part) {
  // Copied before the group is added, or the copy would be hidden as well.
  const Ref<Node> copy = Clone(&part);
  const Ref<CanvasGroup> hidden = part.Add<CanvasGroup>();
  hidden->SetAlpha(0);
  hidden->SetCatchesTouches(false);
  return copy;
}

void PutBack(Node& part) {
  Destroy(part.Get<CanvasGroup>());
}

// The guide's words over an undimmed screen.
Ref<FacialMessage> ShowWords(int pattern_id) {
  const Ref<FacialMessage> guide = FacialMessage::Create(pattern_id);
  guide->SetBgColorAlpha(0);
  return guide;
}

}  // namespace

// --- Showing ---

Step Battle::Say(int pattern_id) {
  return FacialMessage::CreateAndWait(pattern_id, 0, this);
}

Step Battle::Highlight(int pattern_id, Parts parts, NaviFunc decorate) {
  return Tutorial_NavigationParts(pattern_id, m_UICamera, std::move(parts), std::move(decorate));
}

Step Battle::HighlightNextCards(int pattern_id) {
  // The copies come in the order of the parts, so copies[0] is the one made from m_NextStyleObj.
  return Highlight(pattern_id, {m_NextStyleObj},
                   [this](const Parts& copies) { CreateNavigationNoticeArea(copies[0], 20, 20, 20, 0); });
}

// The arrow stands a little before the place that it is given.
void Battle::PointAt(const Node& copy, Side side) {
  constexpr float OVERLAP = 30;
  // Half the size less the overlap: a copy 200 wide gives a reach of 70, so the arrow's place is
  // 30 inside the edge.
  const Vec2 reach = Vec2(copy.Width(), copy.Height()) * 0.5f - OVERLAP;
  const Vec2 middle = copy.AnchoredPosition();
  if (side == Side::LEFT) SetNavigationArrow(middle - Vec2(reach.x, 0), {0, 0, -90});
  if (side == Side::RIGHT) SetNavigationArrow(middle + Vec2(reach.x, 0), {0, 180, -90});
  if (side == Side::BELOW) SetNavigationArrow(middle - Vec2(0, reach.y), Vec3(0));
}

// It looks usable, but only the words take taps.
Step Battle::PointAtButton(int pattern_id, Ref<UIOCommonButton> button, bool existMask) {
  const Ref<Node> copy = Lift(*button->GetNode());
  // The copy keeps its looks but does not react, and the original is out of reach, so the button
  // cannot act during the words.
  copy->Get<UIOCommonButton>()->SetEnabled(false);
  CreateNavigation(m_UICamera, copy, true, existMask);
  PointAt(*copy, Side::RIGHT);
  co_await Say(pattern_id);
  ReleaseNavigation();
  PutBack(*button->GetNode());
}

// --- Doing ---

Step Battle::Tutorial_CardNavigation(CardLesson lesson) {
  Parts copies;
  // The frame goes in first, because copies.front() is used for the notice area below.
  if (lesson.framed) copies.push_back(Clone(m_NavigationCardAreaObj));
  for (int position = 0; position < lesson.card_count; ++position) {
    copies.push_back(Lift(*m_SkillCardList[position].m_Obj));
    // One entry is added per position, starting from an empty list, so an index here is also the
    // index in m_SkillCardList. OnGuidedTap relies on that.
    m_GuideCards.emplace_back(
        *copies.back(), [this, position, lesson] { OnGuidedTap(position, lesson.changeCard); }, [] {});
  }
  CreateNavigation(m_UICamera, copies, true);
  if (lesson.framed) CreateNavigationNoticeArea(copies.front());

  const Ref<FacialMessage> guide = lesson.pattern_id > 0 ? ShowWords(lesson.pattern_id) : nullptr;
  if (guide) {
    co_await guide->WaitPushLast(this);
    // The last words stay on the screen, but from now on they let taps through to the cards.
    guide->SetActiveRaycast(false);
  }
  m_StartTurn = true;
  // A deck that cannot bring what the lesson asks for must not keep the player here for ever.
  const auto fits = [&](const OrderSkillCard& card) { return card.m_Command.m_CommandType == lesson.style; };
  const bool wantsBonus = std::ranges::count_if(m_SkillCardList, fits) >= StyleOrder::SLOTS;
  const auto hasBonus = [&] {
    return std::ranges::count(OrderedCommands(), lesson.style, &CommandSkillSet::m_CommandType) >=
           StyleOrder::SLOTS;
  };
  co_await AppExitDialogWaitWhileStep([&] { return !IsOrderFull(); });
  // A full order without the bonus brings the reminder, then waits until a card is taken out and
  // the order is full again. A lesson that asks for a style therefore has to allow changeCard, or
  // the first of these waits could not end.
  while (wantsBonus && !hasBonus()) {
    co_await Say(lesson.reminder);
    co_await AppExitDialogWaitWhileStep([&] { return IsOrderFull(); });
    co_await AppExitDialogWaitWhileStep([&] { return !IsOrderFull(); });
  }
  m_StartTurn = false;
  if (guide) {
    co_await Seconds(0.2f);
    guide->Release();
  }
  ReleaseNavigation();
  // Emptied for the next lesson, which counts its positions from 0 again.
  m_GuideCards.clear();
  for (int position = 0; position < lesson.card_count; ++position) PutBack(*m_SkillCardList[position].m_Obj);
}

// Taking one card out changes the numbers of the others too.
void Battle::OnGuidedTap(int position, bool changeCard) {
  // Unless changes are allowed, a chosen card stays chosen and a second tap does nothing.
  if (m_SkillCardList[position].m_Select && !changeCard) return;
  OnTapCard(position);
  for (std::size_t index = 0; index < m_GuideCards.size(); ++index)
    m_GuideCards[index].Select(m_SkillCardList[index].m_Select, m_SkillCardList[index].m_OrderIndex);
}

Step Battle::Tutorial_StartNavigation(bool existMask, int pattern_id) {
  const Ref<FacialMessage> guide = pattern_id > 0 ? ShowWords(pattern_id) : nullptr;
  m_CommandOrderStartButton->SetActive(true);
  const Ref<Node> copy = Lift(*m_CommandOrderStartButton->GetNode());
  CreateNavigation(m_UICamera, copy, true, existMask);
  PointAt(*copy, Side::LEFT);

  bool isPressed = false;
  const Ref<UIOCommonButton> button = copy->Get<UIOCommonButton>();
  // The press only ends the wait. The order itself is played later, through the START that
  // Tutorial_Navigation sets. The flag may be captured by reference because it lives in this step,
  // which waits for it.
  button->SetOnClick([&isPressed] { isPressed = true; });
  co_await AppExitDialogWaitWhileStep([&isPressed] { return !isPressed; });
  // Ends further presses during the short pause before the copy is removed.
  button->SetEnabled(false);
  co_await Seconds(0.2f);
  ReleaseNavigation();
  PutBack(*m_CommandOrderStartButton->GetNode());
  if (guide) guide->Release();
}

}  // namespace game
