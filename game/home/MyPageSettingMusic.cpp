// The music of the home screen.
#include "engine/base/Text.h"
#include "game/assets/Sound.h"
#include "game/home/MyPageSettingWindow.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

constexpr float DRAG_DISTANCE = 20;
constexpr std::int64_t STORY_DIGITS = 100'000'000;

std::string WithLines(const std::string& text) {
  return ReplaceAll(text, "|", "\n");
}

bool Write(Node& line, Label& label, const std::string& text) {
  line.SetActive(!text.empty());
  label.SetText(text);
  return !text.empty();
}

// Its title, or as much of it as there is room for.
std::string FittingName(Label& label, const std::string& name) {
  label.SetText(name);
  if (label.PreferredWidth() <= MyPageSettingWindow::NAME_WIDTH) return name;
  std::size_t length = UnitCount(name);
  while (length > 0 && label.PreferredWidth() > MyPageSettingWindow::NAME_WIDTH) {
    label.SetText(UnitSubstring(name, 0, --length));
  }
  // One more goes for the sign that tells of the rest.
  return UnitSubstring(name, 0, length > 0 ? length - 1 : 0) + STR_TABLE::SYS_TXT_3POINT_READER();
}

}  // namespace

// --- About a piece ---

void MyPageSettingWindow::NodeIntroduction::Bind(Node& node) {
  NameTxt = node.Need<Label>("MelodyTitle/txt_MelodyTitleinfo");
  ComposerObj = node.Need("Composer");
  ComposerTxt = node.Need<Label>("Composer/txt_ComposerInfo");
  OverviewObj = node.Need("Overview");
  OverviewTxt = node.Need<Label>("Overview/txt_OverviewInfo");
  SongLyricistObj = node.Need("Lyricist");
  SongLyricistTxt = node.Need<Label>("Lyricist/txt_LyricistInfo");
  SongComposerObj = node.Need("Composer_1");
  SongComposerTxt = node.Need<Label>("Composer_1/txt_ComposerInfo");
  SongArrangerObj = node.Need("Arranger");
  SongArrangerTxt = node.Need<Label>("Arranger/txt_ArrangerInfo");
}

void MyPageSettingWindow::NodeIntroduction::Show(const MGalleryMusic::One* music) {
  if (!music) {
    for (const Ref<Label>& label : {NameTxt, ComposerTxt, OverviewTxt}) label->SetText("");
    return;
  }
  NameTxt->SetText(WithLines(music->name));
  const bool isSong = !music->lyricist.empty();
  const bool hasInfo = Write(*OverviewObj, *OverviewTxt, isSong ? "" : WithLines(music->info));
  Write(*ComposerObj, *ComposerTxt, isSong ? "" : music->composer);
  Write(*SongLyricistObj, *SongLyricistTxt, music->lyricist);
  Write(*SongComposerObj, *SongComposerTxt, isSong ? music->composer : "");
  Write(*SongArrangerObj, *SongArrangerTxt, hasInfo ? "" : WithLines(music->arranger));
}

void MyPageSettingWindow::UpdateMusicIntroduction(int id) {
  const Row<MGalleryMusic::One> music = MasterData::Get()->mGalleryMusic->Get(id);
  MusicWin.LeftObj->SetActive(music != nullptr);
  MusicWin.Introduction.Show(music.get());
  const bool fits = MusicWin.ScrollSRect->Viewport()->Height() >= MusicWin.ContentObj->Height();
  MusicWin.ScrollSRect->SetMovement(fits ? ScrollArea::Movement::CLAMPED : ScrollArea::Movement::ELASTIC);
}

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
  for (const Ref<Label>& label : {NormalTxt, PressTxt, DisableTxt}) label->SetText(name);
}

void MyPageSettingWindow::InitMusic(Node& window) {
  MusicWindow& pane = MusicWin;
  pane.WindowObj = window.Need("mypage_music");
  pane.LeftObj = pane.WindowObj->Need("Window/Left");
  pane.ScrollSRect = pane.LeftObj->Need<ScrollArea>("ScrollV/ScrollV/Scroll");
  pane.ContentObj = pane.ScrollSRect->Need("Content");
  pane.Introduction.Bind(*pane.ContentObj->Need("Node_MusicyInfo"));
  const Ref<Node> right = pane.WindowObj->Need("Window/Right");
  pane.ScrollObj = right->Need("ScrollV/ScrollV");
  pane.ScrollRect = pane.ScrollObj->Need<ScrollArea>("Scroll");
  pane.InitButton = right->Need<UIOCommonButton>("Btn_default/button_036_normal");
  pane.FilterButton = right->Need<UIOCommonButton>("Btn_Filter/button_005_normal");
  pane.StoLButton = right->Need<UIOCommonButton>("Btn_StoL/button_004_normal");
  pane.LtoSButton = right->Need<UIOCommonButton>("Btn_LtoS/button_003_normal");
  pane.FilterNmae = pane.FilterButton->Need<Label>("Button/txt_Rarity");
  const std::pair<Ref<UIOCommonButton>, MainExec> buttons[] = {{pane.InitButton, MainExec::INIT_MUSIC},
                                                               {pane.FilterButton, MainExec::FILTER_MUSIC},
                                                               {pane.StoLButton, MainExec::SORT_MUSIC},
                                                               {pane.LtoSButton, MainExec::SORT_MUSIC}};
  for (const auto& [button, exec] : buttons) button->SetOnClick([this, exec = exec] { Request(exec); });
  UpdateMusicSort(pane.bAscendingOrder);
  SelectMusicID = UserData::Get()->mypageBgmIdx;
  MusicList = MasterData::Get()->mGalleryMusic->Get();
}

bool MyPageSettingWindow::IsGotten(const MGalleryMusic::One& music) const {
  const UserData& user = *UserData::Get();
  return Tutorial::SealMusicPurchase() ? user.IsReadStory(music.story_id)
                                       : user.m_OpenGalleryMusicDict.Contains(music.id);
}

bool MyPageSettingWindow::IsExistAnyMusic() const {
  return std::ranges::any_of(MusicList, [&](const auto& music) {
    return IsGotten(*music) || UserData::Get()->IsReadStory(music->frame_id);
  });
}

bool MyPageSettingWindow::IsListed(const MGalleryMusic::One& music) const {
  using Filter = MusicFilterDialog::FILTER;
  const auto admits = [&](int bit) { return (MusicWin.Filter & bit) != 0; };
  if (music.id == SelectMusicID) return false;
  const bool isAdmitted =
      IsGotten(music) ? admits(Filter::STATE_GOTTEN)
                      : admits(Filter::STATE_NOTGOTTEN) && UserData::Get()->IsReadStory(music.frame_id);
  if (!isAdmitted) return false;
  switch (music.story_id / STORY_DIGITS) {
    case StoryType::MAIN:
      return admits(Filter::STORY_MAIN);
    case StoryType::CHARA:
      return admits(Filter::STORY_CHARA);
    default:
      return admits(Filter::STORY_OTHER);
  }
}

bool MyPageSettingWindow::UpdateMusic() {
  MusicWindow& pane = MusicWin;
  std::vector<Row<MGalleryMusic::One>> listed;
  std::ranges::copy_if(MusicList, std::back_inserter(listed),
                       [&](const auto& music) { return IsListed(*music); });
  if (SelectMusicID == 0 && listed.empty()) return false;
  if (pane.Sort == MusicFilterDialog::SORT::SONG_NAME) {
    listed = SortedBy(std::move(listed), &MGalleryMusic::One::sort_name);
  } else if (pane.Sort == MusicFilterDialog::SORT::COMPOSER_NAME) {
    listed = SortedBy(std::move(listed), &MGalleryMusic::One::sort_composer);
  }
  if (!pane.bAscendingOrder) std::ranges::reverse(listed);
  if (SelectMusicID > 0) {
    if (const auto chosen = MasterData::Get()->mGalleryMusic->Get(SelectMusicID)) {
      listed.insert(listed.begin(), chosen);
    }
  }
  pane.Items = std::move(listed);
  const int count = static_cast<int>(pane.Items.size());
  const auto update = [this](int baseID, int nodeID, Node&) { OnNodeUpdate_Music(baseID, nodeID); };
  if (pane.ScrollView.mUIOScrollView) {
    pane.ScrollView.resize(count, update, NODE_NUM);
  } else {
    pane.ScrollView.mUIOScrollView = pane.ScrollRect->Get<UIOScrollView>();
    pane.ScrollView.Initialize(
        pane.ScrollObj, count, update, [this](int nodes) { OnInitialize_Music(nodes); },
        [this](int baseID, Node& obj) { OonNodeInitialize_Music(baseID, obj); }, NODE_NUM);
  }
  pane.FilterNmae->SetText(MusicFilterDialog::SortName(pane.Sort));
  UpdateMusicIntroduction(SelectMusicID);
  return true;
}

void MyPageSettingWindow::OnInitialize_Music(int) {
  MusicWin.Nodes.clear();
}

void MyPageSettingWindow::OonNodeInitialize_Music(int, Node& obj) {
  MusicWin.Nodes.emplace_back(obj, MusicWin.ScrollRect);
}

void MyPageSettingWindow::OnNodeUpdate_Music(int baseID, int nodeID) {
  NodeMusic& node = MusicWin.Nodes[static_cast<std::size_t>(baseID)];
  const MGalleryMusic::One& music = *MusicWin.Items[static_cast<std::size_t>(nodeID)];
  const bool isGotten = IsGotten(music), isChosen = music.id == SelectMusicID;
  node.SetName(isGotten ? FittingName(*node.NormalTxt, music.Name1Line()) : STR_TABLE::SYS_TXT_MIKAIHOU());
  node.SettingIcon->SetActive(isChosen);
  node.PlayIcon->SetActive(isChosen || isGotten);
  node.Button->SetDisable(!isChosen && !isGotten);
  node.Button->SetActive(!isChosen);
  node.Button->SetOnClick({});
  if (isChosen) {
    node.Button->GetPressObj()->SetActive(true);
    node.Button->GetDisableObj()->SetActive(false);
  } else if (isGotten) {
    node.Button->SetOnClick([this, id = music.id] {
      if (!IsWaiting()) return;
      SelectMusicID = id;
      Request(MainExec::SELECT_MUSIC);
    });
  } else {
    node.Button->SetOnDisableClick([this] { Request(MainExec::ERROR_MUSIC); });
  }
}

void MyPageSettingWindow::UpdateMusicSort(bool ascending) {
  MusicWin.StoLButton->GetNode()->SetActive(ascending);
  MusicWin.LtoSButton->GetNode()->SetActive(!ascending);
}

// --- Commands ---

// The piece goes on when the window has closed: the home screen takes it over.
void MyPageSettingWindow::PlayMusic(int id) {
  Sound& sound = *Sound::Get();
  sound.StopBgm();
  sound.StopLoad();
  const Row<MGalleryMusic::One> music = MasterData::Get()->mGalleryMusic->Get(id);
  if (id == 0) {
    sound.PlayBgm(Sound::Address::MYPAGE);
  } else if (music) {
    sound.LoadAndPlayBgm(SvrAssetMgr, music->file_name, true);
  }
  UpdateMusicIntroduction(id);
  MusicWin.ScrollView.Repaint();
}

void MyPageSettingWindow::StepSelectMusic() {
  Sound::Get()->PlaySe(Sound::Se::START);
  PlayMusic(SelectMusicID);
}

void MyPageSettingWindow::StepInitMusic() {
  Sound::Get()->PlaySe(Sound::Se::START);
  SelectMusicID = 0;
  PlayMusic(SelectMusicID);
}

void MyPageSettingWindow::StepSortMusic() {
  Sound::Get()->PlaySe(Sound::Se::START);
  MusicWin.bAscendingOrder = !MusicWin.bAscendingOrder;
  UpdateMusicSort(MusicWin.bAscendingOrder);
  UpdateMusic();
}

Step MyPageSettingWindow::MusicFilterDlg() {
  const int sort = MusicWin.Sort, filter = MusicWin.Filter;
  Ref<MusicFilterDialog> dialog = CreateSubScene<MusicFilterDialog>();
  dialog->SetData(sort, filter);
  co_await dialog->Drive();
  MusicWin.Sort = dialog->Sort;
  MusicWin.Filter = dialog->Filter;
  ReleaseSubScene(dialog);
  if (UpdateMusic()) co_return;
  const MUtility& texts = MasterData::Texts();
  co_await SimpleDialogStep(DialogText(texts.common_confirmation(), texts.not_exist_sort_bgm()));
  MusicWin.Sort = sort;
  MusicWin.Filter = filter;
}

Step MyPageSettingWindow::StepErrorMusic() {
  Sound::Get()->PlaySe(Sound::Se::CANCEL);
  return NormalDialogStep(STR_TABLE::HOME_HEADING_ERROR1(), STR_TABLE::HOME_CONTENT_ERROR1());
}

}  // namespace game
