/*
 * Drives what the root shows over every scene: the connection mark, the small download window,
 * title notes, sparks under the finger and the panels for tests. The mark appears when a screen
 * asks for it or when CheckLateReply has measured a long wait; SetConnectingEffect joins the two
 * reasons. Title notes wait in a queue, from which UpdateAchievemet plays the next once the last
 * animation has ended. The safe area is worked out here as well, from what the device tells.
 */
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "game/assets/ServerAssetManager.h"
#include "game/assets/Sound.h"
#include "game/frame/Root.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/mission/data/MAchievement.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/server/ReplyLists.h"
#include "game/ui/Gauge.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"

namespace game {

constexpr char CONNECT_ANIM_STATE[] = "Default";
constexpr float LATE = 0.5f;  // seconds without a reply

// --- The safe area ---

Root::VeldSafeArea::VeldSafeArea() : VeldSafeArea(device::Facts().safeArea) {}

// Each value that is not a number is replaced on its own: on a screen of 1080 by 2400, an area of
// (NaN, 80, NaN, 2200) becomes x 0, y 80, width 1080, height 2200.
Root::VeldSafeArea::VeldSafeArea(Rect area) {
  const Vec2 screen = device::Facts().screen;
  const auto known = [](float value, float otherwise) { return std::isnan(value) ? otherwise : value; };
  x = known(area.x, 0);
  y = known(area.y, 0);
  wi = known(area.width, screen.x);
  hi = known(area.height, screen.y);
}

bool Root::VeldSafeArea::getSafeMode() const {
  // Compares the size only; an offset alone does not count.
  return Vec2(wi, hi) != device::Facts().screen;
}

// --- The mark that the connection is at work ---

void Root::SetConnectingEffect(bool isActive) {
  m_IsConnecting = isActive;
  // The request is stored before the wait is added, so that CheckLateReply can repeat it
  // unchanged. A screen that switches the mark off still keeps it while a reply is late.
  isActive = isActive || m_ReplyWait > LATE;
  // Its circle goes on where it stood.
  if (!isActive && ConnectingWaitEffect->Active() && ConnectingCircleAnim->IsIn(CONNECT_ANIM_STATE)) {
    ConnectingCircleNormTime = ConnectingCircleAnim->Time();
  }
  ConnectingWaitEffect->SetActive(isActive);
  // The loading cover's own mark is the reverse of this one, so the two are never switched on
  // together.
  m_FadeLoadingObj->SetActive(!isActive);
  if (isActive && !ConnectingCircleAnim->IsIn(CONNECT_ANIM_STATE)) {
    // Only the fraction of the saved time counts: 3.25 gives a start at 0.25.
    ConnectingCircleAnim->Play(CONNECT_ANIM_STATE, std::fmod(ConnectingCircleNormTime, 1.f));
  }
}

// Whatever screen has asked: a late reply looks like a game that hangs. Calls in a row are one wait.
void Root::CheckLateReply() {
  constexpr float LONGEST_FRAME = 0.1f;  // a screen that took its time to appear was no wait for the server
  const bool wasLate = m_ReplyWait > LATE;
  m_ReplyWait =
      DBConnect::Get()->IsWaiting() ? m_ReplyWait + std::min(clock::FrameSeconds(), LONGEST_FRAME) : 0;
  // Acts only when the limit is crossed, in either direction. One frame adds at most 0.1, so a
  // single frame of 2 seconds cannot pass the 0.5 alone.
  if (wasLate != (m_ReplyWait > LATE)) SetConnectingEffect(m_IsConnecting);
}

// --- The small download window ---

Root::LoadingSmallWindow::LoadingSmallWindow(Node* window) : Tf(window) {
  const Ref<Node> gauge = window->Need("loading_small/loading_s_gauge");
  m_Gauge = gauge->Need<Gauge>("gauge/gauge_012_bar");
  LoadingNum = LabelsBelow(gauge, "loadingNum");
  LoadingDataNum = LabelsBelow(gauge, "loadingDataNum/DataNum");
  LoadingDataTotalNum = LabelsBelow(gauge, "loadingDataNum/DataTotalNum");
  SetGaugeValue(0);
  SetLoadingNumText(0);
  SetActive(false);
}

Root::LoadingSmallWindow::Labels Root::LoadingSmallWindow::LabelsBelow(Node* window, std::string_view path) {
  Labels labels;
  for (const Ref<Node>& child : window->Need(path)->Children()) labels.push_back(child->Get<Label>());
  return labels;
}

void Root::LoadingSmallWindow::SetAll(const Labels& labels, const std::string& text) {
  for (const Ref<Label>& label : labels) label->SetText(text);
}

void Root::LoadingSmallWindow::SetActive(bool isActive) {
  if (Tf) Tf->SetActive(isActive);  // a download may outlast it when the game ends
}

void Root::LoadingSmallWindow::SetGaugeValue(float value) {
  m_Gauge->SetValue(value);
}

void Root::LoadingSmallWindow::SetLoadingNumText(float value) {
  SetAll(LoadingNum, Format("{0}%", ToInt(value * 100)));
}

void Root::LoadingSmallWindow::SetDLDataSize(std::int64_t dataSize, std::int64_t totalDataSize) {
  // The total picks the unit for both numbers, so the small first part of a large download is
  // given in gigabytes too.
  const bool large = totalDataSize >= ConstData::G_BYTE_LOAD;
  const auto text = large ? Util::DownloadGigaSizeString : Util::DownloadSizeString;
  SetAll(LoadingDataNum, text(dataSize));
  SetAll(LoadingDataTotalNum, text(totalDataSize) + (large ? "GB" : "MB"));
}

void Root::UpdateDownloadWindow(const IF_Downloader& dlMgr) {
  // Without requests the window stays as it is; HideDownloadWindow takes it away.
  if (dlMgr.DLRequestCount() <= 0) return;
  m_LoadingSmall.SetActive(true);
  m_LoadingSmall.SetGaugeValue(dlMgr.Progress());
  m_LoadingSmall.SetLoadingNumText(dlMgr.Progress());
  m_LoadingSmall.SetDLDataSize(dlMgr.DLCompleteSize(), dlMgr.DLRequestSize());
}

void Root::HideDownloadWindow() {
  m_LoadingSmall.SetActive(false);
}

// --- Notes about new titles ---

void Root::SendAchievement(const JSON2Object& json, bool hold) {
  for (const int id : ReadNumbers(json, "achievementIDs")) SendAchievement(id, hold);
}

void Root::SendAchievement(int achievement_id, bool hold) {
  // A title that still waits is not queued twice, and the hold then stays as it was. Otherwise the
  // hold of the newest call applies to the whole queue, earlier titles included.
  if (std::ranges::find(m_AchievementList, achievement_id) != m_AchievementList.end()) return;
  m_AchievementList.push_back(achievement_id);
  m_bAchievementHold = hold;
}

void Root::UpdateAchievemet() {
  if (m_bAchievementHold || m_AchievementList.empty() || !m_AchievementAnim->HasEnded()) return;
  const int id = m_AchievementList.front();
  // Taken out before the lookup, so an unknown id is dropped and cannot block those behind it.
  m_AchievementList.erase(m_AchievementList.begin());
  const auto& table = MasterData::Get()->mAchievement;
  const Row<MAchievement::One> achievement = table ? table->Get(id) : nullptr;
  if (!achievement) return;

  std::string text = Format(MasterData::Texts().get_achievement(), achievement->name);
  text = Util::NoBreakSpace(text);
  m_AchievementText->SetText(ReplaceAll(std::move(text), "|", "\n"));
  m_AchievementAnim->Play("up_1", 0);  // from its start, or the next note would end with this one
  // StopAddingNewCount copied the ids then waiting to this list; one found there is erased and not
  // counted again.
  if (std::erase(m_AlreadyNewClearedList, id) == 0) UserData::Get()->SumNewAchievementCount(1);
}

// --- Sparks under the finger ---

void Root::SetSwipeActive(bool isActive) {
  if (m_SwipeEffectActive && !isActive) {
    for (const Ref<Node>& effect : m_TapEffectLayer->Children()) Destroy(effect);
  }
  m_SwipeEffectActive = isActive;
  m_SwipeEmissionActive = false;
  m_TapEffectLayer->SetActive(isActive);
}

void Root::UpdateTapEffect() {
  const bool held = Util::IsTouch();
  // Only a change of the touch goes on. A finger already down when the effects are switched on
  // gives no spark until it is lifted and set down again.
  if (held == std::exchange(m_SwipeTap, held)) return;
  if (held && m_SwipeEffectActive && !m_SwipeEmissionActive) PlaceTapEffect();
  m_SwipeEmissionActive = held && m_SwipeEffectActive;
}

void Root::PlaceTapEffect() {
  constexpr float DISTANCE = 500;
  const Ref<Node> effect = Instantiate(r_TapEffectObj, m_TapEffectLayer);
  if (!effect) return;
  const Vec3 place = m_SwipeCamera->ScreenToWorld(pointer::Position(), DISTANCE);
  effect->SetLocalPosition({place.x, place.y, 0});
}

// --- For tests ---

void Root::FpsActive(bool isActive) {
  m_FpsFrameObj->SetActive(isActive);
}

void Root::SoundListActive(bool isActive) {
  m_SoundListObj->SetActive(isActive);
}

void Root::UpdateDebugPanels() {
  if (m_FpsFrameObj->Active()) m_FpsText->SetText(Format("fps:{0}", Util::fps));
  if (!m_SoundListObj->Active() || !Sound::instance_) return;
  constexpr float MARGIN = 40;
  const std::string list = Sound::instance_->PlayingSoundList();
  m_SoundListText->SetText(list);
  // Measured after the text is set, as the height depends on it; an empty list folds the panel to
  // nothing.
  m_SoundListObj->SetHeight(list.empty() ? 0 : m_SoundListText->PreferredHeight() + MARGIN);
}

}  // namespace game
