// Somebody from the waist up, on the stage of a story or on any other screen:
//
//   StoryCharacter m_Chara;
//   m_Chara.SetGameObject(m_SvrAssetMgr, Find("CharaCanvas/NewStoryChara"));  // stands on that node
//   co_await m_Chara.LoadWU(StoryCharacter::GetWuID(StoryCharacter::FACE_TYPE_WU, 20, 1, 0, 0));
//   m_Chara.Update();                                  // each frame: blinks, speaks, moves
//   m_Chara.SetVoice(Sound::Get()->GetVoiceAudioSource(0));
//
// A face has a name of nine digits: its kind, three for the character, two for the costume, two for the face,
// one for a variant. While a face changes there are two pictures: the new one in front of the old one.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Living.h"
#include "engine/base/Step.h"
#include "game/story/cast/StoryCharaImageObject.h"

namespace game {

class StoryEmocon;

class StoryCharacter : public engine::Living {
 public:
  using Color = engine::Color;
  using Vec3 = engine::Vec3;
  using Step = engine::Step;

  enum class CharaEffect {
    EFFECT_WHITE = 0,
    EFFECT_BLACK = 1,
    EFFECT_OVERLAP = 2,
    EFFECT_WAIP = 3,
    EFFECT_NONE = 4,
    EFFECT_WHITE_SLOW = 5,
    EFFECT_BLACK_SLOW = 6,
    EFFECT_OVERLAP_SLOW = 7,
    EFFECT_SLIDE_LEFT = 8,
    EFFECT_SLIDE_RIGHT = 9,
    EFFECT_SLIDE_UP = 10,
    EFFECT_SLIDE_DOWN = 11,
    EFFECT_SLIDE_LEFT_SLOW = 12,
    EFFECT_SLIDE_RIGHT_SLOW = 13,
    EFFECT_SLIDE_UP_SLOW = 14,
    EFFECT_SLIDE_DOWN_SLOW = 15,
    EFFECT_SLIDE_LEFT_QUICK = 16,
    EFFECT_SLIDE_RIGHT_QUICK = 17,
    EFFECT_SLIDE_UP_QUICK = 18,
    EFFECT_SLIDE_DOWN_QUICK = 19,
  };
  enum class MOVE_EFFECT { NORMAL = 0, JUMP = 1, PENDULUM = 2 };

  static constexpr int FACE_TYPE_WU = 0, FACE_TYPE_BU = 1, FACE_TYPE_CUTIN = 4, FACE_MINI = 9;
  static constexpr int EYE_TYPE_NONE = StoryCharaImageObject::EYE_TYPE_NONE,
                       EYE_TYPE_OPEN = StoryCharaImageObject::EYE_TYPE_OPEN,
                       EYE_TYPE_CLOSE = StoryCharaImageObject::EYE_TYPE_CLOSE;
  static constexpr int MOUTH_TYPE_NONE = StoryCharaImageObject::MOUTH_TYPE_NONE,
                       MOUTH_TYPE_OPEN = StoryCharaImageObject::MOUTH_TYPE_OPEN,
                       MOUTH_TYPE_CLOSE = StoryCharaImageObject::MOUTH_TYPE_CLOSE;
  static constexpr float DEFAULT_FADE_SEC = 0.3f;
  static constexpr Color WU_EFFECT_NORMAL{1, 1, 1, 1};  // the light of the hour on people
  static constexpr Color WU_EFFECT_EVENING{1, 245 / 255.0f, 219 / 255.0f, 1};
  static constexpr Color WU_EFFECT_NIGHT{231 / 255.0f, 242 / 255.0f, 235 / 255.0f, 1};

  StoryCharacter();
  ~StoryCharacter() override;

  // --- Names of faces ---

  static std::string GetWuID(int type, int chara_id, int costume_id, int face, int diff);
  static int GetType(std::string_view wu_id);
  static int GetCharaID(std::string_view wu_id);
  static int GetCoordType(std::string_view wu_id);
  static int GetFaceType(std::string_view wu_id);
  // The layout and all pictures of a face (Address::Label::OfWuID names the label that brings them).
  static void RequestWU(SvrAssetManager& loader, const std::string& wu_id);
  static bool IsWULoading(const SvrAssetManager& loader, const std::string& wu_id);
  static bool IsWULoaded(const SvrAssetManager& loader, const std::string& wu_id);  // the layout, at least

  // --- Set-up ---

  // The character stands with the middle of its lower edge on the node, which lies in a canvas. For signs of
  // feeling it is made from "Prefab/Story/StoryChara".
  void SetGameObject(SubEvent* scene, engine::Node* object);  // in a story, with its loader
  void SetGameObject(std::shared_ptr<SvrAssetManager> loader, engine::Node* object);
  void Release();   // both pictures
  void SetUnuse();  // leaves the stage
  engine::Ref<engine::Node> GetObject() const { return baseObject_; }

  // --- Faces ---

  // Fetches a face and shows it in this colour. Nothing changes when it cannot be had.
  Step LoadWU(std::string id_str);
  Step LoadWU(std::string id_str, float alpha);
  Step LoadWU(std::string id_str, Color color);
  void SetNewFace(const std::string& face_id);  // in front of the present one; its pictures are loaded
  void FrontForBack();                          // the new face has become the present one

  // --- Coming, going and colours ---

  void SetBring(CharaEffect effect, bool is_fade, float sec);
  void SetErase(CharaEffect effect, bool is_fade, float sec, bool cross_fade);
  void SetColorBack(const Color& color);
  void SetColorBack(float r, float g, float b, float a) { SetColorBack(Color{r, g, b, a}); }
  void SetColorFront(const Color& color);
  void SetColorFront(float r, float g, float b, float a) { SetColorFront(Color{r, g, b, a}); }
  void SetBrightnessFront(const Color& color) { frontBrightness_ = color; }  // what the colour cannot exceed
  void SetWuEffectColor(const Color& color, bool is_flash);

  // --- Eyes, mouth, voice, accessories ---

  void SetEyeType(int type);
  // Eyes cannot fade: a request for that is only noted.
  void SetCloseEye(bool is_fade, float sec) { RequestEyes(closeEyeFlag_, EYE_TYPE_CLOSE, is_fade, sec); }
  void SetOpenEye(bool is_fade, float sec) { RequestEyes(openEyeFlag_, EYE_TYPE_NONE, is_fade, sec); }
  bool closeEyeFlag_ = false, openEyeFlag_ = false;
  float nowEyeTimer_ = 0, maxEyeTimer_ = 0;
  void SetMouthType(int type);
  void SetVoice(engine::Ref<engine::SoundSource> audio);
  void SetVoice(float time);  // the lips move without a voice
  void StopVoice();
  void SetAccessoryOn(int id) { SetAccessory(id, true); }  // 1 to 5
  void SetAccessoryOff(int id) { SetAccessory(id, false); }

  // --- Place and motion (StoryCharacterMotion.cpp) ---

  Vec3 GetPos() const;
  void SetPos(Vec3 pos, bool init);  // `init`: motions start from here and end here
  void SetPosX(float x);
  void SetPosY(float y);
  void SetPosZ(float z, bool is_init);
  void SetAngle(Vec3 degrees);
  void SetScale(float scale);
  void SetJump(int cnt, float interval, float sec, float height);
  void SetSlide(int cnt, float width, float sec);
  void SetPendulum(int cnt, float sec, float angle);
  void SetMove(float sec, Vec3 pos, MOVE_EFFECT effect, int effect_cnt, float effect_val, bool isSkip);
  void Update();  // once a frame

  // --- Signs of feeling ---

  void SetEmocon(int type);
  void SetBalloonFace(int face_id);  // in the balloon that is shown
  void EndEmocon(int emoconType);    // -1 for any

  // --- Kept for whoever directs the stage ---

  bool isUse_ = false;  // on stage
  int charaID_ = 0;
  std::string nowFaceID_, newFaceID_;
  bool isSetNewFlag_ = false;  // a new face is coming in
  int posNo_ = 0;              // the place in the row; -1 for a free one
  int orderInLayer_ = 0;
  int indicationProcNo_ = 0;  // the command that showed it
  bool talkActiveFlag_ = false;
  bool bringFlag_ = false, eraseFlag_ = false, jumpFlag_ = false, moveFlag_ = false;

 private:
  using Picture = std::unique_ptr<StoryCharaImageObject>;
  struct Repeat {  // a motion that runs some times
    bool isOn = false;
    int count = 0;
    float time = 0, length = 0;  // what is left of this one, and all of it
    void Start(int times, float seconds) { *this = {true, times, seconds, seconds}; }
    bool Advance(float seconds);  // false in the frame in which one of them ends
    float Passed() const { return 1 - time / length; }
  };

  StoryCharaImageObject* Speaking() const { return frontObject_ ? frontObject_.get() : backObject_.get(); }
  template <class Work>
  void ForPictures(Work work) {
    if (backObject_) work(*backObject_);
    if (frontObject_) work(*frontObject_);
  }
  void ResetFlag();
  void SetAccessory(int id, bool on);
  void RequestEyes(bool& flag, int type, bool is_fade, float sec);
  void ApplyColors();
  void UpdateWuEffectColor();
  void UpdateColorTimer(float time, Vec3& place);
  void UpdateMove(float time);
  float FrameTime(bool skipable) const;

  SubEvent* scene_ = nullptr;  // none beside stories
  std::shared_ptr<SvrAssetManager> svrAssetManager_;
  engine::Ref<engine::Node> baseObject_;
  engine::Ref<StoryEmocon> emocon_;
  Picture backObject_, frontObject_;

  Color backColor, frontColor;  // what is asked for; its alpha fades
  Color backBrightness_, frontBrightness_;
  Color wuEffectColor_ = WU_EFFECT_NORMAL, targetWuEffectColor_ = WU_EFFECT_NORMAL;
  float nowColorTimer_ = 0, maxColorTimer_ = 0;  // of coming and going
  CharaEffect bringEffect_ = CharaEffect::EFFECT_NONE, eraseEffect_ = CharaEffect::EFFECT_NONE;
  bool crossEraseFlag_ = false;

  Vec3 initPos_{0};
  Repeat m_Jump, m_Slide, m_Pendulum;
  float jumpHeight_ = 0, nowJumpIntervalTimer_ = 0, maxJumpIntervalTimer_ = 0;
  float slideWidth_ = 0, pendulumAngle_ = 0;
  Vec3 basePos_{0}, targetPos_{0};
  float nowMoveTimer_ = 0, maxMoveTimer_ = 0;
  MOVE_EFFECT moveEffect_ = MOVE_EFFECT::NORMAL;
  int moveEffectCnt_ = 1;
  float moveEffectVal_ = 0;
};

}  // namespace game
