#include "game/story/cast/StoryCharaImageObject.h"

#include <algorithm>

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "game/assets/SvrAssetManager.h"
#include "game/story/cast/StoryCharacter.h"
#include "game/story/script/ConditionData.h"
#include "game/util/Objects.h"

namespace game {

namespace {

constexpr int EYE_SLOT = 1, MOUTH_SLOT = 2, HAIR_SLOT = 3, ACCESSORY_SLOT = 4;
// Of each slot. The first accessory is held in a hand, before the second and third: tears and cheeks.
constexpr std::size_t LAYERS[] = {0, 1, 2, 3, 6, 5, 4, 7, 8};
constexpr float LARGEST_CANVAS = 4096;
constexpr float WINK_TIME = 0.1f, MOUTH_TIME = 0.07f;  // seconds
constexpr float AUDIBLE = 0.01f;
constexpr float BELOW = 160;  // as high as anybody hops

float NumberOf(const nlohmann::json& object, const char* name) {
  const auto found = object.find(name);
  return found != object.end() && found->is_number() ? found->get<float>() : 0;
}

}  // namespace

const std::array<const char*, StoryCharaImageObject::MAX_EXPRESSION> StoryCharaImageObject::PART_NAMES{
    "body",       "e0",          "e1",          "e2",          "m0",
    "m1",         "m2",          "m3",          "m4",          "hair",
    "acce1_inst", "acce2_tears", "acce3_cheek", "acce4_glass", "acce5_headgear"};

StoryCharaImageObject::StoryCharaImageObject(SubEvent* scene, Node* parent, std::string name)
    : scene_(scene) {
  baseObject_ = Instantiate(LoadTemplate("Prefab/Story/StoryCharaImage"), parent);
  if (!baseObject_) return;
  SetName(std::move(name));
  baseObject_->SetLocalPosition(Vec3(0));
  if (parent) Util::SetLayer(*baseObject_, parent->Layer());
  picture_ = baseObject_->Need<RawImage>("RawImage");
}

StoryCharaImageObject::~StoryCharaImageObject() {
  Destroy(baseObject_);
}

void StoryCharaImageObject::SetName(std::string name) {
  if (baseObject_) baseObject_->SetName(std::move(name));
}

// --- The parts ---

void StoryCharaImageObject::Convert(std::string_view wu_id, const SvrAssetManager& loader) {
  expression = {};
  shown_.fill(-1);
  if (!picture_) return;
  const std::string address = Format("wu_{0:000000000}", ReadInt(wu_id).value_or(0));
  if (const auto layout = loader.GetBinary(address)) Place(*layout, address, loader);

  Show(0, EXPRESSION_BODY);
  Show(EYE_SLOT, EXPRESSION_E0);
  Show(MOUTH_SLOT, EXPRESSION_M4);
  Show(HAIR_SLOT, EXPRESSION_HAIRLINE);
  for (int i = 0; i < ACCESSORY_NUM; ++i) Show(ACCESSORY_SLOT + i, EXPRESSION_ACCESSORY1 + i);

  const int chara_id = StoryCharacter::GetCharaID(wu_id);
  using Status = StorySubEvent::ConditionData::FacePartsStatus;
  const Status status = scene_ && scene_->parent_
                            ? scene_->parent_->conditionData_->GetFacePartsStatus(chara_id)
                            : Status(chara_id);
  SetAccessory(1, status.acce1Flag_);
  SetAccessory(2, status.acce2Flag_);
  SetAccessory(3, status.acce3Flag_);
  SetAccessory(4, status.acce4Flag_);
  SetAccessory(5, status.acce5Flag_);
}

void StoryCharaImageObject::Place(std::string_view layout, const std::string& address,
                                  const SvrAssetManager& loader) {
  const nlohmann::json json = nlohmann::json::parse(layout, nullptr, false);
  const auto object = [&](const std::string& path) -> const nlohmann::json* {
    const nlohmann::json::json_pointer pointer(path);
    return json.is_object() && json.contains(pointer) && json[pointer].is_object() ? &json[pointer] : nullptr;
  };
  if (!object("/skins/default")) {
    LogWarning("{0}: expected the places of its parts", address);
    return;
  }
  Vec2 canvas(0);
  if (const nlohmann::json* size = object("/skeleton")) {
    canvas = {NumberOf(*size, "width"), NumberOf(*size, "height")};
  }
  if (!(canvas.x > 0)) canvas.x = Canvas::DESIGN_WIDTH;
  if (!(canvas.y > 0)) canvas.y = Canvas::DESIGN_HEIGHT;
  canvas = glm::min(glm::round(canvas), Vec2(LARGEST_CANVAS));
  collage_ = std::make_unique<Collage>(ToInt(canvas.x), ToInt(canvas.y), ToInt(BELOW));
  picture_->SetTexture(collage_->GetTexture());
  const Ref<Node> picture = baseObject_->Find("RawImage");
  picture->SetSizeDelta({canvas.x, canvas.y + BELOW});
  picture->SetPivot({0.5f, BELOW / (canvas.y + BELOW)});  // the canvas stands on the floor

  for (int i = 0; i < MAX_EXPRESSION; ++i) {
    const std::string name = PART_NAMES[i];
    const nlohmann::json* part = object("/skins/default/" + name + "/" + name);
    if (!part) continue;
    const Vec2 size(NumberOf(*part, "width"), NumberOf(*part, "height"));
    const Vec2 low =
        Vec2(NumberOf(*part, "x"), NumberOf(*part, "y")) + (canvas - size) / 2.0f;  // from middles
    expression[i] = {true, {low.x, low.y, size.x, size.y}, loader.GetSprite(address + "_" + name)};
  }
}

void StoryCharaImageObject::Show(int slot, int index) {
  if (!expression[index].sprite) return;
  shown_[slot] = index;
  Lay(slot);
}

void StoryCharaImageObject::Lay(int slot) {
  if (!collage_ || shown_[slot] < 0) return;
  const Data& part = expression[shown_[slot]];
  collage_->Set(LAYERS[slot], isHidden_[slot] ? nullptr : part.sprite->texture, part.place);
}

void StoryCharaImageObject::SetColor(const Color& color) {
  if (picture_) picture_->SetColor(color);
}

void StoryCharaImageObject::SetAccessory(int no, bool on) {
  if (no < 1 || no > ACCESSORY_NUM) return;
  isHidden_[ACCESSORY_SLOT + no - 1] = !on;
  Lay(ACCESSORY_SLOT + no - 1);
}

// --- Eyes and mouth ---

void StoryCharaImageObject::SetEye(int idx) {
  for (int tries = 0; tries < EXPRESSION_E_NUM; ++tries, ++idx) {
    const int eye = idx % EXPRESSION_E_NUM;
    if (eye == nowEyeIdx_) return;
    nowEyeIdx_ = eye;
    if (!expression[EXPRESSION_E0 + eye].isActive) continue;  // the next one stands in for it
    Show(EYE_SLOT, EXPRESSION_E0 + eye);
    return;
  }
}

void StoryCharaImageObject::SetMouth(int idx) {
  constexpr int SHAPES = 4, LAST = 6;
  int mouth = idx % SHAPES;
  if (mouth != 0 && mouth == nowMouthIdx_) return;
  while (!expression[EXPRESSION_M0 + mouth].isActive) {
    if (++idx > LAST) return;
    mouth = idx % SHAPES;
  }
  const bool speaks = mouthOperateTimer_ > 0 || (activeAudioSource && activeAudioSource->IsPlaying());
  const bool rests = mouth == 0 && (mouthType_ == MOUTH_TYPE_CLOSE || !speaks);
  Show(MOUTH_SLOT, rests ? EXPRESSION_M4 : EXPRESSION_M0 + mouth);
  nowMouthIdx_ = rests && mouthType_ != MOUTH_TYPE_CLOSE ? EXPRESSION_M4 - EXPRESSION_M0 : mouth;
}

void StoryCharaImageObject::Update(float time) {
  UpdateEye(time);
  UpdateMouth(time);
}

void StoryCharaImageObject::UpdateEye(float time) {
  if (eyeType_ == EYE_TYPE_CLOSE) return SetEye(2);
  if (eyeType_ == EYE_TYPE_OPEN) return SetEye(0);
  if (eyeType_ != EYE_TYPE_NONE) return;
  if (eye_wink_timer_ > 0) {
    eye_wink_timer_ -= time;
    if (eye_wink_timer_ <= 0) {
      eye_wink_timer_ = 0;
      eye_timer_ = static_cast<float>(random::Between(0, 7)) + 0.1f;
    }
    const float left = eye_wink_timer_;
    SetEye(left <= 0.03f ? 1 : left <= 0.06f ? 2 : left <= 0.09f ? 1 : 0);
    return;
  }
  SetEye(0);
  if (eye_timer_ > 0)
    eye_timer_ -= time;
  else
    eye_wink_timer_ = WINK_TIME;
}

void StoryCharaImageObject::UpdateMouth(float time) {
  if (mouthType_ == MOUTH_TYPE_CLOSE) return SetMouth(0);
  if (mouthType_ == MOUTH_TYPE_OPEN) return SetMouth(1);
  if (mouthType_ != MOUTH_TYPE_NONE) return;
  mouthOperateTimer_ = std::max(mouthOperateTimer_ - time, 0.0f);
  if (mouth_timer_ > 0) {
    mouth_timer_ = std::max(mouth_timer_ - time, 0.0f);
    return;
  }
  if (!AudioCheck()) return SetMouth(0);
  // Any speaking shape but the present one.
  int shape = random::Between(1, nowMouthIdx_ < 1 ? 3 : 2);
  if (shape >= nowMouthIdx_ && nowMouthIdx_ >= 1 && nowMouthIdx_ <= 3) ++shape;
  SetMouth(shape);
  mouth_timer_ = MOUTH_TIME;
}

bool StoryCharaImageObject::AudioCheck() {
  if (mouthOperateTimer_ > 0) return true;
  if (!activeAudioSource || !activeAudioSource->IsPlaying()) return false;
  activeAudioSource->CopySamples(spectrum);
  return std::any_of(spectrum.begin(), spectrum.end(), [](float sample) { return sample >= AUDIBLE; });
}

}  // namespace game
