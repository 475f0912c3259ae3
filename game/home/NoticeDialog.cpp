/*
 * Hands an address and a placeholder, both set before Drive runs, to a Notice_Detail made in
 * SetUp, and ends when its page does.
 */
#include "game/home/NoticeDialog.h"

namespace game {

ENGINE_COMPONENT(NoticeDialog);

void NoticeDialog::SetUp() {
  DialogScene::SetUp();
  const Ref<Canvas> canvas = Need<Canvas>("UICanvas");
  notice_Detail = std::make_unique<Notice_Detail>(canvas->Need("Notice_Detail"), canvas);
}

Step NoticeDialog::Drive() {
  notice_Detail->SetWebUrl(selectUrl);
  notice_Detail->SetDummyImage(select_DummyType);
  notice_Detail->SetScrollMoveMode(ScrollArea::Movement::ELASTIC);
  co_await notice_Detail->PageStep();
}

}  // namespace game
