// One small figure that walks about a flat stage: in a story, in walk mode, on the decks.
//
//   StoryMiniChara actor;
//   actor.SetObject(loader, Instantiate(LoadTemplate("Prefab/Story/StoryMiniChara"), stage), 0, 0);
//   actor.SetChara(chara_id, spine_id, StoryMiniChara::FACE_TYPE_DEFAULT, 0, StoryMiniChara::MC_DIRECTION_S,
//                  x, y, false);
//   actor.Load(-1, 15);
//   actor.SetMove(x + 200, y, 300, false, StoryMiniChara::MOTION_TYPE_MOVE);
//   actor.Update(clock::FrameSeconds(), 0.2f);  // each frame
//
// Whoever places it owns it, drives it and may read and set its fields. Angles are those of a compass: 0 is
// up the stage, 90 right.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>

#include "engine/audio/SoundSource.h"
#include "engine/render/Renderable.h"
#include "game/assets/SvrAssetManager.h"
#include "game/figure/SpineControl.h"

namespace game {

class StoryMiniChara {
 public:
  template <class T>
  using Ref = engine::Ref<T>;
  using Vec2 = engine::Vec2;
  using Vec3 = engine::Vec3;
  using Color = engine::Color;

  static constexpr int MOUTH_NORMAL = 0;  // speaks
  static constexpr int MOUTH_DEFAULT = 1, MOUTH_OPEN = 2;
  static constexpr int FACE_TYPE_DEFAULT = 1, FACE_TYPE_HAPPY = 2;  // rows of MSpineFaceMotion
  static constexpr float FADE_TIME_SHORT = 0.1f, FADE_TIME_NORMAL = 0.3f, FADE_TIME_LONG = 0.8f;  // seconds
  static constexpr int EMOCON_NUM = 17;
  static constexpr int EMOCON_STATE_ST = 1, EMOCON_STATE_LP = 2, EMOCON_STATE_ED = 3;
  static constexpr Color SHADOW_COLOR{0, 0, 0, 0.6f};

  static constexpr int MC_DIRECTION_N = 1, MC_DIRECTION_NE = 2, MC_DIRECTION_E = 3, MC_DIRECTION_SE = 4,
                       MC_DIRECTION_S = 5, MC_DIRECTION_SW = 6, MC_DIRECTION_W = 7, MC_DIRECTION_NW = 8;
  // Rows of MSpineBodyMotion.
  static constexpr int MOTION_TYPE_DRINK = 5, MOTION_TYPE_ONIGIRI = 6, MOTION_TYPE_HAPPY = 8,
                       MOTION_TYPE_DEFAULT_STAND = 10, MOTION_TYPE_DEFAULT_SIT = 13, MOTION_TYPE_TALK = 16,
                       MOTION_TYPE_MOVE = 18, MOTION_TYPE_RUN = 19, MOTION_TYPE_GIFT = 28,
                       MOTION_TYPE_CAKE = 29, MOTION_TYPE_SP1 = 1001;
  static constexpr int MOVE_SE_CHANNEL = 6;
  static constexpr int MOVE_TYPE_SPEED = 1, MOVE_TYPE_SEC = 2;

  // To and fro along one axis.
  struct Shake {
    int num = 0;  // left
    float timer = 0, time = 0, distance = 0;

    void Start(int count, float seconds, float width);
    float Step(float seconds);  // how far off it is now
  };

  StoryMiniChara() = default;
  ~StoryMiniChara() { Release(); }
  StoryMiniChara(const StoryMiniChara&) = delete;
  StoryMiniChara& operator=(const StoryMiniChara&) = delete;

  // --- StoryMiniChara.cpp: set-up ---

  // `obj` is a copy of the template. An offset of 0 leaves the emotion icons where they are.
  void SetObject(std::shared_ptr<SvrAssetManager> svr, Ref<engine::Node> obj, float offset_eff_y,
                 float eff_z);
  void SetEmoconOffset(float offset_y);
  void SetChara(int chara_id, int spine_id, int expression_face_id, int coord_id, int direction_id,
                float pos_x, float pos_y, bool isZdepX);
  void Load(int Costume, float Scale);  // the figure, anew; below 0 for the costume of SetChara and SetCoord
  void Release();                       // the figure
  void SetUseFlag(bool f);              // also takes back a reserved erase
  void SetReservationErase() { eraseFlag_ = true; }  // when it has faded out
  void EraseChara();
  void Update(float time, float mix);  // seconds, and those in which one motion passes into the next
  void CompulsionFinish();             // moves, turns and fades are over at once

  // --- StoryMiniCharaLooks.cpp: face, colour, emotion icon, mouth. The changes tell whether there was one
  // ---

  bool SetExpressionFace(int expression_face_id);
  void SetMouthType(int type) { nowMouthType_ = type; }
  bool SetCoord(int coord_id);  // Load then puts it on
  void SetColor(const Color& color);
  void SetAlpha(float a_per);
  void SetFadeIn(float fade_time);
  void SetFadeOut(float fade_time);
  void SetFadeInFlag(bool flag) { fadeInFlag_ = flag; }
  void SetFadeOutFlag(bool flag) { fadeOutFlag_ = flag; }
  void SetShadow(bool shadow_flag);
  void SetProp(bool prop_flag);  // what it carries

  void SetEmocon(int emocon_id, bool isLoop);  // 0 to 16, as StoryEmocon counts them
  void EraseEmocon();
  static void EmoconPlay(engine::Node& icon, bool isLoop);

  void SetVoice(Ref<engine::SoundSource> audio);  // the mouth follows it
  void SetVoice(float time);                      // or moves for so many seconds
  void StopVoice();
  void SetTalkMouth() { MoveMouth(true); }
  void StopTalkMouth() { MoveMouth(false); }
  bool IsTalkMouth() const;
  bool IsAudioPlaying() const { return activeAudioSource_ && activeAudioSource_->IsPlaying(); }
  bool AudioCheck() const;  // whether it is heard just now

  // --- StoryMiniCharaMoves.cpp: places, turns, shakes. What is reserved waits for its start ---

  float GetPosZFromXY(float x, float y) const { return isZDependentOnX_ ? y - x / 100 : y; }
  void SetPos(float x, float y);
  void SetMove(float x, float y, float speed, bool reservation, int motion_id);  // units a second
  void StartReservationMove(float speed, bool flash);                            // flash: is there at once
  void StartReservationMove_Time(float sec, bool flash);

  static float GetDirection(int id);        // degrees
  static int GetDirectionID(float degree);  // north for angles just between two directions
  static float GetDirection(Vec2 way);      // 0 up to 360
  void SetDirection(int direction_id);
  void SetDirection(Vec2 target_pos);
  void LetDir(float dir, float speed, float time);  // one step; degrees in a sixtieth of a second
  void SetTurn(int dir, float speed, bool reservation);
  void SetTurnAngle(float dir, float speed, bool reservation);  // to the nearest direction
  void SetTurn(Vec2 target_pos);                                // only shows the side that looks there
  void StartReservationTurn(float speed, bool flash);

  void SetShakeX(int num, float speed, float distance);  // so often, seconds for each, width
  void SetShakeY(int num, float speed, float distance);
  void StopShake() { shakeX_.num = shakeY_.num = 0; }

  // --- StoryMiniCharaActions.cpp: motions of the body, steps ---

  // Now, or when the present motion has run through. Afterwards comes `back_motion_id`.
  void SetAction(int action_id, int back_motion_id, bool flash, bool loop, int loop_cnt);
  void EndAction();  // unless it is endless
  void ResetActionFlag() { isActionFlag_ = false; }
  void SetSpinePlay(std::string_view anim, bool is_reset, bool is_range, bool is_loop, float mix);
  void SetIsInterpolationOff(bool flag) { IsInterpolationOff = flag; }
  void SetMoveSe(std::string foot_step);  // the ground underfoot; silent when empty

  // --- State ---

  bool useFlag_ = false;  // on the stage; others need no update
  Ref<engine::Node> obj_;
  SpineControl::Pointer spine_;  // none until Load
  Ref<engine::Sprite> baseSprite_, shadowSprite_, dirArrowSprite_;
  Vec3 defaultBaseSpritePos_{0};
  std::array<Ref<engine::Node>, EMOCON_NUM> emoconObjects_;

  int nowCharaID_ = 0, nowSpineID_ = 0, nowCoordID_ = 0;
  int nowExpressionFaceID_ = FACE_TYPE_DEFAULT;
  int nowMouthType_ = MOUTH_NORMAL;
  Color nowColor_;
  bool isTalk_ = false;             // for owners
  bool isFaceDafaultFlag = false;   // the next motion shows its own face from then on
  bool IsInterpolationOff = false;  // motions are cut, not mixed

  bool isEmoconFlag_ = false, isEmoconEndFlag_ = false;
  int nowEmoconID_ = -1, emoconState_ = 0;

  Ref<engine::SoundSource> activeAudioSource_;
  float mouthTimer_ = 0, mouthTime_ = 0;

  bool fadeInFlag_ = false, fadeOutFlag_ = false, eraseFlag_ = false;
  float fadeTimer_ = 0, fadeTime_ = 0;

  Vec3 nowPosition_{0}, beforePosition_{0}, targetPosition_{0};
  bool isZDependentOnX_ = false;  // what stands further right lies in front
  bool isMoveFlag_ = false, isReservationMoveFlag_ = false, isMoveaArivalFlag_ = false;
  int moveType_ = MOVE_TYPE_SPEED, moveMotionID_ = MOTION_TYPE_MOVE;
  float moveSpeed_ = 0, moveSec_ = 0, moveElapsedSec_ = 0;

  float nowDirection_ = 0, targetDirection_ = 0;  // beyond a full turn while it turns
  int nowDirectionID_ = MC_DIRECTION_N;
  bool dirLeftFlag_ = true;  // the side that is shown
  bool isTurnFlag_ = false, isReservationTurnFlag_ = false;
  float turnSpeed_ = 0;

  bool isShakeFlag_ = false;
  Shake shakeX_, shakeY_;

  int nowMotionID_ = MOTION_TYPE_DEFAULT_STAND, nextMotionID1_ = MOTION_TYPE_DEFAULT_STAND,
      nextMotionID2_ = MOTION_TYPE_DEFAULT_STAND;
  float motionTimer_ = 0, motionTime_ = 0.5f;
  bool isActionFlag_ = false, isActionLoopFlag_ = false;
  int isActionLoopCnt_ = 0;
  bool isActionSeFlag_ = false;  // an owner plays a sound to the action
  int isActionSeInitType_ = 0, isActionSeChannel_ = 0;

  bool isMoveSeFlag_ = false;
  float moveSeInterval_ = 0;
  std::string footStep_;

 private:
  static bool IsResting(int motion_id) {
    return motion_id == MOTION_TYPE_DEFAULT_STAND || motion_id == MOTION_TYPE_DEFAULT_SIT;
  }
  void Place(float x, float y) { Place({x, y, GetPosZFromXY(x, y)}); }
  void Place(Vec3 position);
  void Arrive();
  void Face(int direction_id, float degree);
  void TurnSide();
  void ShowSide(bool isLeft);
  void ApplyFace();
  void HideEmocons();
  void MoveMouth(bool isMoving);
  std::string MotionName(int motion_id) const;
  void TakeNextMotion();

  void UpdateMove(float time);
  void UpdateTurn(float time);
  void UpdateShake(float time);
  void UpdateEmocon();
  void UpdateMotion(float time, float mix);
  void UpdateSteps();
  void UpdateMouth(float time);
  void UpdateFade(float time);

  std::shared_ptr<SvrAssetManager> m_Loader;  // for the sounds of steps
  bool m_HasProp = true;
  std::string m_Playing;  // the figure's motion
  bool m_IsMouthMoving = false;
};

}  // namespace game
