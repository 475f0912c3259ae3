#include "game/master/MasterData.h"
#include "game/player/UserData.h"
#include "game/story/select/StorySelect.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/stage/StoryBg.h"

namespace game {

Step StorySelect::EventSelectStep() {
  co_return;
}

Step StorySelect::InitEventStoryChapterList() {
  co_return;
}

void StorySelect::onNodeStoryEventUpdate(int, int) {}

Step StorySelect::ProcEventStory(int story_id, SimpleFunc) {
  if (UserData::Get()->IsOpenStory(StoryType::EVENT, story_id)) {
    co_await StoryStep(true);
  } else {
    co_await ItemOpenStep(story_id);
  }
}

Step StorySelect::LoadStoryBg(int image_id, bool flag) {
  constexpr int BACKGROUND = 4;
  const auto key = MasterData::Get()->mStoryTalkBackGroundConstData->GetKeyFromImageId(image_id);
  if (!key) {
    SetBackImg(StoryListBack(BACKGROUND), true);
    co_return;
  }
  co_await m_StoryBg->Load(m_SvrAssetMgr, *key, StoryBg::SEASON_SPAU);
  m_StoryBg->GetNode()->SetActive(flag);
}

}  // namespace game
