// What the commands for small figures have in common: they wait until the figure is ready, act, and perhaps
// wait for what they have begun.
#pragma once

#include "engine/base/Number.h"
#include "game/story/cast/StoryMiniCharaManager.h"
#include "game/story/script/Interpreter.h"

namespace game {

inline StoryMiniCharaManager& ActorsOf(Interpreter& story) {
  return *story.Scene().miniCharaManager_;
}

class MiniCommand : public StoryCommand {
 public:
  Turn Run(Interpreter& story) final {
    if (m_IsBusy) return m_IsBusy(ActorsOf(story)) ? Turn::AGAIN : Turn::NEXT_FRAME;
    m_Id = story.Number(story.Text());
    return IsReady(story) ? Act(story) : Turn::AGAIN;
  }

 protected:
  using Busy = bool (*)(StoryMiniCharaManager&);

  virtual bool IsReady(Interpreter&) { return true; }
  virtual Turn Act(Interpreter& story) = 0;

  Turn WaitWhile(Busy busy) {  // from the next frame on
    m_IsBusy = busy;
    return Turn::AGAIN;
  }
  bool IsResting(Interpreter& story) const {  // the figure neither walks nor turns
    return !ActorsOf(story).CheckMoveChara(m_Id) && !ActorsOf(story).CheckTurnChara(m_Id);
  }

  int m_Id = 0;

 private:
  Busy m_IsBusy = nullptr;
};

}  // namespace game
