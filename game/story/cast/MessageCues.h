// Signs inside a message at which eyes or mouth of the talker change, by the place in the text of each page.
#pragma once

#include <vector>

#include "game/story/SubEvent.h"

namespace game {

class PageCues {
 public:
  void Init() { m_Pages.clear(); }
  void Add(std::vector<int> close, std::vector<int> open) {
    m_Pages.push_back({std::move(close), std::move(open)});
  }

 protected:
  // Each cue up to `typed` letters counts once; of several in one call the latest: -1 closes, 1 opens.
  int CheckHappen(int page, int typed);
  bool CheckClose(int page) const;  // whether the page has closed anything, or will

 private:
  struct Page {
    std::vector<int> close, open;
  };
  std::vector<Page> m_Pages;
};

struct SubEvent::MessageEyeData : PageCues {
  int CheckHappenEye(int page, int typed) { return CheckHappen(page, typed); }
  bool CheckCloseEye(int page) const { return CheckClose(page); }
};

struct SubEvent::MessageMouthData : PageCues {
  int CheckHappenMouth(int page, int typed) { return CheckHappen(page, typed); }
  bool CheckCloseMouth(int page) const { return CheckClose(page); }
};

}  // namespace game
