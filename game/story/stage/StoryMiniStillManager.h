// Small pictures that slide into the screen, before the characters or behind them.
//
// Scripts speak of two slots. A picture that leaves its slot keeps its layer until it has faded, so there are
// four layers on each side. Commands of one frame start together.
#pragma once

#include <array>
#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Image.h"
#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryMiniStillManager {
 public:
  static constexpr int N_LAYERS = 4, N_SLOTS = 2;
  static constexpr float FADE_TIME_DEFAULT = 0.8f, FADE_TIME_SLOW = 1.6f;
  static constexpr float MINI_STILL_SLIDE_START = -50;  // units below its place
  static constexpr int USUAL_SPEED = 60;                // units a second

  explicit StoryMiniStillManager(SubEvent& scene);

  void Update();  // once a frame

  // An empty text stands for what the script leaves out; a slot that is none for the first.
  void CommandDispMiniStill(std::string fileName, int slot, std::string effect, std::string target,
                            std::string position, std::string fixed);
  void CommandMoveMiniStill(int slot, std::string position, int speed);
  void CommandEraseMiniStill(int slot, std::string effect);
  void CommandEraseAllMiniStill(std::string effect);

  bool GetProc() const;  // something comes, moves or goes

 private:
  enum class OPERATION {
    SET_MINI_STILL,
    UNSET_MINI_STILL,
    MINI_STILL_CLEAR_TO_DISP,
    MINI_STILL_DISP_TO_CLEAR,
    OPERATION_FINISH,  // the layer is free again
    FILTER_CLEAR_TO_DISP,
    FILTER_DISP_TO_CLEAR,
  };
  struct OperationElem {
    OPERATION operation_;
    float fadeTime_ = 0;
    engine::Color color_ = {};
    std::string fileName_ = {};
    engine::Vec2 pos_{0};
  };
  struct LayerElem {
    int slotId = -1;                       // below 0 when it is free
    bool isEnableOperateBySlotId = false;  // it still has its slot
    Ref<engine::RawImage> rawImage_;
    std::deque<OperationElem> operationElems_;
    engine::Vec2 pos_{0};
    float currnetAlpha_ = 0;
    float currentSlide_ = 0, slideSpendTime_ = 0;
    engine::Vec2 moveTargetPos_{0};
    float moveSpeed_ = 0;
    bool isMoveProcess_ = false;

    bool Has(int slot) const { return slotId == slot && isEnableOperateBySlotId; }
    void Move(float frame);
  };
  using Layers = std::array<LayerElem, N_LAYERS>;

  void Queue(std::function<void()> command);
  void Display(const std::string& fileName, int slot, const std::string& effect, bool isInWorld,
               engine::Vec2 position, bool isFixed);
  void Erase(int slot, const std::string& effect);
  void Update(LayerElem& layer, float frame);
  bool Run(LayerElem& layer, const OperationElem& step, float frame);  // true when it is done
  void ShowPicture(LayerElem& layer, const OperationElem& step);
  std::vector<LayerElem*> AllLayers();  // the back ones first

  SubEvent& scene_;
  std::vector<std::function<void()>> commandQueue_;
  int nCommandWaitFrames_ = 0;
  Ref<engine::Image> filter_;
  float currentFilterAlpha_ = 0;
  Layers layerElems_, backLayerElems_;
};

}  // namespace game
