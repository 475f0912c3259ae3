// Passes the time of large downloads: a gauge, words of advice, and places of the island drifting by.
//
//   Ref<LoadingScene> screen = CreateSubScene<LoadingScene>();
//   co_await screen->InitLargeLoading();
//   screen->UpdateLargeDownloading(progress);   // each frame; its owner releases it in the end
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/frame/SubScene.h"
#include "game/story/StoryBgRawImage.h"
#include "game/ui/Gauge.h"

namespace game {

class LoadingScene : public SubScene {
 public:
  enum class MainExec { NONE = 0, CLOSE = 1 };
  enum class MoveType { NANAME = 0, YOKO = 1 };  // down to the right, or straight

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
    std::string text;  // "|" breaks the line
    int bg_id;
  };

  struct LoadingWindow {
    Ref<engine::Node> Tf;
    std::vector<Ref<engine::Label>> LoadingNum;
    Ref<game::Gauge> Gauge;
  };

  struct LoadingLarge : LoadingWindow {
    Ref<engine::CanvasGroup> TipsImage;
    Ref<engine::Label> TipsTxt;
    float Alpha = 0;  // of both
  };

  // The place behind it: a still picture, or one with a sky whose clouds drift.
  class LoadingBGScroll {
   public:
    enum class Step { MOVE = 0, STOP = 1, REMOVE_TEXT = 2, FADEOUT = 3, CHANGE = 4, COUNT = 5 };

    explicit LoadingBGScroll(Ref<engine::Node> frame);

    void SetImage(int bg_id);
    void SetStartPos(MoveType type);
    void Update();
    void Next() { m_Step = m_Step == Step::CHANGE ? Step::MOVE : Step(int(m_Step) + 1); }
    void SetBlackAlpha(float alpha);

    Step m_Step = Step::MOVE;
    MoveType Type = MoveType::NANAME;
    float ScrollSpeed_x = 0, ScrollSpeed_y = 0;  // units a second
    float BlackAlpha = 1;

   private:
    static constexpr float NANAME_INIT_POS_X = -320, NANAME_INIT_POS_Y = -15;
    static constexpr float YOKO_INIT_POS_X = -320, YOKO_INIT_POS_Y = -240;

    Ref<engine::Node> Tf, ScrollRect, StillScrollRect, StoryBgScrollRect;
    Ref<engine::RawImage> BackImage;
    Ref<engine::Image> BlackBack;
    StoryBgRawImage m_StoryBgRawImage;
    bool m_isStoryBg = false;
    float OverWidth, OverHeight;  // what the picture has more than its frame
    engine::Vec2 InicialPos{0};
  };

  void ShowInfo(std::size_t id);
  void Fade(LoadingBGScroll::Step step);  // by steps of a frame

  std::vector<LoadingInfo> m_LoadingInfo;
  std::size_t infoID = 0;
  MainExec m_MainExec = MainExec::NONE;
  float m_ScrollSpeed_x = 10, m_ScrollSpeed_y = 5.9f;

  LoadingLarge m_LoadingLarge;
  std::optional<LoadingBGScroll> m_LoadingBGScroll;
  Ref<engine::Animator> BackInvalidDlgFadeAnimator;
  Ref<engine::Label> BackInvalidDlgTxt;
};

}  // namespace game
