// A page of the publisher in front of another screen, such as what a recruitment holds.
#pragma once

#include <memory>
#include <string>

#include "game/home/NoticeDetail.h"
#include "game/ui/DialogScene.h"

namespace game {

class NoticeDialog : public DialogScene {
 public:
  std::string selectUrl;  // may be empty
  int select_DummyType = Notice_Detail::DummyType::none;

  void SetWebUrl(std::string url) { selectUrl = std::move(url); }
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  std::unique_ptr<Notice_Detail> notice_Detail;
};

}  // namespace game
