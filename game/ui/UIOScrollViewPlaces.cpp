// Where the nodes of a list lie, and for which items they stand.
#include "game/ui/UIOScrollView.h"

namespace game {
namespace {

using ScrollView = UIOScrollView::ScrollView;

constexpr float PARKED = -9999;  // out of view

}  // namespace

void UIOScrollView::onValueChanged(Vec2 position) {
  if (!scrollView || !scrollView->ContentObj || !scrollView->scrollRect) return;
  const ScrollView& view = *scrollView;
  view.ContentObj->SetActive(view.maxNode > 0);
  if (view.maxNode <= 0) return;
  const Line line = Measure();
  const float distance = (line.content - line.view) * (line.axis == 0 ? position.x : 1 - position.y);
  // A copy, since the screen may give the list another one while it fills.
  const OnNodeUpdate update = view.onNodeUpdate;
  if (view.mode == ScrollView::GRID_VERTICAL)
    PlaceGrid(line, distance, update);
  else if (view.mode == ScrollView::HORIZONSLIDE && isSildeLoop)
    PlaceLoop(line, distance, update);
  else
    PlaceLine(line, distance, update);
}

// The row at the edge of the view, and whether the list is pulled more than a row past its start.
int UIOScrollView::FirstItem(const Line& line, float distance) {
  if (distance >= line.before) return ToInt((distance - line.before) / line.pitch);
  if (distance < -(line.node + line.before)) scrollView->isOverUp = true;
  return 0;
}

void UIOScrollView::PlaceLine(const Line& line, float distance, const OnNodeUpdate& update) {
  ScrollView& view = *scrollView;
  int first = FirstItem(line, distance);
  // With more nodes than items the first numbers lie below 0.
  const int last = view.maxNode - view.nodeCount;
  if (first >= last) {
    const float end =
        line.after + line.before + line.pitch * static_cast<float>(view.maxNode + 1) - line.view;
    if (distance > end) view.isOverDown = true;
    first = last;
  }
  const Node& content = *view.ContentObj;
  const float edge =
      line.axis == 0 ? -line.content * content.Pivot().x : line.content * (1 - content.Pivot().y);
  for (int i = 0; i < static_cast<int>(view.node.size()); ++i) {
    const Ref<Node> node = view.node[static_cast<std::size_t>(i)];
    if (!node) continue;
    const int item = first + i;
    const float place = line.before + line.pitch * static_cast<float>(item) + line.node / 2;
    line.axis == 0 ? node->SetLocalX(edge + place) : node->SetLocalY(edge - place);
    const bool isShown = item >= 0 && i < view.nodeCount;
    node->SetActive(isShown);
    if (isShown) update(i, item, *node);
  }
}

// The first node stands for the page before the one in view.
void UIOScrollView::PlaceLoop(const Line& line, float distance, const OnNodeUpdate& update) {
  ScrollView& view = *scrollView;
  const int before = ToInt((distance - line.before) / line.pitch) - 1;
  const float edge = -line.content * view.ContentObj->Pivot().x;
  for (int i = 0; i < view.nodeCount; ++i) {
    const Ref<Node> node = view.node[static_cast<std::size_t>(i)];
    if (!node) continue;
    const int page = before + i;
    node->SetLocalX(edge + line.before + line.pitch * static_cast<float>(page) + line.node / 2);
    update(i, (page % view.maxNode + view.maxNode) % view.maxNode, *node);
  }
}

void UIOScrollView::PlaceGrid(const Line& line, float distance, const OnNodeUpdate& update) {
  ScrollView& view = *scrollView;
  const int row = FirstItem(line, distance), columns = view.nodeCountW;
  const Node& content = *view.ContentObj;
  const float top = line.content * (1 - content.Pivot().y);
  const float left = (view.cellWidth - view.scrollRect->Viewport()->Width()) / 2 +
                     content.Width() * (0.5f - content.Pivot().x);
  for (int i = 0; i < static_cast<int>(view.node.size()); ++i) {
    const Ref<Node> node = view.node[static_cast<std::size_t>(i)];
    if (!node) continue;
    const int item = row * columns + i;
    if (item >= view.maxNode || i >= view.nodeCount) {
      node->SetLocalY(PARKED);
      continue;
    }
    node->SetActive(true);
    const float x = left + static_cast<float>(i % columns) * (view.cellWidth + view.spacing_glg_x);
    const float y = line.before + line.pitch * static_cast<float>(item / columns) + line.node / 2;
    node->SetLocalPosition({x, top - y, node->LocalPosition().z});
    update(i, item, *node);
  }
}

}  // namespace game
