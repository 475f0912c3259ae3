/*
 * Leads through the title: it prepares the film, shows the logos, waits for the tap to start and
 * picks the voices. SetUp comes first, as it finds the nodes that the other steps use.
 * PrepareMovie leaves the film standing still and clears m_IsMovieAwaited, for which LoadMusic
 * waits; LogoStep sets the film going under the last logo. Buttons store a TitleExec value, and
 * TitleStep acts on it frame by frame until it is START.
 */
#include "engine/base/Random.h"
#include "engine/ui/Image.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/WebPages.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/UserData.h"
#include "game/title/Title.h"
#include "game/title/TitleMenuWindow.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Clocks.h"
#include "game/util/Fades.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// Each number makes one TitleCallSet in SetUp. LoadTitleCall also compares against the length, 14,
// to see whether the later voices are still to be added.
constexpr int VOICES[] = {13806, 8556,  14190, 14342, 8972,  9294,  12923,
                          13071, 13219, 14683, 9602,  15059, 15441, 15802};
constexpr int LATER_VOICES[] = {13367, 17666, 17894};

}  // namespace

void Title::SetUp() {
  m_TitleMovie = Need<VideoPlayer>("BgCanvas/Movie");
  // The film's node is the start button as well, so a tap on the picture starts the game.
  m_StartButton = Need<UIOCommonButton>("BgCanvas/Movie");
  m_UICanvasObj = Need("UICanvas");
  const Ref<Node> safe = m_UICanvasObj->Need("Safe");
  m_MenuButton = safe->Need<UIOCommonButton>("MenuButton");
  m_ShowIDText = safe->Need<Label>("ShowIDText");
  m_VersionText = safe->Need<Label>("VersionText");
  m_DebugObj = safe->Need("Debug");
  m_DebugOnButton = safe->Need<UIOCommonButton>("DebugOnButton");
  m_Invitation = safe->Need("Start");
  m_LogoCanvasObj = Need("LogoCanvas");
  m_LogoCationBaseObj = m_LogoCanvasObj->Need("LogoCautionBack");
  m_LogoTitleBaseObj = m_LogoCanvasObj->Need("LogoTtBack");
  m_LogoBrenmarkBaseObj = m_LogoCanvasObj->Need("LogoBrenmarkBack");
  m_LogoSkipButton = m_LogoCanvasObj->Need<UIOCommonButton>("Button");
  DLGCamera = Need<Camera>("Camera/DLGCamera");
  DLGBackground = Need("DLGCanvas/Background");
  m_uiCamera = Need<Camera>("Camera/UICamera");
  Util::RaiseCameras({m_uiCamera});

  // Hidden until their turn: LogoStep shows the logo canvas, TitleStep the invitation.
  for (const Ref<Node>& part : {m_DebugObj, m_Invitation, m_UICanvasObj, m_LogoCanvasObj}) {
    part->SetActive(false);
  }
  for (const int voice : VOICES) m_TitleCallSet.emplace_back(voice);
}

// --- The film and the logos ---

// Without its film the title shows the hall.
Step Title::PrepareMovie() {
  // The player draws into the same texture that the image shows. Until then it is a single clear
  // pixel.
  const TexturePtr picture = Texture::Create({1, 1, {0, 0, 0, 0}});
  m_TitleMovie->SetTarget(picture);
  m_TitleMovie->GetNode()->Get<RawImage>()->SetTexture(picture);
  // Without a source the state is FAILED from the start, so the wait below has nothing to wait for
  // and the hall is shown.
  enum { WAITING, READY, FAILED } state = m_TitleMovie->HasSource() ? WAITING : FAILED;
  m_TitleMovie->SetOnPrepared([&state] { state = READY; });
  m_TitleMovie->SetOnError([&state](const std::string& message) {
    Util::Err(message);
    state = FAILED;
  });
  m_TitleMovie->Prepare();
  co_await Until([&state] { return state != WAITING; });
  // Both callbacks refer to the local state, which is gone when this step ends. They are replaced
  // here, and later errors are just logged.
  m_TitleMovie->SetOnPrepared(nullptr);
  m_TitleMovie->SetOnError([](const std::string& message) { Util::Err(message); });
  if (state == READY) {
    // Playing at speed 0 holds the film in place until LogoStep sets the speed to 1.
    m_TitleMovie->SetSpeed(0);
    m_TitleMovie->Play();
    co_await NextFrame();
  } else {
    m_TitleMovie->SetClip(nullptr);
    Instantiate(LoadTemplate("Prefab/Title/Hall"), Need("BgCanvas/Still"));
  }
  // Cleared after a failure too, or LoadMusic would wait for ever.
  m_IsMovieAwaited = false;
}

// Decoding it takes a while, which nobody notices once the first page is there.
Step Title::LoadMusic() {
  co_await Until([this] { return !m_IsMovieAwaited; });
  co_await NextFrame();
  co_await NextFrame();
  Sound::Get()->LoadBgmRes(Sound::Address::TITLE);
}

Step Title::LogoStep() {
  constexpr float COVER_TIME = 0.5f;
  struct Page {
    Ref<Node> shown;
    float fadeIn, hold;
  };
  // Seconds to fade in and to hold; each page is then covered in COVER_TIME. Left alone, the first
  // takes 0.5 + 5 + 0.5 = 6 seconds and all three take 6 + 3.5 + 3 = 12.5.
  const Page pages[] = {
      {m_LogoCationBaseObj, 0.5f, 5}, {m_LogoTitleBaseObj, 1, 2}, {m_LogoBrenmarkBaseObj, 0.5f, 2}};

  Root* root = Root::Get();
  root->FadeActive(false);
  root->TitleFadeActive(false);
  m_LogoCanvasObj->SetActive(true);
  for (const Page& page : pages) page.shown->SetActive(false);
  // Reset once for all pages, not for each: one tap cuts the current hold and those of the pages
  // after it, while the fades still run.
  m_IsLogoSkipped = false;
  m_LogoSkipButton->SetOnClick([this] { m_IsLogoSkipped = true; });
  for (const Page& page : pages) {
    page.shown->SetActive(true);
    co_await root->FadeIn(page.fadeIn);
    co_await Util::WaitForSeconds(page.hold, [this] { return !m_IsLogoSkipped; });
    // The loop goes by reference, so the address tells the last page. The film starts moving
    // before that page is covered and is already under way when the logo canvas goes.
    if (&page == std::end(pages) - 1) m_TitleMovie->SetSpeed(1);
    co_await root->TitleFadeOut(COVER_TIME);
    page.shown->SetActive(false);
  }
  m_LogoCanvasObj->SetActive(false);
}

// --- The tap to start ---

void Title::InitTitle() {
  m_StartButton->SetOnClick([this] { m_TitleExec = TitleExec::START; });
  m_MenuButton->SetOnClick([this] { m_TitleExec = TitleExec::MENU; });
  m_TitleExec = TitleExec::NONE;
  InitDialog();
}

void Title::InitDialog() {
  if (m_CurrentScene) DLGCamera->SetDepth(Util::LargestCameraDepth());
  DLGBackground->SetActive(false);
}

Step Title::TitleStep() {
  InitTitle();
  m_Invitation->SetActive(true);
  while (m_TitleExec != TitleExec::START) {
    if (Util::IsPressEscape()) {
      // Quitting sits in the callback, so after any other answer the loop simply goes on.
      co_await Ask(STR_TABLE::SYS_CONTENT_APP_QUIT(), [] { Util::ApplicationQuit(); });
    } else if (m_TitleExec == TitleExec::MENU) {
      co_await MenuOpen();
    } else if (m_TitleExec != TitleExec::NONE) {
      co_await DebugStep(m_TitleExec);
    } else {
      co_await NextFrame();
      // Goes past the reset below, which would wipe out a tap made during the frame just waited
      // for.
      continue;
    }
    // Forgets what was tapped while a dialog or the menu was open, START included, so the game
    // does not start by a stray tap.
    m_TitleExec = TitleExec::NONE;
  }
  PlaySe(Se::START);
  m_Invitation->SetActive(false);
}

Step Title::MenuOpen() {
  PlaySe(Se::CHOICE);
  Ref<TitleMenuWindow> menu = CreateSubScene<TitleMenuWindow>();
  m_TitleMovie->Pause();
  co_await menu->Drive();
  m_TitleMovie->Play();
  // The menu has changed the account. Signing in happens before the menu is released and before
  // the shown ID is refreshed, so the label gets the new one.
  if (menu->bUserLogin) {
    co_await LoginStep();
    Root::Get()->SetConnectingEffect(false);
  }
  UpdateShowID();
  ReleaseSubScene(menu);
}

Step Title::Ask(std::string text, SimpleFunc OkFunc) {
  return DialogStepYesNo(ConstText::DialogText(STR_TABLE::SYS_HEADING_CHECK(), std::string_view(text)),
                         std::move(OkFunc), STR_TABLE::SYS_TXT_YES(), STR_TABLE::SYS_TXT_NO());
}

void Title::UpdateShowID() {
  const std::string& id = UserData::Get()->m_ShowID;
  // Without an ID the label is emptied altogether, leaving no bare "ID : ".
  m_ShowIDText->SetText(id.empty() ? "" : "ID : " + id);
}

// --- The voices ---

std::string Title::TitleCallSet::TitleCall() const {
  return Address::SystemVoice(m_TitleCall);
}

std::string Title::TitleCallSet::StartCall() const {
  // Draws anew at each call. LoadTitleCall therefore asks once and keeps the answer, so that the
  // voice it loads is the one remembered.
  return Address::SystemVoice(m_StartCall[random::Between(0, 2)]);
}

void Title::LoadTitleCall() {
  const std::string later = MasterData::Texts().add_titlecall();
  // An empty text means there are no later voices, and is tested before a date is made of it. The
  // size test lets them in once: 14 sets become 17, which no longer equals the length of VOICES.
  if (!later.empty() && m_TitleCallSet.size() == std::size(VOICES) && Date(later) <= Util::JapaneseDate()) {
    for (const int voice : LATER_VOICES) m_TitleCallSet.emplace_back(voice);
  }
  const int last = static_cast<int>(m_TitleCallSet.size()) - 1;
  const TitleCallSet& call = m_TitleCallSet[static_cast<std::size_t>(random::Between(0, last))];
  m_TitleCallVoiceID = call.TitleCall();
  m_StartCallVoiceID = call.StartCall();
  Sound::Get()->LoadVoiceRes(m_TitleCallVoiceID);
  Sound::Get()->LoadVoiceRes(m_StartCallVoiceID);
}

}  // namespace game
