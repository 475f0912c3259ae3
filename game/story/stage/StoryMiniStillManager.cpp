/*
 * Shows small pictures on four layers a side and animates them through queues of steps. Commands
 * are stored as closures and run later by Update; they give a layer its slot and append steps, and
 * each layer then works on its front step once a frame. An erased layer gives up its slot at once
 * but keeps slotId until OPERATION_FINISH, so the next picture of that slot can come in on another
 * layer while the old one fades. The filter and its alpha are shared by the layers of both sides.
 */
#include "game/story/stage/StoryMiniStillManager.h"

#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/story/StorySubEvent.h"
#include "game/story/stage/PictureEffect.h"

namespace game {
namespace {

int KnownSlot(int slot) {
  return slot >= 0 && slot < SubEvent::StoryMiniStillManager::N_SLOTS ? slot : 0;
}

// Scripts count y downwards and nodes count it upwards, so (30, 40) becomes (30, -40).
Vec2 ReadPlace(std::string_view position) {
  return ReadPosition(position) * Vec2(1, -1);
}

}  // namespace

SubEvent::StoryMiniStillManager::StoryMiniStillManager(SubEvent& scene) : scene_(scene) {
  const auto bind = [](Layers& layers, const Ref<Node>& parent) {
    for (int i = 0; i < N_LAYERS; ++i) {
      layers[i].rawImage_ = parent->Need<RawImage>(Format("MiniStill_{0}", i + 1));
      layers[i].rawImage_->GetNode()->SetActive(false);
    }
  };
  const Ref<Node> front = scene.Need("MiniStillCanvas/RectMask");
  bind(layerElems_, front);
  bind(backLayerElems_, scene.Need("BackStillCanvas/RectMask"));
  filter_ = front->Need<Image>("MiniStill_Filter");
  filter_->GetNode()->SetActive(false);
}

std::vector<SubEvent::StoryMiniStillManager::LayerElem*> SubEvent::StoryMiniStillManager::AllLayers() {
  std::vector<LayerElem*> layers;
  for (Layers* side : {&backLayerElems_, &layerElems_}) {
    for (LayerElem& layer : *side) layers.push_back(&layer);
  }
  return layers;
}

// --- Commands ---

void SubEvent::StoryMiniStillManager::Queue(std::function<void()> command) {
  commandQueue_.push_back(std::move(command));
  // The next Update lowers this to 0 and the one after it to -1, and only then does the queue run.
  // A further command sets it back to 1, so commands given in one frame run together.
  nCommandWaitFrames_ = 1;
}

void SubEvent::StoryMiniStillManager::CommandDispMiniStill(std::string fileName, int slot, std::string effect,
                                                           std::string target, std::string position,
                                                           std::string fixed) {
  if (fileName.empty()) return;
  // The closure owns its texts because it runs after this call has returned. The target and fixed
  // texts are reduced to flags here: one exact word puts the picture behind, the other keeps it
  // from sliding.
  Queue([this, fileName = std::move(fileName), slot = KnownSlot(slot), effect = std::move(effect),
         isInWorld = target == "ワールド中央", place = ReadPlace(position),
         isFixed = fixed == "是"] { Display(fileName, slot, effect, isInWorld, place, isFixed); });
}

void SubEvent::StoryMiniStillManager::CommandEraseMiniStill(int slot, std::string effect) {
  Queue([this, slot = KnownSlot(slot), effect = std::move(effect)] { Erase(slot, effect); });
}

void SubEvent::StoryMiniStillManager::CommandEraseAllMiniStill(std::string effect) {
  for (int slot = 0; slot < N_SLOTS; ++slot) CommandEraseMiniStill(slot, effect);
}

void SubEvent::StoryMiniStillManager::CommandMoveMiniStill(int slot, std::string position, int speed) {
  // The layer is looked for when the command runs, not now, so a move given right after a display
  // finds the layer which that display has just taken.
  Queue([this, slot = KnownSlot(slot), place = ReadPlace(position), speed = speed > 0 ? speed : USUAL_SPEED] {
    LayerElem* found = nullptr;
    for (LayerElem* layer : AllLayers()) {
      if (layer->Has(slot)) found = layer;
    }
    if (!found) return;
    found->moveTargetPos_ = place;
    found->moveSpeed_ = static_cast<float>(speed);
    found->isMoveProcess_ = true;
  });
}

void SubEvent::StoryMiniStillManager::Display(const std::string& fileName, int slot,
                                              const std::string& effect, bool isInWorld, Vec2 position,
                                              bool isFixed) {
  for (LayerElem* layer : AllLayers()) {
    // The former picture leaves with the effect of the new one. It gives up the slot here, so at
    // most one layer answers to a slot.
    if (layer->Has(slot)) Erase(slot, effect);
  }
  Layers& side = isInWorld ? backLayerElems_ : layerElems_;
  // Free means slotId below 0. A layer that is still fading out does not qualify, and when the
  // side has none left the picture is not shown.
  const auto layer = std::ranges::find_if(side, [](const LayerElem& each) { return each.slotId < 0; });
  if (layer == side.end()) return;
  layer->slotId = slot;
  layer->isEnableOperateBySlotId = true;
  const auto change = PictureEffect::Of(effect);
  if (!change) return;

  const bool isFlash = change->IsFlash();
  const float time = change->Seconds(FADE_TIME_DEFAULT, FADE_TIME_SLOW);
  auto& steps = layer->operationElems_;
  // A flash raises the filter first, changes the picture beneath it with a fade time of 0, then
  // lowers the filter. Without a flash the picture itself fades over time.
  if (isFlash) steps.push_back({OPERATION::FILTER_CLEAR_TO_DISP, time, change->color});
  steps.push_back({OPERATION::SET_MINI_STILL, 0, {}, fileName, position});
  steps.push_back({OPERATION::MINI_STILL_CLEAR_TO_DISP, isFlash ? 0 : time});
  if (isFlash) steps.push_back({OPERATION::FILTER_DISP_TO_CLEAR, time, change->color});
  layer->slideSpendTime_ = time;
  // A fixed picture starts at its place and so has no way to slide; others start 50 units below.
  layer->currentSlide_ = isFixed ? 0 : MINI_STILL_SLIDE_START;
}

void SubEvent::StoryMiniStillManager::Erase(int slot, const std::string& effect) {
  for (Layers* side : {&layerElems_, &backLayerElems_}) {
    const auto layer = std::ranges::find_if(*side, [slot](const LayerElem& each) { return each.Has(slot); });
    if (layer == side->end()) continue;
    // From here on Has is false and commands for the slot pass this layer by, while slotId still
    // keeps Display from taking it.
    layer->isEnableOperateBySlotId = false;
    const auto change = PictureEffect::Of(effect);
    if (!change) return;
    const bool isFlash = change->IsFlash();
    const float time = change->Seconds(FADE_TIME_DEFAULT, FADE_TIME_SLOW);
    auto& steps = layer->operationElems_;
    // Appended behind steps still waiting, so a picture erased while it comes in finishes coming
    // in first.
    if (isFlash) steps.push_back({OPERATION::FILTER_CLEAR_TO_DISP, time, change->color});
    steps.push_back({OPERATION::MINI_STILL_DISP_TO_CLEAR, isFlash ? 0 : time});
    steps.push_back({OPERATION::UNSET_MINI_STILL});
    if (isFlash) steps.push_back({OPERATION::FILTER_DISP_TO_CLEAR, time, change->color});
    // Last, so that the layer is not given away while its own filter step is still to run.
    steps.push_back({OPERATION::OPERATION_FINISH});
    return;
  }
}

// --- Frame by frame ---

bool SubEvent::StoryMiniStillManager::GetProc() const {
  const auto isBusy = [](const LayerElem& layer) {
    return !layer.operationElems_.empty() || layer.isMoveProcess_;
  };
  // Waiting commands count as well; otherwise a caller asking right after a command would find
  // nothing to wait for.
  return !commandQueue_.empty() || std::ranges::any_of(layerElems_, isBusy) ||
         std::ranges::any_of(backLayerElems_, isBusy);
}

void SubEvent::StoryMiniStillManager::Update() {
  const float frame = scene_.GetTime(1, true);
  if (--nCommandWaitFrames_ < 0) {
    // The queue is emptied before its commands run, so one that queued another would not change
    // the vector being walked.
    for (const auto& command : std::exchange(commandQueue_, {})) command();
  }
  for (LayerElem* layer : AllLayers()) Update(*layer, frame);
  // Moves come after the steps, so a picture set in this frame has its starting pos_ before it
  // moves. The node shows the new pos_ in the next frame.
  for (LayerElem* layer : AllLayers()) layer->Move(frame);
}

void SubEvent::StoryMiniStillManager::LayerElem::Move(float frame) {
  if (!rawImage_->GetTexture()) {
    isMoveProcess_ = isMoveProcess_ && !operationElems_.empty();  // it waits for a picture that is to come
    return;
  }
  if (!isMoveProcess_) return;
  const float way = moveSpeed_ * frame;
  // Each axis is limited by itself. At speed 60 and a frame of 0.5, way is 30, and a distance of
  // (100, 10) moves by (30, 10); the shorter axis arrives first and neither overshoots.
  pos_ += glm::clamp(moveTargetPos_ - pos_, -way, way);
  isMoveProcess_ = pos_ != moveTargetPos_;
}

void SubEvent::StoryMiniStillManager::Update(LayerElem& layer, float frame) {
  if (layer.rawImage_->GetTexture()) {
    const float way = layer.slideSpendTime_ > 0 ? frame / layer.slideSpendTime_ : 1;
    // The start is negative, so subtracting raises the slide towards 0, where it is capped. With a
    // time of 0.8 a frame of 0.1 is an eighth of the way: -50 becomes -43.75. A time of 0 goes the
    // whole way at once.
    layer.currentSlide_ = std::min(layer.currentSlide_ - MINI_STILL_SLIDE_START * way, 0.f);
    layer.rawImage_->GetNode()->SetLocalPosition({layer.pos_.x, layer.pos_.y + layer.currentSlide_, 0});
  }
  auto& steps = layer.operationElems_;
  // At most one step ends in a frame, and a step is removed only after Run has finished reading
  // it.
  if (!steps.empty() && Run(layer, steps.front(), frame)) steps.pop_front();
}

bool SubEvent::StoryMiniStillManager::Run(LayerElem& layer, const OperationElem& step, float frame) {
  bool isDone = true;
  switch (step.operation_) {
    case OPERATION::SET_MINI_STILL:
      ShowPicture(layer, step);
      break;
    case OPERATION::UNSET_MINI_STILL:
      layer.rawImage_->SetTexture(nullptr);
      layer.rawImage_->GetNode()->SetActive(false);
      break;
    case OPERATION::MINI_STILL_CLEAR_TO_DISP:
    case OPERATION::MINI_STILL_DISP_TO_CLEAR:
      isDone = (step.operation_ == OPERATION::MINI_STILL_CLEAR_TO_DISP ? RaiseAlpha : LowerAlpha)(
          layer.currnetAlpha_, frame, step.fadeTime_);
      layer.rawImage_->SetAlpha(layer.currnetAlpha_);
      break;
    case OPERATION::OPERATION_FINISH:
      layer.slotId = -1;
      // An unfinished move ends with its picture, so the next one on this layer does not inherit
      // it.
      layer.isMoveProcess_ = false;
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

void SubEvent::StoryMiniStillManager::ShowPicture(LayerElem& layer, const OperationElem& step) {
  PicturePtr picture = scene_.parent_->svrAssetManager_->GetSprite(Address::StoryMiniStill(step.fileName_));
  if (!picture) picture = LoadPicture("Story/ms_ev/ms_ev_cutin_999");
  // With neither the picture nor its substitute the step still counts as done, and the layer goes
  // on without a texture.
  if (!picture) return;
  layer.rawImage_->SetTexture(picture->texture);
  layer.rawImage_->SetAlpha(layer.currnetAlpha_);
  layer.pos_ = step.pos_;
  const Ref<Node> node = layer.rawImage_->GetNode();
  node->SetActive(true);
  node->SetWidth(picture->Width());
  node->SetHeight(picture->Height());
  // Update placed the layer before this step ran, when there was no texture yet, so the first
  // frame has to be placed here.
  node->SetLocalPosition({layer.pos_.x, layer.pos_.y + layer.currentSlide_, 0});
}

}  // namespace game
