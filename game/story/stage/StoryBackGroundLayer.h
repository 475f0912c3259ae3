// One of the two layers behind a story. It shows a place where people talk, or a small stage.
#pragma once

#include <deque>

#include "game/story/stage/StoryBackGroundManager.h"
#include "game/story/stage/StoryBg.h"

namespace game {

class SubEvent::StoryBackGroundManager::LayerElem {
 public:
  enum class OPERATION {
    SET_BG,
    SET_MC_BG,
    UNSET_BG,
    BG_CLEAR_TO_DISP,
    BG_DISP_TO_CLEAR,
    FILTER_CLEAR_TO_DISP,
    FILTER_DISP_TO_CLEAR,
  };
  struct OperationElem {
    OPERATION operation_;
    float fadeTime_ = 0;
    engine::Color color_ = {};  // the light of a place, or the colour of a flash
    int talkBackGroundId_ = -1;
  };

  LayerElem(SubEvent& scene, Ref<engine::Node> base);

  void Clear();  // takes everything away and forgets what was still to do
  void Release() { storyBG_->Release(); }
  void Add(OperationElem step) { operationElems_.push_back(step); }
  void SetPlace(bool isMC, engine::Vec2 place);  // of the pictures in the layer
  void Move(engine::Vec2 target, float time);    // of the layer
  void Update(float frame);

  bool IsBusy() const { return !operationElems_.empty(); }
  bool IsShown() const { return storyBG_->GetNode()->Active() || miniCharaBG_->Active(); }
  float Alpha() const { return currnetAlpha_; }
  void DrawWith(float alpha);  // of what it shows by itself
  void Hide();
  void BringToFront() { baseRect_->SetIndex(N_LAYERS - 1); }

 private:
  using ImageRef = Ref<engine::Image>;

  void Run(float frame);
  void ShowPlace(int id);
  void ShowStage(int id);
  void Unset();
  void SetColor(const engine::Color& color);
  void SetFilter(const engine::Color& color);

  SubEvent& scene_;
  Ref<engine::Node> baseRect_;
  std::deque<OperationElem> operationElems_;
  bool isMC_ = false;
  engine::Color brightness_;
  float currnetAlpha_ = 0, currentFilterAlpha_ = 0;

  Ref<StoryBg> storyBG_;
  Ref<engine::Node> miniCharaBG_;
  ImageRef stageSky_[2], stageTop_, stageBottom_[2];
  float skyTimer_ = 0;
  ImageRef frame_, filter_;

  bool isMove_ = false;
  float moveTimer_ = 0, moveTime_ = 0;
  engine::Vec2 moveBasePos_{}, moveTargetPos_{};
};

}  // namespace game
