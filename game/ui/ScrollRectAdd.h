// Turns pages: lets go, the row glides to the page that the swipe meant. The list UIOScrollView binds it in a
// row of pages.
#pragma once

#include "game/ui/UIOScrollView.h"

namespace game {

class ScrollRectAdd : public engine::ScrollArea {
 public:
  static constexpr float MOVE_VALUE = 0.0125f;  // of the screen's width: the farthest that a tap may stray

  float smoothness = 10;      // of the way that is left, in a second
  float scrollWeight = 0.1f;  // of a page: how far a swipe has to go
  int SlideIndex = 0;         // the page to rest on; pages to the right of the first count down from 0

  // From now on the first page is where `initPos` puts the content.
  void SetContentGameObject(std::shared_ptr<UIOScrollView::ScrollView> view, engine::Vec3 initPos, int Max,
                            bool loop);
  bool getUpdate() const { return cliccheck; }  // the last touch was a tap
  float getNormalizedSize() const;              // of the last swipe, in pages; above 0 to later ones
  engine::Vec3 GetSnapPosition();
  void ScrollTo(int x, int y);  // settles anew: where the content lies decides on the page, not the numbers
  int hIndex = 0, vIndex = 0;   // as last asked for

  void BeginDrag(engine::PointerEvent& event) override;
  void Drag(engine::PointerEvent& event) override;
  void EndDrag(engine::PointerEvent& event) override;
  void OnUpdate() override;

 private:
  void ClickUnder(const engine::PointerEvent& event) const;

  std::shared_ptr<UIOScrollView::ScrollView> scrollView;
  engine::Ref<engine::Node> ContentObj;
  engine::Vec3 InitPos{0};
  engine::Vec3 targetPosition{0};
  int MaxNodeSize = 0;  // pages
  bool isLoop = false;
  bool update = false;  // it is still on its way
  bool cliccheck = false;
  float begin_x = 0, end_x = 0;  // of the content, in the last swipe
};

}  // namespace game
