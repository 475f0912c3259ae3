/*
 * Shows progress as a gauge, a percentage and two counts. SetUp finds the widgets and sets them to
 * zero; each later report replaces all the values, so nothing is added up here. The fades are
 * those of the root.
 */
#include "game/assets/LocalClean.h"

#include "engine/render/Camera.h"
#include "engine/ui/Label.h"
#include "game/frame/Root.h"
#include "game/master/StrTable.h"
#include "game/ui/Gauge.h"
#include "game/util/Objects.h"

namespace game {
namespace {

template <class Texts>
void Bind(Texts& texts, const Node& window, const char* path) {
  // The paths count from 1 and the array from 0: texts[0] takes txt_loadingNum_1.
  for (std::size_t i = 0; i < texts.size(); ++i) texts[i] = window.Find<Label>(Format(path, i + 1));
}

template <class Texts>
void Show(const Texts& texts, const std::string& value) {
  for (const Ref<Label>& text : texts) {
    if (text) text->SetText(value);
  }
}

}  // namespace

ENGINE_COMPONENT(LocalClean);

void LocalClean::SetUp() {
  Util::RaiseCameras({Need<Camera>("Camera/UICamera")});
  const Ref<Node> window = Need("UICanvas/LocalCleanloading_short/loading_small/loading_s_gauge");
  m_Gauge = window->Need<Gauge>("gauge/gauge_012_bar");
  Bind(m_LoadingNum, *window, "loadingNum/txt_loadingNum_{0}");
  Bind(m_LoadingDataNum, *window, "loadingDataNum/DataNum/txt_DataNum_{0}");
  Bind(m_LoadingDataTotalNum, *window, "loadingDataNum/DataTotalNum/txt_DataTotalNum_{0}");
  UpdateSmallDownloading(0, 0);
}

void LocalClean::UpdateSmallDownloading(float current, float max) {
  // A total of 0 gives 0 instead of a division by zero. 3 of 4 gives 0.75, shown as 75, and a
  // count beyond the total stays at 1.
  const float share = max > 0 ? std::min(current / max, 1.0f) : 0;
  m_Gauge->SetValue(share);
  Show(m_LoadingNum, Format(STR_TABLE::SYS_FMT_PERCENT(), ToInt(share * 100)));
  Show(m_LoadingDataNum, Format("{0}", current));
  Show(m_LoadingDataTotalNum, Format("{0}", max));
}

Step LocalClean::InitSmallLoading() {
  co_await NextFrame();
  co_await FadeIn();
}

Step LocalClean::FadeIn() {
  return Root::Get()->FadeIn();
}
Step LocalClean::FadeOut() {
  return Root::Get()->FadeOut();
}

Step LocalClean::Drive() {
  co_await Forever();
}

}  // namespace game
