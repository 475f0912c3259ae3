/*
 * Fills a scroll view with one node per entry and lets the caller's callbacks set up and refresh
 * them. Initialize comes first, since it finds the nodes and stores the template and callbacks
 * that InitNode and UpdateNode use. Both of these end in UpdateScrollBar, which decides whether
 * the list can be pulled.
 */
#include "game/ui/FlexibleScrollView.h"

#include "engine/ui/Layout.h"
#include "game/util/Objects.h"

namespace game {

ENGINE_COMPONENT(FlexibleScrollView);

bool FlexibleScrollView::Initialize(engine::Node* root, TemplatePtr prefab, CallBackNodeUpdate onNodeUpdate,
                                    CallBackInitialize onInitialize,
                                    CallBackNodeInitialize onNodeInitialize) {
  if (!root || !prefab) return false;
  GoNodePrefab = std::move(prefab);
  if (const Ref<engine::Node> scroll = root->FindByName("Scroll")) {
    ScrollSRect = scroll->Get<ScrollArea>();
    ScrollRTrns = scroll;
  }
  ContentRTrns = root->FindByName("Content");
  if (const Ref<LineLayout> layout = ContentRTrns ? ContentRTrns->Get<LineLayout>() : nullptr)
    Spacing = layout->Spacing();
  const Ref<ScrollBar> bar = root->GetBelow<ScrollBar>();
  if (ScrollSRect && bar && !ScrollSRect->VerticalBar()) ScrollSRect->SetVerticalBar(bar);
  OnNodeUpdate = std::move(onNodeUpdate);
  OnInitialize = std::move(onInitialize);
  OnNodeInitialize = std::move(onNodeInitialize);
  return true;
}

Step FlexibleScrollView::InitNode(int count) {
  OnInitialize(count);
  for (const Node& node : Nodes) Destroy(node.rectTransform);
  Nodes.clear();
  for (int i = 0; i < count; ++i) {
    const Ref<engine::Node> node = Instantiate(GoNodePrefab, ContentRTrns);
    if (!node) break;
    Util::TakeLayer(*node);
    // Stored before the callbacks run, so they already find the entry in Nodes. Its NodeID equals
    // its index.
    Nodes.push_back({i, node});
    OnNodeInitialize(i, *node);
    OnNodeUpdate(i);
  }
  if (ScrollSRect) ScrollSRect->SetVerticalPosition(1);
  co_await UpdateScrollBar();
}

Step FlexibleScrollView::UpdateNode() {
  for (std::size_t i = 0; i < Nodes.size(); ++i) OnNodeUpdate(Nodes[i].NodeID);
  co_await UpdateScrollBar();
}

// The entries' own animations begin in the next frame.
Step FlexibleScrollView::UpdateScrollBar() {
  // The wait gives the layout time to work out the content's new height, which is compared below.
  co_await NextFrame();
  // ScrollRTrns is set together with ScrollSRect, so this check covers it too.
  if (!ScrollSRect || !ContentRTrns) co_return;
  const bool fits = ScrollRTrns->Height() >= ContentRTrns->Height();
  ScrollSRect->SetMovement(fits ? ScrollArea::Movement::CLAMPED : ScrollArea::Movement::ELASTIC);
}

}  // namespace game
