// A page of the publisher in a panel of its own. The news open it, and NoticeDialog for other screens.
#pragma once

#include <string>

#include "engine/base/OrderedMap.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollArea.h"
#include "game/ui/DialogWindowAnim.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

class Notice_Detail : public DialogWindowAnim {
 public:
  // What lies under the page until it is there.
  struct DummyType {
    static constexpr int notice_dummy_1 = 0, notice_dummy_2 = 1, notice_dummy_3 = 2, scout_detail_dummy = 3,
                         scout_detail_dummy_jewel = 4, scout_detail_dummy_normal = 5, scout_provide_dummy = 6,
                         velirapass_detail_dummy = 7, text = 8, none = 9;
  };

  Notice_Detail(engine::Node* panel, engine::Canvas* canvas);
  ~Notice_Detail() override { ReleaseWebDummy(); }

  std::string WebUrl;  // empty: no page
  bool isOk = false;   // the close button has been pressed

  void SetWebUrl(std::string url) { WebUrl = std::move(url); }
  void SetDummyImage(int type);
  void SetScrollMoveMode(engine::ScrollArea::Movement mode);  // and back to the top
  engine::Step PageStep();  // from its opening to its end; a page that did not come ends it, too

 private:
  engine::Step Web();
  engine::TexturePtr GetWebDummy(int type);
  void ReleaseWebDummy(int type);
  void ReleaseWebDummy();

  engine::OrderedMap<int, engine::TexturePtr> DummyImg;
  engine::Ref<UIOCommonButton> button;
  engine::Ref<engine::Node> WebRect;
  engine::Ref<engine::Canvas> WebCanvas;
  engine::Ref<engine::RawImage> webDImg;
  engine::Ref<engine::ScrollArea> Scroll;
  engine::Ref<engine::Node> Text1Obj, Text2Obj;
};

}  // namespace game
