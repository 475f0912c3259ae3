// The list of every screen: any number of items, shown with about as many nodes as fit in view. They are made
// once and move along as the list scrolls; the screen fills each for the item that it now stands for. That
// happens with every move, so it must be quick, and what has not changed costs nothing.
//
// Below the list's root the template has
//   "Scroll" or "ScrollView"   with a ScrollArea (a ScrollRectAdd turns pages), and mostly this component
//   "Content"                  with a layout that tells how the items lie, their gaps and the paddings
//   a ScrollBar                anywhere, if wanted
//   "rect"                     an EventTrigger over the list, which then scrolls under it, if wanted
// The size of a node is that of all its parts together, or the minimum size of a LayoutElement on it. Screens
// drive the list through a UIOScrollViewWrapper.
#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Template.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollArea.h"

namespace game {

class ScrollRectAdd;

class UIOScrollView : public engine::Component, public engine::PointerReceiver {
 public:
  template <class T>
  using Ref = engine::Ref<T>;
  using Node = engine::Node;

  using OnInitialize = engine::Callable<void(int nodeCount)>;
  // A node's number, and for an update that of the item.
  using OnNodeInitialize = engine::Callable<void(int baseID, Node& obj)>;
  using OnNodeUpdate = engine::Callable<void(int baseID, int nodeID, Node& obj)>;
  // The list was pulled past its start or end, and let go.
  using OnNodeDrag = engine::Callable<void(engine::PointerEvent& event)>;

  struct ScrollView {
    enum Mode { VERTICAL = 0, HORIZONTAL = 1, GRID_VERTICAL = 2, HORIZONSLIDE = 3 };
    Mode mode = VERTICAL;
    int maxNode = 0;  // items
    float nodeWidth = 0, nodeHeight = 0;
    float paddingLeft = 0, paddingTop = 0, paddingRight = 0, paddingBottom = 0;
    float spacing = 0;        // along the way that it scrolls
    float spacing_glg_x = 0;  // across it, in a grid
    Ref<engine::ScrollBar> scrollbar;
    Ref<engine::ScrollArea> scrollRect;
    Ref<Node> ContentObj;
    Ref<engine::GridLayout> glg;
    int nodeCount = 0;  // in use, of those that there are
    int nodeCountW = 1, nodeCountH = 0;
    float cellWidth = 0, cellHeight = 0;
    std::vector<Ref<Node>> node;
    OnNodeUpdate onNodeUpdate;
    OnNodeDrag onNodeDragUp, onNodeDragDown;
    bool isOverUp = false, isOverDown = false;
    float TouchVal = 0;  // where the content lay at first
  };

  static void Describe(engine::Description& description);

  engine::TemplatePtr goPrefab;  // of a node
  bool isSildeMode = false;      // a row of pages, one at a time
  bool isSildeLoop = false;      // that begins anew after its end
  Ref<engine::EventTrigger> eventTrigger;
  Ref<ScrollRectAdd> scrollSlideRect;
  engine::Vec3 ContentInitPos{0};
  std::shared_ptr<ScrollView> scrollView;  // from the first Initialize on

  // Makes the nodes: as many as fit and one more, or NodeCnt. False without a template for them.
  bool Initialize(Node* list, int maxNode, OnNodeUpdate onNodeUpdate, OnInitialize onInitialize = {},
                  OnNodeInitialize onNodeInitialize = {}, int nodeID = 0, int NodeCnt = 0);
  // For another number of items. It makes no nodes, so those of Initialize must do for all.
  void resize(int maxNode, OnNodeUpdate onNodeUpdate, int nodeID = 0, int NodeCnt = 0);
  void Repaint();
  void SetPosition(int nodeID);
  void onValueChanged(engine::Vec2 position);
  void DestroyNode();
  bool Release();
  bool UpdateCheck();      // pulled past its start by more than a node
  bool getUpdate() const;  // the last touch on the pages was a tap, no swipe
  void setContentPos();    // the same page in the first round of an endless row
  Ref<engine::ScrollArea> GetScrollRect() const;
  void AddDragUp(OnNodeDrag onNodeDragUp);
  void AddDragDown(OnNodeDrag onNodeDragDown);

  bool Takes(engine::PointerKind kind) const override;
  void OnPointer(engine::PointerKind kind, engine::PointerEvent& event) override;

 private:
  // What all layouts have in common: items of one pitch along an axis, behind a padding.
  struct Line {
    int axis;
    float node, pitch, before, after;
    float view, content;
    int items;  // rows, in a grid
  };
  Line Measure() const;

  void FindParts(Node& list);
  void ReadLayout(Node& content);
  void BindOverlay();
  engine::Vec2 MeasureNode() const;
  void SizeContent();
  int NodesInView() const;
  void Listen();

  // UIOScrollViewPlaces.cpp
  int FirstItem(const Line& line, float distance);
  void PlaceLine(const Line& line, float distance, const OnNodeUpdate& update);
  void PlaceLoop(const Line& line, float distance, const OnNodeUpdate& update);
  void PlaceGrid(const Line& line, float distance, const OnNodeUpdate& update);

  bool m_IsListening = false;  // is told when the area moves
  bool m_IsPlacing = false;    // moves the area itself
  bool m_IsTouching = false;   // through the overlay
};

}  // namespace game
