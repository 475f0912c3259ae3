// One face of a waist-up character: up to fifteen pictures on one canvas, put together in a texture. It
// blinks by itself and moves its lips with a voice.
//
// The file "wu_ID" tells where each part lies, "wu_ID_PART" is its picture. Both must have been loaded.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>

#include "engine/audio/SoundSource.h"
#include "engine/base/Geometry.h"
#include "engine/render/Collage.h"
#include "engine/scene/Node.h"
#include "engine/ui/Image.h"
#include "game/story/StorySubEvent.h"

namespace game {

class SvrAssetManager;

class StoryCharaImageObject {
 public:
  static constexpr int EXPRESSION_BODY = 0;
  static constexpr int EXPRESSION_E0 = 1;  // eyes: open, half closed, closed
  static constexpr int EXPRESSION_M0 = 4;  // mouths: between words, three that speak, closed
  static constexpr int EXPRESSION_M4 = 8;
  static constexpr int EXPRESSION_HAIRLINE = 9;
  static constexpr int EXPRESSION_ACCESSORY1 = 10;
  static constexpr int MAX_EXPRESSION = 15, EXPRESSION_E_NUM = 3, EXPRESSION_M_NUM = 5, ACCESSORY_NUM = 5;
  static const std::array<const char*, MAX_EXPRESSION> PART_NAMES;

  static constexpr int EYE_TYPE_NONE = 0, EYE_TYPE_OPEN = 1, EYE_TYPE_CLOSE = 2;        // 0 blinks
  static constexpr int MOUTH_TYPE_NONE = 0, MOUTH_TYPE_OPEN = 1, MOUTH_TYPE_CLOSE = 2;  // 0 speaks

  StoryCharaImageObject(SubEvent* scene, engine::Node* parent, std::string name);
  ~StoryCharaImageObject();
  StoryCharaImageObject(const StoryCharaImageObject&) = delete;
  StoryCharaImageObject& operator=(const StoryCharaImageObject&) = delete;

  void Convert(std::string_view wu_id, const SvrAssetManager& loader);
  void SetName(std::string name);
  void SetColor(const engine::Color& color);
  void SetAccessory(int no, bool on);  // 1 to 5

  void SetEye(int idx);
  void SetMouth(int idx);
  void Update(float time);

  int eyeType_ = EYE_TYPE_NONE, mouthType_ = MOUTH_TYPE_NONE;
  engine::Ref<engine::SoundSource> activeAudioSource;  // the voice that the lips follow
  float mouthOperateTimer_ = 0;                        // so long they move without one

 private:
  static constexpr int SLOT_NUM = 9;  // body, eyes, mouth, hair and the accessories

  struct Data {
    bool isActive = false;
    engine::Rect place;  // on the canvas
    engine::PicturePtr sprite;
  };

  void Place(std::string_view layout, const std::string& address, const SvrAssetManager& loader);
  void Show(int slot, int expression);
  void Lay(int slot);
  void UpdateEye(float time);
  void UpdateMouth(float time);
  bool AudioCheck();

  SubEvent* scene_;  // none beside stories
  engine::Ref<engine::Node> baseObject_;
  engine::Ref<engine::RawImage> picture_;
  std::unique_ptr<engine::Collage> collage_;
  std::array<int, SLOT_NUM> shown_{};  // the expression in each slot
  std::array<bool, SLOT_NUM> isHidden_{};
  std::array<Data, MAX_EXPRESSION> expression;
  int nowEyeIdx_ = 0, nowMouthIdx_ = 0;
  float eye_timer_ = 0, eye_wink_timer_ = 0;  // until the next blink, and left of this one
  float mouth_timer_ = 0;                     // so long the mouth keeps its shape
  std::array<float, 128> spectrum{};
};

}  // namespace game
