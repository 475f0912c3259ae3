/*
 * Holds the smaller steps that the main scene waits for: fetching the card list into UserData,
 * showing a dialog, starting tutorial screens and fading. The tutorial steps only choose step_ and
 * fade in; the loop in Main::Drive plays what they chose. FadeIn2 and FadeOut2 share setFade and
 * the scene's own cover.
 */
#include "engine/base/Clock.h"
#include "engine/ui/Image.h"
#include "game/frame/Common.h"
#include "game/frame/Main.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/ui/SimpleDialog.h"

namespace game {

// --- Lists from the server ---

engine::Step Main::GetCardPanelList() {
  UserData::Get()->LoadCardPanelListDB(co_await Checked(DBConnect::Get()->GetCardPanelList()));
}

// --- Dialogs and covers ---

engine::Step Main::SimpleDialogStep(ConstText::DialogText dialogText, bool playSe) {
  if (playSe) PlaySe(Se::OPEN);
  Ref<SimpleDialog> dialog = CreateSubScene<SimpleDialog>();
  dialog->SetText(dialogText);
  co_await DriveSubScene(dialog);
}

engine::Step Main::TutorialQuestStep() {
  // Set directly and not through RequestStep, so pre_step_ and isChangeStep_ stay as they are.
  step_ = Step::QUEST;
  co_await FadeIn();
}

engine::Step Main::TutorialStoryStep() {
  step_ = Step::STORY_SELECT;
  co_await FadeIn();
}

engine::Step Main::TutorialGachaStep() {
  step_ = Step::GACHA;
  co_await FadeIn();
}

engine::Step Main::FadeIn() {
  return Root::Get()->FadeIn();
}

engine::Step Main::FadeOut() {
  return Root::Get()->TitleFadeOut();
}

// The scene's own cover takes half a second.
engine::Step Main::FadeIn2() {
  setFade(true, 1);
  co_await NextFrame();
  // Moves by twice the frame time: at 60 frames a second about 0.033 a frame, some 30 frames in
  // all. The loop stops short of 0, so the call after it sets the end state.
  for (float alpha = 1 - 2 * clock::FrameSeconds(); alpha > 0; alpha -= 2 * clock::FrameSeconds()) {
    setFade(true, alpha);
    co_await NextFrame();
  }
  setFade(false, 0);
}

engine::Step Main::FadeOut2() {
  setFade(true, 0);
  co_await NextFrame();
  for (float alpha = 2 * clock::FrameSeconds(); alpha < 1; alpha += 2 * clock::FrameSeconds()) {
    setFade(true, alpha);
    co_await NextFrame();
  }
  setFade(true, 1);
}

// The alpha matters only for an active cover; an inactive one keeps its last colour.
void Main::setFade(bool isActive, float alpha) {
  const Ref<Node> cover = Need("FadeCanvas");
  cover->SetActive(isActive);
  if (isActive) cover->Need<RawImage>("RectMask/RawImage")->SetColor({0, 0, 0, alpha});
}

}  // namespace game
