// The small figures on the stage of a story: who is there, where they walk and what they do.
//
// Scripts name them by number. Once placed, a number keeps its actor; erasing only takes it off the stage.
// What names a number that was never placed does nothing.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/scene/Template.h"
#include "game/story/SubEvent.h"
#include "game/story/cast/StoryMiniChara.h"

namespace game {

class StoryMiniCharaManager {
 public:
  explicit StoryMiniCharaManager(SubEvent& scene);

  void Update();  // once a frame
  void Update(float time);
  void CompulsionFinish();
  void Reset();

  bool CheckChara(int mc_id) const { return mcList_.Contains(mc_id); }
  StoryMiniChara* GetChara(int mc_id) const;  // null unless it is on the stage
  int GetRandomMCID() const;                  // -1 when nobody is there

  // --- On and off ---

  void AddChara(std::shared_ptr<SvrAssetManager> svr, int mc_id, int spine_id, int coord_id, float pos_x,
                float pos_y, int dir_id, bool transparent);
  void EraseChara(int mc_id);
  void EraseAllChara();
  void SetReservationEraseChara(int mc_id);  // when it has faded out
  void SetReservationEraseAllChara();

  // --- Looks ---

  void SetCharaFace(int mc_id, int face_id);
  void SetCharaMouthType(int mc_id, int type);
  void SetMouthNormal(int mc_id) { SetCharaMouthType(mc_id, StoryMiniChara::MOUTH_NORMAL); }  // may speak
  void SetMouthNormal(std::string_view mc_id);
  void SetMouthDefault(int mc_id) { SetCharaMouthType(mc_id, StoryMiniChara::MOUTH_DEFAULT); }  // may not
  void SetMouthDefault(std::string_view mc_id);
  void SetCharaCoord(int mc_id, int coord_id);  // below 0: everyone
  void SetColor(int mc_id, const engine::Color& color);
  void SetColor(int mc_id, int r, int g, int b, int a);  // 0 to 255
  void SetAlpha(int mc_id, float a_per);
  void SetFadeIn(int mc_id, float fade_time);
  void SetFadeOut(int mc_id, float fade_time);
  void SetFadeOutAll(float fade_time);
  void SetCharaShadow(int mc_id, bool shadow);

  // --- Where they look. What is reserved starts with the call for all of them; flash: at once ---

  void SetCharaDirection(int mc_id, int dir);
  void SetCharaDirection(int mc_id, engine::Vec2 target_pos);
  void SetCharaTurn(int mc_id, int dir, float speed, bool reservation);
  void SetCharaReservationTurn(int mc_id, int dir) { SetCharaTurn(mc_id, dir, 5, true); }
  void SetCharaAttentionTurn(int mc_id, int target_mc_id, float speed, bool reservation, bool flash);
  void SetCharaReservationAttentionTurn(int mc_id, int target_mc_id, float speed) {
    SetCharaAttentionTurn(mc_id, target_mc_id, speed, true, false);
  }
  void SetCharaIgnoreTurn(int mc_id, int target_mc_id, float speed, bool reservation, bool flash);
  void SetCharaReservationIgnoreTurn(int mc_id, int target_mc_id, float speed, bool reservation, bool flash) {
    SetCharaIgnoreTurn(mc_id, target_mc_id, speed, reservation, flash);
  }
  void SetCharaSameTurn(float speed, bool flash);

  // --- Where they go ---

  void SetCharaPos(int mc_id, float pos_x, float pos_y);
  void SetCharaMove(int mc_id, float pos_x, float pos_y, float speed, bool reservation, int motion_id);
  void SetCharaReservationMove(int mc_id, float pos_x, float pos_y) {
    SetCharaMove(mc_id, pos_x, pos_y, 1, true, StoryMiniChara::MOTION_TYPE_MOVE);
  }
  void SetCharaSameMove(float speed, bool flash);
  void SetCharaSameTimeMove(float sec, bool flash);
  void SetCharaApproachMove(int mc_id, int target_mc_id, float speed, float near_dis, bool flash);

  // --- What they do ---

  void SetShakeX(int mc_id, int num, float speed, float distance);
  void SetShakeY(int mc_id, int num, float speed, float distance);
  void StopShake(int mc_id);
  void SetCharaEmocon(int mc_id, int emocon_id);
  void EraseCharaEmocon(int mc_id);
  void EraseAllCharaEmocon();
  void SetCharaSigleAction(int mc_id, int action_id, int back_action_id);
  void SetCharaContinuationAction(int mc_id, int action_id);

  // --- Who talks ---

  void SetTalkChara(std::string_view chara_id_str);
  void SetTalkChara(const std::vector<std::string>& chara_id_str);
  void SetVoice(engine::Ref<engine::SoundSource> audio);  // their mouths follow it
  void SetVoice(float time);                              // or move for so many seconds, and one more
  void StopVoice();

  // --- What is under way: anybody's, or that of one ---

  bool CheckFadeInChara() const;
  bool CheckFadeInChara(int mc_id) const;
  bool CheckFadeOutChara() const;
  bool CheckMoveChara() const;
  bool CheckMoveChara(int mc_id) const;
  bool CheckTurnChara() const;
  bool CheckTurnChara(int mc_id) const;
  bool CheckActionChara() const;  // endless ones do not count
  bool CheckActionChara(int mc_id) const;
  bool GetProc() const;  // the reader has to wait

 private:
  using Actor = StoryMiniChara;
  using Test = bool (*)(const Actor&);
  Actor* Find(int mc_id) const;
  bool AnyInUse(Test test) const;
  bool IsInUse(int mc_id, Test test) const;
  static void LookAlong(Actor& actor, engine::Vec2 way, float speed, bool reservation, bool flash);
  static void Dress(Actor& actor);

  SubEvent& subEvent_;
  engine::Ref<engine::Node> parentMC_;
  engine::TemplatePtr m_Template;
  engine::OrderedMap<int, std::unique_ptr<Actor>> mcList_;
  std::vector<int> talkCharaID_;
};

}  // namespace game
