// The place behind people who talk, made of pictures on a canvas: sky, two bands of drifting clouds, and the
// place itself. For the loading screen, from pictures that ship inside the application.
#pragma once

#include <array>

#include "engine/ui/Image.h"

namespace game {

// What drifts. The clouds come round once in a period; the far ones are slower.
class StoryBgBase {
 public:
  static constexpr int SEASON_SPAU = 0, SEASON_SUM = 1, SEASON_WIN = 2, SEASON_NUM = 3;
  static constexpr float CLOUD_WIDTH = 2661.3777f, DEFAULT_CLOUD_TIME = 850;

  explicit StoryBgBase(engine::Node& element);

  void SetCloudTimer(float period);  // seconds; begins anew
  void Update(float time);           // 0: that of the frame

 protected:
  using Band = std::array<engine::Ref<engine::Node>, 2>;  // one behind the other, both as wide as the wrap

  Band cloudNearRect_, cloudFarRect_;

 private:
  static void Drift(const Band& band, float& timer, float period, float time);

  float cloudNearTimer_ = 0, cloudNearTime_ = 200;
  float cloudFarTimer_ = 0, cloudFarTime_ = 300;
};

class StoryBgRawImage : public StoryBgBase {
 public:
  explicit StoryBgRawImage(engine::Node& element);

  void LoadFromLoading(int background_id, int season);  // a key of the table; nothing happens without a row
  void SetColor(const engine::Color& color);
  void SetColor(float r, float g, float b, float a) { SetColor({r, g, b, a}); }
  void SetDefaultColor() { SetColor(1, 1, 1, 1); }

 private:
  using Image = engine::Ref<engine::RawImage>;

  Image skyRawImage_, mainRawImage_;
  std::array<Image, 2> cloudNearRawImage_, cloudFarRawImage_;
};

}  // namespace game
