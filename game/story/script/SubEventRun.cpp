// One run of a script: its first block, the blocks that it calls, and those to which it jumps.
#include "engine/render/Camera.h"
#include "engine/video/VideoPlayer.h"
#include "game/assets/MovieSurveillance.h"
#include "game/frame/Root.h"
#include "game/master/MasterData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/SubEvent.h"
#include "game/story/cast/StoryCharacterManager.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/script/ConditionData.h"
#include "game/story/script/Interpreter.h"
#include "game/story/script/StoryTree.h"
#include "game/story/stage/StoryTalkWindowManager.h"

namespace game {
namespace {

constexpr float PLAYER_HEIGHT = 1000;  // between two players, so that none shows the other's stage

}  // namespace

// Only the height changes: the player with cnt 2 stands at 2000. The data must not be null, and
// they point back to this scene because their tag handlers reach the windows through it.
void SubEvent::SetStory(int cnt, std::shared_ptr<StoryData> data) {
  engine::Vec3 place = GetNode()->LocalPosition();
  place.y = static_cast<float>(cnt) * PLAYER_HEIGHT;
  GetNode()->SetLocalPosition(place);
  isFin_ = isAllFin_ = false;
  mainStoryData_ = std::move(data);
  mainStoryData_->scene_ = this;
}

engine::Step SubEvent::Drive() {
  StorySubEvent::ConditionData& state = *parent_->conditionData_;
  Need("Camera")->SetActive(state.driveType_ == StorySubEvent::DriveType::NORMAL);
  SetAutoLiteral(state.isAutoFlag_, true, false);
  // The watcher lives in this routine while the script runs and is told to end only after the last
  // script of the chain. isAllFin_ is set last, when the characters have been released too.
  MovieSurveillance watcher;
  if (const Ref<engine::VideoPlayer> film = Find<engine::VideoPlayer>("MovieCanvas/RectMask/Movie"))
    StartRoutine(watcher.MovieSurveillanceUpdate(film));
  procID_ = 0;
  co_await StartSubEvent(mainStoryData_);
  charaManager_->Release();
  watcher.End();
  isAllFin_ = true;
}

// A script may jump for as long as its reader likes, so no run waits for the one after it.
engine::Step SubEvent::StartSubEvent(std::shared_ptr<StoryData> storyData) {
  // Each pass plays one script, and a jump supplies the next. If A jumps to B and B to C, the loop
  // runs three times without nesting. A callStoryData_ without the jump flag is not followed here.
  while (storyData) {
    co_await LoadText(storyData);
    // The fades are lifted only when the text has been loaded, just before the first command runs.
    if (parent_->conditionData_->isPriorFadeFlag_) {
      Root::Get()->FadeActive(false);
      Root::Get()->TitleFadeActive(false);
    }
    co_await Interpreter::Proc(storyData);
    storyData = storyData->isSubEventJumpFlag_ ? std::exchange(storyData->callStoryData_, nullptr) : nullptr;
  }
}

// Prepares the called script but does not run it; the result waits in callStoryData_ of the
// caller.
void SubEvent::CallSubEvent(StoryData& storyData, const child& c) {
  const std::string& name = c.Attribute_.text;
  const auto story = MasterData::Get()->mStorySubEventData->Get(name);
  Arguments arguments;
  // Arguments are numbered from 1 in scripts, so 引数1 fills index 0. Each is evaluated against the
  // caller's data, so the called script receives finished text; one that is left out keeps its
  // default.
  for (std::size_t i = 0; i < arguments.size(); ++i) {
    const std::string* written = c.Attribute_.Find("引数" + std::to_string(i + 1));
    if (!written) continue;
    MethodData value;
    CheckTextFilter(storyData, *written, value);
    arguments[i] = value.ansStr1_;
  }
  const auto* prepared = parent_->storyDataDict_.Find(name);
  // A prepared story is copied, so that the name, arguments and flags set below do not change the
  // entry in the dictionary.
  const auto call = prepared ? std::make_shared<StoryData>(**prepared) : std::make_shared<StoryData>();
  call->scene_ = this;
  call->fileName_ = story ? story->fileName_ : "";
  call->eventName_ = name;
  call->argsment_ = std::move(arguments);
  call->isDebugFlag_ = storyData.isDebugFlag_;
  call->isSimpleTestFlag_ = storyData.isSimpleTestFlag_;
  call->isBlackBaseFlag_ = storyData.isBlackBaseFlag_;
  storyData.callStoryData_ = call;
}

// --- Floating text ---

void SubEvent::StoryData::TagNovelFirst(const child& active, const std::vector<std::string>& pages) {
  // The line count and position stand on the enclosing tag, so without a parent nothing is shown.
  // An attribute that is absent is passed on as empty text.
  if (pages.empty() || !active.parentChild) return;
  const Attribute& window = active.parentChild->Attribute_;
  const auto value = [&](const char* key) {
    const std::string* written = window.Find(key);
    return written ? scene_->Exchange(*written) : std::string();
  };
  StoryTalkWindowManager& talk = *scene_->talkWindowManager_;
  talk.SetActiveFloating(value("行数"), value("位置"), window.name);
  talk.SetTalkText(pages.front());
}

void SubEvent::StoryData::TagNovelNext(int page, const std::vector<std::string>& pages) {
  // TagNovelFirst has shown page 0 already. Of three pages, 1 and 2 are added to the text here,
  // and 3 is ignored.
  if (page < 0 || page >= static_cast<int>(pages.size())) return;
  scene_->talkWindowManager_->SetClearNextIcon();
  scene_->talkWindowManager_->AddTalkText(pages[page]);
}

}  // namespace game
