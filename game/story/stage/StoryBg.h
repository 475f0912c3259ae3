// A place as a background, on any screen: its picture, the sky behind it, and clouds that drift past.
//
//   <use template="Prefab/Story/StoryBG" name="StoryBG"/>
//
//   m_StoryBg = Need<StoryBg>("BgCanvas/StoryBG");
//   co_await m_StoryBg->Load(m_SvrAssetMgr, *places->GetKeyFromImageId(bg_id), StoryBg::SEASON_SPAU);
//
// The clouds move by themselves while it is shown.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Image.h"

namespace game {

class SvrAssetManager;
struct MStoryTalkBackGroundConstDataOne;

class StoryBg : public engine::Component {
 public:
  template <class T>
  using Ref = engine::Ref<T>;
  using Place = MStoryTalkBackGroundConstDataOne;

  static constexpr int SEASON_SPAU = 0, SEASON_SUM = 1, SEASON_WIN = 2;
  static constexpr float CLOUD_WIDTH = 1622;
  static constexpr float DEFAULT_CLOUD_TIME = 850;  // seconds in which the near clouds come round

  // All that a place needs.
  struct Assets {
    Assets(const Place& place, int season);
    void Request(SvrAssetManager& loader) const;
    bool IsPending(const SvrAssetManager& loader) const;

    std::vector<std::string> sprites;  // the place, its sky, near clouds and far ones
    std::vector<std::string> cloudEffects, effects;
  };

  engine::Step Load(std::shared_ptr<SvrAssetManager> loader, int bg_id, int season);  // by the table's key
  engine::Step LoadPicture(std::shared_ptr<SvrAssetManager> loader, int image_id);    // that the table lacks
  void Show(const Assets& assets, const SvrAssetManager& loader);                     // what has arrived
  void SetPicture(engine::PicturePtr picture);
  void SetSize(float width, float height);  // of the picture
  bool HasPicture() const { return main_->GetPicture() != nullptr; }
  void Clear();
  void Release() { ClearEffects(); }

  void SetColor(const engine::Color& color);
  void SetDefaultColor() { SetColor(engine::WHITE); }
  void SetAlpha(float alpha);
  engine::Step FadeIn(float timeScale);  // in 1 / timeScale seconds
  engine::Step FadeOut(float timeScale);
  void SetMask(bool isOn);           // cuts it to its own rectangle
  void SetCloudTimer(float period);  // of the near clouds; the far ones take half as long again
  void SetCloudTimes(float nearTime, float farTime);

  static void Describe(engine::Description& description);
  void OnUpdate() override;

 private:
  // Two pictures, one beside the other, that go round and round.
  using Halves = std::vector<Ref<engine::Image>>;
  struct Drift {
    float timer = 0, time;
    void Update(const Halves& band);
  };

  void ShowEffects(const SvrAssetManager& loader, const std::vector<std::string>& names,
                   const Ref<engine::Node>& parent);
  void ClearEffects();
  Halves Parts() const;

  Ref<engine::Image> main_, sky_;
  Halves near_, far_;
  Drift nearDrift_{0, DEFAULT_CLOUD_TIME}, farDrift_{0, DEFAULT_CLOUD_TIME * 1.5f};
  Ref<engine::Node> cloudEffectParent_, effectParent_;
};

}  // namespace game
