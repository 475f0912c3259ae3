// Effects of particles: those that last until the script erases them, and those that pass.
//
// There are eight numbered cells, the first four for effects that last. Each shows one effect at a time, with
// a waist-up character, with a small figure or by itself, behind the people or before them.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/particles/ParticleSystem.h"
#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryLoopEffectManager {
 public:
  static constexpr int N_LAYERS = 8, N_SLOTS = 4, LAYER_INDEX_FOR_SHOT = N_SLOTS;
  static constexpr float LOOP_EFFECT_FIXED_SCALE = 64;  // effects are drawn in steps of so many units

  explicit StoryLoopEffectManager(SubEvent& scene);

  void Update();  // once a frame

  // The effect must have been asked for. A target is a character's number. An empty text stands for what the
  // script leaves out.
  void CommandDispLoopEffect(std::string_view fileName, int slot, std::string_view target,
                             std::string_view position);
  void CommandDispShotEffect(std::string_view fileName, std::string_view target, std::string_view position,
                             bool isWait, int slot);
  void CommandEraseLoopEffect(int slot, std::string_view fadeout);
  void CommandEraseLoopEffectAll(std::string_view fadeout);

  bool ShouldWait() const { return isWaitShotEffect_; }  // the script waits for those that pass

 private:
  enum Row { CANVAS_EXPAND, CANVAS_SHRINK, CANVAS_LENGTHWISE, CANVAS_MAX };  // small figures; none; people

  struct LayerElem {
    Ref<engine::Node> place_;
    Ref<engine::Node> effectObject_;  // none when the cell is free
    std::vector<Ref<engine::ParticleSystem>> particleSystems_;

    void Clear();
    bool HasStopped() const;
  };
  using Grid = std::array<std::array<LayerElem, N_LAYERS>, CANVAS_MAX>;
  struct Spot {
    Row row = CANVAS_SHRINK;
    bool isBack = true;
    engine::Vec3 position{0};
  };

  void Bind(Grid& grid, std::string_view side);
  Spot SpotOf(std::string_view target, std::string_view position) const;
  bool Show(std::string_view fileName, int slot, const Spot& spot);
  LayerElem* GetUseLayer(int index);  // null when no cell of that number is taken

  SubEvent& scene_;
  Grid backLayerElems_, frontLayerElems_;
  bool isWaitShotEffect_ = false;
};

}  // namespace game
