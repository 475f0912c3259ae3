/*
 * Runs the dialogs that interrupt a battle: the menu with its options and the details of a card.
 * Buttons do not act themselves but store a result in a member, m_MenuExec or m_IsOptionDone,
 * which the waiting step looks at frame by frame; Escape works as a further way out. The options
 * are written into the user's configuration as soon as a tab is chosen and saved when the dialog
 * closes.
 */
#include "game/battle/Battle.h"
#include "game/battle/rules/ClearRank.h"
#include "game/card/list/CardDetail.h"
#include "game/master/Attr.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/player/HaveCard.h"
#include "game/player/LocalSave.h"
#include "game/quest/data/MMainQuestMission.h"
#include "game/ui/UIHelper.h"
#include "game/util/ScreenPoints.h"

namespace game {

namespace {

Step Open(Ref<Node> dialog) {
  // The node has to be active before its animator can play. When closing, the order is reversed,
  // so that the animation is seen to its end.
  dialog->SetActive(true);
  PlaySe(Se::OPEN);
  co_await UIHelper::WaitAnimation(dialog->Get<Animator>(), "In");
}

Step Close(Ref<Node> dialog, const char* effect) {
  PlaySe(effect);
  co_await UIHelper::WaitAnimation(dialog->Get<Animator>(), "Out");
  dialog->SetActive(false);
}

// Tabs of which the chosen one cannot be pressed.
void BindChoice(const Node& row, std::initializer_list<const char*> paths, int chosen,
                void (*store)(int index)) {
  // Shared, because the click handlers go on using the list after this function has returned.
  const auto tabs = std::make_shared<std::vector<Ref<UIOCommonButton>>>();
  for (const char* path : paths) tabs->push_back(row.Need<UIOCommonButton>(path));
  const auto choose = [tabs, store](int choice) {
    store(choice);
    for (int index = 0; index < std::ssize(*tabs); ++index) (*tabs)[index]->SetDisable(index == choice);
  };
  for (int index = 0; index < std::ssize(*tabs); ++index) {
    (*tabs)[index]->SetOnClick([choose, index] {
      PlaySe(Se::TAB);
      choose(index);
    });
  }
  // Brings the tabs into line with the stored value, without the sound of a click. It also stores
  // that value once more, which changes nothing.
  choose(chosen);
}

}  // namespace

Step Battle::MenuStep(SimpleFunc RetireFunc) {
  const auto cover = [this](bool isOn) {
    m_FrontCameraBlur->SetEnabled(isOn);
    m_FinaleCoverObj->SetActive(isOn);
  };
  InitMenu();
  cover(true);
  co_await Open(m_DialogMenuObj);
  for (;;) {
    // Cleared at the start of each round, so an old press does not count again after the options
    // or a declined question.
    m_MenuExec = MenuExec::NONE;
    while (m_MenuExec == MenuExec::NONE) {
      co_await NextFrame();
      // Comes after the buttons, so Escape wins if both happen in one frame.
      if (Util::IsPressEscape()) m_MenuExec = MenuExec::CANCEL;
    }
    if (m_MenuExec == MenuExec::CANCEL) break;
    if (m_MenuExec == MenuExec::SETTING) {
      co_await Close(m_DialogMenuObj, Se::CHOICE);
      co_await OptionStep();
      co_await Open(m_DialogMenuObj);
      continue;
    }
    bool retires = false;
    PlaySe(Se::CHOICE);
    co_await YesNoDialogStep(DialogText("確認", "中止街頭表演。|不會消耗LP。"),
                             [&retires] { retires = true; });
    // After a no the menu is still open, and the loop waits for the next choice.
    if (!retires) continue;
    // The menu and its cover are left standing on this way out, and the screen fades over them.
    RetireFunc();
    co_await Root::Get()->FadeOut();
    co_return;
  }
  co_await Close(m_DialogMenuObj, Se::CANCEL);
  cover(false);
}

void Battle::InitMenu() {
  const Node& menu = *m_DialogMenuObj;
  const MMainQuestArea::One& area = *m_MainQuestArea;
  menu.Need<Label>("txt_contents_1")->SetText(area.name);
  if (m_MainQuestBgm) {
    // Attributes count from 1 and pictures from 0, so attribute 2 shows picture 1. Without a piece
    // of music these fields stay as they are in the scene.
    menu.Need<ImageControl>("icon_attribute")->Change(m_MainQuestBgm->attr - 1);
    menu.Need<Label>("txt_contents_2")->SetText(std::string(Attr::ToString(m_MainQuestBgm->attr)));
    menu.Need<Label>("txt_contents_4")->SetText(m_MainQuestBgm->Name19());
  }
  // Zero and negative styles share picture 0, and the effect text below is then left empty.
  menu.Need<ImageControl>("icon_style")->Change(std::max(area.target_style, 0));
  menu.Need<Label>("txt_contents_3")
      ->SetText(area.target_style < 1 ? "" : MasterData::Texts().target_style_effect_text());

  const ClearRank stars = ClearRank::BitToClearRank(UserData::Get()->GetClearMapMission(m_SelectQuest));
  for (int index = 0; index < ClearRank::MAX_INDEX; ++index) {
    // A mission that is not in the tables leaves its text alone, but its crown is still set. Index
    // 0 belongs to "txt_mission_1".
    if (const auto mission = MasterData::Find(&MasterData::mMainQuestMission, area.mission[index]))
      menu.Need<Label>(Format("txt_mission_{0}", index + 1))->SetText(mission->info);
    menu.Need<ImageControl>(Format("Crown_on_off_{0}", index + 1))->Change(stars.IsCompleteIndex(index));
  }
  // From here on a press puts its value into m_MenuExec, where MenuStep finds it in its next
  // frame.
  BindButton(&menu, "Btn_Cancel/button_038_normal", m_MenuExec, MenuExec::CANCEL);
  BindButton(&menu, "Btn_Setting/button_036_normal", m_MenuExec, MenuExec::SETTING);
  BindButton(&menu, "Btn_Retire/button_036_normal", m_MenuExec, MenuExec::RETIRE);
}

Step Battle::OptionStep() {
  InitOption();
  co_await Open(m_DialogOptionObj);
  // Reset after the opening animation, so a press during it is not taken as done.
  m_IsOptionDone = false;
  while (!m_IsOptionDone && !Util::IsPressEscape()) co_await NextFrame();
  // Escape saves as well, since the tabs have already changed the configuration and there is no
  // way to undo them here.
  LocalSave::SaveConfig();
  co_await Close(m_DialogOptionObj, Se::CHOICE);
}

void Battle::InitOption() {
  const UserData::Config& config = UserData::Get()->config;
  BindChoice(*m_DialogOptionObj->Need("auto_speed/tab_3"),
             {"Btn_Disinherit/tab_005_inactive", "Btn_Inherit/tab_005_active"}, config.auto_speed_inheriting,
             [](int index) { UserData::Get()->config.auto_speed_inheriting = index > 0; });
  // The index of the tab is stored as the cut-in setting itself, so the order of these paths has
  // to match the values of Cutin.
  BindChoice(
      *m_DialogOptionObj->Need("cut_in/tab_2"),
      {"Btn_cutinOff/tab_005_inactive", "Btn_cutinOn/tab_005_active", "Btn_cutinOnetime/tab_005_inactive"},
      config.cutin, [](int index) { UserData::Get()->config.cutin = index; });
  BindButton(m_DialogOptionObj, "Btn_OK/button_036_normal", m_IsOptionDone, true);
}

Step Battle::CardDetailStep(int index) {
  // An index without a card, such as -1 or the size of m_Cards, opens nothing.
  if (index < 0 || index >= std::ssize(m_Cards)) co_return;
  const StageCard& card = *m_Cards[index];
  const Ref<CardDetail> detail = CreateSubScene<CardDetail>();
  // A card of the player's own is shown by its slot; one without m_HaveCard is shown through its
  // support user.
  if (card.m_HaveCard) {
    detail->SetCardSlot(card.m_HaveCard->slot_, CardDetail::DrawStatusType::STATUS);
  } else {
    detail->SetSupport(card.m_SupportUser);
  }
  detail->SetBattleDetail(true);
  co_await DriveSubScene(detail);
}

}  // namespace game
