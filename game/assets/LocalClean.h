// Shows how far the clearing of downloaded files is. Whoever clears them opens it, reports each folder, and
// releases it.
#pragma once

#include <array>

#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/frame/Root.h"
#include "game/frame/SubScene.h"
#include "game/master/StrTable.h"
#include "game/util/Objects.h"

namespace game {

class LocalClean : public SubScene {
 public:
  Step InitSmallLoading() {
    co_await engine::NextFrame();
    co_await FadeIn();
  }
  void UpdateSmallDownloading(float current, float max) {
    const float share = max > 0 ? std::min(current / max, 1.0f) : 1;
    m_Gauge->SetFillAmount(share);
    Show(m_LoadingNum, engine::Format(STR_TABLE::SYS_FMT_PERCENT(), engine::ToInt(share * 100)));
    Show(m_LoadingDataNum, engine::Format("{0}", current));
    Show(m_LoadingDataTotalNum, engine::Format("{0}", max));
  }
  Step FadeIn() { return Root::Get()->FadeIn(); }
  Step FadeOut() { return Root::Get()->FadeOut(); }
  Step Drive() override { co_await engine::Forever(); }

  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

 protected:
  void SetUp() override {
    const Ref<engine::Camera> camera = Need<engine::Camera>("Camera/UICamera");
    camera->SetDepth(camera->Depth() + Util::LargestCameraDepth());
    const Ref<engine::Node> window = Need("UICanvas/LocalCleanloading_short/loading_small/loading_s_gauge");
    m_Gauge = window->Need<engine::Image>("gauge/gauge_012_bar");
    Bind(m_LoadingNum, *window, "loadingNum/txt_loadingNum_{0}");
    Bind(m_LoadingDataNum, *window, "loadingDataNum/DataNum/txt_DataNum_{0}");
    Bind(m_LoadingDataTotalNum, *window, "loadingDataNum/DataTotalNum/txt_DataTotalNum_{0}");
    UpdateSmallDownloading(0, 0);
  }

 private:
  using Texts = std::array<Ref<engine::Label>, 5>;  // on one another; they show the same
  static void Bind(Texts& texts, const engine::Node& window, const char* path) {
    for (std::size_t i = 0; i < texts.size(); ++i)
      texts[i] = window.Find<engine::Label>(engine::Format(path, i + 1));
  }
  static void Show(const Texts& texts, const std::string& value) {
    for (const Ref<engine::Label>& text : texts) {
      if (text) text->SetText(value);
    }
  }

  Ref<engine::Image> m_Gauge;
  Texts m_LoadingNum, m_LoadingDataNum, m_LoadingDataTotalNum;
};

}  // namespace game
