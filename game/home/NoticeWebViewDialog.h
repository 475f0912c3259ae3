// A web page with a title.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class NoticeWebViewDialog : public NamePage {
 public:
  NoticeWebViewDialog& SetURL(std::string url) {
    m_URL = std::move(url);
    return *this;
  }
  NoticeWebViewDialog& SetTitle(const std::string&) { return *this; }

 private:
  std::string m_URL;
};

}  // namespace game
