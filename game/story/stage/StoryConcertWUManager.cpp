/*
 * Turns script commands into small steps and works through them frame by frame. A command is
 * parsed at once but queued as a function; when Update runs it, it appends steps to
 * operationElems_ or starts a move. Run handles the front step, at most one a frame, and a fade
 * stays in front until it is done. Moves run beside the steps and share pos_ with SET.
 */
#include "game/story/stage/StoryConcertWUManager.h"

#include "game/assets/SvrAssetManager.h"
#include "game/story/StorySubEvent.h"
#include "game/story/stage/PictureEffect.h"

namespace game {

SubEvent::StoryConcertWUManager::StoryConcertWUManager(SubEvent& scene)
    : scene_(scene),
      picture_(scene.Need<Image>("CharaCanvas2/RectConWu/ConWu")),
      filter_(scene.Need<Image>("CharaCanvas2/RectConWu/ConWu/Filter")) {
  picture_->GetNode()->SetActive(false);
  filter_->GetNode()->SetActive(false);
}

// --- Commands: those of one frame start together ---

void SubEvent::StoryConcertWUManager::Queue(std::function<void()> command) {
  commandQueue_.push_back(std::move(command));
  // Update counts down before it looks, so the queue runs in the second Update from here: 1
  // becomes 0, then -1. Each further command starts the count again, which keeps commands given
  // together in one batch.
  nCommandWaitFrames_ = 1;
}

void SubEvent::StoryConcertWUManager::CommandDisp(std::string fileName, std::string_view,
                                                  std::string_view effect, std::string_view position) {
  if (fileName.empty()) return;
  // Effect and position are read now, because the views may no longer be valid when the function
  // runs.
  Queue([this, fileName = std::move(fileName), change = PictureEffect::Of(effect),
         place = ReadPosition(position) * Vec2(1, -1)] {
    if (!change) return;
    const bool isFlash = change->IsFlash();
    const float time = change->Seconds(FADE_TIME_DEFAULT, FADE_TIME_SLOW);
    // A flash brings the filter in first, then sets the picture and shows it with a fade time of
    // 0, then takes the filter away. Without a flash there are only SET and the picture's own
    // fade.
    if (isFlash) operationElems_.push_back({OPERATION::FILTER_CLEAR_TO_DISP, time, change->color});
    operationElems_.push_back({OPERATION::SET, 0, {}, fileName, place});
    operationElems_.push_back({OPERATION::CLEAR_TO_DISP, isFlash ? 0 : time});
    if (isFlash) operationElems_.push_back({OPERATION::FILTER_DISP_TO_CLEAR, time, change->color});
  });
}

void SubEvent::StoryConcertWUManager::CommandErase(std::string_view effect) {
  Queue([this, change = PictureEffect::Of(effect)] {
    if (!change) return;
    // A flash that takes it away is never slow.
    const bool isFlash = change->IsFlash();
    const float time = change->Seconds(FADE_TIME_DEFAULT, isFlash ? FADE_TIME_DEFAULT : FADE_TIME_SLOW);
    if (isFlash) operationElems_.push_back({OPERATION::FILTER_CLEAR_TO_DISP, time, change->color});
    operationElems_.push_back({OPERATION::DISP_TO_CLEAR, isFlash ? 0 : time});
    // Comes last, so that the picture stays until its fade is over. It switches the filter off
    // too, so a flash needs no further step here.
    operationElems_.push_back({OPERATION::UNSET});
  });
}

void SubEvent::StoryConcertWUManager::CommandMove(std::string_view position, std::string_view time) {
  // An empty time means one second; an unreadable one counts as 0, and the picture jumps to its
  // target.
  Queue([this, place = ReadPosition(position), time = time.empty() ? 1 : ReadFloat(time).value_or(0)] {
    // Read when the command runs, not when it is given, so the move starts from where the picture
    // is by then.
    moveStartPos_ = pos_;
    moveTargetPos_ = {place.x + 1, -place.y};
    moveTime_ = time;
    currentMoveTime_ = 0;
    isMoveProcess_ = true;
  });
}

// --- Frame by frame ---

void SubEvent::StoryConcertWUManager::Update() {
  const float frame = scene_.GetTime(1, true);
  if (--nCommandWaitFrames_ < 0) {
    // Commands run before the steps, so what they append can begin in this same frame. The queue
    // is emptied first, so a command may queue another without disturbing this loop.
    for (const auto& command : std::exchange(commandQueue_, {})) command();
  }
  if (!operationElems_.empty() && Run(operationElems_.front(), frame)) operationElems_.pop_front();
  // A move waits, without losing time, until there is a picture to carry.
  if (isMoveProcess_ && picture_->GetPicture()) Move(frame);
}

bool SubEvent::StoryConcertWUManager::Run(const OperationElem& step, float frame) {
  bool isDone = true;
  switch (step.operation_) {
    case OPERATION::SET:
      // A newly set picture has its own place, so a move under way must not drag it off.
      isMoveProcess_ = false;
      picture_->GetNode()->SetActive(true);
      picture_->SetPicture(scene_.parent_->svrAssetManager_->GetSprite(step.fileName_));
      if (picture_->GetPicture()) picture_->TakePictureSize();
      picture_->SetAlpha(0);
      filter_->SetAlpha(0);
      pos_ = step.pos_;
      picture_->GetNode()->SetLocalPosition({pos_, 0});
      break;
    case OPERATION::UNSET:
      picture_->SetPicture(nullptr);
      picture_->GetNode()->SetActive(false);
      currentFilterAlpha_ = 0;
      filter_->GetNode()->SetActive(false);
      break;
    case OPERATION::CLEAR_TO_DISP:
    case OPERATION::DISP_TO_CLEAR:
      // The alphas are members, so a fade carries on from frame to frame and starts from the value
      // the last one left.
      isDone = (step.operation_ == OPERATION::CLEAR_TO_DISP ? RaiseAlpha : LowerAlpha)(currentAlpha_, frame,
                                                                                       step.fadeTime_);
      picture_->SetAlpha(currentAlpha_);
      break;
    case OPERATION::FILTER_CLEAR_TO_DISP:
    case OPERATION::FILTER_DISP_TO_CLEAR:
      isDone = (step.operation_ == OPERATION::FILTER_CLEAR_TO_DISP ? RaiseAlpha : LowerAlpha)(
          currentFilterAlpha_, frame, step.fadeTime_);
      filter_->GetNode()->SetActive(currentFilterAlpha_ > 0);
      filter_->SetColor(step.color_.WithAlpha(currentFilterAlpha_));
      break;
  }
  return isDone;
}

void SubEvent::StoryConcertWUManager::Move(float frame) {
  currentMoveTime_ = std::min(currentMoveTime_ + frame, moveTime_);
  isMoveProcess_ = currentMoveTime_ < moveTime_;
  // Half a second into a move of two seconds gives 0.25. The last frame uses exactly 1, which also
  // avoids dividing by a move time of 0.
  const float way = isMoveProcess_ ? currentMoveTime_ / moveTime_ : 1;
  pos_ = moveStartPos_ + (moveTargetPos_ - moveStartPos_) * way;
  picture_->GetNode()->SetLocalPosition({pos_, 0});
}

}  // namespace game
