// The card of stamps. It opens at its far end, to show what there is to win, and then rolls back to today.
#include "engine/base/Clock.h"
#include "game/frame/ScreenParts.h"
#include "game/mission/login/LoginBonus2.h"
#include "game/util/Fades.h"

namespace game {
namespace {

// How long the far end stays in view before the card rolls back. A tap cuts it short.
constexpr float BEFORE_AUTOSCROLL_WAIT = 0.7f;  // seconds

}  // namespace

void LoginBonus2::BindCard() {
  m_BG.m_Object = Need("UICanvas/LoginBonus_sdcb");
  m_BG.m_FrontObject = Need("GetCanvas/LoginBonus_sdcb");
  m_BG.m_ScrollObj = m_BG.m_Object->Need("window_036/Mask/ScrollV/ScrollV");
  m_BG.m_ScrollRect = m_BG.m_ScrollObj->Need<ScrollArea>("Scroll");
  m_BG.m_SendLButton = m_BG.m_FrontObject->Need<UIOCommonButton>("Btn_sendL/button_064_normal");
  m_BG.m_SendRButton = m_BG.m_FrontObject->Need<UIOCommonButton>("Btn_sendR/button_036_normal");
  m_BG.m_SendLButton->SetOnClick([this] { MoveScroll(-StampCardPlaces::SHOWITEMNUM); });
  // Both arrows move by as many days as the card shows at once, so a press turns a whole page.
  m_BG.m_SendRButton->SetOnClick([this] { MoveScroll(StampCardPlaces::SHOWITEMNUM); });
  BindButton(m_BG.m_Object, "ScreenButton", m_IsTapped, true);
}

Step LoginBonus2::BGInit(LoginData data) {
  Begin(Layout::BG, data, *m_BG.m_Object);
  // Prizes, places, day and stamp state have to be set before the list is shown, because
  // FillCardNode reads them for each slot.
  m_BG.m_Prizes = PrizesOfAllDays(data);
  m_BG.m_Places = {static_cast<int>(m_BG.m_Prizes.size())};
  m_BG.m_Day = data.day;
  m_BG.m_IsStamped = false;
  m_BG.m_FrontObject->SetActive(m_BG.m_Places.Scrolls());
  // When today is out of sight at the far end, the button stays hidden until AutoScroll has
  // brought the card back.
  m_OKButton->GetNode()->SetActive(!m_BG.m_Places.HidesAtItsEnd(data.day));

  // Two bonuses in one queue can both use this card, so the list of the earlier one is let go
  // first.
  m_BG.m_Scroll.Release();
  m_BG.m_Scroll.Show(m_BG.m_ScrollObj, m_BG.m_ItemSetList, m_BG.m_Prizes.size(),
                     [this](const LBonusOne& slot, int index) { FillCardNode(slot, index); });
  // Positions run from 0 at the first day to 1 at the far end.
  SetScrollPos(1);
  SetScrollEnable(false);
  co_await LoadBackGround(data.prize, false);
  // Asks for all prizes, not only those in view, since rolling back brings the others into sight.
  for (const LoginBonusInfo& prize : m_BG.m_Prizes) RequestTexture(prize);
  SetTitleLabel(*m_BG.m_Object, *data.campaign);
}

Step LoginBonus2::BGStep(LoginData data) {
  co_await BGInit(data);
  // A day beyond the end of the card has no place to stamp.
  if (data.day <= m_BG.m_Places.days) {
    // No slot need show today. Any will do: filling them moves the stamp to its day.
    m_BG.m_ItemSetList.back().SetDay(data.day);
    CreateStamp(m_BG.m_ItemSetList.back());
    m_BG.m_Scroll.Repaint();
  }
  co_await AppearStep();
  PlayLoginVoice(data.prize->chara_id1, *data.prize);
  if (m_BG.m_Places.HidesAtItsEnd(data.day)) co_await AutoScroll();
  m_OKButton->GetNode()->SetActive(true);
  co_await LoginStampsAnimation(true);
  // Set only after the animation, so that today's own mark does not show before the stamp has
  // landed. The repaint then brings it out.
  m_BG.m_IsStamped = true;
  m_BG.m_Scroll.Repaint();
  // Dragging is allowed only from here on, as it would pull the card away beneath the stamp.
  SetScrollEnable(m_BG.m_Places.Scrolls());
  co_await CloseStep(data.day, m_BG.m_Prizes);
}

void LoginBonus2::FillCardNode(const LBonusOne& slot, int index) {
  const LoginBonusInfo& prize = m_BG.m_Prizes[index];
  slot.SetBaseRed(prize.day == m_BG.m_Places.days);
  slot.SetDay(prize.day);
  ShowPrize(slot, prize);
  // On day 3, days 1 and 2 are marked, day 3 only once it is stamped, and day 4 not at all.
  slot.SetActiveGetIcon(prize.day < m_BG.m_Day || (prize.day == m_BG.m_Day && m_BG.m_IsStamped));

  if (!m_GetStampList.empty()) {
    const auto& list = *m_BG.m_Scroll.mUIOScrollView->scrollView;
    // The stamp is placed by its distance from whichever slot is being filled, as today's may not
    // be on show. With a width of 100, a spacing of 10 and today being day 5, the slot of day 3
    // gives a shift of 220. Each slot arrives at the same spot, so the order of filling does not
    // matter.
    MoveStamp(0, *slot.m_getIcon,
              (list.nodeWidth + list.spacing) * static_cast<float>(m_BG.m_Day - prize.day));
  }
  // The arrows are set here because filling follows each repaint, and so they keep up with the
  // position.
  const float position = m_BG.m_ScrollRect->HorizontalPosition();
  m_BG.m_SendLButton->GetNode()->SetActive(!m_BG.m_Places.IsAtStart(position));
  m_BG.m_SendRButton->GetNode()->SetActive(!m_BG.m_Places.IsAtEnd(position));
}

// --- Scrolling ---

void LoginBonus2::SetScrollPos(float position) {
  // Stops the card first, or a swing still under way would carry it off from the new position.
  m_BG.m_ScrollRect->Stop();
  m_BG.m_ScrollRect->SetHorizontalPosition(position);
  m_BG.m_Scroll.Repaint();
}

// A card that stands still lets taps through to the screen's button.
void LoginBonus2::SetScrollEnable(bool isEnabled) {
  m_BG.m_ScrollObj->Get<CanvasGroup>()->SetCatchesTouches(isEnabled);
  m_BG.m_FrontObject->Get<CanvasGroup>()->SetCatchesTouches(isEnabled);
}

void LoginBonus2::MoveScroll(int step) {
  SetScrollPos(m_BG.m_Places.Moved(m_BG.m_ScrollRect->HorizontalPosition(), step));
  PlaySe(Se::TAB);
}

Step LoginBonus2::AutoScroll() {
  // Forgets earlier taps, so that only one made from now on hurries the card.
  m_IsTapped = false;
  co_await Util::WaitForSeconds(BEFORE_AUTOSCROLL_WAIT, [this] { return !m_IsTapped; });
  const float start = m_BG.m_ScrollRect->HorizontalPosition(), target = m_BG.m_Places.Of(m_BG.m_Day);
  const float duration = m_BG.m_Places.SecondsFromEnd(m_BG.m_Day);
  // Runs until the time is up or somebody taps. From 1 to 0.2, half the duration puts the card at
  // 0.6. A duration of 0 skips the loop, and with it the division.
  for (float time = clock::FrameSeconds(); time < duration && !m_IsTapped; time += clock::FrameSeconds()) {
    SetScrollPos(std::lerp(start, target, time / duration));
    co_await NextFrame();
  }
  // The loop ends just before the target or wherever a tap broke it off, so the card is put there
  // exactly.
  SetScrollPos(target);
}

// A drag that was broken off may have left it beyond an end.
void LoginBonus2::OnFocus(bool focused) {
  // Only a card that scrolls can be dragged. A position of 1.08 comes back to 1, and one within
  // the ends stays where it is.
  if (focused && m_Layout == Layout::BG && m_BG.m_Places.Scrolls())
    SetScrollPos(std::clamp(m_BG.m_ScrollRect->HorizontalPosition(), 0.0f, 1.0f));
}

}  // namespace game
