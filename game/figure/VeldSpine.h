// One small figure on the screen: what its body does, its face, blinking and speaking, its clothes.
//
//   figure->Play(SpineMotion::Body::happy_01, false, 0.2f).SetFace(SpineMotion::Face::egao);
//   figure->SetEyeAnim(true, false);
//   figure->AddNextMotion({"012_common_idle", "011_common_default", true, true, false});
//
// SpineControl makes them. Motions and faces that a skeleton lacks change nothing.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/render/Material.h"
#include "engine/scene/Component.h"
#include "engine/skeleton/SkeletonFigure.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/SpineMotion.h"

namespace game {

class VeldSpine : public engine::Component {
 public:
  enum class BaseType { DEFAULT, CRUTCH, FURISODE, CHILD, CAT, STANDALONE };
  struct MotionTrack {
    static constexpr int Body = 0, Face = 1, Mouth = 2, Eye = 3;
  };
  static constexpr int CRUTCH_CHARA = 9, FURISODE_CHARA = 17, DEFAULT_BODY_ID = 2000;
  static constexpr float MOUTH_SPEED = 0.12f;  // seconds for each shape of a speaking mouth

  void Init(int sd_id, BaseType type, std::string baseAddress);
  void Release();
  static void ResetAnimation();  // at the title

  // --- The body (VeldSpineMotions.cpp) ---

  VeldSpine& Play(std::string_view motion, bool loop, float mixDuration);
  // Instead of what is still queued by Play; each begins when the one before has ended.
  void AddNextMotion(MotionSet motion) { m_NextMotionSet.push_back(std::move(motion)); }
  void ClearNextMotion() { m_NextMotionSet.clear(); }
  bool IsPlayEnd() const;
  // Goes round between the motion's events "loop_start" and "loop_end", until Play or LoopEnd lets it run out
  // and continue with another one.
  VeldSpine& PlayRange(std::string_view motion);
  VeldSpine& LoopEnd(std::string_view motion, bool loop, float mixDuration);
  engine::SkeletonEntryPtr SetAnimation(int track, std::string_view motion, bool loop);
  engine::SkeletonEntryPtr AddAnimation(int track, std::string_view motion, bool loop, float delay,
                                        float mixDuration);
  static bool IsInstrumentMotion(std::string_view motion);
  VeldSpine& TimeScale(float timeScale);
  void UpdateMotion();  // shows the present state at once

  // --- The face ---

  VeldSpine& SetFace(std::string_view face);
  VeldSpine& SetEyeAnim(bool isActive, bool immediately);             // blinking
  VeldSpine& SetMouthAnim(bool isActive, float speed = MOUTH_SPEED);  // speaking

  // --- Looks (VeldSpineLooks.cpp) ---

  VeldSpine& SetAlpha(float alpha);
  void SetShadowActive(bool isActive);
  void SetPropActive(bool isActive);  // what it carries
  // So far left and right of the world's middle the figure is cut off; -1 for not at all.
  void SetClippingX(float left, float right);
  // The figure stays hidden until its clothes have arrived or failed.
  void StartLoadTexture(SvrAssetManager& loader, const std::string& address);
  void StartLoadTexture(SvrAssetManager& loader, const std::string& address3, const std::string& address4);
  void SetMainTexture(const engine::TexturePtr& texture);
  void SetMainTexture(const engine::TexturePtr& item3, const engine::TexturePtr& item4);
  bool m_IsTextureLoad() const { return !m_LoadTexKey.empty(); }

  engine::Ref<engine::SkeletonFigure> m_SkeletonAnimation;
  int m_SDID = 0;
  BaseType m_BaseType = BaseType::DEFAULT;
  std::string m_BaseAddress;
  std::string m_PlayBodyMotionName, m_PlayFaceMotionName;

  void OnUpdate() override;

 private:
  struct Clothes;  // two textures under way

  void Play_(std::string_view motion, bool loop, float mixDuration);
  void PlayAnimal(std::string_view motion, bool loop, float mixDuration);
  void EventTalk(engine::SkeletonEntry& entry, const engine::SkeletonEvent& event);
  std::string ConvertCharaMoition(std::string_view motion) const;
  static bool IsEnableMixDuration(std::string_view before, std::string_view after);
  void CheckAnimationAngle(std::string_view motion);
  void PlayNextMotion();

  static bool HasOwnFace(std::string_view motion);  // the motion moves the face itself
  void TakeFaceBack(std::string_view previousMotion);
  void SetEyeAnimation(std::string_view face);
  void SetMouthAnimation(std::string_view face);
  void ShowPart(int track, std::string_view face, std::string_view part);
  void ChangeMouth();

  void HideParts();
  void Hide();
  std::string AddKey();
  void RemoveKey(const std::string& key) { std::erase(m_LoadTexKey, key); }
  void Dress(const std::vector<std::pair<std::string_view, engine::TexturePtr>>& sheets);
  void ClipMaterials();

  std::vector<MotionSet> m_NextMotionSet;
  bool isMotionLoop = true;  // between two events, or nothing has been played yet
  bool isSetLoop = false;    // animationStart is known
  float animationStart = 0;
  float m_TimeScale = 1;

  bool m_MouthAnim = false, m_EyeAnim = false;
  float m_MouthAnimWait = 0, m_EyeAnimWait = 0;  // until the next shape, the next blink
  float m_MouthAnimSpeed = 0.4f;
  int m_NextMuthAnimNo = 0;
  std::string m_BackupMouthAnim, m_BackupEyeAnim;  // the faces to which mouth and eyes return

  std::vector<std::string> m_LoadTexKey;
  std::vector<engine::MaterialPtr> m_NewMaterials;  // this figure's own
  float m_BaseAlpha = 1;                            // 0 until the clothes are there
  float m_TargeAlpha = 1;
  float m_ClippingLeft = -1, m_ClippingRight = -1;
  bool m_IsShadowActive = true, m_IsPropActive = true;
};

}  // namespace game
