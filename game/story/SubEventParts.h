// The player's own parts of its template, one record for each of its sources.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/story/SubEvent.h"
#include "game/ui/SavingScrollObject.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

struct SubEvent::Menus {
  explicit Menus(SubEvent& scene);
  void Show(bool isTop, bool isBottom, bool isOnlySkip);
  void ShowPlace(const std::string& name);  // hidden without one, and with the menu

  Ref<UIOCommonButton> nextButton;
  Ref<Node> topMenu, place, bottomMenu, autoButton, autoOn, backLogButton;
  Ref<engine::Label> placeName;
};

struct SubEvent::Dialogs {
  explicit Dialogs(SubEvent& scene);

  Ref<engine::Animator> skip, movie;
  Ref<engine::Toggle> skipsChoices;
  engine::Routine skipMotion;
  bool isAsking = false;  // the skip dialog waits for its answer
  bool isAskingInConcert = false;
  Ref<engine::Blur> behind;  // on all that a dialog covers
  Ref<Image> fade;
};

struct SubEvent::BackLog {
  explicit BackLog(SubEvent& scene);
  void Show(bool isShown);
  void Build(SubEvent& scene);
  void Clear();

  enum class Motion { STILL, COMES, GOES };
  Motion motion = Motion::STILL;
  float alpha = 0;
  bool isVoiceHeard = false;  // one that was started here

  Ref<Node> window, content, camera;
  Ref<Image> dark;
  std::unique_ptr<SavingScrollObject2> list;

  Ref<Node> dictionary;
  Ref<engine::Label> word, explanation;
};

struct SubEvent::DebugControls {
  static bool IsWanted();
  explicit DebugControls(SubEvent& scene);
  void Update(const SubEvent& scene);

  bool debugTempFlag_ = true, debugTempFlag3_ = false;  // only tint their buttons
  bool debugTempFlag2_ = false;                         // a skip leaves its dark picture out
  bool debugFlag1_ = false;
  bool hasCaption = false;
  std::optional<std::int64_t> skipStart;  // milliseconds

  Ref<Node> caption, movie;
  Ref<engine::Label> skipTime, bgmTime, concertTime;
};

struct SubEvent::Titles {
  explicit Titles(SubEvent& scene);

  Ref<engine::Animator> chapter, place, newFace;
};

}  // namespace game
