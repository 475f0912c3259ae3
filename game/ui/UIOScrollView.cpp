/*
 * Sets up and steers a list that needs only about as many nodes as fit into its view. Initialize
 * finds the parts, takes the spacing from the layout, measures a copy of the prefab, sizes the
 * content for all items and makes the nodes; resize later changes the number of items but makes no
 * nodes. Both end in SetPosition, which moves the area and hands the position to onValueChanged.
 * Measure reduces the modes to one axis, so the other methods can reckon along a single line. The
 * shared state lies in scrollView, which outlives DestroyNode and Release.
 */
#include "game/ui/UIOScrollView.h"

#include "engine/scene/Description.h"
#include "game/ui/ScrollRectAdd.h"
#include "game/util/Objects.h"

namespace game {
namespace {

using ScrollView = UIOScrollView::ScrollView;

template <class Visit>
void ForEachBelow(Node& node, const Visit& visit) {
  visit(node);
  for (const Ref<Node>& child : node.Children()) {
    if (child) ForEachBelow(*child, visit);
  }
}

// A length of 250 with a pitch of 100 gives 3, since a part of an item needs a node too; a
// negative length gives 0.
int CountOf(float length, float pitch) {
  return std::max(CeilToInt(length / pitch), 0);
}

}  // namespace

ENGINE_COMPONENT(UIOScrollView);

void UIOScrollView::Describe(Description& description) {
  description.Field("node", &UIOScrollView::goPrefab);
  description.Field("pages", &UIOScrollView::isSildeMode);
  description.Field("endless", &UIOScrollView::isSildeLoop);
}

// --- Setting up

bool UIOScrollView::Initialize(Node* list, int maxNode, OnNodeUpdate onNodeUpdate, OnInitialize onInitialize,
                               OnNodeInitialize onNodeInitialize, int nodeID, int NodeCnt) {
  // Made even when the call fails below, so the other methods test the parts in it and not just
  // the pointer.
  if (!scrollView) scrollView = std::make_shared<ScrollView>();
  if (!list) return false;
  FindParts(*list);
  ScrollView& view = *scrollView;
  if (!goPrefab || !view.scrollRect || !view.ContentObj) return false;
  // A second call throws the old nodes away and ends the listening, so that Listen below registers
  // again.
  if (!scrollView->node.empty()) DestroyNode();

  const Vec2 size = MeasureNode();
  view.nodeWidth = size.x;
  view.nodeHeight = size.y;
  view.maxNode = maxNode;
  SizeContent();
  const Line line = Measure();
  // Nothing to scroll: the content may not be pulled off its place. Pages keep the movement that
  // ReadLayout gave them.
  if (view.scrollbar && line.view >= line.content && view.mode != ScrollView::HORIZONSLIDE)
    view.scrollRect->SetMovement(ScrollArea::Movement::CLAMPED);
  view.nodeCount = NodeCnt > 0 ? NodeCnt : NodesInView();

  // Told before the first node exists, so the caller can make room for its own data. It is the
  // planned number, which may shrink below.
  onInitialize(view.nodeCount);
  for (int baseID = 0; baseID < view.nodeCount; ++baseID) {
    const Ref<Node> node = Instantiate(goPrefab, view.ContentObj);
    if (!node) break;
    Util::TakeLayer(*node);
    node->SetLocalScale(1);
    node->SetLocalPosition({view.paddingLeft, 0, 0});
    view.node.push_back(node);
    onNodeInitialize(baseID, *node);
  }
  // Counts what was really made, in case the loop broke off.
  view.nodeCount = static_cast<int>(view.node.size());
  Listen();
  // Has to be in place before SetPosition, which causes the first fill.
  view.onNodeUpdate = std::move(onNodeUpdate);
  view.onNodeDragUp = view.onNodeDragDown = {};
  SetPosition(nodeID);
  return true;
}

void UIOScrollView::FindParts(Node& list) {
  ScrollView& view = *scrollView;
  // Parents are visited before their children. Of several matching scroll areas, contents or bars
  // the last one visited stays, but of the "rect" nodes the first one with a trigger.
  ForEachBelow(list, [&](Node& node) {
    const std::string& name = node.Name();
    if (name == "Scroll" || name == "ScrollView") {
      if (const Ref<ScrollArea> area = node.Get<ScrollArea>()) view.scrollRect = area;
    }
    if (name == "rect" && !eventTrigger) eventTrigger = node.Get<EventTrigger>();
    if (name == "Content") view.ContentObj = &node;
    if (const Ref<ScrollBar> bar = node.Get<ScrollBar>()) view.scrollbar = bar;
  });
  if (!view.scrollRect || !view.ContentObj) return;
  // The height at which the content rests; UpdateCheck measures the pull from here.
  view.TouchVal = view.ContentObj->LocalPosition().y;
  ReadLayout(*view.ContentObj);
  BindOverlay();
  const bool isVertical = Measure().axis == 1;
  // A bar that the area already has is left alone.
  if (view.scrollbar && !view.scrollRect->VerticalBar() && !view.scrollRect->HorizontalBar())
    isVertical ? view.scrollRect->SetVerticalBar(view.scrollbar)
               : view.scrollRect->SetHorizontalBar(view.scrollbar);
}

// The layout only tells how the items lie. It then makes way, or it would place the nodes after every move.
void UIOScrollView::ReadLayout(Node& content) {
  ScrollView& view = *scrollView;
  const auto readPadding = [&view](const LayoutGroup& layout) {
    const Vec4& padding = layout.Padding();
    view.paddingLeft = padding.x;
    view.paddingBottom = padding.y;
    view.paddingRight = padding.z;
    view.paddingTop = padding.w;
  };
  // After a first Initialize this layout is gone, and the mode, padding and spacing read then
  // still stand in scrollView.
  if (const Ref<LineLayout> line = content.Get<LineLayout>()) {
    readPadding(*line);
    view.spacing = line->Spacing();
    view.mode = line->IsVertical() ? ScrollView::VERTICAL
                : isSildeMode      ? ScrollView::HORIZONSLIDE
                                   : ScrollView::HORIZONTAL;
    if (!line->IsVertical())
      view.scrollRect->SetMovement(isSildeLoop ? ScrollArea::Movement::FREE : ScrollArea::Movement::ELASTIC);
    Destroy(line);
  }
  // The grid is switched off rather than destroyed, because Release turns it on again.
  if (const Ref<GridLayout> grid = content.Get<GridLayout>()) {
    readPadding(*grid);
    view.mode = ScrollView::GRID_VERTICAL;
    view.glg = grid;
    view.spacing = grid->Spacing().y;
    view.spacing_glg_x = grid->Spacing().x;
    view.cellWidth = grid->CellSize().x;
    view.cellHeight = grid->CellSize().y;
    const float cell = std::max(view.cellWidth + view.spacing_glg_x, 1.0f);
    // The last column needs no gap after it, so one gap is added to the width: a viewport of 320
    // with cells of 100 and gaps of 10 gives 330 / 110 = 3 columns. A column count set in the grid
    // goes first.
    const int fitting = ToInt((view.scrollRect->Viewport()->Width() + view.spacing_glg_x) / cell);
    view.nodeCountW = std::max(grid->Columns() > 0 ? grid->Columns() : fitting, 1);
    grid->SetEnabled(false);
  }
  Destroy(content.Get<SizeFitter>());
  // Stays null when the area is not a ScrollRectAdd; Repaint then does nothing for pages and
  // getUpdate returns false.
  scrollSlideRect = view.mode == ScrollView::HORIZONSLIDE
                        ? Ref<ScrollRectAdd>(dynamic_cast<ScrollRectAdd*>(view.scrollRect.Get()))
                        : nullptr;
}

void UIOScrollView::BindOverlay() {
  if (!eventTrigger) return;
  // Setting up again would otherwise pass each event on twice.
  eventTrigger->Clear();
  const Ref<UIOScrollView> list(this);
  const auto add = [&](PointerKind kind, void (ScrollArea::*act)(PointerEvent&), bool isTouching) {
    eventTrigger->Add(kind, [list, kind, act, isTouching](PointerEvent& event) {
      const Ref<ScrollArea> area = list ? list->GetScrollRect() : nullptr;
      if (!area) return;
      // Drags and ends count only after a DOWN. The first of the three ending events clears
      // m_IsTouching, so an EXIT that follows an UP does not end the drag a second time.
      if (kind == PointerKind::DOWN || list->m_IsTouching) (*area.*act)(event);
      list->m_IsTouching = isTouching && (kind == PointerKind::DOWN || list->m_IsTouching);
    });
  };
  add(PointerKind::DOWN, &ScrollArea::BeginDrag, true);
  add(PointerKind::DRAG, &ScrollArea::Drag, true);
  for (const PointerKind kind : {PointerKind::UP, PointerKind::END_DRAG, PointerKind::EXIT})
    add(kind, &ScrollArea::EndDrag, false);
}

// A hidden copy is measured, so nothing in it wakes up.
Vec2 UIOScrollView::MeasureNode() const {
  const ScrollView& view = *scrollView;
  const Ref<Node> room = Node::CreateWithRect("Measure", view.ContentObj);
  room->SetActive(false);
  // Stretched over the whole content with no size of its own, so a prefab that stretches with its
  // parent is measured at its real width.
  room->SetAnchorMin({0, 0});
  room->SetAnchorMax({1, 1});
  room->SetSizeDelta({0, 0});
  const Ref<Node> node = Instantiate(goPrefab, room);
  if (!node) return Vec2(0);
  // Starts inside out, so the first corner replaces both limits. The result spans all parts below
  // the node, also those that reach out of it.
  Vec2 low(std::numeric_limits<float>::max()), high(-low);
  ForEachBelow(*node, [&](Node& part) {
    if (!part.HasRect()) return;
    const Rect area = part.Area();
    for (const Vec2 corner : {area.Min(), area.Max()}) {
      const Vec2 place(room->ToLocal(part.ToWorld(Vec3(corner, 0))));
      low = glm::min(low, place);
      high = glm::max(high, place);
    }
  });
  Vec2 size = high - low;
  // A minimum size set on the prefab beats the measured one, but only along the axis that scrolls.
  if (const Ref<LayoutElement> element = node->Get<LayoutElement>()) {
    const Vec2 minimum = element->MinimumSize();
    if (view.mode == ScrollView::VERTICAL && minimum.y > 0) size.y = minimum.y;
    if (Measure().axis == 0 && minimum.x > 0) size.x = minimum.x;
  }
  // In a grid the height comes from the cell, whatever the parts measure.
  if (view.mode == ScrollView::GRID_VERTICAL) size = {node->Width(), view.cellHeight};
  Destroy(room);
  return size;
}

UIOScrollView::Line UIOScrollView::Measure() const {
  const ScrollView& view = *scrollView;
  const int axis = view.mode == ScrollView::HORIZONTAL || view.mode == ScrollView::HORIZONSLIDE ? 0 : 1;
  const Ref<Node> viewport = view.scrollRect->Viewport();
  Line line{axis, axis == 0 ? view.nodeWidth : view.nodeHeight};
  // At least 1, since other methods divide by it.
  line.pitch = std::max(line.node + view.spacing, 1.0f);
  line.before = axis == 0 ? view.paddingLeft : view.paddingTop;
  line.after = axis == 0 ? view.paddingRight : view.paddingBottom;
  line.view = axis == 0 ? viewport->Width() : viewport->Height();
  // Items are rows in a grid, rounded up: 10 items in 3 columns give 12 / 3 = 4.
  line.items = view.mode == ScrollView::GRID_VERTICAL ? (view.maxNode + view.nodeCountW - 1) / view.nodeCountW
                                                      : view.maxNode;
  // The gap counts after the last item too: 4 items with a pitch of 110 and a padding of 10 at
  // both ends make 460.
  line.content = line.before + line.pitch * static_cast<float>(line.items) + line.after;
  return line;
}

void UIOScrollView::SizeContent() {
  const Line line = Measure();
  Node& content = *scrollView->ContentObj;
  line.axis == 0 ? content.SetWidth(line.content) : content.SetHeight(line.content);
}

// One more than fit, since the first and the last may be cut.
int UIOScrollView::NodesInView() const {
  ScrollView& view = *scrollView;
  const Line line = Measure();
  const int fitting = CountOf(line.view, line.pitch);
  if (view.mode == ScrollView::HORIZONSLIDE && isSildeLoop) return fitting + 2;  // cut on either side
  // Everything fits, so each item has its own node.
  if (line.view >= line.pitch * static_cast<float>(line.items)) return view.maxNode;
  if (view.mode != ScrollView::GRID_VERTICAL) return fitting + (fitting < view.maxNode ? 1 : 0);
  view.nodeCountH = fitting;
  // With 3 columns and 4 fitting rows this is 12; more items than that take one further row, which
  // makes 15 nodes.
  const int count = view.nodeCountW * fitting;
  return count < view.maxNode ? count + view.nodeCountW : view.maxNode;
}

// The area keeps its handlers to the end, so one is enough.
void UIOScrollView::Listen() {
  // DestroyNode clears the flag together with the handlers, so the next call registers anew.
  if (std::exchange(m_IsListening, true)) return;
  const Ref<UIOScrollView> list(this);
  scrollView->scrollRect->AddOnMove([list](Vec2 position) {
    // While SetPosition moves the area the report is ignored, because it calls onValueChanged
    // itself afterwards.
    if (list && list->m_IsListening && !list->m_IsPlacing) list->onValueChanged(position);
  });
}

// --- While it is there

void UIOScrollView::resize(int maxNode, OnNodeUpdate onNodeUpdate, int nodeID, int NodeCnt) {
  if (!scrollView || !scrollView->scrollRect || !scrollView->ContentObj) return;
  ScrollView& view = *scrollView;
  view.maxNode = maxNode;
  SizeContent();
  const Line line = Measure();
  const bool fits = line.view >= line.pitch * static_cast<float>(line.items);
  if (view.scrollbar && view.mode != ScrollView::HORIZONSLIDE)
    view.scrollRect->SetMovement(fits ? ScrollArea::Movement::CLAMPED : ScrollArea::Movement::ELASTIC);
  // More nodes come into use when the list has grown, but no more than Initialize made: with 6
  // made and 8 needed it stays at 6.
  if (!fits && NodeCnt < CountOf(line.view, line.pitch) * view.nodeCountW)
    view.nodeCount = std::min(std::max(view.nodeCount, NodesInView()), static_cast<int>(view.node.size()));
  Listen();
  view.onNodeUpdate = std::move(onNodeUpdate);
  view.onNodeDragUp = view.onNodeDragDown = {};
  SetPosition(nodeID);
}

void UIOScrollView::SetPosition(int nodeID) {
  if (!scrollView || !scrollView->scrollRect) return;
  const ScrollView& view = *scrollView;
  const Line line = Measure();
  const float hidden = line.content - line.view;
  float distance = line.pitch * static_cast<float>(nodeID);
  if (line.axis == 0) distance += line.before;
  if (view.mode == ScrollView::GRID_VERTICAL)
    distance = line.before + line.node * static_cast<float>(nodeID / view.nodeCountW);
  // Item 3 with a pitch of 100 lies at 300; a content of 1600 in a view of 400 hides 1200, so the
  // share is 0.25. Items near the end are held at 1, and a content that fits gives 0.
  const float share = hidden > 0 ? std::clamp(distance / hidden, 0.0f, 1.0f) : 0;

  // The nodes are filled once, also where the area does not move.
  m_IsPlacing = true;
  // A vertical area counts from the bottom, so the share of 0.25 becomes the position 0.75.
  line.axis == 0 ? view.scrollRect->SetHorizontalPosition(share)
                 : view.scrollRect->SetVerticalPosition(1 - share);
  m_IsPlacing = false;
  onValueChanged(line.axis == 0 ? Vec2(share, 0) : Vec2(0, 1 - share));
}

void UIOScrollView::Repaint() {
  if (!scrollView || !scrollView->scrollRect) return;
  if (scrollView->mode == ScrollView::HORIZONSLIDE) {
    if (!scrollSlideRect) return;
    // Pages take the present place of the content as their new origin, from which setContentPos
    // reckons too.
    ContentInitPos = scrollView->ContentObj->LocalPosition();
    scrollSlideRect->SetContentGameObject(scrollView, ContentInitPos, scrollView->maxNode, isSildeLoop);
  }
  onValueChanged(scrollView->scrollRect->Position());
}

bool UIOScrollView::UpdateCheck() {
  if (!scrollView || !scrollView->ContentObj) return false;
  const ScrollView& view = *scrollView;
  // True once the content is pulled down by more than one item with its gap: for 100 and 10, a
  // pull of 120 counts and one of 110 does not.
  return view.TouchVal - view.ContentObj->LocalPosition().y > view.nodeHeight + view.spacing;
}

bool UIOScrollView::getUpdate() const {
  return scrollSlideRect && scrollSlideRect->getUpdate();
}

void UIOScrollView::setContentPos() {
  if (!scrollView || !scrollView->ContentObj || scrollView->maxNode <= 0) return;
  const float page = scrollView->scrollRect->Viewport()->Width();
  // Written this way round, it also turns away a width that is not a number.
  if (!(page > 0)) return;
  Node& content = *scrollView->ContentObj;
  const float pages = (content.LocalPosition().x - ContentInitPos.x) / page;
  // Brings an endless list back by whole rounds, so the same page stays in view. With 4 pages of
  // 300, an offset of -1500 is -5 pages, and fmod leaves -1, thus -300; the sign and any part of a
  // page are kept.
  content.SetLocalX(ContentInitPos.x + page * std::fmod(pages, static_cast<float>(scrollView->maxNode)));
}

Ref<ScrollArea> UIOScrollView::GetScrollRect() const {
  return scrollView ? scrollView->scrollRect : nullptr;
}

void UIOScrollView::AddDragUp(OnNodeDrag onNodeDragUp) {
  if (scrollView) scrollView->onNodeDragUp = std::move(onNodeDragUp);
}
void UIOScrollView::AddDragDown(OnNodeDrag onNodeDragDown) {
  if (scrollView) scrollView->onNodeDragDown = std::move(onNodeDragDown);
}

bool UIOScrollView::Takes(PointerKind kind) const {
  return kind == PointerKind::BEGIN_DRAG || kind == PointerKind::END_DRAG;
}

void UIOScrollView::OnPointer(PointerKind kind, PointerEvent& event) {
  if (!scrollView) return;
  ScrollView& view = *scrollView;
  if (kind == PointerKind::BEGIN_DRAG) {
    // Each drag starts afresh, so a pull from the last one does not count again.
    view.isOverUp = view.isOverDown = false;
    return;
  }
  // Judged when the finger lets go: a pull that was taken back before that does not count.
  view.isOverUp = UpdateCheck();
  // Copies, since a handler may fill the list anew.
  const OnNodeDrag up = view.isOverUp ? view.onNodeDragUp : OnNodeDrag();
  const OnNodeDrag down = view.isOverDown ? view.onNodeDragDown : OnNodeDrag();
  up(event);
  down(event);
}

// --- The end

void UIOScrollView::DestroyNode() {
  if (!scrollView) return;
  // Cleared first, so a move reported from here on is ignored by the handler.
  m_IsListening = false;
  if (scrollView->scrollRect) scrollView->scrollRect->ClearOnMove();
  for (const Ref<Node>& node : scrollView->node) Destroy(node);
  scrollView->node.clear();
  scrollView->nodeCount = 0;
}

bool UIOScrollView::Release() {
  // scrollView itself is kept, so Initialize can build the list again from what was read.
  if (!scrollView) return false;
  DestroyNode();
  if (scrollView->glg) scrollView->glg->SetEnabled(true);
  return true;
}

}  // namespace game
