/*
 * Passes a screen's calls on to its list component, and does nothing or returns a neutral value
 * while none is held. Show asks NeedsNodes first, which finds the component and decides whether
 * Initialize makes nodes or resize reuses them. Later calls work on that same reference until
 * Release drops it. Positions are read and set on the list's ScrollArea and its bar directly.
 */
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

// A short list has one node an item, which will not do for more of them.
bool UIOScrollViewWrapper::NeedsNodes(Node* list, int items) {
  if (!mUIOScrollView && list) mUIOScrollView = list->Need<UIOScrollView>("Scroll");
  // There is no scrollView before the first Initialize, which counts as no nodes and so leads to
  // making them.
  const auto view = mUIOScrollView ? mUIOScrollView->scrollView : nullptr;
  const int nodes = view ? static_cast<int>(view->node.size()) : 0;
  // Fewer nodes than items means that they already fill the view and move along, so any count will
  // do: 8 nodes made for 50 items also serve 80. But 3 nodes made for 3 items cannot show 5, and
  // are made anew.
  if (nodes > 0 && (items <= m_MadeFor || nodes < m_MadeFor)) return false;
  m_MadeFor = items;
  return true;
}

// Does not look for the component itself. NodeCnt comes before nodeID here but after it in the
// component; both are int, so the compiler would not notice a mix-up.
bool UIOScrollViewWrapper::Initialize(Node* list, int maxNode, OnNodeUpdate onNodeUpdate,
                                      OnInitialize onInitialize, OnNodeInitialize onNodeInitialize,
                                      int NodeCnt, int nodeID) {
  return mUIOScrollView &&
         mUIOScrollView->Initialize(list, maxNode, std::move(onNodeUpdate), std::move(onInitialize),
                                    std::move(onNodeInitialize), nodeID, NodeCnt);
}

void UIOScrollViewWrapper::resize(int maxNode, OnNodeUpdate onNodeUpdate, int NodeCnt, int nodeID) {
  if (mUIOScrollView) mUIOScrollView->resize(maxNode, std::move(onNodeUpdate), nodeID, NodeCnt);
}
void UIOScrollViewWrapper::Repaint() {
  if (mUIOScrollView) mUIOScrollView->Repaint();
}
void UIOScrollViewWrapper::SetPosition(int nodeID) {
  if (mUIOScrollView) mUIOScrollView->SetPosition(nodeID);
}
void UIOScrollViewWrapper::onValueChanged(Vec2 position) {
  if (mUIOScrollView) mUIOScrollView->onValueChanged(position);
}
void UIOScrollViewWrapper::DestroyNode() {
  if (mUIOScrollView) mUIOScrollView->DestroyNode();
}
void UIOScrollViewWrapper::Release() {
  // The reference goes only if the component reports success; until then calls still reach it.
  if (mUIOScrollView && mUIOScrollView->Release()) mUIOScrollView = nullptr;
}
bool UIOScrollViewWrapper::UpdateCheck() {
  return mUIOScrollView && mUIOScrollView->UpdateCheck();
}
void UIOScrollViewWrapper::AddDragUp(OnNodeDrag onNodeDragUp) {
  if (mUIOScrollView) mUIOScrollView->AddDragUp(std::move(onNodeDragUp));
}
void UIOScrollViewWrapper::AddDragDown(OnNodeDrag onNodeDragDown) {
  if (mUIOScrollView) mUIOScrollView->AddDragDown(std::move(onNodeDragDown));
}

Ref<ScrollArea> UIOScrollViewWrapper::GetScrollRect() const {
  return mUIOScrollView ? mUIOScrollView->GetScrollRect() : nullptr;
}

Ref<Node> UIOScrollViewWrapper::GetScrollbarObjRtf() const {
  const Ref<ScrollBar> bar =
      mUIOScrollView && mUIOScrollView->scrollView ? mUIOScrollView->scrollView->scrollbar : nullptr;
  return bar ? bar->GetNode() : nullptr;
}

UIOScrollViewWrapper& UIOScrollViewWrapper::SetNormalizedPosition(float position, bool isVertical) {
  if (const Ref<ScrollArea> area = GetScrollRect())
    isVertical ? area->SetVerticalPosition(position) : area->SetHorizontalPosition(position);
  return *this;
}

float UIOScrollViewWrapper::NormalizedPosition(bool isVertical) const {
  const Ref<ScrollArea> area = GetScrollRect();
  // 1 is the start of a vertical list, since onValueChanged turns it into a distance of 0.
  if (!area) return 1;
  return isVertical ? area->VerticalPosition() : area->HorizontalPosition();
}

// A distance and not a share, because a share moves when the length changes: in a view of 400,
// position 0.5 is 300 into a content of 1000 but 600 into one of 1600.
float UIOScrollViewWrapper::Place() const {
  const Ref<ScrollArea> area = GetScrollRect();
  return area ? area->Content()->AnchoredPosition().y : 0;
}

void UIOScrollViewWrapper::GoOnAt(float place) {
  const Ref<ScrollArea> area = GetScrollRect();
  if (!area) return;
  area->Content()->SetAnchoredY(place);
  area->SetVerticalPosition(area->VerticalPosition());  // much of the list may have gone
  Repaint();
}

float UIOScrollViewWrapper::GetValue() const {
  const Ref<ScrollArea> area = GetScrollRect();
  const Ref<ScrollBar> bar = area ? area->VerticalBar() : nullptr;
  return bar ? bar->Value() : 1;
}

void UIOScrollViewWrapper::SetValue(float value) {
  const Ref<ScrollArea> area = GetScrollRect();
  if (const Ref<ScrollBar> bar = area ? area->VerticalBar() : nullptr) bar->SetValue(value);
}

}  // namespace game
