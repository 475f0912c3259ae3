// Passes the time of large downloads: a gauge, words of advice, and places of the island drifting by.
//
//   Ref<LoadingScene> screen = CreateSubScene<LoadingScene>();
//   co_await screen->InitLargeLoading();
//   screen->UpdateLargeDownloading(progress);   // each frame; its owner releases it in the end
#pragma once

#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/frame/SubScene.h"
#include "game/ui/Gauge.h"

namespace game {

class LoadingScene : public SubScene {
 public:
  static void Describe(engine::Description& description);

  Step InitLargeLoading();
  void UpdateLargeDownloading(float progress);  // 0 to 1

  Step Drive() override;
  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }
  void OnUpdate() override;

 protected:
  void SetUp() override;

 private:
  struct LoadingInfo {
    std::string text;
    int bg_id;
  };
  enum class Phase { MOVE, REMOVE_TEXT, FADEOUT };
  enum class MoveType { NANAME, YOKO };  // down to the right, or straight

  void ShowInfo(std::size_t id);
  void SetStart(MoveType type);
  bool MoveOn();  // false at the edge of the picture
  void Pass();

  std::vector<LoadingInfo> m_LoadingInfo;
  std::size_t infoID = 0;
  Phase m_Phase = Phase::MOVE;
  MoveType m_Type = MoveType::NANAME;
  float m_ScrollSpeed_x = 10, m_ScrollSpeed_y = 5.9f;  // units a second
  float m_TextAlpha = 0, m_BlackAlpha = 1;

  Ref<engine::Node> m_ScrollRect;
  Ref<engine::Image> m_Place, m_Sky, m_BlackBack;
  Ref<engine::Label> m_TipsTxt, m_LoadingNum;
  Ref<Gauge> m_Gauge;
  Ref<engine::Animator> m_BackInvalid;
};

}  // namespace game
