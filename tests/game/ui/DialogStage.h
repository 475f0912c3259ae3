// A platform at night with a window that opens dialogs and waits for them, as every screen does. The title is
// left out.
#pragma once

#include <gtest/gtest.h>

#include "engine/pilot/Journey.h"
#include "engine/scene/Scenes.h"
#include "game/Precompiled.h"
#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/ui/DialogScene.h"
#include "tests/game/NamedLikeItsTest.h"

namespace game {

// The using lines lift these methods of SubScene into the public part, so that a test body can
// call them on the timetable from outside, as the tests do with CreateSubScene and
// ReleaseSubScene.
class Timetable : public DialogScene {
 public:
  // The path has to match the template that DialogStage provides: a canvas "UICanvas" with a
  // "Window" in it.
  Step Drive() override { return Open(Need<Animator>("UICanvas/Window")); }

  using SubScene::CheckDialogStep;
  using SubScene::CreateSubScene;
  using SubScene::NormalDialogStep;
  using SubScene::OpenDialogStep;
  using SubScene::ReleaseDialogStep;
  using SubScene::ReleaseSubScene;
  using SubScene::SimpleCardDialogStep;
  using SubScene::SimpleDialogStep;
  using SubScene::SimplePosterDialogStep;
  using SubScene::YesNoDialogStep;
  using SubScene::YesNoDialogStep2;
};
ENGINE_COMPONENT(Timetable);

class Platform : public SceneBase {
 public:
  // The timetable is made after the fade has ended, so for a while a Platform exists whose
  // timetable is still empty. WaitForPlatform allows for that.
  Step Begin() {
    co_await Root::Get()->FadeIn();
    timetable = CreateSubScene<Timetable>();
    co_await timetable->Drive();
  }
  void OnStart() override { StartRoutine(Begin()); }

  Ref<Timetable> timetable;
};
ENGINE_COMPONENT(Platform);

class DialogStage : public testing::Test {
 protected:
  // The order matters: the templates are provided, the detour is started and the resources are
  // loaded before the first wait lets the journey go on. Platform can then be built as soon as a
  // scene is ordered.
  explicit DialogStage(const char* name) : journey(NamedLikeItsTest(name), [] { scenes::Load("Root"); }) {
    ProvideTemplate("Prefab/SubScene/Timetable", R"(
        <node name="Timetable" layer="Dialog">
          <Timetable/>
          <use template="Widget/DialogCamera" name="Camera"/>
          <canvas name="UICanvas" camera="Camera/UICamera">
            <use template="Widget/DialogWindow" name="Window" size="900 600">
              <set part="label/txt_Title" text="時刻表"/>
              <use template="Widget/Text/Message" text="燈塔廣場　21:40&#10;魚市場　21:52&#10;晚安環線　22:05"/>
            </use>
          </canvas>
        </node>)");
    ProvideTemplate("Scene/Platform", R"(
        <node name="Platform" layer="UI">
          <Platform/>
          <camera name="Camera" layers="UI" clear="#0F1B3D" main="true"/>
          <canvas name="Canvas" camera="Camera"><image size="1334 750" picture="loading/bg/bg_talk_000100020"/></canvas>
        </node>)");
    Root::Get()->StartRoutine(Detour());
    MasterData::Get()->LoadResourceCsv();
    for (const char* effect : {Sound::Se::DECISION, Sound::Se::CLOSE}) Sound::Get()->LoadSeRes(effect);
    WaitForPlatform();
  }

  // The scene begins anew.
  void WaitForPlatform() {
    // On the first call below is still empty and this passes at once. Later it holds until the old
    // scene has taken its timetable away, or the next wait would accept the old one.
    journey.WaitFor("the old timetable's end", [this] { return !below; });
    // The condition also stores what it finds. A Platform that is still fading in hands over an
    // empty reference, and the waiting goes on.
    journey.WaitFor("the timetable", [this] {
      const std::vector<Ref<Platform>> platforms = scenes::All<Platform>();
      if (!platforms.empty()) below = platforms.front()->timetable;
      return bool(below);
    });
    journey.Wait(0.5);
  }

  // Runs what asks the player, gives the answer when it stands open, and waits for the end.
  void Ask(Step ask, const std::function<void()>& answer, double delay = 0.5) {
    // With a delay of 0 the answer comes while the dialog is still opening.
    const Routine routine = below->StartRoutine(std::move(ask));
    journey.Wait(delay);
    // Silences what the opening has played, so that heard can come from the answer alone.
    Sound::Get()->StopSe();
    answer();
    journey.WaitFor("the dialog's end", [&] {
      // The sound is read before the routine is checked, so the last round counts too. An empty
      // list leaves heard as it was, which keeps a sound that ends before the dialog does.
      if (const std::string effects = Sound::Get()->PlayingSoundList(); !effects.empty()) heard = effects;
      return !routine.IsRunning();
    });
  }

  pilot::Journey journey;
  Ref<Timetable> below;
  std::string heard;  // the effect with which the last dialog has closed

 private:
  // Every way to another scene leads back here.
  static Step Detour() {
    // Looks once a frame, and for the first time before any waiting. Whatever scene has been
    // ordered by then, Platform is loaded in its place.
    for (;; co_await EndOfFrame()) {
      if (scenes::IsOrdered()) scenes::Load("Platform");
    }
  }
};

}  // namespace game
