/*
 * Builds the overlay that guides the player: a node with its own camera, a mask, an arrow, framed
 * notice areas and a holder for the parts to be shown above the rest. The methods share
 * m_NavigationObj, which is created on first need and given up by ReleaseNavigation. The guided
 * steps put copies of screen parts into the holder, hide the originals by their alpha, wait for
 * the player and then undo both. CreateNavigation starts a new overlay, so arrows and areas have
 * to be added after it.
 */
#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/SubScene.h"
#include "game/ui/FacialMessage.h"
#include "game/ui/SafeAreaProc.h"
#include "game/util/ClassExtensions.h"
#include "game/util/Objects.h"

namespace game {
namespace {

// A part may stand so near the edge of the screen that its margins do not fit.
void KeepOnScreen(Node& frame) {
  constexpr float LINE = 24;  // which is drawn around the frame
  // The frame's own area is moved by its local position to compare it with the parent's. With a
  // parent from -540 to 540 the frame may reach from -516 to 516. One from -530 to -430 is cut to
  // -516 to -430: its centre moves by 7 and its width shrinks by 14. This needs a pivot in the
  // middle, which CreateNavigationNoticeArea_ sets when it is given a rect.
  const Rect screen = frame.Parent()->Area(), own = frame.Area();
  const Rect wanted{own.x + frame.LocalPosition().x, own.y + frame.LocalPosition().y, own.width, own.height};
  const Rect fits =
      wanted.CutBy({screen.x + LINE, screen.y + LINE, screen.width - 2 * LINE, screen.height - 2 * LINE});
  // A frame wholly outside the screen has nothing left after the cut and stays as it is.
  if (fits.width <= 0 || fits.height <= 0) return;
  frame.SetAnchoredPosition(frame.AnchoredPosition() + fits.Center() - wanted.Center());
  frame.SetSizeDelta(frame.SizeDelta() + fits.Size() - wanted.Size());
}

}  // namespace

// --- The overlay. There is one at a time ---

void SubScene::CreateNavigation_(bool safeArea) {
  if (!m_NavigationObj) m_NavigationObj = Util::InstantiateGameObject("Prefab/Navigation/Navigation");
  const Ref<Node> areas = m_NavigationObj->Need("Canvas/NoticeArea");
  if (safeArea && !areas->Get<SafeAreaProc>()) areas->Add<SafeAreaProc>()->panel = areas;
}

void SubScene::SetNavigationCamera_() {
  // The flag makes this happen once, so further areas on the same overlay do not change the
  // camera's depth again.
  if (std::exchange(m_NavigationCameraSet, true)) return;
  m_NavigationObj->Need<Camera>("Camera")->SetDepth(Util::LargestCameraDepth());
}

void SubScene::SetNavigationCamera_(Vec3 cameraPos, Vec3 cameraAng) {
  SetNavigationCamera_();
  const Ref<Node> camera = m_NavigationObj->Need("Camera");
  camera->SetPosition(cameraPos);
  camera->SetAngles(cameraAng);
}

// Moves the given parts themselves under the overlay, not copies of them. A caller whose original
// must stay where it is passes a copy, as GuidedTap does.
void SubScene::SetCopyPositions_(const Parts& activeObjs, bool worldPositionStays) {
  const Ref<Node> holder = m_NavigationObj->Need("Canvas/Copy");
  holder->SetAnchorMin(Vec2(0.5f));
  holder->SetAnchorMax(Vec2(0.5f));
  for (const Ref<Node>& part : activeObjs)
    part->SetParent(holder, worldPositionStays ? Keep::PLACE : Keep::LOCAL);
}

void SubScene::CreateNavigation(Camera* canvasCamera, const Parts& activeObjs, bool worldPositionStays,
                                bool existMask) {
  ReleaseNavigation();
  CreateNavigation_();
  if (canvasCamera) {
    // The overlay's camera takes the place and angles of the canvas camera, so parts that keep
    // their world position are seen where they were before.
    const Ref<Node> seen = canvasCamera->GetNode();
    SetNavigationCamera_(seen->Position(), seen->Angles());
  } else {
    SetNavigationCamera_({0, 0, -10}, {0, 0, 0});
  }
  SetCopyPositions_(activeObjs, worldPositionStays);
  SetNavigationMask(existMask);
}

void SubScene::CreateNavigation(Camera* canvasCamera, Node* activeObj, bool worldPositionStays,
                                bool existMask) {
  CreateNavigation(canvasCamera, Parts{activeObj}, worldPositionStays, existMask);
}

void SubScene::CreateNavigation(const Parts& activeObjs, bool worldPositionStays, bool existMask) {
  CreateNavigation(static_cast<Camera*>(nullptr), activeObjs, worldPositionStays, existMask);
}

void SubScene::CreateNavigation(Node* activeObj, bool worldPositionStays, bool existMask) {
  CreateNavigation(Parts{activeObj}, worldPositionStays, existMask);
}

// --- What it shows ---

void SubScene::SetNavigationMask(bool existMask) {
  // Does nothing without an overlay, while SetNavigationArrow creates one when it is needed.
  if (m_NavigationObj) m_NavigationObj->Need("Canvas/Mask")->SetActive(existMask);
}

void SubScene::SetNavigationArrow(Vec2 pos, Vec3 ang) {
  CreateNavigation_();
  const Ref<Node> arrow = m_NavigationObj->Need("Canvas/Arrow");
  arrow->SetActive(true);
  arrow->SetAnchoredPosition(pos);
  arrow->SetLocalAngles(ang);
}

// Adds a frame and, when a rect is given, lays it exactly over that rect. Anchors and pivot are
// copied first because size and position are measured by them. The pivot then goes to the middle
// without moving the frame, so that later changes of size spread evenly to both sides. Without a
// rect the frame keeps the template's settings.
Ref<Node> SubScene::CreateNavigationNoticeArea_(Node* rect) {
  const Ref<Node> frame = Instantiate(LoadTemplate("Prefab/Navigation/NavigationArea"),
                                      m_NavigationObj->Need("Canvas/NoticeArea"));
  m_NavigationAreaObj.push_back(frame);
  if (!rect) return frame;
  frame->SetAnchorMin(rect->AnchorMin());
  frame->SetAnchorMax(rect->AnchorMax());
  frame->SetPivot(rect->Pivot());
  frame->SetWidth(rect->Width());
  frame->SetHeight(rect->Height());
  frame->SetPosition(rect->Position());
  ClassExtensions::SetPivotWithKeepingPosition(*frame, 0.5f, 0.5f);
  return frame;
}

void SubScene::CreateNavigationNoticeArea(Node* rect, float addWidth, float addHeight) {
  CreateNavigationNoticeArea(rect, addWidth / 2, addHeight / 2, addWidth / 2, addHeight / 2);
}

void SubScene::CreateNavigationNoticeArea(Node* rect, float leftMgn, float topMgn, float rightMgn,
                                          float bottumMgn) {
  CreateNavigation_();
  SetNavigationCamera_();
  const Ref<Node> frame = CreateNavigationNoticeArea_(rect);
  // Growing about the middle adds half the total to each side, and the shift corrects that for
  // uneven margins. With 10 on the left and 30 on the right the width grows by 40 and the middle
  // moves right by 10: the left edge goes out by 10, the right edge by 30.
  frame->SetAnchoredPosition(frame->AnchoredPosition() + Vec2(rightMgn - leftMgn, topMgn - bottumMgn) * 0.5f);
  frame->SetSizeDelta(frame->SizeDelta() + Vec2(leftMgn + rightMgn, topMgn + bottumMgn));
  KeepOnScreen(*frame);
}

void SubScene::CreateNavigationNoticeAreaAt(float x, float y, float width, float height, bool safeArea) {
  CreateNavigation_(safeArea);
  SetNavigationCamera_();
  const Ref<Node> frame = CreateNavigationNoticeArea_(nullptr);
  frame->SetAnchoredPosition({x, y});
  frame->SetSizeDelta({width, height});
}

// --- The guide leads the finger ---

Ref<Node> SubScene::CopyInPlace(Node* part) {
  // The place is noted before cloning and set again after the copy has left the layout, so that a
  // layout group does not push it elsewhere.
  const Vec3 place = part->Position();
  const Ref<Node> copy = Clone(part);
  copy->GetOrAdd<LayoutElement>()->SetIgnoresLayout(true);
  copy->SetPosition(place);
  return copy;
}

// The overlay must exist before its layer can be read. The arrow comes last because the copy's
// anchored position is measured from the holder only after the copy has moved there.
void SubScene::ShowGuidedCopy(Camera* camera, Node* copy, const GuideArrow& arrow) {
  CreateNavigation(camera, copy, true, true);
  Util::SetLayer(*copy, m_NavigationObj->Layer());  // it may come from a dialog
  // Without this, a drag on the copy could still scroll the list that the original belongs to.
  copy->GetBelow<UIOCommonButton>()->SetScrollRect(nullptr);
  SetNavigationArrow(copy->AnchoredPosition() + arrow.offset, arrow.angles);
}

Step SubScene::WaitGuidedCopy(Ref<Node> copy, GuideArrow arrow) {
  // The click handler and the waiting step both hold the flag, so it lives as long as either of
  // them.
  const auto isTapped = std::make_shared<bool>(false);
  const Ref<UIOCommonButton> button = copy->GetBelow<UIOCommonButton>();
  button->SetOnClick([isTapped] { *isTapped = true; });
  co_await AppExitDialogWaitWhileStep([isTapped] { return !*isTapped; });
  if (arrow.effect) PlaySe(arrow.effect);
  // A second tap during the pause has no effect.
  button->SetEnabled(false);
  if (arrow.pause > 0) co_await Seconds(arrow.pause);
  ReleaseNavigation();
}

// Returns after the tap but does not carry out the button's action; that is left to the caller.
// The copy is made before the original turns transparent, or it would be invisible too. Alpha is
// used because the original then keeps its place in the layout.
Step SubScene::GuidedTap(Ref<Camera> camera, Ref<Node> part, GuideArrow arrow) {
  const Ref<Node> copy = CopyInPlace(part);
  const Ref<CanvasGroup> group = part->GetOrAdd<CanvasGroup>();
  group->SetAlpha(0);
  ShowGuidedCopy(camera, copy, arrow);
  co_await WaitGuidedCopy(copy, arrow);
  // The part may have gone during the wait, so its group is checked first.
  if (group) group->SetAlpha(1);
}

// --- The guide speaks about some parts ---

Step SubScene::Tutorial_NavigationParts(int pattern_id, Ref<Camera> camera, Parts baseObjs,
                                        NaviFunc naviFunc) {
  return Tutorial_NavigationPartsInTurn({pattern_id}, std::move(camera), std::move(baseObjs),
                                        std::move(naviFunc));
}

Step SubScene::Tutorial_NavigationPartsInTurn(std::vector<int> pattern_ids, Ref<Camera> camera,
                                              Parts baseObjs, NaviFunc naviFunc) {
  Parts copies;
  std::vector<Ref<CanvasGroup>> hidden;
  for (const Ref<Node>& part : baseObjs) {
    copies.push_back(CopyInPlace(part));
    // A part that already has a CanvasGroup is copied but not hidden, and its group is left alone.
    // Only groups added here are listed, so destroying them at the end brings those parts back
    // without touching the screen's own settings.
    if (part->Get<CanvasGroup>()) continue;
    hidden.push_back(part->Add<CanvasGroup>());
    hidden.back()->SetAlpha(0);
  }
  CreateNavigation(camera, copies, true, true);
  // The callback gets the copies once they are in the overlay, so it can add arrows or areas
  // measured by their new places.
  naviFunc(copies);

  // The messages follow one another on the same overlay; each is released before the next is
  // created.
  for (const int pattern_id : pattern_ids) {
    const Ref<FacialMessage> guide = FacialMessage::Create(pattern_id);
    guide->SetBgColorAlpha(0);
    co_await guide->WaitPushAll(this);
    guide->Release();
  }
  ReleaseNavigation();
  for (const Ref<CanvasGroup>& group : hidden) Destroy(group);
}

Step SubScene::Tutorial_NavigationParts(int pattern_id, Ref<Camera> camera, Ref<Node> baseObj,
                                        NaviFunc naviFunc) {
  return Tutorial_NavigationParts(pattern_id, std::move(camera), Parts{std::move(baseObj)},
                                  std::move(naviFunc));
}

}  // namespace game
