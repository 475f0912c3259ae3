// Shows how far the clearing of downloaded files is. Whoever clears them opens it, reports each folder, and
// releases it.
#pragma once

#include <array>

#include "game/frame/SubScene.h"

namespace engine {
class Label;
}  // namespace engine

namespace game {

class Gauge;

class LocalClean : public SubScene {
 public:
  Step InitSmallLoading();
  void UpdateSmallDownloading(float current, float max);  // folders
  Step FadeIn();
  Step FadeOut();
  Step Drive() override;

  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

 protected:
  void SetUp() override;

 private:
  using Texts = std::array<Ref<engine::Label>, 5>;  // on one another; they show the same

  Ref<Gauge> m_Gauge;
  Texts m_LoadingNum, m_LoadingDataNum, m_LoadingDataTotalNum;
};

}  // namespace game
