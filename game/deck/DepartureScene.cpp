/*
 * Holds the behaviour that the screens before a performance inherit. SetUp finds the cameras and
 * the dialog background, which the window steps then switch together with the blur, so a derived
 * screen has to call it before it opens a window. Depart waits for a call to the server and turns
 * its result code into a yes, or into a dialog and a no. The guide's steps put a copy of a button
 * in place of the real one and go on when the copy is tapped.
 */
#include "game/deck/DepartureScene.h"

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "game/assets/Sound.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/player/HaveCard.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/ui/FacialMessage.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIHelper.h"
#include "game/util/Kinds.h"

namespace game {

void DepartureScene::SetUp() {
  RaiseCameras();
  m_QuestSvrAssetMgr = Root::Get()->m_QuestSvrAssetMgr;
  m_BlurCamera = Need<Camera>("Camera/BlurCamera");
  m_UICamera = Need<Camera>("Camera/UICamera");
  m_EffectCamera = Need<Camera>("Camera/EffectCamera");
  // On the same node as the camera above, but switched separately: the blur is on only while a
  // window is open.
  m_EffectCameraBlur = Need<Blur>("Camera/EffectCamera");
  m_DialogBack = Need("DialogCanvas/Back");
}

Step DepartureScene::FadeIn() {
  return Root::Get()->FadeIn();
}

Step DepartureScene::FadeOut() {
  return Root::Get()->FadeOut();
}

void DepartureScene::ShowStyleWish(const Node& title, int style) {
  // A range test, so it needs the styles to be neighbouring numbers with MELODY first and HARMONY
  // last. The formation editor passes 0 for a concert, which hides both parts.
  const bool isWished = style >= CommandType::MELODY && style <= CommandType::HARMONY;
  title.Need("Style")->SetActive(isWished);
  title.Need<ImageControl>("Style")->Change(style - 1);
  title.Need("StyleRateText")->SetActive(isWished);
  title.Need<Label>("StyleRateText")->SetText(MasterData::Texts().target_style_effect_text());
}

// --- Windows ---

Step DepartureScene::OpenWindow(Ref<Animator> window) {
  PlaySe(Se::OPEN);
  m_EffectCameraBlur->SetEnabled(true);
  m_DialogBack->SetActive(true);
  // The window has to be active before its animation can run and be waited for.
  window->GetNode()->SetActive(true);
  co_await UIHelper::WaitAnimation(window, "In");
}

Step DepartureScene::CloseWindow(Ref<Animator> window) {
  // The blur and the background stay until the window has finished leaving.
  co_await UIHelper::WaitAnimation(window, "Out");
  HideWindow(*window);
}

// Takes back all that OpenWindow switched on, at once and without an animation.
void DepartureScene::HideWindow(Animator& window) {
  m_EffectCameraBlur->SetEnabled(false);
  m_DialogBack->SetActive(false);
  window.GetNode()->SetActive(false);
}

// --- Voices ---

void DepartureScene::PlayVoice(const std::string& address) {
  // The quest's own loader is released before a concert, while the last word may still sound.
  Sound::Get()->LoadAndPlayVoice(Root::Get()->m_RootSvrAssetMgr, address, false);
}

void DepartureScene::PlayVoice(int chara_id, int type) {
  // A character without a voice of this type stays silent.
  if (const auto voice = OrEmpty(MasterData::Get()->mSystemVoice).Get(chara_id, type))
    PlayVoice(voice->address());
}

void DepartureScene::PlayLeaderVoice(int card_slot, int type) {
  if (const auto card = UserData::Get()->GetHaveCard_Slot(card_slot)) PlayVoice(card->chara_id(), type);
}

// --- The server ---

void DepartureScene::SaveAvatarChoices() {
  UserData::Get()->SaveTempAvatarDeckInfo();
  UserData::Get()->SaveAvatarForceCancelFlags();
}

StepOf<bool> DepartureScene::Depart(Step call, Departure kind) {
  using Code = DBConnect::ResultCode;
  DBConnect* connect = DBConnect::Get();
  // The status and the result code are read from the shared connection, so the call must have
  // ended before either is looked at.
  co_await std::move(call);
  if (connect->m_Status != DBConnect::Status::SUCCESSED) co_await ConnectErrorDialogStep(connect);
  // Done before the result code is examined, so the choices are kept even when the server refuses
  // the start.
  SaveAvatarChoices();

  const int code = connect->m_ResultCode;
  if (code == Code::OK) co_return true;
  // A campaign that is out of its time changes the price of a battle or a skip. For a concert the
  // same code falls through to the general error below, as does NotMatchPickup.
  const bool fareChanged = code == Code::NotEnoughStamina || code == Code::UnderStamina ||
                           code == Code::NotEqualWithInputParameter ||
                           (code == Code::NotMatchCampaignTimeCondition && kind != Departure::CONCERT);
  if (code == Code::EventEnd) {
    co_await EventEndErrorDialogStep();
  } else if (fareChanged) {
    co_await CampaignStatusChangeErrorStep();
  } else if (code == Code::NotMatchPickup && kind != Departure::CONCERT) {
    co_await ConnectErrorDialogStep(
        DialogText(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::CONNECT_ERROR_DATE_UPDATE()));
  } else {
    co_await ConnectErrorDialogStep(connect);
  }
  co_return false;
}

// --- The guide ---

Step DepartureScene::Tutorial_StartNavigation(Ref<Node> baseButton, bool existMask) {
  constexpr Vec3 FROM_THE_LEFT{0, 0, -90};
  constexpr float TIP = 36;  // between the arrow's own place and its tip
  // The guide shows this copy, and it alone takes the tap, so the real button's action does not
  // run.
  const Ref<Node> copy = Clone(baseButton);
  CreateNavigation(m_UICamera, copy, true, existMask);
  // Moves the arrow from the middle of the copy towards its left edge: for a copy 200 wide the
  // offset is 36 - 100 = -64.
  SetNavigationArrow(copy->AnchoredPosition() + Vec2(TIP - copy->Width() / 2, 0), FROM_THE_LEFT);
  co_await Tutorial_WaitTap(baseButton, copy);
}

Step DepartureScene::Tutorial_StartNavigationWith(int pattern_id, Ref<Node> baseButton) {
  // Created before the wait and released after it, so the guide's words stay until the button is
  // tapped.
  const Ref<FacialMessage> guide = FacialMessage::Create(pattern_id);
  co_await Tutorial_StartNavigation(baseButton, false);
  guide->Release();
}

Step DepartureScene::Tutorial_WaitTap(Ref<Node> part, Ref<Node> copy) {
  // Makes the real button invisible while its copy stands in for it; destroying the group at the
  // end brings it back.
  const Ref<CanvasGroup> hidden = part->Add<CanvasGroup>();
  hidden->SetAlpha(0);
  const Ref<UIOCommonButton> button = copy->Get<UIOCommonButton>();
  // Shared by the click handler and the waiting condition, so the flag lives as long as either of
  // them.
  const auto isPushed = std::make_shared<bool>(false);
  button->SetOnClick([isPushed] { *isPushed = true; });
  co_await AppExitDialogWaitWhileStep([isPushed] { return !*isPushed; });
  // Takes no second tap during the short pause.
  button->SetEnabled(false);
  co_await Seconds(SHORT_PAUSE);
  ReleaseNavigation();
  Destroy(hidden);
}

SubScene::NaviFunc DepartureScene::FrameFirst(float addWidth, float addHeight) {
  // The sizes are captured by value because the function runs later, when the arguments are gone.
  // It needs at least one copied part.
  return [=, this](const Parts& copies) { CreateNavigationNoticeArea(copies.front(), addWidth, addHeight); };
}

SubScene::NaviFunc DepartureScene::PointAtFirst() {
  return [this](const Parts& copies) { SetNavigationArrow(copies.front()->AnchoredPosition(), {0, 180, 0}); };
}

}  // namespace game
