// A small figure who stands beside a wheel, plays while it turns and is glad of the prize.
#pragma once

#include <memory>
#include <string_view>

#include "game/assets/SvrAssetManager.h"
#include "game/figure/SpineControl.h"

namespace game {

class WheelHost {
 public:
  WheelHost(engine::Node* parent, int chara_id, int sd_id, int layer);

  void PlayMotion(std::string_view body, std::string_view face, bool eyeAnim, bool loop,
                  float mix = 0.2f) const;
  void PlayIdle() const;
  void PlayInstrumentsMotion() const;  // who has no instrument idles
  void SetDirection(bool left);
  void SayGreeting(const std::shared_ptr<SvrAssetManager>& loader) const;
  void SayJoy(const std::shared_ptr<SvrAssetManager>& loader) const;

  SpineControl::Pointer Spine;
  int CharaID, SDID;

 private:
  bool isFaceLeft = false;
};

}  // namespace game
