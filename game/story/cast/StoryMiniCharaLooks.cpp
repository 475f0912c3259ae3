// How a small figure looks: face, colour, emotion icon, mouth.
#include <algorithm>

#include "engine/particles/ParticleSystem.h"
#include "game/assets/data/MSpineFaceMotion.h"
#include "game/master/MasterData.h"
#include "game/story/cast/StoryMiniChara.h"

namespace game {

// Called for a new expression and again by SetSpinePlay after each start of a motion. An id
// without a row leaves the figure's face as it is.
void StoryMiniChara::ApplyFace() {
  const auto face = MasterData::Find(&MasterData::mSpineFaceMotion, nowExpressionFaceID_);
  if (face && spine_) spine_->m_Spine->SetFace(face->motionName);
}

bool StoryMiniChara::SetExpressionFace(int expression_face_id) {
  if (nowExpressionFaceID_ == expression_face_id) return false;
  // Kept even when there is no figure yet; the motion that Load starts then shows it.
  nowExpressionFaceID_ = expression_face_id;
  ApplyFace();
  return true;
}

bool StoryMiniChara::SetCoord(int coord_id) {
  if (nowCoordID_ == coord_id) return false;
  nowCoordID_ = coord_id;
  return true;
}

// --- Colour ---

void StoryMiniChara::SetColor(const Color& color) {
  nowColor_ = color;
  if (baseSprite_) baseSprite_->SetColor(color);
}

// Takes a share of the alpha in nowColor_ and leaves that colour unchanged, so repeated calls
// don't add up. With an alpha of 0.8, a share of 0.5 gives 0.4 for the base and the figure, and
// 0.3 for the shadow, which counts from its own 0.6.
void StoryMiniChara::SetAlpha(float a_per) {
  const float alpha = nowColor_.a * a_per;
  if (baseSprite_) baseSprite_->SetColor(nowColor_.WithAlpha(alpha));
  if (shadowSprite_) shadowSprite_->SetColor(SHADOW_COLOR.WithAlpha(SHADOW_COLOR.a * a_per));
  if (spine_) spine_->m_Spine->SetAlpha(alpha);
}

void StoryMiniChara::SetShadow(bool shadow_flag) {
  if (shadowSprite_) shadowSprite_->GetNode()->SetActive(shadow_flag);
  if (spine_) spine_->m_Spine->SetShadowActive(shadow_flag);
}

void StoryMiniChara::SetProp(bool prop_flag) {
  if (m_HasProp == prop_flag) return;
  // Remembered without a figure too, since Load reads it.
  m_HasProp = prop_flag;
  if (spine_) spine_->m_Spine->SetPropActive(prop_flag);
}

void StoryMiniChara::SetFadeIn(float fade_time) {
  fadeInFlag_ = true;
  fadeOutFlag_ = false;
  fadeTimer_ = 0;
  fadeTime_ = fade_time;
}

void StoryMiniChara::SetFadeOut(float fade_time) {
  SetFadeIn(fade_time);
  // SetFadeIn has just set one flag and cleared the other, so the swap leaves only the fade out.
  std::swap(fadeInFlag_, fadeOutFlag_);
}

void StoryMiniChara::UpdateFade(float time) {
  if (!fadeInFlag_ && !fadeOutFlag_) return;
  fadeTimer_ = std::min(fadeTimer_ + time, fadeTime_);
  const bool isOver = fadeTimer_ >= fadeTime_;
  // After 0.2 of 0.8 seconds the part is 0.25, which gives a share of 0.25 fading in and 0.75
  // fading out. A fade time of 0 is over at once and never gets to the division.
  const float part = isOver ? 1 : fadeTimer_ / fadeTime_;
  SetAlpha(fadeInFlag_ ? part : 1 - part);
  if (!isOver) return;
  // A reserved erase waits for a fade out; the end of a fade in leaves it standing.
  if (fadeOutFlag_ && eraseFlag_) {
    eraseFlag_ = false;
    EraseChara();
  }
  fadeInFlag_ = fadeOutFlag_ = false;
}

// --- The icon over the head ---

void StoryMiniChara::HideEmocons() {
  for (const Ref<Node>& icon : emoconObjects_) {
    if (icon) icon->SetActive(false);
  }
}

void StoryMiniChara::SetEmocon(int emocon_id, bool isLoop) {
  HideEmocons();
  emoconState_ = EMOCON_STATE_ST;
  isEmoconEndFlag_ = false;
  isEmoconFlag_ = true;
  if (emocon_id < 0 || emocon_id >= EMOCON_NUM) return;
  nowEmoconID_ = emocon_id;
  const Ref<Node>& icon = emoconObjects_[emocon_id];
  if (!icon) return;
  icon->SetActive(true);
  EmoconPlay(*icon, isLoop);
}

void StoryMiniChara::EmoconPlay(Node& icon, bool isLoop) {
  const Ref<ParticleSystem> effect = icon.Find<ParticleSystem>("Particle System");
  if (!effect) return;
  // Cleared and rewound so that an icon shown a second time plays from its beginning.
  effect->Clear();
  effect->Rewind();
  const Ref<ParticleSystem> inner = effect->GetNode()->Find<ParticleSystem>("Particle System (1)");
  if (inner && !isLoop) inner->SetLoops(false);
  effect->Play();
}

void StoryMiniChara::EraseEmocon() {
  if (isEmoconFlag_) isEmoconEndFlag_ = true;
}

// Goes one state further with each call and stays in the loop state until EraseEmocon has asked
// for the end. If that comes right after SetEmocon, the first call enters the loop, the second the
// end, and the third hides the icon.
void StoryMiniChara::UpdateEmocon() {
  if (!isEmoconFlag_) return;
  if (emoconState_ == EMOCON_STATE_ST) {
    emoconState_ = EMOCON_STATE_LP;
  } else if (emoconState_ == EMOCON_STATE_LP) {
    if (isEmoconEndFlag_) emoconState_ = EMOCON_STATE_ED;
  } else {
    HideEmocons();
    isEmoconFlag_ = false;
    nowEmoconID_ = -1;
  }
}

// --- The mouth ---

void StoryMiniChara::SetVoice(Ref<SoundSource> audio) {
  // Clears both the old source and the old times, so that only one of the two kinds of voice
  // drives the mouth.
  StopVoice();
  activeAudioSource_ = std::move(audio);
}

void StoryMiniChara::SetVoice(float time) {
  StopVoice();
  mouthTime_ = time;
}

void StoryMiniChara::StopVoice() {
  activeAudioSource_ = nullptr;
  mouthTimer_ = mouthTime_ = 0;
  StopTalkMouth();
}

void StoryMiniChara::MoveMouth(bool isMoving) {
  // Without a figure the flag stays as it is, so the first movement after Load still gets through.
  if (m_IsMouthMoving == isMoving || !spine_) return;
  m_IsMouthMoving = isMoving;
  spine_->m_Spine->SetMouthAnim(isMoving);
}

bool StoryMiniChara::IsTalkMouth() const {
  return nowMouthType_ == MOUTH_NORMAL && (mouthTime_ > mouthTimer_ || IsAudioPlaying());
}

bool StoryMiniChara::AudioCheck() const {
  // A voice given in seconds has no sound to measure and counts as heard throughout.
  if (mouthTime_ > 0) return true;
  if (!IsAudioPlaying()) return false;
  std::array<float, 128> samples;
  activeAudioSource_->CopySamples(samples);
  // One sample of the 128 at 0.01 or above is enough; in a pause of the speech there is none and
  // the mouth rests.
  return std::ranges::any_of(samples, [](float sample) { return sample >= 0.01f; });
}

void StoryMiniChara::UpdateMouth(float time) {
  if (mouthTime_ > 0) {
    // The time stands still while another mouth type is set, and the rest of it runs once the
    // mouth is normal again.
    if (nowMouthType_ == MOUTH_NORMAL) mouthTimer_ += time;
    if (mouthTimer_ >= mouthTime_) StopVoice();
  } else if (activeAudioSource_ && !IsAudioPlaying()) {
    StopVoice();
  }
  // Checked anew each time, so the mouth rests in the quiet parts of a voice that is still
  // playing.
  MoveMouth(IsTalkMouth() && AudioCheck());
}

}  // namespace game
