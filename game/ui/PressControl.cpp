/*
 * Turns pointer events into a press, kept in the public press fields, and tells the subclass of it
 * through ShowPressed, Begin, Click and Hold. DOWN starts the press, OnUpdate counts its time
 * while the finger is over the button, and a click or a drag that goes too far ends it. Events go
 * on to the parent trigger, and drags to the scroll area, whether or not a press is under way.
 */
#include "game/ui/PressControl.h"

#include "engine/base/Clock.h"
#include "engine/ui/Image.h"

namespace game {
namespace {

constexpr float LONGEST_FRAME = 0.2f;  // that counts: a tap during one that takes a second is no hold

}  // namespace

void PressControl::Prepare() {
  const Ref<Node> node = GetNode();
  // Without a node the flag stays unset, so a later call tries again. It is set before Bind, which
  // may thus call methods that begin with Prepare.
  if (!node || std::exchange(m_IsPrepared, true)) return;
  m_ScrollRect = node->GetAbove<ScrollArea>();
  // Shared widgets come with a plain button, whose place this one takes.
  Destroy(Get<Button>());
  // The children show something; the root only catches touches.
  if (const Ref<Image> image = Get<Image>()) {
    image->SetPicture(nullptr);
    image->SetColor({1, 1, 1, 0});
  }
  Bind();
}

// Prepare must come first: run later, it would replace this area with the nearest one above.
void PressControl::SetScrollRect(ScrollArea* scrollRect) {
  Prepare();
  m_ScrollRect = scrollRect;
}

void PressControl::EndPress() {
  ShowPressed(false);
  m_IsPress = m_IsEnter = false;
  m_PressSec = 0;
}

void PressControl::OnDeactivated() {
  if (m_IsPress) EndPress();
}

void PressControl::OnUpdate() {
  if (!m_IsPress || !m_IsEnter || !OnHold || !(m_HoldSec > 0)) return;
  m_PressSec += std::min(clock::FrameSeconds(), LONGEST_FRAME);
  Hold();
}

void PressControl::Hold() {
  // If a hold uses up the press, m_IsProced lets OnHold run once. Otherwise it stays false, and
  // OnHold runs in every frame from m_HoldSec on.
  if (m_PressSec < m_HoldSec || (m_IsTapOrHold && m_IsProced)) return;
  m_IsProced = m_IsTapOrHold;
  Run(OnHold);
}

bool PressControl::Takes(PointerKind kind) const {
  return kind != PointerKind::SCROLL && kind != PointerKind::POSSIBLE_DRAG;
}

void PressControl::OnPointer(PointerKind kind, PointerEvent& event) {
  PointerKind forwarded = kind;
  switch (kind) {
    case PointerKind::DOWN:
      if (!m_IsActive || !event.mayClick) break;
      ShowPressed(true);
      m_IsPress = m_IsEnter = true;
      m_IsProced = false;
      m_PressSec = 0;
      Begin();
      break;
    // Over a usable button the press is left standing for the CLICK, which ends it after Click has
    // run.
    case PointerKind::UP:
      if (!IsUsable() || !m_IsEnter) EndPress();
      break;
    case PointerKind::CLICK:
      Click();
      EndPress();
      forwarded = PointerKind::UP;
      break;
    case PointerKind::ENTER:
      if (m_IsPress) ShowPressed(true);
      // Time held before sliding off does not count: after 0.9 seconds, a return needs the full
      // m_HoldSec again.
      m_PressSec = 0;
      m_IsEnter = true;
      break;
    case PointerKind::EXIT:
      ShowPressed(false);
      m_IsEnter = false;
      m_PressSec = 0;
      // Not slid off but lifted, or lost: nothing can come back.
      if (!event.pressed) m_IsPress = false;
      break;
    case PointerKind::DRAG:
      Drag(event);
      break;
    default:
      break;
  }
  if (m_ParentEventTrigger) m_ParentEventTrigger->Fire(forwarded, event);
  if (!m_ScrollRect) return;
  if (kind == PointerKind::BEGIN_DRAG) m_ScrollRect->BeginDrag(event);
  if (kind == PointerKind::DRAG) m_ScrollRect->Drag(event);
  if (kind == PointerKind::END_DRAG) m_ScrollRect->EndDrag(event);
}

void PressControl::Drag(PointerEvent& event) {
  if (!m_IsActive || !m_IsPress || !m_IsDragDistance) return;
  if (event.Travel() <= m_DragDistance) return;
  ShowPressed(false);
  m_IsPress = m_IsEnter = false;
}

}  // namespace game
