#include "game/story/cast/MessageCues.h"

namespace game {
namespace {

constexpr int DONE = -1;

}  // namespace

int PageCues::CheckHappen(int page, int typed) {
  if (page < 0 || page >= static_cast<int>(m_Pages.size())) return 0;
  int latest = DONE, answer = 0;
  const auto serve = [&](std::vector<int>& cues, int meaning) {
    for (int& cue : cues) {
      if (cue == DONE || cue > typed) continue;
      if (cue > latest) latest = cue, answer = meaning;
      cue = DONE;
    }
  };
  serve(m_Pages[page].close, -1);
  serve(m_Pages[page].open, 1);
  return answer;
}

bool PageCues::CheckClose(int page) const {
  return page >= 0 && page < static_cast<int>(m_Pages.size()) && !m_Pages[page].close.empty();
}

}  // namespace game
