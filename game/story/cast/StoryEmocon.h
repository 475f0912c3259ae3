// The signs of feeling that pop up beside a character's head: one object below this node for each kind, named
// by its number, of which at most one is shown. They move by themselves.
#pragma once

#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace game {

class StoryEmocon : public engine::Component {
 public:
  enum EmoconType {
    EMOCON_NONE = -1,
    EMOCON_FLOWER = 0,
    EMOCON_MERRY,
    EMOCON_SURPISE,
    EMOCON_NOTE,
    EMOCON_SWEAT,
    EMOCON_GLOOMY,
    EMOCON_SHOCK,
    EMOCON_NOTICE,
    EMOCON_QUESTION,
    EMOCON_STROKE,
    EMOCON_HEART,
    EMOCON_ANGER,
    EMOCON_HASTY,
    EMOCON_SIGH,
    EMOCON_SILENCE,
    EMOCON_SURPRISE_BALLOON,
    EMOCON_HEART_BALLOON,
    EMOCON_CHARA_BALOON,  // with a face in it
  };

  // The point is counted from the middle of the upper edge of the character's node.
  void Set(int type, engine::Vec2 chara_base_pos);
  void SetFace(engine::TexturePtr face);  // of EMOCON_CHARA_BALOON
  void SetAlpha(float alpha);             // it fades with its character
  void End() { isFinish_ = true; }        // gone in the next frame
  void End2();
  int Type() const { return type_; }  // EMOCON_NONE when nothing is shown

  void OnUpdate() override;

 private:
  int type_ = EMOCON_NONE;
  bool isFinish_ = false;
};

}  // namespace game
