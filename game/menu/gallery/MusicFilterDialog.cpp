/*
 * Runs the dialog for the order and filter of a music list on two pairs of values: the pair on
 * show and the confirmed pair, Sort and Filter. SetData fills both, so it belongs before Drive.
 * Taps on the sort buttons and switches go through Choose, which changes the shown pair and
 * repaints the controls. The window's own buttons leave a command in m_MainExec, which Drive polls
 * each frame and hands to Serve. Only a confirmation copies the shown pair into the confirmed one,
 * which the caller can read afterwards.
 */
#include "game/menu/gallery/MusicFilterDialog.h"

#include "game/card/sort/SortWindow.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/ui/UIOCommonSwitchButton.h"

namespace game {

ENGINE_COMPONENT(MusicFilterDialog);

void MusicFilterDialog::SetUp() {
  DialogScene::SetUp();
  m_Window = Need<Animator>("UICanvas/GalleryMusicFilter");
  const Ref<Node> window = m_Window->Need("window_001");
  BindButton(window, "Btn_OK/button_036_normal", m_MainExec, MainExec::DECIDE);
  BindButton(window, "Btn_Cancel/button_038_normal", m_MainExec, MainExec::CLOSE);
  BindButton(window, "Btn_Reset_1/btn_var3_007", m_MainExec, MainExec::RESET);
  BindSort(SORT::SONG_NAME, "window_001/window_014/tab1/btn_MusicTitle/button_009_normal");
  BindSort(SORT::COMPOSER_NAME, "window_001/window_014/tab1/btn_Composer/button_010_normal");

  const MUtility& texts = MasterData::Texts();
  const Ref<Node> states = window->Need("window_014/GetStatus_CheckBox");
  // The switch for everything passes the group's own value as its bits; the others pass their part
  // of it.
  BindSwitch(*states->Need("All"), FILTER::STATE_ALL, FILTER::STATE_ALL, texts.filter_all());
  BindSwitch(*states->Need("Get"), FILTER::STATE_ALL, FILTER::STATE_GOTTEN, texts.music_unlocked());
  BindSwitch(*states->Need("noGet"), FILTER::STATE_ALL, FILTER::STATE_NOTGOTTEN,
             STR_TABLE::SYS_TXT_MIKAIHOU());
  const Ref<Node> stories = window->Need("window_014/StillMovie_CheckBox");
  BindSwitch(*stories->Need("All"), FILTER::STORY_ALL, FILTER::STORY_ALL, texts.filter_all());
  BindSwitch(*stories->Need("Main"), FILTER::STORY_ALL, FILTER::STORY_MAIN, STR_TABLE::GALL_LAVEL_MAIN());
  BindSwitch(*stories->Need("Chara"), FILTER::STORY_ALL, FILTER::STORY_CHARA, STR_TABLE::GALL_LAVEL_CHARA());
  BindSwitch(*stories->Need("Other"), FILTER::STORY_ALL, FILTER::STORY_OTHER, texts.music_other_stories());
}

void MusicFilterDialog::BindSort(int sort, std::string_view path) {
  SortButtons[sort] = m_Window->Need<UIOCommonButton>(path);
  SetSortTabText(*SortButtons[sort]->GetNode(), SortName(sort));
  SortButtons[sort]->SetOnClick([this, sort] {
    PlaySe(Se::CURSOR);
    Choose(sort, MusicFilter);
  });
}

void MusicFilterDialog::BindSwitch(const Node& node, int group, int bits, const std::string& text) {
  ShowFilterValue(node, {bits, text});
  m_Switches.push_back({node.Get<UIOCommonSwitchButton>(), group, bits});
  // MusicFilter is read at the time of the tap and not when binding, so each tap builds on the
  // ones before it.
  m_Switches.back().button->SetOnClick([this, group, bits] {
    PlaySe(Se::CURSOR);
    Choose(MusicSort, MusicChoice::Switched(MusicFilter, group, bits));
  });
}

void MusicFilterDialog::SetData(int sort, int filter) {
  Sort = MusicSort = sort;
  Filter = MusicFilter = filter;
}

void MusicFilterDialog::Choose(int sort, int filter) {
  MusicSort = sort;
  MusicFilter = filter;
  // The button of the chosen order goes inactive and the rest active, so sort must be a valid
  // index below SORT::NUM.
  for (int index = 0; index < SORT::NUM; ++index) SortButtons[index]->SetActive(index != sort);
  for (const auto& [button, group, bits] : m_Switches)
    button->setSwitchFlag(MusicChoice::IsOn(filter, group, bits), false);
}

Step MusicFilterDialog::Drive() {
  // Paints the controls before the window opens, so that it appears with the values handed in.
  Choose(MusicSort, MusicFilter);
  PlaySe(Se::MENU);
  co_await Open(m_Window);
  while (!ProcCommon() && !Serve(std::exchange(m_MainExec, MainExec::NONE))) co_await NextFrame();
  co_await Close(m_Window);
}

// A reset returns false and keeps the window open; its values reach Sort and Filter only if the
// player then confirms. Closing leaves both as they were.
bool MusicFilterDialog::Serve(MainExec exec) {
  if (exec == MainExec::NONE) return false;
  PlaySe(exec == MainExec::CLOSE ? Se::CANCEL : Se::CHOICE);
  if (exec == MainExec::RESET) Choose(SORT::INIT, FILTER::INIT);
  if (exec == MainExec::DECIDE) SetData(MusicSort, MusicFilter);
  return exec != MainExec::RESET;
}

}  // namespace game
