/*
 * Binds the window's parts in SetUp, then lets Drive fill them, open the window, wait for an
 * answer and close it again. The button handlers only store their answer in LastPressState, which
 * Drive looks at once a frame; NUM there means that none has come yet. Drive reads the texts, the
 * type and the blur flag at its start, so they must be set before it runs.
 */
#include "game/ui/NormalDialog.h"

#include "game/frame/ScreenParts.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(NormalDialog);

void NormalDialog::SetUp() {
  DialogScene::SetUp();
  const Ref<Node> window = Need("UICanvas/dialog");
  FadeAnimator = window->Need<Animator>("");
  HeadingTxt = window->Need<Label>("label/txt_Title");
  ContentTxt = window->Need<Label>("txt_Info");
  NormalObj = window->Need("One_Btn");
  ChekObj = window->Need("Two_Btn");
  const auto answer = [this](const Ref<Node>& buttons, const char* path, PRESS_STATE state) {
    buttons->Need<UIOCommonButton>(path)->SetOnClick([this, state] { LastPressState = state; });
  };
  answer(NormalObj, "Btn_OK/button_036_normal", PRESS_STATE::DECISION);
  answer(ChekObj, "Btn_OK/button_036_normal", PRESS_STATE::DECISION);
  answer(ChekObj, "Btn_Cancel/button_038_normal", PRESS_STATE::CANCEL);
}

Step NormalDialog::Drive() {
  HeadingTxt->SetText(Heading);
  ContentTxt->SetText(Content);
  MakeRoom(*FadeAnimator->GetNode(), *ContentTxt);
  NormalObj->SetActive(DialogType == TYPE::NORMAL);
  ChekObj->SetActive(DialogType == TYPE::CHECK);
  m_BlurCamera->GetNode()->SetActive(isBlurActive);
  PlaySe(Se::MENU);
  co_await Open(FadeAnimator);

  while (LastPressState == PRESS_STATE::NUM && !Util::IsPressEscape()) co_await NextFrame();
  // Left by the escape key: with two buttons this counts as a refusal, with one as its only
  // answer, so a caller does not find NUM once Drive has ended.
  if (LastPressState == PRESS_STATE::NUM)
    LastPressState = DialogType == TYPE::CHECK ? PRESS_STATE::CANCEL : PRESS_STATE::DECISION;
  PlaySe(LastPressState == PRESS_STATE::CANCEL ? Se::CLOSE : Se::DECISION);
  co_await Close(FadeAnimator);
}

}  // namespace game
