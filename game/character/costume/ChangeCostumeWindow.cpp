/*
 * Shows the costumes that a character has, dresses a figure in the chosen one and ends with OK or
 * cancel. The card or the character has to be set before Drive, whose InitMain picks the first
 * costume, builds the figure and fills the list. Taps leave their request in _mainExec, which the
 * loop in Drive acts on and clears. What has been tried on, the first selection included, loses
 * its mark as new, and Drive hands those ids to ClearNewFlag on OK and cancel alike.
 */
#include "game/character/costume/ChangeCostumeWindow.h"

#include "game/card/data/MCard.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/util/Maths.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Util.h"

namespace game {

ENGINE_COMPONENT(ChangeCostumeWindow);

namespace {

Row<MNonplayerAvatar::One> AvatarRow(int avatar_id) {
  return MasterData::Find(&MasterData::mNonplayerAvatar, avatar_id);
}

// The chosen row comes to lie second in view. 1 is the top.
float ScrollPositionOf(int row, int rows) {
  constexpr float ROW = 93, VIEW = 485, PADDING = 3, ABOVE = 90;
  // The height that does not fit in view. For row 4 of 10 it is 930 + 3 - 485 = 448, and the
  // position 1 - (372 - 90) / 448, about 0.37, leaves row 3 above the chosen one. Row 0 would give
  // more than 1 and is clamped. Five rows fit, which gives 1 without a division.
  const float hidden = ROW * static_cast<float>(rows) + PADDING - VIEW;
  return hidden > 0 ? Util::Range(1 - (ROW * static_cast<float>(row) - ABOVE) / hidden, 0.0f, 1.0f) : 1;
}

}  // namespace

void ChangeCostumeWindow::SetCardID(int card_id) {
  const auto card = MasterData::Find(&MasterData::mCard, card_id);
  _cardID = card_id;
  _charaID = card ? card->chara_id : -1;
}

void ChangeCostumeWindow::SetCharaID(int chara_id) {
  // Without a card FirstSelection goes by what the character has.
  _cardID = 0;
  _charaID = chara_id;
}

// --- The parts ---

ChangeCostumeWindow::AvatarNode::AvatarNode(Node& node)
    : Button(node.Need<UIOCommonSwitchButton>("")),
      NewObj(node.Need("Button/icon_001_new")),
      EquipObj(node.Need("Button/icon_Settings")),
      CampaighObj(node.Need("Button/campaign")),
      CampaighText(node.Need<Label>("Button/campaign/txt_Date")),
      InfoButton(node.Need<UIOCommonButton>("Button/Btn_Info/button_058_normal")) {
  Button->SetDragDistance(true);
  // Each of the four looks has its own label, so a name has to be set on all of them.
  for (const char* look : {"OnNormal", "OnPress", "OffNormal", "OffPress"})
    NameList.push_back(node.Need<Label>(Format("Button/{0}/txt_CostumeName", look)));
}

void ChangeCostumeWindow::SetUp() {
  BindStage("ChangeCostumeWindow/window_001");
  m_Panel->Need<Label>("label/txt_LabelTitle")->SetText(MasterData::Texts().closet_mainchara());
}

int ChangeCostumeWindow::FirstSelection() const {
  // While the tutorial seals the costumes, the card's own avatar_id is taken instead of what
  // GetAvataID gives. Without a card it is the first costume held, or 0 when there is none.
  if (const auto card = MasterData::Find(&MasterData::mCard, _cardID)) {
    return Tutorial::SealNonplayerAvatar() ? card->avatar_id : MasterData::GetAvataID(_cardID);
  }
  const std::vector<int> held = UserData::Get()->GetHaveAvatarID(_charaID);
  return held.empty() ? 0 : held.front();
}

void ChangeCostumeWindow::InitMain() {
  // Comes first, as both the figure and the list are built from SelectAvatarID.
  SelectAvatarID = FirstSelection();
  CreateSDChara();
  UpdateAvatarList();
  m_OkButton->SetOnClick([this] { _mainExec = MainExec::OK; });
  // A tap on the shut button is answered, too: it brings the notice.
  m_OkButton->SetOnDisableClick([this] { _mainExec = MainExec::ErrorSameAvatar; });
  m_CancelButton->SetOnClick([this] { _mainExec = MainExec::Close; });
  _mainExec = MainExec::None;
}

void ChangeCostumeWindow::CreateSDChara() {
  m_SDCharaSpine = nullptr;
  if (const auto avatar = AvatarRow(SelectAvatarID)) Dress(avatar->chara_id, avatar->sd_id);
}

void ChangeCostumeWindow::PlayRandomMotion() {
  StartRoutine(MotionStep());
}

// The figure may be another one after each wait.
Step ChangeCostumeWindow::MotionStep() {
  using namespace SpineMotion::Body;
  constexpr std::array GREETINGS{happy_01, talk_01, nod};
  if (!m_SDCharaSpine) co_return;
  m_SDCharaSpine->m_Spine->Play(GREETINGS[Util::RandInt(0, GREETINGS.size() - 1)], false, MIX);
  do co_await NextFrame();
  while (m_SDCharaSpine && !m_SDCharaSpine->m_Spine->IsPlayEnd());
  // The greeting plays once; idle then loops until something else is played.
  if (m_SDCharaSpine) m_SDCharaSpine->m_Spine->Play(idle, true, MIX);
}

void ChangeCostumeWindow::UpdateAvatar() {
  const auto avatar = AvatarRow(SelectAvatarID);
  m_CostumeNameText->SetText(avatar ? avatar->name : "");
  m_OkButton->SetDisable(SelectAvatarID == EquipAvatarID || SelectAvatarID == 0);
}

// --- The list ---

void ChangeCostumeWindow::UpdateAvatarList() {
  const UserData* user = UserData::Get();
  // Gathered before the two TryOn calls, which take the worn and the selected costume out again,
  // so that neither is marked as new in the list.
  _newAvatarIDs.clear();
  for (const auto& avatar : user->m_NonplayerAvatar.Get(_charaID)) {
    if (avatar.m_IsNew) _newAvatarIDs.push_back(avatar.m_AvatarID);
  }
  _tryedOnAvatarIDs.clear();
  TryOn(EquipAvatarID);
  TryOn(SelectAvatarID);

  m_AvatarList = user->GetHaveAvatarID(_charaID);
  const auto known = MasterData::Get()->mNonplayerAvatar->Where([&](const MNonplayerAvatar::One& one) {
    return one.chara_id == _charaID && (user->IsHaveAvatar(one.avatar_id) || IsReleased(one.implementation));
  });
  // The total counts costumes held or already released. During the tutorial it is the number held,
  // so one costume reads 1/1.
  const std::size_t total = Tutorial::SealNonplayerAvatar() ? m_AvatarList.size() : known.size();
  m_CostumeCountText->SetText(Format("{0}/{1}", m_AvatarList.size(), total));
  UpdateAvatar();
  CreateScroll();
}

void ChangeCostumeWindow::CreateScroll() {
  m_AvatarListScrollView.Show(m_ScrollObj, _avatarNodeList, m_AvatarList.size(),
                              [this](AvatarNode& row, int item) { FillRow(row, m_AvatarList[item]); });
  const auto chosen = std::ranges::find(m_AvatarList, SelectAvatarID);
  // A selection that is not in the list gives -1, which ScrollPositionOf clamps to the top.
  const int row = chosen == m_AvatarList.end() ? -1 : static_cast<int>(chosen - m_AvatarList.begin());
  m_AvatarListScrollView.SetNormalizedPosition(ScrollPositionOf(row, static_cast<int>(m_AvatarList.size())));
}

void ChangeCostumeWindow::FillRow(AvatarNode& row, int avatar_id) {
  const auto avatar = AvatarRow(avatar_id);
  if (!avatar) return;
  row.AvatarID = avatar_id;
  row.NewObj->SetActive(std::ranges::count(_newAvatarIDs, avatar_id) > 0);
  row.EquipObj->SetActive(avatar_id == EquipAvatarID);
  for (const Ref<Label>& name : row.NameList) name->SetText(avatar->name);
  row.Button->setSwitchFlag(avatar_id == SelectAvatarID, true);
  // The handler keeps a reference, so the row must stay where it is in memory while the button can
  // be tapped. OnTap reads AvatarID at the tap and thus follows a row that has been filled anew.
  row.Button->SetOnClick([this, &row] { OnTap(row); });

  const bool isLent = UserData::Get()->IsTempGettingAvatar(avatar_id);
  const std::optional<Date> end = LentUntil(avatar->sd_id);
  row.CampaighObj->SetActive(isLent);
  // Shown only for a lent costume whose end is known, since the date is what CampaignInfo is
  // about.
  row.InfoButton->GetNode()->SetActive(isLent && end);
  if (!isLent) return;
  row.CampaighText->SetText(end ? Format(MasterData::Texts().acquire_temp_men(), end->ToYMDhmString()) : "");
  row.InfoButton->SetOnClick([this, avatar_id] {
    InfoAvatarID = avatar_id;
    _mainExec = MainExec::CampaignInfo;
  });
}

void ChangeCostumeWindow::OnTap(AvatarNode& row) {
  row.NewObj->SetActive(false);
  // A second tap on the chosen costume keeps its switch on and asks for nothing, so the figure is
  // not dressed again.
  if (row.AvatarID == SelectAvatarID) {
    row.Button->setSwitchFlag(true, false);
    _mainExec = MainExec::None;
    return;
  }
  SelectAvatarID = row.AvatarID;
  TryOn(SelectAvatarID);
  _mainExec = MainExec::ChangeAvatar;
}

void ChangeCostumeWindow::TryOn(int avatar_id) {
  std::erase(_newAvatarIDs, avatar_id);
  // An id can come in twice, for instance when the worn costume is also the first selection.
  _tryedOnAvatarIDs.push_back(avatar_id);
  auto* records = UserData::Get()->m_NonplayerAvatar.Find(_charaID);
  if (!records) return;
  for (UserData::NonPlayerAvatar& avatar : *records) {
    if (avatar.m_AvatarID == avatar_id) avatar.TryingOn();
  }
}

void ChangeCostumeWindow::SetInteractable(bool isInteractable) {
  for (const AvatarNode& row : _avatarNodeList) {
    // Puts each switch back to what SelectAvatarID says, whatever taps have done to it.
    row.Button->setSwitchFlag(row.AvatarID == SelectAvatarID, false);
    row.Button->SetInteractable(isInteractable);
  }
}

// --- What the player asks for ---

Step ChangeCostumeWindow::Drive() {
  // Comes before InitMain, which reads the flags of new costumes.
  co_await MoveNewFlagsFromLocalToServer(_charaID);
  InitMain();
  co_await OpenStep();
  for (;; co_await NextFrame()) {
    if (Util::IsPressEscape()) _mainExec = MainExec::Close;
    if (_mainExec == MainExec::Close || _mainExec == MainExec::OK) break;
    co_await ExecStep();
    // A wish to go to another screen leaves at once, without a Result and without CloseStep.
    if (m_CommonStatus > 0) co_return;
    _mainExec = MainExec::None;
  }
  const bool isOk = _mainExec == MainExec::OK;
  PlaySe(isOk ? Se::DECISION : Se::CANCEL);
  co_await ClearNewFlag(_tryedOnAvatarIDs);
  Result = isOk ? ChangeResult::OK : ChangeResult::Cancel;
  co_await CloseStep();
}

Step ChangeCostumeWindow::ExecStep() {
  if (_mainExec == MainExec::None) return {};
  if (_mainExec == MainExec::ErrorSameAvatar) return SameAvatarDialogStep();
  PlaySe(Se::CATEGORY_OK);
  if (_mainExec == MainExec::ChangeAvatar) return ChangeClothesStep();
  // The id is taken and reset in one go. Without a row or an end date the Step is empty, and Drive
  // simply goes on.
  const auto avatar = AvatarRow(std::exchange(InfoAvatarID, 0));
  const std::optional<Date> end = avatar ? LentUntil(avatar->sd_id) : std::nullopt;
  return end ? CampaignDialogStep(*end) : Step();
}

}  // namespace game
