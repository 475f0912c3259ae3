// What a screen holds of its list. Without a list every call is harmless.
//
//   struct RewardRow {
//     explicit RewardRow(Node& node);   // finds its parts, once
//     void Show(const Reward& reward);
//   };
//   // ScrollV is a DialogList, whose list lies one deeper.
//   m_ScrollV.Show(Need("ScrollV/ScrollV"), m_Rows, m_Rewards.size(),
//                  [this](RewardRow& row, int item) { row.Show(m_Rewards[item]); });
#pragma once

#include <vector>

#include "game/ui/UIOScrollView.h"

namespace game {

class UIOScrollViewWrapper {
 public:
  using OnInitialize = UIOScrollView::OnInitialize;
  using OnNodeInitialize = UIOScrollView::OnNodeInitialize;
  using OnNodeUpdate = UIOScrollView::OnNodeUpdate;
  using OnNodeDrag = UIOScrollView::OnNodeDrag;

  engine::Ref<UIOScrollView> mUIOScrollView;

  // Shows `count` items from `first` on in the list below `list`. `rows` gets one record for each node, and
  // `fill` is called whenever a node comes to stand for an item. Call it again when the items have changed.
  template <class Row, class Fill>
  void Show(engine::Node* list, std::vector<Row>& rows, std::size_t count, Fill fill, int first = 0);

  // NodeCnt nodes, or as many as the view needs; nodeID is the item to begin with.
  bool Initialize(engine::Node* list, int maxNode, OnNodeUpdate onNodeUpdate, OnInitialize onInitialize = {},
                  OnNodeInitialize onNodeInitialize = {}, int NodeCnt = 0, int nodeID = 0);
  void resize(int maxNode, OnNodeUpdate onNodeUpdate, int NodeCnt = 0, int nodeID = 0);
  void Repaint();
  void SetPosition(int nodeID);
  void onValueChanged(engine::Vec2 position);
  void DestroyNode();
  void Release();
  bool UpdateCheck();
  void AddDragUp(OnNodeDrag onNodeDragUp);  // after Initialize or resize, which forget them
  void AddDragDown(OnNodeDrag onNodeDragDown);

  engine::Ref<engine::ScrollArea> GetScrollRect() const;
  engine::Ref<engine::Node> GetScrollbarObjRtf() const;
  UIOScrollViewWrapper& SetNormalizedPosition(float position, bool isVertical = true);
  float NormalizedPosition(bool isVertical = true) const;
  // Where a vertical list stands, and back there once its items have changed, as far as it still reaches.
  float Place() const;
  void GoOnAt(float place);
  float GetValue() const;  // of the scroll bar
  void SetValue(float value);

 private:
  bool NeedsNodes(engine::Node* list, int items);

  int m_MadeFor = 0;  // items, when Show made the nodes
};

template <class Row, class Fill>
void UIOScrollViewWrapper::Show(engine::Node* list, std::vector<Row>& rows, std::size_t count, Fill fill,
                                int first) {
  const int items = static_cast<int>(count);
  const auto update = [&rows, items, fill](int node, int item, engine::Node&) {
    if (item >= 0 && item < items) fill(rows[node], item);
  };
  if (!NeedsNodes(list, items)) return resize(items, update, 0, first);
  // With room for all of them no record moves, so its handlers may point to it.
  const auto begin = [&rows](int nodes) {
    rows.clear();
    rows.reserve(nodes);
  };
  const auto bind = [&rows](int, engine::Node& node) { rows.emplace_back(node); };
  Initialize(list, items, update, begin, bind, 0, first);
}

}  // namespace game
