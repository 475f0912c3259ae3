/*
 * Runs the heroine's closet as a loop: buttons and icons only leave a request in m_MainExec, and
 * Drive serves one per frame through ExecStep and then clears it. Two ids carry the state:
 * m_EquipAvatar is what UserData gave as worn, m_SelectAvatar is what the figure wears, and OK is
 * enabled only while they differ. Costumes that stopped being new are found by comparing UserData
 * with the ids kept in m_NewAvatarIDs, and each new count starts that comparison afresh. Loans can
 * end while the window is open, so a tap on a costume checks ownership again before anything
 * changes.
 */
#include "game/character/costume/ClosetWindow.h"

#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/shop/data/MTradeGroup.h"
#include "game/shop/trade/TradeShop.h"
#include "game/util/Clocks.h"
#include "game/util/Maths.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(ClosetWindow);

namespace {

constexpr int HEROINE = 0;

Row<MPlayerAvatar::One> AvatarRow(int avatar_id) {
  return MasterData::Find(&MasterData::mPlayerAvatar, avatar_id);
}

// Needs all three: the tutorial no longer seals trading, the group has a row, and the Japanese
// date lies between its dates.
bool IsTradeOpen() {
  const auto group = MasterData::Find(&MasterData::mTradeGroup, MasterData::Texts().trade_avatar_group_id());
  return !Tutorial::SealTradeAvatar() && group &&
         Date::BetweenDate(Util::JapaneseDate(), group->start_date, group->end_date);
}

}  // namespace

// --- The parts ---

ClosetWindow::AvatarNodeOne::AvatarNodeOne(Node& node)
    : m_Obj(&node),
      m_NewObj(node.Need("new")),
      m_EquipObj(node.Need("settei")),
      m_CampaignObj(node.Need("campaign")),
      m_Button(node.Need<Button>("base_closet")),
      m_IconBase(node.Need<ImageControl>("base_closet")),
      m_Icon(node.Need<RawImage>("base_closet/icon")),
      m_InfoButton(node.Need<UIOCommonButton>("Btn_Info/button_058_normal")) {
  m_InfoButton->SetDragDistance(true);
}

ClosetWindow::AvatarNode::AvatarNode(Node& node) {
  // The scene counts its nodes from 1, so Node_Closet_1 becomes m_Node[0]. The vector is full
  // before FillIcon lets handlers keep addresses of its icons.
  for (int i = 1; i <= NODE_COUNT; ++i) m_Node.emplace_back(*node.Need(Format("Node_Closet_{0}", i)));
}

void ClosetWindow::SetUp() {
  BindStage("ClosetWindow/window_001");
}

void ClosetWindow::InitMain() {
  // Both ids come first, because the list, the name, the OK button and the figure are all built
  // from them.
  m_SelectAvatar = m_EquipAvatar = UserData::Get()->m_EquipPlayerAvatar();
  UpdateAvatarList();
  CreateSDChara();
  m_OkButton->SetOnClick([this] { m_MainExec = MainExec::OK; });
  // A disabled OK button still answers a tap: it leads to the dialog about the same costume.
  m_OkButton->SetOnDisableClick([this] { m_MainExec = MainExec::SAME_AVATAR; });
  m_CancelButton->SetOnClick([this] { m_MainExec = MainExec::CLOSE; });
  BindButton(m_Panel, "Btn_Trade", m_MainExec, MainExec::TRADE)->GetNode()->SetActive(IsTradeOpen());
  m_MainExec = MainExec::NONE;
}

void ClosetWindow::CreateSDChara() {
  // Dropped first, so that a selection without a row leaves no figure instead of the former one.
  // ShowFigure and PlayRandomMotion both accept that.
  m_SDCharaSpine = nullptr;
  if (const auto avatar = AvatarRow(m_SelectAvatar)) Dress(HEROINE, avatar->sd_id);
}

void ClosetWindow::PlayRandomMotion() {
  using namespace SpineMotion::Body;
  constexpr std::array POSES{closet_idle_01, closet_idle_02, closet_idle_03};
  if (m_SDCharaSpine) m_SDCharaSpine->m_Spine->Play(POSES[Util::RandInt(0, POSES.size() - 1)], true, MIX);
}

void ClosetWindow::UpdateAvatar() {
  const auto avatar = AvatarRow(m_SelectAvatar);
  m_CostumeNameText->SetText(avatar ? avatar->name : "");
  m_OkButton->SetDisable(m_SelectAvatar == m_EquipAvatar || m_SelectAvatar == 0);
}

// --- The list ---

void ClosetWindow::UpdateAvatarList() {
  UserData* user = UserData::Get();
  // Counted before the worn costume is marked as tried on, so that a change of its mark still
  // shows up in ClearNewFlagList.
  NewAvatarCount();
  m_AvatarList = user->GetHaveAvatarID(HEROINE);
  user->TryingOnPlayerAvatar(m_EquipAvatar);
  // The total also takes in costumes the player has that are not released, so those are not
  // missing from the second number.
  const auto known = MasterData::Get()->mPlayerAvatar->Where([&](const MPlayerAvatar::One& one) {
    return user->IsHaveAvatar(one.avatar_id) || IsReleased(one.implementation);
  });
  m_CostumeCountText->SetText(Format("{0}/{1}", m_AvatarList.size(), known.size()));
  UpdateAvatar();

  // The first fill starts at 1; later ones put the list back where the player had scrolled it.
  const float position = m_AvatarListNode.empty() ? 1 : m_AvatarListScrollView.NormalizedPosition();
  // Rounds up: 7 costumes give (7 + 2) / 3 = 3 rows, and the last row hides its places 7 and 8.
  const std::size_t rows = (m_AvatarList.size() + NODE_COUNT - 1) / NODE_COUNT;
  m_AvatarListScrollView.Show(m_ScrollObj, m_AvatarListNode, rows, [this](AvatarNode& node, int row) {
    for (int i = 0; i < NODE_COUNT; ++i) FillIcon(node.m_Node[i], row * NODE_COUNT + i);
  });
  m_AvatarListScrollView.SetNormalizedPosition(position);
}

void ClosetWindow::FillIcon(AvatarNodeOne& icon, std::size_t place) {
  // Becomes 0 both for a place past the end of the list and for a costume without a row, and 0
  // hides the icon.
  const int id = place < m_AvatarList.size() && AvatarRow(m_AvatarList[place]) ? m_AvatarList[place] : 0;
  icon.m_Obj->SetActive(id > 0);
  // The picture is loaded only when the icon changes its costume. It is cleared before that, so
  // the former costume's picture does not stay under the new id.
  if (std::exchange(icon.m_AvatarID, id) != id && id > 0) {
    ClearPicture(icon.m_Icon);
    LoadAddressableAvatar(OwnLoader(), icon.m_Icon, id);
  }
  if (id == 0) return;
  const UserData* user = UserData::Get();
  icon.m_NewObj->SetActive(user->isNewPlayerAvatar(id));
  icon.m_EquipObj->SetActive(id == m_EquipAvatar);
  icon.m_IconBase->Change(id == m_SelectAvatar);
  // Keeps the address of the icon, so m_Node must not be copied or grow later. The new mark goes
  // only if the tap was accepted.
  icon.m_Button->SetOnClick([this, &icon] {
    if (Ask(MainExec::CHANGE_AVATAR, icon.m_AvatarID)) icon.m_NewObj->SetActive(false);
  });
  const bool isLent = user->IsTempGettingAvatar(id);
  icon.m_CampaignObj->SetActive(isLent);
  // A loan without an end shows the campaign mark but no info button, as there is no date to tell.
  icon.m_InfoButton->GetNode()->SetActive(isLent && LentUntil(AvatarRow(id)->sd_id));
  icon.m_InfoButton->SetOnClick([this, id] { Ask(MainExec::CAMPAIGN_INFO, id); });
}

bool ClosetWindow::Ask(MainExec exec, int avatar_id) {
  // The first tap on an icon wins: others are refused until Drive has served it and sets the id
  // back to 0.
  if (m_TempSelectAvatar != 0) return false;
  m_TempSelectAvatar = avatar_id;
  m_MainExec = exec;
  return true;
}

void ClosetWindow::SetInteractable(bool isInteractable) {
  for (const AvatarNode& node : m_AvatarListNode) {
    for (const AvatarNodeOne& icon : node.m_Node) {
      // The highlight is renewed here too, so a changed selection shows once touches are switched
      // on or off.
      icon.m_IconBase->Change(icon.m_AvatarID == m_SelectAvatar);
      icon.m_Button->SetInteractable(isInteractable);
    }
  }
}

void ClosetWindow::NewAvatarCount() {
  m_NewAvatarIDs.clear();
  for (const auto& [id, avatar] : UserData::Get()->m_PlayerAvatar) {
    if (avatar.m_IsNew) m_NewAvatarIDs.push_back(id);
  }
}

std::vector<int> ClosetWindow::ClearNewFlagList() const {
  std::vector<int> triedOn = m_NewAvatarIDs;
  // With 4 and 7 noted as new and only 4 still new in UserData, 7 remains.
  std::erase_if(triedOn, [](int id) { return UserData::Get()->isNewPlayerAvatar(id); });
  return triedOn;
}

// --- What the player asks for ---

Step ClosetWindow::Drive() {
  co_await RefreshAvatarsStep();
  co_await MoveNewFlagsFromLocalToServer(HEROINE);
  InitMain();
  co_await OpenStep();
  for (;; co_await NextFrame()) {
    if (Util::IsPressEscape()) m_MainExec = MainExec::CLOSE;
    // Read before the wait, since a button pressed while ExecStep runs may overwrite m_MainExec.
    const bool isLast = m_MainExec == MainExec::CLOSE || m_MainExec == MainExec::OK;
    co_await ExecStep();
    if (isLast) break;
    // The trade shop asked to go elsewhere, so the window ends without its closing animation.
    if (m_CommonStatus > 0) co_return;
    // Drops whatever was pressed during the step, and lets Ask accept taps again.
    m_MainExec = MainExec::NONE;
    m_TempSelectAvatar = 0;
  }
  co_await CloseStep();
}

Step ClosetWindow::ExecStep() {
  switch (m_MainExec) {
    case MainExec::CLOSE:
      PlaySe(Se::CANCEL);
      // Leaving without a change still reports the costumes that are no longer new.
      return ReportStep();
    case MainExec::OK:
      PlaySe(Se::DECISION);
      return ChangeAvatar();
    case MainExec::SAME_AVATAR:
      return SameAvatarDialogStep();
    case MainExec::CHANGE_AVATAR:
      return TryOnStep(m_TempSelectAvatar);
    case MainExec::CAMPAIGN_INFO:
      return CampaignInfoStep(m_TempSelectAvatar);
    case MainExec::TRADE:
      PlaySe(Se::CHOICE);
      return TradeShopStep();
    case MainExec::NONE:
      break;
  }
  return {};
}

Step ClosetWindow::RefreshAvatarsStep() {
  return UserData::Get()->m_IsNeedLoadAvatarDB() ? Connecting(GetAvatarList()) : Step();
}

Step ClosetWindow::ReportStep() {
  co_await ClearNewFlag(ClearNewFlagList());
  // Counts again so that the ids just sent are not sent a second time.
  NewAvatarCount();
}

Step ClosetWindow::TryOnStep(int avatar_id) {
  if (avatar_id < 1 || avatar_id == m_SelectAvatar) co_return;
  PlaySe(Se::CATEGORY_OK);
  co_await RefreshAvatarsStep();
  // Asked after the refresh, because a loan may have ended since the list was filled.
  if (!UserData::Get()->IsHaveAvatar(avatar_id)) {
    co_await OutOfDateDialogStep();
    co_await AvatarCampaignEndUpdate();
    co_return;
  }
  // Set before the change of clothes, as CreateSDChara and UpdateAvatar both read it.
  m_SelectAvatar = avatar_id;
  UserData::Get()->TryingOnPlayerAvatar(avatar_id);
  co_await ChangeClothesStep();
}

Step ClosetWindow::CampaignInfoStep(int avatar_id) {
  const auto avatar = AvatarRow(avatar_id);
  if (!avatar) co_return;
  PlaySe(Se::CATEGORY_OK);
  if (const std::optional<Date> end = LentUntil(avatar->sd_id)) {
    co_await CampaignDialogStep(*end);
    co_return;
  }
  // The info button was there because the loan had an end; finding none now means it is over, so
  // the list is brought up to date.
  co_await OutOfDateDialogStep();
  co_await RefreshAvatarsStep();
  co_await AvatarCampaignEndUpdate();
}

Step ClosetWindow::OutOfDateDialogStep() {
  return SimpleDialogStep(
      {MasterData::Texts().common_confirmation(), STR_TABLE::CONNECT_ERROR_DATE_UPDATE()});
}

// A lent costume is only worn on this device: the server hears of the last one that the player owns.
Step ClosetWindow::ChangeAvatar() {
  UserData* user = UserData::Get();
  // Taken before NewAvatarCount below replaces the ids it is compared with.
  const std::vector<int> triedOn = ClearNewFlagList();
  user->EquipPlayerAvatar(m_SelectAvatar);
  co_await Checked(Connecting(DBConnect::Get()->SetAvatar(user->m_ServerPlayerAvatar, triedOn)));
  NewAvatarCount();
  RememberLent(triedOn);
  user->SaveTempAvatarDeckInfo();
  user->SaveAvatarForceCancelFlags();
}

// Falls back to what UserData says is worn. If 3 is worn, 8 is on the figure and a tapped 9 has
// expired, the selection returns to 3 and the curtain closes for the change. If 3 was on the
// figure already, only the icons are refreshed.
Step ClosetWindow::AvatarCampaignEndUpdate() {
  const int before = m_SelectAvatar;
  m_SelectAvatar = m_EquipAvatar = UserData::Get()->m_EquipPlayerAvatar();
  UpdateAvatarList();
  if (m_SelectAvatar != before) return ChangeClothesStep();
  SetInteractable(true);
  return {};
}

Step ClosetWindow::TradeShopStep() {
  // Reported before the shop opens, since UpdateAvatarList counts the new costumes again
  // afterwards and the difference would be lost.
  co_await ReportStep();
  if (!UserData::Get()->m_IsLoadTradeItem()) co_await CheckTradeShop();
  const Ref<TradeShop> shop = CreateSubScene<TradeShop>();
  shop->Shortcut(MasterData::Texts().trade_avatar_group_id());
  const std::string title = m_Common ? m_Common->SceneName : "";
  // The pending jump is put aside while the shop runs, and taken up again only if the player stays
  // here.
  const JumpData::Mission jump = JumpData::PutAside();
  co_await shop->Drive();
  m_CommonStatus = shop->m_CommonStatus;
  if (m_CommonStatus < 1) JumpData::TakeUp(jump);
  m_OnEndTradeShopStep();
  ReleaseSubScene(shop);
  if (m_Common && m_CommonStatus < 1) m_Common->SetSceneNameAndAnimIn(title);
  if (m_Common) m_Common->InitSelect();
  // The shop may have added costumes, so the list is filled again.
  if (m_CommonStatus == 0) UpdateAvatarList();
}

}  // namespace game
