/*
 * Moves a side panel and its tab between a closed and an open place along animation curves.
 * SlideMove keeps the places and does the movement; the two bars add state, sound and the arrow.
 * In SlideBar a tap only sets flags, and the screen must run PlayWindow when PlayFlag says so,
 * while SlideBar2 starts a routine on its owner. The places are worked out from the screen, so
 * SetSide or SetSlidePos has to come before any movement.
 */
#include "game/ui/SlideBar.h"

#include "engine/host/Screen.h"
#include "game/frame/ScreenParts.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

constexpr float ARROW_CLOSED = 180, ARROW_OPEN = 0;

}  // namespace

// --- SlideMove

SlideMove::SlideMove(Node* slide) : m_IsSafeMode(Util::SafeArea().Size() != screen::Size()) {
  if (!slide) return;
  m_Tab = slide->Need("TabSlide/Tab");
  m_TabButton = slide->Need<Button>("TabSlide/Tab");
  m_Panel = slide->Need("slide_001_normal");
  m_SafeCurve = slide->Need<Animator>("SlideAnim");
  m_TabCurve = slide->Need<Animator>("TabAnim");
  // The way that tab and panel go together. At 0 the tab would open where it is closed.
  if (const Ref<Node> travel = slide->Need("slide_001_normal/MoveWi")) m_Travel = travel->Width();
  // A pull does what a tap does. Heard by the node above, it takes the press away from the button.
  slide->Need("TabSlide")
      ->GetOrAdd<EventTrigger>()
      ->Add(PointerKind::BEGIN_DRAG, [tab = m_TabButton](PointerEvent&) {
        if (tab) tab->Click();
      });
}

void SlideMove::Place(const Camera& camera) {
  const Rect safe = Util::SafeArea();
  // Panel and tab have different parents, so each x on the screen is converted for its own.
  const auto localX = [&camera](const Ref<Node>& part, float x) {
    return Util::GetRectTransFormToLocalPos(*part->Parent(), {x, 0}, camera).x;
  };
  // The panel hides beyond the edge of the whole screen, but the tab has to stay inside the safe
  // area to be reached.
  Place(localX(m_Panel, screen::Size().x), localX(m_Tab, safe.Max().x));
}

void SlideMove::Place(float panelX, float tabRight) {
  m_ClosedPanel = panelX;
  // Positions are of left ends. With tabRight 600 and a tab 40 wide the closed tab is at 560; a
  // travel of 300 opens it at 260, with the panel at 300.
  m_ClosedTab = tabRight - m_Tab->Width();
  PutClosed();
}

void SlideMove::PutTab(float x) {
  m_Tab->SetLocalX(x);
  m_Panel->SetLocalX(x + m_Tab->Width());
}

void SlideMove::PutOpen() {
  PutTab(m_ClosedTab - m_Travel);
}

void SlideMove::PutClosed() {
  m_Tab->SetLocalX(m_ClosedTab);
  m_Panel->SetLocalX(m_ClosedPanel);
}

// The animation moves its own node from 0 to 1.
float SlideMove::ProgressOf(const Animator* curve) {
  // A missing or ended curve counts as finished, so the loops in Slide come to an end.
  return !curve || curve->HasEnded() ? 1 : curve->GetNode()->LocalPosition().x;
}

Step SlideMove::Slide(bool opens, Progress progress) {
  const auto begin = [](const Ref<Animator>& curve) {
    if (curve) curve->Play("In", 0);
  };
  // The panel alone, between its place beyond the edge and its tab.
  const auto bringPanel = [this](float part, bool comes) {
    // With the closed tab at 560, 40 wide, and the closed panel at 640, the goal is 600; halfway
    // the panel is at 620.
    const float beside = m_ClosedTab + m_Tab->Width();
    m_Panel->SetLocalX(m_ClosedPanel + (beside - m_ClosedPanel) * (comes ? part : 1 - part));
  };
  float part = 0;
  if (opens && m_IsSafeMode) {
    begin(m_SafeCurve);
    for (part = 0; part < 1;) {
      co_await NextFrame();
      bringPanel(part = ProgressOf(m_SafeCurve), true);
    }
  }
  begin(m_TabCurve);
  for (part = 0; part < 1;) {
    co_await NextFrame();
    part = ProgressOf(m_TabCurve);
    // Closing runs the same curve backwards, so open goes from 1 to 0.
    const float open = opens ? part : 1 - part;
    progress(open);
    PutTab(m_ClosedTab - m_Travel * open);
  }
  // The reverse of opening: the tab is back in its place before the panel leaves it for the edge.
  // Without notches the tab already ends at the edge, and the panel needs no way of its own.
  if (!opens && m_IsSafeMode) {
    begin(m_SafeCurve);
    for (part = 0; part < 1;) {
      co_await NextFrame();
      bringPanel(part = ProgressOf(m_SafeCurve), false);
    }
  }
}

// --- SlideBar

SlideBar::SlideBar(Node* part, Blur* blur, Node* wall)
    : SlideMove(part ? part->Need("SlideObj/Slide3") : nullptr), Wallobject(wall), BackBlur(blur) {
  if (!part) return;
  SlideObj = part->Need("SlideObj");
  Arrow = part->Need("SlideObj/Slide3/TabSlide/Tab/Arrow");
  for (int i = 1; i <= 4; ++i) {
    // Looked for with Find, as a panel may have fewer than four buttons.
    const std::string path = Format("SlideObj/Slide3/slide_001_normal/slideButton{0}", i);
    if (const Ref<CanvasGroup> group = part->Find<CanvasGroup>(path)) slideButton1CVG.push_back(group);
  }
}

void SlideBar::InitButton() {
  if (m_TabButton)
    m_TabButton->SetOnClick([bar = Ref<SlideBar>(this)] {
      if (bar) bar->OnTab();
    });
}

void SlideBar::SetSide(const Camera& camera) {
  const auto local = [&](Vec2 point) {
    return Util::GetRectTransFormToLocalPos(*SlideObj->Parent(), point, camera);
  };
  const Rect safe = Util::SafeArea();
  // The two opposite corners of the safe area, in the units of SlideObj's parent; their difference
  // is its size there.
  const Vec2 high = local(safe.Max()), low = local(safe.Max() - safe.Size());
  SetRect(high.x - low.x, high.y - low.y);
  SetSlidePos(local(screen::Size()).x, high.x, (low.x + high.x) / 2);
}

void SlideBar::SetRect(float width, float height) {
  SlideObj->SetWidth(width);
  SlideObj->SetHeight(height);
}

void SlideBar::SetSlidePos(float x, float tabX, float offsetX) {
  SlideObj->SetLocalX(offsetX);
  // SlideObj has moved to offsetX, so what lies in it is measured from there: with 640, 600 and
  // -10 the panel goes to 650 and the tab's right end to 610.
  Place(x - offsetX, tabX - offsetX);
  ArrowChange(ARROW_CLOSED);
}

void SlideBar::ArrowChange(float angle) {
  if (!Arrow) return;
  const Vec3 angles = Arrow->LocalAngles();
  Arrow->SetLocalAngles({angles.x, angle, angles.z});
}

void SlideBar::OnTab() {
  // Taps during a movement are dropped, so SlideMode does not turn round under a running
  // PlayWindow.
  if (!isActive || Play) return;
  if (SlideMode) {
    PlaySe(Se::CANCEL);
  } else if (Wallobject) {
    Wallobject->SetActive(true);
  }
  SlideMode = !SlideMode;
  Play = true;
  // Lifted for the movement; PlayWindow sets it again once the panel is open.
  screenBlock = false;
}

void SlideBar::SetSlideMode() {
  if (!isActive || Play) return;
  SlideMode = false;
  Play = true;
  screenBlock = false;
}

bool SlideBar::TakeBackKey() {
  if (!SlideMode || !Util::IsPressEscape()) return false;
  PlaySe(Se::CANCEL);
  SetSlideMode();
  return true;
}

Step SlideBar::PlayWindow(bool mute) {
  // Read once, so that sound, blur, movement and arrow of this run agree on the direction.
  const bool opens = SlideMode;
  if (opens && !mute) PlaySe(Se::CATEGORY_OK);
  // The blur goes before the panel closes and comes only after it has opened, so it is off while
  // things move.
  if (!opens && BackBlur) BackBlur->SetEnabled(false);
  co_await Slide(opens, [this](float open) {
    for (const Ref<CanvasGroup>& group : slideButton1CVG) {
      if (group) group->SetAlpha(open);
    }
  });
  ArrowChange(opens ? ARROW_OPEN : ARROW_CLOSED);
  if (opens && BackBlur) BackBlur->SetEnabled(true);
  // Cleared last: until then PlayFlag stays true and the tab does not answer.
  Play = false;
  screenBlock = opens;
}

// --- SlideBar2

SlideBar2::SlideBar2(Component* owner, Node* part)
    : SlideMove(part ? part->Need("SlideObj/Slide3") : nullptr), m_Owner(owner) {
  if (!part) return;
  m_ArrowImgCtrl = part->Need<ImageControl>("SlideObj/Slide3/TabSlide/Tab/Arrow");
  if (m_TabButton)
    m_TabButton->SetOnClick([bar = Ref<SlideBar2>(this)] {
      if (bar) bar->OnTab();
    });
}

void SlideBar2::SetSlidePos(const Camera& camera) {
  Place(camera);
  Close();
}

void SlideBar2::Open() {
  PutOpen();
  m_IsOpen = true;
  m_AnimPlay = false;
  if (m_ArrowImgCtrl) m_ArrowImgCtrl->Change(1);
}

void SlideBar2::Close() {
  PutClosed();
  m_IsOpen = m_AnimPlay = false;
  if (m_ArrowImgCtrl) m_ArrowImgCtrl->Change(0);
}

void SlideBar2::OnTab() {
  if (m_AnimPlay || !m_Owner) return;
  m_AnimPlay = true;
  // Changed at the tap, so IsOpen tells where the bar is going, while the arrow changes only on
  // arrival.
  m_IsOpen = !m_IsOpen;
  PlaySe(Se::SLIDE);
  m_Owner->StartRoutine(Move(m_IsOpen));
}

Step SlideBar2::Move(bool opens) {
  co_await Slide(opens, {});
  m_AnimPlay = false;
  if (m_ArrowImgCtrl) m_ArrowImgCtrl->Change(opens);
}

}  // namespace game
