/*
 * Loads a place's pictures and effects, shows them in layers and moves the clouds. Assets turns a
 * table row into addresses, requests them and tells when none is still on its way; Load waits for
 * that, and Show then hands over whatever the loader has. Colour and alpha go to all pictures
 * through Parts, but not to the effects. OnUpdate moves the two cloud bands, each with its own
 * timer, independently of loading and fading.
 */
#include "game/story/stage/StoryBg.h"

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/scene/Description.h"
#include "game/assets/FileName.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/master/MasterData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/stage/StoryEffectObject.h"
#include "game/util/Objects.h"

namespace game {

ENGINE_COMPONENT(StoryBg);

void StoryBg::Describe(Description& description) {
  description.Field("picture", &StoryBg::main_);
  description.Field("sky", &StoryBg::sky_);
  description.Field("near", &StoryBg::near_);
  description.Field("far", &StoryBg::far_);
  description.Field("effects", &StoryBg::effectParent_);
  description.Field("cloudEffects", &StoryBg::cloudEffectParent_);
}

// --- What it shows ---

StoryBg::Assets::Assets(const Place& place, int season) {
  // Show relies on this order: 0 is the place, 1 the sky, 2 the near clouds, 3 the far ones. The
  // list holds either the first alone or all four.
  sprites = {Address::StoryBG(place.imageId_)};
  // Rooms have no sky, and no clouds then.
  const std::string sky = Address::StoryBGSky(place.imageId_);
  if (assets::IsPublished<Picture>(sky)) {
    const std::string clouds = Address::StoryBGCloud(FileName::CloudName(place.timeZone_, season));
    sprites.insert(sprites.end(), {sky, clouds + "_00", clouds + "_01"});
  }
  for (const std::string& name : place.bgCloudEffectObjects_) {
    if (!name.empty()) cloudEffects.push_back(Address::StoryBGEffect(name));
  }
  for (const std::string& name : place.bgEffectObjects_) {
    if (!name.empty()) effects.push_back(Address::StoryBGEffect(name));
  }
}

void StoryBg::Assets::Request(SvrAssetManager& loader) const {
  for (const std::string& address : sprites) loader.RequestSprite(address);
  for (const auto* names : {&cloudEffects, &effects}) {
    for (const std::string& address : *names) loader.RequestGameObject(address);
  }
}

// Only REQUESTED holds up the wait. Any other status lets Load go on, and Show copes with the
// gaps.
bool StoryBg::Assets::IsPending(const SvrAssetManager& loader) const {
  constexpr auto REQUESTED = SvrAssetManager::Status::REQUESTED;
  const auto isPending = [&](const std::string& address) {
    return loader.GetGameObjectStatus(address) == REQUESTED;
  };
  return std::ranges::any_of(
             sprites,
             [&](const std::string& address) { return loader.GetSpriteStatus(address) == REQUESTED; }) ||
         std::ranges::any_of(cloudEffects, isPending) || std::ranges::any_of(effects, isPending);
}

// An unknown bg_id leaves everything as it was. Otherwise the old effects go at once, while the
// old pictures stay until the new assets have settled. The loader is taken by value because the
// step runs over several frames and must keep it alive.
Step StoryBg::Load(std::shared_ptr<SvrAssetManager> loader, int bg_id, int season) {
  const auto place = MasterData::Find(&MasterData::mStoryTalkBackGroundConstData, bg_id);
  if (!place) co_return;
  const Assets assets(*place, season);
  ClearEffects();
  assets.Request(*loader);
  co_await Until([&] { return !assets.IsPending(*loader); });
  Show(assets, *loader);
  SetDefaultColor();
  SetCloudTimer(DEFAULT_CLOUD_TIME);
}

// Clears only after the wait, so that the old place stays in view until then. Sky, clouds and
// effects go with it, as a single picture brings none of its own.
Step StoryBg::LoadPicture(std::shared_ptr<SvrAssetManager> loader, int image_id) {
  const std::string address = Address::StoryBG(image_id);
  loader->RequestSprite(address);
  co_await Until([&] { return loader->GetSpriteStatus(address) != SvrAssetManager::Status::REQUESTED; });
  Clear();
  SetPicture(loader->GetSprite(address));
  SetDefaultColor();
}

void StoryBg::Show(const Assets& assets, const SvrAssetManager& loader) {
  // Slots without an address stay empty, so a room also removes the sky and clouds of the place
  // before it.
  PicturePtr pictures[4];
  for (std::size_t i = 0; i < assets.sprites.size(); ++i) pictures[i] = loader.GetSprite(assets.sprites[i]);
  main_->SetPicture(pictures[0]);
  sky_->SetPicture(pictures[1]);
  for (const Ref<Image>& half : near_) half->SetPicture(pictures[2]);
  for (const Ref<Image>& half : far_) half->SetPicture(pictures[3]);
  // Needed even though Load has cleared them already: Show can be called by itself, and effects
  // would pile up.
  ClearEffects();
  ShowEffects(loader, assets.cloudEffects, cloudEffectParent_);
  ShowEffects(loader, assets.effects, effectParent_);
}

void StoryBg::SetPicture(PicturePtr picture) {
  main_->SetPicture(std::move(picture));
}

void StoryBg::SetSize(float width, float height) {
  main_->GetNode()->SetWidth(width);
  main_->GetNode()->SetHeight(height);
}

void StoryBg::Clear() {
  for (const Ref<Image>& part : Parts()) part->SetPicture(nullptr);
  ClearEffects();
}

void StoryBg::ShowEffects(const SvrAssetManager& loader, const std::vector<std::string>& names,
                          const Ref<Node>& parent) {
  for (const std::string& name : names) {
    const TemplatePtr effect = loader.GetGameObject(name);
    if (!effect) continue;
    const Ref<Node> shown = Instantiate(effect, parent);
    shown->GetOrAdd<StoryEffectObject>();
    // The new node takes its parent's layer, so that it is drawn along with the rest of the
    // background.
    Util::SetLayer(*shown, parent->Layer());
  }
}

void StoryBg::ClearEffects() {
  for (const Ref<Node>& parent : {cloudEffectParent_, effectParent_}) {
    for (const Ref<Node>& effect : parent->Children()) Destroy(effect);
  }
}

// --- How it looks ---

StoryBg::Halves StoryBg::Parts() const {
  Halves parts{main_, sky_};
  for (const Halves& band : {near_, far_}) parts.insert(parts.end(), band.begin(), band.end());
  return parts;
}

void StoryBg::SetColor(const Color& color) {
  for (const Ref<Image>& part : Parts()) part->SetColor(color);
}

void StoryBg::SetAlpha(float alpha) {
  for (const Ref<Image>& part : Parts()) part->SetAlpha(alpha);
}

// Adds timeScale times the frame's seconds, so 2 fades in half a second. timeScale must be above
// 0, or the loop never ends.
Step StoryBg::FadeIn(float timeScale) {
  for (float alpha = 0; alpha < 1; alpha += clock::FrameSeconds() * timeScale) {
    SetAlpha(alpha);
    co_await NextFrame();
  }
  // The loop stops before it applies a value of 1 or more, so the end value is set here.
  SetAlpha(1);
}

// Mirrors FadeIn, with the same need for a timeScale above 0. The last line sets the exact 0 that
// the loop skips.
Step StoryBg::FadeOut(float timeScale) {
  for (float alpha = 1; alpha > 0; alpha -= clock::FrameSeconds() * timeScale) {
    SetAlpha(alpha);
    co_await NextFrame();
  }
  SetAlpha(0);
}

// The node of this component must itself carry the RectMask.
void StoryBg::SetMask(bool isOn) {
  Get<RectMask>()->SetEnabled(isOn);
}

void StoryBg::SetCloudTimer(float period) {
  // A negative period keeps the times and only restarts both bands. 850 gives the far clouds 1275
  // seconds; 0 makes Drift::Update return early, so the clouds stand still.
  if (period >= 0) SetCloudTimes(period, period * 1.5f);
  nearDrift_.timer = farDrift_.timer = 0;
}

void StoryBg::SetCloudTimes(float nearTime, float farTime) {
  nearDrift_.time = nearTime;
  farDrift_.time = farTime;
}

void StoryBg::Drift::Update(const Halves& band) {
  if (time <= 0) return;
  // The remainder keeps the timer below time, even when time has just been shortened.
  timer = std::fmod(timer + clock::FrameSeconds(), time);
  // The first half runs from 0 to CLOUD_WIDTH and the second follows one width behind. With time
  // 850 and timer 425 they stand at 811 and -811. At the wrap the first jumps back to 0, just
  // where the second had arrived, so no seam shows if both halves look alike.
  float x = timer / time * CLOUD_WIDTH;
  for (const Ref<Image>& half : band) {
    half->GetNode()->SetLocalX(x);
    x -= CLOUD_WIDTH;
  }
}

void StoryBg::OnUpdate() {
  nearDrift_.Update(near_);
  farDrift_.Update(far_);
}

}  // namespace game
