/*
 * Runs the gallery from opening to closing and switches between its four tabs. Button handlers
 * mostly just leave a command in a member; a loop that runs once a frame picks it up and awaits
 * the step that belongs to it, so taps never start long work themselves. While such a step waits,
 * the loop waits too. The tabs share the zoom, the notice dialogs and the music that was playing
 * at the start, which is put back on every tab change and on closing.
 */
#include "game/menu/gallery/GalleryScene.h"

#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/frame/Common.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/ui/UIHelper.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(GalleryScene);

// --- The parts ---

void GalleryScene::SetUp() {
  RaiseCameras();
  m_UIBlur = Need<Blur>("Camera/UICamera");
  m_MediaBGBlur = Need<Blur>("Camera/MediaBGCamera");
  m_MediaCanvasScaler = Need<Canvas>("MediaCanvas");
  m_Gray = LoadMaterial("Shader/gray/gray");
  m_GalleryCard.Bind(*Need("UICanvas/SafeArea/gallery_card/window_011"));
  m_GalleryStill.Bind(*Need("UICanvas/SafeArea/gallery_still/window_011"));
  m_GalleryMusic.Bind(*Need("UICanvas/SafeArea/gallery_music/Window"));
  m_GalleryMovie.Bind(*Need("UICanvas/SafeArea/gallery_movie/window_011"));
  m_Zoom.Bind(*Need("MediaCanvas/Zoom"), *Need("MediaBGCanvas/Zoom"));
  // A tap moves on to the next picture while a second one or further variants are due, and
  // otherwise closes. Films have neither, so for them it closes at once.
  m_Zoom.BackButton->SetOnClick(
      [this] { m_ShowExec = m_isChangeImg || !ShowDiffList.empty() ? ShowExec::CHANGE : ShowExec::OK; });
  m_ClearBack = Need("DialogCanvas/Black");
  NoGetCardDialog_.Bind(*Need("DialogCanvas/gallery_noget_card"));
  UnreleaseDialog_.Bind(*Need("DialogCanvas/gallery_unrelease"));
  UnimplementDialog_.Bind(*Need("DialogCanvas/gallery_unimplement"));
  BindTabs();
  BindMovie();
}

void GalleryScene::BindTabs() {
  // Indexed by TabID, so the order has to match the enum.
  constexpr const char* PATHS[COUNT] = {"Btn_Card/tab_002_inactive", "Btn_Still/tab_003_inactive",
                                        "Btn_Music/tab_003_inactive", "Btn_Movie/tab_004_inactive"};
  m_GalleryTab.Anim = Need<Animator>("UICanvas/SafeArea/tab_1/tab_window");
  for (const TabID tab : {CARD, STILL, MUSIC, MOVIE}) {
    m_GalleryTab.Button[tab] = m_GalleryTab.Anim->Need("Bar")->Need<UIOCommonButton>(PATHS[tab]);
    m_GalleryTab.Button[tab]->SetOnClick([this, tab] {
      // Once closing has begun, a tap must not replace CLOSE with a tab change.
      if (m_MainExec == MainExec::CLOSE) return;
      PlaySe(Se::TAB);
      // Only nowTab moves here. OldTab still names the visible window until SetObject brings them
      // together, and TabStep and TabFade depend on that.
      m_GalleryTab.nowTab = tab;
      m_MainExec = MainExec::TAB_CHANGE;
    });
  }
}

void GalleryScene::Release() {
  SubScene::Release();
  SvrAssetManager::Release(m_MovieSvrAssetMgr);
}

// --- From opening to closing ---

Step GalleryScene::Drive() {
  m_Common->SetActiveHeader(false);
  // Runs beside MainStep for as long as the gallery is open and is ended explicitly below. It
  // needs the player that BindMovie found during SetUp.
  StartRoutine(movieSurveillance.MovieSurveillanceUpdate(m_Movie_player));
  co_await MainStep();
  movieSurveillance.End();
}

void GalleryScene::InitMain() {
  CreateCardDict();
  LocalSave::LoadGalleryCardOpenInfo();
  SetObject(CARD);
  // Chosen before the list is set up, because ShownCards picks between the two card lists by this
  // tab.
  m_GalleryCard.SetTab(gallery::GalleryCard::CardTab::CHARA);
  InitCard();
  // Read on opening, before a piece of the gallery can be playing, since SetDefaltBGM later
  // returns to whatever is noted here.
  m_defaltBGM = Sound::Get()->GetPlayBgm();
  m_Common->SetSceneName(STR_TABLE::GALL_TXT_NAME(), true);
  m_Common->HeaderLeftAnimDefaultOUT();
}

Step GalleryScene::MainStep() {
  InitMain();
  co_await LoadWait();
  PlaySe(Se::MENU);
  m_Common->HeaderLeftAnimIN();
  co_await TabFade("In");
  for (;; co_await NextFrame()) {
    // Comes after any tap of the last frame, so a request to close overrides a tab change that is
    // still waiting.
    if (ProcCommon() && m_CommonStatus > 0) m_MainExec = MainExec::CLOSE;
    if (m_CommonLocalState == Common::LocalState::BACK) {
      m_Common->InitPushState();
      m_MainExec = MainExec::CLOSE;
    }
    // May take many frames, for as long as a film or dialog is open. MainExec is looked at again
    // only afterwards, so a tab tapped meanwhile is changed to when the step is done.
    co_await TabStep();
    if (m_MainExec == MainExec::CLOSE) break;
    if (m_MainExec == MainExec::TAB_CHANGE) co_await ChangeTab();
  }
  co_await CloseStep();
}

Step GalleryScene::TabStep() {
  // Goes by the window that is shown, not by the tab just tapped, so a command already given there
  // is finished before the change.
  switch (m_GalleryTab.OldTab) {
    case STILL:
      return StillStep();
    case MUSIC:
      return MusicStep();
    case MOVIE:
      return MovieStep();
    default:
      return CardStep();
  }
}

Step GalleryScene::ChangeTab() {
  // Noted before SetObject overwrites OldTab, as it may be needed for the way back.
  const TabID left = m_GalleryTab.OldTab;
  // Written only if something was viewed since the last change; the flag is cleared in the same
  // step.
  if (std::exchange(m_CardOpenInfoChanged, false)) LocalSave::SaveGalleryCardOpenInfo();
  SetObject(m_GalleryTab.nowTab);
  // With no piece to list, the player is told and the former tab returns. From STILL to an empty
  // MUSIC, both tab fields become 2, then 1 again, and InitTab below sets up the stills.
  if (m_GalleryTab.nowTab == MUSIC && !IsExistAnyMusic()) {
    const MUtility& texts = MasterData::Texts();
    co_await SimpleDialogStep(DialogText(texts.common_confirmation(), texts.impossible_select_bgm()));
    SetObject(left);
  }
  // Comes before InitTab, because InitMusic assumes that no piece of its list is playing.
  SetDefaltBGM();
  InitTab(m_GalleryTab.nowTab);
  m_GalleryObject[m_GalleryTab.nowTab]->Apper();
  m_MainExec = MainExec::NONE;
}

// Keeps OldTab and nowTab equal, one window visible, and the button of that window inactive while
// the other three can be tapped.
void GalleryScene::SetObject(TabID tab) {
  m_GalleryTab.OldTab = m_GalleryTab.nowTab = tab;
  for (int index = 0; index < COUNT; ++index) {
    m_GalleryObject[index]->SetActive(index == tab);
    m_GalleryTab.Button[index]->SetActive(index != tab);
  }
}

void GalleryScene::InitTab(TabID tab) {
  if (tab == CARD) InitCard();
  if (tab == STILL) InitStill();
  if (tab == MUSIC) InitMusic();
  if (tab == MOVIE) InitMovie();
}

Step GalleryScene::CloseStep() {
  LocalSave::SaveGalleryCardOpenInfo();
  SetDefaltBGM();
  m_Common->HeaderLeftAnimOUT();
  co_await TabFade("Out");
  // Left to the very end, so films fetched in this visit can be shown again without another fetch
  // until then.
  m_MovieSvrAssetMgr->RemoveAllMovie();
}

// Of the window that is shown, whichever tab has been tapped since.
Step GalleryScene::TabFade(const char* state) {
  // The state is played on the bar of tabs, but the wait is for the window's own animator.
  m_GalleryTab.Anim->Play(state, 0);
  return UIHelper::WaitAnimation(m_GalleryObject[m_GalleryTab.OldTab]->Anim, state);
}

// --- What the tabs share ---

bool GalleryScene::IsReadStory(std::int64_t key) {
  // Keys below DIGITS count as unread without asking the player's data.
  return key >= MStorySubEventData::DIGITS && UserData::Get()->IsReadStory(key);
}

bool GalleryScene::IsDetailOpenChara(int chara_id) {
  // Ids outside the range of main characters are always open. Within it, both ends included, a
  // character needs a row in the master data that is marked as implemented; one without a row
  // stays closed.
  if (chara_id < 1 || chara_id > MasterData::Texts().main_chara_id_limit()) return true;
  const Row<MChara::One> chara = MasterData::Find(&MasterData::mChara, chara_id);
  return chara && chara->IsDetailImplementation();
}

void GalleryScene::SetDefaltBGM() {
  Sound& sound = *Sound::Get();
  // A piece that is still on its way is silent too.
  if (!m_defaltBGM.empty() && sound.GetPlayBgm() == m_defaltBGM) return;
  sound.StopBgm();
  sound.StopLoad();
  // If nothing was playing when the gallery opened, silence is what gets restored.
  if (!m_defaltBGM.empty()) sound.PlayBgm(m_defaltBGM);
}

Step GalleryScene::LoadWait() {
  while (m_Reserve.Any()) co_await NextFrame();
}

GalleryScene::ShowExec GalleryScene::TakeShowExec() {
  // Taking the command clears it, so one tap counts once. The back key wins even over CHANGE and
  // ends the showing with pictures still to come.
  const ShowExec exec = std::exchange(m_ShowExec, ShowExec::NONE);
  return Util::IsPressEscape() ? ShowExec::OK : exec;
}

// The step keeps only the pointer while it waits, so the dialog has to outlive it. Those passed in
// here are members of the scene.
Step GalleryScene::NoticeStep(gallery::NoticeDialog* dialog) {
  PlaySe(Se::OPEN);
  m_UIBlur->SetEnabled(true);
  m_ClearBack->SetActive(true);
  co_await dialog->Show();
  m_UIBlur->SetEnabled(false);
  m_ClearBack->SetActive(false);
}

Step GalleryScene::UnreleaseDialogStep(std::string label, std::string info) {
  UnreleaseDialog_.SetText("label/txt_Title", label);
  // Without a text of its own, the dialog speaks of the story to be read, as the tabs of films and
  // music want it.
  UnreleaseDialog_.SetText("txt_Info", info.empty() ? MasterData::Texts().still_story() : info);
  return NoticeStep(&UnreleaseDialog_);
}

}  // namespace game
