// A list whose entries open and close: the layout of its content places them, whatever their heights. All
// nodes exist, so it is for some tens of entries.
//
// Below its root it expects "Scroll" with a ScrollArea and "Content" with a vertical layout and a size
// fitter.
#pragma once

#include <vector>

#include "engine/scene/Template.h"
#include "engine/ui/ScrollArea.h"

namespace game {

class FlexibleScrollView : public engine::Component {
 public:
  using Step = engine::Step;
  struct Node {
    int NodeID = 0;
    engine::Ref<engine::Node> rectTransform;
  };
  using CallBackInitialize = engine::Callable<void(int count)>;
  using CallBackNodeInitialize = engine::Callable<void(int nodeID, engine::Node& obj)>;
  using CallBackNodeUpdate = engine::Callable<void(int nodeID)>;

  engine::Ref<engine::ScrollArea> ScrollSRect;
  engine::Ref<engine::Node> ScrollRTrns;  // its view
  engine::Ref<engine::Node> ContentRTrns;
  float Spacing = 0;
  std::vector<Node> Nodes;

  // False without a template for the nodes.
  bool Initialize(engine::Node* root, engine::TemplatePtr prefab, CallBackNodeUpdate onNodeUpdate,
                  CallBackInitialize onInitialize = {}, CallBackNodeInitialize onNodeInitialize = {});
  Step InitNode(int count);  // all nodes anew, from the top
  Step UpdateNode();         // after entries have opened or closed
  Step UpdateScrollBar();    // only lists longer than their view can be pulled

 private:
  engine::TemplatePtr GoNodePrefab;
  CallBackInitialize OnInitialize;
  CallBackNodeInitialize OnNodeInitialize;
  CallBackNodeUpdate OnNodeUpdate;
};

}  // namespace game
