// What the two screens before a performance have in common, the quest detail and the formation editor: their
// cameras (Prefab/Quest/Cameras), small windows of their own, the start on the server, and the guide's
// button.
#pragma once

#include "game/frame/SubScene.h"

namespace engine {
class Animator;
class Blur;
}  // namespace engine

namespace game {

class DepartureScene : public SubScene {
 public:
  bool IsFullScreen() const override { return false; }

 protected:
  static constexpr int START_VOICE = 119;  // a kind of system voice
  static constexpr float GUIDE_PAUSE = 0.5f, SHORT_PAUSE = 0.2f;

  void SetUp() override;

  static Step FadeIn();
  static Step FadeOut();

  // The style that the listeners wish for, in "Style" and "StyleRateText"; nothing for any other number.
  static void ShowStyleWish(const engine::Node& title, int style);

  // A window on "DialogCanvas", over the blurred screen.
  Step OpenWindow(Ref<engine::Animator> window);
  Step CloseWindow(Ref<engine::Animator> window);
  void HideWindow(engine::Animator& window);

  void PlayVoice(const std::string& address);
  void PlayVoice(int chara_id, int type);
  void PlayLeaderVoice(int card_slot, int type);

  // Sends a start or a skip. False, after a word to the player, when the event is over or the fare is no
  // longer what was shown; every other failure ends in the title.
  enum class Departure { BATTLE, SKIP, CONCERT };
  engine::StepOf<bool> Depart(Step call, Departure kind);
  static void SaveAvatarChoices();

  // The guide goes on when the player has tapped this button, which itself hears nothing of it.
  Step Tutorial_StartNavigation(Ref<engine::Node> baseButton, bool existMask);
  Step Tutorial_StartNavigationWith(int pattern_id, Ref<engine::Node> baseButton);  // while the guide speaks
  Step Tutorial_WaitTap(Ref<engine::Node> part, Ref<engine::Node> copy);
  NaviFunc FrameFirst(float addWidth, float addHeight);
  NaviFunc PointAtFirst();

  AssetLoader m_QuestSvrAssetMgr;
  Ref<engine::Camera> m_BlurCamera, m_UICamera, m_EffectCamera;

 private:
  Ref<engine::Blur> m_EffectCameraBlur;
  Ref<engine::Node> m_DialogBack;
};

}  // namespace game
