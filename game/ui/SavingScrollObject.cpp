/*
 * Builds scrolling lists out of bare nodes: a masked view called "Scroll", a "Content" node below
 * it, and a scroll rect on the view that moves the content. SavingScrollObject collects its rows
 * in items_ and hands them, with the padding and spacing, to the SavingScroll component on the
 * content at ObjectCommit, so these are set before that call. ScrollObject puts a layout component
 * on the content instead, and its rows take effect as they are added. The axis is fixed in the
 * constructor and decides which scroll position, bar and padding the shared methods work on.
 */
#include "game/ui/SavingScrollObject.h"

#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "game/util/Objects.h"
#include "game/util/Pictures.h"

namespace game {
namespace {

constexpr Vec2 UPPER_LEFT{0, 1};

// With both anchors on one point the size delta is the node's real size, and the position is an
// offset from the parent's upper left corner. Going down therefore means a negative y.
void HangFromUpperLeft(Node& node, Vec2 size) {
  node.SetAnchorMin(UPPER_LEFT);
  node.SetAnchorMax(UPPER_LEFT);
  node.SetPivot(UPPER_LEFT);
  node.SetAnchoredPosition({0, 0});
  node.SetSizeDelta(size);
}

void Color(Node& part, const engine::Color& color) {
  for (const Ref<Image>& image : part.GetAllBelow<Image>()) image->SetColor(color);
}

// Serves both kinds of list; nodeOf finds the node in an entry. An index outside the list does
// nothing. The node is destroyed before the erase, because afterwards the index stands for the
// next entry.
template <class Rows, class NodeOf>
void Remove(Rows& rows, int index, bool deleteObject, NodeOf nodeOf) {
  if (index < 0 || index >= static_cast<int>(rows.size())) return;
  if (deleteObject) Destroy(nodeOf(rows[static_cast<std::size_t>(index)]));
  rows.erase(rows.begin() + index);
}

Node* NodeOf(const SavingScroll::Item& item) {
  return item.row;
}

}  // namespace

// --- What all lists have in common

ScrollObjectBase::ScrollObjectBase(Node* parent, float width, float height, bool isVertical)
    : isVertical_(isVertical), baseWidth_(width), baseHeight_(height) {
  thisObject_ = Node::CreateWithRect("Scroll", parent);
  HangFromUpperLeft(*thisObject_, {width, height});
  thisObject_->Add<Image>()->SetPicture(Util::LoadDefaultSprite());
  thisObject_->Add<RectMask>();
  content_ = Node::CreateWithRect("Content", thisObject_);
  HangFromUpperLeft(*content_, {width, height});
  // The parent may be null, and then both nodes keep the layer they were created with.
  if (parent) {
    thisObject_->SetLayer(parent->Layer());
    content_->SetLayer(parent->Layer());
  }
  scrollRect_ = thisObject_->Add<SmoothScrollRect>();
  scrollRect_->SetVertical(isVertical);
  scrollRect_->SetHorizontal(!isVertical);
  scrollRect_->SetDeceleration(0.5f);
  scrollRect_->SetContent(content_);
}

ScrollObjectBase& ScrollObjectBase::Position(float x, float y) {
  thisObject_->SetAnchoredPosition({x, y});
  return *this;
}
Vec2 ScrollObjectBase::Position() const {
  return thisObject_->AnchoredPosition();
}

// Also becomes the upper limit for SetFitSize. The content keeps its own size.
ScrollObjectBase& ScrollObjectBase::Size(float width, float height) {
  baseWidth_ = width;
  baseHeight_ = height;
  thisObject_->SetSizeDelta({width, height});
  return *this;
}
Vec2 ScrollObjectBase::Size() const {
  return thisObject_->Area().Size();
}

// Takes the smaller value on each axis: a base of 1100 by 500 with content of 1100 by 300 gives
// 1100 by 300. The base size stays as it was, so a later call can grow the view again, up to 500.
ScrollObjectBase& ScrollObjectBase::SetFitSize() {
  thisObject_->SetSizeDelta(glm::min(Vec2(baseWidth_, baseHeight_), ContentSize()));
  return *this;
}
Vec2 ScrollObjectBase::ContentSize() const {
  return content_->Area().Size();
}

// Only the scrolling axis gets its value at both ends. Padding(50, 10) on a vertical list means
// left 50, right 0, top 10 and bottom 10.
ScrollObjectBase& ScrollObjectBase::Padding(float left, float top) {
  return isVertical_ ? Padding(left, 0, top, top) : Padding(left, left, top, 0);
}
// The spacing shares the structure with the padding, so it is carried over here.
ScrollObjectBase& ScrollObjectBase::Padding(float left, float right, float top, float bottom) {
  padding_ = {left, right, top, bottom, padding_.space};
  return *this;
}
ScrollObjectBase& ScrollObjectBase::Spacing(float space) {
  padding_.space = space;
  return *this;
}

ScrollObjectBase& ScrollObjectBase::MovementType(Movement movement) {
  scrollRect_->SetMovement(movement);
  return *this;
}
ScrollObjectBase& ScrollObjectBase::Elasticity(float seconds) {
  scrollRect_->SetElasticity(seconds);
  return *this;
}
ScrollObjectBase& ScrollObjectBase::DecelerationRate(float rate) {
  scrollRect_->SetDeceleration(rate);
  return *this;
}
ScrollObjectBase& ScrollObjectBase::ScrollSensitivity(float units) {
  scrollRect_->SetWheelSensitivity(units);
  return *this;
}
void ScrollObjectBase::StopMovement() {
  scrollRect_->Stop();
}
void ScrollObjectBase::OnEable() {
  scrollRect_->SetEnabled(true);
}
void ScrollObjectBase::OnDisable() {
  scrollRect_->SetEnabled(false);
}
void ScrollObjectBase::OnResetDrag() {
  scrollRect_->ResetDrag();
}

ScrollObjectBase& ScrollObjectBase::NormalizedPosition(float position) {
  isVertical_ ? scrollRect_->SetVerticalPosition(position) : scrollRect_->SetHorizontalPosition(position);
  return *this;
}
float ScrollObjectBase::NormalizedPosition() const {
  return isVertical_ ? scrollRect_->VerticalPosition() : scrollRect_->HorizontalPosition();
}
Vec2 ScrollObjectBase::ContentPosition() const {
  return content_->AnchoredPosition();
}
void ScrollObjectBase::SetContentPosition(float x, float y) {
  content_->SetAnchoredPosition({x, y});
}

Ref<ScrollBar> ScrollObjectBase::Bar() const {
  return isVertical_ ? scrollRect_->VerticalBar() : scrollRect_->HorizontalBar();
}
// A vertical bar counts from the bottom, so the value is turned round: 0.25 from the start of the
// list becomes 0.75. Without a bar nothing happens.
void ScrollObjectBase::ScrollBarPosition(float value) {
  if (const Ref<ScrollBar> bar = Bar()) bar->SetValue(isVertical_ ? 1 - value : value);
}
void ScrollObjectBase::SetScrollBar(ScrollBar* scrollBar) {
  if (const Ref<Node> holder = scrollBar ? scrollBar->GetNode()->Parent() : nullptr) holder->SetActive(true);
  isVertical_ ? scrollRect_->SetVerticalBar(scrollBar) : scrollRect_->SetHorizontalBar(scrollBar);
}
TemplatePtr ScrollObjectBase::VerticalScrollBarPrefab() {
  return LoadTemplate("Prefab/Scroll/VerticalScrollBar");
}
TemplatePtr ScrollObjectBase::HorizontalScrollBarPrefab() {
  return LoadTemplate("Prefab/Scroll/HorizontalScrollBar");
}

// The bar may lie outside the view, as the temporary one does, and would not follow it. So what
// holds the bar is switched along with it.
void ScrollObjectBase::SetActive(bool isActive) {
  thisObject_->SetActive(isActive);
  if (const Ref<ScrollBar> bar = Bar()) bar->GetNode()->Parent()->SetActive(isActive);
}

void ScrollObjectBase::Release() {
  Destroy(thisObject_);
}

// --- SavingScrollObject

SavingScrollObject::SavingScrollObject(Node* parent, float width, float height, bool isVertical)
    : SavingScrollObject(parent, width, height, isVertical, ComponentClass::Of<SavingScroll>()) {}

SavingScrollObject2::SavingScrollObject2(Node* parent, float width, float height, bool isVertical)
    : SavingScrollObject(parent, width, height, isVertical, ComponentClass::Of<SavingScroll2>()) {}

// The kind must be SavingScroll or derived from it, because the cast below is unchecked. The
// defaults leave 15 at both ends of the scrolling axis and 30 between rows; callers may replace
// them before ObjectCommit.
SavingScrollObject::SavingScrollObject(Node* parent, float width, float height, bool isVertical,
                                       const ComponentClass& kind)
    : ScrollObjectBase(parent, width, height, isVertical) {
  savingScroll_ = static_cast<SavingScroll*>(content_->Add(kind).Get());
  isVertical ? Padding(0, 15) : Padding(15, 0);
  Spacing(30);
}

// The row is only noted here and not put below the content. A null row is skipped, so it takes up
// no index.
void SavingScrollObject::AddObject(Node* row, float width, float height, SavingScrollItemFunc func) {
  if (!row) return;
  HangFromUpperLeft(*row, {width, height});
  items_.push_back({row, std::move(func)});
}

void SavingScrollObject::ObjectCommit(int max, bool max_flag) {
  const Direction direction = isVertical_ ? Direction::Vertical : Direction::Horizontal;
  savingScroll_->Init(direction, items_, padding_, max, max_flag);
}

// The normalized position is a share of the scrollable length, so the count has to change first.
// The component updates last, with both values in place.
void SavingScrollObject::Resize(int max, float normalizedPosition) {
  savingScroll_->Resize(max);
  NormalizedPosition(normalizedPosition);
  savingScroll_->SelfUpdate();
}

// Changes items_ alone; nothing is called on the SavingScroll component.
void SavingScrollObject::RemoveAt(int index, bool deleteObject) {
  Remove(items_, index, deleteObject, NodeOf);
}
// Works from the end, so that no erase has to shift the rows behind it.
void SavingScrollObject::RemoveAll(bool deleteObject) {
  while (!items_.empty()) RemoveAt(static_cast<int>(items_.size()) - 1, deleteObject);
}
void SavingScrollObject::ResetScrollObjects(bool isDestory) {
  RemoveAll(isDestory);
  scrollRect_->SetPosition({0, 0});
}

// The temporary bar hangs below the list's parent, not below the list, so it has to be destroyed
// separately.
void SavingScrollObject::Release() {
  Destroy(tempBarObject_);
  ScrollObjectBase::Release();
}

// Reads the list's place and size once, so it belongs after Position and Size; the bar does not
// follow later changes. A second call replaces the first bar.
void SavingScrollObject::SetTempVerticalScrollBar(float width, engine::Color barColor,
                                                  engine::Color areaColor) {
  Destroy(tempBarObject_);
  tempBarObject_ = Instantiate(VerticalScrollBarPrefab(), thisObject_->Parent());
  const Ref<ScrollBar> bar = tempBarObject_ ? tempBarObject_->Need<ScrollBar>("ScrollBar") : nullptr;
  if (!bar) return;
  Util::TakeLayer(*tempBarObject_);
  Node& node = *bar->GetNode();
  HangFromUpperLeft(node, {width, Size().y});
  // The bar lies within the list's right edge: a list at x 20 that is 1100 wide, with a bar of 10,
  // puts it at 1110.
  node.SetAnchoredPosition(Position() + Vec2(Size().x - width, 0));
  if (const Ref<Node> handle = node.Need("Sliding Area/Handle")) Color(*handle, barColor);
  if (const Ref<Node> track = node.Need("ScrollArea")) Color(*track, areaColor);
  SetScrollBar(bar);
}

// --- ScrollObject

ScrollObject::ScrollObject(Node* parent, float width, float height, bool isVertical)
    : ScrollObjectBase(parent, width, height, isVertical) {
  // The pivot moves to the middle of the cross axis, and the position makes up for it. At a width
  // of 400 the pivot sits at x 200, so the content still spans 0 to 400.
  content_->SetPivot(isVertical ? Vec2(0.5f, 1) : Vec2(0, 0.5f));
  content_->SetAnchoredPosition(isVertical ? Vec2(width / 2, 0) : Vec2(0, -height / 2));
  // The layout has to exist before Padding and Spacing below, which look it up on the content. The
  // cast gives both branches one type.
  isVertical ? content_->Add<VerticalLayout>() : Ref<LineLayout>(content_->Add<HorizontalLayout>());
  // The content grows with its rows along the scrolling axis only.
  content_->Add<SizeFitter>()->SetFits(!isVertical, isVertical);
  isVertical ? Padding(0, 0, 15, 0) : Padding(15, 0, 0, 0);
  Spacing(30);
}

// Writes straight to the layout and leaves the padding_ of the base class alone. The layout takes
// its values in another order: left, bottom, right, top.
ScrollObject& ScrollObject::Padding(float left, float right, float top, float bottom) {
  content_->Get<LineLayout>()->SetPadding({left, bottom, right, top});
  return *this;
}
ScrollObject& ScrollObject::Spacing(float space) {
  content_->Get<LineLayout>()->SetSpacing(space);
  return *this;
}

ScrollObject& ScrollObject::Pivot(float x, float y) {
  content_->SetPivot({x, y});
  return *this;
}
ScrollObject& ScrollObject::Anchor(Align x, Align y) {
  content_->Get<LineLayout>()->SetChildAlign(x, y);
  return *this;
}

// The layout decides the row's place, so the size is given as a minimum on a layout element, and
// one the row already has is reused.
void ScrollObject::AddObject(Node* row, float width, float height) {
  if (!row) return;
  row->GetOrAdd<LayoutElement>()->SetMinimumSize({width, height});
  row->SetParent(content_);
  scrollObjects_.push_back(row);
}
// Without deleteObject the row is merely forgotten here; it stays a child of the content.
void ScrollObject::RemoveAt(int index, bool deleteObject) {
  Remove(scrollObjects_, index, deleteObject, [](const Ref<Node>& row) { return row.Get(); });
}
void ScrollObject::RemoveAll(bool deleteObject) {
  while (!scrollObjects_.empty()) RemoveAt(static_cast<int>(scrollObjects_.size()) - 1, deleteObject);
}

void ScrollObject::ResetScrollObjects(bool isDestory) {
  RemoveAll(isDestory);
  scrollRect_->SetPosition({0, 0});
}

}  // namespace game
