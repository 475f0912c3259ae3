/*
 * Plays the fitting booth that the costume windows share, and keeps the marks of costumes already
 * seen. The derived window calls BindStage first and creates a figure, then runs OpenStep,
 * ChangeClothesStep for each change, and CloseStep. Each step switches touches off before it moves
 * anything, and the figure is replaced only behind the closed curtain. Marks go to the server, and
 * those of lent costumes are also saved on the device.
 */
#include "game/character/costume/CostumeWindow.h"

#include "engine/particles/ParticleSystem.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/server/DBConnect.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"
#include "game/util/Objects.h"

namespace game {

namespace {

constexpr float FIGURE_SCALE = 0.32f;
constexpr float EFFECT_SECONDS = 2;

}  // namespace

void CostumeWindow::BindStage(std::string_view panel) {
  RaiseCameras();
  m_Veil = Need<Animator>("Camera");
  m_Panel = Need("UICanvas")->Need(panel);
  m_WindowAnim = m_Panel->Get<Animator>();
  m_WindowCanvasGroup = m_Panel->Get<CanvasGroup>();
  // Stays off until OpenStep has finished.
  m_WindowCanvasGroup->SetTakesInput(false);
  m_CostumeNameText = m_Panel->Need<Label>("CostumeLabel/Text");
  m_CostumeCountText = m_Panel->Need<Label>("CostumeNum/txt_Num");
  m_OkButton = m_Panel->Need<UIOCommonButton>("Btn_OK/button_036_normal");
  m_CancelButton = m_Panel->Need<UIOCommonButton>("Btn_Cancel/button_038_normal");
  m_ScrollObj = m_Panel->Need("ScrollV_1/ScrollV");
  m_SDCharaLayer = Need("SDCanvas/SDChara");
  m_Effect = Need("SDCanvas/Effect");
  m_CurtainAnim = Need<Animator>("CurtainCanvas/Window");
  m_CurtainSpine = Need<SkeletonGraphic>("CurtainCanvas/Window/Curtain");
}

void CostumeWindow::Release() {
  DialogScene::Release();
  m_SDCharaSpine = nullptr;
}

// --- The booth ---

void CostumeWindow::Dress(int figure, int costume) {
  m_SDCharaSpine = SpineControl::CreateCostume(m_SDCharaLayer, figure, costume);
  m_SDCharaSpine->m_Transform->SetLocalScale(FIGURE_SCALE);
  Util::SetLayer(*m_SDCharaSpine->m_Transform, ConstData::Layer_Order());
  // Transparent until ShowFigure finds the textures loaded; otherwise an unfinished figure could
  // be seen.
  m_SDCharaSpine->m_Spine->SetAlpha(0)
      .Play(SpineMotion::Body::idle, true, MIX)
      .SetFace(SpineMotion::Face::f_default)
      .SetEyeAnim(true, false);
}

// Switches the window as a whole and, through the derived class, the icons of the list.
void CostumeWindow::TakeTouches(bool takes) {
  m_WindowCanvasGroup->SetTakesInput(takes);
  SetInteractable(takes);
}

Step CostumeWindow::ShowFigure() {
  // A costume without a row leaves no figure; the curtain still opens, on an empty booth.
  if (!m_SDCharaSpine) co_return;
  while (m_SDCharaSpine->m_Spine->m_IsTextureLoad()) co_await NextFrame();
  m_SDCharaSpine->m_Spine->SetAlpha(1);
}

// Waits at least one frame, and only that one if the motion gives no entry.
Step CostumeWindow::MoveCurtain(const char* motion) {
  const SkeletonEntryPtr entry = m_CurtainSpine->Set(0, motion, false);
  do co_await NextFrame();
  while (entry && !entry->HasEnded());
}

// Runs as a routine of its own, so the player can go on tapping while it sparkles. The node stays
// active at the end; StopEffect hides it.
Step CostumeWindow::OpenEffect() {
  m_Effect->SetActive(true);
  const Ref<ParticleSystem> sparkles = m_Effect->Get<ParticleSystem>();
  sparkles->Play();
  co_await Seconds(EFFECT_SECONDS);
  sparkles->Stop();
}

void CostumeWindow::StopEffect() {
  // A routine left running could stop the sparkles of the next change before their two seconds are
  // over.
  m_OpenEffect.Stop();
  m_Effect->SetActive(false);
}

// The figure has to exist by now, or the curtain opens on nothing.
Step CostumeWindow::OpenStep() {
  TakeTouches(false);
  m_CurtainAnim->Play("In", 0);
  co_await Open(m_WindowAnim);
  co_await ShowFigure();
  co_await MoveCurtain("open");
  TakeTouches(true);
}

// The caller sets the selection first. The name and the OK button change while the curtain is
// closed, together with the figure, and the sparkles start only once it is open.
Step CostumeWindow::ChangeClothesStep() {
  TakeTouches(false);
  StopEffect();
  co_await MoveCurtain("close");
  CreateSDChara();
  co_await ShowFigure();
  UpdateAvatar();
  PlayRandomMotion();
  co_await MoveCurtain("open");
  m_OpenEffect = StartRoutine(OpenEffect());
  TakeTouches(true);
}

Step CostumeWindow::CloseStep() {
  m_WindowCanvasGroup->SetTakesInput(false);
  co_await MoveCurtain("close");
  // Released behind the closed curtain, so the player does not see it vanish.
  m_SDCharaSpine = nullptr;
  StopEffect();
  m_CurtainAnim->Play("Out", 0);
  co_await Close(m_WindowAnim);
}

// --- Marks, and lent costumes ---

Step CostumeWindow::MoveNewFlagsFromLocalToServer(int chara_id) {
  UserData* user = UserData::Get();
  std::vector<int> seen;
  const auto look = [&](int id, const UserData::PlayerAvatar& avatar) {
    // Takes costumes that are owned, not new, and marked on this device as seen.
    if (!avatar.m_IsNew && !avatar.m_IsTemp && user->ContainsTempAvatarCheckFlag({id})) seen.push_back(id);
  };
  // The heroine's costumes are kept by id, the members' in a list for each character.
  if (chara_id == 0) {
    for (const auto& [id, avatar] : user->m_PlayerAvatar) look(id, avatar);
  } else {
    for (const auto& avatar : user->m_NonplayerAvatar.Get(chara_id)) look(avatar.m_AvatarID, avatar);
  }
  if (seen.empty()) co_return;
  co_await Checked(Connecting(DBConnect::Get()->ClearAvatarNewFlag(seen)));
  // Follows the server's answer, so the device's marks are brought up to date only after the
  // request.
  user->UpdateTempAvatarCheckFlag();
}

// Takes the list by value, because it is needed again after the wait. An empty list makes no
// connection.
Step CostumeWindow::ClearNewFlag(std::vector<int> avatars) {
  if (avatars.empty()) co_return;
  co_await Checked(Connecting(DBConnect::Get()->ClearAvatarNewFlag(avatars)));
  RememberLent(avatars);
}

// The server knows nothing of lent costumes, so the device keeps which of them have been seen.
void CostumeWindow::RememberLent(const std::vector<int>& avatars) {
  UserData* user = UserData::Get();
  for (const int id : avatars) {
    if (user->IsTempGettingAvatar(id)) user->AddTempAvatarCheckFlag({id});
  }
  user->SaveTempAvatarCheckFlag();
}

// Looks for the latest end among the running campaigns for this costume: ends on the 10th and the
// 20th give the 20th. One without an end outweighs them all. The result is also empty when no
// campaign runs, so callers must tell the two cases apart themselves.
std::optional<Date> CostumeWindow::LentUntil(int sd_id) {
  std::optional<Date> end;
  for (const auto& campaign :
       OrEmpty(MasterData::Get()->mCampaign).GetCampaignType(MCampaign::CAMPAIGN_AVATAR_GET)) {
    if (campaign->val1 != sd_id || !campaign->IsNowWithinLoginDate()) continue;
    if (!campaign->loginMaxDate) return {};
    // An empty optional is less than a date, so the first end found is taken.
    end = std::max(end, campaign->loginMaxDate);
  }
  return end;
}

Step CostumeWindow::CampaignDialogStep(Date end) {
  const MUtility& texts = MasterData::Texts();
  return SimpleDialogStep(
      {texts.common_confirmation(), Format(texts.acquire_temp_info(), end.ToYMDhmString())});
}

Step CostumeWindow::SameAvatarDialogStep() {
  return SimpleDialogStep({STR_TABLE::CLOSET_SAME_AVATAR_TITLE(), STR_TABLE::CLOSET_SAME_AVATAR_CONTENT()});
}

}  // namespace game
