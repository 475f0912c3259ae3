/*
 * Puts a face on one node of a canvas and changes it without a gap. SetNewFace builds a picture in
 * front and may turn the former front one into the back; FrontForBack ends the change by making
 * the front picture the back one. LoadWU does not take that last step, so its face stays in front.
 * SetBring and SetErase start fades over one common timer, and ApplyColors works out what both
 * pictures show. Without a node SetNewFace does nothing, so SetGameObject comes first.
 */
#include "game/story/cast/StoryCharacter.h"

#include <algorithm>

#include "engine/base/Number.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/master/MasterData.h"
#include "game/story/cast/StoryEmocon.h"
#include "game/story/data/MStoryCharaData.h"
#include "game/story/data/MStoryWUPartsData.h"

namespace game {

StoryCharacter::StoryCharacter() = default;

StoryCharacter::~StoryCharacter() = default;

// --- Names of faces ---

std::string StoryCharacter::GetWuID(int type, int chara_id, int costume_id, int face, int diff) {
  return Address::WuID(type, chara_id, costume_id, face, diff);
}

// The digits are cut out of the whole number: "402001230" gives kind 4 here, 4020 % 1000 = 20 in
// GetCharaID and 402001 % 100 = 1 in GetCoordType. Text that is no number counts as 0.
int StoryCharacter::GetType(std::string_view wu_id) {
  return ReadInt(wu_id).value_or(0) / 100'000'000;
}

int StoryCharacter::GetCharaID(std::string_view wu_id) {
  return ReadInt(wu_id).value_or(0) / 100'000 % 1000;
}

int StoryCharacter::GetCoordType(std::string_view wu_id) {
  return ReadInt(wu_id).value_or(0) / 1000 % 100;
}

int StoryCharacter::GetFaceType(std::string_view wu_id) {
  return ReadInt(wu_id).value_or(0) / 100 % 100;
}

namespace {

// Without a table or a row for the face it names all fifteen parts, so some of these pictures may
// not exist. That is why IsWULoaded asks for the layout alone.
std::vector<std::string> PicturesOf(const std::string& wu_id) {
  std::vector<std::string> addresses;
  const auto add = [&](std::string_view part) { addresses.push_back(Format("wu_{0}_{1}", wu_id, part)); };
  const MasterData* tables = MasterData::Get();
  const Row<MStoryWUPartsData::One> row =
      tables && tables->mStoryWUPartsData ? tables->mStoryWUPartsData->Get(wu_id) : nullptr;
  if (row) {
    for (const std::string& part : row->parts_list) add(part);
  } else {
    for (const char* part : StoryCharaImageObject::PART_NAMES) add(part);
  }
  return addresses;
}

}  // namespace

void StoryCharacter::RequestWU(SvrAssetManager& loader, const std::string& wu_id) {
  loader.RequestBinary("wu_" + wu_id);
  for (const std::string& picture : PicturesOf(wu_id)) loader.RequestSprite(picture);
}

bool StoryCharacter::IsWULoading(const SvrAssetManager& loader, const std::string& wu_id) {
  // Only this state counts as loading. A picture that ended in any other state does not hold up
  // the wait in LoadWU.
  constexpr auto LOADING = SeverAsset::Status::REQUESTED;
  if (loader.GetBinaryStatus("wu_" + wu_id) == LOADING) return true;
  const std::vector<std::string> pictures = PicturesOf(wu_id);
  return std::any_of(pictures.begin(), pictures.end(),
                     [&](const std::string& picture) { return loader.GetSpriteStatus(picture) == LOADING; });
}

bool StoryCharacter::IsWULoaded(const SvrAssetManager& loader, const std::string& wu_id) {
  return loader.GetBinaryStatus("wu_" + wu_id) == SeverAsset::Status::COMPLETE;
}

// --- Set-up ---

void StoryCharacter::SetGameObject(SubEvent* scene, Node* object) {
  scene_ = scene;
  svrAssetManager_ = nullptr;  // the host's, from the first face on
  baseObject_ = object;
  initPos_ = GetPos();
}

void StoryCharacter::SetGameObject(std::shared_ptr<SvrAssetManager> loader, Node* object) {
  scene_ = nullptr;
  svrAssetManager_ = std::move(loader);
  baseObject_ = object;
  initPos_ = GetPos();
}

// Clearing the names matters as much as dropping the pictures: SetNewFace would otherwise take the
// same face for one already shown and build nothing. The character stays in use and keeps its
// colours.
void StoryCharacter::Release() {
  backObject_ = nullptr;
  frontObject_ = nullptr;
  isSetNewFlag_ = false;
  nowFaceID_.clear();
  newFaceID_.clear();
}

void StoryCharacter::SetUnuse() {
  isUse_ = false;
  ResetFlag();
  Release();
  if (emocon_) emocon_->End2();
  if (baseObject_) baseObject_->SetActive(false);
}

void StoryCharacter::ResetFlag() {
  isSetNewFlag_ = bringFlag_ = eraseFlag_ = crossEraseFlag_ = jumpFlag_ = moveFlag_ = talkActiveFlag_ = false;
  closeEyeFlag_ = openEyeFlag_ = false;
  m_Jump = m_Slide = m_Pendulum = {};
}

// --- Faces ---

Step StoryCharacter::LoadWU(std::string id_str) {
  return LoadWU(std::move(id_str), WHITE);
}

Step StoryCharacter::LoadWU(std::string id_str, float alpha) {
  return LoadWU(std::move(id_str), WHITE.WithAlpha(alpha));
}

Step StoryCharacter::LoadWU(std::string id_str, Color color) {
  // This copy keeps the loader alive while the coroutine waits, even if SetGameObject puts another
  // in its place.
  const std::shared_ptr<SvrAssetManager> loader = svrAssetManager_;
  if (!loader) co_return;
  RequestWU(*loader, id_str);
  while (IsWULoading(*loader, id_str)) co_await NextFrame();
  if (!IsWULoaded(*loader, id_str)) co_return;
  // The old face goes only now that the new layout is there, so a failed load leaves it standing.
  // With no back picture left, the new face replaces it without a cross-fade.
  Release();
  SetNewFace(id_str);
  SetColorBack(color);
  SetColorFront(color);
}

void StoryCharacter::SetNewFace(const std::string& face_id) {
  if (!baseObject_) return;
  if (!isUse_) {
    isUse_ = true;
    ResetFlag();
    // Someone who comes on stage takes the light of the hour at once, even if it was set without
    // is_flash.
    wuEffectColor_ = targetWuEffectColor_;
    orderInLayer_ = 0;
    SetAngle(Vec3(0));
    baseObject_->SetActive(true);
    if (!emocon_) emocon_ = baseObject_->Find<StoryEmocon>("StoryEmocon");
    if (emocon_) emocon_->End2();
  } else if (face_id == (isSetNewFlag_ ? newFaceID_ : nowFaceID_)) {
    // While B comes in over A, asking for B again does nothing, but asking for A builds a new
    // picture.
    return;
  }
  charaID_ = GetCharaID(face_id);
  newFaceID_ = face_id;
  // With A at the back and B in front at alpha 0.6, a request for C moves B to the back and drops
  // A. If B is still at alpha 0, A stays and B is replaced unseen.
  if (frontObject_ && (!backObject_ || frontColor.a > 0)) {  // the change before has not ended
    backObject_ = std::move(frontObject_);
    backObject_->SetName("Back");
    backColor = frontColor;
    backBrightness_ = frontBrightness_;
  }
  frontObject_ = std::make_unique<StoryCharaImageObject>(scene_, baseObject_, "Front");
  if (!svrAssetManager_ && scene_ && scene_->parent_) svrAssetManager_ = scene_->parent_->svrAssetManager_;
  if (svrAssetManager_) frontObject_->Convert(face_id, *svrAssetManager_);
  if (backObject_) {
    // The new picture takes over eyes, mouth and voice, so that a change of face in the middle of
    // a sentence does not stop the lips.
    frontObject_->eyeType_ = backObject_->eyeType_;
    frontObject_->mouthType_ = backObject_->mouthType_;
    frontObject_->activeAudioSource = backObject_->activeAudioSource;
    frontObject_->mouthOperateTimer_ = backObject_->mouthOperateTimer_;
  }
  isSetNewFlag_ = true;
}

void StoryCharacter::FrontForBack() {
  if (!isSetNewFlag_) return;
  backObject_ = std::move(frontObject_);
  if (backObject_) backObject_->SetName("Back");
  nowFaceID_ = std::move(newFaceID_);
  newFaceID_.clear();
  // Brightness has to be copied before SetColorBack, which applies it together with the colour.
  backBrightness_ = frontBrightness_;
  isSetNewFlag_ = false;
  SetColorBack(frontColor);
}

// --- Coming, going and colours ---

void StoryCharacter::SetBring(CharaEffect effect, bool is_fade, float sec) {
  // Coming in calls off a plain exit, but not a cross-fade, in which the old picture must go on
  // fading while the new one appears.
  if (!crossEraseFlag_) eraseFlag_ = false;
  // During a change the new picture fades in, otherwise the present one. If it is already opaque,
  // no flag is raised and there is nothing to wait for.
  Color& color = isSetNewFlag_ ? frontColor : backColor;
  if (color.a >= 1) return;
  if (!is_fade) {
    color.a = 1;
    ApplyColors();
    return;
  }
  bringEffect_ = effect;
  bringFlag_ = true;
  nowColorTimer_ = maxColorTimer_ = sec;
}

void StoryCharacter::SetErase(CharaEffect effect, bool is_fade, float sec, bool cross_fade) {
  // Noted even when there is nothing to erase, because a SetBring that follows reads it.
  crossEraseFlag_ = cross_fade;
  if (!backObject_ || backColor.a <= 0) return;
  if (!is_fade) {
    backColor.a = 0;
    ApplyColors();
    return;
  }
  eraseEffect_ = effect;
  eraseFlag_ = true;
  nowColorTimer_ = maxColorTimer_ = sec;
}

void StoryCharacter::SetColorBack(const Color& color) {
  backColor = color;
  ApplyColors();
}

void StoryCharacter::SetColorFront(const Color& color) {
  frontColor = color;
  ApplyColors();
}

void StoryCharacter::ApplyColors() {
  const auto applied = [this](const Color& color, const Color& brightness) {
    // Light is a ceiling, not a factor: colour 0.3 under brightness 0.5 stays 0.3, while colour 1
    // drops to 0.5. The light of the hour lowers that ceiling but leaves alpha alone.
    const Color light = brightness * wuEffectColor_;
    return Color{std::min(color.r, light.r), std::min(color.g, light.g), std::min(color.b, light.b),
                 std::min(color.a, brightness.a)};
  };
  if (backObject_) backObject_->SetColor(applied(backColor, backBrightness_));
  if (frontObject_) frontObject_->SetColor(applied(frontColor, frontBrightness_));
  // The sign is as visible as the stronger picture, so it does not dip during a cross-fade: 0.4 at
  // the back and 0.6 in front give 0.6.
  if (emocon_) emocon_->SetAlpha(std::max(backObject_ ? backColor.a : 0, frontObject_ ? frontColor.a : 0));
}

void StoryCharacter::SetWuEffectColor(const Color& color, bool is_flash) {
  targetWuEffectColor_ = color;
  if (is_flash) UpdateWuEffectColor();
}

void StoryCharacter::UpdateWuEffectColor() {
  if (wuEffectColor_ == targetWuEffectColor_) return;
  wuEffectColor_ = targetWuEffectColor_;
  ApplyColors();
}

// --- Eyes, mouth, voice, accessories ---

void StoryCharacter::SetEyeType(int type) {
  ForPictures([type](StoryCharaImageObject& picture) { picture.eyeType_ = type; });
}

void StoryCharacter::RequestEyes(bool& flag, int type, bool is_fade, float sec) {
  flag = is_fade;
  if (is_fade)
    nowEyeTimer_ = maxEyeTimer_ = sec;
  else
    SetEyeType(type);
}

void StoryCharacter::SetMouthType(int type) {
  ForPictures([type](StoryCharaImageObject& picture) { picture.mouthType_ = type; });
}

void StoryCharacter::SetVoice(Ref<SoundSource> audio) {
  // Both pictures are silenced first, since the one at the back may still hold the former voice.
  // The new voice goes to the front picture if there is one, and is dropped if there is no picture
  // at all.
  StopVoice();
  if (Speaking()) Speaking()->activeAudioSource = std::move(audio);
}

void StoryCharacter::SetVoice(float time) {
  StopVoice();
  if (Speaking()) Speaking()->mouthOperateTimer_ = time;
}

void StoryCharacter::StopVoice() {
  ForPictures([](StoryCharaImageObject& picture) {
    picture.activeAudioSource = nullptr;
    picture.mouthOperateTimer_ = 0;
  });
}

void StoryCharacter::SetAccessory(int id, bool on) {
  ForPictures([=](StoryCharaImageObject& picture) { picture.SetAccessory(id, on); });
}

// --- Signs of feeling ---

void StoryCharacter::SetEmocon(int type) {
  if (!emocon_) return;
  const Row<MStoryCharaData::One> row = MasterData::Find(&MasterData::mStoryCharaData, charaID_);
  emocon_->Set(type, row ? Vec2(row->emoconPosX_, row->emoconPosY_) : Vec2(0, 2.5f));
}

void StoryCharacter::SetBalloonFace(int face_id) {
  if (!emocon_ || !scene_) return;
  emocon_->SetFace(nullptr);
  // The callback holds the emocon and not this object, and tests it because it may be gone when
  // the texture arrives.
  scene_->LoadAddressableBalloonFace(Format("{0}", face_id), [emocon = emocon_](TexturePtr face) {
    if (emocon) emocon->SetFace(std::move(face));
  });
}

void StoryCharacter::EndEmocon(int emoconType) {
  if (emocon_ && (emoconType == StoryEmocon::EMOCON_NONE || emoconType == emocon_->Type())) emocon_->End();
}

}  // namespace game
