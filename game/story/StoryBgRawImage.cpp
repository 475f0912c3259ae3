/*
 * Fills a layered background with pictures and keeps its clouds moving. LoadFromLoading looks up a
 * row, sets the textures of sky, clouds and place, and starts the cloud timers anew. Update then
 * has to be called regularly; it moves the two nodes of each band by the share of the period that
 * has passed. A layer without a picture is switched off, and a band whose first node is off does
 * not drift.
 */
#include "game/story/StoryBgRawImage.h"

#include "engine/base/Clock.h"
#include "game/assets/MaterialData.h"
#include "game/master/MasterData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"

namespace game {

// --- The clouds ---

StoryBgBase::StoryBgBase(Node& element)
    : cloudNearRect_{element.Need("BackGround_Cloud_Near_1"), element.Need("BackGround_Cloud_Near_2")},
      cloudFarRect_{element.Need("BackGround_Cloud_Far_1"), element.Need("BackGround_Cloud_Far_2")} {}

// A negative period keeps the present speeds and only starts again from the beginning; zero stops
// the drift. 850 gives the near clouds 850 seconds and the far ones 1275.
void StoryBgBase::SetCloudTimer(float period) {
  constexpr float FAR_FACTOR = 1.5f;
  if (period >= 0) {
    cloudNearTime_ = period;
    cloudFarTime_ = period * FAR_FACTOR;
  }
  cloudNearTimer_ = cloudFarTimer_ = 0;
}

void StoryBgBase::Update(float time) {
  if (time <= 0) time = clock::FrameSeconds();
  Drift(cloudNearRect_, cloudNearTimer_, cloudNearTime_, time);
  Drift(cloudFarRect_, cloudFarTimer_, cloudFarTime_, time);
}

void StoryBgBase::Drift(const Band& band, float& timer, float period, float time) {
  if (!band[0]->Active() || period <= 0) return;
  // The period is known to be above zero here, so neither this nor the division fails. Halfway
  // through, the first node stands at about 1330.7 and the second at -1330.7. At the wrap the
  // second has reached 0, just where the first starts again, and as both carry the same picture no
  // jump is seen.
  timer = std::fmod(timer + time, period);
  float x = timer / period * CLOUD_WIDTH;
  for (const Ref<Node>& part : band) {
    part->SetAnchoredPosition({x, part->AnchoredPosition().y});
    x -= CLOUD_WIDTH;
  }
}

// --- The pictures ---

static void Show(const Ref<RawImage>& image, const TexturePtr& texture) {
  image->SetTexture(texture);
  image->GetNode()->SetActive(texture != nullptr);
}

static void ShowBand(const std::array<Ref<RawImage>, 2>& band, int time_zone, int season, int cloud_id) {
  MaterialData* materials = MaterialData::Get();
  const TexturePtr texture = materials->GetLoadingBackCloudImage(time_zone, season, cloud_id);
  for (const Ref<RawImage>& part : band) Show(part, texture);
  materials->ReleaseLoadingCloudImage(MaterialData::CloudKey(time_zone, season, cloud_id));
}

StoryBgRawImage::StoryBgRawImage(Node& element)
    : StoryBgBase(element),
      skyRawImage_(element.Need<RawImage>("BackGround_Sky")),
      mainRawImage_(element.Need<RawImage>("BackGround")) {
  // The base class is constructed first, so its bands are already filled here.
  for (std::size_t i = 0; i < 2; ++i) {
    cloudNearRawImage_[i] = cloudNearRect_[i]->Get<RawImage>();
    cloudFarRawImage_[i] = cloudFarRect_[i]->Get<RawImage>();
  }
}

void StoryBgRawImage::LoadFromLoading(int background_id, int season) {
  const auto row = MasterData::Find(&MasterData::mStoryTalkBackGroundConstData, background_id);
  if (!row) return;
  // The pictures live as long as an image shows them.
  MaterialData* materials = MaterialData::Get();
  Show(skyRawImage_, materials->GetLoadingBackSkyImage(row->imageId_));
  materials->ReleaseLoadingSkyImage(row->imageId_);
  ShowBand(cloudNearRawImage_, row->timeZone_, season, 0);
  ShowBand(cloudFarRawImage_, row->timeZone_, season, 1);
  Show(mainRawImage_, materials->GetLoadingBackImage(row->imageId_));
  materials->ReleaseLoadingBackImage(row->imageId_);
  SetDefaultColor();
  SetCloudTimer(DEFAULT_CLOUD_TIME);
}

void StoryBgRawImage::SetColor(const Color& color) {
  for (const Image& image : {skyRawImage_, cloudNearRawImage_[0], cloudNearRawImage_[1], cloudFarRawImage_[0],
                             cloudFarRawImage_[1], mainRawImage_}) {
    image->SetColor(color);
  }
}

}  // namespace game
