// What a screen holds of its list. Without a list every call is harmless.
//
//   m_List.mUIOScrollView = Need<UIOScrollView>("ScrollV/Scroll");
//   m_List.Initialize(Find("ScrollV"), count, [this](int baseID, int nodeID, Node&) { Fill(baseID, nodeID);
//   },
//                     [this](int nodes) { m_Nodes.resize(nodes); },
//                     [this](int baseID, Node& obj) { m_Nodes[baseID].Bind(obj); }, 10);
//   m_List.resize(newCount, ..., 10);                       // with the same number of nodes
#pragma once

#include "game/ui/UIOScrollView.h"

namespace game {

class UIOScrollViewWrapper {
 public:
  using OnInitialize = UIOScrollView::OnInitialize;
  using OnNodeInitialize = UIOScrollView::OnNodeInitialize;
  using OnNodeUpdate = UIOScrollView::OnNodeUpdate;
  using OnNodeDrag = UIOScrollView::OnNodeDrag;

  engine::Ref<UIOScrollView> mUIOScrollView;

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
  float GetValue() const;  // of the scroll bar
  void SetValue(float value);
};

}  // namespace game
