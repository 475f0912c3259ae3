/*
 * Builds the small world in which the tests of screens run: templates for a page, a window and a
 * title scene, and a journey that loads Root and waits until the stage stands.
 */
#include "tests/game/frame/Screens.h"

#include "tests/game/NamedLikeItsTest.h"

namespace game {

ENGINE_COMPONENT(Page);
ENGINE_COMPONENT(Window);
ENGINE_COMPONENT(Stage);

namespace {

void ProvideScreens() {
  // The name serves as path, node name and component tag alike, so it has to match the class.
  for (const std::string name : {"Page", "Window"}) {
    ProvideTemplate("Prefab/SubScene/" + name,
                    "<node name='" + name + "'><" + name + "/><camera name='Camera' layers='UI'/></node>");
  }
  ProvideTemplate("Scene/Title", R"(
    <node name="Title" layer="UI"><Stage/><camera name="CommonCamera" depth="10" layers="UI"/>
      <canvas name="Canvas" camera="CommonCamera"/></node>)");
}

}  // namespace

ScreensTest::ScreensTest()
    : journey(NamedLikeItsTest("screens"), [] {
        // The templates come first, because loading Root leads on to the title scene.
        ProvideScreens();
        scenes::Load("Root");
      }) {
  journey.WaitFor("the stage", [] { return bool(SceneBase::m_CurrentScene); });
  stage = dynamic_cast<Stage*>(SceneBase::m_CurrentScene.Get());
  Root::Get()->TitleFadeActive(false);
  journey.Run();
}

}  // namespace game
