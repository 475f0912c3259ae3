// The music of the home screen.
#include "game/assets/Sound.h"
#include "game/frame/ScreenParts.h"
#include "game/home/MyPageSettingWindow.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/UserData.h"

namespace game {
namespace {

constexpr float DRAG_DISTANCE = 20;

}  // namespace

// --- The list ---

MyPageSettingWindow::NodeMusic::NodeMusic(Node& node, ScrollArea* list)
    : Button(node.Need<UIOCommonButton>("titleButton/window_013_a")),
      SettingIcon(node.Need("titleButton/window_013_a/Button/icon_Settings")),
      PlayIcon(node.Need("titleButton/window_013_a/playButton/play")),
      NormalTxt(node.Need<Label>("titleButton/window_013_a/Button/Normal/txt_Melody")),
      PressTxt(node.Need<Label>("titleButton/window_013_a/Button/Press/txt_Melody_play")),
      DisableTxt(node.Need<Label>("titleButton/window_013_a/Button/Disable/txt_Melody_none")) {
  Button->SetScrollRect(list);
  Button->SetDragDistance(true, DRAG_DISTANCE);
}

void MyPageSettingWindow::NodeMusic::SetName(const std::string& name) {
  // The button has a label of its own for the normal, pressed and disabled look, so the name goes
  // into all three.
  for (const Ref<Label>& label : {NormalTxt, PressTxt, DisableTxt}) label->SetText(name);
}

void MyPageSettingWindow::InitMusic(Node& window) {
  MusicWindow& pane = MusicWin;
  pane.WindowObj = window.Need("mypage_music");
  pane.Introduction.Bind(*pane.WindowObj->Need("Window/Left"));
  const Ref<Node> right = pane.WindowObj->Need("Window/Right");
  pane.ScrollObj = right->Need("ScrollV/ScrollV");
  pane.ScrollRect = pane.ScrollObj->Need<ScrollArea>("Scroll");
  pane.InitButton = right->Need<UIOCommonButton>("Btn_default/button_036_normal");
  pane.FilterButton = right->Need<UIOCommonButton>("Btn_Filter/button_005_normal");
  pane.StoLButton = right->Need<UIOCommonButton>("Btn_StoL/button_004_normal");
  pane.LtoSButton = right->Need<UIOCommonButton>("Btn_LtoS/button_003_normal");
  pane.FilterNmae = pane.FilterButton->Need<Label>("Button/txt_Rarity");
  // Both sort buttons give the same command: UpdateMusicSort shows one of them at a time, and
  // StepSortMusic flips the direction.
  const std::pair<Ref<UIOCommonButton>, MainExec> buttons[] = {{pane.InitButton, MainExec::INIT_MUSIC},
                                                               {pane.FilterButton, MainExec::FILTER_MUSIC},
                                                               {pane.StoLButton, MainExec::SORT_MUSIC},
                                                               {pane.LtoSButton, MainExec::SORT_MUSIC}};
  // The handler takes its own copy of the command, since the array is gone when this method
  // returns.
  for (const auto& [button, exec] : buttons) button->SetOnClick([this, exec = exec] { Request(exec); });
  UpdateMusicSort(pane.bAscendingOrder);
  SelectMusicID = UserData::Get()->mypageBgmIdx;
  MusicList = MasterData::Get()->mGalleryMusic->Get();
}

// Counts the chosen piece too and pays no heed to the filter, unlike IsListed.
bool MyPageSettingWindow::IsExistAnyMusic() const {
  return std::ranges::any_of(MusicList, [&](const auto& music) {
    return IsMusicUnlocked(*music) || UserData::Get()->IsReadStory(music->frame_id);
  });
}

// Leaves out the chosen piece, which UpdateMusic adds itself. A locked piece is listed once its
// frame_id story is read, and the filter is told whether the piece is unlocked.
bool MyPageSettingWindow::IsListed(const MGalleryMusic::One& music) const {
  const bool isGotten = IsMusicUnlocked(music);
  return music.id != SelectMusicID && (isGotten || UserData::Get()->IsReadStory(music.frame_id)) &&
         MusicChoice::Admits(MusicWin.Filter, music, isGotten);
}

// Collects, sorts and shows the pieces. Returns false, with the list on screen untouched, when no
// piece is chosen and none passes the filter; MusicFilterDlg relies on this to go back to the
// former settings.
bool MyPageSettingWindow::UpdateMusic() {
  MusicWindow& pane = MusicWin;
  std::vector<Row<MGalleryMusic::One>> listed;
  std::ranges::copy_if(MusicList, std::back_inserter(listed),
                       [&](const auto& music) { return IsListed(*music); });
  if (SelectMusicID == 0 && listed.empty()) return false;
  listed = MusicChoice::Sorted(std::move(listed), pane.Sort);
  if (!pane.bAscendingOrder) std::ranges::reverse(listed);
  // Added after sorting and reversing, so the chosen piece leads in both directions: A, B, C in
  // descending order with X chosen becomes X, C, B, A. It is there even if the filter would not
  // admit it.
  if (SelectMusicID > 0) {
    if (const auto chosen = MasterData::Get()->mGalleryMusic->Get(SelectMusicID)) {
      listed.insert(listed.begin(), chosen);
    }
  }
  // Stored before the scroll view is told the count, because OnNodeUpdate_Music reads its pieces
  // from here.
  pane.Items = std::move(listed);
  const int count = static_cast<int>(pane.Items.size());
  const auto update = [this](int baseID, int nodeID, Node&) { OnNodeUpdate_Music(baseID, nodeID); };
  // The first call sets the scroll view up, later ones change its length.
  if (pane.ScrollView.mUIOScrollView) {
    pane.ScrollView.resize(count, update, NODE_NUM);
  } else {
    pane.ScrollView.mUIOScrollView = pane.ScrollRect->Get<UIOScrollView>();
    pane.ScrollView.Initialize(
        pane.ScrollObj, count, update, [this](int nodes) { OnInitialize_Music(nodes); },
        [this](int baseID, Node& obj) { OonNodeInitialize_Music(baseID, obj); }, NODE_NUM);
  }
  pane.FilterNmae->SetText(MusicFilterDialog::SortName(pane.Sort));
  pane.Introduction.Show(SelectMusicID);
  return true;
}

void MyPageSettingWindow::OnInitialize_Music(int) {
  // Nodes are appended one by one and later found by baseID, so leftovers from before would shift
  // them.
  MusicWin.Nodes.clear();
}

void MyPageSettingWindow::OonNodeInitialize_Music(int, Node& obj) {
  MusicWin.Nodes.emplace_back(obj, MusicWin.ScrollRect);
}

// Draws the piece at nodeID in Items into the reused node baseID. There are three looks: chosen,
// unlocked and locked. What an earlier piece left on the node has to be replaced in each of them.
void MyPageSettingWindow::OnNodeUpdate_Music(int baseID, int nodeID) {
  NodeMusic& node = MusicWin.Nodes[static_cast<std::size_t>(baseID)];
  const MGalleryMusic::One& music = *MusicWin.Items[static_cast<std::size_t>(nodeID)];
  const bool isGotten = IsMusicUnlocked(music), isChosen = music.id == SelectMusicID;
  // A locked piece shows a set text in place of its title, even when it is the chosen one.
  node.SetName(isGotten ? FittingMusicTitle(*node.NormalTxt, music.Name1Line())
                        : STR_TABLE::SYS_TXT_MIKAIHOU());
  node.SettingIcon->SetActive(isChosen);
  node.PlayIcon->SetActive(isChosen || isGotten);
  node.Button->SetDisable(!isChosen && !isGotten);
  node.Button->SetActive(!isChosen);
  // Removes the handler of the piece shown here before; just an unlocked piece that is not chosen
  // gets a new one.
  node.Button->SetOnClick({});
  if (isChosen) {
    // The button of the chosen piece has been switched off above, so its pressed look is put on by
    // hand.
    node.Button->GetPressObj()->SetActive(true);
    node.Button->GetDisableObj()->SetActive(false);
  } else if (isGotten) {
    node.Button->SetOnClick([this, id = music.id] {
      // Checked before SelectMusicID changes, so a click outside the waiting state has no effect.
      if (!IsWaiting()) return;
      SelectMusicID = id;
      Request(MainExec::SELECT_MUSIC);
    });
  } else {
    node.Button->SetOnDisableClick([this] { Request(MainExec::ERROR_MUSIC); });
  }
}

// Shows one button and hides the other. The visible one stands for the present direction, and a
// click on it reverses that.
void MyPageSettingWindow::UpdateMusicSort(bool ascending) {
  MusicWin.StoLButton->GetNode()->SetActive(ascending);
  MusicWin.LtoSButton->GetNode()->SetActive(!ascending);
}

// --- Commands ---

// The piece goes on when the window has closed: the home screen takes it over.
void MyPageSettingWindow::PlayMusic(int id) {
  Sound& sound = *Sound::Get();
  sound.StopBgm();
  // Stops a pending load as well as the music, so that a piece chosen earlier does not start after
  // the new one.
  sound.StopLoad();
  const Row<MGalleryMusic::One> music = MasterData::Get()->mGalleryMusic->Get(id);
  // 0 stands for the standard music of the home screen and needs no master row. With another id
  // that has no row, the music just stays stopped.
  if (id == 0) {
    sound.PlayBgm(Sound::Address::MYPAGE);
  } else if (music) {
    sound.LoadAndPlayBgm(SvrAssetMgr, music->file_name, true);
  }
  MusicWin.Introduction.Show(id);
  // Moves the mark to the chosen piece without sorting again; the piece comes to the front at the
  // next UpdateMusic.
  MusicWin.ScrollView.Repaint();
}

void MyPageSettingWindow::StepSelectMusic() {
  PlaySe(Se::START);
  PlayMusic(SelectMusicID);
}

void MyPageSettingWindow::StepInitMusic() {
  PlaySe(Se::START);
  // Set before PlayMusic, as the repaint in there compares the pieces with it.
  SelectMusicID = 0;
  PlayMusic(SelectMusicID);
}

void MyPageSettingWindow::StepSortMusic() {
  PlaySe(Se::START);
  MusicWin.bAscendingOrder = !MusicWin.bAscendingOrder;
  // Follows the flip above, so that the buttons and the list use the new direction.
  UpdateMusicSort(MusicWin.bAscendingOrder);
  UpdateMusic();
}

Step MyPageSettingWindow::MusicFilterDlg() {
  // Kept for the case that the new settings leave nothing to show.
  const int sort = MusicWin.Sort, filter = MusicWin.Filter;
  Ref<MusicFilterDialog> dialog = CreateSubScene<MusicFilterDialog>();
  dialog->SetData(sort, filter);
  co_await dialog->Drive();
  // Both results are read before the dialog is released.
  MusicWin.Sort = dialog->Sort;
  MusicWin.Filter = dialog->Filter;
  ReleaseSubScene(dialog);
  // On failure the list still shows the former selection, so after the message it is enough to put
  // the two values back.
  if (UpdateMusic()) co_return;
  const MUtility& texts = MasterData::Texts();
  co_await SimpleDialogStep(DialogText(texts.common_confirmation(), texts.not_exist_sort_bgm()));
  MusicWin.Sort = sort;
  MusicWin.Filter = filter;
}

// A plain method that plays the sound at once and hands the dialog's step to the caller to await.
Step MyPageSettingWindow::StepErrorMusic() {
  PlaySe(Se::CANCEL);
  return NormalDialogStep(STR_TABLE::HOME_HEADING_ERROR1(), STR_TABLE::HOME_CONTENT_ERROR1());
}

}  // namespace game
